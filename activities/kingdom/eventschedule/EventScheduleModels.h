#pragma once
// The entries of the event calendar, and the reminders that the player has set. Times are world milliseconds.

#include "engine/core/OrderedMap.h"
#include "engine/reactive/ReactiveProperty.h"
#include "engine/time/DateTime.h"
#include "net/data/SFSObject.h"
#include "ui/items/ItemPresenterInfo.h"

enum class EnumActivityEventType : int32_t;

namespace EventSchedule {

DateTime Now();  // server time

enum class EventScheduleColor : int32_t { Yellow = 0, Green = 1, Blue = 2 };
enum class EventScheduleType : int32_t { All = 0, Day = 1, Week = 2 };      // the tabs that show it
enum class EventScheduleStatus : int32_t { None = 0, Ing = 1, Start = 2 };  // ended, running, to come

struct Schedule : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    bool IsAt(int64_t time) const { return StartTime <= time && time < EndTime; }
    bool IsDressed() const { return ShowType == 1; }  // with its festival's look
    bool LooksLike(const Schedule& other) const { return ShowType == other.ShowType && Festival == other.Festival; }

    std::string Id;
    int64_t StartTime = 0, EndTime = 0;
    int32_t ShowType = 0;
    std::string Festival, Desc;
    ItemPresenterInfoList Rewards;
};

struct EventScheduleModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    std::string Name() const;  // in the current language; reminders are stored by it
    std::string Icon() const;
    struct Present {
        EventScheduleStatus Status = EventScheduleStatus::None;
        Ref<Schedule> At;  // the running one, or the next
    };
    Present GetStatus(int64_t time) const;
    Ref<Schedule> GetSchedule(int64_t time) const;  // the running one, also at its very end, or the first

    std::string ActivityId;
    EnumActivityEventType ActivityType{};  // none: this client has no such event
    EventScheduleColor Color{};
    EventScheduleType Type{};
    int32_t I = 0;  // its position in the list
    RefList<Schedule> Schedules;
    ReactiveProperty<bool> Appointment;  // a reminder is set

private:
    std::string KeyInSkin(std::string plain, std::string_view ofTheSkin) const;
};

// The server sends one entry for each event. Times with different festival looks become separate entries.
RefList<EventScheduleModel> SplitByDress(const RefList<EventScheduleModel>& events);

// The player's reminders, stored on this device.
class Reminders {
public:
    static constexpr int64_t SecondsBefore = 180;

    void Load();                                 // also schedules those to come
    bool IsPush(const std::string& name) const;  // a reminder is set, and its event hasn't begun
    void Push(const std::string& name, int64_t start);
    void CancelPush(const std::string& name);
    static int32_t GetPushKey(const std::string& name);

private:
    void Save() const;
    static void Notify(const std::string& name, int64_t start);

    OrderedMap<std::string, int64_t> mStarts;  // by name; past ones stay, but do nothing
};

}  // namespace EventSchedule
