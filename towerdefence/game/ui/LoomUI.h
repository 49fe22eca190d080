#pragma once
// Controls that templates of the tower defence can carry. The present ones use the engine's.

#include "engine/time/Clock.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Selectable.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/text/Text.h"
#include "towerdefence/game/assets/Behaviours.h"

namespace TD {

// Drops a click that follows the last one too soon.
template <class Control>
class WithCooldown : public Control {
public:
    float Cooldown = 0.1f;

    void OnPointerClick(PointerEvent* event) override {
        if (Clock::RealTime() < mReadyAt) return;
        mReadyAt = Clock::RealTime() + Cooldown;
        Control::OnPointerClick(event);
    }
    void ListFields(Fields& f) override {
        Control::ListFields(f);
        f("cooldown", Cooldown);
    }

private:
    double mReadyAt = 0;
};
using LUIButton = WithCooldown<Button>;

class LUIToggle : public WithCooldown<Toggle> {
public:
    static void SetIsOn(Ptr<Toggle> toggle, bool isOn, bool sendCallback);
};

enum class TextInputType { None = 0, String = 1, ID = 2 };
ENUM_NAMES(TextInputType, None, String, ID)

class LUIText : public Text {
public:
    int32_t LanguageId = -1;
    TextInputType InputType = TextInputType::None;  // ID: it begins with that text
    bool CheckAndReplaceMultiLine = false;

    void SetTextByLanId(int32_t id);
    void SetTextByString(const std::string& text) { SetText(text); }
    void OnStart() override;
    void ListFields(Fields& f) override;
};

// The fill's pivot determines which end is fixed.
class LUIProgress : public Component {
public:
    Ref<Node> m_Fill, m_Background;
    float m_Percent = 0;
    SliderDirection m_Direction = SliderDirection::LeftToRight;

    void OnUpdate() override;
    void ListFields(Fields& f) override {
        f("fill", m_Fill)("background", m_Background)("percent", m_Percent)("direction", m_Direction);
    }
};

// ---- tabs ----

class LUITableTitle : public Component {
public:
    int32_t m_Index = 0;
    Ref<Button> m_Button;
    Ref<Node> m_UnChecked, m_Checked;

    void OnTitleChecked(bool check);
    void ListFields(Fields& f) override { f("button", m_Button)("unchecked", m_UnChecked)("checked", m_Checked); }
};

class LUITable : public Component {
public:
    Callback<Ptr<LUITableTitle>> OnClickedTitleCall;

    const RefList<LUITableTitle>& GetTitles() const { return mTitles; }
    void SetTitles(RefList<LUITableTitle> titles);
    void SetClickedTitle(int32_t index);
    void OnStart() override { SetTitles(mTitles); }
    void ListFields(Fields& f) override { f("titles", mTitles)("checked", mLastTitle); }

private:
    RefList<LUITableTitle> mTitles;
    Ref<LUITableTitle> mLastTitle;
};

// ---- lists ----

class ComponentBridge : public Component {
public:
    RefList<Component> m_ListComponent;

    Ptr<Component> GetControl(size_t index) const {
        return index < m_ListComponent.size() ? m_ListComponent[index] : nullptr;
    }
    void ListFields(Fields& f) override { f("components", m_ListComponent); }
};

// Copies of its template, beside it (RenderAPI::UIArrayCopy).
class UIArray : public Component {
public:
    Ref<Node> m_Template;
    RefList<Node> m_Items;  // those that are shown

    void ListFields(Fields& f) override { f("template", m_Template); }
};

// Copies of several templates, in one layout.
class UIArray2 : public Component {
public:
    RefList<Node> m_Templates, m_Items;
    Ref<Node> m_Layout;

    Ptr<Node> AddItem(int32_t type);
    void RemoveIem(size_t index);  // its place in the list stays
    void ClearArray();
    void FillArray(const std::vector<int32_t>& types);
    void OnStart() override;
    void ListFields(Fields& f) override { f("templates", m_Templates)("layout", m_Layout); }
};

// Children in a circle, from the top on against the clock. With a middle anchor the children lie evenly on both
// sides of the start.
class UICircleLayoutGroup : public LayoutGroup {
public:
    float m_Radius = 165;
    float m_Sapce = 45;     // degrees between two
    float m_StartAxis = 0;  // whole turns
    bool m_RotateChild = true;

