/*
 * Turns attribute rows into table cells and fills an alert with them. RowsOfAttributes tries a
 * fixed list of adders on each row, and the first one whose cast succeeds pairs the row with its
 * cell type. The cell's Binding then copies the texts, colours and icons of the row into the nodes
 * that OnBind found. The title cell also keeps its row, because its clicks run the actions stored
 * there. Cells that extend another one call the base's OnBind and Binding or reuse its helper,
 * then add their own part.
 */
#include "ui/windows/CommonAttributesView.h"

#include "effects/GameEffectSpec.h"
#include "engine/anim/Tween.h"
#include "ui/ViewParts.h"

namespace {

// A title. Its arrow and its button are only shown if the row has actions for them.
class CommonTitleAttrCell : public UIItem {
public:
    void Binding(const Ref<CommonAttrTitleData>& row) {
        // The click handlers are bound once and look up the row through this field, so it must
        // follow the row that is shown now.
        mHeading = row;
        mCaption->SetText(row->TitleName);
        mArrow->SetActive(bool(row->OnClickArrowAction));
        // An unfolded section turns the arrow by -90 degrees, a folded one sets it back to 0.
        // Setting both cases keeps an old turn from staying when the cell is bound again.
        mArrow->SetLocalRotation(Quaternion::Euler(0, 0, row->InitArrow ? -90 : 0));
        mGoToButton->SetActive(bool(row->OnCLickGoBtnAction));
    }

private:
    void OnBind(Binder& node) override {
        node("mBtnOpen/mLblType", mCaption)("mBtnOpen/mSprArrow", mArrow);
        // The action may replace the rows, so a Ref keeps this one alive until it has finished.
        node("mBtnOpen", [this] { Ref(mHeading)->OnClickArrowAction(); });
        node("mBtnGoTo", mGoToButton, [this] { Ref(mHeading)->OnCLickGoBtnAction(); });
    }

    Ref<StyledText> mCaption;
    Ref<Node> mArrow, mGoToButton;
    Ref<CommonAttrTitleData> mHeading;
};

class AfEquipInfoTitleAttrCell : public UIItem {
public:
    void Binding(const Ref<AfEquipTitleAttrData>& row) { mTitle->SetText(row->TitleName); }

private:
    void OnBind(Binder& node) override { node("LblTitle", mTitle); }

    Ref<StyledText> mTitle;
};

class CommonAttrStringCell : public UIItem {
public:
    void Binding(const Ref<CommonAttrContentData>& row) {
        // Style and anchor are set even when they are the defaults, so a cell bound to a second
        // row keeps nothing of the first.
        mEffectName->SetStyle(row->TextStyle);
        mEffectName->SetAnchor(row->TextAnchorType);
        mEffectName->SetText(row->ContentText);
    }

private:
    void OnBind(Binder& node) override { node("mLblEffectName", mEffectName); }

    Ref<StyledText> mEffectName;
};

// Also shows what the next level adds.
class AirforceEquipBaseAttrCell : public CommonNormalEffectCell {
public:
    AirforceEquipBaseAttrCell() { SetAsset("airplanesystem/prefab/airforceequipbaseattrcell.assetbundle"); }

    void Binding(const Ref<AfEquipBaseAttrData>& row) {
        // Named in full because this Binding hides the base's one. A plain Binding(row) would call
        // this function again without end.
        CommonNormalEffectCell::Binding(row);
        mAddedValue->SetText(row->AddValue);
        mAddedValue->SetActive(!row->AddValue.empty());
        // The exchange reads the flag and clears it in one step, so the first binding after a rise
        // plays the animation and later ones don't. It writes into the shared row, not into a
        // copy.
        if (std::exchange(row->HasJustRisen, false)) PlayRise(mEffectValue->GetNode(), /*from=*/1.4f);
    }

protected:
    void OnBind(Binder& node) override {
        // Without this call the name and the value wouldn't be bound, though Binding writes to
        // both.
        CommonNormalEffectCell::OnBind(node);
        node("SprQualityType", mQuality)("mLblAddValue", mAddedValue);
    }

