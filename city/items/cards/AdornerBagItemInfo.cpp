/*
 * Shows one bag item in an opened panel and carries out what its buttons ask for. SetContext is
 * the way in: it drops the subscriptions of the previous item, takes the new one into mItem, and
 * fills texts, buttons, height and expiry from it. The star and the enabled state of the buttons
 * follow the item through subscriptions kept in Disposables(), so they last until the next
 * SetContext clears them. OnUse chooses between questions and direct use, and hands the use itself
 * on as a callback that runs only if no question stops it.
 */
#include "city/items/cards/AdornerBagItemInfo.h"

#include "app/specs/SmallSpecs.h"
#include "city/items/use/ItemUseHandlerAgent.h"
#include "city/items/use/SellAndCompound.h"
#include "city/items/views/ItemViewParts.h"
#include "config/types/ItemIds.h"
#include "effects/status/ItemStatusDataSpec.h"
#include "engine/text/Parse.h"
#include "player/PlayerSystem.h"
#include "player/decorations/PersonalDecoProvider.h"
#include "ui/alerts/ToastOf.h"
#include "ui/cells/GuideHand.h"

namespace {

// `secondsLeft`: of the decoration that he has. `givenDays`: what the item gives; 0: the decoration for good.
void AskToReplaceDecoration(int64_t secondsLeft, int64_t givenDays, const Callback<>& use) {
    // An equal time is refused too: with exactly 7 days left, a 7-day item would bring nothing, so
    // he gets the toast and `use` is never called. An item that gives the decoration for good (0)
    // skips this test.
    if (givenDays != 0 && secondsLeft >= givenDays * TimeSpec::secsInOneDay)
        return ToastOf(166037);  // "Your decoration lasts longer than this item..."
    const auto inDays = [](int64_t days) { return std::to_string(days) + Lang::GetString(105592); };  // "d"
    // With 90,000 seconds left the division gives 1 full day and the result is 2; with an hour
    // left it gives 0 + 1, so the question never speaks of 0 days.
    const std::string left = inDays(secondsLeft / TimeSpec::secsInOneDay + 1);  // the day that has begun counts
    const std::string given = givenDays != 0 ? inDays(givenDays) : Lang::GetString("forever");
    // "Your decoration has {0} left. Replace that with {1}?"
    UIManager::CreateConfirmAlert(Lang::GetString(166038, left, given), use);
}

}  // namespace

void AdornerBagItemInfo::OnBind(Binder& node) {
    node("Widget/Head/m_nameLabel", mName);
    node("Widget/Head/m_lblVanishTime", mTimeLeft);
    node("Widget/m_desLabel", mDescription);
    node("mFavourite", mFavourite, [this] { Bag().FavouriteItem(mItem->Id, nullptr); });
    node("mFavourite/mFavouriteImg", mFavouriteStar);
    node("BtnLayoutGroup/m_lblRateInfo", mRatesLink, [this] { RateInfoLink::Open(mItem->Id); });
    node("BtnLayoutGroup/m_sellBtn", mSellButton,
         [this] { ItemViews::Items().GetItemSellHandler().OnReadySellItem(mItem); });
    node("BtnLayoutGroup/m_useAllBtn", mCompoundButton,
         [this] { ItemViews::Items().GetItemCompoundHandler().OnReadyCompoundItem(mItem, nullptr); });
    node("BtnLayoutGroup/m_useBtn", mUseButton, &AdornerBagItemInfo::OnUse);
}

void AdornerBagItemInfo::SetContext(const Ref<ItemPresenterInfo>& target) {
    // This has to come before the subscriptions below. Otherwise the previous item would go on
    // changing the star and the buttons of a panel that shows another one.
    ClearDisposable();
    Ref<ItemInfo> item = Cast<ItemInfo>(target);
    // The guiding hand belongs to one item: it survives a refresh with the same item and goes when
    // another is shown. The comparison needs the old mItem, so it precedes the assignment.
    if (mHand && item != mItem) DestoryItem(mHand);
    mItem = item;
    // The cast gives null for a presenter that is not an item. Such a target, or an unknown item,
    // hides the panel, and the return below keeps the rest from reading a null mItem.
    SetActive(mItem && !mItem->IsUnknow());
    if (!IsVisible()) return;
    ShowButtons();
    mName->SetText(mItem->Name());
    mDescription->SetText(mItem->Desc());
    ShowVanishTime();
    RateInfoLink::Show(mRatesLink, mItem->Id);
    mFavourite->SetActive(Tuning().Switch.ClientSwitches.BagItemFavouriteSwitch);
    auto showStar = [this](bool on) { mFavouriteStar->SetHotImageId(on ? "ItemFavourite" : "ItemUnFavourite"); };
    mItem->Favourite.Subscribe({this, showStar}).AddTo(Disposables());
    // After the last one is used, the card stays until its animation has ended.
    auto offer = [this](int64_t count) {
        for (const Ref<StyledButton>& button : {mUseButton, mCompoundButton, mSellButton})
            button->SetInteractable(count > 0);
    };
    mItem->Count.Subscribe({this, offer}).AddTo(Disposables());
}

