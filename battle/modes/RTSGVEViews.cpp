/*
 * Shows the lock over the alliance's bases, the window where a difficulty is opened, and the
 * window where a base is attacked. Each reads the zone layer's container when it is shown, and
 * both windows hand the rewards of a level to RTSGVERewards. A tap on the lock leads to the
 * choice, whose slider updates the texts, rewards and button together. The attack window gets its
 * content from ShowView, which must run before its buttons can be used.
 */
#include "battle/modes/RTSGVEViews.h"

#include "alliance/core/AllianceCommon.h"
#include "alliance/core/AllianceModel.h"
#include "app/specs/GameHelpSpec.h"
#include "app/specs/SmallSpecs.h"
#include "battle/campaign/RTSZoneLayer.h"
#include "battle/flow/BattleGameTypes.h"
#include "battle/modes/RTSGVEGameLevelsContainer.h"
#include "city/buildings/BuildingDataProvider.h"
#include "config/general/EventTables.h"
#include "scene/core/SceneContext.h"
#include "scene/layers/UIViewLayer.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/cells/SlideBars.h"
#include "ui/items/ItemCards.h"

namespace {

constexpr int32_t gveHelp = 45226;

// Neither the layer nor the container is checked, so call this only while the campaign's layer
// exists.
RTSGVEGameLevelsContainer& AllianceBases() { return *RTSZoneLayer::Find()->GVEGameLevelsContainer; }

// What he still needs to open or attack the bases of a difficulty; empty if nothing.
std::string MissingBaseLevel(const Gve_Mainlv_NeedConfigLine& row) {
    // "Opens at Command Centre level {0}"
    return BaseLevel() < row.Needlv ? Lang::GetString("artsmonster_levels_open_desc5", row.Needlv) : "";
}

// Adds the alliance's level to the check of the main building. If the alliance's level is high
// enough, the building's text or an empty string remains; otherwise the text depends on whether
// the building is too low as well.
std::string MissingLevels(const Gve_Mainlv_NeedConfigLine& row) {
    const std::string ofBase = MissingBaseLevel(row);
    if (AllianceBases().AllianceLevel >= row.Alliancelv) return ofBase;
    // "Alliance level {0}", "The alliance needs level {0}, and you need a..."
    return Lang::GetString(ofBase.empty() ? "artsmonster_levels_open_desc3" : "artsmonster_levels_open_desc6",
                           row.Alliancelv);
}

}  // namespace

// ---- the lock ----

Ref<UIItem> RTSGVELock::Follow(Ptr<Node> point) {
    Ptr<UIViewLayer> views = Scenes().Layer<UIViewLayer>();
    Ptr<HudView> huds = views != nullptr ? views->HudView() : nullptr;
    return huds ? Ref<UIItem>(huds->CreateHud<RTSGVELock>(point)) : nullptr;
}

void RTSGVELock::OnBind(Binder& node) { node("Body/BtnGVE", &RTSGVELock::OnPress); }

void RTSGVELock::OnPress() {
    if (!Me().IsInAlliance()) return ToastOf("artsmonster_lock_desc1");  // "Only members of an alliance..."
    // Besides the leader, a member with the right to open the bases gets to the choice.
    if (AllianceModel::IsSelfLeader() || Alliances::May(EnumAllianceAuthority::OpenLeaderSecretBase))
        OpenAlert<RTSGVEChooseView>();
    else
        ToastOf(Lang::NoRight);
}

// ---- rewards ----

void FlashRewards(const RewardCardRow& row, const ItemPresenterInfoList& rewards, EnumRewardType type) {
    // Card i shows reward i, but the row can have fewer cards than there are rewards. With 7
    // rewards and 5 cards the loop ends after 5, and the last two don't flash.
    for (size_t i = 0; i < std::min(rewards.size(), row.Cards().size()); ++i)
        if (rewards[i]->RewardType == type) row.Cards()[i]->Presenter()->PlayFlashEffect();
}

void RTSGVERewards::OnBind(Binder& node) {
    node("Kill", mKillPart)("Kill/Row", mKillRewards)("Attack", mAttackPart)("Attack/Row", mAttackRewards);
}

// With null both lists are empty, so both parts are hidden.
void RTSGVERewards::Show(const RTSDynamicGameLevelData* level) {
    constexpr float cardSize = 88;
    constexpr size_t maxCards = 5;
    const auto show = [&](Ref<Node>& part, RewardCardRow& row, const ItemPresenterInfoList& rewards) {
        part->SetActive(!rewards.empty());
        row.SetRewards(rewards, cardSize, maxCards);
        // The flash needs the cards that SetRewards has just filled, so it comes last.
        FlashRewards(row, rewards, EnumRewardType::R_HEROPIECE);
    };
    show(mKillPart, *mKillRewards, level ? level->RewardsInfo : ItemPresenterInfoList());
    show(mAttackPart, *mAttackRewards, level ? level->GveAttackRewardsInfo : ItemPresenterInfoList());
}

// ---- the leader's choice ----

void RTSGVEChooseView::OnBind(Binder& node) {
    node("Body/m_lblDesc", mDescription)("Body/SliderControl", mDifficulty);
    node("Body/m_btnQuest", [] { GameHelpSpec::ShowSingleFAQByHelpLinkId(gveHelp); });
    node("Body/m_lblPlayerDesc", mAdvisedMembers)("Body/Rewards", mRewards)("Body/m_lblUnlockDesc", mCondition);
    node("Body/mBtnFindMonster", mOpenButton, &RTSGVEChooseView::OnOpen);
}

