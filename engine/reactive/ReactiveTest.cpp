/*
 * Checks the streams and the reactive values, maps, lists and views built on them. Handlers mostly
 * append to one string, so a single comparison covers which listeners ran, with what values and in
 * what order. Subscriptions go into a shared group, and clearing it in the middle of a test shows
 * what ending them does. The long random test compares chained views with results computed afresh
 * after every change, including changes made by handlers and changes whose handlers throw.
 */
#include <gtest/gtest.h>

#include <numeric>

#include "engine/core/Random.h"
#include "engine/reactive/CategoriedSubjects.h"
#include "engine/reactive/CollectionViews.h"
#include "engine/reactive/MessageBroker.h"
#include "engine/reactive/ReactiveMap.h"
#include "engine/reactive/ReactiveProperty.h"
#include "engine/test/EngineTest.h"

namespace {

class ReactiveTest : public EngineTest {
protected:
    void TearDown() override {
        // Subscriptions end before the base teardown. The test's locals are gone by now, so
        // handlers that captured them by reference must not be called any more.
        disposables.Clear();
        EngineTest::TearDown();
    }
    DisposableGroup disposables;
    std::string said;
    // Say("b") told 1 appends "b1 ", with the trailing space that the expected strings carry too.
    Callback<int> Say(std::string name) {
        return [this, name](int n) { said += name + std::to_string(n) + " "; };
    }
};

// The first handler ends b, adds a listener and destroys the subject, all during one call. b is
// only marked as ended and is skipped, "late" lies beyond the count taken at the start, and the
// walk's own reference keeps the core alive until c has been told.
TEST_F(ReactiveTest, ASubjectTellsThoseWhoStoodThereWhenItBegan) {
    auto subject = std::make_unique<Subject<int>>();
    Disposable second;
    subject
        ->Subscribe([&](int n) {
            said += "a ";
            second.Dispose();
            subject->Subscribe(Say("late")).AddTo(disposables);
            subject = nullptr;
        })
        .AddTo(disposables);
    second = subject->Subscribe(Say("b"));
    subject->Subscribe(Say("c")).AddTo(disposables);
    Subject<int> same = *subject;
    subject->OnNext(1);
    EXPECT_EQ(said, "a c1 ");
    disposables.Clear();
    EXPECT_FALSE(same.HasObservers());

    same.Subscribe([](int) { throw std::runtime_error("x"); }).AddTo(disposables);
    same.Subscribe(Say("after")).AddTo(disposables);
    // The error leaves the walk at the first listener, so "after" is never called and the log
    // stays as it was.
    EXPECT_THROW(same.OnNext(2), std::runtime_error);
    same.Dispose();
    same.OnNext(3);
    EXPECT_TRUE(same.Subscribe(Say("ended")).IsDisposed());
    EXPECT_EQ(said, "a c1 ");
}

TEST_F(ReactiveTest, AStreamThatEndsDuringACallLetsGoOfItsListeners) {
    Subject<> subject;
    const auto held = std::make_shared<int>();
    // The handler owns a share of held and ends its own stream while running. Its callback can go
    // only when the walk is over; the subscription left in the group keeps the core and a number,
    // not the callback.
    subject.Subscribe([&subject, held] { subject.Dispose(); }).AddTo(disposables);
    subject.OnNext();
    EXPECT_EQ(held.use_count(), 1);
}

TEST_F(ReactiveTest, APropertyHandsOverItsValueThenItsChanges) {
    ReactiveProperty<int> level(1);
    level.Subscribe(Say("a")).AddTo(disposables);
    level.ObserveChange().Subscribe(Say("b")).AddTo(disposables);
    // An equal value is dropped by SetValue, so this adds nothing to the log; only the forced call
    // below repeats the 2.
    level.SetValue(1);
    level.SetValue(2);
    level.SetValueAndForceNotify(2);
    EXPECT_EQ(said, "a1 a2 b2 a2 b2 ");

    said = "";
    disposables.Clear();
    // Called at once with 2, this handler raises the value to 5, so c starts with 5. Setting 3
    // later makes it store 5 again in a nested round that tells c; the outer round is then
    // outdated and skips c.
    level.Subscribe([&](int n) { level.SetValue(std::max(n, 5)); }).AddTo(disposables);
    level.Subscribe(Say("c")).AddTo(disposables);
    level.SetValue(3);  // nobody is left with the 3
    EXPECT_EQ(said, "c5 c5 ");

    said = "";
    DisposableGroup window;  // the first value closes who asked for it
    // The handler runs inside Subscribe, so the window is already disposed when AddTo hands it the
    // subscription. It must not keep it.
    level.Subscribe([&](int n) { window.Dispose(); }).AddTo(window);
    level.SetValue(6);
    EXPECT_EQ(window.Count(), 0u);
}

TEST_F(ReactiveTest, AMapTellsAddReplaceAndRemoveButNoClear) {
    ReactiveMap<std::string, int> map;
    auto note = [&](const char* kind) { return [this, kind](const std::string& key, int n) { said += kind + key; }; };
    map.ObserveAdd().Subscribe(note("+")).AddTo(disposables);
    map.ObserveRemove().Subscribe(note("-")).AddTo(disposables);
    map.ObserveReplace()
        .Subscribe([&](const std::string& key, int old, int now) { said += std::to_string(old * 10 + now); })
        .AddTo(disposables);
    // Replacing 1 by 3 logs 13, and setting 3 again logs 33, as a map announces equal values too.
    // The second Remove finds no key and stays silent, like Clear.
    map.Set("a", 1), map.Set("b", 2), map.Set("a", 3), map.Set("a", 3), map.Remove("a"), map.Remove("a"), map.Clear();
    EXPECT_EQ(said, "+a+b1333-a");
}

TEST_F(ReactiveTest, ACollectionTellsEachChangeThenItsCount) {
    ReactiveCollection<int> list;
    list.ObserveAdd()
        .Subscribe([&](int i, int n) { said += "+" + std::to_string(i) + std::to_string(n); })
        .AddTo(disposables);
    list.ObserveRemove()
        .Subscribe([&](int i, int n) { said += "-" + std::to_string(i) + std::to_string(n); })
        .AddTo(disposables);
    list.ObserveReplace()
        .Subscribe(
            [&](int i, int a, int b) { said += "=" + std::to_string(i) + std::to_string(a) + std::to_string(b); })
        .AddTo(disposables);
    list.ObserveMove()
        .Subscribe(
            [&](int a, int b, int n) { said += ">" + std::to_string(a) + std::to_string(b) + std::to_string(n); })
        .AddTo(disposables);
    list.ObserveReset().Subscribe([&] { said += "!"; }).AddTo(disposables);
    list.SubscribeCount(Say("#")).AddTo(disposables);
    // The list goes from 7 to 8 7, 8 9, 9 8, 9 and then empty. Set and Move leave the count alone
    // and announce none; the second Clear announces a reset but no count, since it was already 0.
    list.Add(7), list.Insert(0, 8), list.Set(1, 9), list.Move(0, 1), list.Remove(8), list.Clear(), list.Clear();
    EXPECT_EQ(said, "#0 +07#1 +08#2 =179>018-18#1 !#0 !");
    EXPECT_THROW(list.RemoveAt(3), std::out_of_range);
}

struct Card : Counted {
    int level, kind;
    Card(int level, int kind) : level(level), kind(kind) {}
};
using Cards = ReactiveCollection<Ref<Card>>;

// Equal levels are ordered by address, so two lists with the same cards come out identical
// whatever order they had before.
std::vector<Ref<Card>> ByLevel(std::vector<Ref<Card>> list) {
    std::sort(list.begin(), list.end(),
              [](auto& a, auto& b) { return std::pair(a->level, a.Raw()) < std::pair(b->level, b.Raw()); });
    return list;
}

// Some changes are made inside handlers, of the list and of its views; some handlers fail. At the end the views hold
// what a plain filter and sort give.
TEST_F(ReactiveTest, ChainedViewsHoldWhatAPlainFilterAndSortGive) {
    // A fixed seed repeats the same run, so a failing round number can be reproduced.
    Random::Seed(7);
    Cards all;
    auto isStrong = [](const Ref<Card>& card) { return card->level >= 50; };
    auto change = [&] {
        int count = all.Count(), at = Random::Range(0, std::max(count, 1));
        Ref<Card> card = Make<Card>(Random::Range(0, 100), Random::Range(0, 4));
        // Of 100 values, 50 insert, 30 remove, 10 replace, 9 move a card to the end and 1 clears.
        // An empty list always gets an insert, as the index would be wrong for the others.
        int act = Random::Range(0, 100);
        if (act < 50 || !count)
            all.Insert(at, card);
        else if (act < 80)
            all.RemoveAt(at);
        else if (act < 90)
            all.Set(at, card);
        else if (act < 99)
            all.Move(at, count - 1);
        else
            all.Clear();
    };
    int depth = 0, failures = 0;
    Callback<> meddle([&] {
        // One call in four goes on, and the depth keeps handlers from setting each other off
        // without end.
        if (depth > 2 || Random::Range(0, 4)) return;
        ++depth;
        change();
        --depth;
        // Thrown after the change is made, so the views have to take in changes whose handler
        // failed.
        if (Random::Range(0, 8) == 0) throw std::runtime_error("a handler fails");
    });

    all.ObserveAdd().Subscribe([&] { meddle(); }).AddTo(disposables);
    auto strong = AsFiltered(all, isStrong);
    strong.ObserveRemove().Subscribe([&] { meddle(); }).AddTo(disposables);
    auto byKey = AsSorted(strong, [](const Ref<Card>& card) { return card->level; });
    byKey.ObserveCountChanged().Subscribe([&] { meddle(); }).AddTo(disposables);
    // No variable holds the inner filtered view, so the sorted one must keep it going. The rule is
    // negative when a has the higher level, which sorts downwards.
    Cards byRule =
        AsSorted(AsFiltered(all, isStrong), [](const Ref<Card>& a, const Ref<Card>& b) { return b->level - a->level; });
    auto groups = AsGrouped(all, [](const Ref<Card>& card) { return card->kind; });
    // The group is asked for while the list is still empty, so it has to exist before its first
    // card.
    groups.EnsureGetGroup(2).ObserveAdd().Subscribe([&] { meddle(); }).AddTo(disposables);

    std::vector<Ref<Card>> mirror;  // built from the notifications alone
    all.ObserveAdd()
        .Subscribe([&](int i, const Ref<Card>& card) { mirror.insert(mirror.begin() + i, card); })
        .AddTo(disposables);
    all.ObserveRemove()
        .Subscribe([&](int i, const Ref<Card>&) { mirror.erase(mirror.begin() + i); })
        .AddTo(disposables);

    for (int i = 0; i < 1000; ++i) {
        try {
            change();
        } catch (const std::runtime_error&) {
            ++failures;
        }
        auto expected = ByLevel(AsFiltered(all.Items(), isStrong));
        ASSERT_EQ(ByLevel(strong.Items()), expected) << i;
        ASSERT_EQ(ByLevel(byKey.Items()), expected) << i;
        ASSERT_EQ(ByLevel(byRule.Items()), expected) << i;
        // The comparisons above sort copies and so say nothing about the views' own order;
        // neighbours are checked here, rising by key and falling by rule.
        for (int n = 1; n < byKey.Count(); ++n) {
            ASSERT_LE(byKey[n - 1]->level, byKey[n]->level);
            ASSERT_GE(byRule[n - 1]->level, byRule[n]->level);
        }
        // Each grouped card must be of the right kind and still in the list; the total then
        // catches cards that no group took in.
        int grouped = 0;
        for (int kind = 0; kind < 4; ++kind)
            for (const Ref<Card>& card : groups.EnsureGetGroup(kind)) {
                ASSERT_EQ(card->kind, kind);
                ASSERT_TRUE(all.Contains(card));
                ++grouped;
            }
        ASSERT_EQ(grouped, all.Count());
    }
    // Makes sure that failing handlers really occurred, or the rounds would prove less than they
    // claim.
    EXPECT_GT(failures, 10);
}

TEST_F(ReactiveTest, ViewsEndTogetherOrWithTheirLastHolder) {
    ReactiveCollection<int> list;
    auto even = AsFiltered(list, [](int n) { return n % 2 == 0; });
    auto sorted = AsSorted(even, [](int n) { return n; });
    // The sorted view now owns the end of the filtered one, so clearing the group that holds
    // sorted ends both.
    even.AddTo(sorted.DisposableContainer());
    sorted.AddTo(disposables);
    list.Add(4), list.Add(2), list.Add(3);
    EXPECT_EQ(sorted.Items(), (std::vector<int>{2, 4}));
    disposables.Clear();
    list.Add(6);
    // Both still hold 2 and 4, which makes 2 + 2; the 6 reached neither.
    EXPECT_EQ(sorted.Count() + even.Count(), 4);

    // Only the subscription holds this view. It hears the 8, and once it ends the view lets go of
    // the list as well.
    AsFiltered(list, nullptr).ObserveAdd().Subscribe([&] { said += "x"; }).AddTo(disposables);
    list.Add(8);
    disposables.Clear();
    EXPECT_EQ(said, "x");
    EXPECT_FALSE(list.ObserveAdd().HasObservers());
}

TEST_F(ReactiveTest, MessagesReachWhoReceivesTheirExactClass) {
    struct Base {};
    struct Derived : Base {};
    MessageBroker::Receive<Base>([&] { said += "base "; }).AddTo(disposables);
    MessageBroker::Receive<int>(Say("int")).AddTo(disposables);
    // The stream is chosen by the static type, here Derived, which has no receiver; the one for
    // Base isn't told.
    MessageBroker::Publish(Derived());
    MessageBroker::Publish(3);
    MessageBroker::Publish(Base());
    EXPECT_EQ(said, "int3 base ");

    CategoriedSubjects<int, int> subjects;
    EXPECT_EQ(subjects.GetCategoriedSubject(1), nullptr);
    subjects.EnsureGetCategoriedSubject(1).Subscribe(Say("one")).AddTo(disposables);
    subjects.GetCategoriedSubject(1)->OnNext(4);
    subjects.Clear();
    EXPECT_EQ(said, "int3 base one4 ");
}

}  // namespace
