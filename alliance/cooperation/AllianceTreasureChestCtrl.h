#pragma once
// The chests that members of an alliance dig for.

#include "app/KelBaseSystem.h"
#include "engine/core/Unbuilt.h"
#include "engine/reactive/ReactiveProperty.h"
#include "net/SFSObject.h"

class AllianceSystem;

class AllianceTreasureChestCtrl : public KelSystemController<AllianceSystem> {
public:
    using KelSystemController::KelSystemController;

    static int32_t AllianceTreasureBoxUnlockLV() { return Unbuilt(); }  // of the main building
    bool TreasureBoxUnlock() const { return Unbuilt(); }
    int64_t JoinAllianceTimeLimit = 0;  // seconds that a new member waits
    ReactiveProperty<bool> CanFreeTransport;
    ReactiveProperty<int32_t> CanFreeTransportCount, MyChestCanRewardCount, HelpChestCanRewardCount;
    ReactiveProperty<int64_t> AutoRefreshLeftTime;

    void RequestTreasureBoxTipsData() { Unbuilt(); }
    void RequestTreasureChestListData() { Unbuilt(); }
    void RequestMyTreasureBoxList() { Unbuilt(); }
    void RequestHelpTreasureBoxList() { Unbuilt(); }
    void InitHelpTreasureBoxListByPushInit(const SFSArray& chests) { Unbuilt(); }
    void HandlerOthersTransportRequest(const SFSObject& data) { Unbuilt(); }
};
