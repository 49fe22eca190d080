#include "ui/windows/ViewTemplates.h"

#include "ui/style/StyledToggleButton.h"

UIViewTemplate::UIViewTemplate() {
    SetName("UIViewTemplate");
    SetAsset("viewtemplates/prefab/uiviewtemplate.assetbundle");
}

void UIViewTemplate::OnBind(Binder& node) { node("Header", _Header)("Center", _Center)("Footer", _Footer); }

UIActionBarTemplate::UIActionBarTemplate() {
    SetName("UIActionBarTemplate");
    SetAsset("viewtemplates/prefab/uiactionbartemplate.assetbundle");
}

void UIActionBarTemplate::OnBind(Binder& node) { node("Header", _Header)("Center", _Center)("Footer", _Footer); }

UIActionBarTemplateWithTab::UIActionBarTemplateWithTab() {
    SetName("UIActionBarTemplateWithTab");
    SetAsset("viewtemplates/prefab/uiactionbartemplatewithtab.assetbundle");
}

void UIActionBarTemplateWithTab::OnBind(Binder& node) {
    node("Header", _Header)("Center", _Center)("Footer", _Footer);
    node("Header/StyledTabView/ToggleButton", _arr_ToggleButton, 4);
}
