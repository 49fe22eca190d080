/*
 * Walks a group of five identical soldiers from the door of their barracks along the street to a
 * given place. CreateRender clones them from one model and hands them with a path to the mover,
 * which advances with each Tick. On arrival the nodes are removed, the flag is set and the
 * callback runs; the entity itself waits for its owner to clear it.
 */
#include "scene/home/SoldierGroupEntity.h"

#include "battle/units/config/RTSConfigProvider.h"
#include "config/types/BuildingType.h"
#include "engine/anim/Animator.h"
#include "engine/time/Clock.h"
#include "scene/core/SceneContext.h"
#include "scene/home/HomeLayer.h"

namespace {
constexpr int32_t groupSize = 5;
constexpr float usualScale = 3, gunScale = 2;            // the models of guns are large by themselves
constexpr float doorZ = 5;                               // where they come out, seen from the barracks' middle
constexpr float streetZ = -17.4f, paradeGateX = -23.7f;  // the street behind the parade ground of "hometd"
}  // namespace

void SoldierGroupEntity::CreateRender(EnumBuildingType buildType, int32_t unitId, const Vector3& start, Vector2 end,
                                      Callback<> complete) {
    hasArrived = false;
    onComplete = std::move(complete);
    const Vector3 door = start + Vector3(0, 0, doorZ);
    const float scale = buildType == EnumBuildingType::BARRACK4 ? gunScale : usualScale;
    // Without a model the callback runs before CreateRender returns.
    if (!CreateSoldiers(unitId, door, scale)) return OnAllArrived();

    // Corner points of the walk. From barracks at z = 10 the door is at z = 15; the group goes
    // straight to z = -17.4, along the street to x = -23.7, then to the end. The height stays that
    // of the door, and the first leg is left out if the door is on the street already.
    std::vector<Vector3> path;
    if (door.z != streetZ) path.push_back({door.x, door.y, streetZ});
    path.push_back({paradeGateX, door.y, streetZ});
    if (end != Vector2()) path.push_back({end.x, door.y, end.y});
    mover->SetMoveData(soldiers, path, {this, &SoldierGroupEntity::OnStartMove},
                       [](const Ref<Node>& soldier) { soldier->SetActive(false); },
                       {this, &SoldierGroupEntity::OnAllArrived});
    mover->Start();
}

bool SoldierGroupEntity::CreateSoldiers(int32_t unitId, const Vector3& start, float scale) {
    RemoveSoldiers();
    const AssetPathUtils::AssetName unit = RTSConfigProvider::GetUnitResourceNames(unitId);
    // The handle is a member because the soldiers are clones of this model; Clear releases it
    // after they are gone.
    soldierModel = AssetBundleLoader::LoadPrefabAsDisposable(EnumLoaderType::Scene, unit.Bundle, unit.Name);
    Ref<Template> model = soldierModel.LoomEngineAsset();
    Ptr<Node> body = model ? model->Tree()->Find("Body") : nullptr;
    if (body == nullptr) return false;
    for (int32_t i = 0; i < groupSize; ++i) {
        soldiers.push_back(body->Clone(SceneContext().Layer<HomeLayer>()->EntityParent));
        soldiers.back()->SetLocalScale(Vector3::One * scale);
        soldiers.back()->SetPosition(start);
    }
    return true;
}

void SoldierGroupEntity::OnStartMove() {
    for (const Ref<Node>& soldier : soldiers) {
        Ptr<Animator> animator = soldier->GetBelow<Animator>();
        if (animator == nullptr) return;  // nor have the others: they are of one model
        animator->Play("move");
    }
}

void SoldierGroupEntity::OnAllArrived() {
    RemoveSoldiers();
    // Set before the callback, so whoever is called already sees the group as complete.
    hasArrived = true;
    onComplete();
}

void SoldierGroupEntity::RemoveSoldiers() {
    for (const Ref<Node>& soldier : std::exchange(soldiers, {})) Destroy(soldier);
}

void SoldierGroupEntity::Tick() { mover->Update(static_cast<float>(Clock::FrameTime())); }

void SoldierGroupEntity::Clear() {
    SceneEntity::Clear();
    // The mover is stopped before the nodes it moves are destroyed.
    mover->Dispose();
    RemoveSoldiers();
    soldierModel = {};
}
