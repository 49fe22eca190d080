/*
 * Tests the small building blocks of scene entities: bounded values, state bits, keyed routines,
 * chains of checks, parts of an owner, path finding, motion and random places. Most callbacks
 * write into the fixture's `calls`, and `Calls` hands that list over and empties it, so an
 * expectation covers just what happened since the last one. Tests of routines and timed states
 * need an active node to run on and let time pass with `Run`, so their numbers are chosen to fall
 * clearly before or after an end.
 */
#include <gmock/gmock.h>

#include "engine/core/Random.h"
#include "engine/math/Rotation.h"
#include "engine/object/Node.h"
#include "engine/test/EngineTest.h"
#include "scene/properties/BindSetProperty.h"
#include "scene/properties/ListCheckerProperty.h"
#include "scene/properties/MotionProperty.h"
#include "scene/properties/PathFindingProperty.h"
#include "scene/properties/ProcessWithKeyProperty.h"
#include "scene/properties/State32Property.h"
#include "scene/properties/ValueProperty.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class EntityPropertiesTest : public EngineTest {
protected:
    // A bare call to this serves to throw away what was recorded so far.
    std::vector<std::string> Calls() { return std::exchange(calls, {}); }
    Callback<> Says(const std::string& text) {
        return Callback<>([this, text] { calls.push_back(text); });
    }
    std::vector<std::string> calls;
};

// ---- values ----

TEST_F(EntityPropertiesTest, HitPointsStopAtZeroAndTellTheWholeBlow) {
    ValueProperty<float> hp(100);
    std::string told;
    hp.PostSetValue.AddListener(Callback<bool, float>([&](bool changed, float now) {
        told = std::to_string(changed) + " " + std::to_string(static_cast<int>(now));
    }));
    hp.SetValue(150);
    EXPECT_EQ(told, "1 150") << "nobody set an upper bound yet";
    hp.Clean();
    hp.SetRange(100);
    EXPECT_EQ(hp.Value(), 150) << "bounds hold from the next set on";
    hp.SetValue(120);
    EXPECT_EQ(told, "1 100");
    hp.Clean();
    // The value is 100 already, so the listener hears "not changed", but it is still called.
    hp.SetValue(100);
    EXPECT_EQ(told, "0 100");
    hp.SetValue(-30);
    EXPECT_EQ(told, "1 0");
    // The value stopped at 0, but the unbounded result is kept: 100 - (-30) gives the whole blow
    // of 130.
    EXPECT_EQ(hp.LastValue - hp.ChangeValueWithoutRangeCheck(), 130);
    // The upper bound is the first argument, so here it is 5 and the lower one is 8. The 7 breaks
    // both, and the upper bound decides.
    hp.SetRange(5, 8);
    hp.SetValue(7);
    EXPECT_EQ(hp.Value(), 5) << "the upper bound goes before the lower one";
}

TEST_F(EntityPropertiesTest, ARefusedPlaceStaysAndIsToldAllTheSame) {
    ValueProperty<Vector3> place(Vector3(1, 2, 3));
    int told = 0;
    place.PostSetValue.AddListener(Callback<bool, Vector3>([&](bool, Vector3) { ++told; }));
    place.SetValue({1, 2, 3.000001f});
    EXPECT_FALSE(place.Dirty()) << "the same place, but for noise";
    place.PreSetValue.AddListener(Function<bool, Vector3>([](Vector3 wanted) { return wanted.x < 5; }));
    place.SetValue({9, 0, 0});
    EXPECT_EQ(place.Value().y, 2);
    // One call came from the set that was only noise and one from the refused set.
    EXPECT_EQ(told, 2);
    place.SetValue({-4, 0, 0});
    EXPECT_EQ(place.Value(), Vector3(-4, 0, 0)) << "a place has no lower bound";
    // Clearing drops both kinds of listeners: the 9 that was refused before is now taken, and
    // `told` stays at 3 after the set to -4.
    place.Clear();
    place.SetValue({9, 0, 0});
    EXPECT_EQ(place.Value().x, 9);
    EXPECT_EQ(told, 3);

    ValueProperty<Quaternion> turn;
    turn.SetValue(turn.Value());
    EXPECT_TRUE(turn.Dirty()) << "each set of a turn counts";
}

