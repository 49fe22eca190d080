#pragma once
// The page of the equipment exchange: two places for pieces, and what an exchange costs and brings.

#include "activities/common/stores/SwitchPlaces.h"

class AirplaneEquipInfo;

namespace EquipSwitch {

class AirplaneEquipCardMiddle;
class AirplaneEquipSwitchActivity;

class AirplaneEquipSwitchView : public SwitchPage<AirplaneEquipSwitchActivity, AirplaneEquipInfo> {
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowPlaces() override;
    void OnPlace(int32_t place) override;
    void OnSwitch(bool isPerfect) override;
    SwitchPreview::Side SideOf(const Ref<AirplaneEquipInfo>& piece, const AirplaneEquipInfo& other,
                               double rate) const override;

    std::vector<Ref<AirplaneEquipCardMiddle>> mCards;
};

}  // namespace EquipSwitch
