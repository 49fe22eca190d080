/*
 * Keeps the list of events for the calendar and works out where their times lie in the present day
 * or week. OpenCalendar requests the list, splits it into entries and fires EventsChanged; the
 * page then calls EventsOf, which picks and sorts the entries of a tab, and the rows ask
 * GetDaySchedules or GetWeekSchedules for their bars. A press on an entry passes through
 * CheckActivity before it leads to a jump or to a reminder kept in Appointments. The red dot
 * follows Info.Bulb, set by parsing or a new day and cleared by OpenCalendar.
 */
#include "activities/kingdom/eventschedule/ActivityEventSchedule.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/framework/ActivityUIControl.h"
#include "activities/kingdom/eventschedule/ActivityEventScheduleViews.h"
#include "activities/kingdom/eventschedule/SpecialEventSchedules.h"
#include "engine/core/Sort.h"
#include "foundation/utils/preferences/OnceADay.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "login/LoginSystem.h"
#include "ui/ViewParts.h"
#include "ui/bars/UIActionBar.h"

namespace EventSchedule {

ACTIVITY_MAKER(ActivityEventSchedule)

namespace {

constexpr const char *bulbKey = "ActivityEventSchedule_Bulb_Version", *bulbDateKey = "ActivityEventSchedule_Bulb_Date";

// The part of an event's time between `from` and `to`, if there is any.
std::optional<std::pair<DateTime, DateTime>> Clip(const Schedule& schedule, DateTime from, DateTime to) {
    const DateTime start{schedule.StartTime}, end{schedule.EndTime};
    // Touching is not overlapping: an event that ends at 00:00 today has no part in today, nor has
    // one that starts at the next midnight.
    if (end <= from || start >= to) return {};
    return std::pair(std::max(start, from), std::min(end, to));
}

// "10:00~23:59": an end on another day is written as the minute before.
std::string WriteTimes(DateTime from, DateTime to) {
    // A whole day runs from 00:00 to the next 00:00, which would read as "00:00~00:00"; a minute
    // less gives "00:00~23:59".
    if (from.Midnight() != to.Midnight()) to = to.Add(-DateTime::Minute);
    return from.Text("HH:mm") + "~" + to.Text("HH:mm");
}

}  // namespace

// ---- the red dot: once a day, and with the server's news ----

void ActivityEventSchedule::OnCreate() {
    GameActivity::OnCreate();
    UIActionBar::AddExpandItem(EButtonType::EventSchedule,
                               []() -> Ref<UIItem> { return Make<ActivityEventScheduleEntry>(); });
}

void ActivityEventSchedule::OnParseActivityInfoData(const SFSObject& data) {
    GameActivity::OnParseActivityInfoData(data);
    mBulb = data.EnsureGetInt("bulb");
    // Lit when the server's number differs from the one stored at the last opening, or when the
    // calendar has not been opened today.
    Info.Bulb.SetValue(UserDefaultSecured::GetIntForKeyWithUserId(bulbKey) != mBulb || IsFirstOpenView());
}

// The reminders belong to the player who has logged in, so they can't be loaded earlier.
void ActivityEventSchedule::OnAllSystemInitEnd() {
    GameActivity::OnAllSystemInitEnd();
    Appointments.Load();
}

bool ActivityEventSchedule::IsFirstOpenView() { return !WasToday(UserDefaultSecured::KeyForUserId(bulbDateKey)); }

// "The calendar shows which events run today and in this week. Tap..."
std::string ActivityEventSchedule::GetTipStr() { return Lang::GetString("Eventschdule8"); }

void ActivityEventSchedule::OpenCalendar() {
    // Both marks are stored before the reply arrives, so the dot goes out even if the request
    // brings nothing.
    UserDefaultSecured::SetIntForKeyWithUserId(bulbKey, mBulb);
    KeepAsToday(UserDefaultSecured::KeyForUserId(bulbDateKey));
    Info.Bulb.SetValue(false);
    const auto onEvents = [this](const SFSObject& reply) {
        RefList<EventScheduleModel> events;
        // Without a list in the reply, the events from the last request stay on show.
        if (!reply.ContainsKey("events")) return;
        reply.Read("events", events);
        // Replaced before the signal, as the page reads Events while it handles EventsChanged.
        Events = SplitByDress(events);
        EventsChanged.OnNext();
    };
    Request("get.activity.calendar.info").Loading().Send({this, onEvents});
}

// ---- day and week ----

ActivityEventSchedule::Day ActivityEventSchedule::GetDaySchedules(const EventScheduleModel& event) {
    constexpr const char* oneBar = "57174";  // the battlefield: a single bar, from the first start to the last end
    const DateTime start = Now().Midnight(), end = start.Add(DateTime::Day);
    // Fractions of the day: 06:00 gives 0.25 and 18:00 gives 0.75.
    const auto part = [=](DateTime time) { return static_cast<double>(time.ms - start.ms) / DateTime::Day; };
    Day day;
    // They begin at opposite ends, so the first time found replaces both.
    DateTime first = end, last = start;
    for (const Ref<Schedule>& schedule : event.Schedules) {
        const auto clip = Clip(*schedule, start, end);
        if (!clip) continue;
        day.Bars.push_back({part(clip->first), part(clip->second), schedule});
        day.Desc += (day.Desc.empty() ? "" : ",") + WriteTimes(clip->first, clip->second);
        first = std::min(first, DateTime{schedule->StartTime});
        last = std::max(last, DateTime{schedule->EndTime});
    }
    if (event.ActivityId != oneBar) return day;
    if (day.Bars.empty()) std::swap(first, last);  // without a time today, the bar is the whole day
    // The limits keep the bar inside the day when the times reach beyond it. With no time today
    // this yields 0 to 1 and "00:00~23:59", so EventsOf keeps this event in the day's tab.
    return {{{std::max(part(first), 0.0), std::min(part(last), 1.0), nullptr}}, WriteTimes(first, last)};
}

DateTime ActivityEventSchedule::WeekStartTime() {
    // The week begins on Sunday, whose DayOfWeek is 0; on a Wednesday, which is 3, this goes back
    // three days.
    const DateTime today = Now().Midnight();
    return today.Add(-today.DayOfWeek() * DateTime::Day);
}

// Bars cover whole days.
std::vector<ActivityEventSchedule::Bar> ActivityEventSchedule::GetWeekSchedules(const EventScheduleModel& event) {
    const DateTime start = WeekStartTime(), end = start.Add(DaysOfWeek * DateTime::Day);
    std::vector<Bar> bars;
    for (const Ref<Schedule>& schedule : event.Schedules) {
        const auto clip = Clip(*schedule, start, end);
        if (!clip) continue;
        // Whole division counts the days since Sunday. Monday 10:00 to Wednesday 00:00 gives first
        // 1 and last 2, so the bar runs from 1/7 to 3/7 and covers Monday and Tuesday.
        const int64_t first = (clip->first.ms - start.ms) / DateTime::Day;
        // An end at midnight doesn't reach into the next day.
        const int64_t last = (clip->second.ms - DateTime::Second - start.ms) / DateTime::Day;
        bars.push_back({static_cast<double>(first) / DaysOfWeek, static_cast<double>(last + 1) / DaysOfWeek, schedule});
    }
    return bars;
}

RefList<EventScheduleModel> ActivityEventSchedule::EventsOf(EventScheduleType tab) const {
    RefList<EventScheduleModel> events;
    for (const Ref<EventScheduleModel>& event : Events) {
        if (event->Type != tab && event->Type != EventScheduleType::All) continue;
        // Refreshed here because a reminder lapses by itself once its event has started.
        event->Appointment.SetValue(Appointments.IsPush(event->Name()));
        const bool isThere =
            tab == EventScheduleType::Day ? !GetDaySchedules(*event).Bars.empty() : !GetWeekSchedules(*event).empty();
        if (isThere) events.push_back(event);
    }
    SortByKey(events, [now = Now().ms](const Ref<EventScheduleModel>& event) {
        return std::pair(-static_cast<int32_t>(event->GetStatus(now).Status), event->I);
    });
    return events;
}

// ---- an entry ----

bool ActivityEventSchedule::CheckActivity(const EventScheduleModel& event) const {
    // Special events pass before the type is tested, so they need no known one.
    if (Special::IsSpecial(event.ActivityId)) return true;
    if (event.ActivityType == EnumActivityEventType::kEventTypeNone) {
        UIManager::CreateConfirmAlert(Lang::GetString("Eventschdule4"));  // "An event that this..."
        return false;
    }
    // An event still to come passes although its activity is closed. One that should be running
    // but is closed means that the data here is stale, hence the offer to log in again.
    if (event.GetStatus(Now().ms).Status != EventScheduleStatus::Ing || IsActivityOpen(event.ActivityType)) return true;
    const auto relogin = [] {
        LoginSystem::Relogin(ShowLoadingView | WithoutTestUi, EnumLoginJumpTarget::Home, "RefreshActivityData");
    };
    UIManager::CreateConfirmAndCancelAlert(Lang::GetString("Eventschdule21"), relogin);  // "Your list of events is..."
    return false;
}

bool ActivityEventSchedule::JumpToActivity(const EventScheduleModel& event) const {
    if (const Callback<> jump = Special::GetJumper(event.ActivityId)) {
        jump();
        return true;
    }
    const EnumActivityEventType type = event.ActivityType;
    // False tells the caller that nothing was opened, and the detail window then shows a notice.
    if (!IsActivityOpen(type)) return false;
    // Going back comes first, as afterwards it would close the view just opened.
    UIManager::BackToUIMain();
    Systems().Activity()->ShowActivityView(type);
    return true;
}

void ActivityEventSchedule::Appoint(EventScheduleModel& event) {
    const EventScheduleModel::Present next = event.GetStatus(Now().ms);
    if (next.Status != EventScheduleStatus::Start) return;  // it has begun while he was asked
    // Name() is the key by which IsPush and CancelPush find the reminder again. With status Start,
    // next.At is set.
    Appointments.Push(event.Name(), next.At->StartTime);
    event.Appointment.SetValue(true);
}

void ActivityEventSchedule::CancelAppointment(EventScheduleModel& event) {
    Appointments.CancelPush(event.Name());
    event.Appointment.SetValue(false);
}

}  // namespace EventSchedule
