// The guide_wnd of Windows.h.
#include "progression/tutorial/GuideTracker.h"
#include "progression/tutorial/views/FreePlace.h"
#include "towerdefence/game/guide/GuideMask.h"
#include "towerdefence/windows/WindowParts.h"

namespace TD {

guide_wnd::guide_wnd() : UIAbstract(WindowLayer::Guide) {}

void guide_wnd::OnInitComponent() {
    m_View.InitComponent(GetWindowObj());
    m_DialogCtrl = Make<GuideDialogCtrl>();
    m_Mask = m_View.m_guide_mask->Get<GuideMask>();
    m_Mask->ClickTargetCall = {this, &guide_wnd::OnClickTarget};
    m_Mask->IsClickTargetCall = {this, &guide_wnd::IsClickTarget};
    OnClick(m_View.m_btnJump, [this] {
        StepEnd();
        GuideManager::GetInstance().JumpStep();
    });
    for (const Ref<Node>& hint : {m_View.m_img_circle, m_View.m_img_arrow, m_View.m_img_arrow2}) Pulse(hint);
}

void guide_wnd::OnOpen() {
    GetWindowObj()->SetActive(false);
    if (m_Step) OnShowGuide();
}

// ---- a step's life ----

void guide_wnd::ShowGuide(Ptr<GuideStep> step) {
    m_Step = step;
    if (IsObjLoaded()) OnShowGuide();
}

void guide_wnd::OnShowGuide() {
    const Ref<GuideStep> step = m_Step;
    const t_guideBeanHF& row = *step->m_StepCfg;
    DropTowerInHand();
    GameLogic::s_Dispatcher().OnTipsDoubleSpeed.Invoke(false);  // one ring at a time
    if (row.t_close_pop == 1) ClosePopUps();
    std::exchange(step->OnBeforeGuideCall, nullptr)();
    GetWindowObj()->SetActive(true);
    // In each frame. A timer for each step, as the end of a battle ends all timers, and this window stays.
    if (step->m_Update)
        Every(1, [this, step] {
            if (m_Step == step) GuideManager::GetInstance().UpdateStep(step);
        });
    UpdateGuide(step, /*first=*/true);
    GMTrackerHelperNew::TrackGuide_Step(GMNewerDefines::ConvertTdGuideGroupIdToGmNewerDefines(row.t_id / 100),
                                        std::to_string(row.t_id));
}

void guide_wnd::StepEnd() {
    m_Step = nullptr;
    if (IsObjLoaded()) GetWindowObj()->SetActive(false);
}

void guide_wnd::FinishStep() {
    StepEnd();
    GuideManager::GetInstance().NextStep();
}

void guide_wnd::UpdateShape(GuideMaskShape shape) {
    if (m_Mask) m_Mask->m_Shape = shape;
}

// ---- what it shows ----

void guide_wnd::UpdateGuide(Ptr<GuideStep> step, bool first) {
    if (!IsObjLoaded() || !m_Step) return;
    const std::string& lines = step->m_StepCfg->t_dialog_ids;
    if (lines == "-1") return FinishStep();  // it has nothing to show; no present step is like that
    for (const Ref<Node>& part : {m_View.m_desc_rect, m_View.m_guide_mask, m_View.m_guide_arrow})
        part->SetActive(lines.empty());
    m_View.m_guide_dialog->SetActive(!lines.empty());
    if (first) BeginStep(*step);
    if (!lines.empty()) return first ? ShowDialogue(*step) : void();

    m_View.m_img_circle->SetActive(step->m_Click);
    Describe(*step, step->m_Click ? AimAtClick(*step) : AimAtDrag(*step, first));
    // What he has to click in a step without a target. The hole then stays where the last step left it.
    m_View.m_fake_target->SetAnchoredPosition(m_Mask->_Center);
    m_View.m_fake_target->SetSize({m_Mask->_Width, m_Mask->_Height});
    m_Mask->Apply();
}

void guide_wnd::BeginStep(const GuideStep& step) {
    if (mHandWay) mHandWay->Kill();
    m_View.m_img_arrow->SetActive(step.m_StepCfg->t_arrow_type == 0);
    m_View.m_img_arrow2->SetActive(step.m_StepCfg->t_arrow_type == 1);
    m_Mask->SetColor({0, 0, 0, step.m_Click ? 0.5f : 2.0f / 255});  // for a drag he has to see the whole map
    m_Mask->_ClickGuide = step.m_Click;
    m_Mask->_2d_click = step.m_UITarget0;
    m_Mask->_WorldCamera = step.m_WorldCamera;
    m_Mask->_OnBeginDragCall = step._OnBeginDragCall;
    m_Mask->_OnDraggingCall = step._OnDraggingCall;
    m_Mask->_OnEndDragCall = step._OnEndDragCall;
    m_Mask->m_Shape = static_cast<GuideMaskShape>(step.m_StepCfg->t_shape);
    m_ClickCount = 0;
    SetShown(m_View.m_btnJump, false);
}

void guide_wnd::ShowDialogue(const GuideStep& step) {
    const v_guide_dialog panel(m_View.m_guide_dialog);
    m_DialogCtrl->ShowDialog(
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
        m_Mask->_Center = PlaceOf(step.m_Target0, step.m_UITarget0, step);
        m_Mask->_Width = size.x;
        m_Mask->_Height = size.y;
        m_Mask->_Radius = step.m_UITarget0 ? std::max(size.x, size.y) / 2 : size.x;
    } else if (!step.m_UITarget0) {
        Log::Error("A click on the map needs a target");
    }
    m_View.m_guide_arrow->SetAnchoredPosition(m_Mask->_Center);
    return m_Mask->_Center;
}

Vector2 guide_wnd::AimAtDrag(const GuideStep& step, bool first) {
    if (!step.m_Target0 || !step.m_Target1) {
        Log::Error("A drag needs two targets");
        return {};
    }
    const Vector2 start = PlaceOf(step.m_Target0, step.m_UITarget0, step);
    if (!first) return start;
    m_View.m_guide_arrow->SetAnchoredPosition(start);
    mHandWay = Tween::MoveAnchored(m_View.m_guide_arrow, PlaceOf(step.m_Target1, step.m_UITarget1, step), 1.2);
    mHandWay->SetEase(Ease::InOutCubic)->SetLoops(Tween::Endless);
    return start;
}

void guide_wnd::Describe(const GuideStep& step, Vector2 place) {
    const t_guideBeanHF& row = *step.m_StepCfg;
    m_View.m_desc_rect->SetActive(step.DescVisible);
    m_View.m_desc_rect->SetAnchoredPosition(place);
    RenderAPI::SetTextLan(m_View.m_txtDesc, row.t_desc);

    Vector2 offset{step.DescX, step.DescY};
    if (offset == Vector2()) offset = {static_cast<float>(row.t_desc_x), static_cast<float>(row.t_desc_y)};
    const Vector2 room = (Content()->Size() - m_View.m_imgDesc->Size()) / 2 - Vector2{8, 8};
    const auto stay = [](float at, float most) { return std::clamp(at, -std::max(most, 0.0f), std::max(most, 0.0f)); };
    offset = {stay(place.x + offset.x, room.x) - place.x, stay(place.y + offset.y, room.y) - place.y};
    m_View.m_imgDesc->SetAnchoredPosition(offset);
}

// ---- taps ----

bool guide_wnd::IsClickTarget(Ptr<Node> target, GuideMaskEventType evtType) {
    if (evtType != GuideMaskEventType::PointerClick || !m_Step) return false;
    if (m_Step->IsClickTargetCall) return m_Step->IsClickTargetCall(target);
    return target == (m_Step->m_Target0 ? m_Step->m_Target0 : m_View.m_fake_target);
}

void guide_wnd::OnClickTarget(bool clickTarget, GuideMaskEventType evt) {
    constexpr int32_t missesBeforeSkip = 5;
    if (evt != GuideMaskEventType::PointerClick || !m_Step) return;
    m_ClickCount = clickTarget ? 0 : m_ClickCount + 1;
    if (m_ClickCount == missesBeforeSkip && m_Step->m_StepCfg->t_jump == 1) {
        SetShown(m_View.m_btnJump, true);
        MoveToFreePlace(m_View.m_btnJump->GetNode());
    }
    if (clickTarget && m_Step->m_StepCfg->t_finish_step_style == 0) FinishStep();
}

}  // namespace TD
