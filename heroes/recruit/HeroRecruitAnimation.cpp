/*
 * Plays the opening of the boxes that hold a draw's prizes, in a room of its own far from the
 * scene, and then hands the prizes to OnPlayCompleted. PlayAnimation builds the room and the
 * boxes, opens a view over them for taps and cards, and starts the intro; after it, taps lead to
 * OpenBox. That queues steps, such as a flight of the camera or an opening, which run one at a
 * time: each must see to it that NextStep is called, at once or later. The timers belong to the
 * view, so closing it stops a play at any point. The room is kept for the next play until Dispose.
 */
#include "heroes/recruit/HeroRecruitAnimation.h"

#include "app/audio/AudioSystem.h"
#include "assets/bundles/AssetBundleLoader.h"
#include "assets/content/AssetDownloader.h"
#include "config/types/GuideTarget.h"
#include "engine/anim/Animator.h"
#include "engine/anim/Tween.h"
#include "engine/reactive/MessageBroker.h"
#include "engine/time/Timer.h"
#include "engine/world/Camera.h"
#include "engine/world/Collider.h"
#include "foundation/basic/Agent.h"
#include "foundation/basic/logging/CriticalEvent.h"
#include "foundation/utils/ui/PointerEvents.h"
#include "heroes/recruit/GetHeroView.h"
#include "heroes/recruit/RecruitParts.h"
#include "progression/tutorial/GuideProvider.h"
#include "progression/tutorial/processes/StepProcesses.h"
#include "scene/camera/CameraEntity.h"
#include "scene/camera/CameraLayer.h"
#include "scene/core/SceneContext.h"
#include "scene/properties/InputIgnorProperty.h"
#include "ui/controls/input/UIEventPointer.h"

// Covers the room: takes the taps, and shows a card over each open box.
class HeroRecruitPlayAnimationView : public UIActionBarBaseView {
public:
    Callback<> onSkipClicked, onGuideClicked;
    Callback<Vector2> onTouched;

    void ShowHint(bool show) { mHint->SetActive(show); }

    // Cards are added in the order of opening, and each keeps the camera and the place that it
    // must follow.
    void AddDisplayItem(const Ref<ItemPresenterInfo>& info, Ptr<Camera> camera, Ptr<Node> target) {
        const auto card = AddSubitemToNode<ItemCardWithNumber>(mCards);
        card->SetContext(info);
        card->SetContextScaleSize({100, 100});
        card->Presenter()->SetClickActive(false);
        mCardModels.push_back({card, camera, target});
        // Without this the new card would stand in the wrong place until the next frame.
        PlaceCards();
    }

    // The back key stands in for the skip button, so it does nothing while the tutorial hides that
    // button.
    bool OnKeyBack() override {
        if (mSkipButton->IsActive()) onSkipClicked();
        return true;
    }

private:
    struct CardBindModel {
        Ref<ItemCardWithNumber> itemCard;
        Ref<Camera> camera;
        Ref<Node> target;
    };

    void OnCreateProvider() override { SetActionBar(EProviderType::None); }

    void OnBind(Binder& node) override {
        node("mTouch", mTapArea);
        node("mCards", mCards);
        node("mLblHint", mHint);
        node("mBtnSkip", mSkipButton, [this] { onSkipClicked(); });
        node("mGuideBtn", mGuideButton, [this] { onGuideClicked(); });
    }

    void OnInitGuideObjIdentify() override {
        mGuide.AddIdentify(mGuideButton, {Idientify_Index_Enum::Recruitanima_Item_7000520});
    }

    void OnInitializeComponent() override {
        // Either the guide's button or the skip button is there, never both: a taught play can't
        // be skipped.
        mGuideButton->SetActive(Recruiting::IsTaught());
        mSkipButton->SetActive(!Recruiting::IsTaught());
        const auto onClick = [this](PointerEvent* event) {
            if (event) onTouched(event->Position);
        };
        UGUIEvents::GetPointer(mTapArea)->onClick = {this, onClick};
        // The camera moves under the cards during flights, so they are placed anew each frame,
        // until the view is gone.
        Timer::EveryFrame({this, &HeroRecruitPlayAnimationView::PlaceCards}).AddTo(Disposables());
    }

    void PlaceCards() {
        for (const auto& [card, camera, target] : mCardModels) {
            const Vector3 middle = target->WorldPoint({0, 0.09f, 0});
            Vector2 place;
            // A point behind the camera also has a place on the screen, so a card there must be
            // hidden by its depth.
            card->Root()->SetActive(camera->WorldToScreen(middle).z > 0);
            if (Agent::WorldToRectTransformLocalPosition(mCards, camera, middle, place))
                card->Root()->SetLocalPosition({place.x, place.y, 0});
        }
    }

