/*
 * Keeps the main screen's icons sorted within their groups and visits them once a second. It
 * builds two kinds itself: the entries into the frame of events, made anew on each
 * InitSelfSystemShortcut, and the shop's offers, made anew whenever the catalogue reports a
 * change. An offer's countdown callback runs from the manager's tick and takes the icon out again
 * when its sale is over. BelongSystems marks who put an icon up, and clearing goes by that mark.
 */
#include "activities/framework/ShortcutManager.h"

#include "activities/framework/ActivityInfo.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityUIControl.h"
#include "app/localization/Lang.h"
#include "app/localization/LocalizationService.h"
#include "engine/core/Log.h"
#include "foundation/utils/time/WorldSeconds.h"
#include "player/PlayerSystem.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/IapPopupController.h"
#include "progression/purchases/PackOffers.h"

void ShortcutManager::OnLoaded() { EachWorldSecond({this, &ShortcutManager::Tick}).AddTo(Disposables()); }

// Returns a copy that shares ownership of the icons. Callers may therefore remove icons while they
// walk through it, and an icon that removes itself in its own callback lives until the walk is
// over.
RefList<CommonShortcut> ShortcutManager::All() const {
    RefList<CommonShortcut> all;
    for (const auto& [group, shortcuts] : mShortcuts)
        all.insert(all.end(), shortcuts.Items().begin(), shortcuts.Items().end());
    return all;
}

void ShortcutManager::RegisterShortcut(const Ref<CommonShortcut>& shortcut) {
    if (!shortcut) return;
    Shortcuts& group = mShortcuts[shortcut->Group];
    // Finds the first icon whose value isn't smaller, so a new one goes before those of equal
    // value: 100 put into 80, 100, 100 lands at index 1. The search needs a sorted group, so
    // SortValue must not change while the icon is registered.
    const auto place = std::ranges::lower_bound(group.Items(), shortcut->SortValue, {}, &CommonShortcut::SortValue);
    group.Insert(place - group.Items().begin(), shortcut);
}

void ShortcutManager::RemoveShortcut(const Ref<CommonShortcut>& shortcut) {
    // The icon is looked for in the group that it names now, so Group must not change after
    // registering either.
    if (shortcut) mShortcuts[shortcut->Group].Remove(shortcut);
}

void ShortcutManager::RemoveIf(const std::function<bool(const CommonShortcut&)>& isToGo) {
    for (const Ref<CommonShortcut>& each : All())
        if (isToGo(*each)) RemoveShortcut(each);
}

void ShortcutManager::ClearShortcuts(int32_t belongToSystems) {
    // An icon goes if it has no mark outside the given ones. Clearing ShortcutOfSelf thus keeps
    // the offers, which carry ShortcutOfOther, but takes icons without a mark as well.
    RemoveIf([=](const CommonShortcut& each) { return (each.BelongSystems & ~belongToSystems) == 0; });
}

// A group's icon also loses its red dot when the event behind the dot ends, which nobody tells it.
void ShortcutManager::Tick() {
    for (const Ref<CommonShortcut>& each : All())
        Guard("an icon's second", [&] {
            if (auto countdown = Cast<CountDownShortcut>(each)) countdown->Tick();
            if (auto entry = Cast<ActivityMainEntryShortcut>(each)) entry->RefreshTotalBoolNotify();
        });
}

void ShortcutManager::OnActivityListTabEntryBoolNotifyChanged(EnumActivityDisplayGroup group,
                                                              EnumActivityEventType type, bool value) {
    // The value is set under the event's own type, so one event that goes dark doesn't overwrite
    // the dot of another in the same group.
    for (const Ref<CommonShortcut>& each : All())
        if (auto entry = Cast<ActivityMainEntryShortcut>(each); entry && entry->EntryType == group)
            entry->SubBoolNotify(type).SetValue(value);
}

// ---- the icons that no event puts up ----

