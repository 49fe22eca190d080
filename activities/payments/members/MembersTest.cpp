/*
 * Plays the membership through its pages: becoming a member, claiming the present, shopping, and
 * what diamond members see in addition. The first test buys the membership, while the others write
 * it into the player's kept data and log in again, so that the client loads it. The texts pressed
 * must be on the screen at that moment, so the order of opening and closing windows matters.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/payments/members/ActivityVip.h"
#include "activities/payments/members/MemberActivity.h"
#include "city/items/ItemSystem.h"
#include "devserver/PlayTest.h"
#include "effects/BuffComputationSystem.h"

namespace {

class MembersTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57138}; }
    static double Construction() {
        return Systems().BuffComputation()->SumAllGameEffect(GameEffect::BUILDING_SPD).GetSumValue_Double();
    }
    static void OpenPage() {
        Press("Membership");
        Run(1);
    }
    static void Confirm() {
        Press("OK");
        Run(1);
    }
    // Expects the page to be open, and leaves it open again at the end, as the caller goes on
    // pressing its buttons.
    void BecomeMember() {
        Press("$9.99");
        Confirm();
        Press("Use vouchers");
        WaitUntil([] { return MemberActivity::IsActivityVip(); });
        Run(2);
        EXPECT_TRUE(Sees("You are a member now."));
        PressBack();
        EXPECT_TRUE(Sees("You received"));
        CloseWindows();
        OpenPage();
    }
};

TEST_F(MembersTest, AMemberBuildsFasterAndHasAPresentAndAShop) {
    const double before = Construction();
    OpenPage();
    Look("members-none");
    BecomeMember();
    EXPECT_EQ(Construction(), before + 10);
    // Now() is in milliseconds and EndTime in seconds, hence the division. The event must have
    // more than 27 days left, which is 27 * 86400 = 2,332,800 seconds.
    EXPECT_GT(GetActivity<Members::ActivityVip>()->Info.EndTime, Player().Now() / 1000 + 27 * 86400);
    Look("members");

    Press("Today's Present");
    Run(1);
    Look("members-present");
    // Read before the claim, so that both later checks share it: the present must add 50, and the
    // purchase in the shop must then bring the gold below that sum.
    const int64_t gold = Player().Gold();
    Press("Claim");
    Run(2);
    Look("members-present-taken");
    EXPECT_EQ(Player().Gold(), gold + 50);
    PressBack();

    Press("Members' Shop");
    Run(1);
    Look("members-shop");
    Tap(NodeNamed("itemstoremalltemplatecell"));
    Run(1);
    Tap("BuyCustomButton");
    Run(2);
    EXPECT_LT(Player().Gold(), gold + 50);
    PressBack();
    CloseWindows();

    Server->Activities.clear();  // the event is over, and his membership isn't
    Relogin();
    EXPECT_EQ(Construction(), before + 10);
    CloseWindows();
    OpenPage();
    EXPECT_TRUE(Sees("Member for"));
    // No time is run before the next check, so the faster building must stop at once with the
    // change of this value.
    GetActivity<Members::ActivityVip>()->Info.VipEndTime.SetValue(0);  // the server ends it
    EXPECT_EQ(Construction(), before);
}

TEST_F(MembersTest, TheNextPresentIsToldAtMidnight) {
    // 200,000,000 ms are about 55 hours, so the membership outlasts the coming midnight, and the
    // present is the one thing that changes then.
    Player().Kept["membership"] = {{"et", Player().Now() + 200'000'000}, {"presentAt", Player().NextMidnight()}};
    Relogin();
    const auto event = GetActivity<Members::ActivityVip>();
    EXPECT_FALSE(event->BoolNotify().Value());
    BeginNextDay();
    EXPECT_TRUE(event->BoolNotify().Value());
}

TEST_F(MembersTest, DiamondMembersSeeMore) {
    // One hour of membership is left, and a score of 20 must be enough for the diamond rank.
    Player().Kept["membership"] = {{"et", Player().Now() + 3'600'000}, {"score", 20}};
    Relogin();
    EXPECT_TRUE(MemberActivity::IsDiamondVip());
    Look("members-login");
    CloseWindows();
    OpenPage();
    Look("members-diamond");
    Tap("VipState");
    Run(1);
    Look("members-diamond-status");
    PressBack();
    Press("Effects");
    Run(1);
    Look("members-effects");
    PressBack();
    Press("Member Packs");
    Run(1);
    Look("members-packs");
    EXPECT_TRUE(Sees("Diamond Chest"));
    PressBack();
    Press("Members' Shop");
    Run(1);
    Look("members-diamond-shop");
}

}  // namespace
