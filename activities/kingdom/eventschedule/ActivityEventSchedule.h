#pragma once
// "Event Calendar": the events of today and of this week. Days are the server's, whatever the device's time zone.

#include "activities/framework/GameActivity.h"
#include "activities/kingdom/eventschedule/EventScheduleModels.h"
#include "engine/time/DateTime.h"

namespace EventSchedule {

class ActivityEventSchedule : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;

    RefList<EventScheduleModel> Events;
    Subject<> EventsChanged;
    Reminders Appointments;

    void OpenCalendar();  // requests new data and clears the red dot

    // ---- how the calendar stands at the present moment ----
    struct Bar {
        double From = 0, To = 0;  // fractions of the day, or of the week
        Ref<Schedule> At;
    };
    struct Day {
        std::vector<Bar> Bars;
        std::string Desc;
    };
    static Day GetDaySchedules(const EventScheduleModel& event);
    static std::vector<Bar> GetWeekSchedules(const EventScheduleModel& event);
    static constexpr int64_t DaysOfWeek = 7;
    static DateTime WeekStartTime();
    RefList<EventScheduleModel> EventsOf(EventScheduleType tab) const;

    // ---- what he does with an entry ----
    bool CheckActivity(const EventScheduleModel& event) const;  // if not, a notice says why
    bool JumpToActivity(const EventScheduleModel& event) const;
    void Appoint(EventScheduleModel& event);
    void CancelAppointment(EventScheduleModel& event);

    std::string GetTipStr() override;

private:
    void OnCreate() override;
    void OnParseActivityInfoData(const SFSObject& data) override;
    void OnAllSystemInitEnd() override;
    void OnNewDay() override { Info.Bulb.SetValue(true); }
    static bool IsFirstOpenView();  // he hasn't opened the calendar today

    int32_t mBulb = 0;  // changes when the server has news
};

}  // namespace EventSchedule
