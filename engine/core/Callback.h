#pragma once
// Callback<Args...> and Function<Result, Args...>: calls with an identity. Two are the same when they call the same
// function on the same receiver; a lambda equals only its own copies.
//
//   Callback<int>(this, &MailSystem::OnRead)   a function of a shared object
//   Callback<int>(owner, [this](int n) {...})  a lambda tied to an owner
//   Callback<int>([](int n) {...})             a lambda or function that needs nobody
//
// The receiver is held weakly: once it is destroyed, the call does nothing. While a call runs, its receiver and its
// lambda are held, so it may close its own window or replace itself. A function that takes no arguments may stand
// where some are given.

#include <cstring>
#include <type_traits>

#include "engine/core/Ref.h"

// Small values travel as they are, others by reference.
template <class T>
using Pass =
    std::conditional_t<std::is_reference_v<T> || (std::is_trivially_copyable_v<T> && sizeof(T) <= 16), T, const T&>;

class CallbackCore {
public:
    explicit operator bool() const { return thunk != nullptr; }
    bool operator==(const CallbackCore& other) const {
        return thunk == other.thunk && receiver == other.receiver &&
               std::memcmp(function, other.function, sizeof function) == 0;
    }
    // False once the receiver or owner is gone: such a callback does nothing any more.
    bool IsLive() const { return thunk && (!life || life->IsAlive()); }
    bool BelongsTo(const Counted* owner) const { return life && life == CounterOf(owner); }

protected:
    friend class RunningReceiver;
    template <class Result, class... Args>
    friend class Function;
    // A lambda that is shared by the copies of its callback.
    struct Box {
        virtual ~Box() = default;
        void Hold() { ++owners; }
        void LetGo() {
            if (--owners == 0) delete this;
        }
        uint32_t owners = 1;
    };
    template <class F>
    struct BoxOf final : Box {
        template <class G>
        explicit BoxOf(G&& call) : call(std::forward<G>(call)) {}
        F call;
    };
    // Holds what is running until it returns.
    struct Running {
        explicit Running(const CallbackCore& call) : life(call.life), box(call.box) {
            if (life) life->Hold();
            if (box) box->Hold();
        }
        ~Running() {
            if (box) box->LetGo();
            if (life) life->LetGo();
        }
        Running(const Running&) = delete;
        Counter* life;
        Box* box;
    };

    CallbackCore() = default;
    CallbackCore(const CallbackCore& other) { Take(other); }
    CallbackCore(CallbackCore&& other) noexcept {
        std::memcpy(static_cast<void*>(this), &other, sizeof *this);
        std::memset(static_cast<void*>(&other), 0, sizeof other);
    }
    ~CallbackCore() { Drop(); }
    CallbackCore& operator=(const CallbackCore& other) {
        CallbackCore copy(other);
        Swap(copy);
        return *this;
    }
    CallbackCore& operator=(CallbackCore&& other) noexcept {
        CallbackCore taken(std::move(other));
        Swap(taken);
        return *this;
    }

    void Swap(CallbackCore& other) noexcept {
        char bytes[sizeof *this];
        std::memcpy(bytes, static_cast<void*>(this), sizeof bytes);
        std::memcpy(static_cast<void*>(this), &other, sizeof bytes);
        std::memcpy(static_cast<void*>(&other), bytes, sizeof bytes);
    }
    void Take(const CallbackCore& other) {
        std::memcpy(static_cast<void*>(this), &other, sizeof *this);
        if (life) life->Watch();
        if (box) box->Hold();
    }
    void Drop() {
        if (box) box->LetGo();
        if (life) life->Unwatch();
    }

    void (*thunk)() = nullptr;  // makes the call. Function knows its real type, Thunk
    void* receiver = nullptr;   // the object that the function runs on, or the lambda in its box
    Counter* life = nullptr;    // of the receiver or owner
    Box* box = nullptr;
    alignas(void*) unsigned char function[16] = {};  // the bytes of the pointer to the function; none for a lambda
};

// A callback without its type, for lists whose core is shared by all types.
class AnyCallback : public CallbackCore {
public:
    AnyCallback() = default;
    AnyCallback(const CallbackCore& call) : CallbackCore(call) {}
};

// For walks over kept callbacks: holds the receiver while one runs.
class RunningReceiver {
public:
    explicit RunningReceiver(const AnyCallback& call) : life(call.life) {
        if (!life) return;
        if (life->IsAlive()) {
            life->Hold();
        } else {
            life = nullptr;
            gone = true;
        }
    }
    [[gnu::always_inline]] ~RunningReceiver() {  // else each walk keeps its state in memory, for the case of an error
        if (life) life->LetGo();
    }
    RunningReceiver(const RunningReceiver&) = delete;
    bool IsGone() const { return gone; }

private:
    Counter* life;
    bool gone = false;
};

