#include "ui/cells/CommonUpgradeCellItem.h"

#include "ui/cells/EffectItems.h"
#include "ui/controls/UIHotImage.h"
#include "ui/items/ItemPresenter.h"
#include "ui/style/StyledButton.h"

namespace {
constexpr Vector2 itemSize{40, 40}, crossBeforeButton{-100, 0};
constexpr float buttonWidth = 170, buttonAndCrossWidth = 210;
}  // namespace

void CommonUpgradeCellItem::OnBind(Binder& node) {
    node("mBgStyle0", mBgStyle0);
    node("mBgStyle1", mBgStyle1);
    node("m_picNode", mPicNodeHotImage);
    node("Widget", mTexts);
    node("Widget/m_nameLabel", mNameLabelStyledText);
    node("Widget/m_valueLabel", mValueLabelStyledText);
    node("Widget/m_value2Label", mValue2LabelStyledText);
    node("rightNodes/m_yesSprite", mYesSprite);
    node("rightNodes/m_noSprite", mNoSprite);
    node("rightNodes/btnHolder", mBtnHolder);
    node("rightNodes/btnHolder/guideHandHolder", mGuideHandHolder);
    node("rightNodes/btnHolder/m_btn", mBtnStyledBtn, &CommonUpgradeCellItem::OnClickJumpBtn);
}

// ---- by an adapter ----

void CommonUpgradeCellItem::SetAdapter(const Ref<IUpgradeConditionItemAdapter>& adapter, int index) {
    mUpgradeConditionItemAdapter = adapter;
    mBgStyle0->SetActive(index % 2 == 0);
    mBgStyle1->SetActive(index % 2 != 0);
    RefreshUI();
}

void CommonUpgradeCellItem::RefreshUI() {
    IUpgradeConditionItemAdapter& row = *mUpgradeConditionItemAdapter;
    const std::string icon = row.GetIcon();
    SetIcon(icon);  // also without one, to remove the last row's
    if (Ref<ItemPresenterInfo> item = icon.empty() ? row.GetItemPresenter() : nullptr) {
        Ref<ItemPresenter> presenter = AddSubitemToNode<ItemPresenter>(mPicNodeHotImage->GetNode());
        presenter->SetContext(item);
        presenter->SetSize(itemSize);
    } else if (icon.empty()) {
        row.AddIconItem(*this, mPicNodeHotImage->GetNode());
    }
    ShowState();
    Disposables().Clear();
    row.GetDirtyFlag().ObserveChange().Subscribe({this, &CommonUpgradeCellItem::ShowState}).AddTo(Disposables());
}

// All but the icon, which stays: he may get what is missing while the list is open.
void CommonUpgradeCellItem::ShowState() {
    IUpgradeConditionItemAdapter& row = *mUpgradeConditionItemAdapter;
    SetNameLabelVisible(row.GetNameLabelVisible());
    SetNameLabelText(row.GetNameLabelText());
    SetNameLabelColor(row.GetNameLabelColor());
    SetNumValueLabelVisible(row.GetNumValueLabelVisible());
    SetNumValueLabelText(row.GetNumValueLabelText());
    SetNumValueLabel2Visible(row.GetNumValueLabel2Visible());
    SetNumValueLabel2Text(row.GetNumValueLabel2Text());
    SetYesSpriteVisible(row.GetYesSpriteVisible());
    SetNoSpriteVisible(row.GetNoSpriteVisible());
    SetOperationVisible(row.GetOperationVisible());
    if (row.GetOperationVisible()) {
        mBtnStyledBtn->SetStyle(row.GetButtonStyle());
        SetOperationText(row.GetOperationText());
        SetOperationCallback(row.GetOperationCallback());
    }
    ShowBtnGuideEffect(row.ShowBtnGuide());
}

// ---- piece by piece ----

void CommonUpgradeCellItem::SetIcon(const std::string& iconName) {
    RemoveSubitemsFromNode(mPicNodeHotImage->GetNode());
    mPicNodeHotImage->SetEnabled(!iconName.empty());
    mPicNodeHotImage->SetHotImageId(iconName);
}

void CommonUpgradeCellItem::SetNameLabelText(const std::string& description) {
    mNameLabelStyledText->SetText(description);
}
void CommonUpgradeCellItem::SetNameLabelVisible(bool visible) { mNameLabelStyledText->SetActive(visible); }
void CommonUpgradeCellItem::SetNameLabelColor(EnumTextStyleColorOverride color) {
    mNameLabelStyledText->SetColorOverride(color);
    mValueLabelStyledText->SetColorOverride(color);
}
void CommonUpgradeCellItem::SetNumValueLabelText(const std::string& information) {
    mValueLabelStyledText->SetText(information);
}
void CommonUpgradeCellItem::SetNumValueLabelVisible(bool visible) { mValueLabelStyledText->SetActive(visible); }
void CommonUpgradeCellItem::SetNumValueLabel2Text(const std::string& information) {
    mValue2LabelStyledText->SetText(information);
}
void CommonUpgradeCellItem::SetNumValueLabel2Visible(bool visible) { mValue2LabelStyledText->SetActive(visible); }

void CommonUpgradeCellItem::SetYesSpriteVisible(bool visible) {
    mYesSprite->SetActive(visible);
    if (visible) SetOperationVisible(false);
}
void CommonUpgradeCellItem::SetNoSpriteVisible(bool visible) {
    mNoSprite->SetActive(visible);
    if (visible) SetOperationVisible(true);
}

// The cross replaces the tick, or is shown before the button, where the texts leave room for it.
void CommonUpgradeCellItem::SetOperationVisible(bool visible) {
    mBtnHolder->SetActive(visible);
    mNoSprite->SetAnchoredPosition(visible ? crossBeforeButton : mYesSprite->AnchoredPosition());
    const float kept = visible && mNoSprite->IsActive() ? buttonAndCrossWidth : buttonWidth;
    mTexts->SetOffsets(mTexts->OffsetMin(), {-kept, mTexts->OffsetMax().y});
}

void CommonUpgradeCellItem::SetOperationText(const std::string& operationText) {
    mBtnStyledBtn->SetButtonText(operationText);
}

void CommonUpgradeCellItem::ShowBtnGuideEffect(bool show) {
    if (show && !mEffect) {
        mEffect = AddSubitemToNode<btn_effects>(mBtnStyledBtn->GetNode());
        mHandEffect = AddSubitemToNode<button_hand>(mGuideHandHolder);
    }
    if (!mEffect) return;
    mEffect->SetActive(show);
    mHandEffect->SetActive(show);
}
