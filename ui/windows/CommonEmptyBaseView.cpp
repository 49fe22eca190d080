#include "ui/windows/CommonEmptyBaseView.h"

#include "engine/text/Format.h"
#include "ui/style/StyledToggleButton.h"

CommonEmptyBaseView::CommonEmptyBaseView() { SetAsset("uiactionbarviews/prefab/commonemptybaseview.assetbundle"); }

void CommonEmptyBaseView::OnBind(Binder& node) {
    node("ContentRoot/TabBtn", TabBtn);
    node("ContentRoot/Content", _Content);
    for (int tab = 1; tab <= mostTabs; ++tab) {
        const std::string holder = Format("ContentRoot/TabBtn/RedPointRoot/RedPointRoot_{0}", tab);
        node(holder, RedPointRoots.emplace_back());
        node(Format("{0}/RedPoint_{1}", holder, tab), RedPoints.emplace_back());
    }
}

void CommonEmptyBaseView::OnInitializeComponent() {
    for (int tab = 0; tab < mostTabs; ++tab) {
        RedPointRoots[tab]->SetActive(false);
        RedPoints[tab]->SetActive(false);
    }
}
