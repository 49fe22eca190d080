/*
 * Keeps templates in the order they were added and finds them by a linear search over their names.
 * AddControl replaces a template in its old place, so indices of the others stay valid.
 */
#include "ui/controls/CustomControls.h"

void CustomControlManager::AddControl(const Ref<Template>& control) {
    const int32_t index = GetIndexByControlName(control->Name());
    if (index < 0)
        m_Controls.push_back(control);
    else
        m_Controls[index] = control;
}

Ptr<Template> CustomControlManager::GetControlPrefabByName(const std::string& name) const {
    const int32_t index = GetIndexByControlName(name);
    return index < 0 ? nullptr : Ptr<Template>(m_Controls[index]);
}

std::vector<std::string> CustomControlManager::ControlNames() const {
    std::vector<std::string> names;
    for (const Ref<Template>& control : m_Controls) names.push_back(control->Name());
    return names;
}

int32_t CustomControlManager::GetIndexByControlName(const std::string& controlName) const {
    // An empty name matches nothing, so AddControl appends a nameless template each time.
    if (controlName.empty()) return -1;
    for (size_t i = 0; i < m_Controls.size(); ++i)
        if (m_Controls[i]->Name() == controlName) return static_cast<int32_t>(i);
    return -1;
}
