/*
 * Connects small interface parts to the nodes of their layouts and passes texts, pictures and
 * values on to them. Binding has to come first, since the setters use the bound references
 * directly. The tab cell keeps the look it was given, so that selecting or unselecting it just
 * swaps two pictures. The last three classes do no more than bind: whoever holds them fills their
 * public fields.
 */
#include "ui/cells/SmallCells.h"

#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/ui/controls/Selectable.h"
#include "ui/effects/AdvancedImage.h"
#include "ui/effects/ImageExtension.h"
#include "ui/style/StyledText.h"

// ---- ImageTabGroupCell ----

void ImageTabGroupCell::OnBind(Binder& node) {
    node("bgImage", mBackground, &ImageTabGroupCell::OnClick);
    node("iconImage", mIcon);
}

void ImageTabGroupCell::Binding(const ImageTabGroupCellData& data, int) {
    // The look is stored first, because presenting reads it from mLook. A cell bound to new data
    // starts unselected, whatever it showed before, so a selection has to be applied after this.
    mLook = data;
    PresentAsUnselected();
}

void ImageTabGroupCell::Present(const std::string& background, const std::string& icon) {
    mBackground->SetSprite(SpriteCollectionManager::GetSprite(background));
    mIcon->SetSprite(SpriteCollectionManager::GetSprite(icon));
}

// ---- CommonSubTitle ----

void CommonSubTitle::OnBind(Binder& node) {
    node("mSubTitleBg", mTitleBackground);
    node("mLblTitleText", mTitle);
    node("mBtnTip", mTipButton, &CommonSubTitle::OnClickTip);
}

void CommonSubTitle::SetSubTitle(const std::string& content) { mTitle->SetText(content); }
void CommonSubTitle::SetSubTitleStyle(TextStyleEnum style) { mTitle->SetStyle(style); }
void CommonSubTitle::SetBgSpriteByName(const std::string& name) {
    mTitleBackground->SetSprite(SpriteCollectionManager::GetSprite(name));
}
void CommonSubTitle::SetBgSpriteGray(bool gray) { ImageExtension::SetGrayForUI(mTitleBackground, gray); }

void CommonSubTitle::SetTipBtnClickFunc(Callback<> onClick) {
    // Tested before the move, which may leave onClick empty. Without a callback the button is
    // hidden, as OnClickTip calls mOnTip directly.
    mTipButton->SetActive(static_cast<bool>(onClick));
    mOnTip = std::move(onClick);
}

// ---- NormalProgressBar_Yellow ----

void NormalProgressBar_Yellow::OnBind(Binder& node) {
    node("progress_bar", mProgressBar);
    node("pb_label", mProgressText);
}

void NormalProgressBar_Yellow::SetProgressBarInfo(float ratio, const std::string& text) {
    SetProgressBarValue(ratio);
    SetProgressBarLabel(text);
}
void NormalProgressBar_Yellow::SetProgressBarValue(float value) { mProgressBar->SetValue(value); }
void NormalProgressBar_Yellow::SetProgressBarLabel(const std::string& text) { mProgressText->SetText(text); }

// ---- parts that their owners fill ----

void RedPointDigital::OnBind(Binder& node) {
    node("ImgBg", mImgBgImage);
    node("ImgBg/TxtDigital", mTxtDigitalStyledText);
}

void PlayerHead::OnBind(Binder& node) {
    node("ImgBorder", mImgBorderImage);
    node("ImgHead", mImgHeadImage);
}

void NoticeInvite::OnBind(Binder& node) {
    node("m_btnTxt", mBtnTxtStyledText);
    node("m_labelCoin", mLabelCoinStyledText);
}
