#pragma once
// The bases of the game's systems and of the controllers that a system owns. A system is one long-lived object for each
// game area; KelSystemManager drives its life:
//
//   constructed, with its controllers -> loaded -> initialized with the server's data (frame calls begin) -> any number
//   of pauses, new data and moves to front and back -> unloaded
//
// The work is done in the hooks and in the controllers. Each hook is called under a guard of its own.

#include <string>
#include <typeindex>
#include <vector>

#include "engine/core/Disposable.h"

class KelSystemManager;
class SFSObject;
class SystemDebugReport;
enum class EnumSystemDebugReportStyle;

class ISystemController {
public:
    virtual ~ISystemController() = default;
    virtual DisposableGroup& Disposables() = 0;
    virtual void Load() = 0;
    virtual void Unload() = 0;
    virtual void BringToFront() = 0;
    virtual void SendToBack() = 0;
};

class KelBaseSystem : public Counted {
public:
    // Only a permanent system outlives a relogin.
    explicit KelBaseSystem(KelSystemManager& manager, bool isPermanent = false);

    // ---- hooks ----
    virtual void OnAddPushCommandHandler() {}                  // subscribes the server's pushes, into Disposables
    virtual void OnPreReLogin() {}                             // what it keeps survives a quick relogin
    virtual void UpadteCriticalData(const SFSObject* data) {}  // data of the next server, in a quick relogin
    virtual void OnLoaded() {}
    virtual void OnConfigDatabaseLoaded() {}
    virtual void OnAllSystemsLoaded() {}
    // Without data the system initializes itself. false: it has no frame calls yet, and awaits further data.
    virtual bool OnInitialize(const SFSObject* data) { return true; }
    virtual void OnAllSystemsInitialized() {}
    virtual void OnUnloaded() {}
    virtual void OnUpdate(float delta) {}  // called while loaded, initialized and not paused
    virtual void OnLateUpdate(float delta) {}
    virtual void OnFixedUpdate(float delta) {}
    virtual void OnSystemPaused() {}
    virtual void OnSystemResumed() {}
    virtual void OnAboutToDismissNonPermanentSystems() {}  // a frame before a normal relogin
    virtual void OnPreBringToFront() {}
    virtual void OnBringToFront() {}
    virtual void OnSendToBack() {}
    virtual void OnPostSendToBack() {}
    virtual void OnQueryDebugReport(SystemDebugReport& report) {}

    // ---- driven by the manager, and by scene states ----
    void Load();
    void Unload();
    void Initialize(const SFSObject* data);
    void BringToFront();
    void SendToBack();
    void SetPaused(bool pause);
    SystemDebugReport QueryDebugReport(EnumSystemDebugReportStyle style);

    KelSystemManager& Manager() const { return mManager; }
    DisposableGroup& Disposables() { return mDisposables; }
    std::type_index Type() const { return typeid(*this); }
    std::string SystemName() const;
    bool IsLoaded() const { return mLoaded; }
    bool IsPaused() const { return mPaused; }
    bool IsInitialized() const { return mInitialized; }
    bool IsInFront() const { return mInFront; }  // or was once: SendToBack doesn't end it
    bool AlwaysAliveOnRunning() const { return mPermanent; }
    bool IsRunning() const { return mLoaded && mInitialized && !mPaused; }
    void BindController(Ref<Counted> owned, ISystemController& controller);
    void ForgetPushHandlers() { mPushesAdded = false; }  // the next Initialize adds them anew

private:
    struct BoundController {
        Ref<Counted> owned;
        ISystemController* controller;
    };

    KelSystemManager& mManager;
    DisposableGroup mDisposables;
    std::vector<BoundController> mControllers;
    bool mPermanent, mLoaded = false, mPaused = false, mInitialized = false, mInFront = false;
    bool mPushesAdded = false, mInitializedTold = false;
};

// A system makes its controllers in its constructor:
//     heads = AddController<HeadController>(this);
template <class System>
class KelSystemController : public Counted, public ISystemController {
public:
    explicit KelSystemController(System& system) : mParentSystem(system) {}

    DisposableGroup& Disposables() override { return mDisposables; }
    void Load() override { OnLoaded(); }
    void Unload() override {
        OnUnloaded();
        mDisposables.Clear();
    }
    void BringToFront() override {
        mIsInFront = true;
        OnBringToFront();
    }
    void SendToBack() override {
        mIsInFront = false;
        OnSendToBack();
    }

protected:
    virtual void OnLoaded() {}
    virtual void OnUnloaded() {}
    virtual void OnBringToFront() {}
    virtual void OnSendToBack() {}

    System& mParentSystem;   // its owner
    bool mIsInFront = true;  // until its system is first sent to the back; no controller reads it yet

private:
    DisposableGroup mDisposables;
};

// For a system's constructor: makes a controller and binds it.
template <class Controller, class System, class... Args>
Ref<Controller> AddController(System* system, Args&&... args) {
    Ref<Controller> controller = Make<Controller>(*system, std::forward<Args>(args)...);
    system->BindController(controller, *controller);
    return controller;
}
