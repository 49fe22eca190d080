/*
 * Turns what happens in the game into calls on the registered trackers. Reports go through Tell,
 * which runs them tracker by tracker under a Guard; those that need the player's data ask Player
 * for it first. Milestones that are remembered compare the new number with a stored one, or look
 * up a stored mark, then write the store and report last. The store is UserDefaultSecured, which
 * makes the keys used here part of the saved data: under a changed key, everything remembered is
 * forgotten.
 */
#include "foundation/utils/analytics/AnalyticsHelper.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "foundation/utils/time/TimeHelper.h"

namespace {

struct PowerMilestone {
    int32_t power;
    AnalyticsEvent event;
};
// Must stay in ascending order, because TriggerEventPower stops at the first row that was crossed.
constexpr PowerMilestone powers[] = {
    {50000, AnalyticsEvent::Power_50000},   {60000, AnalyticsEvent::Power_60000},
    {75000, AnalyticsEvent::Power_75000},   {100000, AnalyticsEvent::Power_100000},
    {200000, AnalyticsEvent::Power_200000}, {300000, AnalyticsEvent::Power_300000},
    {500000, AnalyticsEvent::Power_500000}, {1000000, AnalyticsEvent::Power_1000000},
};

struct LevelMilestone {
    int32_t level;
    bool isAchieved;  // also reported as an achieved level
    AnalyticsEvent event;
};
// A row can ask for an event, an achieved level or both: 4 gives only Level_4, 5 only an achieved
// level, 6 both. Levels without a row, such as 7, report nothing.
constexpr LevelMilestone mainBuildingLevels[] = {
    {4, false, AnalyticsEvent::Level_4},   {5, true, AnalyticsEvent::None},       {6, true, AnalyticsEvent::Level_6},
    {8, true, AnalyticsEvent::None},       {10, true, AnalyticsEvent::Level_10},  {12, false, AnalyticsEvent::Level_12},
    {15, true, AnalyticsEvent::Level_15},  {20, true, AnalyticsEvent::Level_20},  {25, true, AnalyticsEvent::None},
    {26, true, AnalyticsEvent::Level_26},  {30, false, AnalyticsEvent::Level_30}, {35, false, AnalyticsEvent::Level_35},
    {50, false, AnalyticsEvent::Level_50},
};

// Stands for an account with nothing stored, so that a remembered VIP level of 0 still counts as
// known.
constexpr int32_t noVipLevel = -9999;
constexpr std::pair<int32_t, AnalyticsEvent> vipLevels[] = {
    {4, AnalyticsEvent::Trigger_Vip4}, {5, AnalyticsEvent::Trigger_Vip5}, {8, AnalyticsEvent::Trigger_Vip8}};

// Flushes at once, before the report that follows. A mark is stored as true, that is 1, and read
// back with GetBoolForKey.
void Store(const std::string& key, int32_t value) {
    UserDefaultSecured::SetIntForKey(key, value);
    UserDefaultSecured::Flush();
}

}  // namespace

void AnalyticsHelper::AddTracker(Ref<IAnalyicsTracker> tracker) { mTrackers.push_back(std::move(tracker)); }

// Throws while SetPlayer has given no source, so the moments that need the player ask within a
// Guard, before any tracker is told.
AnalyticsPlayer AnalyticsHelper::Player() const {
    if (!mPlayer) throw NoneError("there is no player yet");
    return mPlayer();
}

// An error in one tracker doesn't affect the others.
template <class Report>
void AnalyticsHelper::Tell(const char* moment, Report&& report, bool withFacebook) {
    // Looping over a copy keeps the iteration valid when AddTracker makes the vector reallocate. A
    // tracker added meanwhile doesn't hear the current report.
    for (const Ref<IAnalyicsTracker>& tracker : std::vector(mTrackers))  // a report may add another one
        Guard(moment, [&] {
            if (withFacebook || tracker->GetAnalyticsType() != EnumAnalyticsType::Facebook) report(*tracker);
        });
}

// ---- events ----

void AnalyticsHelper::TriggerFirebase(const std::string& eventId, const std::string& value) {
    Tell("an event for Firebase", [&](IAnalyicsTracker& tracker) {
        // Free-form ids are for Firebase; trackers of other types are passed over.
        if (tracker.GetAnalyticsType() == EnumAnalyticsType::Firebase) tracker.TriggerEvent(eventId, value);
    });
}

