#include "progression/tutorial/views/GuideView.h"

#include "engine/anim/Tween.h"
#include "engine/reactive/MessageBroker.h"
#include "engine/time/Timer.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Events.h"
#include "engine/ui/Image.h"
#include "engine/ui/PressMemory.h"
#include "foundation/basic/Agent.h"
#include "login/LoginSystem.h"
#include "progression/tutorial/GuideProvider.h"
#include "progression/tutorial/processes/StepProcesses.h"
#include "progression/tutorial/views/FreePlace.h"
#include "scene/camera/CameraEntity.h"
#include "towerdefence/game/guide/GuideMask.h"
#include "ui/ViewParts.h"
#include "ui/alerts/UIYesNoAlert.h"
#include "ui/cells/GuideHand.h"
#include "ui/core/UIButton.h"

namespace {
constexpr float leastHandSize = 120;
}

Ref<GuideView> GuideView::Open() {
    GuideProvider::CloseEmptyMask();
    const Ref<GuideView> view = UIManager::CreateView<GuideView>(ViewLayer::Cover);
    Systems().Guide()->GuideView = view;
    return view;
}

void GuideView::OnBind(Binder& node) {
    node("mCover", &GuideView::OnClickCover);
    node("mGuideNode", mHandPlace);
    node("SkipNode", mSkipButton, &GuideView::OnClickSkip);

    Ref<Node> veil;
    node("mVeil", veil);
    mVeil = veil->Add<TD::GuideMask>();
    mVeil->SetHitTarget(false);
    mVeil->SetColor({0, 0, 0, 0});
    mVeil->m_Shape = TD::GuideMaskShape::ELLIPSE;
}

void GuideView::OnInitializeComponent() {
    constexpr double secondsUntilOffer = 10;
    const auto offer = [this] {
        mSkipButton->SetActive(true);
        MoveToFreePlace(mSkipButton);
    };
    Timer::After(secondsUntilOffer, {this, offer}).AddTo(Disposables());
}

// Only the hand takes a press now, wherever its target would: "Tap to continue" means the whole screen. Another one
// beside it is answered.
void GuideView::OnClickCover() {
    if (mHand && mTarget && mTarget->Get<BesideWindow>())
        Click(mHand->Root());
    else if (mHand)
        ShowWhereToPress();
    MessageBroker::Publish(GuideViewClickMessage());
}

// Darkens all but the target for a moment, and the hand leaps up.
void GuideView::ShowWhereToPress() {
    constexpr float leap = 1.8f, darkness = 0.75f;
    constexpr double leapSeconds = 0.5, darkSeconds = 1.5;
    const Ref<Node> drawn = mHand->Root()->Child(0);
    drawn->SetLocalScale(Vector3::One * leap);
    Tween::Scale(drawn, Vector3::One, leapSeconds)->SetEase(Ease::OutBack);

    const auto darken = [veil = mVeil.Raw()](float alpha) { veil->SetColor({0, 0, 0, alpha}); };
    Tween::KillAll(mVeil);
    Tween::Value<float>(mVeil, darkness, 0, darkSeconds, darken)->SetEase(Ease::InCubic);
}

void GuideView::ShowFinger(Ptr<Node> target, EnumGuideType guideType, Callback<> goNext, Vector2 offset) {
    if (!target) return;  // it has gone while the camera went there
    mTarget = target;
    mGuideType = guideType;
    mOffset = offset;
    mHand = AddSubitemToNode<GuideHand>(mHandPlace);
    mHand->Root()->FindDeep("Image_shouzhi")->Get<Image>()->SetHitTarget(true);
    AddButton(mHand->Root(), std::move(goNext));
    PlaceHand();
    Timer::EveryFrame({this, &GuideView::PlaceHand}).AddTo(Disposables());  // windows slide, and are laid out late
}

GuideView::TargetArea GuideView::FindTarget() const {
    constexpr Vector2 withBubble{160, 360};  // a bubble above a building is pressed for it, too
    if (mGuideType == EnumGuideType::UIVIEW) {
        const auto placeOf = [this](Vector2 part) {
            const Vector2 point = (part - mTarget->Pivot()) * mTarget->Size();
            return mTarget->WorldPoint({point.x, point.y, 0});
        };
        return {Agent::GetUICamera()->WorldToScreen(placeOf({0.5f, 0.5f})).XY(),
                (mHandPlace->LocalPoint(placeOf({1, 1})) - mHandPlace->LocalPoint(placeOf({0, 0}))).XY()};
    }
    Ptr<CameraEntity> camera = GuidedCamera();
    if (!camera) return {{}, withBubble};
    return {camera->GetCamera()->Target()->WorldToScreen(mTarget->Position()).XY(), withBubble};
}

// The hand is the button, and takes a tap wherever its target would.
void GuideView::PlaceHand() {
    constexpr float clearAround = 1.25f;
    if (!mTarget) return;
    const auto [onScreen, size] = FindTarget();
    Vector2 place;
    if (!Canvas::LocalPoint(mHandPlace, onScreen + mOffset, place)) return;
    mHand->SetSize({std::max(size.x, leastHandSize), std::max(size.y, leastHandSize)});
    mHand->SetPosition(place);
    mVeil->_Center = place;
    mVeil->_Width = mHand->GetSize().x * clearAround;
    mVeil->_Height = mHand->GetSize().y * clearAround;
    mVeil->Apply();
    if (mGuideType == EnumGuideType::Entity)
        TurnToRoom(place);
    else
        TouchEdgeOnceStill(place, size);
}

// In the scene the hand points up at its target from below, unless it would leave the screen there.
void GuideView::TurnToRoom(Vector2 place) {
    const bool hasRoomBelow = place.y - leastHandSize * 0.75f > -mHandPlace->Size().y / 2;
    mHand->SetDirection(hasRoomBelow ? 0 : 180, /*flip=*/false);
}

// Windows slide in, and menus grow. Only then the hand moves from the middle of a control to its edge.
void GuideView::TouchEdgeOnceStill(Vector2 place, Vector2 size) {
    const Vector2 lastPlace = std::exchange(mLastPlace, place), lastSize = std::exchange(mLastSize, size);
    if (Distance(place, lastPlace) + Distance(size, lastSize) > 1)
        mIsAtEdge = false;
    else if (!std::exchange(mIsAtEdge, true))
        mHand->TouchEdge(size);
}

void GuideView::Click(Ptr<Node> target) {
    PointerEvent event;
    EventSystem::Send<TakesClick>(target, [&](TakesClick& control) { control.OnPointerClick(&event); });
}

void GuideView::OnClickSkip() {
    const auto skip = [] {
        Systems().Guide()->GuideExecutive.StopCurrentSection(/*closeInterruptView=*/true);
        GuideProvider::EndGuideInNewer();
        // Wherever the lesson was, a new login clears all that it has opened or locked.
        LoginSystem::Relogin(ShowLoadingView | WithoutTestUi, EnumLoginJumpTarget::Home, "SkipNode.ClickSkip");
    };
    UIManager::CreateConfirmAlert(Lang::GetString("guide_skip_warnning"), skip, "", {ViewLayer::Cover});
}
