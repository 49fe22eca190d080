/*
 * Shows one pack per tab, its pool of items as cards and the running value of the picks, and leads
 * on to the payment. The picks live in the activity: a tap on a card changes its SelectedIds,
 * after which the cards and the total are drawn from it again. SetParams asks the server for the
 * packs, PacksChanged brings them in through OnPacks, and a new tab or new packs start with no
 * picks. Buying checks the picks, sends them and pays once the server has answered.
 */
#include "activities/stores/optionalstore/OptionalStoreView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/stores/PackButton.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/stores/optionalstore/OptionalStoreActivity.h"
#include "city/items/views/ItemViewParts.h"
#include "city/rewards/RewardItemFactory.h"
#include "player/config/DataConfigModel.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/payment/IAPShopHandler.h"
#include "progression/purchases/views/GoldExchangeMoreListView.h"
#include "ui/ViewParts.h"
#include "ui/controls/BarFill.h"
#include "ui/items/ItemCards.h"
#include "ui/style/Amounts.h"

namespace OptionalStores {

namespace {

// Without details, a long press shows the usual tip of a card.
bool HasFiltersAndDetails() { return Tuning().Switch.ItemSwitch.HerouOptionalStore == 1; }

}  // namespace

OptionalStoreView::OptionalStoreView() : mActivity(GetActivity<OptionalStoreActivity>()) {}

Ref<OptionalStoreView> OptionalStoreView::AddTo(UIContainer& container, Ptr<Node> parent, bool isInShop) {
    const Ref<OptionalStoreView> view = container.AddSubitemToNode<OptionalStoreView>(parent);
    // SetParams uses mTime, so it has to follow the binding of the nodes.
    view->SetParams(isInShop);
    return view;
}

void OptionalStoreView::OnBind(Binder& node) {
    node("mNodeCD", mTime)("mTabBtns", mTabs)("mSortBtns", mFilters);
    node("mTopNode/Value/m_progress", mProgress)("mTopNode/Value/m_progress/mLblCost", mCost);
    node("mTopNode/Value/mItemsList", &OptionalStoreView::OnClickContents);
    node("mTopNode/Buy/m_getGoldNumText", mGold)("mTopNode/Buy/m_costBtn", mBuyButton);
    node("mTopNode/m_mainNode", mDetails, [this] { mDetails->SetActive(false); });
    node("mTopNode/m_mainNode/m_picNode", mIcon);
    node("mTopNode/m_mainNode/Texts/Head/m_nameLabel", mName)("mTopNode/m_mainNode/Texts/Head/mLblNum", mCount);
    node("mTopNode/m_mainNode/Texts/m_desLabel", mDescription);
    node("mGridTableView", mItems)("mLabelNone", mEmptyHint);
}

void OptionalStoreView::OnInitializeComponent() {
    mTabs->InitTabs({});
    mTabs->onTabChanged.AddListener({this, &OptionalStoreView::ResetView});
    // A tab's index is the value of the column Page in the goods table.
    mFilters->InitTabs({Lang::GetString(108522), Lang::GetString(Lang::SpeedUp),  // "All"
                        Lang::GetString("buff_entrance_title"), Lang::GetString(Lang::Resources)});
    mFilters->onTabChanged.AddListener({this, &OptionalStoreView::RefreshTableView});
    mFilters->SetActive(false);  // hidden until there is something to filter
    mBuyButton->SetUp(*mActivity, [this](const PackOffer&) { OnClickBuy(); });
    mIcon->SetClickActive(false);
    mActivity->PacksChanged.Subscribe({this, &OptionalStoreView::OnPacks}).AddTo(Disposables());
    // A replaced catalogue may lack the packs that the activity added, and the button looks up its
    // price there, so they are put in again for as long as this page lives.
    Systems()
        .IAP()
        ->DataProvider.AllReplaced.Subscribe({mActivity, &OptionalStoreActivity::AddToCatalogue})
        .AddTo(Disposables());
}

void OptionalStoreView::SetParams(bool isInShop) {
    mIsInShop = isInShop;
    mTime->SetActive(!isInShop);
    if (!isInShop) mTime->SetGameActivity(mActivity);
    mActivity->SendGetData(isInShop);
}

// ---- the packs ----

void OptionalStoreView::OnPacks() {
    std::vector<std::string> prices;
    for (const Ref<OptionalStoreModel>& pack : mActivity->Packs)
        prices.push_back(IAPDataProvider::GetDisplayPrice(pack->ProductId));
    // Selected() already looks at the new packs, but still by the old tab. If tab 2 was open and
    // just two packs came, it is null and tab 0 opens; otherwise the tab stays.
    mTabs->InitTabs(prices, Selected() ? mTabs->SelectedIndex() : 0);
    mFilters->SetActive(HasFiltersAndDetails());
    ResetView();
}

Ref<OptionalStoreModel> OptionalStoreView::Selected() const {
    const int32_t index = mTabs->SelectedIndex();
    const RefList<OptionalStoreModel>& packs = mActivity->Packs;
    return index >= 0 && index < static_cast<int32_t>(packs.size()) ? packs[index] : nullptr;
}

void OptionalStoreView::ResetView() {
    mActivity->SelectedIds.clear();
    RefreshView();
    // Forced, since filter 0 may be selected already, and the listener that fills the table has to
    // run even then.
    mFilters->Select(0, /*force=*/true);  // also shows the pool
}

void OptionalStoreView::RefreshView() {
    mDetails->SetActive(false);
    const Ref<OptionalStoreModel> pack = Selected();
    // Without a pack the total reads 0/0; the gold and the button keep what they showed.
    if (!pack) return ShowTotal(0, 0);
    ShowTotal(mActivity->SelectedGold(*pack), pack->GoldLimit);
    mGold->SetText(NumberText(pack->Gold));
    mBuyButton->Show({.PackId = pack->PackId()});
}

void OptionalStoreView::ShowTotal(int64_t gold, int32_t limit) {
    mProgress->SetValue(BarFill::Share(static_cast<double>(gold), limit));
    // A total equal to the limit still passes, as in OnClickBuy. At 4350 of 4000 the text is
    // 4350/4000, with the first number in red.
    mCost->SetText(RedUnless(gold <= limit, std::to_string(gold)) + Format("/{0}", limit));
}

// ---- the pool ----

void OptionalStoreView::RefreshTableView() {
    RefList<OptionalStoreItemsModel> items;
    if (const Ref<OptionalStoreModel> pack = Selected())
        for (const auto& [id, item] : pack->Items)
            if (IsInFilter(*item)) items.push_back(item);
    // Shown when there is no pack, when its pool is empty and when the filter leaves nothing.
    mEmptyHint->SetActive(items.empty());
    ShowRows<ItemCardWithNumber>(mItems, items,
                                 [this](ItemCardWithNumber& card, const auto& item) { ShowItem(card, *item); });
}

void OptionalStoreView::ShowItem(ItemCardWithNumber& card, const OptionalStoreItemsModel& item) {
    const Ref<ItemPresenterInfo> shown = RewardItemFactory::CreateRewardItem(item.ItemId, item.Num);
    card.SetContextScaleSize({110, 110});
    card.SetContext(shown, EnumPresenterStyle::NormalStyle);
    // Keeps the id by value, as the reference to the item need not outlive this call.
    card.OnSelect = {this, [this, id = item.Id] { OnPick(id); }};
    card.SetSelectCallback();
    const auto showDetails = [this, shown](Ptr<ItemPresenter>, PointerEvent*, bool isPress) {
        if (isPress) ShowDetails(shown);
    };
    if (HasFiltersAndDetails()) card.ItemPresenter()->SetLongPressListener({this, showDetails});
    // The look is taken from SelectedIds whenever a card is filled, so a card that is reused for
    // another item doesn't keep its old mark.
    if (std::ranges::count(mActivity->SelectedIds, item.Id)) return card.PresentAsSelected();
    card.PresentAsUnselected();
}

bool OptionalStoreView::IsInFilter(const OptionalStoreItemsModel& item) const {
    const int32_t filter = mFilters->SelectedIndex();
    if (!HasFiltersAndDetails() || filter < 1) return true;
    const Ptr<ItemInfo> goods = Bag().EnsureGetItemById(item.ItemId);
    // Goods that the bag can't find match none of the filters and appear under the first tab
    // alone.
    return goods && goods->Config->Page == filter;
}

void OptionalStoreView::OnPick(int32_t id) {
    std::vector<int32_t>& picks = mActivity->SelectedIds;
    // A second tap takes a pick back. With picks 3 and 7, a tap on 3 erases it and leaves 7;
    // another tap appends it, giving 7, 3.
    const bool wasPicked = std::erase(picks, id) > 0;
    if (!wasPicked) picks.push_back(id);
    mItems->RefreshDisplay();
    RefreshView();
}

void OptionalStoreView::ShowDetails(const Ref<ItemPresenterInfo>& shown) {
    mDetails->SetActive(true);
    mName->SetText(shown->Name());
    mDescription->SetText(shown->Desc());
    mCount->SetText(shown->Count.Value() > 1 ? Format("X{0}", shown->Count.Value()) : "");
    mIcon->SetContext(shown, EnumPresenterStyle::NormalStyle);
}

// ---- buttons ----

bool OptionalStoreView::TellIfNothingPicked() const {
    if (!mActivity->SelectedIds.empty()) return false;
    UIManager::CreateConfirmAlert(Lang::GetString("item_none"));
    return true;
}

void OptionalStoreView::OnClickContents() {
    const Ref<OptionalStoreModel> pack = Selected();
    if (TellIfNothingPicked() || !pack) return;
    // Writes the present picks into the catalogue's entry first, since the list is given that
    // entry.
    const Ref<GoldExchangeItem> item = mActivity->ConvertToGoldExchangeItem(*pack);
    // "Your pack"
    GoldExchangeMoreListView::Open()->ShowOptionalStoreItemList(item, Lang::GetString(115814),
                                                                {this, &OptionalStoreView::OnClickBuy});
}

void OptionalStoreView::OnClickBuy() {
    const Ref<OptionalStoreModel> pack = Selected();
    // The limit is enforced here and not in OnPick, so he may go over it for a while and then take
    // something back.
    if (pack && mActivity->SelectedGold(*pack) > pack->GoldLimit)
        return void(UIManager::CreateConfirmAlert(Lang::GetString("out_litmit")));
    if (TellIfNothingPicked() || !pack) return;
    // Runs once the server has answered. The comparison is by reference, so a change of tab in the
    // meantime stops the payment too.
    const auto pay = [this, pack] {
        // Otherwise new packs have come meanwhile, and his picks are reset.
        if (Selected() == pack) IAPShopHandler::PaymentRequest(mActivity->ConvertToGoldExchangeItem(*pack));
    };
    mActivity->SendPickData(*pack, mIsInShop, {this, pay});
}

}  // namespace OptionalStores
