#pragma once
// "Daily Drill", "Weekly Campaign", "Five-Day Push", "Training Week" and "Great Harvest": lists of everyday tasks, in
// events that may run at the same time. Other events with the same list derive from this one.

#include "activities/common/tasks/ActivityTask.h"
#include "activities/framework/GameActivity.h"

namespace DailyWelfare {

struct ActivityEveryDayWelfareRewardItemData : ActivityTask {
    enum ActivityEveryDayWelfareState : int32_t { None = 0, CanRecieve = 1, CantRecieve = 2, HasRecieve = 3 };

    void ParseFrom(const SFSObject& data) override;
    void Go() const override { GoToTask(JumpID, Param1); }

    std::string AdapterTips() const override;
    std::string AdapterProgressValue() const override;
    EnumActivityRewardItemStatusType AdapterStatusType() const override;
    ItemPresenterInfoList AdapterItemList() const override { return RewardInfoList; }

    int32_t TaskID = 0;
    int32_t JumpID = 0;  // its kind: decides the title, and where "Go" leads
    int32_t Param1 = 0;  // the title names it and Param2
    std::string Param2;
    int32_t CurProgress = 0, TargetProgress = 0;
    bool HasRecieved = false;
    ActivityEveryDayWelfareState State = None;
    ItemPresenterInfoList RewardInfoList;
};

struct ActivityEveryDayWelfareModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    bool HasReward() const;
    RefList<ActivityEveryDayWelfareRewardItemData> ShownTasks() const;  // tasks with a state, in the order of the page

    int32_t CurStage = 0;
    int32_t MaxStage = 0;  // below 1: no stages
    RefList<ActivityEveryDayWelfareRewardItemData> RewardItemList;
};

class EveryDayWelfareActivity : public IGameActivity {
public:
    explicit EveryDayWelfareActivity(const ActivityContext& context,
                                     Ref<ActivityInfo> (*makeInfo)() = &MakeActivityInfo<DefaultSkinActivityInfo>)
        : IGameActivity(context, makeInfo) {}

    Ref<ActivityEveryDayWelfareModel> Model;  // null until the first reply
    Subject<> ModelChanged;

    void SendGetData();
    void SendReward(const ActivityEveryDayWelfareRewardItemData& task);

    Ref<UIItem> ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) override;
    void RefreshPage() override { SendGetData(); }
    EnumPageAtEnd PageAtEnd() const override { return EnumPageAtEnd::ClosesAll; }

protected:
    void OnAddPushCommandHandler() override;
    virtual Command InfoRequest();
    virtual Command RewardRequest(int32_t taskId);
    EnumRewardAlertType mRewardAlert = EnumRewardAlertType::FlyAnimation;

private:
    void OnData(const SFSObject& reply);
};

}  // namespace DailyWelfare
