/*
 * Draws two presenter cards, one for materials and for cards of experience or rank, the other for
 * hero pieces, and answers taps on them. OnBind must find the nodes before SetContext draws into
 * them. The material card also watches the stock of its lower material, and a change there
 * recounts the badge through CheckNodeTips. The piece card leaves its photo to a HeroPhotoItem,
 * which may still be waiting for a download.
 */
#include "heroes/views/HeroMaterialCards.h"

#include "heroes/core/HeroSources.h"
#include "heroes/core/rules/HeroIconSpec.h"
#include "heroes/core/stock/HeroMaterialMgr.h"
#include "heroes/views/HeroAlerts.h"
#include "heroes/views/HeroCardHelper.h"
#include "heroes/views/HeroPhotoItem.h"
#include "ui/ViewParts.h"
#include "ui/effects/ImageExtension.h"
#include "ui/items/ItemPresenterAdorner.h"

void HeroMaterialCard::OnBind(Binder& node) {
    node("img_ItemBg", mBorder)("img_ItemQualityBg", mQuality)("img_ItemIcon", mIcon);
    node("nodeTips", mCountBadge)("nodeTips/txt_TipsNumLabel", mCount);
}

// CanComposeMaterial goes back to false here, so an owner that wants composing sets it after this
// call. Clearing the disposables ends the watch on the former material's stock, which would
// otherwise go on changing the badge of a reused card.
void HeroMaterialCard::SetContext(const Ref<ItemPresenterInfo>& info) {
    mContext = info;
    CanComposeMaterial = false;
    ClearDisposable();
    if (!info->Icon().empty()) HeroCardHelper::SetSpriteName(mIcon, info->Icon());
    if (!info->ColorStr().empty()) HeroCardHelper::SetSpriteName(mQuality, info->ColorStr());
    SetCardStyle(mCardStyle);
    if (const auto material = Cast<HeroMaterialCardInfo>(info))
        if (const auto lower = HeroSources::Heroes().HeroMaterialManager.GetMaterialCard(material->Config.Lower))
            lower->Count.Subscribe({this, &HeroMaterialCard::CheckNodeTips}).AddTo(Disposables());
}

// The badge is hidden whatever the style, and stays so until CheckNodeTips runs again.
void HeroMaterialCard::SetCardStyle(EnumHeroMaterialCardStyle style) {
    mCardStyle = style;
    const bool hasBorder = style != EnumHeroMaterialCardStyle::NoBorderIconOnlyStyle;
    mBorder->SetActive(hasBorder);
    mQuality->SetActive(hasBorder && mContext && !mContext->ColorStr().empty());
    SetNodeTipsActive(false);
}

// Any style but NormalStyle hides the badge, and so does a count of 0. A count of 7 shows as 7,
// and 120 as 99.
void HeroMaterialCard::CheckNodeTips() {
    const auto material = Cast<HeroMaterialCardInfo>(mContext);
    const bool tells = material && CanComposeMaterial && mCardStyle == EnumHeroMaterialCardStyle::NormalStyle;
    const int32_t count = tells ? material->GetComposedCountByLower() : 0;
    SetNodeTipsActive(count > 0);
    constexpr int32_t maxShown = 99;  // the badge has room for two digits
    mCount->SetText(std::to_string(std::min(count, maxShown)));
}

void HeroMaterialCard::SetGray(bool gray) {
    for (const Ref<Image>& image : {mIcon, mQuality}) ImageExtension::SetGrayForUI(image, gray);
}

// The lowest material can't be made from others, so it shows the plain info, as does a card
// without CanComposeMaterial.
void HeroMaterialCard::OnDefaultClickedHandler() {
    if (const auto material = Cast<HeroMaterialCardInfo>(mContext);
        material && CanComposeMaterial && !material->IsLowestMaterial())
        HeroMaterialAlert::Open(*material);
    else if (mContext)
        UIManager::CreateSimpleAdorner(mContext, EnumItemPresenterAdornerCategory::SimpleItemPresenterInfo);
}

void HeroPieceCard::OnBind(Binder& node) {
    node("img_PieceIcon", mPhoto)("img_PieceFg", mPieceFrame);
    mPhotoItem = Make<HeroPhotoItem>(mPhoto, /*isFull=*/false);
}

// mPhotoItem is null if OnBind hasn't run.
void HeroPieceCard::OnDestroy() {
    if (mPhotoItem) mPhotoItem->Dispose();
    UIItem::OnDestroy();
}

// Info of another kind leaves mContext null, and taps then do nothing.
void HeroPieceCard::SetContext(const Ref<ItemPresenterInfo>& info) {
    mContext = Cast<HeroPieceCardInfo>(info);
    if (!mContext) return;
    if (mContext->Config.IsUnknow)
        mPhotoItem->SetDefaultSprite();
    else
        mPhotoItem->Load(mContext->Icon(), /*isGray=*/false, mContext->Name(), mContext->GetHeadRect());
    HeroCardHelper::SetSpriteName(mPieceFrame, HeroIconSpec::GetPieceHeadBgOutlineImg(mContext->Config.Q()));
}

// Call it after SetContext, whose Load passes false for isGray and so undoes an earlier grey.
void HeroPieceCard::SetGray(bool gray) {
    mPhotoItem->SetGray(gray);  // also a photo that is still to come
    ImageExtension::SetGrayForChildren(Root(), gray);
}

void HeroPieceCard::OnDefaultClickedHandler() {
    if (mContext && !mContext->Config.IsUnknow)
        HeroSources::Heroes().ShowHeroInfoView(Make<HeroCardInfo>(mContext->HeroSpecId, EnumHeroDataSource::HeroPiece));
}
