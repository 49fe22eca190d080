/*
 * Fills the window in steps: a top tab sets up the type tabs and selects one by force, and that
 * choice leads to ShowBagGroup or ShowStoreGroup, while the drop-box leads to ShowPageAt. In the
 * bag, both ways hand their list to Follow, which listens to it; ShowFollowed copies it to
 * mShownItems, and ShowBagRows makes the rows from that copy. mListening belongs to the list shown
 * now and is cleared before another is followed. mSelected is an index in the copy, so a new copy
 * resets it.
 */
#include "city/items/views/ItemView.h"

#include "app/specs/GameHelpSpec.h"
#include "city/items/cards/AdornerBagItemInfo.h"
#include "city/items/views/ItemViewParts.h"
#include "engine/time/Timer.h"
#include "ui/alerts/ToastOf.h"
#include "ui/controls/ControlItems.h"
#include "ui/items/ItemPresenterAdorner.h"
#include "ui/lists/StayInPlace.h"

namespace {

constexpr int bagColumns = 5, minBagRows = 10, lastRowInView = 4;
constexpr float bagRowHeight = 120;

std::vector<std::string> TabTitles(std::initializer_list<const char*> keys) {
    std::vector<std::string> titles;
    for (const char* key : keys) titles.push_back(Lang::GetString(key));
    return titles;
}

// Five cards, and below them the details of the selected one.
class ItemRowCell : public UIItem {
public:
    Callback<int> OnItemRowCellClick;  // gets the column

    void Binding(const RefList<ItemInfo>& items, size_t first) {
        // Columns past the end get null: with 12 items, the row that begins at 10 has two cards
        // and three empty places.
        for (size_t column = 0; column < mCards.size(); ++column)
            mCards[column]->SetContext(first + column < items.size() ? items[first + column] : nullptr,
                                       EnumPresenterStyle::NormalStyle);
        // Details left from an earlier binding go away here, so SetSelected must come after
        // Binding.
        if (mAdorner) mAdorner->Hide();
    }

    void SetSelected(int column, bool isShowHand) {
        mCards[column]->PresentAsSelected();
        if (!mAdorner) {
            mAdorner = AddSubitemToNode<ItemPresenterAdorner>(mAdornerRoot);
            mAdorner->SetAdornerCategory(EnumItemPresenterAdornerCategory::BagItemInfo);
        }
        mAdorner->Show();
        mAdorner->SetTarget(mCards[column]->ItemPresenter());
        if (isShowHand) mAdorner->ShowHand();
    }

private:
    void OnBind(Binder& node) override {
        node("ItemCardRoot/Card{0}", mCards, bagColumns);
        node("ItemAdornerRoot", mAdornerRoot);
    }

    void OnInitializeComponent() override {
        for (int column = 0; column < bagColumns; ++column) {
            mCards[column]->SetContextScaleSize({116, 116});
            mCards[column]->ItemPresenter()->SetClickListener(
                {this, [this, column](Ptr<ItemPresenter>) { OnItemRowCellClick(column); }});
        }
    }

    RefList<ItemCardWithNumber> mCards;
    Ref<Node> mAdornerRoot;
    Ref<ItemPresenterAdorner> mAdorner;
};

bool HasStore() { return !Tuning().PayPressureItemSwitch && !ItemViews::IsSinglePVP(); }

// Combining is a group of BagItemMgr, not a page of the goods' config. For the others
// BagItemFilter comes first, so a favourite that fails it isn't listed.
ItemList ItemsOnPage(int32_t page) {
    if (page == BagItemMgr::BagItemFuseCategory) return Bag().GetBagItemsByGroup(BagItemGroup::Fuse);
    return Bag().GetBagItemsAsFilter([page](const ItemInfo& item) {
        if (!BagItemMgr::BagItemFilter(item)) return false;
        return page == BagItemMgr::BagItemFavouriteCategory ? item.Favourite.Value() : item.Config->Page == page;
    });
}

}  // namespace

void ItemView::OnCreateProvider() {
    // "Battlefield Items", "Items"
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX,
                 ItemViews::IsSinglePVP() ? Lang::GetString("tsbg_12") : Lang::GetString(102160));
}

