/*
 * Decides each frame which registered entities are drawn. While the map is in front, Update walks
 * them in the order of registration and shows those near or in the camera's view until the limit
 * is reached. Going to the back forgets the entities and stops the updates, so they have to be
 * registered again afterwards.
 */
#include "worldmap/tiles/WorldMapEntityRenderController.h"

#include "engine/time/Timer.h"
#include "scene/camera/CameraEntity.h"
#include "scene/camera/CameraLayer.h"
#include "scene/core/SceneContext.h"

namespace {
bool IsInView(const Camera& camera, const Node& node) {
    // The viewport runs from 0 to 1; the margin widens it to -0.1 and 1.1, as an object can be
    // partly visible while its position is outside.
    constexpr Rect screenWithMargin{-0.1f, -0.1f, 1.2f, 1.2f};
    return screenWithMargin.Contains(camera.WorldToViewport(node.Position()).XY());
}
}  // namespace

void WorldMapEntityRenderController::RegisterEntityRender(const Ref<IWorldMapEntityRender>& render) {
    if (render && std::ranges::find(mRenders, render) == mRenders.end()) mRenders.push_back(render);
}

void WorldMapEntityRenderController::OnBringToFront() {
    Timer::EveryFrame({this, &WorldMapEntityRenderController::Update}).AddTo(Disposables());
}

void WorldMapEntityRenderController::OnSendToBack() {
    Clear();
    Disposables().Clear();
}

void WorldMapEntityRenderController::Update() {
    if (mRenders.empty()) return;
    const Ptr<CameraEntity> eye = Scenes().Layer<CameraLayer>()->CurrentCamera();
    const Ptr<Camera> camera = eye && eye->GetCamera() ? eye->GetCamera()->Target() : nullptr;
    int32_t visibleCount = 0;
    for (const Ref<IWorldMapEntityRender>& render : mRenders) {
        // With no camera, or once the limit is reached, the root is null, so the rest are told to
        // hide and not merely skipped.
        const Ptr<Node> root = camera && visibleCount < MAX_ENTITY_RENDER_COUNT ? render->RootTransform() : nullptr;
        const bool isVisible = root && IsInView(*camera, *root);
        render->SetVisible(isVisible);
        if (isVisible) ++visibleCount;
    }
}
