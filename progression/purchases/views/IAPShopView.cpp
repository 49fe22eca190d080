/*
 * Runs the shop window: it puts its pages into one content node, fills three dropdowns with what
 * the server's age and the pack offers allow, and shows one page at a time. Taps on tabs, choices
 * in dropdowns and the page requested in Open come together in ChoosePage, which sets the
 * highlights, shows the page and, for lists of packs, leaves in mRefreshPage the function that
 * loads them. Refresh calls that function again after new catalogue data or a purchase. The
 * dropdowns must be filled before the first page is chosen, because the request is looked up in
 * their options.
 */
#include "progression/purchases/views/IAPShopView.h"

#include <algorithm>

#include "activities/framework/ActivitySystem.h"
#include "activities/stores/heroshop/HeroShopOperation.h"
#include "activities/stores/optionalstore/OptionalStoreView.h"
#include "foundation/utils/analytics/AnalyticsHelper.h"
#include "foundation/utils/time/TimeHelper.h"
#include "login/legal/JpLawViews.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "progression/purchases/IAPConvertSpec.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/PackOffers.h"
#include "progression/purchases/views/GoldExchangeAdvancedListView.h"
#include "progression/purchases/views/GoldRechargeSubView.h"
#include "progression/purchases/views/IAPLimitPackageView.h"
#include "ui/ViewParts.h"
#include "ui/controls/ControlItems.h"

namespace {

using Tab = IAPShopTabEnum;

IAPDataProvider& Catalogue() { return Systems().IAP()->DataProvider; }
// Decides between two layouts. When no offers are made, the limited dropdown is filled, and the
// recommended tab and the groups stay away; otherwise it is the other way round.
bool IsIntegrated() { return !PackOffers::AreOffered(); }

// On a young server players only see gold, the recommended packs, and the limited ones.
bool IsYoungServer() {
    const PlayerSystem& player = *Systems().Player();
    // The opening time is in milliseconds, so it is divided to match the seconds of the world
    // clock.
    const double age =
        TimeHelper::GetWorldTimestampInSec() - static_cast<double>(player.DataConfig.Switch.ServerOpenTimestamp) / 1000;
    // The age keeps its fraction of a day: with RechargeChangeDays at 7, a server open for 6.5
    // days is young, and one open for exactly 7 is not.
    return age / TimeHelper::ONE_DAY < player.DataConfig.Switch.RechargeChangeDays;
}

std::string TitleOfStore(IAPShopTab4Enum store) {
    return store == IAPShopTab4Enum::HeroShop ? Lang::GetString(Lang::Heroes) : Lang::GetString("optional_store");
}

void Highlight(DropdownBox& box, bool isOn) {
    box.SetAsHighlight(isOn);
    box.DropdownStyledText()->SetStyle(isOn ? TextStyleEnum::Tab_ON_Medium_ : TextStyleEnum::Tab_OFF_Medium_);
}

}  // namespace

void IAPShopView::Open(Tab shopTab, int32_t index) {
    UIManager::CreateActionBarView<IAPShopView>(ViewLayer::ActionBarView, /*isFullScreen=*/true)
        ->ChooseFirstPage(shopTab, index);
}

void IAPShopView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("iap_title"));
}

void IAPShopView::OnBind(Binder& node) {
    node("TabBar", mTabs)("TabTips/NodeTips", mRecommendedDot)("Dropdowns", mDropdowns);
    node("Dropdowns/mDropBox1", mGroupBox)("Dropdowns/mDropBox2", mStoreBox)("Dropdowns/mDropBox3", mLimitedBox);
    node("TabTips/mRedTips3", mLimitedDot)("mNodeJapanLaw", mJapanLaw)("mNodeContent", mContent);
}

