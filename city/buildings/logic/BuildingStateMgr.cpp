// What a building is doing, and how that is displayed (BuildingStateMgr in BuildingLogic.h).

#include "app/KelSystemManager.h"
#include "city/buildings/BuildingLogic.h"
#include "city/buildings/control/BuildingQueueHandlers.h"
#include "city/buildings/control/ModelQueueAttacher.h"
#include "city/queues/QueueSystem.h"

// Chooses the state by the kind of thing on the seat: a building asks its model, a bare seat asks
// its position, and a SpeBuilding is Normal. Until the target is ready to render, and for any
// other kind, it answers with the current state, so nothing changes.
EnumBuildingStates BuildingStateMgr::OnDecide() {
    if (!mTarget.ReadyToRender()) return CurState();
    switch (mTarget.HomeThingType) {
        case EnumHomeThingType::Building: return FromServerType();
        case EnumHomeThingType::BuildingBase: return FromSeat();
        case EnumHomeThingType::SpeBuilding: return EnumBuildingStates::Normal;
        default: return CurState();
    }
}

// Needs mModel to be set. UPGRADE alone isn't settled by the operation, because its queue tells
// whether the job still runs. An operation that isn't listed gives None, for which OnEnterState
// leaves the display alone.
EnumBuildingStates BuildingStateMgr::FromServerType() const {
    switch (mTarget.mModel->OperationType) {
        case EnumServerOpType::NORMAL: return EnumBuildingStates::Normal;
        case EnumServerOpType::UPGRADE: return FromQueue(*mTarget.mModel);
        case EnumServerOpType::PACKING: return EnumBuildingStates::Packing;
        case EnumServerOpType::UNPACKING: return EnumBuildingStates::UnPacking;
        default: return EnumBuildingStates::None;
    }
}

// The model isn't const because the uuid of the queue that was found is written back to it. A
// model without a uuid of its own returns before any queue is looked for.
EnumBuildingStates BuildingStateMgr::FromQueue(BuildingModel& model) const {
    if (model.UUID.empty()) return EnumBuildingStates::PreBuilding;
    Ptr<QueueInfo> queue = ModelQueueAttacher::QueueOf(model);
    // Each job attaches its queue when it begins (UpgradeQueueHandler). This finds one that was detached since.
    if (!queue) queue = ModelQueueAttacher::UpgradeQueueOf(model);
    // Without a queue, or with one that isn't running, the building is drawn as Normal even though
    // its operation is still UPGRADE.
    if (!queue) return EnumBuildingStates::Normal;
    model.QueueUUid = queue->Uuid;
    // Finished troops are collected before an upgrade starts (BuildController::TryUpgrade).
    if (queue->IsInCollectState()) Log::Error("A building in a wrong state: {0}", model.ToString());
    if (!queue->IsRunning()) return EnumBuildingStates::Normal;
    Ptr<UpgradeQueueHandler> handler = Cast<UpgradeQueueHandler>(queue->Handler);
    // Building needs a handler that reports construction; a queue whose handler isn't an
    // UpgradeQueueHandler counts as Upgrading.
    return handler && handler->IsConstruction() ? EnumBuildingStates::Building : EnumBuildingStates::Upgrading;
}

// Any position state besides Unopened and Opened ends as LockedBlank, so a new one would be drawn
// as locked.
EnumBuildingStates BuildingStateMgr::FromSeat() const {
    switch (mTarget.PModel->State()) {
        case EnumPosState::Unopened: return EnumBuildingStates::UnOpendedBlank;
        case EnumPosState::Opened: return EnumBuildingStates::OpenedBlank;
        default: return EnumBuildingStates::LockedBlank;
    }
}

// Copies the type from the model before anything else, so that the display switch and the HUD
// already work with the current type. A seat without a model keeps the type it had.
void BuildingStateMgr::OnEnterState(EnumBuildingStates state) {
    using Display = EnumBuildingDisplayState;
    if (mTarget.mModel != nullptr) mTarget.BuildingType = mTarget.mModel->Type;
    switch (state) {
        case EnumBuildingStates::OpenedBlank: mTarget.SwitchDisplayState(Display::UnlockedBlank); break;
        // The names of these two are swapped in EnumBuildingDisplayState.
        case EnumBuildingStates::UnOpendedBlank: mTarget.SwitchDisplayState(Display::LockedBlank); break;
        case EnumBuildingStates::LockedBlank: mTarget.SwitchDisplayState(Display::UnOpenedBlank); break;
        // The states called "Pre..." are only drawn: jobs begin at once, and our server's buildings all have a uuid.
        case EnumBuildingStates::PreBuilding:
        case EnumBuildingStates::Building: mTarget.SwitchDisplayState(Display::Creating); break;
        case EnumBuildingStates::Normal: mTarget.SwitchDisplayState(Display::Normal); break;
        case EnumBuildingStates::PreUpgrading:
        case EnumBuildingStates::Upgrading: mTarget.SwitchDisplayState(Display::Upgrading); break;
        case EnumBuildingStates::PrePacking:
        case EnumBuildingStates::Packing: mTarget.SwitchDisplayState(Display::Packing); break;
        case EnumBuildingStates::PreUnPacking:
        case EnumBuildingStates::UnPacking: mTarget.SwitchDisplayState(Display::UnPacking); break;
        default: break;
    }
    // Comes after the switch and runs for every state, even for those that fall to the default and
    // change no display.
    mTarget.ReloadHud(/*assetBundleUpdate=*/false);
}