enum class Mood { Calm = 0, Slow = 1, Blind = 2, Both = 3, Stunned = 4 };

TEST_F(EntityPropertiesTest, StatesTellWhenJustTheyComeAndGo) {
    State32Property<Mood> states;
    states.RegisterStateOnChange(Mood::Both, Says("in"), Says("out"));
    states.AddState(Mood::Slow);
    // `Both` is 3, the bits of `Slow` and `Blind` together. Only bit 1 is set, so nothing is
    // removed and "out" is not told.
    states.RemoveState(Mood::Both);
    EXPECT_EQ(states.State(), 1) << "a value is removed when all of it is there";
    states.AddState(Mood::Both);
    // Adding a state that is wholly there tells nothing, hence a single "in".
    states.AddState(Mood::Both);
    states.RemoveState(Mood::Both);
    EXPECT_THAT(Calls(), ElementsAre("in", "out"));
    // `Calm` is 0 and asks for no bit, so it is there whatever else is set.
    EXPECT_TRUE(states.HasState(Mood::Calm));
    states.AddState(Mood::Both);
    Calls();
    // Clearing drops the listeners along with the bits: neither this nor the next add is told.
    states.Clear();
    EXPECT_EQ(states.State(), 0);
    states.AddState(Mood::Both);
    EXPECT_THAT(Calls(), IsEmpty());
}

class Holder : public Component {
public:
    State32Property<Mood> States;
    Routine Stun(double seconds) {
        States.AddStateWithEndTime(Mood::Stunned, Clock::RealTime() + seconds);
        co_await Wait::RealSeconds(seconds);
        // The state goes only if its recorded end has come, so a routine that was started earlier
        // can't cut short a later one.
        States.RemoveStateCheckEndTime(Mood::Stunned);
    }
};

TEST_F(EntityPropertiesTest, ATimedStateEndsWithItsLastApplication) {
    Ref<Holder> unit = Node::Create("unit")->Add<Holder>();
    // With 0.7, the second stun starts at 0.35 and ends at 1.05. The first routine wakes at 0.7
    // and must leave the state alone: it is still there at 1.0 and gone at 1.1.
    for (double seconds : {0.1, 0.7, 1.3}) {
        unit->StartRoutine(unit->Stun(seconds));
        Run(seconds / 2);
        unit->StartRoutine(unit->Stun(seconds));
        Run(seconds - 0.05);
        EXPECT_TRUE(unit->States.HasState(Mood::Stunned)) << seconds;
        Run(0.1);
        EXPECT_FALSE(unit->States.HasState(Mood::Stunned)) << seconds;
    }
}

// ---- processes ----

Routine Work(Callback<> done, double seconds) {
    co_await Wait::Seconds(seconds);
    done();
}