void RTSGVEChooseView::OnInitializeComponent() {
    mDescription->SetText(Lang::GetString("artsmonster_levels_open_desc", AllianceBases().GapTime));
    // Stays disabled if the first difficulty has no table row, since OnSliderChange then returns
    // before it reaches the button.
    mOpenButton->SetInteractable(false);
    mDifficulty->SetValueChangeListener({this, &RTSGVEChooseView::OnSliderChange});
    mDifficulty->SetSliderRange(1, AllianceBases().GetGVELevelCount());
    mDifficulty->SetValue(1);
    // Called directly, so that the first difficulty is shown even if setting the value doesn't
    // notify the listener.
    OnSliderChange(mDifficulty->Value());
}

void RTSGVEChooseView::OnSliderChange(int32_t level) {
    Ptr<const Gve_Mainlv_NeedConfigLine> row = Gve_Mainlv_NeedConfig::GetDataById(level);
    // Without a row the window keeps showing the previous difficulty.
    if (!row) return;
    const std::string missing = MissingLevels(*row);
    // "For {0} {0:member|members} or more"
    mAdvisedMembers->SetText(Lang::GetString("artsmonster_levels_open_desc2", row->Number));
    mCondition->SetText(missing);
    // The text is also the condition: the button works exactly when there is nothing to display.
    mOpenButton->SetInteractable(missing.empty());
    // The slider's value is matched with the base's Level, not with its place in the list. Without
    // such a base, null hides the rewards.
    Ptr<RTSGVEData> target = AllianceBases().GetGVEDataByLevel(level);
    mRewards->Show(target ? target->GameLevelData.Raw() : nullptr);
}

// The window stays open while the request is under way and closes only through the callback of
// SendOpen, after the map's views have been refreshed.
void RTSGVEChooseView::OnOpen() {
    if (Gve_Mainlv_NeedConfig::GetDataById(mDifficulty->Value()))
        AllianceBases().SendOpen(mDifficulty->Value(), {this, [this] { CloseContainer(); }});
}

// ---- an attack ----

void RTSGVEAttackView::Open(int32_t pos) { OpenAlert<RTSGVEAttackView>()->ShowView(pos); }

void RTSGVEAttackView::OnBind(Binder& node) {
    node("Title/txt_Title", mTitle)("Body/Top/m_time", mTimeLeft);
    node("Body/Top/m_btnQuest", [] { GameHelpSpec::ShowSingleFAQByHelpLinkId(gveHelp); });
    node("Body/Rewards", mRewards)("Body/m_lblUnlockDesc", mCondition)("Body/m_lblAttackNum", mAttacksLeft);
    node("Body/mBtnStack/mBtnScout", mScoutButton, [this] { Begin(EnumRTSClimbAttack_Type::Scout); });
    node("Body/mBtnStack/mBtnFindMonster", mAttackButton, [this] { Begin(EnumRTSClimbAttack_Type::Attack); });
}

void RTSGVEAttackView::ShowView(int32_t pos) {
    const RTSGVEGameLevelsContainer& bases = AllianceBases();
    // Kept for Begin, which uses it without a check. If there is no base at `pos`, the title is
    // empty and SetCanFight below disables both buttons, so Begin isn't reached.
    mBase = bases.GetGVEDataByPos(pos);
    mScoutButton->SetButtonText(Lang::GetString(Lang::Scouting));
    mAttackButton->SetButtonText(Lang::GetString(Lang::Attack));
    mTitle->SetText(mBase ? mBase->GameLevelData->Name : "");
    mAttacksLeft->SetText(Lang::GetString("remaining_attack_time", bases.GVE_Attack_Num));
    mRewards->Show(mBase ? mBase->GameLevelData.Raw() : nullptr);

    // The condition is that of the open difficulty and concerns only the main building; the
    // alliance's level mattered when the bases were opened.
    Ptr<const Gve_Mainlv_NeedConfigLine> row = Gve_Mainlv_NeedConfig::GetDataById(bases.OpenLevel);
    const std::string missing = row ? MissingBaseLevel(*row) : "";
    mCondition->SetText(missing);
    // RefreshTime is in milliseconds and is cut to whole seconds for the comparison. A value of
    // 90500 becomes 90, so fighting is still possible during second 90.
    SetCanFight(mBase && missing.empty() &&
                bases.RefreshTime / DateTime::Second >= TimeHelper::GetWorldTimestampInSec());
    mTimeLeft->Pattern = Lang::GetString("alliance_boss_disppear") + ": {0}";
    mTimeLeft->Write = &TimeSpec::SecondsToTimeString;
    // When the time runs out while the window is open, both buttons are disabled, as the check
    // above is made only once.
    mTimeLeft->UntilMs(bases.RefreshTime, {this, [this] { SetCanFight(false); }});
}

void RTSGVEAttackView::SetCanFight(bool canFight) {
    mScoutButton->SetInteractable(canFight);
    mAttackButton->SetInteractable(canFight);
}

// Serves both buttons, which differ only in `type`. The window closes through the callback given
// to StartAttack, not at the tap itself.
void RTSGVEAttackView::Begin(EnumRTSClimbAttack_Type type) {
    RTSZoneLayer::Find()->StartAttack(type, mBase->GameLevelData->Id, mBase->Pos, EnumRTSGameType::RTS_ALLIANCEGVE,
                                      {this, [this] { CloseContainer(); }});
}
