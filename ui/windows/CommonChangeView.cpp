/*
 * Draws the comparison of a swap alert and runs its tip, its label for missing candidates and its
 * bottom button. The wrapper in the header sets the order: SetRightContext hides the old tip, has
 * the rows filled, explains an empty table and then sets the button's role and state. Rows come as
 * models with finished texts, and the cell lays out the kinds through one shared ShowRow. The
 * clicks on tip and button run stored callbacks, so their effect depends on the last
 * ShowPropertyTips and UpdateBottomBtnConfirm.
 */
#include "ui/windows/CommonChangeView.h"

#include "config/types/GameEffect.h"
#include "config/types/GuideTarget.h"
#include "ui/ViewParts.h"

namespace {

class CommonChangeEffectCell : public UIItem {
public:
    void Binding(const CommonChangeEffectInfoModel& row) {
        using enum CommonChangeEffectInfoModel::EnumInfoType;
        switch (row.InfoType) {
            case Suit: return ShowSuit(row);
            case Compaire: return ShowCompared(row);
            case UnitType: return ShowUnitTypes(row);
            case None: return;  // such rows aren't listed
        }
    }

private:
    using Row = CommonChangeEffectInfoModel;
    using Tint = EnumTextStyleColorOverride;
    // What one side shows. An empty Icon hides its image, and a kind that gives no style gets
    // plain white.
    struct Side {
        std::string Text, Icon;
        TextStyleEnum Style = TextStyleEnum::KEL_White_Normal_;
    };

    void ShowSuit(const Row& row) {
        // The "--" and the arrow depend on CompareResult alone, while the style of a side follows
        // its own flag.
        const bool differs = row.CompareResult != Row::EnumCompareResult::Equal;
        ShowRow("", "", {TextOf(row.Value1, differs), "", SuitStyle(row.SuitEffectEnable)},
                {TextOf(row.Value2, differs), differs ? ArrowOf(row) : "", SuitStyle(row.SuitEffectEnable2)},
                Tint::None);
    }

    // The arrow and its colour say how the new value differs, unless that has an icon of its own.
    void ShowCompared(const Row& row) {
        // If both values are empty the row counts as equal whatever CompareResult says, so it
        // shows neither "--" nor an arrow.
        const bool hasValue = !row.Value1.empty() || !row.Value2.empty();
        const bool differs = hasValue && row.CompareResult != Row::EnumCompareResult::Equal;
        // An icon of the new value displaces the arrow and the tint with it. "+5" against "+8"
        // with Greater gives a green "+8" and increase_arrow; with Value2IconStr set, "+8" has
        // that icon and no tint.
        const bool hasArrow = differs && row.Value2IconStr.empty();
        // Only used if the row differs. In an equal row the right icon is hidden even if
        // Value2IconStr is set, while the left one is still shown.
        const std::string newIcon = hasArrow ? ArrowOf(row) : row.Value2IconStr;
        // Equal would give Warning here too, but the tint is only used with hasArrow, which rules
        // Equal out.
        const Tint direction = row.CompareResult == Row::EnumCompareResult::Greater ? Tint::Green : Tint::Warning;
        ShowRow(row.IconStr, row.NameStr, {TextOf(row.Value1, differs), row.Value1IconStr},
                {TextOf(row.Value2, differs), differs ? newIcon : ""}, hasArrow ? direction : Tint::None);
    }

    void ShowUnitTypes(const Row& row) {
        // CompareResult isn't read, so an empty value stays blank and both icons are shown as
        // given.
        ShowRow("", row.NameStr, {row.Value1, row.Value1IconStr}, {row.Value2, row.Value2IconStr}, Tint::None);
    }

    // Writes all the slots, also the empty ones, so a cell that showed another kind of row before
    // keeps none of its texts, icons, styles or tint.
    void ShowRow(const std::string& icon, const std::string& name, const Side& old, const Side& chosen, Tint tint) {
        ShowIcon(mIcon, icon);
        mName->SetText(name);
        mOldValue->SetText(old.Text);
        mOldValue->SetStyle(old.Style);
        ShowIcon(mOldIcon, old.Icon);
        mNewValue->SetText(chosen.Text);
        mNewValue->SetStyle(chosen.Style);
        mNewValue->SetColorOverride(tint);
        ShowIcon(mNewIcon, chosen.Icon);
    }

