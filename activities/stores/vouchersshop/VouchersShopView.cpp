/*
 * Shows one pack at a time, chosen by tabs, with a button to buy it and one to lower its price
 * with vouchers. The tabs follow the order of the activity's Packs, and Selected turns the open
 * tab into its pack, so each refresh starts from the activity's current data. PacksChanged
 * rebuilds the tabs and then the pack below them, while a change of tab redraws only the pack.
 * Names and contents come from the catalogue of purchases, but the current price and the purchases
 * made come from the event's own data.
 */
#include "activities/stores/vouchersshop/VouchersShopView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/stores/PackButton.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/stores/vouchersshop/VouchersShopActivity.h"
#include "city/items/views/ItemPriceButton.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/views/PackParts.h"
#include "ui/ViewParts.h"

namespace VouchersShop {

VouchersShopView::VouchersShopView() : mActivity(GetActivity<VouchersShopActivity>()) {}

void VouchersShopView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("mTabBtns", mTabs)("mNodeContent", mPackPart);
    node("mNodeContent/mLblSubTitle", mName)("mNodeContent/mNodeGold", mGoldPart);
    node("mNodeContent/mNodeGold/m_getGoldNumText", mGold)("mNodeContent/mTableView", mContents);
    node("mNodeContent/mLblTips", mDiscountTip)("mNodeContent/mLblLimit", mPurchasesLeft);
    node("mNodeContent/Bottom/mBtnSale", mDiscountButton, &VouchersShopView::OnClickSale);
    // One node is bound twice: as a plain part that can be hidden, and as the button that shows
    // the offer.
    node("mNodeContent/Bottom/mBtnBuy", mBuyPart)("mNodeContent/Bottom/mBtnBuy", mBuyButton);
}

void VouchersShopView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    mBuyButton->SetUp(*mActivity);
    mTabs->InitTabs({});
    mTabs->onTabChanged.AddListener({this, &VouchersShopView::RefreshView});
    // Hidden until the packs arrive, so that the layout's sample texts don't appear.
    mPackPart->SetActive(false);
    mActivity->PacksChanged.Subscribe({this, &VouchersShopView::RefreshTabs}).AddTo(Disposables());
    // A new catalogue may lack what the event's reply put into the old one, so the packs are
    // requested again.
    Systems()
        .IAP()
        ->DataProvider.AllReplaced.Subscribe({mActivity, &VouchersShopActivity::SendGetData})
        .AddTo(Disposables());
    mActivity->SendGetData();
}

// The tabs keep the full prices, whatever vouchers have made of them.
void VouchersShopView::RefreshTabs() {
    std::vector<std::string> prices;
    for (const Ref<VouchersShopModel>& pack : mActivity->Packs) {
        const Ref<GoldExchangeItem> item = PackOffer{.PackId = pack->Id}.Pack();
        // A pack that isn't in the catalogue still gets a tab, though without a price. Skipping it
        // would shift the later tabs onto the wrong packs.
        prices.push_back(item ? item->DisplayDollar() : "");
    }
    // Keeps his tab if the new list still reaches that far. With tab 3 open and only three packs
    // left, it goes back to 0.
    mTabs->InitTabs(prices, Selected() ? mTabs->SelectedIndex() : 0);
    // The open tab may have the same index as before while its pack has a new price.
    RefreshView();
}

Ref<VouchersShopModel> VouchersShopView::Selected() const {
    const int32_t index = mTabs->SelectedIndex();
    const RefList<VouchersShopModel>& packs = mActivity->Packs;
    // Null for an index outside the list, as when there are no packs at all.
    return index >= 0 && index < static_cast<int32_t>(packs.size()) ? packs[index] : nullptr;
}

void VouchersShopView::RefreshView() {
    const Ref<VouchersShopModel> pack = Selected();
    const Ref<GoldExchangeItem> item = pack ? PackOffer{.PackId = pack->Id}.Pack() : nullptr;
    // Hides the whole part when the pack is missing from the catalogue, and the lines below may
    // then rely on the item.
    mPackPart->SetActive(item != nullptr);
    if (!item) return;
    mName->SetText(item->IapName.Name);
    mGoldPart->SetActive(item->GoldDoller > 0);
    mGold->SetText(NumberText(item->GoldDoller, "N0"));
    ShowRows<GoldExchangeItemInfoCell>(mContents, item->ItemList());
    ShowSale(*pack);
    ShowPurchase(*pack);
}

void VouchersShopView::ShowPurchase(const VouchersShopModel& pack) {
    const bool isLimited = pack.Times > 0;
    // Means something only with a limit. Without one, four purchases would give -4, so isLimited
    // is asked first.
    const int32_t left = pack.Times - pack.UserTimes;
    PackOffer offer{.PackId = pack.Id, .ProductId = pack.UserProductId, .Dollar = pack.UserDollar};
    // The offer's count is set only for a limited pack, and otherwise keeps its default.
    if (isLimited) offer.Left = left;
    mBuyButton->Show(offer);
    mBuyPart->SetActive(!isLimited || left > 0);
    mPurchasesLeft->SetActive(isLimited);
    mPurchasesLeft->SetText(left > 0 ? Lang::GetString("limit_time", left) : Lang::GetString("random_gift_shouqing"));
}

void VouchersShopView::ShowSale(const VouchersShopModel& pack) {
    const VoucherStep below = mActivity->Info.StepBelow(pack.UserProductId);
    // The ladder may lack a step below this price even if the pack's lowest price is another.
    // StepBelow then gives 0 vouchers, and no discount is offered.
    const bool isLowest = pack.UserProductId == pack.MinProductId || below.NeedVouchers < 1;
    const bool isSoldOut = pack.Times > 0 && pack.UserTimes >= pack.Times;
    mDiscountButton->Root()->SetActive(!isLowest);
    mDiscountButton->SetPrice({.ItemId = mActivity->Info.VouchersItemId, .Count = below.NeedVouchers});
    // A pack that is sold out still shows the price of the next step, but the button can't be
    // pressed.
    mDiscountButton->Button()->SetInteractable(!isSoldOut);
    if (isLowest) return mDiscountTip->SetText(Lang::GetString("vouchers_shop_desc2"));  // "This pack can't become..."
    const std::string price = IAPDataProvider::GetDisplayPrice(below.ProductId);
    // OnClickSale reads this text again for its question, so it has to be set before the button is
    // pressed.
    mDiscountTip->SetText(price.empty() ? "" : Lang::GetString("vouchers_shop_desc", below.NeedVouchers, price));
}

void VouchersShopView::OnClickSale() {
    const Ref<VouchersShopModel> pack = Selected();
    // With too few vouchers the check fails, and he isn't asked at all.
    if (!pack || !mDiscountButton->CheckPrice()) return;
    const std::string tip = mDiscountTip->GetText();  // empty if the store hasn't named the lower price
    // Holds the pack he was asked about, so another tab or a new list doesn't change what the
    // vouchers are used for.
    const auto useVouchers = [event = mActivity.Raw(), pack] { event->SendUseItem(pack); };
    UIManager::CreateConfirmAlert(tip.empty() ? Lang::GetString("vouchers_shop_desc4") : tip, {mActivity, useVouchers});
}

}  // namespace VouchersShop