void AnalyticsHelper::TriggerEvent(AnalyticsEvent eventId) {
    Tell("an analytics event", [&](IAnalyicsTracker& tracker) {
        tracker.TriggerEvent(eventId);
        // The extra calls below are for Facebook alone and share the Guard with the event itself:
        // if the event throws, they aren't made.
        if (tracker.GetAnalyticsType() != EnumAnalyticsType::Facebook) return;
        // What Facebook takes for a level and for the end of the tutorial.
        if (eventId == AnalyticsEvent::Power_50000) tracker.TriggerEventAchievedLevel(50000);
        if (eventId == AnalyticsEvent::Hero_star3_lv0_5) tracker.TriggerEventTutorialCompleted();
    });
}
void AnalyticsHelper::TriggerEvent(AnalyticsEvent eventId, const std::string& value) {
    Tell("an analytics event", [&](IAnalyicsTracker& tracker) { tracker.TriggerEvent(eventId, value); });
}
void AnalyticsHelper::TriggerEvent(AnalyticsEvent eventId, float value) {
    Tell("an analytics event", [&](IAnalyicsTracker& tracker) { tracker.TriggerEvent(eventId, value); });
}
// A string literal would rather convert to bool than to std::string, and so end up here, if there
// were no overload for const char*.
void AnalyticsHelper::TriggerEvent(AnalyticsEvent eventId, bool condition) {
    if (condition) TriggerEvent(eventId);
}

void AnalyticsHelper::TriggerEventRegistCompleted(const std::string& userId) {
    Tell("a registration", [&](IAnalyicsTracker& tracker) { tracker.TriggerEventRegistCompleted(userId); });
}

void AnalyticsHelper::TriggerEventLoginComplete() {
    Guard("a login for analytics", [&] {
        const AnalyticsPlayer who = Player();
        Tell("a login", [&](IAnalyicsTracker& tracker) {
            tracker.TriggerEventLoginComplete(who.Uid, who.Name, std::to_string(who.Level));
        });
        // Tell has Guards of its own, so a tracker that failed at the login doesn't keep the day
        // from being marked.
        TriggerEventLogin7Day();
    });
}

// Facebook is left out here: it is told of the tutorial's end along with Hero_star3_lv0_5 in
// TriggerEvent, and would otherwise get it twice.
void AnalyticsHelper::TriggerEventTutorialCompleted() {
    Tell(
        "the tutorial's end", [](IAnalyicsTracker& tracker) { tracker.TriggerEventTutorialCompleted(); },
        /*withFacebook=*/false);
}
void AnalyticsHelper::TriggerEventAppLaunch() {
    Tell("the launch", [](IAnalyicsTracker& tracker) { tracker.TriggerEventAppLaunch(); });
}
// Facebook is left out here too: the achieved level it gets is the 50000 that goes with
// Power_50000.
void AnalyticsHelper::TriggerEventAchievedLevel(int32_t level) {
    Tell(
        "a level", [&](IAnalyicsTracker& tracker) { tracker.TriggerEventAchievedLevel(level); },
        /*withFacebook=*/false);
}
void AnalyticsHelper::TriggerEventPurchased(const PurchaseTrackInfo& trackInfo) {
    Tell("a purchase", [&](IAnalyicsTracker& tracker) { tracker.TriggerEventPurchased(trackInfo); });
}
void AnalyticsHelper::TriggerEventClickPurchase(const std::string& cost, const std::string& itemId) {
    Tell("a purchase click", [&](IAnalyicsTracker& tracker) { tracker.TriggerEventClickPurchase(cost, itemId); });
}
void AnalyticsHelper::TriggerEventSpentCredit(int32_t credit, const std::string& type) {
    Tell("spent credit", [&](IAnalyicsTracker& tracker) { tracker.TriggerEventSpentCredit(credit, type); });
}
void AnalyticsHelper::TriggerEventUserProperty(const UserPropertyTrackInfo& trackInfo) {
    Tell("user properties", [&](IAnalyicsTracker& tracker) { tracker.TriggerEventUserProperty(trackInfo); });
}

void AnalyticsHelper::TriggerEventSpeedUp(int32_t type, int32_t spend) {
    Guard("a speed-up for analytics", [&] {
        const AnalyticsPlayer who = Player();
        Tell("a speed-up", [&](IAnalyicsTracker& tracker) {
            tracker.TriggerEventSpeedUp(who.Level, who.MainBuildingLevel, type, spend);
        });
    });
}

// Works on its own copy, so the levels can be filled in without touching the caller's data.
// Whatever he put there is overwritten.
void AnalyticsHelper::TriggerEventPurchaseItem(PurchaseItemTrackInfo info) {
    Guard("a bought item for analytics", [&] {
        const AnalyticsPlayer who = Player();
        info.User_level = who.Level;
        info.Castle_level = who.MainBuildingLevel;
        Tell("a bought item", [&](IAnalyicsTracker& tracker) { tracker.TriggerEventPurchaseItem(info); });
    });
}

