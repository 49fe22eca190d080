#pragma once
// How far the player has come in the tower defence. The battle works directly on these data; the server stores them.

#include <string>
#include <vector>

#include "config/types/ResourceType.h"
#include "engine/core/OrderedMap.h"

class SFSArray;
class SFSObject;
class TDBuildingDataProvider;

enum class EnumBattleSkillType : int32_t { DoubleSpeed = 0, DoubleMoney = 1, AutoTower = 2 };

struct Save_BattleSkillData {
    EnumBattleSkillType BattleSkillType = EnumBattleSkillType::DoubleSpeed;
    int32_t SkillLeftTime = 0, SkillCDLeftTime = 0;  // milliseconds

    void ParseFrom(const SFSObject& data);
    SFSObject GetBattleSkillISFSObject() const;
};

struct Save_WorldSkillData {
    int32_t m_CfgId = 0, m_Level = 0;
    int32_t m_UseCount = 0;     // since its last level
    int64_t m_TotalCharge = 0;  // milliseconds
    bool m_Active = false;      // the same as m_WorldSkillActiveId, in the form that is saved

    void ParseFrom(const SFSObject& data);
    SFSObject GetWorldSkillISFSObject() const;
};

struct Save_BattleData {
    static constexpr int32_t FirstStageOfSecondMap = 16;  // the guide leads him there

    int32_t m_Stage = 0, m_MaxStage = 0;  // the one to play next, and the highest one that was won
    int32_t m_WorldSkillActiveId = 0;
    OrderedMap<EnumBattleSkillType, Save_BattleSkillData> m_BattleSkillDic;
    OrderedMap<int32_t, Save_WorldSkillData> m_WorldSkillDic;

    // The server doesn't know the elite stages: his progress there and a waiting chest are stored on the device.
    int32_t m_EliteStage = 1, m_EliteMaxStage = 0;  // the one to play next; nobody uses the second yet
    int32_t m_EliteCount = 10;                      // attempts left; ten again when the client starts
    int64_t m_LastEliteAward = 0;                   // above 0: a chest waits
    int64_t m_EliteMoney = 0;

    Save_BattleSkillData& Skill(EnumBattleSkillType type);  // made when the server named none
    bool IsSkillRunning(EnumBattleSkillType type) const { return m_BattleSkillDic.Get(type).SkillLeftTime > 0; }
    void SynStage(int32_t curStage, int32_t maxStage);
    void StoreEliteProgress() const;  // stores it on the device
    void ParseFrom(const SFSObject& data);
    SFSArray GetWorldSkillsSfsArray() const;
    SFSArray GetBattleSkillsSfsArray() const;

private:
    void ParseWorldSkill(const SFSObject& data);
    void ParseBattleSkill(const SFSObject& data);
};

// What he has done since the last save that the server accepted. Game servers expect bought towers to add up from the
// login on.
struct Save_QuestData {
    int32_t m_ComposeTowerNum = 0, m_BuyTowerNum = 0, m_KillMonsterNum = 0;
    OrderedMap<EnumBattleSkillType, int32_t> UseBattleSkillNumDict;  // nobody counts them yet

    void CountComposeTowerNum() { ++m_ComposeTowerNum; }
    void CountBuyTowerNum() { ++m_BuyTowerNum; }
    void CountKillMonsterNum() { ++m_KillMonsterNum; }
    void CountBattleSkillNum(EnumBattleSkillType type) { ++UseBattleSkillNumDict[type]; }
    int32_t UseBattleSkillTotalNum() const;  // nobody calls it yet
    void ClearData();                        // but not the bought towers; nobody calls it yet
    SFSArray GetSfsArray() const;            // without the battle skills
    static SFSObject GetSfsObject(const std::string& key, const std::string& value);
};

// A kind of tower that the player has.
struct Save_TowerLevelInfo {
    int32_t m_CfgId = 0;
    bool m_Active = false;
    int32_t m_Star = 0;
};

// A tower on the map.
struct Save_TowerSceneInfo {
    // m_AreaId: its seat; m_CfgId: its kind; m_TowerId: its own id. m_EliteStar: its level in an elite battle.
    int32_t m_AreaId = 0, m_Level = 0, m_CfgId = 0, m_TowerId = 0, m_EliteStar = 0;

