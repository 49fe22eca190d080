#pragma once
// The loading bar from the start of the login to the drawn city: which part of it each step takes.

#include <cstdint>

enum class EnumLoadingProgressSegment : int32_t {
    LoadingView,
    ServerConfig,
    Language,
    Systems,
    ResidentPackedTextures,
    StyleConfig,
    BackgroundMusic,
    LoginCommand,
    BuildingLogic,
    BuildingRender
};

namespace LoadingProgressHelper {

constexpr int weights[] = {5, 1, 5, 10, 5, 3, 2, 45, 5, 15};

constexpr float SumBefore(int segment) {
    int sum = 0;
    for (int i = 0; i < segment; ++i) sum += weights[i];
    return static_cast<float>(sum) / 96;  // the sum of all weights
}
constexpr float Start(EnumLoadingProgressSegment segment) { return SumBefore(static_cast<int>(segment)); }
constexpr float End(EnumLoadingProgressSegment segment) { return SumBefore(static_cast<int>(segment) + 1); }
constexpr float Duration(EnumLoadingProgressSegment segment) { return End(segment) - Start(segment); }

}  // namespace LoadingProgressHelper
