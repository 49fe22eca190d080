#pragma once
// Lines on the ground of the map: from where a march set out to where it goes, with arrows that run along them.

#include "scene/properties/AssetBundleProperty.h"

class CameraProperty;
class Mesh;

// A ribbon on the ground whose picture runs on.
class RepeatLine : public Component {
public:
    static constexpr float UsualSpeed = 1.4f;
    float ScrollSpeed = UsualSpeed;  // pictures a second

    void InitWithPositions(const Vector3& start, const Vector3& end, const Color& color, float halfWidth);
    void SetSpeed(float scale) { ScrollSpeed = scale * UsualSpeed; }

    void OnUpdate() override;
    void ListFields(Fields& f) override { f("scrollSpeed", ScrollSpeed); }

private:
    Ref<Mesh> mesh;
};

class MarchLineProperty final : public AssetBundleRenderProperty {
public:
    explicit MarchLineProperty(bool cull) : UserCameraCull(cull) {}

    bool UserCameraCull;  // it is drawn only while the scene's camera sees some of it
    void LoadAndAttach(Ptr<Node> parent);
    // In place of the scene's; nobody calls it yet.
    void SetCamera(Ref<CameraProperty> newCamera) { camera = std::move(newCamera); }
    void InitMarchLine(const Vector3& start, const Vector3& end, const Color& color, float speedScale);
    void SetSpeedScale(float scale);
    void DestroyTarget() override {
        lookTimer.Dispose();
        AssetBundleRenderProperty::DestroyTarget();
    }

private:
    void ShowIfSeen();

    Ref<CameraProperty> camera;
    Ref<RepeatLine> line;
    Vector2 start, end;  // x and z
    Disposable lookTimer;
};

// What stands at the end of a marked line.
class LineMarkProperty final : public AssetBundleRenderProperty {
public:
    void LoadAndAttach(Ptr<Node> parent);
};
