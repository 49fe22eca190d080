/*
 * Runs coroutines step by step from the engine's frame. Each has one State on the heap, counted by
 * the Routine handles that share it; the State owns the coroutine's frame, and the promise only
 * points back. A co_await becomes a RoutineWaiter, which puts the routine on a list of the shared
 * runner or among the waiters of an inner routine. Resume runs one step; Finish or Stop ends the
 * run and sees to the waiters. Nothing here locks, so it all belongs to one thread.
 */
#include "engine/time/Routine.h"

#include <algorithm>
#include <vector>

#include "engine/core/Log.h"
#include "engine/core/Slot.h"
#include "engine/time/Clock.h"

struct Routine::State {
    enum class Status { Cold, Running, Done, Stopped };

    explicit State(std::coroutine_handle<> frame, Counter* receiver) : frame(frame), receiver(receiver) {
        if (receiver) receiver->Watch();
    }
    ~State() {
        FreeFrame();
        if (receiver) receiver->Unwatch();
    }
    void FreeFrame() {
        // The handle is emptied before the frame is destroyed: destructors of the routine's locals
        // may lead back here, and then find nothing left to destroy.
        if (auto old = std::exchange(frame, nullptr)) old.destroy();
    }
    void Hold() { ++owners; }
    void LetGo() {
        if (--owners == 0) delete this;
    }

    uint32_t owners = 0;
    std::coroutine_handle<> frame;
    Status status = Status::Cold;
    bool isOnStack = false;
    Counter* receiver;  // of the object that the routine is a function of
    Weak<Counted> owner;
    bool hasOwner = false;         // so an owner that is gone ends it
    Routine inner;                 // what it waits for
    bool innerIsNested = false;    // started by the waiting, so it stops with it
    std::vector<Routine> waiters;  // for its end
    std::exception_ptr error;
    bool isBegunByWaiter = false;  // during its first step: who began it hears of its error
    Callback<> onEnd;
};

using State = Routine::State;
using Status = State::Status;
using Kind = RoutineWaiter::Kind;

struct RoutineRunner {
    struct Waiting {
        Routine routine;
        Kind kind;
        uint64_t frame;  // not before this one
        double due;      // of Seconds and RealSeconds, in the time that they follow
        Function<bool> condition;
    };
    std::vector<Waiting> framewise, endOfFrame, fixedStep;

    // Stop puts the waiters of a routine on the framewise list again, so one pass may not be
    // enough.
    ~RoutineRunner() {
        while (!framewise.empty() || !endOfFrame.empty() || !fixedStep.empty())
            for (auto* list : {&framewise, &endOfFrame, &fixedStep})
                for (Waiting& each : std::exchange(*list, {})) each.routine.Stop();
    }

    static void Resume(State* state);
    static void Finish(State* state);
    static void Stop(State* state);
    // The list is taken out first, so a routine that waits for the same thing again lands on the
    // new list and has its turn next time, not in this pass. The entry's frame number isn't looked
    // at.
    static void RunList(std::vector<Waiting>& list) {
        for (Waiting& each : std::exchange(list, {})) Resume(each.routine.state);
    }
    static bool IsDue(const Waiting& each);
    std::vector<Waiting>& ListOf(Kind kind) {
        if (kind == Kind::EndOfFrame) return endOfFrame;
        return kind == Kind::FixedStep ? fixedStep : framewise;
    }
};

namespace {
Slot<RoutineRunner> runner;
}

void RoutineRunner::Resume(State* state) {
    // Entries of stopped routines stay on the lists and are dropped here. A routine on the stack
    // isn't suspended, and resuming it would be undefined.
    if (state->status != Status::Running || state->isOnStack) return;
    if ((state->receiver && !state->receiver->IsAlive()) || (state->hasOwner && !state->owner.Lock())) {
        Stop(state);
        return;
    }
    // The step may drop the last handle to its own routine or the last reference to its receiver;
    // both are held until it is over.
    Routine held(state);
    Counter* receiver = state->receiver;
    if (receiver) receiver->Hold();
    state->isOnStack = true;
    state->frame.resume();
    state->isOnStack = false;
    // Stopped during its own step: Stop couldn't destroy a frame that was executing, so it is done
    // now. This comes before the question about done, so a stopped routine never reaches Finish,
    // even if it ran to its end.
    if (state->status == Status::Stopped)
        state->FreeFrame();
    else if (state->frame.done())
        Finish(state);
    if (receiver) receiver->LetGo();
}

void RoutineRunner::Finish(State* state) {
    state->status = Status::Done;
    // The locals go before the listener and the waiters run. The error lives in the State and
    // outlasts the frame.
    state->FreeFrame();
    if (state->error) {
        // An error in the first step comes before await_suspend has entered the waiter, so the
        // list alone would call it unheard and it would be logged as well as thrown. Waiters that
        // were stopped don't count.
        const bool isHeard =
            state->isBegunByWaiter || std::any_of(state->waiters.begin(), state->waiters.end(),
                                                  [](const Routine& each) { return each.IsRunning(); });
        if (!isHeard) Guard("a routine", [&] { std::rethrow_exception(state->error); });
    } else if (Callback<> onEnd = std::exchange(state->onEnd, nullptr)) {
        Guard("a routine's end", [&] { onEnd(); });
    }
    for (Routine& each : std::exchange(state->waiters, {})) Resume(each.state);
}

