#pragma once
// The store of an event that sells for a coin of its own: rows of goods, each unlocked by the event's progress.

#include "activities/common/stores/ActivityStoreModelHelper.h"
#include "activities/common/stores/StoreGoods.h"
#include "engine/reactive/ReactiveProperty.h"

struct ActivityStoreCommonItemModel : StoreGoods, IActivityStoreModel {
    void ParseFrom(const SFSObject& data, EnumActivityEventType type) override;
    std::string LockText() const override;
};

struct ActivityStoreCommonCellModel : IActivityStoreModel {
    void ParseFrom(const SFSObject& data, EnumActivityEventType type) override;

    RefList<ActivityStoreCommonItemModel> Rewards;
    int32_t UnlockPoint = 0;
};

struct ActivityStoreBaseViewModel : IActivityStoreModel {
    void ParseFrom(const SFSObject& data, EnumActivityEventType type) override;

    ReactiveProperty<int64_t> CoCoin;
    double EndTime = 0;           // world milliseconds; read by nobody
    int64_t HavsUnlockPoint = 0;  // the event's progress: the boss's level, or a score
    RefList<ActivityStoreCommonCellModel> StoreInfos;
    Subject<> Changed;  // at each reply
};
