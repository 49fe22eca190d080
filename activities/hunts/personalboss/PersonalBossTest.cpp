/*
 * Takes one player through the whole course of the personal bosses: the red dot, an attack, the
 * rest after it, the attack given back and a second fight. It is a single test because each step
 * builds on the counts that the one before left.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/hunts/personalboss/RTSPersonalBossActivity.h"
#include "battle/campaign/CampaignWalkTest.h"

namespace {

class PersonalBossTest : public CampaignWalk {
protected:
    // The robots are needed here: an attack is refused until the boss's robot is downloaded.
    PersonalBossTest() { Downloads = true; }
    void BeforeLogin() override { Server->Activities = {58010}; }
    static PersonalBoss::RTSPersonalBossActivity& Event() {
        return *GetActivity<PersonalBoss::RTSPersonalBossActivity>();
    }
    void OpenPage() {
        OpenEvent();
        Run(1);
    }
};

TEST_F(PersonalBossTest, AnAttackIsCountedAndTheNextMustWait) {
    AwaitDownloads();
    EnterMap();
    EXPECT_TRUE(Event().BoolNotify().Value());
    OpenPage();
    EXPECT_FALSE(Event().BoolNotify().Value());
    EXPECT_TRUE(Sees("Attacks left: 3"));
    EXPECT_TRUE(Sees("Rusty Raider Lv.5"));
    Look("personal-bosses");
    Tap("AttackBtn", "Rusty Raider");
    Run(2);
    Tap("m_btnTroops");
    Fight();
    Look("personal-boss-over");
    Tap("mLabelContinue");
    Arrive(SceneType::RTSZone);
    Run(3);
    EXPECT_TRUE(Sees("Attacks left: 2"));
    EXPECT_TRUE(SeesNode("CoolTimeBtn"));
    Look("personal-boss-rests");
    Tap("CoolTimeBtn", "Rusty Raider");
    EXPECT_TRUE(Sees("need a rest"));
    PressBack();

    // After 300 seconds the rest is over, but the used attack is still missing, also after a new
    // login.
    Skip(300);
    WaitUntil([] { return !SeesNode("CoolTimeBtn"); });
    Relogin();
    OpenPage();
    EXPECT_TRUE(Sees("Attacks left: 2"));
    // Four hours.
    Skip(14400);  // the used one comes back
    WaitUntil([] { return bool(Sees("Attacks left: 3")); });

    Tap("AttackBtn", "Rusty Raider");
    Run(2);
    Tap("m_btnTroops");
    Fight();
    EXPECT_TRUE(AllSent("rts.send.fight.result.pata").back().GetBool("win")) << "he stands there whole again";
}

}  // namespace
