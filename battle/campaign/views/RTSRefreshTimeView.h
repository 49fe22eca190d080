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
    Ref<Node> m_layerRefreshTime, m_layerRefreshDesc;
    Ref<CountdownLabel> m_lblRefreshTime;
    Ref<StyledText> m_lblRefreshDesc;
    Ref<IconNumberButton> m_btnRefreshUse;
};
