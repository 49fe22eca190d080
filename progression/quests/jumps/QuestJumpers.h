#pragma once
// A jumper takes the player to where something is done: it changes the scene, and there opens a view, turns the camera
// to a building or points at a button. It is a value, and each kind is a function that fills one in:
//
//   BuildJumper(EnumBuildingType::HOSPITAL, EnumQuestType2::CURE).Goto();

#include <string>

#include "config/ConfigEnums.h"
#include "config/types/BuildingType.h"
#include "engine/core/Callback.h"
#include "scene/core/SceneTypes.h"

enum class EnumActivityEventType : int32_t;
class BuildingLogic;
enum class EnumResItemType : int32_t;
enum class EnumTileType : int32_t;
namespace Chat {
enum class EnumChatTab;
}
enum class E_TreasureBoxType;
enum class FindLevelType { Zero = 0, Level1 = 1, UnlockLargeMonsterLevelNext = 2, CrusadeLevelFromBuff = 3 };

// What the player did. Each ends the jumps and hands of its group: those of buttons, and those of buildings.
NAMED_ENUM(QuestJumperPlayerEvent, None = 0, UIMain_World, UIMain_Hero, UIMain_DailyTask, UIMain_Item, UIMain_WorldFind,
           UIMain_TimeReward, UIMain_VIP, UIMain_ResFood, AddFriend, GiveFriendPoint, HomeBuilding_CreateBuild,
           HomeBuilding_Menu, MenuHideEvent, ClickWorldMap)

// What opens on the campaign's map: nothing for the first ones; the others are events, with their types.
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
    std::string Para1;  // for training: the kind of troops, and how many
    int32_t Para2 = 0;
    bool IsValid() const { return !Para1.empty() && Para1 != "0"; }
};

// What to look for on the world map.
struct WorldMapFindTargetJumperData {
    EnumTileType TileType{};
    FindLevelType mLevelType{};
    EnumResItemType ResType{};
    Function<int32_t> mLevelGetter;  // in place of the type of level
    int32_t MonsterType = 0;         // as in WorldFindMonsterCommand
    int32_t Level() const;
};

enum class StrikeBackTab { Target = 0, Request, Assist, Store };
enum class IAPShopTabEnum : int32_t;
enum class EnumAirplaneShopTab;
enum class ProfessionTab { Skill = 0, Special, Gem };

struct QuestJumper {
    SceneType Scene = SceneType::None;                                     // none: wherever he is
    Callback<> OnGoto;                                                     // once he is there
    QuestJumperPlayerEvent ListeningEvent = QuestJumperPlayerEvent::None;  // none: it runs until the next one starts
    IJumpData JumpData;
    bool IsBuildJumper = false;       // the menu that ends it is known from the start, not only once the jump opens it
    bool IsFollowed = true;           // it becomes the running jumper
    bool LeadsToDailyQuests = false;  // while it runs, the window of quests opens at the day's

    void Goto() const;
    bool ReceivePlayerClick(QuestJumperPlayerEvent evt) const;  // true: the event ends the jump
};

QuestJumper NoneJumper();
QuestJumper UIToastJumper(const std::string& text);

// ---- scenes ----
QuestJumper HomeJumper();
QuestJumper WorldMapJumper(int64_t locationId = 0, int32_t battleFieldId = 0);  // 0: his own city, the present field
// To a place of an event or of his alliance in his own kingdom, also while his city stands in another one.
QuestJumper HomeKingdomJumper(int64_t locationId);
// To a place that the server of the kingdom has named where his city stands now. An event's battlefield has none.
QuestJumper PresentKingdomJumper(int64_t locationId);
QuestJumper WorldMapFindTargetJumper(const WorldMapFindTargetJumperData& target);
QuestJumper WorldMapFindTargetJumper(EnumTileType tileType, FindLevelType levelType, EnumResItemType resType = {});
QuestJumper IndicateClickWorld(bool showHandOnFindBtn);
QuestJumper SmallThroneJumper();
QuestJumper TDSceneJumper();
QuestJumper RTSJumper(EnumRTSJumperType jumperType, int32_t subType = 0);
QuestJumper CounterstrikeStagesJumper(StrikeBackTab tab);
QuestJumper ActivityJumper(EnumActivityEventType eventType, SceneType scene = SceneType::Home);

