#pragma once
// "Toy Printer": tasks bring items and score. When the score is full, it prints a final reward.

#include "activities/common/tasks/ActivityTask.h"
#include "activities/framework/GameActivity.h"

namespace KelPrinter {

struct KelPrinterTaskRewardModel : GoalTaskModel {
    std::string AdapterProgressDesc() const override { return ""; }

protected:
    ItemPresenterInfoList RewardsIn(const SFSObject& data) const override;  // the score first
};

class ActivityKelPrinter : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;
    static constexpr int32_t printerScale = 10;  // the steps of its bar

    int32_t CurScore = 0, TotalScore = 0;
    bool HadFinalReward = false;
    ItemPresenterInfoList FinalRewardInfoList;
    RefList<KelPrinterTaskRewardModel> PrinterTaskRewardModels;
    Subject<> PanelChanged;

    bool CanClaimFinalReward() const { return !HadFinalReward && TotalScore > 0 && CurScore >= TotalScore; }
    bool GetRewardRedPoint() const;  // a task can be claimed

    // ---- its bar moves only once there is a step to show, from where it stood last ----
    double GetProgress(int32_t score) const;  // in whole steps, from 0 to 1
    double LastProgress() const { return GetProgress(mLastScore.value_or(CurScore)); }
    bool CanPlayPrinterAnimation() const;
    void UpdateLastScore() { mLastScore = CurScore; }

    void GetKelPrinterPanelData();                                       // requests the above
    void GetKelPrinterRewardCmd(const KelPrinterTaskRewardModel& task);  // claims a task
    void GetKelPrinterFinalRewardCmd();                                  // claims the final reward

    std::string GetTipStr() override;
    void RefreshPage() override { GetKelPrinterPanelData(); }
    void OnAddPushCommandHandler() override;

private:
    void OnData(const SFSObject& reply);
    void TellChanged();

    std::optional<int32_t> mLastScore;  // null before the first data after the login
};

}  // namespace KelPrinter
