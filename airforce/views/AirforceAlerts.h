#pragma once
// What explains a part of the air force, for other features; and a row of its lists of pilots.

#include "engine/core/Unbuilt.h"
#include "ui/core/UIObject.h"

class PilotInfo;
struct PilotConfigLine;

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
