/*
 * Makes the jumpers and carries them out. A jumper is a value with a scene, an action, the
 * player's event that it waits for and data about its target; Goto() registers it with the
 * QuestJumperController, changes the scene if one is named and then runs the action. Most actions
 * look up buildings and events only when they run, so a jumper can be made before its target is
 * known. In the city the view first moves to a building or seat, and then a BuildingStep opens the
 * menu or shows the hand. On arrival ListenFor may still change the awaited event of the running
 * jumper, which is why some start with PlayerEvent::None.
 */
#include "progression/quests/jumps/QuestJumpers.h"

#include "activities/alliances/allianceinteract/ActivityAllianceInteract.h"
#include "activities/draws/signinlottery/SignInLotteries.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/tasks/battlefieldsupply/ActivityBattleFieldSupplyView.h"
#include "battle/campaign/RTSZone.h"
#include "battle/modes/RTSStrikeBack.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/control/BuildController.h"
#include "city/queues/QueueSystem.h"
#include "heroes/core/HeroSystem.h"
#include "login/session/AwayRefusals.h"
#include "login/session/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "player/models/LordInfo.h"
#include "player/models/PlayerModel.h"
#include "player/ranks/RankSystem.h"
#include "progression/quests/QuestSystem.h"
#include "progression/tutorial/GuideProvider.h"
#include "scene/core/SceneSystem.h"
#include "scene/home/HomeLayer.h"
#include "scene/layers/UIViewLayer.h"
#include "towerdefence/TDSystem.h"
#include "ui/alerts/ToastOf.h"
#include "ui/cells/ResourceBar.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/kingdom/throne/WorldMapThroneController.h"
#include "worldmap/marches/control/WorldMapMarchController.h"
#include "worldmap/tools/search/WorldMapFindTargetController.h"

