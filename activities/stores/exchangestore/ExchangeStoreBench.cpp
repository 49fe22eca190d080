// Measures reading and showing a search result of 5,000 offers, compared with just reading the same keys.

#include "activities/framework/ActivitySystem.h"
#include "activities/stores/exchangestore/ActivityExchangeStoreView.h"
#include "activities/stores/exchangestore/ExchangeStoreOffers.h"
#include "devserver/GameAtHome.h"
#include "engine/test/Beside.h"
#include "ui/core/UIManager.h"

namespace {

// Builds offers that differ in id, name, server and price, with gold from 10 to 99 and points from
// 5 to 24. The end times lie far ahead, so no cell takes the shorter way for expired offers.
SFSObject SearchReply(int32_t count) {
    DevValue goods = DevValue::List();
    for (int32_t i = 0; i < count; ++i)
        goods.Add({{"id", std::to_string(7000000 + i)},
                   {"s", 1 + i % 3},
                   {"n", Format("Commander {0}", i)},
                   {"p1", 10 + i % 90},
                   {"p2", 5 + i % 20},
                   {"c", 1},
                   {"d", int64_t{4'000'000'000'000} + i},
                   {"self", false},
                   {"item_id", "200201"},
                   {"t", 11}});
    return DevValue{{"goods", goods}}.ToObject();
}

void ASearchWithFiveThousandOffers(benchmark::State& state) {
    // Holds the same ten values as an offer, without an item, a model or a cell. The item's id
    // stays text here.
    struct Bare {
        std::string id, name, itemId;
        int32_t server, gold, points, count, type;
        int64_t end;
        bool isOwn;
    };
    using namespace ExchangeStore;
    GameAtHome game;
    // Built once, outside the two measured functions, so making the reply doesn't count.
    const SFSObject reply = SearchReply(5000);
    const Ref<ActivityExchangeStore> store = GetActivity<ActivityExchangeStore>();
    const auto page = UIItem::Create<ActivityExchangeStoreView>(UIManager::GetRectTransformOfLayer(ViewLayer::Fixed));
    // The page keeps its own buying view private, so a second one is put on the same node. It
    // needs its root before Initialize, which looks for the child nodes there.
    const auto view = Make<ActivityExchangeStoreBuyView>();
    view->SetRoot(page->Root()->Find("mStore/mBuyNode/mBuyContent"));
    view->Initialize();
    // RefreshGoods needs just the name for its title. The same object is passed every time, so the
    // scroll position is reset in the first round alone.
    const auto type = Make<ActivityExchangeStoreLeafModel>();
    type->Name = "exchange_kind_other";
    // Covers the whole way from the reply to the screen: parsing, binding the rows, and a frame
    // for the work that is left until then.
    auto ours = [&] {
        store->ParseFrom(reply);
        view->RefreshGoods(type);
        Engine::RunFrame();
    };
    auto bare = [&] {
        std::vector<Bare> rows;
        for (const SFSValue& each : reply.GetSFSArray("goods")) {
            const SFSObject row = each.As<SFSObject>();
            rows.push_back({row.GetUtfString("id"), row.GetUtfString("n"), row.GetUtfString("item_id"), row.GetInt("s"),
                            row.GetInt("p1"), row.GetInt("p2"), row.GetInt("c"), row.GetInt("t"), row.GetLong("d"),
                            row.GetBool("self")});
        }
        // Nothing uses the rows otherwise, and the optimizer might drop the reading that is to be
        // measured.
        benchmark::DoNotOptimize(rows);
    };
    Beside(state, ours, bare);
    // The page goes while `game`, which it runs in, still exists.
    page->Destroy();
}
BENCHMARK(ASearchWithFiveThousandOffers)->Iterations(100)->Unit(benchmark::kMillisecond);

}  // namespace
