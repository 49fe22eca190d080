#include "social/mail/MailRewardModel.h"

namespace Mail {

void MailRewardModel::ParseFrom(const SFSObject& data) {
    data.Take("t", Type).Take("v", Value).Take("id", ItemId);  // the id of goods comes as a text
}

void MailRewardModel::SetIsAtk(bool isAtk) {
    if (Type != EnumRewardType::R_SandCoin) return;
    SetValueAbs();
    if (!isAtk) Value = -Value;
}

void MailUserInfo::ParseFrom(const SFSObject& data) {
    // Live servers may send "lv" for the level, ours sends "level".
    data.Take("pointId", PointId).Take("level", Level).Take("lv", Level).Take("count", Count).Take("noDef", NoDef);
    data.Take("abbr", Abbr).Take("allianceName", AllianceName).Take("name", Name).Take("pic", Pic);
    data.Take("picVer", PicVer).Take("uid", Uid).Take("profession", Profession);
}

}  // namespace Mail
