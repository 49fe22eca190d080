/*
 * Fills the models of the treasury and of the king's presents from the server's objects. The outer
 * models read lists of the inner ones, and the treasury tells its subscribers once its fields are
 * read.
 */
#include "worldmap/kingdom/throne/ThroneTreasury.h"

#include "app/specs/RewardType.h"

void ResNumModel::ParseFrom(const SFSObject& data) {
    Type = EnumWorldResourceType{data.EnsureGetInt("i")};
    data.Read("n", Num);
}

void ResRecordModel::ParseFrom(const SFSObject& data) {
    Type = EnumRecordTypeEnum{data.EnsureGetInt("type")};
    data.Read("t", Time).Read("m_abbr", MAbbr).Read("m_name", MName).Read("p_abbr", PAbbr).Read("p_name", PName);
    data.Read("s_name", SName).Read("s_id", SId).Read("r_r", ResNumModels);
}

int64_t ThroneResourceModel::GetResNum(EnumWorldResourceType type) const {
    // The first entry of the type counts. A type that isn't listed gives 0, just like one that is
    // used up.
    for (const Ref<ResNumModel>& resource : ResNumModels)
        if (resource->Type == type) return resource->Num;
    return 0;
}

void ThroneResourceModel::ParseFrom(const SFSObject& data) {
    data.Read("p_p", Pp).Read("r_p_n", Rpn).Read("r_p_m", Mpn).Read("u_m_w", Umw);
    data.Read("r_a", ResNumModels).Read("h_a", ResRecordModels);
    // Stays last, so that subscribers find the new amounts. The value is already true after the
    // first reply, hence the forced notification.
    ModelParsed.SetValueAndForceNotify(true);
}

// An item's value is an object, that of all else a number.
void KingGiftRewardModel::ParseFrom(const SFSObject& data) {
    data.Take("type", Type);
    if (EnumRewardType{Type} != EnumRewardType::R_GOODS)
        data.Take("value", Value);
    else if (data.GetData("value").Type() == SFSType::Object)
        data.GetSFSObject("value").Take("id", ID).Take("num", Value);
}

void KingGiftListModel::ParseFrom(const SFSObject& data) {
    data.Take("reward", Rewards).Take("rewardId", RewardId).Take("presentId", PresentId).Take("pDialogId", PDialogId);
    data.Take("total", Total).Take("usedCount", UsedCount);
}

void KingGiftHistoryListModel::ParseFrom(const SFSObject& data) {
    data.Take("toUserName", ToUserName).Take("abbr", Abbr).Take("toUserId", ToUserId);
    data.Take("pDialogId", PDialogId).Take("presentId", PresentId).Take("sendTime", SendTime);
}
