/*
 * Moves renders between three places: mRunning by location, mLeaving while a delayed removal plays
 * out, and the pool of their tile type. AddOrUpdateRender rents from the pool and hands the render
 * its model; RemoveRender frees the location and sends the render back through Return, at once or
 * after DelayDestroy. GetRenderSeenAt finds the running render that a ray from the camera meets
 * first. Clear disposes what is in all three places, and the reports count from them.
 */
#include "worldmap/tiles/TileRenderManager.h"

#include "app/SystemDebugReport.h"
#include "engine/text/Format.h"
#include "engine/world/Camera.h"
#include "engine/world/Collider.h"
#include "engine/world/MeshRenderer.h"
#include "engine/world/SpriteRenderer.h"
#include "scene/core/SceneSystem.h"
#include "scene/layers/UIViewLayer.h"
#include "worldmap/core/tiles/TileKinds.h"

namespace {

// Only upright parts count: shadows and pads lie on the ground, and hide nothing. Unlimited: the ray misses them.
float DistanceToBody(const Ray& ray, const Node& body, const Camera& camera) {
    constexpr float maxFlatHeight = 0.05f;
    std::vector<WorldPiece> pieces;
    for (const Ref<MeshRenderer>& renderer : body.GetAllBelow<MeshRenderer>()) {
        const Bounds bounds = renderer->WorldBounds();
        float distanceToBox = 0;
        // The box test spares the painting of parts that the ray can't meet. The distance to the
        // box isn't used, as the shape may lie farther off than its box or be missed altogether.
        if (bounds.Max().y > maxFlatHeight && ray.Box(bounds, distanceToBox)) renderer->Paint(camera, pieces);
    }
    float nearest = Raycast::Unlimited;
    for (const WorldPiece& piece : pieces) nearest = std::min(nearest, Raycast::DistanceTo(piece, ray));
    for (const Ref<SpriteRenderer>& picture : body.GetAllBelow<SpriteRenderer>())
        if (picture->WorldBounds().Max().y > maxFlatHeight)
            nearest = std::min(nearest, picture->DistanceTo(ray).value_or(Raycast::Unlimited));
    return nearest;
}

}  // namespace

Ptr<BaseTileRender> TileRenderManager::GetRenderByModel(int64_t locationId) const {
    const auto found = mRunning.find(locationId);
    return found == mRunning.end() ? nullptr : Ptr<BaseTileRender>(found->second);
}

Ptr<BaseTileRender> TileRenderManager::GetRenderSeenAt(const Camera& camera, Vector2 screenPoint) const {
    const Ray ray = camera.ScreenRay(screenPoint);
    Ptr<BaseTileRender> nearestRender;
    float nearestDistance = Raycast::Unlimited;
    for (const auto& [location, render] : mRunning) {
        const Ptr<Node> body = render->BodyRender ? render->BodyRender->BodyParent() : nullptr;
        if (!body || !body->IsActiveInTree()) continue;
        const float distance = DistanceToBody(ray, *body, camera);
        // A miss is Unlimited and the search starts there, so missed bodies drop out here; of two
        // at the same distance the first one met stays.
        if (distance >= nearestDistance) continue;
        nearestDistance = distance;
        nearestRender = render;
    }
    return nearestRender;
}

// A render that is there fits the model: when a place gets a tile of another type, TileModelManager removes the old one
// first.
Ptr<BaseTileRender> TileRenderManager::AddOrUpdateRender(const Ref<BaseTileModel>& model, bool& isAdded) {
    Ref<BaseTileRender> render = GetRenderByModel(model->LocationId);
    isAdded = !render;
    if (isAdded) {
        render = EnsureGetRenderPool(model->TileType).Rent(model->TileType);
        mRunning[model->LocationId] = render;
    }
    // Runs for a render that was already there too, which is how it gets the new model of its
    // place.
    render->SetModel(model);
    return render;
}

