/*
 * Describes in one table what each type of building offers: its menu entries, detectors, buff
 * lines and what a tap does when there is no menu. GetSpec finds the row of a type, and the
 * methods of that row turn its kinds into objects for one particular building. Conditions in the
 * table are plain functions that are asked each time a menu is built, so the entries follow the
 * current state, switches and events. What all buildings share isn't in the rows but is added by
 * GetMenuEntries and GetDetectorChecker.
 */
#include "city/buildings/logic/BuildingSpec.h"

#include "activities/draws/signinlottery/SignInLotteries.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/games/halloweencollection/HalloweenCollectionView.h"
#include "activities/games/storybook/StoryBookViews.h"
#include "activities/heroes/crazyrobot/CrazyRobots.h"
#include "activities/heroes/linkcollection/LinkCollectionViews.h"
#include "activities/stores/centralizedstore/CentralizedStoreController.h"
#include "alliance/cooperation/AllianceTreasureChestCtrl.h"
#include "city/buildings/BuildingLogic.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/BuildingUtils.h"
#include "city/buildings/control/OutputController.h"
#include "city/items/ItemModel.h"
#include "city/resources/ResourceBoardView.h"
#include "login/session/SessionSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/config/UnlockDataProvider.h"
#include "player/models/PlayerModel.h"
#include "scene/effects/RenderEffectLayer.h"
#include "towerdefence/TDSystem.h"
#include "ui/alerts/ToastOf.h"

