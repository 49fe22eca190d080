/*
 * Fills the chests from the server's messages and keeps their countdowns. The full form carries
 * the rewards, the helper and the time of the reward, and ticks once while it is read, so that the
 * seconds left are right at once. The short form of others' chests has little more than the owner
 * and the id. Both look up the row by Bid, which is null for an unknown id.
 */
#include "alliance/cooperation/TreasureChestModels.h"

#include "alliance/core/AllianceCommon.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/core/Log.h"
#include "foundation/utils/extensions/ColorExtension.h"

namespace {

Ptr<const Alliance_Treasure_BoxConfigLine> RowOfChest(int32_t id) {
    const auto row = Alliance_Treasure_BoxConfig::GetDataById(id);
    if (!row) Log::Error("The alliance's chest {0} has no row", id);
    return row;
}

}  // namespace

void TreasureChestModel::ParseFrom(const SFSObject& data) {
    data.Take("rid", Uuid).Take("bid", Bid).Take("cd", CdEndTimestamp);
    data.Take("helperUid", HelpedPlayerUid).Take("helperName", HelpedPlayerName);
    data.TakeSeconds("dt", CanGetRewardTimestamp);
    OnTick();
    if (const SFSValue rewards = data.GetData("rd"))
        RewardList = RewardItemFactory::CreateRewardItems(rewards.Elements());
    ConfigLine = RowOfChest(Bid);
}

void TreasureChestModel::OnTick() {
    const int32_t now = TimeHelper::GetWorldTimestampInSec();
    // Never below 0, because CanReward() compares with exactly 0.
    CanGetRewardLeftSeconds.SetValue(std::max(CanGetRewardTimestamp - now, 0));
    // At 150 seconds the request still counts as fresh; from 151 on the player may ask again.
    if (!IsRequestedHelp.Value() || now - LastRequestedHelpTime <= REQUEST_HELP_CD_SECONDS) return;
    LastRequestedHelpTime = 0;
    IsRequestedHelp.SetValue(false);
}

// The target keeps its BoxType, its helper and its reward time.
void TreasureChestModel::CopyFrom(const TreasureChestModel& chest) {
    CdEndTimestamp = chest.CdEndTimestamp;
    RewardList = chest.RewardList;
    Uuid = chest.Uuid;
    Bid = chest.Bid;
    ConfigLine = chest.ConfigLine;
}

void OtherTreasureChestModel::ParseFrom(const SFSObject& data) {
    TreasureChestModel::ParseFrom(data);
    ParseHelpResponse(data);
}

void OtherTreasureChestModel::ParseHelpResponse(const SFSObject& data) {
    data.Take("uid", OwnerUid).Take("name", OwnerName).Take("pic", OwnerPic).Take("picVer", OwnerPicVer);
}

// The keys differ from the full form: "uuid" and "id" instead of "rid" and "bid".
void OtherTreasureChestModel::ParseFromV2(const SFSObject& data) {
    ParseHelpResponse(data);
    data.Take("uuid", Uuid).Take("id", Bid);
    data.TakeSeconds("time", RequestTime);
    ConfigLine = RowOfChest(Bid);
}

std::string OtherTreasureChestModel::Message() const {
    if (!ConfigLine) return "";
    const std::string color = ColorExtension::colorToHex(ConfigLine->ColorObj());
    // "I need help with my {0}!"
    return Lang::GetString(164083, Format("<color=#{0}>{1}</color>", color, Lang::GetString(ConfigLine->Name)));
}

void OtherTreasureChestModel::OnClick() {
    Alliances::System().ShowAllianceTreasureList(E_TreasureBoxType::enHelpBoxList);
}