    void PlaceChildren(int axis) override;
    void ListFields(Fields& f) override;
};

// ---- fingers ----

// Passes its touches on to everything below it.
class UIClickPass : public Component, public TakesPress, public TakesClick, public TakesDrag {
public:
    Callback<> OnClickCall;

    void OnPointerDown(PointerEvent* event) override { Pass(event, &TakesPress::OnPointerDown); }
    void OnPointerUp(PointerEvent* event) override { Pass(event, &TakesPress::OnPointerUp); }
    void OnPointerClick(PointerEvent* event) override {
        Pass(event, &TakesClick::OnPointerClick);
        OnClickCall();
    }
    void OnDragBegin(PointerEvent* event) override { Pass(event, &TakesDrag::OnDragBegin); }
    void OnDrag(PointerEvent* event) override { Pass(event, &TakesDrag::OnDrag); }
    void OnDragEnd(PointerEvent* event) override { Pass(event, &TakesDrag::OnDragEnd); }

private:
    template <class Contract>
    void Pass(PointerEvent* event, void (Contract::*handler)(PointerEvent*)) {
        if (!event || std::exchange(mIsPassing, true)) return;  // two of them would pass it to each other forever
        for (const Ref<Graphic>& hit : Canvas::GraphicsAt(event->Position))
            if (hit->GetNode() != GetNode())
                EventSystem::Send<Contract>(hit->GetNode(), [&](Contract& taker) { (taker.*handler)(event); });
        mIsPassing = false;
    }
    bool mIsPassing = false;
};

// Follows the finger, but stays inside its container, which is a sibling.
class UIDraggable : public Component, public TakesDrag {
public:
    Ref<Node> m_ContainerUI;
    Callback<Vector2> OnBeginDragCall, OnDraggingCall, OnEndDragCall;  // with the point on the screen

    void OnStart() override;
    void OnUpdate() override;
    void OnDragBegin(PointerEvent* event) override;
    void OnDrag(PointerEvent* event) override;
    void OnDragEnd(PointerEvent* event) override { OnEndDragCall(event->Position); }
    void ListFields(Fields& f) override { f("container", m_ContainerUI); }

private:
    Vector2 mOffset;
};

// Turns a node: as far as the mouse moves, or at constant speed in the direction of a finger.
class UIRotateModel : public Component {
public:
    Ref<Node> RotationObj;
    float speed = 2;  // degrees a pixel, or a second

    void OnUpdate() override;
    void ListFields(Fields& f) override { f("object", RotationObj)("speed", speed); }

private:
    Vector2 mRestingPoint;
};

// ---- the world in windows ----

// Keeps a node of a window where a place in the world is seen.
class UIPositionBy3D : public Component {
public:
    Ref<Node> m_FromTransform, m_SetTransrom;  // the place in the world, and the node of the window
    Vector2 m_Offset;

    void OnUpdate() override;
    void ListFields(Fields& f) override { f("from", m_FromTransform)("set", m_SetTransrom)("offset", m_Offset); }
};

NAMED_ENUM(UIRenderType, UI, Particle, Model)

class UIDepth : public Component {
public:
    UIRenderType RenderType = UIRenderType::UI;
    int32_t Order = 0;

    void SetOrder(int32_t order);
    void ListFields(Fields& f) override { f("renderType", RenderType)("order", Order); }
};

// Settings of a picture of the world. Nothing draws it.
class UIRTRenderer : public Component {
public:
    Ref<::Camera> Camera;
    Ref<RenderTexture> Texture;
    int32_t Width = 128, Height = 128, Depth = 2;

    void ListFields(Fields& f) override { f("camera", Camera)("width", Width)("height", Height)("depth", Depth); }
};

// Puts an object of the world into a window. No present window does so.
struct UIShowSceneObject {
    Vector3 Position, Rotation, Scale{1, 1, 1};
    Ref<Node> Parent, ShowObj;
    Ref<TD::MaskEx> MaskEx;
    Ref<TD::UIDepth> UIDepth;

    void OnShow(Ptr<Node> obj = nullptr);
};

}  // namespace TD
