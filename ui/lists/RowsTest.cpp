/*
 * Shows rows and items on a page built from example templates, lets frames or seconds pass, and
 * checks texts, offsets, callbacks and logged errors. ScoreRow subscribes to the score that it is
 * bound to, so HasObservers() on a score tells whether some row still follows it. HeadingRow
 * shares its template but takes plain text and an index, which makes it a second kind of row. The
 * tests of countdowns borrow the label of such a row and count how often its callback runs.
 */
#include "ui/lists/Rows.h"

#include "devserver/PlayTest.h"
#include "engine/reactive/ReactiveProperty.h"
#include "ui/ViewParts.h"

namespace {

// Over the style examples' templates.
struct ScoreRow : UIItem {
    ScoreRow() { SetAsset("stylesexample/prefab/partsexamplerow.assetbundle"); }
    void OnBind(Binder& node) override { node("Texts/Name", Name)("Texts/Story", Time); }
    void Binding(const ReactiveProperty<int>& score) {
        // WhileBound ends the subscription when the row gets other data or is hidden. Without it,
        // a reused cell would still show the changes of its former score.
        score.Subscribe({this, [this](int now) { Name->SetText(Format("score {0}.", now)); }}).AddTo(WhileBound());
    }
    Ref<StyledText> Name;
    Ref<CountdownLabel> Time;
};
struct HeadingRow : ScoreRow {
    // Hides the Binding of ScoreRow. As it takes an index, BindRow picks the call with two
    // arguments.
    void Binding(const std::string& text, int index) { Name->SetText(Format("{0} at {1}", text, index)); }
};

struct ScoresPage : UIView {
    ScoresPage() { SetAsset("stylesexample/prefab/partsexamplepage.assetbundle"); }
    void OnBind(Binder& node) override {
        node("List", List)("Card", Card);
        node("Tabs/Tab{0}", Tabs, 3);
        node("Bottom/Cancel", [this] { Close(); });
    }
    Ref<TableView> List;
    Ref<Node> Card;
    RefList<StyledToggleButton> Tabs;
};

class RowsTest : public PlayTest {
protected:
    static Ref<ScoresPage> OpenPage() { return UIManager::CreateView<ScoresPage>(ViewLayer::Popup); }
};

TEST_F(RowsTest, ACountdownAsksEverMoreSeldomUntilTheServerNamesANewTimeOrNone) {
    const Ref<ScoresPage> page = OpenPage();
    const std::vector<ReactiveProperty<int>> scores(1);
    const Ref<CountdownLabel> time = page->ShowItems<ScoreRow>(page->Card, scores).at(0)->Time;
    int asked = 0;
    const Callback<> ask(time, [&] { ++asked; });
    // A time that has already passed is not asked for: the count stays 0.
    time->AskAt(TimeHelper::GetWorldTimestampInSec() - 1, ask);
    Run(4);
    EXPECT_EQ(asked, 0);
    time->AskAt(TimeHelper::GetWorldTimestampInSec() + 2, ask);
    Run(9);
    // Two calls come in the first 9 seconds, but only three more in the next 75, as the pauses
    // grow.
    EXPECT_EQ(asked, 2);
    Run(75);
    EXPECT_EQ(asked, 5);
    // A new time starts the quick pace again, with two more calls in 9 seconds.
    time->AskAt(TimeHelper::GetWorldTimestampInSec() + 2, ask);
    Run(9);
    EXPECT_EQ(asked, 7);
    // Zero stands for no time and stops the asking.
    time->AskAt(0, ask);
    Run(9);
    EXPECT_EQ(asked, 7);
}

TEST_F(RowsTest, CountdownsToOneEndAgreeWhetherItsMillisecondsAreKnownOrNot) {
    const Ref<ScoresPage> page = OpenPage();
    const std::vector<ReactiveProperty<int>> scores(2);
    const RefList<ScoreRow> rows = page->ShowItems<ScoreRow>(page->Card, scores);
    const int64_t end = TimeHelper::GetWorldTimestampInSec() + 9;
    rows.at(0)->Time->Until(end);
    // The same second as the other row's end, but 700 ms into it. 25 steps of 0.25 seconds cover
    // 6.25 of the 9 seconds and cross several whole seconds, at each of which the two labels must
    // change together.
    rows.at(1)->Time->UntilMs(end * 1000 + 700);
    for (int step = 0; step < 25; ++step) {
        Run(0.25);
        EXPECT_EQ(rows.at(0)->Time->SecondsLeft(), rows.at(1)->Time->SecondsLeft());
    }
}

TEST_F(RowsTest, ARowFollowsOnlyTheDataThatItShows) {
    const Ref<ScoresPage> page = OpenPage();
    std::vector<ReactiveProperty<int>> scores;
    for (int i = 0; i < 100; ++i) scores.emplace_back(i);
    page->ShowRows<ScoreRow>(page->List, scores);
    Frames(2);
    // The list holds a copy of the vector, yet the row hears of this: copies of a ReactiveProperty
    // share their value and observers.
    scores[0].SetValue(500);
    EXPECT_TRUE(Sees("score 500."));
    page->List->ScrollToCellIndex(50);
    // Row 0 has left the view, so its cell was unbound and its subscription ended.
    EXPECT_FALSE(scores[0].HasObservers());
    page->ShowRows<ScoreRow>(page->List, scores);
    // Showing the rows again keeps the scroll position, so index 50 still has a cell.
    EXPECT_EQ(RowAt<ScoreRow>(page->List, 50)->Name->GetText(), "score 50.");

    ReactiveCollection<std::string> live;
    // The lambda replaces Binding, so these rows subscribe to no score. The collection is empty at
    // first, and the row comes from following its changes.
    page->ShowRows<ScoreRow>(page->List, live, [](ScoreRow& row, const std::string& text) { row.Name->SetText(text); });
    live.Add("newcomer");
    Frames(2);
    EXPECT_TRUE(Sees("newcomer"));
    EXPECT_FALSE(scores[50].HasObservers());

    const RefList<ScoreRow> first = page->ShowItems<ScoreRow>(page->Card, std::vector{scores[1], scores[2]});
    // One item after two: the first is used again for scores[3], which drops its subscription to
    // scores[1], and the second is gone.
    EXPECT_EQ(page->ShowItems<ScoreRow>(page->Card, std::vector{scores[3]}), RefList<ScoreRow>{first[0]});
    EXPECT_FALSE(first[1] || scores[1].HasObservers());
    Press("Cancel");
    EXPECT_FALSE(scores[3].HasObservers());
}

TEST_F(RowsTest, AnotherTabsListBeginsAtItsTop) {
    const Ref<ScoresPage> page = OpenPage();
    const std::vector<ReactiveProperty<int>> scores(100);
    const Ptr<StyledTabView> tabs = page->Card->Add<StyledTabView>();
    tabs->InitTabs({"wins", "losses"});
    tabs->onTabChanged.AddListener({page, [&] { page->ShowRows<ScoreRow>(page->List, scores); }});
    tabs->Select(0, /*force=*/true);
    Frames(2);
    page->List->ScrollToCellIndex(50);
    const Vector2 middle = page->List->getContentOffset();
    // Choosing the same tab again shows the rows anew without moving them. Only a change to
    // another tab goes back to the top.
    tabs->Select(0, /*force=*/true);
    EXPECT_EQ(page->List->getContentOffset(), middle) << "it is the same list, with news";
    tabs->Select(1);
    EXPECT_EQ(page->List->getContentOffset().y, 0);
}

TEST_F(RowsTest, RowsHaveKindsAndHeights) {
    const Ref<ScoresPage> page = OpenPage();
    RowList rows;
    for (int i = 0; i < 20; ++i) {
        rows.Add<HeadingRow>(std::string("heading")).Height(150);
        rows.Add<ScoreRow>(ReactiveProperty<int>(i));
    }
    page->ShowRows(page->List, rows);
    Frames(2);
    // Heading 0 takes 150 and a gap of 8, row 1 its template's 112 and another gap, so index 2
    // starts at 278.
    EXPECT_EQ(page->List->GetOffsetFromIndex(2).y, 150 + 8 + 112 + 8);
    page->List->ScrollToCellIndex(11);
    Frames(2);
    // Even indices are headings and odd ones scores: index 11 is the score of i = 5, and 12 the
    // heading after it.
    EXPECT_TRUE(Sees("score 5.") && Sees("heading at 12"));
    EXPECT_FALSE(Sees("heading at 0"));
    EXPECT_EQ(RowAt<HeadingRow>(page->List, 12)->GetSize(), (Vector2{page->List->getViewportSize().x, 150}));
}

TEST_F(RowsTest, ACountdownEndsOnceAndStopsWithItsRow) {
    const Ref<ScoresPage> page = OpenPage();
    int ended = 0;
    auto show = [&](std::vector<int> seconds) {
        page->ShowRows<ScoreRow>(page->List, seconds, [&](ScoreRow& row, int left) {
            row.Time->Pattern = "in {0}";
            row.Time->Until(TimeHelper::GetWorldTimestampInSec() + left, [&] { ++ended; });
        });
        Frames(2);
    };
    show({-5, 3, 90});
    Run(30);
    // Only the 3 seconds run out while shown. The end that had passed 5 seconds before calls
    // nothing, and the third row has about 60 of its 90 seconds left.
    EXPECT_EQ(ended, 1);
    EXPECT_EQ(RowAt<ScoreRow>(page->List, 1)->Time->Label()->GetText(), "in 00:00:00");
    EXPECT_NEAR(RowAt<ScoreRow>(page->List, 2)->Time->SecondsLeft(), 60, 1);
    // Without rows the cells are unbound. The 100 seconds then go past the end of the third
    // countdown, which must no longer call.
    show({});
    Skip(100);
    Run(1);
    EXPECT_EQ(ended, 1);
}

TEST_F(RowsTest, TheLogSaysWhichTemplateOrPartIsMissing) {
    struct Undrawn : UIItem {};
    struct Careless : UIAlertBody {
        Careless() { SetAsset("stylesexample/prefab/partsexamplealert.assetbundle"); }
        void OnBind(Binder& node) override {
            // The first two parts are each logged as missing, the first because it has no
            // TableView. The optional one stays silent, so with Undrawn there are three errors.
            node("Frame/Content/Text", List)("Frame/Bottom/Okay", [] {}).Optional("Frame/Content/Hint", List, [] {});
            node("Frame/Content/Icons/Icon{0}", Icons, 4, [this](int index) { Pressed = index; });
        }
        Ref<TableView> List;
        RefList<Node> Icons;
        int Pressed = -1;
    };
    const Ref<Careless> body = OpenAlert<Careless>();
    body->AddSubitemToNode<Undrawn>();
    const std::vector<std::string> errors = TakeErrors();
    ASSERT_EQ(errors.size(), 3u);
    EXPECT_NE(errors[0].find("Careless misses \"Frame/Content/Text\" (TableView)"), std::string::npos) << errors[0];
    EXPECT_NE(errors[1].find("\"Frame/Bottom/Okay\" (button)"), std::string::npos) << errors[1];
    EXPECT_NE(errors[2].find("Undrawn has no template"), std::string::npos) << errors[2];
    Tap("Icon3");
    // The names count from 1 and the index from 0, so Icon3 reports 2.
    EXPECT_EQ(body->Pressed, 2);
}

}  // namespace
