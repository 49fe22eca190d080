#include "ui/items/ItemPresenter.h"

#include "assets/sprites/SpriteCollectionManager.h"
#include "city/items/ItemSpec.h"
#include "foundation/utils/extensions/ImageExtension.h"
#include "ui/controls/UIHotImage.h"
#include "ui/core/UIManager.h"
#include "ui/effects/AdvancedImage.h"

namespace {
constexpr float iconShare = 0.9f;
}

// ---- SimpleCard ----

SimpleCard::SimpleCard() {
    SetName("SimpleCard");
    SetAsset("itemview/prefab/simplecard.assetbundle");
}

void SimpleCard::OnBind(Binder& node) {
    node("CCNode/imgCardBg", imgCardBg);
    node("CCNode/mItemQualityBg", mItemQualityBg);
    node("CCNode/imgCardIcon", imgCardIcon);
}

void SimpleCard::SetContext(const ItemPresenterInfo& info) {
    SetCardIconByImageName(info.Icon());
    SetCardBGColorByColor(info.Color());
}

void SimpleCard::SetCardIconByImageName(const std::string& imageName) {
    imgCardIcon->SetHotImageId(imageName);
    imgCardIcon->SetAspectRatioAfterDownloading(mItemQualityBg->GetNode()->Size() * iconShare);
}

void SimpleCard::SetCardBGColorByColor(int32_t color) {
    mItemQualityBg->GetNode()->SetActive(color != 0);
    if (color != 0) mItemQualityBg->SetSprite(SpriteCollectionManager::GetSprite(ItemSpec::GetItemQualityBg(color)));
}

void SimpleCard::ShowBG(bool show) { imgCardBg->GetNode()->SetActive(show); }
void SimpleCard::SetGray(bool active) { ImageExtension::SetGrayForUI(imgCardIcon, active); }

// ---- ItemPresenter ----

ItemPresenter::ItemPresenter() {
    SetName("ItemPresenter");
    SetAsset("itemview/prefab/itempresenter.assetbundle");
}

void ItemPresenter::OnBind(Binder& node) {
    node("", &ItemPresenter::OnClick);
    node("mPresenterStyle", _mPresenterStyle);
    node("mPresenterStyle/m_sprLocked", _m_sprLocked);
    node("mPresenterStyle/m_sprAdd", _m_sprAdd);
    node("mPresenterCard", _mPresenterCard);
    node("mPresenterSelect", _mPresenterSelect);
    node("GotImage", _GotImage);
}

void ItemPresenter::OnInitializeComponent() {
    UIItem::OnInitializeComponent();
    card = AddSubitemToNode<SimpleCard>(_mPresenterCard);
    SetPresenterStyle(mPresenterStyle);
}

bool ItemPresenter::IsEmptyCardStyle(EnumPresenterStyle style) {
    return style == EnumPresenterStyle::EmptyStyle || style == EnumPresenterStyle::LockedStyle ||
           style == EnumPresenterStyle::AddStyle;
}

void ItemPresenter::SetContext(const Ref<ItemPresenterInfo>& value) {
    SetContext(value, value && IsEmptyCardStyle(mPresenterStyle) ? EnumPresenterStyle::NormalStyle : mPresenterStyle);
}

void ItemPresenter::SetContext(const Ref<ItemPresenterInfo>& value, EnumPresenterStyle style) {
    mContext = value;
    if (value) card->SetContext(*value);
    SetPresenterStyle(value || IsEmptyCardStyle(style) ? style : EnumPresenterStyle::EmptyStyle);
    SetSelectAble(false);
    SetGot(false);
}

void ItemPresenter::SetPresenterStyle(EnumPresenterStyle style) {
    mPresenterStyle = style;
    const bool isPlace = IsEmptyCardStyle(style);
    if (isPlace) mContext = nullptr;
    _mPresenterStyle->SetActive(isPlace);
    _m_sprLocked->SetActive(style == EnumPresenterStyle::LockedStyle);
    _m_sprAdd->SetActive(style == EnumPresenterStyle::AddStyle);
    _mPresenterCard->SetActive(!isPlace);
    if (style != EnumPresenterStyle::BorderIconWithBgStyle)
        card->ShowBG(style != EnumPresenterStyle::NoBorderIconOnlyStyle);
}

void ItemPresenter::SetSize(Vector2 size) {
    UIItem::SetSize(size);
    const Vector2 drawn = card->GetSize();
    _mPresenterCard->SetLocalScale({size.x / drawn.x, size.y / drawn.y, 1});
}

void ItemPresenter::SetGray(bool isGray) { card->SetGray(isGray); }
void ItemPresenter::SetSelectAble(bool isSelected) { _mPresenterSelect->SetActive(isSelected); }

void ItemPresenter::SetGot(bool isGot) {
    SetGray(isGot);
    _GotImage->SetActive(isGot);
}

void ItemPresenter::OnClick() {
    if (mPresenterStyle == EnumPresenterStyle::EmptyStyle) return;
    if (mOnItemClick) return mOnItemClick(this);
    if (mContext) UIManager::CreateSimpleCardAlert(mContext->Name(), mContext->Desc());
}
