#include "battle/units/properties/FrequencyProperty.h"

#include "engine/core/Slot.h"
#include "engine/time/Clock.h"

namespace {

// A limited number of calls. Once it is used up, that frame gets no more, and the next one starts a new count.
struct Allowance {
    bool Take() {
        constexpr int32_t times = 21;
        const bool isNewFrame = Clock::FrameNumber() > frame;
        frame = Clock::FrameNumber();
        if (count >= times) {
            if (!isNewFrame) return false;
            count = 0;
        }
        ++count;
        return true;
    }
    uint64_t frame = 0;
    int32_t count = 0;
};
struct Tokens {
    Allowance findTarget, findPlot;
    int32_t nextMapUnit = 0;
};
Slot<Tokens> tokens;

}  // namespace

bool FrequencyProperty::GetToken_SoldierFindTarget() { return tokens->findTarget.Take(); }
bool FrequencyProperty::GetToken_SoldierFindPlot() { return tokens->findPlot.Take(); }
int32_t FrequencyProperty::TakeMapUnitToken() {
    const int32_t token = tokens->nextMapUnit;
    ++tokens->nextMapUnit;
    return token;
}
// For all units: a battle doesn't depend on the one before.
void FrequencyProperty::ClearMapUnitToken() { *tokens = {}; }
