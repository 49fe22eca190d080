/*
 * Fills one row of an item list and answers its presses. Binding turns the row into an ad offer, a
 * hand entry or a normal item; for a normal item it follows the count, and ShowFittingButton picks
 * one of three buttons to match. A press to use or buy goes to the callback in mActions if there
 * is one, and otherwise to the bag or the shop. A row can be bound again while a question is open,
 * so the answers work on their own copies of the item and actions.
 */
#include "city/items/usetool/UseToolCell.h"

#include "activities/tasks/rewardad/RewardAds.h"
#include "app/specs/RewardSpec.h"
#include "city/items/ItemSpec.h"
#include "city/items/shop/ItemBuyAgent.h"
#include "city/items/use/ItemUseHandlerAgent.h"
#include "city/items/views/ItemViewParts.h"
#include "config/types/GuideTarget.h"
#include "config/types/ItemIds.h"
#include "engine/ui/PressMemory.h"
#include "net/SFSCommand.h"
#include "ui/alerts/GoldCheck.h"
#include "ui/alerts/ToastOf.h"
#include "ui/items/SimpleCard.h"

namespace {

constexpr auto queueAd = RewardAds::EnumAdType::BUILD_UPGRADE_QUEUE;

bool IsOfKind(const ItemInfo& item, EnumResItemType kind) {
    return ItemType2Spec::Type2ToEnumResItemType(item) == kind;
}

// Asks again only for more than one: a count of 1 is used at once, a count of 5 after a question
// that names the item and the number. An item that CanUsing refuses goes no further.
void UseStamina(const Ref<ItemInfo>& item, int32_t count) {
    if (!ItemViews::Items().GetItemUseHandlerAgent().CanUsing(item, count)) return;
    auto use = [item, count] { ItemViews::Items().GetItemUseHandlerAgent().OnReadyUseItem(item, count, "ItemBag"); };
    if (count <= 1) return use();
    UIManager::CreateConfirmAlert(Lang::GetString(Lang::UseIt, RewardSpec::WithCount(item->Name(), count)), use);
}

// Runs after he has agreed. The price is read anew here, and without enough gold nothing is
// bought. BuyAndUse, if given, takes over both the purchase and the use.
void BuyOneAndUse(const Ref<ItemInfo>& item, const UseToolActions& actions) {
    if (!HasGoldOrOffersShop(item->SaleConfig()->DiscountPrice())) return;
    if (actions.BuyAndUse) return actions.BuyAndUse(item);
    ItemViews::Items().ItemBuyAgenter().Buy(item, 1, ItemViews::Gold(), nullptr, /*buyAndUse=*/true);
}

}  // namespace

void UseToolCell::OnBind(Binder& node) {
    node("mNodeUse", mItemPart);
    node("mNodeUse/m_iconNode/Card", mItemPresenter);
    node("mNodeUse/m_iconNode/Hand", mHandCard);
    node("mNodeUse/Texts/m_nameLabel", mName);
    node("mNodeUse/Texts/m_desLabel", mDescription);
    node("mNodeUse/Buttons/LimitText", mLimitText);
    node("mNodeUse/Buttons/UseButton", mUseButton, &UseToolCell::OnUse);
    node("mNodeUse/Buttons/JumpGiftButton", mJumpGiftButton, &UseToolCell::OnJumpGift);
    node("mNodeUse/Buttons/BuyCustomButton", mBuyButton, &UseToolCell::OnBuy);
    node("mAdNode", mAdPart);
    node("mAdNode/Texts/mAdLbl2", mAdSaving);
    node("mAdNode/mAdBtn", mAdButton, &UseToolCell::OnWatchAd);
    node("mAdNode/mAdBtn/Text", mAdButtonText);
}

void UseToolCell::OnInitGuideObjIdentify() {
    mGuide.AddIdentify(mUseButton->GetNode(), {Idientify_Index_Enum::Usetoolcell_5000400});
}

