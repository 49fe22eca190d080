#include "foundation/basic/statistics/FloatCounter.h"

#include <algorithm>

void FloatCounter::Input(float val) {
    AbsStatistic::Input(val);
    min = count == 0 ? val : std::min(min, val);
    max = std::max(max, val);
    ++count;
    avg = (sum + val) / static_cast<float>(count);
    sum += val;
}

void FloatCounter::Reset() {
    AbsStatistic::Reset();
    max = avg = sum = 0;
    min = 999999;
    count = 0;
}
