#pragma once
// The alerts that show how a battle has ended.

#include "battle/flow/result/BattleReward.h"
#include "ui/alerts/UIAlertBody.h"

class ClipPlayer;

// Victory, with the rewards, which fly to their places. A sweep shows the same, without a battle.
class RTSBattleResultVictoryView : public UIAlertBody {
public:
    explicit RTSBattleResultVictoryView(bool isSweep = false) : mIsSweep(isSweep) {}
    // `reply` is the server's, or null for a sweep.
    static void Open(const std::vector<BattleResultRewardModel>& rewards, const SFSObject& reply, bool isSweep = false);

private:
    void OnBind(Binder& node) override;
    void OnInitGuideObjIdentify() override;
    void OnInitializeComponent() override;
    void Launch(std::vector<BattleResultRewardModel> rewards, const SFSObject& reply);
    void ShowStars();
    void ShowRewards();
    void LaunchRewards();
    void OnClickContinue();
    void Leave();

    const bool mIsSweep;
    SerialDisposable mLookTimer;  // while it runs, he can only look
    bool mMustLook = false;
    std::vector<BattleResultRewardModel> mRewards;

    Ref<ClipPlayer> mAnimation;
    Ref<Node> mBackground, mFirstWinMark, mStarsPart, mSlotTemplate, mFlightStart, mSlotsPart, mRewardLayer,
        mContinueButton;
    RefList<Node> mSlots;
    RefList<AdvancedImage> mStars;
    Ref<StyledText> mTitle, mNoRewardHint, mContinueHint, mBossDeathNote;
    Ref<UIHotImage> mVictoryPicture;
};

class RTSBattleResultLoseView : public UIAlertBody {
public:
    // A lesson about moving, which can be tried again. Neither today's tutorial nor our game server has it.
    static constexpr int32_t RTS_GUIDE_MOVE_ID = 9999, RTS_GUIDE_MOVE_POS = 5;

    static void Open(int32_t levelId);

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void Launch(int32_t levelId);
    void OnClickReturn();
    void OnClickAgain();

    Ref<Node> mReturnButton, mAgainButton;
    Ref<UIHotImage> mDefeatPicture;
    Ref<StyledText> mDescription;
    RefList<StyledText> mHints;
};
