#include "activities/stores/vouchersshop/VouchersShopView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/stores/PackButton.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/stores/vouchersshop/VouchersShopActivity.h"
#include "city/items/views/ItemPriceButton.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/views/PackParts.h"
#include "ui/ViewParts.h"

namespace VouchersShop {

VouchersShopView::VouchersShopView() : mActivity(GetActivity<VouchersShopActivity>()) {}

void VouchersShopView::OnBind(Binder& node) {
    node("mNodeTime", mNodeTime)("mTabBtns", mTabBtns)("mNodeContent", mNodeContent);
    node("mNodeContent/mLblSubTitle", mLblSubTitle)("mNodeContent/mNodeGold", mNodeGold);
    node("mNodeContent/mNodeGold/m_getGoldNumText", mGetGoldNumText)("mNodeContent/mTableView", mTableView);
    node("mNodeContent/mLblTips", mLblTips)("mNodeContent/mLblLimit", mLblLimit);
    node("mNodeContent/Bottom/mBtnSale", mBtnSale, &VouchersShopView::OnClickSale);
    node("mNodeContent/Bottom/mBtnBuy", mBtnBuy);
}

void VouchersShopView::OnInitializeComponent() {
    mNodeTime->SetGameActivity(mActivity);
    mBtnBuy->SetUp(*mActivity);
    mTabBtns->InitTabs({});
    mTabBtns->onTabChanged.AddListener({this, &VouchersShopView::RefreshView});
    mNodeContent->SetActive(false);
    mActivity->PacksChanged.Subscribe({this, &VouchersShopView::RefreshTabs}).AddTo(Disposables());
    mActivity->SendGetData();
}

// The tabs keep the full prices, whatever vouchers have made of them.
void VouchersShopView::RefreshTabs() {
    std::vector<std::string> prices;
    for (const Ref<VouchersShopModel>& pack : mActivity->Packs) {
        const Ref<GoldExchangeItem> item = PackOffer{.PackId = pack->Id}.Pack();
        prices.push_back(item ? item->DisplayDollar() : "");
    }
    const int32_t selected = std::max(mTabBtns->SelectedIndex(), 0);
    mTabBtns->InitTabs(prices, selected < static_cast<int32_t>(prices.size()) ? selected : 0);
    RefreshView();
}

Ref<VouchersShopModel> VouchersShopView::Selected() const {
    const int32_t index = mTabBtns->SelectedIndex();
    const RefList<VouchersShopModel>& packs = mActivity->Packs;
    return index >= 0 && index < static_cast<int32_t>(packs.size()) ? packs[index] : nullptr;
}

void VouchersShopView::RefreshView() {
    const Ref<VouchersShopModel> pack = Selected();
    const Ref<GoldExchangeItem> item = pack ? PackOffer{.PackId = pack->Id}.Pack() : nullptr;
    mNodeContent->SetActive(item != nullptr);
    if (!item) return;
    mLblSubTitle->SetText(item->IapName.Name);
    mNodeGold->SetActive(item->GoldDoller > 0);
    mGetGoldNumText->SetText(NumberText(item->GoldDoller, "N0"));
    ShowRows<GoldExchangeItemInfoCell>(mTableView, item->ItemList());
    ShowSale(*pack);

    const bool isLimited = pack->Times > 0;
    const int32_t left = pack->Times - pack->UserTimes;
    PackOffer offer{.PackId = pack->Id, .ProductId = pack->UserProductId, .Dollar = pack->UserDollar};
    if (isLimited) offer.Left = left;
    mBtnBuy->Show(offer);
    mLblLimit->SetActive(isLimited);
    mLblLimit->SetText(left > 0 ? Lang::GetString("limit_time", left) : Lang::GetString("random_gift_shouqing"));
}

void VouchersShopView::ShowSale(const VouchersShopModel& pack) {
    const VoucherStep below = mActivity->Info.StepBelow(pack.UserProductId);
    const bool isLowest = pack.UserProductId == pack.MinProductId || below.NeedVouchers < 1;
    const bool isSoldOut = pack.Times > 0 && pack.UserTimes >= pack.Times;
    mBtnSale->Root()->SetActive(!isLowest);
    mBtnSale->SetPrice({.ItemId = mActivity->Info.VouchersItemId, .Count = below.NeedVouchers});
    mBtnSale->Button()->SetInteractable(!isSoldOut);
    if (isLowest) return mLblTips->SetText(Lang::GetString("vouchers_shop_desc2"));  // "This pack can't become..."
    const std::string price = IAPDataProvider::GetDisplayPrice(below.ProductId);
    mLblTips->SetText(price.empty() ? "" : Lang::GetString("vouchers_shop_desc", below.NeedVouchers, price));
}

void VouchersShopView::OnClickSale() {
    const Ref<VouchersShopModel> pack = Selected();
    if (!pack || !mBtnSale->CheckPrice()) return;
    const std::string tips = mLblTips->GetText();  // empty if the store hasn't named the lower price
    UIManager::CreateConfirmAlert(tips.empty() ? Lang::GetString("vouchers_shop_desc4") : tips,
                                  {mActivity, [event = mActivity.Raw(), pack] { event->SendUseItem(pack); }});
}

}  // namespace VouchersShop