void ItemView::OnBind(Binder& node) {
    node("TopTab", mTopTab);
    node("Types/TypeTab", mTypeTab);
    node("Types/mDropBox", mPageBox);
    node("ItemTableView", mItemRows);
    node("StoreLayout", mStorePart);
    node("StoreLayout/CountDownText", mTimeLeft);
    node("StoreLayout/ToyCoinRoot", mVoucherPart);
    node("StoreLayout/ToyCoinRoot/ToyCoinNumberText", mVoucherText);
    // "Vouchers come with recharges. They buy the offers of this shop, or..."
    node("StoreLayout/ToyCoinRoot/ToyQuestionButton", [] { GameHelpSpec::ShowHelpTips(Lang::GetString(163155)); });
    node("StoreLayout/StoreTableView", mOfferRows);
    node("StoreLayout/mAwaitsOffers", mAwaitsOffers);
    node("StoreLayout/ToyRefreshRoot", mVoucherRefreshPart);
    node("StoreLayout/ToyRefreshRoot/BuyButton", mRefreshButton, &ItemView::OnPaidRefresh);
}

void ItemView::OnInitializeComponent() {
    Bag().RequestShopHotItems();
    InitDropBox();
    mTopTab->InitTabs(TabTitles({"104901", "104900"}));  // "Bag", "Store"
    mTopTab->SetActive(HasStore());
    mTopTab->onTabChanged.AddListener({this, &ItemView::OnTopTabChange});
    mTypeTab->onTabChanged.AddListener({this, &ItemView::OnTypeTabChange});
    auto onFavourite = [this] {
        if (mPageIndex >= 0) FollowPage();  // without scrolling: he may be far down
    };
    Bag().BagItemFavouriteSubject.Subscribe({this, onFavourite}).AddTo(Disposables());
}

void ItemView::OnUnloaded() {
    mListening.Clear();
    if (Ptr<ItemSystem> items = Systems().Item()) items->BagItemManager().RefreshDispNew();
    UIActionBarBaseView::OnUnloaded();
}

// The drop-box has the favourites, the server's other pages, and items that can be combined.
void ItemView::InitDropBox() {
    std::vector<std::string> options;
    for (const auto& [text, page] : Bag().BagItemCategory) {
        // Both vectors take the entry at the same place, since the index in the drop-box is used
        // to look up the page. Pages A, favourites, B become favourites, A, B.
        const size_t place = page == BagItemMgr::BagItemFavouriteCategory ? 0 : options.size();
        options.insert(options.begin() + place, text);
        mPageNumbers.insert(mPageNumbers.begin() + place, page);
    }
    // Without pages "Combine" isn't added either: mPageNumbers stays empty, and OnTopTabChange
    // keeps the tab for it.
    if (options.empty()) return;
    options.push_back(Lang::GetString("airplane_equippart_compose"));
    mPageNumbers.push_back(BagItemMgr::BagItemFuseCategory);
    mPageBox->InitOptions(options);
    mPageBox->SetValueChangedListener({this, &ItemView::ShowPageAt});
    mPageBox->DropdownStyledText()->SetWraps(false);
    mPageBox->DropdownStyledText()->SetForceBestFit(true);
}

// The page where he last was; -1: it was a tab. Only the favourites (as Others) and "Combine" (as Fuse) are remembered.
int32_t ItemView::LastPage() const {
    const BagItemGroup group = Bag().BagViewLastSelectIndex;
    if (group == BagItemGroup::Others) return 0;
    // "Combine" is the last option: with 6 entries its index is 5. With no pages this gives -1, so
    // ShowView takes it as a tab.
    return group == BagItemGroup::Fuse ? static_cast<int32_t>(mPageNumbers.size()) - 1 : -1;
}

// If no item is given, the bag opens where he last was.
void ItemView::ShowView(int32_t index, int32_t selectedId) {
    if (!HasStore() || index != StoreTab) index = BagTab;
    const bool opensWhereHeWas = index == BagTab && selectedId == 0;
    const int32_t page = opensWhereHeWas ? LastPage() : -1;
    // Set before Select, because OnTopTabChange picks the type tab from mBagGroup. A given item is
    // looked for among all.
    if (page < 0) mBagGroup = static_cast<int32_t>(opensWhereHeWas ? Bag().BagViewLastSelectIndex : BagItemGroup::All);
    mTopTab->Select(index, /*force=*/true);
    // Comes after Select: the type tab selected there sets mPageIndex to -1 and fills the rows,
    // which the page then replaces. OpenItem too needs rows that are filled.
    if (page >= 0 && !mPageNumbers.empty()) SelectPageAt(page);
    if (index == BagTab && selectedId != 0) OpenItem(selectedId);
}

void ItemView::SelectPageAt(int32_t index) {
    mPageBox->SelectOption(index);
    if (mPageIndex != index) ShowPageAt(index);  // the box had it selected already, and hasn't told
}

