/*
 * Shows a title over either a description or a hosted item, by switching the description's node on
 * or off. ShowDescString and HostItem both go through ShowTitle, which sets that state.
 */
#include "ui/windows/UITitleAlertView.h"

#include "engine/ui/layout/Layout.h"
#include "ui/style/StyledText.h"

void UITitleAlertView::OnBind(Binder& node) {
    node("NodeTrans/NodeTitle/LblTitle", mTitle);
    node("NodeTrans/NodeCenter", mCenter);
    node("NodeTrans/NodeCenter/LblStringValue", mText);
}

void UITitleAlertView::ShowTitle(const std::string& title, bool withDescription) {
    mTitle->SetText(title);
    mText->SetActive(withDescription);
}

void UITitleAlertView::ShowDescString(const std::string& title, const std::string& desc) {
    ShowTitle(title, /*withDescription=*/true);
    mText->SetText(desc);
}

void UITitleAlertView::HostItem(const std::string& title, Ref<UIItem> item) {
    ShowTitle(title, /*withDescription=*/false);
    AddSubItemInstanceToNode(item, mCenter);
    // An item that brings its own LayoutElement keeps its settings. Any other gets one with its
    // present width and height as preferred size, so that the layout has a size to go by.
    if (item->Root()->Get<LayoutElement>() != nullptr) return;
    Ptr<LayoutElement> place = item->Root()->Add<LayoutElement>();  // it keeps the size that it was drawn with
    for (int axis : {0, 1}) place->SetPreferredSize(axis, item->GetSize()[axis]);
}