    // Bound here, but only AfEquipIdentifyAttrCell changes it; a plain base row leaves it as the
    // prefab has it.
    Ref<UIHotImage> mQuality;
    Ref<StyledText> mAddedValue;
};

// Uses the colour of the effect's quality.
struct AfEquipIdentifyAttrCell : AirforceEquipBaseAttrCell {
    void Binding(const Ref<AfEquipIdentifyAttrData>& row) {
        constexpr int32_t best = 5;
        const int32_t quality = row->ColorValue;
        // Icon ids are only built for 1 to 5: quality 5 gives icon_attribute_color_5, while 0 or 6
        // hides the image. The text colour is asked for in either case, so QualityColor must cope
        // with values outside the range.
        const bool hasQuality = quality > 0 && quality <= best;
        AirforceEquipBaseAttrCell::Binding(row);
        for (const auto& label : {mEffectName, mEffectValue}) label->SetColor(GameEffectSpec::QualityColor(quality));
        mQuality->SetActive(hasQuality);
        if (hasQuality) mQuality->SetHotImageId(Format("icon_attribute_color_{0}", quality));
    }
};

// Shared by the tiers in lists and those in comparisons. It returns None for a reached tier, and
// callers set it too, which takes away the gray when a cell is bound again.
EnumTextStyleColorOverride TintOfTier(bool isReached) {
    return isReached ? EnumTextStyleColorOverride::None : EnumTextStyleColorOverride::Gray;
}

// A tier of a series: the pieces needed and its effect, pale until it is reached.
struct AirforceEquipSerieAttrCell : CommonNormalEffectCell {
    void Binding(const Ref<AfEquipSerieAttrData>& row) {
        CommonNormalEffectCell::Binding(row);
        // Only the value changes its style; the override below covers the name as well. A reached
        // tier has a blue value and no override, any other a white style under gray.
        mEffectValue->SetStyle(row->IsEnable ? TextStyleEnum::KEL_Blue_W3_Normal_
                                             : TextStyleEnum::KEL_White_W2_Normal_);
        for (const auto& label : {mEffectName, mEffectValue}) label->SetColorOverride(TintOfTier(row->IsEnable));
    }
};

// Equal and None both end in no override, so only a real difference is coloured.
EnumTextStyleColorOverride TintOfComparison(EnumAttrCompareResultType result) {
    if (result == EnumAttrCompareResultType::Greater) return EnumTextStyleColorOverride::Green;
    return result == EnumAttrCompareResultType::Less ? EnumTextStyleColorOverride::Warning
                                                     : EnumTextStyleColorOverride::None;
}

class CommonAttrCompareCell : public UIItem {
public:
    CommonAttrCompareCell() { SetAsset("airplanesystem/prefab/commonattrcomparecell.assetbundle"); }

    void Binding(const Ref<CommonAttrCompareData>& row) {
        // ShowValues holds the part that the series cell shares. The colour stays outside it
        // because that cell tints by tier.
        ShowValues(*row);
        mNewValue->SetColorOverride(TintOfComparison(row->CompareResultResult));
    }

protected:
    void ShowValues(const CommonAttrCompareData& row) {
        using enum EnumAttrCompareResultType;
        const auto result = row.CompareResultResult;
        mName->SetText(row.EffectName);
        // An empty text becomes "--" only if a result was given. With Greater, an empty source and
        // "+10" read "--" and "+10"; with None the source stays blank.
        mOldValue->SetText(result != None && row.SourceString.empty() ? "--" : row.SourceString);
        mNewValue->SetText(result != None && row.TargetString.empty() ? "--" : row.TargetString);
        // Equal and None hide the icon. The next line still sets decrease_arrow for them, which
        // stays out of sight.
        mNewIcon->SetActive(result == Greater || result == Less);
        mNewIcon->SetHotImageId(result == Greater ? "increase_arrow" : "decrease_arrow");
    }
    void OnBind(Binder& node) override {
        node("mLblName", mName)("mLblOld", mOldValue)("New/mLblNew", mNewValue)("New/mNewIcon", mNewIcon);
    }

