#pragma once
// "Vouchers": sells vouchers. In each period, buying enough of them brings a bonus.

#include "activities/framework/GameActivity.h"
#include "engine/core/OrderedMap.h"

struct RewardModel;

namespace PreRecharge {

struct PreRechargeNewProductModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    int32_t Extra() const { return Bonus + (Limit != 0 ? AddPoint : 0); }

    int32_t ExchangeId = 0;         // of the pack
    int32_t Points = 0, Bonus = 0;  // the bonus is part of the points
    int32_t AddPoint = 0;           // comes on top of the first purchases
    int32_t Limit = -1;             // purchases that still bring AddPoint; below 0: all. More are sold without it
    std::string ProductId;
    double Dollar = 0;
};

struct PreRechargeNewPurchasePeriodsModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    bool IsRunning(int64_t now) const { return St < now && now < Et; }
    RefList<RewardModel> Stages() const;  // vouchers first

    int64_t St = 0, Et = 0;                 // seconds
    int32_t Np = 0;                         // bought so far
    std::vector<std::string> Mp, Bp;        // each threshold, and its bonus in vouchers
    std::vector<ItemPresenterInfoList> Bi;  // the bonus of each threshold in items
};

class PreRechargeNewDataCom : public ActivityInfo {
public:
    void ParseFrom(const SFSObject& data) override;
    void ParsePurchase(const SFSObject& data);  // reads only these keys, as a purchase may have others', such as "bulb"
    Ref<PreRechargeNewPurchasePeriodsModel> Period() const;  // the current one

    RefList<PreRechargeNewPurchasePeriodsModel> PurchasePeriods;
    RefList<PreRechargeNewProductModel> Products;  // the smallest first
    // Nobody reads these.
    OrderedMap<std::string, int32_t> ProductRate;
    int32_t OpenChest = 0, RtsSweep = 0, RtsChallenge = 0;
};

class PreRechargeNewActivity : public GameActivity<PreRechargeNewDataCom> {
public:
    using GameActivity::GameActivity;

    Subject<> SubjectRefresh;

    void SendGetData();

    EnumPageAtEnd PageAtEnd() const override { return EnumPageAtEnd::ClosesAll; }
    bool CanShow() override;
    void HandlePurchase(GoldExchangeItem& pack, const SFSObject& data) override;
};

// For prices in vouchers. If he has too few, he is told so, and led to this event.
bool HasVouchersOrOffersSome(int32_t vouchers);

}  // namespace PreRecharge