// Needs no panel, only the item, so a list can ask for the height beforehand. The conditions
// repeat those by which ShowButtons and RateInfoLink::Show turn on their parts; a new button must
// be added here as well, or an item with that button alone would get the lower height.
float AdornerBagItemInfo::HeightFor(const ItemInfo& item) {
    constexpr float withButtons = 216, without = 140;
    const GoodsConfigLine& row = *item.Config;
    const bool hasButtons =
        row.IsComposeItem() || row.Can_Sell == 1 || item.CanUsing() || RateInfoLink::HasRates(item.Id);
    return hasButtons ? withButtons : without;
}

void AdornerBagItemInfo::ShowButtons() {
    const GoodsConfigLine& row = *mItem->Config;
    const float height = HeightFor(*mItem);
    const Ptr<LayoutElement> layout = Root()->Get<LayoutElement>();
    // Minimum and preferred height are the same, so the layout has no lower height to shrink the
    // panel to.
    layout->SetMinSize(1, height);
    layout->SetPreferredSize(1, height);
    mCompoundButton->SetActive(row.IsComposeItem());
    mSellButton->SetActive(row.Can_Sell == 1);
    // The label is set anew for each item, because the same button serves items of all types.
    mUseButton->SetActive(mItem->CanUsing());
    // "Go". No item has an Act_Id yet.
    if (row.Type() == EnumItemType::Normal && row.Act_Id != 0)
        return mUseButton->SetButtonText(Lang::GetString(133076));
    mUseButton->SetButtonText(row.Type() == EnumItemType::ItemExchange ? Lang::GetString("airplane_equippart_compose")
                                                                       : Lang::GetString(105460));  // "Use"
}

void AdornerBagItemInfo::ShowVanishTime() {
    const int64_t end = mItem->VanishTime();
    // One test covers two cases: an end of 0 means that the item does not expire and leaves the
    // label empty, while a positive end that has passed gives the expired text.
    if (end <= TimeHelper::GetWorldTimestampInSec())
        return mTimeLeft->SetText(end > 0 ? Lang::GetString(2000299) : "");  // "This has expired."
    mTimeLeft->Pattern = Lang::GetString("vanish_time_text2");               // "Expires in {0}"
    mTimeLeft->Until(end, {this, [this] { mTimeLeft->SetText(""); }});
}

void AdornerBagItemInfo::ShowHandOnUseBtn() {
    // Repeated calls keep the one hand that is there, until SetContext removes it for another
    // item.
    if (!mHand) mHand = AddSubitemToNode<GuideHand>(mUseButton->GetNode());
}

// The callbacks capture the item, as this panel may show another one when he answers.
void AdornerBagItemInfo::OnUse() {
    // The first is used only on the map, and the second opens a window of its own.
    constexpr int32_t unaskedStatuses[] = {ItemIds::StealthScout, ItemIds::SupplyRadar};
    const Ref<ItemInfo> item = mItem;
    // Status effects outside the list go through two checks, one inside the other; everything else
    // goes to AskAboutDecoration and then to OnReadyUseItem.
    if (item->Config->Type() == EnumItemType::StatusEffect && !std::ranges::count(unaskedStatuses, item->Id)) {
        const Callback<> use = [item] {
            ItemViews::Items().GetItemUseHandlerAgent().DoUseItem(item, "ItemBag", nullptr);
        };
        // AskToUse receives the status check as its callback, and that check receives `use`. So
        // either step can hold back the ones after it, and DoUseItem comes last.
        return ItemViews::AskToUse(*item, EnumItemStatusType{item->Config->Type2} == EnumItemStatusType::Aegis,
                                   [item, use] { ItemViews::CheckUseItemStatus(item, use); });
    }
    const Callback<> use = [item] { ItemViews::Items().GetItemUseHandlerAgent().OnReadyUseItem(item, "ItemBag"); };
    // True means that the question or toast has taken over, and `use` may then run only from the
    // confirm alert. Calling it here as well would use the item without his answer.
    if (!AskAboutDecoration(use)) use();
}

// Only items that give a decoration have its id as their Type2.
bool AdornerBagItemInfo::AskAboutDecoration(const Callback<>& use) {
    // No row means that the item gives no decoration, so it is used without a question.
    Ptr<const IndividuationConfigLine> row = IndividuationConfig::GetDataById(mItem->Config->Type2);
    if (!row) return false;
    const auto ownDecorations =
        Systems().Player()->PersonalDecoProvider().GetPersonalDecoList(row->Type, /*onlyOwned=*/true);
    const auto deco =
        std::ranges::find_if(ownDecorations, [&](const auto& each) { return each->Config->Id == row->Id; });
    if (deco == ownDecorations.end()) return false;
    const int64_t secondsLeft = (*deco)->DueTimeSeconds - TimeHelper::GetWorldTimestampInSec();
    // A decoration that has run out is treated like one he doesn't have: nothing would be lost by
    // using the item.
    if (secondsLeft <= 0) return false;
    // Both branches end in true, so a decoration owned for good stops the use with just a toast. A
    // Para2 without a number counts as 0 and thus as a decoration for good.
    if ((*deco)->IsForever())
        ToastOf(165409);  // "You own this decoration for good already."
    else
        AskToReplaceDecoration(secondsLeft, NumberOrZero(mItem->Para2), use);
    return true;
}
