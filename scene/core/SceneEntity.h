#pragma once
// What a layer shows in its scene, and who keeps it.

#include <functional>
#include <vector>

#include "engine/core/Log.h"
#include "engine/core/OrderedMap.h"
#include "engine/time/Clock.h"
#include "scene/core/SceneLayer.h"

class SceneObjectContext;

class BindingPropertyEntity : public Counted {
public:
    explicit BindingPropertyEntity(EntityType type = EntityType::None) : type(type) {}

    virtual void Tick() {}  // each period of its layer while the scene is entered
    virtual void Pending() {}
    virtual void SetSceneContext(SceneObjectContext& context) { sceneContext = &context; }
    virtual void Clear() {}

    SceneObjectContext& SceneContext() const { return *sceneContext; }
    EntityType GetEntityType() const { return type; }
    int32_t EntityID() const { return entityId; }
    void SetEntityID(int32_t id) { entityId = id; }

private:
    SceneObjectContext* sceneContext = nullptr;
    EntityType type;
    int32_t entityId = 0;
};

// Creates entities with ids that are never used again, finds, walks and clears them. What is added or removed during a
// walk doesn't disturb it.
template <class T>
class EntityManager {
public:
    explicit EntityManager(SceneObjectContext& context) : context(context) {}

    template <class E = T, class... Args>
    Ref<E> CreateEntity(Args&&... args) {
        Ref<E> entity = Make<E>(std::forward<Args>(args)...);
        entity->SetSceneContext(context);
        entity->SetEntityID(++lastId);
        entities[lastId] = entity;
        return entity;
    }
    void AddEntity(const Ref<T>& entity) { entities.Set(entity->EntityID(), entity); }  // one taken out before
    // Takes it out without clearing it.
    void RemoveEntity(Ptr<T> entity) {
        if (entity.WasSet()) entities.Remove(entity->EntityID());
    }
    Ptr<T> TryGetEntity(int32_t id) const { return entities.Get(id); }
    Ptr<T> TryGetEntity(const std::function<bool(T&)>& matches) const {
        for (const auto& [id, entity] : entities)
            if (matches(*entity)) return entity;
        return nullptr;
    }
    template <class E = T>
    void Foreach(const std::type_identity_t<std::function<void(E&)>>& action) const {
        for (const Ref<T>& entity : entities.Values())
            if (Ptr<E> match = Cast<E>(entity); match.WasSet()) action(*match);
    }
    size_t Count() const { return entities.Count(); }
    void Clear() {
        for (const Ref<T>& entity : std::exchange(entities, {}).Values())
            Guard("clearing an entity", [&] { entity->Clear(); });
    }

private:
    SceneObjectContext& context;
    OrderedMap<int32_t, Ref<T>> entities;
    int32_t lastId = 0;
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
        entityMgr.Foreach([](T& entity) { Guard("an entity's tick", [&] { entity.Tick(); }); });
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
