#pragma once
// A plane to choose, on its platform. The gift cards' planes are chosen by it, too.
//
//   ShowRows<ActivityAirTransferSelectCell>(mTable, planes, [this](auto& cell, const Ref<AirplaneInfo>& plane) {
//       cell.Binding(plane);
//       cell.OnClickCell = {this, &MyPicker::OnPlane};
//   });

#include "airforce/views/PlaneItems.h"

namespace AirTransfer {

class ActivityAirTransferSelectCell : public AirplaneCard {
public:
    Callback<Ref<AirplaneInfo>> OnClickCell;

private:
    void OnClickAirplane() override { OnClickCell(mPlane); }
};

}  // namespace AirTransfer
