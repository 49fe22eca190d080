#include "social/mail/MailReportBlocks.h"

#include <algorithm>

#include "app/localization/Lang.h"
#include "engine/math/Round.h"
#include "net/data/SFSDataHelper.h"
#include "ui/richtext/AsTyped.h"

namespace Mail {

void MailUserModel::ParseFrom(const SFSObject& data) {
    data.Take("fortPower", FortPower).Take("attackWin", AttackWin).Take("armyDead", ArmyDead);
    data.Take("armyCure", ArmyCure).Take("detectNum", DetectNum).Take("heroPower", HeroPower);
    data.Take("alliance", Alliance).Take("battleLose", BattleLose).Take("defenseWin", DefenseWin).Take("pic", Pic);
    data.Take("uid", Uid).Take("score", Score).Take("pointId", PointId).Take("airForcePower", AirForcePower);
    data.Take("intelligentPower", BigBookPower).Take("cabinetHeroPower", CabinetHeroPower);
    data.Take("sciencePower", SciencePower).Take("profession", Profession).Take("questpower", Questpower);
    data.Take("picVer", PicVer).Take("battleWin", BattleWin).Take("attackLose", AttackLose);
    data.Take("garrisonHeroPower", GarrisonHeroPower).Take("buildingPower", BuildingPower);
    data.Take("equipPower", EquipPower).Take("cityDes", CityDes).Take("name", Name);
    data.Take("playerPower", PlayerPower).Take("armyKill", ArmyKill).Take("npcId", NpcId);
    data.Take("monster", IsMonster).Take("add_s", PeakScoreChange);
    if (!data.ContainsKey("armyPower")) return;  // it comes in either width
    ArmyPower = SFSDataTypeHelper::GetDataByKey<int64_t>(data, "armyPower");
    if (ArmyPower == 0) ArmyPower = SFSDataTypeHelper::GetDataByKey<int32_t>(data, "armyPower");
}

void MailAllianceModel::ParseFrom(const SFSObject& data) {
    data.Take("allianceName", AllianceName).Take("allianceIcon", AllianceIcon);
}

void MailDetailModel::ParseFrom(const SFSObject& data) {
    data.Take("side", Side).Take("alliance", MailAlliance).Take("users", Users);
}

Ref<MailPlayerInfo> MailDetailModel::GetMailPlayerInfo(const std::string& uid) const {
    const auto found = std::ranges::find(Users, uid, [](const Ref<MailPlayerInfo>& user) { return user->Uid; });
    return found == Users.end() ? nullptr : *found;
}

// ---- the alliance's notices ----

void MailAllianceReportInfoModel::ParseFrom(const SFSObject& data) {
    data.Take("curMember", CurMember).Take("alliancename", AllianceName).Take("iconAlliance", IconAlliance);
    data.Take("maxMember", MaxMember).Take("allianceLang", AllianceLang).Take("allianceId", AllianceId);
    data.Take("dialog", Dialog).Take("kickerPic", KickerPic).Take("kickerPicVer", KickerPicVer).Take("deal", Deal);
    data.Take("kickerName", KickerName).Take("learderName", LearderName).Take("inviterName", InviterName);
    data.Take("inviterUid", InviterUid).Take("toUser", ToUser).Take("message", Message);
    data.Take("targetPoint", TargetPoint).Take("inviteeName", InviteeName).Take("inviteeUid", InviteeUid);
    if (data.ContainsKey("fightpower")) {  // it comes as an integer or a floating-point number
        FightPower = SFSDataTypeHelper::GetDataByKey<int64_t>(data, "fightpower");
        if (FightPower == 0) FightPower = Truncate64(SFSDataTypeHelper::GetDataByKey<double>(data, "fightpower"));
    }
    MailInfoModel::ParseFrom(data);
}

void MailAllianceReportInfoModel::RefreshContent(const SFSObject& data) {
    const bool isInvitation = Type == EnumMailType::MAIL_ALLIANCE_INVITE;
    // The portrait of players without a picture. Intended: invitations show the icon of ordinary mails instead.
    if (!isInvitation && (Pic.empty() || Pic == "0")) Pic = "g044";
    MailInfoModel::RefreshContent(data);
    if (isInvitation)
        CellDesc = Title = Format(Lang::GetString(103739), AsTyped(Alliance));  // "{0} invites you to join them"
    // "An invitation to move closer"
    if (Type == EnumMailType::MAIL_ALLIANCE_INVITE_TELEPORT) CellDesc = Lang::GetString(115295);
}

}  // namespace Mail
