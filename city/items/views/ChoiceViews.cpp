/*
 * Fills three alerts that ask how an item is to be used, and reports the answer through
 * OnConfirmClicked. Each must get its callback and data from the opener before he can confirm. The
 * choice of a reward and the combining of pieces report once and close. The search checks what is
 * left for today, asks for confirmation and stays open, so its data can be set again.
 */
#include "city/items/views/ChoiceViews.h"

#include "app/specs/SmallSpecs.h"
#include "city/items/views/ItemViewParts.h"
#include "config/types/ItemIds.h"
#include "engine/text/Parse.h"
#include "ui/alerts/ToastOf.h"
#include "ui/cells/SlideBars.h"

// ---- a choice ----

namespace {

// The row keeps no index of its own: the view tells it whether it is selected and what to call
// when it is pressed.
class FreeToChooseCell : public UIItem {
public:
    void Binding(const ChooseItemInfo& choice, bool isSelected, Callback<> select) {
        const int32_t box = choice.UseItemInfo->Id;
        mPresenter->SetContext(choice.ItemInfo);
        // Pictures of decorations are larger.
        mPresenter->SetScale(box == ItemIds::GoldPalaceSkin || box == ItemIds::MarshalsImage ? 0.7f : 1);
        // A choice without an item clears the name, so that the text of an earlier choice doesn't
        // stay in the row.
        mName->SetText(choice.ItemInfo ? choice.ItemInfo->Name() : "");
        mCheckMark->SetActive(isSelected);
        mOnChosen = std::move(select);
    }

private:
    void OnBind(Binder& node) override {
        // Reads mOnChosen at the moment of the press, so Binding can replace the callback without
        // binding the button again.
        node("", [this] { mOnChosen(); });
        node("mNodeIcon/Card", mPresenter);
        node("mLblName", mName);
        node("Box/m_sprSelect", mCheckMark);
    }

    Ref<ItemCardWithNumber> mPresenter;
    Ref<StyledText> mName;
    Ref<Node> mCheckMark;
    Callback<> mOnChosen;
};

// Keeps the field between 1 and `max`. An empty field counts as 1: he loses no more than he has typed.
int32_t LimitField(InputField& field, const std::string& text, int32_t max) {
    // The number is read in 64 bits and capped before it is narrowed. With a `max` of 30, "45"
    // becomes "30" and returns 30; "007" becomes "7"; "0" empties the field and returns 1. A text
    // written here is already in its final form, so another pass leaves it alone.
    const int64_t value = std::min<int64_t>(NumberOrZero<int64_t>(text), max);
    if (const std::string limitedText = value > 0 ? std::to_string(value) : ""; limitedText != text)
        field.SetText(limitedText);
    return static_cast<int32_t>(std::max<int64_t>(value, 1));
}

}  // namespace

void FreeToChooseView::OnBind(Binder& node) {
    node("Content/m_tableNodew", mChoices);
    node("Content/m_nodeSlider", mSlider);
    node("Bottom/mBtnConfirm", mConfirmButton, &FreeToChooseView::OnConfirm);
}

void FreeToChooseView::SetData(const RefList<ChooseItemInfo>& listData, int32_t defaultCount, int32_t maxCount) {
    // The selection is compared when a row is bound, not when the list is set, so a refresh is
    // enough to move the check mark.
    const auto bind = [this](FreeToChooseCell& row, const Ref<ChooseItemInfo>& choice, int index) {
        row.Binding(*choice, index == mSelectedIndex, {this, [this, index] { Select(index); }});
    };
    ShowRows<FreeToChooseCell>(mChoices, listData, bind);
    mSlider->SetSliderRange(defaultCount, maxCount);
    mSlider->SetValue(defaultCount);
    // Without choices he can't confirm, so the initial index 0 isn't reported for an empty list.
    mConfirmButton->SetInteractable(!listData.empty());
}

// Both the old and the new row must change their marks, hence the refresh of the table.
void FreeToChooseView::Select(int index) {
    mSelectedIndex = index;
    mChoices->RefreshDisplay();
}

void FreeToChooseView::OnConfirm() {
    // The slider is read and the opener told before the alert closes.
    OnConfirmClicked(mSlider->Value(), mSelectedIndex);
    CloseAlert();
}

// ---- a search ----

void FindPlayerView::OnBind(Binder& node) {
    node("Content/Resources/Option{0}", mResourceOptions, 4, &FindPlayerView::OnResource);
    node("Content/Power/InputField1", mPowerField);
    node("Content/Level/InputField2", mLevelField);
    node("Content/Alliance/mSprSwitch", mAllianceSwitch);
    node("Content/mLabelDes2", mSearchesLeft);
    node("Content/mBtnSearch", &FindPlayerView::OnSearch);
}

void FindPlayerView::OnInitializeComponent() {
    // Marks the first resource, so that the picture agrees with mResourceIndex before he presses
    // an option.
    OnResource(0);
    // OnSearch uses the numbers kept here and not the texts. A field that he never edits leaves
    // its number at 1, the same as an empty one.
    mPowerField->onValueChanged.AddListener(
        {this, [this](const std::string& text) { mHighestPower = LimitField(*mPowerField, text, POWER_MAX_VALUE); }});
    mLevelField->onValueChanged.AddListener(
        {this, [this](const std::string& text) { mHighestLevel = LimitField(*mLevelField, text, MaxLevel); }});
}

