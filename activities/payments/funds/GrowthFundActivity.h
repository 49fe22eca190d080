#pragma once
// "Growth Fund": a pack that is bought once, and then pays out at certain levels of the Command Centre.

#include "activities/common/tasks/ActivityTask.h"
#include "activities/framework/GameActivity.h"

namespace Funds {

struct ActivityGrowthFundItemData : ActivityTask {
    enum class ActivityGrowthFundItemStateType : int32_t { CantReceive = 0, CanReceive = 1, Received = 2, UnPay = 3 };

    void ParseFrom(const SFSObject& data) override;
    void Go() const override;

    std::string AdapterTips() const override;
    std::string AdapterTipsValue() const override { return std::to_string(TargetLevel); }
    std::string AdapterProgressDesc() const override;
    std::string AdapterProgressValue() const override;
    std::string AdapterButtonName() const override;
    EnumActivityRewardItemStatusType AdapterStatusType() const override;
    ItemPresenterInfoList AdapterItemList() const override { return RewardInfoList; }

    bool HasBuy = false;
    ActivityGrowthFundItemStateType State{};
    std::string Ri;           // nobody reads it
    int32_t TargetLevel = 0;  // also identifies the row in a claim
    int32_t CurLevel = 0;
    ItemPresenterInfoList RewardInfoList;
};

struct ActivityGrowthFundModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    RefList<ActivityGrowthFundItemData> ShownRows() const;  // in the order of the page

    std::string ExchangeID;
    Ref<GoldExchangeItem> GoldItem;  // the pack; once it isn't on sale, he has the fund
    RefList<ActivityGrowthFundItemData> ItemDataList;
};

class GrowthFundActivity : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;

    Ref<ActivityGrowthFundModel> Model;  // null until the first reply
    Subject<> ModelChanged;

    void SendActivityGrowthFundInfoCommand();
    void SendActivityGrowthFundRwdCommand(const ActivityGrowthFundItemData& row);

    void RefreshPage() override { SendActivityGrowthFundInfoCommand(); }
    std::string GetTipStr() override;
    void HandlePurchase(GoldExchangeItem& pack, const SFSObject& data) override;

private:
    void OnData(const SFSObject& reply);
};

}  // namespace Funds
