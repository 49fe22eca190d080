// Pushes 100 new items into an open bag of 5,000 goods, 1,000 of them owned. This may take at most ten times as long as
// filtering and sorting them once.

#include "app/KelSystemManager.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "config/test/TestTables.h"
#include "engine/Engine.h"
#include "engine/test/Beside.h"
#include "net/data/SFSObject.h"

namespace {

constexpr int32_t firstId = 200'000, goods = 5'000;

// Every `step`th item.
SFSArray Stacks(int32_t first, int32_t step, int32_t count) {
    SFSArray stacks;
    for (int32_t i = first; i < goods; i += step) {
        SFSObject stack;
        stack.PutUtfString("itemId", std::to_string(firstId + i));
        stack.PutUtfString("uuid", Format("stack-{0}", i));
        stack.PutInt("count", count);
        stacks.AddSFSObject(stack);
    }
    return stacks;
}

void NewItemsComeIntoTheOpenBag(benchmark::State& state) {
    Engine::Start();
    {
        std::string rows;
        // 7919 shares no factor with 5,000, so each row gets its own Order_Num: 0, 2919, 838 and
        // so on. The scattered order gives the sort real work.
        for (int32_t i = 0; i < goods; ++i)
            rows += "{" + Format(R"("Id": {0}, "Order_Num": {1})", firstId + i, i * 7919 % goods) + "},";
        UseTables({{"GoodsConfig", "[" + rows + "]"}});
        Ref<KelSystemManager> manager = Make<KelSystemManager>(std::vector<SystemRegistration>());
        Ref<ItemSystem> system = Make<ItemSystem>(*manager);
        BagItemMgr& bag = system->BagItemManager();
        SFSObject login;
        // Indices 0, 5, 10 up to 4,995: 1,000 stacks of 3.
        login.PutSFSArray("items", Stacks(0, 5, 3));
        bag.ParseItems(login);

        const ItemList shown = bag.GetBagItemsByGroup(BagItemGroup::All);
        int64_t changes = 0;
        const Disposable view = shown.ObserveCountChanged().Subscribe([&] { ++changes; });
        // Indices 1, 51, 101 up to 4,951: 100 items, none a multiple of 5, so none is owned yet.
        // The second array names the same ids with a count of 0, which takes them out again.
        const SFSArray added = Stacks(1, 50, 2), removed = Stacks(1, 50, 0);
        const auto push = [&](const SFSArray& stacks) {
            // One by one, so that the open list has to place each item separately.
            for (const SFSValue& stack : stacks) bag.UpdateItemInfo(stack.As<SFSObject>());
        };
        Beside(
            state,
            [&] {  // includes removing them again, so that they are new in the next round
                push(added);
                push(removed);
            },
            [&] {
                // The yardstick: what building the list anew would cost, with the same filter and
                // order.
                RefList<ItemInfo> items;
                for (const Ref<ItemInfo>& item : bag.AllItems().Items())
                    if (BagItemMgr::BagItemFilter(*item)) items.push_back(item);
                std::stable_sort(items.begin(), items.end(),
                                 [](const auto& a, const auto& b) { return BagItemMgr::OrderNumOrding(*a, *b) < 0; });
                benchmark::DoNotOptimize(items);
            });
        // Each round removes what it added, so the list must end with the 1,000 from the login.
        // Without this check a list that ignored the pushes would look fast.
        if (changes == 0 || shown.Count() != 1'000) state.SkipWithError("the list didn't follow");
    }
    // The block has ended by now, so the view, the list and the manager are gone before the engine
    // stops.
    Engine::Stop();
}
BENCHMARK(NewItemsComeIntoTheOpenBag);

}  // namespace
