#include "ui/cells/InfoDetailCell.h"

#include <stdexcept>

#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/ui/layout/Layout.h"
#include "ui/controls/UIHotImage.h"
#include "ui/effects/AdvancedImage.h"
#include "ui/effects/ImageExtension.h"
#include "ui/style/StyledButton.h"

namespace {

constexpr const char* DEFAULT_BGSTR = "S_list_common_bg3";
constexpr float DEFAULT_BGAlpha = 25;
constexpr Vector2 drawnIconSize{40, 40};

const char* AppendSprite(EnumDetailsAppendSprType type) {
    switch (type) {
        case EnumDetailsAppendSprType::Yes: return "S_lvduigou";
        case EnumDetailsAppendSprType::No: return "S_hongcha";
        default: return "";
    }
}

void SetText(Ptr<StyledText> label, const std::string& text) {
    label->SetText(text);
    label->SetActive(!text.empty());
}

}  // namespace

InfoDetailCell::InfoDetailCell() { SetAsset("uicommon/prefab/infodetailcell.assetbundle"); }

void InfoDetailCell::OnBind(Binder& node) {
    node("", mBGSpr);
    node("NodeInfo", mNodeInfo);
    node("NodeInfo/SprInfoNode", mSprInfoNode);
    node("NodeInfo/SprInfoNode/SprInfoIcon", mSprInfoIconHotImage, &InfoDetailCell::OnClickDefaultIcon);
    node("NodeInfo/NodeDesc", mNodeDesc);
    node("NodeInfo/NodeDesc/LblDesc", mLblDescStyledText);
    node("NodeSubject", mNodeSubject);
    node("NodeSubject/NodeOneValue", mNodeOneValue);
    node("NodeSubject/NodeOneValue/LblOneValue", mLblOneValueStyledText);
    node("NodeSubject/NodeTwoValue", mNodeTwoValue);
    node("NodeSubject/NodeTwoValue/LblValue1", mLblValue1StyledText);
    node("NodeSubject/NodeTwoValue/SprArrow", mSprArrowImage);
    node("NodeSubject/NodeTwoValue/LblValue2", mLblValue2StyledText);
    node("NodeSubject/NodeAppend", mNodeAppend);
    node("NodeSubject/NodeAppend/NodeStar", mNodeStar);
    node("NodeSubject/NodeAppend/NodeStar/LblStarValue", mLblStarValueStyledText);
    node("NodeSubject/NodeAppend/SprAppendNode", mSprAppendNode);
    node("NodeSubject/NodeAppend/SprAppendNode/SprYesNo", mSprYesNoImage);
    node("NodeCustom", mNodeCustom);
}

void InfoDetailCell::SetCustomCell(Ref<UIItem> item) {
    if (mCustomCellItem) DestoryItem(mCustomCellItem);
    mCustomCellItem = std::move(item);
}

// Cells are reused, so this removes everything of the last row.
void InfoDetailCell::ResetCell(const Ref<InfoDetailsInfo>& info, int index) {
    mInfo = info;
    mIndex = index;
    if (auto* custom = dynamic_cast<IDetailsCustomCell*>(this)) SetCustomCell(custom->GetCustomCell(mNodeCustom));
    const bool isCustom = static_cast<bool>(mCustomCellItem);
    mNodeCustom->SetActive(isCustom);
    mNodeInfo->SetActive(!isCustom);
    mNodeSubject->SetActive(!isCustom);
    mBGSpr->SetEnabled(false);
    if (isCustom) return;

    const bool isAutoSize = Row<IDetailsAutoSize>();
    mNodeDesc->SetEnabled(isAutoSize);
    if (!isAutoSize) mLblDescStyledText->GetNode()->FillParent();
    mLblDescStyledText->SetText(info->GetDetailsStr());
    ShowBackground();
    ShowIcon();
    ShowValues();
    ShowAppended();
    const auto* gray = Row<IDetailsGrayValue>();
    ShowGray(gray && gray->GetGrayValue());
}

// ---- background ----

void InfoDetailCell::ShowBackground() {
    if (Row<IDetailsDefaultBG>())
        ShowBackground(DEFAULT_BGSTR, DEFAULT_BGAlpha, /*onlyOddRows=*/false);
    else if (Row<IDetailsDefaultTextureBG>())
        ShowBackground(DEFAULT_BGSTR, DEFAULT_BGAlpha, /*onlyOddRows=*/true);
    else if (const auto* own = Row<IDetailsCustomBG>())
        ShowBackground(own->GetBGSpriteStr(), own->GetBGAlpha(), own->GetBGType() == EnumDetailsBGType::Texture);
}

void InfoDetailCell::ShowBackground(const std::string& sprite, float alpha, bool onlyOddRows) {
    if (alpha < 0 || sprite.empty() || (onlyOddRows && mIndex % 2 == 0)) return;
    mBGSpr->SetSprite(SpriteCollectionManager::GetSprite(sprite));
    ImageExtension::SetAlpha(mBGSpr, alpha / 255);
    mBGSpr->SetEnabled(true);
}

// ---- icon ----

