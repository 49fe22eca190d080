#include "city/items/usetool/UseToolCell.h"

#include "activities/tasks/rewardad/RewardAds.h"
#include "app/plugins/PluginManager.h"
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

bool IsOfKind(const ItemInfo& item, EnumResItemType kind) {
    return ItemType2Spec::Type2ToEnumResItemType(item) == kind;
}

void UseStamina(const Ref<ItemInfo>& item, int32_t count) {
    if (!ItemViews::Items().GetItemUseHandlerAgent().CanUsing(item, count)) return;
    auto use = [item, count] { ItemViews::Items().GetItemUseHandlerAgent().OnReadyUseItem(item, count, "ItemBag"); };
    if (count <= 1) return use();
    UIManager::CreateConfirmAlert(Lang::GetString(Lang::UseIt, RewardSpec::WithCount(item->Name(), count)), use);
}

void BuyOneAndUse(const Ref<ItemInfo>& item, const UseToolActions& actions) {
    if (!HasGoldOrOffersShop(item->SaleConfig()->DiscountPrice())) return;
    if (actions.BuyAndUse) return actions.BuyAndUse(item);
    ItemViews::Items().ItemBuyAgenter().Buy(item, 1, ItemViews::Gold(), nullptr, /*buyAndUse=*/true);
}

}  // namespace

void UseToolCell::OnBind(Binder& node) {
    node("mNodeUse", mNodeUse);
    node("mNodeUse/m_iconNode/Card", mItemPresenter);
    node("mNodeUse/m_iconNode/Hand", mHandCard);
    node("mNodeUse/Texts/m_nameLabel", mNameLabel);
    node("mNodeUse/Texts/m_desLabel", mDesLabel);
    node("mNodeUse/Buttons/LimitText", mLimitText);
    node("mNodeUse/Buttons/UseButton", mUseButton, &UseToolCell::UseButtonClick);
    node("mNodeUse/Buttons/JumpGiftButton", mJumpGiftButton, &UseToolCell::JumpGiftButtonClick);
    node("mNodeUse/Buttons/BuyCustomButton", mBuyButton, &UseToolCell::BuyButtonClick);
    node("mAdNode", mAdNode);
    node("mAdNode/Texts/mAdLbl2", mAdSaving);
    node("mAdNode/mAdBtn", mAdBtn, &UseToolCell::OnAdButtonClick);
    node("mAdNode/mAdBtn/Text", mAdBtnText);
}

void UseToolCell::OnInitGuideObjIdentify() {
    mGuide.AddIdentify(mUseButton->GetNode(), {Idientify_Index_Enum::Usetoolcell_5000400});
}

void UseToolCell::Binding(const Ref<ItemInfo>& itemInfo, const UseToolActions& actions) {
    EndBinding();
    mLimitDispose.Dispose();
    mItemInfo = itemInfo;
    mActions = actions;
    Ptr<HandItemInfo> hand = Cast<HandItemInfo>(itemInfo);
    const bool isAd = !hand && itemInfo->IsUnknow();
    mAdNode->SetActive(isAd);
    mNodeUse->SetActive(!isAd);
    if (isAd) return SetAdDisplay();

    mHandCard->SetActive(static_cast<bool>(hand));
    mItemPresenter->SetActive(!hand);
    mNameLabel->SetText(itemInfo->Name());
    mDesLabel->SetText(itemInfo->Desc());
    if (hand) return UpdateHandCell(*hand);

    mItemPresenter->SetContext(itemInfo);
    mJumpGiftButton->SetButtonText(Lang::GetString("goto_get_text"));
    mShownCount = itemInfo->Count.Value();
    itemInfo->Count.Subscribe({this, &UseToolCell::ItemCountChangeListener}).AddTo(WhileBound());
}

void UseToolCell::UpdateHandCell(const HandItemInfo& hand) {
    mHandCard->SetData(hand.Icon());
    mJumpGiftButton->SetButtonText(hand.ButtonName);
    ShowOnly(mJumpGiftButton);
}

// ---- the button that fits ----

void UseToolCell::ShowOnly(Ptr<Component> button) {
    for (Ptr<Component> each : std::initializer_list<Ptr<Component>>{mUseButton, mJumpGiftButton, mBuyButton})
        each->SetActive(each.Raw() == button.Raw());
    mLimitText->SetActive(false);
    mLimitDispose.Dispose();
}

// These two kinds can be bought here, but are used elsewhere.
bool UseToolCell::IsOnlyBuy() const {
    return mItemInfo->Id == ItemIds::ElixirOfLife || mItemInfo->Id == ItemIds::SmellingSalts;
}

void UseToolCell::ItemCountChangeListener(int64_t count) {
    const int64_t before = std::exchange(mShownCount, count);
    const bool ranOut = before > 0 && count == 0;
    const bool isPvp = ItemViews::IsSinglePVP();  // nothing is sold there
    mItemPresenter->SetNumberVisible(count > 0);
    mUseBtnInteractable = count > 0 && (isPvp || !IsOnlyBuy());
    mUseButton->SetInteractable(mUseBtnInteractable);
    if (isPvp || mUseBtnInteractable) return ShowOnly(mUseButton);

    if (mItemInfo->Config->IsBuffCard() || mItemInfo->Id == MarchSizeItem)
        ShowOnly(mJumpGiftButton);
    else if (mItemInfo->SaleConfig()->OriginPrice != 0)
        ShowPrice();
    else
        ShowOnly(mUseButton);
    if (ranOut) Bag().NotifyItemCountChanged(mItemInfo->Id);
}

