#pragma once
// What others need of the events of battles and arenas, until those have folders of their own.

#include "activities/framework/GameActivity.h"
#include "app/localization/Lang.h"
#include "engine/core/Unbuilt.h"
#include "foundation/utils/time/TimeHelper.h"

class SmileyTreasureActivity : public GameActivity<DefaultActivityInfo> {
public:
    int64_t AuctionStartTime() const { return Unbuilt(); }
    void AdjustOpenCountdown(std::string& format, int64_t& seconds) override {
        const int32_t stage = TimeHelper::GetWorldTimestampInMilliSec() < AuctionStartTime() ? 1 : 2;
        format = Format(Lang::GetString(164283), stage) + ": {0}";
    }
};
