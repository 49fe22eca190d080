#pragma once
// Windows with the rewards of the campaign's map: for conquering a room, for first wins, and from the box of flags.

#include "battle/flow/map/RTSZoneProvider.h"
#include "ui/alerts/UIAlertBody.h"

class RTSStageReward : public UIAlertBody {
public:
    static void Open(EnumClimbRoom room);  // closes with the campaign's map

private:
    void OnBind(Binder& node) override;
    void ShowView();
    void OnTier(int32_t index);  // from 1

    EnumClimbRoom mRoom{};
    RefList<class RTSStageTier> mTiers;
};

class RTSFirstWinView : public UIAlertBody {
    void OnBind(Binder& node) override;
    void OnGo();
};

// How often his month card can still end the wait for the box. Our game server has no card that can.
int32_t BoxClearsLeft();

class RTSChooseBoxView : public UIAlertBody {
public:
    static void Open();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowTip();
    void ShowRewards();
    void ShowButton();
    void Choose(int32_t index);
    void OnReward();

    int32_t mChosen = -1;  // the index of a reward; -1: none yet
    Ref<StyledText> mTitle, mDescription, mClearsLeft;
    Ref<CountdownLabel> mTip;
    Ref<class RewardCardRow> mRewards;
    Ref<StyledButton> mRewardButton;
    Ref<Node> mClearsPart;
};
