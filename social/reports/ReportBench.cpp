// Scrolls a list of 100 and of 2,000 fights with monsters, each with all its blocks, beside a list of plain rows.
// The fights may take five times as long.

#include "app/KelSystemManager.h"
#include "devserver/GameAtHome.h"
#include "devserver/features/social/MailHandlers.h"
#include "engine/Engine.h"
#include "social/reports/views/CollectingViews.h"
#include "ui/core/UIManager.h"
#include "ui/lists/test/PlainList.h"

namespace {

using namespace Mail;

// Takes the way of real data: the keys go through ParseFrom as a server's would. The index makes
// uid, time and place differ, so fight 3 has the time 180,000 and the point 4. Damage and health
// left, 400 and 600, add up to the full 1000.
SFSObject Fight(int32_t index) {
    return DevValue{
        {"uid", std::to_string(index)},
        {"type", EnumMailType::MAIL_ATTACK_MONSTER},
        {"createTime", int64_t{index} * 60'000},
        {"xy", 1 + index},
        {"def", {{"id", "900002"}, {"mdhp", 400}, {"mchp", 600}, {"mmhp", 1000}}},
        {"att",
         {{"total", 300},
          {"survived", 300},
          {"exp", 120},
          {"r_herolist", DevValue::List({DevValue{{"id", "208602024"}}})},
          {"zo_re", {{"1011", 5.0}}}}},
        {"rateReward", AsRecords({DevReward::Goods(200201, 2), DevReward::Goods(200300, 1)})},
    }
        .ToObject();
}

// The mail is filled by hand, without a server. The list is looked for in the top view, so no
// other window may open in between.
Ptr<TableView> OpenFights(int32_t count) {
    const auto mail = Make<MailMonsterReportInfoModel>();
    for (int32_t i = 0; i < count; ++i) {
        const auto fight = mail->MonsterReports.emplace_back(Make<MailMonsterReportModel>());
        fight->ParseFrom(Fight(i));
    }
    MailMonsterReportView::OpenSmileTreasure(mail);
    return UIManager::GetTopActionBarView()->Root()->Find("mInfoList")->Get<TableView>();
}

void AFightAFrame(benchmark::State& state) {
    GameAtHome game;
    const Ref<TableView> fights = OpenFights(static_cast<int32_t>(state.range(0)));
    // One frame runs before the scrolling, which keeps the opening of the window out of it.
    Engine::RunFrame();
    ScrollBesidePlainRows(state, fights);
}
// With fixed iterations both lengths are scrolled equally often.
BENCHMARK(AFightAFrame)->Arg(100)->Arg(2000)->Iterations(1000)->Unit(benchmark::kMillisecond);

}  // namespace
