/*
 * Draws the card of a presenter, with extra details if that presenter is an item. mContext
 * supplies the picture and colour of either kind, while mItem is null for a plain presenter and
 * guards what only items have. SetContext stores both, then sets icon, background, value text and
 * style in turn. ShowStyle ends in SetMarks, which renews the subscriptions, so a change of style
 * also refreshes the marks. PlayAni works with the context's IsShowUseAni flag, which is cleared
 * when the animation completes or the card is destroyed.
 */
#include "city/items/cards/ItemCard.h"

#include "app/audio/AudioSystem.h"
#include "app/localization/TimeTexts.h"
#include "app/specs/ResourceSpec.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "city/items/ItemSpec.h"
#include "city/items/views/ItemViewParts.h"
#include "config/general/PresentationTables.h"
#include "player/PlayerSystem.h"
#include "ui/animations/UIAnimations.h"
#include "ui/effects/ImageExtension.h"
#include "ui/effects/NeutralPicture.h"
#include "ui/items/ItemPresenterAdorner.h"

namespace {

// An amount, a percentage or a time; empty for most items.
std::string TextOfValue(const ItemInfo& item) {
    const GoodsConfigLine& row = *item.Config;
    // This test comes first because a speed-up shows the time it saves, whatever its parameter
    // type. One for troops falls through to the checks on Para2Num below.
    const int32_t savedSeconds = item.GetTimeDisplayWithSpeedUp();
    // Speed-ups for marches save a share of the time.
    if (row.IsSpeedUpCard() && savedSeconds > 0 &&
        ItemType2Spec::Type2ToSpeedUpUsingGroup(item) != SpeedUpUsingGroup::Troop)
        return TimeHelper::FormatDisplayTimeInSec(savedSeconds);
    if (row.ParaType() != ParasType::IntValue) return "";
    const int32_t number = row.Para2Num();
    // Here the number is a duration in seconds, so it must be caught before the checks that read
    // it as an amount or a percentage.
    if (ItemType2Spec::Type2ToEnumResItemType(item) == EnumResItemType::ResItem_VipActive)
        return TimeHelper::FormatDisplayTimeInSec(number);
    if (row.Type() == EnumItemType::Res) return ResourcePresentSpec::GetFormattedResourceString(number);
    // A shield's number is its duration, in seconds.
    const bool isPercentage = row.IsBuffItem() && !row.IsProtectItem() && number > 0;
    // A buff of 25 gives "25%". A shield, a zero or a negative number gives an empty text, and
    // SetDesc then hides the whole strip.
    return isPercentage ? Format("{0}%", number) : "";
}

}  // namespace

void ItemCard::OnBind(Binder& node) {
    node("CCNode/mItemBg", mBackground);
    node("CCNode/ActiveGo/mItemQualityBg", mQualityBackground);
    node("CCNode/ActiveGo/mItemIcon", mItemIcon);
    node("CCNode/ActiveGo/mItemIcon2", mSecondIcon);
    node("CCNode/ActiveGo/mItemDesc", mDescriptionPart);
    node("CCNode/ActiveGo/mItemDesc/mItemDescBg", mDescriptionBackground);
    node("CCNode/ActiveGo/mItemDesc/mItemDescText", mDescription);
    node("CCNode/ActiveGo/mFavouriteImg", mFavouriteMark);
    node("CCNode/ActiveGo/mNewNode", mNewMark);
    node("CCNode/ActiveGo/mNodeTips", mExchangeMark);
    node("CCNode/ActiveGo/mNodeGift", mNoGiftLock);
    node("CCNode/ActiveGo/GotImage", mGotMark);
}

void ItemCard::SetContext(const Ref<ItemPresenterInfo>& ctx) {
    mContext = ctx;
    mItem = Cast<ItemInfo>(ctx);
    // An unknown item is shown like a plain presenter: the picture and colour still come from
    // mContext, but there is no value and no mark.
    if (mItem && mItem->IsUnknow()) mItem = nullptr;
    SetIcon();
    SetGot(false);
    SetDesc();
    ShowStyle();
}

void ItemCard::TakePresenterStyle(EnumPresenterStyle style) {
    if (style == EnumPresenterStyle::BorderIconWithBgStyle) SetCardStyle(EnumItemCardStyle::BorderIconWithBgStyle);
    ConvertCardStyle<EnumItemCardStyle>(*this, style);
}

void ItemCard::SetCardStyle(EnumItemCardStyle style) {
    // Without a change there is nothing to redraw, and the subscriptions stay as they are.
    // SetContext calls ShowStyle directly, because a new item needs its marks even in the same
    // style.
    if (mCardStyle == style) return;
    mCardStyle = style;
    ShowStyle();
}

void ItemCard::ShowStyle() {
    using enum EnumItemCardStyle;
    // NormalStyle and BorderIconOnlyStyle show both backgrounds, BorderIconWithBgStyle only that
    // of the quality, and NoBorderIconOnlyStyle neither.
    mBackground->SetActive(mCardStyle == NormalStyle || mCardStyle == BorderIconOnlyStyle);
    mQualityBackground->SetActive(mCardStyle != NoBorderIconOnlyStyle);
    SetMarks();
}