namespace {

using PlayerEvent = QuestJumperPlayerEvent;

// The callback may run at once, later or not at all. It runs at once if he is already in the
// scene, and is dropped for scenes that can't be reached from here or when leaving is refused. So
// nothing that must happen in any case belongs in it.
void SwitchSceneForJump(SceneType type, const Callback<>& callback) {
    SceneSystem& scenes = *Systems().Scene();
    if (scenes.SceneContext().CurrentSceneType() == type) return callback();
    if (type == SceneType::BigMap) return Systems().WorldMap()->EnterWorldWithCheck(/*autoClick=*/false, callback);
    // Only the tower defence's own windows have a jump to its scene, and there he needn't go.
    if (type != SceneType::Home && type != SceneType::RTSZone) return;
    // Not out of a war of single players: from neither scene a button leads back into it.
    if (!IsRefusedInSinglePVP()) scenes.TrySwitchScene(type, callback);
}

// ---- steps in the city ----

using BuildingStep = std::function<void(BuildingLogic&)>;

// Changes the jumper held by the controller, not the value on which Goto() was called. If no jump
// is running, for example after one that isn't followed, it does nothing.
void ListenFor(PlayerEvent evt) {
    if (auto controller = QuestJumperController::Current(); controller && controller->RunningJumper)
        controller->RunningJumper->ListeningEvent = evt;
}

// The menu reports when it closes, which ends the jump.
void OpenItsMenu(BuildingLogic& logic) {
    // Records the type of the building really reached, as some jumpers, such as those of
    // SpecificBuildJumper, don't know it beforehand.
    if (auto controller = QuestJumperController::Current(); controller && logic.BModel())
        controller->BulidingType = logic.BModel()->Type;
    // Set before the tap, so that the jump already waits for the right event when the menu opens.
    ListenFor(PlayerEvent::MenuHideEvent);
    logic.OnClick();
}

// The action comes before the menu. Without the menu the jump still waits for MenuHideEvent, so it
// ends on the same event either way. Everything is captured by value, because the step runs only
// after the view has moved.
BuildingStep DoThenOpenMenu(const Callback<>& action, bool showHud) {
    return [=](BuildingLogic& logic) {
        action();
        if (showHud)
            OpenItsMenu(logic);
        else
            ListenFor(PlayerEvent::MenuHideEvent);
    };
}

void PointAtSeat(BuildingLogic& logic) {
    Systems().Building()->InputMgr().OnUnSelect();  // an open menu would lie over the seat
    // Replaces the event that the jumper began with: at a seat the jump is about building
    // something, and no menu will close.
    ListenFor(PlayerEvent::HomeBuilding_CreateBuild);
    logic.Huds.ShowHud(HomeBuildingHudType::Guide_Build);
}

void TapSeat(BuildingLogic& logic) { logic.OnClick(); }

// The step waits until the view has reached the building. Without a home layer or a building it
// never runs, so callers can pass the result of a search unchecked. The callback is tied to the
// building, which the lambda knows only by a raw pointer.
void FocusThen(Ptr<BuildingLogic> logic, BuildingStep step) {
    Ptr<HomeLayer> home = LayerFinderProperty<HomeLayer>::TryFindLayer();
    if (home && logic)
        home->FocusBuilding(*logic, /*tweenAnim=*/true, {logic.Raw(), [logic = logic.Raw(), step] { step(*logic); }});
}

// Adapts a step to the callback of BuildController, which also reports the operation and the type;
// steps need only the building.
BuildPosCallback FocusFoundThen(BuildingStep step) {
    return [step](BuildPosOperation, Ptr<BuildingLogic> logic, EnumBuildingType) { FocusThen(logic, step); };
}

BuildController& Builder() { return Systems().Building()->BuildController(); }

// The set is sorted, so this is the seat with the lowest number: of 14, 9 and 21 it is 9. An empty
// set leaves the view where it is.
void PointAtFirstSeat(const std::set<int32_t>& seats) {
    if (!seats.empty()) FocusThen(Systems().Building()->LogicCtrl().GetBuildingLogicByPos(*seats.begin()), PointAtSeat);
}

// Looks among all buildings: during their events, the server lists some special ones like ordinary ones.
Ptr<BuildingLogic> SpecialBuilding(EnumBuildingType type) {
    return Systems().Building()->LogicCtrl().GetBuildingLogicByBuildingType(type);
}

void StartChapterLesson(int32_t groupId, int32_t subjectId) {
    Systems().Guide()->ChapterSectionController.SectionProperty.StartStep(groupId, subjectId);
}

// ---- other steps ----

void GoToWorld(int64_t locationId, int32_t battleFieldId) {
    // There are three cases: a place in a given kingdom or battlefield, a place in the present
    // one, and just the map. A locationId of 0 or less is no place, and then battleFieldId is
    // ignored too. If he is on the map already, the last case only closes the windows.
    WorldMapSystem& world = *Systems().WorldMap();
    const RapidVector2Int place = WorldMapSpec::LocationIdToLogicPosition(locationId);
    if (locationId > 0 && battleFieldId != 0)
        world.EnterWorldWithCheck(battleFieldId, place.x, place.y, /*autoClick=*/false);
    else if (locationId > 0)
        world.EnterWorldWithCheck(place.x, place.y, /*autoClick=*/false);
    else if (Scenes().CurrentSceneType() != SceneType::BigMap)
        world.EnterWorldWithCheck();
    UIManager::BackToUIMain();
}

void OpenZoneEvent(EnumRTSJumperType jumperType, int32_t subType) {
    // Depends on the order of the enum: all modes from RTSBrickTower on must be events and carry
    // the same number as their EnumActivityEventType, because the value is cast below. A mode that
    // isn't an event has to come before it.
    if (jumperType < EnumRTSJumperType::RTSBrickTower) return;  // only the others are events
    const auto event = static_cast<EnumActivityEventType>(jumperType);
    // Handled before the general case since it opens at a tab; subType has no effect on the other
    // modes.
    if (jumperType == EnumRTSJumperType::RTSStrikeBack)
        RTSStrikeBack::ShowStrikeBackTab(subType);
    else if (IsActivityOpen(event))
        Systems().Activity()->ShowActivityView(event);
}

// Kept apart from the other events because it has conditions of its own. If the event can't be
// shown, only a player without an alliance gets a response, the question whether to join one; a
// member sees nothing.
void OpenAllianceInteract() {
    if (User().IsInAnyCrossServerState()) return ToastOf("E17003");  // "This works only in your own kingdom."
    const auto event = GetActivity<AllianceInteract::ActivityAllianceInteract>();
    if (event && event->CanShow())
        Systems().Activity()->ShowActivityView(EnumActivityEventType::kEventAllianceInteract);
    else if (!Me().IsInAlliance())
        AskToJoinAlliance(/*times=*/2);
}

void OpenEventOfJump(EnumActivityEventType type) {
    if (!IsActivityOpen(type)) return ToastOf("blog_activity_not_open");
    using enum EnumActivityEventType;
    switch (type) {
        case kEventType7DaysSigninReward:
            // The view must be open before its hand can be shown.
            Systems().Activity()->ShowActivityView(type);
            return BattleFieldSupply::ShowGuideHand();
        case kEventTypeLeagueRanking: Systems().Rank()->ShowRankView(); return;
        case kEventAllianceInteract: return OpenAllianceInteract();
        case kEventTypeSignInLottery: return SignInLottery::ShowView();
        // The main screen comes first, as the other order would close the event's view again.
        default: UIManager::BackToUIMain(); Systems().Activity()->ShowActivityView(type);
    }
}

// The heroes' button is in the More window, where the hand can't point at it. So it counts as pressed at once.
void PointAtButton(PlayerEvent button) {
    if (button != PlayerEvent::UIMain_Hero) return Systems().Quest()->GuideHandController.ShowHand(button);
    Systems().Hero()->ShowHeroView();
    // The heroes' jumper waits for exactly this event, so reporting it completes the jump without
    // a tap. That works because Goto() registers the jumper before it runs the action.
    QuestJumperController::Report(button);
}

// The same button is pointed at and waited for, so the jump ends when he presses what the hand
// shows.
QuestJumper HandJumper(PlayerEvent button, SceneType scene = SceneType::None) {
    return {scene, [button] { PointAtButton(button); }, button};
}

// The scene is read once, so at most one branch acts. In the city the hand shows the way to the
// map, on the map it shows the search button if wanted, and from a tower defence battle he is
// taken to the map directly. In other scenes nothing happens.
void PointTowardsTheWorld(bool showHandOnFindBtn) {
    const SceneType scene = Scenes().CurrentSceneType();
    if (scene == SceneType::Home) PointAtButton(PlayerEvent::UIMain_World);
    if (scene == SceneType::BigMap && showHandOnFindBtn) PointAtButton(PlayerEvent::UIMain_WorldFind);
    if (scene == SceneType::TDBattle) SwitchSceneForJump(SceneType::BigMap, nullptr);
}

}  // namespace

