// Lists of other shapes, each from a template, moved with a finger.

#include "app/ContentTypes.h"
#include "engine/assets/Bind.h"
#include "engine/assets/Template.h"
#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/test/EngineTest.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "ui/lists/CenterOnChildTableView.h"
#include "ui/lists/GridTableView.h"
#include "ui/lists/LoopScrollerView.h"
#include "ui/lists/NestedScroll.h"
#include "ui/lists/UICenterTableViewCtrl.h"
#include "ui/lists/VirtualScrollRect.h"

namespace {

// Shows numbers: a cell is named after its own.
class Numbers : public BaseListViewAdapter {
public:
    explicit Numbers(int count, std::vector<float> heights = {}) : count(count), heights(std::move(heights)) {}
    int GetCount() override { return count; }
    void ShowView(int index, Ptr<Node> cell) override {
        // A list that asks for a row beyond the data fails here instead of showing a leftover one.
        if (index >= count) throw std::out_of_range("no such row");
        cell->SetName(std::to_string(index));
        if (!heights.empty()) cell->SetHeight(heights[index % heights.size()]);
    }
    // A hidden cell that stayed active would turn up under this name in what Shown returns.
    void HideView(int index, Ptr<Node> cell) override { cell->SetName("hidden"); }

    int count;
    std::vector<float> heights;
};

class ListVariantsTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        AddContentTypes();
        Screen::SetSize(640, 1280);
        Node::Create("EventSystem")->Add<EventSystem>();
        mCanvas = Node::CreateRect("Canvas");
        mCanvas->Add<Canvas>();
    }
    void TearDown() override {
        mCanvas = nullptr;
        EngineTest::TearDown();
    }
    // A list of this class with cells of 100 x 100; "content" stands for the settings.
    template <class List>
    Ptr<List> Make(const std::string& type, const std::string& settings, Vector2 size, Ptr<Node> parent = nullptr) {
        // The settings go in right after the prefab, so they must begin with a comma. The root
        // holds the list itself, the prefab Cell and an empty Content that the settings may name.
        std::string text = "list {\"size\": [" + std::to_string(size.x) + ", " + std::to_string(size.y) +
                           "]}\n    + Image {}\n    + " + type + " {\"prefab\": \"Cell\"" + settings +
                           "}\n    Cell {\"size\": [100, 100]}\n        + Image {}\n    Content\n";
        return Template::FromText(text)->Clone(parent != nullptr ? parent : Ptr<Node>(mCanvas))->Get<List>();
    }
    // Names of the active cells below a node, in the order of their places.
    static std::string Shown(Ptr<Node> content) {
        // The key is (-y, x), so the map sorts from top to bottom and, at one height, from left to
        // right. Two cells at the very same place leave only one name, so such an overlap shows as
        // a missing number.
        std::map<std::pair<float, float>, std::string> cells;
        content->VisitChildren([&](Node& cell) {
            if (cell.IsActive() && cell.Name() != "Content")
                cells[{-cell.Position().y, cell.Position().x}] = cell.Name();
        });
        std::string names;
        for (auto& [place, name] : cells) names += (names.empty() ? "" : " ") + name;
        return names;
    }
    // Moves in five equal steps with a frame before each, so that the list sees a drag and not one
    // leap. The last frame lets it handle the release; gliding or springing back takes longer and
    // needs a Run.
    void Swipe(Vector2 from, Vector2 by) {
        Input::FingerDown(from);
        for (int i = 1; i <= 5; ++i) {
            Frame();
            Input::FingerMove(from + by * (static_cast<float>(i) / 5));
        }
        Frame();
        Input::FingerUp(from + by);
        Frame();
    }
    static constexpr Vector2 middle{320, 640};
    Ref<Node> mCanvas;
};

