/*
 * Plays the event calendar against the test server and checks the bars and texts that it computes
 * for a day and a week. A test sets up the server, logs in, usually opens the page through
 * OpenPage, and then compares the calendar's list, its reminders and its bulb with what the player
 * should see. Whatever is to shape a login has to be set before that login. The test of days and
 * weeks needs no page: it builds events with At and passes them straight to the functions that
 * make the bars.
 */
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/kingdom/eventschedule/ActivityEventSchedule.h"
#include "app/localization/Lang.h"
#include "devserver/PlayTest.h"

namespace {

using namespace EventSchedule;

class EventScheduleTest : public PlayTest {
protected:
    // mHasPlayedOn is read here, so it only counts for a login that comes after it is set.
    void BeforeLogin() override {
        Server->Activities = {57173, 57076};
        if (mHasPlayedOn) Server->FollowsRota = true;
    }
    static ActivityEventSchedule& Calendar() { return *GetActivity<ActivityEventSchedule>(); }
    // Returns only once the list has entries, so that a test may look through Events or press a
    // name right away.
    static void OpenPage() {
        OpenEvent(EnumActivityEventType::kEventTypeBountyTask);
        Tap("activityeventscheduleentry");
        WaitUntil([] { return !Calendar().Events.empty(); });
        Run(1);
    }
    // How many are running, each of which he must be able to open.
    size_t OpenEvents() {
        // Only what runs at the player's present time counts. A failed check doesn't stop the
        // loop, so one run names each event that can't be opened.
        size_t count = 0;
        for (const Ref<EventScheduleModel>& event : Calendar().Events) {
            if (event->GetStatus(Player().Now()).Status != EventScheduleStatus::Ing) continue;
            EXPECT_TRUE(Calendar().CheckActivity(*event)) << Player().Kind << ": " << event->Name();
            ++count;
        }
        return count;
    }
    // Makes an event that has nothing but times. The hours count from today's midnight and may
    // leave the day: {22, 26} runs from 22:00 until 02:00 tomorrow, and {-5, 0} ends as today
    // begins.
    static Ref<EventScheduleModel> At(std::vector<std::pair<double, double>> hours) {
        const auto event = Make<EventScheduleModel>();
        const int64_t midnight = Now().Midnight().ms;
        for (const auto& [from, to] : hours) {
            event->Schedules.push_back(Make<Schedule>());
            event->Schedules.back()->StartTime = midnight + static_cast<int64_t>(from * DateTime::Hour);
            event->Schedules.back()->EndTime = midnight + static_cast<int64_t>(to * DateTime::Hour);
        }
        return event;
    }

