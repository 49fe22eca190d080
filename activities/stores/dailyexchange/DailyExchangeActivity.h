#pragma once
// "Daily Top-Up" and "Top-Up Steps": rewards for the amounts that he recharges in a day. The first event is a window
// that an icon on the main screen opens, and also counts the days with enough recharges. The second one is a page.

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
    float NeedExchange = 0;  // needed on each of the days
    int32_t CurrentDays = 0, NeedDays = 0;
    DailyExchangeRewardState State = DailyExchangeRewardState::NotEnough;
    ItemPresenterInfoList RewardInfoList;
};

struct DailyExchangeModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    bool HasReward() const;
    std::string AmountOfADay() const;  // the amount needed for a day to count in the grand totals

    bool IsRMB = false;  // amounts are in money; otherwise in gold
    RefList<DailyExchangeRewardInfo> DailyExchangeRewardInfoList;
    RefList<GrandTotalRewardInfo> GrandTotalRewardInfoList;
};

class DailyExchangeBase : public GameActivity<DefaultSkinActivityInfo> {
public:
    using GameActivity::GameActivity;

    Subject<Ref<DailyExchangeModel>> RefreshModel;  // each reply's model, which isn't kept

    void SendInfoCommand();
    Disposable SendInfoNowAndAtMidnight();  // until the result is disposed
    // A row of the list shows by itself that it waits.
    void SendGetRewardCommand(const std::string& rewardId, bool isRow = false);
    void OnClickRow(const ActivityTaskList::Task& row);  // claims it, or leads to the shop

    void OnAddPushCommandHandler() override;

protected:
    struct ServerNames {
        const char *Info, *Reward, *Bulb;  // commands, and the push for the red dot
        bool HasGrandTotals;
    };
    virtual const ServerNames& Names() const = 0;

private:
    void OnData(const SFSObject& reply);
};

class DailyExchangeActivity : public DailyExchangeBase {
public:
    using DailyExchangeBase::DailyExchangeBase;
    void OnAllSystemInitEnd() override;                  // adds the icon, if the event runs at the login
    void OnExitState(EnumActivityState state) override;  // removes the icon at the event's end

protected:
    const ServerNames& Names() const override;
};

class DailyRechargeActivity : public DailyExchangeBase {
public:
    using DailyExchangeBase::DailyExchangeBase;
    std::string GetTipStr() override;

protected:
    const ServerNames& Names() const override;
};

}  // namespace DailyExchange