// Three cells of 100 with two spaces of 10 fill the 320 exactly. Cell 5 starts at 550 and leads
// the view after scrolling. Shown reads from the top or the left, so the two backward directions
// give the names in reverse.
TEST_F(ListVariantsTest, TablesRunInEachDirection) {
    struct Case {
        const char* direction;
        bool vertical;
        const char *first, *scrolled;
    };
    for (const Case& c : {Case{"Down", true, "0 1 2", "5 6 7"}, Case{"BottomUp", true, "2 1 0", "7 6 5"},
                          Case{"Right", false, "0 1 2", "5 6 7"}, Case{"RightToLeft", false, "2 1 0", "7 6 5"}}) {
        auto table =
            Make<TableView>("TableView",
                            std::string(", \"content\": \"Content\", \"space\": 10, \"direction\": \"") + c.direction +
                                "\", \"" + (c.vertical ? "horizontal" : "vertical") + "\": false",
                            c.vertical ? Vector2{100, 320} : Vector2{320, 100});
        Ref<Numbers> numbers = ::Make<Numbers>(20);
        table->SetAdapter(numbers);
        Frame();
        EXPECT_EQ(Shown(table->Content()), c.first) << c.direction;
        table->ScrollToCellIndex(5);
        Frame();
        EXPECT_EQ(Shown(table->Content()), c.scrolled) << c.direction;
        numbers->count = 1;
        numbers->NotifyRebuildSize();
        Run(2);
        EXPECT_EQ(Shown(table->Content()), "0") << c.direction;
        EXPECT_NEAR(table->getContentOffset()[c.vertical ? 1 : 0], 0, 0.1f) << c.direction;
        Destroy(table->GetNode());
    }
}

// The preferred height follows the rows of 100 up to a limit of 400: 3 rows ask for 300, but 9 are
// held at 400 instead of 900. With no rows the expected height is 400, not 0.
TEST_F(ListVariantsTest, ATableInAWindowIsNoHigherThanItsRows) {
    const auto table = Template::FromText(R"(list {"size": [300, 400]}
    + TableView {"prefab": "Cell", "content": "Viewport/Content", "viewport": "Viewport"}
    + LayoutElement {"min": [-1, 400], "preferred": [-1, 400]}
    Cell {"size": [100, 100]}
    Viewport {"fill": true}
        Content {"fill": true}
            + RowsFitter {}
)")
                           ->Clone(mCanvas)
                           ->Get<TableView>();
    Ref<Numbers> numbers = ::Make<Numbers>(2);
    table->SetAdapter(numbers);
    for (const auto& [count, height] : {std::pair(2, 200), {9, 400}, {3, 300}, {0, 400}}) {
        numbers->count = count;
        numbers->NotifyRebuild();
        Frame();
        EXPECT_EQ(Layout::PreferredSize(table->GetNode(), 1), height) << count;
    }
}

TEST_F(ListVariantsTest, AGridFillsItsLinesAnewWhenTheirNumberOfItemsChanges) {
    auto grid = Make<GridTableView>("GridTableView", ", \"content\": \"Content\", \"rowOrColumn\": 4", {600, 250});
    Ref<Numbers> numbers = ::Make<Numbers>(10);
    grid->SetAdapter(numbers);
    Frame();
    EXPECT_EQ(Shown(grid->Content()), "0 1 2 3 4 5 6 7 8 9");
    EXPECT_EQ(grid->GetCellByIndex(9)->AnchoredPosition(), (Vector2{-50, -200}));
    grid->SetRowOrColumn(3);
    numbers->count = 8;
    numbers->NotifyRebuildSize();
    EXPECT_EQ(Shown(grid->Content()), "0 1 2 3 4 5 6 7");
    EXPECT_EQ(grid->GetCellByIndex(7)->AnchoredPosition(), (Vector2{0, -200}));
    grid->SetRowOrColumn(0);
    numbers->NotifyRebuildSize();
    EXPECT_EQ(Shown(grid->Content()), "0 1 2");

    struct Ending : Numbers {
        using Numbers::Numbers;
        void ShowView(int index, Ptr<Node> cell) override {
            // The data shrinks while the grid is still binding its first items, so the grid can't
            // rely on the count it started with. Numbers throws for an index of 2 or more, and
            // after two frames just the two remaining items may show.
            count = 2;  // the others have ended meanwhile
            NotifyLater();
            Numbers::ShowView(index, cell);
        }
    };
    grid->SetRowOrColumn(2);
    grid->SetAdapter(::Make<Ending>(10));
    Frames(2);
    EXPECT_EQ(Shown(grid->Content()), "0 1");
}

