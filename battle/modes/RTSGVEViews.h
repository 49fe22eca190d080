#pragma once
// The windows for the bases that an alliance attacks together.

#include "ui/alerts/UIAlertBody.h"

class RewardCardRow;
class SlideBarWithButton;
struct RTSDynamicGameLevelData;
struct RTSGVEData;

// Over the bases, until the alliance has opened them.
class RTSGVELock : public UIItem {
public:
    static Ref<UIItem> Follow(Ptr<Node> point);  // none while the scene is being left

private:
    void OnBind(Binder& node) override;
    void OnPress();
};

// The rewards for each attack on a base, and for destroying it.
class RTSGVERewards : public UIItem {
public:
    void Show(const RTSDynamicGameLevelData* level);

private:
    void OnBind(Binder& node) override;
    Ref<Node> mKill, mAttack;
    Ref<RewardCardRow> mKillRewards, mAttackRewards;
};

// Where the leader chooses the difficulty.
class RTSGVEChooseView : public UIAlertBody {
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnSliderChange(int32_t level);
    void OnOpen();

    Ref<SlideBarWithButton> mSlider;
    Ref<StyledText> mLblDesc, mLblPlayerDesc, mLblUnlockDesc;
    Ref<RTSGVERewards> mRewards;
    Ref<StyledButton> mBtnOpen;
};

class RTSGVEAttackView : public UIAlertBody {
public:
    static void Open(int32_t pos);

private:
    void OnBind(Binder& node) override;
    void ShowView(int32_t pos);
    void Begin(bool isAttack);
    void SetCanFight(bool canFight);

    Ref<RTSGVEData> mData;
    Ref<StyledText> mTitle, mLblAttackNum, mLblUnlockDesc;
    Ref<CountdownLabel> mTime;
    Ref<RTSGVERewards> mRewards;
    Ref<StyledButton> mBtnScout, mBtnAttack;
};
