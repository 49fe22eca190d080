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
#include "progression/purchases/views/GoldExchangeAdvancedListView.h"
#include "progression/purchases/views/GoldRechargeSubView.h"
#include "progression/purchases/views/IAPLimitPackageView.h"
#include "ui/ViewParts.h"
#include "ui/controls/ControlItems.h"

namespace {

using Tab = IAPShopTabEnum;

IAPDataProvider& Catalogue() { return Systems().IAP()->DataProvider; }
bool IsIntegrated() { return Tuning().IAPIntergrationModel.Switch; }

// On a young server players only see gold, the recommended packs, and the limited ones.
bool IsYoungServer() {
    const PlayerSystem& player = *Systems().Player();
    const double age =
        TimeHelper::GetWorldTimestampInSec() - static_cast<double>(player.DataConfig.Switch.ServerOpenTimestamp) / 1000;
    return age / TimeHelper::ONE_DAY < player.DataConfig.Switch.RechargeChangeDays;
}

template <class T, class TitleOf>
void Offer(DropdownBox& box, const std::vector<T>& options, TitleOf titleOf, Callback<int32_t> onChosen) {
    std::vector<std::string> titles;
    for (T option : options) titles.push_back(titleOf(option));
    box.InitOptions(titles);
    box.SetValueChangedListener(onChosen);
    box.Root()->SetActive(!options.empty());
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
    mGoldPage = AddSubitemToNode<GoldRechargeSubView>(mContent);
    mPacksPage = AddSubitemToNode<GoldExchangeAdvancedListView>(mContent);
    mLimitedPage = AddSubitemToNode<IAPLimitPackageView>(mContent);
    mTimedPage = AddSubitemToNode<IAPLimitTimePackageView>(mContent);

    mTabs->InitTabs({Lang::GetString("iap_tab_gold"), Lang::GetString("iap_tab_recommend")}, -1);
    mTabs->SetTabActive(static_cast<int32_t>(Tab::RecommendGift), !IsIntegrated());
    mTabs->onTabChanged.AddListener({this, [this](int32_t tab) { ChoosePage(Tab{tab}, 0); }});
    FillDropdowns();
    AddSubitemToNode<UIJapanLaw>(mJapanLaw);
    mJapanLaw->SetActive(UIJapanLaw::Condition());

    const IAPSystem& shop = *Systems().IAP();
    shop.DataProvider.OnDataChanagedListener.Subscribe({this, &IAPShopView::Refresh}).AddTo(Disposables());
    shop.PurchaseHandler.OnPurchaseListener.AddListener({this, &IAPShopView::Refresh});
    AnalyticsHelper::Instance().TriggerIapOpenGiftPackage();
}

void IAPShopView::FillDropdowns() {
    const bool isYoung = IsYoungServer();
    if (!isYoung && !IsIntegrated()) mGroups = Catalogue().GetUsableIapGroups();
    if (!isYoung) mStores.push_back(IAPShopTab4Enum::OptionalStore);
    if (!isYoung && HeroShops::HeroShopOperation::IsIapViewEnterShow()) mStores.push_back(IAPShopTab4Enum::HeroShop);
    if (IsIntegrated()) mLimitedPages = Catalogue().GetUsableIapPages();

    Offer(*mGroupBox, mGroups, &IAPConvertSpec::GetIAPGroupTitle,
          {this, [this](int32_t option) { ChoosePage(Tab::IAPGroup, static_cast<int32_t>(mGroups.at(option))); }});
    const auto storeTitle = [](IAPShopTab4Enum store) {
        return store == IAPShopTab4Enum::HeroShop ? Lang::GetString(Lang::Heroes) : Lang::GetString("optional_store");
    };
    Offer(*mStoreBox, mStores, storeTitle,
          {this, [this](int32_t option) { ChoosePage(Tab::Tab4, static_cast<int32_t>(mStores.at(option))); }});
    Offer(
        *mLimitedBox, mLimitedPages, &IAPConvertSpec::GetIAPPageTitle,
        {this, [this](int32_t option) { ChoosePage(Tab::LimitIAP, static_cast<int32_t>(mLimitedPages.at(option))); }});
    mDropdowns->SetActive(!mGroups.empty() || !mStores.empty() || !mLimitedPages.empty());
    if (isYoung && IsIntegrated() && mLimitedPages.empty()) mTabs->SetActive(false);  // there is only gold
}

void IAPShopView::OnResume() {
    UIActionBarBaseView::OnResume();
    mStoreBox->HideList();  // the hero shop, another window, was opened from it
    ShowRedDots();
}

// ---- its pages ----

void IAPShopView::ChooseFirstPage(Tab shopTab, int32_t index) {
    const auto choose = [&](DropdownBox& box, const auto& options) {
        const auto found = std::ranges::find(options, index, [](auto option) { return static_cast<int32_t>(option); });
        if (found == options.end()) return false;
        const auto option = static_cast<int32_t>(found - options.begin());
        // SelectOption only reports a change, and the first option is the current one from the start.
        if (option == box.CurrentIndex())
            ChoosePage(shopTab, index);
        else
            box.SelectOption(option);
        return true;
    };
    // A requested group is shown even if the groups aren't listed.
    if (shopTab == Tab::IAPGroup && mGroups.empty()) return ChoosePage(shopTab, index);
    if (shopTab == Tab::IAPGroup && choose(*mGroupBox, mGroups)) return;
    if (shopTab == Tab::Tab4 && choose(*mStoreBox, mStores)) return;
    if (shopTab == Tab::LimitIAP && choose(*mLimitedBox, mLimitedPages)) return;
    mTabs->Select(static_cast<int32_t>(shopTab == Tab::RecommendGift ? shopTab : Tab::GoldRecharge), /*force=*/true);
}

void IAPShopView::ChoosePage(Tab shopTab, int32_t index) {
    if (shopTab == Tab::Tab4 && IAPShopTab4Enum{index} == IAPShopTab4Enum::HeroShop) return ShowHeroShop();
    Highlight(*mGroupBox, shopTab == Tab::IAPGroup);
    Highlight(*mStoreBox, shopTab == Tab::Tab4);
    Highlight(*mLimitedBox, shopTab == Tab::LimitIAP);
    if (shopTab > Tab::RecommendGift) mTabs->SetSelectTab(-1, /*sendCallback=*/false);

    const auto page = static_cast<EnumPageType>(index);
    const bool isTimeLimited = page == EnumPageType::TimeLimit;
    mGoldPage->SetActive(shopTab == Tab::GoldRecharge);
    mPacksPage->SetActive(shopTab == Tab::RecommendGift || shopTab == Tab::IAPGroup);
    if (shopTab == Tab::Tab4 && !mOptionalStore)
        mOptionalStore = OptionalStores::OptionalStoreView::AddTo(*this, mContent, /*isInShop=*/true);
    if (mOptionalStore) mOptionalStore->SetActive(shopTab == Tab::Tab4);
    mTimedPage->SetActive(shopTab == Tab::LimitIAP && isTimeLimited);
    mLimitedPage->SetActive(shopTab == Tab::LimitIAP && !isTimeLimited);

    mRefreshPage = nullptr;
    if (shopTab == Tab::RecommendGift) ShowPacks([] { return Catalogue().GeneralRecommandIapList(); });
    if (shopTab == Tab::IAPGroup) ShowPacks([group = EnumIapGroup{index}] { return Catalogue().GetIapList(group); });
    if (shopTab == Tab::LimitIAP) ShowLimited(page);
    ShowRedDots();
}

void IAPShopView::ShowHeroShop() {
    mTabs->Select(static_cast<int32_t>(Tab::GoldRecharge), /*force=*/true);  // to which he comes back from it
    HeroShops::HeroShopOperation::ShowView();
}

void IAPShopView::ShowPacks(Function<RefList<GoldExchangeItem>> find) {
    mRefreshPage = {this, [this, find] { mPacksPage->SetDatalist(find()); }};
    mRefreshPage();
    mPacksPage->ResetListPosition();
}

void IAPShopView::ShowLimited(EnumPageType page) {
    mRefreshPage = {this, [this, page] {
                        const RefList<GoldExchangeItem> packs = Catalogue().GetIapList(page);
                        if (page == EnumPageType::TimeLimit)
                            mTimedPage->SetData(packs);
                        else
                            mLimitedPage->SetData(packs, page);
                    }};
    mRefreshPage();
    mTimedPage->ResetListPosition();
    mLimitedPage->ResetListPosition();
}

void IAPShopView::Refresh() {
    mRefreshPage();
    ShowRedDots();
}

void IAPShopView::ShowRedDots() {
    mLimitedDot->SetActive(IsIntegrated() && Catalogue().HasFreeNewIapLimitGift());
    mRecommendedDot->SetActive(!IsIntegrated() && Catalogue().HasFreeRecommendGift());
}
