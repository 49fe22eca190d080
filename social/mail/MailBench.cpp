// A channel's list scrolls by a row a frame, with 100 and with 2,000 mails, beside as many plain rows of the same height.
// That may cost five times as much.

#include "app/KelSystemManager.h"
#include "devserver/DevValue.h"
#include "devserver/GameAtHome.h"
#include "engine/assets/Template.h"
#include "engine/test/Beside.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "social/mail/MailSystem.h"
#include "ui/core/UIManager.h"
#include "ui/lists/TableViewAdapter.h"

namespace {

using namespace Mail;

struct PlainRow : UIItem {
    Ref<Text> name, text;
    void OnBind(Binder& node) override { node("name", name)("text", text); }
    void Binding(int data, int index) {
        name->SetText("Notice " + std::to_string(data));
        text->SetText(std::to_string(data * 10));
    }
};

constexpr const char* plainList = R"(list {"size": [640, 1100]}
    + TableView {"content": "Content", "prefab": "Cell", "horizontal": false}
    Cell {"size": [640, 112]}
        name {"size": [300, 40]}
            + Text {"fontSize": 24}
        text {"size": [300, 40]}
            + Text {"fontSize": 24}
    Content
)";

class Scrolling {
public:
    Scrolling(Ptr<TableView> table, int rows) : table(table), rows(rows) {}
    void operator()() {
        at = (at + 1) % (rows - 20);
        table->ScrollToCellIndex(at);
        table->OnLateUpdate();
        Canvas::UpdateAll();
        Canvas::PlaceAll(nullptr);
    }

private:
    Ref<TableView> table;
    int rows, at = 0;
};

Ref<Node> ShowPlainRows(int count) {
    std::vector<int> numbers(count);
    for (int i = 0; i < count; ++i) numbers[i] = i;
    const Ref<Node> list =
        Template::FromText(plainList)->Clone(UIManager::Instance().GetRectTransformOfLayer(ViewLayer::Popup));
    list->Get<TableView>()->SetAdapter(Make<TableViewAdapter<Node, int, PlainRow>>(list, numbers));
    return list;
}

void FillTheMailbox(int count) {
    MailDataProvider& mails = Systems().Mail()->DataProvider;
    mails.Clear();
    for (int i = 0; i < count; ++i)
        mails.AddMailToList(DevValue{{"uid", "m" + std::to_string(i)},
                                     {"type", EnumMailType::MAIL_SYSTEM},
                                     {"title", "Notice " + std::to_string(i)},
                                     {"createTime", int64_t{1'700'000'000'000} + i * 1000},
                                     {"status", i % 2},
                                     {"save", i % 3 == 0}}
                                .ToObject(),
                            true);
    mails.MailCount.SetTotalCount(EnumMailChannelID::CHANNELID_SYSTEM, count);
}

void AMailAFrame(benchmark::State& state) {
    const int count = static_cast<int>(state.range(0));
    GameAtHome game;
    FillTheMailbox(count);
    Systems().Mail()->ShowMailListView(EnumMailChannelID::CHANNELID_SYSTEM);
    Engine::RunFrame();
    const Ptr<Node> list =
        UIManager::Instance().GetRectTransformOfLayer(ViewLayer::ActionBarView)->FindDeep("mInfoList");
    if (!list) return state.SkipWithError("the list didn't open");
    const Ref<Node> plain = ShowPlainRows(count);
    Engine::RunFrame();

    // What stands still costs both the same; each scrolls without the other.
    Scrolling mails(list->Get<TableView>(), count), rows(plain->Get<TableView>(), count);
    BestTime ours, peers;
    for (auto _ : state) {
        plain->SetActive(true);
        list->SetActive(false);
        rows();
        peers.Measure(rows);
        plain->SetActive(false);
        list->SetActive(true);
        mails();
        ours.Measure(mails);
    }
    state.counters["mails_us"] = ours.Nanoseconds() / 1000;
    state.counters["plain_us"] = peers.Nanoseconds() / 1000;
    state.counters["times_the_plain"] = ours.Nanoseconds() / peers.Nanoseconds();
    Destroy(plain);
}
BENCHMARK(AMailAFrame)->Arg(100)->Arg(2000)->Iterations(200)->Unit(benchmark::kMillisecond);

}  // namespace
