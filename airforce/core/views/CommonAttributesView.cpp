/*
 * Turns a mixed list of attribute data into table rows, each drawn by the cell made for its type.
 * UpdateTableView hands the list to RowsOfAttributes, which tries the entries of attrRowKinds on
 * each row in order. An entry casts the row to its own data type and, if that works, adds the
 * matching cell with the data. Some data types derive from others, so the order of the entries
 * decides how a row looks. Where a cell extends another, its Binding hides the inherited one and
 * has to call it or ShowValues itself.
 */
#include "airforce/core/views/CommonAttributesView.h"

#include "engine/anim/Tween.h"
#include "ui/ViewParts.h"

namespace {

// A title. Its arrow and its button are only shown if the row has actions for them.
class CommonTitleAttrCell : public UIItem {
public:
    // Sets the arrow and the button in both cases, on and off, so a cell that is bound again keeps
    // nothing of its former row. The row is stored because the clicks come later and need its
    // actions.
    void Binding(const Ref<CommonAttrTitleData>& row) {
        mInfo = row;
        mLblType->SetText(row->TitleName);
        mSprArrow->SetActive(bool(row->OnClickArrowAction));
        mSprArrow->SetLocalRotation(Quaternion::Euler(0, 0, row->InitArrow ? -90 : 0));
        mBtnGoTo->SetActive(bool(row->OnCLickGoBtnAction));
    }

private:
    void OnBind(Binder& node) override {
        node("mBtnOpen/mLblType", mLblType)("mBtnOpen/mSprArrow", mSprArrow);
        // The action may replace the rows, so a Ref keeps this one alive until it has finished.
        node("mBtnOpen", [this] { Ref(mInfo)->OnClickArrowAction(); });
        node("mBtnGoTo", mBtnGoTo, [this] { Ref(mInfo)->OnCLickGoBtnAction(); });
    }

    Ref<StyledText> mLblType;
    Ref<Node> mSprArrow, mBtnGoTo;
    Ref<CommonAttrTitleData> mInfo;
};

class AfEquipInfoTitleAttrCell : public UIItem {
public:
    void Binding(const Ref<AfEquipTitleAttrData>& row) { mLblTitle->SetText(row->TitleName); }

private:
    void OnBind(Binder& node) override { node("LblTitle", mLblTitle); }

    Ref<StyledText> mLblTitle;
};

class CommonAttrStringCell : public UIItem {
public:
    void Binding(const Ref<CommonAttrContentData>& row) {
        mLblEffectName->SetStyle(row->TextStyle);
        mLblEffectName->SetAnchor(row->TextAnchorType);
        mLblEffectName->SetText(row->ContentText);
    }

private:
    void OnBind(Binder& node) override { node("mLblEffectName", mLblEffectName); }

    Ref<StyledText> mLblEffectName;
};

// Also shows what the next level adds.
class AirforceEquipBaseAttrCell : public CommonNormalEffectCell {
public:
    AirforceEquipBaseAttrCell() { SetAsset("airplanesystem/prefab/airforceequipbaseattrcell.assetbundle"); }

    void Binding(const Ref<AfEquipBaseAttrData>& row) {
        CommonNormalEffectCell::Binding(row);
        mLblAddValue->SetText(row->AddValue);
        mLblAddValue->SetActive(!row->AddValue.empty());
        // The flag is cleared in the row's data as it is read, so the number jumps once and not
        // again when the same row is bound another time.
        if (std::exchange(row->HasJustRisen, false)) PlayRise(mLblEffectValue->GetNode(), /*from=*/1.4f);
    }

protected:
    void OnBind(Binder& node) override {
        CommonNormalEffectCell::OnBind(node);
        node("SprQualityType", mSprQuality)("mLblAddValue", mLblAddValue);
    }

