#pragma once
// Blocks of battle reports, and the alliance's notices.

#include "social/mail/MailInfoModel.h"
#include "social/reports/MailPlayerInfo.h"

namespace Mail {

// The leading player of a side, or a monster.
struct MailUserModel {
    std::string Uid, Name, Alliance, Pic;
    std::string NpcId;  // empty for players
    int32_t PicVer = 0, PointId = 0, Profession = 0;
    int32_t PeakScoreChange = 0;
    // No view shows the others.
    bool IsMonster = false;
    int32_t Score = 0, CityDes = 0;
    int32_t PlayerPower = 0, FortPower = 0, HeroPower = 0, AirForcePower = 0, BigBookPower = 0, CabinetHeroPower = 0,
            SciencePower = 0, Questpower = 0, GarrisonHeroPower = 0, BuildingPower = 0, EquipPower = 0;
    int64_t ArmyPower = 0;
    int32_t AttackWin = 0, AttackLose = 0, DefenseWin = 0, BattleWin = 0, BattleLose = 0, DetectNum = 0;
    int32_t ArmyKill = 0, ArmyDead = 0, ArmyCure = 0;

    void ParseFrom(const SFSObject& data);
};

struct MailAllianceModel {
    std::string AllianceName, AllianceIcon;

    void ParseFrom(const SFSObject& data);
};

// One side of a battle.
struct MailDetailModel {
    static constexpr int32_t Attackers = 1, Defenders = 2;

    int32_t Side = 0;  // one of these
    MailAllianceModel MailAlliance;
    RefList<MailPlayerInfo> Users;

    void ParseFrom(const SFSObject& data);
    Ref<MailPlayerInfo> GetMailPlayerInfo(const std::string& uid) const;  // none for one who isn't on it
};

// An alliance invites the player, to join or to come nearer, or doesn't want him.
class MailAllianceReportInfoModel : public MailInfoModel {
public:
    std::string AllianceId, AllianceName, IconAlliance;
    std::string AllianceLang;  // the key of its language's name; empty: all languages
    std::string LearderName, InviterName;
    // No view shows these.
    std::string Message, Dialog, InviterUid, InviteeName, InviteeUid, ToUser, KickerName, KickerPic;
    int32_t KickerPicVer = 0, TargetPoint = 0;
    int32_t CurMember = 0, MaxMember = 0;
    int64_t FightPower = 0;
    int32_t Deal = 0;  // not 0: the player has answered

    void ParseFrom(const SFSObject& data) override;
    void RefreshContent(const SFSObject& data) override;
    void SetDeal(int32_t deal) { Deal = deal; }
};

}  // namespace Mail
