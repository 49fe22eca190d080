/*
 * Drives the pools, the object manager with its cache, and the state machine through short
 * sequences, where later steps rely on what earlier ones left behind. Identity checks show whether
 * an object was reused or newly made. Hooks leave their traces in counters and strings, so a
 * single comparison at the end covers both how often they ran and, for the strings, in which
 * order.
 */
#include "engine/test/EngineTest.h"
#include "foundation/basic/pools/ObjectManager.h"
#include "foundation/basic/pools/ObjectPool.h"
#include "foundation/basic/states/FSM.h"

namespace {

class PoolsTest : public EngineTest {};

struct Record : Counted, IObjectPoolAble {
    int resets = 0;
    void ResetFromPool() override { ++resets; }
};

TEST_F(PoolsTest, WhatCameBackIsHandedOutAgainButNotTwice) {
    ObjectPool<Record> pool;
    Ref<Record> a = pool.New();
    // The second Store is refused before it resets anything. So a->resets ends at 3: the first
    // New, one Store, and the New that hands it out again.
    pool.Store(a), pool.Store(a);
    EXPECT_EQ(pool.New(), a);
    EXPECT_FALSE(pool.New() == a);
    EXPECT_EQ(a->resets, 3);

    ObjectPool<Ref<Record>, int> fromContext;
    int rented = 0, cleared = 0;
    // Context 0 yields no object, which lets Rent(0) take the path where creation fails.
    fromContext.OnCreateInstance = [](int context) { return context ? Make<Record>() : Ref<Record>(); };
    fromContext.OnBeforeRent = [&](const Ref<Record>&, int context) { rented += context; };
    fromContext.OnClearInstance = [&] { ++cleared; };
    EXPECT_FALSE(fromContext.Rent(0));
    Ref<Record> b = fromContext.Rent(1);
    fromContext.Return(b), fromContext.Return(b), fromContext.Return(nullptr);
    EXPECT_EQ(fromContext.Rent(2), b);
    EXPECT_EQ(rented, 3);
    const ObjectPoolStatistics& counts = fromContext.Statisttics();
    // 221 reads as 2 created, 2 rented, 1 returned. The failed Rent(0) counts as a creation but
    // not as a rent; the repeated and the null Return count for nothing.
    EXPECT_EQ(counts.CreateCount * 100 + counts.RentCount * 10 + counts.ReturnCount, 221);
    fromContext.Return(b), fromContext.Clear();
    // Clear also zeroes the statistics, and counts is a reference to them: 1 cleared * 10 + 0
    // rents = 10.
    EXPECT_EQ(cleared * 10 + counts.RentCount, 10);
}

TEST_F(PoolsTest, ABoundedPoolDestroysWhatDoesntFit) {
    int destroyed = 0;
    auto make = [] { return Make<Record>(); };
    ObjectManagement::ObjectPool<Record> pool(2, make, [&] { ++destroyed; });
    Ref<Record> first = Make<Record>();
    // The pool keeps two, so the third object is destroyed, yet Recycle still returns true for it.
    EXPECT_TRUE(pool.Recycle(first) && pool.Recycle(Make<Record>()) && pool.Recycle(Make<Record>()));
    EXPECT_FALSE(pool.Recycle(nullptr) || pool.Recycle(first));
    EXPECT_EQ(destroyed, 1);
    EXPECT_EQ(pool.Get(), first);
    // Get left one object. Preload(3) exceeds the limit of 2 and adds nothing; Preload() then
    // fills up to 2.
    pool.Preload(3), pool.Preload();
    EXPECT_EQ(pool.Count(), 2);
    EXPECT_THROW(ObjectManagement::ObjectPool<Record>(2, make, nullptr), std::invalid_argument);
}

struct Shot : ManagedRecycableObject {
    std::string life;
    void Reset() override { life += "R"; }
    void OnRecycle() override { life += "r"; }
    void Start() override { life += "S"; }
    // The 0 is skipped, so a shot joins the lists 2 and 4 only.
    std::vector<int32_t> GetFilter() override { return {2, 4, 0}; }
};

TEST_F(PoolsTest, ManagedObjectsComeFromTheirCacheAndGoBack) {
    Ref<ObjectCache> cache = Make<ObjectCache>();
    CacheableObjectManager<Shot> manager(true);
    Ref<Shot> shot = cache->CreateOrReuse<Shot>();
    manager.AddObject(shot);
    EXPECT_FALSE(manager.GetObjectByID(1));
    manager.PostUpdate();
    EXPECT_EQ(manager.GetObjectByID(1), shot);
    int visited = 0;
    // Visits per filter: 1, 1, 2 and, as no list has the bit 8, 0.
    for (int32_t filter : {1, 2, 6, 8}) manager.Foreach([&](const Ref<Shot>&) { ++visited; }, filter);
    EXPECT_EQ(visited, 4);  // 1 means all; 6 has it in two lists
    EXPECT_TRUE(manager.RemoveObjectByID(1) && !manager.RemoveObjectByID(7));
    EXPECT_EQ(manager.Count(), 1);
    manager.PostUpdate();
    EXPECT_EQ(manager.Count(), 0);
    shot->Recycle();  // refused: it is back already
    EXPECT_EQ(cache->GetCache<Shot>().RecycledCount(), 1);
    EXPECT_EQ(cache->CreateOrReuse<Shot>(), shot);
    // Reset when first handed out, started by PostUpdate, recycled on removal, reset when handed
    // out again. The refused Recycle adds no second "r".
    EXPECT_EQ(shot->life, "RSrR");

    SortedRecycableDataMap<int, Shot> map;
    Ref<Shot> one = map.EnsureGetDataByID(*cache, 1);
    EXPECT_EQ(map.EnsureGetDataByID(*cache, 1), one);
    map.AddData(1, shot), map.Clear();
    // Both are back: the one that shot replaced under key 1, and shot itself.
    EXPECT_EQ(cache->GetCache<Shot>().RecycledCount(), 2);
}

struct State : IFSMState {
    // Shared by all states, so the calls of different states appear in one sequence.
    static inline std::string said;
    bool stays = false;
    void OnEnter(Ptr<IFSMState> previous) override { said += previous ? "enter " : "first "; }
    void OnExit(Ptr<IFSMState>) override { said += "exit "; }
    bool SwitchCheck(Ptr<IFSMState>) override { return !stays; }
};
struct Walking : State {};
struct Resting : State {};

TEST_F(PoolsTest, AStateDecidesWhetherItMayBeLeft) {
    State::said = "";
    FSM<State> machine(false);
    EXPECT_EQ(machine.StateName(), "NULL");
    // The second switch succeeds without leaving or entering anything, as the machine was made
    // with false.
    EXPECT_TRUE(machine.Switch<Walking>() && machine.Switch<Walking>());
    machine.EnsureGetState<Walking>()->stays = true;
    EXPECT_FALSE(machine.Switch<Resting>());
    machine.EnsureGetState<Walking>()->stays = false;
    EXPECT_TRUE(machine.Switch<Resting>() && machine.IsState<Resting>());
    // A new object of a known class is refused: only the instance that the machine keeps will do.
    EXPECT_FALSE(machine.Switch(Make<Walking>()));
    EXPECT_EQ(machine.StateName(), "Resting");
    EXPECT_EQ(State::said, "first exit enter ");
}

}  // namespace
