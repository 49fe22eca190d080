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
    node("CCNode/imgCardBg", mImgCardBg)("CCNode/mItemQualityBg", mItemQualityBg)("CCNode/imgCardIcon", mImgCardIcon);
    node("CCNode/NodeStrengthenLv", mNodeStrengthenLv)("CCNode/NodeStrengthenLv/LblStrengthenLv", mLblStrengthenLv);
    node("CCNode/Num", mNum)("CCNode/mSprSelect", mSprSelect);
}

void AgentGemPresentCell::SetContext(const Ref<ItemPresenterInfo>& ctx) {
    mContext = Cast<AgentGemInfo>(ctx);
    const bool isGem = mContext != nullptr;
    mImgCardIcon->SetActive(isGem);
    mItemQualityBg->SetActive(isGem && mContext->Color() != 0);
    mNodeStrengthenLv->SetActive(isGem && mContext->Level >= 1);
    if (!isGem) return;
    mImgCardIcon->SetHotImageId(mContext->Icon());
    mImgCardIcon->SetAspectRatioAfterDownloading(mItemQualityBg->GetNode()->Size() * 0.9f);
    mItemQualityBg->SetSprite(SpriteCollectionManager::GetSprite(ItemSpec::GetItemQualityBg(mContext->Color())));
    mLblStrengthenLv->SetText(std::to_string(mContext->Level));
}

void AgentGemPresentCell::SetCardStyle(EnumSimpleCardStyle style) {
    const bool isIconOnly = style == EnumSimpleCardStyle::NoBorderIconOnlyStyle;
    mImgCardBg->SetActive(!isIconOnly);
    if (!isIconOnly) return;
    mItemQualityBg->SetActive(false);
    mNodeStrengthenLv->SetActive(false);
    mNum->SetActive(false);
}

void AgentGemPresentCell::SetGray(bool gray) { ImageExtension::SetGrayForUI(mImgCardIcon, gray); }

// ---- fingers ----

void AgentGemPresentCell::AddTouchHandle(Callback<Ptr<AgentGemPresentCell>> callBack) {
    mClickCallBack = std::move(callBack);
    if (mEventLongPress) return;
    mEventLongPress = UGUIEvents::GetLongPress(Root());
    mEventLongPress->onPress = {this, [this](PointerEvent*, bool isPress) {
                                    if (isPress) OnDefaultLongPressedHandler();
                                }};
    mEventLongPress->onPressCancel = {this, [this] { mClickCallBack(this); }};  // let go early: a tap
}

void AgentGemPresentCell::OnDefaultClickedHandler() {
    if (mContext && mContext->Config) AgentGemEffectView::Open(*mContext->Config);
}

void AgentGemPresentCell::OnDefaultLongPressedHandler() {
    if (EnableLongPress) OnDefaultClickedHandler();
}

// ---- effects ----

void AgentGemAtrrCell::OnBind(Binder& node) {
    node("LblLv", mLblLv)("LblName", mLblName);
    node("mLblEffectValue", mLblEffectValue);
}

void AgentGemAtrrCell::ShowView(const std::string& name, const std::string& value) {
    mLblName->SetText(name);
    mLblEffectValue->SetText(value);
}

void AgentGemAtrrCell::ShowEffect(GameEffect effect, float value) {
    ShowView(AgentGemControl::GemAttrName(effect), AgentGemControl::GemAttrValue(effect, value));
}

void AgentGemAtrrCell::ShowLv(const std::string& level) {
    mLblLv->SetActive(true);
    mLblLv->SetText(level);
}
