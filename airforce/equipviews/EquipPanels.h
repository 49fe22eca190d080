/*
 * Two thin panels that hand their data and click action on to the one cell they hold. That cell is
 * created in OnInitializeComponent, so SetData must come after it; until then the Ref is empty.
 */
#pragma once
// The panels of a plane's window that show its equipment and its components.

#include "airforce/equipviews/board/AirplaneTetrisView.h"
#include "airforce/equipviews/cards/AirplaneEquipListCell.h"
#include "airforce/views/PlaneItems.h"

class AirplaneEquipPanel : public AirplaneInfoPanel {
public:
    void SetData(const RefList<AirplaneEquipSlotInfo>& slots, Callback<Ref<AirplaneEquipSlotInfo>> action) {
        // The action moves on to the cell; the panel keeps no copy.
        mSlots->SetData(slots, std::move(action));
    }

private:
    void OnInitializeComponent() override;

    Ref<AirplaneEquipListCell> mSlots;
};

class AirplanePluginsPanel : public AirplaneInfoPanel {
public:
    void SetData(const Ref<AirplaneInfo>& plane, Callback<Ref<AirplaneInfo>> clickAction) {
        mPlugins->SetData(plane, std::move(clickAction));
    }

private:
    void OnInitializeComponent() override;

    Ref<AirplanePluginsCell> mPlugins;
};
