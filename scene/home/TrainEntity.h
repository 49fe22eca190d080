#pragma once
// The train that runs around the city. A tap changes its mood: it speeds up, brakes, whistles.

#include "scene/home/HomeDecorations.h"

class Animator;

enum class TrainState {
    Normal = 0,
    NormalWithWarning = 1,
    Accelerating = 2,
    FullSpeed = 3,
    SlowingDown = 4,
    Stopped = 5
};

class TrainEntity : public HomeDecoration {
public:
    TrainEntity() : HomeDecoration("TrainEntity") { SetEntityID(9990023); }

    TrainState State() const { return state; }
    void SetState(TrainState newState);

    void CreateRender(Ptr<Node> entityParent) override;
    void Tick() override;  // each frame
    void OnClick() override;
    void Clear() override;

private:
    void OnLoadOk(Ptr<Node> train);
    float Speed();  // of its animation; may bring the next state
    double InStateTime() const;
    void Sound(const char* name);

    const Ref<AssetBundleGameObjectProperty> train = Make<AssetBundleGameObjectProperty>("TrainLoader");
    Ref<Animator> animator;
    TrainState state{};
    double stateSince = 0;
};
