#include "ui/windows/ViewTemplates.h"

#include "ui/style/StyledToggleButton.h"

UIViewTemplate::UIViewTemplate() { SetAsset("viewtemplates"); }

void UIViewTemplate::OnBind(Binder& node) { node("Header", _Header)("Center", _Center)("Footer", _Footer); }

UIActionBarTemplate::UIActionBarTemplate() { SetAsset("viewtemplates"); }

void UIActionBarTemplate::OnBind(Binder& node) { node("Header", _Header)("Center", _Center)("Footer", _Footer); }

UIActionBarTemplateWithTab::UIActionBarTemplateWithTab() { SetAsset("viewtemplates"); }

void UIActionBarTemplateWithTab::OnBind(Binder& node) {
    node("Header", _Header)("Center", _Center)("Footer", _Footer);
    node("Header/StyledTabView/ToggleButton", _arr_ToggleButton, 4);
}
