#pragma once
// Over the short campaign's room: its five levels, the way into the next fight, and what the time has brought.

#include "ui/core/UIObject.h"

class RTSEventEntries;

class RTSPlugMainView : public UIItem {
public:
    static constexpr int32_t GAME_LEVEL_NUM = 5;
    RTSPlugMainView() { SetAsset("rts"); }

private:
    void OnBind(Binder& node) override;
    void OnInitGuideObjIdentify() override;
    void OnInitializeComponent() override;
    void RefreshView();
    void RefreshReward();
    void ShowGuideHand();
    void ClickChallenge();

    Ref<Node> GameNode, mRewardBtn, mChallegenBtn, mHeroNode, PassedDesc, mStackPanelUI;
    Ref<RTSEventEntries> mEntries;
    RefList<Node> mRewardStatus;
    Ref<Slider> progress2;
    SerialDisposable mHand;
};

// The same for a newcomer: only the way into the fight, once he has been told about it.
class RTSPlugMainViewGuideView : public UIItem {
public:
    RTSPlugMainViewGuideView() { SetAsset("rts"); }

private:
    void OnBind(Binder& node) override;
    void OnInitGuideObjIdentify() override;
    void OnInitializeComponent() override;
    Ref<Node> BottomNode, mChallegenBtn;
};
