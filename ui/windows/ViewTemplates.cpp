/*
 * Binds the header, center and footer of three blank views to child nodes by path.
 */
#include "ui/windows/ViewTemplates.h"

#include "ui/style/StyledToggleButton.h"

void UIViewTemplate::OnBind(Binder& node) { node("Header", mHeader)("Center", _Center)("Footer", mFooter); }

void UIActionBarTemplate::OnBind(Binder& node) { node("Header", mHeader)("Center", _Center)("Footer", mFooter); }

void UIActionBarTemplateWithTab::OnBind(Binder& node) {
    node("Header", mHeader)("Center", _Center)("Footer", mFooter);
    // Fills the vector with the four buttons found under this path.
    node("Header/StyledTabView/ToggleButton", _arr_ToggleButton, 4);
}