void FindPlayerView::SetData(const Ref<ItemInfo>& item, int32_t canUseCount, int32_t allCount) {
    mItem = item;
    // Kept for the check in OnSearch; `allCount` is only shown.
    mCanUseCount = canUseCount;
    // "Searches left today: {0}/{1}"
    mSearchesLeft->SetText(Lang::GetString("new_goods_201830", canUseCount, allCount));
}

void FindPlayerView::OnResource(int index) {
    mResourceIndex = index;
    // Goes through all options, so that the mark of the previous one is removed too.
    for (int i = 0; i < std::ssize(mResourceOptions); ++i)
        mResourceOptions[i]->Find("SelectSpr")->SetActive(i == index);
}

void FindPlayerView::OnSearch() {
    // Refused before the question, so he isn't asked to confirm a search that he can't make.
    if (mCanUseCount < 1) {
        // "Nothing is left for today. Come back in {0}."
        return ToastOf(164029, TimeSpec::SecondsToTimeString(BagItemMgr::GetRefreshSaleConfigCD()));
    }
    // The resource, limits and switch are read when he confirms, not when the question opens.
    UIManager::CreateConfirmAlert(
        Lang::GetString("new_goods_confirm", mItem->Name()),
        {this, [this] { OnConfirmClicked(mResourceIndex, mHighestPower, mHighestLevel, mAllianceSwitch->isOn()); }});
}

// ---- pieces ----

void HeroMaterialInfoDlg::OnBind(Binder& node) {
    node("Title/m_Lbl_Title", mMaterialName);
    node("About/m_Spr_Node/Card", mCard);
    node("About/m_lbl_info1", mMaterialDescription);
    node("Compose/Recipe/Material/Icon/Card", mRecipeMaterial);
    node("Compose/Recipe/Material/Numbers/mLabelNum1", mMaterialHeld);
    node("Compose/Recipe/Material/Numbers/mLabelNum2", mMaterialSpent);
    node("Compose/Recipe/Product/Icon/Card", mRecipeProduct);
    node("Compose/Recipe/Product/Numbers/mLabelNum3", mProductHeld);
    node("Compose/Recipe/Product/Numbers/mLabelNum4", mProductMade);
    node("Compose/m_Lbl_Info", mRecipeText);
    node("Amount/m_nodeSlider", mSlider);
    node("Amount/m_lblNum1", mMaxText);
    node("m_btnCompose", mComposeButton, &HeroMaterialInfoDlg::OnClickConfirmBtn);
}

void HeroMaterialInfoDlg::SetData(const Ref<ItemInfo>& info) {
    const GoodsConfigLine& row = *info->Config;
    Ref<ItemInfo> product = Bag().EnsureGetItemById(row.Target_Id);
    // Without a product there is no recipe to show, so the alert closes before anything is filled.
    if (!product) return CloseAlert();
    ShowRecipe(info, row.Compose_Num, product, row.Target_Num);
}

void HeroMaterialInfoDlg::ShowRecipe(const Ref<ItemPresenterInfo>& material, int32_t composeNum,
                                     const Ref<ItemPresenterInfo>& product, int32_t targetNum) {
    // These must be set before OnSliderValueChanged runs below, as it multiplies by them. They are
    // 64-bit, so the products are too.
    mMaterialsPerStep = composeNum;
    mProductsPerStep = targetNum;
    mMaterialName->SetText(material->Name());
    mMaterialDescription->SetText(material->Desc());
    mCard->SetContext(material, EnumPresenterStyle::BorderIconOnlyStyle);
    mRecipeMaterial->SetContext(material, EnumPresenterStyle::BorderIconOnlyStyle);
    mRecipeProduct->SetContext(product, EnumPresenterStyle::BorderIconOnlyStyle);
    mRecipeText->SetText(
        Lang::GetString("bag_goods_compose_des", material->Name(), composeNum, product->Name(), targetNum));
    // The stocks are written once and don't follow later changes of the bag.
    mMaterialHeld->SetText(std::to_string(material->Count.Value()));
    mProductHeld->SetText(std::to_string(product->Count.Value()));

    // With 17 pieces, 5 per step and 2 products per step, 17 / 5 gives 3 steps: "/3", "-15" and
    // "+6". The leftover 2 pieces stay. A `composeNum` of 0 gives 0 steps instead of a division by
    // zero.
    const auto maxProducts = static_cast<int32_t>(composeNum > 0 ? material->Count.Value() / composeNum : 0);
    mMaxText->SetText(Format("/{0}", maxProducts));
    // The range starts at 0, so it also holds when he has too few pieces for one step.
    mSlider->SetSliderRange(0, maxProducts);
    mSlider->SetValue(maxProducts);
    mSlider->SetValueChangeListener({this, &HeroMaterialInfoDlg::OnSliderValueChanged});
    // The value was set before the listener, so the texts and the button are brought up to date by
    // hand.
    OnSliderValueChanged(maxProducts);
}

void HeroMaterialInfoDlg::OnSliderValueChanged(int32_t value) {
    mMaterialSpent->SetText(Format("-{0}", value * mMaterialsPerStep));
    mProductMade->SetText(Format("+{0}", value * mProductsPerStep));
    // At 0 steps there is nothing to combine, and the button is disabled.
    mComposeButton->SetInteractable(value != 0);
}

void HeroMaterialInfoDlg::OnClickConfirmBtn() {
    // Reports steps, not pieces: 3 in the example above, though 15 pieces are spent.
    OnConfirmClicked(mSlider->Value());
    CloseAlert();
}
