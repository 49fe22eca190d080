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
#include "ui/items/ItemPresenterAdorner.h"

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
    if (std::exchange(mCardStyle, style) != style) ShowStyle();
}

void ItemCard::ShowStyle() {
    using enum EnumItemCardStyle;
    mBackground->SetActive(mCardStyle == NormalStyle || mCardStyle == BorderIconOnlyStyle);
    mQualityBackground->SetActive(mCardStyle != NoBorderIconOnlyStyle);
    SetMarks();
}

void ItemCard::SetIcon() {
    mItemIcon->SetHotImageId(std::string(Icon_CnConfig::GetSpriteName(mContext->Icon())));
    mItemIcon->SetAspectRatioAfterDownloading(mQualityBackground->GetNode()->Size() * 0.92f);
    mItemIcon->SetColor({1, 1, 1, 1});
    mItemIcon->GetNode()->SetLocalScale({1, 1, 1});
    const std::string second(mItem ? mItem->Config->Icon2 : "");
    Ref<Sprite> sprite = second.empty() ? nullptr : SpriteCollectionManager::GetSprite(second);
    mSecondIcon->SetActive(static_cast<bool>(sprite));
    if (!sprite) return;
    mSecondIcon->SetSprite(sprite);
    mSecondIcon->SetNativeSize();
}

void ItemCard::SetGot(bool isGot) {
    const std::string quality = mItem ? mItem->GetItemBgIcon() : ItemSpec::GetItemQualityBg(mContext->Color());
    mQualityBackground->SetSprite(SpriteCollectionManager::GetSprite(isGot ? "tool_1" : quality));
    mGotMark->SetActive(isGot);
}

// Shows an amount, a percentage or a time.
void ItemCard::SetDesc() {
    std::string text;
    if (mItem && mItem->Config->ParaType() == ParasType::IntValue) {
        const int32_t number = mItem->Config->Para2Num();
        if (ItemType2Spec::Type2ToEnumResItemType(*mItem) == EnumResItemType::ResItem_VipActive)
            text = TimeHelper::FormatDisplayTimeInSec(number);
        else if (mItem->Config->Type() == EnumItemType::Res)
            text = ResourcePresentSpec::GetFormattedResourceString(number);
        else if (mItem->Config->IsBuffItem() && !mItem->Config->IsProtectItem() &&
                 number > 0)  // a shield's number is its duration, in seconds
            text = Format("{0}%", number);
    }
    // Those for marches save a share of the time.
    if (mItem && mItem->Config->IsSpeedUpCard() && mItem->GetTimeDisplayWithSpeedUp() > 0 &&
        ItemType2Spec::Type2ToSpeedUpUsingGroup(*mItem) != SpeedUpUsingGroup::Troop)
        text = TimeHelper::FormatDisplayTimeInSec(mItem->GetTimeDisplayWithSpeedUp());
    mDescriptionPart->SetActive(!text.empty());
    mDescription->SetText(text);
    mDescriptionBackground->SetColor(ItemSpec::GetItemQualityColor(mContext->Color()));
}

void ItemCard::SetMarks() {
    ClearDisposable();
    const bool isNormal = mItem && mCardStyle == EnumItemCardStyle::NormalStyle;
    mNoGiftLock->SetActive(isNormal && !mItem->Config->Is_Gift());  // a lock: he can't give it away
    mExchangeMark->SetActive(isNormal && mItem->Config->Is_Gift() && mItem->IsExchange());
    mNewMark->SetActive(false);
    SetFavouriteIconActive(false);
    if (isNormal)
        mItem->IsDispNewItem.Subscribe({this, [this](bool isNew) { mNewMark->SetActive(isNew); }}).AddTo(Disposables());
    if (mItem && HasSystems() && Systems().Player() && Tuning().Switch.ClientSwitches.BagItemFavouriteSwitch)
        mItem->Favourite.Subscribe({this, &ItemCard::SetFavouriteIconActive}).AddTo(Disposables());
}

void ItemCard::SetGray(bool gray) {
    ImageExtension::SetGrayForUI(mItemIcon, gray);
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
    animation->OnComplete.AddListener([item = mContext] { item->IsShowUseAni = false; });
    animation->Play();
    Disposables().Add(Disposable([animation] { animation->Stop(); }));
}

void ItemCard::OnDestroy() {
    if (mContext) mContext->IsShowUseAni = false;
    UIItem::OnDestroy();
}
