/*
 * Shows a thing through a card chosen by its category, or an empty, locked or add place when there
 * is none. SetContext is the way in: LoadWithCategory makes or reuses the card and fills it,
 * SetPresenterStyle then switches between card and place, and the marks are reset last. The
 * presenter's node has the size that layouts see, while the card keeps its own and is scaled to
 * fit. Taps and long presses go to a listener if one is set, otherwise to the card.
 */
#include "ui/items/ItemPresenter.h"

#include "assets/sprites/SpriteCollectionManager.h"
#include "config/types/GuideTarget.h"
#include "engine/ui/layout/Layout.h"
#include "scene/properties/looks/UIEffectProperty.h"
#include "ui/controls/input/UIEventPointer.h"
#include "ui/effects/AdvancedImage.h"

namespace {

// A card of 200 by 100 shown at 100 by 100 gets a scale of 0.5 and 1, so the shape may be
// stretched. With a side of 0 the scale stays as it is, which avoids dividing by zero.
void ScaleTo(Ptr<Node> node, Vector2 ownSize, Vector2 shownSize) {
    if (ownSize.x > 0 && ownSize.y > 0) node->SetLocalScale({shownSize.x / ownSize.x, shownSize.y / ownSize.y, 1});
}

}  // namespace

void SetCardSize(Ptr<Node> card, Vector2 size) {
    card->SetSize(size);
    // Layout groups may resize their children by what these ask for, so the wish is set along with
    // the size. Axis 0 is the width, 1 the height.
    Ptr<LayoutElement> wish = card->GetOrAdd<LayoutElement>();
    for (const auto& [axis, length] : {std::pair{0, size.x}, {1, size.y}}) {
        wish->SetMinSize(axis, length);
        wish->SetPreferredSize(axis, length);
    }
}

void ItemPresenter::OnBind(Binder& node) {
    node("mPresenterStyle", mEmptyPlace);
    node("mPresenterStyle/mSprIconBG", mBackground);
    node("mPresenterStyle/m_sprLocked", mLock);
    node("mPresenterStyle/m_sprAdd", mPlus);
    node("mPresenterCard", mCardPlace);
    node("mPresenterSelect", mSelectedMark);
    node("GotImage", mGotMark);
}

void ItemPresenter::OnInitGuideObjIdentify() {
    using enum Idientify_Index_Enum;
    // One for each window where the tutorial points at a card. Most are told apart by the names of the nodes above it
    // (config/guide/GuideTables.cpp).
    mGuide.AddIdentify(
        Root(), {Itempresenter_4130000, Itempresenter_4130050, Itempresenter_50010300, Heropromotionview_Select_7010600,
                 Heropromotionview_Rankcard_7030600, Heroguard_Slot_6201200, Heroguard_Change_6201300});
}

void ItemPresenter::OnInitializeComponent() {
    mLongPress = UGUIEvents::GetLongPress(Root());
    mLongPress->onPress = {this, &ItemPresenter::OnLongPressTriggered};
    mLongPress->onPressCancel = {this, &ItemPresenter::OnLongPressCancelTriggered};
    OnCheckGuideLongPress(mLongPress);
}

// ---- what it shows ----

void ItemPresenter::SetContext(const Ref<ItemPresenterInfo>& value) {
    // A place's style would destroy the new card again, so a thing turns it into NormalStyle. As
    // null leaves EmptyStyle behind, a presenter in RewardIconOnlyStyle that gets null and then a
    // thing ends in NormalStyle; pass the style again to keep it.
    SetContext(value, value && IsEmptyCardStyle(mPresenterStyle) ? EnumPresenterStyle::NormalStyle : mPresenterStyle);
}

void ItemPresenter::SetContext(const Ref<ItemPresenterInfo>& value, EnumPresenterStyle style) {
    RemoveFlashEffect();
    if (!IsInitialized()) return;  // its page has closed, and a late callback still holds it
    mContext = value;
    // The card has to exist before the style is set, since SetPresenterStyle passes the style on
    // to it.
    if (value) LoadWithCategory(value->Category);
    // Without a thing, styles other than the three places become EmptyStyle, which also removes
    // the former card.
    SetPresenterStyle(value || IsEmptyCardStyle(style) ? style : EnumPresenterStyle::EmptyStyle);
    // The card may be a reused one, so the selection, the got mark and the gray of the former
    // thing are cleared. Callers set theirs after SetContext.
    SetSelectAble(false);
    SetGot(false);
}

void ItemPresenter::SetContext(const Ref<ItemPresenterInfo>& value, const CustomPresenterStyle& style) {
    SetContext(value, style.PresenterStyle);
    // Comes last, so that the card's own style wins over the one the presenter has just given it.
    if (style.StyleCard) style.StyleCard(mCardView);
}

void ItemPresenter::LoadWithCategory(EnumItemPresenterCategory category) {
    const PresenterCard* card = PresenterCard::Of(category);
    // A card is kept while the category's entry stays the same, and only its contents change. For
    // another entry, or none, it is destroyed.
    if (std::exchange(mCardKind, card) != card) ClearContextView();
    if (!card) return;
    // Ends the reused card's subscriptions, or changes of the former thing would still be written
    // to it.
    Unbinding();
    // Also true for an unchanged category when a place's style has destroyed the card in between.
    if (!mCardView) {
        mCardView = card->Make();
        AddSubItemInstanceToNode(mCardView, mCardPlace);
        mCardView->Root()->SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
        mCardView->SetPosition({});
    }
    ContextView()->SetContext(mContext);
    // Until SetSize is called the presenter takes the card's size; afterwards the card is scaled
    // to the presenter's. A new card may differ in size, so this is done at every load.
    if (mDisplaySize == Vector2{})
        SetCardSize(Root(), mCardView->GetSize());
    else
        ScaleToDisplaySize();
}

