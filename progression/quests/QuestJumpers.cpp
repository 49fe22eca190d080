/*
 * Makes the jumps that take the player to where a task is done, and starts them. A jump holds the
 * scene it needs, the action to run there and the event it waits for. Goto hands a followed jump
 * to the QuestJumperController, changes the scene if one is named, and then runs the action. In
 * the city, the action brings a building or an empty seat into focus, and a small step then opens
 * its menu, taps it or shows a hint. Steps may change the event of the running jump, so the
 * controller must know the jump before its action runs.
 */
#include "progression/quests/QuestJumpers.h"

#include "activities/awaited/CityEvents.h"
#include "activities/awaited/ForTheMainScreen.h"
#include "activities/framework/ActivitySystem.h"
#include "app/localization/Lang.h"
#include "battle/campaign/RTSZoneEntrances.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/control/BuildController.h"
#include "heroes/core/HeroSystem.h"
#include "login/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "player/models/PlayerModel.h"
#include "player/ranks/RankSystem.h"
#include "progression/quests/QuestSystem.h"
#include "progression/tutorial/QuestJumperController.h"
#include "scene/core/SceneSystem.h"
#include "scene/home/HomeLayer.h"
#include "scene/layers/UIViewLayer.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/tools/WorldMapFindTarget.h"

