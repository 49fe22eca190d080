/*
 * Runs a window of tabbed pages from a table of titles and factories. ShowView selects a tab, the
 * tab view reports the change, and OnTopTabChange swaps the visible page.
 */
#include "airforce/equipviews/centre/AfTabbedView.h"

#include "ui/ViewParts.h"

AfTabbedView::AfTabbedView(const char* titleKey, std::vector<Page> pages)
    : mTitleKey(titleKey), mPages(std::move(pages)), mOpenedPages(mPages.size()) {
    SetAsset("airplanesystem/prefab/aftabbedview.assetbundle");
}

void AfTabbedView::OnBind(Binder& node) { node("TypeTab", mTabs)("CenterContent", mCenterContent); }

void AfTabbedView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString(mTitleKey));
}

void AfTabbedView::OnInitializeComponent() {
    std::vector<std::string> titles;
    for (const Page& page : mPages) titles.push_back(Lang::GetString(page.TitleKey));
    // Starts with no tab chosen, so no page is made until ShowView selects one.
    mTabs->InitTabs(titles, -1);
    mTabs->onTabChanged.AddListener({this, &AfTabbedView::OnTopTabChange});
}

void AfTabbedView::Select(int32_t index) { mTabs->Select(index); }

void AfTabbedView::OnTopTabChange(int32_t index) {
    for (const Ref<UIItem>& page : mOpenedPages)
        if (page) page->Hide();
    if (index < 0) return;  // none: only if a template lets him switch the tab off
    // A reference, so that a page made below is stored for later visits.
    Ref<UIItem>& page = mOpenedPages[index];
    if (page) return page->Show();
    page = mPages[index].Create();
    AddSubItemInstanceToNode(page, mCenterContent);
}
