/*
 * Runs the scene of the campaign's map and owns the containers with its data. OnMade creates the
 * containers, the map and the request once. In each visit OnPreEnter asks for fresh data,
 * MoveZoneCamera builds the map, and OnPostEnter opens the page of the event whose battle has just
 * ended. Locate moves the camera once in a visit, and not before InitMapView says that the map is
 * built. OnExiting removes what is visible and resets the flags of the visit, while OnLeave also
 * makes the containers give up what they keep.
 */
#include "battle/campaign/RTSZoneLayer.h"

#include "activities/battles/maze/RTSMazeActivity.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/framework/ActivityUIControl.h"
#include "app/audio/AudioSystem.h"
#include "battle/campaign/ClimbTowerBubbleFactory.h"
#include "battle/campaign/ClimbTowerRooms.h"
#include "battle/campaign/GameLevelContainers.h"
#include "battle/campaign/RTSBoxContainers.h"
#include "battle/campaign/RTSHandlePushContainer.h"
#include "battle/campaign/RTSResGameLevelsContainer.h"
#include "battle/campaign/ZoneMessages.h"
#include "battle/campaign/map/ClimbTowerMap.h"
#include "battle/campaign/map/ZoneEventEntities.h"
#include "battle/campaign/views/RTSZoneView.h"
#include "battle/combat/ParticleContainer.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "battle/modes/BattleModes.h"
#include "battle/modes/ZoneModes.h"
#include "engine/reactive/MessageBroker.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "heroes/core/HeroCardInfo.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "progression/tutorial/GuideProvider.h"
#include "progression/tutorial/QuestJumperController.h"
#include "scene/camera/CameraLayer.h"
#include "scene/core/SceneSystem.h"
#include "scene/ground/GroundLayer.h"
#include "scene/layers/UIViewLayer.h"
#include "ui/core/UIManager.h"
#include "ui/loading/CloudAnimView.h"

using Game = EnumRTSGameType;
using Event = EnumActivityEventType;

RTSZoneLayer::RTSZoneLayer(SceneObjectContext& context) : StandaloneSceneLayer(context, SceneType::RTSZone) {}

void RTSZoneLayer::OnMade() {
    // Each container is put into the set and into its member, so that the set can clear them all
    // together while other code reaches them by name.
    const auto add = [this]<class T>(Ref<T>& container) { container = mContainers.AddSubset(Make<T>()); };
    add(Particles);
    add(RoomContainer);
    add(GameLevelsContainer);
    add(BoxContainer);
    add(ChestContainer);
    add(RefreshGameLevelsContainer);
    add(ResGameLevelsContainer);
    add(GVEGameLevelsContainer);
    add(BossGameLevelsContainer);
    add(StrikeBackContainer);
    add(HardStrikeBackContainer);
    add(EnemyBattleContainer);
    add(ActivityBossContainer);
    add(Provider);
    add(HandlePush);
    Map = Make<ClimbTowerMap>(*this);
    // All containers have to be in the set by now, as this call initializes them together; the
    // room container sets up its model after that.
    mContainers.OnInitialize(this, /*keep=*/true);
    RoomContainer->InitRoomModel();
    mInfoRequest = Make<ClimbTowerGetInfoParser>();
}

Ptr<RTSZoneLayer> RTSZoneLayer::Find() { return LayerFinderProperty<RTSZoneLayer>::TryFindLayer(); }

void RTSZoneLayer::AfterLogin(SceneType) {
    SceneContext.Layer<UIViewLayer>()->RegisterMainUIActionBar<RTSZoneView>(MainUIActionBarType::RTSZoneView);
}

// ---- its data ----

void RTSZoneLayer::SendClimbTowerGetInfo() { RefreshAllView(); }

void RTSZoneLayer::RefreshAllView() {
    // An open bubble goes at once, without waiting for the reply.
    CloseBubble();
    mInfoRequest->SendGetInfoCMD(ALL);
}

void RTSZoneLayer::CloseBubble() { ClimbTowerBubbleFactory::CloseBubble(*this); }

void RTSZoneLayer::StartAttack(EnumRTSClimbAttack_Type mode, int32_t id, int32_t pos, Game type,
                               Callback<> onAnswered) {
    constexpr float maxWaitSeconds = 5;  // then he may go on without the answer; a refusal ends the waiting, too
    BattleMapArrangement& battle = *RTSBattleLayer::Find()->BattleMapArrangement;
    battle.PreparationData->GameType = type;
    battle.PreparationData->Id = id;  // it decides the battle's ground
    // If the assets aren't ready, nothing is requested and onAnswered isn't called. The type and
    // id written above stay in the preparation data.
    if (!battle.EnsureRtsAsset("", /*showAlertView=*/true)) return;
    // The bubble stays open while the request is under way and closes with the answer, before the
    // caller's own step runs.
    const auto onAnswer = [this, onAnswered](const Ptr<RTSClimbAttackCmd>&) {
        CloseBubble();
        UIManager::HideWaitInterface();
        onAnswered();
    };
    battle.StartClimbAttack(mode, id, pos, type, {this, onAnswer});
    UIManager::ShowWaitInterface(maxWaitSeconds);
}

