#include "app/KelBaseSystem.h"

#include "app/KelSystemManager.h"
#include "app/SystemDebugReport.h"
#include "engine/core/LiveObjects.h"
#include "engine/core/Log.h"

KelBaseSystem::KelBaseSystem(KelSystemManager& manager, bool isPermanent)
    : mManager(manager), mPermanent(isPermanent) {}

std::string KelBaseSystem::SystemName() const { return TypeName(typeid(*this)); }

void KelBaseSystem::BindController(Ref<Counted> owned, ISystemController& controller) {
    mControllers.push_back({std::move(owned), &controller});
}

// Loops that call hooks walk over copies, as a hook may unload the system.
void KelBaseSystem::Load() {
    if (mLoaded) return;
    mInitializedTold = false;  // for a second load, which the game never does: a relogin makes new systems
    mLoaded = true;
    Guard("loading " + SystemName(), [&] { OnLoaded(); });
    for (const BoundController& each : std::vector(mControllers))
        Guard("loading a controller of " + SystemName(), [&] { each.controller->Load(); });
    mManager.NotifySystemStatusChanaged(*this, SystemStatus::OnLoaded);
}

// Each step runs even if an earlier one failed: an error in one system must not stop a relogin.
void KelBaseSystem::Unload() {
    if (!mLoaded) return;
    for (const BoundController& each : std::exchange(mControllers, {}))
        Guard("unloading a controller of " + SystemName(), [&] { each.controller->Unload(); });
    Guard("unloading " + SystemName(), [&] { OnUnloaded(); });
    mManager.NotifySystemStatusChanaged(*this, SystemStatus::OnUnloaded);
    mDisposables.Dispose();  // also disposes whatever is added from now on, as nobody else would
    mLoaded = false;
}

void KelBaseSystem::Initialize(const SFSObject* data) {
    if (mInitialized && mManager.IsMinUpadte_CriticalData) {
        Guard("new data of " + SystemName(), [&] { UpadteCriticalData(data); });
    } else {
        Guard("initializing " + SystemName(), [&] { mInitialized = OnInitialize(data); });
        if (mInitialized && !std::exchange(mInitializedTold, true))
            mManager.NotifySystemStatusChanaged(*this, SystemStatus::OnInitialized);
    }
    if (!std::exchange(mPushesAdded, true))
        Guard("push handlers of " + SystemName(), [&] { OnAddPushCommandHandler(); });
}

void KelBaseSystem::BringToFront() {
    OnPreBringToFront();
    for (const BoundController& each : std::vector(mControllers)) each.controller->BringToFront();
    OnBringToFront();
    mInFront = true;
}

void KelBaseSystem::SendToBack() {
    if (!mInFront) return;
    for (const BoundController& each : std::vector(mControllers)) each.controller->SendToBack();
    OnSendToBack();
    OnPostSendToBack();
}

SystemDebugReport KelBaseSystem::QueryDebugReport(EnumSystemDebugReportStyle style) {
    SystemDebugReport report(*this, style);
    OnQueryDebugReport(report);
    return report;
}

void KelBaseSystem::SetPaused(bool pause) {
    if (mPaused == pause) return;
    mPaused = pause;
    if (pause)
        Guard("pausing " + SystemName(), [&] { OnSystemPaused(); });
    else
        Guard("resuming " + SystemName(), [&] { OnSystemResumed(); });
}