// ---- tabs ----

void ItemView::OnTopTabChange(int32_t topIndex) {
    mTopIndex = topIndex;
    const bool isBag = topIndex == BagTab;
    // "All", "Resources", "Speed up", "Boosts", "Combine"; in the store "Hot" comes first, and "Other" last
    std::vector<std::string> titles =
        isBag ? TabTitles({"108522", "121997", "108558", "buff_entrance_title", "airplane_equippart_compose"})
              : TabTitles({"163153", "121997", "108558", "buff_entrance_title", "newcity_building_category_2_13"});
    const bool hasPages = isBag && !mPageNumbers.empty();
    // The drop-box has "Combine" as its last option, so its tab goes, and four are left.
    if (hasPages) titles.pop_back();
    mPageBox->SetActive(hasPages);
    mItemRows->SetActive(isBag);
    mStorePart->SetActive(!isBag);
    mTypeTab->InitTabs(titles);
    for (int32_t tab = 0; tab < std::ssize(titles); ++tab) {
        mTypeTab->GetTabTextComponent(tab)->SetWraps(false);
        mTypeTab->GetTabTextComponent(tab)->SetForceBestFit(true);
    }
    // Forced, as the same index may be selected from before: tab 0 means "All" in the bag and
    // "Hot" in the store.
    mTypeTab->Select(isBag ? mBagGroup : mShopGroup, /*force=*/true);
}

void ItemView::OnTypeTabChange(int32_t tabIndex) {
    // No tab is chosen then. Going on would undo the page and the highlight that ShowPageAt has
    // set before it resets the tabs.
    if (tabIndex < 0) return;
    mPageIndex = -1;
    SetDropBoxHighlight(false);
    // Set before the group is shown, as ShowToyPointExtras may put the double bound in its place.
    ActionProvider->SetShowSafeBound(EShowSafeBound::enUpSafeBound);
    if (mTopIndex == BagTab)
        ShowBagGroup(tabIndex);
    else
        ShowStoreGroup(tabIndex);
}

void ItemView::SetDropBoxHighlight(bool isOn) {
    mPageBox->SetAsHighlight(isOn);
    mPageBox->DropdownStyledText()->SetStyle(isOn ? TextStyleEnum::Tab_ON_Medium_ : TextStyleEnum::Tab_OFF_Medium_);
}

// ---- the bag ----

void ItemView::ShowBagGroup(int32_t tabIndex) {
    BagItemMgr& bag = Bag();
    // The tabs must keep the order of BagItemGroup, since their index is cast to it.
    const auto group = static_cast<BagItemGroup>(tabIndex);
    mBagGroup = tabIndex;
    // Comes first, so that changing the tags below doesn't call back into the list that he leaves.
    mListening.Clear();
    bag.RefreshDispNew();
    bag.ClearNewTags();
    // The group that opens first isn't remembered, as he hasn't chosen it himself.
    if (!mIsFirstShow) bag.BagViewLastSelectIndex = group;
    mIsFirstShow = false;
    Follow(bag.GetBagItemsByGroup(group));
    mItemRows->ScrollToCellIndex(0);
    if (group == BagItemGroup::Fuse && mItems.IsEmpty()) ToastOf("compose_tips");
}

void ItemView::ShowPageAt(int32_t index) {
    BagItemMgr& bag = Bag();
    const int32_t page = mPageNumbers.at(index);
    mPageIndex = index;
    SetDropBoxHighlight(true);
    mTypeTab->ResetTabs();
    if (page == BagItemMgr::BagItemFavouriteCategory) bag.BagViewLastSelectIndex = BagItemGroup::Others;
    if (page == BagItemMgr::BagItemFuseCategory) bag.BagViewLastSelectIndex = BagItemGroup::Fuse;
    FollowPage();
    mItemRows->ScrollToCellIndex(0);
    if (!mItems.IsEmpty()) return;
    if (page == BagItemMgr::BagItemFavouriteCategory) ToastOf("bag_no_favourites");
    if (page == BagItemMgr::BagItemFuseCategory) ToastOf("compose_tips");
}

void ItemView::FollowPage() {
    mListening.Clear();
    Follow(ItemsOnPage(mPageNumbers.at(mPageIndex)));
}

