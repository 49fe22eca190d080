/*
 * Builds the campaign's map, keeps it in step with the data and moves the camera over it.
 * TryCreateRender loads the places, ties an entity to each and subscribes to RTSRefreshMapMessage,
 * which leads to RefreshNodes. There the areas come first: they fill mIsLevelOpen, from which the
 * levels and the lines between them take their state. The Locate methods choose an entity from the
 * same data and let it bring the camera to itself. DestroyRender ends the subscription and the
 * timers and drops all nodes, so that the map can be built anew at the next visit.
 */
#include "battle/campaign/map/ClimbTowerMap.h"

#include <algorithm>

#include "app/audio/AudioSystem.h"
#include "battle/campaign/ClimbTowerRooms.h"
#include "battle/campaign/GameLevelContainers.h"
#include "battle/campaign/RTSResGameLevelsContainer.h"
#include "battle/campaign/ZoneMessages.h"
#include "battle/campaign/map/GameLevelEntities.h"
#include "battle/campaign/map/RenderTextureCameraController.h"
#include "battle/campaign/map/ZoneEventEntities.h"
#include "engine/reactive/MessageBroker.h"
#include "engine/time/Timer.h"
#include "engine/world/MeshRenderer.h"
#include "foundation/basic/Agent.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "scene/camera/CameraLayer.h"
#include "scene/core/SceneSystem.h"
#include "scene/ground/GroundLayer.h"

using namespace ClimbRoomDefines;
using Rooms = ClimbTowerRoomDataContainer;

namespace {

// Seen from above: whether the place lies beyond the line from `a` to `b`, on the side of the next room.
bool IsBeyondLine(const Vector3& place, const Vector3& a, const Vector3& b) {
    // The sign of the cross product in x and z tells the side; height doesn't count. With a = (0,
    // 0) and b = (10, 0), the place (3, 5) gives 10 * 5 - 0 * 3 = 50 and lies beyond, while (3,
    // -5) gives -50 and doesn't. A place exactly on the line gives 0 and isn't beyond. Swapping A
    // and B would turn the sides around.
    return (b.x - a.x) * (place.z - a.z) - (b.z - a.z) * (place.x - a.x) > 0;
}

}  // namespace

// ---- building it ----

bool ClimbTowerMap::TryCreateRender() {
    constexpr const char* ground = "ZoneBg";
    // False means that nothing was built by this call, either because the map already stands or
    // because its places couldn't be loaded.
    if (IsLoaded()) return false;
    if (Ptr<GroundLayer> grounds = mZoneLayer.SceneContext.Layer<GroundLayer>(); grounds != nullptr)
        grounds->CreateGroundEntity(SceneType::RTSZone, RTSZoneNodeEntity::BundleOf(ground), ground);
    if (!LoadPlaces()) return false;
    CreateObjects();
    OpenFog();
    // Subscribed last, as RefreshNodes needs the objects. The subscription lasts until
    // DestroyRender clears mUpdateDisposable.
    MessageBroker::Receive<RTSRefreshMapMessage>(
        {this, [this](const RTSRefreshMapMessage& message) { RefreshNodes(message.ViewType); }})
        .AddTo(mUpdateDisposable);
    return true;
}

bool ClimbTowerMap::LoadPlaces() {
    constexpr const char* places = "ZoneNode";
    const Ref<AssetBundleRenderProperty> loader = Make<AssetBundleRenderProperty>("ZoneNodeLoader");
    if (!loader->ReloadSelfManagedAsset(EnumLoaderType::Scene, RTSZoneNodeEntity::BundleOf(places), places)) {
        Log::Error("The map can't be loaded: bundle {0}, asset {1}", RTSZoneNodeEntity::NODE_RES_PATH, places);
        return false;
    }
    // Both members are set after the load has succeeded, so a failed attempt leaves them as they
    // were.
    mLoader = loader;
    mPlaces = loader->Target();
    mPlaces->SetParent(Agent::scenes());
    return true;
}

