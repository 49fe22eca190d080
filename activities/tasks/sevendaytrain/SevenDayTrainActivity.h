#pragma once
// "Training Camp": each day has three tabs of tasks, and each finished task fills the bar of the final box. In the last
// hours only the box can be claimed.

#include "activities/framework/GameActivity.h"
#include "activities/tasks/sevendaytrain/SevenDayTrainModels.h"

namespace SevenDayTrain {

class SevenDayTrainActivity : public GameActivity<ActivitySevenDayTrainDataCom> {
public:
    using GameActivity::GameActivity;

    Ref<ActivitySevenDayTrainModel> Model;  // null until the first reply
    Subject<> ModelChanged;

    int64_t ClaimPeriodStart() const { return Info.EndTime - Info.RewardGetLimitTime; }
    bool IsClaimPeriod() const;

    void SendActivitySevendayTrainInfoCommand();
    void SendActivitySevendayTrainRwdCommand(const TaskRewardInfo& task);
    void SendActivitySevendayTrainFinalRwdCommand();
    void TellChanged();

    void OnRenewInfoData(const SFSObject& element, const SFSObject&) override { element.Take("bulb", Info.HaveReward); }
    void OnAllSystemInitEnd() override;
    void RefreshPage() override { SendActivitySevendayTrainInfoCommand(); }
    EnumPageAtEnd PageAtEnd() const override { return EnumPageAtEnd::ClosesAll; }

private:
    bool HearsBulbPush() const override { return false; }  // it has a push of its own
    void OnAddPushCommandHandler() override;
    void OnData(const SFSObject& reply);
    void OnFinalReward(const SFSObject& reply);
    void ShowBulb() { Info.Bulb.SetValue(Info.HaveReward && !IsClaimPeriod()); }
};

}  // namespace SevenDayTrain
