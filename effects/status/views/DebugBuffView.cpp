/*
 * Lists the attributes and, for a chosen one, shows its total with the sources behind it. A tap on
 * a row leads to GoDetailView, which has the sum computed with its sources recorded, drops those
 * without a value and writes the total. ShowState switches between list and details, so just one
 * of them is visible. The list has to be filled before details can be opened, because it also
 * serves as the check for known attributes.
 */
#include "effects/status/views/DebugBuffView.h"

#include "effects/BuffComputationSystem.h"
#include "effects/status/StatusParts.h"
#include "ui/ViewParts.h"

namespace {

constexpr const char* cDefaultFormula =
    "((originalValue + InsideAddValue;) * (1.0f + (float)MultiplyValue) / (1.0f + DevidedValue)) + AddValue - "
    "SubtractValue;";

class DebugBuffCell : public UIItem {
public:
    // Set by the view each time it fills a row; the click handler calls it without a check, so a
    // row must not be shown without it.
    Callback<> OnClickCallback;

    void ShowAttribute(AttributeType type) {
        mNumber->SetText(std::to_string(static_cast<int32_t>(type)));
        mName->SetText(EnumText(type));
    }

private:
    void OnBind(Binder& node) override {
        node("BuffIndex", mNumber);
        node("m_Lbl_des", mName);
        node("mSprBg", [this] { OnClickCallback(); });
    }

    Ref<StyledText> mNumber, mName;
};

class DebugBuffSourceCell : public UIItem {
public:
    void Binding(const EffectSource& source) {
        mName->SetText(source.GetSourceDesc());
        mValue->SetText(Buffs::SourceValueText(source));
        mCalculation->SetText(EnumText(source.CalculType));
        mContainer->SetText(Format("P{0}", source.ContainerIndex));
    }

private:
    void OnBind(Binder& node) override {
        node("SourceName", mName);
        node("BuffValue", mValue);
        node("CalculateType", mCalculation);
        node("ContainerIndex", mContainer);
    }

    Ref<StyledText> mName, mValue, mCalculation, mContainer;
};

// Sources are recorded only while this shared flag is on, so it is raised just for the one sum.
// The earlier value is put back rather than false, in case it was already on.
EffectValue SumWithSources(AttributeType type, const AbsBuffParam* buffParam) {
    const bool wasShown = std::exchange(BuffComputationSystem::IsShowBuffResource, true);
    EffectValue sum = Systems().BuffComputation()->SumAllEffect(type, buffParam);
    BuffComputationSystem::IsShowBuffResource = wasShown;
    return sum;
}

}  // namespace

void DebugBuffView::OnBind(Binder& node) {
    node("Title/txt_Title", mTitle);
    node("Title/BtnBack", mBackButton, &DebugBuffView::BackToList);
    node("BuffList", mAttributeTable);
    node("BuffDetailNode", mDetailPart);
    node("BuffDetailNode/BuffInfoText", mInfoText);
    node("BuffDetailNode/BuffFormulaText", mFormulaText);
    node("BuffDetailNode/BuffDetailList", mSources);
}

void DebugBuffView::OnInitializeComponent() {
    mAttributes = EnumValues<AttributeType>();
    // These two are markers at the ends of the enum, not attributes with a value.
    std::erase_if(mAttributes,
                  [](AttributeType type) { return type == AttributeType::_None || type == AttributeType::_Max; });
    std::ranges::sort(mAttributes);
    // The callback holds the row's own type, so a row that is filled again opens the attribute it
    // shows now. Details opened from here have no buffParam.
    ShowRows<DebugBuffCell>(mAttributeTable, mAttributes, [this](DebugBuffCell& row, AttributeType type) {
        row.ShowAttribute(type);
        row.OnClickCallback = {this, [this, type] { GoDetailView(type, nullptr); }};
    });
    BackToList();
}

void DebugBuffView::ShowState(bool isDetail) {
    mTitle->SetText(isDetail ? "来源详情" : "属性列表");  // "Sources", "Attributes"
    mBackButton->SetActive(isDetail);
    mDetailPart->SetActive(isDetail);
    mAttributeTable->SetActive(!isDetail);
}

void DebugBuffView::GoDetailView(AttributeType type, const AbsBuffParam* buffParam) {
    // Checked before anything is switched, so that an unknown type leaves the present page as it
    // is.
    if (!std::ranges::count(mAttributes, type)) return;
    ShowState(/*isDetail=*/true);
    const EffectValue sum = SumWithSources(type, buffParam);
    std::vector<EffectSource> sources = sum.GetEffectSource();
    // The same text decides here and in the row, so no row appears with an empty value. The total
    // isn't affected, as it comes from the sum.
    std::erase_if(sources, [](const EffectSource& source) { return Buffs::SourceValueText(source).empty(); });
    ShowRows<DebugBuffSourceCell>(mSources, sources);

    // The sum of percentages is a fraction, but its sources are still percentages.
    std::string total = sum.DoubleValue > 0 ? Format("{0:F2}", sum.DoubleValue * 100) : std::to_string(sum.LongValue);
    // A sum of 0.25 is written as "25.00" and cut to "25", while 0.125 stays "12.50".
    if (total.ends_with(".00")) total.resize(total.size() - 3);
    // The sum doesn't say whether it is a percentage, so its sources decide: a single one without
    // the sign makes the total a plain number.
    if (std::ranges::all_of(sources,
                            [](const EffectSource& each) { return Buffs::SourceValueText(each).ends_with('%'); }))
        total += "%";
    mInfoText->SetText(EnumText(type));
    // "It has no formula of its own; the usual one is:", whether that is so or not. "No source adds anything."
    mFormulaText->SetText(Format("TotalValue={0}\n无自定义公式，使用默认公式：\n{1}{2}", total, cDefaultFormula,
                                 sources.empty() ? "\nBuff来源均无值，列表为空" : ""));
}