void ClimbTowerMap::CreateObjects() {
    CreateEntities("UnLockTouchView{0}", UNLOCK_TOTAL, mAreas);
    // The list may hold a single level, while mLines below always gets SPRITE_TOTAL entries. Code
    // that goes from a level's number to its entity has to check the list's size, as NormalLevel
    // does.
    CreateEntities("GameLevel{0}", ShowsOnlyFirstLevel() ? 1 : SPRITE_TOTAL, mLevels);
    CreateEntities("ResGameLevel{0}", RES_LEVELS_MAX, mResourceLevels);
    CreateEntities("Chest{0}", UNLOCK_TOTAL, mChests);
    CreateEntities("GveGameLevel{0}", GVE_LEVELS_MAX, mAllianceBases);
    mBoss = CreateEntity<BossGameLevelEntity>("BossGameLevel");
    mOthers = {CreateEntity<LvBuGameLevelEntity>("LvBuGameLevel"), CreateEntity<PlugRoomEntity>("PlugRoom")};
    // The counterattack has to stay first: Locate takes the front of this list for RTSStrikeBack.
    mActivities = {CreateEntity<CounterattackActivityEntity>("CounterattackActivity"),
                   CreateEntity<RtsRobotBossEntity>("BossActivity")};
    GveLockPoint = FindPlace("GveLock");
    for (int32_t i = 1; i <= SPRITE_TOTAL; ++i) mLines.push_back(FindPlace(Format("ClimbTowerLine{0}", i)));
    for (int32_t i = 1; i <= ROOM_COUNT; ++i) mRoomLights.push_back(FindPlace(Format("RoomDefog{0}", i)));
    // Lines start hidden, and RefreshLines shows those that the data call for.
    for (const Ref<Node>& line : mLines) line->SetActive(false);
}

Ptr<Node> ClimbTowerMap::FindPlace(const std::string& name) const {
    Ptr<Node> place = mPlaces->FindDeep(name);
    // A missing place stops the building with its name in the error, so no entity is ever tied to
    // a null node.
    if (!place) throw std::runtime_error("the campaign's map has no place " + name);
    return place;
}

template <class ENTITY>
void ClimbTowerMap::CreateEntities(const char* places, int32_t count, RefList<ENTITY>& entities) {
    entities.clear();
    // Places are numbered from 1, lists from 0: "Chest{0}" with index 3 finds Chest3, whose entity
    // has Index 3 and stands at position 2.
    for (int32_t index = 1; index <= count; ++index) {
        entities.push_back(mZoneLayer.EntityMgr().CreateEntity<ENTITY>(index));
        entities.back()->InitZoneNodeEntity(mZoneLayer, FindPlace(Format(places, index)), index);
    }
}

template <class ENTITY>
Ref<ENTITY> ClimbTowerMap::CreateEntity(const char* place) {
    const Ref<ENTITY> entity = mZoneLayer.EntityMgr().CreateEntity<ENTITY>();
    entity->InitZoneNodeEntity(mZoneLayer, FindPlace(place), 1);
    return entity;
}

void ClimbTowerMap::OpenFog() {
    Ptr<CameraLayer> cameras = mZoneLayer.SceneContext.Layer<CameraLayer>();
    if (cameras == nullptr || !cameras->CurrentCamera()) return;
    Ptr<Camera> camera = cameras->CurrentCamera()->GetCamera()->Target();
    // The controller sits on a node above the camera's. If there is none, the map is shown without
    // this step.
    if (Ptr<RenderTextureCameraController> fog = camera->GetNode()->GetAbove<RenderTextureCameraController>();
        fog != nullptr)
        fog->SetRTOnOff(true);
}

// The layer clears the entities before.
void ClimbTowerMap::DestroyRender() {
    // The subscription and both timers end first, so that none of them can reach the entities and
    // nodes dropped below.
    mUpdateDisposable.Clear();
    mBirths.Dispose();
    mSounds.Dispose();
    mAreas.clear();
    mLevels.clear();
    mResourceLevels.clear();
    mChests.clear();
    mAllianceBases.clear();
    mOthers.clear();
    mActivities.clear();
    mLines.clear();
    mRoomLights.clear();
    mBoss = nullptr;
    GveLockPoint = nullptr;
    mPlaces = nullptr;
    if (mLoader) mLoader->DestroyTarget();
    // An empty list makes RefreshAreas count 0 open levels at the next build, which keeps it from
    // playing the sound for levels that were open all along.
    mIsLevelOpen.clear();
}

// ---- what the data say ----

