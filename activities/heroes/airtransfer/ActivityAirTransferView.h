#pragma once
// The page of the air transfer: two places for planes, and the price and the result of a transfer.

#include "activities/common/stores/SwitchPlaces.h"

class AirplaneInfo;

namespace AirTransfer {

class ActivityAirTransferActivity;
class AirTransferPlace;

class ActivityAirTransferView : public SwitchPage<ActivityAirTransferActivity, AirplaneInfo> {
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowPlaces() override;
    void OnPlace(int32_t place) override;
    void OnPreview(bool isPerfect) override;
    SwitchPreview::Side SideOf(const Ref<AirplaneInfo>& plane, const AirplaneInfo& other, double rate) const override;
    void OnSwitch(bool isPerfect) override;
    bool CheckTransfer() const;  // shows why not

    std::vector<Ref<AirTransferPlace>> mPlaces;
};

}  // namespace AirTransfer
