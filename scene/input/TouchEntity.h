#pragma once
// The base of entities that a finger can touch: their colliders are known to the scene's input while they are shown.

#include "scene/core/SceneEntity.h"
#include "scene/input/SingleTouch.h"

class Collider;

class SceneEntity : public BindingPropertyEntity, public ITouchable {
public:
    using BindingPropertyEntity::BindingPropertyEntity;

    std::vector<int32_t> GetColliderIds() const override { return colliderIds; }
    void AddAndCommitColliders(const std::vector<Ref<Collider>>& colliders);  // in place of the earlier ones
    void RegisterCollierIds();                                                // again, after the input was cleared
    void UnRegisterCollierIds();

private:
    std::vector<int32_t> colliderIds;
};
