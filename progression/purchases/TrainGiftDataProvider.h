#pragma once
// An offer for training troops, which lasts some days: free items, packs, and effects. The player activates the
// effects; they last until the offer ends or their uses are spent.

#include "app/KelBaseSystem.h"
#include "effects/EffectProviders.h"
#include "engine/core/OrderedMap.h"
#include "engine/reactive/Subject.h"
#include "progression/purchases/GoldExchangeItem.h"

class IAPSystem;

struct TrainGiftEffectInfo {
    GameEffect EffectID{};
    int32_t EffectValue = 0;
    int32_t EffectLeftTimes = 0;  // uses; -1: any number

    void ParseFrom(const SFSObject& data);
};

class TrainGiftDataProvider : public KelSystemController<IAPSystem>, public ISystemEffectProviderInterface {
public:
    using KelSystemController::KelSystemController;

    int64_t GiftEndTime = 0;        // world seconds
    bool ItemRewardStatus = false;  // the items wait to be taken
    bool BuffRewardStatus = false;  // the effects wait to be taken, and do nothing until then
    ItemPresenterInfoList ListItemRewards;
    OrderedMap<GameEffect, TrainGiftEffectInfo> DictTrainGiftEffects;
    OrderedMap<std::string, Ref<GoldExchangeItem>> DictExchangeGift;  // its packs
    Subject<> UpdateTrainGiftObserver;

    void Parse(const SFSObject& data);
    void OnReceivePushTrainGift(const SFSObject& data);
    bool CanShowTrainGift() const;
    // Also finds packs of earlier gifts, as a payment may arrive late.
    Ref<GoldExchangeItem> GetGoldExchangeItem(const std::string& id) const;

    // ---- its effects ----
    std::string Name() const override { return "TrainGift"; }
    EffectValue GetEffectValue(GameEffect effect, const AbsBuffParam* param) override;
    int32_t GetTrainGiftEffectLeftTime(GameEffect effect) const;  // uses
    // Nothing calls it: the uses stay as the server told them last. Our gifts have no limited effects.
    void ReduceTrainGiftLeftTimes(GameEffect effect);
    std::string GetTrainGiftEffectDesc(GameEffect effect, bool showLeftTimes, bool wrap) const;

    // ---- actions ----
    void SendTrainGiftGetItemRewardCommand();
    void SendTrainGiftGetBuffRewardCommand();
    void JumpToUseBuff();  // to where the first of the effects is of use

private:
    void OnLoaded() override;
    void OnUnloaded() override;
    const TrainGiftEffectInfo* ActiveEffect(GameEffect effect) const;
    void ReadPacks(const SFSArray& packs);

    OrderedMap<std::string, Ref<GoldExchangeItem>> mEarlierPacks;
};
