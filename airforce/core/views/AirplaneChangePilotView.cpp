#include "airforce/core/views/AirplaneChangePilotView.h"

#include "airforce/core/AirforceSystem.h"
#include "player/config/DataConfigModel.h"
#include "progression/purchases/PackOffers.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"

namespace {

struct AirplanePilotCellScrollView : UIItem {};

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
    if (candidates.empty()) return;
    mCandidates = AddSubitemToNode<AirplanePilotCellScrollView>(mCandidatesPlace)->Root()->Get<TableView>();
    ShowRows<TablePilotCell>(mCandidates, candidates, [this](TablePilotCell& cell, const Ref<PilotInfo>& pilot) {
        cell.SetData(pilot.Raw());
        cell.SetSelected(pilot == mRightSlotContext);
        const auto choose = [this, pilot] {
            SetRightContext(pilot);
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
    constexpr std::tuple<const char*, int32_t PilotConfigLine::*, const char*> properties[] = {
        {"airplane_atk_title", &PilotConfigLine::Atk, "icon_hero_dps"},
        {"airplane_def_title", &PilotConfigLine::Def, "airplane_defence"},
        {"airplane_spd_title", &PilotConfigLine::Speed, "airplane_speed"},
    };
    std::vector<CommonChangeEffectInfoModel> rows;
    for (const auto& [title, column, icon] : properties) {
        const auto valueOf = [&](const Ref<PilotInfo>& pilot) {
            return pilot && pilot->Config ? (*pilot->Config).*column : -1;
        };
        const auto text = [](int32_t value) { return value > 0 ? std::to_string(value) : ""; };
        const int32_t left = valueOf(mLeftSlotContext), right = valueOf(mRightSlotContext);
        rows.push_back(
            {.IconStr = icon, .NameStr = Lang::GetString(title), .Value1 = text(left), .Value2 = text(right)});
        if (right != -1) rows.back().Compare(left, right);
    }
    return rows;
}

void AirplaneChangePilotView::Seat(const std::string& pilotUuid) const {
    if (const Ref<AirplaneInfo> plane = mSlot->Airplane.Lock())
        Systems().Airforce()->PilotCtl.SendSetPilot(pilotUuid, plane->Config.PlaneType,
                                                    static_cast<int32_t>(mSlot->Pos));
}

void AirplaneChangePilotView::OnConfirmClicked() {
    Seat(mRightSlotContext->Uuid);
    CloseAlert();
}

void AirplaneChangePilotView::OnDemountClicked() {
    if (mSlot->Info.Value()) Seat(AirforcePilotControl::Nobody);
    CloseAlert();
}

void AirplaneChangePilotView::OnClickCandidateNoneLabel() {
    // With this switch on, no packs are offered.
    // "This can't be bought at the moment."
    if (Tuning().IAPIntergrationModel.Switch) return ToastOf("iap_limit_02");
    CloseAlert();
    PackOffers::Show(EnumIAPResType::Pilot);
}
