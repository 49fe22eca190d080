/*
 * Keeps the server's time running from the value in the login reply, and hands this clock to
 * TimeHelper.
 */
#include "login/SessionSystem.h"

#include "engine/time/Clock.h"

void UserSession::SetWorldTimestamp(int64_t ms) {
    worldTimestamp = ms;
    setAt = Clock::RealTime();
}

int64_t UserSession::GetWorldTimestampInMilliSec() {
    // A stored 0 means no time is known and stays 0; 5000 set 2.5 seconds ago gives 7500.
    return worldTimestamp ? worldTimestamp + static_cast<int64_t>((Clock::RealTime() - setAt) * 1000) : 0;
}

SessionSystem::SessionSystem(KelSystemManager& manager) : KelBaseSystem(manager) { TimeHelper::SetWorldClock(user); }

void SessionSystem::ParseLoginData(const SFSObject& data) {
    loginSession.IsBeKickedByPushUserOff = false;
    if (data.ContainsKey("server_time")) user->SetWorldTimestamp(data.EnsureGetLong("server_time"));
    data.Take("check_string_value", loginSession.CheckCommandStringValue);
}
