#pragma once
// What the towers earn by and by, with the player there or away.

#include "app/KelBaseSystem.h"
#include "config/types/ResourceType.h"
#include "engine/core/Unbuilt.h"
#include "engine/math/Vector.h"
#include "ui/items/ItemPresenterInfo.h"

class TDSystem;

class TDHangUpDataProvider : public KelSystemController<TDSystem> {
public:
    using KelSystemController::KelSystemController;

    void ParseHangUpInfo(const SFSObject& reply) { Unbuilt(); }
    void SyncResources(EnumWorldResourceType type) { Unbuilt(); }
    RefList<ItemPresenterInfo> GetOnLineHangUpRewards() { return Unbuilt(); }
    void HandleOnLineReward(Ptr<ItemPresenterInfo> reward, const Vector3& position, int32_t delayTime, bool addRes) {
        Unbuilt();
    }
};
