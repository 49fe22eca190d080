#include "foundation/basic/statistics/FloatCounter.h"

#include <algorithm>

void FloatCounter::Input(float val) {
    AbsStatistic::Input(val);
    min = count == 0 ? val : std::min(min, val);
    max = std::max(max, val);
    ++count;
    sum += val;
    avg = sum / static_cast<float>(count);
}

void FloatCounter::Reset() {
    AbsStatistic::Reset();
    max = avg = sum = 0;
    min = 999999;
    count = 0;
}