int32_t WorldMapFindTargetJumperData::Level() const {
    // A getter overrides the level type, so callers that set it can leave mLevelType alone.
    if (mLevelGetter) return mLevelGetter();
    switch (mLevelType) {
        case FindLevelType::Level1: return 1;
        case FindLevelType::UnlockLargeMonsterLevelNext:
            // One above the highest level unlocked so far: with 4 unlocked, the search is for 5.
            return Systems().Player()->LordInfo.UnlockLargeMonsterLevel + 1;
        // A level of 0 is raised to 1, the lowest to search for.
        case FindLevelType::CrusadeLevelFromBuff: return std::max(Systems().WorldMap()->DataRef().GetCrusadeLevel(), 1);
        default: return 0;
    }
}

void QuestJumper::Goto() const {
    // Registering comes before the action, because steps such as OpenItsMenu and PointAtSeat write
    // to the running jumper, and a reported event must find it there. Jumpers that aren't followed
    // leave a running jump untouched.
    if (Ptr<QuestJumperController> controller = QuestJumperController::Current(); controller && IsFollowed) {
        controller->StartJumper(*this);
        if (IsBuildJumper) controller->BulidingType = JumpData.BuildingType;  // the last jump's end has cleared it
    }
    // Without a scene the action runs wherever he is and has to deal with every scene itself.
    if (Scene == SceneType::None)
        OnGoto();
    else
        SwitchSceneForJump(Scene, OnGoto);
}

bool QuestJumper::ReceivePlayerClick(QuestJumperPlayerEvent evt) const {
    // Compares groups, not single events, so another event of the same group also counts as the
    // one waited for.
    return QuestJumperPlayerEventGroup::HaveSameGroup(ListeningEvent, evt);
}

QuestJumper NoneJumper() {
    // Has an action so that Goto() can be called on it like on any other. As it isn't followed, it
    // doesn't replace a jump that is still running.
    return {.OnGoto = [] { Log::Info("none jumper invoked"); }, .IsFollowed = false};
}

QuestJumper UIToastJumper(const std::string& text) {
    return {SceneType::None, [text] { UIManager::CreateToast(text); }};
}

// ---- scenes ----

QuestJumper HomeJumper() { return {SceneType::Home, nullptr, PlayerEvent::UIMain_World}; }

QuestJumper WorldMapJumper(int64_t locationId, int32_t battleFieldId) {
    // No scene is named because EnterWorldWithCheck changes it and needs the place for that. Going
    // to the map first would enter it once without the place.
    return {SceneType::None, [=] { GoToWorld(locationId, battleFieldId); }};
}