namespace {

using PlayerEvent = QuestJumperPlayerEvent;

// The callback runs at once if he is already in the scene, otherwise it is left to the switch.
// Where the switch is refused with the alert, or no branch names the type, the callback is dropped
// and the jump ends there.
void SwitchSceneForJump(SceneType type, const Callback<>& callback) {
    Ptr<SceneSystem> scenes = Systems().Scene();
    if (!scenes) return;
    if (scenes->SceneContext().CurrentSceneType() == type) return callback();
    if (type == SceneType::Home && Systems().Session()->User().IsSinglePVP())
        UIManager::CreateConfirmAlert(Lang::GetString("E17003"));
    else if (type == SceneType::Home || type == SceneType::RTSZone || type == SceneType::TDBattle)
        scenes->TrySwitchScene(type, callback);
    else if (type == SceneType::BigMap)
        Systems().WorldMap()->EnterWorldWithCheck(false, callback);
}

// ---- steps in the city ----

using BuildingStep = void (*)(BuildingLogic&);

// Lets a step set the event late, when it is known whether a building or an empty seat was found.
// Without a running jump it does nothing.
void ListenFor(PlayerEvent evt) {
    if (auto controller = QuestJumperController::Current(); controller && controller->RunningJumper)
        controller->RunningJumper->ListeningEvent = evt;
}

void OpenItsMenu(BuildingLogic& logic) {
    // Set before the click, so that the jump already waits for the right event when the menu
    // opens.
    ListenFor(PlayerEvent::MenuHideEvent);
    logic.OnClick();
}

void PointAtSeat(BuildingLogic& logic) {
    ListenFor(PlayerEvent::HomeBuilding_CreateBuild);
    logic.Huds.ShowHud(HomeBuildingHudType::Guide_Build);
}

void TapSeat(BuildingLogic& logic) { logic.OnClick(); }

void FocusThen(Ptr<BuildingLogic> logic, BuildingStep step) {
    Ptr<HomeLayer> home = LayerFinderProperty<HomeLayer>::TryFindLayer();
    // Callers may pass the result of a search unchecked: without a building or a home layer
    // nothing happens.
    if (home && logic) home->FocusBuilding(*logic, true, {logic.Raw(), [logic = logic.Raw(), step] { step(*logic); }});
}

// Fits a step to the search of BuildController, which also reports an operation and a type that
// the steps don't need.
BuildPosCallback FocusFoundThen(BuildingStep step) {
    return [step](BuildPosOperation, Ptr<BuildingLogic> logic, EnumBuildingType) { FocusThen(logic, step); };
}

BuildController& Builder() { return Systems().Building()->BuildController(); }

void PointAtFirstSeat(const std::set<int32_t>& seats) {
    // A std::set is sorted, so this is the lowest position: of 7, 3 and 12 it takes 3. If there
    // are none, the jump ends without a message.
    if (!seats.empty()) FocusThen(Systems().Building()->LogicCtrl().GetBuildingLogicByPos(*seats.begin()), PointAtSeat);
}

// ---- other steps ----

void GoToWorld(int64_t locationId, int32_t battleFieldId) {
    WorldMapSystem& world = *Systems().WorldMap();
    // With a place he is taken there even if he is on the map already. Without one, the world is
    // entered only from another scene, so the map isn't entered anew.
    if (locationId > 0) {
        const RapidVector2Int place = WorldMapSpec::LocationIdToLogicPosition(locationId);
        battleFieldId != 0 ? world.EnterWorldWithCheck(battleFieldId, place.x, place.y, false)
                           : world.EnterWorldWithCheck(place.x, place.y, false);
    } else if (Systems().Scene()->SceneContext().CurrentSceneType() != SceneType::BigMap) {
        world.EnterWorldWithCheck();
    }
    UIManager::Instance().BackToUIMain(true);
}

void OpenZoneEvent(EnumRTSJumperType jumperType, int32_t subType) {
    // From RTSBrickTower on, the numbers are also those of the activities, which the cast below
    // relies on. For a lower one, reaching the zone is all that the jump does.
    if (jumperType < EnumRTSJumperType::RTSBrickTower) return;
    const auto event = static_cast<EnumActivityEventType>(jumperType);
    // Tested before IsActivityOpen, so this tab is shown without asking whether the activity is
    // open.
    if (jumperType == EnumRTSJumperType::RTSStrikeBack)
        RTSZoneEntrances::ShowStrikeBackTab(subType);
    else if (IsActivityOpen(event))
        Systems().Activity()->ShowActivityView(event);
}

void OpenEventOfJump(EnumActivityEventType type) {
    // Comes first, so the cases below deal only with open activities.
    if (!IsActivityOpen(type)) return UIManager::CreateToast(Lang::GetString("blog_activity_not_open"));
    constexpr int32_t sevenDays = 39, leagueRank = 120, allianceInteraction = 195, signInLottery = 1025;
    switch (static_cast<int32_t>(type)) {
        case sevenDays: Systems().Activity()->ShowActivityView(type); return BattleFieldSupply::ShowGuideHand();
        case leagueRank:
            if (Ptr<RankSystem> ranks = Systems().Rank()) ranks->ShowRankView();
            return;
        case allianceInteraction:
            if (Systems().Session()->User().IsInAnyCrossServerState())
                return UIManager::CreateToast(Lang::GetString("E17003"));
            return Systems().Activity()->ShowActivityView(type);
        case signInLottery: return CityEvents::ShowSignInLotteryView();
        // Only activities without a case of their own return to the main screen before their view
        // opens.
        default: UIManager::Instance().BackToUIMain(true); Systems().Activity()->ShowActivityView(type);
    }
}

void PointAtButton(PlayerEvent button) {
    if (Ptr<QuestSystem> quests = Systems().Quest()) quests->GuideHandController.ShowHand(button);
}

}  // namespace

void QuestJumper::Goto() const {
    if (Ptr<QuestJumperController> controller = QuestJumperController::Current(); controller && IsFollowed) {
        // Must precede the action: in the right scene OnGoto runs within this very call, and
        // ListenFor reaches the jump through RunningJumper.
        controller->StartJumper(*this);
        if (IsBuildJumper) controller->BulidingType = JumpData.BuildingType;  // the last jump's end has cleared it
    }
    // None means that the action can start from any scene, or sees to the scene itself.
    Scene == SceneType::None ? OnGoto() : SwitchSceneForJump(Scene, OnGoto);
}

bool QuestJumper::ReceivePlayerClick(QuestJumperPlayerEvent evt) const {
    // Any event of the same group counts, not just the very one that the jump waits for.
    return QuestJumperPlayerEventGroup::HaveSameGroup(ListeningEvent, evt);
}

QuestJumper NoneJumper() {
    // Not followed, so Goto doesn't hand it to the controller in place of a jump that is under
    // way.
    return {.OnGoto = [] { Log::Info("none jumper invoked"); }, .IsFollowed = false};
}

QuestJumper UIToastJumper(const std::string& text) {
    return {SceneType::None, [text] { UIManager::CreateToast(text); }};
}

