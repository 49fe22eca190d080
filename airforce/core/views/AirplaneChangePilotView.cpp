/*
 * Lets the player choose a free pilot for a seat, with the seated one on the left and the
 * candidate on the right. Open stores the seat first, because the handlers read it, and then lists
 * the free pilots. Tapping one makes him the right side, and GetPropertyList compares the two
 * sides point by point. Confirming and demounting both go through Seat and then close the alert.
 */
#include "airforce/core/views/AirplaneChangePilotView.h"

#include "airforce/core/AirforceSystem.h"
#include "progression/purchases/PackOffers.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"

namespace {

struct AirplanePilotCellScrollView : UIItem {};

// Value is a pointer to a member, so one loop can read each point from a pilot's config. A new
// point needs just a new entry.
constexpr struct PilotPoint {
    const char *Title, *Icon;
    int32_t PilotConfigLine::* Value;
} pilotPoints[] = {
    {"airplane_atk_title", "icon_hero_dps", &PilotConfigLine::Atk},
    {"airplane_def_title", "airplane_defence", &PilotConfigLine::Def},
    {"airplane_spd_title", "airplane_speed", &PilotConfigLine::Speed},
};

// Below zero, so an empty side differs from a pilot whose value is 0.
constexpr int32_t noPilot = -1;  // used as his value

int32_t ValueOfPilot(const Ref<PilotInfo>& pilot, const PilotPoint& point) {
    return pilot && pilot->Config ? (*pilot->Config).*point.Value : noPilot;
}

// Gives "12" for 12, but nothing for 0 or noPilot.
std::string TextOfPilotValue(int32_t value) { return value > 0 ? std::to_string(value) : ""; }

}  // namespace

void AirplaneChangePilotView::Open(const Ref<AirplanePilotSlotInfo>& seat) {
    const auto body = OpenAlert<AirplaneChangePilotView>();
    body->mSlot = seat;
    body->SetLeftContext(seat->Info.Value());
    body->SetRightContext(nullptr);
    body->ShowCandidates();
}

void AirplaneChangePilotView::ShowCandidates() {
    const RefList<PilotInfo> candidates = Systems().Airforce()->PilotCtl.GetFreePilots();
    // "You have no free pilot. Tap here to get more."
    ActiveCandidateNoneLabel(candidates.empty(), Lang::GetString("common_airplane_change_tips_3"));
    // mCandidates stays unset here. That does no harm, as only the rows' click action uses it.
    if (candidates.empty()) return;
    mCandidates = AddSubitemToNode<AirplanePilotCellScrollView>(mCandidatesPlace)->Root()->Get<TableView>();
    ShowRows<TablePilotCell>(mCandidates, candidates, [this](TablePilotCell& cell, const Ref<PilotInfo>& pilot) {
        cell.SetData(pilot.Raw());
        cell.SetSelected(pilot == mRightSlotContext);
        // Holds its own Ref to the pilot, so the action keeps to him whatever the cell shows
        // later.
        const auto choose = [this, pilot] {
            SetRightContext(pilot);
            // Moves the selection mark: the cells compare their pilot with the right side again.
            mCandidates->RefreshDisplay();
        };
        cell.OnClickAction = {this, choose};
    });
}

void AirplaneChangePilotView::UpdateTargetViewByContext(TablePilotCell& cell, const Ref<PilotInfo>& pilot) {
    cell.SetData(pilot.Raw());
    cell.SetClickEnable(false);
}

std::vector<CommonChangeEffectInfoModel> AirplaneChangePilotView::GetPropertyList() {
    std::vector<CommonChangeEffectInfoModel> rows;
    for (const PilotPoint& point : pilotPoints) {
        const int32_t seated = ValueOfPilot(mLeftSlotContext, point),
                      candidate = ValueOfPilot(mRightSlotContext, point);
        CommonChangeEffectInfoModel& row = rows.emplace_back();
        row.IconStr = point.Icon;
        row.NameStr = Lang::GetString(point.Title);
        row.Value1 = TextOfPilotValue(seated);
        row.Value2 = TextOfPilotValue(candidate);
        // Without a candidate the row stays uncompared. An empty seat does take part, as -1
        // against the candidate's value.
        if (candidate != noPilot) row.Compare(seated, candidate);
    }
    return rows;
}

void AirplaneChangePilotView::Seat(const std::string& pilotUuid) const {
    // The slot doesn't own its plane. If the plane is gone, nothing is sent.
    if (const Ref<AirplaneInfo> plane = mSlot->Airplane.Lock())
        Systems().Airforce()->PilotCtl.SendSetPilot(pilotUuid, plane->Config.PlaneType,
                                                    static_cast<int32_t>(mSlot->Pos));
}

void AirplaneChangePilotView::OnConfirmClicked() {
    Seat(mRightSlotContext->Uuid);
    CloseAlert();
}

void AirplaneChangePilotView::OnDemountClicked() {
    // An empty seat needs no request, so the alert just closes.
    if (mSlot->Info.Value()) Seat(AirforcePilotControl::Nobody);
    CloseAlert();
}

void AirplaneChangePilotView::OnClickCandidateNoneLabel() {
    // With this switch on, no packs are offered.
    // "This can't be bought at the moment."
    if (!PackOffers::AreOffered()) return ToastOf("iap_limit_02");
    CloseAlert();
    PackOffers::Show(EnumIAPResType::Pilot);
}