void InfoDetailCell::ShowIcon() {
    if (mExtentIconItem) DestoryItem(mExtentIconItem);
    mExtentIconItem = nullptr;
    mDefaultIconAction = nullptr;
    mSprInfoNode->SetActive(false);
    mSprInfoIconHotImage->GetNode()->SetSize(drawnIconSize);
    if (const auto* icon = Row<IDetailsIcon>()) {
        ShowIcon(icon->GetIconStr());
    } else if (const auto* sized = Row<IDetailsDyncIconSize>()) {
        ShowIcon(sized->GetIconStr());
        mSprInfoIconHotImage->GetNode()->SetSize(sized->GetIconSize());
    } else if (const auto* pressed = Row<IDetailsActionIcon>()) {
        ShowIcon(pressed->GetIconStr());
        mDefaultIconAction = pressed->GetIconAction();
    } else if (auto* own = dynamic_cast<IDetailsIconItem*>(this)) {
        mExtentIconItem = own->GetIconItem(mNodeInfo);
    }
}

void InfoDetailCell::ShowIcon(const std::string& icon) {
    mSprInfoNode->SetActive(!icon.empty());
    mSprInfoIconHotImage->SetHotImageId(icon);
}

// ---- values ----

void InfoDetailCell::ShowValues() {
    const auto* one = Row<IDetailsOneValue>();
    const auto* two = one ? nullptr : Row<IDetailsTwoValue>();
    const std::string value = one ? one->GetValueStr() : "";
    const std::string before = two ? two->GetFirValue() : "", after = two ? two->GetSecValue() : "";
    mLblOneValueStyledText->SetText(value);
    mNodeOneValue->SetActive(!value.empty());
    mLblValue1StyledText->SetText(before);
    SetText(mLblValue2StyledText, after);
    mSprArrowImage->SetActive(!after.empty());
    mNodeTwoValue->SetActive(!before.empty() || !after.empty());
}

void InfoDetailCell::ShowAppended() {
    for (const Ref<UIItem>& item : std::exchange(mAppendItemList, {})) DestoryItem(item);
    if (auto* own = dynamic_cast<IDetailsAppendItem*>(this)) mAppendItemList = own->GetAppendItemList(mNodeAppend);
    mNodeAppend->SetActive(!mAppendItemList.empty());

    const auto* star = Row<IDetailsStarValue>();
    const std::string stars = star ? star->GetStarValue() : "";
    mLblStarValueStyledText->SetText(stars);
    mNodeStar->SetActive(!stars.empty());

    const auto* mark = Row<IDetailsAppendSprType>();
    const std::string sprite = mark ? AppendSprite(mark->GetAppendSprType()) : "";
    mSprAppendNode->SetActive(!sprite.empty());
    if (!sprite.empty()) mSprYesNoImage->SetSprite(SpriteCollectionManager::GetSprite(sprite));
}

void InfoDetailCell::ShowGray(bool gray) {
    for (const Ref<Graphic>& part : std::initializer_list<Ref<Graphic>>{
             mLblDescStyledText, mSprInfoIconHotImage, mLblOneValueStyledText, mLblValue1StyledText, mSprArrowImage,
             mLblValue2StyledText, mLblStarValueStyledText, mSprYesNoImage})
        ImageExtension::SetGrayForUI(part, gray);
    if (mExtentIconItem) ImageExtension::SetGrayForChildren(mExtentIconItem->Root(), gray);
}

// ---- what lists put behind their rows ----

void InfoDetailsBtnItem::OnBind(Binder& node) { node("Button", mButtonStyledBtn, &InfoDetailsBtnItem::OnClick); }

void InfoDetailsBtnItem::SetData(ButtonStyleEnum type, EnumType sizeType, Callback<> action) {
    mButtonStyledBtn->SetStyle(type);
    mButtonStyledBtn->GetNode()->SetSize(GetSize(sizeType));
    mAction = std::move(action);
}

Vector2 InfoDetailsBtnItem::GetSize(EnumType sizeType) {
    switch (sizeType) {
        case EnumType::en40X40: return {40, 40};
        case EnumType::en50X50: return {50, 50};
        case EnumType::en90X50: return {90, 50};
    }
    throw std::out_of_range("sizeType");
}

void InfoDetailsStarItem::OnBind(Binder& node) {
    node("LblStarValue", mLblStarValueStyledText);
    node("SprStarNode", mSprStarNode);
    node("SprStarNode/SprStarIcon", mSprStarIconImage);
}

void InfoDetailsStarItem::SetData(const std::string& strStar, bool gray) {
    mLblStarValueStyledText->SetText(strStar);
    mLblStarValueStyledText->SetStyle(gray ? TextStyleEnum::KEL_White_W1_Normal_
                                           : TextStyleEnum::KEL_Yellow_W1_Normal_);
    ImageExtension::SetGrayForUI(mSprStarIconImage, gray);
    mSprStarNode->SetActive(!strStar.empty());
}

void InfoDetailsSprItem::OnBind(Binder& node) { node("SprIcon", mSprIconImage); }

void InfoDetailsSprItem::SetData(const std::string& iconStr) {
    mSprIconImage->SetSprite(SpriteCollectionManager::GetSprite(iconStr));
}