// ---- scenes ----

QuestJumper HomeJumper() { return {SceneType::Home, nullptr, PlayerEvent::UIMain_World}; }

QuestJumper WorldMapJumper(int64_t locationId, int32_t battleFieldId) {
    // No scene is named, because GoToWorld decides for itself whether and where to enter the
    // world.
    return {SceneType::None, [=] { GoToWorld(locationId, battleFieldId); }};
}

QuestJumper WorldMapFindTargetJumper(EnumTileType tileType, FindLevelType levelType, EnumResItemType resType) {
    // Names the map as its scene, so the search starts only when he is there.
    return {SceneType::BigMap, [=] { FindTargetOnMap(tileType, levelType, resType); }, PlayerEvent::ClickWorldMap};
}

QuestJumper RTSJumper(EnumRTSJumperType jumperType, int32_t subType) {
    // Set when the jump is made, not when it starts, so merely making one has an effect.
    RTSZoneEntrances::SetIsJumpeInActivity();
    return {SceneType::RTSZone, [=] { OpenZoneEvent(jumperType, subType); }};
}

QuestJumper ActivityJumper(EnumActivityEventType eventType, SceneType scene) {
    return {scene, [=] { OpenEventOfJump(eventType); }};
}

// ---- the city ----

QuestJumper BuildJumper(EnumBuildingType type, EnumQuestType2 purpose) {
    const auto go = [=] {
        // The first callback is for a building that he has, the second for the seat where it can
        // be built.
        Builder().GoToBuildOrBuildPos(type, FocusFoundThen(OpenItsMenu), FocusFoundThen(PointAtSeat));
    };
    // The event is None until a step sets it: MenuHideEvent for a menu, HomeBuilding_CreateBuild
    // for a seat. The final true marks a build jump, for which Goto also gives the controller the
    // building type.
    return {SceneType::Home, go, PlayerEvent::None, {type, purpose}, true};
}

QuestJumper SpecificBuildJumper(Ptr<BuildingLogic> building, EnumQuestType2 purpose) {
    const Callback<> go(building.Raw(), [logic = building.Raw()] { FocusThen(logic, OpenItsMenu); });
    // Gives the purpose but no building type and isn't marked as a build jump, so Goto tells the
    // controller of no type.
    return {SceneType::Home, go, PlayerEvent::None, {.QuestType2 = purpose}};
}

QuestJumper CreateBuildJumper(EnumBuildingType type, bool directOpenView) {
    // TapSeat clicks the seat for him; PointAtSeat shows the hint and leaves the tap to him.
    const auto go = [=] { Builder().GoToCreateBuild(type, FocusFoundThen(directOpenView ? TapSeat : PointAtSeat)); };
    return {SceneType::Home, go, PlayerEvent::HomeBuilding_CreateBuild, {type}};
}

QuestJumper OpenTileJumper() {
    // The tiles are looked up when the jump runs, so one made earlier still sees the present
    // state.
    return {SceneType::Home, [] { PointAtFirstSeat(Builder().GetUnopenTiles()); },
            PlayerEvent::HomeBuilding_CreateBuild};
}

QuestJumper OpenUnBuyTileJumper() {
    return {SceneType::Home, [] { PointAtFirstSeat(Builder().GetUnBuyTiles()); },
            PlayerEvent::HomeBuilding_CreateBuild};
}

QuestJumper BuildQueueJumper() {
    return {
        SceneType::Home, [] {
            // Forced, so that the list is shown again even if the value is still true from the
            // last jump.
            LayerFinderProperty<UIViewLayer>::TryFindLayer()->DataManager.ShowBuildQueueCellList.SetValueAndForceNotify(
                true);
        }};
}

// ---- heroes ----

QuestJumper HeroViewJumper() {
    // Only points at the button. His own tap on it is the event that the jump waits for.
    return {SceneType::None, [] { PointAtButton(PlayerEvent::UIMain_Hero); }, PlayerEvent::UIMain_Hero};
}

QuestJumper HeroRecruitViewJumper() {
    return {SceneType::None, [] {
                if (Ptr<HeroSystem> heroes = Systems().Hero()) heroes->ShowHeroRecruitView();
            }};
}
