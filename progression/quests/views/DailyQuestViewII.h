#pragma once
// The page of the day's quests, under the road of their boxes.

#include "ui/core/UIObject.h"

class DailyQuestViewII : public UIItem {
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowView();
    void ShowBoxNode();
    void PlaceSoldier();

    Ref<UIHotImage> mBoard;
    Ref<Node> mNodeStart, mSprPlayer;
    RefList<Node> mSeats, mBends;
    Ref<StyledText> mNumLabel;
    Ref<CountdownLabel> mRenewal;
    Ref<TableView> mListContainer;
};
