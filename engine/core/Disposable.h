#pragma once
// Something that goes on until it is ended: a subscription, a timer, a hold. Its copies share one ending, which happens
// once: at Dispose, or when the last copy is dropped. Disposing it from inside its own callback is fine, and common.

#include <vector>

#include "engine/core/Callback.h"

class DisposableGroup;

class [[nodiscard]] Disposable {
public:
    Disposable() = default;
    explicit Disposable(Callback<> end);
    Disposable(const Disposable& other);
    Disposable(Disposable&& other) noexcept : state(std::exchange(other.state, nullptr)) {}
    Disposable& operator=(Disposable other) noexcept {
        std::swap(state, other.state);
        return *this;
    }
    ~Disposable() { Drop(); }

    void Dispose();
    bool IsDisposed() const;  // also true for an empty one
    const Disposable& AddTo(DisposableGroup& group) const;
    bool operator==(const Disposable& other) const { return state == other.state; }

private:
    struct State;
    void Drop();
    State* state = nullptr;
};

// Holds one at a time, and ends the old one when it gets a new one, even if others have copies of it:
//
//   mTimer = Timer::After(1, {this, &BagView::OnTick});
class SerialDisposable {
public:
    SerialDisposable() = default;
    SerialDisposable(const SerialDisposable&) = delete;
    ~SerialDisposable() { Dispose(); }

    void operator=(Disposable next) { std::exchange(held, std::move(next)).Dispose(); }
    void Dispose() { *this = Disposable(); }  // it takes another one after that
    bool IsDisposed() const { return held.IsDisposed(); }

private:
    Disposable held;
};

// Ends its members together. Clear leaves it usable; after Dispose whatever is added ends at once.
class DisposableGroup {
public:
    DisposableGroup() = default;
    DisposableGroup(const DisposableGroup&) = delete;
    ~DisposableGroup() { Dispose(); }

    void Add(Disposable member);
    void Remove(const Disposable& member);  // ends it
    void Clear();
    void Dispose();
    bool IsDisposed() const { return disposed; }
    size_t Count() const;

private:
    static constexpr size_t firstSweep = 16;

    std::vector<Disposable> members;
    size_t sweepAt = firstSweep;  // the number of members at which the ended ones are dropped
    bool disposed = false;
};
