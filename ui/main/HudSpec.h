#pragma once
// The sizes of names, bars and bubbles above a scene's objects. Each scene sets them for its camera's distances.

#include <cstdint>

struct HudSpec {
    struct Range {
        float Min, Max;
    };
    static inline int32_t DefaultHolderBehavior = 3;     // EnumHudHolderBehavior::Default, for all new ones
    static inline Range DistanceThreshold{300, 400};     // from the camera: between these the scale changes
    static inline Range CameraDistanceScaleRange{1, 1};  // from far to near
    static inline Range FovScaleRange{1, 1};             // an additional scale, from a wide view to a narrow one

    static void SetDistanceThreshold(float min, float max) { DistanceThreshold = {min, max}; }
    static void SetCameraDistanceScaleRange(float min, float max) { CameraDistanceScaleRange = {min, max}; }
    static void SetFovScaleRange(float min, float max) { FovScaleRange = {min, max}; }
};
