// The functions of IAPSystem that open windows.

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/items/ItemModel.h"
#include "login/session/AwayRefusals.h"
#include "player/PlayerSystem.h"
#include "player/models/PlayerModel.h"
#include "progression/purchases/IAPConvertSpec.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/IapPopupController.h"
#include "progression/purchases/payment/PayCenter.h"
#include "progression/purchases/views/GoldExchangeBlackBoxView.h"
#include "progression/purchases/views/IAPShopView.h"
#include "progression/purchases/views/PackageListView.h"
#include "progression/purchases/views/TrainGiftView.h"
#include "progression/tutorial/GuideProvider.h"
#include "ui/alerts/GoldCheck.h"
#include "ui/alerts/ToastOf.h"
#include "ui/alerts/UIAlertView.h"
#include "ui/core/UIManager.h"

// ---- lists of packs ----

namespace {

// The query of a list, which runs it again after each purchase. Packs whose sale is over aren't listed.
template <class... Args>
PackageListView::Query QueryOf(Args... which) {
    // The arguments are copied, because the window runs the query long after the caller's vectors
    // and strings may be gone.
    return [=] {
        // The types of the arguments choose the overload of GetIapList, so a new kind of list
        // needs only a matching overload there.
        RefList<GoldExchangeItem> packs = Systems().IAP()->DataProvider.GetIapList(which...);
        // This is needed for the overload with a filter, which also returns packs whose sale has
        // ended. It works on the returned list, so the catalogue keeps its packs.
        std::erase_if(packs, [](const Ref<GoldExchangeItem>& pack) { return pack->IsEnd(); });
        return packs;
    };
}

std::string PacksOnSale() { return Lang::GetString(Lang::Packs); }

std::string NameOfFirst(const std::vector<int32_t>& itemIds) {
    // An unknown id, or an empty list, gets the general title, and no ItemInfo is made for an id
    // that the config lacks.
    const bool isKnown = !itemIds.empty() && GoodsConfig::GetDataById(itemIds.front());
    return isKnown ? Make<ItemInfo>(itemIds.front())->Name() : PacksOnSale();
}

}  // namespace

void IAPSystem::ShowPackageListView(EnumIAPResType type) {
    // This check and the one in the next overload guard only the lists by resource; the other
    // lists open without it.
    if (!IsRefusedInSinglePVP()) PackageListView::Open(IapPkgNameSpec::GetIapResTitle(type), QueryOf(type));
}

void IAPSystem::ShowPackageListView(const std::vector<EnumIAPResType>& types) {
    // Follows the order of the types: all packs of the first type, then those of the second.
    // Within a type they keep the catalogue's order by weight, but the whole list isn't sorted
    // again.
    const auto find = [types] {
        IapList all;
        for (EnumIAPResType type : types)
            for (const Ref<GoldExchangeItem>& pack : Systems().IAP()->DataProvider.GetIapList(type))
                all.push_back(pack);
        return all;
    };
    if (!IsRefusedInSinglePVP()) PackageListView::Open(Lang::GetString("iap_equip_store"), find);
}

void IAPSystem::ShowPackageListView(EnumIapGroup group) {
    PackageListView::Open(IAPConvertSpec::GetIAPGroupTitle(group), QueryOf(group));
}

void IAPSystem::ShowPackageListView(EnumIAPItemType type, const std::vector<int32_t>& itemIds,
                                    const std::string& title) {
    // The title names only the first item, even if the packs are found by several. A caller's own
    // title comes first.
    PackageListView::Open(title.empty() ? NameOfFirst(itemIds) : title, QueryOf(type, itemIds));
}

void IAPSystem::ShowPackageListView(EnumIAPItemType type, const std::vector<std::string>& ids,
                                    const std::string& title) {
    // The ids here may be those of packs, so no item name is derived from them.
    PackageListView::Open(title.empty() ? PacksOnSale() : title, QueryOf(type, ids));
}

void IAPSystem::ShowPackageListView(const std::vector<std::string>& packNames) {
    PackageListView::Open("", QueryOf(packNames));
}

void IAPSystem::ShowPackageListView(EnumIapType type, Function<bool, Ref<GoldExchangeItem>> filter,
                                    const std::string& title) {
    // The filter is kept in the query and runs again at each refresh, so what it captures must
    // live as long as the window needs it.
    PackageListView::Open(title, QueryOf(type, filter));
}

void IAPSystem::ShowPackageListView(const std::vector<int32_t>& itemIds, const std::string& title) {
    PackageListView::Open(title, QueryOf(itemIds));
}

void IAPSystem::ShowPackageListView(int32_t heroSpecId) {
    PackageListView::Open(Lang::GetString("hero_package"), QueryOf(heroSpecId));
}

