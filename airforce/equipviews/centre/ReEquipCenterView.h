#pragma once
// Where equipment, components and pilots are kept and recycled; and the handbook of all that there are.

#include "airforce/core/AirforceTypes.h"
#include "airforce/equipviews/centre/AfTabbedView.h"

class ReEquipCenterView : public AfTabbedView {
public:
    ReEquipCenterView();
    static void Open(EnumEquipCenterTab tab);
    static void ShowTabIfOpen(EnumEquipCenterTab tab);
};

class AirforceHandBookView : public AfTabbedView {
public:
    AirforceHandBookView();
    static void Open(EnumAirforceHandBookTab tab);
};
