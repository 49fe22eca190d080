/*
 * Compares the piece in a plane's slot, on the left, with a spare one he picks, on the right, and
 * sends the swap or the removal. Open fills both sides and lists the spares; tapping a card only
 * changes the right side, and nothing is sent before a button is clicked. The comparison has three
 * sections: series, rolled effects and base effects. Either side may be empty: an absent worn
 * piece counts as 0, an absent candidate as NoCandidate.
 */
#include "airforce/equipviews/popups/AirforceChangeEquipView.h"

#include "airforce/equipviews/EquipViewParts.h"

namespace {

// Negative, so that CompareEquipValues returns None. A 0 would make each worn effect look like a
// loss before he has picked anything.
constexpr float NoCandidate = -1;  // used as its value

struct AirforceEquipItemScrollView : AfCardGrid {};

// Worn 5 against 8 gives Greater, against 5 Equal, against 3 Less, and against NoCandidate None.
EnumAttrCompareResultType CompareEquipValues(float worn, float candidate) {
    using enum EnumAttrCompareResultType;
    if (worn < 0 || candidate < 0) return None;
    if (candidate == worn) return Equal;
    return candidate > worn ? Greater : Less;
}

Ref<ICommonAttrData> CompareTiers(const EquipAttributes::SerieEffect& worn,
                                  const EquipAttributes::SerieEffect& candidate) {
    using namespace EquipAttributes;
    using enum EnumAttrCompareResultType;
    // Both values are converted with the worn tier's effect, so callers must pass two tiers of the
    // same effect.
    EnumAttrCompareResultType result =
        CompareEquipValues(GetSerieValueNow(worn.Effect, worn.Value), GetSerieValueNow(worn.Effect, candidate.Value));
    // The flags are compared as 1 and 0. An active worn 5 against an inactive 8 is therefore Less
    // despite the higher number, and two inactive tiers are Equal. None is kept, as there is
    // nothing to compare with.
    if (result != None && !(worn.IsActive && candidate.IsActive))  // a tier that isn't reached gives nothing
        result = CompareEquipValues(worn.IsActive, candidate.IsActive);
    return Make<AfChangeEquipSerieCompareAttrData>(
        GetSerieAttrDataName(worn.Effect), GetSerieEffectOnlyValueString(worn.Effect, worn.Value),
        GetSerieEffectOnlyValueString(worn.Effect, candidate.Value), result, worn.IsActive, candidate.IsActive);
}

// Whether the piece counts as one of the other's series.
bool CountsForSeries(const AirplaneEquipInfo& piece, const AirplaneEquipInfo& other) {
    // Not symmetric: only the first piece needs to have its series effect enabled.
    return AirforceSpec::IsSameSeries(*piece.Config, *other.Config) &&
           AirforceSpec::IsSeriesEffectEnable(*piece.Config);
}

AfEffects RolledEffectsOf(const AirplaneEquipInfo& piece) {
    AfEffects effects;
    // Keeps just the values, which gives rolled effects the same shape as base effects, so
    // CompareEffects can handle both.
    for (const auto& [effect, rolled] : piece.GetIdentifyEffects()) effects[effect] = rolled.Value;
    return effects;
}

}  // namespace

void AirforceChangeEquipView::Open(int32_t pos, int32_t planeId, const Ref<AirplaneEquipInfo>& piece) {
    const auto body = OpenAlert<AirforceChangeEquipView>();
    // Slot and plane go in first: the list of candidates is chosen by mPos, and the series counts
    // read mPlaneId.
    body->mPos = pos;
    body->mPlaneId = planeId;
    body->SetLeftContext(piece);
    body->SetRightContext(nullptr);
    body->UpdateCandidateTableView();
}

void AirforceChangeEquipView::UpdateCandidateTableView() {
    RefList<AirplaneEquipInfo> candidates = EquipViews::Air().EquipCtr.GetFreeEquipListByPos(mPos);
    // The worn piece must not be offered as its own replacement.
    std::erase(candidates, mLeftSlotContext);
    SortBy(candidates, AirforceSpec::SortAirforceEquip);
    // "You have no spare piece for this slot. Tap here to get one."
    ActiveCandidateNoneLabel(candidates.empty(), Lang::GetString("common_airplane_change_tips_2"));
    if (candidates.empty()) return;
    AfCardGrid* grid = AddSubitemToNode<AirforceEquipItemScrollView>(mCandidatesPlace).Raw();
    // Both callbacks are set before SetCards, so that the first cards already have them. The
    // selection is read from mRightSlotContext, which is why a click sets that before it refreshes
    // the grid.
    grid->IsSelected = [this](const AfCardGrid::Card& card) { return card.Raw() == mRightSlotContext.Raw(); };
    grid->OnClickAction = {this, [=, this](Ptr<ItemPresenter> card) {
                               SetRightContext(Cast<AirplaneEquipInfo>(card->GetContext()));
                               grid->Refresh();
                           }};
    grid->SetCards(candidates, /*places=*/12);
}

void AirforceChangeEquipView::UpdateTargetViewByContext(ItemPresenter& card, const Ref<AirplaneEquipInfo>& piece) {
    card.SetSize({124, 124});
    card.SetContext(piece, EnumPresenterStyle::NormalStyle);
}

// ---- the comparison ----