    bool mHasPlayedOn = false;  // with the events of the season
};

TEST_F(EventScheduleTest, AReminderIsSetForWhatComesAndStaysHis) {
    EXPECT_TRUE(Calendar().Info.Bulb.Value());
    OpenPage();
    EXPECT_FALSE(Calendar().Info.Bulb.Value());
    Look("calendar-day");
    Press("This week");
    Run(1);
    Look("calendar-week");
    // The first entry of the week that is still to come. A running one wouldn't do, as IsPush is
    // false once the event has begun.
    Ref<EventScheduleModel> next;
    for (const auto& event : Calendar().EventsOf(EventScheduleType::Week))
        if (!next && event->GetStatus(Player().Now()).Status == EventScheduleStatus::Start) next = event;
    ASSERT_TRUE(next);
    for (const auto& event : Calendar().Events) {
        EXPECT_NE(Lang::Find(event->Schedules[0]->Desc), "") << event->Name();
        // insert returns false in second for a name that is already there, so a reward listed
        // twice in one schedule fails.
        std::set<std::string> rewards;
        for (const auto& reward : event->Schedules[0]->Rewards)
            EXPECT_TRUE(rewards.insert(reward->Name()).second) << event->Name() << ": " << reward->Name();
    }
    ScrollTo(next->Name());
    Press(next->Name());
    Run(1);
    Look("calendar-event");
    Press("Remind me");
    Press("OK");
    EXPECT_TRUE(Calendar().Appointments.IsPush(next->Name()));
    Relogin();
    EXPECT_TRUE(Calendar().Appointments.IsPush(next->Name()));
    EXPECT_FALSE(Calendar().Info.Bulb.Value());

    // Reminders are stored by name. If a festival without texts changed the name, the reminder
    // that he has set would no longer be found.
    const std::string name = next->Name();
    next->Schedules[0]->ShowType = 1;
    next->Schedules[0]->Festival = "spring2031";  // a live server's, of which we have no texts
    EXPECT_EQ(next->Name(), name);
}

TEST_F(EventScheduleTest, TheCalendarClosesBeforeItLeadsToAnEvent) {
    OpenPage();
    Press("Bounties");
    Press("Go");
    WaitUntil([] { return SeesNode("fragmentactivityviewbase"); });
    // One step back has to leave neither page open. A calendar still lying beneath the event would
    // show up here.
    PressBack();
    EXPECT_FALSE(SeesNode("activityeventscheduleview") || SeesNode("fragmentactivityviewbase"));
}

TEST_F(EventScheduleTest, AtMidnightTheNextDayIsShown) {
    OpenPage();
    // Counted before midnight, so that the check below finds exactly one new request, neither none
    // nor several.
    const size_t asked = AllSent("get.activity.calendar.info").size();
    // Skips just what is left of the day, in seconds: at 21:00 that is 24 h - 21 h = 3 h, or
    // 10800.
    Skip(static_cast<double>(DateTime::Day - (Now().ms - Now().Midnight().ms)) / DateTime::Second);
    Run(2);
    EXPECT_EQ(AllSent("get.activity.calendar.info").size(), asked + 1);
    // The page was open as the day changed, so the new day counts as seen and the bulb stays off.
    // The next midnight passes with the page closed, and the bulb lights.
    CloseWindows();
    EXPECT_FALSE(Calendar().Info.Bulb.Value());
    Skip(24 * 3600.0);
    Run(2);
    EXPECT_TRUE(Calendar().Info.Bulb.Value()) << "he hasn't seen this day's events";
}

// Also where an event is closed to him: then it isn't told as running.
TEST_F(EventScheduleTest, WhatRunsCanBeOpened) {
    mHasPlayedOn = true;
    for (const char* kind : {"new", "settled", "veteran"}) {
        PlayAs(kind);
        Calendar().OpenCalendar();
        // Waiting for the requests to end also works for a player whose list stays empty.
        WaitUntil([] { return Calendar().RequestsUnderWay.Value() == 0; });
        EXPECT_EQ(OpenEvents() > 0, std::string_view(kind) != "new") << kind;
        for (const auto& event : Calendar().EventsOf(EventScheduleType::Week)) {
            // For an event to come, At is its next schedule. The week must hold a bar for that
            // very schedule, not just for some other one of the same event.
            const auto present = event->GetStatus(Player().Now());
            const auto bars = ActivityEventSchedule::GetWeekSchedules(*event);
            if (present.Status == EventScheduleStatus::Start)
                EXPECT_TRUE(std::ranges::count(bars, present.At, &ActivityEventSchedule::Bar::At) > 0)
                    << event->Name() << ": he sees when what he is reminded of begins";
        }
        if (Player().Kind == "veteran") {
            const int64_t battle = Player()["activity"].Get("id", "57037")["startTime"].Long();
            ASSERT_GT(battle, Player().Now());
            // A millisecond before the battle starts, the schedule that GetStatus gives must be
            // the battle itself. The id is compared first, so At is only followed for that entry.
            EXPECT_TRUE(std::ranges::any_of(Calendar().Events, [battle](const auto& event) {
                return event->ActivityId == "57037" && event->GetStatus(battle - 1).At->StartTime == battle;
            })) << "it is listed before it begins";
        }
        if (Player().Kind != "settled") continue;
        const auto signIn = std::ranges::find(Calendar().Events, EnumActivityEventType::kEventTypeMonthSignIn,
                                              [](const auto& event) { return event->ActivityType; });
        ASSERT_NE(signIn, Calendar().Events.end());
        // Periods that follow each other without a gap are joined to one bar. From and To are
        // fractions of the week, so 0 to 1 fills it.
        const auto bars = ActivityEventSchedule::GetWeekSchedules(**signIn);
        ASSERT_EQ(bars.size(), 1u) << "it begins anew as soon as it ends";
        EXPECT_EQ(std::pair(bars[0].From, bars[0].To), std::pair(0.0, 1.0));
    }
}

TEST_F(EventScheduleTest, ADayAndAWeekShowWhatTouchesThem) {
    struct Case {
        std::vector<std::pair<double, double>> hours;
        std::string text;
        std::vector<double> ends;  // of the bars, in hours
    };
    for (const Case& each : std::vector<Case>{{{{22, 26}}, "22:00~23:59", {24}},
                                              {{{8, 10}, {20, 22}}, "08:00~10:00,20:00~22:00", {10, 22}},
                                              {{{-5, 0}}, "", {}},
                                              {{{-48, 48}}, "00:00~23:59", {24}}}) {
        // Bars are cut off at the day's end: {22, 26} ends at 24 and reads 23:59, the last minute
        // of the day. An end within the day stays as it is, such as 10:00. {-5, 0} gives nothing,
        // as an end doesn't belong to its schedule.
        const ActivityEventSchedule::Day day = ActivityEventSchedule::GetDaySchedules(*At(each.hours));
        EXPECT_EQ(day.Desc, each.text);
        // Must stop the test if it fails, as the loop below reads the bars by index.
        ASSERT_EQ(day.Bars.size(), each.ends.size());
        for (size_t i = 0; i < each.ends.size(); ++i) EXPECT_NEAR(day.Bars[i].To * 24, each.ends[i], 1e-6);
    }
    // With this id the text keeps the hours beyond midnight: {-2, 2} reads from 22:00 yesterday to
    // 01:59, a minute before the end. Its bar is still cut off at the start of today.
    const auto battlefield = At({{-2, 2}});
    battlefield->ActivityId = "57174";
    EXPECT_EQ(ActivityEventSchedule::GetDaySchedules(*battlefield).Desc, "22:00~01:59");
    EXPECT_EQ(ActivityEventSchedule::GetDaySchedules(*battlefield).Bars.at(0).From, 0);
    const auto wholeDay = ActivityEventSchedule::GetWeekSchedules(*At({{0, 24}}));
    ASSERT_EQ(wholeDay.size(), 1u);
    // A whole day takes a seventh of the week's width. Only the width is checked, not where the
    // bar lies.
    EXPECT_NEAR(wholeDay[0].To - wholeDay[0].From, 1 / 7.0, 1e-6);
    // The key of a single letter is its character code, 97 for "a".
    EXPECT_EQ(Reminders::GetPushKey("a"), 97);
}

// Else it would ask him to load the list again.
TEST_F(EventScheduleTest, WhoSeesItFirstCanOpenWhateverItSaysIsRunning) {
    // The rota and the building's level are both set before the new login, so that the list he
    // first sees is made with them.
    Server->FollowsRota = true;
    Player()["building"].Get("itemId", 400000)["level"] = 5;
    Relogin();
    OpenPage();
    // OpenEvents itself checks that each running event opens. More than 0 is asked for so that the
    // test can't pass on a list where nothing runs.
    EXPECT_GT(OpenEvents(), 0);
}

}  // namespace
