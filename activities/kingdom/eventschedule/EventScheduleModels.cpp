/*
 * Reads the server's events, tells their name, picture and state at a given time, and keeps the
 * player's reminders. After parsing, SplitByDress turns the events into entries whose times share
 * one look; KeyInSkin relies on this when it judges an entry by its first time. Reminders holds a
 * start in milliseconds for each name, and Push and CancelPush carry a change to the map, the
 * phone's notifications and the stored text alike. Load brings the stored ones back and hands them
 * to the phone again.
 */
#include "activities/kingdom/eventschedule/EventScheduleModels.h"

#include "activities/framework/ActivityInfo.h"
#include "activities/framework/ActivitySkins.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/kingdom/eventschedule/SpecialEventSchedules.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "app/notifications/NotificationSystem.h"
#include "city/rewards/RewardItemFactory.h"
#include "config/general/EventTables.h"
#include "engine/text/Parse.h"
#include "engine/text/Utf.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "foundation/utils/time/TimeHelper.h"

namespace EventSchedule {

namespace {

constexpr const char* saveKey = "ActivityEventSchedule_Push";

// Null when the table has no line for the type; Name and Icon then go on without a key of the
// skin.
Ptr<const Holiday_Activity_SkinConfigLine> SkinOf(EnumActivityEventType type) {
    return Holiday_Activity_SkinConfig::FirstBy<&Holiday_Activity_SkinConfigLine::Type>(static_cast<int32_t>(type));
}

}  // namespace

DateTime Now() { return DateTime::FromSeconds(static_cast<double>(TimeHelper::GetWorldTimestampInSec())); }

// ---- an entry ----

void Schedule::ParseFrom(const SFSObject& data) {
    data.Read("id", Id).Read("st", StartTime).Read("et", EndTime).Read("show_type", ShowType);
    data.Read("festival", Festival).Read("desc", Desc);
    Rewards = RewardItemFactory::Parse2RewardList(data.GetSFSArray("sra"));
}

void EventScheduleModel::ParseFrom(const SFSObject& data) {
    data.Read("id", ActivityId).Read("col", Color).Read("t", Type).Read("i", I).Read("sc", Schedules);
    // The type comes from the client's own table, not from the reply. An id without a row gets
    // kEventTypeNone, which Name, Icon and CheckActivity treat as an unknown event.
    const auto row = Activity_PanelConfig::GetDataById(NumberOrZero(ActivityId));
    ActivityType = row ? row->ActivityType() : EnumActivityEventType::kEventTypeNone;
}

std::string EventScheduleModel::KeyInSkin(std::string plain, std::string_view ofTheSkin) const {
    // Without times or a dress the plain key is returned untouched. Otherwise the skin's own key,
    // if it has one, takes its place before the festival is applied.
    if (Schedules.empty() || !Schedules[0]->IsDressed()) return plain;
    if (!ofTheSkin.empty()) plain = ofTheSkin;
    return SkinViewExtends::getString(plain, Schedules[0]->Festival);
}

std::string EventScheduleModel::Name() const {
    // The order counts: a special name needs no row in the table, and the row must be known before
    // its name is read. The result is also the key of the event's reminder.
    if (const std::string special = Special::GetName(ActivityId); !special.empty()) return special;
    const auto row = Activity_PanelConfig::GetDataById(NumberOrZero(ActivityId));
    if (!row || row->Name.empty() || ActivityType == EnumActivityEventType::kEventTypeNone)
        return Lang::GetString("Eventschdule4");  // "An event that this version does not..."
    const auto skin = SkinOf(ActivityType);
    const std::string dressed = Lang::Find(KeyInSkin(std::string(row->Name), skin ? skin->Name : ""));
    // A dress may have no text of its own, and the plain name stands in for it.
    return dressed.empty() ? Lang::GetString(row->Name) : dressed;
}

std::string EventScheduleModel::Icon() const {
    if (const std::string special = Special::GetIconName(ActivityId); !special.empty()) return special;
    if (ActivityType == EnumActivityEventType::kEventTypeNone) return "info_center_no";
    const auto skin = SkinOf(ActivityType);
    return KeyInSkin(ActivityInfo::PlainIcon(ActivityType), skin ? skin->Icon : "");
}

EventScheduleModel::Present EventScheduleModel::GetStatus(int64_t time) const {
    Present present;
    for (const Ref<Schedule>& each : Schedules) {
        // A running time wins at once, wherever it stands in the list. Otherwise the nearest start
        // is kept: at 07:00, with times from 10:00 and from 08:00, it is the one from 08:00.
        if (each->IsAt(time)) return {EventScheduleStatus::Ing, each};
        if (time < each->StartTime && (!present.At || each->StartTime < present.At->StartTime))
            present = {EventScheduleStatus::Start, each};
    }
    return present;
}

Ref<Schedule> EventScheduleModel::GetSchedule(int64_t time) const {
    // Unlike GetStatus, this doesn't look for the next start: if no time is running, it gives the
    // first of the list, and null for an empty list.
    const auto present = std::ranges::find_if(
        Schedules, [=](const auto& each) { return each->StartTime <= time && time <= each->EndTime; });
    if (present != Schedules.end()) return *present;
    return Schedules.empty() ? nullptr : Schedules[0];
}

namespace {

// Copies what belongs to the event as a whole. A field newly read in ParseFrom must be added here
// too, or the split entries lose it.
Ref<EventScheduleModel> WithoutTimes(const EventScheduleModel& event) {
    const auto copy = Make<EventScheduleModel>();
    copy->ActivityId = event.ActivityId;
    copy->ActivityType = event.ActivityType;
    copy->Color = event.Color;
    copy->Type = event.Type;
    copy->I = event.I;
    return copy;
}

}  // namespace

RefList<EventScheduleModel> SplitByDress(const RefList<EventScheduleModel>& events) {
    RefList<EventScheduleModel> entries;
    for (const Ref<EventScheduleModel>& model : events) {
        // The search starts at this event's own entries, so two events are not merged even if they
        // look alike. Times with the dresses A, B, A become two entries, A with two times and B
        // with one; an event without times gives none.
        const size_t first = entries.size();
        for (const Ref<Schedule>& schedule : model->Schedules) {
            const auto hasDress = [&](const auto& entry) { return entry->Schedules[0]->LooksLike(*schedule); };
            auto entry = std::find_if(entries.begin() + first, entries.end(), hasDress);
            // A new entry gets its first time right below, so Schedules[0] exists whenever
            // hasDress looks at it.
            if (entry == entries.end()) entry = entries.insert(entry, WithoutTimes(*model));
            (*entry)->Schedules.push_back(schedule);
        }
    }
    return entries;
}

// ---- reminders ----

// "name:start|name:start|"; a name may hold colons of its own.
void Reminders::Load() {
    // Drops what an earlier load has left, such as another player's reminders after a new login.
    mStarts.Clear();
    const std::string stored = UserDefaultSecured::GetStringForKeyWithUserId(saveKey);
    for (const std::string_view piece : Split(stored, '|')) {
        // The last colon divides: "A:B:1700" is the name "A:B" with the start 1700. Pieces without
        // a colon or a readable number are skipped.
        const size_t colon = piece.rfind(':');
        if (colon == std::string_view::npos) continue;
        const std::string name(piece.substr(0, colon));
        const auto start = ParseNumber<int64_t>(piece.substr(colon + 1));
        if (!start) continue;
        mStarts[name] = *start;
        Notify(name, *start);
    }
}

void Reminders::Save() const {
    std::string text;
    for (const auto& [name, start] : mStarts) text += Format("{0}:{1}|", name, start);
    UserDefaultSecured::SetStringForKeyWithUserId(saveKey, text);
    UserDefaultSecured::Flush();
}

bool Reminders::IsPush(const std::string& name) const {
    const int64_t* start = mStarts.Find(name);
    // A reminder counts as set until its event starts; after that it may still be in the map, but
    // the answer is no.
    return start && Now().ms < *start;
}

void Reminders::Push(const std::string& name, int64_t start) {
    if (name.empty()) return;
    // A name has one reminder, so a second Push replaces the start.
    mStarts[name] = start;
    Notify(name, start);
    Save();
}

void Reminders::CancelPush(const std::string& name) {
    if (name.empty()) return;
    mStarts.Remove(name);
    Systems().Notification()->GetNotifyCtrl().CancelQueueNotify(
        NotifyIdProviderFactory::OtherNotifyIdProvider(GetPushKey(name)));
    Save();
}

void Reminders::Notify(const std::string& name, int64_t start) {
    // The start is in milliseconds, the rest in seconds. An event that starts 100 seconds later
    // than SecondsBefore from now gives 100; if less than one second is left, the phone gets
    // nothing.
    const int64_t left = start / 1000 - TimeHelper::GetWorldTimestampInSec() - SecondsBefore;
    if (left < 1) return;
    // "{0} begins in a few..."
    Systems().Notification()->GetNotifyCtrl().SendNotification(
        NotifyIdProviderFactory::OtherNotifyIdProvider(GetPushKey(name)), Lang::GetString("Eventschdule6", name), left);
}

// Phones keep reminders under these numbers: with others, a new version couldn't cancel them.
int32_t Reminders::GetPushKey(const std::string& name) {
    constexpr int32_t keyCount = 500'000, keyWithoutName = 5'000'000;
    constexpr uint32_t hashFactor = 131;
    if (name.empty()) return keyWithoutName;  // no reminder has it, as Push takes no empty name
    uint32_t hash = 0;                        // it wraps
    for (const char16_t unit : ToUtf16(name)) hash = unit + hash * hashFactor;
    // The signed remainder lies between -499,999 and 499,999, so abs can't overflow, and the
    // result stays below keyWithoutName. For "ab" the hash is 98 + 97 * 131 = 12,805, which is
    // also the key.
    return std::abs(static_cast<int32_t>(hash) % keyCount);
}

}  // namespace EventSchedule
