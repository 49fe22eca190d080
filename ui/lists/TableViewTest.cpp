/*
 * Runs a table, its adapters and its rows in a real window and checks what the rows say, where
 * they stand and what they still subscribe to. RankView makes a live adapter over its collection,
 * so most tests change the ranks, let frames pass and read the cells back through Rows and Row.
 * TallAdapter and PlainCell put other adapters and rows under the same table. Several tests change
 * the list, the adapter or the window from within a row's binding, where the order of steps
 * matters most.
 */
#include "ui/lists/TableViewAdapter.h"

#include <numeric>

#include "engine/assets/Template.h"
#include "engine/reactive/ReactiveProperty.h"
#include "engine/text/Format.h"
#include "engine/ui/Image.h"
#include "engine/ui/text/Text.h"
#include "tools/pack/PackedContent.h"
#include "ui/core/UITest.h"

namespace {

struct RankInfo : Counted {
    RankInfo(std::string name, int64_t score) : Name(std::move(name)), Score(score) {}
    std::string Name;
    // A shown row follows this without being bound again; Name is read once for each binding.
    ReactiveProperty<int64_t> Score;
};

// A row: binds its parts as any item does, and shows one of the data. What it subscribes to ends with the binding.
class RankCell : public UIItem, public ISelectablePresenter {
public:
    void Binding(const Ref<RankInfo>& rank, int index) {
        mTxtPlace->SetText(std::to_string(index + 1));
        mTxtName->SetText(rank->Name);
        // mShown holds the subscription until ClearBinding. Without that, a cell used again for
        // another rank would still write the old rank's score.
        mShown.Add(rank->Score.Subscribe({this, &RankCell::ShowScore}));
    }
    void ClearBinding() { mShown.Clear(); }
    void PresentAsSelected() override { mImgSelect->SetActive(true); }
    void PresentAsUnselected() override { mImgSelect->SetActive(false); }

protected:
    void OnBind(Binder& node) override {
        // The empty path is the row's own node, which carries the Button. The select image has no
        // hit target, so it doesn't take the tap when it covers the row.
        node("", &RankCell::OnClick);
        node("mImgSelect", mImgSelect);
        node("mTxtPlace", mTxtPlace);
        node("mTxtName", mTxtName);
        node("mTxtScore", mTxtScore);
    }

private:
    // The adapter sets OnSelect with each binding, so the row needn't know its index.
    void OnClick() { OnSelect(); }
    void ShowScore(int64_t score) { mTxtScore->SetText(NumberText(score, "N0")); }

    Ref<Node> mImgSelect;
    Ref<Text> mTxtPlace, mTxtName, mTxtScore;
    DisposableGroup mShown;
};

// A view with a list: a table of its template, an adapter, and what the view does with both.
class RankView : public UIView {
public:
    using RankAdapter = SingleSelectableTableViewAdapte<RankView, Ref<RankInfo>, RankCell>;
    ReactiveCollection<Ref<RankInfo>> mRanks;  // of a system, in a real view
    Ref<TableView> mTable;
    Ref<RankAdapter> mAdapter;
    std::string mChosen;

protected:
    void OnBind(Binder& node) override { node("Center/mTable", mTable); }
    void OnInitializeComponent() override {
        UIView::OnInitializeComponent();
        // The collection is still empty here. The adapter follows it, so ranks added later reach
        // the table without SetDatas.
        mAdapter = Make<RankAdapter>(this, mRanks);
        mAdapter->OnSelectedDataChanged = {this, &RankView::OnChosen};
        mTable->SetAdapter(mAdapter);
    }

private:
    void OnChosen(const Ref<RankInfo>& rank) { mChosen = rank->Name; }
};

// A row is 80 high; with the table's space of 8, each next one starts 88 lower.
constexpr const char* rankCell = R"(rankcell {"size": [608, 80]}
    + Image {"sprite": "panel_field", "type": "Sliced"}
    + Button
    mImgSelect {"fill": true, "active": false}
        + Image {"color": "#ffcf6b40", "hitTarget": false}
    mTxtPlace {"anchoredPosition": [-256, 0], "size": [64, 48]}
        + Text {"fontSize": 26, "color": "#ffcf6b", "anchor": "MiddleCenter"}
    mTxtName {"anchoredPosition": [-64, 0], "size": [304, 48]}
        + Text {"fontSize": 26, "color": "#f2eedf", "anchor": "MiddleLeft"}
    mTxtScore {"anchoredPosition": [180, 0], "size": [192, 48]}
        + Text {"fontSize": 26, "color": "#a9b8c6", "anchor": "MiddleRight"}
)";
// The table is 800 high and row 9 starts at 9 * 88 = 792, so ten rows are in view at the top, the
// last one by just 8 units.
constexpr const char* rankView = R"(rankview {"fill": true}
    + Image {"color": "#1b2738"}
    Center {"fill": true}
        mTable {"size": [608, 800]}
            + Image {"color": "#0a0f17"}
            + TableView {"content": "Center/mTable/Viewport/Content", "viewport": "Center/mTable/Viewport", "horizontal": false, "space": 8}
            Viewport {"fill": true}
                + RectClip
                Content
)";

