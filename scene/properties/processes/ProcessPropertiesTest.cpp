/*
 * Checks in which order, and how often, routines, processes, actions, checks and parts call back.
 * Most tests have them write a word into one shared list, let engine time pass, and then compare
 * and empty that list, so an expectation covers only what happened since the one before. The
 * routines run on a single runner object, made anew for each test. Words that are missing matter
 * as much as those that are there: they show what was stopped, replaced or never started.
 */
#include <gmock/gmock.h>

#include "engine/object/Node.h"
#include "engine/test/EngineTest.h"
#include "scene/properties/processes/ActionBaseProperty.h"
#include "scene/properties/processes/ActionProperty.h"
#include "scene/properties/processes/BindSetProperty.h"
#include "scene/properties/processes/ListCheckerProperty.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// With 0 seconds there is no wait, so `done` is called inside the very call that starts the
// routine; otherwise it comes in a later frame. Tests use both to reach the two ways an action can
// end.
Routine Work(Callback<> done, double seconds) {
    if (seconds > 0) co_await Wait::Seconds(seconds);
    done();
}

class ProcessPropertiesTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        runner = Node::Create("unit")->Add<RoutineObjectProperty>();
    }
    // The runner is let go before the engine that it lives in is torn down.
    void TearDown() override {
        runner = nullptr;
        EngineTest::TearDown();
    }
    // Reading empties the list, so two expectations in a row don't see the same words.
    std::vector<std::string> Calls() { return std::exchange(calls, {}); }
    Callback<> Says(const std::string& text) {
        return Callback<>([this, text] { calls.push_back(text); });
    }
    Routine Later(const std::string& text, double seconds = 0.1) { return Work(Says(text), seconds); }
    // The routine says the slot's own name, which makes the order of the words the order of the
    // slots.
    Ref<FunctionProperty> Slot(const std::string& name, double seconds = 0.1) {
        return Make<FunctionProperty>(name, Later(name, seconds));
    }

    Ref<RoutineObjectProperty> runner;
    std::vector<std::string> calls;
};

// ---- runs ----

TEST_F(ProcessPropertiesTest, ARoutineReplacesTheOneUnderItsKeyOrRunsBesideIt) {
    RoutineObjectProperty::Table<int32_t> mine, others;
    runner->StartCoroutine(1, Later("a"), mine, true);
    // Replaces "a", which is still waiting under key 1, while "c" then runs beside "b" because it
    // doesn't remove the last one.
    runner->StartCoroutine(1, Later("b"), mine, true);
    runner->StartCoroutine(1, Later("c"), mine, false);
    Run(0.2);
    EXPECT_THAT(Calls(), ElementsAre("b", "c"));
    // Both tables use key 1 on the same runner, so four routines wait at once; stopping one table
    // must end only its own two.
    for (auto* table : {&mine, &others})
        for (const char* name : {"d", "e"}) runner->StartCoroutine(1, Later(name), *table, false);
    runner->StopAllCoroutine(mine);
    EXPECT_EQ(mine.Count(), 0u);
    Run(0.2);
    EXPECT_THAT(Calls(), ElementsAre("d", "e")) << "those of another owner go on";

    // A disabled runner neither starts the routine nor notes it in the table.
    runner->SetEnabled(false);
    runner->StartCoroutine(1, Later("f"), mine, true);
    EXPECT_EQ(mine.Count(), 0u);
    runner->SetEnabled(true);
    runner->StartCoroutine(1, Later("g"), mine, true);
    // Unlike StopAllCoroutine, this takes no table: it ends whatever the runner has going.
    runner->StopAll();
    Run(0.2);
    EXPECT_THAT(Calls(), IsEmpty());
}