QuestJumper HomeKingdomJumper(int64_t locationId) {
    // The home kingdom's id takes the place of a battlefield's, which makes GoToWorld enter that
    // kingdom and not the present one. It is read when the jumper is made.
    return WorldMapJumper(locationId, Systems().WorldMap()->GetHomeServerId());
}

QuestJumper PresentKingdomJumper(int64_t locationId) {
    // In a room or the arena the map around him isn't a kingdom, so the place is looked up in his
    // own. Elsewhere it is taken on the map where he stands.
    const bool isOnBattlefield = User().IsInRoom() || User().IsCrossingArena();
    return isOnBattlefield ? HomeKingdomJumper(locationId) : WorldMapJumper(locationId);
}

QuestJumper WorldMapFindTargetJumper(const WorldMapFindTargetJumperData& target) {
    const auto find = [target] {
        // A march that the view follows is let go first, so that it doesn't compete with the move
        // to the target.
        Systems().WorldMap()->MarchController().MarchLineManager.CancelFocusMarch();
        Systems().WorldMap()->FindTargetController().FindTarget(target);
    };
    return {SceneType::BigMap, find, PlayerEvent::ClickWorldMap};
}

QuestJumper WorldMapFindTargetJumper(EnumTileType tileType, FindLevelType levelType, EnumResItemType resType) {
    return WorldMapFindTargetJumper({tileType, levelType, resType});
}

QuestJumper IndicateClickWorld(bool showHandOnFindBtn) {
    // Names no scene because the hint depends on where he is now; a change of scene would take
    // away the very step that it shows.
    return {SceneType::None, [=] { PointTowardsTheWorld(showHandOnFindBtn); }};
}

QuestJumper SmallThroneJumper() {
    return {SceneType::BigMap, [] { Systems().WorldMap()->ThroneController().GotoNearestSmallThrone(); }};
}

QuestJumper TDSceneJumper() {
    const auto onGoto = [] {
        // He is in the scene already, so closing the windows is enough to show it.
        if (Scenes().CurrentSceneType() == SceneType::TDBattle) return UIManager::BackToUIMain();
        // This scene isn't entered through SwitchSceneForJump, so the refusal during a war of
        // single players has to be tested here as well.
        if (!IsRefusedInSinglePVP()) Systems().TDSys()->EnterTowerGame(/*showHangUpAlert=*/false);
    };
    // Not the scene first: a battle begins with the server's save, whose towers have new numbers. One that runs already
    // would store its towers a second time.
    return {SceneType::None, onGoto};
}

QuestJumper RTSJumper(EnumRTSJumperType jumperType, int32_t subType) {
    const auto onGoto = [=] {
        // This is why the jumper itself names no scene: with RTSZone as its scene, the whole
        // action would run only after he has entered, too late for the flag.
        RTSZone::SetIsJumpeInActivity();  // before he enters
        SwitchSceneForJump(SceneType::RTSZone, [=] { OpenZoneEvent(jumperType, subType); });
    };
    return {SceneType::None, onGoto};
}

QuestJumper CounterstrikeStagesJumper(StrikeBackTab tab) {
    // While the counterattack is locked every tab becomes Target: a jump to Request then opens
    // Target. The test is made when the jumper is created.
    const bool isOpen = RTSZone::IsCounterattackUnlocked();
    return RTSJumper(EnumRTSJumperType::RTSStrikeBack, static_cast<int32_t>(isOpen ? tab : StrikeBackTab::Target));
}

QuestJumper ActivityJumper(EnumActivityEventType eventType, SceneType scene) {
    return {scene, [=] { OpenEventOfJump(eventType); }};
}

// ---- the city ----

QuestJumper BuildJumper(EnumBuildingType type, EnumQuestType2 purpose) {
    return ActivityBuildJumper(type, purpose, nullptr, /*showHud=*/true);
}

// BuildController decides on arrival between two ends: the building exists and its menu opens, or
// it doesn't and the hand points at its seat. Each end sets its own event through ListenFor, so
// the jumper starts with None. BuildJumper is this without an action of the caller.
QuestJumper ActivityBuildJumper(EnumBuildingType type, EnumQuestType2 purpose, const Callback<>& moveToBuildAction,
                                bool showHud) {
    const BuildingStep arrive = DoThenOpenMenu(moveToBuildAction, showHud);
    const auto onGoto = [=] {
        Builder().GoToBuildOrBuildPos(type, FocusFoundThen(arrive), FocusFoundThen(PointAtSeat));
    };
    return {SceneType::Home, onGoto, PlayerEvent::None, {type, purpose}, true};
}

