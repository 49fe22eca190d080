/*
 * Tests the small parts that event pages share: the reward bar with its fill arithmetic, the text
 * of a mission, the row of seats, the day buttons and the pass rewards. The first two tests check
 * numbers, texts and a press. The last one only builds each part with telling data and hands the
 * builders to the gallery. The parts are placed on an empty event page by one helper, so no real
 * event has to be open.
 */
#include "activities/common/HeadSeats.h"
#include "activities/common/rewards/BattlefieldPassRewardItem.h"
#include "activities/common/rewards/RewardBar.h"
#include "activities/common/tasks/ActivitySevenDayTrainDayItem.h"
#include "activities/common/tasks/ActivityTask.h"
#include "activities/framework/views/FragmentActivityViewBase.h"
#include "city/rewards/RewardItemFactory.h"
#include "devserver/PlayTest.h"
#include "ui/core/UIManager.h"
#include "ui/style/StyledToggleButton.h"

namespace {

class EventPartsTest : public PlayTest {
protected:
    // On an empty page of the events' frame, as high as it shall be.
    template <class PART>
    static Ref<PART> OnPage(float height) {
        // The part is bound to a bare node of fixed size, because the height decides how much room
        // its layout gets; the width is the same for all.
        const auto frame = UIManager::CreateActionBarView<FragmentActivityViewBase>();
        const Ref<Node> seat = UIControlUtilitys::CreateUIObject("Seat", frame->Root()->Find("Center"));
        seat->SetSize({608, height});
        return frame->AddSubitemToNode<PART>(seat);
    }
};

TEST_F(EventPartsTest, ABarSaysHowFarHeIs) {
    // Two points share the value 30, which makes a jump: just below it the fill nears 0.75, and at
    // 30 it is 1.
    const std::vector<BarFill::Point> points = {{0, 0}, {10, 0.25}, {30, 0.75}, {30, 1}};
    // Between interpolates: 20 lies halfway from 10 to 30, so it gives 0.25 + 0.5 * 0.5 = 0.5.
    // Steps stays at the last point reached, here 0.25. Values outside the points, such as -5 and
    // 99, are held at the ends.
    for (auto [done, fill, steps] :
         {std::tuple{-5, 0.0, 0.0}, {4, 0.1, 0.0}, {10, 0.25, 0.25}, {20, 0.5, 0.25}, {30, 1.0, 1.0}, {99, 1.0, 1.0}}) {
        EXPECT_DOUBLE_EQ(BarFill::Between(done, points), fill) << done;
        EXPECT_DOUBLE_EQ(BarFill::Steps(done, points), steps) << done;
    }
    // A goal of zero and an empty list of points must give 0 and not divide by zero.
    EXPECT_EQ(BarFill::Share(5, 0) + BarFill::Between(5, {}) + BarFill::Steps(5, {}), 0);

    int pressed = 0;
    const auto bar = OnPage<RewardBar>(148);
    bar->ShowMarks(60, {{.Goal = 20, .Icon = "bounty_box", .IsClaimed = true},
                        {.Goal = 50, .Icon = "bounty_box", .OnClick = [&] { ++pressed; }, .Amount = "x3"},
                        {.Goal = 100, .Icon = "bounty_box", .Text = "all"}});
    // The marks stand at equal distances, whatever their goals. With 60 points two of three are
    // passed, and (60 - 50) / (100 - 50) = 0.2 of the way to the third is done.
    EXPECT_NEAR(bar->Root()->Find("mProgress")->Get<Slider>()->Value(), (2 + 0.2) / 3, 1e-6);
    Look("event-bar");
    // Of the three boxes only the one at 50 has an OnClick, so the count also shows that the right
    // box was pressed.
    Tap("mSprRewardBox", "50");
    EXPECT_EQ(pressed, 1);
}

TEST_F(EventPartsTest, AMissionSaysWhatItAsksFor) {
    // Arguments after a "|" fill the text. Without them the accomplish value does, which gives
    // "Day 7". An empty desc stays empty.
    for (auto [desc, tips] : {std::pair{"105835|2|5", "Phase 2/5"}, {"106036", "Day 7"}, {"", ""}}) {
        const auto mission = Make<MissionModel>();
        mission->ParseFrom(DevValue{{"desc", desc}, {"accomplish", 7}}.ToObject());
        EXPECT_EQ(mission->AdapterTips(), tips);
        EXPECT_TRUE(mission->CanReceive()) << "what has no state";
    }
}

TEST_F(EventPartsTest, Gallery) {
    const auto marks = [] {
        std::vector<RewardBarMark> all;
        // Goals 10 to 70 with 35 points, so the fill ends halfway between the third and the fourth
        // mark.
        for (int64_t i = 1; i <= 7; ++i) all.push_back({.Goal = i * 10});
        OnPage<RewardBar>(60)->ShowMarks(35, all);
    };
    const auto boxes = [] {
        std::vector<RewardBarMark> all;
        // With 5500 points the boxes show three states: 1 and 2 are claimed, 3 to 5 are reached
        // but unclaimed, and 6 to 9 are still ahead.
        for (int64_t i = 1; i <= 9; ++i) all.push_back({.Goal = i * 1000, .Icon = "bounty_box", .IsClaimed = i < 3});
        OnPage<RewardBar>(148)->ShowMarks(5500, all);
    };
    const auto seats = [] {
        // Two players on five places leave three free seats, and the long name shows how the label
        // copes.
        OnPage<HeadSeats>(136)->ShowSeats(5, {{"100001", "Ann"}, {"200002", "Somebody with a long name"}});
    };
    const auto days = [] {
        const auto seats = OnPage<HeadSeats>(136);  // any row
        for (int32_t day = 0; day < ActivitySevenDayTrainDayItem::Default_Day_Head; ++day) {
            const auto button = seats->AddSubitemToNode<ActivitySevenDayTrainDayItem>(seats->Root());
            button->Binding(day);
            button->SetLocked(day > 2);
            button->SetHasReward(day == 1);
        }
    };
    const auto rewards = [] {
        const auto row = OnPage<HeadSeats>(136);
        // The three low bits of the number are the three flags, so 0 to 6 run through their
        // combinations except the one with all set.
        for (int state = 0; state < 7; ++state) {
            const auto reward = row->AddSubitemToNode<BattlefieldPassRewardItem>(row->Root());
            reward->SetData(RewardItemFactory::CreateRewardItem(200200, 5), state & 1, state & 2);
            reward->SetStoryBookPrivilege(state & 4);
        }
    };
    Gallery({{"event-bar-marks", marks},
             {"event-bar-boxes", boxes},
             {"event-seats", seats},
             {"event-days", days},
             {"event-rewards", rewards}});
}

}  // namespace