    Ref<Node> mTapArea, mCards, mSkipButton, mGuideButton;
    Ref<StyledText> mHint;
    std::vector<CardBindModel> mCardModels;
};

namespace {

// FlyTo uses the flight's length for both the movement and the wait, so the next step starts as
// the camera arrives.
constexpr double flightSeconds = 0.8, lastCardSeconds = 1;
// From the opening of a box until what it holds is shown.
constexpr double secondsToAHero = 1.9, secondsToAThing = 0.8;

bool IsHero(const ItemPresenterInfo& thing) { return thing.Category == EnumItemPresenterCategory::Hero; }

}  // namespace

HeroRecruitAnimationController::HeroRecruitAnimationController() = default;

// Loaded ahead, as PlayAnimation starts this sound together with the room.
void HeroRecruitAnimationController::OnMade() { Systems().Audio()->LoadPrepareLocalClip("pickhero3d"); }

// ---- the room ----

Ref<Node> HeroRecruitAnimationController::Instantiate(const std::string& name, Ptr<Node> parent) {
    CriticalEvent::Trace(CriticalEventType::UI, "Hero recruit load asset: " + name);
    auto handle = AssetBundleLoader::LoadPrefabAsDisposable(
        EnumLoaderType::Scene, AssetBundleLocator::CreateWithFix("HeroRecruit/Prefab/" + name), "");
    const Ref<Template> asset = handle.LoomEngineAsset();
    if (!asset) return nullptr;
    // Kept only for an asset that was found, and until Dispose, because the clones go on using
    // what the bundle holds.
    mBundles.Add(handle);
    return asset->Clone(parent, &asset->Name());
}

bool HeroRecruitAnimationController::LoadRoom() {
    // The stage is loaded last, so it tells whether the room is complete. If only the stage
    // failed, the next try keeps the room scene that it has.
    if (mStage) return true;
    if (!mRoomScene) mRoomScene = Instantiate("HeroRecruitRoomScene", nullptr);
    if (!mRoomScene) return false;
    mRoomScene->SetActive(false);
    mRoomScene->GetOrAdd<IgnorInputObject>();
    mRoomScene->SetPosition({5000, 0, 5000});  // far from the scene that is shown
    mStage = Instantiate("E_HeroRecruit", mRoomScene->Find("BoxPoint"));
    if (!mStage) return false;

    for (size_t number = 1; number <= sMaxItemCount; ++number) {
        // The nodes are named with two digits: P_01 to P_09, then P_10.
        const std::string digits = (number < 10 ? "0" : "") + std::to_string(number);
        const Ptr<Node> point = mStage->Find("BoxGroup/P_" + digits);
        const Ptr<BoxCollider> collider = point->Add<BoxCollider>();
        collider->Size = {0.15f, 0.2f, 0.1f};
        collider->Center = {0, 0.1f, 0};
        mBoxPlaces.push_back({point, mStage->Find("BoxGroup/Camera_" + digits), collider});
    }
    std::swap(mBoxPlaces[0], mBoxPlaces[2]);  // the first item gets the third box, the best place
    mMainCameraPoint = mStage->Find("Camera_anm/Main Camera");
    mSecondCameraPoint = mStage->Find("Camera_anm/Second Camera");
    // The room was switched off above, so a search among active nodes alone would miss the camera.
    mAnimatedCamera = mMainCameraPoint->GetBelow<Camera>(/*inactiveToo=*/true);

    mSceneCamera = Scenes().Layer<CameraLayer>()->ShownCamera();
    // Happens once, when the room is first loaded. HideRoom doesn't bring this camera back between
    // plays; Dispose does.
    if (mSceneCamera) mSceneCamera->HideCamera();
    return true;
}

// One index ties a prize, its box and its place together: mWon[i], mBoxes[i] and mBoxPlaces[i].
// Changing the order of one of them alone would show the wrong prize.
bool HeroRecruitAnimationController::BuildBoxes() {
    // No box can be hit by a tap until the intro has ended.
    for (const ItemBoxPosition& slot : mBoxPlaces) slot.Collider->SetEnabled(false);
    // Prizes beyond the last place get no box, but they are still among those handed over at the
    // end.
    for (size_t i = 0; i < std::min(mWon.size(), sMaxItemCount); ++i) {
        const auto hero = Cast<HeroCardInfo>(mWon[i]);
        if (hero && hero->Has3DPhoto())  // the model is shown once the box is open
            AssetDownloader::EnsureDownload(EnumLoaderType::Scene, HeroCardHelper::GetHero3DModelURL(hero->Icon3D));
        const std::string skin = AniSkin == EnumHeroRecruitAniSkin::LinkRecruit ? "_MS" : "";
        const Ref<Node> model =
            Instantiate((hero ? "E_HeroRecruit_Toybox" : "E_HeroRecruit_card") + skin, mBoxPlaces[i].Point);
        // Boxes made so far stay in mBoxes, and HideRoom destroys them when the caller ends the
        // play.
        if (!model) return false;
        mBoxes.push_back({model, model->Find(hero ? "particle" : "baodian01")});
        mBoxes.back().Particle->SetActive(false);
    }
    return true;
}

