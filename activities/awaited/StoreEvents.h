#pragma once
// What others need of the events that sell and exchange, until those have folders of their own.

#include "activities/framework/GameActivity.h"
#include "app/KelBaseSystem.h"
#include "engine/core/Unbuilt.h"

class CentralizedStoreController : public KelSystemController<ActivitySystem> {
public:
    using KelSystemController::KelSystemController;
    void InitStoreItems() { Unbuilt(); }
};

class ActivityLightDark : public GameActivity<DefaultActivityInfo> {
public:
    void SendLightDarkItemInfoCommand() { Unbuilt(); }
    // Whether the active item's mission names this tile.
    bool IsMissionMonster(int32_t serverId, int32_t x, int32_t y) const { return Unbuilt(); }
    void OnAllSystemInitEnd() override {
        GameActivity::OnAllSystemInitEnd();
        if (CanShow()) SendLightDarkItemInfoCommand();
    }
};

class BusinessmenActivity : public GameActivity<DefaultActivityInfo> {
public:
    void ShowView() { Unbuilt(); }
};
