/*
 * Checks the lifetime rules of the core: who keeps an object alive, when a callback falls silent,
 * what a walk over listeners does when the list changes under it, and how often an ending runs.
 * Most tests drop an object or clear a list in the middle of a call and then compare a recorded
 * text or count.
 */
#include <gtest/gtest.h>

#include "engine/core/Disposable.h"
#include "engine/core/LiveObjects.h"
#include "engine/core/SafeAction.h"
#include "engine/core/Slot.h"

namespace {

struct Speaker : Counted {
    std::string said;
    void Say(int n) { said += std::to_string(n); }
    void Shout() { said += "!"; }
};

struct ICarrier {
    virtual ~ICarrier() = default;
    virtual int Load() = 0;
};
// With two bases, the contract lies at another address than the counted part, so the test of Ref
// also covers conversion and comparison across them.
struct Truck : Counted, ICarrier {
    int load = 0;
    explicit Truck(int load) : load(load) {}
    // Make calls this after the constructor: a load of 4 becomes 8.
    void OnMade() override { load *= 2; }
    int Load() override { return load; }
};

TEST(Ref, OwnsPointsAndTellsNoneFromSame) {
    // Taken before the block, so that an object left over from it would show in the count at the
    // end.
    auto before = LiveObjects::Count();
    {
        Ref<Truck> truck = Make<Truck>(4);
        Ref<ICarrier> contract = truck;
        EXPECT_EQ(contract->Load(), 8);
        EXPECT_EQ(contract, truck);
        EXPECT_EQ(Cast<Truck>(contract), truck);
        Weak<Truck> weak = truck;
        EXPECT_TRUE(weak.Lock());
        truck = nullptr;
        contract = nullptr;
        EXPECT_FALSE(weak.Lock());
        Ptr<Truck> none;
        EXPECT_THROW(none->Load(), NoneError);
        EXPECT_THROW(truck->Load(), NoneError);
    }
    EXPECT_EQ(LiveObjects::Count(), before);
}

TEST(Callback, IsTheSameForTheSameFunctionOfTheSameReceiver) {
    Ref<Speaker> a = Make<Speaker>(), b = Make<Speaker>();
    Callback<int> say(a, &Speaker::Say), shout(a, &Speaker::Shout);
    EXPECT_EQ(say, Callback<int>(a, &Speaker::Say));
    EXPECT_FALSE(say == Callback<int>(b, &Speaker::Say));
    EXPECT_FALSE(say == shout);
    // Shout takes no arguments, so the 2 is dropped and only the mark is added.
    say(1), shout(2);
    EXPECT_EQ(a->said, "1!");
    auto code = [](int) {};
    // Each callback made from the lambda boxes its own copy, so first and second differ though
    // their code is the same. A copied callback shares the box and stays equal.
    Callback<int> first(code), second(code), copy = first;
    EXPECT_EQ(first, copy);
    EXPECT_FALSE(first == second);
    int calls = 0;
    Callback<> tied(a, [&] { ++calls; });
    tied();
    // Neither callback keeps the speaker alive, so this ends it. The calls that follow do nothing,
    // and the count stays at 1.
    a = nullptr;
    tied(), say(3);
    EXPECT_EQ(calls, 1);
}

TEST(SafeAction, WalksWhatItBeganWithPastRemovalAndTheEndOfItsOwner) {
    struct Owner : Counted {
        SafeAction<> list;
    };
    Ref<Owner> owner = Make<Owner>();
    std::string order;
    Callback<> c([&] { order += "C"; });
    Callback<> b([&] { order += "B"; });
    Callback<> a([&] {
        order += "A";
        owner->list.RemoveListener(c);
        owner->list.Clear();
        owner = nullptr;
    });
    // Adding b again moves it to its later place, so the list is a, b, c. Then a removes c, clears
    // the list and lets its owner go, yet b and c still run, since the walk keeps what it began
    // with.
    for (auto& each : {b, a, b, c}) owner->list.AddListener(each);
    owner->list.Invoke();
    EXPECT_EQ(order, "ABC");
}

TEST(SafeAction, SkipsReceiversThatAreGone) {
    Ref<Speaker> a = Make<Speaker>(), b = Make<Speaker>();
    SafeAction<int> list;
    list.AddListener({a, &Speaker::Say});
    // Ends the first speaker in the middle of the walk: its Shout, which comes next, is skipped,
    // and b still hears both calls.
    list.AddListener([&] { a = nullptr; });
    list.AddListener({a, &Speaker::Shout});
    list.AddListener({b, &Speaker::Say});
    list.Invoke(1), list.Invoke(2);
    EXPECT_EQ(b->said, "12");
    list.AddListener({b, &Speaker::Say});
    // The two listeners of the ended speaker no longer count, and b added again is still one. That
    // leaves the lambda and b.
    EXPECT_EQ(list.Count(), 2u);
}

TEST(SafeAction, MapsHoldOneListenerForEachKey) {
    SafeActionMap<int> map;
    std::string said;
    map.AddListener(5, [&] { said += "f"; });
    // Takes the place of the listener that key 5 had, so f is never said. It clears the map while
    // it runs, but h still follows in that walk, and the second Invoke finds nothing.
    map.AddListener(5, [&] {
        said += "g";
        map.Clear();
    });
    map.AddListener(6, [&] { said += "h"; });
    map.AddListener(7, nullptr);
    map.RemoveListener(9);
    map.Invoke(), map.Invoke();
    EXPECT_EQ(said, "gh");
}

TEST(SafeAction, AnswersOfFunctionsAndPredicates) {
    SafeFunction<int, int, int> sum;
    EXPECT_EQ(sum.Invoke(1, 2), 0);
    sum.AddListener([](int a, int b) { return a + b; });
    sum.AddListener([](int a, int b) { return a * b; });
    // All listeners run and the last answer counts: 7 is dropped for 12. With no listener, a
    // function answers zero and a predicate true.
    EXPECT_EQ(sum.Invoke(3, 4), 12);
    SafePredicate<int> veto;
    EXPECT_TRUE(veto.Invoke(1));
    veto.AddListener([](int n) { return n > 1; });
    EXPECT_FALSE(veto.Invoke(1));
    SafeAction<> failing;
    int later = 0;
    failing.AddListener([] { throw std::runtime_error("x"); });
    failing.AddListener([&] { ++later; });
    // An error leaves Invoke at once, and the listeners after it are not called.
    EXPECT_THROW(failing.Invoke(), std::runtime_error);
    EXPECT_EQ(later, 0);
}

TEST(Disposable, EndsOnceWhetherDisposedDroppedOrGrouped) {
    int ended = 0;
    {
        Disposable one(Callback<>([&] { ++ended; }));
        // Copies share one ending: two calls to Dispose and the end of the block still count it
        // once.
        Disposable copy = one;
        copy.Dispose();
        one.Dispose();
    }
    EXPECT_EQ(ended, 1);
    DisposableGroup group;
    group.Add(Disposable(Callback<>([&] {
        ++ended;
        // The ending clears the group that is just ending it, and must not run a second time for
        // that.
        group.Clear();
    })));
    group.Clear();
    EXPECT_EQ(ended, 2);
    // Clear leaves the group usable, but after Dispose whatever is added ends at once.
    group.Dispose();
    group.Add(Disposable(Callback<>([&] { ++ended; })));
    EXPECT_EQ(ended, 3);
}

TEST(Slot, WhatCouldNotBeMadeIsNotDestroyed) {
    static int destroyed;
    struct Damaged {
        Damaged() { throw std::runtime_error("damaged"); }
        ~Damaged() { ++destroyed; }
    };
    static Slot<Damaged> slot;
    // A failed Get leaves the slot empty, so the second try runs the constructor again and throws
    // again. ClearAll then has nothing to destroy.
    for (int tries = 0; tries < 2; ++tries) EXPECT_THROW(slot.Get(), std::runtime_error);
    SlotBase::ClearAll();
    EXPECT_EQ(destroyed, 0);
}

TEST(Slot, IsEmptiedAtShutdownAndMadeAnew) {
    static Slot<std::string> slot;
    slot.Get() = "filled";
    SlotBase::ClearAll();
    EXPECT_FALSE(slot.IsFilled());
    // Get after the clearing makes a fresh string, without the old text.
    EXPECT_EQ(slot.Get(), "");
}

}  // namespace
