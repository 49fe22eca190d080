/*
 * Keeps the registrations in the order of installing and the live systems in the order of making.
 * Acquire() and UnInstall() change the second list and set or clear the matching getter along with
 * it. Start-up goes through the registrations by index, first installing, then preloading, while a
 * relogin removes systems and calls LazyInit() to bring back those that the login needs. Walks
 * over the live systems are counted, so that a relogin asked from within one waits until the
 * outermost has ended.
 */
#include "app/KelSystemManager.h"

#include "engine/core/LiveObjects.h"
#include "engine/core/Log.h"
#include "engine/core/Sort.h"
#include "engine/time/Clock.h"
#include "foundation/basic/logging/CriticalEvent.h"

KelSystemManager::KelSystemManager(std::vector<SystemRegistration> registrations) : mOrdered(std::move(registrations)) {
    // Indexes count in this sorted order: index 0 is the system with the lowest order, whatever
    // its row in the table.
    SortByKey(mOrdered, [](const auto& each) { return each.order; });
}

// ---- making ----

const SystemRegistration* KelSystemManager::FindRegistration(std::type_index type) const {
    for (const SystemRegistration& each : mOrdered)
        if (each.type == type) return &each;
    return nullptr;
}

// Finds a system for as long as it is in mLive, even if it has been unloaded already. The relogin
// relies on that.
Ptr<KelBaseSystem> KelSystemManager::GetSystemByType(std::type_index type) const {
    for (const Ref<KelBaseSystem>& system : mLive)
        if (system->Type() == type) return system;
    return nullptr;
}

// Does nothing for a type that already lives. The system joins mLive only when make has returned,
// so it can't be found by type while it is being made, and if make throws, the list stays as it
// was.
void KelSystemManager::Acquire(const SystemRegistration& registration) {
    if (GetSystemByType(registration.type) != nullptr) return;
    mLive.push_back(registration.make(*this));
    registration.assign(*this, mLive.back());
}

// Makes all of them before it loads the first, so that each can find the others while it loads.
// Places 2, 0 and 1 in the table give the order 1, 2; the 0 is left out. Load() is also called on
// those that existed before.
void KelSystemManager::LazyInit() {
    std::vector<Ref<KelBaseSystem>> systems;
    std::vector<SystemRegistration> preLogin = mOrdered;
    std::erase_if(preLogin, [](const auto& each) { return each.preLogin == 0; });
    SortByKey(preLogin, [](const auto& each) { return each.preLogin; });
    for (const SystemRegistration& each : preLogin) {
        Acquire(each);
        systems.push_back(GetSystemByType(each.type));
    }
    // Goes through its own list, because a Load() that makes another system would invalidate a
    // loop over mLive.
    for (const Ref<KelBaseSystem>& system : systems) system->Load();
}

void KelSystemManager::InstallSystemByIndex(int index) {
    if (index < 0 || index >= GetSupportedSystemCount()) return;
    Ptr<KelBaseSystem> system = GetSystemByType(mOrdered[index].type);
    if (system != nullptr)
        system->SetPaused(false);
    else
        Guard("installing " + TypeName(mOrdered[index].type), [&] { Acquire(mOrdered[index]); });
}

// The last index sends the event even if its own system doesn't exist. With 40 registrations that
// is index 39, so the caller has to go upwards and leave it for the end.
void KelSystemManager::PreloadSystemByIndex(int index) {
    if (index < 0 || index >= GetSupportedSystemCount()) return;
    if (Ptr<KelBaseSystem> system = GetSystemByType(mOrdered[index].type); system != nullptr) system->Load();
    if (index + 1 == GetSupportedSystemCount()) TriggerEvent(EnumSystemEventType::AllSystemsLoaded);
}

// Each event is a counted walk: a relogin that one system asks for in its handler waits until the
// others have heard the event too.
void KelSystemManager::TriggerEvent(EnumSystemEventType event) {
    switch (event) {
        case EnumSystemEventType::ConfigDatabaseLoaded:
            return ForeachSystemRoutine("config tables", [](KelBaseSystem& s) { s.OnConfigDatabaseLoaded(); });
        case EnumSystemEventType::AllSystemsLoaded:
            return ForeachSystemRoutine("all loaded", [](KelBaseSystem& s) { s.OnAllSystemsLoaded(); });
        case EnumSystemEventType::AllSystemsInitialized:
            return ForeachSystemRoutine("all initialized", [](KelBaseSystem& s) { s.OnAllSystemsInitialized(); });
    }
}

// ---- walks ----

void KelSystemManager::ForeachSystemRoutine(const char* what, const std::function<void(KelBaseSystem&)>& action) {
    // The length is taken once. If 5 systems live and an action adds a sixth, the walk ends after
    // the fifth; if the list shrinks to 3, the second condition ends it there.
    ++mWalking;
    // An action may add systems, which come next time, or remove some.
    for (size_t i = 0, count = mLive.size(); i < count && i < mLive.size(); ++i) {
        // This reference keeps the system alive if the action removes it from mLive.
        Ref<KelBaseSystem> system = mLive[i];
        try {
            action(*system);
        } catch (const std::exception& error) {
            Log::Caught(system->SystemName() + ", " + what, error);
        }
    }
    EndWalk();
}

// Only the outermost walk runs the jobs: with one walk inside another the counter goes 1, 2, 1, 0,
// and they start at 0. The list is emptied first, because a job may walk over the systems itself,
// and the end of that walk would otherwise run the same jobs again.
void KelSystemManager::EndWalk() {
    --mWalking;
    if (mWalking > 0) return;
    for (const auto& job : std::exchange(mDeferred, {})) Guard("a relogin", job);
}

