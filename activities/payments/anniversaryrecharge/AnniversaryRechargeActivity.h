#pragma once
// "Blessed Packs": a few packs with a blessing for a limited number of purchases: larger contents or a lower price. He
// can draw other packs.

#include "activities/framework/GameActivity.h"

namespace AnniversaryRecharge {

struct ActivityAnniversaryRechargeExchangeItemData : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    bool HasBonusLeft() const { return BuyCount < Limit; }
    // His next purchase of it is blessed: it holds more, or costs less.
    bool HasCheapEffect() const { return HasBonusLeft() && (RewardMultiple > 0 || !RewardOffMoney.empty()); }

    std::string ExchangeID;                 // of the pack
    int32_t BuyCount = 0, Limit = 0;        // purchases, and how many of them are blessed
    int32_t RewardMultiple = 0;             // multiplier of its contents; 0: none
    std::string RewardOff, RewardOffMoney;  // percent, and the lower price
    std::string ProductId;                  // the store's product for a blessed purchase
    int32_t Type = 0;                       // nobody reads it, nor OldType
    std::string OldType;
    bool IsSpecial = false;  // its bonus is large, and its row says so
    ItemPresenterInfoList RewardInfoList;
};

struct ActivityAnniversaryRechargeModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    bool HasReward() const;  // for the red dot: he can draw, or buy something blessed

    int32_t LeftRefreshCount = 0;
    int64_t RefreshTimeStamp = 0;  // world seconds, rounded down: when other packs come
    RefList<ActivityAnniversaryRechargeExchangeItemData> ExchangeItemList;
};

class AnniversaryRechargeActivity : public GameActivity<DefaultSkinActivityInfo> {
public:
    using GameActivity::GameActivity;

    Ref<ActivityAnniversaryRechargeModel> Model;  // null until the first reply
    Subject<> ModelChanged;

    void SendActivityAnniversaryRechargeGetInfoCommand();      // requests Model
    void SendActivityAnniversaryRechargeRefreshInfoCommand();  // draws other packs

    void RefreshPage() override { SendActivityAnniversaryRechargeGetInfoCommand(); }
    EnumPageAtEnd PageAtEnd() const override { return EnumPageAtEnd::ClosesAll; }
    std::string GetTipStr() override;
    void OnAddPushCommandHandler() override;
    void HandlePurchase(GoldExchangeItem& pack, const SFSObject& data) override;
};

}  // namespace AnniversaryRecharge
