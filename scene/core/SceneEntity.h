#pragma once
// What a layer shows in its scene.

#include "engine/time/Clock.h"
#include "scene/core/EntityManager.h"
#include "scene/core/SceneLayer.h"
#include "scene/properties/processes/ProcessProperty.h"

class BindingPropertyEntity : public Counted {
public:
    explicit BindingPropertyEntity(EntityType type = EntityType::None) : type(type) {}

    virtual void Tick() {}  // each period of its layer while the scene is entered
    virtual void Pending() {}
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

// The base of layers that hold entities.
template <class T>
class StandaloneSceneLayer : public ILayerInterface {
public:
    StandaloneSceneLayer(SceneObjectContext& context, SceneType type, LayerType layerType = LayerType::Scene)
        : ILayerInterface(context, type, layerType), entityMgr(context) {}

    EntityManager<T>& EntityMgr() { return entityMgr; }

    void OnUpdate() override {
        if (!PeriodIsOver(Duration)) return;
        for (const auto entities = entityMgr.Container.Array(); const Ref<T>& entity : *entities)
            Guard("an entity's tick", [&] { entity->Tick(); });
    }
    void OnDestroy() override { entityMgr.Clear(); }

protected:
    // Measured in real time from the last tick: a long frame gives one, never several.
    bool PeriodIsOver(double period) {
        if (Clock::RealTime() - lastTick < period) return false;
        lastTick = Clock::RealTime();
        return true;
    }

    static constexpr float PendingScale = 2;
    float Duration = 1;  // seconds between two ticks of the entities

private:
    EntityManager<T> entityMgr;
    double lastTick = 0;
};
