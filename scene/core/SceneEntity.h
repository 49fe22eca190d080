#pragma once
// What a layer shows in its scene, and the part of it that a finger can touch.

#include "scene/input/SingleTouch.h"
#include "scene/properties/processes/ProcessProperty.h"

class Collider;
class SceneObjectContext;

class BindingPropertyEntity : public Counted {
public:
    explicit BindingPropertyEntity(EntityType type = EntityType::None) : type(type) {}

    virtual void Tick() {}     // each period of its layer while the scene is entered
    virtual void Pending() {}  // likewise until it is first entered; no entity needs it so far
    virtual void SetSceneContext(SceneObjectContext& context) { sceneContext = &context; }
    virtual void Clear() {
        if (process) process->Clear();
    }

    SceneObjectContext& SceneContext() const { return *sceneContext; }
    EntityType GetEntityType() const { return type; }
    int32_t EntityID() const { return entityId; }
    void SetEntityID(int32_t id) { entityId = id; }
    // What it does over time, run on its scene's routine object. Most entities never ask for theirs.
    LinkedProcessProperty& Process() {
        if (!process) process = Make<LinkedProcessProperty>();
        return *process;
    }

private:
    SceneObjectContext* sceneContext = nullptr;
    Ref<LinkedProcessProperty> process;
    EntityType type;
    int32_t entityId = 0;
};

// The base of entities that a finger can touch: their colliders are known to the scene's input while they are shown.
class SceneEntity : public BindingPropertyEntity, public ITouchable {
public:
    using BindingPropertyEntity::BindingPropertyEntity;

    std::vector<int32_t> GetColliderIds() const override { return colliderIds; }
    void AddAndCommitColliders(const std::vector<Ref<Collider>>& colliders);  // in place of the earlier ones
    void RegisterCollierIds();  // again, after the input was cleared or UnRegisterCollierIds
    void UnRegisterCollierIds();

private:
    std::vector<int32_t> colliderIds;
};
