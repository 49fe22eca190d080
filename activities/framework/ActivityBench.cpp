// Reads and shows a ranking of 5,000; the peer is a bare read of the same keys. Then a second with all events running.

#include "activities/framework/ActivitySystem.h"
#include "activities/framework/GameActivity.h"
#include "activities/tasks/bounty/BountyTaskModels.h"
#include "devserver/GameAtHome.h"
#include "engine/test/Beside.h"
#include "ui/core/UIManager.h"

namespace {

// Builds a ranking with falling scores, from 900000 for the first player to 895001 for the last of
// 5,000.
SFSObject RankingReply(int32_t players) {
    DevValue members = DevValue::List();
    for (int32_t i = 0; i < players; ++i) {
        const DevValue user = {{"score", int64_t{900000} - i},
                               {"uid", std::to_string(300000 + i)},
                               {"name", Format("Commander {0}", i)},
                               {"pic", "g044"},
                               {"abbr", "OAK"},
                               {"picVer", 0},
                               {"sid", 1}};
        members.Add({{"user_info", user}, {"i", i}});
    }
    DevValue brackets = DevValue::List();
    // The last bracket ends with the last player, so there must be at least 101 of them for its
    // range to be in order.
    for (const auto& [min, max] : {std::pair{1, 1}, {2, 2}, {3, 3}, {4, 10}, {11, 100}, {101, players}})
        brackets.Add({{"min", min}, {"max", max}, {"reward", AsRecords(DevRewards(3, DevReward::Goods(200201, 2)))}});
    return DevValue{{"p", int64_t{5}}, {"member", members}, {"rankReward", brackets}}.ToObject();
}

void ARankingOfFiveThousand(benchmark::State& state) {
    // Has a member for each key that is read, and owns its strings, so the bare read pays for
    // their copies too.
    struct Bare {
        int64_t score;
        std::string uid, name, pic, abbr;
        int32_t picVer, sid, i;
    };
    GameAtHome game;
    // Made once, before the measured parts, so that building the reply counts for neither of them.
    const SFSObject reply = RankingReply(5000);
    const auto view =
        UIItem::Create<ActivityRankRewardPlayerMergeView>(UIManager::GetRectTransformOfLayer(ViewLayer::Fixed));
    // Each pass parses into a new model, so nothing is left over from the pass before. The frame
    // belongs to the measure, because work that the view leaves for it would go uncounted
    // otherwise.
    auto ours = [&] {
        const auto ranking = Make<Bounty::BountyTaskRankModel>();
        ranking->ParseFrom(reply);
        view->InitView(ranking->Own, ranking->Brackets, "");
        Engine::RunFrame();
    };
    auto bare = [&] {
        std::vector<Bare> rows;
        for (const SFSValue& each : reply.GetSFSArray("member")) {
            const SFSObject row = each.As<SFSObject>(), user = row.GetSFSObject("user_info");
            rows.push_back({user.GetLong("score"), user.GetUtfString("uid"), user.GetUtfString("name"),
                            user.GetUtfString("pic"), user.GetUtfString("abbr"), user.GetInt("picVer"),
                            user.GetInt("sid"), row.GetInt("i")});
        }
        // Keeps the compiler from dropping the rows, which nothing else reads.
        benchmark::DoNotOptimize(rows);
    };
    Beside(state, ours, bare);
    // Destroyed while the game still exists, since game itself goes only at the end of the
    // function.
    view->Destroy();
}
BENCHMARK(ARankingOfFiveThousand)->Iterations(100)->Unit(benchmark::kMillisecond);

void ASecondOfAllEvents(benchmark::State& state) {
    GameAtHome game;
    ActivityDataProvider& events = Systems().Activity()->DataProvider();
    for (EnumActivityEventType type : EnumValues<EnumActivityEventType>()) {
        // The provider makes an event for each value of the enum, so the lookup can be
        // dereferenced for each type.
        ActivityInfo& info = *events.GetActivityInfoByType(type);
        info.ScheduleType = EnumActivitySchedule::ServerWithSchedule;
        info.UnlockMainCityLv = 1;
        // The end is as far off as 32 bits allow, so that the events don't run out while the clock
        // moves on below.
        info.EndTime = INT32_MAX;
    }
    for (auto _ : state) {
        // The clock moves on before each tick, so that no two ticks see the same time. Over the
        // 20000 passes that adds up to 20000 seconds, about five and a half hours.
        Clock::Spend(1);
        events.TickSeconds();
    }
}
BENCHMARK(ASecondOfAllEvents)->Iterations(20000)->Unit(benchmark::kMicrosecond);

}  // namespace
