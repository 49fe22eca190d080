#pragma once
// "Voucher Packs": vouchers make packs cheaper, a step at a time.

#include "activities/framework/GameActivity.h"

namespace VouchersShop {

struct VoucherStep {
    std::string ProductId;
    int32_t NeedVouchers = 0;  // in VouchersShopData: needed to get from this price to the one before it
};

class VouchersShopDataCom : public ActivityInfo {
public:
    int32_t VouchersItemId = 0;
    std::vector<VoucherStep> VouchersShopData;  // the cheapest first

    void ParseFrom(const SFSObject& data) override;
    // The next cheaper product, with the vouchers that lead from `productId` to it; empty if there is none.
    VoucherStep StepBelow(const std::string& productId) const;
};

struct VouchersShopModel : ISFSModel {
    std::string Id;                         // in the catalogue
    int32_t Times = 0, UserTimes = 0;       // purchases: allowed (below 1: any number), made
    std::string UserDollar, UserProductId;  // its current price
    std::string MinProductId;               // its lowest price

    void ParseFrom(const SFSObject& data) override;
};

class VouchersShopActivity : public GameActivity<VouchersShopDataCom> {
public:
    using GameActivity::GameActivity;

    RefList<VouchersShopModel> Packs;
    Subject<> PacksChanged;

    void SendGetData();
    void SendUseItem(const Ref<VouchersShopModel>& pack);  // makes the pack cheaper by a step

    EnumPageAtEnd PageAtEnd() const override { return EnumPageAtEnd::Closes; }
    std::string GetTipStr() override;
    void HandlePurchase(GoldExchangeItem& pack, const SFSObject& data) override;

private:
    void OnPacks(const SFSObject& reply);
};

}  // namespace VouchersShop
