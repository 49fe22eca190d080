/*
 * Folds samples into running figures without storing them; the average is sum over count.
 */
#include "foundation/basic/statistics/FloatCounter.h"

#include <algorithm>

void FloatCounter::Input(float val) {
    AbsStatistic::Input(val);
    // Must run before the count rises: the first sample replaces the initial minimum.
    mMin = mCount == 0 ? val : std::min(mMin, val);
    mMax = std::max(mMax, val);
    ++mCount;
    mSum += val;
    mAverage = mSum / static_cast<float>(mCount);
}

void FloatCounter::Reset() {
    AbsStatistic::Reset();
    mMax = mAverage = mSum = 0;
    mMin = 999999;
    mCount = 0;
}