namespace {

using enum EnumActivityEventType;

// ---- when an entry is offered ----

const SwitchModel& Switches() { return Tuning().Switch; }

// The feature is a template argument, so that each instance is a plain function with the signature
// the table expects.
template <EnumUnlockType feature>
bool HasEntrance(BuildingLogic&) {
    return Unlocks().IsEntranceShown(feature);
}

bool IsAtRest(BuildingLogic& logic) { return logic.StateMgr.CurState() == EnumBuildingStates::Normal; }
// Counts as producing while no queue runs. The collecting and boosting entries of a resource
// building all depend on this, so they disappear together when a queue starts.
bool IsProducing(BuildingLogic& logic) { return !logic.BModel()->IsQueueRunning(); }
bool IsBoosted(BuildingLogic& logic) { return IsProducing(logic) && logic.BModel()->IsEffectActive(); }
// Excludes IsBoosted, so a building shows either the remaining time of its boost or the offer of a
// new one, not both. Without a usable boost item for its type it shows neither.
bool MayBeBoosted(BuildingLogic& logic) {
    return IsProducing(logic) && !IsBoosted(logic) && OutputController::GetUsableBoostItem(logic.BModel()->Type);
}
bool MayPromote(BuildingLogic& logic) { return IsAtRest(logic) && HasEntrance<EnumUnlockType::JS>(logic); }
bool MayStrengthen(BuildingLogic&) {
    constexpr int32_t fromLevel = 16;
    // While locked entrances aren't hidden, the entry is offered at any level. Otherwise the base
    // level decides: at 15 it is missing, at 16 it appears.
    return !Unlocks().HideLockedEntranceSwitch || BaseLevel() >= fromLevel;
}
bool MayDigForChests(BuildingLogic&) {
    // The level, the unlocked alliance feature and the membership are all needed; leaving the
    // alliance takes the entry away again.
    return BaseLevel() >= AllianceTreasureChestCtrl::AllianceTreasureBoxUnlockLV() &&
           Unlocks().IsNewUnlockLevelUnlocked(EnumUnlockType::LM) && Me().IsInAlliance();
}
bool MayTrainPilots(BuildingLogic& logic) {
    return HasEntrance<EnumUnlockType::FJSD>(logic) && Unlocks().IsNewUnlockLevelUnlocked(EnumUnlockType::KJZSD);
}
bool MayBuySupplies(BuildingLogic& logic) {
    // Not offered while the player is in any cross-server state, even if the entrance is unlocked.
    return HasEntrance<EnumUnlockType::ZBCJ>(logic) && !User().IsInAnyCrossServerState();
}
bool MakesMaterials(BuildingLogic& logic) {
    return Switches().ItemSwitch.BuildingExpand && BuildingUtils::IsBuildingHasExpand(logic.BModel()->Level);
}
bool IsArenaOpen(BuildingLogic&) {
    // The server's switch can close the arena even while its event runs.
    return Switches().ItemSwitch.SandArenaFunctionOn && IsActivityOpen(kEventTypeSandArena);
}
bool IsVoteOpen(BuildingLogic&) { return IsActivityOpen(kEventTypeVote); }
bool HasQuestionnaire(BuildingLogic&) {
    return Switches().ClientSwitches.QuestionnaireSwitch && Unlocks().IsNewUnlockLevelUnlocked(EnumUnlockType::MRRW);
}
bool HasBook(BuildingLogic&) { return Switches().BigBookModel.Switch; }
bool HasStore(BuildingLogic&) { return CanShowCentralizedStore(); }
// The store has a page for the trader's goods.
bool HasTrader(BuildingLogic& logic) { return !HasStore(logic) && IsActivityOpen(kEventTypeBusinessman); }
// If the wheel is the only entry, a tap opens it directly, without a menu.
bool HasWheelToo(BuildingLogic& logic) {
    // For example, with the store closed, no trader and the wheel running, all three entries of
    // the BusinessMen row are refused. Its menu is then empty, and the row's tap function shows
    // the wheel.
    return IsActivityOpen(kEventTypeSignInLottery) && (HasStore(logic) || HasTrader(logic));
}

// ---- what a tap does where no menu is ----

void OpenTowerShop() { Systems().TDSys()->OpenTDShopView(); }

// The box stands in the first plane's place until the airport is open.
void TellAirportLevel() {
    Ptr<BuildingModel> airport = City().getMaxLvBuildByType(EnumBuildingType::AIRPORT_TERMINAL);
    // "Opens at Command Centre level {0}"
    if (airport && !airport->IsUnlock()) ToastOf("artsmonster_levels_open_desc5", airport->UnlockLevel());
}

// Event and view are template arguments, so the result needs no captures and fits the table as a
// plain function.
template <EnumActivityEventType event, void (*open)()>
void OpenWhileItRuns() {
    // Asked at the moment of the tap, since the event may have ended while the building was still
    // on the screen.
    if (!IsActivityOpen(event)) return ToastOf("blog_activity_not_open");
    open();
}

// The campaign's transport plane flies while its building is selected: before the first time there is none. A building
// without such states, like ours, stands still.
void FlyTransport(BuildingEntity* building, const char* trigger) {
    building->PlayAnimator(trigger);
    // The same trigger goes to the building and to the plane, so that both animations start
    // together. If the effect can't be had, only the building is animated.
    if (Ptr<RenderEffectEntity> plane = building->PlayEffect(EnumBuildingEffectType::E_HomeBuilding_yunshuji))
        plane->PlayAnimator(trigger);
}
// A listener receives just the building, so each trigger gets a named function. The names matter:
// RemoveListener has to be given the same function that was added.
void TransportUp(BuildingEntity* building) { FlyTransport(building, "fly_up"); }
void TransportDown(BuildingEntity* building) { FlyTransport(building, "fly_down"); }

// May be called at each selection: it listens only once.
void LetTransportFlyWhileSelected(BuildingLogic& campaign) {
    // Removing before adding keeps one listener of each kind, however often the menu is built.
    // Without it, a third selection would start the flight three times.
    campaign.OnSelected.RemoveListener(&TransportUp);
    campaign.OnUnSelected.RemoveListener(&TransportDown);
    campaign.OnSelected.AddListener(&TransportUp);
    campaign.OnUnSelected.AddListener(&TransportDown);
}

// Built at the first call and then kept unchanged, because GetSpec hands out references into it.
// The columns go by position: types, menu entries, detectors, buff lines, tap function. An unused
// column needs its empty braces if a later one is filled, as in the GameBox row, which has no
// entries and no lines but a tap function.
const std::vector<BuildingSpec>& AllSpecs() {
    using B = EnumBuildingType;
    using E = MenuEntryKind;
    using D = DetectorKind;
    using L = BuffLineKind;
    using U = EnumUnlockType;
    // Shared by STABLE and SMITHY, which show the same alliance values.
    static const std::vector<BuffLineKind> allianceLines = {L::AggregationTroopsNumber, L::HelpTimes,
                                                            L::HelpReduceTime,          L::ReinforcementsCapacity,
                                                            L::CaravanWeight,           L::TaxRate};
    // Shared by both rows of barracks, which differ only in that BARRACK2 has no
    // BuildingUpdateEffect detector. An entry without a function, like Train here, has no
    // condition in the table.
    static const std::vector<BuildingSpec::Entry> barracksEntries = {E::Train, {E::SoldierStrengthen, MayStrengthen}};
    static const std::vector<BuffLineKind> barracksLines = {L::ArmyUnlock, L::SingleTrainNumber, L::TotalTrainNumber};
    // clang-format off
    static const std::vector<BuildingSpec> specs = {
        {{B::MAIN}, {E::HQBuffs, E::Individuation}, {D::RebuildProduction}},
        {{B::TAVERN}, {E::BuildingExchangeHouse}, {}, {L::CaravanWeight, L::TaxRate}},
        {{B::STABLE}, {E::AllianceHelp, E::AllianceTroopReinforce}, {D::AllianceHelp}, allianceLines},
        {{B::SCIENCE}, {E::Science}, {D::BarrackZzz, D::ScienceSpec}},
        {{B::CELLAR}, {E::BuildingStorage, {E::BuildingAllianceBox, MayDigForChests}}, {D::BuildingStorage},
         {L::WarehouseTitle, L::ResProtection}},
        {{B::SMITHY}, {E::Joint, E::AllianceHelp, E::AllianceTroopReinforce, E::BuildingExchangeHouse}, {}, allianceLines},
        {{B::BARRACK}, {}, {}, {L::SingleTrainNumber, L::TotalTrainNumber, L::SingleTrainSpeed, L::TotalTrainSpeed}},
        {{B::HOSPITAL}, {{E::BuildingHospital, IsAtRest}}, {D::HospitalWounded},
         {L::SingleHospitalCapacity, L::TotalHospitalCapacity}},
        {{B::STONE, B::WOOD, B::IRON, B::FOOD, B::SPRAY_PAINT_CAN},
         {{E::CollectRes, IsProducing}, {E::ResBoostRemain, IsBoosted}, {E::ResOutputBoost, MayBeBoosted}},
         {D::CollectResource, D::OutputBoost}, {L::ResOutput, L::ResCapacity}},
        {{B::FORT}, {{E::TrainFort, IsAtRest}}, {D::CollectArmy, D::BarrackZzz, D::BuildingUpdateEffect},
         {L::ArmyUnlock, L::TrapTrainNumber, L::TrapTotalCapacity}},
        {{B::WATCH_TOWER}, {E::Watchtower}},
        {{B::WALL}, {E::CityDefense}, {D::WallFire}, {L::DefenseValue, L::TrapTotalCapacity, L::TrapNumSingleFight}},
        {{B::BARRACK1, B::BARRACK3, B::BARRACK4}, barracksEntries,
         {D::CollectArmy, D::BarrackZzz, D::BuildingUpdateEffect}, barracksLines},
        {{B::BARRACK2}, barracksEntries, {D::CollectArmy, D::BarrackZzz}, barracksLines},
        {{B::TRAIN_FIELD}, {E::TroopsInfo, {E::Promote, MayPromote}}, {D::CollectArmy}, {L::MarchArmyNumber}},
        {{B::HERO_PRISON}, {E::Prison}, {D::Prison}, {L::PrisonDefault, L::PrisonEffect}},
        {{B::AIRPORT_TERMINAL},
         {{E::AirForce, HasEntrance<U::FJSD>}, {E::AirforceTechTrain, MayTrainPilots},
          {E::AirforceHandbook, HasEntrance<U::FJSD>}},
         {D::AirforceTrain}, {L::TacticalPoints}},
        {{B::RTS_CLIMB}, {E::RTSClimb},
         {D::RTSFirstWin, D::RTSResAttacked, D::RTSResReward, D::RTSJoint, D::RTSGVE, D::RTSChallenge}},
        {{B::MODEL_TABLE},
         {{E::AirforceRefitCenter, HasEntrance<U::GZZX>}, {E::AirForceSupply, MayBuySupplies},
          {E::ReBuildProduction, MakesMaterials}},
         {D::RebuildProduction, D::AirforceFreeLotteryTime}, {L::AssemblageSpeed}},
        {{B::SAND_ARENA}, {{E::SandArena, IsArenaOpen}}, {D::SandArena}, {L::SandArenaInfo}},
        {{B::BATTLE_FLAG}, {E::BattleFlag}, {}, {L::BattleFlagUnlock, L::BattleFlagTimeUp}},
        {{B::REFUGE}, {E::Refuge}, {D::RefugeEffect}, {L::RefugeCapacity}},
        {{B::TD_TOWER1, B::TD_TOWER2, B::TD_TOWER3, B::TD_TOWER4}, {E::TDTower}, {D::TDTower}, {L::TDDamage}},
        {{B::ASSEMBLY_PLANT}, {E::TDAssemblyPlant}, {D::TDAssemblyPlant}, {L::TDFieldNumber}},
        {{B::AUTOMATION_CENTER}, {}, {}, {L::TDSynthesisTime}},

        {{B::ResBoard}, {}, {}, {}, ResourceBoardView::Open},
        {{B::HelpAndSupport}, {E::Notice, E::Faq, {E::Vote, IsVoteOpen}, {E::Questionnaire, HasQuestionnaire}},
         {D::Vote, D::HelpAndSupport}},
        {{B::HeroPlace}, {{E::OfficialCommand, HasEntrance<U::ZHIHUI>}, {E::OfficialAppointment, HasEntrance<U::WR>},
          {E::BigBook, HasBook}},  // a lesson uses this button
         {D::OfficerOffice, D::OfficerGuard}},
        {{B::GameBox}, {}, {D::GameBox}, {}, OpenTowerShop},
        {{B::BusinessMen},
         {{E::CentralizedStore, HasStore}, {E::Bussinessmen, HasTrader}, {E::ActivitySignInLottery, HasWheelToo}},
         {D::Bussinessmen, D::ActivitySignInLottery}, {}, SignInLottery::ShowView},
        {{B::AirPlaneBox}, {}, {}, {}, TellAirportLevel},
        {{B::CrazyRobot}, {}, {}, {}, CrazyRobot::ShowView},
        {{B::LinkCollect}, {}, {D::LinkCollection}, {},
         OpenWhileItRuns<kEventTypeLinkCollection, LinkCollection::LinkCollectionView::Open>},
        {{B::StroyBook}, {}, {D::StoryBook}, {}, [] { StoryBook::ActivityStoryBookMainView::Open(); }},
        {{B::HalloweenCollection}, {}, {D::HalloweenCollection}, {},
         OpenWhileItRuns<kEventTypeHalloweenCollection, HalloweenCollection::HalloweenCollectionView::Open>},
    };
    // clang-format on
    return specs;
}

}  // namespace

