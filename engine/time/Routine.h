#pragma once
// Work that waits: for frames, times, conditions and other work.
//
//   Routine HomeScene::Open(int seat) {          arguments by value
//       co_await Wait::Seconds(0.3);
//       co_await LoadGround();                    goes on in the frame in which the inner one ends
//       while (!Ready()) co_await Wait::Frame();
//   }
//   component->StartRoutine(Open(3));             ends with its component's node
//   Open(3).Start();                              on the shared runner; ends with its receiver
//
// A routine is cold until started; its first step runs inside the start. Copies share the one run. An error reaches the
// routine that waits for it, or the log. A stopped routine never calls its end listener, and whoever waits for it goes
// on in the next frame.

#include <coroutine>
#include <exception>

#include "engine/core/Callback.h"

class [[nodiscard]] Routine {
public:
    struct promise_type;
    struct State;

    Routine() = default;
    Routine(const Routine& other);
    Routine(Routine&& other) noexcept : state(std::exchange(other.state, nullptr)) {}
    Routine& operator=(Routine other) noexcept {
        std::swap(state, other.state);
        return *this;
    }
    ~Routine();

    // It also ends with the owner, if there is one. Starting twice does nothing.
    const Routine& Start(Ptr<Counted> owner = nullptr) const;
    void Stop() const;
    bool IsRunning() const;
    bool IsDone() const;  // ran to its end, or into an error
    explicit operator bool() const { return state != nullptr; }
    bool operator==(const Routine& other) const { return state == other.state; }
    const Routine& OnEnd(Callback<> call) const;  // when it has run to its end; set before the start

    static void RunWaiting();  // the engine's frame: frames, seconds and conditions
    static void RunEndOfFrame();
    static void RunFixedStep();

private:
    friend struct RoutineWaiter;
    friend struct RoutineRunner;
    explicit Routine(State* state);
    State* state = nullptr;
};

namespace Wait {
struct Frame {};  // the next one
struct EndOfFrame {};
struct FixedStep {};
struct Seconds {
    double seconds;
};  // game time
struct RealSeconds {
    double seconds;
};
struct Until {
    Function<bool> condition;
};  // asked once a frame
}  // namespace Wait

struct RoutineWaiter {  // what co_await becomes
    enum class Kind { Frame, EndOfFrame, FixedStep, Seconds, RealSeconds, Until, Routine };
    Kind kind;
    Routine::State* waiting;
    double seconds = 0;
    Function<bool> condition;
    Routine inner;

    bool await_ready();  // starts a cold inner routine
    void await_suspend(std::coroutine_handle<>);
    void await_resume();
};

struct Routine::promise_type {
    promise_type() : promise_type(nullptr) {}
    template <class First, class... Rest>
    explicit promise_type(First& first, Rest&...) : promise_type(ReceiverOf(first)) {}

    Routine get_return_object();
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception();

    RoutineWaiter await_transform(Wait::Frame) { return {RoutineWaiter::Kind::Frame, state}; }
    RoutineWaiter await_transform(Wait::EndOfFrame) { return {RoutineWaiter::Kind::EndOfFrame, state}; }
    RoutineWaiter await_transform(Wait::FixedStep) { return {RoutineWaiter::Kind::FixedStep, state}; }
    RoutineWaiter await_transform(Wait::Seconds w) { return {RoutineWaiter::Kind::Seconds, state, w.seconds}; }
    RoutineWaiter await_transform(Wait::RealSeconds w) { return {RoutineWaiter::Kind::RealSeconds, state, w.seconds}; }
    RoutineWaiter await_transform(Wait::Until w) {
        return {RoutineWaiter::Kind::Until, state, 0, std::move(w.condition)};
    }
    RoutineWaiter await_transform(Routine inner) {
        return {RoutineWaiter::Kind::Routine, state, 0, {}, std::move(inner)};
    }

private:
    explicit promise_type(Counter* receiver);
    template <class T>
    static Counter* ReceiverOf(T& first) {
        if constexpr (std::is_base_of_v<Counted, T>)
            return first.GetCounter();
        else
            return nullptr;
    }
    State* state;
};

// References and a lambda's captures may die before the routine does: neither may be an argument. Only the object whose
// function it is comes by reference, and is watched.
template <class... Args>
struct std::coroutine_traits<Routine, Args...> {
    template <class T>
    static constexpr bool Lasts = !std::is_reference_v<T> || std::is_base_of_v<Counted, std::remove_cvref_t<T>>;
    static_assert((Lasts<Args> && ...), "a routine takes its arguments by value, and is no lambda");
    using promise_type = Routine::promise_type;
};
