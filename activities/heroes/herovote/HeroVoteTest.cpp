/*
 * Plays the hero vote against the development server: one test goes from a declined share to the
 * revealed ranking, the other refuses the result. Both skip to the end of the voting and then run
 * long enough for the page to ask for the result.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/heroes/herovote/ActivityHeroVote.h"
#include "devserver/PlayTest.h"
#include "engine/device/PhoneBridge.h"

namespace {

class HeroVoteTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57196}; }
    static HeroVote::HeroVoteViewModel& Model() { return GetActivity<HeroVote::ActivityHeroVote>()->ViewModel; }
};

TEST_F(HeroVoteTest, AHeroWhoIsSharedGetsAVoteAndThePlacesAreToldLater) {
    std::string link;
    bool agrees = false;
    // The answer captures agrees by reference, so the first share is declined and the second goes
    // through once the loop has set it to true.
    PhoneBridge::Answer("Facebook", "shareLink", [&](const BridgeArguments& arguments) {
        link = arguments[0].ToText();
        return JsonValue(agrees);
    });
    OpenEvent();
    Look("vote");
    EXPECT_TRUE(Sees("Phase 1/2"));
    for (int time = 0; time < 2; ++time) {
        Press("Vote");
        Run(0.5);
        Press("12");  // the hero of that level
        Look("vote-choice");
        Tap("mBtnConfirm");
        Run(1);
        EXPECT_EQ(Model().HasVoted(), agrees) << "who thinks better of it doesn't vote";
        agrees = true;
    }
    EXPECT_EQ(link, "https://example.com/hero?lang=en&hid=2097&jt=5");
    EXPECT_EQ(Sent("hero.share.log").GetUtfString("h_id"), "2097");
    Look("vote-given");
    CloseWindows();
    Relogin();
    OpenEvent();
    // After the new login the vote must come from the server, not from what the client noted when
    // voting.
    EXPECT_EQ(Model().VoteHeroId, 2097);

    Skip(static_cast<double>(Model().StageChangeTime - Player().Now() / 1000));
    // The page asks 11 seconds after the end, so 13 leave time for the reply.
    Run(13);  // the server has counted
    EXPECT_TRUE(Sees("Phase 2/2") && Sees("Colonel Blaze"));
    Look("vote-result");
    Press("Share");
    EXPECT_EQ(AllSent("hero.vote.select").size(), 1u) << "he shares him once more";
}

TEST_F(HeroVoteTest, ARefusedResultIsAskedForOnce) {
    OpenEvent();
    Skip(static_cast<double>(Model().StageChangeTime - Player().Now() / 1000));
    // Counted after the skip, so that just the requests for the result are compared.
    const size_t asked = AllSent("hero.vote.panel").size();
    Server->Answer("hero.vote.panel", {.errorCode = "E100020"});
    Run(30);
    EXPECT_EQ(AllSent("hero.vote.panel").size(), asked + 1);
}

}  // namespace