// Ends whatever is going on without calling OnPlayCompleted, and may be called when nothing is.
// The room stays loaded.
void HeroRecruitAnimationController::HideRoom() {
    mSteps.clear();
    // If this stayed set, OpenBox in the next play would wait for a step that no longer exists,
    // and no box would open.
    mIsStepRunning = false;
    for (const ItemBoxEntity& box : std::exchange(mBoxes, {})) Destroy(box.Model);
    // The tweens aren't among the view's timers, so they would go on moving the camera after it
    // closes.
    if (mAnimatedCamera) Tween::KillAll(mAnimatedCamera->GetNode());
    if (const auto view = std::exchange(mView, nullptr)) view->Close();  // and with it go the play's timers
    if (mRoomScene) mRoomScene->SetActive(false);
}

void HeroRecruitAnimationController::Dispose() {
    CriticalEvent::Trace(CriticalEventType::UI, "HeroRecruitAnimationController.Dispose");
    // Dropped first, so that nothing is reported to an owner that is letting go of the play.
    OnPlayCompleted = nullptr;
    HideRoom();
    if (mRoomScene) Destroy(mRoomScene);
    // Comes after the room is destroyed, as its nodes use assets from these bundles.
    mBundles.Clear();
    if (const auto camera = std::exchange(mSceneCamera, nullptr)) camera->ShowCamera();
}

// ---- a play ----

void HeroRecruitAnimationController::PlayAnimation(const ItemPresenterInfoList& showItems) {
    // Nothing to show: a running play goes on, and OnPlayCompleted isn't called.
    if (showItems.empty()) return;
    HideRoom();
    mWon = showItems;
    // When something can't be loaded, the play ends at once, but the prizes still reach
    // OnPlayCompleted.
    if (!LoadRoom() || !BuildBoxes()) return EndAnimation();
    Systems().Audio()->PlayUIAudio("pickhero3d");

    // Must come before StartIntro, because After ties each timer to this view.
    mView = Recruiting::OpenScreen<HeroRecruitPlayAnimationView>();
    mView->onSkipClicked = {this, &HeroRecruitAnimationController::EndAnimation};
    mView->onGuideClicked = {this, [this] { OpenBox(0); }};
    mView->onTouched = {this, &HeroRecruitAnimationController::OnTouch};
    mRoomScene->SetActive(true);
    StartIntro();
}

void HeroRecruitAnimationController::StartIntro() {
    mMainCameraPoint->SetActive(!IsSingle());
    mSecondCameraPoint->SetActive(IsSingle());
    const Ptr<Node> eye = mAnimatedCamera->GetNode();
    // The last play may have left the camera at a box. Under the animated point, with no offset of
    // its own, it follows the intro again.
    eye->SetParent(IsSingle() ? mSecondCameraPoint : mMainCameraPoint);
    eye->SetLocalPosition({});
    eye->SetLocalRotation({});
    const Ptr<Animator> rig = mStage->Get<Animator>();
    rig->Play("E_HeroRecruit_Anm");
    // The length is read after Play, so that it is that of the intro.
    After(rig->StateLength(), [this] { OnIntroEnd(); });
}

void HeroRecruitAnimationController::OnIntroEnd() {
    // The tutorial then points at a button of its own, which opens the box.
    if (GuideProvider::IsInTutorial() && Recruiting::IsTaught())
        return MessageBroker::Publish(HeroRecruitBoxAnimationEnd());
    // Only places that got a box: after a single draw the others stay off.
    for (size_t i = 0; i < mBoxes.size(); ++i) mBoxPlaces[i].Collider->SetEnabled(true);
    mView->ShowHint(true);
}

Vector2 HeroRecruitAnimationController::BoxOnScreen(size_t index) const {
    // Throws when there is no such place, as before the room is loaded.
    const ItemBoxPosition& slot = mBoxPlaces.at(index);
    return mAnimatedCamera->WorldToScreen(slot.Point->WorldPoint(slot.Collider->Center)).XY();
}

void HeroRecruitAnimationController::OnTouch(Vector2 point) {
    // The ray may pass through several things; the first hit that belongs to a box decides, and
    // other hits are passed over.
    for (const RayHit& hit : Raycast::All(mAnimatedCamera->ScreenRay(point)))
        for (size_t i = 0; i < mBoxes.size(); ++i)
            if (hit.collider.Raw() == mBoxPlaces[i].Collider.Raw()) return OpenBox(i);
}

