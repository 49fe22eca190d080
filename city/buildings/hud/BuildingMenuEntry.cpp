/*
 * Builds the buttons of a building's ring menu and runs their clicks, with nearly everything that
 * differs between kinds held in one static table. The constructor finds the row for its kind,
 * copies the icon, label and tutorial type from it, then lets SetVaryingTexts replace texts that
 * depend on the building, the switches or the language. ShouldShow and OnClickCallback look the
 * row up again and pass it the building, so visibility and actions follow the present state while
 * the texts stay as they were at creation. The small functions before the table are the conditions
 * and actions that its rows point to.
 */
#include "city/buildings/hud/BuildingMenuEntry.h"

#include "activities/draws/signinlottery/SignInLotteries.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/NoticeController.h"
#include "activities/kingdom/vote/ActivityVote.h"
#include "activities/stores/businessmen/Businessmen.h"
#include "activities/stores/centralizedstore/CentralizedStoreController.h"
#include "airforce/core/AirforceSystem.h"
#include "alliance/core/AllianceSystem.h"
#include "app/localization/LocalizationService.h"
#include "app/localization/TimeTexts.h"
#include "app/specs/GameHelpSpec.h"
#include "battle/campaign/RTSZone.h"
#include "city/buildings/BuildingUtils.h"
#include "city/buildings/control/BuildController.h"
#include "city/buildings/control/ModelQueueAttacher.h"
#include "city/buildings/control/OutputController.h"
#include "city/buildings/hud/HudRules.h"
#include "city/items/ItemModel.h"
#include "city/items/ItemSystem.h"
#include "city/operations/BuildOperationSystem.h"
#include "city/operations/factory/FactoryBuildMaterialView.h"
#include "city/queues/QueueHandler.h"
#include "city/queues/QueueSystem.h"
#include "city/research/ScienceController.h"
#include "city/troops/TroopsSystem.h"
#include "effects/status/BuffSystem.h"
#include "engine/math/Round.h"
#include "foundation/utils/analytics/AnalyticsHelper.h"
#include "heroes/core/HeroSystem.h"
#include "heroes/recruit/RecruitController.h"
#include "login/session/AwayRefusals.h"
#include "player/PlayerSystem.h"
#include "player/bigbook/BigBookViews.h"
#include "player/config/UnlockDataProvider.h"
#include "player/ranks/Questionnaire.h"
#include "progression/tutorial/GuideProvider.h"
#include "scene/core/SceneSystem.h"
#include "towerdefence/TDSystem.h"
#include "ui/alerts/GoldCheck.h"
#include "ui/loading/CloudAnimView.h"
#include "worldmap/core/WorldMapSystem.h"

// QueueOf takes the model by reference, so a building without a model has to be answered here with
// null. Callers get one null to test for both "no model" and "no queue".
Ptr<QueueInfo> QueueOnBuilding(const BuildingLogic& logic) {
    return logic.BModel() ? ModelQueueAttacher::QueueOf(*logic.BModel()) : nullptr;
}

