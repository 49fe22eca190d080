/*
 * Plays the privilege through against the dev server: the purchase with vouchers, the bonuses, two
 * claims, a faster march and a new login. Two shorter tests guard the sums of effects when the
 * delivery goes astray. In one the line is lost before it arrives, in the other it arrives after a
 * login has brought the effects. Both must end with 20 for the unlisted hero, neither 0 nor 40.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/payments/christmas2020privilege/Christmas2020PrivilegeActivity.h"
#include "activities/payments/christmas2020privilege/Christmas2020PrivilegeSpec.h"
#include "config/combat/ArmsTables.h"
#include "devserver/PlayTest.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/payments/PrivilegeHandlers.h"
#include "devserver/features/worldmap/DevMarches.h"
#include "net/NetSystem.h"
#include "progression/purchases/payment/PurchaseRecords.h"

namespace {

using namespace Christmas2020PrivilegeSpec;

class Christmas2020PrivilegeTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57229}; }
};

TEST_F(Christmas2020PrivilegeTest, WhoBuysItIsStrongerAndHasARewardEachDay) {
    constexpr int32_t listedHero = 2086, otherHero = 2002, listedPiece = 1311;
    // One number gives all the expected values: at 20, the unlisted hero has 20, the listed hero
    // and piece 40.
    const auto expectStrength = [&](float percent) {
        EXPECT_EQ(CalculateSkillExtraValue(otherHero), percent);
        EXPECT_EQ(CalculateSkillExtraValue(listedHero), 2 * percent);
        EXPECT_EQ(CalculateEquipExtraValue(listedPiece), 2 * percent);
        EXPECT_EQ(PrivilegeOfEquipment(Player(), listedPiece), 2 * percent);
    };
    expectStrength(0);
    OpenEvent();
    Look("privilege");
    const int64_t gold = Player().Gold();
    Press("$9.99");
    Press("Use vouchers");
    WaitUntil([&] { return Player().Gold() == gold + 1050; });
    Run(1);
    // The confirmation comes first, and the list of what he received waits until it is closed.
    EXPECT_TRUE(Sees("Claim your first"));
    EXPECT_FALSE(Sees("You received"));
    Press("OK");
    EXPECT_TRUE(Sees("You received"));
    CloseWindows();
    expectStrength(20);
    OpenEvent();
    Look("privilege-bought");
    Press("Claim");
    // The purchase brought 1050, so this claim adds 100, as does the next day's.
    WaitUntil([&] { return Player().Gold() == gold + 1150; });
    Run(1);
    EXPECT_TRUE(Sees("Next reward in"));
    EXPECT_FALSE(GetActivity<Christmas2020Privilege::Christmas2020PrivilegeActivity>()->BoolNotify().Value());

    Player()["herolist"].Get("uuid", "hero-7").Merge({{"star", 3}, {"rank", 5}});  // his skill hastens by ten percent
    const auto pace = [this](const std::vector<std::string>& heroes) {
        const DevMarchOrder order{.Point = DevWorld::PointOf({565, 657}), .Soldiers = {{107000, 10}}, .Heroes = heroes};
        return DevMarches::Send(Player(), order)["kept"]["pace"].Double();
    };
    // His skill alone would add 0.10 of the speed, so more than 0.11 shows that the privilege has
    // raised it.
    EXPECT_GT(pace({"hero-7"}), pace({}) + ArmsConfig::GetDataById(107000)->Speed * 0.11);
    Relogin();
    // The login must bring the effects back once: 0 would mean they were lost, 40 that they were
    // added to the old sum.
    expectStrength(20);
    OpenEvent();
    BeginNextDay();
    EXPECT_TRUE(GetActivity<Christmas2020Privilege::Christmas2020PrivilegeActivity>()->BoolNotify().Value());
    // The reward is now due and the page open. The number of requests must stay the same while
    // time runs on, or the page would be asking again and again.
    const size_t asked = AllSent("christmas.2020.privilege.panel").size();
    Run(12);
    EXPECT_EQ(AllSent("christmas.2020.privilege.panel").size(), asked);  // it waits for him
    Press("Claim");
    WaitUntil([&] { return Player().Gold() == gold + 1250; });
}

TEST_F(Christmas2020PrivilegeTest, ItHoldsThoughTheLineIsLostBeforeTheDelivery) {
    // Cuts the line at the purchase, so that only the next login can bring the effects.
    Server->On("bought", [](DevPlayer&, const DevValue&) { Systems().Net()->SFS().disconnect("test"); });
    OpenEvent();
    Press("$9.99");
    Press("Use vouchers");
    EXPECT_EQ(CalculateSkillExtraValue(2002), 0);
    Relogin();
    EXPECT_EQ(CalculateSkillExtraValue(2002), 20);
}

TEST_F(Christmas2020PrivilegeTest, ItCountsOnceThoughItsDeliveryComesAgain) {
    // Marks the pack as bought on the server alone. After the drop the client learns of it from
    // the login's data, not from HandlePurchase.
    ActivityState(Player(), 57229)["bought"] = true;
    Server->Drop("unknown");
    WaitUntil([] { return CalculateSkillExtraValue(2002) == 20; });
    // Buy is already true by now, so HandlePurchase must leave the sums alone and still show its
    // message.
    Player().Push("push.pay", {{"status", EnumPurchaseStatus::Sucess},
                               {"itemId", "winter_privilege"},
                               {"buy_gold_pack", true},
                               {"e", ActivityState(Player(), 57229)["effects"]}});
    Run(1);
    EXPECT_TRUE(Sees("Claim your first"));
    EXPECT_EQ(CalculateSkillExtraValue(2002), 20);
}

}  // namespace
