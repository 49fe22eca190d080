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

class AirplanePilotCell : public UIItem {
public:
    void SetConfigCell(Ptr<const PilotConfigLine> config) { Unbuilt(); }  // none: an empty card
    void SetGray(bool gray) { Unbuilt(); }
};

// A title over a part of the plane's window.
class AirplaneInfoPanel : public UIItem {
protected:
    void SetTitle(const std::string& title) { Unbuilt(); }
    Ptr<Node> NodeCenter() const { return Unbuilt(); }
};

// The pilots' pages of the refit centre and of the handbook.
inline Ref<UIItem> NewAfCenterPilotView() { return Unbuilt(); }
inline Ref<UIItem> NewAfPilotHandBookPanel() { return Unbuilt(); }