void IAPSystem::ShowPackageListView(const std::string& robotId) {
    PackageListView::Open(PacksOnSale(), QueryOf(robotId));
}

void IAPSystem::ShowPackageListView(const Ref<GoldExchangeItem>& pack, bool closeAfterPurchase) {
    // The pack is fixed: each refresh gives the same one, even after its sale has ended. Null
    // gives an empty list, not a list with a null in it.
    const auto find = [pack] { return pack ? IapList{pack} : IapList(); };
    PackageListView::Open("", find, closeAfterPurchase);
}

void IAPSystem::ShowPackageListView(Function<Ref<GoldExchangeItem>> findPack) {
    const auto find = [findPack] {
        // Unlike the overload above, this asks anew at each refresh, so a purchase can bring up
        // another pack or empty the list.
        const Ref<GoldExchangeItem> pack = findPack();
        return pack ? IapList{pack} : IapList();
    };
    PackageListView::Open("", find);
}

void IAPSystem::ShowPackageListViewOfName(const std::string& name) {
    // The lookup by name is repeated at each refresh, which finds the pack even if an update has
    // replaced its object. The explicit Function type picks the overload that takes a finder.
    ShowPackageListView(
        Function<Ref<GoldExchangeItem>>({this, [this, name] { return DataProvider.GetGoldExchangeItemByName(name); }}));
}

// ---- the shop ----

// Each visit asks the store for purchases that were paid but never delivered.
void IAPSystem::ShowIAPShopView(IAPShopTabEnum tab, int32_t index) {
    IAPShopView::Open(tab, index);
    PayCenter.QueryLostOrder();
}

void IAPSystem::ShowIAPShopViewOfGroup(EnumIapGroup group) {
    // A group without usable packs gets a message instead of an empty page. For this tab the index
    // is the group's own number, not a position among the tabs shown.
    if (DataProvider.IsUsableIapGroup(group))
        ShowIAPShopView(IAPShopTabEnum::IAPGroup, static_cast<int32_t>(group));
    else
        ToastOf(Lang::NoPackHasIt);
}

void IAPSystem::ShowIapLimit() {
    const std::vector<EnumPageType> pages = DataProvider.GetUsableIapPages();
    // With no usable page the shop still opens on this tab, with index 0.
    ShowIAPShopView(IAPShopTabEnum::LimitIAP, pages.empty() ? 0 : static_cast<int32_t>(pages.front()));
}

// ---- other windows ----

void IAPSystem::ShowIAPBlackBoxView(const RefList<GoldExchangeItem>& itemList) {
    // During the tutorial nothing is shown, and the flag stays set, so the new gift isn't
    // forgotten.
    if (itemList.empty() || GuideProvider::IsInTutorial()) return;
    // The gifts are about to be seen, so the mark that a push has set is cleared, and this happens
    // before the flags are saved.
    IapPopupController.SetIsTriggerNewBlackBoxGift(false);
    IapPopupController.SavePopFlag2Local();
    // Must come before the gift window opens, or it would be closed along with the rest.
    UIManager::AlertViewManager().CloseAllView();
    OpenAlert<GoldExchangeBlackBoxView>()->SetData(itemList);
}

void IAPSystem::ShowIAPMemberBoxView(const RefList<GoldExchangeItem>& itemList, Callback<> isMemberAction) {
    if (itemList.empty()) return;
    const Ref<GoldExchangeBlackBoxView> box = OpenAlert<GoldExchangeBlackBoxView>();
    box->SetData(itemList);
    // Without an action the window keeps its own handling of the buy button.
    if (!isMemberAction) return;
    // The closures below end up in the window itself. A plain pointer keeps it from holding a
    // reference to itself, and the callbacks name the window as their owner.
    GoldExchangeBlackBoxView* window = box.Raw();
    const auto closeAndGo = [isMemberAction, window] {
        // The box closes first, so that whatever the action opens isn't covered by it.
        window->CloseAlert();
        isMemberAction();
    };
    // "Only members can buy this pack. Would you like to become one?"
    const auto ask = [window, closeAndGo] {
        UIManager::CreateConfirmAlert(Lang::GetString("Huiyuan_23"), {window, closeAndGo});
    };
    // A click on the buy button now asks about membership, and the action runs only once he has
    // agreed.
    box->BuyClickAction = {window, ask};
}

bool IAPSystem::ChecGoldAndShowGoToPay(int64_t goldNumber) {
    return HasGoldOrOffersShop(goldNumber, /*backToMain=*/true);
}

void IAPSystem::ShowGoToPayTips(Callback<> callBack) {
    UIManager::ShowGoldRechargeShopView(std::move(callBack), /*backToMain=*/true);
}

void IAPSystem::ShowTrainGiftView() { TrainGiftView::Open(); }
