#pragma once
// The train that runs around the city. A tap changes its mood: it speeds up, brakes, whistles.

#include "config/types/BuildingType.h"
#include "scene/home/HomeDecorations.h"

class Animator;

enum TRAIN_STATE {
    TRAIN_STATE_NORMAL = 0,
    TRAIN_STATE_NORMAL_WITH_WARNING = 1,
    TRAIN_STATE_ACCELERATING = 2,
    TRAIN_STATE_FULL_SPEED = 3,
    TRAIN_STATE_SLOWING_DOWN = 4,
    TRAIN_STATE_STOPPED = 5
};

class TrainEntity : public HomeDecoration {
public:
    TrainEntity() : HomeDecoration("TrainEntity") { SetEntityID(static_cast<int32_t>(EnumBuildingType::Train)); }

    TRAIN_STATE State() const { return state; }
    void SetState(TRAIN_STATE newState);

    void CreateRender(Ptr<Node> entityParent) override;
    void Tick() override;  // each frame
    void OnClick() override;
    void Clear() override;

private:
    void OnModelLoaded(Ptr<Node> train);
    void HangGifts(Node& train);  // on its wagons, while the train gift is on offer
    float AdvanceSpeed();         // of its animation; may bring the next state
    double SecondsInState() const;
    void PlaySoundEffect(const char* name);

    const Ref<AssetBundleGameObjectProperty> loader = Make<AssetBundleGameObjectProperty>("TrainLoader");
    RefList<AssetBundleGameObjectProperty> gifts;
    Ref<Animator> animator;
    Ref<Node> wagon;  // the source of its sounds
    TRAIN_STATE state{};
    double stateSince = 0;
};
