#pragma once
// "Christmas Calendar": players who have bought its privilege claim a reward each day. Rewards of missed days cost
// vouchers.

#include "activities/framework/GameActivity.h"

namespace ChristmasInvestment {

struct ActivityChristmasInvestmentItemData : ISFSModel {
    enum DayStatus : int32_t { Collected = 1, Today = 2, Missed = 3, Later = 4 };

    void ParseFrom(const SFSObject& data) override;

    std::string ConfigId;
    std::string Date;
    int32_t Status = 0;  // a DayStatus; nothing is shown for other values
    ItemPresenterInfoList Rewards;
};

struct ActivityChristmasInvestmentPanelData : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    int32_t OutdateCount() const;  // missed days
    int32_t PriceOfAll() const { return OutdateCount() * OutdatedPrice; }

    std::string VipIap;           // the pack that sells the privilege
    bool IsVip = false;           // he has bought it
    int32_t OutdatedPrice = 0;    // of a missed day, in vouchers
    int64_t NextRefreshTime = 0;  // milliseconds; a late reply can't set it back
    int64_t StartTimeInSeconds = 0;
    RefList<ActivityChristmasInvestmentItemData> Items;
};

class ActivityChristmasInvestment : public GameActivity<SkinActivityInfoV2> {
public:
    using GameActivity::GameActivity;

    const Ref<ActivityChristmasInvestmentPanelData> PanelData = Make<ActivityChristmasInvestmentPanelData>();
    bool HasPanelData = false;
    Subject<> PanelChanged;

    void CmdGetPanelData();
    void CmdGetTodayReward(const std::string& configId);      // claims it
    void CmdGetMendReward(const std::string& configId = "");  // without an id: the rewards of all missed days
    // Whether he has enough vouchers; if not, a notice says so.
    static bool CheckVouchers(int32_t vouchers);

    std::string GetTipStr() override;
    void OnParseActivityInfoData(const SFSObject& data) override;
    void HandlePurchase(GoldExchangeItem& pack, const SFSObject& data) override;

private:
    void OnData(const SFSObject& reply);
};

}  // namespace ChristmasInvestment
