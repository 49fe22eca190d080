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

constexpr int32_t weights[] = {5, 1, 5, 10, 5, 3, 2, 45, 5, 15};  // of the segments, in their order

constexpr float ShareOfFirst(size_t segments) {
    int32_t first = 0, all = 0;
    for (size_t i = 0; i < std::size(weights); ++i) {
        all += weights[i];
        if (i < segments) first += weights[i];
    }
    return static_cast<float>(first) / all;
}
constexpr float Start(EnumLoadingProgressSegment segment) { return ShareOfFirst(static_cast<size_t>(segment)); }
constexpr float End(EnumLoadingProgressSegment segment) { return ShareOfFirst(static_cast<size_t>(segment) + 1); }
constexpr float Duration(EnumLoadingProgressSegment segment) { return End(segment) - Start(segment); }

}  // namespace LoadingProgressHelper