TEST_F(ProcessPropertiesTest, NamedSlotsRunInTheirOrderOrAlone) {
    auto process = Make<LinkedProcessProperty>();
    process->OnProcessEnd.AddListener(Says("end"));
    Ref<FunctionProperty> a = Slot("a"), twin = Slot("a");
    // Registering compares objects, not names: the second `a` is dropped, but `twin` gets a place
    // of its own, which makes three. "b" has no routine and is passed over in the run.
    for (const Ref<FunctionProperty>& each : {a, a, Make<FunctionProperty>("b"), twin}) process->RegisterProcess(each);
    EXPECT_EQ(process->ProcessCall().size(), 3u);
    EXPECT_TRUE(process->HasProcess("b"));
    EXPECT_FALSE(process->HasProcess("c"));
    process->OnProcessCall(runner);
    Run(0.15);
    EXPECT_THAT(Calls(), ElementsAre("a"));
    // At 0.15 s the twin, last in the row, is already running, so the new slot has to wait for the
    // next run.
    process->RegisterProcess(Slot("too late"));
    Run(0.15);
    EXPECT_THAT(Calls(), ElementsAre("a", "end"));

    // An unknown name starts nothing and reports no end.
    process->OnProcessCall(runner, "none");
    process->SetProcess("b", Later("old"));
    process->OnProcessCall(runner, "b");
    // The slot takes a new routine while "old" still waits; the next call by name replaces that
    // run, so only "new" speaks and only one end is reported.
    process->SetProcess("b", Later("new"));
    process->OnProcessCall(runner, "b");
    Run(0.2);
    EXPECT_THAT(Calls(), ElementsAre("new", "end"));

    process->SetProcess("b", Later("b", 0.3));
    process->OnProcessCall(runner);
    process->OnProcessCall(runner, "b");
    // Clearing stops the row as well as the run by name, and removes the listener, so not even
    // "end" is heard.
    process->Clear();
    Run(1);
    EXPECT_THAT(Calls(), IsEmpty());
}

TEST_F(ProcessPropertiesTest, KeyedSlotsRunInTheCallOrder) {
    auto process = Make<ProcessWithKeyProperty>();
    process->OnProcessEnd.AddListener(Says("end"));
    process->OnProcessCall(runner);
    EXPECT_THAT(Calls(), ElementsAre("end")) << "there is nothing to do";
    for (int key : {1, 2, 3}) process->RegisterProcess(key, Slot(std::to_string(key)));
    // The first slot of a key stays: "another" is never heard below.
    process->RegisterProcess(3, Slot("another"));
    process->SetCallOrder({3, 1});
    // The later order doesn't move 1 ahead of 3, and 7 has no slot, so nothing runs for it.
    process->SetCallOrder({1, 7});
    process->OnProcessCall(runner);
    Run(0.3);
    EXPECT_THAT(Calls(), ElementsAre("3", "1", "end"));
    process->CallList.Clear();
    // Without a call order the slots of all keys are gone through, but the routines of 1 and 3
    // have ended already, which leaves "2".
    process->OnProcessCall(runner);
    Run(0.3);
    EXPECT_THAT(Calls(), ElementsAre("2", "end")) << "what has ended doesn't run again";

    // Key 9 has no slot yet, so one is made for it under a fixed name. Its run goes beside the row
    // and reports an end of its own.
    process->SetProcessAndCall(runner, 9, Later("by key", 0.3), false);
    EXPECT_EQ(process->Processes.TryGetValue(9)->Name, "keyroutine");
    process->SetProcess(1, Later("1", 0.2));
    process->OnProcessCall(runner);
    // Stops the row just started, not the run under key 9; the single "end" below belongs to that
    // run.
    process->StopProcess();
    Run(0.4);
    EXPECT_THAT(Calls(), ElementsAre("by key", "end")) << "only those in a row were stopped";
    process->SetProcess(1, Later("1", 0.2));
    process->OnProcessCall(runner);
    // A second row while the first still waits: stopping only the newest would let the older one
    // go on.
    process->OnProcessCall(runner);
    process->SetProcessAndCall(runner, 9, Later("by key", 0.1), false);
    process->StopAllProcess();
    Run(1);
    EXPECT_THAT(Calls(), IsEmpty()) << "older runs ended as well";

    runner->SetActive(false);
    process->OnProcessCall(runner);
    // Even a routine without a wait stays silent, so it is never begun, rather than begun and
    // paused.
    process->SetProcessAndCall(runner, 9, Later("hidden", 0), true);
    EXPECT_THAT(Calls(), IsEmpty()) << "nothing runs on a hidden unit";
}

// ---- actions ----

enum class Fire { None, Aim, Shoot, Reload };

// The weapon owns its actions, while they know it only by a plain pointer, so the two don't keep
// each other alive.
struct Weapon : Counted, IActionHolderInterface {
    explicit Weapon(Ref<RoutineObjectProperty> runner) : runner(std::move(runner)) {}
    Ptr<RoutineObjectProperty> GetRoutine() const override { return runner; }
    Ref<RoutineObjectProperty> runner;
    const Ref<ActionProperty<Fire, int>> Actions = Make<ActionProperty<Fire, int>>();
};