void ItemCard::SetIcon() {
    mItemIcon->SetHotImageId(std::string(Icon_CnConfig::GetSpriteName(mContext->Icon())));
    constexpr float shareOfCard = 0.92f;
    // The picture is fitted into 92% of the quality background, which leaves a margin: 92 of every
    // 100 units. Its proportions are known only once it has been loaded.
    mItemIcon->SetAspectRatioAfterDownloading(mQualityBackground->GetNode()->Size() * shareOfCard);
    // PlayAni hands this node to an animation, so a card that is used again starts from plain
    // colour and full size.
    mItemIcon->SetColor({1, 1, 1, 1});
    mItemIcon->GetNode()->SetLocalScale({1, 1, 1});
    const std::string second(mItem ? mItem->Config->Icon2 : "");
    Ref<Sprite> sprite = second.empty() ? nullptr : SpriteCollectionManager::GetSprite(second);
    // A neutral picture is hidden just like a missing one, so it doesn't cover the main icon.
    mSecondIcon->SetActive(sprite && !NeutralPicture::Is(sprite));
    if (!sprite) return;
    mSecondIcon->SetSprite(sprite);
    mSecondIcon->SetNativeSize();
}

void ItemCard::SetGot(bool isGot) {
    // SetContext calls this with false, so whoever wants the mark of a received item must call
    // SetGot after SetContext.
    const std::string quality = mItem ? mItem->GetItemBgIcon() : ItemSpec::GetItemQualityBg(mContext->Color());
    mQualityBackground->SetSprite(SpriteCollectionManager::GetSprite(isGot ? "tool_1" : quality));
    mGotMark->SetActive(isGot);
}

void ItemCard::SetDesc() {
    const std::string text = mItem ? TextOfValue(*mItem) : "";
    mDescriptionPart->SetActive(!text.empty());
    mDescription->SetText(text);
    mDescriptionBackground->SetColor(ItemSpec::GetItemQualityColor(mContext->Color()));
}

void ItemCard::SetMarks() {
    // Clears the subscriptions of the last item, and with them an animation started by PlayAni,
    // which stops when its disposable is cleared.
    ClearDisposable();
    // True only with an item, so the lines that depend on it may read mItem without a test of
    // their own.
    const bool isNormal = mItem && mCardStyle == EnumItemCardStyle::NormalStyle;
    mNoGiftLock->SetActive(isNormal && !mItem->Config->Is_Gift());  // a lock: he can't give it away
    // The lock needs an item that is no gift and this mark one that is, so the two never show
    // together.
    mExchangeMark->SetActive(isNormal && mItem->Config->Is_Gift() && mItem->IsExchange());
    // Both marks start hidden, since a card without the matching subscription would otherwise keep
    // those of its last item.
    mNewMark->SetActive(false);
    SetFavouriteIconActive(false);
    if (isNormal)
        mItem->IsDispNewItem.Subscribe({this, [this](bool isNew) { mNewMark->SetActive(isNew); }}).AddTo(Disposables());
    // Unlike the mark for new items, this one does not depend on the style. HasSystems() is tested
    // before Systems() is used.
    if (mItem && HasSystems() && Systems().Player() && Tuning().Switch.ClientSwitches.BagItemFavouriteSwitch)
        mItem->Favourite.Subscribe({this, &ItemCard::SetFavouriteIconActive}).AddTo(Disposables());
}

void ItemCard::SetGray(bool gray) {
    ImageExtension::SetGrayForUI(mItemIcon, gray);
    // The icon is of another type than these three images, so it is grayed on its own above.
    for (const Ref<AdvancedImage>& image : {mQualityBackground, mSecondIcon, mDescriptionBackground})
        ImageExtension::SetGrayForUI(image, gray);
}

void ItemCard::OnDefaultClickedHandler() {
    UIManager::CreateSimpleAdorner(mContext, EnumItemPresenterAdornerCategory::SimpleItemPresenterInfo);
}

// IsShowUseAni keeps a used-up item in the bag's lists until the animation ends.
void ItemCard::PlayAni() {
    Systems().Audio()->PlayUIAudio("use_item");
    auto animation = Make<BagUseItemAnimation>(mItemIcon->GetNode(), Root(), BagUseItemAnimation::Times{});
    // Captures the presenter, not the card: if the card has moved on to another one by then, the
    // flag is still cleared on the one that was used.
    animation->OnComplete.AddListener([item = mContext] { item->IsShowUseAni = false; });
    animation->Play();
    Disposables().Add(Disposable([animation] { animation->Stop(); }));
}

void ItemCard::OnDestroy() {
    // If the card goes while the animation runs, the used-up item would otherwise stay in the
    // lists. The context is null if the card was never given one.
    if (mContext) mContext->IsShowUseAni = false;
    UIItem::OnDestroy();
}
