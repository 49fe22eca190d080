/*
 * Decides when the hero page can be reached and keeps its icon on the main screen in step with the
 * catalogue. The end of the last sale is worked out anew at each question, from the packs as they
 * are then. ShowEntry compares this with Entry and adds or removes the icon; login, catalogue
 * changes and the icon's own count-down all lead to it.
 */
#include "activities/stores/heroshop/HeroShopOperation.h"

#include "activities/framework/Shortcuts.h"
#include "activities/stores/heroshop/HeroShopView.h"
#include "app/KelSystemManager.h"
#include "foundation/utils/time/TimeHelper.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"

namespace HeroShops {

ACTIVITY_MAKER(HeroShopOperation)

RefList<GoldExchangeItem> HeroShopOperation::GetIapList() {
    return Systems().IAP()->DataProvider.GetIapList(EnumIAPResType::HeroShop);
}

// Packs that end at 100 and 300 and an empty one that ends at 500 give 300. Without a pack that
// has contents the result stays 0, which IsIapViewEnterShow takes as over.
int64_t HeroShopOperation::GetEndTime() {
    int64_t end = 0;
    for (const Ref<GoldExchangeItem>& pack : GetIapList())
        if (!pack->ItemList().empty()) end = std::max(end, pack->End);  // else there is no hero to show
    return end;
}

bool HeroShopOperation::IsIapViewEnterShow() { return TimeHelper::GetWorldTimestampInSec() < GetEndTime(); }

void HeroShopOperation::ShowView() { HeroShopView::Open(); }

void HeroShopOperation::OnAllSystemInitEnd() {
    GameActivity::OnAllSystemInitEnd();
    const IAPDataProvider& catalogue = Systems().IAP()->DataProvider;
    catalogue.OnDataChanagedListener.Subscribe({this, &HeroShopOperation::ShowEntry}).AddTo(mSinceLogin);
    // Has to come before ShowEntry, which would otherwise take the old icon as still shown and
    // return without making a new one.
    Entry = nullptr;  // after a short loss of the line, the icons of all events have been removed
    ShowEntry();
}

void HeroShopOperation::ShowEntry() {
    const bool isOnSale = IsIapViewEnterShow(), isShown = Entry != nullptr;
    // Makes repeated calls harmless: nothing happens unless the icon has to appear or go.
    if (isOnSale == isShown) return;
    if (!isOnSale) return RemoveEntryIcon();
    // Asks the catalogue each time, so a changed end reaches an icon that is already shown.
    const auto secondsLeft = [] { return GetEndTime() - TimeHelper::GetWorldTimestampInSec(); };
    const auto countDown = [this, secondsLeft] {
        ShowEntry();  // removes the icon at the end
        return secondsLeft();
    };
    const auto icon = Make<CountDownShortcut>(this);
    icon->DisplayIcon = "hero_shop_entrance";
    icon->DisplayName = Info.DisplayName();
    icon->Group = EnumShortcutGroup::Hot;
    icon->OnClick = [] { ShowView(); };
    icon->OnCountDown = {this, countDown};
    icon->LeftTimeSeconds.SetValue(secondsLeft());
    // Set before the icon is handed over, so that a ShowEntry from its count-down finds it and
    // makes no second one.
    Entry = icon;
    Context.CreateShortcut(icon);
}

}  // namespace HeroShops