namespace HudRules {

// Has external linkage, unlike the helpers in the unnamed namespace below, so other files can call
// it too. Here TrainPilots uses it when there is a wait left.
void TellTrainingTime(int32_t seconds) {
    ToastOf("airforce_tech_cant_train_tip", TimeSpec::SecondsToTimeString(seconds));
}

void OpenVote() {
    // The check comes before GetActivity because the activity is dereferenced at once. The Vote
    // row itself tests just that the activity system exists, so a click can arrive while no vote
    // is open.
    if (!IsActivityOpen(kEventTypeVote)) return ToastOf("bbs6");  // "No vote is running."
    GetActivity<Votes::ActivityVote>()->ShowView();
}

namespace {

// ---- when an entry is shown ----

bool HasRunningQueue(BuildingLogic& logic) {
    // A queue that is attached but not running counts as no queue. The null test must stay first
    // in the condition below.
    Ptr<QueueInfo> queue = QueueOnBuilding(logic);
    return queue && queue->IsRunning();
}

// Decides whether Upgrade is offered. Training fields and barracks are settled by their own state
// and return before the queue is looked at. Other buildings are refused over a queue in just two
// cases: a science building doing research and a hospital healing. The level plays no part, so the
// button remains at the highest level and OpenUpgrade explains the refusal.
bool MayUpgrade(BuildingLogic& logic) {
    const Ptr<BuildingModel> model = logic.BModel();
    // The null test must come first, as the same condition reads the model. Any operation type
    // other than NORMAL hides the button.
    if (!model || model->OperationType != EnumServerOpType::NORMAL) return false;
    // A training field is judged by promotion alone; a running queue of another sort doesn't hide
    // the button.
    if (auto field = Cast<TrainFieldBuilding>(model)) return !field->IsPromoting();
    if (auto barracks = Cast<BarracksBuilding>(model)) return !barracks->IsTraining();
    if (!HasRunningQueue(logic)) return true;
    // HasRunningQueue has just found this queue, so it is dereferenced without another null test.
    const EnumQueueType work = QueueOnBuilding(logic)->Type;
    // Both the building type and the queue type must match to refuse. A SCIENCE building with a
    // HOSPITAL queue, or the other way round, would still get the button.
    return !(model->Type == EnumBuildingType::SCIENCE && work == EnumQueueType::SCIENCE) &&
           !(model->Type == EnumBuildingType::HOSPITAL && work == EnumQueueType::HOSPITAL);
}

// Needs a building with a model. A result of 0 from GetExpandReBuildLv counts as not rebuilt,
// which hides the ReBuildProduction entry.
bool IsRebuilt(BuildingLogic& logic) { return BuildingUtils::GetExpandReBuildLv(logic.BModel()->Level) > 0; }

// ---- texts that vary ----

void SetVaryingTexts(BuildingMenuEntry& entry) {
    // May be null: the Upgrade case tests it, while the two boost cases read it directly and so
    // need a building that has a model.
    const Ptr<BuildingModel> model = entry.Target.BModel();
    const RecruitController& recruits = Systems().Player()->RecruitCtrl;
    // Runs after the constructor has set Name from the row's label, so a case that assigns nothing
    // keeps that label. Faq and RTSClimb have no label in the table and get their whole name here.
    switch (entry.Kind) {
        case MenuEntryKind::Upgrade: {
            // Leaving here keeps the table's label, 102104, "Upgrade".
            if (!model || model->MaxLevel == BuildingConstDefines::ExpandBaseLv) break;  // it can't be rebuilt
            // Indexed by the value of the build-or-rebuild state: 0 gives 102104, 1 gives 163043
            // and 2 gives 163045. A further state would need a label of its own, or the index
            // would run past the array.
            constexpr int32_t labels[] = {102104, 163043, 163045};  // "Upgrade", "Rebuild", "Rebuild"
            entry.Name =
                Lang::GetString(labels[static_cast<size_t>(BuildingUtils::GetBuildOrReBuildState(model->Level))]);
            break;
        }
        case MenuEntryKind::AirForceSupply:
            // The draws are in the recruiting centre then, and only the store is left here.
            if (recruits.RecruitPlaneSwitch) entry.Name = Lang::GetString("set_equip_store");
            break;
        case MenuEntryKind::HeroRecruit:
            // Either switch is enough to rename the entry; with both off it keeps its label,
            // "Recruit".
            if (recruits.RecruitRobotSwitch || recruits.RecruitPlaneSwitch)
                entry.Name = Lang::GetString("recruit_center");
            break;
        case MenuEntryKind::Faq: entry.Name = "FAQ"; break;
        case MenuEntryKind::RTSClimb:
            entry.Name = LocalizationService::Instance().IsSimpleChinese() ? "前往" : "GO";
            break;
        case MenuEntryKind::ResBoostRemain:
            // The time left is worked out once, when the entry is created, and doesn't count down.
            // If the effect ends 90 seconds from now, the text shows 90 seconds for as long as
            // this entry exists.
            entry.MenuBottomText =
                TimeHelper::FormatDisplayTimeInSec(static_cast<int32_t>(model->EffectEndTimestamp - Now()));
            break;
        case MenuEntryKind::ResOutputBoost:
            // Asks for the item in the same way as Boost does, so the count shown belongs to the
            // kind of item that a click would use. With no usable item the bottom text stays
            // empty.
            if (Ptr<ItemInfo> item = OutputController::GetUsableBoostItem(model->Type))
                entry.MenuBottomText = Lang::GetString(Lang::Have, item->Count.Value());
            break;
        default: break;
    }
}

// ---- clicks that are more than a call ----

void OpenUpgrade(BuildingLogic& logic) {
    const BuildingModel& model = *logic.BModel();
    // At level 30 of 30 the click ends with this notice. The test is >= so that a level above the
    // maximum is refused as well.
    if (model.Level >= model.MaxLevel) return ToastOf(Lang::HighestLevelReached);
    Buildings().BuildController().OpenUpgrade(&logic);
}

// The price is computed when he agrees, for the job that he was asked about.
void SpeedUpForGold(BuildingLogic& logic) {
    // The button is hidden without a running queue, but the queue can be gone by the time of the
    // click, so it is fetched and tested again.
    const Ref<QueueInfo> queue = QueueOnBuilding(logic);
    if (!queue) return;
    // The lambda captures a bare pointer, which doesn't keep the queue alive. The Ref is handed to
    // the alert beside the lambda, in {queue, pay}; keep the two together when changing this.
    const auto pay = [queue = queue.Raw()] {
        // The job may finish while the alert is open. Then nothing is priced and nothing is sent.
        if (!queue->IsRunning()) return;
        const int32_t price = GoldToFinish(*queue, /*isInstant=*/false);
        // The request carries the very price that was just checked against his gold, so the two
        // can't differ.
        if (HasGoldOrOffersShop(price)) Queues().SpeedUp(queue->Uuid, price);
    };
    UIManager::CreateCurrencyCTConfirmAlert(Lang::GetString(Lang::FinishForGold), Lang::GetString(Lang::SpeedUp), queue,
                                            {queue, pay});
}

void SpeedUpWithCards(BuildingLogic& logic) {
    // Tested again because the job may have ended between the drawing of the menu and the click.
    // It also lets the next line dereference the queue.
    if (!HasRunningQueue(logic)) return;
    const QueueInfo& queue = *QueueOnBuilding(logic);
    // The queue's type selects which group of speed-up items is offered, and its Uuid tells the
    // view which job they are for.
    Systems().Item()->ShowUseSpeedCardToolViewQueue(QueueBoostItemMapper::GetBoostGroup(queue.Type), queue.Uuid);
}

void Collect(BuildingLogic& logic) {
    // The cast gives null for a building that isn't a ResBuilding, and the click then collects
    // nothing.
    if (auto building = Cast<ResBuilding>(logic.BModel())) Buildings().OutputController().TryCollectResource(*building);
}

void Boost(BuildingLogic& logic) {
    const Ref<ResBuilding> building = Cast<ResBuilding>(logic.BModel());
    // A building of the wrong type and a missing item both end as a null item, so one test covers
    // them and the click does nothing.
    if (Ptr<ItemInfo> item = building ? OutputController::GetUsableBoostItem(building->Type) : nullptr)
        Buildings().OutputController().BoostOutputWithItem(building, item);
}

void OpenStorage(BuildingLogic& logic) {
    // With nothing packed he gets a notice instead of an empty storage view.
    if (Buildings().DataProvider().PackedBuildingModels.IsEmpty())
        return UIManager::CreateCommonIconToast(Lang::GetString("w10138"));  // "You have no packed buildings."
    Systems().BuildOperation()->StorageHandler.ShowStorageView();
}

// The order of the checks decides the answer. Outside his own kingdom he is refused first; a
// remaining chance is then used, even if there is time left to wait; the waiting time is told
// after that. With 2 chances and 600 seconds the command is sent, with 0 chances and 600 seconds
// he is told the time, and with 0 and 0 he is told that 0 are left.
void TrainPilots(BuildingLogic&) {
    AirforceSystem& airforce = *Systems().Airforce();
    const int32_t secondsToWait = Truncate32(airforce.AfScienceDataProvider.AirforceTrainTime.Value());
    if (User().IsInAnyCrossServerState()) return ToastOf("w10036");  // "This can be used only in your own kingdom."
    if (airforce.AfScienceDataProvider.AirforceChance.Value() > 0)
        return airforce.CommandControl.SendScienceTrainCommand();
    if (secondsToWait > 0) return TellTrainingTime(secondsToWait);
    ToastOf(Lang::Left, 0);
}

void EnterCampaign(BuildingLogic&) {
    Log::Info("Entering the campaign");
    // While the campaign is locked, he is told the castle level that unlocks it. Otherwise the
    // scene switch is handed to the cloud animation as a callback rather than made here.
    if (GuideProvider::IsRTSUnlockInPQ4Switch())
        UIManager::ShowEnterTransactionCloudAnim([] { Systems().Scene()->TrySwitchScene(SceneType::RTSZone); },
                                                 EnumCloudView::MetalWarHead);
    else
        UIManager::CreateConfirmAlert(
            Lang::GetString("castle_level_unlock_text", ServerSwitches().ItemSwitch.RTSUnlockLevel));
}

void OpenChests(BuildingLogic&) {
    // The refusal is tested first, so the chest list isn't opened when it applies.
    if (!IsRefusedOnOtherServers()) Systems().Alliance()->ShowAllianceTreasureList(E_TreasureBoxType::enBoxList);
}

void OpenBuffs(BuildingLogic&) {
    Systems().Buff()->ShowBuffEntranceView();
    AnalyticsHelper::Instance().TriggerEventCityEffectLog();
}

void OpenNotices(BuildingLogic&) {
    NoticeController& notices = Systems().Activity()->GetNoticeController();
    // An empty list is answered with a notice, so the view is opened only with something to show.
    if (notices.Models.empty()) return ToastOf("kings_announcement_none");
    notices.ShowView();
}

void OpenBigBookIfUnlocked(BuildingLogic&) {
    // The second text is the name of a science, filled into the message about the lock.
    if (!ServerSwitches().BigBookModel.IsUnlock()) return ToastOf("bigbook_5", Lang::GetString("science_name_878000"));
    BigBookMainView::Open();
}

// Whether he is in an alliance. If he isn't, a notice tells him to join one.
bool IsInAllianceOrTells() {
    // Meant as the condition of an if in the table's rows: the notice is shown as a side effect,
    // and false then skips the view.
    if (!Me().IsInAlliance()) ToastOf(Lang::JoinAnAlliance);
    return Me().IsInAlliance();
}

// ---- the table ----

struct EntryRow {
    MenuEntryKind Kind;
    // Neither may be null, since both are turned into std::string. An empty icon is allowed, as in
    // the GoldSpeedUp row.
    const char *EntryName, *Icon;
    // Null where SetVaryingTexts supplies the whole name, as for Faq and RTSClimb.
    const char* Label;  // a text's key
    // Called without a null test, so a row must supply it. It is asked before IsShown.
    bool (*HasSystem)();
    // A plain function pointer, so a lambda given here can't capture anything; what it needs has
    // to come from the building or from the global systems.
    void (*Click)(BuildingLogic&);
    BtnEntryType Type = BtnEntryType::None;
    // Null means that the entry has no condition beyond its system.
    bool (*IsShown)(BuildingLogic&) = nullptr;
};

// Finds a kind's row by searching the table from the start. The table is a local static, built on
// the first call, so the returned reference stays valid afterwards.
const EntryRow& RowOfEntry(MenuEntryKind kind) {
    using enum MenuEntryKind;
    using T = BtnEntryType;
    using M = KelSystemManager;
    // Short names for the system tests that the rows pass as HasSystem. A row's system should be
    // the one that its click dereferences, because this test is what keeps the button away while
    // that system is missing.
    constexpr auto city = Has<&M::Building>, panels = Has<&M::BuildOperation>, troops = Has<&M::Troops>,
                   planes = Has<&M::Airforce>, alliance = Has<&M::Alliance>, heroes = Has<&M::Hero>,
                   events = Has<&M::Activity>, towers = Has<&M::TDSys>;
    // clang-format off
#define DO(call) [](BuildingLogic& logic) { call; }
    // Rows can stand in any order, since they are found by kind. DO wraps a statement in a lambda
    // that has the building as logic; a comma outside parentheses would split the macro's
    // argument. An empty DO() makes a click that does nothing but deselect the building, as for
    // ResBoostRemain.
    static const EntryRow rows[] = {
        // No building offers HeroExchange, HeroRecruit, HeroRecycle, Manual, SpecialTrain, SpeedUp, TroopsWeapon or
        // TroopsWeaponList.
        // ---- every building ----
        {Info, "Info", "ico_jianzhuxinxi", "blog_detail_title", panels, DO(Systems().BuildOperation()->DetailHandler.ShowBuildDetail(&logic))},
        {Upgrade, "UpgradeMenuEntry", "build_up_icon", "102104", city, OpenUpgrade, T::Upgrade, MayUpgrade},  // "Upgrade"
        {GoldSpeedUp, "GoldSpeedUp", "", "108558", city, SpeedUpForGold, T::None, HasRunningQueue},  // "Speed up"; its price takes the icon's place
        {CardSpeedUp, "CardSpeedUp", "tile_pop_icon15", "108558", city, SpeedUpWithCards, T::SpeedCard, HasRunningQueue},  // "Speed up"
        {SpeedUp, "SpeedUp", "icon_jiasu", "108558", city, DO()},  // "Speed up"
        // ---- resources ----
        {CollectRes, "CollectRes", "icon_menu_resource_collect", "building_clickbtn_collect", city, Collect, T::ResCollect},
        {ResBoostRemain, "ResBoostRemain", "icon_jiasu", "102291", city, DO()},  // "Boosted"
        {ResOutputBoost, "ResOutputBoost", "icon_menu_refuge", "102293", city, Boost},  // "Boost output"
        // ---- panels ----
        {BattleFlag, "BattleFlag", "icon_menu_flag", "buff_entrance_title", panels, DO(Systems().BuildOperation()->BattleFlagHandler.ShowBattleFlagView(&logic))},
        {BuildingHospital, "Hospital", "icon_treatment", "251038", panels, DO(Systems().BuildOperation()->BuildingHospitalHandler.ShowBuildingHospitalView(&logic)), T::Heal},  // "Heal"
        {BuildingStorage, "Storage", "affairs_icon", "w10137", panels, OpenStorage},  // "Storage"
        {CityDefense, "CityDefense", "cityDef_icon", "121999", panels, DO(Systems().BuildOperation()->CityDefenseHandler.ShowCityDefenseView())},  // "Defence"
        {Manual, "Manual", "new_solider_manual_icon.png", "newsolidermanual_label", panels, DO(Buildings().ShowManualView())},
        {ReBuildProduction, "ReBuildProduction", "tile_pop_icon39", "newcity_building_category_1_1", panels, DO(FactoryBuildMaterialView::Open(&logic)), T::None, IsRebuilt},
        {Refuge, "Refuge", "icon_menu_refuge", "shelter", panels, DO(Systems().BuildOperation()->RefugeHandler.ShowRefugeInfoView(&logic))},
        {Watchtower, "Watchtower", "icon_junshixiangqing", "102278", panels, DO(Systems().BuildOperation()->WatchtowerHandler.ShowWatchtowerView(logic.BModel()))},  // "Reports"
        // ---- troops and research ----
        {Train, "Train", "shangBing", "building_clickbtn_train", troops, DO(Systems().Troops()->ShowTrainView(&logic)), T::Soldier_Train, IsAtRest},
        {TrainFort, "TrainFort", "icon_trap", "102277", troops, DO(Systems().Troops()->ShowTrainView(&logic)), T::Trap, IsAtRest},  // "Build"
        {Promote, "Promote", "ico_SoldiersPromotion", "soldierpromotion_btn", troops, DO(Systems().Troops()->ShowPromoteView()), T::None, IsAtRest},
        {SoldierStrengthen, "SoldierStrengthen", "ico_StrengthenSoldier", "soldier_strengthen", troops, DO(Systems().Troops()->ShowSoldierStrengthView(&logic)), T::None, IsAtRest},
        {SpecialTrain, "SpecialTrain", "icon_soldier_specialtrain", "161471", troops, DO(Systems().Troops()->ShowSpecialTrainView())},  // "Drills"
        {TroopsInfo, "TroopsInfo", "ico_Formation", "108724", troops, DO(Systems().Troops()->ShowTroopsInfoView())},  // "Troops"
        {TroopsWeapon, "TroopsWeapon", "icon_WeaponDesign", "weapon_design_btn_name1", troops, DO(Systems().Player()->ShowTroopsWeaponView()), T::None, IsAtRest},
        {TroopsWeaponList, "TroopsWeaponList", "icon_WeaponDesignHandbook", "weapon_design_btn_name2", troops, DO(Systems().Player()->ShowTroopsWeaponHandbookView()), T::None, IsAtRest},
        {Science, "ScienceMenuEntry", "science_icon", "121994", Has<&M::Science>, DO(Systems().Science()->Controller().ShowScienceMainView(&logic, -1)), T::Science_Research, IsAtRest},  // "Research"
        {RTSClimb, "RTS", "RTS_GO", nullptr, RTSZone::Exists, EnterCampaign, T::RTS_Attack},
        // ---- the lord ----
        {HQBuffs, "HQBuffs", "tile_pop_icon20", "251067", Has<&M::Buff>, OpenBuffs},  // "Boosts"
        {Individuation, "Individuation", "btn_individuation_icon", "individuation_label", city, DO(Systems().Player()->ShowIndividuationView())},
        {BigBook, "BigBookMenuEntry", "icon_bigbook", "bigbook_short_title", city, OpenBigBookIfUnlocked, T::BigBook},
        {Faq, "Faq", "icon_FAQ", nullptr, city, DO(GameHelpSpec::ShowFaq())},
        {Questionnaire, "QuestionnaireEntry", "icon_question_enter", "quizz_event", city, DO(ShowQuestionnaireView())},
        // ---- heroes ----
        {HeroExchange, "HeroExchange", "icon_replacehero", "hero_replace_text", heroes, DO(Systems().Hero()->ShowHeroReplaceView())},
        {HeroRecruit, "HeroRecruitMenuEntry", "icon_recruithero", "160022", heroes, DO(Systems().Hero()->ShowHeroRecruitView())},  // "Recruit"
        {HeroRecycle, "HeroRecycle", "icon_recyclehero", "161126", heroes, DO(Systems().Hero()->ShowHeroRecycleView())},  // "Recycle"
        {OfficialAppointment, "OfficialAppointmentMenuEntry", "icon_garrison", "hero_guard_text", heroes, DO(if (CheckUnlocked(EnumUnlockType::WR)) Systems().Hero()->ShowHeroGuardView()), T::HeroAssign},
        {OfficialCommand, "OfficialCommand", "icon_assign", "city_office_text", heroes, DO(if (CheckUnlocked(EnumUnlockType::ZHIHUI)) Systems().Hero()->ShowOfficeView()), T::HeroCommand},
        {Prison, "Prison", "ico_prison", "102006", heroes, DO(Systems().Hero()->ShowPrisonView())},  // "Prison"
        // ---- the air force ----
        {AirForce, "AirForce", "icon_airforce_train", "airplane_chip_text", planes, DO(Systems().Airforce()->UIController.OpenAirplaneShowView()), T::Air_Force},
        {AirForceSupply, "AirForceSupply", "icon_equip_sales", "161604", planes, DO(Systems().Airforce()->UIController.ShowAirforceEquipmentSalesView(EnumEquipmentSalesTab::enEquipmentSales)), T::Air_Force_Supply},  // "Supplies"
        {AirforceHandbook, "AirforceHandbook", "icon_airforce_handbook", "handbook_text", planes, DO(Systems().Airforce()->UIController.ShowAirforceHandBookView())},
        {AirforceRefitCenter, "AirforceRefitCenter", "icon_assemble", "RefitCenter_name", planes, DO(Systems().Airforce()->UIController.ShowAirforceCenterView())},
        {AirforceTechTrain, "AirforceTechTrain", "icon_airforce_train_point2", "airforce_tech_train_title", planes, TrainPilots},
        // ---- the alliance ----
        {AllianceHelp, "AllianceHelp", "alliances_help", "115078", alliance, DO(if (IsInAllianceOrTells()) Systems().Alliance()->ShowAllianceHelpView()), T::Alliance_Help},  // "Help"
        {AllianceTroopReinforce, "AllianceTroopReinforce", "allianceYuanYun", "251084", alliance, DO(if (IsInAllianceOrTells()) Systems().Alliance()->HelpCtrl.ShowYuanJunDetailView()), T::Troops_Reinforce},  // "Reinforce"
        {BuildingAllianceBox, "AllianceTreasureBox", "icon_alliance_treasure_box", "164021", alliance, OpenChests},  // "Chests"
        {BuildingExchangeHouse, "BuildingExchangeHouse", "alliances_trade", "108729", alliance, DO(if (IsInAllianceOrTells()) Systems().Alliance()->ShowAllianceMemberListView(Me().AllianceId.Value())), T::Alliance_Trade},  // "Trade"
        {Joint, "Joint", "icon_menu_alliancewar", "115190", alliance, DO(if (IsInAllianceOrTells()) Systems().WorldMap()->ShowAllianceWarView())},  // "War"
        // ---- events ----
        {ActivitySignInLottery, "ActivitySignInLottery", "icon_signInLottery", "164773", events, DO(SignInLottery::ShowView())},  // "Lottery"
        {Bussinessmen, "Bussinessmen", "icon_businessmen", "163641", events, DO(Businessmen::ShowView())},  // "Trader"
        {CentralizedStore, "shangdian1", "icon_CentralizedStore", "shangdian1", events, DO(ShowCentralizedStoreView())},
        {Notice, "Notice", "icon_notice", "105331", events, OpenNotices},  // "Notices"
        {SandArena, "SandArena", "icon_menu_sand_arena", "sand_arena_title", events, DO(Systems().Activity()->ShowActivityView(kEventTypeSandArena))},
        {Vote, "Vote", "icon_vote_enter", "bbs1", events, DO(OpenVote())},  // "Vote"
        // ---- the tower defence ----
        {TDAssemblyPlant, "TDAssemblyPlant", "icon_AssemblyPlant", "td_rank_up_02", towers, DO(Systems().TDSys()->OpenTowerCenterMainView(logic.BModel()->Type, logic.BModel()->UUID)), T::None, IsAtRest},
        {TDTower, "TDTower", "icon_Tower", "td_100000049", towers, DO(Systems().TDSys()->OpenTowerBaseMainView(logic.BModel()->Type, logic.BModel()->UUID)), T::TDUpdateStar, IsAtRest},
    };
#undef DO
    // clang-format on
    static_assert(std::size(rows) == static_cast<size_t>(Watchtower) + 1);
    // The result is dereferenced without a comparison with the end, so each kind must have a row.
    // The static_assert above compares the number of rows with the last kind, so Watchtower has to
    // stay last in the enum, and a new kind without a row stops the build.
    return *std::ranges::find(rows, kind, &EntryRow::Kind);
}

}  // namespace
}  // namespace HudRules