QuestJumper NewerBuildJumper(EnumBuildingType type, EnumQuestType2 purpose) {
    // Both ends only move the view and open nothing. The jump still waits for MenuHideEvent, that
    // is, until he has opened a menu himself and closed it.
    const BuildPosCallback look = FocusFoundThen([](BuildingLogic&) {});
    const auto onGoto = [=] { Builder().GoToBuildOrBuildPos(type, look, look); };
    return {SceneType::Home, onGoto, PlayerEvent::MenuHideEvent, {type, purpose}};
}

// Offers no seat if the building is missing: then FocusThen does nothing, and only the windows
// have been closed.
QuestJumper SpeBuildJumper(EnumBuildingType type, EnumQuestType2 purpose) {
    const auto onGoto = [=] {
        UIManager::BackToUIMain();
        FocusThen(SpecialBuilding(type), OpenItsMenu);
    };
    return {SceneType::Home, onGoto, PlayerEvent::MenuHideEvent, {type, purpose}};
}

QuestJumper GarrisonJumper() { return SpeBuildJumper(EnumBuildingType::HeroPlace, EnumQuestType2::HERO_GARRISION); }

QuestJumper SpecificBuildJumper(Ptr<BuildingLogic> building, EnumQuestType2 purpose) {
    // The callback is tied to the building and captures a raw pointer, so the jumper doesn't keep
    // the building alive. The type is left out of the data, and OpenItsMenu fills it in from the
    // building's model.
    const Callback<> onGoto(building.Raw(), [logic = building.Raw()] { FocusThen(logic, OpenItsMenu); });
    return {SceneType::Home, onGoto, PlayerEvent::None, {.QuestType2 = purpose}};
}

QuestJumper CreateBuildJumper(EnumBuildingType type, bool directOpenView) {
    const auto onGoto = [=] {
        // Either taps the seat for him or leaves the tap to him and shows the hand. Both wait for
        // HomeBuilding_CreateBuild.
        Builder().GoToCreateBuild(type, FocusFoundThen(directOpenView ? TapSeat : PointAtSeat));
    };
    return {SceneType::Home, onGoto, PlayerEvent::HomeBuilding_CreateBuild, {type}};
}

QuestJumper PosJumper(int32_t pos) {
    const auto onGoto = [=] {
        Ptr<BuildingLogic> logic = Systems().Building()->LogicCtrl().GetBuildingLogicByPos(pos);
        FocusThen(logic, [](BuildingLogic&) {});
        // The tap doesn't wait for the view to arrive, unlike in the jumpers that pass their step
        // to FocusThen. It needs its own test, as a position may have no building.
        if (logic) logic->OnClick();
    };
    return {SceneType::Home, onGoto};
}

QuestJumper OpenTileJumper() {
    return {SceneType::Home, [] { PointAtFirstSeat(Builder().GetUnopenTiles()); },
            PlayerEvent::HomeBuilding_CreateBuild};
}

QuestJumper OpenUnBuyTileJumper() {
    return {SceneType::Home, [] { PointAtFirstSeat(Builder().GetUnBuyTiles()); },
            PlayerEvent::HomeBuilding_CreateBuild};
}

QuestJumper BuildQueueJumper() {
    const auto onGoto = [] {
        UIViewLayer& views = *LayerFinderProperty<UIViewLayer>::TryFindLayer();
        // The value may still be true from an earlier jump. Forcing the notification makes the
        // list show again even then.
        views.DataManager.ShowBuildQueueCellList.SetValueAndForceNotify(true);
    };
    return {SceneType::Home, onGoto};
}

QuestJumper UseSpeedUpBuildingJumper() {
    const auto onGoto = [] {
        // Looks only at building queue 1. If it is idle there is nothing to speed up, and the jump
        // has no effect.
        Ptr<QueueInfo> queue = Queues().GetQueueByTypeAndIndex(EnumQueueType::BUILDING, 1);
        if (queue && queue->IsRunning()) FocusThen(City().GetUpingBuildingLogic(queue), OpenItsMenu);
    };
    return {SceneType::Home, onGoto, PlayerEvent::MenuHideEvent};
}

