#pragma once
// The players of a battle's report, with their troops, heroes and bonuses.

#include <map>

#include "social/mail/MailTypes.h"
#include "social/reports/ReportEffects.h"

class AirplaneInfo;

namespace Mail {

// A kind of a player's troops or traps.
struct MailArmyInfoModel {
    int32_t ArmId = 0;  // its row of ArmsConfig
    int32_t Num = 0, Dead = 0, Hurt = 0, Kill = 0, Exp = 0;
    int64_t NoFight = 0;  // those who stayed out of it; only live servers tell

    void ParseFrom(const SFSObject& data);
};
using MailArmies = std::vector<MailArmyInfoModel>;

// All troops of a player or a side: Total at the start, Num of them are left. TroopNum is the server's own count, shown
// beside those who didn't fight; our game server sends the same as Total. D2H to F2D count moved troops: from the dead
// to the wounded, from the wounded to the dead or the unhurt, and out of a full hospital.
struct MailArmyModel {
    int32_t Total = 0, TroopNum = 0, Num = 0, Dead = 0, Kill = 0, Hurt = 0;
    int32_t D2H = 0, H2D = 0, H2G = 0, F2D = 0;
    double KillPercent = -1;   // 0.25 for 25%; below 0: unknown
    int32_t ObtainScore = -1;  // likewise

    void ParseFrom(const SFSObject& data);
};

struct MailHeroModel {
    std::string Sid;                           // the hero's long id
    int32_t Rank = 0, RankExp = 0, SType = 0;  // the last: the specialisation
    std::vector<int32_t> AwakeSkillList;       // by slots; only live servers tell them

    void ParseFrom(const SFSObject& data);
};

struct MailPlayerInfo : ISFSModel {
    MailPlayerInfo();

    std::string Uid, Name, Pic;
    int32_t PicVer = 0, Profession = 0;
    bool Cross = false;  // the player came from another server; no view shows it
    int32_t Plane = 0;   // its id, which only live servers tell; nobody reads it, as AirplaneInfo shows the plane
    int64_t Power = 0, LostPower = 0;
    MailArmyModel MailArmy;
    std::vector<MailHeroModel> Heros;
    SkillEffects DictHeroSkillEffect, AwakeSkillEffect;  // only live servers tell them
    Ref<::AirplaneInfo> AirplaneInfo;                    // none: the player fought without a plane
    EffectValues AirforceTetrisEffect, AirforceEffect;   // of its board, and of itself; no view shows them
    std::map<EnumMailEffectType, EffectValues> DictMailEffect;

    void ParseFrom(const SFSObject& data) override;
    const EffectValues* EffectsOf(EnumMailEffectType type) const;  // none when none were told

private:
    void ParsePlane(const SFSObject& plane, const SFSArray& equipment);
};

}  // namespace Mail
