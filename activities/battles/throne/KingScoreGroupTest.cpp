/*
 * Fills the page of groups with made-up data, presses its rows and checks the height of the list,
 * the open flag and the player's own score. The steps build on each other, since a group stays
 * open until it is pressed again. Frames follows each press, so that the new layout is in place
 * before it is measured.
 */
#include "activities/battles/throne/KingScoreGroupViews.h"

#include "engine/ui/Image.h"
#include "engine/ui/controls/Selectable.h"
#include "ui/core/GalleryTest.h"

namespace {

using namespace Throne;

class KingScoreGroupTest : public GalleryTest {
protected:
    static Ref<KingScoreRankModel> Group(int32_t place, int servers) {
        Ref<KingScoreRankModel> group = Make<KingScoreRankModel>();
        group->R = place;
        group->Id = place;
        // The added one avoids a division by zero for place 0. Place 4 gets 250,000.
        group->S = 1'250'000 / (place + 1);
        for (int i = 0; i < servers; ++i) group->Grs.push_back({i, 1000 * (20 - i), 300 + i});
        Ref<ItemPresenterInfo> reward = group->Rewards.emplace_back(Make<ItemPresenterInfo>());
        reward->SetIcon("ui_gold");
        reward->Count.SetValue(5000);
        reward->mColor = 5;
        return group;
    }
};

TEST_F(KingScoreGroupTest, AGroupOpensToItsServers) {
    Ref<ActivityKingScoreAllGroupModel> groups = Make<ActivityKingScoreAllGroupModel>();
    groups->Mr = 2;
    groups->Mg = 6;
    groups->Ms = 1550;
    // These cover an ordinary group, one with more servers than are shown, one with none and one
    // without a rank.
    groups->As = {Group(1, 4), Group(2, 12), Group(4, 0), Group(0, 3)};
    Ptr<Node> board = Node::CreateRect("board", Agent::windows(), {640, 1200});
    board->Add<Image>()->SetColor({0.106f, 0.149f, 0.22f, 1});
    Ref<ActivityKingScroeGroupView> page = UIItem::Create<ActivityKingScroeGroupView>(board);
    page->InitActivityKingScroeGroupView(groups);
    Frames(3);
    Ptr<Node> list = page->Root()->Find("TableView/Viewport/Content");
    // Counts the visible rows from the top by their position, so the order of the child nodes
    // doesn't matter.
    auto row = [&](size_t index) {
        std::vector<Ref<Node>> rows;
        for (const Ref<Node>& each : list->Children())
            if (each->IsActive()) rows.push_back(each);
        std::ranges::sort(rows, [](const auto& a, const auto& b) { return a->Position().y > b->Position().y; });
        return rows.at(index);
    };
    auto press = [&](size_t index) {
        row(index)->Get<Button>()->OnPointerClick(nullptr);
        Frames(3);
    };
    press(0);
    // The open group has four servers and is 100 + 35 * 5 = 275 high. The three closed ones add
    // 100 each.
    EXPECT_EQ(list->Size().y, 275 + 300);
    Picture("king_groups");
    press(0);
    EXPECT_EQ(list->Size().y, 400);
    press(1);
    // Of the twelve servers ten count, which makes 100 + 35 * 11 = 485.
    EXPECT_EQ(list->Size().y, 485 + 300) << "ten servers are shown";
    EXPECT_TRUE(groups->As[1]->IsOpen);
    EXPECT_EQ(page->Root()->Find("SelfRect")->FindDeep("ScroeText")->Get<Text>()->GetText(), "1.5K");
    page->Close();
}

}  // namespace
