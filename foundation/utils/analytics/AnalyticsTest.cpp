/*
 * Checks AnalyticsHelper from outside, with recorders in place of real services. A recorder
 * appends a letter for its service and what it heard to the fixture's string; Heard returns that
 * string and empties it, so an expectation covers just what came since the last one. Tests change
 * mPlayer or the clock between calls to play another player or another day.
 */
#include "engine/test/EngineTest.h"
#include "engine/text/Format.h"
#include "engine/time/Zone.h"
#include "foundation/utils/analytics/AnalyticsHelper.h"
#include "foundation/utils/time/TimeHelper.h"

namespace {

struct Recorder : IAnalyicsTracker {
    Recorder(EnumAnalyticsType type, std::string& heard) : type(type), heard(heard) {}
    EnumAnalyticsType GetAnalyticsType() const override { return type; }
    void TriggerEvent(AnalyticsEvent eventId) override { Hear(EnumText(eventId)); }
    void TriggerEventAchievedLevel(int32_t level) override { Hear(std::to_string(level)); }
    void TriggerEventTutorialCompleted() override { Hear("tutorial"); }
    // The first argument is the player's level and the second that of the main building: mPlayer's
    // 9 and 5 arrive as 9,5.
    void TriggerEventSpeedUp(int32_t castle, int32_t user, int32_t type, int32_t spend) override {
        Hear(Format("{0},{1},{2},{3}", castle, user, type, spend));
    }
    // Plays a service that fails, for the last test.
    void TriggerEventAppLaunch() override { throw std::runtime_error("no service"); }
    // The type's number picks the letter: Facebook is 0 and F, Firebase 1 and B, AppsFlyer 2 and
    // A. The later types have no letter, so a recorder can't be used for them.
    void Hear(const std::string& what) { heard += "FBA"[static_cast<int>(type)] + (":" + what) + " "; }

    EnumAnalyticsType type;
    std::string& heard;
};

class AnalyticsTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        // Reads mPlayer at each question, so a test can change it halfway.
        Helper().SetPlayer([this] { return mPlayer; });
    }
    void TearDown() override {
        Zone::Set(nullptr);
        EngineTest::TearDown();
    }
    static AnalyticsHelper& Helper() { return AnalyticsHelper::Instance(); }
    void Add(EnumAnalyticsType type) { Helper().AddTracker(Make<Recorder>(type, mHeard)); }
    std::string Heard() { return std::exchange(mHeard, {}); }

    AnalyticsPlayer mPlayer{.Uid = "77", .Name = "Ana", .Level = 9, .MainBuildingLevel = 5};
    std::string mHeard;
};

TEST_F(AnalyticsTest, FacebookHearsSomeMomentsInItsOwnWay) {
    Add(EnumAnalyticsType::Facebook);
    Add(EnumAnalyticsType::Firebase);
    Helper().TriggerEvent(AnalyticsEvent::Power_50000);
    EXPECT_EQ(Heard(), "F:Power_50000 F:50000 B:Power_50000 ");
    Helper().TriggerEvent(AnalyticsEvent::Hero_star3_lv0_5);
    EXPECT_EQ(Heard(), "F:Hero_star3_lv0_5 F:tutorial B:Hero_star3_lv0_5 ");
    Helper().TriggerEventTutorialCompleted();
    Helper().TriggerEventSpeedUp(3, 4);
    EXPECT_EQ(Heard(), "B:tutorial F:9,5,3,4 B:9,5,3,4 ");
}

TEST_F(AnalyticsTest, MilestonesWaitForATrackerAndComeOnce) {
    const HeroTrackInfo heroes{.Num_star5 = 1, .Num_qS = 2};
    // No tracker is there yet, so this call must not use the milestones up.
    Helper().TriggerEventHero(heroes);
    Add(EnumAnalyticsType::Firebase);
    Helper().TriggerEventHero(heroes);
    Helper().TriggerEventHero(heroes);
    EXPECT_EQ(Heard(), "B:Hero_star5_1 B:Hero_qS_2 ");
    mPlayer.Uid = "78";
    Helper().TriggerEventHero(heroes);
    EXPECT_EQ(Heard(), "B:Hero_star5_1 B:Hero_qS_2 ");
}

TEST_F(AnalyticsTest, ThresholdsThatAreCrossed) {
    Add(EnumAnalyticsType::Firebase);
    // 40000 is only remembered, 250000 crosses 50000 first, 260000 crosses nothing, and the capped
    // last one finds 300000 as the lowest threshold above 260000.
    for (int64_t power : {int64_t{40000}, int64_t{250000}, int64_t{260000}, int64_t{5000000000}})
        Helper().TriggerEventPower(power);
    EXPECT_EQ(Heard(), "B:Power_50000 B:Power_300000 ");
    // 5 is only remembered, the first 6 gives an achieved level and an event, the second 6
    // nothing, and 12 just its event.
    for (int level : {5, 6, 6, 12}) Helper().TriggerEventMainBuildingLevel(level);
    EXPECT_EQ(Heard(), "B:6 B:Level_6 B:Level_12 ");
    for (int level : {3, 8, 7}) Helper().TriggerEventVip(level);
    EXPECT_EQ(Heard(), "B:Trigger_Vip4 B:Trigger_Vip5 B:Trigger_Vip8 ");
}

TEST_F(AnalyticsTest, SevenDaysAreCountedOnThePlayersCalendar) {
    Add(EnumAnalyticsType::AppsFlyer);
    Zone::Set("UTC-8");  // eight hours ahead of UTC
    // Over new year, late at night where the player lives.
    mPlayer.RegisterTimeInSec = static_cast<int64_t>(DateTime::Of(2024, 12, 29, 23, 30).Seconds()) - 8 * 3600;
    for (int day = 0; day < 7; ++day) {
        EXPECT_EQ(Heard(), "") << day;
        // It is 23:30 local time on each day and 15:30 in UTC. The seventh login, on day 6,
        // completes the marks.
        Clock::SetUtcMs((mPlayer.RegisterTimeInSec + day * 86400) * 1000);
        Helper().TriggerEventLoginComplete();
    }
    EXPECT_EQ(Heard(), "A:Login7Day ");
}

TEST_F(AnalyticsTest, OneFailingTrackerDoesNotSilenceTheRest) {
    struct Quiet : IAnalyicsTracker {
        explicit Quiet(int& launches) : launches(launches) {}
        EnumAnalyticsType GetAnalyticsType() const override { return EnumAnalyticsType::AppsFlyer; }
        void TriggerEventAppLaunch() override { ++launches; }
        int& launches;
    };
    int launches = 0;
    Add(EnumAnalyticsType::Firebase);
    // Added after the recorder that throws, so it is told only if that error was held back.
    Helper().AddTracker(Make<Quiet>(launches));
    Helper().TriggerEventAppLaunch();
    EXPECT_EQ(launches, 1);
}

}  // namespace
