/*
 * Switches parts of the current scene on and off, turns world places into pixels, and takes
 * pictures through a camera. Scene objects are looked up by path on each call, so nothing here
 * goes stale when the scene changes. The picture helpers work on the camera they are given and
 * lend it a render texture as its target.
 */
#include "foundation/utils/scene/SceneHelper.h"

#include "engine/world/Light.h"
#include "foundation/basic/Agent.h"
#include "foundation/utils/extensions/GameObjectExtension.h"

namespace {

// As scenes may name them; none in content/ has them.
constexpr const char* mainCamera = "相机";               // "Camera"
constexpr const char* miniMapCamera = "正交相机小地图";  // "Orthographic camera, small map"
constexpr const char* mainLight = "灯光";                // "Light"
constexpr const char* staticItems = "测试场景/Static";   // "Test scene/Static"

Ptr<Node> SceneChild(const char* path) { return GameObjectExtension::FindChildByPath(Agent::scenes(), path); }

void SetCameraEnable(const char* path, bool enable) {
    Ptr<Node> node = SceneChild(path);
    Ptr<Camera> camera = node ? node->Get<Camera>() : nullptr;
    if (!camera) return;
    camera->SetEnabled(enable);
    // An enabled camera on an inactive node would still show nothing. Disabling leaves the node
    // active, as it may carry other things.
    if (enable) node->SetActive(true);
}

}  // namespace

void SceneHelper::SetMainCameraEnable(bool enable) { SetCameraEnable(mainCamera, enable); }
void SceneHelper::SetMiniMapCameraEnable(bool enable) { SetCameraEnable(miniMapCamera, enable); }

void SceneHelper::SetMainLightEnable(bool enable) {
    Ptr<Node> node = SceneChild(mainLight);
    if (Ptr<Light> light = node ? node->Get<Light>() : nullptr) light->SetEnabled(enable);
}

void SceneHelper::SetSceneStaticItemsEnable(bool enable) {
    if (Ptr<Node> node = SceneChild(staticItems)) node->SetActive(enable);
}

void SceneHelper::SetWindowEnable(bool enable) {
    if (Ptr<Node> windows = Agent::windows()) windows->SetActive(enable);
}

Vector3 SceneHelper::ConvertWorldToScreen(Ptr<Camera>, const Vector3& worldpos) {
    Ptr<Camera> camera = Camera::Main();
    Matrix worldToClip = camera->Projection() * camera->WorldToCamera();
    const auto& row = worldToClip.m[3];
    // This is the number by which the projection divides. It is 0 for a point in the camera's own
    // plane, which has no place on the screen. Points behind the camera aren't sorted out.
    const float divisor = row[0] * worldpos.x + row[1] * worldpos.y + row[2] * worldpos.z + row[3];
    if (divisor == 0) return {};
    Vector3 clip = worldToClip.PointDivided(worldpos);
    Vector2 size = camera->PixelSize();
    // Clip coordinates run from -1 to 1 across the screen: x = 0 on a width of 720 gives (0 + 1) *
    // 0.5 * 720 = 360.
    return {(clip.x + 1) * 0.5f * size.x, (clip.y + 1) * 0.5f * size.y, worldpos.z};
}

std::vector<Vector2> TileHelper::CreateTileAroundOffsetEnumrator(int32_t min, int32_t max) {
    // Counting up from 0 gives the steps 0, 0, -1, 1, -2, as the integer division drops the half
    // of odd numbers.
    auto step = [](int32_t i) { return static_cast<float>((i % 2 ? i : -i) / 2); };
    std::vector<Vector2> offsets;
    Vector2 place;
    // The range is empty when min lies further from 0 than max: for 2 and 1 it would begin at 4,
    // beyond 2.
    for (int32_t y = min * 2; std::abs(y) <= max * 2; ++y)
        for (int32_t x = min * 2; std::abs(x) <= max * 2; ++x) {
            // The place isn't set back between rows, so each row goes on from the end of the one
            // before.
            place += {step(x), step(y)};
            offsets.push_back(place);
        }
    return offsets;
}

Ref<RenderTexture> RenderTextureHelper::GenerateCameraRenderTexture(Ptr<Camera> camera, int32_t width, int32_t height) {
    camera->Target = RenderTexture::Create(width, height);
    return camera->Target;
}

Ref<Texture> RenderTextureHelper::GenerateCameraTexture2D(Ptr<Camera> camera, int32_t width, int32_t height) {
    Ref<RenderTexture> rendered = GenerateCameraRenderTexture(camera, width, height);
    camera->Render();
    // The size is asked of the render texture, as it may differ from the one wanted: a width of 0
    // becomes 1.
    Ref<Texture> picture = Texture::Create(rendered->Width(), rendered->Height());
    picture->SetPixels(rendered->Pixels());
    // The camera lets go first, so that it never points to a destroyed texture. A target it had
    // before isn't put back.
    camera->Target = nullptr;
    Destroy(rendered);
    return picture;
}
