#include "ui/windows/CommonEmptyBaseView.h"

#include "engine/text/Format.h"
#include "ui/style/StyledToggleButton.h"

CommonEmptyBaseView::CommonEmptyBaseView() { SetAsset("uiactionbarviews/prefab/commonemptybaseview.assetbundle"); }

void CommonEmptyBaseView::OnBind(Binder& node) {
    node("ContentRoot/TabBtn", mTabBtn);
    node("ContentRoot/Content", mContent);
    for (int tab = 1; tab <= mostTabs; ++tab) {
        const std::string holder = Format("ContentRoot/TabBtn/RedPointRoot/RedPointRoot_{0}", tab);
        node(holder, mRedPointRoots.emplace_back());
        node(Format("{0}/RedPoint_{1}", holder, tab), mRedPoints.emplace_back());
    }
}

void CommonEmptyBaseView::OnInitializeComponent() {
    for (int tab = 0; tab < mostTabs; ++tab) {
        mRedPointRoots[tab]->SetActive(false);
        mRedPoints[tab]->SetActive(false);
    }
}
