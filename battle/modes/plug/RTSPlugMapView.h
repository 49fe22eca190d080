#pragma once
// The short campaign's chapters on their way through the house, and what the time has brought.

#include <map>

#include "battle/modes/plug/RTSPlugRewardContainer.h"
#include "engine/anim/Tween.h"
#include "ui/alerts/UIAlertBody.h"
#include "ui/bars/UIActionBarBaseView.h"

class RewardCardRow;

class RTSPlugMapView : public UIActionBarBaseView {
public:
    RTSPlugMapView() { SetAsset("rts"); }
    static void Open();

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void SetData();
    void ScrollTo(int32_t chapter);

    Ref<TableView> mMap;
    SerialDisposable mMove;
};

class RTSPlugRewardView : public UIAlertBody {
public:
    RTSPlugRewardView() { SetAsset("rts"); }

private:
    void OnBind(Binder& node) override;
    void OnInitGuideObjIdentify() override;
    void OnInitializeComponent() override;
    void RefreshView();
    void ShowTime();
    void OnClick();

    Ref<StyledText> mTime;
    Ref<Node> mRateGrid, mNoRewardTips, mBtnConfirm;
    Ref<RewardCardRow> mRewardGrid;
};