TEST_F(ProcessPropertiesTest, AnActionIsInProgressUntilItsProcessEnds) {
    auto weapon = Make<Weapon>(runner);
    ActionProperty<Fire, int>& actions = *weapon->Actions;
    // Without a holder there is no runner to ask for, so the call does nothing and "nobody" is
    // never heard.
    actions.SetProcessAndCall(Fire::Reload, Later("nobody"), true);
    actions.SetHolder(weapon.Raw());
    int shots = 0;
    actions.RegisterAction(Fire::Shoot, Callback<int>([&](int count) { shots += count; }));
    EXPECT_FALSE(actions.GetActions(Fire::Aim));
    actions.GetActions(Fire::Shoot)->Invoke(3);
    EXPECT_EQ(shots, 3);
    actions.SetActionType(Fire::Shoot);
    // The current type moves to the last one: after Shoot and then Reload, the last is Shoot.
    actions.SetActionType(Fire::Reload);
    actions.SetProcessAndCall(Fire::Reload, Later("loaded"), false);
    EXPECT_EQ(actions.CurrentActionType, Fire::Reload);
    Run(0.2);
    EXPECT_THAT(Calls(), ElementsAre("loaded"));
    // SetHolder listens for the end of the process, and that listener resets the current type but
    // leaves the last one alone.
    EXPECT_EQ(actions.CurrentActionType, Fire::None);
    EXPECT_EQ(actions.LastActionType, Fire::Shoot);
}

TEST_F(ProcessPropertiesTest, AnActionThatClearsItsOwnerIsTheEndOfIt) {
    // With 0 the action clears its owner while OnProcessCall is still at work; with 0.1 it does so
    // from a later frame.
    for (double seconds : {0.0, 0.1}) {
        auto weapon = Make<Weapon>(runner);
        weapon->Actions->SetHolder(weapon.Raw());
        // Held here as well, so the process outlives the weapon that the action lets go of.
        Ref<ProcessWithKeyProperty> process = weapon->Actions->ActionProcess;
        process->OnProcessEnd.AddListener(Says("end"));
        process->RegisterProcess(Fire::Aim, Make<FunctionProperty>("dies", Work(Callback<>([&] {
                                                                                    calls.push_back("dies");
                                                                                    weapon->Actions->Clear();
                                                                                    weapon = nullptr;
                                                                                }),
                                                                                seconds)));
        process->RegisterProcess(Fire::Shoot, Slot("after"));
        // Runs by key beside the row. Clear has to stop it too, or "beside" would be heard at 0.5
        // s.
        weapon->Actions->SetProcessAndCall(Fire::Reload, Later("beside", 0.5), true);
        weapon->Actions->OnProcessCall();
        Run(1);
        EXPECT_THAT(Calls(), ElementsAre("dies")) << seconds;
    }
}

struct Action : ActionBaseProperty {
    using ActionBaseProperty::RandomPosition;
    using ActionBaseProperty::WaitforDuration;
    using ActionBaseProperty::WaitforDurationWithoutInterval;
};

TEST_F(ProcessPropertiesTest, AnActionIsRepeatedForItsTime) {
    int slow = 0, quick = 0, never = 0;
    runner->StartRoutine(Action::WaitforDuration(0.2f, Callback<>([&] { ++slow; })));
    runner->StartRoutine(Action::WaitforDurationWithoutInterval(0.2f, Callback<>([&] { ++quick; })));
    // The time is checked before the first call, so a duration of 0 calls nothing.
    runner->StartRoutine(Action::WaitforDuration(0, Callback<>([&] { ++never; })));
    EXPECT_EQ(slow, 1);
    Run(1);
    // At about 0, 0.05, 0.1 and 0.15 s; at 0.2 the time is up.
    EXPECT_EQ(slow, 4);
    EXPECT_EQ(quick, 8);
    EXPECT_EQ(never, 0);
    for (int i = 0; i < 500; ++i) {
        const Vector3 place = Action::RandomPosition({0, 5, 0}, 10);
        EXPECT_NEAR(place.y, 5, 1e-4);
        // 0.2 and 0.9 of the radius 10 are 2 and 9; the thousandth is left for rounding.
        EXPECT_GE(Distance(place, {0, 5, 0}), 1.999f);
        EXPECT_LE(Distance(place, {0, 5, 0}), 9.001f);
    }
}

// ---- checks ----

