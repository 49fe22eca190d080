#pragma once
// What others need of the events on the world map and between servers, until those have folders of their own.

#include <set>

#include "activities/framework/GameActivity.h"
#include "engine/core/Unbuilt.h"
#include "net/Command.h"

struct MonsterAndResourceDataCom : ActivityInfo {
    std::set<int32_t> ResourceFlagSet;  // last digits of the locations that take part
};
class MonsterAndResourceActivity : public GameActivity<MonsterAndResourceDataCom> {};

class LeagueRankActivity : public GameActivity<DefaultActivityInfo> {
public:
    void SendLeagueRankInfoCommand(Callback<SFSObject> onInfo, bool showWaiting) {
        Command command("league.rank.info");
        if (showWaiting) command.Waiting();
        command.Send(onInfo);
    }
    void TryStartLeagueGuide() override { Unbuilt(); }
};

class ActivityNationalWarThrone : public GameActivity<DefaultActivityInfo> {
public:
    void SendScoreInfoCommand() { Unbuilt(); }
    void OnAllSystemInitEnd() override {
        GameActivity::OnAllSystemInitEnd();
        if (CanShow()) SendScoreInfoCommand();
    }
};

struct NpcComingDataCom : ActivityInfo {
    int32_t NPC2RemainingAttacks = 0;
};
class NpcComingActivity : public GameActivity<NpcComingDataCom> {};

class FourKingActivity : public GameActivity<DefaultActivityInfo> {
public:
    int32_t PlayerCamp() const { return Unbuilt(); }
    void GetMatrixInfo(Callback<> onInfo) { Unbuilt(); }  // behind the waiting screen
    bool CanJump(int32_t serverId) const { return Unbuilt(); }
};

struct FourKingCampModel {
    static std::string GetCampIconSprName(int32_t campId) { return Unbuilt(); }
};

class WorldBossActivity : public GameActivity<DefaultActivityInfo> {
public:
    struct {
        int32_t WorldBossLimitedLevel = 0;
    } CommonModel;
    int32_t BossLevel() const { return Unbuilt(); }  // 0 until the detail is here
    void SendGetActivityDetailCommand(Callback<> onDetail) { Unbuilt(); }
};