// Follows item 5 through four layouts. At 840, eight items of 100 fit and share the width at 105
// each, so x is (5 - 3.5) * 105 = 157.5. With six items in all, they get 140 each and x is (5 -
// 2.5) * 140 = 350. The last case repeats the first, to see the items shrink from 140 back to 100.
TEST_F(ListVariantsTest, AGridFillsTheWiderPagesOfATablet) {
    auto grid = Make<GridTableView>("GridTableView", ", \"content\": \"Content\", \"rowOrColumn\": 4", {600, 250});
    Ref<Numbers> numbers = ::Make<Numbers>(20);
    grid->SetAdapter(numbers);
    struct Case {
        float width;
        int count;
        Vector2 sixth;  // its place
        float itemWidth;
    };
    for (const Case& c : {Case{600, 20, {-50, -100}, 100}, Case{840, 20, {157.5f, 0}, 105}, Case{840, 6, {350, 0}, 140},
                          Case{600, 20, {-50, -100}, 100}}) {
        grid->GetNode()->SetSize({c.width, 250});
        numbers->count = c.count;
        numbers->NotifyRebuildSize();
        Frame();
        const Ptr<Node> sixth = grid->GetCellByIndex(5);
        ASSERT_TRUE(sixth);
        EXPECT_EQ(sixth->AnchoredPosition(), c.sixth) << c.width;
        EXPECT_EQ(sixth->Size().x, c.itemWidth) << c.width;
    }
}

TEST_F(ListVariantsTest, APagerCentresOneCell) {
    auto pager = Make<CenterOnChildTableView>(
        "CenterOnChildTableView",
        ", \"content\": \"Content\", \"direction\": \"Right\", \"vertical\": false, \"space\": 20", {300, 300});
    std::vector<int> told;
    pager->AddCurIndexChangeActionOut([&](int index) { told.push_back(index); });
    // Set before there are cells, the index is only remembered; the first layout jumps to it and
    // tells 2, the first entry in told.
    pager->SetInitIndex(2);
    pager->SetAdapter(::Make<Numbers>(5));
    Frames(2);
    auto centre = [&](int index) {
        return pager->GetCellByIndex(index)->WorldPoint({50, 0, 0}).x - pager->GetNode()->Position().x;
    };
    EXPECT_NEAR(centre(2), 0, 0.01f);
    Swipe(middle, {-50, 0});
    Run(2);
    EXPECT_NEAR(centre(2), 0, 0.01f) << "a short drag springs back";
    Swipe(middle, {-150, 0});
    Run(2);
    EXPECT_NEAR(centre(3), 0, 0.01f);
    // Now the distance decides: the view's middle, measured from the start of the content, is
    // divided by the 120 from cell to cell and truncated. Cell 1 is chosen from 120 up to 240.
    pager->UseOneStep = false;
    Swipe(middle, {350, 0});
    Run(2);
    EXPECT_NEAR(centre(1), 0, 0.01f);
    pager->SetCurIndex(99);
    Run(2);
    EXPECT_NEAR(centre(4), 0, 0.01f);
    pager->SetCurIndex(0);
    Run(2);
    Swipe(middle, {350, 0});
    Run(2);
    EXPECT_NEAR(centre(0), 0, 0.01f) << "there is nothing before the first";
    EXPECT_EQ(told, (std::vector<int>{2, 3, 1, 4, 0}));
    Input::FingerMove(middle);
    Input::Wheel({0, -1});
    Run(2);
    EXPECT_NEAR(centre(1), 0, 0.01f) << "the wheel turns a whole page";
    Input::FingerDown(middle);
    for (float way : {40.0f, 120.0f}) {
        Frame();
        Input::FingerMove(middle - Vector2{way, 0});
    }
    Frame();
    pager->RebuildSize();
    Frame();
    EXPECT_LT(centre(1), -50) << "new data don't take it out of his hand";
    // Hidden before the finger is lifted, the pager gets no end of the drag. OnEnable makes up for
    // that with a jump to the current cell, which is still 1.
    pager->SetActive(false);
    Input::FingerUp(middle);
    Frame();
    pager->SetActive(true);
    Frames(2);
    EXPECT_NEAR(centre(1), 0, 0.01f) << "it was hidden during a drag";

    auto other = Make<CenterOnChildTableView>(
        "CenterOnChildTableView", ", \"content\": \"Content\", \"direction\": \"Right\", \"vertical\": false",
        {300, 300});
    // These frames use up the first jump while there are no cells. ResetTargetPos then has to
    // settle the new rows before it works out the place, which is zero without cells.
    Frames(2);
    other->SetAdapter(::Make<Numbers>(5));
    other->ResetTargetPos();
    Run(2);
    EXPECT_NEAR(other->GetCellByIndex(0)->WorldPoint({50, 0, 0}).x, other->GetNode()->Position().x, 0.01f)
        << "the first one, too, if its place is asked for at once";
}

