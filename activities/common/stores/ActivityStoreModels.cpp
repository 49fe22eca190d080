/*
 * Fills a store's model from one reply, from the top down: the view model reads the coins, the end
 * time and the event's progress, then its rows are parsed, and each row parses its goods. The two
 * events with a table entry differ only in the keys for progress and need. Locks are worked out
 * last, as a row knows what it needs but only the view model knows the progress. Changed comes
 * after that, so that listeners find finished rows.
 */
#include "activities/common/stores/ActivityStoreModels.h"

#include "activities/framework/ActivityTypes.h"
#include "app/localization/Lang.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/text/Parse.h"

namespace {

// An event's keys for its progress, and for the progress that a row needs.
struct StoreKeys {
    EnumActivityEventType Type;
    const char *Progress, *Needed;
};
constexpr StoreKeys storeKeys[] = {{EnumActivityEventType::kEventTypeWorldBoss, "curBossLevel", "bossLevel"},
                                   {EnumActivityEventType::kEventServiceCenter, "cur_score", "score"}};

const StoreKeys* KeysOf(EnumActivityEventType type) {
    const auto found = std::ranges::find(storeKeys, type, &StoreKeys::Type);
    // Without an entry nothing is read for progress or need. Both then stay at 0 in new models,
    // and 0 >= 0 unlocks all goods.
    return found == std::end(storeKeys) ? nullptr : found;
}

}  // namespace

void ActivityStoreCommonItemModel::ParseFrom(const SFSObject& data, EnumActivityEventType type) {
    ActivityType = type;
    // "limit" is what he can still buy, so that HasBuyCount stays 0.
    data.Take("id", ConfigId).Take("coin", CurrentPrice).Take("limit", MaxBuyCount);
    ItemPresenterInfo = RewardItemFactory::CreateRewardItem(NumberOrZero(ConfigId), 1);
}

std::string ActivityStoreCommonItemModel::LockText() const { return Lang::GetString("event_store_locked"); }

void ActivityStoreCommonCellModel::ParseFrom(const SFSObject& data, EnumActivityEventType type) {
    ActivityType = type;
    ActivityStoreModelHelper::AssignStoreModelArray(data, "reward", type, Rewards);
    // Goods without a presenter must go, as the store's cells hand it on untested.
    std::erase_if(Rewards, [](const auto& goods) { return !goods->ItemPresenterInfo; });
    if (const StoreKeys* keys = KeysOf(type)) data.Take(keys->Needed, UnlockPoint);
}

void ActivityStoreBaseViewModel::ParseFrom(const SFSObject& data, EnumActivityEventType type) {
    ActivityType = type;
    data.Take("coCoin", CoCoin).Take("endTime", EndTime);
    if (const StoreKeys* keys = KeysOf(type)) data.Take(keys->Progress, HavsUnlockPoint);
    ActivityStoreModelHelper::AssignStoreModelArray(data, "storeInfo", type, StoreInfos);
    // The need itself is enough: at progress 5 a row that needs 5 is open, and one that needs 6 is
    // locked.
    for (const auto& row : StoreInfos)
        for (const auto& goods : row->Rewards) goods->IsUnlock = HavsUnlockPoint >= row->UnlockPoint;
    Changed.OnNext();
}
