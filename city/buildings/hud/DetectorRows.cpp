/*
 * Decides for the detectors over city buildings when each one shows something, what it shows and
 * what a click on it does. The functions are conditions, clicks and switches; the table in
 * RowOfDetector joins them into one row for each DetectorKind, and DetectorRow::Of hands that row
 * out. Conditions read live state from queues, heroes, the alliance and the running events. Some
 * of them also write: they stamp the detector, switch a building's node on or off, or save to
 * preferences, so neither calling them more often nor changing the order of their checks is free
 * of effects.
 */
#include "city/buildings/hud/DetectorRows.h"

#include "activities/battles/sandarena/SandArenaActivity.h"
#include "activities/draws/signinlottery/SignInLotteries.h"
#include "activities/framework/ActivityInfo.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/games/halloweencollection/HalloweenCollectionActivity.h"
#include "activities/games/halloweencollection/HalloweenCollectionView.h"
#include "activities/games/storybook/StoryBookActivity.h"
#include "activities/games/storybook/StoryBookViews.h"
#include "activities/stores/businessmen/Businessmen.h"
#include "activities/stores/centralizedstore/CentralizedStoreController.h"
#include "airforce/core/AirforceSystem.h"
#include "alliance/cooperation/AllianceTreasureChestCtrl.h"
#include "alliance/core/AllianceSystem.h"
#include "app/specs/ResourceSpec.h"
#include "battle/campaign/RTSZone.h"
#include "city/buildings/BuildingUtils.h"
#include "city/buildings/conditions/BuildUpgradeConditionGroupChecker.h"
#include "city/buildings/control/BuildController.h"
#include "city/buildings/control/ConstructionProductionController.h"
#include "city/buildings/control/OutputController.h"
#include "city/buildings/hud/BuildingMenuEntry.h"
#include "city/buildings/hud/HudRules.h"
#include "city/operations/BuildOperationSystem.h"
#include "city/queues/QueueHandler.h"
#include "city/queues/QueueSystem.h"
#include "city/resources/ResourceModel.h"
#include "city/troops/TroopsSystem.h"
#include "engine/math/Round.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "heroes/core/HeroSystem.h"
#include "heroes/recruit/RecruitController.h"
#include "player/PlayerSystem.h"
#include "player/bigbook/BigBookViews.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "progression/tutorial/GuideProvider.h"
#include "scene/core/SceneSystem.h"
#include "towerdefence/TDSystem.h"
#include "towerdefence/system/TDBuildingDataProvider.h"
#include "towerdefence/system/TDShopCtrl.h"