TEST_F(ListVariantsTest, DotsSayWhichPageShows) {
    Ref<Node> open = Template::FromText("view {\"open\": true, \"size\": [640, 1280]}")->Clone(mCanvas);
    Ptr<UICenterTableViewCtrl> pages = Bind<UICenterTableViewCtrl>(open, "Center/pages");
    pages->BindingComponents();
    pages->SetAdapter(::Make<Numbers>(5));
    pages->CenterTableView()->SetInitIndex(2);
    Frames(2);
    std::string dots;
    for (const Ref<AdvancedImage>& dot : pages->GetNode()->Find("PrefabContent/SprGrid")->GetAllBelow<AdvancedImage>())
        dots += dot->GetSprite() && dot->GetSprite()->Name() == "s_page_on" ? "x" : ".";
    EXPECT_EQ(dots, "..x..");
    Picture("pages");
}

TEST_F(ListVariantsTest, ASwipeOnAnInnerTableTurnsThePageOfTheOuterOne) {
    auto pager = Make<CenterOnChildTableView>(
        "CenterOnChildTableView", ", \"content\": \"Content\", \"direction\": \"Right\", \"vertical\": false",
        {300, 300});
    pager->SetAdapter(::Make<Numbers>(3));
    auto list = Make<NestTableView>("NestTableView", ", \"content\": \"Content\", \"horizontal\": false", {300, 300},
                                    pager->GetNode());
    list->SetAdapter(::Make<Numbers>(20));
    Frames(2);
    // The inner table covers the pager but scrolls only vertically, so this sideways swipe must
    // reach the pager. Its index changes in the frame that ends Swipe, so there is no wait for the
    // glide.
    Swipe(middle, {-150, 0});
    EXPECT_EQ(pager->GetCurIndex(), 1);
    Swipe(middle, {0, 150});
    EXPECT_EQ(pager->GetCurIndex(), 1);
    EXPECT_GT(list->getContentOffset().y, 50);
}

TEST_F(ListVariantsTest, AJudgedScrollAreaGivesDragsAwayAtItsEnd) {
    // The first argument is a null pointer that only carries the class to add. The content is
    // larger than the area both ways and hangs from its top left corner, so y grows from 0 as it
    // scrolls.
    auto add = [&](auto* type, Ptr<Node> parent, Vector2 size) {
        Ref<Node> node = Node::CreateRect("area", parent, size);
        node->Add<Graphic>();
        Ref<Node> content = Node::CreateRect("content", node, {size.x * 2, size.y * 3});
        content->SetAnchors({0, 1}, {0, 1});
        content->SetPivot({0, 1});
        auto area = node->Add<std::remove_pointer_t<decltype(type)>>();
        area->SetContent(content);
        return area;
    };
    auto outer = add(static_cast<ScrollArea*>(nullptr), mCanvas, {600, 600});
    auto inner = add(static_cast<BehaviourScrollRect*>(nullptr), outer->GetNode(), {300, 300});
    inner->SetJudge({inner, &BehaviourScrollRect::SelfMoveLimitVertical});
    auto scrolled = [](auto& area) { return area->Content()->AnchoredPosition().y; };
    Frame();
    Swipe(middle, {0, 200});
    EXPECT_GT(scrolled(inner), 100);
    EXPECT_EQ(scrolled(outer), 0);
    Run(3);
    inner->SetNormalizedPosition({0, 0});
    Frame();
    Swipe(middle, {0, 200});
    EXPECT_GT(scrolled(outer), 100);

    auto locked = add(static_cast<LockDirScrollRect*>(nullptr), mCanvas, {600, 600});
    locked->Movement = ScrollMovement::Unrestricted;
    Swipe(middle, {40, 200});
    EXPECT_EQ(locked->Content()->AnchoredPosition().x, 0);
    EXPECT_GT(scrolled(locked), 100);
}

