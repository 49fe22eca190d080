#pragma once
// Where members lend each other heroes for real-time battles.

#include "engine/core/Unbuilt.h"
#include "ui/core/UIObject.h"

class AllianceRtsWarAssistsView : public UIItem {
public:
    AllianceRtsWarAssistsView() { SetAsset("alliancesystem"); }
    void ShowView() { Unbuilt(); }
};
