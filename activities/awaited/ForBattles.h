#pragma once
// What real-time battles ask of the events for which they are fought.

#include "battle/flow/RTSFightResultCmd.h"
#include "engine/core/Unbuilt.h"
#include "ui/items/ItemPresenterInfo.h"

class RTSSaveBloodInterface;

// The result against the alliance's boss, who counts points instead of shares.
struct RTSActivityBossResultCmd : RTSFightResultCmd {
    explicit RTSActivityBossResultCmd(int32_t bossId) : RTSFightResultCmd("rts.robot.boss.settle") { Id = bossId; }
    void AddDamaged(int32_t id, int32_t cid, float cur, float delta) override {
        SFSObject damage;
        damage.PutInt("id", id);
        damage.PutInt("d", static_cast<int32_t>(delta));
        Damageds.AddSFSObject(damage);
    }
    void OnConstructBody(SFSObject& body) override {
        RTSFightResultCmd::OnConstructBody(body);
        body.PutUtfString("boss_id", std::to_string(Id));
        body.PutSFSArray("damaged", Damageds);
    }
    SFSArray Damageds;
};

namespace NewYearRTSActivityInfo {  // empty without that event
inline std::string AttackUuid() { return Unbuilt(); }
inline int32_t AttackFlyBoxNum() { return Unbuilt(); }
inline void SetAttackFlyBoxNum(int32_t count) { Unbuilt(); }  // dropped in this attack
inline constexpr int32_t RTS_ID_1 = 71001, RTS_ID_2 = 71002;         // its levels
struct Cell : Counted {
    int32_t At = 0;  // attacks left
    bool Open = false;
    int32_t MaxItemNum = 0, Prob = 0, ItemId = 0;  // so many of it fall at the most, each with that chance in percent
    std::string Building_id;                       // from these buildings: 1201;1202
    ItemPresenterInfoList Pra;                     // rewards
};
inline Ptr<Cell> CurrentCell() { return Unbuilt(); }  // of AttackId
}  // namespace NewYearRTSActivityInfo

namespace MazeMapRTSController {  // of the maze that is open
inline Ptr<RTSSaveBloodInterface> OfActivity() { return Unbuilt(); }
inline void ResetTroopData() { Unbuilt(); }
inline void SendBattleOverInfo(int32_t pos) { Unbuilt(); }
inline SFSObject CreateAttackerConfigData(bool initMorale, bool isWin) { return Unbuilt(); }
}  // namespace MazeMapRTSController
