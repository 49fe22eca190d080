#pragma once
// The goods of many festivals' stores, as the server sends them: with a coin of their own, and perhaps locked until he
// has a certain hero, plane or the like.

#include "activities/common/stores/StoreGoods.h"
#include "net/data/SFSObject.h"

// A thing, and the number of it that unlocks the goods.
struct LockData : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    bool IsMet() const { return HasCount >= NeedCount; }

    std::string SpecId;
    int32_t NeedCount = 0, HasCount = 0;
};

struct ActivityChristmasStoreCellModel : StoreGoods, ISFSModel {
    ActivityChristmasStoreCellModel(int32_t storeType, int32_t coinId, const SFSObject& data);
    void ParseFrom(const SFSObject& data) override;
    // Replaces the list with the goods under the key.
    static void AddStoreCell(const SFSObject& data, std::string_view key, int32_t storeType, int32_t coinId,
                             RefList<ActivityChristmasStoreCellModel>& cells);

    int32_t StoreType;  // which of the event's stores sells it
    int32_t CoinId;
    bool DailyLimit = false;  // it counts the purchases of today
    std::string UnlockType;   // what kind of thing unlocks it: "1" heroes, "2" planes ...
    RefList<LockData> LockDatas;

    std::string GetLockSpecId() const;  // the first thing that he lacks
    std::string GetUnlockStr() const;   // the names of all
    void OnJumpUnlock() const;          // to where he gets them
    // Of the text below the price: why he can't buy it, or how many he still can. A festival may have its own version.
    std::string InfoKey() const;
    std::string LimitText() const override;
    std::string LockText() const override { return LimitText(); }
    void OnPressLocked() const override;
};
