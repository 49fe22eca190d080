/*
 * Turns reward records into a list of items, stores the new totals and shows the result. The
 * overloads for single records and for items with counts build an array of records and pass it to
 * the first one, so sound, parsing and display happen in one place. The older keyed format goes to
 * its own parser and skips sound and display.
 */
#include "city/rewards/RewardController.h"

#include "app/KelSystemManager.h"
#include "app/audio/AudioSystem.h"
#include "app/localization/Lang.h"
#include "app/platform/PlatformHelper.h"
#include "city/rewards/RewardItemFactory.h"
#include "login/session/SessionSystem.h"
#include "net/data/SFSObject.h"
#include "ui/core/UIManager.h"

ItemPresenterInfoList RewardController::HandleMyRewardSFSAry(const SFSArray& records, EnumRewardAlertType alertType,
                                                             bool isMyGotReward) {
    if (!records) return {};
    // Plays for any list, even with the alert type None; only a missing list stays silent.
    Systems().Audio()->PlayUIAudio("get_reward");
    // All callers have isMyGotReward set: what is only shown comes from RewardItemFactory.
    ItemPresenterInfoList rewards = RewardItemFactory::Parse2RewardList(records, isMyGotReward);
    HandleMyRewardAlert(rewards, alertType);
    return rewards;
}

ItemPresenterInfoList RewardController::HandleMyRewardSFSAry(const SFSObject& record, EnumRewardAlertType alertType) {
    SFSArray records;
    records.AddSFSObject(record);
    return HandleMyRewardSFSAry(records, alertType);
}

// Rebuilds the records as the server would send them, so that the same parser can store them.
ItemPresenterInfoList RewardController::HandleMyRewardSFSAry(const ItemPresenterInfoList& items,
                                                             const std::vector<int32_t>& nums,
                                                             EnumRewardAlertType alertType) {
    SFSArray records;
    // Stops at the shorter list: three items with two counts give two records, and the third item
    // is left out.
    for (size_t i = 0; i < std::min(items.size(), nums.size()); ++i) {
        SFSObject value, record;
        value.PutUtfString("id", std::to_string(items[i]->Id));
        value.PutInt("count", nums[i]);
        record.PutInt("type", static_cast<int32_t>(items[i]->RewardType));
        record.PutSFSObject("value", value);
        records.AddSFSObject(record);
    }
    return HandleMyRewardSFSAry(records, alertType);
}

ItemPresenterInfoList RewardController::HandleMyRewardSFSAry(const Ref<ItemPresenterInfo>& item, int32_t num,
                                                             EnumRewardAlertType alertType) {
    // The braces make a list with `num` as its one element; parentheses would make a list of `num`
    // zeros.
    return HandleMyRewardSFSAry(ItemPresenterInfoList{item}, std::vector{num}, alertType);
}

ItemPresenterInfoList RewardController::HandleMyRewardsWithSFSObj(const SFSObject& keyed, bool isSum) {
    constexpr const char* clientTooOld = "E100049";
    // Any other error code, or none, still leads to parsing.
    if (keyed.EnsureGetUtfString("errorCode") != clientTooOld) return RewardDataParser::Parse2ListItem(keyed, isSum);
    // Nothing is stored in this case, and the caller gets an empty list. The store opens only when
    // the player confirms.
    UIManager::CreateConfirmAlert(Lang::GetString(clientTooOld), [] {
        PlatformHelper::OpenAppInMarket(Systems().Session()->LoginSessioner().DownloadUrl);
    });
    return {};
}

// Only shows; the amounts must have been stored before. None matches neither line and shows
// nothing.
void RewardController::HandleMyRewardAlert(const ItemPresenterInfoList& rewards, EnumRewardAlertType alertType) {
    if (alertType == EnumRewardAlertType::ShowRewardList) UIManager::CreateGetRewardListAlert(rewards);
    if (alertType == EnumRewardAlertType::FlyAnimation) FlyRewardAry(rewards);
}

void RewardController::FlyRewardAry(const ItemPresenterInfoList& rewards) {
    UIManager::CreateFlyRewardItemAlert(rewards);
}