void AirforceChangeEquipView::UpdatePropertyList() {
    AttrDataList rows;
    const auto add = [&](EnumAfEquipTitleAttrType section, const AttrDataList& sectionRows) {
        // The heading is added even if its section turns out to have no rows.
        rows.push_back(Make<CommonAttrContentData>(AirforceSpec::GetEquipAttrTypeName(section),
                                                   TextStyleEnum::KEL_Blue_Normal_, TextAnchor::MiddleLeft));
        EquipViews::Append(rows, sectionRows);
    };
    add(EnumAfEquipTitleAttrType::Serie, CompareSeries());
    add(EnumAfEquipTitleAttrType::Identify, CompareEffects(RolledEffectsOf));
    add(EnumAfEquipTitleAttrType::Base,
        CompareEffects([](const AirplaneEquipInfo& piece) { return piece.GetBaseEffects(); }));
    ShowRows(mProperties, RowsOfAttributes(rows));
}

AttrDataList AirforceChangeEquipView::CompareEffects(AfEffects (*effectsOf)(const AirplaneEquipInfo&)) const {
    using namespace EquipAttributes;
    const AfEffects worn = mLeftSlotContext ? effectsOf(*mLeftSlotContext) : AfEffects();
    AfEffects candidate = mRightSlotContext ? effectsOf(*mRightSlotContext) : AfEffects();
    AttrDataList rows;
    const auto add = [&](GameEffect effect, float left, float right) {
        rows.push_back(Make<CommonAttrCompareData>(GetBaseAttrDataName(effect), GetBaseAttrDataValue(effect, left),
                                                   GetBaseAttrDataValue(effect, right),
                                                   CompareEquipValues(left, right)));
    };
    // Reading candidate[effect] gives 0 for an effect that the candidate lacks. Worn A 5 against a
    // candidate with only B 3 gives the rows A 5 to 0 and B 0 to 3; the second loop skips what the
    // first has already shown.
    for (const auto& [effect, value] : worn) add(effect, value, mRightSlotContext ? candidate[effect] : NoCandidate);
    for (const auto& [effect, value] : candidate)
        if (!worn.contains(effect)) add(effect, 0, value);
    return rows;
}

// The effects of the piece's series if the piece were in this slot, instead of the one that is there now.
std::vector<EquipAttributes::SerieEffect> AirforceChangeEquipView::SeriesEffectsWith(
    const Ref<AirplaneEquipInfo>& piece) const {
    if (!piece || !piece->SerieRow()) return {};
    int32_t count = EquipViews::Air().EquipCtr.GetAirplaneCurSeriesCount(piece->Config->Serie, mPlaneId);
    // The worn piece leaves before the new one is counted. With 3 of a series on the plane,
    // swapping one for another of that series stays at 3, while a piece from outside the series
    // leaves and makes room for a fourth at most. For the worn piece itself the two steps cancel
    // out, which gives the present count.
    if (mLeftSlotContext && CountsForSeries(*mLeftSlotContext, *piece)) --count;
    if (CountsForSeries(*piece, *piece)) ++count;
    return EquipAttributes::GetSerieEffectList(*piece->SerieRow(), count,
                                               EquipAttributes::GetPlaneStarAddValue(mPlaneId));
}

AttrDataList AirforceChangeEquipView::CompareSeries() const {
    using EquipAttributes::SerieEffect;
    std::vector<SerieEffect> candidate = SeriesEffectsWith(mRightSlotContext);
    AttrDataList rows;
    for (const SerieEffect& worn : SeriesEffectsWith(mLeftSlotContext)) {
        // Tiers are matched by effect. Erasing each match leaves only the new tiers for the last
        // loop, and lets repeated effects pair up in order.
        const auto same = std::ranges::find(candidate, worn.Effect, &SerieEffect::Effect);
        if (same == candidate.end()) {
            // A candidate without this effect counts as 0, which is a loss if the worn tier is
            // active; with no candidate there is no verdict.
            rows.push_back(CompareTiers(worn, {worn.Effect, mRightSlotContext ? 0 : NoCandidate, false}));
            continue;
        }
        rows.push_back(CompareTiers(worn, *same));
        candidate.erase(same);
    }
    // Against an inactive 0, a new tier is a gain only if it would be active.
    for (const SerieEffect& tier : candidate) rows.push_back(CompareTiers({tier.Effect, 0, false}, tier));
    return rows;
}

// ---- buttons. The reply closes all alerts, a late one only this ----

void AirforceChangeEquipView::OnConfirmClicked() {
    // Needs a piece on the right, whose Uuid names the one to put on.
    EquipViews::Air().CommandControl.SendAirplaneChangeEquip(mRightSlotContext->Uuid, mPos, mPlaneId,
                                                             {this, &AirforceChangeEquipView::CloseAlert});
}

void AirforceChangeEquipView::OnDemountClicked() {
    // Taking off uses the same command as a swap, but sends the worn piece to position 0 of no
    // plane.
    EquipViews::Air().CommandControl.SendAirplaneChangeEquip(mLeftSlotContext->Uuid, /*pos=*/0, AirforceSpec::NoPlane,
                                                             {this, &AirforceChangeEquipView::CloseAlert});
}

void AirforceChangeEquipView::OnClickCandidateNoneLabel() {
    CloseAlert();
    EquipViews::Air().UIController.ShowAirforceEquipmentSalesView(EnumEquipmentSalesTab::enEquipmentSales);
}