class TableViewTest : public UITest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        // There is a template for the view and one for RankCell, but none for opencell, which
        // PlainCell<true> asks for.
        std::map<std::string, std::string> files{{"ui/rank/prefab/rankview.template", rankView},
                                                 {"ui/rank/prefab/rankcell.template", rankCell},
                                                 {"ui/rank/prefab/names.txt", "opencell = open\n"}};
        PackedContent content(PackedContent::WithWindows(files));
        EXPECT_EQ(content.problems, std::vector<std::string>());
        OpenWindow();
    }
    void TearDown() override {
        // The view goes before the engine that it lives in.
        mView = nullptr;
        EngineTest::TearDown();
    }
    void Open(int ranks) {
        mView = UIManager::CreateActionBarView<RankView>();
        // Added after the view was made, so this also tests that the table follows the collection.
        // The adapter passes changes on with NotifyLater, hence the frames.
        for (int i = 0; i < ranks; ++i) mView->mRanks.Add(NewRank(i));
        Frames(2);
    }
    static Ref<RankInfo> NewRank(int i) { return Make<RankInfo>("player " + std::to_string(i), 1000000 - i); }

    // What the rows in view say, from the top.
    std::vector<std::string> Rows() {
        // Sorted by distance from the top, as cells are used again and their order as children
        // says nothing: row 2 at y = -176 gets the key 176. Inactive cells wait for use and don't
        // count. Two active cells at one height would count as one.
        std::map<float, std::string> rows;
        for (const Ref<Node>& cell : mView->mTable->Content()->Children())
            if (cell->IsActive())
                rows[-cell->AnchoredPosition().y] = cell->Find("mTxtPlace")->Get<Text>()->GetText() + " " +
                                                    cell->Find("mTxtName")->Get<Text>()->GetText();
        std::vector<std::string> texts;
        for (auto& [place, text] : rows) texts.push_back(text);
        return texts;
    }
    Ptr<Node> Row(int index) { return mView->mTable->GetCellByIndex(index); }
    bool IsMarked(int index) { return Row(index)->Find("mImgSelect")->IsActive(); }
    void Swipe(Ptr<Node> from, Vector2 by) {
        Vector2 start = ScreenPoint(from);
        Input::FingerDown(start);
        // Five equal moves with a frame before each, so that the list sees a drag and not a jump:
        // {0, 300} goes in steps of 60.
        for (int i = 1; i <= 5; ++i) {
            Frame();
            Input::FingerMove(start + by * (static_cast<float>(i) / 5));
        }
        Frame();
        Input::FingerUp(start + by);
        Frames(2);
    }

    Ref<RankView> mView;
};

TEST_F(TableViewTest, RowsSayWhatTheirDataSay) {
    Open(10000);
    EXPECT_EQ(Rows().size(), 10u);
    EXPECT_EQ(Rows()[9], "10 player 9");
    mView->mAdapter->SetSelectedDataIndex(2);
    Frame();
    Picture("list");

    // No frame runs before the check, so the cells must be right as soon as the call returns.
    mView->mTable->ScrollToCellIndex(5000);
    EXPECT_EQ(Rows().front(), "5001 player 5000");
    EXPECT_LE(mView->mTable->Content()->ChildCount(), 12u) << "cells are used again";

    // Every later rank moves up by one, and index 5000 is then replaced. The list stays where it
    // is, so its first row is still place 5001 but shows the new rank.
    mView->mRanks.RemoveAt(0);
    mView->mRanks.Set(5000, NewRank(77));
    Frame();
    EXPECT_EQ(Rows()[0], "5001 player 77");
    // 10000 - 1 + 1 ranks: the new one has index 9999 and place 10000. Count() is one past the
    // last index, so the scroll must also cope with that.
    mView->mRanks.Add(NewRank(123456));
    mView->mTable->ScrollToCellIndex(mView->mRanks.Count());
    EXPECT_EQ(Rows().back(), "10000 player 123456") << "also in the frame in which it came";

    // The test keeps these ranks itself, so it can still ask for their observers after the list
    // has dropped them.
    std::vector<Ref<RankInfo>> few{NewRank(1), NewRank(2)};
    mView->mRanks.Refill(few);
    // The offset now lies far beyond two rows; the list needs time to move back.
    Run(2);
    EXPECT_EQ(Rows(), (std::vector<std::string>{"1 player 1", "2 player 2"}));
    EXPECT_NEAR(mView->mTable->getContentOffset().y, 0, 0.1f) << "it comes back from beyond the end";
    mView->mRanks.Clear();
    Frame();
    EXPECT_TRUE(Rows().empty());
    EXPECT_FALSE(few[0]->Score.HasObservers()) << "hidden rows have let go";
}