// ---- the city ----
QuestJumper BuildJumper(EnumBuildingType type, EnumQuestType2 purpose);       // its highest building, or a seat for one
QuestJumper NewerBuildJumper(EnumBuildingType type, EnumQuestType2 purpose);  // only moves the camera; nothing calls it
// Like BuildJumper, but once the building is in view, an event can run an action before the menu, or instead of it.
QuestJumper ActivityBuildJumper(EnumBuildingType type, EnumQuestType2 purpose, const Callback<>& moveToBuildAction,
                                bool showHud);
// To a special building, which has no seat.
QuestJumper SpeBuildJumper(EnumBuildingType type, EnumQuestType2 purpose = EnumQuestType2::None);
QuestJumper SpecificBuildJumper(Ptr<BuildingLogic> building, EnumQuestType2 purpose);
QuestJumper CreateBuildJumper(EnumBuildingType type, bool directOpenView = false);
QuestJumper PosJumper(int32_t pos);
QuestJumper OpenTileJumper();       // to a seat that he can open or buy
QuestJumper OpenUnBuyTileJumper();  // only to one that he can buy
QuestJumper BuildQueueJumper();     // unfolds the list of builders
QuestJumper UseSpeedUpBuildingJumper();
QuestJumper ScienceSearchJumper(EnumBuildingType type);  // to that building, if the institute is free for research
QuestJumper GarrisonJumper();                            // the heroes' place, to man guard posts

// ---- on arrival these begin a lesson of the chapters, about one hero, plane or robot ----
QuestJumper HeroLessonJumper(int32_t groupId, int32_t specId);
QuestJumper AirplaneLessonJumper(EnumQuestType2 purpose, int32_t groupId, int32_t planeId);
QuestJumper RobotLessonJumper(EnumQuestType2 purpose, int32_t groupId, int32_t robotId);

// ---- a hand on the main screen ----
QuestJumper HeroViewJumper();
QuestJumper HeroViewJumper(SceneType scene);
QuestJumper DailyTaskJumper();
QuestJumper ItemBtnJumper();
QuestJumper TimeRewardJumper();
QuestJumper UseResToolJumper();  // at the bar of resources
QuestJumper VipJumper();

// ---- windows (WindowJumpers.cpp) ----
QuestJumper DailyTaskViewJumper();
QuestJumper ItemStoreBuyJumper();
QuestJumper UseBagItemJumper(int32_t itemId);
QuestJumper UseVipPointJumper(EnumResItemType itemType);
QuestJumper IAPJumper(IAPShopTabEnum tab = {});  // gold
QuestJumper ChangeNameJumper();
QuestJumper IndividuationJumper(int32_t category);
QuestJumper ProfessionJumper(ProfessionTab tab);
QuestJumper ScienceViewJumper();
QuestJumper ScienceListJumper(int32_t scienceId);
QuestJumper SoldierStrengthJumper(const std::string& strengthId);
QuestJumper SprayJumper();  // strengthens the first barracks' troops
QuestJumper TroopWeaponJumper();
QuestJumper HeroRecruitViewJumper();
QuestJumper OfficeDetailJumper(int32_t officeType);            // 0: all of them
QuestJumper AirplaneViewJumper(EnumAirplaneShopTab tab = {});  // his own planes
QuestJumper AirforceEquipmentSalesJumper();                    // the black market
QuestJumper SkyPointJumper();                                  // his planes, whose research takes these points
QuestJumper ChatJumper(Chat::EnumChatTab tab);
QuestJumper FriendJumper(QuestJumperPlayerEvent pointAt);
QuestJumper FriendStoreJumper();
QuestJumper QuestionnaireJumper();
QuestJumper RobotViewJumper();
QuestJumper BusinessmenJumper();
QuestJumper PackageDiscountJumper();

// ---- the alliance (AllianceJumpers.cpp) ----
bool IsCrossKingArea();  // he is away from his kingdom
// Tells him so many times that he has none, and then leads him to the search.
void AskToJoinAlliance(int32_t times);
QuestJumper JoinAllianceJumper(bool backToUIMainAndJump = false);
QuestJumper AllianceHelpeJumper();
QuestJumper AllianceStoreJumper();
QuestJumper AllianceSignInJumper();  // the chat, where members greet each other
QuestJumper AllianceGiftJumper();
QuestJumper AllianceMemberJumper();
QuestJumper AllianceTaskJumper();
QuestJumper AllianceTreasureJumper(E_TreasureBoxType tab = {});
QuestJumper AttackBossJumper();