void AnalyticsHelper::TriggerEventAllianceHonorExchange(AllanceHonorExchangeInfo info) {
    Guard("an exchange of honor for analytics", [&] {
        const AnalyticsPlayer who = Player();
        info.User_level = who.Level;
        info.Castle_level = who.MainBuildingLevel;
        // This is the player's rank in the alliance, not a level of the alliance itself.
        info.Alliance_level = who.AllianceRank;
        Tell("an exchange of honor",
             [&](IAnalyicsTracker& tracker) { tracker.TriggerEventAllianceHonorExchange(info); });
    });
}

void AnalyticsHelper::TriggerEventAllianceScoreUsage(AllianceScoreUsageInfo info) {
    Guard("spent alliance score for analytics", [&] {
        info.Alliance_level = Player().AllianceRank;
        Tell("spent alliance score", [&](IAnalyicsTracker& tracker) { tracker.TriggerEventAllianceScoreUsage(info); });
    });
}

void AnalyticsHelper::TriggerEventCityEffectLog() {
    Guard("a city effect for analytics", [&] {
        const AnalyticsPlayer who = Player();
        Tell("a city effect",
             [&](IAnalyicsTracker& tracker) { tracker.TriggerEventCityEffectLog(who.Level, who.MainBuildingLevel); });
    });
}

// ---- milestones ----

// Once for each player.
void AnalyticsHelper::TriggerEventCommon(AnalyticsEvent type, bool condition) {
    // Leaves before anything is stored, so a milestone reached without a tracker stays open for a
    // later call.
    if (!condition || mTrackers.empty()) return;
    // The event's name followed by the player's id, such as Hero_star5_1 and 77. A second player
    // on the device gets his own report, and renaming an event makes it due again.
    const std::string key = EnumText(type) + Player().Uid;
    if (UserDefaultSecured::GetBoolForKey(key)) return;
    // Marked before it is reported, so an error in a tracker can't lead to a second report.
    Store(key, true);
    TriggerEvent(type);
}

// The first power, the first level of the main building and the first VIP level that come are only remembered, not
// reported. Stored files remember power and the building's level for the device, the VIP level for the account.

// At most one threshold a call, the lowest one that was crossed.
void AnalyticsHelper::TriggerEventPower(int64_t power) {
    const std::string key = "cache_power_trigger";
    if (mTrackers.empty() || Player().IsOfPreviousJapanChannel) return;  // the Japanese editions report no power
    // The store holds 32 bits: 5000000000 is capped to 2147483647 and doesn't wrap.
    const auto now = static_cast<int32_t>(std::min<int64_t>(power, INT32_MAX));
    const int32_t before = UserDefaultSecured::GetIntForKey(key);
    // Only a new highest power goes on, so falling and climbing back over a threshold isn't
    // reported again.
    if (before >= now) return;
    Store(key, now);
    if (before == 0) return;
    // From 40000 to 250000 this reports Power_50000 and leaves. The thresholds from 60000 to
    // 200000 are then passed over for good, because 250000 is already stored.
    for (const PowerMilestone& each : powers)
        if (before < each.power && now >= each.power) return TriggerEvent(each.event);
}

void AnalyticsHelper::TriggerEventMainBuildingLevel(int32_t level) {
    const std::string key = "catch_mb_level";
    if (mTrackers.empty()) return;
    const int32_t before = UserDefaultSecured::GetIntForKey(key);
    // Unlike power, the level is stored even when it fell, so a level reached anew is reported
    // anew.
    Store(key, level);
    if (before == 0 || before == level) return;
    for (const LevelMilestone& each : mainBuildingLevels) {
        // Only the exact level counts: from 6 straight to 12, the rows for 8 and 10 are skipped.
        if (each.level != level) continue;
        if (each.isAchieved) TriggerEventAchievedLevel(level);
        if (each.event != AnalyticsEvent::None) TriggerEvent(each.event);
    }
}

void AnalyticsHelper::TriggerEventVip(int32_t vipLevel) {
    const std::string key = "trigger_cache_vip_level";
    if (mTrackers.empty()) return;
    const int32_t before = UserDefaultSecured::GetIntForKeyWithUserId(key, noVipLevel);
    if (before >= vipLevel) return;
    UserDefaultSecured::SetIntForKeyWithUserId(key, vipLevel);
    if (before == noVipLevel) return;
    // Unlike power, each threshold on the way is reported: from 3 to 8 come Trigger_Vip4,
    // Trigger_Vip5 and Trigger_Vip8.
    for (const auto& [level, event] : vipLevels) TriggerEvent(event, before < level && vipLevel >= level);
}

