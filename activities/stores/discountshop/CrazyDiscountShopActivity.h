#pragma once
// "Crazy Discounts": purchases earn points, which make its packs cheaper, a step at a time.

#include "activities/framework/GameActivity.h"

namespace DiscountShop {

struct CrazyDiscountShopItemModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    int32_t Left() const { return TotalLimitTimes - CurLimitTimes; }

    std::string Id;
    std::string ExchangeItemId;                      // the pack's
    int32_t NeedPoint = 0;                           // points for the next step
    std::string TargetProductId;                     // sets its price after that step; empty: no step left
    std::string CurProductId;                        // sets its price now; empty: its own
    int32_t TotalLimitTimes = 0, CurLimitTimes = 0;  // purchases: allowed, made
};

struct CrazyDiscountShopModel {
    void ParseFrom(const SFSObject& data);

    bool IsKnown = false;  // the server has sent it
    int32_t CurTotalPoint = 0;
    int64_t GetPointEndTime = 0;                                    // world seconds: until then purchases earn points
    std::vector<std::pair<std::string, int32_t>> ProductAddPoints;  // points for a purchase of each product
    RefList<CrazyDiscountShopItemModel> CrazyDiscountShopItemModels;
};

class CrazyDiscountShopActivity : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;

    CrazyDiscountShopModel Model;
    Subject<> ModelChanged;

    int64_t SecondsForPoints() const;      // 0 or less: purchases no longer earn points
    void GetCrazyDiscountShopPanelData();  // requests Model
    void SendCrazyDiscountShopDiscountCmd(const CrazyDiscountShopItemModel& item);  // makes it cheaper by a step

    EnumPageAtEnd PageAtEnd() const override { return EnumPageAtEnd::ClosesAll; }
    std::string GetTipStr() override;
    void AdjustOpenCountdown(std::string& format, int64_t& seconds) override;
    void HandlePurchase(GoldExchangeItem& pack, const SFSObject& data) override;

private:
    void OnShop(const SFSObject& reply);
};

}  // namespace DiscountShop
