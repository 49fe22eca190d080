/*
 * Compares the pilot in a seat with a free one and sends the player's choice. Open is the way in:
 * it sets mSlot, on which the handlers rely.
 */
#pragma once
// The alert that replaces a pilot with a free one, or empties his seat.

#include "airforce/core/AirplaneInfo.h"
#include "airforce/views/PilotViews.h"
#include "ui/windows/CommonChangeView.h"

class AirplaneChangePilotView : public CommonChangeViewWrapper<TablePilotCell, PilotInfo> {
public:
    static void Open(const Ref<AirplanePilotSlotInfo>& seat);

private:
    void UpdateTargetViewByContext(TablePilotCell& cell, const Ref<PilotInfo>& pilot) override;
    std::vector<CommonChangeEffectInfoModel> GetPropertyList() override;
    void OnConfirmClicked() override;
    void OnDemountClicked() override;
    void OnClickCandidateNoneLabel() override;
    void ShowCandidates();
    void Seat(const std::string& pilotUuid) const;

    Ref<AirplanePilotSlotInfo> mSlot;
    // Set only when there are free pilots to list.
    Ref<TableView> mCandidates;
};