void ClimbTowerMap::RefreshNodes(int32_t viewTypes) {
    if (!IsLoaded()) return;
    // Every entity is launched under its own Guard, so that one broken place doesn't stop the rest
    // of the map.
    const auto launch = [](const auto& entities) {
        for (const auto& entity : entities) Guard("a place of the campaign's map", [&] { entity->Launch(); });
    };
    // viewTypes is a set of bits, and each block tests its own: LEVEL_EX | REWARD refreshes the
    // resource levels, bases, boss and chests, but leaves the mainline as it is.
    if (viewTypes & LEVEL_NORMAL) {
        // This order is needed: RefreshLevels and RefreshLines read mIsLevelOpen, which
        // RefreshAreas fills.
        RefreshAreas();
        RefreshLevels();
        RefreshLines();
    }
    if (viewTypes & LEVEL_EX) {
        launch(mResourceLevels);
        launch(mAllianceBases);
        // Asked from the room data and not from mIsLevelOpen, so this block also works without
        // LEVEL_NORMAL. It is set before the launch, so that the entity starts with the current
        // state.
        mBoss->AreaUnlock = IsAreaOpen(RTS_BOSS_AREA);
        launch(RefList<BossGameLevelEntity>{mBoss});
        launch(mOthers);
    }
    if (viewTypes & ACTIVITY) launch(mActivities);
    if (viewTypes & REWARD) {
        // A chest's index is also the id of its area: chest 4 opens with area 4.
        for (const Ref<ChestEntity>& chest : mChests) chest->AreaUnlock = IsAreaOpen(chest->Index);
        launch(mChests);
    }
}

bool ClimbTowerMap::IsAreaOpen(int32_t areaId) const {
    Ptr<ClimbAreaModel> area = mZoneLayer.RoomContainer->GetAreaModelByCloudId(areaId);
    // An area that the room data don't know counts as closed.
    return area && area->CloudData.IsUnlock;
}

// A completely open room has a light of its own. It also switches on those of the rooms before, where the boss's area
// may still be closed. Returns the last area that such a light covers.
int32_t ClimbTowerMap::LightRooms() {
    // If room 2 is open but room 1 isn't complete, lastOpenRoom is 2, lights 1 and 2 go on, and
    // the result is the MaxCloudId of room 2. If no room is open, all lights go off and the result
    // is 0, so that no area counts as covered, their indexes starting at 1.
    int32_t lastOpenRoom = 0;
    for (int32_t room = 1; room <= ROOM_COUNT; ++room)
        if (mZoneLayer.RoomContainer->IsUnlockByRoomId(static_cast<EnumClimbRoom>(room))) lastOpenRoom = room;
    for (int32_t room = 1; room <= ROOM_COUNT; ++room) mRoomLights[room - 1]->SetActive(room <= lastOpenRoom);
    return lastOpenRoom == 0 ? 0 : Rooms::GetRoomModelByRoomId(static_cast<EnumClimbRoom>(lastOpenRoom)).MaxCloudId;
}

// Only the first closed area that asks gets the prompt. The boss's area also has one, once the area before it is open.
bool ClimbTowerMap::TakePrompt(int32_t areaId) {
    // Relies on being asked in ascending order after both indexes were reset. With areas 1 and 2
    // open, area 3 finds PromptUnlockAreaIndex at 0 and takes the prompt; a later ordinary area
    // finds 3 there and gets none. The boss's area neither reads nor sets that index, so it can
    // have a prompt beside another one.
    if (IsAreaOpen(areaId)) return false;
    if (areaId == RTS_BOSS_AREA) return UnlockAreaProgressIndex >= RTS_BOSS_AREA - 1;
    if (PromptUnlockAreaIndex > 0) return false;
    PromptUnlockAreaIndex = areaId;
    return true;
}

void ClimbTowerMap::RefreshAreas() {
    const auto countOpenLevels = [this] {
        return static_cast<int32_t>(std::count(mIsLevelOpen.begin(), mIsLevelOpen.end(), true));
    };
    const int32_t lastLitArea = LightRooms();
    // Has to be counted before the list is reset below.
    const int32_t openBefore = countOpenLevels();
    PromptUnlockAreaIndex = UnlockAreaProgressIndex = 0;
    // Position 0 is unused. The extra entry at the end lets RefreshLines ask for level + 1 at the
    // last level without leaving the list.
    mIsLevelOpen.assign(SPRITE_TOTAL + 2, false);  // from 1, and a closed one after the last
    for (const Ref<UnLockTouchViewEntity>& area : mAreas) {
        area->IsCovered = area->Index <= lastLitArea;
        area->IsPrompted = TakePrompt(area->Index);
        Guard("an area of the campaign's map", [&] { area->Launch(); });
        if (!IsAreaOpen(area->Index)) continue;
        // Raised while the loop runs, so that the boss's area, when its turn comes, sees how far
        // the areas before it are open.
        UnlockAreaProgressIndex = area->Index;
        for (int32_t level : LevelsOfArea(area->Index)) mIsLevelOpen[level] = true;
    }
    // With 10 levels open before and 15 now, the sound comes 5 times.
    if (openBefore > 0) PlayUnlockSound(countOpenLevels() - openBefore);  // not when the map has just been built
}