template <class Result, class... Args>
class Function : public CallbackCore {
public:
    Function() = default;
    Function(std::nullptr_t) {}

    // A function of a shared object.
    template <class T, class M, class = std::enable_if_t<std::is_member_function_pointer_v<M>>>
    Function(T* object, M method) {
        Bind(object, CounterOf(object), method);
    }
    template <class T, class M, class = std::enable_if_t<std::is_member_function_pointer_v<M>>>
    Function(const Ref<T>& object, M method) {
        Bind(object.Raw(), object.GetCounter(), method);
    }
    template <class T, class M, class = std::enable_if_t<std::is_member_function_pointer_v<M>>>
    Function(Ptr<T> object, M method) : Function(object.Raw(), method) {}

    // A lambda tied to an owner. `class = void` only tells these templates from those above: default arguments don't.
    template <class T, class F, class = std::enable_if_t<!std::is_member_function_pointer_v<std::decay_t<F>>>,
              class = void>
    Function(T* owner, F&& lambda) {
        Tie(CounterOf(owner));
        Store(std::forward<F>(lambda));
    }
    template <class T, class F, class = std::enable_if_t<!std::is_member_function_pointer_v<std::decay_t<F>>>,
              class = void>
    Function(const Ref<T>& owner, F&& lambda) {
        Tie(owner.GetCounter());
        Store(std::forward<F>(lambda));
    }

    // A plain function, or a lambda of its own.
    template <class F, class = std::enable_if_t<!std::is_base_of_v<CallbackCore, std::decay_t<F>> &&
                                                (std::is_invocable_v<F&, Pass<Args>...> || std::is_invocable_v<F&>)>>
    Function(F&& call) {
        using Plain = std::decay_t<F>;
        if constexpr (std::is_pointer_v<Plain>) {
            if (!call) return;
            std::memcpy(function, &call, sizeof call);
            SetThunk([](const CallbackCore* self, Pass<Args>... args) -> Result {
                Plain plain;
                std::memcpy(&plain, static_cast<const Function*>(self)->function, sizeof plain);
                return Call(plain, args...);
            });
        } else {
            Store(std::forward<F>(call));
        }
    }

    // Does nothing, and answers zero, when there is no callback or its receiver is gone.
    Result operator()(Pass<Args>... args) const {
        if (!IsLive()) return Result();
        Running running(*this);
        return reinterpret_cast<Thunk>(thunk)(this, args...);
    }
    // Calls one that is kept without its type, while its keeper holds it and its receiver.
    static Result Run(const AnyCallback& call, Pass<Args>... args) {
        return reinterpret_cast<Thunk>(call.thunk)(&call, args...);
    }

private:
    using Thunk = Result (*)(const CallbackCore*, Pass<Args>...);
    void SetThunk(Thunk call) { thunk = reinterpret_cast<void (*)()>(call); }

    template <class F>
    static Result Call(F& call, Pass<Args>... args) {
        if constexpr (std::is_invocable_v<F&, Pass<Args>...>)
            return static_cast<Result>(call(args...));
        else
            return static_cast<Result>(call());
    }

    void Tie(Counter* owner) {
        if (!owner) throw NoneError("the owner of a callback is none");
        life = owner;
        life->Watch();
    }

    template <class T, class M>
    void Bind(T* object, Counter* counter, M method) {
        static_assert(sizeof method <= sizeof function);
        Tie(counter);
        receiver = const_cast<std::remove_const_t<T>*>(object);
        std::memcpy(function, &method, sizeof method);
        SetThunk([](const CallbackCore* self, Pass<Args>... args) -> Result {
            auto* callback = static_cast<const Function*>(self);
            M method;
            std::memcpy(&method, callback->function, sizeof method);
            T* object = static_cast<T*>(callback->receiver);
            if constexpr (std::is_invocable_v<M, T*, Pass<Args>...>)
                return static_cast<Result>((object->*method)(args...));
            else
                return static_cast<Result>((object->*method)());
        });
    }

    template <class F>
    void Store(F&& lambda) {
        using Plain = std::decay_t<F>;
        auto* boxed = new BoxOf<Plain>(std::forward<F>(lambda));
        box = boxed;
        receiver = &boxed->call;
        SetThunk([](const CallbackCore* self, Pass<Args>... args) -> Result {
            return Call(*static_cast<Plain*>(static_cast<const Function*>(self)->receiver), args...);
        });
    }
};

template <class... Args>
using Callback = Function<void, Args...>;
