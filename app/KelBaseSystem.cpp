#include "app/KelBaseSystem.h"

#include "app/KelSystemManager.h"
#include "app/SystemDebugReport.h"
#include "engine/core/LiveObjects.h"
#include "engine/core/Log.h"

KelBaseSystem::KelBaseSystem(KelSystemManager& manager, bool isPermanent) : manager(manager), permanent(isPermanent) {}

std::string KelBaseSystem::SystemName() const { return TypeName(typeid(*this)); }

void KelBaseSystem::BindController(Ref<Counted> owned, ISystemController& controller) {
    controllers.push_back({std::move(owned), &controller});
}

// Loops that call hooks walk over copies, as a hook may unload the system.
void KelBaseSystem::Load() {
    if (loaded) return;
    initializedTold = false;  // for a second load, which the game never does: a relogin makes new systems
    loaded = true;
    Guard("loading " + SystemName(), [&] { OnLoaded(); });
    for (const BoundController& each : std::vector(controllers))
        Guard("loading a controller of " + SystemName(), [&] { each.controller->Load(); });
    manager.NotifySystemStatusChanaged(*this, SystemStatus::OnLoaded);
}

// Each step runs even if an earlier one failed: an error in one system must not stop a relogin.
void KelBaseSystem::Unload() {
    if (!loaded) return;
    for (const BoundController& each : std::exchange(controllers, {}))
        Guard("unloading a controller of " + SystemName(), [&] { each.controller->Unload(); });
    Guard("unloading " + SystemName(), [&] { OnUnloaded(); });
    manager.NotifySystemStatusChanaged(*this, SystemStatus::OnUnloaded);
    disposables.Dispose();  // also disposes whatever is added from now on, as nobody else would
    loaded = false;
}

void KelBaseSystem::Initialize(const SFSObject* data) {
    if (initialized && manager.IsMinUpadte_CriticalData) {
        Guard("new data of " + SystemName(), [&] { UpadteCriticalData(data); });
    } else {
        Guard("initializing " + SystemName(), [&] { initialized = OnInitialize(data); });
        if (initialized && !std::exchange(initializedTold, true))
            manager.NotifySystemStatusChanaged(*this, SystemStatus::OnInitialized);
    }
    if (!std::exchange(pushesAdded, true))
        Guard("push handlers of " + SystemName(), [&] { OnAddPushCommandHandler(); });
}

void KelBaseSystem::BringToFront() {
    OnPreBringToFront();
    for (const BoundController& each : std::vector(controllers)) each.controller->BringToFront();
    OnBringToFront();
    inFront = true;
}

void KelBaseSystem::SendToBack() {
    if (!inFront) return;
    for (const BoundController& each : std::vector(controllers)) each.controller->SendToBack();
    OnSendToBack();
    OnPostSendToBack();
}

SystemDebugReport KelBaseSystem::QueryDebugReport(EnumSystemDebugReportStyle style) {
    SystemDebugReport report(*this, style);
    OnQueryDebugReport(report);
    return report;
}

void KelBaseSystem::SetPaused(bool pause) {
    if (paused == pause) return;
    paused = pause;
    Guard("pausing " + SystemName(), [&] { pause ? OnSystemPaused() : OnSystemResumed(); });
}
