#pragma once
// The player's VIP level, and the windows around it.

#include "progression/vip/VipDataProvider.h"

enum class EnumResItemType : int32_t;

class VipSystem : public KelBaseSystem {
public:
    explicit VipSystem(KelSystemManager& manager)
        : KelBaseSystem(manager), DataProvider(*AddController<VipDataProvider>(this)) {}

    VipDataProvider& DataProvider;

    void ShowVIPMainView(int32_t jumpPage = 0);  // at the page of a level, if its levels have pages; 0: at his own
    void ShowVIPDetailView(int32_t level);
    void OnVipLevelUp(int32_t lastVipLevel, int32_t currentVipLevel);
    void ShowUseToolView(EnumResItemType itemType);  // the items that give VIP points, or VIP time

    bool OnInitialize(const SFSObject* data) override;
    void OnAllSystemsInitialized() override { DataProvider.SubscribeOtherSystemsInitialized(); }
};
