#pragma once
// The robot boss of an event, which the whole kingdom fights: its health, the attackers' rewards, and the wait between
// two attacks.

#include "activities/hunts/robotboss/RobotBossModels.h"
#include "battle/campaign/ZoneContainer.h"
#include "battle/flow/BattleGameTypes.h"

struct RewardModel;

struct RTSActivityBossReportsRefresh {};  // reports have come
struct RTSActivityBossRefresh {};         // it has fallen, is back, or comes sooner

class RTSActivityBossContainer : public ZoneContainer {
public:
    // The boss's id for the server, and the unit type by whose name he knows it.
    static constexpr int32_t RTS_BOSS_ID_SERVER = 1001, RTS_BOSS_ID_CLINET = 1103;

    // ---- times are seconds of the world ----
    bool Open = false;         // the server has told of the event; nobody asks yet
    bool HasBossData = false;  // otherwise the event's page requests them
    int32_t Lv = 0, MaxHp = 0, Hp = 0;
    int64_t AttackTime = 0;       // when he can attack again
    int64_t AttackTotalTime = 0;  // the length of the wait, in seconds
    int32_t AttackCount = 0;      // his own attacks in this event: they count for the stages
    int32_t CostPointsSp = 0, CostGoldSp = 0, ReduceCDSs = 0;  // for making the next boss come sooner; 0: not possible
    int32_t CostGoldCg = 0;                                    // for skipping his own wait
    int64_t RefreshBossCDTime = 0;                             // when the next boss comes
    int64_t RefreshBossCDTotalTime = 0;                        // the length of that wait, in seconds
    int32_t CurStage = 0, CurStageReward = 0;                  // from 1, and the attacks needed to finish it; 0: none
    RefList<RewardModel> StageModels;
    RefList<RobotBoss::BattleRecordModel> ListRecords;
    RefList<RobotBoss::BossLuckModel> ListLucks;
    ItemPresenterInfoList LuckRewards;             // random rewards for an attack
    ItemPresenterInfoList PersonalBossPraRewards;  // the same in the personal boss's event

    bool IsRefreshing() const;
    void ParseActivity(const SFSObject& activity);
    void ParseLuckRewards(const SFSObject& data);
    void AddBattleRecordListFromServer(const SFSObject& data, bool isPush, EnumRTSGameType gameType);

    // ---- requests; the callbacks come once the answer is booked ----
    void SendGetInfoCmd(Callback<> onDone);
    void SendGetRankCmd(Callback<SFSObject> onDone);
    void SendLuckyListCmd(Callback<> onDone);
    void SendBossSpeedCmd(bool isGold);                          // the next boss comes sooner, for gold or for points
    void SendBossClearAttackCd(Callback<> onCleared = nullptr);  // skips his own wait, for gold
    void SendReportCmd(Callback<> onDone, EnumRTSGameType gameType, const std::string& newYearBoss = "");
    void SendBossAttackCmd(const std::string& bossId, EnumRTSClimbAttack_Type type,
                           Callback<SFSObject> onDone = nullptr);  // also if he is refused

private:
    void ParseEventIn(const SFSObject& reply);
    void UpdateStage();
    void OnAttackAnswered(const SFSObject& reply, EnumRTSClimbAttack_Type type);
    void GoToBattle(const SFSObject& reply, EnumRTSClimbAttack_Type type, const std::string& bossId);

    std::vector<int32_t> mNeededAttacks;  // for each stage
};