TEST_F(EntityPropertiesTest, RunsUnderAKeyReplaceEachOtherOrGoOnSideBySide) {
    Ref<Holder> runner = Node::Create("unit")->Add<Holder>();
    auto processes = Make<ProcessWithKeyProperty>();
    processes->OnProcessEnd.AddListener(Says("end"));
    processes->SetProcessAndCall(runner, 1, Work(Says("a"), 0.1), true);
    // With true, the run under the same key is stopped before it is done, so "a" is never said and
    // only one "end" comes.
    processes->SetProcessAndCall(runner, 1, Work(Says("b"), 0.1), true);
    Run(0.2);
    EXPECT_THAT(Calls(), ElementsAre("b", "end"));
    processes->SetProcessAndCall(runner, 1, Work(Says("a"), 0.1), false);
    processes->SetProcessAndCall(runner, 1, Work(Says("b"), 0.2), false);
    // Within 0.3 seconds "c" comes at 0.1, while "d" would follow at 0.35 and "e" at 0.5. The
    // empty routine between them is passed over. Both "end" calls belong to the keyed runs, which
    // end at 0.1 and 0.2.
    processes->OnProcessCall(runner, {Work(Says("c"), 0.1), Routine(), Work(Says("d"), 0.25)});
    processes->OnProcessCall(runner, {Work(Says("e"), 0.5)});
    Run(0.3);
    EXPECT_THAT(Calls(), ElementsAre("a", "end", "c", "b", "end"));
    processes->StopProcess();
    Run(1);
    EXPECT_THAT(Calls(), IsEmpty()) << "all that ran in a row have ended";

    // A row without routines ends at once, inside the call.
    processes->OnProcessCall(runner, {});
    EXPECT_THAT(Calls(), ElementsAre("end"));
    runner->GetNode()->SetActive(false);
    processes->OnProcessCall(runner, {});
    EXPECT_THAT(Calls(), IsEmpty()) << "nothing runs on a hidden unit";
}

TEST_F(EntityPropertiesTest, AnActionThatClearsItsOwnerFromItsLastStepIsTheEndOfIt) {
    Ref<Holder> runner = Node::Create("unit")->Add<Holder>();
    auto action = Make<ActionProperty<Mood>>();
    action->SetActionType(Mood::Slow);
    action->SetActionType(Mood::Blind);
    action->SetProcessAndCall(runner, 2, Work(nullptr, 0.1), true);
    Run(0.2);
    // When the process ends, the current type falls back to the value 0, while the last type stays
    // as the second `SetActionType` left it.
    EXPECT_EQ(action->CurrentActionType, Mood::Calm);
    EXPECT_EQ(action->LastActionType, Mood::Slow);
    // The listener drops the test's reference while the action is still telling its end, so the
    // action must not rely on its owner to stay alive during that call.
    action->OnProcessEnd.AddListener([&] {
        calls.push_back("dies");
        action->Clear();
        action = nullptr;
    });
    action->OnProcessCall(runner, {Work(nullptr, 0.1)});
    // This longer run is still going when the action is cleared, and must be stopped with it.
    action->SetProcessAndCall(runner, 3, Work(Says("late"), 0.5), true);
    Run(1);
    EXPECT_THAT(Calls(), ElementsAre("dies"));
}

// ---- checks ----

struct Step : AbsCheckerContext {
    using AbsCheckerContext::AbsCheckerContext;
    std::vector<Callback<>> confirms, cancels;
};
EnumCheckState Passes(Step&) { return EnumCheckState::Pass; }
EnumCheckState Fails(Step&) { return EnumCheckState::Fall; }
// Keeps both answers instead of giving one, so a test can answer later, twice, or after the chain
// has moved on.
EnumCheckState Asks(Step& context) {
    context.confirms.push_back(context.StepConfirm());
    context.cancels.push_back(context.StepCancel());
    return EnumCheckState::ConfirmPending;
}
// Answers before it returns, so the chain must go on even though the confirmation comes from
// inside the step.
EnumCheckState Agrees(Step& context) {
    context.StepConfirm()();
    return EnumCheckState::ConfirmPending;
}

