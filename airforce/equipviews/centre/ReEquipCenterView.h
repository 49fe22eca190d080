#pragma once
// The window with his equipment, components and pilots, the pages that recycle them, and the handbook of all kinds.

#include "airforce/core/AirforceTypes.h"
#include "airforce/equipviews/centre/AfTabbedView.h"

class ReEquipCenterView : public AfTabbedView {
public:
    ReEquipCenterView();
    static void Open(EnumEquipCenterTab tab);
};

class AirforceHandBookView : public AfTabbedView {
public:
    AirforceHandBookView();
    static void Open(EnumAirforceHandBookTab tab);
};
