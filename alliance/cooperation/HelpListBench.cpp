// Measures the open help list: a reply of 500 requests, then 500 updates in one frame. It may cost three times as much
// as a plain list that gets the same rows.

#include "alliance/core/AllianceCommon.h"
#include "devserver/DevValue.h"
#include "devserver/GameAtHome.h"
#include "engine/test/Beside.h"
#include "engine/time/Timer.h"
#include "engine/ui/Canvas.h"
#include "ui/ViewParts.h"

namespace {

constexpr int32_t requests = 500;

// A request as the server's list would carry it, with 1 of 20 helps given, so that an update still
// finds room.
SFSObject RequestOf(int32_t number) {
    return DevValue{{"helpId", std::to_string(number)},
                    {"senderId", "200002"},
                    {"name", Format("Member {0}", number)},
                    {"qType", 3},
                    {"maxcount", 20},
                    {"nowcount", 1}}
        .ToObject();
}

// The measure to compare with: a row from a prefab that is filled by plain setters. It doesn't
// follow its model, so the rows have to be shown again after the updates.
class PlainHelpRow : public UIItem {
public:
    PlainHelpRow() { SetAsset("alliancesystem/prefab/alliancehelpviewcell.assetbundle"); }
    void Binding(const Ref<HelpsModel>& help) {
        mHead->SetPlayerInfo(help->SenderId, help->PicVer, /*thumbnailHead=*/true);
        mName->SetText(help->Name);
        mText->SetText(Lang::GetString(115081));  // "Treat the wounded"
        mCount->SetText(Format("{0}/{1}", help->Nowcount.Value(), help->Maxcount));
        // As a double, since dividing the integers would give 0 for 1/20 instead of 0.05.
        mBar->SetValue(double(help->Nowcount.Value()) / help->Maxcount);
    }

private:
    void OnBind(Binder& node) override {
        node("Head", mHead)("Texts/m_nameLabel", mName)("Texts/m_descTxt", mText)("Texts/mProgress", mBar);
        node("Texts/mProgress/Text", mCount);
    }
    Ref<UIPlayerHead> mHead;
    Ref<StyledText> mName, mText, mCount;
    Ref<Slider> mBar;
};

// Does by hand what a frame does for the table: late work first, then the table's rows, then the
// canvas that draws them. In another order the canvas would still have the rows of before.
void ShowFrame(Ptr<TableView> table) {
    Timer::RunEndOfFrame();
    table->OnLateUpdate();
    Canvas::UpdateAll();
    Canvas::PlaceAll(nullptr);
}

void FiveHundredHelps(benchmark::State& state) {
    GameAtHome game;
    AllianceHelpCtrl& helps = Alliances::System().HelpCtrl;
    Alliances::System().ShowAllianceHelpView();
    Engine::RunFrame();
    const Ptr<Node> view = UIManager::GetRectTransformOfLayer(ViewLayer::ActionBarView);
    const Ptr<Node> list = view->FindDeep("HelpsTableView");
    if (!list) return state.SkipWithError("the list didn't open");
    // Cloned beside the original, so both tables have the same parent, size and layout.
    const Ref<Node> plain = list->Clone(list->Parent());
    const Ref<UIItem> owner = Make<UIItem>();
    owner->SetRoot(plain);
    owner->Initialize();
    const Ref<TableView> table = list->Get<TableView>(), plainTable = plain->Get<TableView>();

    SFSArray all;
    std::vector<SFSObject> news;
    for (int32_t i = 0; i < requests; ++i) {  // each is updated once, in a mixed order
        all.Add(RequestOf(i));
        // 7919 has no factor in common with 500, so the products modulo 500 hit each number once:
        // 0, 419, 338 and so on.
        news.push_back(DevValue{{"helpId", std::to_string(i * 7919 % requests)}, {"nowCount", 2}}.ToObject());
    }
    SFSObject reply;
    reply.PutSFSArray("helps", all);

    // The way of a real reply: the controller finds the request for each update itself. Two frames
    // are shown, one after the list and one after all updates together.
    const auto take = [&] {
        helps.OnReceiveHelpsData(reply);
        ShowFrame(table);
        for (const SFSObject& each : news) helps.OnReceiveHelpUpdate(each);
        ShowFrame(table);
    };
    const auto takePlainly = [&] {
        RefList<HelpsModel> shown;
        for (const SFSValue& each : reply.GetSFSArray("helps"))
            shown.emplace_back(Make<HelpsModel>())->ParseFrom(each.As<SFSObject>());
        owner->ShowRows<PlainHelpRow>(plainTable, shown);
        ShowFrame(plainTable);
        // By position, so the plain list does no search by id.
        for (size_t i = 0; i < news.size(); ++i) shown[i]->OnPushUpdate(news[i]);
        owner->ShowRows<PlainHelpRow>(plainTable, shown);
        ShowFrame(plainTable);
    };
    BestTime ours, peers;
    // Just one table is active at a time, so that the other's layout isn't measured with it. The
    // first run after the switch isn't timed, as it also pays for the activation.
    for (auto _ : state) {
        list->SetActive(false);
        plain->SetActive(true);
        takePlainly();
        peers.Measure(takePlainly);
        plain->SetActive(false);
        list->SetActive(true);
        take();
        ours.Measure(take);
    }
    state.counters["helps_us"] = ours.Nanoseconds() / 1000;
    state.counters["plain_us"] = peers.Nanoseconds() / 1000;
    state.counters["times_the_plain"] = ours.Nanoseconds() / peers.Nanoseconds();
}
BENCHMARK(FiveHundredHelps)->Iterations(100)->Unit(benchmark::kMillisecond);

}  // namespace