TEST_F(EntityPropertiesTest, AChainGoesOnWithTheAnswerToItsOwnQuestion) {
    const ListCheckerProperty<Step> empty{}, refusing{Passes, Fails, Passes}, asking{Asks, Agrees, Asks};
    auto run = [this](const ListCheckerProperty<Step>& chain, EnumCheckState expected) {
        Ref<Step> context = Make<Step>(Says("pass"), Says("fall"));
        EXPECT_EQ(chain.Check(context), expected);
        return context;
    };
    run(empty, EnumCheckState::Pass);
    run(refusing, EnumCheckState::Fall);
    EXPECT_THAT(Calls(), ElementsAre("pass", "fall"));

    Ref<Step> march = run(asking, EnumCheckState::ConfirmPending);
    march->confirms[0]();
    // The first answer led to `Agrees`, which confirmed itself, and on to the second `Asks`. That
    // is why two questions are stored.
    ASSERT_EQ(march->confirms.size(), 2u);
    march->confirms[0]();  // a second tap on the first question
    march->cancels[0]();
    EXPECT_THAT(Calls(), IsEmpty());
    march->confirms[1]();
    // The chain has passed with the line before, so a repeated confirmation and a late refusal
    // must change nothing.
    march->confirms[1]();
    march->cancels[1]();
    EXPECT_THAT(Calls(), ElementsAre("pass"));
    Ref<Step> second = run(asking, EnumCheckState::ConfirmPending);
    second->cancels[0]();
    second->confirms[0]();
    EXPECT_THAT(Calls(), ElementsAre("fall"));
    // The contexts store callbacks made from themselves; emptying the lists keeps these from
    // holding their own context alive.
    for (const Ref<Step>& each : {march, second}) each->confirms.clear(), each->cancels.clear();
}

// ---- parts of an owner ----

struct Part : Counted, ISubsetInterface {
    explicit Part(std::string name, std::vector<std::string>& calls) : name(std::move(name)), calls(calls) {}
    void SetSuperset(Ptr<ISupersetInterface>) override { calls.push_back(name + " belongs"); }
    void ClearOnExiting() override { calls.push_back(name + " rests"); }
    void ClearOnLeave() override {
        calls.push_back(name + " goes");
        // Thrown after the call is recorded, so the test sees both that "a" was reached and that
        // "b" still had its turn.
        throw std::runtime_error("one part that fails");
    }
    std::string name;
    std::vector<std::string>& calls;
};

TEST_F(EntityPropertiesTest, PartsAreLeftWithTheirOwnerEvenIfOneFails) {
    struct Owner : ISupersetInterface {
    } owner;
    BindSetProperty parts;
    Ref<Part> a = parts.AddSubset(Make<Part>("a", calls));
    parts.AddSubset(Make<Part>("b", calls));
    parts.OnInitialize(&owner, true);
    // This part gets its owner as well, but unlike "a" and "b", which were there for the call with
    // true, it is neither rested nor left below.
    parts.AddSubset(Make<Part>("once", calls));
    parts.OnInitialize(&owner, false);
    EXPECT_THAT(Calls(), ElementsAre("a belongs", "b belongs", "once belongs"));
    // The listed part is spared, so only "b" rests.
    parts.ClearOnExiting({a});
    parts.ClearOnLeave();
    // The parts were let go by the first call, so the second reaches none.
    parts.ClearOnLeave();
    EXPECT_THAT(Calls(), ElementsAre("b rests", "a goes", "b goes"));
}

// ---- ways ----

struct Ground : IPathFindingMapInterface {
    std::function<bool(float, float)> open = [](float, float) { return true; };
    bool IsNodeAvailable(float x, float z) const override { return open(x, z); }
};
// Takes places off the finder until it has none, so it is finished afterwards and can be used for
// the next search.
std::vector<Vector3> Way(PathFindingProperty& finder, Vector3 from, Vector3 to) {
    finder.FindPath(from, to);
    std::vector<Vector3> way;
    while (std::optional<Vector3> next = finder.ReturnFirst()) way.push_back(*next);
    return way;
}

