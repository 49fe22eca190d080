/*
 * Checks the manager's order of calls and its relogins with three small systems that log their
 * hooks by number. Called writes to the shared list calls and throws for the names in failing, so
 * a test compares whole sequences and can break a logged step. LazyInit loads the systems with a
 * place before the login, InstallAll brings in the rest and initializes all three, and a test then
 * updates, pauses or dismisses them.
 */
#include <set>

#include "app/KelSystemManager.h"
#include "engine/test/EngineTest.h"

namespace {

std::vector<std::string> calls;
std::set<std::string> failing;

// Logs before it throws, so that a failing step still shows in the expected sequence.
void Called(const std::string& call) {
    calls.push_back(call);
    if (failing.count(call)) throw std::runtime_error("fault in " + call);
}

template <int N>
struct Controller : KelSystemController<KelBaseSystem> {
    using KelSystemController::KelSystemController;
    void OnUnloaded() override { Called("controller" + std::to_string(N) + ".unload"); }
};

template <int N, bool Permanent = false>
struct System : KelBaseSystem {
    Ref<Controller<N>> controller;
    std::function<void()> inUpdate;
    explicit System(KelSystemManager& manager) : KelBaseSystem(manager, Permanent) {
        controller = AddController<Controller<N>>(static_cast<KelBaseSystem*>(this));
    }
    static std::string Name(const char* hook) { return std::to_string(N) + "." + hook; }
    void OnLoaded() override { Called(Name("load")); }
    bool OnInitialize(const SFSObject*) override {
        Called(Name(IsInitialized() ? "init again" : "init"));
        return true;
    }
    void UpadteCriticalData(const SFSObject*) override { Called(Name("critical")); }
    void OnAddPushCommandHandler() override { Called(Name("push")); }
    void OnUnloaded() override { Called(Name("unload")); }
    void OnUpdate(float) override {
        Called(Name("update"));
        // Emptied before the call, so the action runs in one update only, even if it leads to
        // another.
        if (inUpdate) std::exchange(inUpdate, nullptr)();
    }
};

template <class S>
SystemRegistration Row(int order, int preLogin = 0) {
    // The last function would store the system in a field of the manager, as in RegisterSystem;
    // these systems have none, so it does nothing.
    return {typeid(S), order, preLogin, [](KelSystemManager& m) -> Ref<KelBaseSystem> { return Make<S>(m); },
            [](KelSystemManager&, Ptr<KelBaseSystem>) {}};
}

using First = System<1>;
using Second = System<2>;
using Lasting = System<3, true>;

class SystemManagerTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        // Second has the lowest order but no place before the login, so LazyInit leaves it out,
        // while Lasting with place 1 comes before First with 2.
        mManager = Make<KelSystemManager>(std::vector{Row<First>(100, 2), Row<Second>(30), Row<Lasting>(100, 1)});
        calls.clear();
        failing.clear();
    }
    void TearDown() override {
        mManager = nullptr;
        EngineTest::TearDown();
    }
    void InstallAll() {
        for (int i = 0; i < mManager->GetSupportedSystemCount(); ++i) mManager->InstallSystemByIndex(i);
        for (int i = 0; i < mManager->GetSupportedSystemCount(); ++i) mManager->PreloadSystemByIndex(i);
        for (std::type_index type : std::vector<std::type_index>{typeid(First), typeid(Second), typeid(Lasting)})
            mManager->GetSystemByType(type)->Initialize(nullptr);
    }
    using Calls = std::vector<std::string>;
    Ref<KelSystemManager> mManager;
};

TEST_F(SystemManagerTest, InstallsByOrderAndInitializesOnce) {
    mManager->LazyInit();
    EXPECT_EQ(std::exchange(calls, {}), (Calls{"3.load", "1.load"}));
    InstallAll();
    EXPECT_EQ(std::exchange(calls, {}), (Calls{"2.load", "1.init", "1.push", "2.init", "2.push", "3.init", "3.push"}));
    mManager->GetSystemByType(typeid(First))->Initialize(nullptr);
    mManager->IsMinUpadte_CriticalData = true;
    mManager->GetSystemByType(typeid(First))->Initialize(nullptr);
    // The first repeat logs nothing. With the flag set, the second one runs the hook again and
    // passes the critical data, but adds no push handlers.
    EXPECT_EQ(std::exchange(calls, {}), (Calls{"1.init again", "1.critical"}));
    mManager->PauseAll(true);
    mManager->Update();
    mManager->PauseAll(false);
    mManager->Update();
    // Updates follow the order in which the systems came in, 3 and 1 from LazyInit and then 2, and
    // the paused Update adds nothing.
    EXPECT_EQ(calls, (Calls{"3.update", "1.update", "2.update"}));
}

// Whatever fails on the way, a relogin asked from inside an update runs to its end after the walk.
TEST_F(SystemManagerTest, ReloginFromInsideAnUpdateSurvivesFaults) {
    mManager->LazyInit();
    InstallAll();
    calls.clear();
    failing = {"3.update", "controller1.unload", "1.unload"};
    std::vector<SystemStatus> heard;
    mManager->ObserveSystemStatus<First>().AddListener([&](SystemStatus status) { heard.push_back(status); });
    int called = 0, ended = 0;
    Ref<First> first = Cast<First>(mManager->GetSystemByType(typeid(First)));
    Disposable(Callback<>([&] { ++ended; })).AddTo(first->Disposables());
    first->inUpdate = [&] { mManager->DismissNonPermanentSystems(true, [&] { ++called; }); };
    mManager->Update();
    // The fault in 3.update and the request made in 1.update don't keep 2.update from running.
    // Only then are 1 and 2 unloaded, each controller before its system, and 1 is loaded again
    // because it has a place before the login.
    EXPECT_EQ(calls, (Calls{"3.update", "1.update", "2.update", "controller1.unload", "1.unload", "controller2.unload",
                            "2.unload", "1.load"}));
    EXPECT_EQ(called, 1);
    EXPECT_EQ(ended, 1);
    EXPECT_EQ(heard, (std::vector{SystemStatus::OnUnloaded, SystemStatus::OnLoaded}));
    EXPECT_TRUE(mManager->GetSystemByType(typeid(Second)) == nullptr);
    EXPECT_NE(mManager->GetSystemByType(typeid(First)), first);
    EXPECT_TRUE(mManager->GetSystemByType(typeid(Lasting)) != nullptr);
}

TEST_F(SystemManagerTest, QuickReloginReplacesOnlyWhatIsNamed) {
    mManager->LazyInit();
    InstallAll();
    Ptr<KelBaseSystem> second = mManager->GetSystemByType(typeid(Second));
    mManager->QuickDismissNonPermanentSomeSystems(nullptr, {typeid(First), typeid(Lasting)});
    EXPECT_EQ(mManager->GetSystemByType(typeid(Second)), second);
    // Lasting is named too, but being permanent it stays initialized; First comes back as a new
    // system that isn't.
    EXPECT_TRUE(mManager->GetSystemByType(typeid(Lasting))->IsInitialized());
    EXPECT_FALSE(mManager->GetSystemByType(typeid(First))->IsInitialized());
}

}  // namespace
