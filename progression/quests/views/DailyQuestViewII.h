#pragma once
// The page of the day's quests, under the road of their boxes.

#include "ui/core/UIObject.h"

class DailyQuestViewII : public UIItem {
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowView();
    void ShowBoxes();
    void PlaceSoldier();

    Ref<UIHotImage> mBoard;
    Ref<Node> mRoadStart, mSoldier;
    RefList<Node> mSeats, mBends;
    Ref<StyledText> mTotal;
    Ref<CountdownLabel> mRenewal;
    Ref<TableView> mList;
};
