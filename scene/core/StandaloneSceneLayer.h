#pragma once
// The base of layers that hold entities.

#include "engine/time/Clock.h"
#include "scene/core/EntityManager.h"
#include "scene/core/SceneLayer.h"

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

    float Duration = 1;                       // seconds between two ticks of the entities
    static constexpr float PendingScale = 2;  // Duration is multiplied by it in OnPending

private:
    EntityManager<T> entityMgr;
    double lastTick = 0;
};
