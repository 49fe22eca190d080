#pragma once
// "Daily Top-Up" and "Top-Up Steps": what he recharges in a day brings a reward for each amount that he reaches. There
// are two such events: an icon on the main screen opens the first one's window, which also counts the days with enough
// of it; the other one is a page.

#include "activities/framework/GameActivity.h"
#include "activities/framework/views/ActivityRewardItem.h"

namespace DailyExchange {

enum class DailyExchangeRewardState : int32_t { NotEnough = 0, CanRecieve = 1, HasRecieve = 2 };

struct DailyExchangeRewardInfo : ISFSModel, IActivityRewardItemDataAdapter {
    void ParseFrom(const SFSObject& data) override;

    std::string AdapterTips() const override;
    std::string AdapterTipsValue() const override;
    std::string AdapterProgressDesc() const override;
    std::string AdapterProgressValue() const override;
    EnumActivityRewardItemStatusType AdapterStatusType() const override;
    ItemPresenterInfoList AdapterItemList() const override { return RewardInfoList; }

    std::string RewardId;
    float NeedExchange = 0, CurrentExchange = 0;
    DailyExchangeRewardState State = DailyExchangeRewardState::NotEnough;
    bool IsRMB = false;
    ItemPresenterInfoList RewardInfoList;
};

struct GrandTotalRewardInfo : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    std::string RewardId;
    float NeedExchange = 0;  // on each of the days
    int32_t CurrentDays = 0, NeedDays = 0;
    DailyExchangeRewardState State = DailyExchangeRewardState::NotEnough;
    ItemPresenterInfoList RewardInfoList;
};

struct DailyExchangeModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    bool HasReward() const;
    std::string AmountOfADay() const;  // that counts for the grand totals

    bool IsRMB = false;  // amounts are money, or else gold
    RefList<DailyExchangeRewardInfo> DailyExchangeRewardInfoList;
    RefList<GrandTotalRewardInfo> GrandTotalRewardInfoList;
};

class DailyExchangeBase : public GameActivity<DefaultSkinActivityInfo> {
public:
    using GameActivity::GameActivity;

    Subject<Ref<DailyExchangeModel>> RefreshModel;

    void SendInfoCommand();
    Disposable SendInfoNowAndAtMidnight();  // for as long as this lives
    void SendGetRewardCommand(const std::string& rewardId);
    void OnRow(const ActivityTaskList::Task& row);  // claims it, or leads to the shop

    void OnAddPushCommandHandler() override;

protected:
    struct Words {
        const char *Info, *Reward, *Bulb;  // commands, and the push for the red dot
        bool HasGrandTotals;
    };
    virtual const Words& Line() const = 0;

private:
    void OnInfo(const SFSObject& reply);
};

class DailyExchangeActivity : public DailyExchangeBase {
public:
    using DailyExchangeBase::DailyExchangeBase;
    void OnAllSystemInitEnd() override;
    void OnExitState(EnumActivityState state) override;  // its icon goes at its end

protected:
    const Words& Line() const override;
};

class DailyRechargeActivity : public DailyExchangeBase {
public:
    using DailyExchangeBase::DailyExchangeBase;
    Ref<UIItem> ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) override;
    std::string GetTipStr() override;

protected:
    const Words& Line() const override;
};

}  // namespace DailyExchange
