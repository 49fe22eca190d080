// A player's year, as far as it can be told from what he has; and the code for the public account.
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "engine/text/Format.h"
#include "engine/time/DateTime.h"

namespace {

constexpr int32_t reportId = 57248, accountsId = 57198;

DevValue Line(const char* text, const std::string& numbers = "") { return {{"k", text}, {"v", numbers}}; }
std::string Grouped(int64_t number) { return Format("{0:N0}", number); }

DevValue PagesOf(DevPlayer& author) {
    const std::string name = author["user"]["name"].Text();
    int64_t soldiers = 0;
    for (const DevValue& army : author["army"]) soldiers += army["free"].Long();
    DevValue pages = DevValue::List();
    // "{0}, this is your year so far.", "When we wrote this, your power was {0}."
    pages.Add(DevValue::List(
        {Line("anniversary_report_2", name), Line("anniversary_report_3", Grouped(TotalPower(author)))}));
    // "{0}, your Command Centre came as far as {1}.", "{0} {0:building|buildings} stood in your city."
    pages.Add(DevValue::List({Line("anniversary_report_10", name + "|" + std::to_string(author.MainLevel())),
                              Line("anniversary_report_4", std::to_string(author["building"].Size()))}));
    // "{0} {0:hero|heroes} followed you.", "{0} {0:soldier|soldiers} waited for your orders."
    pages.Add(DevValue::List({Line("anniversary_report_5", std::to_string(author["herolist"].Size())),
                              Line("anniversary_report_6", Grouped(soldiers))}));
    return pages;
}

DevValue ReportOf(DevPlayer& reader, const SFSObject& request) {
    DevPlayer* author = reader.Server.FindPlayer(request.GetUtfString("uid"));
    if (!author) throw DevError("server_no_such_thing");
    DevValue pages = ActivityRecord(*author, reportId)["pages"];
    if (pages.IsNone()) pages = PagesOf(*author);
    DevValue reply{{"page_info", pages}};
    if (author != &reader) return reply;
    const DevValue& state = ActivityState(reader, reportId);
    reply["taked"] = state["taken"];
    reply["rwd"] = state["reward"];
    return reply;
}

DevValue ClaimReportReward(DevPlayer& player, const SFSObject&) {
    DevValue& state = ActivityState(player, reportId);
    if (state["taken"].Bool()) throw DevError("player_nothing_to_claim");
    state["taken"] = true;
    state["pages"] = PagesOf(player);  // he has read them, and nothing changes them any more
    return {{"rwd", player.Give(FromRecords(state["reward"]))}};
}

}  // namespace

void AddAnniversaryReportHandlers(DevServer& server) {
    server.Handle("anniversary.report.detail", ReportOf);
    server.Handle("anniversary.report.reward", ClaimReportReward);
    // The present comes once a year, however often the report is shown.
    OnActivityLogin(
        server, reportId,
        [](DevPlayer& player, DevValue& element, DevValue& state) {
            const int32_t year = DateTime{player.Now()}.GetYear();
            if (state["year"] != year) state.Merge({{"year", year}, {"taken", false}}).Remove("pages");
            element["year"] = year;
            element["bulb"] = IsActivityRunning(player, reportId) && !state["taken"].Bool();
        },
        /*alsoBefore=*/true);
    // Nobody runs a public account for this game server: the event waits for a test that asks for it.
    server.Handle("attention.panel", [](DevPlayer& player, const SFSObject&) -> DevValue {
        return {{"status", 0},
                {"capture", "KEL" + player.GameUid},
                {"reward", ActivityState(player, accountsId)["reward"]},
                {"limit_times", 1}};
    });
}
