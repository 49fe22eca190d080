#include "worldmap/tiles/TileRenderManager.h"

#include "app/SystemDebugReport.h"
#include "engine/text/Format.h"
#include "engine/world/Camera.h"
#include "engine/world/Collider.h"
#include "engine/world/MeshRenderer.h"
#include "scene/core/SceneSystem.h"
#include "scene/layers/UIViewLayer.h"
#include "worldmap/core/tiles/TileKinds.h"

namespace {

// The way of Moeller and Trumbore: `u` and `v` say how far along both edges from `a` the ray meets the triangle's
// plane.
bool Meets(const Ray& ray, const Vector3& a, const Vector3& b, const Vector3& c, float& distance) {
    const Vector3 edgeAB = b - a, edgeAC = c - a, across = Cross(ray.direction, edgeAC);
    const float facing = Dot(edgeAB, across);
    if (facing == 0) return false;
    const Vector3 from = ray.origin - a, turned = Cross(from, edgeAB);
    const float u = Dot(from, across) / facing, v = Dot(ray.direction, turned) / facing;
    distance = Dot(edgeAC, turned) / facing;
    return u >= 0 && v >= 0 && u + v <= 1 && distance > 0;
}

// The distance at which a ray meets the upright parts of a body. Shadows and pads lie on the ground, and hide nothing.
float DistanceTo(const Node& body, const Camera& camera, const Ray& ray) {
    constexpr float flatUpTo = 0.05f;
    float nearest = Raycast::Unlimited, distance = 0;
    std::vector<WorldPiece> pieces;
    for (const Ref<MeshRenderer>& renderer : body.GetAllBelow<MeshRenderer>()) {
        const Bounds bounds = renderer->WorldBounds();
        if (bounds.Max().y > flatUpTo && ray.Box(bounds, distance)) renderer->Paint(camera, pieces);
    }
    for (const WorldPiece& piece : pieces)
        for (size_t i = 0; i + 2 < piece.triangles.size(); i += 3) {
            const auto corner = [&](size_t at) { return piece.vertices[piece.triangles[i + at]].place; };
            if (Meets(ray, corner(0), corner(1), corner(2), distance)) nearest = std::min(nearest, distance);
        }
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
        const float distance = body && body->IsActiveInTree() ? DistanceTo(*body, camera, ray) : Raycast::Unlimited;
        if (distance < nearestDistance) {
            nearestDistance = distance;
            nearestRender = render;
        }
    }
    return nearestRender;
}

// A render that is there fits the model: when a place gets a tile of another type, TileModelManager removes the old one
// first.
Ptr<BaseTileRender> TileRenderManager::AddOrUpdateRender(const Ref<BaseTileModel>& model, bool& isAdded) {
    Ref<BaseTileRender> render = GetRenderByModel(model->LocationId);
    isAdded = !render;
    if (isAdded) mRunning[model->LocationId] = render = EnsureGetRenderPool(model->TileType).Rent(model->TileType);
    render->SetModel(model);
    return render;
}

bool TileRenderManager::RemoveRender(int64_t locationId, bool isDelay) {
    const Ref<BaseTileRender> render = GetRenderByModel(locationId);
    if (!render) return false;
    mRunning.erase(locationId);
    if (isDelay)
        mLeaving.emplace_back(render)->DelayDestroy({this, [this, leaving = render.Raw()] { Return(leaving); }});
    else
        Return(render);
    return true;
}

void TileRenderManager::Return(Ref<BaseTileRender> render) {
    std::erase(mLeaving, render);
    Pool& pool = EnsureGetRenderPool(render->Model()->TileType);
    render->SetModel(nullptr);
    pool.Return(render);
}

TileRenderManager::Pool& TileRenderManager::EnsureGetRenderPool(EnumTileType type) {
    Pool& pool = mPools[type];
    if (pool.OnCreateInstance) return pool;
    pool.OnCreateInstance = [this](EnumTileType kind) {
        const auto create = TileKind::Of(kind).Render;
        const Ref<BaseTileRender> render = (create ? create : TileKind::Of(EnumTileType::Unsupported).Render)(mSystem);
        render->Init(Scenes().Layer<UIViewLayer>()->HudView());
        return render;
    };
    pool.OnClearInstance = [](const Ref<BaseTileRender>& render) { render->Dispose(); };
    return pool;
}

void TileRenderManager::Clear() {
    for (auto& [type, pool] : std::exchange(mPools, {})) pool.Clear();
    for (const auto& [location, render] : std::exchange(mRunning, {})) render->Dispose();
    for (const Ref<BaseTileRender>& render : std::exchange(mLeaving, {})) render->Dispose();
}

std::string TileRenderManager::GetDebugDesc() const {
    int32_t created = 0;
    for (const auto& [type, pool] : mPools) created += pool.Statisttics().CreateCount;
    return Format("{0}/{1}(R/A)", mRunning.size() + mLeaving.size(), created);
}

void TileRenderManager::Report(SystemDebugReport& report) const {
    const WorldMapRenderCacheManager& cache = mSystem.RenderCacheManager();
    if (cache.ParticleEffectCache) report.Add("EffectCache", cache.ParticleEffectCache->GetDebugDesc());
    report.Add("StandaloneEffect", std::to_string(cache.StandaloneEffectCount()));
    report.Add("RenderCache", GetDebugDesc());
    const auto level = report.EnterSubLevel();
    for (const auto& [type, pool] : mPools) {
        const ObjectPoolStatistics& counts = pool.Statisttics();
        report.Add(EnumText(type), Format("{0}/{1}(R/A)", counts.RentCount - counts.ReturnCount, counts.CreateCount));
    }
}

std::vector<std::pair<EnumTileType, ObjectPoolStatistics>> TileRenderManager::CacheStatistics() const {
    std::vector<std::pair<EnumTileType, ObjectPoolStatistics>> counts;
    for (const auto& [type, pool] : mPools) counts.emplace_back(type, pool.Statisttics());
    return counts;
}
