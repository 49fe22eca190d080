/*
 * Checks where groups put their children and how large or how scaled the fitters make them. A test
 * builds a small tree of boxes, lets Frame or Layout::Rebuild lay it out, and compares the result
 * with numbers that can be worked out by hand. The steps of a test build on each other, so their
 * order matters. Fields are set directly, so a test that changes them after a layout also calls
 * SetDirty or resizes a node before the next Frame.
 */
#include "engine/test/EngineTest.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/layout/RoomFitter.h"
#include "engine/ui/text/Text.h"

namespace {

struct LayoutTest : EngineTest {
    // A group of boxes that want to be so wide and so high.
    template <class Group>
    Ref<Group> Make(Vector2 size, const std::vector<Vector2>& wishes) {
        Ref<Node> node = Node::CreateRect("group", nullptr, size);
        for (Vector2 wish : wishes) {
            Ref<LayoutElement> element = Node::CreateRect("box", node)->Add<LayoutElement>();
            // Axis 0 is the width and axis 1 the height, here and in the calls below.
            for (int axis = 0; axis < 2; ++axis) element->SetPreferredSize(axis, wish[axis]);
        }
        return node->Add<Group>();
    }
    // "x y w h" of each child, from the group's upper left corner.
    static std::string Places(const Component& group) {
        std::string places;
        Ptr<Node> node = group.GetNode();
        for (const Ref<Node>& child : node->Children()) {
            // The y axis points up, and each rect is measured from its own node's origin, so an
            // upper left corner lies at rect.x and YMax. Places further down come out negative,
            // hence the minus before y. Width and height leave out any scale, so the tests of
            // scaling look at LocalScale as well.
            Rect rect = child->LocalRect(), own = node->LocalRect();
            Vector2 corner = child->LocalPosition().XY() + Vector2{rect.x, rect.YMax()} - Vector2{own.x, own.YMax()};
            places += Format("{0:0} {1:0} {2:0} {3:0}|", corner.x, -corner.y, rect.width, rect.height);
        }
        return places;
    }
};

TEST_F(LayoutTest, RowsShareTheirRoom) {
    Ref<HorizontalLayout> row = Make<HorizontalLayout>({100, 50}, {{20, 10}, {40, 20}});
    row->Padding = {5, 0, 5, 0};
    row->Spacing = 10;
    Frame();
    // Paddings, wishes and gap take 5 + 20 + 10 + 40 + 5 = 80 of 100. Each box gets half of the
    // other 20, and the second starts at 5 + 30 + 10 = 45.
    EXPECT_EQ(Places(*row), "5 0 30 50|45 0 50 50|") << "what is left over is shared";
    row->ExpandsWidth = row->ExpandsHeight = false;
    row->ChildAnchor = TextAnchor::MiddleRight;
    row->SetDirty();
    Frame();
    // Nothing is stretched now: the spare 20 stands before the first box, and heights of 10 and 20
    // are centred in 50.
    EXPECT_EQ(Places(*row), "25 20 20 10|55 15 40 20|");
    row->GetNode()->SetWidth(50);
    row->GetNode()->Child(0)->Get<LayoutElement>()->SetMinSize(0, 20);
    Frame();
    // Paddings and gap leave 30 for wishes of 60. The first box keeps its minimum of 20, the
    // second gets the other 10.
    EXPECT_EQ(Places(*row), "5 20 20 10|35 15 10 20|") << "one that may shrink does";
    row->GetNode()->Child(0)->Get<LayoutElement>()->SetIgnored(true);
    Frame();
    // An ignored box stays where it was and takes neither room nor gap, so the other has all 40
    // between the paddings.
    EXPECT_EQ(Places(*row), "5 20 20 10|5 15 40 20|");
    row->GetNode()->Child(1)->SetActive(false);
    row->GetNode()->Child(0)->Get<LayoutElement>()->SetIgnored(false);
    Frame();
    // A hidden box doesn't count, nor does the gap beside it: 5 + 20 + 5.
    EXPECT_EQ(row->PreferredSize(0), 30);
}

TEST_F(LayoutTest, AColumnGrowsWithWhatItHolds) {
    Ref<VerticalLayout> column = Make<VerticalLayout>({100, 0}, {{20, 10}, {40, 20}});
    column->GetNode()->Add<SizeFitter>()->Height = SizeFit::Preferred;
    Ref<Node> inner = Node::CreateRect("inner", column->GetNode());
    inner->Add<GridLayout>()->CellSize = {45, 30};
    for (int i = 0; i < 3; ++i) Node::CreateRect("cell", inner);
    Layout::Rebuild(column->GetNode());
    // Two cells of 45 fit into a width of 100, so three need two rows, 60 high. With 10 and 20
    // above them the column becomes 90 high.
    EXPECT_EQ(Places(*column), "0 0 100 10|0 10 100 20|0 30 100 60|");
    EXPECT_EQ(Places(*inner->Get<GridLayout>()), "0 0 45 30|45 0 45 30|0 30 45 30|");
    EXPECT_EQ(column->GetNode()->Size().y, 90);
    Destroy(inner);
    Frame();
    EXPECT_EQ(column->GetNode()->Size().y, 30);
    const Ref<Text> label = Node::CreateRect("label", column->GetNode())->Add<Text>();
    label->SetText("gone");
    Frame();
    EXPECT_GT(column->GetNode()->Size().y, 30);
    label->SetEnabled(false);
    Frame();
    EXPECT_EQ(column->GetNode()->Size().y, 30) << "what is no longer shown leaves no gap";
    Destroy(label->GetNode());
    column->SetEnabled(false);
    column->GetNode()->Child(0)->SetHeight(5);
    Frame();
    EXPECT_EQ(column->GetNode()->Child(0)->Size().y, 5) << "a group that is off places nothing";
}

TEST_F(LayoutTest, GridsFillFromTheirCorner) {
    Ref<GridLayout> grid = Make<GridLayout>({100, 100}, {{}, {}, {}});
    grid->CellSize = {20, 10};
    grid->Spacing = {5, 5};
    grid->Constraint = GridConstraint::Columns;
    grid->StartCorner = GridCorner::LowerRight;
    Frame();
    // Two columns and two rows make a block of 45 by 25 in the group's upper left corner. Filling
    // starts at the block's lower right cell, goes left and then up.
    EXPECT_EQ(Places(*grid), "25 15 20 10|0 15 20 10|25 0 20 10|");
    grid->StartCorner = GridCorner::UpperLeft;
    grid->FillsColumnsFirst = true;
    grid->ChildAnchor = TextAnchor::LowerCenter;
    grid->SetDirty();
    Frame();
    // The block is now centred at (100 - 45) / 2 = 27.5, printed as 28, and stands on the bottom
    // at 100 - 25 = 75. The second box goes below the first, the third opens the next column.
    EXPECT_EQ(Places(*grid), "28 75 20 10|28 90 20 10|53 75 20 10|");
}

TEST_F(LayoutTest, WhatIsTooHighIsShownSmaller) {
    const Ref<RoomFitter> fitter = Make<RoomFitter>({100, 50}, {{10, 10}, {10, 10}});
    Ptr<Node> page = fitter->GetNode(), last = page->Child(1);
    page->Add<VerticalLayout>();
    for (const Ref<Node>& box : page->Children()) box->Get<LayoutElement>()->SetMinSize(1, 100);
    // How far the last box's lower edge is below the page's top. That edge is measured from the
    // box's origin, so it shrinks with the scale.
    const auto end = [&] {
        return page->LocalRect().YMax() - last->LocalPosition().y - last->LocalRect().y * last->LocalScale().y;
    };
    Frame();
    EXPECT_EQ(last->LocalScale().x, 0.25f);
    EXPECT_EQ(end(), 50);
    // The scale must be undone while the box is hidden, or it would come back at a quarter of its
    // size.
    last->SetActive(false);
    page->SetHeight(200);
    Frame();
    last->SetActive(true);
    Frame();
    EXPECT_EQ(last->LocalScale().x, 1);
    EXPECT_EQ(end(), 200);
}

TEST_F(LayoutTest, APageOnALowScreenIsLaidOutAsHighAsOnAPhone) {
    Ref<Node> tablet = Node::CreateRect("tablet", nullptr, {640, 800}), page = Node::CreateRect("page", tablet),
              part = Node::CreateRect("part", page);
    // With its default height of 1036 this one would shrink in a page of 1000 if it didn't find
    // the fitter above it.
    part->Add<PageFitter>();
    page->FillParent();
    const Ref<PageFitter> fitter = page->Add<PageFitter>();
    fitter->Height = 1000;
    fitter->SetDirty();
    Frame();
    EXPECT_EQ(page->Size(), (Vector2{800, 1000}));
    // 800 / 1000 = 0.8, and the width becomes 640 / 0.8 = 800.
    EXPECT_EQ(page->LocalScale().x, 0.8f);
    EXPECT_EQ(part->LocalScale().x, 1);
    tablet->SetHeight(1200);
    Frame();
    EXPECT_EQ(page->Size(), (Vector2{640, 1200}));
    EXPECT_EQ(page->LocalScale().x, 1);
}

TEST_F(LayoutTest, WhatIsMadeForAPhonesWidthGrowsOnAWiderPage) {
    Ref<VerticalLayout> column = Make<VerticalLayout>({608, 900}, {{}});
    const Ptr<Node> list = column->GetNode()->Child(0);
    const Ref<WidthFitter> fitter = list->Add<WidthFitter>();
    struct Case {
        Vector2 room, size;
        float scale, needed = 0;
    };
    // A width of 760 allows 760 / 608 = 1.25, which turns a height of 900 into 720. If 800 are
    // needed, growth stops at 900 / 800 = 1.125; in a height of 700 the scale stays 1, as it never
    // goes below that.
    for (const Case& c : {Case{{608, 900}, {608, 900}, 1}, Case{{760, 900}, {608, 720}, 1.25f},
                          Case{{760, 1000}, {608, 800}, 1.25f}, Case{{600, 900}, {600, 900}, 1},
                          Case{{760, 900}, {608, 800}, 1.125f, 800}, Case{{760, 700}, {608, 700}, 1, 800}}) {
        fitter->Height = c.needed;
        // The room differs from the one before in each case, so the new Height is used without
        // SetDirty.
        column->GetNode()->SetSize(c.room);
        Frame();
        EXPECT_EQ(list->Size(), c.size);
        EXPECT_EQ(list->LocalScale().x, c.scale);
        EXPECT_EQ(list->LocalPosition().XY(), Vector2()) << "it fills its room";
    }
}

TEST_F(LayoutTest, ShapesAreKept) {
    Ref<Node> room = Node::CreateRect("room", nullptr, {200, 100}), picture = Node::CreateRect("picture", room);
    Ref<AspectFitter> fitter = picture->Add<AspectFitter>();
    fitter->Aspect = 1;
    fitter->Mode = AspectMode::FitInParent;
    fitter->SetDirty();
    Frame();
    EXPECT_EQ(picture->Size(), (Vector2{100, 100}));
    fitter->Mode = AspectMode::EnvelopeParent;
    fitter->SetDirty();
    Frame();
    // To cover the room a square takes the longer side, where fitting took the shorter one.
    EXPECT_EQ(picture->Size(), (Vector2{200, 200}));
    room->SetWidth(300);
    Frame();
    EXPECT_EQ(picture->Size(), (Vector2{300, 300}));
}

}  // namespace
