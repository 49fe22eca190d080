#pragma once
// How much gold replaces resources and time. The server sends the coefficients.

#include <array>
#include <cstdint>

enum class EnumWorldResourceType : int32_t;
class SFSObject;

class ResToGoldConvertion {
public:
    void ParseData(const SFSObject& dataConfig);
    // The gold that replaces this amount of a resource. Throws for resources that gold can't replace.
    int32_t getResGlodByType(EnumWorldResourceType type, int64_t num) const;

private:
    std::array<double, 4> mBandLimits{};       // up to which amount each band goes
    std::array<double, 12> mBandPrices{};      // by band: factor, exponent, and what is added
    std::array<double, 3> mPriceAboveBands{};  // above the last band
    std::array<double, 8> mWeights{};  // what a piece of each resource counts; the last two are sent, but have no use
};

class TimeToGoldConvertion {
public:
    void ParseData(const SFSObject& dataConfig);
    // The gold that ends a wait of this many seconds. An instant finish always costs something.
    int32_t getGoldByTime(int32_t seconds, bool isInstant) const;

private:
    int32_t mSecondsPerCoin = 0, mExponentPercent = 0;
};

// What time costs in any currency: an hour 3600 / secondsPerCoin, and the exponent makes longer times cheaper.
int32_t PriceOfTime(int32_t seconds, bool isInstant, float secondsPerCoin, float exponentPercent);
