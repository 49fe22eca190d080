/*
 * Parses the parts that reports are built from, and the alliance's notices. A side holds its
 * alliance and its players, who can be looked up by uid. A notice is a mail itself: it reads its
 * own keys, then hands the data to MailInfoModel::ParseFrom, which ends by calling RefreshContent,
 * and the override here adds the picture and the texts.
 */
#include "social/mail/MailReportBlocks.h"

#include <algorithm>

#include "app/localization/Lang.h"
#include "app/specs/SmallSpecs.h"
#include "engine/math/Round.h"
#include "net/data/SFSDataHelper.h"
#include "ui/richtext/AsTyped.h"

namespace Mail {

// Some members are named differently from their keys: "add_s" fills PeakScoreChange, and
// "intelligentPower" fills BigBookPower.
void MailUserModel::ParseFrom(const SFSObject& data) {
    data.Take("uid", Uid).Take("name", Name).Take("alliance", Alliance).Take("pic", Pic).Take("picVer", PicVer);
    data.Take("npcId", NpcId).Take("pointId", PointId).Take("profession", Profession).Take("add_s", PeakScoreChange);
    data.Take("monster", IsMonster).Take("score", Score).Take("cityDes", CityDes).Take("playerPower", PlayerPower);
    data.Take("fortPower", FortPower).Take("heroPower", HeroPower).Take("airForcePower", AirForcePower);
    data.Take("intelligentPower", BigBookPower).Take("cabinetHeroPower", CabinetHeroPower);
    data.Take("sciencePower", SciencePower).Take("questpower", Questpower).Take("equipPower", EquipPower);
    data.Take("garrisonHeroPower", GarrisonHeroPower).Take("buildingPower", BuildingPower).Take("armyPower", ArmyPower);
    data.Take("attackWin", AttackWin).Take("attackLose", AttackLose).Take("defenseWin", DefenseWin);
    data.Take("battleWin", BattleWin).Take("battleLose", BattleLose).Take("detectNum", DetectNum);
    data.Take("armyKill", ArmyKill).Take("armyDead", ArmyDead).Take("armyCure", ArmyCure);
}

void MailAllianceModel::ParseFrom(const SFSObject& data) {
    data.Take("allianceName", AllianceName).Take("allianceIcon", AllianceIcon);
}

void MailDetailModel::ParseFrom(const SFSObject& data) {
    data.Take("side", Side).Take("alliance", MailAlliance).Take("users", Users);
}

Ref<MailPlayerInfo> MailDetailModel::GetMailPlayerInfo(const std::string& uid) const {
    // Null if no player of this side has the uid.
    const auto found = std::ranges::find(Users, uid, [](const Ref<MailPlayerInfo>& user) { return user->Uid; });
    return found == Users.end() ? nullptr : *found;
}

// ---- the alliance's notices ----

void MailAllianceReportInfoModel::ParseFrom(const SFSObject& data) {
    data.Take("curMember", CurMember).Take("alliancename", AllianceName).Take("iconAlliance", IconAlliance);
    data.Take("maxMember", MaxMember).Take("allianceLang", AllianceLang).Take("allianceId", AllianceId);
    data.Take("learderName", LearderName).Take("inviterName", InviterName).Take("message", Message);
    data.Take("dialog", Dialog).Take("deal", Deal).Take("inviterUid", InviterUid).Take("inviteeName", InviteeName);
    data.Take("inviteeUid", InviteeUid).Take("toUser", ToUser).Take("kickerName", KickerName);
    data.Take("kickerPic", KickerPic).Take("kickerPicVer", KickerPicVer).Take("targetPoint", TargetPoint);
    if (data.ContainsKey("fightpower")) {  // it comes as an integer or a floating-point number
        // The integer is tried first, since a double can lose digits above 2^53. A result of 0
        // leads to the second read, where 1234567.8 would become 1234567; a real 0 stays 0.
        FightPower = SFSDataTypeHelper::GetDataByKey<int64_t>(data, "fightpower");
        if (FightPower == 0) FightPower = Truncate64(SFSDataTypeHelper::GetDataByKey<double>(data, "fightpower"));
    }
    // Comes last because it ends in RefreshContent, by which time the keys above must have been
    // read.
    MailInfoModel::ParseFrom(data);
}

void MailAllianceReportInfoModel::RefreshContent(const SFSObject& data) {
    const bool isInvitation = Type == EnumMailType::MAIL_ALLIANCE_INVITE;
    // The base has already read Type and Pic when it calls this. A notice without a picture, or
    // with "0", gets the common head; an invitation keeps what came.
    if (!isInvitation && (Pic.empty() || Pic == "0")) Pic = PlayerHeadSpec::CommonHead;
    MailInfoModel::RefreshContent(data);
    // Has to follow the base call, which may set CellDesc to the title. Lists prefer CellDesc, so
    // the invitation to move below changes only that and keeps its title.
    if (isInvitation) CellDesc = Title = Lang::GetString(103739, AsTyped(Alliance));  // "{0} invites you to join them"
    // "An invitation to move closer"
    if (Type == EnumMailType::MAIL_ALLIANCE_INVITE_TELEPORT) CellDesc = Lang::GetString(115295);
}

}  // namespace Mail
