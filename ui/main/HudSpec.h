#pragma once
// How large what follows a scene's objects on the screen is drawn. Each scene sets it for the distances of its camera.

struct HudSpec {
    struct Range {
        float Min, Max;
    };
    static inline Range DistanceThreshold{300, 400};     // from the camera: between these the scale changes
    static inline Range CameraDistanceScaleRange{1, 1};  // from far to near
    static inline Range FovScaleRange{1, 1};             // more of it, from a wide view to a close one

    static void SetDistanceThreshold(float min, float max) { DistanceThreshold = {min, max}; }
    static void SetCameraDistanceScaleRange(float min, float max) { CameraDistanceScaleRange = {min, max}; }
    static void SetFovScaleRange(float min, float max) { FovScaleRange = {min, max}; }
};
