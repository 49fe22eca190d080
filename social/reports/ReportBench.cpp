// A list of fights with monsters scrolls by a row a frame, each with all its blocks. That may cost five times what the same
// list of plain rows does, with 100 fights as with 2,000.

#include "app/KelSystemManager.h"
#include "devserver/GameAtHome.h"
#include "devserver/features/MailHandlers.h"
#include "engine/Engine.h"
#include "engine/test/Beside.h"
#include "social/reports/views/CollectingViews.h"
#include "social/reports/views/ReportRows.h"
#include "ui/core/UIManager.h"
#include "ui/lists/Rows.h"

namespace {

using namespace Mail;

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

class Scrolled {
public:
    explicit Scrolled(Ptr<TableView> table) : table(table) { table->Settle(); }
    void ByARow() {
        at = (at + 1) % (table->Adapter()->GetCount() - 10);
        table->ScrollToCellIndex(at);
        Engine::RunFrame();
    }

private:
    Ref<TableView> table;
    int at = 0;
};

Ptr<TableView> OpenFights(int32_t count) {
    const auto mail = Make<MailMonsterReportInfoModel>();
    for (int32_t i = 0; i < count; ++i) {
        const auto fight = mail->MonsterReports.emplace_back(Make<MailMonsterReportModel>());
        fight->ParseFrom(Fight(i));
    }
    MailMonsterReportView::OpenSmileTreasure(mail);
    return UIManager::Instance().GetTopActionBarView()->Root()->Find("mInfoList")->Get<TableView>();
}

void AFightAFrame(benchmark::State& state) {
    GameAtHome game;
    const auto count = static_cast<int32_t>(state.range(0));
    Scrolled fights(OpenFights(count));
    // The plain rows stand in a second window like it.
    const Ptr<TableView> plain = OpenFights(1);
    const auto owner = Make<UIItem>();
    RowList rows;
    for (int32_t i = 0; i < count; ++i)
        rows.Add<MailDetectEffectCell>([i](MailDetectEffectCell& row) { row.SetData(std::to_string(i), i); })
            .Height(500);
    owner->ShowRows(plain, rows);
    Scrolled plainRows(plain);
    Beside(state, [&] { fights.ByARow(); }, [&] { plainRows.ByARow(); });
}
BENCHMARK(AFightAFrame)->Arg(100)->Arg(2000)->Iterations(60)->Unit(benchmark::kMillisecond);

}  // namespace