// Marks the box at once but only queues its opening, so taps made during a hero's steps are kept
// and played in their order. A hero among ten takes three steps: fly to the box, open it, fly
// back. A thing takes one, and the camera stays.
void HeroRecruitAnimationController::OpenBox(size_t index) {
    // The guide's button comes here without a ray, so a second tap on it must be stopped here.
    if (index >= mBoxes.size() || mBoxes[index].IsOpened) return;
    mBoxes[index].IsOpened = true;
    mBoxPlaces[index].Collider->SetEnabled(false);
    mView->ShowHint(false);

    const bool isHero = IsHero(*mWon[index]);
    if (isHero) Queue([=, this] { FlyTo(mBoxPlaces[index].CameraPoint); });
    Queue([=, this] {
        Open(index);
        if (!isHero) NextStep();  // only a hero makes the other boxes wait
    });
    // Runs only after the hero's view is closed, since Reveal holds back the next step until then.
    if (isHero && !IsSingle()) Queue([this] { FlyTo(mMainCameraPoint); });
    // The boxes are marked when tapped, so this is true at the last tap, though openings may still
    // be queued. The end is queued behind them.
    if (std::ranges::all_of(mBoxes, &ItemBoxEntity::IsOpened))
        // The last card is seen for a moment; a single box shows none.
        Queue([=, this] {
            // A thing's step ends before its card is shown, so that time is added; a hero's has
            // already passed. Last of ten, a thing waits 0.8 + 1 = 1.8 seconds and a hero 1;
            // alone, a thing waits 0.8 and a hero 0.
            After((isHero ? 0 : secondsToAThing) + (IsSingle() ? 0 : lastCardSeconds), [this] { EndAnimation(); });
        });
    // While a step runs, its own call of NextStep will reach what was queued here; starting now
    // would run two at once.
    if (!mIsStepRunning) NextStep();
}

void HeroRecruitAnimationController::EndAnimation() {
    HideRoom();
    // Both are emptied before the call, so the callback runs once and may itself start another
    // play. Each play needs its callback set anew.
    std::exchange(OnPlayCompleted, nullptr)(std::exchange(mWon, {}));
}

// ---- steps ----

void HeroRecruitAnimationController::NextStep() {
    mIsStepRunning = !mSteps.empty();
    if (!mIsStepRunning) return;
    // Taken out of the queue before it runs, because a step may call NextStep itself, or end the
    // play and clear the queue.
    const std::function<void()> step = std::move(mSteps.front());
    mSteps.pop_front();
    step();
}

// Needs an open view. Once HideRoom has closed it, none of these calls comes any more.
void HeroRecruitAnimationController::After(double seconds, std::function<void()> call) {
    Timer::After(seconds, {this, std::move(call)}).AddTo(mView->Disposables());
}

void HeroRecruitAnimationController::FlyTo(Ptr<Node> point) {
    Tween::Move(mAnimatedCamera->GetNode(), point->Position(), flightSeconds)->SetEase(Ease::OutExpo);
    Tween::Turn(mAnimatedCamera->GetNode(), point->Rotation(), flightSeconds);
    // The timer, not the tween, ends the step.
    After(flightSeconds, [this] { NextStep(); });
}

void HeroRecruitAnimationController::Open(size_t index) {
    const ItemBoxEntity& box = mBoxes[index];
    const Ptr<Animator> animator = box.Model->Get<Animator>();
    if (animator) animator->Play("play");
    box.Particle->SetActive(true);
    Systems().Audio()->PlayUIAudio("battery_deposit");
    // Holds the model itself, as the reference to the box would not outlast the list. Without an
    // animator the model goes when a thing's card appears.
    After(animator ? animator->StateLength() : secondsToAThing, [model = box.Model] { model->SetActive(false); });
    After(IsHero(*mWon[index]) ? secondsToAHero : secondsToAThing, [=, this] { Reveal(index); });
}

// After a hero, the other boxes wait until the hero's view is closed.
void HeroRecruitAnimationController::Reveal(size_t index) {
    if (!IsSingle()) mView->AddDisplayItem(mWon[index], mAnimatedCamera, mBoxPlaces[index].Point);
    Systems().Audio()->PlayUIAudio("get_reward");
    const auto hero = Cast<HeroCardInfo>(mWon[index]);
    // For a thing, OpenBox has already moved on to the next step; doing so here too would start
    // one too many.
    if (!hero) return;
    // The next step waits a frame: until then that view is being closed.
    Recruiting::Heroes().ShowGetHeroView({hero})->OnViewClosed.AddListener(
        {mView, [this] { After(0, [this] { NextStep(); }); }});
}
