#include "scene/home/TrainEntity.h"

#include "app/KelSystemManager.h"
#include "app/audio/AudioSystem.h"
#include "engine/anim/Animator.h"
#include "engine/core/Random.h"
#include "engine/world/Collider.h"
#include "scene/core/SceneSystem.h"

namespace {

constexpr float normalSpeed = 1, maxSpeed = 2, acceleration = 3;
constexpr double lasts = 5;  // seconds at full speed, and at a stop

constexpr const char* sounds[] = {nullptr,         "train_warning2", "train_warning",
                                  "train_warning", "train_break",    "train_on_platform"};  // when a state begins

}  // namespace

void TrainEntity::CreateRender(Ptr<Node> entityParent) {
    HomeDecoration::CreateRender(entityParent);
    train->ReAsyncloadSelfAsset(EnumLoaderType::Scene, Root(),
                                AssetBundleLocator::Create("train_9990023/res.assetbundle"), "Train_prefab",
                                {this, &TrainEntity::OnLoadOk});
}

void TrainEntity::OnLoadOk(Ptr<Node> loaded) {
    if (!loaded.WasSet()) return;
    loaded->SetParent(Root(), false);
    AddAndCommitColliders(loaded->GetAllBelow<Collider>());
    animator = loaded->GetBelow<Animator>();
    if (animator) animator->Play("play");
}

void TrainEntity::Clear() {
    UnRegisterCollierIds();
    train->DestroyTarget();
    animator = nullptr;
    HomeDecoration::Clear();
}

void TrainEntity::SetState(TrainState newState) {
    if (newState == state) return;
    if (state == TrainState::Stopped) Sound("train_start");
    state = newState;
    stateSince = Clock::GameTime();
    if (const char* sound = sounds[static_cast<int>(state)]) Sound(sound);
}

double TrainEntity::InStateTime() const { return Clock::GameTime() - stateSince; }

float TrainEntity::Speed() {
    const auto change = static_cast<float>(InStateTime()) * acceleration;
    switch (state) {
        case TrainState::Accelerating:
            if (normalSpeed + change < maxSpeed) return normalSpeed + change;
            SetState(TrainState::FullSpeed);
            return maxSpeed;
        case TrainState::FullSpeed: return maxSpeed;
        case TrainState::SlowingDown:
            if (normalSpeed - change > 0) return normalSpeed - change;
            SetState(TrainState::Stopped);
            return 0;
        case TrainState::Stopped: return 0;
        default: return normalSpeed;
    }
}

void TrainEntity::Tick() {
    if (!animator) return;
    animator->Speed = Speed();
    if (state == TrainState::FullSpeed && InStateTime() >= lasts) SetState(TrainState::Normal);
    if (state == TrainState::Stopped && InStateTime() > lasts) SetState(TrainState::Accelerating);
}

void TrainEntity::OnClick() {
    if (Systems().Scene()->IsInVisitLayer()) return;
    SetState(static_cast<TrainState>(Random::Range(0, static_cast<int32_t>(std::size(sounds)))));
}

void TrainEntity::Sound(const char* name) {
    if (Ptr<AudioSystem> audio = Systems().Audio(); audio.WasSet()) audio->PlayEffect3D(name, train->Target());
}
