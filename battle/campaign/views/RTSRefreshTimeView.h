#pragma once
// A countdown to the next new levels, which an item can bring at once.

#include "ui/core/UIObject.h"

class RTSRefreshTimeView : public UIItem {
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnShow() override;
    void RefreshTime();
    void RefreshView();
    void ShowDetail(bool show);
    void KeypressedBtnRefreshUse();
    void AskForItem();

    bool mShowDetail = false;
    DisposableGroup mSinceShown;
    Ref<Node> mLayerRefreshTime, mLayerRefreshDesc;
    Ref<CountdownLabel> mLblRefreshTime;
    Ref<StyledText> mLblRefreshDesc;
    Ref<IconNumberButton> mBtnRefreshUse;
};
