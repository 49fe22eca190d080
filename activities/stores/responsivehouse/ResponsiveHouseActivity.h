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

class ResponsiveHouseActivity : public GameActivity<DefaultSkinActivityInfo> {
public:
    using GameActivity::GameActivity;

    enum Tab : int32_t { PacksTab, TasksTab };  // of its page

    RefList<ResponsiveHouseRewardModel> RewardModels;
    RefList<ResponsiveHouseTaskModel> TaskModels;
    int32_t RefreshGold = 0, RefreshNum = 0;  // price of drawing other packs in gold, and how often he still may
    int32_t ItemId = 0;                       // the item that makes packs cheaper
    Subject<> ModelChanged;

    void SendRewardPanelCmd();                                  // asks for the packs
    void SendTaskPanelCmd();                                    // asks for the tasks
    void SendRewardDiscountCmd(const std::string& id);          // uses the item on a pack
    void SendRefreshRewardPanelCmd();                           // draws other packs
    void SendGetRewardCmd(const std::string& id);               // buys a pack
    void SendGetTaskCmd(const ResponsiveHouseTaskModel& task);  // claims a task's reward
    void SelectViewTab(int32_t index);                          // if its page is open

    std::string GetTipStr() override;
    void RefreshPage() override { SendTaskPanelCmd(); }  // news tell of tasks only; packs change by his own requests

private:
    void OnAddPushCommandHandler() override;
    void OnPacks(const SFSObject& reply);  // all of them
    void OnPack(const SFSObject& reply);   // the one that he has made cheaper
    void OnTasks(const SFSObject& reply);
    void OnTask(const SFSObject& reply);
    void OnTasksChanged();
    void BookPayment(const SFSObject& reply);
    void BookRewards(const SFSObject& reply);
};

}  // namespace ResponsiveHouse