// The first new level comes at once, the others a little later.
void ClimbTowerMap::RefreshLevels() {
    constexpr double delaySeconds = 0.3;
    MainlineProgressIndex = 0;
    RefList<GameLevelEntity> born;
    for (const Ref<GameLevelEntity>& level : mLevels) {
        level->AreaUnlock = mIsLevelOpen[level->Index];
        // A level in a closed area doesn't count as won, whatever the list of passed levels says.
        const bool isWon = level->AreaUnlock && mZoneLayer.GameLevelsContainer->IsPassByGameLevelId(level->Index);
        // With levels 1 to 3 won, the index is 3 when level 4 is reached, so 4 is next; at level 5
        // it is still 3, so 5 isn't. With nothing won, level 1 is next. The area isn't asked here,
        // so the next level may lie in a closed one.
        level->IsNext = !isWon && level->Index == MainlineProgressIndex + 1;
        if (isWon) MainlineProgressIndex = level->Index;
        Guard("a level of the campaign's map", [&] { level->Launch(); });
        // Asked after the launch, which has given the entity its new state.
        if (level->IsBorn()) born.push_back(level);
    }
    if (born.empty()) return;
    born.front()->PlayBorn();
    // The callback holds its own list of the remaining levels, as the local one is gone by then.
    // With a single new level that list is empty.
    mBirths = Timer::After(delaySeconds, {this, [others = RefList<GameLevelEntity>(born.begin() + 1, born.end())] {
                                              for (const Ref<GameLevelEntity>& level : others) level->PlayBorn();
                                          }});
}

void ClimbTowerMap::RefreshLines() {
    for (int32_t level = 1; level <= SPRITE_TOTAL; ++level) {
        const EnumClimbRoom room = Rooms::GetRoomFromLevelId(level);
        const Ref<Node>& line = mLines[level - 1];
        // Line n joins level n to level n + 1. It is hidden after the last level of a room, while
        // the next level is closed, and once the whole room is passed.
        const bool isShown = level != Rooms::GetRoomModelByRoomId(room).MaxLevelId && mIsLevelOpen[level + 1] &&
                             !mZoneLayer.RoomContainer->IsPassByRoomId(room) && !ShowsOnlyFirstLevel();
        line->SetActive(isShown);
        if (!isShown) continue;
        // One of the line's two looks is shown: "Passed" once the level at its start is won,
        // otherwise "Open".
        const bool isPassed = mZoneLayer.GameLevelsContainer->IsPassByGameLevelId(level);
        line->Find("Open")->SetActive(!isPassed);
        line->Find("Passed")->SetActive(isPassed);
    }
}

void ClimbTowerMap::PlayUnlockSound(int32_t times) {
    constexpr double secondsBetween = 0.2;
    const auto play = [] { Systems().Audio()->PlayUIAudio("rts_popup_newstage"); };
    // One sound needs no timer. Zero stays silent, and so does a negative number, which comes up
    // when fewer levels are open than before.
    if (times == 1) play();
    if (times > 1) mSounds = Timer::Every(secondsBetween, play, times);
}

// Launches a single place without a refresh of the others. If the map isn't built the list is
// empty, and nothing happens.
void ClimbTowerMap::RefreshResEntity(int32_t pos) {
    for (const Ref<ResGameLevelEntity>& level : mResourceLevels)
        if (level->Index == pos) level->Launch();
}

// ---- the camera ----