struct Step : AbsCheckerContext {
    using AbsCheckerContext::AbsCheckerContext;
    // Kept so that the test can answer late, twice or after the chain has moved on. Each callback
    // holds its context, which thereby holds itself until the lists are emptied.
    std::vector<Callback<>> confirms, cancels;
};
EnumCheckState Passes(Step&) { return EnumCheckState::Pass; }
EnumCheckState Fails(Step&) { return EnumCheckState::Fall; }
EnumCheckState Asks(Step& context) {
    context.confirms.push_back(context.StepConfirm());
    context.cancels.push_back(context.StepCancel());
    return EnumCheckState::ConfirmPending;
}
// Answers in place of the player from inside the check. The rest of the chain then runs within
// that call, and the outer loop sees that the step has changed and leaves the chain alone.
EnumCheckState Agrees(Step& context) {
    context.StepConfirm()();
    return EnumCheckState::ConfirmPending;
}

TEST_F(ProcessPropertiesTest, AChainGoesOnWithTheAnswerToItsOwnQuestion) {
    const ListCheckerProperty<Step> empty{}, refusing{Passes, Fails, Passes}, asking{Asks, Agrees, Asks};
    auto run = [this](const ListCheckerProperty<Step>& chain, EnumCheckState expected) {
        Ref<Step> context = Make<Step>(Says("pass"), Says("fall"));
        EXPECT_EQ(chain.CheckInternal(context), expected);
        return context;
    };
    run(empty, EnumCheckState::Pass);
    run(refusing, EnumCheckState::Fall);
    EXPECT_THAT(Calls(), ElementsAre("pass", "fall"));

    Ref<Step> march = run(asking, EnumCheckState::ConfirmPending);
    // Steps on to Agrees, which confirms itself, and from there to the last question, all in this
    // one call; hence two confirms.
    march->confirms[0]();
    ASSERT_EQ(march->confirms.size(), 2u);
    march->confirms[0]();  // a second tap on the first question
    march->cancels[0]();
    EXPECT_THAT(Calls(), IsEmpty());
    // Confirms the last step, so the chain passes. The two answers after it belong to a step
    // already left and don't count.
    march->confirms[1]();
    march->confirms[1]();
    march->cancels[1]();
    EXPECT_THAT(Calls(), ElementsAre("pass"));
    Ref<Step> second = run(asking, EnumCheckState::ConfirmPending);
    second->cancels[0]();
    // The step is still the same here, but the cancel has closed it, so the confirm is ignored.
    second->confirms[0]();
    EXPECT_THAT(Calls(), ElementsAre("fall"));
    // Breaks the circle of context and callbacks, without which neither context would be freed.
    for (const Ref<Step>& each : {march, second}) each->confirms.clear(), each->cancels.clear();
}

// ---- parts of an owner ----

struct Part : Counted, ISubsetInterface {
    explicit Part(std::string name, std::vector<std::string>& calls) : name(std::move(name)), calls(calls) {}
    void SetSuperset(Ptr<ISupersetInterface>) override { calls.push_back(name + " belongs"); }
    void ClearOnExiting() override { calls.push_back(name + " rests"); }
    void ClearOnLeave() override {
        // Notes its word before it throws, so the list shows that "b" is still told after "a" has
        // failed.
        calls.push_back(name + " goes");
        throw std::runtime_error("one part that fails");
    }
    std::string name;
    std::vector<std::string>& calls;
};

TEST_F(ProcessPropertiesTest, PartsAreLeftWithTheirOwnerEvenIfOneFails) {
    struct Owner : ISupersetInterface {
    } owner;
    BindSetProperty parts;
    Ref<Part> a = parts.AddSubset(Make<Part>("a", calls));
    parts.AddSubset(Make<Part>("b", calls));
    parts.OnInitialize(&owner, true);
    // Learns its owner but isn't kept, so it neither rests nor goes below.
    parts.AddSubset(Make<Part>("once", calls));
    parts.OnInitialize(&owner, false);
    EXPECT_THAT(Calls(), ElementsAre("a belongs", "b belongs", "once belongs"));
    // Leaves out "a" this time only: it stays among the kept parts and still goes with the owner.
    parts.ClearOnExitingWithoutSubsets({a});
    parts.ClearOnLeave();
    parts.ClearOnLeave();
    EXPECT_THAT(Calls(), ElementsAre("b rests", "a goes", "b goes"));
}

}  // namespace
