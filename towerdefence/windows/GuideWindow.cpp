// The guide_wnd of Windows.h.
#include "progression/tutorial/GuideTracker.h"
#include "progression/tutorial/views/FreePlace.h"
#include "towerdefence/game/guide/GuideDialogCtrl.h"
#include "towerdefence/game/guide/GuideMask.h"
#include "towerdefence/windows/WindowParts.h"

namespace TD {

guide_wnd::guide_wnd() : UIAbstract(WindowLayer::Guide) {}

void guide_wnd::OnInitComponent() {
    mView.InitComponent(GetWindowObj());
    mDialogue = Make<GuideDialogCtrl>();
    mMask = mView.m_guide_mask->Get<GuideMask>();
    mMask->ClickTargetCall = {this, &guide_wnd::OnClickTarget};
    mMask->IsClickTargetCall = {this, &guide_wnd::IsClickTarget};
    OnClick(mView.m_btnJump, [this] {
        StepEnd();
        GuideManager::GetInstance().JumpStep();
    });
    for (const Ref<Node>& hint : {mView.m_img_circle, mView.m_img_arrow, mView.m_img_arrow2}) Pulse(hint);
}

void guide_wnd::OnOpen() {
    GetWindowObj()->SetActive(false);
    if (mStep) ShowStep();
}

// ---- a step's life ----

void guide_wnd::ShowGuide(Ptr<GuideStep> step) {
    mStep = step;
    if (IsObjLoaded()) ShowStep();
}

void guide_wnd::ShowStep() {
    const Ref<GuideStep> step = mStep;
    const t_guideBeanHF& row = *step->m_StepCfg;
    DropTowerInHand();
    GameLogic::s_Dispatcher().OnTipsDoubleSpeed.Invoke(false);  // one ring at a time
    if (row.t_close_pop == 1) ClosePopUps();
    std::exchange(step->OnBeforeGuideCall, nullptr)();
    GetWindowObj()->SetActive(true);
    // In each frame. Each step starts a timer of its own: the end of a battle ends all timers, but not this window.
    if (step->m_Update)
        Every(1, [this, step] {
            if (mStep == step) GuideManager::GetInstance().UpdateStep(step);
        });
    UpdateGuide(step, /*first=*/true);
    GMTrackerHelperNew::TrackGuide_Step(GMNewerDefines::ConvertTdGuideGroupIdToGmNewerDefines(row.t_id / 100),
                                        std::to_string(row.t_id));
}

void guide_wnd::StepEnd() {
    mStep = nullptr;
    if (IsObjLoaded()) GetWindowObj()->SetActive(false);
}

void guide_wnd::FinishStep() {
    StepEnd();
    GuideManager::GetInstance().NextStep();
}

void guide_wnd::UpdateShape(GuideMaskShape shape) {
    if (mMask) mMask->m_Shape = shape;
}

// ---- what it shows ----

void guide_wnd::UpdateGuide(Ptr<GuideStep> step, bool first) {
    if (!IsObjLoaded() || !mStep) return;
    const std::string& lines = step->m_StepCfg->t_dialog_ids;
    if (lines == "-1") return FinishStep();  // it has nothing to show; no present step is like that
    for (const Ref<Node>& part : {mView.m_desc_rect, mView.m_guide_mask, mView.m_guide_arrow})
        part->SetActive(lines.empty());
    mView.m_guide_dialog->SetActive(!lines.empty());
    if (first) BeginStep(*step);
    if (first && !lines.empty()) ShowDialogue(*step);
    if (!lines.empty()) return;

    mView.m_img_circle->SetActive(step->m_Click);
    const Vector2 place = step->m_Click ? AimAtClick(*step) : AimAtDrag(*step, first);
    Describe(*step, place);
    // What he has to click in a step without a target. The hole then stays where the last step left it.
    mView.m_fake_target->SetAnchoredPosition(mMask->_Center);
    mView.m_fake_target->SetSize({mMask->_Width, mMask->_Height});
    mMask->Apply();
}

void guide_wnd::BeginStep(const GuideStep& step) {
    if (mHandMovement) mHandMovement->Kill();
    mView.m_img_arrow->SetActive(step.m_StepCfg->t_arrow_type == 0);
    mView.m_img_arrow2->SetActive(step.m_StepCfg->t_arrow_type == 1);
    mMask->SetColor({0, 0, 0, step.m_Click ? 0.5f : 2.0f / 255});  // for a drag he has to see the whole map
    mMask->_ClickGuide = step.m_Click;
    mMask->_2d_click = step.m_UITarget0;
    mMask->_WorldCamera = step.m_WorldCamera;
    mMask->_OnBeginDragCall = step._OnBeginDragCall;
    mMask->_OnDraggingCall = step._OnDraggingCall;
    mMask->_OnEndDragCall = step._OnEndDragCall;
    mMask->m_Shape = static_cast<GuideMaskShape>(step.m_StepCfg->t_shape);
    mClickCount = 0;
    mView.m_btnJump->SetActive(false);
}

void guide_wnd::ShowDialogue(const GuideStep& step) {
    const v_guide_dialog panel(mView.m_guide_dialog);
    mDialogue->ShowDialog(
        this, {panel.m_txtleft, panel.m_txtright, panel.m_leftback, panel.m_rightback, panel.m_imagerole, panel.m_back},
        step, {this, &guide_wnd::FinishStep});
}

Vector2 guide_wnd::PlaceOf(Ptr<Node> target, bool isUi, const GuideStep& step) const {
    if (!isUi) return Tool::WorldToUGUIPoint(Content(), target->Position(), step.m_WorldCamera);
    const Vector2 middle = (Vector2{0.5f, 0.5f} - target->Pivot()) * target->Size();
    return Content()->LocalPoint(target->WorldPoint({middle.x, middle.y, 0})).XY();
}

// A step on the screen without a target keeps the last hole, and a tap there ends it. No present step is like that.
Vector2 guide_wnd::AimAtClick(const GuideStep& step) {
    if (step.m_Target0) {
        // On the map nothing is darkened.
        const Vector2 size = step.m_UITarget0 ? step.m_Target0->Size() : Vector2{2000, 2000};
        mMask->_Center = PlaceOf(step.m_Target0, step.m_UITarget0, step);
        mMask->_Width = size.x;
        mMask->_Height = size.y;
        mMask->_Radius = step.m_UITarget0 ? std::max(size.x, size.y) / 2 : size.x;
    } else if (!step.m_UITarget0) {
        Log::Error("A click on the map needs a target");
    }
    mView.m_guide_arrow->SetAnchoredPosition(mMask->_Center);
    return mMask->_Center;
}

Vector2 guide_wnd::AimAtDrag(const GuideStep& step, bool first) {
    if (!step.m_Target0 || !step.m_Target1) {
        Log::Error("A drag needs two targets");
        return {};
    }
    const Vector2 start = PlaceOf(step.m_Target0, step.m_UITarget0, step);
    if (!first) return start;
    mView.m_guide_arrow->SetAnchoredPosition(start);
    mHandMovement = Tween::MoveAnchored(mView.m_guide_arrow, PlaceOf(step.m_Target1, step.m_UITarget1, step), 1.2);
    mHandMovement->SetEase(Ease::InOutCubic)->SetLoops(Tween::Endless);
    return start;
}

void guide_wnd::Describe(const GuideStep& step, Vector2 place) {
    const t_guideBeanHF& row = *step.m_StepCfg;
    mView.m_desc_rect->SetActive(step.DescVisible);
    mView.m_desc_rect->SetAnchoredPosition(place);
    RenderAPI::SetTextLan(mView.m_txtDesc, row.t_desc);

    Vector2 offset{step.DescX, step.DescY};
    if (offset == Vector2()) offset = {static_cast<float>(row.t_desc_x), static_cast<float>(row.t_desc_y)};
    const Vector2 room = (Content()->Size() - mView.m_imgDesc->Size()) / 2 - Vector2{8, 8};
    const auto keepInside = [](float position, float limit) {
        return std::clamp(position, -std::max(limit, 0.0f), std::max(limit, 0.0f));
    };
    offset = {keepInside(place.x + offset.x, room.x) - place.x, keepInside(place.y + offset.y, room.y) - place.y};
    mView.m_imgDesc->SetAnchoredPosition(offset);
}

// ---- taps ----

bool guide_wnd::IsClickTarget(Ptr<Node> target, GuideMaskEventType evtType) {
    if (evtType != GuideMaskEventType::PointerClick || !mStep) return false;
    if (mStep->IsClickTargetCall) return mStep->IsClickTargetCall(target);
    return target == (mStep->m_Target0 ? mStep->m_Target0 : mView.m_fake_target);
}

void guide_wnd::OnClickTarget(bool clickTarget, GuideMaskEventType evt) {
    constexpr int32_t missesBeforeSkip = 5;
    // Only lessons in dragging report a press alone.
    const bool isEmptyGrasp = evt == GuideMaskEventType::PointerDown && !TowerMover::HoldsTower();
    if (isEmptyGrasp || (evt == GuideMaskEventType::PointerClick && !clickTarget)) RepeatHint();
    if (mStep && evt == GuideMaskEventType::PointerDown && !isEmptyGrasp) AwaitDrop();
    if (evt != GuideMaskEventType::PointerClick || !mStep) return;
    mClickCount = clickTarget ? 0 : mClickCount + 1;
    if (mClickCount == missesBeforeSkip && mStep->m_StepCfg->t_jump == 1) {
        mView.m_btnJump->SetActive(true);
        MoveToFreePlace(mView.m_btnJump->GetNode());
    }
    if (clickTarget && mStep->m_StepCfg->t_finish_step_style == 0) FinishStep();
}

// He may also just tap the tower, which ends no drag.
void guide_wnd::AwaitDrop() {
    constexpr int32_t lookAgainMs = 50;
    After(lookAgainMs, [this, step = mStep] {
        if (mStep != step) return;
        if (TowerMover::HoldsTower())
            AwaitDrop();
        else if (!TowerMover::HasPlacedTower())
            RepeatHint();
    });
}

// When he presses something else or drops a tower elsewhere, the hand and its words leap up, as the hand in the city
// does.
void guide_wnd::RepeatHint() {
    const auto leap = [](Ptr<Node> part, float size) {
        part->SetLocalScale(Vector3::One * size);
        Tween::Scale(part, Vector3::One, 0.5)->SetEase(Ease::OutBack);
    };
    leap(mView.m_guide_arrow, 1.6f);
    leap(mView.m_imgDesc, 1.05f);
}

}  // namespace TD
