/*
 * Shows the campaign boss's story, rewards and unlock level, and lets the player scout or attack
 * it. OnInitializeComponent fills the view from the zone layer's boss data and sets mIsUnlocked,
 * which later decides what the attack button does. Both buttons reach Begin, which hands the fight
 * to the zone layer.
 */
#include "battle/modes/RTSBossAttackView.h"

#include "battle/campaign/GameLevelContainers.h"
#include "battle/campaign/RTSZoneLayer.h"
#include "battle/flow/BattleGameTypes.h"
#include "battle/modes/RTSGVEViews.h"
#include "city/buildings/BuildingSystem.h"
#include "config/types/BuildingType.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"

void RTSBossAttackView::OnBind(Binder& node) {
    node("Body/Top/m_text", mStory)("Body/mRewards", mRewards)("Body/m_lblUnlockDesc", mCondition);
    node("Body/mBtnStack/mBtnScout", mScoutButton, [this] { Begin(EnumRTSClimbAttack_Type::Scout); });
    node("Body/mBtnStack/mBtnFindMonster", mAttackButton, &RTSBossAttackView::OnAttack);
}

void RTSBossAttackView::OnInitializeComponent() {
    Ptr<RTSDynamicGameLevelData> boss = RTSZoneLayer::Find()->BossGameLevelsContainer->Data;
    // With no boss data the view stays unfilled and mIsUnlocked keeps its initial value.
    if (!boss) return;
    // Live servers may demand a level. Ours doesn't: whoever has opened the boss's area can attack.
    mIsUnlocked = BaseLevel() >= boss->UnLockLv;
    mCondition->SetText(mIsUnlocked ? "" : Lang::GetString("rtsboss_desc", boss->UnLockLv));
    // "Go home"
    mAttackButton->SetButtonText(mIsUnlocked ? Lang::GetString(Lang::Attack) : Lang::GetString("rtsboss_desc1"));
    mScoutButton->SetButtonText(Lang::GetString(Lang::Scouting));
    mScoutButton->SetActive(mIsUnlocked);
    mStory->SetText(boss->Desc.empty() ? Lang::GetString("rtsboss_story") : boss->Desc);
    ShowRewards(*boss);
}

// Live servers may send a boss both lists. Ours sends the second only for the bases that alliances attack.
void RTSBossAttackView::ShowRewards(const RTSDynamicGameLevelData& boss) {
    constexpr float cardSize = 92;
    constexpr size_t maxCards = 5;
    ItemPresenterInfoList rewards = boss.RewardsInfo;
    // Appends to a copy, so the boss's own lists stay as they are and its regular rewards come
    // first.
    rewards.insert(rewards.end(), boss.GveAttackRewardsInfo.begin(), boss.GveAttackRewardsInfo.end());
    mRewards->SetRewards(rewards, cardSize, maxCards);
    // Only the regular rewards are passed on here, not the appended ones.
    FlashRewards(*mRewards, boss.RewardsInfo, EnumRewardType::R_HEROBOX);
}

void RTSBossAttackView::OnAttack() {
    if (mIsUnlocked) return Begin(EnumRTSClimbAttack_Type::Attack);
    // A locked boss turns this button into a way to the main building's upgrade, so the view makes
    // room first.
    CloseContainer();
    BuildJumper(EnumBuildingType::MAIN, EnumQuestType2::UPGRADE).Goto();
}

void RTSBossAttackView::Begin(EnumRTSClimbAttack_Type type) {
    const Ref<RTSZoneLayer> zone = RTSZoneLayer::Find();
    // Looks the boss up again rather than keeping it from the filling; if it is gone by now, the
    // tap does nothing. The view isn't closed here but by the callback given to StartAttack.
    if (Ptr<RTSDynamicGameLevelData> boss = zone->BossGameLevelsContainer->Data)
        zone->StartAttack(type, boss->Id, boss->Pos, EnumRTSGameType::RTS_CLIMBTOWER,
                          {this, [this] { CloseContainer(); }});
}
