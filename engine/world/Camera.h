#pragma once
// A view of the world. What it projects is what is drawn, what a tap hits and where heads-up items stand; it is right
// with or without a window. Screen points are pixels from the bottom left.

#include "engine/draw/Texture.h"
#include "engine/object/Node.h"

enum class CameraClear { Sky = 1, Color = 2, Depth = 3, Nothing = 4 };
ENUM_NAMES(CameraClear, Sky, Color, Depth, Nothing)

class Camera : public Component {
public:
    static constexpr const char* MainTag = "MainCamera";
    // The one tagged as main; of several, that with the greatest depth.
    static Ptr<Camera> Main();
    static std::vector<Ref<Camera>> AllEnabled();  // in drawing order: by depth

    bool Orthographic = false;
    float Size = 5;          // orthographic: half the height, in world units
    float FieldOfView = 60;  // perspective: from bottom to top, in degrees
    float Near = 0.3f, Far = 1000;
    float Depth = 0;  // later cameras draw over earlier ones
    CameraClear Clear = CameraClear::Sky;
    Color Background{0.19f, 0.3f, 0.47f, 0};
    uint32_t Layers = ~0u;      // a bit for each layer that it shows
    Ref<RenderTexture> Target;  // what it draws into; none: the screen

    // The size or the field of view, whichever fits the projection.
    float Zoom() const { return Orthographic ? Size : FieldOfView; }
    void SetZoom(float zoom);
    bool Shows(int layer) const { return Layers >> (static_cast<uint32_t>(layer) % 32) & 1; }
    Vector2 PixelSize() const;
    float Aspect() const;
    void CopyFrom(const Camera& other);  // every setting, not the place
    void Render();                       // now, into its target, or into whatever is drawn to

    // x and y are pixels, z is the distance along the view; below 0 it lies behind the camera.
    Vector3 WorldToScreen(const Vector3& place) const;
    Vector3 ScreenToWorld(const Vector3& point) const;
    // The same with fractions of the view: (0, 0) is its bottom left, (1, 1) its top right.
    Vector3 WorldToViewport(const Vector3& place) const;
    Vector3 ViewportToWorld(const Vector3& point) const;
    Ray ScreenRay(Vector2 point) const;  // from the near plane on
    Ray ViewportRay(Vector2 point) const;
    Matrix WorldToCamera() const;
    Matrix Projection() const;

    void ListFields(Fields& f) override;
    void OnEnable() override;
    void OnDisable() override;

private:
    Vector2 HalfView(float depth) const;  // in world units
};

// A screen point seen on the plane of a rectangle, through its canvas's camera or, with none, straight on. False when
// it misses the plane; then the output is left as it was.
bool ScreenToRectPlane(Ptr<Node> rect, Vector2 point, Ptr<Camera> camera, Vector3& place);
bool ScreenToRectPoint(Ptr<Node> rect, Vector2 point, Ptr<Camera> camera, Vector2& local);
