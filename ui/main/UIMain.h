/*
 * A bar view whose two methods both lead straight to Unbuilt().
 */
#pragma once
// The main screen.

#include "engine/core/Unbuilt.h"
#include "ui/bars/UIActionBarBaseView.h"

class UIMain : public UIActionBarBaseView {
public:
    Vector3 GetPowerSprPosition() const { return Unbuilt(); }
    void UIBuffItemRefreshCell() { Unbuilt(); }
};
