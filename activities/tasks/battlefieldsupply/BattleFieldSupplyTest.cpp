/*
 * Plays the sign-in supplies page against the development server. The fixture makes 57039 the
 * active event before login, and the tests reach its page through the jumper for the 7-day sign-in
 * reward. Server state is changed through Player(), and a Relogin follows before the client is
 * checked. The tests cover claims on successive days, quick claims, a broken connection and the
 * condition for showing the event.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/framework/GameActivity.h"
#include "devserver/PlayTest.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "towerdefence/TDSystem.h"
#include "ui/tools/Sight.h"

namespace {

class BattleFieldSupplyTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57039}; }
    static void OpenSupplies() { ActivityJumper(EnumActivityEventType::kEventType7DaysSigninReward).Goto(); }
};

TEST_F(BattleFieldSupplyTest, EachDayOfDutyOpensOneCrate) {
    OpenSupplies();
    WaitUntil([] { return SeesNode("guidehand"); });
    Run(1);
    Look("supply-crates");
    Tap("mBtnGet", "Day 1");
    WaitUntil([] { return Sees("Supply crates claimed: 1"); });
    Tap("mBtnGet", "Tomorrow");
    EXPECT_TRUE(Sees("Come back tomorrow"));

    BeginNextDay();
    Player().Raise("building.done");  // neither a deed nor another login counts as one more day
    Relogin();
    OpenSupplies();
    Run(1);
    Tap("mBtnGet", "Day 2");
    WaitUntil([] { return Sees("Supply crates claimed: 2"); });
    EXPECT_FALSE(IsActivityOpen(EnumActivityEventType::kEventType7DaysSigninReward) && HasDot());

    // Two hours from now, in milliseconds, so no further day fits in before the end and no crate
    // may be promised for tomorrow.
    Player()["activity"].Get("id", 57039)["endTime"] = Player().Now() + 7'200'000;  // its last day
    Relogin();
    OpenSupplies();
    Run(1);
    EXPECT_FALSE(Sees("Tomorrow"));
}

TEST_F(BattleFieldSupplyTest, CratesThatHeClaimsQuicklyAreThoseThatHeGets) {
    ActivityState(Player(), 57039)["days"] = 3;
    Relogin();
    OpenSupplies();
    Run(1);
    // The two days are tapped with no wait between them, so the second tap may come before the
    // first reply. The last request must still carry day 3.
    for (const char* day : {"Day 1", "Day 3"}) TapAt(*Sight().AimAtNode("mBtnGet", day).point);
    WaitUntil([] { return Sees("Supply crates claimed: 2"); });
    EXPECT_EQ(Sent("activity.signIn.new").GetInt("day"), 3);
}

TEST_F(BattleFieldSupplyTest, ACrateIsOpenThoughTheLineBreaksAsHeClaimsIt) {
    OpenSupplies();
    Run(1);
    Server->Answer("activity.signIn.new", {.drop = "unknown"});
    Tap("mBtnGet", "Day 1");
    // After the break the page is opened afresh, and the claim must count there exactly once.
    Run(6);
    OpenSupplies();
    Run(1);
    EXPECT_TRUE(Sees("Supply crates claimed: 1"));
}

TEST_F(BattleFieldSupplyTest, ItIsForWhoHasComeFarEnoughInTheTowers) {
    const auto isShown = [] {
        return Systems()
            .Activity()
            ->DataProvider()
            .TryGetGameActivity(EnumActivityEventType::kEventType7DaysSigninReward)
            ->CanShow();
    };
    Save_BattleData& towers = Systems().TDSys()->BattleDataManager->GetBattleDataFromKel().m_BattleData;
    towers.m_Stage = towers.m_MaxStage = 3;  // he has lost stage 4, from which it is open
    EXPECT_TRUE(isShown());
    // Stage 3 is far below this level, and the client learns of the change at the next login.
    Player()["clientLogSwitches"]["7daysSignInUnlockLevel"] = 100000;
    Relogin();
    EXPECT_FALSE(isShown());
}

}  // namespace
