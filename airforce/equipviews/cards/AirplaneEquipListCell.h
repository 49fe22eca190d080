#pragma once
// A plane's six slots of equipment. Those of his own planes have a red dot where something can be done.

#include "airforce/core/AirplaneInfo.h"
#include "ui/core/UIObject.h"

class AirplaneEquipListCell : public UIItem {
public:
    AirplaneEquipListCell() { SetAsset("airplanesystem"); }
    void SetData(const RefList<AirplaneEquipSlotInfo>& slots, Callback<Ref<AirplaneEquipSlotInfo>> action);

    // What a tap on an open slot leads to.
    static void OnEmptyAction(const AirplaneEquipSlotInfo& slot);
    static void OnShowEquipInfoView(const AirplaneEquipSlotInfo& slot);
};
