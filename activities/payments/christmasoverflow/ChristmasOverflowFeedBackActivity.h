#pragma once
// "Christmas Overflow": players who recharge enough get packs of the shop for free, and open boxes for the number of
// days on which they did so.

#include "activities/framework/GameActivity.h"

namespace ChristmasOverflow {

class ChristmasOverflowFeedBackDataCom : public SkinActivityInfoV2 {
public:
    std::vector<std::string> CanExchangeProductList;  // products whose packs he may take now
    // World seconds: the stage's end, or -1. All events inherit a field of this name, read from "refresh_time"; this
    // event's comes as "r_et", and is the one that Info.RefreshTime means here.
    int64_t RefreshTime = -1;

    void ParseFrom(const SFSObject& data) override;
    void ParseExchanges(const SFSObject& data);
};

struct ChristmasOverflowFeedBackItemModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    float TargetProgress = 0;                 // what he must recharge for it
    int32_t RemainTimes = 0, TotalTimes = 0;  // packs
    std::string ProductId;                    // their price: he may take any pack that is sold as this product
};

struct ChristmasOverflowFeedBackExtraModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    bool CanReceive(int32_t days) const { return !HadReward && TargetDay <= days; }

    std::string Id;
    int32_t TargetDay = 0;
    bool HadReward = false;
    ItemPresenterInfoList RewardInfoList;
};

struct ChristmasOverflowFeedBackModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    bool ExtraRewardBulb() const;
    int32_t TotalRechargeDay() const;  // the days needed for the last box

    bool IsGold = false;              // recharges are counted in gold, otherwise in dollars
    float CurRechargeProgress = 0;    // what he has recharged in all
    int32_t CurRechargeTotalDay = 0;  // days with enough recharges
    int32_t EveryDayNeedRecharge = 0, CurDayRechargeCount = 0;
    RefList<ChristmasOverflowFeedBackItemModel> FeedBackList;  // used-up ones last
    RefList<ChristmasOverflowFeedBackExtraModel> ExtraRewardList;
};

class ChristmasOverflowFeedBackActivity : public GameActivity<ChristmasOverflowFeedBackDataCom> {
public:
    using GameActivity::GameActivity;

    Ref<ChristmasOverflowFeedBackModel> Model = Make<ChristmasOverflowFeedBackModel>();
    Subject<> ModelChanged;

    bool CanExchange(const std::string& productId) const;
    void GetChristmasOverflowFeedBackPanelData();  // requests Model
    // `handleIap` gets the reply, which delivers the pack like a purchase; then `callback` is called.
    void GetChristmasOverflowFeedBackReward(const std::string& itemId, const std::string& productId,
                                            Callback<> callback, Callback<SFSObject> handleIap);
    void GetChristmasOverflowFeedBackStageReward(const std::string& id);  // claims a box for days

    std::string GetTipStr() override;
    bool HearsBulbPush() const override { return false; }
    void OnAddPushCommandHandler() override;
    void OnParseActivityInfoData(const SFSObject& data) override;
    void OnRenewInfoData(const SFSObject& element, const SFSObject& data) override;
    void HandlePurchase(GoldExchangeItem& pack, const SFSObject& data) override;

private:
    void OnExchanges(const SFSObject& data);
    void RefreshRedPoint();
    void OnData(const SFSObject& reply);
};

}  // namespace ChristmasOverflow
