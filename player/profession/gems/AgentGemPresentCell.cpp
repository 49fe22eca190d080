/*
 * Draws a card for one gem and rows that tell an effect. SetContext takes an item, keeps it if it
 * is a gem and shows or hides the parts of the card to match; SetCardStyle then hides more of them
 * for a bare icon. Tap and hold both come from one long-press component: a tap goes to the
 * callback of the owner, a hold to the same gem window that a default click opens.
 */
#include "player/profession/gems/AgentGemPresentCell.h"

#include "assets/sprites/SpriteCollectionManager.h"
#include "city/items/ItemSpec.h"
#include "config/general/LordTables.h"
#include "player/profession/gems/AgentGemControl.h"
#include "player/profession/gems/AgentGemEffectView.h"
#include "ui/ViewParts.h"
#include "ui/controls/input/UIEventPointer.h"
#include "ui/effects/ImageExtension.h"

void AgentGemPresentCell::OnBind(Binder& node) {
    node("CCNode/imgCardBg", mCardBackground)("CCNode/mItemQualityBg", mQualityBackground)("CCNode/imgCardIcon", mIcon);
    node("CCNode/NodeStrengthenLv", mLevelPart)("CCNode/NodeStrengthenLv/LblStrengthenLv", mLevel);
    node("CCNode/Num", mAmount)("CCNode/mSprSelect", mSelectedMark);
}

// An item of another kind casts to null, which leaves an empty card: the return below keeps the
// rest from reading a missing gem.
void AgentGemPresentCell::SetContext(const Ref<ItemPresenterInfo>& ctx) {
    mGem = Cast<AgentGemInfo>(ctx);
    const bool isGem = mGem != nullptr;
    mIcon->SetActive(isGem);
    // Color 0 means no quality frame, and below level 1 there is no badge.
    mQualityBackground->SetActive(isGem && mGem->Color() != 0);
    mLevelPart->SetActive(isGem && mGem->Level >= 1);
    if (!isGem) return;
    mIcon->SetHotImageId(mGem->Icon());
    // The icon fills nine tenths of the frame: 90 wide in a frame of 100.
    mIcon->SetAspectRatioAfterDownloading(mQualityBackground->GetNode()->Size() * 0.9f);
    mQualityBackground->SetSprite(SpriteCollectionManager::GetSprite(ItemSpec::GetItemQualityBg(mGem->Color())));
    mLevel->SetText(std::to_string(mGem->Level));
}

// SetContext decides anew about the frame and the level, so this has to run after it for a bare
// icon to stay bare.
void AgentGemPresentCell::SetCardStyle(EnumSimpleCardStyle style) {
    const bool isIconOnly = style == EnumSimpleCardStyle::NoBorderIconOnlyStyle;
    mCardBackground->SetActive(!isIconOnly);
    if (!isIconOnly) return;
    mQualityBackground->SetActive(false);
    mLevelPart->SetActive(false);
    mAmount->SetActive(false);
}

void AgentGemPresentCell::SetGray(bool gray) { ImageExtension::SetGrayForUI(mIcon, gray); }

// ---- fingers ----

void AgentGemPresentCell::AddTouchHandle(Callback<Ptr<AgentGemPresentCell>> callBack) {
    // Replaced before the early return: a second call swaps the callback without subscribing
    // again, since the press handler reads mOnClick at the moment of the tap.
    mOnClick = std::move(callBack);
    if (mLongPress) return;
    const auto onPress = [this](PointerEvent*, bool isHeld) {
        if (isHeld) OnDefaultLongPressedHandler();
    };
    mLongPress = UGUIEvents::GetLongPress(Root());
    mLongPress->onPress = {this, onPress};
    mLongPress->onPressCancel = {this, [this] { mOnClick(this); }};  // let go early: a tap
}

void AgentGemPresentCell::OnDefaultClickedHandler() {
    if (mGem && mGem->Config) AgentGemEffectView::Open(*mGem->Config);
}

void AgentGemPresentCell::OnDefaultLongPressedHandler() {
    if (EnableLongPress) OnDefaultClickedHandler();
}

// ---- effects ----

void AgentGemAtrrCell::OnBind(Binder& node) {
    node("LblLv", mLevelText)("LblName", mName);
    node("mLblEffectValue", mEffectValue);
}

void AgentGemAtrrCell::ShowView(const std::string& name, const std::string& value) {
    mName->SetText(name);
    mEffectValue->SetText(value);
}

void AgentGemAtrrCell::ShowEffect(GameEffect effect, float value) {
    ShowView(AgentGemControl::GemAttrName(effect), AgentGemControl::GemAttrValue(effect, value));
}

void AgentGemAtrrCell::ShowLv(const std::string& level) {
    // Rows filled by ShowEffect or ShowView alone leave the level label as it was.
    mLevelText->SetActive(true);
    mLevelText->SetText(level);
}