std::string RTSZoneLayer::GetHistoryLog() const { return mInfoRequest->GetHistoryLog(); }

// ---- taps ----

void RTSZoneLayer::ListenToTouch(SingleTouchInputHandlerProperty& press) {
    using Ground = std::optional<Vector3>;
    // A tap on nothing both moves MapHandle and closes the bubble. For a tap on an object the two
    // are split: the bubble closes before the click is handled, so that a bubble opened by that
    // click stays.
    press.OnNothingClick.AddListener({this, [this](const Ground& ground) {
                                          OnTouched(ground);
                                          CloseBubble();
                                      }});
    press.OnAnyPreClick.AddListener({this, [this](const Ground&) { CloseBubble(); }});
    press.OnAnyPostClick.AddListener({this, &RTSZoneLayer::OnTouched});
    press.OnMoveHandle.AddListener({this, &RTSZoneLayer::OnTouched});
}

void RTSZoneLayer::OnTouched(const std::optional<Vector3>& ground) {
    // A touch that met no ground keeps the last position. Listeners are told even if the same
    // point is touched twice.
    if (ground) MapHandle.SetValueAndForceNotify(*ground);
}

// ---- entering ----

Routine RTSZoneLayer::OnPreEnter(SceneType, SceneType) {
    // Reset before anything else, so that Locate may move the camera once in this visit, too.
    HasLocateZoneMap = false;
    mInfoRequest->ClearHistory();
    RefreshAllView();
    // This waits for a frame, not for the reply: the scene may be entered before the new data are
    // there.
    co_await Wait::Frame();
}

void RTSZoneLayer::MoveZoneCamera() {
    // It does nothing if the map is already built, so a second call merely repeats the steps
    // below.
    Map->TryCreateRender();
    Provider->OnEnter();
    Ptr<CameraLayer> cameras = SceneContext.Layer<CameraLayer>();
    Ptr<GroundLayer> grounds = SceneContext.Layer<GroundLayer>();
    // Camera and ground may each be missing; the camera then keeps the probe it has.
    if (cameras != nullptr && cameras->CurrentCamera() && grounds != nullptr && grounds->CurrentGround())
        cameras->CurrentCamera()->SetCameraProbe(grounds->CurrentGround()->CameraProbe());
    InitMapView = true;
}

Routine RTSZoneLayer::OnEntering(SceneType, SceneType) {
    MessageBroker::Publish(ClimbEnterFinishedMessage());
    return {};
}

Routine RTSZoneLayer::OnPostEnter(SceneType, SceneType) {
    // That tutorial starts its music itself.
    if (!Systems().Guide()->IsInGuideProcess(Section_Index_Enum::Section_Beginner_Firstguide))
        Systems().Audio()->PlayBgm("m_city");
    // The event's page is opened before the wait, so it is already there when the transition has
    // played.
    HandleEnterRTSView();
    co_await Wait::Seconds{UIManager::PlayExitTransactionAnimWithAutoClose()};
}

namespace {

// After a battle that belongs to an event, the event's page opens, or the maze continues. An event may have ended
// during the battle: ShowActivityView tells him so; after the last two, the page of the campaign's other events opens.
void ShowEventOf(Game lastBattle) {
    const Ref<ActivitySystem> events = Systems().Activity();
    // Stands in where an event's own page can't be shown.
    const auto showOthers = [&] { events->UIControl().ShowDefaultView(EnumActivityDisplayGroup::RTS); };
    switch (lastBattle) {
        case Game::RTS_JOINT_ATTACK:
        case Game::RTS_HARD_STRIKE_BACK: events->ShowActivityView(Event::kEventTypeRTS_StrikeBack); break;
        case Game::RTS_WORLD_BOSS_ATTACK:
            // The flag is taken and reset in one step, so one request opens the page once. Without
            // it this battle opens no page.
            if (std::exchange(RTSBattleLayer::Find()->PreparationData().AutoOpenActivityBoss, false))
                events->ShowActivityView(Event::kEventTypeRTS_World_Boss);
            break;
        case Game::RTS_ACTIVITY_PERSONAL_BOSS: events->ShowActivityView(Event::KEventTypeRTS_Personal_boss); break;
        case Game::RTS_Enemy_Battle:
            if (IsActivityOpen(Event::KEventTypeRTS_Brick_Tower))
                events->ShowActivityView(Event::KEventTypeRTS_Brick_Tower);
            else
                showOthers();
            break;
        case Game::RTS_Maze_Battle:
            // The maze may be gone or no longer shown by the time the battle ends, so both are
            // checked before entering it.
            if (const auto maze = GetActivity<Maze::RTSMazeActivity>(); maze && maze->CanShow())
                maze->EnterMazeMap();
            else
                showOthers();
            break;
        // Battles outside the events, and None for a visit without a battle before it, open
        // nothing.
        default: break;
    }
}

}  // namespace

