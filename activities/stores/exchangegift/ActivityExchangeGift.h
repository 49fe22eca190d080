#pragma once
// "Top-Up Gifts": packs bring points until the reward time; the points open boxes until the event ends.

#include "activities/framework/GameActivity.h"

namespace ExchangeGift {

enum class EnumActivityExchangeGiftLevel : int32_t { Low = 1, Meddle = 2, High = 3 };

class ActivityExchangeGiftInfo : public ActivityInfo {
public:
    int64_t RewardTime = 0;  // world seconds

    void ParseFrom(const SFSObject& data) override;
};

struct ActivityExchangeGiftModel : ISFSModel {
    int32_t Id = 0;
    EnumActivityExchangeGiftLevel Level = EnumActivityExchangeGiftLevel::Low;
    int64_t NeedPoint = 0;
    std::string Price;   // the product that has the same price
    int32_t Limit = -1;  // below 0: no limit
    int32_t CurNum = 0;
    ItemPresenterInfoList RwdList;

    void ParseFrom(const SFSObject& data) override;
    bool IsSoldOut() const { return Limit >= 0 && CurNum >= Limit; }
    bool CanBuy(int64_t curPoint) const { return !IsSoldOut() && curPoint >= NeedPoint; }
};

struct ActivityExchangeGiftPurchasePoints : ISFSModel {
    std::string ProductId;
    int32_t Points = 0;

    void ParseFrom(const SFSObject& data) override { data.Take("product_id", ProductId).Take("points", Points); }
};

class ActivityExchangeGift : public GameActivity<ActivityExchangeGiftInfo> {
public:
    using GameActivity::GameActivity;

    int64_t CurPoint = 0;
    RefList<ActivityExchangeGiftModel> ExchangeList;        // the highest level first
    RefList<ActivityExchangeGiftPurchasePoints> GradeList;  // what a purchase at each price brings
    Subject<> ModelChanged;

    bool IsRewardTime() const;
    void GetViewInfo();       // requests the above
    void GetRwd(int32_t id);  // opens a box

    void RefreshPage() override { GetViewInfo(); }
    std::string GetTipStr() override;
    void AdjustOpenCountdown(std::string& format, int64_t& seconds) override;
    bool HearsBulbPush() const override { return false; }  // it has a push of its own
    void OnAddPushCommandHandler() override;
    void OnExitState(EnumActivityState state) override;

private:
    void OnData(const SFSObject& reply);
};

}  // namespace ExchangeGift
