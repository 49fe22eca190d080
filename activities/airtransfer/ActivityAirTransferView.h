#pragma once
// The page of the air transfer: two places for planes, and what a transfer costs and brings.

#include "activities/common/SwitchPlaces.h"

class AirplaneInfo;

namespace AirTransfer {

class ActivityAirTransferActivity;
class AirTransferPlace;

class ActivityAirTransferView : public SwitchPage {
public:
    ActivityAirTransferView();
    ~ActivityAirTransferView() override;

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    bool ShowPlaces() override;
    void OnPlace(int32_t place) override;
    void OnPreview(bool isPerfect) override;
    void OnSwitch(bool isPerfect) override;

    const Ref<ActivityAirTransferActivity> mActivity;
    std::vector<Ref<AirTransferPlace>> mPlaces;
    Ref<AirplaneInfo> mPlanes[2];  // the grown one, the other
};

}  // namespace AirTransfer
