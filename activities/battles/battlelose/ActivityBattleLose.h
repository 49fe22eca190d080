#pragma once
// "Tough Times", comfort for players who lose battles: tasks like the daily ones, and a ranking by losses.

#include "activities/tasks/dailywelfare/EveryDayWelfareActivity.h"

namespace BattleLose {

class ActivityBattleLose : public DailyWelfare::EveryDayWelfareActivity {
public:
    explicit ActivityBattleLose(const ActivityContext& context)
        : EveryDayWelfareActivity(context, &MakeActivityInfo<DefaultActivityInfo>) {}

    std::string GetTipStr() override;
    EnumPageAtEnd PageAtEnd() const override { return EnumPageAtEnd::Stays; }  // as with most events; its base closes
};

}  // namespace BattleLose
