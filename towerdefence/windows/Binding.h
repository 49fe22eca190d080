#pragma once
// A binding names the controls of a template, or of a part of one. Each is the node of its field's name:
//
//   TD_VIEW(v_dialog_wnd, (Node, m_Menu), (Text, m_msg))
//
//   m_View.InitComponent(GetWindowObj());

#include "engine/core/ForEach.h"
#include "engine/core/Log.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Selectable.h"
#include "engine/ui/text/Text.h"

namespace TD {

struct v_base_wnd {
    virtual ~v_base_wnd() = default;
    virtual void InitComponent(Ptr<Node> go) {}

    Ref<Node> m_Bridge;  // the root

protected:
    template <class Control>
    void Take(const char* name, Ref<Control>& control) const {
        Ptr<Node> node = m_Bridge->FindDeep(name);
        if constexpr (std::is_same_v<Control, Node>)
            control = node;
        else
            control = node ? node->Get<Control>() : nullptr;
        if (!control) Log::Error("{0}not find", name);
    }
};

}  // namespace TD

#define TD_CONTROL_FIELD(Control, name) Ref<Control> name;
#define TD_CONTROL_TAKE(Control, name) Take(#name, name);
#define TD_CONTROL(Use, control) Use control

#define TD_CONTROLS(Class, ...)                            \
    Class() = default;                                     \
    explicit Class(Ptr<Node> go) { InitComponent(go); }    \
    FOR_EACH(TD_CONTROL, TD_CONTROL_FIELD, __VA_ARGS__)    \
    void InitComponent(Ptr<Node> go) final {               \
        m_Bridge = go;                                     \
        FOR_EACH(TD_CONTROL, TD_CONTROL_TAKE, __VA_ARGS__) \
    }
#define TD_VIEW(Class, ...)             \
    struct Class : v_base_wnd {         \
        TD_CONTROLS(Class, __VA_ARGS__) \
    };
