/*
 * Plays the battery event on its page and by direct calls, and checks what is sent and shown. The
 * long test follows one day: his own charges, the call for help, the allies' charges and both
 * kinds of claim, then a new login to see that the server kept them. The shorter ones cover an
 * ally's battery, a refusal and the next day.
 */
#include "activities/alliances/allianceinteract/ActivityAllianceInteract.h"
#include "activities/framework/ActivitySystem.h"
#include "devserver/PlayTest.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "ui/core/UIManager.h"

namespace {

class AllianceInteractTest : public PlayTest {
protected:
    // The event and the alliance are set up before login, so the bulb can already be on when the
    // test begins.
    void BeforeLogin() override {
        Server->Activities = {57195};
        JoinAlliance();
    }
    static AllianceInteract::ActivityAllianceInteract& Event() {
        return *GetActivity<AllianceInteract::ActivityAllianceInteract>();
    }
};

TEST_F(AllianceInteractTest, HeChargesThenCallsAndHisAlliesGoOnWhileHeLooks) {
    EXPECT_TRUE(Event().BoolNotify().Value());
    // From 12 charges, his own three lead to 15. That is the number in the call for help, and it
    // reaches the achievement claimed below as "2"; "1" is already taken.
    ActivityState(Player(), 57195).Merge({{"charges", 12}, {"taken", DevValue::List({"1"})}});
    OpenEvent();
    Look("battery");
    for (int32_t charge = 1; charge <= 3; ++charge) {
        Press("Charge");
        // The count is updated by a second request after the charge, so each one is awaited before
        // the next press.
        WaitUntil([&] { return Sees(Format("{0}/5", charge)); });
    }
    Press("Charge");
    EXPECT_TRUE(Sees("Your alliance can go on for you."));
    Press("Ask for help", "as often");
    Run(1);
    EXPECT_TRUE(Sees("My battery has 15 charges"));
    // The call led back to the main screen, so the page is opened again. The allies bring the task
    // from 3 to 5.
    OpenEvent();
    WaitUntil([] { return Sees("5/5"); });
    Look("battery-full");
    Press("Claim");
    Run(3);
    EXPECT_EQ(AllSent("sponsor.daily.take.mission").size(), 1u);

    Press("Achievements");
    Look("battery-achievements");
    Tap("mBtnGet", "15 charges");
    Run(3);
    EXPECT_EQ(Sent("sponsor.daily.take.achievement").GetUtfString("id"), "2");
    Tap("mBtnGet", "30 charges");
    EXPECT_TRUE(SeesNode("mBtnNode"));  // not reached yet: the button leads back to the battery
    Relogin();
    OpenEvent();
    EXPECT_TRUE(Sees("5/5"));
    EXPECT_FALSE(SeesNode("mRwdBtn"));
}

TEST_F(AllianceInteractTest, ACallOfAnotherIsAnsweredAndARefusalNamesItsNumbers) {
    Event().RechargeSomeOne("200004");
    Run(0.5);
    EXPECT_EQ(Sent("sponsor.daily.doing").GetUtfString("uid"), "200004");
    EXPECT_TRUE(Sees("Your charge has arrived"));
    // No player has this uid, so the server refuses and the text for its error code is shown.
    Event().RechargeSomeOne("none");
    Run(0.5);
    EXPECT_TRUE(Sees("no longer in your alliance"));
}

TEST_F(AllianceInteractTest, AtMidnightTheRedDotSaysThatHeCanChargeAgain) {
    // The bulb is put out by hand, so that it can only be lit by what follows. 86,400 seconds are
    // a full day.
    Event().BoolNotify().SetValue(false);
    Skip(86'400);
    WaitUntil([] { return Event().BoolNotify().Value(); });
}

}  // namespace