    static std::string TextOf(const std::string& value, bool differs) {
        return differs && value.empty() ? "--" : value;
    }
    // Only for rows that differ, which both callers check first: Equal would give decrease_arrow.
    static std::string ArrowOf(const Row& row) {
        return row.CompareResult == Row::EnumCompareResult::Greater ? "increase_arrow" : "decrease_arrow";
    }
    static TextStyleEnum SuitStyle(bool isActive) {
        return isActive ? TextStyleEnum::KEL_Blue_Normal_ : TextStyleEnum::KEL_White_W2_Normal_;
    }
    // An empty id hides the image and isn't passed on as the name of one.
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
    // Put this way round so that NaN gives an empty text too; value <= 0 would let it through.
    if (!(value > 0)) return "";
    // Values are already in percent, not fractions: 12.5 becomes "+12.50%" for a percentage effect
    // and "+12.5" for any other.
    if (!IsGameEffectPercent(effect)) return Format("+{0:F1}", value);
    // This effect is random, between its value and 3%.
    return Format(effect == RANDOM_ATK_PER_ROUND ? "+{0:F2}%~3%" : "+{0:F2}%", value);
}

CommonChangeEffectInfoModel::EnumCompareResult CommonChangeEffectInfoModel::GetEffectValueCompareResult(float left,
                                                                                                        float right) {
    // The marker is tested first, or 5 against -1 would come out as Less. It counts only on the
    // right; a left value of -1 is compared as a number.
    return right == -1 ? EnumCompareResult::Equal : ResultOf(left, right);
}

CommonChangeView::CommonChangeView() { SetAsset("airplanesystem/prefab/commonchangeview.assetbundle"); }

void CommonChangeView::OnBind(Binder& node) {
    node("TopNode/mNodeLeft", mLeftPlace);
    node("TopNode/mNodeRight", mRightPlace);
    node("Properties/PropertyScrollView", mProperties);
    // The lambda looks up mOnJump at the click, as no jump is stored yet at this point. The
    // confirm button below does the same with mOnConfirm, whose target changes with the picks.
    node("Properties/mtxtPropertyTips", mPropertyTip, [this] { mOnJump(); });
    node("Candidates/EquipItemScrollView", mCandidatesPlace);
    node("Candidates/CandidatNoneLabel", mNoCandidates, &CommonChangeView::OnClickCandidateNoneLabel);
    node("Btns/m_btnCancel", [this] { CloseAlert(); });
    node("Btns/m_btnConfirm", mConfirmButton, [this] { mOnConfirm(); });
}

void CommonChangeView::OnInitGuideObjIdentify() {
    // Needs the button, so OnBind has to come first.
    mGuide.AddIdentify(mConfirmButton->GetNode(), {Idientify_Index_Enum::Heroguard_Changecomfirm_6201400});
}

void CommonChangeView::UpdateBottomBtnConfirm(bool isChoiceNewSlot) {
    // Style, text and action change together, so the button can't offer one thing and do another.
    // If both sides are empty the wrapper passes true, but then disables the button.
    mConfirmButton->SetStyle(isChoiceNewSlot ? ButtonStyleEnum::LargeButtonNormalBlue
                                             : ButtonStyleEnum::LargeButtonNormalRed);
    mConfirmButton->SetButtonText(Lang::GetString(isChoiceNewSlot ? "105260" : "confirm_unselect"));  // "Confirm"
    // Both methods are virtual, so the click reaches the override of the feature.
    mOnConfirm = {this, isChoiceNewSlot ? &CommonChangeView::OnConfirmClicked : &CommonChangeView::OnDemountClicked};
}

void CommonChangeView::EnableBottomBtn(bool isEnabled) { mConfirmButton->SetInteractable(isEnabled); }

void CommonChangeView::RebuildCompareResultTable(const std::vector<CommonChangeEffectInfoModel>& rows) {
    std::vector<CommonChangeEffectInfoModel> visibleRows = rows;
    // Removed before the table is filled, so a list with nothing but separators counts as empty in
    // ExplainEmptyComparison.
    std::erase_if(visibleRows,
                  [](auto& row) { return row.InfoType == CommonChangeEffectInfoModel::EnumInfoType::None; });
    ShowRows<CommonChangeEffectCell>(mProperties, visibleRows);
}

void CommonChangeView::ActiveCandidateNoneLabel(bool active, const std::string& text) {
    mNoCandidates->SetActive(active);
    mNoCandidates->SetText(text);
    // Works one way only: hiding the label again doesn't bring the tip back.
    if (active) HidePropertyTips();  // which may ask him to choose one
}

void CommonChangeView::ShowPropertyTips(const std::string& content, EnumTextStyleColorOverride colorOverride,
                                        Callback<> onTipsJump) {
    // Replaced at each call, also by an empty one, so a new tip can't run the jump of the tip
    // before it.
    mOnJump = std::move(onTipsJump);
    mPropertyTip->SetText(content);
    mPropertyTip->SetColorOverride(colorOverride);
    mPropertyTip->SetActive(true);
}

void CommonChangeView::HidePropertyTips() { mPropertyTip->SetActive(false); }

void CommonChangeView::ExplainEmptyComparison(bool isChoiceNewSlot) {
    // A visible tip counts as the feature's own explanation. That holds because SetRightContext
    // hides the old tip before it fills the rows; otherwise the tip of the last pick would stay
    // and block this one.
    if (mProperties->Adapter()->GetCount() > 0 || mPropertyTip->GetNode()->IsActive() ||
        mNoCandidates->GetNode()->IsActive())
        return;
    ShowPropertyTips(Lang::GetString(isChoiceNewSlot ? "change_view_no_effects" : "change_view_choose"),
                     EnumTextStyleColorOverride::None, nullptr);
}
