#pragma once
// The attack on everything at once. All skills charge while the battle runs; the active one can be fired, and then
// strikes at intervals: small monsters die, and others lose a share of their hit points.

#include "towerdefence/system/SaveData.h"
#include "towerdefence/tables/BattleBeans.h"

namespace TD {

class WorldSkill {
public:
    void Init();
    void Update();
    void Destroy();  // ends the one that was fired

    void SetCurrentSkill(int32_t skillId);  // the strikes that are still to come are the new one's, too
    Ptr<Save_WorldSkillData> GetCurrentSkill() const;
    static int64_t GetCharge(int32_t cfgId);               // milliseconds that it needs
    static int32_t GetHurt(int32_t cfgId, int32_t level);  // each time, in ten-thousandths of a boss's health

    bool IsCanUseSkill() const;
    int32_t UseSkill();  // answers its id
    void GuideUse();     // charges it

private:
    void Strike();

    Ptr<const t_skillBean> mConfig;
    bool mIsStriking = false;  // one was fired, and still strikes
    float mStartTime = 0;      // battle time
    int32_t mStrikes = 0;      // so far
};

}  // namespace TD
