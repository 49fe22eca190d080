#pragma once
// Templates of controls by name, for tools that draw views. The client itself makes its controls from their own
// bundles.

#include "engine/assets/Template.h"

class CustomControlManager final : public Asset {
public:
    std::vector<Ref<Template>> m_Controls;

    void AddControl(const Ref<Template>& control);  // in the place of the one with its name
    Ptr<Template> GetControlPrefabByName(const std::string& name) const;
    std::vector<std::string> ControlNames() const;
    int32_t GetIndexByControlName(const std::string& controlName) const;  // -1 for an unknown one
    void ListFields(Fields& f) override { f("controls", m_Controls); }
};

// A placeholder for a custom control in a view.
class UICustomControlHolder : public Component {
public:
    Ref<Node> Control;
    std::string ControlType;  // the name of its template
    void ListFields(Fields& f) override { f("control", Control)("controlType", ControlType); }
};
