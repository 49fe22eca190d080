// Each leads the player to a place in the game.
#pragma once

#include "activities/framework/ActivityTypes.h"
#include "config/ConfigEnums.h"
#include "config/types/BuildingType.h"
#include "engine/core/Unbuilt.h"
#include "scene/core/SceneTypes.h"

enum class QuestJumperPlayerEvent : int32_t {
    UIMain_World = 1,
    UIMain_DailyTask = 3,
    UIMain_WorldFind = 5,
    MenuHideEvent = 13
};
enum class EnumResItemType : int32_t;
enum class EnumTileType : int32_t;
enum class FindLevelType { Zero };
enum class EnumRTSJumperType { Normal = 0, ResAttacked = 1, GVE = 3, Newer = 5 };

struct ActivityJumper {
    EnumActivityEventType Type;
    SceneType Scene;
    void Goto() { Unbuilt(); }
};
struct HomeJumper {
    void Goto() { Unbuilt(); }
};

struct WorldMapJumper {
    int64_t LocationId = 0;
    int32_t BattleFieldId = 0;
    void Goto() { Unbuilt(); }
};

// To the nearest tile of a kind.
struct WorldMapFindTargetJumper {
    EnumTileType TileType;
    FindLevelType LevelType;
    EnumResItemType ResType;
    void Goto() { Unbuilt(); }
};
struct BuildJumper {
    EnumBuildingType Type;
    EnumQuestType2 Type2;
    void Goto() { Unbuilt(); }
};

struct RTSJumper {
    EnumRTSJumperType Type;
    int32_t SubType = 0;
    void Goto() { Unbuilt(); }
};

struct OpenTileJumper {
    void Goto() { Unbuilt(); }
};

struct OpenUnBuyTileJumper {
    void Goto() { Unbuilt(); }
};

struct QuestJumperController {
    static EnumBuildingType BulidingType() { return Unbuilt(); }  // of the jump that runs
    static void Report(QuestJumperPlayerEvent event) { Unbuilt(); }
};