// The rows are rebuilt only once, however many items a push brings.
void ItemView::Follow(const ReactiveCollection<Ref<ItemInfo>>& items) {
    mItems = items;
    // The caller has cleared mListening, and with it the marks' subscriptions. Items left in this
    // set would be taken as watched and get no mark.
    mWatchedItems.clear();
    const Callback<> changed(this, [this] {
        // Of 100 changes in one frame, the first sets the flag and the timer, and 99 end here.
        if (mRowsAreStale) return;
        mRowsAreStale = true;
        Timer::EndOfFrame({this, &ItemView::ShowFollowed}).AddTo(mListening);
    });
    items.ObserveCountChanged().Subscribe([changed] { changed(); }).AddTo(mListening);
    items.ObserveReplace().Subscribe([changed] { changed(); }).AddTo(mListening);
    items.ObserveMove().Subscribe([changed] { changed(); }).AddTo(mListening);
    // Resets mRowsAreStale too. A rebuild still due when mListening was cleared doesn't come, and
    // a flag left set would hold back all later ones.
    ShowFollowed();
}

// New items are marked at once while the bag is open.
void ItemView::ShowFollowed() {
    mRowsAreStale = false;
    mShownItems = mItems.Items();
    for (const Ref<ItemInfo>& item : mShownItems) {
        // This runs at each rebuild, so items that have their subscription already are skipped.
        if (!mWatchedItems.insert(item.Raw()).second) continue;
        auto mark = [item = item.Raw()](bool isNew) {
            if (!isNew) return;
            item->IsDispNewTag.SetValue(false);
            item->IsDispNewItem.SetValue(true);
        };
        item->IsDispNewTag.Subscribe(mark).AddTo(mListening);
    }
    // An index in the old copy could be another item in the new one, so the details close.
    mSelected = -1;
    ShowBagRows();
}

void ItemView::ShowBagRows() {
    // Rounded up: 51 items need (51 + 4) / 5 = 11 rows, while 12 need 3 and get the 10 of
    // minBagRows.
    const int count = std::max<int>(minBagRows, (mShownItems.size() + bagColumns - 1) / bagColumns);
    RowList rows;
    for (int first = 0; first < count * bagColumns; first += bagColumns) {
        const bool isOpen = mSelected >= first && mSelected < first + bagColumns;
        auto bind = [this, first, isOpen](ItemRowCell& row) {
            row.Binding(mShownItems, first);
            row.OnItemRowCellClick = {this, [this, first](int column) { OnItemClick(first + column); }};
            // The hand is shown once: exchange clears the flag, so a later binding of this row
            // comes without it.
            if (isOpen) row.SetSelected(mSelected - first, std::exchange(mShowsHand, false));
        };
        rows.Add<ItemRowCell>(bind).Height(bagRowHeight + (isOpen ? DetailHeight() : 0));
    }
    ShowRows(mItemRows, std::move(rows));
}

float ItemView::DetailHeight() const {
    constexpr float gap = 4;
    return AdornerBagItemInfo::HeightFor(*mShownItems[mSelected]) + gap;
}

void ItemView::OpenItem(int32_t goodsId) {
    const auto found = std::ranges::find(mShownItems, goodsId, [](const Ref<ItemInfo>& item) { return item->Id; });
    if (found == mShownItems.end()) return;
    mSelected = static_cast<int>(found - mShownItems.begin());
    mShowsHand = true;
    ShowBagRows();
    // Index 24 is in row 4 and stays; 25 is in row 5 and is scrolled to.
    const int row = mSelected / bagColumns;
    if (row > lastRowInView)  // it scrolls once the rows have their heights
        Timer::After(0.05, {this, [this, row] { mItemRows->ScrollToCellIndex(row); }}).AddTo(Disposables());
}

void ItemView::OnItemClick(int index) {
    if (mSelected >= 0) mShownItems[mSelected]->IsShowUseAni = false;
    mSelected = index == mSelected ? -1 : index;
    // Details that close above the tapped row move it up in the content; StayInPlace rebuilds the
    // rows without moving it on the screen.
    StayInPlace(*mItemRows, index / bagColumns, {this, &ItemView::ShowBagRows});
    if (mSelected >= 0) ScrollToDetails();
}

void ItemView::ScrollToDetails() {
    // Scrolls down just as far as the details need, never up. A row at 480 with 200 of details
    // ends at 480 + 120 + 200 = 800; a viewport of 700 needs an offset of 100, and a larger one
    // stays.
    const float bottom = mItemRows->GetOffsetFromIndex(mSelected / bagColumns).y + bagRowHeight + DetailHeight();
    const float offset = bottom - mItemRows->getViewportSize().y;
    if (offset > mItemRows->getContentOffset().y) mItemRows->setContentOffset({0, offset});
}
