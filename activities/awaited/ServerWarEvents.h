#pragma once
// What others need of the events on the world map and between servers, until those have folders of their own.

#include <set>

#include "activities/framework/GameActivity.h"
#include "engine/core/Unbuilt.h"

struct MonsterAndResourceDataCom : ActivityInfo {
    std::set<int32_t> ResourceFlagSet;  // last digits of the locations that take part
};
class MonsterAndResourceActivity : public GameActivity<MonsterAndResourceDataCom> {};

struct NpcComingDataCom : ActivityInfo {
    int32_t NPC2RemainingAttacks = 0;
};
class NpcComingActivity : public GameActivity<NpcComingDataCom> {};

class WorldBossActivity : public GameActivity<DefaultActivityInfo> {
public:
    struct {
        int32_t WorldBossLimitedLevel = 0;
    } CommonModel;
    int32_t BossLevel() const { return Unbuilt(); }  // 0 until the detail is here
    void SendGetActivityDetailCommand(Callback<> onDetail) { Unbuilt(); }
};