TEST_F(TableViewTest, ARowFollowsOnlyTheDataThatItShows) {
    Open(100);
    Ref<RankInfo> first = mView->mRanks[0];
    first->Score.SetValue(5);
    EXPECT_EQ(Row(0)->Find("mTxtScore")->Get<Text>()->GetText(), "5");
    // Refreshed while in view and then scrolled away: if a row subscribed twice and ended just one
    // subscription, the check below would find the other.
    mView->mTable->RefreshDisplay();
    mView->mTable->ScrollToCellIndex(50);
    EXPECT_FALSE(first->Score.HasObservers());
}

TEST_F(TableViewTest, ATapSelectsAndASwipeScrolls) {
    Open(100);
    Tap(Row(3));
    EXPECT_EQ(mView->mChosen, "player 3");
    EXPECT_TRUE(IsMarked(3));
    // Starts on row 5, so if the drag counted as a tap, mChosen would become "player 5".
    Swipe(Row(5), {0, 300});
    EXPECT_GT(mView->mTable->getContentOffset().y, 200);
    EXPECT_EQ(mView->mChosen, "player 3");
    Run(3);
    // Row 3 is bound anew when it comes back. Its mark comes from the adapter's selected index,
    // not from the cell that was tapped.
    mView->mTable->ResetScroll();
    EXPECT_TRUE(IsMarked(3)) << "also in another cell";
    Tap(Row(4));
    EXPECT_FALSE(IsMarked(3));
    // CanCancelSelect is still false, so selecting the same index again changes nothing.
    Tap(Row(4));
    EXPECT_TRUE(IsMarked(4));
    mView->mAdapter->CanCancelSelect = true;
    Tap(Row(4));
    EXPECT_FALSE(IsMarked(4));
    EXPECT_EQ(mView->mAdapter->SelectedDataIndex(), -1);

    bool asksForMore = false;
    mView->mTable->onTableViewEndDrag.AddListener([&] { asksForMore = mView->mTable->IsContentBottom(0); });
    // The pointer must be over the list for the wheel to reach it.
    Input::FingerMove(ScreenPoint(Row(4)));
    Input::Wheel({0, -1000});
    Frame();
    EXPECT_TRUE(asksForMore) << "the mouse wheel brings him to the next page, too";
}

TEST_F(TableViewTest, ARowThatFailsOrAsksForMoreLeavesTheOthers) {
    Open(5);
    int asked = 0;
    // Row 1 throws before its Binding, and row 2 must still be shown. Row 2 changes the ranks and
    // asks for a rebuild during its own binding, but just the first time, or each rebuild would
    // ask for the next.
    mView->mAdapter->OnPreItemBinding = [&](Ptr<RankView>, const Ref<RankInfo>&, Ptr<RankCell>, int index) {
        if (index == 1) throw std::runtime_error("a bad row");
        if (index == 2 && ++asked == 1) mView->mRanks.RemoveAt(4), mView->mAdapter->NotifyRebuild();
    };
    // A plain vector ends the following of mRanks, so the RemoveAt in the handler doesn't touch
    // these three rows.
    mView->mAdapter->SetDatas({NewRank(10), NewRank(11), NewRank(12)});
    EXPECT_EQ(Rows()[2], "3 player 12");
    // Live again, with the four ranks that RemoveAt left; the last is "player 3".
    mView->mAdapter->SetDatas(mView->mRanks);
    Frame();
    EXPECT_EQ(Rows().size(), 4u);
    EXPECT_EQ(Rows()[3], "4 player 3");

    // mView is emptied before Close runs, so the test holds no view that is closing.
    mView->mAdapter->OnPreItemBinding = [&] { std::exchange(mView, nullptr)->Close(); };
    // This reference keeps the table alive until Rebuild returns, though a row closes its view
    // meanwhile.
    Ref<TableView>(mView->mTable)->Rebuild();
    Frame();
    EXPECT_EQ(Agent::windows()->FindDeep("mTxtName"), nullptr) << "it closed its window";
}

