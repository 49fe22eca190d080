#pragma once
// The lotteries of equipment and components, and the black market.

#include "airforce/core/AirforceTypes.h"
#include "airforce/equipviews/centre/AfTabbedView.h"

class AirforceEquipmentSalesView : public AfTabbedView {
public:
    AirforceEquipmentSalesView();
    static void Open(EnumEquipmentSalesTab tab);  // only shows the market if the recruiting window has the lotteries
};
