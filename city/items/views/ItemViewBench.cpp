// Adds 100 new items at once to an open bag of 5,000 goods, 1,000 of them owned. This may take ten times as long as
// filtering and sorting the goods once.

#include <chrono>

#include "app/ConfigFiles.h"
#include "app/test/HomeBench.h"
#include "city/items/views/ItemViewParts.h"
#include "config/TableText.h"
#include "engine/test/Beside.h"
#include "engine/time/Timer.h"

namespace {

constexpr int32_t firstGoods = 500000, goodsCount = 5000, newCount = 100;

// Replaces the game's goods; all other tables stay.
void UseManyGoods(DevPlayer&) {
    std::string rows;
    // 7919 shares no factor with 5,000, so the order numbers are all different and well mixed:
    // goods 1 gets 2919, goods 2 gets 838. The pages run through 1 to 4.
    for (int32_t i = 0; i < goodsCount; ++i)
        rows += (i ? ",\n{" : "[{") +
                Format(R"("Id": {0}, "Name": "goods_name_200300", "mIcon": "ui_wood", "Page": {1}, "Order_Num": {2})",
                       firstGoods + i, 1 + i % 4, i * 7919 % goodsCount) +
                "}";
    std::vector<ContentProblem> problems;
    const std::string file =
        PackTable(ParseTable(*ConfigDb::FindTable("GoodsConfig"), "GoodsConfig", rows + "]", problems), problems);
    ConfigDb::Reset([file](const std::string& table) -> Ref<Stream> {
        if (table == "GoodsConfig") return Make<MemoryStream>(file);
        return OpenConfigTable(table);
    });
}

void PlayFrames(int count) {
    for (int i = 0; i < count; ++i) Engine::RunFrame();
}

template <class Call>
double NanosecondsOf(Call call) {
    const auto start = std::chrono::steady_clock::now();
    call();
    return std::chrono::duration<double, std::nano>(std::chrono::steady_clock::now() - start).count();
}

void MeasureOpenBag(benchmark::State& state) {
    BagItemMgr& bag = Bag();
    // Every fifth goods is owned, which makes the 1,000.
    for (int32_t i = 0; i < goodsCount; i += 5) bag.UpdateItemCount(firstGoods + i, 3);
    ItemViews::Items().ShowItemView();
    std::vector<SFSObject> stacks;  // of goods that he doesn't own yet
    for (int32_t i = 0; i < newCount; ++i) {
        SFSObject& stack = stacks.emplace_back();
        // 1 + i * 45 leaves 1 when divided by 5, so none of these is owned yet, and the last, 1 +
        // 99 * 45 = 4456, is still within the 5,000.
        stack.PutUtfString("itemId", std::to_string(firstGoods + 1 + i * 45));
        stack.PutInt("count", 2);
    }
    auto push = [&] {
        for (const SFSObject& stack : stacks) bag.UpdateItemInfo(stack);
        // Runs the rebuild that Follow has put off, so its time is counted too.
        Timer::RunEndOfFrame();  // the rows are rebuilt
    };
    auto filterAndSort = [&] {
        // The peer: one pass over the goods and one sort of those that are owned.
        std::vector<const ItemInfo*> owned;
        for (const Ref<ItemInfo>& item : bag.AllItems().Items())
            if (BagItemMgr::BagItemFilter(*item)) owned.push_back(item.Raw());
        std::ranges::stable_sort(owned, [](auto* a, auto* b) { return BagItemMgr::OrderNumOrding(*a, *b) < 0; });
        benchmark::DoNotOptimize(owned);
    };
    // The fastest round of each counts, which leaves out most disturbance; these start values give
    // way to the first round.
    double ours = 1e18, peer = 1e18;
    for (auto _ : state) {
        // Lets the rebuild from the last round's removal happen before the clock starts.
        PlayFrames(2);
        ours = std::min(ours, NanosecondsOf(push));
        peer = std::min(peer, NanosecondsOf(filterAndSort));
        // Without this the goods would be owned in the next round, and the push would only change
        // counts.
        for (int32_t i = 0; i < newCount; ++i) bag.UpdateItemCount(firstGoods + 1 + i * 45, 0);
    }
    state.counters["ours_ns"] = ours;
    state.counters["peer_ns"] = peer;
    state.counters["times_the_peer"] = ours / peer;
}

void PushIntoOpenBag(benchmark::State& state) { MeasureAtHome(state, &UseManyGoods, &MeasureOpenBag); }
BENCHMARK(PushIntoOpenBag)->Iterations(200);

}  // namespace
