/*
 * Keeps the ids of an entity's colliders and tells the press input of the UI view layer when the
 * entity can be touched.
 */
#include "scene/core/SceneEntity.h"

#include "engine/world/Collider.h"
#include "scene/core/SceneContext.h"
#include "scene/layers/UIViewLayer.h"

void SceneEntity::AddAndCommitColliders(const std::vector<Ref<Collider>>& colliders) {
    // Comes before the ids change, while GetColliderIds still gives the old ones. Null colliders
    // are skipped below.
    UnRegisterCollierIds();
    colliderIds.clear();
    for (const Ref<Collider>& collider : colliders)
        if (collider) colliderIds.push_back(collider->InstanceId());
    RegisterCollierIds();
}

// Only tests have scenes without the layer that these two look for.
void SceneEntity::RegisterCollierIds() {
    if (Ptr<UIViewLayer> view = SceneContext().Layer<UIViewLayer>(); view != nullptr)
        view->Inputfilter().PressInputProperty->RegisterTouchable(this);
}

void SceneEntity::UnRegisterCollierIds() {
    if (Ptr<UIViewLayer> view = SceneContext().Layer<UIViewLayer>(); view != nullptr)
        view->Inputfilter().PressInputProperty->UnregisterTouchable(this);
}
