#pragma once
// What real-time battles ask of the events for which they are fought.

#include "battle/flow/RTSFightResultCmd.h"
#include "engine/core/Unbuilt.h"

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
}  // namespace NewYearRTSActivityInfo

namespace MazeMapRTSController {  // of the maze that is open
inline Ptr<RTSSaveBloodInterface> OfActivity() { return Unbuilt(); }
inline void ResetTroopData() { Unbuilt(); }
inline SFSObject CreateAttackerConfigData(bool initMorale, bool isWin) { return Unbuilt(); }
}  // namespace MazeMapRTSController
