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

class BusinessmenActivity : public GameActivity<DefaultActivityInfo> {
public:
    void ShowView() { Unbuilt(); }
};
