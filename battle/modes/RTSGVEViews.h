#pragma once
// The windows for the bases that an alliance attacks together.

#include "ui/alerts/UIAlertBody.h"
#include "ui/items/ItemPresenterInfo.h"

class RewardCardRow;
class SlideBarWithButton;
enum class EnumRTSClimbAttack_Type;
struct RTSDynamicGameLevelData;
struct RTSGVEData;

// `rewards`: those that the row's first cards show.
void FlashRewards(const RewardCardRow& row, const ItemPresenterInfoList& rewards, EnumRewardType type);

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
    Ref<Node> mKillPart, mAttackPart;
    Ref<RewardCardRow> mKillRewards, mAttackRewards;
};

// Where the leader chooses the difficulty.
class RTSGVEChooseView : public UIAlertBody {
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnSliderChange(int32_t level);
    void OnOpen();

    Ref<SlideBarWithButton> mDifficulty;
    Ref<StyledText> mDescription, mAdvisedMembers, mCondition;
    Ref<RTSGVERewards> mRewards;
    Ref<StyledButton> mOpenButton;
};

class RTSGVEAttackView : public UIAlertBody {
public:
    static void Open(int32_t pos);

private:
    void OnBind(Binder& node) override;
    void ShowView(int32_t pos);
    void Begin(EnumRTSClimbAttack_Type type);
    void SetCanFight(bool canFight);

    Ref<RTSGVEData> mBase;
    Ref<StyledText> mTitle, mAttacksLeft, mCondition;
    Ref<CountdownLabel> mTimeLeft;
    Ref<RTSGVERewards> mRewards;
    Ref<StyledButton> mScoutButton, mAttackButton;
};
