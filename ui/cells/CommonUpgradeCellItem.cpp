/*
 * Fills one row of an upgrade's conditions, from an adapter or through the setters one by one.
 * SetAdapter keeps the adapter, paints the stripe, sets the picture and lets ShowState read the
 * rest; a subscription then runs ShowState again at each change. The setters depend on each other:
 * the marks switch the button, and the button's state places the cross and narrows the texts, so
 * their order decides what is seen.
 */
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
    node("mBgStyle0", mEvenBackground);
    node("mBgStyle1", mOddBackground);
    node("m_picNode", mPicture);
    node("Widget", mTexts);
    node("Widget/m_nameLabel", mName);
    node("Widget/m_valueLabel", mValue);
    node("Widget/m_value2Label", mSecondValue);
    node("rightNodes/m_yesSprite", mYesMark);
    node("rightNodes/m_noSprite", mNoMark);
    node("rightNodes/btnHolder", mButtonPlace);
    node("rightNodes/btnHolder/guideHandHolder", mHandPlace);
    // A click goes through OnJump, which runs whatever mOnJump holds at that moment, so
    // SetOperationCallback can replace it without binding again.
    node("rightNodes/btnHolder/m_btn", mButton, &CommonUpgradeCellItem::OnJump);
}

// ---- by an adapter ----

void CommonUpgradeCellItem::SetAdapter(const Ref<IUpgradeConditionItemAdapter>& adapter, int index) {
    mCondition = adapter;
    mEvenBackground->SetActive(index % 2 == 0);
    mOddBackground->SetActive(index % 2 != 0);
    const std::string icon = mCondition->GetIcon();
    SetIcon(icon);  // also without one, to remove the last row's
    // Must follow SetIcon, which empties the picture's node and would take away the item just
    // added.
    if (icon.empty()) ShowItemAsIcon();
    ShowState();
    // A row given another adapter must stop listening to the last one, or that one's changes would
    // redraw it too.
    Disposables().Clear();
    mCondition->GetDirtyFlag()
        .ObserveChange()
        .Subscribe({this, &CommonUpgradeCellItem::ShowState})
        .AddTo(Disposables());
}

void CommonUpgradeCellItem::ShowItemAsIcon() {
    const Ptr<Node> place = mPicture->GetNode();
    const Ref<ItemPresenterInfo> item = mCondition->GetItemPresenter();
    if (!item) return mCondition->AddIconItem(*this, place);
    Ref<ItemPresenter> presenter = AddSubitemToNode<ItemPresenter>(place);
    presenter->SetContext(item);
    presenter->SetSize(itemSize);
}

// All but the icon, which stays: he may get what is missing while the list is open.
void CommonUpgradeCellItem::ShowState() {
    IUpgradeConditionItemAdapter& row = *mCondition;
    SetNameLabelVisible(row.GetNameLabelVisible());
    SetNameLabelText(row.GetNameLabelText());
    SetNameLabelColor(row.GetNameLabelColor());
    SetNumValueLabelVisible(row.GetNumValueLabelVisible());
    SetNumValueLabelText(row.GetNumValueLabelText());
    SetNumValueLabel2Visible(row.GetNumValueLabel2Visible());
    SetNumValueLabel2Text(row.GetNumValueLabel2Text());
    SetYesSpriteVisible(row.GetYesSpriteVisible());
    SetNoSpriteVisible(row.GetNoSpriteVisible());
    // Comes after both marks, since each of them may switch the button: the adapter's own answer
    // wins. With the cross on and the operation off, SetNoSpriteVisible shows the button, then
    // this call hides it and puts the cross in the tick's place.
    SetOperationVisible(row.GetOperationVisible());
    if (row.GetOperationVisible()) {
        mButton->SetStyle(row.GetButtonStyle());
        SetOperationText(row.GetOperationText());
        SetOperationCallback(row.GetOperationCallback());
    }
    ShowBtnGuideEffect(row.ShowBtnGuide());
}

// ---- piece by piece ----

void CommonUpgradeCellItem::SetIcon(const std::string& iconName) {
    RemoveSubitemsFromNode(mPicture->GetNode());
    // Only the picture is switched off, not its node, because an item shown in its stead hangs on
    // that node.
    mPicture->SetEnabled(!iconName.empty());
    mPicture->SetHotImageId(iconName);
}

void CommonUpgradeCellItem::SetNameLabelText(const std::string& description) { mName->SetText(description); }
void CommonUpgradeCellItem::SetNameLabelVisible(bool visible) { mName->SetActive(visible); }
void CommonUpgradeCellItem::SetNameLabelColor(EnumTextStyleColorOverride color) {
    mName->SetColorOverride(color);
    mValue->SetColorOverride(color);
}
void CommonUpgradeCellItem::SetNumValueLabelText(const std::string& information) { mValue->SetText(information); }
void CommonUpgradeCellItem::SetNumValueLabelVisible(bool visible) { mValue->SetActive(visible); }
void CommonUpgradeCellItem::SetNumValueLabel2Text(const std::string& information) {
    mSecondValue->SetText(information);
}
void CommonUpgradeCellItem::SetNumValueLabel2Visible(bool visible) { mSecondValue->SetActive(visible); }

void CommonUpgradeCellItem::SetYesSpriteVisible(bool visible) {
    mYesMark->SetActive(visible);
    if (visible) SetOperationVisible(false);
}
void CommonUpgradeCellItem::SetNoSpriteVisible(bool visible) {
    // Goes first, because SetOperationVisible reads whether the cross is active to choose the
    // width.
    mNoMark->SetActive(visible);
    if (visible) SetOperationVisible(true);
}

// The cross replaces the tick, or is shown before the button, where the texts leave room for it.
void CommonUpgradeCellItem::SetOperationVisible(bool visible) {
    mButtonPlace->SetActive(visible);
    mNoMark->SetAnchoredPosition(visible ? crossBeforeButton : mYesMark->AnchoredPosition());
    // A button with the cross reserves 210, a button alone 170. A hidden button still leaves 170,
    // whether a mark shows or not.
    const float reservedWidth = visible && mNoMark->IsActive() ? buttonAndCrossWidth : buttonWidth;
    mTexts->SetOffsets(mTexts->OffsetMin(), {-reservedWidth, mTexts->OffsetMax().y});
}

void CommonUpgradeCellItem::SetOperationText(const std::string& operationText) {
    mButton->SetButtonText(operationText);
}

void CommonUpgradeCellItem::ShowBtnGuideEffect(bool show) {
    // Both effects are made together at the first showing and later only switched, so
    // mButtonEffect stands for the pair; a row that never needs them creates none.
    if (show && !mButtonEffect) {
        mButtonEffect = AddSubitemToNode<btn_effects>(mButton->GetNode());
        mHandEffect = AddSubitemToNode<button_hand>(mHandPlace);
    }
    if (!mButtonEffect) return;
    mButtonEffect->SetActive(show);
    mHandEffect->SetActive(show);
}
