/*
 * Draws a picture in front of a quality sprite, both taken from the presenter's context.
 * SetContext keeps that context and goes through the same setters that the derived cells call
 * directly; a tap later opens the tip for the kept context. OnBind has to have run before these
 * setters, as they use the bound images.
 */
#include "ui/items/SimpleCard.h"

#include "assets/sprites/SpriteCollectionManager.h"
#include "city/items/ItemSpec.h"
#include "ui/controls/UIHotImage.h"
#include "ui/core/UIManager.h"
#include "ui/effects/AdvancedImage.h"
#include "ui/effects/ImageExtension.h"
#include "ui/items/ItemPresenterAdorner.h"

SimpleCard::SimpleCard() { SetAsset("itemview/prefab/simplecard.assetbundle"); }

void SimpleCard::OnBind(Binder& node) {
    node("CCNode/imgCardBg", mBackground);
    node("CCNode/mItemQualityBg", mQuality);
    node("CCNode/imgCardIcon", mIcon);
}

void SimpleCard::SetContext(const Ref<ItemPresenterInfo>& ctx) {
    mContext = ctx;
    SetCardIconByImageName(ctx->Icon());
    SetCardBGColorByColor(ctx->Color());
}

void SimpleCard::SetCardIconByImageName(const std::string& imageName) {
    mIcon->SetHotImageId(imageName);
    // The box for the picture is 0.9 of the quality node's size, 90 x 90 for 100 x 100, also when
    // that node is switched off.
    mIcon->SetAspectRatioAfterDownloading(mQuality->GetNode()->Size() * 0.9f);
}

void SimpleCard::SetCardBGColorByImageName(const std::string& imageName) {
    mQuality->SetActive(!imageName.empty());
    if (!imageName.empty()) mQuality->SetSprite(SpriteCollectionManager::GetSprite(imageName));
}

void SimpleCard::SetCardBGColorByColor(int32_t color) {
    // Colour 0 becomes an empty name, which hides the sprite instead of looking one up.
    SetCardBGColorByImageName(color != 0 ? ItemSpec::GetItemQualityBg(color) : "");
}

void SimpleCard::SetCardStyle(EnumSimpleCardStyle style) {
    mBackground->SetActive(style != EnumSimpleCardStyle::NoBorderIconOnlyStyle);
}

void SimpleCard::SetGray(bool gray) { ImageExtension::SetGrayForUI(mIcon, gray); }

void SimpleCard::OnDefaultClickedHandler() {
    UIManager::CreateSimpleAdorner(mContext, EnumItemPresenterAdornerCategory::SimpleItemPresenterInfo);
}

void QualityIconCell::SetData(const std::string& iconStr, const std::string& qualityStr) {
    SetCardIconByImageName(iconStr);
    SetCardBGColorByImageName(qualityStr);
}

void HandItemCard::OnInitializeComponent() {
    SimpleCard::OnInitializeComponent();
    SetCardBGColorByColor(0);
}