    // Bound here, but shown and filled only by AfEquipIdentifyAttrCell.
    Ref<UIHotImage> mSprQuality;
    Ref<StyledText> mLblAddValue;
};

// Uses the colour of the effect's quality.
struct AfEquipIdentifyAttrCell : AirforceEquipBaseAttrCell {
    void Binding(const Ref<AfEquipIdentifyAttrData>& row) {
        constexpr uint32_t colors[] = {0xffffffff, 0xbdbdbdff, 0x58d35eff, 0x5bb0ffff, 0xf15de5ff, 0xf6d51fff};
        // Qualities 1 to 5 have a colour of their own. Others, such as 0, -1 or 6, fall back to
        // entry 0, which is white and has no icon, so the index stays inside the table.
        const int32_t quality = row->ColorValue > 0 && row->ColorValue < std::ssize(colors) ? row->ColorValue : 0;
        AirforceEquipBaseAttrCell::Binding(row);
        for (const auto& label : {mLblEffectName, mLblEffectValue}) label->SetColor(Color::FromHex(colors[quality]));
        mSprQuality->SetActive(quality > 0);
        if (quality > 0) mSprQuality->SetHotImageId(Format("icon_attribute_color_{0}", quality));
    }
};

EnumTextStyleColorOverride TintOfTier(bool isReached) {
    return isReached ? EnumTextStyleColorOverride::None : EnumTextStyleColorOverride::Gray;
}

// A tier of a series: the pieces needed and its effect, pale until it is reached.
struct AirforceEquipSerieAttrCell : CommonNormalEffectCell {
    void Binding(const Ref<AfEquipSerieAttrData>& row) {
        CommonNormalEffectCell::Binding(row);
        mLblEffectValue->SetStyle(row->IsEnable ? TextStyleEnum::KEL_Blue_W3_Normal_
                                                : TextStyleEnum::KEL_White_W2_Normal_);
        for (const auto& label : {mLblEffectName, mLblEffectValue}) label->SetColorOverride(TintOfTier(row->IsEnable));
    }
};

// Equal values and rows without a comparison both keep the colour of their style.
EnumTextStyleColorOverride TintOfComparison(EnumAttrCompareResultType result) {
    if (result == EnumAttrCompareResultType::Greater) return EnumTextStyleColorOverride::Green;
    return result == EnumAttrCompareResultType::Less ? EnumTextStyleColorOverride::Warning
                                                     : EnumTextStyleColorOverride::None;
}

class CommonAttrCompareCell : public UIItem {
public:
    CommonAttrCompareCell() { SetAsset("airplanesystem/prefab/commonattrcomparecell.assetbundle"); }

    void Binding(const Ref<CommonAttrCompareData>& row) {
        ShowValues(*row);
        mLblNew->SetColorOverride(TintOfComparison(row->CompareResultResult));
    }

protected:
    // Shared with the cell for series, which tints its labels differently. In a row that is
    // compared, an empty side reads "--"; with the result None it stays empty. The arrow is
    // visible only for Greater and Less, so the picture chosen for the other results is never
    // seen.
    void ShowValues(const CommonAttrCompareData& row) {
        using enum EnumAttrCompareResultType;
        const auto result = row.CompareResultResult;
        mLblName->SetText(row.EffectName);
        mLblOld->SetText(result != None && row.SourceString.empty() ? "--" : row.SourceString);
        mLblNew->SetText(result != None && row.TargetString.empty() ? "--" : row.TargetString);
        mNewIcon->SetActive(result == Greater || result == Less);
        mNewIcon->SetHotImageId(result == Greater ? "increase_arrow" : "decrease_arrow");
    }
    void OnBind(Binder& node) override {
        node("mLblName", mLblName)("mLblOld", mLblOld)("New/mLblNew", mLblNew)("New/mNewIcon", mNewIcon);
    }

