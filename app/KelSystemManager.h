#pragma once
// Creates the game's systems, finds them, and drives their lifecycle. SystemList.h lists them; SystemRegistration.cpp
// defines the order in which they are created.

#include <functional>
#include <map>
#include <typeindex>

#include "app/KelBaseSystem.h"
#include "app/SystemList.h"
#include "engine/core/SafeAction.h"

enum class SystemStatus { OnUnloaded = 0, OnLoaded = 1, OnInitialized = 2 };
enum class EnumSystemEventType { ConfigDatabaseLoaded = 0, AllSystemsLoaded = 1, AllSystemsInitialized = 2 };

// One row of the registration table.
struct SystemRegistration {
    std::type_index type;
    int order;     // lower ones are installed first; among equals, the earlier row
    int preLogin;  // its place among the systems that exist before the login; 0 for all others
    Ref<KelBaseSystem> (*make)(KelSystemManager&);
    void (*assign)(KelSystemManager&, Ptr<KelBaseSystem>);  // with none, the getter returns none again
};

class KelSystemManager : public Counted {
public:
    explicit KelSystemManager(std::vector<SystemRegistration> registrations);

#define KEL_SYSTEM_GETTER(Class, Getter) \
    Ptr<Class> Getter() const { return m##Getter; }
    KEL_SYSTEMS(KEL_SYSTEM_GETTER)
#undef KEL_SYSTEM_GETTER

    // ---- start-up ----
    void LazyInit();  // makes and loads the systems that the login needs; those that exist stay
    int GetSupportedSystemCount() const { return static_cast<int>(mOrdered.size()); }
    void InstallSystemByIndex(int index);  // makes it, or resumes a paused one
    void PreloadSystemByIndex(int index);  // loads it; after the last one all get OnAllSystemsLoaded
    void TriggerEvent(EnumSystemEventType event);

    // ---- relogin. Asked from inside a frame call, it runs right after the loop over the systems ----
    void AboutToDismissNonPermanentSystems();
    void DismissNonPermanentSystems(bool thenRecreate, Callback<> callback);
    // Unloads the named ones; all others stay and get the next server's data.
    void QuickDismissNonPermanentSomeSystems(Callback<> callback, std::vector<std::type_index> types);
    void UnInstall(std::type_index type);
    void UnRegisterAllPushHandler();
    bool IsMinUpadte_CriticalData = false;  // a quick relogin is going on

    // ---- frames and pauses ----
    void Update();
    void LateUpdate();
    void FixedUpdate();
    void PauseAll(bool pause);

    // Calls an action on every live system, each under a guard. `what` names the step in the log.
    void ForeachSystemRoutine(const char* what, const std::function<void(KelBaseSystem&)>& action);
    Ptr<KelBaseSystem> GetSystemByType(std::type_index type) const;

    // Can outlive the systems of its type: it reports the one that exists now.
    template <class System>
    SafeAction<SystemStatus>& ObserveSystemStatus() {
        return mStatusListeners[typeid(System)];
    }
    void NotifySystemStatusChanaged(KelBaseSystem& system, SystemStatus status);

private:
    template <class System>
    friend struct SystemSlot;

    void Acquire(const SystemRegistration& registration);
    const SystemRegistration* FindRegistration(std::type_index type) const;
    void EndWalk();
    bool Defer(std::function<void()> job);  // false: no loop over the systems runs, so do it now

#define KEL_SYSTEM_FIELD(Class, Getter) Ref<Class> m##Getter;
    KEL_SYSTEMS(KEL_SYSTEM_FIELD)
#undef KEL_SYSTEM_FIELD

    std::vector<SystemRegistration> mOrdered;  // in the order of installing
    std::vector<Ref<KelBaseSystem>> mLive;     // in the order of making
    std::map<std::type_index, SafeAction<SystemStatus>> mStatusListeners;
    std::vector<std::function<void()>> mDeferred;
    int mWalking = 0;  // loops over the systems that run now, one inside the other
};

// The manager of the running game. Throws NoneError before there is one.
KelSystemManager& Systems();
bool HasSystems();
