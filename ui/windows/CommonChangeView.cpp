#include "ui/windows/CommonChangeView.h"

#include "config/types/GameEffect.h"
#include "config/types/GuideTarget.h"
#include "ui/ViewParts.h"

namespace {

class CommonChangeEffectCell : public UIItem {
public:
    void Binding(const CommonChangeEffectInfoModel& row) {
        using enum CommonChangeEffectInfoModel::EnumInfoType;
        using enum CommonChangeEffectInfoModel::EnumCompareResult;
        using Tint = EnumTextStyleColorOverride;
        const bool isSuit = row.InfoType == Suit, isCompared = row.InfoType == Compaire;
        const bool differs =
            row.CompareResult != Equal && (isSuit || (isCompared && !(row.Value1.empty() && row.Value2.empty())));
        const bool hasArrow = differs && (isSuit || row.Value2IconStr.empty()), rises = row.CompareResult == Greater;

        ShowIcon(mIcon, isCompared ? row.IconStr : "");
        mName->SetText(isSuit ? "" : row.NameStr);
        mOldValue->SetText(differs && row.Value1.empty() ? "--" : row.Value1);
        mNewValue->SetText(differs && row.Value2.empty() ? "--" : row.Value2);
        mOldValue->SetStyle(StyleOf(isSuit, row.SuitEffectEnable));
        mNewValue->SetStyle(StyleOf(isSuit, row.SuitEffectEnable2));
        const Tint direction = rises ? Tint::Green : Tint::Warning;
        mNewValue->SetColorOverride(hasArrow && !isSuit ? direction : Tint::None);
        ShowIcon(mOldIcon, isSuit ? "" : row.Value1IconStr);
        if (hasArrow)
            ShowIcon(mNewIcon, rises ? "increase_arrow" : "decrease_arrow");
        else
            ShowIcon(mNewIcon, differs || row.InfoType == UnitType ? row.Value2IconStr : "");
    }

private:
    static TextStyleEnum StyleOf(bool isSuit, bool isActive) {
        using enum TextStyleEnum;
        if (!isSuit) return KEL_White_Normal_;
        return isActive ? KEL_Blue_Normal_ : KEL_White_W2_Normal_;
    }
    static void ShowIcon(Ptr<UIHotImage> image, const std::string& id) {
        image->SetActive(!id.empty());
        if (!id.empty()) image->SetHotImageId(id);
    }
    void OnBind(Binder& node) override {
        node("mIcon", mIcon)("mLblName", mName);
        node("Old/mLblOld", mOldValue)("Old/mOldIcon", mOldIcon);
        node("New/mLblNew", mNewValue)("New/mNewIcon", mNewIcon);
    }

    Ref<UIHotImage> mIcon, mOldIcon, mNewIcon;
    Ref<StyledText> mName, mOldValue, mNewValue;
};

}  // namespace

std::string CommonChangeEffectInfoModel::GetEffectValueStr(int32_t effectId, float value) {
    using enum GameEffect;
    const GameEffect effect{effectId};
    if (!(value > 0)) return "";
    if (!IsGameEffectPercent(effect)) return Format("+{0:F1}", value);
    // This effect is random, between its value and 3%.
    return Format(effect == RANDOM_ATK_PER_ROUND ? "+{0:F2}%~3%" : "+{0:F2}%", value);
}

CommonChangeEffectInfoModel::EnumCompareResult CommonChangeEffectInfoModel::GetEffectValueCompareResult(float left,
                                                                                                        float right) {
    return right == -1 ? EnumCompareResult::Equal : ResultOf(left, right);
}

CommonChangeView::CommonChangeView() { SetAsset("airplanesystem/prefab/commonchangeview.assetbundle"); }

void CommonChangeView::OnBind(Binder& node) {
    node("TopNode/mNodeLeft", mLeftPlace);
    node("TopNode/mNodeRight", mRightPlace);
    node("Properties/PropertyScrollView", mProperties);
    node("Properties/mtxtPropertyTips", mPropertyTip, [this] { mOnJump(); });
    node("Candidates/EquipItemScrollView", mCandidatesPlace);
    node("Candidates/CandidatNoneLabel", mNoCandidates, &CommonChangeView::OnClickCandidateNoneLabel);
    node("Btns/m_btnCancel", [this] { CloseAlert(); });
    node("Btns/m_btnConfirm", mConfirmButton, [this] { mOnConfirm(); });
}

void CommonChangeView::OnInitGuideObjIdentify() {
    mGuide.AddIdentify(mConfirmButton->GetNode(), {Idientify_Index_Enum::Heroguard_Changecomfirm_6201400});
}

void CommonChangeView::UpdateBottomBtnConfirm(bool isChoiceNewSlot) {
    mConfirmButton->SetStyle(isChoiceNewSlot ? ButtonStyleEnum::LargeButtonNormalBlue
                                             : ButtonStyleEnum::LargeButtonNormalRed);
    mConfirmButton->SetButtonText(Lang::GetString(isChoiceNewSlot ? "105260" : "confirm_unselect"));  // "Confirm"
    mOnConfirm = {this, isChoiceNewSlot ? &CommonChangeView::OnConfirmClicked : &CommonChangeView::OnDemountClicked};
}

void CommonChangeView::EnableBottomBtn(bool isEnabled) { mConfirmButton->SetInteractable(isEnabled); }

void CommonChangeView::RebuildCompareResultTable(const std::vector<CommonChangeEffectInfoModel>& rows) {
    std::vector<CommonChangeEffectInfoModel> visibleRows = rows;
    std::erase_if(visibleRows,
                  [](auto& row) { return row.InfoType == CommonChangeEffectInfoModel::EnumInfoType::None; });
    ShowRows<CommonChangeEffectCell>(mProperties, visibleRows);
}

void CommonChangeView::ActiveCandidateNoneLabel(bool active, const std::string& text) {
    mNoCandidates->SetActive(active);
    mNoCandidates->SetText(text);
}

void CommonChangeView::ShowPropertyTips(const std::string& content, EnumTextStyleColorOverride colorOverride,
                                        Callback<> onTipsJump) {
    mOnJump = std::move(onTipsJump);
    mPropertyTip->SetText(content);
    mPropertyTip->SetColorOverride(colorOverride);
    mPropertyTip->SetActive(true);
}

void CommonChangeView::HidePropertyTips() { mPropertyTip->SetActive(false); }
