// SessionSystem's part for the user: who he is, in which kingdom, and what time it is there.

#include "app/localization/Lang.h"
#include "engine/core/Log.h"
#include "engine/device/PhoneBridge.h"
#include "engine/text/Parse.h"
#include "engine/time/Clock.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "login/session/SessionSystem.h"
#include "ui/core/UIManager.h"

// Returns false when data holds no "user" object. By then the version and the day's boundary have
// been taken, while the user's own fields stay as they were.
bool UserSession::ParseOnInit(const SFSObject& data) {
    // Kept before Take writes the new boundary over it, as the check below compares the two.
    const int32_t dayEnd = mNextDayStart;
    data.Take("regVersion", RegClientVersion).Take("tomorrow", mNextDayStart);
    // Whoever gets his line back at midnight hears of the next end before this day's has been announced.
    if (dayEnd > 0 && mNextDayStart > dayEnd && GetWorldTimeInSec() >= dayEnd) Tomorrow.SetValueAndForceNotify(true);
    const SFSObject user = data.GetSFSObject("user");
    if (!user) return false;
    user.Read("uuid", UUID).Read("uid", GameUid).Read("is_eo", IsEO).Read("bindFlag", IsBindFlag);
    user.Take("inviCode", InviteCode).Read("serverId", CurrentServerId).Read("regCountry", RegCountry);
    user.Read("officer", Officer);
    RegisterTimeInSec = user.EnsureGetLong("registerTime") / 1000;
    UserDefaultSecured::SetUserGameUid(GameUid);
    Guard("naming the player to the crash reporter",
          [&] { PhoneBridge::Call("CrashReporter", "addSceneData", {"GameUid", GameUid}); });

    // Needs CurrentServerId from above, which becomes SelfServerId when he isn't visiting.
    ParseVisit(user);
    // Without "src_server_id" ParseVisit changes nothing. Zero then means that no home is known
    // yet; a home known from earlier stays.
    if (SelfServerId == 0) SelfServerId = CurrentServerId;
    if (SFSValue end = user.GetData("month_time")) MonthEndTime = end.ToLong() / 1000;
    if (SFSValue end = user.GetData("next_month_time")) NextMonthEndTime = end.ToLong() / 1000;
    return true;
}

void UserSession::ParseVisit(const SFSObject& user) {
    const SFSValue home = user.GetData("src_server_id");
    if (!home) return;
    const bool isVisiting = home.ToInt() >= 1;
    if (isVisiting) {
        SelfServerId = CrossServerSrcServerId = home.ToInt();
        user.Read("cross_server_status", CrossServerState).Read("planetId", RoomId);
    } else {
        // This object stays when he crosses quickly, so that it has to forget his visit.
        CrossServerState = EnumCrossServerState::None;
        CrossServerSrcServerId = CrossServerEndTimestampInSec = -1;
        SelfServerId = CurrentServerId;
    }
    // Divided before it is narrowed: 1,700,000,000,000 ms wouldn't fit into 32 bits, but
    // 1,700,000,000 s does.
    if (SFSValue end = user.GetData("cross_return_time"))
        CrossServerEndTimestampInSec = static_cast<int32_t>(end.ToLong() / 1000);
}

void UserSession::SetWorldTimestamp(int64_t ms) {
    mWorldTimestamp = ms;
    mTimestampTakenAt = Clock::RealTime();
}

// Adds the real time passed since the stamp was taken: 1,000,000 ms taken at second 50 gives
// 1,002,500 at 52.5. Until a stamp is set, the device's own time serves.
int64_t UserSession::GetWorldTimestampInMilliSec() {
    if (!mWorldTimestamp) return TimeHelper::GetLocalTimestampInMilliSec();
    return mWorldTimestamp + static_cast<int64_t>((Clock::RealTime() - mTimestampTakenAt) * 1000);
}

// The call that finds the boundary passed still returns the old one; the next call returns the
// new. Each call moves it by one day at most.
int32_t UserSession::GetTomorrowTimeInSec() {
    int32_t boundary = mNextDayStart;
    if (boundary > 0 && GetWorldTimeInSec() > boundary) {
        // Moved before the notification, so that a listener who asks again compares with the new
        // boundary.
        mNextDayStart += TimeHelper::ONE_DAY;
        Tomorrow.SetValueAndForceNotify(true);
    }
    return boundary;
}

bool UserSession::CheckCrossServerState(bool showTip) const {
    // "This works only in your own kingdom."
    if (showTip && IsInAnyCrossServerState()) UIManager::CreateToast(Lang::GetString("E17003"));
    return IsInAnyCrossServerState();
}

// Compares number by number: 1.10.0 is above 1.9.5, though as text it would be below. Fewer than
// three numbers on either side give false.
bool UserSession::CheckRegVersion(const std::string& version) const {
    std::vector<int32_t> registered = ParseNumbers(RegClientVersion, '.'), wanted = ParseNumbers(version, '.');
    if (registered.size() < 3 || wanted.size() < 3) return false;
    registered.resize(3);
    wanted.resize(3);
    return registered >= wanted;
}
