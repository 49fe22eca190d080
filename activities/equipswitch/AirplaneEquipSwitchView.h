#pragma once
// The page of the equipment exchange: two places for pieces, and what an exchange costs and brings.

#include "activities/common/SwitchPlaces.h"

class AirplaneEquipInfo;

namespace EquipSwitch {

class AirplaneEquipCardMiddle;
class AirplaneEquipSwitchActivity;

class AirplaneEquipSwitchView : public SwitchPage {
public:
    AirplaneEquipSwitchView();
    ~AirplaneEquipSwitchView() override;

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    bool ShowPlaces() override;
    void OnPlace(int32_t place) override;
    void OnPreview(bool isPerfect) override;
    void OnSwitch(bool isPerfect) override;

    const Ref<AirplaneEquipSwitchActivity> mActivity;
    std::vector<Ref<AirplaneEquipCardMiddle>> mCards;
    Ref<AirplaneEquipInfo> mPieces[2];
};

}  // namespace EquipSwitch