// Rows of 50 and 150 alternate with 10 between them: row 2 starts at 50 + 10 + 150 + 10 = 220, and
// row 3 at 280 reaches past the view of 400. The last row is 150 high and ends with the view, so
// its top is at 150 - 400 = -250.
TEST_F(ListVariantsTest, AVirtualListChainsRowsOfAllSizes) {
    auto list = Make<VirtualScrollRect>("VirtualScrollRect", ", \"space\": 10", {300, 400});
    Ref<Numbers> numbers = ::Make<Numbers>(1000, std::vector<float>{50, 150});
    list->SetAdapter(numbers);
    Frame();
    EXPECT_EQ(Shown(list->GetNode()), "0 1 2 3");
    EXPECT_EQ(list->GetCellByIndex(2)->AnchoredPosition().y, -220);
    list->GoToIndex(999);
    EXPECT_EQ(Shown(list->GetNode()), "996 997 998 999");
    EXPECT_EQ(list->GetCellByIndex(999)->AnchoredPosition().y, -250) << "it ends where the view ends";
    EXPECT_TRUE(list->IsContentBottom(0));

    Swipe(middle, {0, -300});
    EXPECT_TRUE(list->GetCellByIndex(999) == nullptr);
    Run(4);
    list->GoToIndex(0);
    Swipe(middle, {0, -100});
    EXPECT_TRUE(list->IsContentTop(0));
    bool hasTold = false;
    list->onTableViewEndDrag.AddListener([&] { hasTold = true; });
    Input::FingerMove(middle);
    Input::Wheel({0, 1});
    Frame();
    EXPECT_TRUE(hasTold) << "a chat gets its older messages by the mouse wheel, too";
    Run(2);
    EXPECT_NEAR(list->GetCellByIndex(0)->AnchoredPosition().y, 0, 0.01f) << "it springs back";

    // The height is set on the cell itself. Had the notification shown the row again, Numbers
    // would have made it 50 and row 1 would stand at -60 instead of -(90 + 10).
    list->GetCellByIndex(0)->SetHeight(90);
    numbers->NotifyRebuildSize();
    Frame();
    EXPECT_EQ(list->GetCellByIndex(1)->AnchoredPosition().y, -100) << "a row that has grown makes room";

    list->GoToIndex(500);
    numbers->count = 2;
    numbers->NotifyRebuild();
    Run(2);
    EXPECT_EQ(Shown(list->GetNode()), "0 1") << "rows that are no more are gone";
    // Four rows of 95 are 380 and would fit in 400; three spaces of 10 make it 410. Row 3 then
    // ends with the view, at 95 - 400 = -305.
    numbers->heights = {95};
    numbers->count = 4;  // only their spaces make them too long
    numbers->NotifyRebuild();
    list->GoToIndex(3);
    Run(1);
    EXPECT_EQ(list->GetCellByIndex(3)->AnchoredPosition().y, -305) << "a new row that doesn't fit is followed";
    numbers->count = 0;
    numbers->NotifyDataChanged();
    EXPECT_EQ(Shown(list->GetNode()), "");

    struct Telling : Numbers {
        using Numbers::Numbers;
        void ShowView(int index, Ptr<Node> cell) override {
            Numbers::ShowView(index, cell);
            // The exchange lets only the first showing of row 500 notify; otherwise showing it
            // again would notify again, without end.
            if (index == 500 && !std::exchange(hasTold, true)) NotifyDataChanged();
        }
        bool hasTold = false;
    };
    list->SetAdapter(::Make<Telling>(1000));
    Frame();
    list->GoToIndex(500);
    Frame();
    EXPECT_EQ(Shown(list->GetNode()), "500 501 502 503") << "a row may change the data while it is shown";
}

TEST_F(ListVariantsTest, AVirtualListMeasuresWhatCameWhileItWasHiddenOnceItIsShown) {
    struct Letters : Numbers {
        using Numbers::Numbers;
        void ShowView(int index, Ptr<Node> cell) override {
            Numbers::ShowView(index, cell);
            // Only a preferred height is set; the SizeFitter added to the prefab below turns it
            // into the cell's size at layout.
            cell->Get<LayoutElement>()->SetPreferredSize(1, index % 2 ? 150 : 50);
        }
    };
    auto list = Make<VirtualScrollRect>("VirtualScrollRect", "", {300, 400});
    list->GetPrefab()->Add<LayoutElement>();
    list->GetPrefab()->Add<SizeFitter>()->Height = SizeFit::Preferred;
    Ref<Letters> letters = ::Make<Letters>(4);
    list->SetAdapter(letters);
    Frame();
    list->SetActive(false);
    for (int count : {5, 6, 7}) {
        EXPECT_TRUE(list->IsContentBottom(0)) << "a chat follows each new message";
        letters->count = count;
        letters->NotifyRebuild();
        list->GoToIndex(count - 1);
    }
    list->SetActive(true);
    Frame();
    // Counted up from the bottom of the 400: row 6 takes 50, row 5 takes 150 and row 4 takes 50,
    // so they start at -350, -200 and -150.
    EXPECT_EQ(list->GetCellByIndex(6)->AnchoredPosition().y, -350);
    EXPECT_EQ(list->GetCellByIndex(5)->AnchoredPosition().y, -200);
    EXPECT_EQ(list->GetCellByIndex(4)->AnchoredPosition().y, -150);
}

