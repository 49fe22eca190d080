#pragma once
// How large what follows a scene's objects on the screen is drawn. Each scene sets it for the distances of its camera.

#include <cstdint>

struct HudSpec {
    struct Range {
        float Min, Max;
    };
    static inline int32_t DefaultHolderBehavior = 3;     // of EnumHudHolderBehavior: what each new one does
    static inline Range DistanceThreshold{300, 400};     // from the camera: between these the scale changes
    static inline Range CameraDistanceScaleRange{1, 1};  // from far to near
    static inline Range FovScaleRange{1, 1};             // more of it, from a wide view to a close one

    static void SetDistanceThreshold(float min, float max) { DistanceThreshold = {min, max}; }
    static void SetCameraDistanceScaleRange(float min, float max) { CameraDistanceScaleRange = {min, max}; }
    static void SetFovScaleRange(float min, float max) { FovScaleRange = {min, max}; }
};
