#pragma once
// The player's VIP level, and what it brings while it is active.

#include "progression/vip/VipDataProvider.h"

enum class EnumResItemType : int32_t;

class VipSystem : public KelBaseSystem {
public:
    explicit VipSystem(KelSystemManager& manager)
        : KelBaseSystem(manager), DataProvider(*AddController<VipDataProvider>(this)) {}

    VipDataProvider& DataProvider;
    // ShowUseToolViewIconText of the items, under a VipUseToolActiveData or a VipUseToolTopIconTextData.
    void ShowUseToolView(EnumResItemType itemType) { Unbuilt(); }
    void ShowVIPMainView(int32_t jumpPage) { Unbuilt(); }
};
