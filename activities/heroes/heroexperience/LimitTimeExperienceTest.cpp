/*
 * Plays the trial event from the player's side: he claims the free hero, buys the other one,
 * claims a plane, and then days pass until the trial is over. The fixture switches the event on
 * before login, so the offers are there from the start. Trial() reads the hero list and not the
 * window, so a test sees what the player really has and not just what the page shows.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/heroes/heroexperience/LimitTimeExperience.h"
#include "devserver/PlayTest.h"
#include "heroes/core/HeroCardInfo.h"
#include "heroes/core/HeroListMgr.h"
#include "heroes/core/HeroSources.h"

namespace {

using LimitTimeExperience::ActivityLimitTimeExperience;

class LimitTimeExperienceTest : public PlayTest {
protected:
    void BeforeLogin() override { Server->Activities = {57218}; }
    static std::string Trial() {
        // No trial hero and several of them both give "", so a match with a name also proves that
        // the bought hero replaced the free one and didn't join it.
        const HeroCards heroes = OwnHeroes().GetCanUsedLimitHeroCardInfos(true);
        return heroes.size() == 1 ? heroes.front()->Name() : "";
    }
};

TEST_F(LimitTimeExperienceTest, AFreeHeroIsReplacedByABoughtOneAndBothEnd) {
    EXPECT_TRUE(HasDot());
    OpenEvent();
    Look("trials");
    Press("Claim");
    Run(2);
    Look("trials-got");
    CloseWindows();
    EXPECT_EQ(Trial(), "Iron Greta");
    OpenEvent();
    EXPECT_TRUE(Sees("Claimed"));
    Tap("mBtnRight");
    Run(1);
    Press("$0.99");
    Look("trials-question");
    Press("OK");
    Press("Use vouchers");
    WaitUntil([] { return Trial() == "Colonel Blaze"; });
    Run(4);
    CloseWindows();
    OpenEvent();
    Press("Planes");
    Run(1);
    Look("trials-planes");
    Press("Claim");
    Run(2);
    CloseWindows();
    EXPECT_FALSE(HasDot());
    // The client loads its heroes anew here, so the next check shows that the server kept the
    // replacement too.
    Relogin();
    EXPECT_EQ(Trial(), "Colonel Blaze");
    Skip(5 * 86400);
    EXPECT_EQ(Trial(), "");
}

TEST_F(LimitTimeExperienceTest, AFreeOfferThatHeHasTakenLightsNoDot) {
    DevValue& offers = Player().Kept["activities"]["57218"];
    for (const auto& [kind, pack] : {std::pair{"hero", "trial_hero_1"}, {"plane", "trial_plane_1"}}) {
        offers[kind].At(0).Merge({{"e_id", pack}, {"b_s", 1}});
        offers[kind].At(1).Merge({{"e_id", ""}, {"b_s", 1}});  // the better one is free
    }
    OpenEvent();
    EXPECT_FALSE(HasDot());
}

TEST_F(LimitTimeExperienceTest, Gallery) {
    Gallery({{"trials-window", [] { GetActivity<ActivityLimitTimeExperience>()->ShowPopupView(); }, "Trial Days"}});
}

}  // namespace