    Ref<StyledText> mLblName, mLblOld, mLblNew;
    Ref<UIHotImage> mNewIcon;
};

struct AfChangeEquipSerieCompareCell : CommonAttrCompareCell {
    void Binding(const Ref<AfChangeEquipSerieCompareAttrData>& row) {
        using enum TextStyleEnum;
        // Calls ShowValues and not the inherited Binding, because here the colours tell whether
        // each side has reached the tier, not which value is greater. The arrow still follows the
        // comparison.
        ShowValues(*row);
        mLblOld->SetStyle(row->SourceEnablue ? KEL_Blue_Normal_ : KEL_White_W2_Normal_);
        mLblNew->SetStyle(row->TargetEnable ? KEL_Blue_Normal_ : KEL_White_W2_Normal_);
        mLblOld->SetColorOverride(TintOfTier(row->SourceEnablue));
        mLblNew->SetColorOverride(TintOfTier(row->TargetEnable));
    }
};

// Returns whether the row was of this type, which ends the search in RowsOfAttributes.
template <class DATA, class CELL>
bool AddAttrRow(RowList& list, const Ref<ICommonAttrData>& row) {
    const Ref<DATA> data = Cast<DATA>(row);
    if (data) list.Add<CELL>(data);
    return bool(data);
}

// A tier that shows its real value is drawn like any other effect.
bool AddTierRow(RowList& list, const Ref<ICommonAttrData>& row) {
    const Ptr<AfEquipSerieAttrData> tier = Cast<AfEquipSerieAttrData>(row);
    // Returning false for a tier with ShowRealValue lets the search go on to the entry for
    // NormalEffectAttrData, which the tier also is.
    return tier && !tier->ShowRealValue && AddAttrRow<AfEquipSerieAttrData, AirforceEquipSerieAttrCell>(list, row);
}

// The first match draws the row.
constexpr bool (*attrRowKinds[])(RowList&, const Ref<ICommonAttrData>&) = {
    AddAttrRow<AfEquipTitleAttrData, AfEquipInfoTitleAttrCell>,
    AddAttrRow<CommonAttrTitleData, CommonTitleAttrCell>,
    AddAttrRow<CommonAttrContentData, CommonAttrStringCell>,
    AddAttrRow<AfEquipIdentifyAttrData, AfEquipIdentifyAttrCell>,
    AddAttrRow<AfEquipBaseAttrData, AirforceEquipBaseAttrCell>,
    AddTierRow,
    AddAttrRow<NormalEffectAttrData, CommonNormalEffectCell>,
    AddAttrRow<AfChangeEquipSerieCompareAttrData, AfChangeEquipSerieCompareCell>,
    AddAttrRow<CommonAttrCompareData, CommonAttrCompareCell>,
};

}  // namespace

// In attrRowKinds a derived type has to stand before its base. An AfEquipIdentifyAttrData, for
// example, is also an AfEquipBaseAttrData and a NormalEffectAttrData; if the last of these came
// first, the row would lose its colour and its added value. A row that no entry accepts is left
// out silently.
RowList RowsOfAttributes(const AttrDataList& rows) {
    RowList list;
    for (const Ref<ICommonAttrData>& row : rows)
        for (const auto add : attrRowKinds)
            if (add(list, row)) break;
    return list;
}

// Makes a number jump to the given scale, such as 1.4, and shrink back to 1 in 0.4 seconds.
// Running tweens are stopped first, or two of them would set the scale at once.
void PlayRise(Ptr<Node> number, float from) {
    Tween::KillAll(number);
    number->SetLocalScale({from, from, 1});
    Tween::Scale(number, Vector3::One, 0.4);
}

void CommonNormalEffectCell::OnBind(Binder& node) {
    node("mLblEffectName", mLblEffectName)("mLblEffectValue", mLblEffectValue);
}

// Not virtual: cells that extend this one declare a Binding for their own data and call this one
// for the two texts.
void CommonNormalEffectCell::Binding(const Ref<NormalEffectAttrData>& row) {
    mLblEffectName->SetText(row->EffectName);
    mLblEffectValue->SetText(row->EffectValue);
}

void CommonNormalEffectCell::SetLableStyle(TextStyleEnum style) {
    mLblEffectName->SetStyle(style);
    mLblEffectValue->SetStyle(style);
}

void CommonAttributesView::OnBind(Binder& node) {
    node("TopNode/Title/txt_Title", mTitleLabel)("TopNode/AttribuateTable", mTableView);
}

void CommonAttributesView::SetTitle(const std::string& title) { mTitleLabel->SetText(title); }
// Builds the list of rows anew on each call, so a caller passes the full list and not just what
// changed.
void CommonAttributesView::UpdateTableView(const AttrDataList& rows) { ShowRows(mTableView, RowsOfAttributes(rows)); }