namespace HudRules {
namespace {

// There is no null check: a detector whose functions use this must stand on a seat that has a
// building.
BuildingModel& ModelOf(const BSDetector& detector) { return *detector.Target.BModel(); }

// The effect is a template argument because the Switch field of a row is a plain function pointer
// and can carry no data. Each effect gets a function of its own this way.
template <EnumBuildingEffectType effect>
void SwitchEffect(BuildingLogic& logic, bool on) {
    if (on)
        logic.PlayEffect(effect);
    else
        logic.StopEffect(effect);
}

// The number is fixed at compile time for the same reason as in SwitchEffect: SwitchOwnEffects<1>
// and SwitchOwnEffects<3> are two functions that fit the Switch pointer.
template <int32_t count>
void SwitchOwnEffects(BuildingLogic& logic, bool on) {
    logic.SetCustomEffectShow(count, on);
}

// ---- queues ----

Ptr<QueueInfo> FirstQueue(EnumQueueType type) { return Queues().GetQueueByTypeAndIndex(type, 1); }

// Turns a yes-or-no method of QueueInfo into a function that fits CanShow. A building without a
// queue gives false, so the method is not called on null.
template <bool (QueueInfo::*isSo)() const>
bool QueueIs(BSDetector& detector) {
    Ptr<QueueInfo> queue = QueueOnBuilding(detector.Target);
    return queue && (*queue.*isSo)();
}

// The condition of the bubble is tested again at the click, because the queue may have ended or
// changed since the bubble was shown. If it no longer holds, nothing is sent.
void FinishForFree(BSDetector& detector) {
    if (QueueIs<&QueueInfo::CanFreeSpeedup>(detector)) Queues().SpeedUpFree(ModelOf(detector).QueueUUid);
}

// When he has just started a long job, the menu opens to show how to speed it up.
void SwitchProgress(BuildingLogic& logic, bool on) {
    // The bar is removed, not hidden, so the next start of a queue creates a new one.
    if (!on) return logic.Huds.RemoveHud(HomeBuildingHudType::Body_ProgressBar);
    logic.Huds.ShowHud(HomeBuildingHudType::Body_ProgressBar);
    Ptr<QueueInfo> queue = QueueOnBuilding(logic);
    // The bar is there for a running queue of whatever type, but the menu opens only for
    // construction. The handler is needed below for the free time.
    if (!queue || !queue->Handler || queue->Type != EnumQueueType::BUILDING) return;
    if (queue->ParsedCount <= 1) return;  // nothing new: it is as the login told it
    // A job that fits into the free time needs no menu. With 300 free seconds, a job with 300
    // seconds left opens nothing and one with 301 does.
    if (queue->LeftTimeSeconds.Value() > queue->Handler->GetSpeedUpFreeTime()) logic.OnClick();
}

// A hospital that was built during a healing isn't tied to it.
Ptr<QueueInfo> QueueToHelp(const BSDetector& detector) {
    // The building's own queue comes first. Without one, a hospital falls back to the first
    // healing queue, and a building of another type gives null.
    Ptr<QueueInfo> queue = QueueOnBuilding(detector.Target);
    return queue || ModelOf(detector).Type != EnumBuildingType::HOSPITAL ? queue : FirstQueue(EnumQueueType::HOSPITAL);
}

// The checks go from the building to the player to the queue, and the first that fails ends the
// search. A null queue counts as no.
bool MayAskForHelp(BSDetector& detector) {
    using enum EnumQueueType;
    // A lesson about speed-ups goes on during this upgrade.
    if (ModelOf(detector).Type == EnumBuildingType::MAIN && ModelOf(detector).Level == 2) return false;
    if (!Me().IsInAlliance()) return false;
    // Both tests are needed: the state says that he is away now, the timestamp keeps help closed
    // until the cross-server period has ended.
    if (User().IsInAnyCrossServerState() || Now() < User().CrossServerEndTimestampInSec) return false;
    Ptr<QueueInfo> queue = QueueToHelp(detector);
    // CanHelp alone is not enough: the queue must also be of one of these four types. A new type
    // that the alliance can help with has to be added here to get the bubble.
    return queue && queue->CanHelp.Value() &&
           (queue->Type == BUILDING || queue->Type == HOSPITAL || queue->Type == SCIENCE || queue->Type == WAR_FORT);
}

// Uses the same lookup as MayAskForHelp, so the call is for the queue that the bubble was about,
// including the hospital's fallback. If that queue is gone by now, the click does nothing.
void AskForHelp(BSDetector& detector) {
    if (Ptr<QueueInfo> queue = QueueToHelp(detector)) Systems().Alliance()->AllianceMgr.CallHelp(queue);
}

// Idle means three things together: no server operation on the building, nothing waiting to be
// collected, and a queue that exists but is not running.
bool IsUnoccupied(BSDetector& detector) {
    // A finished batch that nobody has collected still counts as occupied, so the idle effect
    // doesn't appear together with the collect bubble.
    if (ModelOf(detector).OperationType != EnumServerOpType::NORMAL || QueueIs<&QueueInfo::CanCollect>(detector))
        return false;
    // This queue is found by the type of the building, not through QueueOnBuilding, so all
    // buildings that share a queue type look at the same first queue. Without such a queue the
    // building isn't called idle.
    Ptr<QueueInfo> queue = FirstQueue(QueueHelper::GetQueueTypeByBuildingType(ModelOf(detector).Type));
    return queue && !queue->IsRunning();
}

// The detector is ignored: the answer comes from the fort with the highest level, whichever
// building carries the effect. Without a fort, or without a queue on it, the answer is false.
bool AreTrapsMade(BSDetector&) {
    Ptr<BuildingModel> fort = Buildings().DataProvider().getMaxLvBuildByType(EnumBuildingType::FORT);
    Ptr<QueueInfo> queue = fort ? Queues().GetQueue(fort->QueueUUid) : nullptr;
    return queue && queue->Type == EnumQueueType::WAR_FORT;
}

// The 3D models of some levels have more effects for this than others.
void SwitchWorkEffects(BuildingLogic& logic, bool on) {
    // Only BARRACK3 from level 12 on gets 3. At level 11 it still gets 2, as do the other
    // buildings at every level.
    const bool isLarge = logic.BuildingType == EnumBuildingType::BARRACK3 && logic.BuildingLevel() > 11;
    logic.SetCustomEffectShow(isLarge ? 3 : 2, on);
}

// The order matters: the second lookup is dereferenced without a check, which works because
// QueueIs has just given true, and it does so only if there is a queue.
bool IsResearching(BSDetector& detector) {
    return QueueIs<&QueueInfo::IsRunning>(detector) && QueueOnBuilding(detector.Target)->Type == EnumQueueType::SCIENCE;
}

void SwitchResearchEffects(BuildingLogic& logic, bool on) {
    // Both ends belong to the range: levels 6 and 11 give 2, levels 5 and 12 give 1.
    const bool hasTwoEffects = logic.BuildingLevel() >= 6 && logic.BuildingLevel() <= 11;
    logic.SetCustomEffectShow(hasTwoEffects ? 2 : 1, on);
}

// ---- the building itself ----

bool CanBeUpgraded(BSDetector& detector) {
    // Every test here can only take the arrow away. The condition checker has to agree first, then
    // the limits of the level are applied.
    const BuildingModel& model = ModelOf(detector);
    if (!detector.Target.UpgradeConditionChecker().CanShowUpArrow || model.IsSpeBuilding()) return false;
    // From ExpandBaseLv on, only the types in the ReBuildable group can go further, so the others
    // lose their arrow there even if MaxLevel is higher.
    if (model.Level >= BuildingConstDefines::ExpandBaseLv && !BuildingTypeGroups::IsInGroup(model.Type, ReBuildable))
        return false;
    // The first test stops a building that stands exactly at MaxExpandLevel, whatever its own
    // MaxLevel says. The second is the ordinary end of the levels.
    return model.Level != BuildingConstDefines::MaxExpandLevel() && model.Level < model.MaxLevel;
}

constexpr int64_t outputSeconds = 10;  // wait after a collection, and between two checks

// The building if it produces resources, but not in the moments after a collection.
Ptr<ResBuilding> RestedProducer(const BSDetector& detector) {
    // The cast gives null for a building that produces nothing, so both conditions that use this
    // function are false for it.
    Ptr<ResBuilding> building = Cast<ResBuilding>(detector.Target.BModel());
    // After a collection at second 1000 this gives null up to 1009 and the building again from
    // 1010.
    return building && Now() - building->LastCollectTimestamp >= outputSeconds ? building : nullptr;
}

// Asks the output controller last, after the building is known to produce, to be rested and to be
// at rest. A false answer leaves the stamp as it was.
bool HasOutput(BSDetector& detector) {
    Ptr<ResBuilding> building = RestedProducer(detector);
    if (!building || !IsAtRest(detector.Target) || !Buildings().OutputController().HaveUnCollectResource(*building))
        return false;
    // HadOutputJustNow reads this stamp, so a true answer stands for the next ten seconds without
    // another check.
    detector.mLastOutputTime = Now();
    return true;
}

// Serves as KeepsState of the CollectResource row. If HasOutput was true at second 500, this holds
// the bubble up to 509, and at 510 the full check runs again. A collection ends it earlier:
// RestedProducer then gives null, HasOutput is asked again, gives false, and the bubble goes.
bool HadOutputJustNow(BSDetector& detector) {
    return RestedProducer(detector) && Now() - detector.mLastOutputTime < outputSeconds;
}

// Uses the plain cast and not RestedProducer, so the ten seconds of rest limit the bubble but not
// this call.
void CollectOutput(BSDetector& detector) {
    if (auto building = Cast<ResBuilding>(detector.Target.BModel()))
        Buildings().OutputController().TryCollectResource(*building);
}

// Production is looked up by the key of the building. No entry, or an entry in a state other than
// complete, means no bubble.
bool HasProduct(BSDetector& detector) {
    auto production =
        Buildings().ConstructionProductionController().GetConstructionProductionInfo(ModelOf(detector).BuildingKey);
    return production && production->GetQueueState() == EnumProductionQueueState::Compelete;
}

// The toast comes when the server has given it.
void TakeProduct(BSDetector& detector) {
    Buildings().ConstructionProductionController().SendBuildingProduceItemCompleteCommand(
        ModelOf(detector), /*isGold=*/false, [] { ToastOf("165310"); });  // "What was made here is in your bag now."
}

// The number of wounded is one total for all troops, so each hospital in a suitable state shows
// the effect at the same time. In other display states than these two it stays off.
bool HasWounded(BSDetector& detector) {
    const EnumBuildingDisplayState state = detector.Target.BuildingDisplayState();
    return (state == EnumBuildingDisplayState::Normal || state == EnumBuildingDisplayState::Upgrading) &&
           Systems().Troops()->Wounded().TotalWoundedCount.Value() > 0;
}

// Two things end the fire: its time runs out, or the defence is back at its full value. A wall
// repaired to the full shows no fire even if the timestamp still lies ahead.
bool IsWallBurning(BSDetector&) {
    auto& wall = Systems().BuildOperation()->CityDefenseHandler;
    return wall.FireTimeStamp() > Now() && wall.GetCurrentDefenseValue() < wall.GetTotalDefenseValue();
}

// This check does upkeep as well: the refresh runs each time and before the answer, even if the
// cooldown alone would make it false.
bool MayDrawBluePrint(BSDetector&) {
    auto& workshop = Buildings().DataProvider().ProduceBluePrintCtrl;
    workshop.RefreshEntryBuildingRender();  // removes its building if it is switched off
    // The cooldown has to lie in the past; a timestamp equal to Now() still counts as waiting.
    return workshop.BluePrintDrawCdTime < Now() && workshop.IsFunctionOn();
}

// ---- heroes, planes and towers ----

bool HasNewPrisoner(BSDetector& detector) {
    // Compares the newest prisoner with the one remembered at the last click, so the bubble is
    // about prisoners he hasn't looked at yet. Without a prisoner the id is empty and nothing is
    // shown.
    const std::string newest = Systems().Hero()->CaptrueHeroManager.NewestPrisonerUuid();
    return !newest.empty() && newest != detector.mLastClickedHeroUuid;
}

// The id is stored at the click, which makes HasNewPrisoner false until a different prisoner is
// the newest.
void OpenPrison(BSDetector& detector) {
    detector.mLastClickedHeroUuid = Systems().Hero()->CaptrueHeroManager.NewestPrisonerUuid();
    Systems().Hero()->ShowPrisonView();
}

// Used after the office and guard views are opened. Their rows hide a clicked bubble until the
// building is reloaded, so a bubble whose condition still holds has to be shown again here. The
// condition is taken from the detector's own row, which lets one function serve both kinds.
void ShowAgainIfStillSo(BSDetector& detector) {
    if (detector.IsShow() && DetectorRow::Of(detector.Kind).CanShow(detector)) detector.Show();
}

// The row's condition reads this same Bulb, so clearing it here takes the reason for the bubble
// away.
void OpenBigBook(BSDetector& detector) {
    BigBookMainView::Open();
    ServerSwitches().BigBookModel.Bulb = false;
}

// The draw counts as free when the time left has come down to 0 or below.
bool HasFreeEquipment(BSDetector& detector) {
    return ModelOf(detector).IsUnlock() &&
           !Systems().Player()->RecruitCtrl.RecruitPlaneSwitch &&  // it moves these draws to the recruiting centre
           Systems().Airforce()->AirforceDataProvider.AirforceEquipFreeLotteryTimeLeft.Value() <= 0;
}

// A chance that is left beats the timer: with 1 chance and 90 seconds on the timer this gives 0,
// with no chance it gives 90. The result can be negative once the timer has passed, so callers
// must compare with 0 and not test for equality.
int32_t SecondsUntilTraining() {
    const auto& science = Systems().Airforce()->AfScienceDataProvider;
    return science.AirforceChance.Value() > 0 ? 0 : Truncate32(science.AirforceTrainTime.Value());
}

// The bubble appears only at 0 seconds or below, but the time is read again at the click, since
// the chance may be used up by then. In that case he is told the wait and no command is sent.
void TrainPilotsOrTellTime(BSDetector&) {
    if (const int32_t seconds = SecondsUntilTraining(); seconds > 0) return TellTrainingTime(seconds);
    Systems().Airforce()->CommandControl.SendScienceTrainCommand();
}

// ---- the alliance ----

bool HasChestLevel() { return Buildings().BaseLevel() >= AllianceTreasureChestCtrl::AllianceTreasureBoxUnlockLV(); }

// One of the three counts is enough: a free transport, a reward from his own chests or one from
// chests he helped with. The server's switch, the alliance and the base level must all allow it
// first.
bool HasChestsToTend(BSDetector&) {
    if (ServerSwitches().ClientSwitches.AllianceTreasureBoxSwitch <= 0) return false;
    const AllianceTreasureChestCtrl& chests = Systems().Alliance()->TreasureChestCtrl;
    return Me().IsInAlliance() && HasChestLevel() &&
           (chests.CanFreeTransportCount.Value() > 0 || chests.MyChestCanRewardCount.Value() > 0 ||
            chests.HelpChestCanRewardCount.Value() > 0);
}

// HasChestsToTend doesn't look at the cross-server state, so the bubble can stand there while the
// list can't be opened. The click therefore tests level, time and state in this order, and the
// first that fails chooses the message.
void TendChests(BSDetector&) {
    if (!HasChestLevel())
        return ToastOf("castle_level_unlock_text", AllianceTreasureChestCtrl::AllianceTreasureBoxUnlockLV());
    if (Now() < User().CrossServerEndTimestampInSec) return ToastOf("E17003");  // "This works only in your own..."
    if (User().IsInAnyCrossServerState()) return ToastOf("crossArenaFix_cannotuse");
    Systems().Alliance()->ShowAllianceTreasureList(E_TreasureBoxType::enBoxList);
}

// ---- events ----

bool IsTraderNew(BSDetector& detector) {
    // News alone isn't enough: when the centralized store can be shown, this bubble stays away.
    return Businessmen::HasNews() && ModelOf(detector).IsUnlock() && !CanShowCentralizedStore();
}

// Checked once, when the store is known: only the first check on a game day can return true.
bool HasSandCoins(BSDetector& detector) {
    // While the event is closed nothing is remembered or saved, so the one check of the day is
    // still to come when it opens.
    if (!ServerSwitches().ItemSwitch.SandArenaFunctionOn || !IsActivityOpen(kEventTypeSandArena)) return false;
    const SandArena::SandArenaDataProvider& arena = GetActivity<SandArena::SandArenaActivity>()->Provider;
    // Without exchange lists there is no price to compare with. Leaving before the result is
    // stored keeps the check for a later call, when the lists have arrived.
    if (arena.ExchangeLists.empty()) return false;
    // An empty optional means not checked yet. The row's click sets it to false and doesn't empty
    // it, so the check isn't repeated after a click.
    if (!detector.mHadSandCoins) {
        // The key contains the player's id, so two accounts on one device each have their own day.
        const std::string key = "LastLoginYMD_SANDARENA" + Me().Uid;
        const int64_t coins = Resources().GetResPropertyByType(EnumWorldResourceType::SandCoin).Value();
        // With a lowest price of 50 and 60 coins, the first check of the day gives true. After a
        // restart on the same day the saved day equals GameDay() and the result is false.
        detector.mHadSandCoins = UserDefaultSecured::GetStringForKey(key) != GameDay() && coins >= arena.GetMinPrice();
        // Must come after the comparison above, which would otherwise always find today. The day
        // is saved even if he had too few coins, so coins earned later that day don't bring the
        // bubble.
        UserDefaultSecured::SetStringForKey(key, GameDay());
        UserDefaultSecured::Flush();
    }
    return *detector.mHadSandCoins;
}

// Shows an event's building and its name only while the event runs. Returns whether it does.
bool ShowWhileOpen(BSDetector& detector, bool isOpen) {
    // This runs with every check of the row, so conditions that use it must call it first: behind
    // another test, && could skip it and leave the building as it was.
    detector.Target.Render()->SetActive(isOpen);
    // Both calls below act only on a name plate that exists already; neither creates one.
    HomeBuildingHudMgr& huds = detector.Target.Huds;
    if (isOpen)
        huds.ResumeShowHudByType(HomeBuildingHudType::Foot_Name);
    else
        huds.HideHudBuyType(HomeBuildingHudType::Foot_Name);
    return isOpen;
}

void OpenHalloweenCollection(BSDetector&) {
    // The event can end while its bubble is still on the screen, so the click asks again.
    if (!IsActivityOpen(kEventTypeHalloweenCollection)) return ToastOf("blog_activity_not_open");
    HalloweenCollection::HalloweenCollectionView::Open();
}

bool HasVoteNews(BSDetector&) {
    // The info is dereferenced without a check, so the test for an open event has to stay in
    // front.
    return IsActivityOpen(kEventTypeVote) && GetActivityInfoByType(kEventTypeVote)->Bulb.Value();
}

// The type and the jump are template arguments because the two lambdas must turn into plain
// function pointers and so can't capture anything. The kind and the icon are only data in the row
// and can be ordinary parameters.
template <RtsBuildingBubbleType type, EnumRTSJumperType jump>
DetectorRow CampaignRow(DetectorKind kind, const char* icon) {
    const auto canShow = [](BSDetector&) {
        return !GuideProvider::IsInNewer() && GuideProvider::IsRTSUnlockInPQ4Switch() && RTSZone::IsShowBubble(type);
    };
    const auto click = [](BSDetector&) {
        // Set before the change of scene, so that the target of the jump is known when the
        // campaign takes over.
        RTSZone::SetJumperType(jump);
        // Has an effect in the ResAttacked row alone, where the click counts as having seen the
        // attack.
        if (type == RtsBuildingBubbleType::ResAttacked) RTSZone::ClearAttackedFlag();
        // The campaign asks later whether he has clicked these (GetClickBubbleFlag).
        if (type >= RtsBuildingBubbleType::Joint) RTSBubbleChecker::SaveClickBubbleFlag(type);
        Systems().Scene()->TrySwitchScene(SceneType::RTSZone);
    };
    return {kind, canShow, {{icon, BuildingBubbleType::RTS}}, click, EnumIgnoreTime::Never};
}

// ---- the table ----

DetectorRow WithoutBubble(DetectorKind kind, StateCheckerGroup group, bool (*canShow)(BSDetector&),
                          void (*show)(BuildingLogic&, bool), StatePriority priority = StatePriority::Default) {
    // Leaves Bubble empty and Click null, so the whole display is the work of Switch.
    // LinkCollection passes null even for that, because its condition already shows and hides the
    // building.
    return {.Kind = kind, .CanShow = canShow, .Priority = priority, .Group = group, .Switch = show};
}

// Finds the row by its Kind and not by its position, so the rows can be grouped by subject.
const DetectorRow& RowOfDetector(DetectorKind kind) {
    using enum DetectorKind;
    using B = BuildingBubbleType;
    using G = StateCheckerGroup;
    using R = RtsBuildingBubbleType;
    using J = EnumRTSJumperType;
    using E = EnumBuildingEffectType;
    constexpr auto golden = BubbleStyleType::Golden, normal = BubbleStyleType::Normal, lower = BubbleStyleType::Lower;
    constexpr auto swallows = BubbleTriggerTypeWhenTargetClick::InvokeClickSwallow;
    constexpr auto never = EnumIgnoreTime::Never, briefly = EnumIgnoreTime::Short_10s;
    // clang-format off
#define WHILE(condition) [](BSDetector& d) -> bool { return condition; }
// WHILE and DO wrap an expression into a lambda without captures, and the detector is called d
// inside them. DO can take several statements divided by semicolons, but a comma outside
// parentheses would split the macro's argument.
#define DO(call) [](BSDetector& d) { call; }
    // Built once, at the first call, and never changed. Rows in the short form follow the order of
    // the fields: Kind, CanShow, Bubble, Click, IgnoreTime, Priority. Rows that need a later field
    // name their fields instead. A row that leaves IgnoreTime out hides its bubble for ten seconds
    // after a click.
    static const DetectorRow rows[] = {
        // Some bubbles have the number of another kind, because the tutorial finds them by it.
        // No building has BluePrint, OfficerBigBook, RTSBossComming or RTSNormalLevels. RTSChallenge is never shown
        // (RTSZone::IsShowBubble).
        // ---- every building ----
        WithoutBubble(UpgradeCondition, G::Other, CanBeUpgraded, [](BuildingLogic& logic, bool on) { logic.SetUpgradeArrowVisibility(on); }),
        WithoutBubble(ProgressHUD, G::Progress, QueueIs<&QueueInfo::IsRunning>, SwitchProgress),
        {FreeSpeedUp, QueueIs<&QueueInfo::CanFreeSpeedup>, {{"free_to_complete", B::FreeSpeedUp, golden, swallows}}, FinishForFree, briefly, StatePriority::Top},
        {HelpMe, MayAskForHelp, {{"alliances_help", B::HelpMe}}, AskForHelp, briefly, StatePriority::High},
        // ---- effects ----
        WithoutBubble(BarrackZzz, G::Effect, IsUnoccupied, SwitchEffect<E::E_Buildings_Unoccupied>),
        WithoutBubble(BuildingUpdateEffect, G::Effect, AreTrapsMade, SwitchWorkEffects, StatePriority::High),
        WithoutBubble(HospitalWounded, G::Bubble, HasWounded, SwitchEffect<E::E_Buildings_WoundedSoldier>),
        WithoutBubble(OutputBoost, G::Effect, WHILE(ModelOf(d).IsEffectActive()), SwitchEffect<E::E_Home_Buildings_shengchantisu>),
        // Never shown: it exists because creating it requests the shelter's data.
        WithoutBubble(RefugeEffect, G::Effect, WHILE(false), SwitchOwnEffects<1>, StatePriority::High),
        WithoutBubble(ScienceSpec, G::Effect, IsResearching, SwitchResearchEffects, StatePriority::High),
        // ---- what is ready ----
        {.Kind = CollectArmy, .CanShow = QueueIs<&QueueInfo::CanCollect>, .Bubble = {{"", B::CollectArmy, normal, swallows}},
         .Click = DO(Buildings().BuildController().TryCollectAnything(ModelOf(d))),
         .Dress = [](BuildingLogic& logic, HudBuildingBubble& bubble) { bubble.SetIcon(logic.BModel()->Type == EnumBuildingType::FORT ? "icon_trap" : "shangBing"); }},
        {.Kind = CollectResource, .CanShow = HasOutput, .Bubble = {{"", B::CollectRes, lower}}, .Click = CollectOutput,
         .Dress = [](BuildingLogic& logic, HudBuildingBubble& bubble) { bubble.SetIcon(ResourceSpec::GetResourceIconByBuildingType(logic.BModel()->Type)); bubble.SetScale(0.75f); },
         .KeepsState = HadOutputJustNow},
        {RebuildProduction, HasProduct, {{"tile_pop_icon39", B::RebuildProduct, normal, swallows}}, TakeProduct},
        {BluePrint, MayDrawBluePrint, {{"iconBluePrint", B::FlyFish}}, DO(Buildings().DataProvider().ProduceBluePrintCtrl.ShowMainView(EnumProduceBluePrintMainViewTabType::Get)), never},
        {.Kind = WallFire, .CanShow = IsWallBurning, .Bubble = {{"wall_13", B::WallFire}},
         .Click = DO(Systems().BuildOperation()->CityDefenseHandler.ShowCityDefenseView()), .IgnoreTime = never, .Switch = SwitchEffect<E::E_Buildings_CatchFire>},
        // "Any questions, Commander? ..." It is wide, and makes way for the ring of a neighbour.
        {.Kind = HelpAndSupport, .CanShow = WHILE(!Systems().Building()->InputMgr().SelectedBuilding()), .Bubble = {{"", B::HelpAndSupport, lower}},
         .Dress = [](BuildingLogic&, HudBuildingBubble& bubble) { bubble.SetDOText(Lang::GetString(101230) + Lang::GetString(101231)); bubble.SetBubbleBgVisiable(false); }},
        // ---- heroes, planes and towers ----
        {OfficerOffice, WHILE(OwnHeroes().FlagShowHeroOfficeBubble), {{"icon_assign", B::HeroOfficer}}, DO(Systems().Hero()->ShowOfficeView(); ShowAgainIfStillSo(d)), never},
        {OfficerGuard, WHILE(OwnHeroes().FlagShowHeroGuardBubble), {{"icon_garrison", B::HeroGuard}}, DO(Systems().Hero()->ShowHeroGuardView(); ShowAgainIfStillSo(d)), never},
        {OfficerBigBook, WHILE(ServerSwitches().BigBookModel.IsUnlock() && ServerSwitches().BigBookModel.Bulb), {{"icon_bigbook", B::BigBook}}, OpenBigBook, never},
        {Prison, HasNewPrisoner, {{"ico_prison", B::Prison}}, OpenPrison},
        {AirforceFreeLotteryTime, HasFreeEquipment, {{"icon_equip_sales", B::BuildingStorage}}, DO(Systems().Airforce()->UIController.ShowAirforceEquipmentSalesView(EnumEquipmentSalesTab::enEquipmentSales))},
        {.Kind = AirforceTrain, .CanShow = WHILE(ModelOf(d).IsUnlock() && SecondsUntilTraining() <= 0), .Bubble = {{"icon_airforce_train_point2", B::BuildingStorage}},
         .Click = TrainPilotsOrTellTime, .Switch = SwitchOwnEffects<3>},
        {GameBox, WHILE(Systems().TDSys()->TDShopCtrl->CanFreeLottery()), {{"towerDefenceShop", B::Recruit, golden}}, DO(Systems().TDSys()->OpenTDShopView())},
        {TDAssemblyPlant, WHILE(Systems().TDSys()->BuildingDataProvider->CanTowerCenterUpgrade()), {{"icon_Tower", B::None}}, DO(Systems().TDSys()->OpenTowerCenterMainView(ModelOf(d).Type, ModelOf(d).UUID))},
        {TDTower, WHILE(Systems().TDSys()->BuildingDataProvider->CanTowerBaseUpgrade(ModelOf(d).Type)), {{"icon_Tower", B::None}}, DO(Systems().TDSys()->OpenTowerBaseMainView(ModelOf(d).Type, ModelOf(d).UUID))},
        // ---- the alliance ----
        {AllianceHelp, WHILE(Systems().Alliance()->AllianceMgr.MyAlliance->Helpcount.Value() > 0), {{"alliances_help", B::AllianceHelp, normal, swallows}}, DO(Systems().Alliance()->HelpCtrl.HellAll())},
        {BuildingStorage, HasChestsToTend, {{"icon_alliance_treasure_box", B::BuildingStorage}}, TendChests, never},
        // ---- events ----
        {ActivitySignInLottery, WHILE(ModelOf(d).IsUnlock() && SignInLottery::LotteryCount() > 0), {{"icon_signInLottery", B::SignInLottery, golden}}, DO(SignInLottery::ShowView()), never},
        {Bussinessmen, IsTraderNew, {{"icon_businessmen", B::BussinessMen}}, DO(Businessmen::ShowView()), never},
        {HalloweenCollection, WHILE(ShowWhileOpen(d, IsActivityOpen(kEventTypeHalloweenCollection)) && HalloweenCollection::DisplayBubble()), {{"icon_halloweenCollectionBubble", B::Vote}}, OpenHalloweenCollection, EnumIgnoreTime::None},
        WithoutBubble(LinkCollection, G::Default, WHILE(ShowWhileOpen(d, IsActivityOpen(kEventTypeLinkCollection))), nullptr),
        {SandArena, HasSandCoins, {{"icon_daibi", B::BussinessMen, normal, swallows}}, DO(d.mHadSandCoins = false; Systems().Activity()->ShowActivityView(kEventTypeSandArena))},
        {StoryBook, WHILE(ShowWhileOpen(d, StoryBook::LeftTime().has_value()) && ModelOf(d).IsUnlock() && StoryBook::HasReward()), {{"icon_storybook_paopao", B::None}}, DO(StoryBook::ActivityStoryBookMainView::Open(/*onReward=*/true)), EnumIgnoreTime::None},
        {Vote, HasVoteNews, {{"icon_vote_enter", B::Vote}}, DO(OpenVote())},
        // ---- the campaign ----
        CampaignRow<R::FirstWin, J::Normal>(RTSFirstWin, "bubble_rts_first_reward"),
        CampaignRow<R::ResAttacked, J::ResAttacked>(RTSResAttacked, "rts_res_lose_icon"),
        CampaignRow<R::ResReward, J::ResReward>(RTSResReward, "bubble_rts_resource"),
        CampaignRow<R::Joint, J::RTSStrikeBack>(RTSJoint, "bubble_rts_reflect_attack"),
        CampaignRow<R::GVE, J::GVE>(RTSGVE, "rts_GVE_paopao"),
        CampaignRow<R::BossComming, J::RTSWorldBoss>(RTSBossComming, "bubble_rts_boss"),
        CampaignRow<R::NormalLevels, J::Normal>(RTSNormalLevels, "RTS_GO"),
        CampaignRow<R::Challenge, J::Challenge>(RTSChallenge, "challenge_sprDeath"),
    };
#undef WHILE
#undef DO
    // clang-format on
    static_assert(std::size(rows) == static_cast<size_t>(WallFire) + 1);
    // The result of the search is dereferenced without a check, so every kind that is asked for
    // needs a row. The assertion above only compares the number of rows with the value of
    // WallFire: it notices a forgotten row, but not a kind listed twice in place of another.
    return *std::ranges::find(rows, kind, &DetectorRow::Kind);
}

}  // namespace
}  // namespace HudRules

// The reference points into the static table, so it stays valid for as long as the program runs.
const DetectorRow& DetectorRow::Of(DetectorKind kind) { return HudRules::RowOfDetector(kind); }