QuestJumper ScienceSearchJumper(EnumBuildingType type) {
    QuestJumper jumper = BuildJumper(type, EnumQuestType2::STUDY);
    jumper.ListeningEvent = PlayerEvent::MenuHideEvent;
    // Puts a check in front of the normal way. The old action is copied into the lambda before the
    // assignment replaces it; a call of jumper.OnGoto from inside would not reach it. The check
    // looks at the institute whatever `type` is.
    jumper.OnGoto = [goThere = jumper.OnGoto] {
        const auto lab = City().getMaxLvBuildByType(EnumBuildingType::SCIENCE);
        if (!lab) return ToastOf(Lang::BuildAnInstitute);
        // Only an institute at rest can begin a study. An upgrade gets its own text, and all other
        // work shares the second one.
        if (lab->OperationType == EnumServerOpType::NORMAL) return goThere();
        // "Your Research Institute is being upgraded.", "Your Research Institute is busy."
        ToastOf(lab->OperationType == EnumServerOpType::UPGRADE ? 1219881 : 121988);
    };
    return jumper;
}

// ---- lessons. Each begins before its first view opens, as the view asks for it only then ----

QuestJumper HeroLessonJumper(int32_t groupId, int32_t specId) {
    const auto onGoto = [=] {
        StartChapterLesson(groupId, specId);
        // May open the heroes' view immediately, so it has to stay behind the start of the lesson.
        PointAtButton(PlayerEvent::UIMain_Hero);
    };
    return {SceneType::Home, onGoto, PlayerEvent::UIMain_Hero};
}

QuestJumper AirplaneLessonJumper(EnumQuestType2 purpose, int32_t groupId, int32_t planeId) {
    // The lesson starts only if the terminal stands. Without one the hand points at its seat, and
    // no lesson is left waiting for a view that won't open.
    const auto arrive = [=](BuildingLogic& logic) {
        StartChapterLesson(groupId, planeId);
        OpenItsMenu(logic);
    };
    const auto onGoto = [=] {
        UIManager::BackToUIMain();
        Builder().GoToBuildOrBuildPos(EnumBuildingType::AIRPORT_TERMINAL, FocusFoundThen(arrive),
                                      FocusFoundThen(PointAtSeat));
    };
    return {SceneType::Home, onGoto, PlayerEvent::None, {EnumBuildingType::AIRPORT_TERMINAL, purpose}};
}

QuestJumper RobotLessonJumper(EnumQuestType2 purpose, int32_t groupId, int32_t robotId) {
    const auto onGoto = [=] {
        UIManager::BackToUIMain();
        // Starts the lesson inside the step, so nothing begins when the robot's building isn't
        // found. The building is tapped directly and not through OpenItsMenu, so the jump doesn't
        // wait for a menu to close.
        FocusThen(SpecialBuilding(EnumBuildingType::CrazyRobot), [=](BuildingLogic& logic) {
            StartChapterLesson(groupId, robotId);
            logic.OnClick();
        });
    };
    return {SceneType::Home, onGoto, PlayerEvent::None, {EnumBuildingType::CrazyRobot, purpose}};
}

// ---- hands ----

QuestJumper HeroViewJumper() { return HandJumper(PlayerEvent::UIMain_Hero); }
QuestJumper HeroViewJumper(SceneType scene) { return HandJumper(PlayerEvent::UIMain_Hero, scene); }
QuestJumper ItemBtnJumper() { return HandJumper(PlayerEvent::UIMain_Item); }
QuestJumper TimeRewardJumper() { return HandJumper(PlayerEvent::UIMain_TimeReward); }

QuestJumper DailyTaskJumper() {
    QuestJumper jumper = HandJumper(PlayerEvent::UIMain_DailyTask, SceneType::Home);
    // Tells this jumper apart from the other hands, which wait for their button in the same way.
    jumper.LeadsToDailyQuests = true;
    return jumper;
}

QuestJumper UseResToolJumper() {
    const auto onGoto = [] {
        // The hand is attached to the resource bar now on show. If there is none, he is still
        // taken to the city but sees no hand.
        if (Ptr<GameUI_ResBarItem> bar = UIManager::ActionBarViewMgr().GetCurGameUI_ResBarItem())
            bar->AddGuideHand(PlayerEvent::UIMain_ResFood);
    };
    return {SceneType::Home, onGoto, PlayerEvent::UIMain_ResFood};
}

// No top bar has a VIP badge to point at, so nothing happens. None of our tasks leads here.
QuestJumper VipJumper() { return {SceneType::None, nullptr, PlayerEvent::UIMain_VIP}; }
