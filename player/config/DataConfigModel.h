#pragma once
// The game's tuning values and switches, as the server tells them at a login: Tuning().

#include "player/config/ValueModels.h"
#include "player/switches/SwitchModel.h"

struct DataConfigModel {
    SwitchModel Switch;
    ::MixedInfo MixedInfo;
    AccountCfgModel Account;

    // ---- the city ----
    BuildingBaseModel BuildingBase;
    FreeSpeedUpTimeCfg FreeSpeedUpTime;
    CdToycoinModel CdToycoin;
    PlayerMaxModel PlayerMax;
    WorldFire1Model WorldFire1;
    WorldFire2Model WorldFire2;
    int32_t CityDefInterval = 0;  // minutes between two repairs of the wall
    int32_t ShieldBase2 = 0;      // the level that ends a beginner's shield

    // ---- the world ----
    int32_t MonsterCount = 0;                                 // the most stamina, before effects
    int32_t StamineIntervalNum = 0, StamineIntervalTime = 0;  // points that come back, and in how many seconds
    WorldMarchTimeModel WorldMarchtime;
    ResourcesWeightModel ResourcesWeight;
    WorldRallyModel WorldRally, PVPWorldRally;  // against monsters, and against all else
    CrossArenaModel CrossArena;
    WbConditionModel WbCondition;
    int32_t ResKey = 0;  // no new city stands nearer to the throne than twice this

    // ---- alliances ----
    AllianceCostModel AllianceCost;
    AllianceRecruitConfig AllianceGift;
    InviteCostModel InviteCost;
    AlScienceCfgModel AlScienceCfg;
    AllianceTerritory1Model AllianceTerritory1;
    WorldAlliancewarModel WorldAlliancewar;
    ::AllianceArenaModel AllianceArenaModel;
    int32_t BossMaxMember = 0;  // players in a rally against an event's boss

    // ---- chat, ranks and pictures ----
    ::ChatCrossModel ChatCrossModel;
    NoticeModel Notice;
    std::string ChatShieldMax;  // names on the block list
    RankingCfgModel RankingCfg;
    HeadBanModel HeadBan;
    FunctionOn5Model FunctionOn5;

    // ---- offers and events ----
    ::IAPIntergrationModel IAPIntergrationModel;
    bool PayPressureItemSwitch = false;  // the bag's window has no store
    PlannerTargetModel PlannerTarget;
    FunctionOnModel FunctionOn;
    Christmas2018Privilege christmas2018Privilege;

    void ParseFrom(const SFSObject& data);  // a group that is missing stays; a single value is reset
};

DataConfigModel& Tuning();