void UseToolCell::ShowPrice() {
    ShopSaleConfig& sale = *mItemInfo->SaleConfig();
    ShowOnly(mBuyButton);
    mBuyButton->SetInteractable(true);
    mBuyButton->SetButtonLabelString(IsOnlyBuy() ? Lang::GetString("TradingLine_Buy")
                                                 : Lang::GetString(Lang::BuyAndUse));
    mBuyButton->SetSpriteName(IconSpriteName(IconType::Gold));
    mBuyButton->SetNumberText(ItemViews::Grouped(sale.DiscountPrice()));
    mBuyButton->SetOriginalText(sale.IsDiscounted() ? ItemViews::Grouped(sale.OriginPrice) : "");
    if (ItemViews::HasDailyLimit(mItemInfo->Id))
        mLimitDispose = sale.CurLimit.Subscribe({this, &UseToolCell::LimitChange}).AddTo(WhileBound());
}

void UseToolCell::LimitChange(int32_t current) {
    mLimitText->SetActive(true);
    mLimitText->SetText(ItemViews::LimitText(current, mItemInfo->SaleConfig()->MaxLimit.Value()));
    mBuyButton->SetInteractable(current > 0);
}

// ---- presses. Questions name the item: by the time of their answer the row may show another ----

void UseToolCell::UseButtonClick() {
    const Ref<ItemInfo> item = mItemInfo;
    auto onState = [this](EnumCommandState state) {
        mUseButton->SetInteractable(mUseBtnInteractable && state != EnumCommandState::Sending);
    };
    if (const auto use = mActions.Use) return use(item, {this, onState});
    if (IsOfKind(*item, EnumResItemType::ResItem_Power))
        return ItemViews::Items().ShowToolNumSelectItem(item, [item](int32_t count) { UseStamina(item, count); });
    ItemViews::Items().GetItemUseHandlerAgent().OnReadyUseItem(item, "ItemBag");
}

void UseToolCell::JumpGiftButtonClick() {
    if (Ref<HandItemInfo> hand = Cast<HandItemInfo>(mItemInfo)) return hand->OnClickAction(hand);
    mActions.JumpGift(mItemInfo);
}

void UseToolCell::BuyButtonClick() {
    if (mActions.Buy) return mActions.Buy(mItemInfo);
    const Vector3 place = mItemPresenter->Root()->Position();
    const int32_t price = mItemInfo->SaleConfig()->DiscountPrice();
    if (IsOfKind(*mItemInfo, EnumResItemType::ResItem_VipUpgradePoint))
        return ItemViews::Items().ShowItemStoreBuyByGold(mItemInfo, place, price);
    if (IsOnlyBuy()) return ItemViews::Items().ShowItemStoreBuy(mItemInfo, /*isHotShop=*/false, place);
    // "Buy "{0}" with gold and use it now?"
    UIManager::CreateCurrencyConfirmAlert(Lang::GetString(102371, mItemInfo->Name()), Lang::GetString(Lang::BuyAndUse),
                                          price,
                                          [item = mItemInfo, actions = mActions] { BuyOneAndUse(item, actions); });
}

// ---- a video for a speed-up ----

namespace {

constexpr auto queueAd = RewardAds::EnumAdType::BUILD_UPGRADE_QUEUE;

}  // namespace

void UseToolCell::SetAdDisplay() {
    const RewardAds::Offer offer = RewardAds::GetOffer(queueAd);
    const Callback<> ready(this, [this] { mAdBtnText->SetText(Lang::GetString("jiliguanggao03")); });  // "Watch"
    // "Saves between {0} and {1} {1:minute|minutes}."
    mAdSaving->SetText(Lang::GetString("jiliguanggao02", RewardAds::MinSpeedUpTime(), RewardAds::MaxSpeedUpTime()));
    mAdBtnText->Write = &TimeHelper::GetTimeStringBySeconds;
    TimeHelper::GetWorldTimestampInSec() < offer.CdTime ? mAdBtnText->Until(offer.CdTime, ready) : ready();
    mAdBtn->SetGray(offer.Count < 1);
}

void UseToolCell::OnAdButtonClick() {
    const RewardAds::Offer offer = RewardAds::GetOffer(queueAd);
    // "There is no video for you just now."
    if (TimeHelper::GetWorldTimestampInSec() < offer.CdTime || offer.Count < 1) return ToastOf("jiliguanggao05");
    if (!RewardAds::NeedShowRewardAdConfirmDialog()) return PlayAd();
    RewardAds::ShowRewardAdConfirmDialog({this, &UseToolCell::PlayAd});
}

void UseToolCell::PlayAd() {
    auto watch = [this] {
        AdmobHelper& videos = AdmobHelper::Instance();
        // An earlier video that he didn't watch to its end has left its listener.
        videos.OnUserEarnedReward.RemoveListener({this, &UseToolCell::AdClosed});
        videos.OnUserEarnedReward.AddListener({this, &UseToolCell::AdClosed});
        videos.UserOptToWatchAd();
    };
    RewardAds::ActivateRewardAd(queueAd, mActions.QueueUid, {this, watch});
}

void UseToolCell::AdClosed() {
    AdmobHelper::Instance().OnUserEarnedReward.RemoveListener({this, &UseToolCell::AdClosed});
    auto onPaid = [use = mActions.Use] { use(ItemInfo::CreateEmpty(), nullptr); };  // the window updates its rows
    RewardAds::GetAdRwd(queueAd, mActions.QueueUid, {this, onPaid});
}
