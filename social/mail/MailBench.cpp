// Scrolls a list of 100 and of 2,000 mails beside a list of plain rows. The mails may take five times as long.

#include "app/KelSystemManager.h"
#include "devserver/DevValue.h"
#include "devserver/GameAtHome.h"
#include "social/mail/MailSystem.h"
#include "ui/core/UIManager.h"
#include "ui/lists/test/PlainList.h"

namespace {

using namespace Mail;

// Replaces whatever the mailbox held, so that each run starts with exactly `count` mails.
void FillTheMailbox(int count) {
    MailDataProvider& mails = Systems().Mail()->DataProvider;
    mails.Clear();
    // The mails differ in a regular pattern: each has its own uid and a time one second after the
    // one before, the status alternates between 0 and 1, and mails 0, 3, 6 and so on are kept.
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
    // The list is looked up only after a frame has run with the view open.
    Engine::RunFrame();
    const Ptr<Node> list = UIManager::GetRectTransformOfLayer(ViewLayer::ActionBarView)->FindDeep("mInfoList");
    // Ends the run with an error instead of using a list that isn't there.
    if (!list) return state.SkipWithError("the list didn't open");
    ScrollBesidePlainRows(state, list->Get<TableView>());
}
// The fixed number of iterations gives both sizes the same amount of scrolling.
BENCHMARK(AMailAFrame)->Arg(100)->Arg(2000)->Iterations(1000)->Unit(benchmark::kMillisecond);

}  // namespace
