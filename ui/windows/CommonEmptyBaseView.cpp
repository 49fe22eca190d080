/*
 * Binds the tabs, the content place and the red points of a base view, then hides the points and
 * their roots.
 */
#include "ui/windows/CommonEmptyBaseView.h"

#include "engine/text/Format.h"
#include "ui/style/StyledToggleButton.h"

CommonEmptyBaseView::CommonEmptyBaseView() { SetAsset("uiactionbarviews/prefab/commonemptybaseview.assetbundle"); }

void CommonEmptyBaseView::OnBind(Binder& node) {
    node("ContentRoot/TabBtn", mPageTabs);
    node("ContentRoot/Content", mContent);
    // Nodes count from 1, the vectors from 0: RedPointRoot_1 goes to mRedDotPlaces[0] and
    // RedPoint_8 to mRedDots[7].
    for (int tab = 1; tab <= maxTabs; ++tab) {
        const std::string holder = Format("ContentRoot/TabBtn/RedPointRoot/RedPointRoot_{0}", tab);
        node(holder, mRedDotPlaces.emplace_back());
        node(Format("{0}/RedPoint_{1}", holder, tab), mRedDots.emplace_back());
    }
}

void CommonEmptyBaseView::OnInitializeComponent() {
    for (int tab = 0; tab < maxTabs; ++tab) {
        mRedDotPlaces[tab]->SetActive(false);
        mRedDots[tab]->SetActive(false);
    }
}
