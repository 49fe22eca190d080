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
    node("CCNode/imgCardBg", mImgCardBg);
    node("CCNode/mItemQualityBg", mItemQualityBg);
    node("CCNode/imgCardIcon", mImgCardIcon);
}

void SimpleCard::SetContext(const Ref<ItemPresenterInfo>& ctx) {
    mContext = ctx;
    SetCardIconByImageName(ctx->Icon());
    SetCardBGColorByColor(ctx->Color());
}

void SimpleCard::SetCardIconByImageName(const std::string& imageName) {
    mImgCardIcon->SetHotImageId(imageName);
    mImgCardIcon->SetAspectRatioAfterDownloading(mItemQualityBg->GetNode()->Size() * 0.9f);
}

void SimpleCard::SetCardBGColorByImageName(const std::string& imageName) {
    mItemQualityBg->SetActive(!imageName.empty());
    if (!imageName.empty()) mItemQualityBg->SetSprite(SpriteCollectionManager::GetSprite(imageName));
}

void SimpleCard::SetCardBGColorByColor(int32_t color) {
    SetCardBGColorByImageName(color != 0 ? ItemSpec::GetItemQualityBg(color) : "");
}

void SimpleCard::SetCardStyle(EnumSimpleCardStyle style) {
    mImgCardBg->SetActive(style != EnumSimpleCardStyle::NoBorderIconOnlyStyle);
}

void SimpleCard::SetGray(bool gray) { ImageExtension::SetGrayForUI(mImgCardIcon, gray); }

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
