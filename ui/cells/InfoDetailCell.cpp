/*
 * Fills one row of a list from the interfaces that its data implements, and defines three small
 * items that lists can append to it. ResetCell is the entry: it stores the row, asks a derived
 * cell for a custom item, and if there is none goes through background, icon, values, appended
 * parts and gray. Row looks for an interface in the data, while the casts of this look for one in
 * the derived cell. Since a cell serves many rows in turn, each step also has to undo what an
 * earlier row set.
 */
#include "ui/cells/InfoDetailCell.h"

#include <stdexcept>

#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/ui/layout/Layout.h"
#include "ui/controls/UIHotImage.h"
#include "ui/effects/AdvancedImage.h"
#include "ui/effects/ImageExtension.h"
#include "ui/style/StyledButton.h"

namespace {

constexpr const char* usualBackground = "S_list_common_bg3";
// Divided by 255 when it is applied, so about a tenth of full opacity.
constexpr float usualBackgroundAlpha = 25;  // to 255
constexpr Vector2 usualIconSize{40, 40};

const char* YesNoSprite(EnumDetailsAppendSprType type) {
    switch (type) {
        case EnumDetailsAppendSprType::Yes: return "S_lvduigou";
        case EnumDetailsAppendSprType::No: return "S_hongcha";
        default: return "";
    }
}

}  // namespace

InfoDetailCell::InfoDetailCell() { SetAsset("uicommon/prefab/infodetailcell.assetbundle"); }

void InfoDetailCell::OnBind(Binder& node) {
    node("", mBackground);
    node("NodeInfo", mInfoPart);
    node("NodeInfo/SprInfoNode", mIconPart);
    // Bound once for the life of the cell; what a click runs changes with the row through
    // mOnIconClicked.
    node("NodeInfo/SprInfoNode/SprInfoIcon", mIcon, &InfoDetailCell::OnClickDefaultIcon);
    node("NodeInfo/NodeDesc", mDescriptionLayout);
    node("NodeInfo/NodeDesc/LblDesc", mDescription);
    node("NodeSubject", mValuesPart);
    node("NodeSubject/NodeOneValue", mValuePart);
    node("NodeSubject/NodeOneValue/LblOneValue", mValue);
    node("NodeSubject/NodeTwoValue", mChangePart);
    node("NodeSubject/NodeTwoValue/LblValue1", mOldValue);
    node("NodeSubject/NodeTwoValue/SprArrow", mArrow);
    node("NodeSubject/NodeTwoValue/LblValue2", mNewValue);
    node("NodeSubject/NodeAppend", mAppendedPart);
    node("NodeSubject/NodeAppend/NodeStar", mStarsPart);
    node("NodeSubject/NodeAppend/NodeStar/LblStarValue", mStars);
    node("NodeSubject/NodeAppend/SprAppendNode", mYesNoPart);
    node("NodeSubject/NodeAppend/SprAppendNode/SprYesNo", mYesNoMark);
    node("NodeCustom", mCustomPart);
}

// Takes over the item and destroys the one before it, so the caller must pass a new item and not
// the one already held. Null only removes the old one.
void InfoDetailCell::SetCustomCell(Ref<UIItem> item) {
    if (mCustomItem) DestoryItem(mCustomItem);
    mCustomItem = std::move(item);
}