    Ref<StyledText> mName, mOldValue, mNewValue;
    Ref<UIHotImage> mNewIcon;
};

struct AfChangeEquipSerieCompareCell : CommonAttrCompareCell {
    void Binding(const Ref<AfChangeEquipSerieCompareAttrData>& row) {
        using enum TextStyleEnum;
        ShowValues(*row);
        // The sides are independent: if only the source tier is reached, the old value is blue and
        // the new one gray, whatever the arrow shows.
        mOldValue->SetStyle(row->SourceEnablue ? KEL_Blue_Normal_ : KEL_White_W2_Normal_);
        mNewValue->SetStyle(row->TargetEnable ? KEL_Blue_Normal_ : KEL_White_W2_Normal_);
        mOldValue->SetColorOverride(TintOfTier(row->SourceEnablue));
        mNewValue->SetColorOverride(TintOfTier(row->TargetEnable));
    }
};

template <class DATA, class CELL>
bool AddAttrRow(RowList& list, const Ref<ICommonAttrData>& row) {
    // The cast also succeeds for classes derived from DATA. So in attrRowKinds a derived class
    // must stand before its base, or the base's cell would take its rows.
    const Ref<DATA> data = Cast<DATA>(row);
    if (data) list.Add<CELL>(data);
    return bool(data);
}

// A tier that shows its real value is drawn like any other effect.
bool AddTierRow(RowList& list, const Ref<ICommonAttrData>& row) {
    // Returning false sends the row on to the later entries. NormalEffectAttrData must therefore
    // stay behind this one in the table, or tiers with a real value would get no cell.
    const Ptr<AfEquipSerieAttrData> tier = Cast<AfEquipSerieAttrData>(row);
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

// Keeps the order of the rows and adds at most one cell for each. An AfEquipIdentifyAttrData, for
// instance, fails the first three entries and is taken by the fourth, so the AfEquipBaseAttrData
// entry, which would accept it too, isn't tried. A row that no entry accepts is left out silently.
RowList RowsOfAttributes(const AttrDataList& rows) {
    RowList list;
    for (const Ref<ICommonAttrData>& row : rows)
        for (const auto add : attrRowKinds)
            if (add(list, row)) break;
    return list;
}

void PlayRise(Ptr<Node> number, float from) {
    // Stops a tween still running on this node, or two of them would set its scale at once. The
    // new one ends at scale 1, whatever the node had before, so it suits only numbers laid out at
    // that scale.
    Tween::KillAll(number);
    number->SetLocalScale({from, from, 1});
    Tween::Scale(number, Vector3::One, 0.4);
}

void CommonNormalEffectCell::OnBind(Binder& node) {
    node("mLblEffectName", mEffectName)("mLblEffectValue", mEffectValue);
}

// Touches neither style nor colour, so subclasses can call it first and then set their own.
void CommonNormalEffectCell::Binding(const Ref<NormalEffectAttrData>& row) {
    mEffectName->SetText(row->EffectName);
    mEffectValue->SetText(row->EffectValue);
}

void CommonNormalEffectCell::SetLableStyle(TextStyleEnum style) {
    mEffectName->SetStyle(style);
    mEffectValue->SetStyle(style);
}

void CommonAttributesView::OnBind(Binder& node) {
    node("TopNode/Title/txt_Title", mAlertTitle)("TopNode/AttribuateTable", mRows);
}

void CommonAttributesView::SetTitle(const std::string& title) { mAlertTitle->SetText(title); }
// Cells are chosen anew at each call, so a tier whose ShowRealValue has changed gets its other
// cell once the list is passed again.
void CommonAttributesView::UpdateTableView(const AttrDataList& rows) { ShowRows(mRows, RowsOfAttributes(rows)); }
