#pragma once
// A plane's six slots of equipment. On his own planes, red dots show where he can improve something.

#include "airforce/core/AirplaneInfo.h"
#include "ui/core/UIObject.h"

class AirplaneEquipListCell : public UIItem {
public:
    void SetData(const RefList<AirplaneEquipSlotInfo>& slots, Callback<Ref<AirplaneEquipSlotInfo>> action);

    // What a tap on an open slot does: on an empty one, and on one with a piece.
    static void OnEmptyAction(const AirplaneEquipSlotInfo& slot);
    static void OnShowEquipInfoView(const AirplaneEquipSlotInfo& slot);
};
