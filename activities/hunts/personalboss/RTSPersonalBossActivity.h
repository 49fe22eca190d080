#pragma once
// "Personal Bosses": he fights a list of robots alone, with a number of attacks that grows again after a while.

#include "activities/hunts/robotboss/RTSActivityBossActivity.h"

namespace PersonalBoss {

class RTSPersonalBossInfo : public RobotBoss::RTSActivityBossActivityInfo {
public:
    int32_t TotalCount = 0, HasAttackCount = 0;  // attacks allowed, and those made
    bool HasFirstOpenView = false;               // he has seen the page since the login: attacks left show no red dot

    void ParseFrom(const SFSObject& data) override;
};

struct PersonalBossPassModel : ISFSModel {
    int32_t PassID = 0;
    std::string BossTypeID, BossName;           // the id of a robot, and a text key
    int32_t BossGrade = 0, CampLimitGrade = 0;  // the boss's level, and the Command Centre's that unlocks it
    int32_t BossID = 0, BossHP = 0, AttackBuff = 0, DefenseBuff = 0;  // nobody reads these
    int32_t BossMPUnit = 0;  // morale that the player gets every few seconds of the fight
    int32_t RecommandFightPower = 0;
    ItemPresenterInfoList RewardItems;     // what the event's page shows
    ItemPresenterInfoList PraRewardItems;  // further ones, which only the battle shows
    bool IsUnlock = false;

    void ParseFrom(const SFSObject& data) override;
};

struct PersonalBossPanelModel : ISFSModel {
    int32_t TotalCount = 0, HasCount = 0;  // attacks allowed, and those made
    int32_t CD = 0;                        // nobody reads it
    int64_t CanAttackTime = 0;             // world milliseconds: the end of the rest after each attack
    int64_t NextAddCountTime = 0;          // world seconds: when one of those made is given back
    RefList<PersonalBossPassModel> Passes;

    void ParseFrom(const SFSObject& data) override;
    int32_t Left() const { return std::max(TotalCount - HasCount, 0); }
    bool IsResting() const;  // he must wait before the next attack
};

class RTSPersonalBossActivity : public GameActivity<RTSPersonalBossInfo> {
public:
    using GameActivity::GameActivity;

    ReactiveProperty<Ref<PersonalBossPanelModel>> Panel;  // null until the first reply

    void CmdGetPanelData();
    static void SendRTSPersonalBossCommand(const PersonalBossPassModel& pass);

    bool CanShow() override;
    std::string GetTipStr() override;
    Ref<UIItem> ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) override;
};

}  // namespace PersonalBoss
