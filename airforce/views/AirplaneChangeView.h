#pragma once
// Where the plane for a march or a guard post is chosen.

#include "airforce/core/AirplaneInfo.h"
#include "engine/core/Unbuilt.h"

enum class EnumAirplaneChangeViewType { Troop, Formation, Guard_Economic, Guard_Defense, Formation_InWorldArena };

class AirplaneChangeView {
public:
    static void Open(EnumAirplaneChangeViewType viewType, const Ref<AirplaneInfo>& plane,
                     Callback<Ref<AirplaneInfo>> onConfirm = nullptr, Callback<> onDemount = nullptr) {
        Unbuilt();
    }
};
