/*
 * Builds the page of one store at a time under mStorePlace, with a tab for each entry of mStores.
 * The list is taken once, and from then on both the first page and each tab press go through
 * ShowStore, which drops the old page, makes the new one and redraws the tabs. A page that can't
 * load ends in OnPageFailed, from where TryAgain leads back to ShowStore.
 */
#include "activities/stores/centralizedstore/CentralizedStoreView.h"

#include "activities/framework/ActivitySystem.h"
#include "ui/ViewParts.h"

namespace {

class CentralizedStoreItem : public UIItem {
public:
    Callback<> OnClick;

    void Binding(const CentralizedStoreInfo& store, bool isSelected) {
        mName->SetText(Lang::GetString(store.NameKey));
        mIcon->SetHotImageId(store.Icon);
        mSelectedMark->SetActive(isSelected);
    }

private:
    void OnBind(Binder& node) override {
        // OnClick is looked up at the moment of the press, so the callback that ShowStore assigns
        // after this binding is the one that runs.
        node("", [this] { OnClick(); })("NodeSelected", mSelectedMark)("SprIcon", mIcon)("LbName", mName);
    }

    Ref<Node> mSelectedMark;
    Ref<UIHotImage> mIcon;
    Ref<StyledText> mName;
};

}  // namespace

void CentralizedStoreView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("shangdian1"));  // "Stores"
    ActionProvider->SetShowSafeBound(EShowSafeBound::enDoubleSafeBound);
}

void CentralizedStoreView::OnBind(Binder& node) {
    node("Top/mTabs", mTabs)("mCenterNode", mStorePlace)("mCenterNode/mFailed", mFailed);
    node("mCenterNode/mFailed/mBtnAgain", &CentralizedStoreView::TryAgain);
}

void CentralizedStoreView::OnInitializeComponent() {
    mStores = Systems().Activity()->GetCentralizedStoreController().GetShowList();
    // ShowStore(0) reads mStores[0], so an empty list has to end here.
    if (mStores.empty()) return Close();
    ShowStore(0);
}

void CentralizedStoreView::OnResume() {
    UIActionBarBaseView::OnResume();
    if (mStoreView) mStoreView->OnReset();
}

void CentralizedStoreView::ShowStore(int32_t index) {
    if (index == mShownStore) return;
    mShownStore = index;
    // Cleared before the new page is made: if that page fails while ShowView is still running,
    // OnPageFailed finds null and not the page of the store just left.
    mStoreView = nullptr;
    mFailed->SetActive(false);
    RemoveSubitemsFromNode(mStorePlace);
    BeginPage();
    mStoreView = mStores[index].ShowView(*this, mStorePlace);
    if (!IsAlive()) return;  // the page may close all windows if its event has ended
    const auto bind = [this](CentralizedStoreItem& tab, const CentralizedStoreInfo& store, int place) {
        tab.Binding(store, place == mShownStore);
        tab.OnClick = {this, [this, place] { ShowStore(place); }};
    };
    // All tabs are bound again, which moves the mark: going from place 0 to 3, row 0 loses it and
    // row 3 gets it.
    ShowRows<CentralizedStoreItem>(mTabs, mStores, bind);
}

void CentralizedStoreView::TryAgain() {
    // ShowStore returns early for the place that it already shows. With 9 shown, the exchange
    // returns 9 and leaves -1, so ShowStore(9) builds the page again.
    const int32_t store = std::exchange(mShownStore, -1);
    ShowStore(store);
}

// A store whose goods couldn't be loaded is hidden.
Callback<> CentralizedStoreView::OnPageFailed() {
    mFailed->SetActive(true);
    // The message is up already; without a page there is nothing to hide, and so no callback to
    // bring it back.
    if (!mStoreView) return nullptr;
    mStoreView->Hide();
    const auto showStore = [this] {
        mFailed->SetActive(false);
        mStoreView->Show();
    };
    return {mStoreView, showStore};
}
