#pragma once
// A gift around the training of troops, for some days: items for nothing, packs, and effects that begin when the player
// activates them and last until the gift ends or their uses are spent.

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
    bool ItemRewardStatus = false;  // it waits to be taken
    bool BuffRewardStatus = false;  // it waits to be taken; until then the effects do nothing
    ItemPresenterInfoList ListItemRewards;
    OrderedMap<GameEffect, TrainGiftEffectInfo> DictTrainGiftEffects;
    OrderedMap<std::string, Ref<GoldExchangeItem>> DictExchangeGift;
    Subject<> UpdateTrainGiftObserver;

    void Parse(const SFSObject& data);
    void OnReceivePushTrainGift(const SFSObject& data);
    bool CanShowTrainGift() const;
    // The pack of this gift, or of one before it whose payment came late.
    Ref<GoldExchangeItem> GetGoldExchangeItem(const std::string& id) const;

    // ---- its effects ----
    std::string Name() const override { return "TrainGift"; }
    EffectValue GetEffectValue(GameEffect effect, const AbsBuffParam* param) override;
    int32_t GetTrainGiftEffectLeftTime(GameEffect effect) const;  // uses
    void ReduceTrainGiftLeftTimes(GameEffect effect);
    std::string GetTrainGiftEffectDesc(GameEffect effect, bool showLeftTimes, bool wrap) const;

    // ---- what the player does ----
    void SendTrainGiftGetItemRewardCommand();
    void SendTrainGiftGetBuffRewardCommand();
    void JumpToUseBuff();

private:
    void OnLoaded() override;
    void OnUnloaded() override;
    TrainGiftEffectInfo* ActiveEffect(GameEffect effect) const;
    void ReadPacks(const SFSArray& packs);

    OrderedMap<std::string, Ref<GoldExchangeItem>> DictOldExchangeGift;
};
