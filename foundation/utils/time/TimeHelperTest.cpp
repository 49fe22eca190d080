/*
 * Checks the time helpers against known clocks, zones and spans. World time comes from fake clocks
 * handed to TimeHelper, device time from Clock::SetUtcMs and the passing of time from Run and
 * Spend, so the expected values can be worked out by hand. The later tests leave the clocks aside:
 * one runs a table of durations through the text writers, and two drive FiniteTime and LerpTimer
 * through start, pause and end.
 */
#include "foundation/utils/time/TimeHelper.h"

#include "app/localization/LocalizationService.h"
#include "app/localization/TimeTexts.h"
#include "engine/test/EngineTest.h"
#include "engine/text/Format.h"
#include "engine/time/Zone.h"
#include "foundation/utils/time/FiniteTime.h"
#include "foundation/utils/time/LerpTimer.h"
#include "foundation/utils/time/WorldSeconds.h"

namespace {

class TimeHelperTest : public EngineTest {
protected:
    void TearDown() override {
        // The zone is global state, so it is put back here; otherwise the tests after the daylight
        // one would run in its zone.
        Zone::Set(nullptr);
        EngineTest::TearDown();
    }
};

// Its seconds and milliseconds differ by half a second (1000 s against 1'000'500 ms), and nothing
// in it moves.
struct StandingClock : Counted, IWorldClock {
    int32_t GetWorldTimeInSec() override { return 1000; }
    int64_t GetWorldTimestampInMilliSec() override { return 1'000'500; }
    int32_t GetTomorrowTimeInSec() override { return 86400; }
};

TEST_F(TimeHelperTest, WorldTimeIsZeroWithoutASession) {
    EXPECT_EQ(TimeHelper::GetWorldTimestampInMilliSec(), 0);
    Ref<StandingClock> clock = Make<StandingClock>();
    TimeHelper::SetWorldClock(clock);
    EXPECT_EQ(TimeHelper::GetWorldTime(), 1000);
    EXPECT_EQ(TimeHelper::GetTomorrowTimeInSec(), 86400);
    // This drops the test's own reference. The 0 expected next holds only if TimeHelper doesn't
    // keep the clock alive.
    clock = nullptr;
    EXPECT_EQ(TimeHelper::GetWorldTime(), 0);
}

TEST_F(TimeHelperTest, WorldSecondsBeginWithTheClocks) {
    struct RunningClock : StandingClock {
        // Seconds are derived from the milliseconds, so both views of this clock turn over at the
        // same moment.
        int32_t GetWorldTimeInSec() override { return static_cast<int32_t>(GetWorldTimestampInMilliSec() / 1000); }
        int64_t GetWorldTimestampInMilliSec() override {
            // It starts 700 ms into a second, so the next one begins after 0.3 s and not after a
            // full second.
            return 1'000'700 + static_cast<int64_t>(Clock::GameTime() * 1000);
        }
    };
    const Ref<RunningClock> clock = Make<RunningClock>();
    TimeHelper::SetWorldClock(clock);
    std::vector<int32_t> seconds;
    const Disposable each = EachWorldSecond([&] { seconds.push_back(TimeHelper::GetWorldTimestampInSec()); });
    // With the game time starting at 0, half a second leads to 1'001'200 ms and crosses one
    // boundary. Two more seconds lead to 1'003'200 ms and cross two, at 1.3 s and 2.3 s, which
    // makes three calls.
    Run(0.5);
    EXPECT_THAT(seconds, testing::SizeIs(1));
    Run(2);
    EXPECT_THAT(seconds, testing::SizeIs(3));
}

TEST_F(TimeHelperTest, EachDateHasItsOwnDaylightOffset) {
    // A POSIX zone rule: one hour ahead of UTC in winter, two from the last Sunday of March to the
    // last Sunday of October.
    Zone::Set("CET-1CEST,M3.5.0,M10.5.0/3");
    const double january = DateTime::Of(2024, 1, 5, 12).Seconds(), july = DateTime::Of(2024, 7, 5, 12).Seconds();
    // Both dates are written once with the present in winter and once in summer. Noon UTC must
    // give 13:00 for January and 14:00 for July both times, so the offset has to come from the
    // date that is written and not from the present. The raw offset stays at 3600 s, without the
    // daylight hour.
    for (const DateTime now : {DateTime::Of(2024, 1, 1), DateTime::Of(2024, 7, 1)}) {
        Clock::SetUtcMs(now.ms);
        EXPECT_EQ(TimeHelper::GetGameSampleTimeString(TimeHelper::Timestamp2LocalDateTime(january)),
                  "2024-01-05 13:00");
        EXPECT_EQ(TimeHelper::GetGameSampleTimeString(TimeHelper::Timestamp2LocalDateTime(july)), "2024-07-05 14:00");
        EXPECT_EQ(TimeHelper::GetTimeZoneRawOffset(), 3600);
    }
    // The last pass left the clock at 1 July, when daylight time holds in this zone.
    EXPECT_TRUE(TimeHelper::IsDaylightSavingTime());
    EXPECT_EQ(TimeHelper::GetGameSampleTimeHMString(TimeHelper::GetNowTime()), "01:00");
}

TEST_F(TimeHelperTest, TheSameDayIsOneOfAMonthAndYear) {
    const auto at = [](int month, int day, int hour) {
        return static_cast<int64_t>(DateTime::Of(2024, month, day, hour).Seconds());
    };
    EXPECT_TRUE(TimeHelper::IsTheSameDay(at(1, 5, 0), at(1, 5, 23)));
    // Only two hours lie between these, but midnight does too: nearness doesn't count.
    EXPECT_FALSE(TimeHelper::IsTheSameDay(at(1, 5, 23), at(1, 6, 1)));
    // Timestamp 0 is 1 January 1970, which shares day and month with 1 January 2024 but not the
    // year.
    EXPECT_FALSE(TimeHelper::IsTheSameDay(at(1, 1, 0), 0));
}

TEST_F(TimeHelperTest, DurationsAsTexts) {
    // One-letter texts show in the results which key a unit was read from. The lower-case d
    // expected below is none of them.
    for (const auto& [key, text] : {std::pair("blog_day", "D"), std::pair("blog_hour", "H"), std::pair("115133", "M"),
                                    std::pair("reslevel_battle_time", "{0} ago")})
        LocalizationService::Instance().SetText(key, text);
    // The values sit on both sides of the places where a format changes. FormatDisplayTimeInSec
    // begins to count days at 25 hours: 86400 is still 24H and 89999 is 24H59M, while 90000
    // becomes 1d1H. GetTimeDescriptionBySeconds names just the largest unit, so 90000 is 1D, and
    // it tells 30 seconds as 1M.
    const struct {
        std::string (*write)(int32_t);
        int32_t seconds;
        const char* text;
    } cases[] = {
        {TimeHelper::GetTimeStringBySeconds, 3599, "59:59"},
        {TimeHelper::GetTimeStringBySeconds, 3600, "01:00:00"},
        {TimeHelper::GetTimeStringBySeconds, 360000, "100:00:00"},
        {TimeHelper::GetFullTimeStringBySeconds, 86399, "23:59:59"},
        {TimeHelper::GetFullTimeStringBySeconds, 86400, "1d"},
        {TimeHelper::GetFullTimeStringBySeconds, 86401, "1d 00:00:01"},
        {TimeHelper::GetHourTimeStringBySeconds, 59, "00:00:59"},
        {TimeHelper::GetTimeDescriptionBySeconds, 30, "1M"},
        {TimeHelper::GetTimeDescriptionBySeconds, 90000, "1D"},
        {TimeHelper::GetTimePassDescriptionBySeconds, 7200, "2H ago"},
        {TimeHelper::FormatDisplayTimeInSec, 59, "59s"},
        {TimeHelper::FormatDisplayTimeInSec, 60, "1M"},
        {TimeHelper::FormatDisplayTimeInSec, 3660, "1H1M"},
        {TimeHelper::FormatDisplayTimeInSec, 86400, "24H"},
        {TimeHelper::FormatDisplayTimeInSec, 89999, "24H59M"},
        {TimeHelper::FormatDisplayTimeInSec, 90000, "1d1H"},
        {TimeHelper::FormatDisplayTimeInSec, 172800, "2d"},
    };
    for (const auto& each : cases) EXPECT_EQ(each.write(each.seconds), each.text) << each.seconds;
    // The last millisecond before the hour is still written without an hour field; one more brings
    // it in.
    EXPECT_EQ(TimeHelper::GetTimeStringByMilliSeconds(3599999), "59:59.999");
    EXPECT_EQ(TimeHelper::GetTimeStringByMilliSeconds(3600000), "01:00:00.000");
    LocalizationService::Instance().SetCurrentLanguageAbbr("zh_TW");
    EXPECT_EQ(TimeHelper::FormatDisplayTimeInSec(5), "5秒");
}

TEST_F(TimeHelperTest, AFiniteTimeCanBePaused) {
    FiniteTime time;
    // A time that was never started counts as ended.
    EXPECT_TRUE(time.isEnd());
    // Ten seconds long, four of them gone, and paused from the beginning: the 100 seconds spent
    // next change nothing, which leaves 6 to go and a progress of 4 / 10.
    time.Start(10, 4, true);
    Spend(100);
    EXPECT_EQ(time.restTime(), 6);
    EXPECT_FLOAT_EQ(time.progress(), 0.4f);
    time.Resume();
    Spend(5);
    EXPECT_EQ(time.passTime(), 9);
    // At 9 of 10 seconds it is stopped again. The five seconds spent meanwhile would have ended
    // it; after Resume just one is needed.
    time.Pause();
    Spend(5);
    time.Resume();
    EXPECT_FALSE(time.isEnd());
    Spend(1);
    EXPECT_TRUE(time.isEnd());
    // A length of -1 never runs out, and the rest is told as -1, too.
    time.Start(-1);
    EXPECT_FALSE(time.isEnd());
    EXPECT_EQ(time.restTime(), -1);
}

TEST_F(TimeHelperTest, ALerpTimerTellsEachStepThenItsEnd) {
    LerpTimer timer;
    std::string told;
    timer.OnUpdate.AddListener([&](float progress) { told += NumberText(progress) + " "; });
    timer.OnEnd.AddListener([&] { told += "end "; });
    timer.Start(1);
    // The four updates span 2 seconds of a timer that lasts 1. Progress 1 isn't told as a step,
    // since the end takes its place, and the end is told once.
    for (int i = 0; i < 4; ++i) timer.Update(0.5f);
    EXPECT_EQ(told, "0 0.5 end ");
    // The time passed stops at the length and doesn't grow to 2.
    EXPECT_EQ(timer.PassTime, 1);
    // A run of length 0 and a paused run that is stopped with true add a single end between them.
    // No further 0 is told, so Start by itself reports no progress.
    timer.Start(0);
    timer.Update(1);
    timer.Start(1);
    timer.Pause();
    timer.Stop(true);
    EXPECT_EQ(told, "0 0.5 end end ");
}

}  // namespace
