/*
 * Shows one alliance boss in an alert: the tab picks the rewards and subtitle of a difficulty, and
 * a single button jumps to the boss, starts placing it, or stays disabled with the reason as its
 * text. Open draws at once from what is already held, then asks for the boss info and has
 * ShowDifficulty run again with the answer. ShowDifficulty ends in ShowButton, because the unlock
 * level comes with the chosen reward model. The boss's state is read from the shared BossCtrl each
 * time the button is worked out, not kept here.
 */
#include "alliance/cooperation/tasks/AllianceTaskInfoViewII.h"

#include "alliance/views/AllianceViewParts.h"
#include "alliance/war/AllianceBossDataSpec.h"
#include "app/specs/SmallSpecs.h"
#include "city/buildings/BuildingDataProvider.h"
#include "config/combat/MonsterTables.h"
#include "engine/time/Timer.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "ui/alerts/ToastOf.h"
#include "ui/items/ItemCards.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/territory/PlaceControllers.h"

namespace {

AllianceBossCtrl& BossOfAlliance() { return Alliances::System().BossCtrl; }

}  // namespace

void AllianceTaskInfoViewII::Open(const Ref<AllianceBossInfo>& boss) {
    const auto view = OpenAlert<AllianceTaskInfoViewII>();
    view->mBoss = boss;
    Alliances::ShowIcon(view->mPicture, boss->Monster2DImgName);
    view->ShowDifficulty();
    BossOfAlliance().RequestAllianceBossInfo({view, &AllianceTaskInfoViewII::ShowDifficulty}, boss->FormationType);
}

void AllianceTaskInfoViewII::OnBind(Binder& node) {
    node("Tab", mTabs)("CCNode/mLblSubTitle", mSubtitle)("CCNode/m_layer3D", mPicture);
    node("CCNode/mNodeReward1", mFightRewards)("CCNode/mNodeReward2", mKillRewards)("CCNode/m_infoTTF11", mHint);
    node("Bottom/m_goBtn", mGoButton, &AllianceTaskInfoViewII::OnClickGoBtn)("Bottom/m_goBtn/mNodeAllianceBOSSTip",
                                                                             mRedDot);
}

void AllianceTaskInfoViewII::OnInitializeComponent() {
    // "Easy", "Hard", "Epic"
    mTabs->InitTabs(
        {Lang::GetString("powerlevel_2"), Lang::GetString("powerlevel_4"), Lang::GetString("equip_part_color_4")});
    mTabs->onTabChanged.AddListener({this, &AllianceTaskInfoViewII::ShowDifficulty});
}

void AllianceTaskInfoViewII::ShowDifficulty() {
    // Live servers may send three rewards for each difficulty, of which the first is shown. Ours sends one.
    constexpr size_t difficultyCount = 3, maxOfEach = 3;
    // A negative index, when no tab is chosen, counts as the first tab.
    const size_t tab = static_cast<size_t>(std::max(mTabs->SelectedIndex(), 0));
    const auto& all = BossOfAlliance().RewardsByKind[mBoss->FormationType];
    mSubtitle->SetText(Lang::GetString(Format("task_difficulty_desc_{0}", tab + 1)));
    // With nine or more entries each difficulty owns three, so tab 2 reads entry 6; with fewer,
    // tab 2 reads entry 2. A tab past the end of the list gets no model and shows empty rewards.
    const size_t ofEach = all.size() >= difficultyCount * maxOfEach ? maxOfEach : 1;
    mRewardModel = tab < all.size() ? all[tab * ofEach] : nullptr;
    mFightRewards->SetRewards(mRewardModel ? mRewardModel->FightRewardList : ItemPresenterInfoList(), 80);
    mKillRewards->SetRewards(mRewardModel ? mRewardModel->KillRewardList : ItemPresenterInfoList(), 80);
    ShowButton();
}

void AllianceTaskInfoViewII::SetButton(bool isOn, const std::string& text) {
    mGoButton->SetInteractable(isOn);
    mGoButton->SetButtonText(text);
}

void AllianceTaskInfoViewII::ShowAttacksLeft() {
    mHint->SetText(Lang::GetString("remaining_attack_time", Me().AllianceBossFightLeftCount.Value()));
}