void IAPShopView::OnInitializeComponent() {
    // These four pages are created once and then only shown or hidden. ShowLimited relies on both
    // limited ones being there, as it resets the scroll position of both.
    mGoldPage = AddSubitemToNode<GoldRechargeSubView>(mContent);
    mPacksPage = AddSubitemToNode<GoldExchangeAdvancedListView>(mContent);
    mLimitedPage = AddSubitemToNode<IAPLimitPackageView>(mContent);
    mTimedPage = AddSubitemToNode<IAPLimitTimePackageView>(mContent);

    // With -1 no tab is selected yet; ChooseFirstPage does that once the window is built.
    mTabs->InitTabs({Lang::GetString("iap_tab_gold"), Lang::GetString("iap_tab_recommend")}, -1);
    mTabs->SetTabActive(static_cast<int32_t>(Tab::RecommendGift), !IsIntegrated());
    // The tab's position is cast straight to the enum, so the titles above must stand in the order
    // of its first values.
    mTabs->onTabChanged.AddListener({this, [this](int32_t tab) { ChoosePage(Tab{tab}, 0); }});
    FillDropdowns();
    AddSubitemToNode<UIJapanLaw>(mJapanLaw);
    mJapanLaw->SetActive(UIJapanLaw::Condition());

    const IAPSystem& shop = *Systems().IAP();
    shop.DataProvider.OnDataChanagedListener.Subscribe({this, &IAPShopView::Refresh}).AddTo(Disposables());
    shop.PurchaseHandler.OnPurchaseListener.AddListener({this, &IAPShopView::Refresh});
    AnalyticsHelper::Instance().TriggerIapOpenGiftPackage();
}

// Meant to run once per window, since mStores is only appended to and a second run would list its
// stores twice. A young server gets no groups and no stores, whatever the layout; the limited
// pages depend on the layout alone.
void IAPShopView::FillDropdowns() {
    if (IsIntegrated()) mLimitedPages = Catalogue().GetUsableIapPages();
    if (!IsYoungServer()) {
        if (!IsIntegrated()) mGroups = Catalogue().GetUsableIapGroups();
        mStores.push_back(IAPShopTab4Enum::OptionalStore);
        if (HeroShops::HeroShopOperation::IsIapViewEnterShow()) mStores.push_back(IAPShopTab4Enum::HeroShop);
    }
    Offer(*mGroupBox, mGroups, &IAPConvertSpec::GetIAPGroupTitle, Tab::IAPGroup);
    Offer(*mStoreBox, mStores, &TitleOfStore, Tab::Tab4);
    Offer(*mLimitedBox, mLimitedPages, &IAPConvertSpec::GetIAPPageTitle, Tab::LimitIAP);
    const bool hasOptions = !mGroups.empty() || !mStores.empty() || !mLimitedPages.empty();
    mDropdowns->SetActive(hasOptions);
    if (IsIntegrated() && !hasOptions) mTabs->SetActive(false);  // there is only gold
}

// Fills one dropdown and ties it to a tab. A box without options is hidden.
template <class Option>
void IAPShopView::Offer(DropdownBox& box, const std::vector<Option>& options, std::string (*titleOf)(Option), Tab tab) {
    std::vector<std::string> titles;
    for (Option option : options) titles.push_back(titleOf(option));
    box.InitOptions(titles);
    // Turns the row back into the option's enum value, which is what ChoosePage expects: with only
    // Month listed, row 0 passes the value of Month. The lambda holds its own copy of the options,
    // so it doesn't depend on the vector passed in.
    const auto onChosen = [this, options, tab](int32_t row) { ChoosePage(tab, static_cast<int32_t>(options.at(row))); };
    box.SetValueChangedListener({this, onChosen});
    box.Root()->SetActive(!options.empty());
}

void IAPShopView::OnResume() {
    UIActionBarBaseView::OnResume();
    mStoreBox->HideList();  // the hero shop, another window, was opened from it
    ShowRedDots();
}

// ---- its pages ----

void IAPShopView::ChooseFirstPage(Tab shopTab, int32_t index) {
    // A requested group is shown even if the groups aren't listed.
    if (shopTab == Tab::IAPGroup && mGroups.empty()) return ChoosePage(shopTab, index);
    // When groups are listed but the requested one isn't among them, the request falls through to
    // the gold tab below.
    if (shopTab == Tab::IAPGroup && ChooseIn(*mGroupBox, mGroups, shopTab, index)) return;
    if (shopTab == Tab::Tab4 && ChooseIn(*mStoreBox, mStores, shopTab, index)) return;
    if (shopTab == Tab::LimitIAP && ChooseIn(*mLimitedBox, mLimitedPages, shopTab, index)) return;
    // Also the fallback for a store or limited page that its box doesn't offer: whatever isn't the
    // recommended tab ends at gold.
    mTabs->Select(static_cast<int32_t>(shopTab == Tab::RecommendGift ? shopTab : Tab::GoldRecharge), /*force=*/true);
}

template <class Option>
bool IAPShopView::ChooseIn(DropdownBox& box, const std::vector<Option>& options, Tab shopTab, int32_t index) {
    // The index is an enum value and not a row, so the row comes from where the value stands in
    // the list.
    const auto found = std::ranges::find(options, Option{index});
    if (found == options.end()) return false;
    const auto row = static_cast<int32_t>(found - options.begin());
    // SelectOption only reports a change, and the first option is the current one from the start.
    if (row == box.CurrentIndex())
        ChoosePage(shopTab, index);
    else
        box.SelectOption(row);
    return true;
}