TEST_F(EntityPropertiesTest, UnitsWalkRoundWhatBarsTheirWay) {
    Ground ground;
    PathFindingProperty finder;
    finder.SetMap(&ground);
    // The target is about 2.4 away, and the way is just the target itself.
    EXPECT_THAT(Way(finder, {}, {1.9f, 0, -1.5f}), ElementsAre(Vector3(1.9f, 0, -1.5f)));
    const std::vector<Vector3> straight = Way(finder, {}, {10, 0, 0});
    ASSERT_EQ(straight.size(), 7u);
    EXPECT_TRUE(Near(straight[0], {1.2f, 0, 0}));
    EXPECT_EQ(straight[6], Vector3(10, 0, 0));
    EXPECT_TRUE(finder.IsFinished());

    // A wall from x 6 to 8 and z -9 to 7 bars the straight line along z 0, so the way has to pass
    // one of its ends.
    ground.open = [](float x, float z) { return x < 6 || x > 8 || z > 7 || z < -9; };
    const std::vector<Vector3> round = Way(finder, {}, {15, 0, 0});
    ASSERT_GT(round.size(), 12u);
    for (const Vector3& place : round) EXPECT_TRUE(ground.open(place.x, place.z)) << place.x << " " << place.z;
    for (size_t i = 1; i < round.size(); ++i) EXPECT_LT(Distance(round[i - 1], round[i]), 3);
    // The same search gives the same way, so nothing may be left over from the one before.
    EXPECT_EQ(Way(finder, {}, {15, 0, 0}), round);

    ground.open = [](float, float) { return false; };
    EXPECT_THAT(Way(finder, {}, {15, 0, 0}), IsEmpty());
}

TEST_F(EntityPropertiesTest, ABulletArrivesOnce) {
    int arrivals = 0;
    MoveProperty bullet({}, {10, 0, 0}, 2, Callback<Vector3>([&](Vector3 end) { arrivals += end.x == 10; }));
    Vector3 place;
    EXPECT_TRUE(bullet.OnMove(1, place));
    EXPECT_EQ(place, Vector3(2, 0, 0));
    // The steps add up: 2 and then 8 at speed 2 reach x 10. That call still returns true, and only
    // the next returns false, without a second arrival.
    EXPECT_TRUE(bullet.OnMove(4, place));
    EXPECT_FALSE(bullet.OnMove(1, place));
    EXPECT_EQ(place, Vector3(10, 0, 0));
    EXPECT_EQ(arrivals, 1);
    // A way of no length at speed 0 still gives true on its first call.
    EXPECT_TRUE(MoveProperty({1, 0, 0}, {1, 0, 0}, 0).OnMove(0, place));
}

TEST_F(EntityPropertiesTest, AShellFliesInAnArcToItsEnd) {
    ParabolicMotionProperty shell;
    shell.SetTarget({0, 0, 0}, {20, 2, 0}, 20, 5);
    EXPECT_FLOAT_EQ(shell.FlyPosition().y, 2.1f);
    float top = 0;
    int frames = 0;
    // The loop ends on an exact height, so the shell must be set right onto its target at the end.
    // The limit of 100 frames stops the loop if it never lands.
    for (; shell.FlyPosition().y != 2 && frames < 100; ++frames) {
        shell.Calculate(0.025f);
        top = std::max(top, shell.FlyPosition().y);
    }
    EXPECT_EQ(shell.FlyPosition(), Vector3(20, 2, 0));
    EXPECT_GT(top, 3);
    // One second makes 40 frames of 0.025; the margin leaves room for the slightly longer slanted
    // way and the last frame.
    EXPECT_NEAR(frames, 41, 2) << "twenty units at twenty a second";
    shell.Calculate(1);
    EXPECT_EQ(shell.FlyPosition(), Vector3(20, 2, 0));
}

// For a radius of 10 the places lie in a ring from 2 to 9 around the centre, at its height. The
// small margins allow for rounding.
TEST_F(EntityPropertiesTest, RandomPlacesLieAroundTheirCentre) {
    for (int i = 0; i < 500; ++i) {
        const Vector3 place = RandomPosition({0, 5, 0}, 10);
        EXPECT_NEAR(place.y, 5, 1e-4);
        EXPECT_GE(Distance(place, {0, 5, 0}), 1.999f);
        EXPECT_LE(Distance(place, {0, 5, 0}), 9.001f);
    }
}

}  // namespace