// Clears what an earlier state left, then lets the first matching state win: a placed boss of
// another type, then a beaten boss, then a living one. The branches set only the parts they need,
// so they rely on this reset.
void AllianceTaskInfoViewII::ShowButton() {
    using namespace AllianceBossDataSpec;
    // Stops the tick of an earlier ShowBeatenBoss, which would otherwise write its disabled button
    // over the new state every second.
    mCountdown.Dispose();
    mRedDot->SetActive(false);
    mHint->SetText("");
    const Ref<AllianceBossInfo> placed = BossOfAlliance().GetPlacedBoss();
    // 0 stands for no placed boss, or one without a known type, and lets the check below pass.
    const int32_t placedType = placed ? formationId_to_formationType(partId_to_formationId(placed->ConfigId)) : 0;
    if (placedType != 0 && placedType != static_cast<int32_t>(mBoss->FormationType))
        return SetButton(false, Lang::GetString("allianceBoss_has_call"));
    if (BossOfAlliance().IsKilled.Value())
        ShowBeatenBoss();
    else
        ShowLivingBoss();
}

// The checks run from the alliance's level to the player's own city, and the first that fails
// names its level on the disabled button. Without a reward model the needed level is 0, so that
// check passes and the summon button further down stays disabled instead.
void AllianceTaskInfoViewII::ShowLivingBoss() {
    const int32_t needed = mRewardModel ? mRewardModel->UnLockLevel : 0;
    // "Alliance level {0}"
    if (Alliances::System().TerritoryDataProvider.AllianceBaseLevel.Value() < needed)
        return SetButton(false, Lang::GetString("artsmonster_levels_open_desc3", needed));
    if (BaseLevel() < AllianceBossCtrl::MinCityLevel) {
        ShowAttacksLeft();
        return SetButton(false, Lang::GetString("castle_level_unlock_text", AllianceBossCtrl::MinCityLevel));
    }
    if (BossOfAlliance().HasPlacedBoss()) {
        SetButton(true, Lang::GetString("newsolidermanual_goto"));
        ShowAttacksLeft();
        mRedDot->SetActive(Me().AllianceBossFightLeftCount.Value() > 0);
    } else {
        // The member's right isn't tested here: the button can be enabled without it, and
        // OnClickGoBtn then answers with a toast.
        SetButton(mRewardModel && BossOfAlliance().LeftCreateTime.Value() > 0, Lang::GetString(119401));  // "Summon"
        mHint->SetText(Lang::GetString(119404));  // "An officer can summon the boss."
        mRedDot->SetActive(Alliances::May(EnumAllianceAuthority::OpenAllianceBoss));
    }
}

void AllianceTaskInfoViewII::ShowBeatenBoss() {
    if (BossOfAlliance().HasPlacedBoss()) {
        SetButton(true, Lang::GetString("newsolidermanual_goto"));
        return ShowAttacksLeft();
    }
    mHint->SetText(Lang::GetString(119405));  // "The boss is beaten."
    const auto secondsLeft = [] { return BossOfAlliance().RefreshTime.Value() - TimeHelper::GetWorldTimestampInSec(); };
    const auto show = [this, secondsLeft] {
        // The value is held at 0 because the difference turns negative once the refresh time has
        // passed.
        SetButton(false, Lang::GetString(Lang::RenewsIn, TimeSpec::SecondsToTimeString(std::max(secondsLeft(), 0))));
    };
    show();
    if (secondsLeft() < 0) return;  // that was the last boss: the reply that is on its way tells of the next
    // At exactly 0 seconds the alert still shows zero; a later tick finds a negative value and
    // closes it.
    const auto tick = [this, secondsLeft, show] {
        if (secondsLeft() < 0) return CloseAlert();
        show();
    };
    mCountdown = Timer::Every(1, {this, tick});
}

// A placed boss is checked first, since going there needs no right; only summoning does.
void AllianceTaskInfoViewII::OnClickGoBtn() {
    if (const Ref<AllianceBossInfo> placed = BossOfAlliance().GetPlacedBoss())
        return HomeKingdomJumper(placed->WorldMapPosition).Goto();
    if (!Alliances::May(EnumAllianceAuthority::OpenAllianceBoss)) return ToastOf("cant_create_alliance_boss");
    if (BossOfAlliance().IsKilled.Value() || !mRewardModel) return;  // the button may show an earlier state
    const auto row = Alliance_Big_BossConfig::GetDataById(mRewardModel->AllianceBigBossId);
    if (!row) return;
    // The row is fetched before this call, and nothing after it touches the alert's own members.
    UIManager::BackToUIMain();  // ends this alert
    Systems().WorldMap()->PlaceAllianceBossController().ShowPlaceHolder(row->Bossid);
}