bool TileRenderManager::RemoveRender(int64_t locationId, bool isDelay) {
    const Ref<BaseTileRender> render = GetRenderByModel(locationId);
    if (!render) return false;
    // Erased before a delay begins: AddOrUpdateRender would otherwise find the leaving render and
    // give it the next tile's model.
    mRunning.erase(locationId);
    if (isDelay)
        mLeaving.emplace_back(render)->DelayDestroy({this, [this, leaving = render.Raw()] { Return(leaving); }});
    else
        Return(render);
    return true;
}

// Takes the Ref by value, because erasing it from mLeaving may drop the last other one. The tile
// type has to be read before SetModel(nullptr) takes the model away.
void TileRenderManager::Return(Ref<BaseTileRender> render) {
    std::erase(mLeaving, render);
    Pool& pool = EnsureGetRenderPool(render->Model()->TileType);
    render->SetModel(nullptr);
    pool.Return(render);
}

TileRenderManager::Pool& TileRenderManager::EnsureGetRenderPool(EnumTileType type) {
    Pool& pool = mPools[type];
    // The create function doubles as the mark that this pool has been set up; operator[] makes a
    // new one without it.
    if (pool.OnCreateInstance) return pool;
    pool.OnCreateInstance = [this](EnumTileType kind) { return NewRender(kind); };
    pool.OnClearInstance = [](const Ref<BaseTileRender>& render) { render->Dispose(); };
    return pool;
}

Ref<BaseTileRender> TileRenderManager::NewRender(EnumTileType type) {
    auto create = TileKind::Of(type).Render;
    // Types without a render of their own are drawn as Unsupported, but wait in the pool of their
    // own type.
    if (!create) create = TileKind::Of(EnumTileType::Unsupported).Render;
    const Ref<BaseTileRender> render = create(mSystem);
    render->Init(Scenes().Layer<UIViewLayer>()->HudView());
    return render;
}

void TileRenderManager::Clear() {
    // Each container is emptied before its renders are disposed, so a call back into the manager
    // doesn't find them in it.
    for (auto& [type, pool] : std::exchange(mPools, {})) pool.Clear();
    for (const auto& [location, render] : std::exchange(mRunning, {})) render->Dispose();
    for (const Ref<BaseTileRender>& render : std::exchange(mLeaving, {})) render->Dispose();
}

std::string TileRenderManager::GetDebugDesc() const {
    int32_t created = 0;
    for (const auto& [type, pool] : mPools) created += pool.Statisttics().CreateCount;
    // Leaving renders still count as in use: 30 running, 2 leaving and 45 created give
    // "32/45(R/A)".
    return Format("{0}/{1}(R/A)", mRunning.size() + mLeaving.size(), created);
}

void TileRenderManager::Report(SystemDebugReport& report) const {
    const WorldMapRenderCacheManager& cache = mSystem.RenderCacheManager();
    if (cache.ParticleEffectCache) report.Add("EffectCache", cache.ParticleEffectCache->GetDebugDesc());
    report.Add("StandaloneEffect", std::to_string(cache.StandaloneEffectCount()));
    report.Add("RenderCache", GetDebugDesc());
    if (report.ReportStyle != EnumSystemDebugReportStyle::Detailed) return;
    const auto level = report.EnterSubLevel();
    for (const auto& [type, pool] : mPools) {
        // In use here is what was rented and not yet returned, which includes leaving renders as
        // well.
        const ObjectPoolStatistics& counts = pool.Statisttics();
        report.Add(EnumText(type), Format("{0}/{1}(R/A)", counts.RentCount - counts.ReturnCount, counts.CreateCount));
    }
}

std::vector<std::pair<EnumTileType, ObjectPoolStatistics>> TileRenderManager::CacheStatistics() const {
    std::vector<std::pair<EnumTileType, ObjectPoolStatistics>> counts;
    for (const auto& [type, pool] : mPools) counts.emplace_back(type, pool.Statisttics());
    return counts;
}
