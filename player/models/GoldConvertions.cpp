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
    for (size_t i = 0; i < coefficients.size(); ++i)
        coefficients[i] = NumberOrZero<double>(object.EnsureGetUtfString("k" + std::to_string(i + 1)));
}

}  // namespace

void ResToGoldConvertion::ParseData(const SFSObject& dataConfig) {
    ParseCoefficients(dataConfig, "resource_cost", mResCost);
    ParseCoefficients(dataConfig, "resource_num1", mRes1Num);
    ParseCoefficients(dataConfig, "resource_num2", mRes2Num);
    ParseCoefficients(dataConfig, "resource_num3", mRes3Num);
}

int32_t ResToGoldConvertion::getResGlodByType(EnumWorldResourceType type, int64_t num) const {
    using enum EnumWorldResourceType;
    if (num <= 0) return 0;
    const double amount = static_cast<double>(num);
    // Promotion scrolls have a fixed price each.
    if (type == PromotionReel) return std::max(Truncate32(std::ceil(amount * mRes3Num[5])), 1);

    constexpr EnumWorldResourceType weighed[] = {Food, Wood, Iron, Stone, Silver};  // as the server numbers them
    const auto* kind = std::ranges::find(weighed, type);
    if (kind == std::end(weighed)) throw std::out_of_range("type");
    const size_t band = std::ranges::find_if(mResCost, [&](double most) { return amount <= most; }) - mResCost.begin();
    const double* price = band < mResCost.size() ? &mRes1Num[band * 3] : mRes2Num.data();
    return std::max(Truncate32(price[2] + price[0] * std::pow(amount * mRes3Num[kind - weighed], price[1])), 1);
}

void TimeToGoldConvertion::ParseData(const SFSObject& dataConfig) {
    if (SFSObject rates = dataConfig.GetSFSObject("cd_gold")) rates.Read("k1", mK1).Read("k2", mK2);
}

int32_t TimeToGoldConvertion::getGoldByTime(int32_t seconds, bool isInstant) const {
    return PriceOfTime(seconds, isInstant, static_cast<float>(mK1), static_cast<float>(mK2));
}

int32_t PriceOfTime(int32_t seconds, bool isInstant, float secondsPerCoin, float exponentPercent) {
    if (seconds <= 0) return isInstant ? 1 : 0;
    const float time = static_cast<float>(seconds);
    const float rate = std::pow(time / 3600, exponentPercent / 100) * secondsPerCoin;
    return rate > 0 ? std::max(Truncate32(time / rate), 1) : 1;
}
