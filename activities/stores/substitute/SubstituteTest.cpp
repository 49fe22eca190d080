/*
 * Plays the event against the development server: giving goods to lower a price and buying at it,
 * giving vouchers, and counting points. The first test goes through the pages as a player would,
 * the second sends the command directly, and the third needs no reply, as it puts its own rates
 * into mPointMap and checks only the arithmetic of DonationChoice.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/stores/substitute/ActivitySubstituteActivity.h"
#include "city/items/bag/BagItemMgr.h"
#include "devserver/PlayTest.h"
#include "player/models/PlayerModel.h"

namespace {

class SubstituteTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {59141}; }
};

TEST_F(SubstituteTest, WhoGivesEnoughBuysAtTheLowerPrice) {
    constexpr int32_t eightHours = 200204;
    Player().Give({DevReward::Goods(eightHours, 5)});
    Relogin();
    // Read after the new login, when the goods given above are in the bag. The count also serves
    // to find the cell below.
    const int64_t owned = Bag().GetItemCount(eightHours);
    OpenEvent();
    Look("substitute");
    Press("Lower the price", "Builder's Saving");
    Run(1);
    Look("substitute-resources");
    Press("Give");
    EXPECT_TRUE(Sees("What you have chosen isn't worth enough points yet."));
    PressBack();
    Press("Items");
    Press("Speed up");
    Run(1);
    Look("substitute-items");
    Tap("activitysubstituteactivitychooseitemcell", std::to_string(owned));
    Slide(1);
    Look("substitute-how-many");
    Press("OK");
    // Each is worth 20 points, so two would give 40 and miss the 50 that are needed.
    EXPECT_TRUE(Sees("60/50"));  // three of them are enough
    Press("Give");
    EXPECT_TRUE(Sees("You give goods worth 60 points, which is more than you need. Continue?"));
    Press("Give");
    WaitUntil([=] { return Bag().GetItemCount(eightHours) == owned - 3; });
    Run(1);
    Look("substitute-given");
    EXPECT_TRUE(GetActivity<Substitute::ActivitySubstituteActivity>()->BoolNotify().Value());
    Relogin();
    OpenEvent();
    // Taken just before the purchase, so that the differences below come from it alone.
    const int64_t gold = Me().Gold.Value(), points = Me().ToyPoints.Value();
    Press("$0.99");
    Press("Use vouchers");
    WaitUntil([=] { return Me().Gold.Value() == gold + 500; });
    EXPECT_LT(points - Me().ToyPoints.Value(), 200);  // at the full price it would be 500
    PressBack();
    Run(1);
    EXPECT_TRUE(Sees("Left: 0/1"));
    Look("substitute-sold-out");
}

TEST_F(SubstituteTest, VouchersCanBeGivenAsWell) {
    constexpr int32_t vouchers = static_cast<int32_t>(EnumRewardType::R_PrerechargePoints);
    OpenEvent();
    const int64_t before = Me().ToyPoints.Value();
    const Ref<Substitute::DonationChoice> choice = Make<Substitute::DonationChoice>();
    choice->SetSelectItem(vouchers, 50);
    GetActivity<Substitute::ActivitySubstituteActivity>()->SendDonateCmd("1", *choice);
    WaitUntil([=] { return Me().ToyPoints.Value() == before - 50; });
}

// Each kind is cut to whole points before they are added, and no more is taken than fills the bar.
TEST_F(SubstituteTest, PointsAreCountedAsTheServerDoes) {
    OpenEvent();
    const auto event = GetActivity<Substitute::ActivitySubstituteActivity>();
    // The server's rates are replaced, so the numbers below don't depend on its tables.
    event->mPointMap.Clear();
    event->mPointMap[0] = 0.001f;
    event->mPointMap[3] = 0.6f;
    event->mPointMap[1] = 0.5f;
    const Ref<Substitute::DonationChoice> choice = Make<Substitute::DonationChoice>();
    // 1500 * 0.001 is 1.5, which is cut to 1. The single unit of kind 3 adds 0.6, cut to 0.
    // Cutting only the sum of 2.1 would give 2.
    choice->SetSelectItem(0, 1500);
    EXPECT_EQ(choice->GetPointCount(), 1);
    choice->SetSelectItem(3, 1);
    EXPECT_EQ(choice->GetPointCount(), 1);
    EXPECT_EQ(choice->GetPointCount(0), 0);
    // A negative count is ignored and the earlier choice stays.
    choice->SetSelectItem(0, -5);
    EXPECT_EQ(choice->GetSelectItemCountByKey(0), 1500);
    // At half a point a unit, 99 points take 198 units.
    EXPECT_EQ(choice->UnitsThatFill(1, 100), 198);  // for the 99 points that are missing
    // Kind 999 has no rate, so no number of units could fill anything.
    EXPECT_EQ(choice->UnitsThatFill(999, 100), 0);
}

}  // namespace
