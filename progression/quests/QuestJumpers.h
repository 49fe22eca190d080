#pragma once
// A jumper takes the player to where something is done: it changes the scene, and there opens a view, turns the camera to a
// building or points at a button. It is a value, and each kind is a function that fills one in:
//
//   BuildJumper(EnumBuildingType::HOSPITAL, EnumQuestType2::CURE).Goto();

#include <string>

#include "activities/framework/ActivityTypes.h"
#include "config/ConfigEnums.h"
#include "config/types/BuildingType.h"
#include "engine/core/Callback.h"
#include "engine/core/Unbuilt.h"
#include "scene/core/SceneTypes.h"

class BuildingLogic;
enum class EnumResItemType : int32_t;
enum class EnumTileType : int32_t;
enum class FindLevelType { Zero = 0, Level1 = 1, UnlockLargeMonsterLevelNext = 2, CrusadeLevelFromBuff = 3 };

// What the player did. Each ends the jumps and hands of its group: those of buttons, and those of buildings.
NAMED_ENUM(QuestJumperPlayerEvent, None = 0, UIMain_World, UIMain_Hero, UIMain_DailyTask, UIMain_Item, UIMain_WorldFind,
           UIMain_TimeReward, UIMain_VIP, UIMain_ResFood, AddFriend, GiveFriendPoint, HomeBuilding_CreateBuild,
           HomeBuilding_Menu, MenuHideEvent, ClickWorldMap)

enum class EnumRTSJumperType {
    Normal = 0,
    ResAttacked = 1,
    ResReward = 2,
    GVE = 3,
    Challenge = 4,
    Newer = 5,
    RTSBrickTower = 165,
    RTSStrikeBack = 1008,
    RTSWorldBoss = 1009,
    RTSPersonalBoss = 1010
};

// What menus and views read of the running jump, to know where to point.
struct IJumpData {
    EnumBuildingType BuildingType{};
    EnumQuestType2 QuestType2 = EnumQuestType2::None;
};

struct QuestJumper {
    SceneType Scene = SceneType::None;                                     // none: wherever he is
    Callback<> OnGoto;                                                     // once he is there
    QuestJumperPlayerEvent ListeningEvent = QuestJumperPlayerEvent::None;  // none: it runs until the next one starts
    IJumpData JumpData;
    bool IsBuildJumper = false;  // its building's menu reports when it closes
    bool IsFollowed = true;      // it becomes the running jumper

    void Goto() const;
    bool ReceivePlayerClick(QuestJumperPlayerEvent evt) const;  // whether that ends it
};

QuestJumper NoneJumper();
QuestJumper UIToastJumper(const std::string& text);

// ---- scenes ----
QuestJumper HomeJumper();
QuestJumper WorldMapJumper(int64_t locationId = 0, int32_t battleFieldId = 0);  // 0: his own city, the present field
QuestJumper WorldMapFindTargetJumper(EnumTileType tileType, FindLevelType levelType, EnumResItemType resType);
QuestJumper RTSJumper(EnumRTSJumperType jumperType, int32_t subType = 0);
QuestJumper ActivityJumper(EnumActivityEventType eventType, SceneType scene);

// ---- the city ----
QuestJumper BuildJumper(EnumBuildingType type, EnumQuestType2 purpose);  // its highest building, or a seat for one
QuestJumper SpecificBuildJumper(Ptr<BuildingLogic> building, EnumQuestType2 purpose);
QuestJumper CreateBuildJumper(EnumBuildingType type, bool directOpenView = false);
QuestJumper OpenTileJumper();
QuestJumper OpenUnBuyTileJumper();
QuestJumper BuildQueueJumper();

inline QuestJumper ScienceListJumper(int32_t scienceID) { return Unbuilt(); }
inline QuestJumper DailyTaskJumper() { return Unbuilt(); }

// ---- heroes ----
QuestJumper HeroViewJumper();
QuestJumper HeroRecruitViewJumper();
