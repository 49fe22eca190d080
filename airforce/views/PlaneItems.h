#pragma once
// Parts of the planes' windows that others show, too.

#include "airforce/core/AirplaneInfo.h"
#include "engine/core/Unbuilt.h"
#include "ui/core/UIObject.h"

class AirplaneModel_0 : public UIItem {
public:
    void UpdateView(const Ref<AirplaneInfo>& plane) { Unbuilt(); }
};

class AirforceTechLineCell : public UIItem {
public:
    void SetData(const AfTechLineInfo& line) { Unbuilt(); }
};