// Starts by ending what the row followed before; otherwise the count or daily limit of the former
// item would still change its buttons. mItem and mActions must be set before the subscription, as
// ShowFittingButton reads mItem. The item may not be null.
void UseToolCell::Binding(const Ref<ItemInfo>& itemInfo, const UseToolActions& actions) {
    EndBinding();
    mLimitWatch.Dispose();
    mItem = itemInfo;
    mActions = actions;
    Ptr<HandItemInfo> hand = Cast<HandItemInfo>(itemInfo);
    const bool isAd = !hand && itemInfo->IsUnknow();
    mAdPart->SetActive(isAd);
    mItemPart->SetActive(!isAd);
    if (isAd) return ShowAdOffer();

    mHandCard->SetActive(static_cast<bool>(hand));
    mItemPresenter->SetActive(!hand);
    mName->SetText(itemInfo->Name());
    mDescription->SetText(itemInfo->Desc());
    if (hand) return ShowHand(*hand);

    mItemPresenter->SetContext(itemInfo);
    mJumpGiftButton->SetButtonText(Lang::GetString("goto_get_text"));
    // Set before subscribing, so that ShowFittingButton compares with this item's own count. With
    // a 3 left from another item, a call with 0 would pass for running out.
    mShownCount = itemInfo->Count.Value();
    itemInfo->Count.Subscribe({this, &UseToolCell::ShowFittingButton}).AddTo(WhileBound());
}

void UseToolCell::ShowHand(const HandItemInfo& hand) {
    mHandCard->SetData(hand.Icon());
    mJumpGiftButton->SetButtonText(hand.ButtonName);
    ShowOnly(mJumpGiftButton);
}

// ---- the button that fits ----

void UseToolCell::ShowOnly(Ptr<Component> button) {
    // Also ends the watch on the daily limit, which belongs to the buy button alone. ShowPrice
    // therefore calls this first and subscribes afterwards.
    for (Ptr<Component> each : std::initializer_list<Ptr<Component>>{mUseButton, mJumpGiftButton, mBuyButton})
        each->SetActive(each.Raw() == button.Raw());
    mLimitText->SetActive(false);
    mLimitWatch.Dispose();
}

// These two kinds can be bought here, but are used elsewhere.
bool UseToolCell::IsUsedElsewhere() const {
    return mItem->Id == ItemIds::ElixirOfLife || mItem->Id == ItemIds::SmellingSalts;
}

// With any left, the use button is shown, except for kinds used elsewhere, which go on to the
// price. With none left, the choice is packs, then the price, then a disabled use button. A fall
// from 1 to 0 counts as running out, 0 to 0 does not.
void UseToolCell::ShowFittingButton(int64_t count) {
    const int64_t before = std::exchange(mShownCount, count);
    const bool ranOut = before > 0 && count == 0;
    const bool isPvp = ItemViews::IsSinglePVP();  // nothing is sold there
    mItemPresenter->SetNumberVisible(count > 0);
    mCanUse = count > 0 && (isPvp || !IsUsedElsewhere());
    mUseButton->SetInteractable(mCanUse);
    if (isPvp || mCanUse) return ShowOnly(mUseButton);

    if (mItem->Config->IsBuffCard() || mItem->Id == MarchSizeItem)
        ShowOnly(mJumpGiftButton);  // only packs contain these
    else if (mItem->SaleConfig()->OriginPrice != 0)
        ShowPrice();
    else
        ShowOnly(mUseButton);
    // Comes last, because listing the items anew may bind this row to another one. In single PVP
    // the method has returned before this.
    if (ranOut) Bag().NotifyItemCountChanged(mItem->Id);  // UseToolViewCommon lists its items anew
}

void UseToolCell::ShowPrice() {
    ShopSaleConfig& sale = *mItem->SaleConfig();
    ShowOnly(mBuyButton);
    // ShowLimit may have disabled the button for an earlier item, and an item without a daily
    // limit never gets there to enable it.
    mBuyButton->SetInteractable(true);
    mBuyButton->SetButtonLabelString(IsUsedElsewhere() ? Lang::GetString("TradingLine_Buy")
                                                       : Lang::GetString(Lang::BuyAndUse));
    mBuyButton->SetSpriteName(IconSpriteName(IconType::Gold));
    mBuyButton->SetNumberText(ItemViews::Grouped(sale.DiscountPrice()));
    mBuyButton->SetOriginalText(sale.IsDiscounted() ? ItemViews::Grouped(sale.OriginPrice) : "");
    if (ItemViews::HasDailyLimit(mItem->Id))
        mLimitWatch = sale.CurLimit.Subscribe({this, &UseToolCell::ShowLimit}).AddTo(WhileBound());
}

