/*
 * Builds the cards for rewards that are an amount, and writes a new total into the model that
 * keeps it. A constructor takes the gain to show, while HandleGetReward takes the total after that
 * gain and overwrites the stored value, so a card that is only shown is built without the second
 * step. Resources go to the resource model, points to the player and alliance amounts to his
 * alliance. A type that no branch names leaves these models as they are.
 */
#include "city/rewards/RewardInfo.h"

#include "alliance/core/AllianceSystem.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "app/specs/RewardSpec.h"
#include "city/resources/ResourceModel.h"
#include "engine/reactive/MessageBroker.h"
#include "player/models/PlayerModel.h"
#include "ui/effects/NeutralPicture.h"

namespace {

// For rewards without a name of their own, which only live servers send.
std::string NameOfKind(EnumRewardType type) {
    switch (type) {
        case EnumRewardType::R_Copper: return Lang::GetString("reward_copper");
        case EnumRewardType::R_CRYSTAL: return Lang::GetString("reward_crystals");
        case EnumRewardType::R_TowerDefenceChip: return Lang::GetString("td_chip_title");  // "Chip"
        case EnumRewardType::R_Glory: return Lang::GetString("gongxun");                   // "Glory"
        case EnumRewardType::R_Airplane: return Lang::GetString(164977);                   // "Plane"
        default: return Lang::GetString("reward_other");                                   // "Reward"
    }
}

}  // namespace

RewardInfo::RewardInfo(EnumItemPresenterCategory category, EnumRewardType type, int64_t count, int32_t rewardId) {
    Category = category;
    RewardType = type;
    Count.SetValue(count);
    const std::string name = RewardSpec::GetNameByType(type, rewardId);
    const std::string picture = RewardSpec::GetPicByType(type, rewardId);
    // The tables win; the fallbacks apply to name and picture separately, so a reward with only a
    // picture in the tables keeps it and gets the name of its kind.
    SetName(name.empty() ? NameOfKind(type) : name);
    SetIcon(picture.empty() ? NeutralPicture::Name : picture);
}

RewardResInfo::RewardResInfo(EnumRewardType type, int64_t count)
    : RewardInfo(EnumItemPresenterCategory::RewardResCard, type, count, -1),
      WorldResourceType(RewardSpec::GetWorldResTypeByRewardType(type)) {}

void RewardResInfo::HandleGetReward(int64_t total) {
    // A type without a matching world resource has no stock to write to, so its total is dropped
    // here.
    if (WorldResourceType != EnumWorldResourceType::NotResource) Resources().TakeTotal(WorldResourceType, total);
}

RewardPointInfo::RewardPointInfo(EnumRewardType type, int64_t count, int32_t rewardId)
    : RewardInfo(EnumItemPresenterCategory::RewardPointCard, type, count, rewardId) {
    SetDesc(RewardSpec::GetDescByType(type));
}

// Totals of other points come by themselves: those of vouchers, for example, with "push.user.play.points".
void RewardPointInfo::HandleGetReward(int64_t total) {
    CurrentPlayerModel& player = Me();
    if (RewardType == EnumRewardType::R_WIN_POINT) player.WinPoint = total;
    if (RewardType == EnumRewardType::R_POWER) player.PowerModel.QuestPower.SetValue(total);
    if (RewardType == EnumRewardType::R_EXP) player.Exp.SetValue(total);
}

void RewardAllianceResInfo::HandleGetReward(int64_t total) {
    Ptr<AllianceSystem> alliances = Systems().Alliance();
    // Returns before the message at the end, so nothing is announced when no total was stored.
    if (total == None || !alliances) return;
    AllianceModel& alliance = *alliances->AllianceMgr.MyAlliance;
    if (RewardType == EnumRewardType::R_HONOR) alliance.AllianceHonorPoint = static_cast<int32_t>(total);
    if (RewardType == EnumRewardType::R_ALLIANCE_POINT) alliance.Alliancepoint.SetValue(static_cast<int32_t>(total));
    if (RewardType == EnumRewardType::R_AllianceSuppily) alliance.Suppily = total;
    if (RewardType == EnumRewardType::R_AllianceScienceParts) alliance.ScienceParts = total;
    if (RewardType == EnumRewardType::R_HONOR) alliances->ShopCtrl.NotifyAllianceShopBuy();  // it shows his honour
    // Comes after the fields are set, so that listeners who read the alliance find the new total.
    // It is sent for types that no branch above stores, too.
    MessageBroker::Publish(MsgAllianceUpdate());
}