// Cells are reused, so this removes everything of the last row.
void InfoDetailCell::ResetCell(const Ref<InfoDetailsInfo>& info, int index) {
    // Both are set before the derived cell is asked for anything: its methods get just a parent
    // node, and have to read the row from these members.
    mRow = info;
    mIndex = index;
    // A cell with this interface decides anew for each row, and null brings back the usual one. A
    // cell without it keeps whatever SetCustomCell was last given.
    if (auto* custom = dynamic_cast<IDetailsCustomCell*>(this)) SetCustomCell(custom->GetCustomCell(mCustomPart));
    const bool isCustom = static_cast<bool>(mCustomItem);
    mCustomPart->SetActive(isCustom);
    mInfoPart->SetActive(!isCustom);
    mValuesPart->SetActive(!isCustom);
    // Off first, because ShowBackground turns it on only for rows that have one.
    mBackground->SetEnabled(false);
    // The usual parts keep the content of an earlier row here, unseen under their inactive
    // parents, until the next usual row overwrites it.
    if (isCustom) return;

    const bool isAutoSize = Row<IDetailsAutoSize>();
    mDescriptionLayout->SetEnabled(isAutoSize);
    // Without the layout nothing sizes the text, so it has to fill its parent again after a row
    // whose height followed its text.
    if (!isAutoSize) mDescription->GetNode()->FillParent();
    mDescription->SetText(info->GetDetailsStr());
    ShowBackground();
    ShowIcon();
    ShowValues();
    ShowAppended();
    const auto* gray = Row<IDetailsGrayValue>();
    // Comes last, as it must also reach an extra icon that ShowIcon has just made. It is called
    // with false as well, to take the gray off a reused cell.
    ShowGray(gray && gray->GetGrayValue());
}

// ---- background ----

void InfoDetailCell::ShowBackground() {
    // The first match wins: a row that has IDetailsDefaultBG as well as a custom background gets
    // the default.
    if (Row<IDetailsDefaultBG>())
        ShowBackground(usualBackground, usualBackgroundAlpha, /*onlyOddRows=*/false);
    else if (Row<IDetailsDefaultTextureBG>())
        ShowBackground(usualBackground, usualBackgroundAlpha, /*onlyOddRows=*/true);
    else if (const auto* custom = Row<IDetailsCustomBG>())
        ShowBackground(custom->GetBGSpriteStr(), custom->GetBGAlpha(),
                       custom->GetBGType() == EnumDetailsBGType::Texture);
}

// Rows count from 0, so with onlyOddRows the rows 1, 3 and 5 get the sprite while 0, 2 and 4 stay
// bare. A negative alpha means no background at all.
void InfoDetailCell::ShowBackground(const std::string& sprite, float alpha, bool onlyOddRows) {
    if (alpha < 0 || sprite.empty() || (onlyOddRows && mIndex % 2 == 0)) return;
    mBackground->SetSprite(SpriteCollectionManager::GetSprite(sprite));
    ImageExtension::SetAlpha(mBackground, alpha / 255);
    mBackground->SetEnabled(true);
}

// ---- icon ----

void InfoDetailCell::ShowIcon() {
    // Puts back everything that an earlier row may have changed: its own icon item, its click
    // action, which would otherwise run for this row, and its icon size.
    if (mExtraIcon) DestoryItem(mExtraIcon);
    mExtraIcon = nullptr;
    mOnIconClicked = nullptr;
    mIconPart->SetActive(false);
    mIcon->GetNode()->SetSize(usualIconSize);
    // The order is a priority: a row with a plain icon ignores the size or action of the other
    // interfaces, and the cell's own icon item is asked for only if the data have none.
    if (const auto* icon = Row<IDetailsIcon>()) {
        ShowIcon(icon->GetIconStr());
    } else if (const auto* sized = Row<IDetailsDyncIconSize>()) {
        ShowIcon(sized->GetIconStr());
        mIcon->GetNode()->SetSize(sized->GetIconSize());
    } else if (const auto* pressed = Row<IDetailsActionIcon>()) {
        ShowIcon(pressed->GetIconStr());
        mOnIconClicked = pressed->GetIconAction();
    } else if (auto* iconItem = dynamic_cast<IDetailsIconItem*>(this)) {
        // Goes under the info part, since the icon part was switched off above and stays so.
        mExtraIcon = iconItem->GetIconItem(mInfoPart);
    }
}

void InfoDetailCell::ShowIcon(const std::string& icon) {
    mIconPart->SetActive(!icon.empty());
    mIcon->SetHotImageId(icon);
}

// ---- values ----

