#pragma once
// The body of every alert that swaps one thing for another: the current one on the left, the candidate on the right,
// the differences, and the list of candidates. A feature derives from the wrapper, and lists its candidates itself:
//
//   SetLeftContext(current); SetRightContext(nullptr);    at first
//   SetRightContext(candidate);                           at each pick

#include "ui/alerts/UIAlertBody.h"
#include "ui/style/StyleIds.h"

// A row of the comparison. 1 is the left side, 2 the right one; texts are shown as they stand.
struct CommonChangeEffectInfoModel {
    // Suit: the bonus of a whole set, which each side has or lacks. UnitType: each side has an icon of its own.
    // None: a separator, which isn't shown at present.
    enum class EnumInfoType { None = 0, Suit = 1, Compaire = 2, UnitType = 3 };
    enum class EnumCompareResult { Equal = 0, Greater = 1, Less = 2 };  // the candidate's value is

    EnumInfoType InfoType = EnumInfoType::Compaire;
    int32_t EffectId = 0;  // GameEffect; no view reads it yet
    std::string IconStr, NameStr, Value1, Value1IconStr, Value2, Value2IconStr;
    EnumCompareResult CompareResult = EnumCompareResult::Equal;
    bool SuitEffectEnable = false, SuitEffectEnable2 = false;

    // "+12.50%"; empty for a value of 0 or less.
    static std::string GetEffectValueStr(int32_t effectId, float value);
    // A right value of -1 means that there is none, and counts as equal.
    static EnumCompareResult GetEffectValueCompareResult(float left, float right);

    void Compare(double left, double right) { CompareResult = ResultOf(left, right); }

private:
    static EnumCompareResult ResultOf(double left, double right) {
        if (right > left) return EnumCompareResult::Greater;
        return right < left ? EnumCompareResult::Less : EnumCompareResult::Equal;
    }
};

class CommonChangeView : public UIAlertBody {
public:
    CommonChangeView();

protected:
    virtual void OnConfirmClicked() = 0;
    virtual void OnDemountClicked() = 0;
    virtual void OnClickCandidateNoneLabel() {}

    void UpdateBottomBtnConfirm(bool isChoiceNewSlot);  // true: it confirms; false: it takes off the current one
    void EnableBottomBtn(bool isEnabled);
    void RebuildCompareResultTable(const std::vector<CommonChangeEffectInfoModel>& rows);
    void ActiveCandidateNoneLabel(bool active, const std::string& text);
    void ShowPropertyTips(const std::string& content, EnumTextStyleColorOverride colorOverride, Callback<> onTipsJump);
    void HidePropertyTips();
    void ExplainEmptyComparison(bool isChoiceNewSlot);  // unless the feature has told something itself

    void OnBind(Binder& node) override;
    void OnInitGuideObjIdentify() override;

    Ref<Node> mLeftPlace, mRightPlace, mCandidatesPlace;
    Ref<TableView> mProperties;

private:
    Ref<StyledText> mPropertyTip, mNoCandidates;
    Ref<StyledButton> mConfirmButton;
    Callback<> mOnConfirm, mOnJump;
};

// VIEW is the item that shows a side's CONTEXT, which may be none. This form fills the comparison itself, with rows
// of any kind: ShowRows(mProperties, ...).
template <class VIEW, class CONTEXT>
class CommonChangeViewWrapper2 : public CommonChangeView {
public:
    void SetLeftContext(const Ref<CONTEXT>& context) {
        if (!mLeftSlotItem) mLeftSlotItem = CreateTargetView(mLeftPlace);
        UpdateTargetViewByContext(*mLeftSlotItem, mLeftSlotContext = context);
    }
    void SetRightContext(const Ref<CONTEXT>& context) {
        if (!mRightSlotItem) mRightSlotItem = CreateTargetView(mRightPlace);
        UpdateTargetViewByContext(*mRightSlotItem, mRightSlotContext = context);
        HidePropertyTips();
        UpdatePropertyList();
        ExplainEmptyComparison(IsChoiceNewSlot());
        UpdateBottomBtnConfirm(IsChoiceNewSlot() || !mLeftSlotContext);
        EnableBottomBtn(IsChoiceNewSlot() || mLeftSlotContext);
    }
    bool IsLeftSlotEmpty() const { return !mLeftSlotContext; }
    bool IsRightSlotEmpty() const { return !mRightSlotContext; }
    bool IsChoiceNewSlot() const { return !IsRightSlotEmpty(); }

protected:
    virtual Ref<VIEW> CreateTargetView(Ptr<Node> holder) { return AddSubitemToNode<VIEW>(holder); }
    virtual void UpdateTargetViewByContext(VIEW& content, const Ref<CONTEXT>& context) = 0;
    virtual void UpdatePropertyList() = 0;

    Ref<VIEW> mLeftSlotItem, mRightSlotItem;
    Ref<CONTEXT> mLeftSlotContext, mRightSlotContext;
};

// This one only lists the rows.
template <class VIEW, class CONTEXT>
class CommonChangeViewWrapper : public CommonChangeViewWrapper2<VIEW, CONTEXT> {
protected:
    virtual std::vector<CommonChangeEffectInfoModel> GetPropertyList() = 0;

private:
    void UpdatePropertyList() final { this->RebuildCompareResultTable(GetPropertyList()); }
};
