#include "activities/stores/centralizedstore/CentralizedStoreView.h"

#include "activities/framework/ActivitySystem.h"
#include "ui/ViewParts.h"

namespace {

class CentralizedStoreItem : public UIItem {
public:
    Callback<> OnClick;

    void Binding(const CentralizedStoreInfo& store, bool isSelected) {
        mLbName->SetText(Lang::GetString(store.NameKey));
        mSprIcon->SetHotImageId(store.Icon);
        mNodeSelected->SetActive(isSelected);
    }

private:
    void OnBind(Binder& node) override {
        node("", [this] { OnClick(); })("NodeSelected", mNodeSelected)("SprIcon", mSprIcon)("LbName", mLbName);
    }

    Ref<Node> mNodeSelected;
    Ref<UIHotImage> mSprIcon;
    Ref<StyledText> mLbName;
};

}  // namespace

void CentralizedStoreView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("shangdian1"));  // "Stores"
    ActionProvider->SetShowSafeBound(EShowSafeBound::enDoubleSafeBound);
}

void CentralizedStoreView::OnBind(Binder& node) {
    node("Top/mTabs", mTabs)("mCenterNode", mCenterNode)("mCenterNode/mFailed", mFailed);
    node("mCenterNode/mFailed/mBtnAgain", [this] { ShowStore(std::exchange(mCurEntry, -1)); });
}

void CentralizedStoreView::OnInitializeComponent() {
    mStoreInfoList = Systems().Activity()->GetCentralizedStoreController().GetShowList();
    mStoreInfoList.empty() ? Close() : ShowStore(0);
}

void CentralizedStoreView::OnResume() {
    UIActionBarBaseView::OnResume();
    if (mSubView) mSubView->OnReset();
}

void CentralizedStoreView::ShowStore(int32_t index) {
    if (index == mCurEntry) return;
    mCurEntry = index;
    mSubView = nullptr;
    mFailed->SetActive(false);
    RemoveSubitemsFromNode(mCenterNode);
    BeginPage();
    mSubView = mStoreInfoList[index].ShowView(*this, mCenterNode);
    if (!IsAlive()) return;  // the page may close all windows if its event has ended
    ShowRows<CentralizedStoreItem>(mTabs, mStoreInfoList,
                                   [this](CentralizedStoreItem& tab, const CentralizedStoreInfo& store, int place) {
                                       tab.Binding(store, place == mCurEntry);
                                       tab.OnClick = {this, [this, place] { ShowStore(place); }};
                                   });
}

// A store whose goods couldn't be loaded is hidden.
void CentralizedStoreView::OnPageFailed() {
    mFailed->SetActive(true);
    if (mSubView) mSubView->Hide();
}
