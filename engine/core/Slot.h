#pragma once
// Process-wide state: singletons, counters, caches. Each is in a Slot, created at its first use. Shutdown empties all
// of them, newest first, so a program can start and stop the engine as often as it likes.

#include <new>
#include <utility>

class SlotBase {
public:
    static void ClearAll();

protected:
    constexpr SlotBase() = default;
    void Enlist();  // once; throws when a slot is filled during shutdown
    virtual void Empty() = 0;

    SlotBase* older = nullptr;
    bool listed = false;
};

template <class T>
class Slot final : SlotBase {
public:
    constexpr Slot() {}
    ~Slot() {}  // only ClearAll destroys the value, in its order

    T& Get() {
        if (!filled) {
            Enlist();
            new (&value) T();  // if it throws, the slot stays in the list, empty
            filled = true;
        }
        return value;
    }
    T& operator*() { return Get(); }
    T* operator->() { return &Get(); }
    bool IsFilled() const { return filled; }

private:
    void Empty() override {
        if (filled) value.~T();
        filled = false;
    }

    union {
        T value;
    };
    bool filled = false;
};