// The camera is in the next room once it has crossed a line.
EnumClimbRoom ClimbTowerMap::GetCurrentRoomByCamera() const {
    Ptr<CameraLayer> cameras = mZoneLayer.SceneContext.Layer<CameraLayer>();
    // Without a map or a camera the first room is the answer.
    if (!IsLoaded() || cameras == nullptr || !cameras->CurrentCamera()) return EnumClimbRoom::ClimbRoom_1;
    const Vector3 lookedAt = cameras->CurrentCamera()->GetLookatPosition();
    int32_t room = 1;
    for (const char* name : {"Line_1", "Line_2"}) {
        const Vector3 a = mPlaces->Find(std::string(name) + "/A")->Position(),
                      b = mPlaces->Find(std::string(name) + "/B")->Position();
        // The lines are tested in order, and the first one not crossed ends the search: beyond
        // Line_1 but not Line_2 gives room 2, beyond both gives room 3.
        if (!IsBeyondLine(lookedAt, a, b)) break;
        ++room;
    }
    return static_cast<EnumClimbRoom>(room);
}

Ptr<GameLevelEntity> ClimbTowerMap::NormalLevel() const {
    const auto levelAt = [this](int32_t index) -> Ptr<GameLevelEntity> {
        // Gives none for a level without an entity, as when just the first level is shown and it
        // is already won. The camera then stays where it is.
        if (index < 1 || index > std::ssize(mLevels)) return nullptr;
        return mLevels[index - 1];
    };
    // The lowest level not yet won comes first, even if its area is still closed. Only when all
    // are won do the levels with new enemies count, again from the lowest.
    for (int32_t level = 1; level <= SPRITE_TOTAL; ++level)
        if (!mZoneLayer.GameLevelsContainer->IsPassByGameLevelId(level)) return levelAt(level);
    if (mZoneLayer.Provider->IsRefreshLevel.Value())
        for (int32_t level = 1; level <= SPRITE_TOTAL; ++level)
            if (mZoneLayer.Provider->IsExistRefreshId(level)) return levelAt(level);
    // Nothing is left to win: he is led to the first closed area, if it has levels. With our game server it has none
    // then, and the camera stays.
    const std::vector<int32_t> levels = LevelsOfArea(mZoneLayer.RoomContainer->GetUnlockCloudId());
    return levels.empty() ? nullptr : levelAt(levels.front());
}

void ClimbTowerMap::LocateNormalLevel(bool click) {
    Ptr<GameLevelEntity> level = NormalLevel();
    // Without a level there is no click either.
    if (!level) return;
    level->LocateByCamera();
    if (click) level->OnClick();
}

void ClimbTowerMap::LocateFirstLevel() {
    if (!mLevels.empty()) mLevels.front()->LocateByCamera();
}

void ClimbTowerMap::Locate(EnumRTSJumperType type, bool click) {
    const RTSResGameLevelsContainer& levels = *mZoneLayer.ResGameLevelsContainer;
    // Has to come before the cases below, since front() and mBoss need the objects that building
    // the map creates.
    if (!IsLoaded()) return;
    switch (type) {
        // If there are several, the camera stays at the last one. The city's bubble for a lost level leads here, too:
        // that one isn't under attack any more, and the camera doesn't move.
        case EnumRTSJumperType::ResAttacked:
            for (const Ref<ResGameLevelEntity>& level : mResourceLevels)
                if (RTSResGameLevelsContainer::IsAttacking(levels.GetResLevelData(level->Index)))
                    level->LocateByCamera();
            return;
        case EnumRTSJumperType::ResReward:
            // As with attacks, each level with a reward moves the camera in turn, so it ends at
            // the last one.
            for (const Ref<ResGameLevelEntity>& level : mResourceLevels)
                if (levels.HasRewardForGetOne(level->Index)) level->LocateByCamera();
            return;
        case EnumRTSJumperType::GVE: return mAllianceBases.front()->LocateByCamera();
        case EnumRTSJumperType::Challenge: return;  // it has no place on the map
        case EnumRTSJumperType::RTSStrikeBack: return mActivities.front()->LocateByCamera();
        case EnumRTSJumperType::RTSWorldBoss: return mBoss->LocateByCamera();  // not the event's robot
        // Normal and every type not named above end here, the one case in which click has an
        // effect.
        default: return LocateNormalLevel(click);
    }
}

void ClimbTowerMap::OpenResReportBubble(const RTSBattleRecordModel& record) {
    for (const Ref<ResGameLevelEntity>& level : mResourceLevels)
        if (level->Index == record.Pos) {
            // The camera goes to the level before its bubble opens. A record whose place isn't on
            // the map changes nothing.
            level->LocateByCameraGradiently();
            level->OpenReportBubble(record);
        }
}