void RTSZoneLayer::HandleEnterRTSView() {
    BattleMapArrangement::SilentDownloadRtsAsset_NotNewer();
    // Taking the type also resets it to None. Otherwise the same event's page would open again at
    // the next visit, even if he came from the city.
    const Game lastBattle = std::exchange(RTSBattleLayer::Find()->PreparationData().PreGameType, Game::None);
    ShowEventOf(lastBattle);
    // His victory in the first try is new until this visit. Nothing shows that.
    if (RTSZoneProvider::IsFirstPassLvBu()) RTSZoneProvider::SaveFirstPassLvBu(false);
}

namespace {

bool IsInFirstRechargeGuide() {
    return Systems().Guide()->GetCurrentGuideType() == Section_Index_Enum::Section_First_Recharge;
}

// A hand at the counterattack invites him to his first one.
bool IsInvitedToCounterattack() {
    // All four conditions must hold. Once the stored key is true the hand doesn't invite him
    // again.
    return !GuideProvider::IsInTutorial() && CounterattackActivityEntity::IsUnlock() && GuideStrikeBack::Condition() &&
           !UserDefaultSecured::GetBoolForKey(CounterattackActivityEntity::GetGuideKey());
}

// Where a quest, the city or the hand leads him now; none if nothing does.
std::optional<EnumRTSJumperType> TakeJump(const RTSZoneLayer& zone) {
    // The order of the checks is their priority. The quest's jump is used up by reading it and
    // goes even before the recharge guide. That guide outranks JumperType: with RTSWorldBoss set
    // during the guide the result is none, and Locate then shows the first level. JumperType is
    // just read here; OnExiting resets it.
    Ptr<QuestJumperController> jumps = QuestJumperController::Current();
    if (jumps && std::exchange(jumps->JumpRTSNormal, false)) return EnumRTSJumperType::Normal;
    if (IsInFirstRechargeGuide()) return {};
    if (zone.JumperType != EnumRTSJumperType::Normal) return zone.JumperType;
    if (IsInvitedToCounterattack()) return EnumRTSJumperType::RTSStrikeBack;
    return {};
}

}  // namespace

void RTSZoneLayer::Locate() {
    constexpr int32_t leadsBackToTheFirst = 120;  // the Id of a level, after which the camera shows the first
    // The order of the two tests matters: as long as the map isn't built, HasLocateZoneMap stays
    // false, and a later call in the same visit can still move the camera.
    if (!InitMapView || std::exchange(HasLocateZoneMap, true)) return;
    if (const std::optional<EnumRTSJumperType> jump = TakeJump(*this)) return Map->Locate(*jump, /*click=*/false);
    if (IsInFirstRechargeGuide() || RTSBattleLayer::Find()->PreparationData().Id == leadsBackToTheFirst)
        return Map->LocateFirstLevel();
    // The position is spent by reading it, and zero stands for none. If a jump or the first level
    // has decided above, it isn't touched and stays for another visit.
    const Vector3 savedPosition = std::exchange(Provider->CameraLastPos, Vector3::Zero);
    if (savedPosition == Vector3::Zero) return Map->Locate(EnumRTSJumperType::Normal, /*click=*/false);
    Ptr<CameraLayer> cameras = SceneContext.Layer<CameraLayer>();
    if (cameras != nullptr && cameras->CurrentCamera())
        cameras->CurrentCamera()->FocusCameraNear(savedPosition, MAXCAMERAFOV);
}

// ---- leaving ----

Routine RTSZoneLayer::OnExiting(SceneType to) {
    ClearContainer();
    Provider->OnExit();
    Provider->AutoOpenBoxFlag.SetValue(false);  // it has opened; at the next visit he doesn't ask for it
    // A jump holds for one visit; if it weren't reset, the next visit would lead there again.
    JumperType = EnumRTSJumperType::Normal;
    IsJumpeInActivity = false;
    InitMapView = false;
    // Clouds cover the way to the city, and leaving waits for them. On the way to other scenes,
    // such as a battle, it ends at once.
    if (to == SceneType::Home)
        co_await Wait::Seconds{UIManager::ShowEnterTransactionCloudAnim(nullptr, EnumCloudView::MetalWarHead)};
}

void RTSZoneLayer::ClearContainer() {
    CloseBubble();
    // Each entity is cleared under a Guard of its own, so that a failure in one place doesn't keep
    // the others from being cleared. This has to come before DestroyRender, because the entities
    // are tied to the nodes that it destroys.
    const auto entities = EntityMgr().Container.Array();
    for (const Ref<BindingPropertyEntity>& entity : *entities)
        Guard("clearing a place of the campaign's map", [&] { entity->Clear(); });
    EntityMgr().ClearOnExiting();
    Map->DestroyRender();
    mContainers.ClearOnExiting();
}

void RTSZoneLayer::OnLeave() {
    ClearContainer();
    // Here a ZoneContainer drops its raw pointer to this layer, so whatever still needs
    // ZoneLayer() has to be done in ClearContainer before.
    mContainers.ClearOnLeave();
    EntityMgr().Clear();
}
