#pragma once
// The scene of the tower defence: it starts the game, and saves and ends it.

#include "scene/core/SceneLayer.h"

class TDLayer : public ILayerInterface {
public:
    explicit TDLayer(SceneObjectContext& context) : ILayerInterface(context, SceneType::TDBattle, LayerType::Scene) {}

    void OnUpdate() override;
    Routine OnEntering(SceneType from, SceneType to) override;
    Routine OnPostEnter(SceneType from, SceneType to) override;
    Routine OnPreExit(SceneType to) override;
    Routine OnPostExit(SceneType to) override;
    void OnPreLeave() override;
};
