/*
 * Implements controls for windows: toggles, texts, progress bars, tabs, lists, a circular layout,
 * dragging, and ways to show the world inside a window. Most of them are components that recompute
 * their node in OnUpdate from public fields, so a changed field takes effect at the next update.
 * Tabs and drags report to their owner through callbacks. UIShowSceneObject places an object under
 * a window's node and then has UIDepth sort it.
 */
#include "towerdefence/game/ui/LoomUI.h"

#include "engine/device/Device.h"
#include "engine/device/Input.h"
#include "engine/text/Parse.h"
#include "engine/world/WorldRenderer.h"
#include "towerdefence/game/ui/RenderAPI.h"

namespace TD {

void LUIToggle::SetIsOn(Ptr<Toggle> toggle, bool isOn, bool sendCallback) {
    if (sendCallback) return toggle->SetChecked(isOn);
    // The listeners are taken out while the state changes, so SetChecked finds nobody to tell, and
    // are put back afterwards.
    SafeAction<bool> listeners = std::exchange(toggle->Changed, {});
    toggle->SetChecked(isOn);
    toggle->Changed = std::move(listeners);
}

void LUIText::SetTextByLanId(int32_t id) {
    std::string text = RenderAPI::GetTextByLanId(id);
    // Turns a written backslash and n, two characters, into a real line break.
    if (CheckAndReplaceMultiLine) text = Replaced(text, "\\n", "\n");
    SetText(text);
}

void LUIText::OnStart() {
    Text::OnStart();
    if (InputType == TextInputType::ID) SetTextByLanId(LanguageId);
}

void LUIText::ListFields(Fields& f) {
    Text::ListFields(f);
    f("languageId", LanguageId)("inputType", InputType)("multiLine", CheckAndReplaceMultiLine);
}

void LUIProgress::OnUpdate() {
    if (!m_Fill || !m_Background) return;
    // 0 is the width and 1 the height. Opposite directions give the same size.
    const int axis = m_Direction == SliderDirection::BottomToTop || m_Direction == SliderDirection::TopToBottom;
    Vector2 size = m_Fill->Size();
    // A share of 0.25 on a background 200 wide makes the fill 50 wide. Shares outside 0 to 1 are
    // clamped, so the fill never outgrows the background.
    size[axis] = std::clamp(m_Percent, 0.0f, 1.0f) * m_Background->Size()[axis];
    m_Fill->SetSize(size);
}

// ---- tabs ----

void LUITableTitle::OnTitleChecked(bool check) {
    if (m_UnChecked) m_UnChecked->SetActive(!check);
    if (m_Checked) m_Checked->SetActive(check);
}

void LUITable::SetTitles(RefList<LUITableTitle> titles) {
    mTitles = std::move(titles);
    for (int32_t index = 0; index < std::ssize(mTitles); ++index) {
        Ptr<LUITableTitle> title = mTitles[index];
        // An empty entry is skipped but keeps its number, so m_Index stays the title's place in
        // mTitles.
        if (!title) continue;
        title->m_Index = index;
        if (title->m_Button) title->m_Button->Clicked.SetListener({this, [this, index] { SetClickedTitle(index); }});
    }
}

void LUITable::SetClickedTitle(int32_t index) {
    if (index < 0 || index >= std::ssize(mTitles)) return;
    // The old title is unchecked before the new one is checked: if the same title is clicked
    // twice, it ends up checked. An empty entry leaves none checked, and the callback gets null.
    if (mLastTitle) mLastTitle->OnTitleChecked(false);
    mLastTitle = mTitles[index];
    if (mLastTitle) mLastTitle->OnTitleChecked(true);
    OnClickedTitleCall(mLastTitle);
}

// ---- lists ----

void UIArray2::OnStart() {
    for (const Ref<Node>& each : m_Templates) each->SetActive(false);
}

Ptr<Node> UIArray2::AddItem(int32_t type) {
    if (type < 0 || type >= std::ssize(m_Templates)) {
        Log::Error("ui array type error:{0}", type);
        return nullptr;
    }
    // The copy is switched on explicitly, because OnStart has switched its template off.
    m_Items.emplace_back(m_Templates[type]->Clone(m_Layout))->SetActive(true);
    return m_Items.back();
}

void UIArray2::RemoveIem(size_t index) {
    if (index < m_Items.size()) Destroy(m_Items[index]);
}

void UIArray2::ClearArray() {
    for (const Ref<Node>& item : std::exchange(m_Items, {})) Destroy(item);
}

void UIArray2::FillArray(const std::vector<int32_t>& types) {
    ClearArray();
    for (int32_t type : types) AddItem(type);
}

void UICircleLayoutGroup::PlaceChildren(int axis) {
    if (axis == 0) return;  // the second call sets both coordinates
    const bool isCentred = AnchorShare(1) == 0.5f;
    // With a space of 45 and a start of 0, three centred children begin at -45 and stand at -45, 0
    // and 45 degrees. A start of 0.25 turns them all by 90.
    const float start = m_StartAxis * 360 - (isCentred ? m_Sapce * (static_cast<float>(Children().size()) - 1) / 2 : 0);
    for (float angle = 0; const Ref<Node>& child : Children()) {
        child->SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
        child->SetAnchoredPosition((Quaternion::Euler(0, 0, start + angle) * Vector3(0, m_Radius)).XY());
        // The start turns them the other way than their places: only without one do all look outwards.
        if (m_RotateChild) child->SetLocalRotation(Quaternion::Euler(0, 0, angle - start));
        angle += m_Sapce;
    }
}

void UICircleLayoutGroup::ListFields(Fields& f) {
    LayoutGroup::ListFields(f);
    f("radius", m_Radius)("space", m_Sapce)("startAxis", m_StartAxis)("rotateChild", m_RotateChild);
}

// ---- fingers ----

void UIDraggable::OnStart() {
    if (!m_ContainerUI) return Log::Error("What is dragged needs a container");
    if (m_ContainerUI->Parent() != GetNode()->Parent())
        Log::Error("What is dragged and its container need the same parent");
}

void UIDraggable::OnUpdate() {
    if (!m_ContainerUI) return;
    // The room is how far the node may move from the centre: 100 to each side for a node 100 wide
    // in a container 300 wide. For a node larger than its container it is negative; std::abs then
    // keeps the lower bound of the clamp below the upper one. Both positions must count from the
    // same parent, which OnStart checks.
    const Vector2 centre = m_ContainerUI->AnchoredPosition(), room = (m_ContainerUI->Size() - GetNode()->Size()) / 2;
    Vector2 position = GetNode()->AnchoredPosition();
    for (int axis : {0, 1})
        position[axis] =
            std::clamp(position[axis], centre[axis] - std::abs(room[axis]), centre[axis] + std::abs(room[axis]));
    GetNode()->SetAnchoredPosition(position);
}

void UIDraggable::OnDragBegin(PointerEvent* event) {
    if (Vector2 point; m_ContainerUI && Canvas::LocalPoint(m_ContainerUI, event->Position, point))
        mOffset = GetNode()->AnchoredPosition() - point;
    OnBeginDragCall(event->Position);
}

void UIDraggable::OnDrag(PointerEvent* event) {
    if (Vector2 point; m_ContainerUI && Canvas::LocalPoint(m_ContainerUI, event->Position, point))
        GetNode()->SetAnchoredPosition(mOffset + point);
    OnDraggingCall(event->Position);
}

void UIRotateModel::OnUpdate() {
    if (!RotationObj || Input::Touches().empty()) return;
    const Touch& touch = Input::Touches()[0];
    // Moves up with the finger until it moves. During a swipe it stays put, so the direction
    // depends on which side of this point the finger is, not on its last step.
    if (touch.phase != TouchPhase::Moved) mRestingPoint = touch.position;
    if (touch.position == mRestingPoint) return;
    // A finger gives only a direction, scaled by the frame's time so that the turn doesn't depend
    // on the frame rate. At a speed of 2, ten pixels of the mouse turn the object by 20 degrees.
    const float swipe = Device::Facts().platform == RuntimePlatform::Desktop
                            ? touch.movement.x
                            : static_cast<float>(Clock::FrameTime()) * (touch.position.x > mRestingPoint.x ? 1 : -1);
    RotationObj->SetRotation(Quaternion::AngleAxis(-swipe * speed, Vector3::Up) * RotationObj->Rotation());
}

// ---- the world in windows ----

void UIPositionBy3D::OnUpdate() {
    Ptr<Camera> camera = Camera::Main();
    if (!camera || !m_FromTransform || !m_SetTransrom) return;
    // The offset is added before the conversion, so it counts in points of the screen, not in
    // units of the window.
    const Vector2 onScreen = camera->WorldToScreen(m_FromTransform->Position()).XY() + m_Offset;
    if (Vector2 point; Canvas::LocalPoint(m_SetTransrom->Parent(), onScreen, point))
        m_SetTransrom->SetLocalPosition(point);
}

void UIDepth::SetOrder(int32_t order) {
    Order = order;
    if (RenderType == UIRenderType::UI) return GetNode()->GetOrAdd<Canvas>()->SetSortNumber(order);
    // Reaches only the renderers that are there now; for those added later, SetOrder has to run
    // again.
    for (const Ref<WorldRenderer>& renderer : GetNode()->GetAllBelow<WorldRenderer>(/*inactiveToo=*/true))
        renderer->SortNumber = order;
}

void UIShowSceneObject::OnShow(Ptr<Node> obj) {
    constexpr int uiLayer = 5;
    // Without an argument, the object already held is placed again.
    if (obj) ShowObj = obj;
    if (!ShowObj || !Parent) return;
    // The parent comes first, because the local values below are relative to it.
    ShowObj->SetParent(Parent);
    ShowObj->SetLocalRotation(Quaternion::Euler(Rotation));
    ShowObj->SetLocalScale(Scale);
    ShowObj->SetLocalPosition(Position);
    ShowObj->SetLayerDeep(uiLayer);
    ShowObj->SetActive(true);
    if (MaskEx) MaskEx->Change();
    // Repeats the order already set, so that it also reaches renderers that came with the object.
    if (UIDepth) UIDepth->SetOrder(UIDepth->Order);
}

}  // namespace TD
