#pragma once
// "Gift Rush": five days of tasks that bring points. The points bring a growing number of one item.

#include "activities/common/tasks/ActivityTask.h"
#include "activities/framework/GameActivity.h"
#include "activities/tasks/sevendaytrain/SevenDayTrainModels.h"

namespace RushGift {

// The server sends what it does about "Training Camp", and one time more.
class RushGiftDataCom : public SevenDayTrain::ActivitySevenDayTrainDataCom {
public:
    void ParseFrom(const SFSObject& data) override;

    int64_t RewardTime = 0;  // the tasks' end; from then on he can only claim
};

struct RushGiftTaskModel : GoalTaskModel {
    std::string AdapterProgressDesc() const override { return ""; }

protected:
    ItemPresenterInfoList RewardsIn(const SFSObject& data) const override;
};

struct RushGiftTaskGroup : ISFSModel {  // a tab
    void ParseFrom(const SFSObject& data) override;
    bool HasCompleteTask() const;

    int32_t Id = 0;
    std::string Des;  // text key of its title
    RefList<RushGiftTaskModel> TaskInfoList;
};

struct RushGiftDayGroup : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    bool HasCompleteTask() const;

    int32_t Id = 0;
    RefList<RushGiftTaskGroup> TaskGruop;
};

struct RushGiftRewardModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    int32_t Id = 0;
    int32_t Num = 0;  // number of items
    int32_t NeedScore = 0;
    bool GetReward = false;  // claimed
};

struct RushGiftModel {
    void ParseFrom(const SFSObject& data);
    int32_t GetCurRewardCount() const;                                  // items claimed so far
    size_t FirstUnclaimed() const;                                      // 0 if all are claimed
    bool ShowBulb() const;                                              // whether the red dot is on
    Ptr<RushGiftTaskGroup> GetTaskGroup(size_t day, size_t tab) const;  // or null

    int32_t TotalScore = 0;
    Ref<ItemPresenterInfo> RewardItem;
    RefList<RushGiftDayGroup> TaskGroupList;      // the days that are open
    RefList<RushGiftRewardModel> RewardInfoList;  // by id
};

class RushGiftActivity : public GameActivity<RushGiftDataCom> {
public:
    using GameActivity::GameActivity;

    RushGiftModel Model;  // empty until the first reply
    Subject<> ModelChanged;

    void SendRushGiftPanelCmd();
    void SendRushGiftTaskRewardCmd(size_t day, size_t tab, const RushGiftTaskModel& task);  // both from 0
    void SendRushGiftAllupRewardCmd(int32_t id);  // claims a row of RewardInfoList

    std::string GetTipStr() override;
    void RefreshPage() override { SendRushGiftPanelCmd(); }
    void AdjustOpenCountdown(std::string& format, int64_t& seconds) override;

private:
    bool HearsBulbPush() const override { return false; }  // it has a push of its own
    void OnAddPushCommandHandler() override;
    void OnData(const SFSObject& reply);
};

}  // namespace RushGift
