#pragma once
// "Voucher Packs": packs that vouchers make cheaper, a step at a time.

#include "activities/framework/GameActivity.h"

namespace VouchersShop {

struct VoucherStep {
    std::string ProductId;
    int32_t NeedVouchers = 0;  // from this product to the one before it
};

class VouchersShopDataCom : public ActivityInfo {
public:
    int32_t VouchersItemId = 0;
    std::vector<VoucherStep> VouchersShopData;  // the cheapest first

    void ParseFrom(const SFSObject& data) override;
    // From a product to the next cheaper one; of what has none, the product is empty.
    VoucherStep StepBelow(const std::string& productId) const;
};

struct VouchersShopModel : ISFSModel {
    std::string Id;                         // in the catalogue
    int32_t Times = 0, UserTimes = 0;       // purchases: allowed (below 1: any number), made
    std::string UserDollar, UserProductId;  // as it is sold now
    std::string MinProductId;               // it can't become cheaper than that

    void ParseFrom(const SFSObject& data) override;
};

class VouchersShopActivity : public GameActivity<VouchersShopDataCom> {
public:
    using GameActivity::GameActivity;

    RefList<VouchersShopModel> Packs;
    Subject<> PacksChanged;

    void SendGetData();
    void SendUseItem(const Ref<VouchersShopModel>& pack);

    Ref<UIItem> ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) override;
    EnumPageAtEnd PageAtEnd() const override { return EnumPageAtEnd::Closes; }
    std::string GetTipStr() override;
    void HandlePurchase(GoldExchangeItem& pack, const SFSObject& data) override;

private:
    void OnPacks(const SFSObject& reply);

    bool mIsUsingItem = false;
};

}  // namespace VouchersShop