namespace {

constexpr int32_t activityEntrySortValue = 100, iapNormalEntrySortValue = 80, iapBlackEntrySortValue = -1;

// These add nothing to their base. They are separate classes because RemoveShortcutForType
// compares the exact class, so that replacing one offer leaves the others in place.
struct RecommendIapWrapperShortcut : CountDownShortcut {};
struct LimitIapWrapperShortcut : CountDownShortcut {};
struct BlackBoxIapWrapperShortcut : CountDownShortcut {};

// Replaces the last icon of its class. It disappears with the sale, or when `isOffered` returns false.
template <class SHORTCUT>
void ShowOffer(ShortcutManager& manager, const Ref<GoldExchangeItem>& item, const std::string& icon, int32_t sortValue,
               Callback<> onClick, Function<bool> isOffered = nullptr) {
    // Comes before the check for null, so that a call without an item takes down the offer that
    // was there.
    manager.RemoveShortcutForType<SHORTCUT>();
    if (!item) return;
    const Ref<CountDownShortcut> offer = Make<SHORTCUT>();
    offer->DisplayIcon = icon;
    offer->Scale = CommonShortcut::OfferScale;
    offer->EndBehavior = CountDownEndBehavior::Stay;  // OnCountDown removes it
    offer->SortValue = sortValue;
    offer->BelongSystems = ShortcutOfOther;
    offer->OnClick = std::move(onClick);
    // The callback holds the item, but not the icon: an owning reference to the icon would be a
    // cycle, as the icon itself keeps this callback, and it would never be freed.
    const auto countDown = [&manager, self = offer.Raw(), item, isOffered] {
        const int64_t secondsLeft = item->GetLeftTime();
        // Both conditions are asked again at each countdown, so an offer can go while its sale
        // still has time left.
        if (secondsLeft == 0 || (isOffered && !isOffered())) manager.RemoveShortcut(self);
        return secondsLeft;
    };
    offer->OnCountDown = {&manager, countDown};
    offer->Tick();  // else each change of the catalogue would hide its time for a second
    manager.RegisterShortcut(offer);
}

// Callers ask for the picture before ShowOffer has looked at the item, so null must be allowed
// here.
std::string OfferIcon(const Ref<GoldExchangeItem>& item) { return item ? item->PopupImg.IconName : ""; }
RefList<GoldExchangeItem> BlackBoxGifts() {
    return Systems().IAP()->DataProvider.GetBlackBoxGiftList(/*sortWithTrigger=*/false, /*isLogin=*/false);
}

}  // namespace

void ShortcutManager::InitSelfSystemShortcut() {
    // Clearing first keeps a repeated call from putting up the same entries twice.
    ClearShortcuts(ShortcutOfSelf);
    AddGroupEntry(EnumActivityDisplayGroup::Reflux, EnumShortcutGroup::Other);  // shown by FlowbackEnter
    // Without any event to list, the way into the frame is left out; the entry above is put up
    // regardless.
    if (mParentSystem.DataProvider().GetActivityEntryList(EnumActivityDisplayGroup::Activity).empty()) return;
    AddGroupEntry(EnumActivityDisplayGroup::Activity, EnumShortcutGroup::Permanent);
}

void ShortcutManager::AddGroupEntry(EnumActivityDisplayGroup group, EnumShortcutGroup place) {
    const auto entry = Make<ActivityMainEntryShortcut>();
    entry->EntryType = group;
    entry->Group = place;
    entry->DisplayIcon = "ui_welfare_entrance";
    entry->DisplayName = Lang::GetString("blog_tab_title_activity");
    entry->OnClick = {this, [this, group] { mParentSystem.UIControl().ShowDefaultView(group); }};
    entry->SortValue = activityEntrySortValue;
    entry->BelongSystems = ShortcutOfSelf;
    RegisterShortcut(entry);
}

// Offers that are there stay until the catalogue changes, also after a short loss of the line.
void ShortcutManager::InitOtherSystemsShortCuts() {
    // Assigning to the serial listener ends the subscription before it, so a further call doesn't
    // make the offers be built twice for one change.
    if (Ptr<IAPSystem> shop = Systems().IAP())
        mCatalogueListener = shop->DataProvider.OnDataChanagedListener.Subscribe({this, &ShortcutManager::ShowOffers});
}

void ShortcutManager::ShowOffers() {
    ShowRecommendedPack();
    ShowBlackBox();
}

void ShortcutManager::ShowRecommendedPack() {
    // Not checked for null, as ShowOffers is called by the shop's own catalogue listener.
    const Ptr<IAPSystem> shop = Systems().IAP();
    if (!PackOffers::AreOffered()) {  // then the shop has no recommended packs
        const Ref<GoldExchangeItem> item = shop->DataProvider.GetLimitIap();
        ShowOffer<LimitIapWrapperShortcut>(*this, item, OfferIcon(item), iapNormalEntrySortValue,
                                           {shop, &IAPSystem::ShowIapLimit});
    } else {
        const Ref<GoldExchangeItem> item = shop->DataProvider.GetMinLeftTimeRecommandIap();
        ShowOffer<RecommendIapWrapperShortcut>(*this, item, OfferIcon(item), iapNormalEntrySortValue,
                                               {shop, &IAPSystem::ShowIAPShopViewOfRecommendGift});
    }
}

void ShortcutManager::ShowBlackBox() {
    auto& popups = Systems().IAP()->IapPopupController;
    // Without a gift the item is null, and ShowOffer then just removes the old icon.
    const Ref<GoldExchangeItem> item =
        popups.HasBlackBoxGift(/*isLogin=*/false) ? popups.GetRecommandBlackBoxGift() : nullptr;
    std::string icon = OfferIcon(item);
    if (icon == "icon_gift_carnivalgrow" && LocalizationService::Instance().IsSimpleChinese())
        icon += "2";  // this picture has a Chinese version
    // The list is fetched anew at the click and at each countdown. The icon stands for the whole
    // list, so it also goes once that is empty, whatever time its own item has left.
    ShowOffer<BlackBoxIapWrapperShortcut>(
        *this, item, icon, iapBlackEntrySortValue, [] { Systems().IAP()->ShowIAPBlackBoxView(BlackBoxGifts()); },
        [] { return !BlackBoxGifts().empty(); });
}
