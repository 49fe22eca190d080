#pragma once
// "Back to Work": the daily tasks of players who have come back.

#include "activities/tasks/dailywelfare/EveryDayWelfareActivity.h"

namespace BackFlowHardWork {

class BackFlowHardWorkActivity : public DailyWelfare::EveryDayWelfareActivity {
public:
    explicit BackFlowHardWorkActivity(const ActivityContext& context);

    EnumPageAtEnd PageAtEnd() const override { return EnumPageAtEnd::Stays; }

private:
    void OnAddPushCommandHandler() override;
    Command InfoRequest() override;
    Command RewardRequest(int32_t taskId) override;
};

}  // namespace BackFlowHardWork
