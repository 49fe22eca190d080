#pragma once
// What the campaign's map keeps of its modes, and shows at their places.

#include "battle/campaign/RTSGameLevelData.h"
#include "battle/campaign/ZoneContainer.h"
#include "battle/flow/BattleGameTypes.h"
#include "engine/core/Unbuilt.h"

class Node;
class UIItem;

// ---- an alliance against a few bases ----

enum class GVEStatus { UnLock = 0, UnOpen = 1, Open = 2, Passed = 3 };  // the first: nothing is shown

class RTSGVEGameLevelsContainer : public ZoneContainer {
public:
    int32_t GVE_Attack_Num = 0;  // attacks that he has left
    int64_t RefreshTime = 0;     // when they come back, in milliseconds
    void Parse(const SFSObject& levels) { Unbuilt(); }
    GVEStatus GetGVEStatus() const { return Unbuilt(); }
    Ptr<RTSGVEData> GetGVEDataByPos(int32_t pos) const { return Unbuilt(); }
    bool IsShowBubble() const { return Unbuilt(); }
};
struct RTSGVELock {
    static Ref<UIItem> Follow(Ptr<Node> point) { return Unbuilt(); }  // a HUD item
};
struct RTSGVEAttackView {
    static void Open(int32_t pos) { Unbuilt(); }  // over the zone's view
};

// ---- the boss of the campaign's first room ----

struct RTSBossAttackView {
    static void Open() { Unbuilt(); }
};

// ---- strike-back ----

struct StrikeBackLevelData : JointLevelData {
    int32_t max = 0;  // sweeps of it in all
};

class RTSStrikeBackContainer : public ZoneContainer {
public:
    int32_t UnLockLv = 0, Floor = -1, CurSweepNums = 0;
    void Parse(const SFSObject& activity) { Unbuilt(); }
    int32_t ActivityTimeLeft() const { return Unbuilt(); }  // seconds
    Ptr<StrikeBackLevelData> GetGameLevelData(int32_t pos) const { return Unbuilt(); }
    bool IsShowBubble() const { return Unbuilt(); }
};
struct CounterattackNodeLevelHud {
    static Ref<UIItem> Follow(Ptr<Node> point) { return Unbuilt(); }  // and launches it
};
struct CounterattackStateHud {
    static Ref<UIItem> Follow(Ptr<Node> point, const Callback<>& onClick) { return Unbuilt(); }  // 5 below it
};

// ---- the robot boss of an event ----

struct RTSActivityBossReportsRefresh {};

class RTSActivityBossContainer : public ZoneContainer {
public:
    static constexpr int32_t RTS_BOSS_ID_SERVER = 1001;
    int32_t Lv = 0, Hp = 0, MaxHp = 0, CostGoldCg = 0;
    int64_t AttackTime = 0, RefreshBossCDTime = 0;  // seconds of the world
    bool IsOpen = false;
    ItemPresenterInfoList LuckRewards;
    void Parse(const SFSObject& activity, const SFSObject& zone) { Unbuilt(); }  // the zone has its lucky rewards
    void SendBossClearAttackCd(Callback<> onCleared = nullptr) { Unbuilt(); }
    void SendBossAttackCmd(const std::string& bossId, EnumRTSClimbAttack_Type type) { Unbuilt(); }
    void AddBattleRecordListFromServer(const SFSObject& data, bool isPush, EnumRTSGameType gameType) { Unbuilt(); }
};
