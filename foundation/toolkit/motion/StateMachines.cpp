/*
 * Runs states on a stack whose top is the current one, beside a separate global state. Each change
 * leaves the old state, alters the stack and then enters the new one, while a pop takes the state
 * off before leaving it. States note the game time between entering and leaving.
 */
#include "foundation/toolkit/motion/StateMachines.h"

#include "engine/time/Clock.h"

// ---- a state ----

void LightFSM::State::onEnter() {
    mEnterTime = Clock::GameTime();
    mWhenEntered();
}

void LightFSM::State::onLeave() {
    // The callback runs before the time is reset, so it can still read how long the state was
    // active.
    mWhenLeft();
    mEnterTime.reset();
}

double LightFSM::State::activeTime() const { return mEnterTime ? Clock::GameTime() - *mEnterTime : 0; }

Ptr<LightFSM::State> LightFSM::State::setOnEnter(Callback<> evt) {
    mWhenEntered = std::move(evt);
    return this;
}

Ptr<LightFSM::State> LightFSM::State::setOnUpdate(Callback<> evt) {
    mWhenUpdated = std::move(evt);
    return this;
}

Ptr<LightFSM::State> LightFSM::State::setOnLeave(Callback<> evt) {
    mWhenLeft = std::move(evt);
    return this;
}

// ---- the machine ----

void LightFSM::LeaveCurrent() {
    if (Ref<State> left = getCurrentState()) left->onLeave();
}

// The new state stands before it is entered, so that it may change the machine at once.
void LightFSM::setState(Ref<State> newState, bool canTrasitionToSelf) {
    // An empty newState passes this check, so it goes on to empty the stack.
    if (!canTrasitionToSelf && newState && newState == getCurrentState()) return;
    LeaveCurrent();
    mStack.clear();
    if (!newState) return;
    mStack.push_back(newState);
    newState->onEnter();
}

void LightFSM::pushState(Ref<State> state, bool canPushCurrentState) {
    if (!state || (!canPushCurrentState && state == getCurrentState())) return;
    // The old top is left but stays on the stack, which lets popState() enter it again.
    LeaveCurrent();
    mStack.push_back(state);
    state->onEnter();
}

Ref<LightFSM::State> LightFSM::popState() {
    if (mStack.empty()) return nullptr;
    Ref<State> left = mStack.back();
    mStack.pop_back();
    left->onLeave();
    if (Ref<State> below = getCurrentState()) below->onEnter();
    return left;
}

void LightFSM::stackClear(bool callCurrentStateLeave) {
    if (callCurrentStateLeave) LeaveCurrent();
    mStack.clear();
}

void LightFSM::setGlobalState(Ref<State> newState, bool canTrasitionToSelf) {
    if (!canTrasitionToSelf && newState && newState == mGlobalState) return;
    if (Ref<State> left = mGlobalState) left->onLeave();
    mGlobalState = newState;
    if (newState) newState->onEnter();
}

void LightFSM::update() {
    // The local Ref holds the state while its callback runs, even if that callback takes it off
    // the stack.
    if (Ref<State> state = getCurrentState()) state->onUpdate();
}

void LightFSM::updateGlobalState() {
    if (Ref<State> state = mGlobalState) state->onUpdate();
}