void AnalyticsHelper::TriggerEventHero(const HeroTrackInfo& info) {
    const auto between = [](int32_t number, int32_t from, int32_t to) { return number >= from && number <= to; };
    // Some are reported only at exactly that number: if he skips it, they never are. The qS ones count in
    // pairs: the third hero of quality S is reported as qS_4.
    const std::pair<AnalyticsEvent, bool> milestones[] = {
        {AnalyticsEvent::Hero_star5_lv40_1, info.Num_star5_lv40 >= 1},
        {AnalyticsEvent::Hero_star3_lv0_5, info.Num_star3 >= 5},
        {AnalyticsEvent::Hero_star0_lv30_5, info.Num_lv30 >= 5},
        {AnalyticsEvent::Hero_star4_lv0_2, info.Num_star4 >= 2},
        {AnalyticsEvent::Hero_star5_1, info.Num_star5 == 1},
        {AnalyticsEvent::Hero_star5_2, info.Num_star5 == 2},
        {AnalyticsEvent::Hero_star5_3, info.Num_star5 == 3},
        {AnalyticsEvent::Hero_star5_4, info.Num_star5 >= 4},
        {AnalyticsEvent::Hero_qS_2, between(info.Num_qS, 1, 2)},
        {AnalyticsEvent::Hero_qS_4, between(info.Num_qS, 3, 4)},
        {AnalyticsEvent::Hero_qS_6, between(info.Num_qS, 5, 6)},
        {AnalyticsEvent::Hero_qS_8, between(info.Num_qS, 7, 8)},
        {AnalyticsEvent::Hero_qS_10, info.Num_qS >= 9},
        {AnalyticsEvent::Hero_qA_16, info.Num_qA >= 16},
        {AnalyticsEvent::Hero_OX_Star_2, info.Ox_star_2},
        {AnalyticsEvent::Hero_OX_Star_3, info.Ox_star_3},
    };
    // TriggerEventCommon drops what isn't reached and what this player already had, so the same
    // heroes can be passed in repeatedly. If Num_qS jumps from 2 to 7, Hero_qS_8 is reported and
    // Hero_qS_4 and Hero_qS_6 are skipped.
    for (const auto& [event, reached] : milestones) TriggerEventCommon(event, reached);
}

void AnalyticsHelper::TriggerEventCrazyRobot() { TriggerEventCommon(AnalyticsEvent::CrazyRobotActive_3, true); }

// Of the climbed tower, whose levels have ids from 101 on.
void AnalyticsHelper::TriggerEventRTS(int32_t level) {
    // 115 is the fifteenth level and 105 the fifth. Nothing is stored, so a repeated call reports
    // again.
    TriggerEvent(AnalyticsEvent::Trigger_RTS_15, level == 115);
    TriggerEvent(AnalyticsEvent::Trigger_RTS_5, level == 105);
}

// Once, when the player has come on each of his first seven days.
void AnalyticsHelper::TriggerEventLogin7Day() {
    constexpr int64_t days = 7;
    const AnalyticsPlayer who = Player();
    // One mark for each day: Login7Day_0_77 is the day on which player 77 registered.
    const auto keyOf = [&](int64_t day) { return Format("Login7Day_{0}_{1}", day, who.Uid); };
    // Shifted to local time before the midnight is taken, so that days change at local midnight
    // and not at that of UTC.
    const DateTime registered{TimeHelper::Utc2LocalTime(who.RegisterTimeInSec) * DateTime::Second};
    // Counts calendar days, not spans of 24 hours: for a player registered at 23:30, a login at
    // 00:10 is already on day 1.
    const int64_t today = (TimeHelper::GetNowTime().Midnight().ms - registered.Midnight().ms) / DateTime::Day;
    // Only today can be marked, so a missed day can't be made up. A clock set to a day before the
    // registration, or a login after day 6, marks nothing.
    if (today >= 0 && today < days && !UserDefaultSecured::GetBoolForKey(keyOf(today))) Store(keyOf(today), true);
    bool all = true;
    // The marks are read at each login, also after the seventh day, so a report that found no
    // tracker can still come later.
    for (int64_t day = 0; day < days; ++day) all = all && UserDefaultSecured::GetBoolForKey(keyOf(day));
    TriggerEventCommon(AnalyticsEvent::Login7Day, all);
}