void UseToolCell::ShowLimit(int32_t current) {
    mLimitText->SetActive(true);
    mLimitText->SetText(ItemViews::LimitText(current, mItem->SaleConfig()->MaxLimit.Value()));
    mBuyButton->SetInteractable(current > 0);
}

// ---- presses ----

// What he is asked keeps the item: by the time he answers, the row may show another.
void UseToolCell::OnUse() {
    const Ref<ItemInfo> item = mItem;
    // mCanUse is read when the state arrives, so if the last item went while the command was being
    // sent, the button stays disabled.
    auto onState = [this](EnumCommandState state) {
        mUseButton->SetInteractable(mCanUse && state != EnumCommandState::Sending);
    };
    // Called through a copy, which stays valid if the call leads to the row being bound anew.
    if (const auto use = mActions.Use) return use(item, {this, onState});
    if (IsOfKind(*item, EnumResItemType::ResItem_Power))
        return ItemViews::Items().ShowToolNumSelectItem(item, [item](int32_t count) { UseStamina(item, count); });
    ItemViews::Items().GetItemUseHandlerAgent().OnReadyUseItem(item, "ItemBag");
}

void UseToolCell::OnJumpGift() {
    if (Ref<HandItemInfo> hand = Cast<HandItemInfo>(mItem)) return hand->OnClickAction(hand);
    mActions.JumpGift(mItem);
}

// A Buy callback replaces everything below. VIP points and the kinds used elsewhere open shop
// windows next to the item's card; the rest are bought one at a time after a question.
void UseToolCell::OnBuy() {
    if (mActions.Buy) return mActions.Buy(mItem);
    const Vector3 place = mItemPresenter->Root()->Position();
    const int32_t price = mItem->SaleConfig()->DiscountPrice();
    if (IsOfKind(*mItem, EnumResItemType::ResItem_VipUpgradePoint))
        return ItemViews::Items().ShowItemStoreBuyByGold(mItem, place, price);
    if (IsUsedElsewhere()) return ItemViews::Items().ShowItemStoreBuy(mItem, /*isHotShop=*/false, place);
    // "Buy "{0}" with gold and use it now?"
    UIManager::CreateCurrencyConfirmAlert(Lang::GetString(102371, mItem->Name()), Lang::GetString(Lang::BuyAndUse),
                                          price, [item = mItem, actions = mActions] { BuyOneAndUse(item, actions); });
}

// ---- an ad for a speed-up ----

void UseToolCell::ShowAdOffer() {
    const RewardAds::Offer offer = RewardAds::GetOffer(queueAd);
    const Callback<> ready(this, [this] { mAdButtonText->SetText(Lang::GetString("jiliguanggao03")); });  // "Watch"
    // "Saves between {0} and {1} {1:minute|minutes}."
    mAdSaving->SetText(Lang::GetString("jiliguanggao02", RewardAds::MinSpeedUpTime(), RewardAds::MaxSpeedUpTime()));
    mAdButtonText->Write = &TimeHelper::GetTimeStringBySeconds;
    // At time 1000 with a CdTime of 1060, the label counts down 60 seconds before it changes to
    // the text for watching.
    if (TimeHelper::GetWorldTimestampInSec() < offer.CdTime)
        mAdButtonText->Until(offer.CdTime, ready);
    else
        ready();
    mAdButton->SetGray(offer.Count < 1);
}

// Fetches the offer again, since the row may have been on screen for a while and its cooldown or
// count may have changed.
void UseToolCell::OnWatchAd() {
    const RewardAds::Offer offer = RewardAds::GetOffer(queueAd);
    // "There is no video for you just now."
    if (TimeHelper::GetWorldTimestampInSec() < offer.CdTime || offer.Count < 1) return ToastOf("jiliguanggao05");
    // The window's Use callback gets an empty item and no listener here, so a window that lists an
    // ad row must supply Use and accept both.
    const auto onPaid = [use = mActions.Use] { use(ItemInfo::CreateEmpty(), nullptr); };  // the window updates its rows
    RewardAds::PlayAd(queueAd, mActions.QueueUid, {this, onPaid});
}
