/*
 * Runs the train that circles the city as an animation whose speed depends on a small state
 * machine. The model loads in the background, and until it is there Tick does nothing. A tap picks
 * a state at random, and Tick lets the passing moods run out: a stop leads over acceleration to
 * full speed and then back to normal. Gifts hang on the train in the player's own city while the
 * shop has an offer for them.
 */
#include "scene/home/TrainEntity.h"

#include "app/KelSystemManager.h"
#include "app/audio/AudioSystem.h"
#include "engine/anim/Animator.h"
#include "engine/core/Random.h"
#include "engine/time/Clock.h"
#include "engine/world/Collider.h"
#include "player/PlayerSystem.h"
#include "player/decorations/PersonalDecoProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/TrainGiftDataProvider.h"
#include "scene/core/SceneSystem.h"

namespace {

constexpr float normalSpeed = 1, maxSpeed = 2, acceleration = 3;  // of its animation
constexpr double moodSeconds = 5;                                 // at full speed, and at a stop

constexpr const char* sounds[] = {nullptr,       "train_warning2",   "train_warning", "train_warning",
                                  "train_break", "train_on_platform"};  // when a state begins, by TRAIN_STATE

// The folder of its bundle.
std::string ModelOfTrain() {
    // Without a player or a chosen train decoration, the built-in folder name is used.
    Ptr<PlayerSystem> player = Systems().Player();
    auto look =
        player != nullptr ? player->PersonalDecoProvider().GetDefaultInfo(EnumPersonalCategory::Train) : nullptr;
    return look != nullptr ? std::string(look->Config->Pic2) : "train_9990023";
}

}  // namespace

void TrainEntity::CreateRender(Ptr<Node> entityParent) {
    HomeDecoration::CreateRender(entityParent);
    loader->ReAsyncloadIndependentAsset(EnumLoaderType::Scene,
                                        AssetBundleLocator::Create(ModelOfTrain() + "/res.assetbundle"), "Train_prefab",
                                        {this, &TrainEntity::OnModelLoaded});
}

void TrainEntity::OnModelLoaded(Ptr<Node> loaded) {
    if (loaded == nullptr) return;
    // The model takes its place relative to the render node instead of keeping the one it had in
    // the world.
    loaded->SetParent(Render()->Target(), /*keepWorldPlace=*/false);
    wagon = loaded->FindDeep("Dummy002");
    AddAndCommitColliders(loaded->GetAllBelow<Collider>());
    animator = loaded->GetBelow<Animator>();
    if (animator) animator->Play("play");
    HangGifts(*loaded);
}

void TrainEntity::HangGifts(Node& train) {
    // Cleared first, so hanging them again doesn't pile up, and a visited city or an offer that is
    // over leaves none.
    gifts.clear();
    Ptr<IAPSystem> purchases = Systems().IAP();
    if (Systems().Scene()->IsInVisitLayer() || purchases == nullptr) return;
    if (!purchases->TrainGiftDataProvider.CanShowTrainGift()) return;
    for (const char* name : {"Dummy002GiftRoot", "Dummy003GiftRoot"}) {
        Ptr<Node> root = train.FindDeep(name);
        // A train model may lack one of the places; the other still gets its gift.
        if (root == nullptr) continue;
        root->SetActive(true);
        gifts.push_back(Make<AssetBundleGameObjectProperty>("Gift"));
        gifts.back()->ReAsyncloadSelfAsset(EnumLoaderType::Scene, root,
                                           AssetBundleLocator::Create("gift/res.assetbundle"), "giftcase_prefab",
                                           nullptr);
    }
}

void TrainEntity::Clear() {
    // The colliders are unregistered while the model they belong to still exists.
    UnRegisterCollierIds();
    gifts.clear();
    loader->DestroyTarget();
    animator = nullptr;
    wagon = nullptr;
    HomeDecoration::Clear();
}

void TrainEntity::SetState(TRAIN_STATE newState) {
    if (newState == state) return;
    // Leaving a stop has a sound of its own, played in addition to that of the new state. The old
    // state must be checked before it is overwritten.
    if (state == TRAIN_STATE_STOPPED) PlaySoundEffect("train_start");
    state = newState;
    stateSince = Clock::GameTime();
    if (const char* sound = sounds[state]) PlaySoundEffect(sound);
}

double TrainEntity::SecondsInState() const { return Clock::GameTime() - stateSince; }

float TrainEntity::AdvanceSpeed() {
    // The speed follows from the time in the state, not from the previous frame. After 0.2 seconds
    // the change is 0.6, giving 1.6 when accelerating and 0.4 when slowing down; both reach their
    // limit after a third of a second. Both start from the normal speed, whatever the speed was
    // before.
    const auto change = static_cast<float>(SecondsInState()) * acceleration;
    switch (state) {
        case TRAIN_STATE_ACCELERATING:
            if (normalSpeed + change < maxSpeed) return normalSpeed + change;
            SetState(TRAIN_STATE_FULL_SPEED);
            return maxSpeed;
        case TRAIN_STATE_FULL_SPEED: return maxSpeed;
        case TRAIN_STATE_SLOWING_DOWN:
            if (normalSpeed - change > 0) return normalSpeed - change;
            SetState(TRAIN_STATE_STOPPED);
            return 0;
        case TRAIN_STATE_STOPPED: return 0;
        default: return normalSpeed;
    }
}

void TrainEntity::Tick() {
    // The clock of the state goes on without a model, but no state changes here until the animator
    // is there.
    if (!animator) return;
    animator->Speed = AdvanceSpeed();
    // Full speed and a stop last five seconds each. The speed set above is still that of the old
    // state; the new one shows in the next frame.
    if (state == TRAIN_STATE_FULL_SPEED && SecondsInState() >= moodSeconds) SetState(TRAIN_STATE_NORMAL);
    if (state == TRAIN_STATE_STOPPED && SecondsInState() >= moodSeconds) SetState(TRAIN_STATE_ACCELERATING);
}

void TrainEntity::OnClick() {
    if (Systems().Scene()->IsInVisitLayer()) return;
    if (Ptr<IAPSystem> shop = Systems().IAP(); shop && shop->TrainGiftDataProvider.CanShowTrainGift())
        shop->ShowTrainGiftView();
    constexpr int32_t stateCount = std::size(sounds);
    // Drawing the state it is already in changes nothing and makes no sound, because SetState
    // returns early.
    SetState(static_cast<TRAIN_STATE>(Random::Range(0, stateCount)));
}

void TrainEntity::PlaySoundEffect(const char* name) {
    if (Ptr<AudioSystem> audio = Systems().Audio(); audio != nullptr) audio->PlayEffect3D(name, wagon);
}
