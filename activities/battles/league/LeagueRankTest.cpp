/*
 * Plays through the league's page against the test server: that the event and the rankings show
 * the same list, when the lesson may start, and that the page asks again once a countdown has run
 * out. BeforeLogin sets up the event and the building's level for both tests.
 */
#include "activities/battles/league/LeagueRankActivity.h"
#include "activities/framework/ActivitySystem.h"
#include "devserver/PlayTest.h"
#include "foundation/utils/preferences/PlayerPrefsHelper.h"
#include "foundation/utils/time/TimeHelper.h"
#include "progression/tutorial/GuideProvider.h"

namespace {

class LeagueRankTest : public PlayTest {
    void BeforeLogin() override {
        Server->Activities = {57120};
        Player()["building"].Get("itemId", "400000")["level"] = 10;  // later nobody needs the lesson
    }
};

TEST_F(LeagueRankTest, ItsPageIsTheRankingAndALessonShowsItOnce) {
    OpenEvent();
    Run(1);
    EXPECT_TRUE(Sees("Carla"));
    EXPECT_FALSE(Sees("Nobody yet")) << "he holds his place himself";
    Look("league-event");
    CloseWindows();
    Press("More");
    Tap("uirankingitem");
    WaitUntil([] { return Sees("Carla"); });
    Look("league-ranking");
    CloseWindows();

    GuideSystem& guide = *Systems().Guide();
    const auto league = GetActivity<League::LeagueRankActivity>();
    guide.GuideExecutive.DebugClose = false;
    // A minute ahead of now, so the lesson must refuse to start; the 0 set further down lies in
    // the past and lets it start.
    PlayerPrefsHelper::SetLeagueRankTomorrow(TimeHelper::GetWorldTimestampInSec() + 60);
    league->TryStartLeagueGuide();
    EXPECT_FALSE(guide.IsInGuideProcess()) << "he has put it off";
    PlayerPrefsHelper::SetLeagueRankTomorrow(0);
    league->TryStartLeagueGuide();
    EXPECT_TRUE(guide.IsInGuideProcess());
    Run(1);
    Look("league-lesson");
}

TEST_F(LeagueRankTest, ItsPageAsksAgainWhenThePlacesAreSettled) {
    const int64_t settled = Player().Now() + 10'000;
    Server->Handle("league.rank.info", [settled](DevPlayer& player, const SFSObject&) -> DevValue {
        // Only the two times are replaced; the rest of the stored reply stays, so the page still
        // has a ranking to show.
        return player.Stored("league.rank.info")
            .With({{"count_down", settled}, {"count_down_end", settled + 3'600'000}});
    });
    OpenEvent();
    WaitUntil([] { return Sees("The places are settled in"); });
    Press("Stages and rules");
    // The count is taken once, when the wait begins, so only a request sent after that ends it.
    WaitUntil(
        [this, asked = AllSent("league.rank.info").size()] { return AllSent("league.rank.info").size() > asked; });
    Run(1);
    EXPECT_TRUE(Sees("nobody loses his stage at once")) << "he stays where he is";
    Press("My group");
    // The second countdown ends 3,600,000 ms, one hour, after the first. A few seconds of it have
    // passed by now, hence 59 minutes.
    EXPECT_TRUE(Sees("Starts in 00:59:"));
}

}  // namespace