IPresenterContextView* ItemPresenter::ContextView() const {
    // Casting to a reference makes a card that lacks the interface throw std::bad_cast, instead of
    // passing for no card.
    return mCardView ? &dynamic_cast<IPresenterContextView&>(*mCardView) : nullptr;
}

void ItemPresenter::Unbinding() {
    if (mCardView) mCardView->ClearDisposable();
}

void ItemPresenter::ClearContextView() {
    // The member is emptied before the card is destroyed, so code that runs meanwhile finds no
    // card.
    if (Ref<UIItem> old = std::exchange(mCardView, nullptr)) DestoryItem(old);
}

void ItemPresenter::DestroyContextView() {
    ClearContextView();
    mContext = nullptr;
    mEmptyPlace->SetActive(false);
}

// ---- how ----

bool ItemPresenter::IsEmptyCardStyle(EnumPresenterStyle style) {
    return style == EnumPresenterStyle::EmptyStyle || style == EnumPresenterStyle::LockedStyle ||
           style == EnumPresenterStyle::AddStyle;
}

// Changing to a place's style drops the thing for good: going back to NormalStyle shows no card
// until SetContext is called again.
void ItemPresenter::SetPresenterStyle(EnumPresenterStyle style) {
    mPresenterStyle = style;
    const bool isPlace = IsEmptyCardStyle(style);
    if (isPlace) DestroyContextView();
    mEmptyPlace->SetActive(isPlace);
    mLock->SetActive(style == EnumPresenterStyle::LockedStyle);
    mPlus->SetActive(style == EnumPresenterStyle::AddStyle);
    mCardPlace->SetActive(!isPlace);
    // mCardKind needs no check of its own, because LoadWithCategory removes the card whenever
    // there is no entry.
    if (mCardView && mCardKind->TakesStyle) ContextView()->TakePresenterStyle(style);
}

void ItemPresenter::SetBorderImage(const std::string& sprite) {
    mBackground->SetSprite(SpriteCollectionManager::GetSprite(sprite));
}
void ItemPresenter::SetLockedImage(const std::string& sprite) {
    mLock->SetSprite(SpriteCollectionManager::GetSprite(sprite));
}
void ItemPresenter::SetAddImage(const std::string& sprite) {
    mPlus->SetSprite(SpriteCollectionManager::GetSprite(sprite));
}

void ItemPresenter::SetSize(Vector2 size) {
    // Remembered even while there is no card; the next LoadWithCategory scales its card by it.
    mDisplaySize = size;
    SetCardSize(Root(), size);
    ScaleToDisplaySize();
}

void ItemPresenter::ScaleToDisplaySize() {
    if (!mCardView) return;
    // The place around the card is scaled, not the card. For a card of 240 by 240 shown at 120 by
    // 120 the scale is 0.5.
    ScaleTo(mCardPlace, mCardView->GetSize(), mDisplaySize);
    UpdateFlashEffectScale();
}

void ItemPresenter::SetGray(bool isGray) {
    if (mCardView) ContextView()->SetGray(isGray);
}

void ItemPresenter::SetSelectAble(bool isSelected) {
    mSelectedMark->SetActive(isSelected);
    if (mCardView) ContextView()->OnSelected(isSelected);
}

void ItemPresenter::SetGot(bool isGot) {
    // The gray is shared with SetGray, so SetGot(false) also removes a gray set for another
    // reason.
    SetGray(isGot);
    mGotMark->SetActive(isGot);
}

void ItemPresenter::PlayUseAni() {
    if (mContext && mContext->IsShowUseAni && mCardView) ContextView()->PlayAni();
}

void ItemPresenter::PlayFlashEffect() {
    SetFlashEffect(CreateStandaloneEffect(AssetBundleLocator::CreateWithFix("uieffects/prefab/itemcubeeff.assetbundle"),
                                          "", Root()));
}

void ItemPresenter::SetFlashEffect(Ptr<UIEffectProperty> effect) {
    RemoveFlashEffect();
    mFlashEffect = effect;
    UpdateFlashEffectScale();
}

void ItemPresenter::UpdateFlashEffectScale() {
    // Measured by the presenter's own size, so it fits whether SetSize was called or not.
    if (Ptr<Node> effectNode = mFlashEffect ? mFlashEffect->Target() : nullptr)
        ScaleTo(effectNode, effectNode->Size(), GetSize());
}

void ItemPresenter::RemoveFlashEffect() {
    if (Ref<UIEffectProperty> old = std::exchange(mFlashEffect, nullptr)) RemoveStandaloneEffect(old);
}

// ---- fingers ----

void ItemPresenter::SetClickActive(bool active) { mLongPress->SetEnabled(active); }

void ItemPresenter::TriggerDefaultClick() {
    if (mCardView) ContextView()->OnDefaultClickedHandler();
}

// A press that ends before it is long: a tap. Locked places, and those to add something, take taps but no long presses.
void ItemPresenter::OnLongPressCancelTriggered(PointerEvent*) {
    // Locked and add places go on to the listener. Without one nothing happens there, as they have
    // no card.
    if (mPresenterStyle == EnumPresenterStyle::EmptyStyle) return;
    if (mOnClicked) return mOnClicked(this);
    TriggerDefaultClick();
}

void ItemPresenter::OnLongPressTriggered(PointerEvent* event, bool isPress) {
    // The release of a long press is ignored too, so a listener is called once for each and gets
    // true.
    if (!isPress || IsEmptyCardStyle(mPresenterStyle)) return;
    if (mOnLongPress) return mOnLongPress(this, event, true);
    if (mCardView) ContextView()->OnDefaultLongPressedHandler();
}
