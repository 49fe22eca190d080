#pragma once
// "House of Offers": packs for gold or vouchers, which the event's own item makes cheaper. Tasks bring that item.

#include "activities/common/tasks/ActivityTask.h"
#include "activities/framework/GameActivity.h"

enum class ActivitySevendayTrainGotoType : int32_t;  // ActivityTaskTypes.h

namespace ResponsiveHouse {

struct ResponsiveHouseRewardModel : ISFSModel {
    enum PayTypeEnum : int32_t { GOLD = 0, POINT = 1 };

    void ParseFrom(const SFSObject& data) override;

    std::string Id;
    PayTypeEnum TypeEnum = GOLD;
    int32_t Price = 0;
    int32_t DiscountPrice = 0, FinalPrice = 0;  // the amount of a discount, and the price after it
    int32_t ItemCostCount = 0;                  // items needed for a discount; 0: there is none
    int32_t LeftTime = 0, MaxTime = 0;          // purchases
    ItemPresenterInfoList Rewards;
};

struct ResponsiveHouseTaskModel : ActivityTask {
    void ParseFrom(const SFSObject& data) override;
    void Go() const override;

    std::string AdapterTips() const override;
    std::string AdapterProgressValue() const override;
    EnumActivityRewardItemStatusType AdapterStatusType() const override;
    ItemPresenterInfoList AdapterItemList() const override { return RewardList; }

    std::string Id;
    ActivitySevendayTrainGotoType Type{};
    int32_t CurNum = 0, TargetNum = 0;
    bool GetReward = false;  // claimed
    ItemPresenterInfoList RewardList;
};

enum PageTab : int32_t { PacksTab, TasksTab };

class ResponsiveHouseActivity : public GameActivity<DefaultSkinActivityInfo> {
public:
    using GameActivity::GameActivity;

    RefList<ResponsiveHouseRewardModel> RewardModels;
    RefList<ResponsiveHouseTaskModel> TaskModels;
    int32_t RefreshGold = 0, RefreshNum = 0;  // price of drawing other packs in gold, and how often he still may
    int32_t ItemId = 0;                       // the item that makes packs cheaper
    Subject<> ModelChanged;

    void SendRewardPanelCmd();
    void SendTaskPanelCmd();
    void SendRewardDiscountCmd(const std::string& id);
    void SendRefreshRewardPanelCmd();
    void SendGetRewardCmd(const std::string& id);
    void SendGetTaskCmd(const ResponsiveHouseTaskModel& task);
    void SelectViewTab(int32_t index);  // a PageTab, if its page is open

    std::string GetTipStr() override;
    void RefreshPage() override { SendTaskPanelCmd(); }

private:
    void OnAddPushCommandHandler() override;
    void OnRewards(const SFSObject& reply);  // a reply with all packs
    void OnReward(const SFSObject& reply);   // a reply with one pack
    void OnTasks(const SFSObject& reply);
    void OnTask(const SFSObject& reply);
    void OnTasksChanged();
    void UpdateGold(const SFSObject& reply);  // and whatever else he has paid with
    void AddReward(const SFSObject& reply);
};

}  // namespace ResponsiveHouse
