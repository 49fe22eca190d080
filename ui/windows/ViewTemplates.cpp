#include "ui/windows/ViewTemplates.h"

#include "ui/style/StyledToggleButton.h"

UIViewTemplate::UIViewTemplate() { SetAsset("viewtemplates"); }

void UIViewTemplate::OnBind(Binder& node) { node("Header", mHeader)("Center", _Center)("Footer", mFooter); }

UIActionBarTemplate::UIActionBarTemplate() { SetAsset("viewtemplates"); }

void UIActionBarTemplate::OnBind(Binder& node) { node("Header", mHeader)("Center", _Center)("Footer", mFooter); }

UIActionBarTemplateWithTab::UIActionBarTemplateWithTab() { SetAsset("viewtemplates"); }

void UIActionBarTemplateWithTab::OnBind(Binder& node) {
    node("Header", mHeader)("Center", _Center)("Footer", mFooter);
    node("Header/StyledTabView/ToggleButton", _arr_ToggleButton, 4);
}