// Keeps a reference to the building, which must therefore outlive the entry. Kind and Target are
// set before the body runs, which SetVaryingTexts relies on.
BuildingMenuEntry::BuildingMenuEntry(MenuEntryKind kind, BuildingLogic& target) : Kind(kind), Target(target) {
    const HudRules::EntryRow& row = HudRules::RowOfEntry(kind);
    EntryType = row.Type;
    Icon = row.Icon;
    // A null label must not reach GetString, so Name stays empty until the next call fills it. For
    // Faq that call sets "FAQ"; for Upgrade it may replace "Upgrade" with "Rebuild".
    if (row.Label) Name = Lang::GetString(row.Label);
    HudRules::SetVaryingTexts(*this);
}

// Comes from the table and not from Name, so it is the same in every language. A BuildingStorage
// entry answers "Storage" whatever its label says.
std::string BuildingMenuEntry::GetEntryName() const { return HudRules::RowOfEntry(Kind).EntryName; }

bool BuildingMenuEntry::ShouldShow() const {
    const HudRules::EntryRow& row = HudRules::RowOfEntry(Kind);
    // The system test comes first, so a row's own condition isn't run while its system is missing.
    // Nothing is cached: a queue that starts or ends changes the next answer.
    return row.HasSystem() && (!row.IsShown || row.IsShown(Target));
}

void BuildingMenuEntry::OnClickCallback() {
    HudRules::RowOfEntry(Kind).Click(Target);
    // Follows the action in every case, so the building is deselected even when the click ended in
    // a mere notice.
    Systems().Building()->InputMgr().OnUnSelect();
}
