/*
 * Turns amounts of resources and seconds of waiting into prices in gold. Each converter first
 * takes its coefficients in ParseData, and its price methods only read them. Resources are priced
 * by a power curve chosen by the amount, time by a rate that changes with the length of the wait.
 */
#include "player/models/GoldConvertions.h"

#include <algorithm>
#include <cmath>
#include <span>
#include <stdexcept>

#include "config/types/ResourceType.h"
#include "engine/math/Round.h"
#include "engine/text/Parse.h"
#include "net/data/SFSObject.h"

namespace {

// The numbers come as texts. Without the object the earlier ones stay.
void ParseCoefficients(const SFSObject& dataConfig, const char* name, std::span<double> coefficients) {
    if (!dataConfig.ContainsKey(name)) return;
    const SFSObject object = dataConfig.GetSFSObject(name);
    // The keys count from 1: twelve coefficients are read from k1 to k12.
    for (size_t i = 0; i < coefficients.size(); ++i)
        coefficients[i] = NumberOrZero<double>(object.EnsureGetUtfString("k" + std::to_string(i + 1)));
}

}  // namespace

void ResToGoldConvertion::ParseData(const SFSObject& dataConfig) {
    ParseCoefficients(dataConfig, "resource_cost", mBandLimits);
    ParseCoefficients(dataConfig, "resource_num1", mBandPrices);
    ParseCoefficients(dataConfig, "resource_num2", mPriceAboveBands);
    ParseCoefficients(dataConfig, "resource_num3", mWeights);
}

int32_t ResToGoldConvertion::getResGlodByType(EnumWorldResourceType type, int64_t num) const {
    using enum EnumWorldResourceType;
    if (num <= 0) return 0;
    const double amount = static_cast<double>(num);
    // Promotion scrolls have a fixed price each.
    constexpr size_t scrolls = 5;
    // Rounded up, and at least 1: 3 scrolls at a weight of 0.5 make 1.5 and cost 2.
    if (type == PromotionReel) return std::max(Truncate32(std::ceil(amount * mWeights[scrolls])), 1);

    // The place in this list is also the index into mWeights, so the order must not change.
    constexpr EnumWorldResourceType weighed[] = {Food, Wood, Iron, Stone, Silver};  // as the server numbers them
    const auto* kind = std::ranges::find(weighed, type);
    if (kind == std::end(weighed)) throw std::out_of_range("type");
    // The first limit that isn't exceeded wins, so the limits must ascend. The amount is compared
    // before weighting, and one equal to a limit still belongs to that band.
    const size_t band =
        std::ranges::find_if(mBandLimits, [&](double most) { return amount <= most; }) - mBandLimits.begin();
    constexpr size_t numbersPerBand = 3;
    const double* price = band < mBandLimits.size() ? &mBandPrices[band * numbersPerBand] : mPriceAboveBands.data();
    const double factor = price[0], exponent = price[1], added = price[2];
    // With factor 2, exponent 0.5, 3 added and a weight of 1, 100 pieces cost 3 + 2 * 10 = 23.
    return std::max(Truncate32(added + factor * std::pow(amount * mWeights[kind - weighed], exponent)), 1);
}

void TimeToGoldConvertion::ParseData(const SFSObject& dataConfig) {
    if (SFSObject rates = dataConfig.GetSFSObject("cd_gold"))
        rates.Read("k1", mSecondsPerCoin).Read("k2", mExponentPercent);
}

int32_t TimeToGoldConvertion::getGoldByTime(int32_t seconds, bool isInstant) const {
    return PriceOfTime(seconds, isInstant, static_cast<float>(mSecondsPerCoin), static_cast<float>(mExponentPercent));
}

int32_t PriceOfTime(int32_t seconds, bool isInstant, float secondsPerCoin, float exponentPercent) {
    if (seconds <= 0) return isInstant ? 1 : 0;
    const float time = static_cast<float>(seconds);
    // For 14400 seconds, 60 per coin and 50 percent: 4 to the power 0.5 is 2, the rate is 120, and
    // the price 120 instead of 240.
    const float rate = std::pow(time / 3600, exponentPercent / 100) * secondsPerCoin;
    // A rate of 0, as before any coefficients have come, would divide by zero; the price is then
    // 1.
    return rate > 0 ? std::max(Truncate32(time / rate), 1) : 1;
}