void RoutineRunner::Stop(State* state) {
    if (state->status != Status::Running && state->status != Status::Cold) return;
    Routine held(state);
    // Set before anything else is stopped, so that a call coming back here through the inner
    // routine ends at the check above.
    state->status = Status::Stopped;
    state->onEnd = nullptr;
    Routine inner = std::exchange(state->inner, {});
    // Only an inner routine that this one began is stopped. One that was started elsewhere runs
    // on.
    if (state->innerIsNested) inner.Stop();
    if (!state->isOnStack) state->FreeFrame();
    for (Routine& each : std::exchange(state->waiters, {}))
        runner->framewise.push_back({each, Kind::Frame, Clock::FrameNumber() + 1, 0, {}});
}

bool RoutineRunner::IsDue(const Waiting& each) {
    if (each.frame > Clock::FrameNumber()) return false;
    if (each.kind == Kind::Seconds) return Clock::GameTime() >= each.due;
    if (each.kind == Kind::RealSeconds) return Clock::RealTime() >= each.due;
    bool isDue = true;  // also when the condition fails: the routine would stand for ever
    if (each.kind == Kind::Until) Guard("a routine's condition", [&] { isDue = each.condition(); });
    return isDue;
}

Routine::Routine(State* state) : state(state) { state->Hold(); }
Routine::Routine(const Routine& other) : state(other.state) {
    if (state) state->Hold();
}

Routine::~Routine() {
    if (state) state->LetGo();
}

const Routine& Routine::Start(Ptr<Counted> owner) const {
    if (!state || state->status != Status::Cold) return *this;
    if (owner != nullptr) {
        state->owner = Ref<Counted>(owner);
        state->hasOwner = true;
    }
    // Must come before Resume, which ignores a routine that isn't running.
    state->status = Status::Running;
    RoutineRunner::Resume(state);
    return *this;
}

void Routine::Stop() const {
    if (state) RoutineRunner::Stop(state);
}
bool Routine::IsRunning() const { return state && state->status == Status::Running; }
bool Routine::IsDone() const { return state && state->status == Status::Done; }

const Routine& Routine::OnEnd(Callback<> call) const {
    if (state) state->onEnd = std::move(call);
    return *this;
}

void Routine::RunWaiting() {
    // Waits that begin during this pass go to the emptied list and are first looked at in the next
    // one. A routine stopped by an earlier one in the pass is skipped when its turn comes.
    std::vector<RoutineRunner::Waiting> before = std::exchange(runner->framewise, {}), stillWaiting;
    stillWaiting.reserve(before.size());
    runner->framewise.reserve(before.size());  // most wait again
    for (auto& each : before) {
        if (!each.routine.IsRunning()) continue;
        if (RoutineRunner::IsDue(each))
            RoutineRunner::Resume(each.routine.state);
        else
            stillWaiting.push_back(std::move(each));
    }
    for (auto& each : runner->framewise) stillWaiting.push_back(std::move(each));  // older waits stay in front
    runner->framewise = std::move(stillWaiting);
}

void Routine::RunEndOfFrame() { RoutineRunner::RunList(runner->endOfFrame); }
void Routine::RunFixedStep() { RoutineRunner::RunList(runner->fixedStep); }

// ---- promise and waiter ----

Routine::promise_type::promise_type(Counter* receiver)
    : state(new State(std::coroutine_handle<promise_type>::from_promise(*this), receiver)) {}

// The first handle: the count goes from 0 to 1. If it is dropped without a start, the State
// destroys the suspended frame.
Routine Routine::promise_type::get_return_object() { return Routine(state); }

void Routine::promise_type::unhandled_exception() { state->error = std::current_exception(); }

bool RoutineWaiter::await_ready() {
    if (kind != Kind::Routine) return false;
    // Without an inner routine the wait turns into one for a frame, and await_suspend then puts a
    // stopped routine on no list, so its step ends here for good.
    if (waiting->status == Status::Stopped) inner = {};  // nothing begins any more
    if (!inner) {                                        // waiting for no routine takes a frame
        kind = Kind::Frame;
        return false;
    }
    if (inner.state->status == Status::Cold) {
        // Entered before the start, so that a stop of the outer routine during the inner one's
        // first step reaches the inner one.
        waiting->inner = inner;
        waiting->innerIsNested = true;
        inner.state->isBegunByWaiter = true;
        inner.Start();
        inner.state->isBegunByWaiter = false;
    } else if (!inner.IsRunning()) {
        inner = {};  // it has ended, and whoever waited for it heard of its error
    }
    // True goes on without suspending: an inner routine that ends in its first step costs no
    // frame. If that step stopped the outer one, false keeps its body from going on.
    return !inner.IsRunning() && waiting->status == Status::Running;
}

void RoutineWaiter::await_suspend(std::coroutine_handle<>) {
    if (waiting->status == Status::Stopped) {  // from inside: this step was its last
        // await_resume won't run any more, so the inner routine's error would be lost if it
        // weren't logged here.
        if (inner && inner.state->error) Guard("a routine", [&] { std::rethrow_exception(inner.state->error); });
        return;
    }
    if (kind == Kind::Routine) {
        waiting->inner = inner;
        inner.state->waiters.push_back(Routine(waiting));
        return;
    }
    // Used by the two timed kinds alone. Since the entry also asks for a later frame, a wait of 0
    // seconds still takes one.
    const double due = kind == Kind::Seconds ? Clock::After(seconds) : Clock::RealTime() + seconds;
    runner->ListOf(kind).push_back({Routine(waiting), kind, Clock::FrameNumber() + 1, due, std::move(condition)});
}

void RoutineWaiter::await_resume() {
    waiting->inner = {};
    waiting->innerIsNested = false;
    // Thrown inside the waiting routine, which can catch it at its co_await; otherwise it becomes
    // that routine's own error and travels on.
    if (inner && inner.state->error) std::rethrow_exception(inner.state->error);
}
