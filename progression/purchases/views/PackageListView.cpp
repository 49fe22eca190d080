#include "progression/purchases/views/PackageListView.h"

#include "engine/time/Timer.h"
#include "foundation/utils/analytics/AnalyticsHelper.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/payment/IPurchaseHandler.h"
#include "progression/purchases/views/GoldExchangeAdvancedListView.h"
#include "ui/ViewParts.h"

namespace {
std::string NameOfPacks(const RefList<GoldExchangeItem>& packs) {
    return packs.empty() ? Lang::GetString(Lang::Packs) : packs.front()->IapName.Name;
}
}  // namespace

void PackageListView::Open(const std::string& title, const Query& find, bool closeAfterPurchase) {
    // Questions that don't belong to the page below would cover the list.
    UIManager::AlertViewManager().CloseAllView();
    const Ref<PackageListView> view =
        UIManager::CreateActionBarView<PackageListView>(ViewLayer::ActionBarView, /*isFullScreen=*/true);
    view->mFind = find;
    view->mCloseAfterPurchase = closeAfterPurchase;
    const RefList<GoldExchangeItem> packs = find();
    view->ActionProvider->SetTitle(title.empty() ? NameOfPacks(packs) : title);
    view->mListView->SetDatalist(packs);
}

void PackageListView::OnCreateProvider() { SetActionBar(EProviderType::TITLE_BACK_SHOP_NORMALBG_MUTEX); }

void PackageListView::OnBind(Binder& node) { node("mPackageTableView", mListView); }

void PackageListView::OnInitializeComponent() {
    const IAPSystem& shop = *Systems().IAP();
    shop.PurchaseHandler.OnPurchaseListener.AddListener({this, &PackageListView::Refresh});
    const auto onChange = [this] {  // a free pack that is claimed is no purchase
        if (!mCloseAfterPurchase) mListView->SetDatalist(mFind());
    };
    shop.DataProvider.OnDataChanagedListener.Subscribe({this, onChange}).AddTo(Disposables());
    AnalyticsHelper::Instance().TriggerIapOpenGiftPackage();
}

// After a purchase it waits until the list of received things above it is closed, as that would close with it.
void PackageListView::Refresh() {
    if (!mCloseAfterPurchase) return mListView->SetDatalist(mFind());
    const auto closeOnceAlone = [this] {
        if (GetAccompanyingAlertCount() == 0) Close();
    };
    Timer::EveryFrame({this, closeOnceAlone}).AddTo(Disposables());
}