void IAPShopView::ChoosePage(Tab shopTab, int32_t index) {
    // Handled before the highlights change, because the hero shop is no page of this window.
    // ShowHeroShop selects the gold tab, whose callback comes back here and sets the highlights
    // for gold.
    if (shopTab == Tab::Tab4 && IAPShopTab4Enum{index} == IAPShopTab4Enum::HeroShop) return ShowHeroShop();
    Highlight(*mGroupBox, shopTab == Tab::IAPGroup);
    Highlight(*mStoreBox, shopTab == Tab::Tab4);
    Highlight(*mLimitedBox, shopTab == Tab::LimitIAP);
    // Relies on the enum's order: what comes after RecommendGift is reached by a dropdown, so
    // neither tab may stay selected. The callback is suppressed, as it would call ChoosePage again
    // with -1 as the tab.
    if (shopTab > Tab::RecommendGift) mTabs->SetSelectTab(-1, /*sendCallback=*/false);

    // Cleared first, so that new data arriving on the gold page or in the optional store doesn't
    // reload a page that is now hidden.
    mRefreshPage = nullptr;
    switch (shopTab) {
        case Tab::GoldRecharge: ShowOnly(mGoldPage); break;
        // Passes a way to find the packs and not the list itself, so each Refresh asks the
        // catalogue anew.
        case Tab::RecommendGift: ShowPacks([] { return Catalogue().GeneralRecommandIapList(); }); break;
        case Tab::IAPGroup: ShowPacks([group = EnumIapGroup{index}] { return Catalogue().GetIapList(group); }); break;
        case Tab::Tab4: ShowOptionalStore(); break;
        case Tab::LimitIAP: ShowLimited(EnumPageType{index}); break;
    }
    ShowRedDots();
}

void IAPShopView::ShowOnly(Ptr<UIItem> page) {
    // A new page must be added to this list too, or it would stay visible when another is chosen.
    const Ptr<UIItem> pages[] = {mGoldPage, mPacksPage, mOptionalStore, mTimedPage, mLimitedPage};
    for (Ptr<UIItem> each : pages)
        if (each) each->SetActive(each == page);  // the optional store is created when it is first chosen
}

void IAPShopView::ShowHeroShop() {
    mTabs->Select(static_cast<int32_t>(Tab::GoldRecharge), /*force=*/true);  // to which he comes back from it
    HeroShops::HeroShopOperation::ShowView();
}

void IAPShopView::ShowOptionalStore() {
    if (!mOptionalStore) mOptionalStore = OptionalStores::OptionalStoreView::AddTo(*this, mContent, /*isInShop=*/true);
    ShowOnly(mOptionalStore);
}

void IAPShopView::ShowPacks(Function<RefList<GoldExchangeItem>> find) {
    ShowOnly(mPacksPage);
    // Only the data is loaded again on a refresh. The scroll position is reset below, outside the
    // callback, so a purchase doesn't throw the list back to its start.
    mRefreshPage = {this, [this, find] { mPacksPage->SetDatalist(find()); }};
    mRefreshPage();
    mPacksPage->ResetListPosition();
}

void IAPShopView::ShowLimited(EnumPageType page) {
    if (page == EnumPageType::TimeLimit) {
        ShowOnly(mTimedPage);
        mRefreshPage = {this, [this, page] { mTimedPage->SetData(Catalogue().GetIapList(page)); }};
    } else {
        ShowOnly(mLimitedPage);
        // The page type goes along with the packs so that SetData can tell a refresh of the same
        // page, where its countdown goes on, from a change to another.
        mRefreshPage = {this, [this, page] { mLimitedPage->SetData(Catalogue().GetIapList(page), page); }};
    }
    mRefreshPage();
    mTimedPage->ResetListPosition();
    mLimitedPage->ResetListPosition();
}

void IAPShopView::Refresh() {
    mRefreshPage();
    ShowRedDots();
}

void IAPShopView::ShowRedDots() {
    // The two conditions exclude each other, so at most one dot shows, and only in the layout that
    // has its tab or dropdown.
    mLimitedDot->SetActive(IsIntegrated() && Catalogue().HasFreeNewIapLimitGift());
    mRecommendedDot->SetActive(!IsIntegrated() && Catalogue().HasFreeRecommendGift());
}