void InfoDetailCell::ShowValues() {
    const auto* one = Row<IDetailsOneValue>();
    // One value excludes a pair, so a row that implements both shows only the single one.
    const auto* two = one ? nullptr : Row<IDetailsTwoValue>();
    const std::string value = one ? one->GetValueStr() : "";
    const std::string before = two ? two->GetFirValue() : "", after = two ? two->GetSecValue() : "";
    mValue->SetText(value);
    mValuePart->SetActive(!value.empty());
    mOldValue->SetText(before);
    mNewValue->SetText(after);
    mNewValue->SetActive(!after.empty());
    mArrow->SetActive(!after.empty());
    // With "10" and "15" both numbers and the arrow show; with "10" alone there is no arrow; with
    // "15" alone the arrow leads to it.
    mChangePart->SetActive(!before.empty() || !after.empty());
}

void InfoDetailCell::ShowAppended() {
    // The list is emptied as its items are destroyed, so a cell that appends nothing doesn't keep
    // references to them.
    for (const Ref<UIItem>& item : std::exchange(mAppendedItems, {})) DestoryItem(item);
    if (auto* appendItem = dynamic_cast<IDetailsAppendItem*>(this))
        mAppendedItems = appendItem->GetAppendItemList(mAppendedPart);
    mAppendedPart->SetActive(!mAppendedItems.empty());

    const auto* star = Row<IDetailsStarValue>();
    const std::string stars = star ? star->GetStarValue() : "";
    mStars->SetText(stars);
    mStarsPart->SetActive(!stars.empty());

    const auto* mark = Row<IDetailsAppendSprType>();
    const std::string sprite = mark ? YesNoSprite(mark->GetAppendSprType()) : "";
    mYesNoPart->SetActive(!sprite.empty());
    if (sprite.empty()) return;
    mYesNoMark->SetSprite(SpriteCollectionManager::GetSprite(sprite));
    // After SetSprite, because the size is taken from the sprite.
    mYesNoMark->SetNativeSize();
}

// Covers the cell's own parts and its extra icon. The background, appended items and a custom item
// aren't touched; whoever makes those has to gray them.
void InfoDetailCell::ShowGray(bool gray) {
    for (const Ref<Graphic>& part : std::initializer_list<Ref<Graphic>>{mDescription, mIcon, mValue, mOldValue, mArrow,
                                                                        mNewValue, mStars, mYesNoMark})
        ImageExtension::SetGrayForUI(part, gray);
    if (mExtraIcon) ImageExtension::SetGrayForChildren(mExtraIcon->Root(), gray);
}

// ---- what lists put behind their rows ----

void InfoDetailsBtnItem::OnBind(Binder& node) { node("Button", mButton, &InfoDetailsBtnItem::OnClick); }

// Can be called again for another row: style, size and action are all replaced.
void InfoDetailsBtnItem::SetData(ButtonStyleEnum type, EnumType sizeType, Callback<> action) {
    mButton->SetStyle(type);
    mButton->GetNode()->SetSize(GetSize(sizeType));
    mOnClicked = std::move(action);
}

// Static, so a list can ask how much room a button takes before there is one.
Vector2 InfoDetailsBtnItem::GetSize(EnumType sizeType) {
    switch (sizeType) {
        case EnumType::en40X40: return {40, 40};
        case EnumType::en50X50: return {50, 50};
        case EnumType::en90X50: return {90, 50};
    }
    // Reached only by a number cast to the type. Without a default case, compilers can warn when a
    // new size is missing above.
    throw std::out_of_range("sizeType");
}

void InfoDetailsStarItem::OnBind(Binder& node) {
    node("LblStarValue", mStars);
    node("SprStarNode", mStarIconPart);
    node("SprStarNode/SprStarIcon", mStarIcon);
}

void InfoDetailsStarItem::SetData(const std::string& strStar, bool gray) {
    mStars->SetText(strStar);
    // The text changes its style, while the icon beside it is grayed by the effect, so both have
    // to follow the same flag.
    mStars->SetStyle(gray ? TextStyleEnum::KEL_White_W1_Normal_ : TextStyleEnum::KEL_Yellow_W1_Normal_);
    ImageExtension::SetGrayForUI(mStarIcon, gray);
    mStarIconPart->SetActive(!strStar.empty());
}

void InfoDetailsSprItem::OnBind(Binder& node) { node("SprIcon", mPicture); }

void InfoDetailsSprItem::SetData(const std::string& iconStr) {
    mPicture->SetSprite(SpriteCollectionManager::GetSprite(iconStr));
}
