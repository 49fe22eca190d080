#pragma once
// "Mystery Store": packs whose price changes after a number of purchases.

#include "activities/framework/GameActivity.h"

namespace MysteryStore {

enum class EnumMysteryStoreType : int32_t { DOWN = 0, UP = 1 };  // where the price goes after the step

struct MysteryStoreDiscountModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    EnumMysteryStoreType Type{};
    int32_t Discount = 0;   // per cent of the full price to pay
    int32_t LeftTimes = 0;  // purchases left at this price
};

struct MysteryStoreModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    size_t CurrentStep() const;  // the first step with purchases left; the number of steps if there is none

    std::string IapId, ProductId;  // the pack, and the product that sets its price now
    std::string Price;             // in dollars
    RefList<MysteryStoreDiscountModel> DiscountModels;
};

class ActivityMysteryStore : public GameActivity<SkinActivityInfoV2> {
public:
    using GameActivity::GameActivity;

    RefList<MysteryStoreModel> mViewModels;
    Subject<> ModelsChanged;

    void GetViewData();  // requests mViewModels

    std::string GetTipStr() override;
    void HandlePurchase(GoldExchangeItem& pack, const SFSObject& data) override;
};

}  // namespace MysteryStore
