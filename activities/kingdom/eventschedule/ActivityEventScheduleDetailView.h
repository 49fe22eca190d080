#pragma once
// The window of an event in the calendar: what it brings, its reminder, and the way there.

#include "activities/kingdom/eventschedule/ActivityEventSchedule.h"

class Sprite;

namespace EventSchedule {

// With `schedule`, shows that time only: for a bar of the week. An event that is over gets a notice instead.
void ShowDetail(const Ref<EventScheduleModel>& event, const Ref<Schedule>& schedule);
Ref<Sprite> ClockPicture(bool isSet);  // whether he is reminded

}  // namespace EventSchedule