// If this returns true, the job has been kept for later, and the caller must return without doing
// the work.
bool KelSystemManager::Defer(std::function<void()> job) {
    if (mWalking == 0) return false;
    mDeferred.push_back(std::move(job));
    return true;
}

void KelSystemManager::Update() {
    // The frame time is read once, before the walk, so all systems get the same value.
    ForeachSystemRoutine("update", [delta = static_cast<float>(Clock::FrameTime())](KelBaseSystem& system) {
        if (system.IsRunning()) system.OnUpdate(delta);
    });
}

void KelSystemManager::LateUpdate() {
    ForeachSystemRoutine("late update", [delta = static_cast<float>(Clock::FrameTime())](KelBaseSystem& system) {
        if (system.IsRunning()) system.OnLateUpdate(delta);
    });
}

// Passes the constant step instead of the time that the last frame took.
void KelSystemManager::FixedUpdate() {
    ForeachSystemRoutine("fixed update", [](KelBaseSystem& system) {
        if (system.IsRunning()) system.OnFixedUpdate(static_cast<float>(Clock::StepFrame));
    });
}

// Uses a copy of the list, as a system may make or remove others when it is paused. This loop
// isn't counted in mWalking, so by itself it doesn't put off a relogin.
void KelSystemManager::PauseAll(bool pause) {
    for (const Ref<KelBaseSystem>& system : std::vector(mLive)) system->SetPaused(pause);
}

// ---- relogin. Its steps stand in the reports of crashes ----

namespace {
void Trace(const char* step) { CriticalEvent::Trace(CriticalEventType::System, step); }
}  // namespace

void KelSystemManager::AboutToDismissNonPermanentSystems() {
    for (const Ref<KelBaseSystem>& system : std::vector(mLive))
        if (!system->AlwaysAliveOnRunning())
            Guard("a coming relogin", [&] { system->OnAboutToDismissNonPermanentSystems(); });
}

// The new systems are made after the old ones are gone, since Acquire() would otherwise find the
// old ones and make nothing. The callback comes after that and can use the new ones. If the call
// is put off, the lambda holds copies of the arguments, because the caller's own may be gone by
// then.
void KelSystemManager::DismissNonPermanentSystems(bool thenRecreate, Callback<> callback) {
    if (Defer([=, this] { DismissNonPermanentSystems(thenRecreate, callback); })) return;
    Trace("DismissNonPermanentSystems.begin");
    std::vector<Ref<KelBaseSystem>> dismissed;  // they can be found until all are unloaded, as they call each other
    for (const Ref<KelBaseSystem>& system : std::vector(mLive)) {
        if (system->AlwaysAliveOnRunning()) continue;
        system->Unload();
        dismissed.push_back(system);
    }
    // UnInstall() calls Unload() once more on each system, so Unload() has to bear being repeated.
    for (const Ref<KelBaseSystem>& system : dismissed) UnInstall(system->Type());
    Trace("DismissNonPermanentSystems.Unload.finished");
    if (thenRecreate) LazyInit();
    // This step is also traced if nothing was to be made again.
    Trace("DismissNonPermanentSystems.LazyInit.finished");
    if (callback) callback();
    Trace("DismissNonPermanentSystems.end");
}

// Named types that don't live or are permanent are passed over. LazyInit() brings back only those
// with a place before the login; any other named system stays away until it is installed by its
// index.
void KelSystemManager::QuickDismissNonPermanentSomeSystems(Callback<> callback, std::vector<std::type_index> types) {
    if (Defer([=, this] { QuickDismissNonPermanentSomeSystems(callback, types); })) return;
    Trace("QuickDismissNonPermanentSomeSystems.begin");
    for (std::type_index type : types)
        if (Ptr<KelBaseSystem> system = GetSystemByType(type); system != nullptr && !system->AlwaysAliveOnRunning())
            UnInstall(type);
    // Comes before LazyInit(), so the systems made anew don't get this call. Jobs put off during
    // this walk run at its end, thus also before LazyInit().
    ForeachSystemRoutine("a quick relogin", [](KelBaseSystem& system) { system.OnPreReLogin(); });
    LazyInit();
    if (callback) callback();
    Trace("QuickDismissNonPermanentSomeSystems.end");
}

// The local reference keeps the system alive until the getter is cleared. It is unloaded while it
// can still be found, and a type without a live system is ignored.
void KelSystemManager::UnInstall(std::type_index type) {
    Ref<KelBaseSystem> system = GetSystemByType(type);
    if (system == nullptr) return;
    system->Unload();
    std::erase(mLive, system);
    if (const SystemRegistration* registration = FindRegistration(type)) registration->assign(*this, nullptr);
}

// Loops over mLive itself, so ForgetPushHandlers() must not make or remove systems.
void KelSystemManager::UnRegisterAllPushHandler() {
    for (const Ref<KelBaseSystem>& system : mLive) system->ForgetPushHandlers();
}

void KelSystemManager::NotifySystemStatusChanaged(KelBaseSystem& system, SystemStatus status) {
    // A lookup with find() adds no entry for types that nobody observes.
    auto listeners = mStatusListeners.find(system.Type());
    if (listeners != mStatusListeners.end())
        Guard("a change of " + system.SystemName(), [&] { listeners->second.Invoke(status); });
}