// Rows of one kind with sizes of their own, and a click that goes to the list.
class TallAdapter : public TableViewAdapter<RankView, Ref<RankInfo>, RankCell> {
public:
    using TableViewAdapter::TableViewAdapter;
    // -1 matches no index, so at first no row is larger.
    int mOpen = -1;

    void OnMade() override {
        // The base starts to follow a live collection here; without this call such an adapter
        // would miss its changes.
        TableViewAdapter::OnMade();
        UseDynamicSize = true;
    }
    Vector2 GetViewSizeForIndex(int index) override {
        // With RankCell's 80, the open row is 180 high and the others stay at 80.
        return GetItemViewDefaultSize() + Vector2{0, index == mOpen ? 100.0f : 0.0f};
    }

protected:
    void OnBindingItem(RankCell& cell, int index) override {
        TableViewAdapter::OnBindingItem(cell, index);
        cell.OnSelect = Callback<>(this, [this, index] {
            // Set before the sizes are asked for again, as GetViewSizeForIndex reads it.
            mOpen = index;
            NotifyRebuildSize();
        });
    }
};

TEST_F(TableViewTest, AnotherAdapterBringsItsOwnRows) {
    Open(5);
    Ref<RankInfo> shown = mView->mRanks[0];
    Ref<TallAdapter> tall = Make<TallAdapter>(mView, std::vector{NewRank(10), NewRank(11), NewRank(12)});
    mView->mTable->SetAdapter(tall);
    Frame();
    EXPECT_EQ(Rows(), (std::vector<std::string>{"1 player 10", "2 player 11", "3 player 12"}));
    EXPECT_FALSE(shown->Score.HasObservers());
    Tap(Row(1));
    // Row 0 takes 80 + 8 and the open row 1 takes 180 + 8, so row 2 starts at 276.
    EXPECT_EQ(Row(2)->AnchoredPosition().y, -2 * 88 - 100);
    mView->mTable->SetAdapter(mView->mAdapter);
    Frame();
    EXPECT_EQ(Rows().size(), 5u);

    // The adapter is replaced from within a binding that it started itself. The three rows of the
    // new one must win over the five of the old.
    mView->mAdapter->OnPreItemBinding = [&] { mView->mTable->SetAdapter(tall); };
    mView->mAdapter->NotifyRebuild();
    Frames(2);
    EXPECT_EQ(Rows().size(), 3u) << "also while the old rows are being shown";
}

// A row whose template nobody has drawn, or that has none at all.
template <bool HAS_TEMPLATE>
struct PlainCell : UIItem {
    PlainCell() {
        if (HAS_TEMPLATE) SetAsset("rank/prefab/opencell.assetbundle");
    }
    void OnBind(Binder& node) override {
        // No template has these nodes, so they are made as they are bound. The path "Left/" puts
        // the icon and the name into a group of their own.
        node("Left/icon", icon)("Left/name", name)("score", score)("button", &PlainCell::OnClick);
    }
    void Binding(int data, int index) {
        name->SetText("player " + std::to_string(data));
        score->SetText(NumberText(data * 1000, "N0"));
    }
    void OnClick() {}
    Ref<Text> name, score;
    Ref<Image> icon;
};

TEST_F(TableViewTest, RowsThatNobodyHasDrawnAreLegible) {
    Ref<Node> open = Template::FromText("openview {\"open\": true, \"size\": [640, 1280]}")->Clone(Agent::windows());
    std::vector<int> numbers(50);
    // The numbers start at 1, so the row with index 1 says "player 2".
    std::iota(numbers.begin(), numbers.end(), 1);
    Ptr<TableView> first = Bind<TableView>(open, "Center/first"), second = Bind<TableView>(open, "Center/second");
    first->SetAdapter(Make<TableViewAdapter<Node, int, PlainCell<false>>>(open, numbers));
    second->SetAdapter(Make<TableViewAdapter<Node, int, PlainCell<true>>>(open, numbers));
    Frames(2);
    Picture("grown-lists");
    // Both ways must give the same row: no template at all, and a named one that has not been
    // drawn.
    for (Ptr<TableView> table : {first, second}) {
        Ptr<Node> row = table->GetCellByIndex(1);
        ASSERT_TRUE(row);
        EXPECT_EQ(row->Find("Left/name")->Get<Text>()->GetText(), "player 2");
        EXPECT_GT(row->Find("score")->Position().x, row->Find("Left/name")->Position().x) << "side by side";
        EXPECT_LT(row->Size().y, 100) << "as high as its button";
    }
}

}  // namespace
