#pragma once
// What explains a part of the air force, for other features; and a row of its lists of pilots.

#include "engine/core/Unbuilt.h"
#include "ui/core/UIObject.h"

class AirforceComponentInfo;
class PilotInfo;
struct PilotConfigLine;

// A CommonObjectTipView with the component's name, its effect and an AfSimpleComponentCell. It is no longer new then.
inline void ShowAfComponentInfoSimpleAlert(AirforceComponentInfo& info) { Unbuilt(); }
// A UITitleAlertView under the pilot's name, around a PilotInfoView.
inline void ShowAfPilotInfoSimpleAlert(const PilotConfigLine& config) { Unbuilt(); }

// An AirplanePilotCell that can be pressed and selected. Without a pilot it shows the empty seat.
class TablePilotCell : public UIItem {
public:
    Callback<Ref<TablePilotCell>> OnClickAction;
    void SetData(PilotInfo* pilotInfo) { Unbuilt(); }
    void SetClickEnable(bool value) { Unbuilt(); }
    void SetSelected(bool value) { Unbuilt(); }
};
