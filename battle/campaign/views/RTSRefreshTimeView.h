#pragma once
// A countdown to the next new levels, which an item can bring at once.

#include "ui/core/UIObject.h"

class RTSRefreshTimeView : public UIItem {
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnShow() override;
    void ShowTime();
    void ShowItem();
    void ShowDetail(bool show);
    void OnUseItem();
    void AskForItem();

    bool mIsDetailShown = false;
    DisposableGroup mSinceShown;
    Ref<Node> mTimePart, mDetail;
    Ref<CountdownLabel> mTimeLeft;
    Ref<StyledText> mDescription;
    Ref<IconNumberButton> mUseButton;
};
