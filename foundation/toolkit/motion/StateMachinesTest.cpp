/*
 * Checks the order in which the machines leave, enter and update their states. The states append
 * marks to one shared string: "+" for entering, "-" for leaving, and for a named state's update
 * its name with the machine's owner number. Calls() hands the string over and empties it, so each
 * expectation covers only what happened since the one before.
 */
#include "engine/test/EngineTest.h"
#include "foundation/toolkit/motion/StateMachines.h"

namespace {

using State = NamedState<int>;
using Machine = SimpleFSM<int>;

class StateMachinesTest : public EngineTest {
protected:
    Ref<State> Named(const std::string& name) {
        Ref<State> state = Make<State>(name);
        state->SetEnter([this, name](Machine&) { mCalls += "+" + name; });
        state->SetExcute([this, name](Machine& fsm) { mCalls += name + std::to_string(fsm.Owner); });
        state->SetExit([this, name](Machine&) { mCalls += "-" + name; });
        return state;
    }
    Ref<LightFSM::State> Light(const std::string& name) {
        Ref<LightFSM::State> state = Make<LightFSM::State>();
        state->setOnEnter([this, name] { mCalls += "+" + name; })->setOnLeave([this, name] { mCalls += "-" + name; });
        return state;
    }
    std::string Calls() { return std::exchange(mCalls, ""); }

    std::string mCalls;
};

TEST_F(StateMachinesTest, StatesAreLeftAndEnteredInTurn) {
    Machine machine(7);
    Ref<State> a = Named("a"), b = Named("b");
    machine.Update();
    machine.GoToPreviousState();
    machine.ChangeState(a);
    machine.ChangeState(b);
    machine.GoToPreviousState();
    machine.Update();
    // The first two calls find no state and add nothing. Then a is entered (+a), b replaces it
    // (-a+b), going back gives -b+a, and the update adds a7.
    EXPECT_EQ(Calls(), "+a-a+b-b+aa7");
    EXPECT_EQ(machine.PreviousState(), b);
    machine.ChangeState(a);
    EXPECT_EQ(Calls(), "-a+a");
    // The null argument is refused before anything is left, so a is still current at the end of
    // this test.
    EXPECT_THROW(machine.ChangeState(nullptr), std::invalid_argument);
    machine.SetGlobalState(b);
    machine.UpdateGlobalState();
    machine.SetGlobalState(nullptr);
    EXPECT_EQ(Calls(), "+bb7-b");
    EXPECT_EQ(machine.CurrentState(), a);
}

TEST_F(StateMachinesTest, StatesAreFoundByName) {
    NamedFSM<int> machine(1);
    machine.ChangeState("a");
    EXPECT_FALSE(machine.HasState("a") || machine.RemoveState("a"));
    machine.AddState(Named("a"));
    Ref<State> second = Named("a");
    machine.AddState(second);
    machine.ChangeState("a");
    machine.ChangeState("b");
    // Both states write the same marks, so only this comparison shows that the second replaced the
    // first under the name.
    EXPECT_EQ(machine.CurrentState(), second);
    // The unknown names add no marks, and changing to "b" doesn't leave the current state.
    EXPECT_EQ(Calls(), "+a");
    EXPECT_TRUE(machine.RemoveState("a"));
    EXPECT_TRUE(machine.GetState("a") == nullptr);
}

TEST_F(StateMachinesTest, AStackGoesBackToWhatLiesBelow) {
    LightFSM machine;
    Ref<LightFSM::State> a = Light("a"), b = Light("b");
    EXPECT_FALSE(machine.popState());
    machine.pushState(a);
    machine.pushState(a);
    machine.pushState(b);
    // The second push of a is refused because a is already on top; otherwise "-a+a" would stand in
    // between.
    EXPECT_EQ(Calls(), "+a-a+b");
    Run(0.5);
    EXPECT_NEAR(b->activeTime(), 0.5, 0.03);
    EXPECT_EQ(a->activeTime(), 0);
    EXPECT_EQ(machine.popState(), b);
    EXPECT_EQ(Calls(), "-b+a");
    machine.setState(a);
    EXPECT_EQ(Calls(), "");
    machine.setState(a, true);
    EXPECT_EQ(Calls(), "-a+a");
    machine.pushState(b);
    machine.stackClear(true);
    // Pushing b has already left a, so clearing the stack tells only b.
    EXPECT_EQ(Calls(), "-a+b-b");
    EXPECT_FALSE(machine.getCurrentState());
}

TEST_F(StateMachinesTest, AStateMayGoOnToTheNextAtOnce) {
    LightFSM machine;
    Ref<LightFSM::State> a = Light("a"), b = Light("b");
    // This replaces the callback that Light() set, which is why no "+a" appears below. The nested
    // setState() leaves a and enters b before the outer call returns.
    a->setOnEnter([&] { machine.setState(b); });
    machine.setState(a);
    EXPECT_EQ(machine.getCurrentState(), b);
    EXPECT_EQ(Calls(), "-a+b");
}

}  // namespace
