#pragma once
// Which scenes there are, and the states that a layer passes through.

#include "engine/core/Enum.h"

enum class SceneType {
    None = -2,   // no scene; also the type of layers that belong to none
    Guide = -1,  // only a key for scene-state actions
    Login = 0,
    Home = 1,
    RTSZone = 2,  // the campaign map of the real-time battles
    RTSBattle = 3,
    BigMap = 4,  // the world map
    Empty = 5,
    Inspection = 6,
    Visit = 7,  // another player's city
    TDBattle = 8,
};
ENUM_NAMES(SceneType, None, Guide, Login, Home, RTSZone, RTSBattle, BigMap, Empty, Inspection, Visit, TDBattle)

enum class SceneStateType {
    Init = 0,
    AfterLogin = 1,
    PreEnter = 2,
    Entering = 3,
    PostEnter = 4,
    PreExit = 5,
    Exiting = 6,
    PostExit = 7,
    PreReturn = 8,
    Returning = 9,
    PostReturn = 10,
    PreSwitch = 11,
    Switching = 12,
    PostSwitch = 13,
    Update = 14,
    Clear = 15,
    Pending = 16,
    PreLeaveScene = 17,
    LeaveScene = 18,
    DestroyScene = 19,
};
ENUM_NAMES(SceneStateType, Init, AfterLogin, PreEnter, Entering, PostEnter, PreExit, Exiting, PostExit, PreReturn,
           Returning, PostReturn, PreSwitch, Switching, PostSwitch, Update, Clear, Pending, PreLeaveScene, LeaveScene,
           DestroyScene)

enum class LayerType {
    None = 0,      // takes part in plain switches only
    Scene = 1,     // the layer of one scene type
    Floating = 2,  // opens over the current scene without leaving it; only tests have such a layer
    Common = 3,    // a service that takes part in every scene
};

// What an entity was made as. So far nobody asks for it (SceneEntity::GetEntityType): nothing depends on these.
enum class EntityType {
    None = 0,
    Building = 1,
    Camera = 2,
    Debug = 3,
    Ground = 4,
    GroundInput = 5,
    RenderEffect = 6,
    Decoration = 7,
    RTSZoneBuilding = 8,
    RTSBattleUnit = 9,
};
