#pragma once
// The requests of battles and their campaign, but for the results (RTSFightResultCmd.h). Most are a line:
//
//   RTSClimbGetBoxRewardCmd(0).Waiting().Send({this, &RTSBoxContainer::OnReward});

#include "battle/flow/BattleGameTypes.h"
#include "battle/flow/RTSCommandString.h"
#include "net/Command.h"

class BattleUnitConfigContainer;

// Requests a level's defenders. Each handler can end the chain by returning false. The final action always runs, except
// after an error.
class RTSClimbAttackCmd : public SFSCommand {
public:
    using Handler = Function<bool, SFSObject, Ptr<RTSClimbAttackCmd>>;
    using FinalAction = Callback<Ptr<RTSClimbAttackCmd>>;

    RTSClimbAttackCmd(int32_t level, int32_t pos, EnumRTSGameType gameType, FinalAction finalAction = nullptr,
                      std::vector<Handler> handlers = {});
    void OnMade() override;

    int32_t Level, Pos;  // the level's id, and its place on the campaign's map
    EnumRTSGameType GameType;
    std::string Uuid;  // the target, in the new year event's battles

    void OnConstructBody(SFSObject& body) override;

private:
    void OnReply(const SFSObject& reply);
    void OnError(const std::string& code);

    std::vector<Handler> mHandlers;
    FinalAction mFinalAction;
};

// Tells the server with which heroes the fight begins.
class RTSClimbTowerStartFightCmd : public SFSCommand {
public:
    RTSClimbTowerStartFightCmd(int32_t id, int32_t pos);
    EnumRTSGameLevelValue Type = EnumRTSGameLevelValue::None;
    std::string Uuid;  // the target, in the new year event's battles

    void PrepareHeroAndSoldier(const BattleUnitConfigContainer& configs);
    void OnConstructBody(SFSObject& body) override;

private:
    int32_t mId, mPos;
    std::vector<std::string> mHeroes;
    SFSObject mSoldiers;  // numbers by troop
};

// The current positions of the buildings in his resource level.
class RTSResBuildingPlaceCmd : public SFSCommand {
public:
    explicit RTSResBuildingPlaceCmd(int32_t pos);
    SFSArray Buildings;
    void AddBuilding(int32_t id, int32_t z, int32_t x);  // the server's x is the map's z
    void OnConstructBody(SFSObject& body) override;

private:
    int32_t mPos;
};

// ---- the campaign's map ----
Command ClimbTowerGetInfoCMD(int32_t viewTypes);         // EnumRTSZoneViewType
Command ClimbTowerUnlock(int32_t areaId, int32_t gold);  // gold: for the food that he lacks, or 0
Command RTSClimbGetBoxRewardCmd(int32_t index);          // from 0
Command RTSClimbClearBoxCDCmd();
Command RTSUnlockChestGetCmd(int32_t id);
Command RTSStageRewardCmd(int32_t room, int32_t index);  // from 1
Command RTSAllianceGVEOpenCmd(int32_t level);
Command RTSItemRefreshCmd(const std::string& uuid, int32_t num, const std::string& view);  // view: where it is used
Command RTSResLevelRefreshCmd(int32_t pos, int32_t resType);
Command RTSResRewardGetCmd(int32_t resType);
Command RTSResBattleRecordCmd();
Command RTSBossGetInfoCmd();
// Wins a level without a fight. The reply is that of a battle's result (ParseBattleOverData).
Command RTSSweepCmd(int32_t levelId, int32_t pos, const std::string& toolId,
                    EnumRTSGameLevelValue type = EnumRTSGameLevelValue::None);

// ---- known to the server, but no view sends them ----
Command RTSStartFightCmd(int32_t id);
Command RTSFieldAttackCmd();
Command RTSFieldReleaseAttackCmd();
Command RTSAllianceTacticsCmd();
Command RTSChallengeOpenCmd();
Command RTSBossReportListCmd();
Command GetGuideCommand(const std::string& reward);
