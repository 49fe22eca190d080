#pragma once
// "Mystery Store": packs whose price changes in steps, each for so many purchases.

#include "activities/framework/GameActivity.h"

namespace MysteryStore {

enum class EnumMysteryStoreType : int32_t { DOWN = 0, UP = 1 };  // where the price goes after the step

struct MysteryStoreDiscountModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    EnumMysteryStoreType Type{};
    int32_t Discount = 0;   // the percentage that is paid
    int32_t LeftTimes = 0;  // purchases
};

struct MysteryStoreModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    size_t CurrentStep() const;  // the first that isn't used up; their number when all are

    std::string IapId, ProductId, Price;  // the pack, and the product that it is sold as now
    RefList<MysteryStoreDiscountModel> DiscountModels;
};

class ActivityMysteryStore : public GameActivity<SkinActivityInfoV2> {
public:
    using GameActivity::GameActivity;

    RefList<MysteryStoreModel> mViewModels;
    Subject<> ModelsChanged;

    void GetViewData();

    Ref<UIItem> ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) override;
    std::string GetTipStr() override;
    void HandlePurchase(GoldExchangeItem& pack, const SFSObject& data) override;
};

}  // namespace MysteryStore
