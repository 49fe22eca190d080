#include "battle/units/properties/FrequencyProperty.h"

#include <utility>

#include "engine/core/Slot.h"
#include "engine/time/Clock.h"

namespace {

// A limited number of calls. Once it is used up, that frame gets no more, and the next one starts a new count.
struct Allowance {
    bool Take() {
        constexpr int32_t times = 21;
        if (Clock::FrameNumber() > std::exchange(frame, Clock::FrameNumber())) {
            if (count >= times) count = 0;
        } else if (count >= times) {
            return false;
        }
        ++count;
        return true;
    }
    uint64_t frame = 0;
    int32_t count = 0;
};
struct Tokens {
    Allowance findTarget, findPlot;
    int32_t mapUnit = 0;
};
Slot<Tokens> tokens;

}  // namespace

bool FrequencyProperty::GetToken_SoldierFindTarget() { return tokens->findTarget.Take(); }
bool FrequencyProperty::GetToken_SoldierFindPlot() { return tokens->findPlot.Take(); }
int32_t FrequencyProperty::TakeMapUnitToken() { return tokens->mapUnit++; }
// For all units: a battle doesn't depend on the one before.
void FrequencyProperty::ClearMapUnitToken() { *tokens = {}; }