const BuildingSpec& BuildingSpecs::GetSpec(EnumBuildingType type) {
    // Returned for a type without a row, so callers can use the result without a test. Such a
    // building still gets the shared detectors and, if it is a normal one, the shared menu
    // entries.
    static const BuildingSpec empty;
    for (const BuildingSpec& spec : AllSpecs())
        if (std::find(spec.Types.begin(), spec.Types.end(), type) != spec.Types.end()) return spec;
    return empty;
}

RefList<BuildingMenuEntry> BuildingSpec::GetMenuEntries(BuildingLogic& logic) const {
    const EnumBuildingType type = logic.BModel()->Type;
    // A locked arena gets no menu at all, not even the shared entries such as Info.
    if (type == EnumBuildingType::SAND_ARENA && !CheckUnlocked(EnumUnlockType::SCZBMBS)) return {};
    if (type == EnumBuildingType::RTS_CLIMB) LetTransportFlyWhileSelected(logic);  // OnSelected comes after this
    std::vector<Entry> offered;
    // Only normal buildings can be upgraded and sped up here; special ones like HeroPlace show
    // just the entries of their row. The shared entries are put in first and so lead the menu.
    if (logic.HomeThingType == EnumHomeThingType::Building)
        offered = {MenuEntryKind::Info, MenuEntryKind::Upgrade, MenuEntryKind::GoldSpeedUp, MenuEntryKind::CardSpeedUp};
    offered.insert(offered.end(), Entries.begin(), Entries.end());
    RefList<BuildingMenuEntry> entries;
    for (const Entry& each : offered) {
        // Two filters apply: first the row's condition, where an empty one means yes, then the
        // entry's own ShouldShow. A refused entry isn't even created. A hospital that isn't at
        // rest, for instance, loses BuildingHospital here.
        if (each.IsOffered && !each.IsOffered(logic)) continue;
        if (auto entry = Make<BuildingMenuEntry>(each.Kind, logic); entry->ShouldShow()) entries.push_back(entry);
    }
    return entries;
}

RefList<BSDetector> BuildingSpec::GetDetectorChecker(BuildingLogic& logic) const {
    // The order counts, because CurrentActiveDetector returns the first one of a group that shows.
    // The four shared detectors therefore come before those of the row. A hospital gets five in
    // all, with HospitalWounded last.
    RefList<BSDetector> detectors;
    for (DetectorKind kind :
         {DetectorKind::UpgradeCondition, DetectorKind::FreeSpeedUp, DetectorKind::ProgressHUD, DetectorKind::HelpMe})
        detectors.push_back(Make<BSDetector>(kind, logic));
    for (DetectorKind kind : Detectors) detectors.push_back(Make<BSDetector>(kind, logic));
    return detectors;
}

std::vector<BuffLineModel> BuildingSpec::GetBuffLineModels(const BuildingModel& model) const {
    std::vector<BuffLineModel> lines;
    // One kind may give several lines or none, so the result needn't be as long as Lines, but it
    // keeps the order of the row.
    for (BuffLineKind kind : Lines)
        for (BuffLineModel& line : BuffLineModel::Of(kind, model)) lines.push_back(std::move(line));
    return lines;
}