TEST_F(ListVariantsTest, AVirtualListFollowsTheShapeOfTheScreen) {
    struct Letters : Numbers {  // the narrower, the higher
        using Numbers::Numbers;
        void ShowView(int index, Ptr<Node> cell) override {
            Numbers::ShowView(index, cell);
            const float width = cell->Parent()->Size().x;
            // At width 300 a row is 100 high and four fill the 400; at 200 it is 150 high, and the
            // third starts at 300 and is cut off.
            cell->SetSize({width, 30'000 / width});
        }
    };
    auto list = Make<VirtualScrollRect>("VirtualScrollRect", "", {300, 400});
    list->SetAdapter(::Make<Letters>(10));
    Frame();
    EXPECT_EQ(Shown(list->GetNode()), "0 1 2 3");
    list->GetNode()->SetSize({200, 400});
    Frame();
    EXPECT_EQ(Shown(list->GetNode()), "0 1 2");
    EXPECT_EQ(list->GetCellByIndex(1)->Size(), (Vector2{200, 150}));
    EXPECT_EQ(list->GetCellByIndex(1)->AnchoredPosition().y, -150);

    list->GoToIndex(9);
    for (const Vector2 size : {Vector2{200, 250}, Vector2{300, 500}}) {
        list->GetNode()->SetSize(size);
        Frame();
        const Ptr<Node> last = list->GetCellByIndex(9);
        ASSERT_TRUE(last);
        // 150 - 250 = -100 in the first shape and 100 - 500 = -400 in the second: the last row
        // ends with the view though both heights have changed.
        EXPECT_EQ(last->AnchoredPosition().y, last->Size().y - size.y) << "who has read to the end still sees it";
    }
}

TEST_F(ListVariantsTest, ALoopScrollerKeepsAWindowOfLines) {
    auto scroller = Template::FromText(R"(loop {"size": [300, 320]}
    + LoopScrollerView {"arrangement": "Vertical", "maxPerLine": 5, "viewLineCount": 2, "itemPrefab": "Item"}
    Item {"size": [50, 100], "active": false}
        + LoopScrollItem
)")
                        ->Clone(mCanvas)
                        ->Get<LoopScrollerView>();
    Frame();
    std::map<const Node*, int> shown;
    scroller->Init(12, [&](int index, Ptr<Node> item) { shown[item.Raw()] = index; });
    // 12 items at 5 a line make 3 lines, 300 high with two gaps of 5. Only two lines are kept,
    // hence the 10 items below.
    EXPECT_EQ(scroller->Content()->Size().y, 310);
    EXPECT_EQ(scroller->GetPosition(7), (Vector2{1010, -105}));
    EXPECT_EQ(scroller->GetItems().size(), 10u);
    EXPECT_EQ(scroller->GetItem(7)->GetNode()->Name(), "Item_007");
    scroller->AddItem(0);
    EXPECT_EQ(scroller->DataCount(), 13);
    EXPECT_EQ(scroller->GetItem(8)->GetNode()->AnchoredPosition(), scroller->GetPosition(8));
    scroller->DelItem(3);
    scroller->DelItem(99);
    EXPECT_EQ(scroller->DataCount(), 12);
    scroller->Content()->SetAnchoredPosition({0, 110});
    scroller->OnValueChange();
    EXPECT_TRUE(scroller->GetItem(0) == nullptr);
    EXPECT_TRUE(scroller->GetItem(11) != nullptr);
    scroller->Content()->SetAnchoredPosition({});
    scroller->OnValueChange();
    scroller->AddItem(0);
    // AddItem(0) shifts the items behind it by one, so each kept node must have been shown again
    // with its new index.
    for (const Ref<LoopScrollItem>& item : scroller->GetItems()) EXPECT_EQ(shown[item->GetNode().Raw()], item->Index());
}

}  // namespace