    void ParseFrom(const SFSObject& data);
};

struct Save_CardData {
    OrderedMap<int32_t, Save_TowerLevelInfo> m_TowerLevelInfo;
    std::vector<Save_TowerSceneInfo> m_TowerSceneInfo;

    void ParseTowerSceneInfo(const SFSObject& data);
    SFSArray GetTowerSceneSfsArray() const;

    // ---- what the tower bases of the city add, in this order ----
    void UpdateActiveTowerSceneInfo(const TDBuildingDataProvider& bases);  // towers on the map become the active kinds
    void InitTowerLevelInfoBySceneInfo(const TDBuildingDataProvider& bases);  // kinds on the map, and of won stages
    void UpdateTowerLevelInfoByBuildingData(const TDBuildingDataProvider& bases);  // kinds with stars
    void UpdateTowerSceneInfoLevel(const TDBuildingDataProvider& bases);  // none is below the level of new towers

    void UpdateTowerLevelInfoByMaxStage();  // adds the towers that a won stage brings, and shows them
};

struct Save_TowerResearch {
    int32_t m_IdleAreaCount = 0;  // open seats for towers that wait
    int32_t m_TowerBuildLevel = 1;
};

// Only tests make one yet, and only m_CfgId and m_Level are read.
struct Save_ItemInfo {
    int32_t m_ItemId = 0, m_CfgId = 0, m_Count = 0, m_Level = 0, m_Exp = 0;
};

struct Save_Pieces {
    OrderedMap<int32_t, OrderedMap<int32_t, Save_ItemInfo>> m_Pieces;  // by family and place
};

// Ten-thousandths, by family.
struct Save_MasterTower {
    OrderedMap<int32_t, int32_t> m_AddAtk, m_AddSpeed, m_AddRange;
};

struct SaveData {
    Save_BattleData m_BattleData;
    Save_CardData m_CardData;
    Save_TowerResearch m_TowerResearch;
    int32_t ConsumeCopperCount = 0, RecycleCopperCount = 0;  // food spent and got back that the server hasn't booked
    OrderedMap<EnumWorldResourceType, int64_t> Unpaid;  // earned since the server's last reply: its next one pays it
    // What the server's stock still lacks. Less than 0 if he has spent more.
    int64_t Unbooked(EnumWorldResourceType type) const {
        const bool isFood = type == EnumWorldResourceType::Food;
        return Unpaid.Get(type) + (isFood ? int64_t{RecycleCopperCount} - ConsumeCopperCount : 0);
    }
    Save_Pieces m_PiecesData, m_Save_KeJiPieces;  // chips of towers; those of research serve the whole battle
    Save_MasterTower m_MasterTower;
    Save_QuestData QuestData;
};

// ---- records of the same format that SaveData doesn't contain, and that nobody uses yet ----

struct Save_AppVersion {
    static constexpr const char* m_BuildVersion = "2020年8月19日15";
};

struct Save_PlayerBaseData {
    int32_t m_GuideGroup = 0;
};

struct Save_TaskData {
    bool m_bGet = false;
    int32_t m_TaskId = 0, m_Progress = 0;
};

struct Save_TaskDataList {
    int64_t m_LastRefreshTime = 0;
    OrderedMap<int32_t, Save_TaskData> m_TaskList;
};

struct Save_GoodsData {
    int32_t m_GoodsId = 0, m_ItemId = 0, m_ItemNum = 0, m_LimitCount = 0, m_CostType = 0, m_CostNum = 0;
    int64_t m_FreeCd = 0;
};

struct Save_ShopData {
    OrderedMap<int32_t, Save_GoodsData> m_GoodsList;
    int64_t m_LastResetCountTime = 0, m_LastRandomTime = 0;
};

namespace TD {

struct BuildingData {
    int32_t m_Id = 0, m_Level = 0, m_BuildState = 0, m_BuildTotalTime = 0, m_CfgId = 0, m_PlaceId = 0;
    int64_t m_LevelUpEndTime = 0, m_BuildStartTime = 0;
};

struct HomeData {
    std::vector<BuildingData> m_Buildings;
};

struct Money {
    int32_t Type = 0, Capacity = 0;
    double Value = 0;
};

}  // namespace TD
