#pragma once
// The boss of the campaign's first room: its rewards, and the button to attack it. Players who aren't ready are sent to
// their main building.

#include "ui/alerts/UIAlertBody.h"

class RewardCardRow;
enum class EnumRTSClimbAttack_Type;
struct RTSDynamicGameLevelData;

class RTSBossAttackView : public UIAlertBody {
public:
    static void Open() { OpenAlert<RTSBossAttackView>(); }

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowRewards(const RTSDynamicGameLevelData& boss);
    void OnAttack();
    void Begin(EnumRTSClimbAttack_Type type);

    Ref<StyledText> mStory, mCondition;
    Ref<RewardCardRow> mRewards;
    Ref<StyledButton> mScoutButton, mAttackButton;
    bool mIsUnlocked = false;
};
