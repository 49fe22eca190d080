#include "progression/tutorial/views/GuideView.h"

#include "engine/anim/Tween.h"
#include "engine/reactive/MessageBroker.h"
#include "engine/time/Timer.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Events.h"
#include "engine/ui/Image.h"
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

Ref<GuideView> GuideView::Open() {
    GuideProvider::CloseEmptyMask();
    return Systems().Guide()->GuideView = UIManager::CreateView<GuideView>(ViewLayer::Cover);
}

void GuideView::OnBind(Binder& node) {
    node("mCover", &GuideView::ClickCover);
    node("mGuideNode", mGuideNode);
    node("SkipNode", mSkipNode, &GuideView::ClickSkip);

    Ref<Node> veil;
    node("mVeil", veil);
    mVeil = veil->Add<TD::GuideMask>();
    mVeil->SetHitTarget(false);
    mVeil->SetColor({0, 0, 0, 0});
    mVeil->m_Shape = TD::GuideMaskShape::ELLIPSE;
}

void GuideView::OnInitializeComponent() {
    constexpr double stayTime = 10;
    const auto offer = [this] {
        mSkipNode->SetActive(true);
        MoveToFreePlace(mSkipNode);
    };
    Timer::After(stayTime, {this, offer}).AddTo(Disposables());
}

// Nothing else takes a press now: all but the target darkens for a moment, and the hand leaps up, so that he sees where
// to.
void GuideView::ClickCover() {
    constexpr float leap = 1.8f, darkness = 0.75f;
    constexpr double darkSeconds = 1.5;
    if (mHand) {
        const Ref<Node> drawn = mHand->Root()->Child(0);
        drawn->SetLocalScale(Vector3::One * leap);
        Tween::Scale(drawn, Vector3::One, 0.5)->SetEase(Ease::OutBack);

        const auto darken = [veil = mVeil.Raw()](float alpha) { veil->SetColor({0, 0, 0, alpha}); };
        Tween::KillAll(mVeil);
        Tween::Value<float>(mVeil, darkness, 0, darkSeconds, darken)->SetEase(Ease::InCubic);
    }
    MessageBroker::Publish(GuideViewClickMessage());
}

void GuideView::ShowFinger(Ptr<Node> target, EnumGuideType guideType, Callback<> goNext, Vector2 offset) {
    if (!target) return;  // it has gone while the camera went there
    mTarget = target;
    mGuideType = guideType;
    mOffset = offset;
    mHand = AddSubitemToNode<GuideHand>(mGuideNode);
    mHand->Root()->FindDeep("Image_shouzhi")->Get<Image>()->SetHitTarget(true);
    AddButton(mHand->Root(), std::move(goNext));
    PlaceHand();
    Timer::EveryFrame({this, &GuideView::PlaceHand}).AddTo(Disposables());  // windows slide, and are laid out late
}

// The hand is the button, and takes a tap wherever its target would.
void GuideView::PlaceHand() {
    constexpr Vector2 handSize{120, 120}, withBubble{160, 360};  // a bubble above a building is pressed for it, too
    constexpr float clearAround = 1.25f;
    if (!mTarget) return;
    Vector3 onScreen;
    Vector2 size = withBubble;
    if (mGuideType == EnumGuideType::UIVIEW) {
        const auto placeOf = [this](Vector2 part) {
            const Vector2 point = (part - mTarget->Pivot()) * mTarget->Size();
            return mTarget->WorldPoint({point.x, point.y, 0});
        };
        onScreen = Agent::GetUICamera()->WorldToScreen(placeOf({0.5f, 0.5f}));
        size = (mGuideNode->LocalPoint(placeOf({1, 1})) - mGuideNode->LocalPoint(placeOf({0, 0}))).XY();
    } else if (Ptr<CameraEntity> camera = GuidedCamera()) {
        onScreen = camera->GetCamera()->Target()->WorldToScreen(mTarget->Position());
    }
    Vector2 place;
    if (!Canvas::LocalPoint(mGuideNode, onScreen.XY() + mOffset, place)) return;
    mHand->SetSize({std::max(size.x, handSize.x), std::max(size.y, handSize.y)});
    mHand->SetPosition(place);
    mVeil->_Center = place;
    mVeil->_Width = mHand->GetSize().x * clearAround;
    mVeil->_Height = mHand->GetSize().y * clearAround;
    mVeil->Apply();

    const Vector2 lastPlace = std::exchange(mPlace, place), lastSize = std::exchange(mSize, size);
    const bool isMoving = Distance(place, lastPlace) + Distance(size, lastSize) > 1;  // or growing, as menus do
    if (mGuideType == EnumGuideType::Entity) {
        const bool hasRoomBelow = place.y - handSize.y * 0.75f > -mGuideNode->Size().y / 2;
        mHand->SetDirection(hasRoomBelow ? 0 : 180, /*flip=*/false);
    } else if (isMoving) {
        mIsTurned = false;
    } else if (!std::exchange(mIsTurned, true)) {
        mHand->TouchEdge(size);
    }
}

void GuideView::Click(Ptr<Node> target) {
    PointerEvent event;
    EventSystem::Send<TakesClick>(target, [&](TakesClick& control) { control.OnPointerClick(&event); });
}

void GuideView::ClickSkip() {
    const auto skip = [] {
        Systems().Guide()->GuideExecutive.StopCurrentSection(/*closeInterruptView=*/true);
        GuideProvider::EndGuideInNewer();
        // Wherever the lesson was, a new login clears all that it has opened or locked.
        LoginSystem::Relogin(ShowLoadingView | WithoutTestUi, EnumLoginJumpTarget::Home, "SkipNode.ClickSkip");
    };
    UIManager::CreateConfirmAlert(Lang::GetString("guide_skip_warnning"), skip, "", {ViewLayer::Cover});
}
