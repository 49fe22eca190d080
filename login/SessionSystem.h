#pragma once
// What the client knows of the signed-in user and of the line to his game server.

#include "app/KelSystemManager.h"
#include "foundation/utils/time/TimeHelper.h"
#include "net/SFSObject.h"

enum class EnumSFSErrorCode : int32_t {
    LOGIN_BAD_ZONENAME = 1,
    USER_IS_NOT_RECOGNIZED = 2,
    USER_IS_BANNED = 4,
    ZONE_IS_FULL = 5,
    USER_IS_ALREADY_LOGGED = 6,
    SERVER_IS_FULL = 7,
    ZONE_IS_INACTIVE = 8,
    IP_ADDRESS_IS_BANNED = 11,
    ZONE_IS_FULL_CANT_ADD_ROOMS_ANYMORE = 16,
    GENERIC_ERROR = 28,
    USER_IS_ALREADY_LOGOUT = 99,
    USER_IS_ALREADY_KICKED = 100,
    NET_WORK_ERROR = 500
};

// Why a login failed or ended.
struct KELLoginError {
    KELLoginError() = default;
    KELLoginError(EnumSFSErrorCode code, std::string_view message)  // "code|milliseconds", or a text
        : SFSErrorCode(code), KELErrorCode(message.substr(0, message.find('|'))) {}

    EnumSFSErrorCode SFSErrorCode{};
    std::string KELErrorCode;
};

// The server's time goes on by itself, whatever happens to the device's calendar.
class UserSession : public Counted, public IWorldClock {
public:
    std::string GameUid;

    void SetWorldTimestamp(int64_t ms);
    int64_t GetWorldTimestampInMilliSec() override;
    int32_t GetWorldTimeInSec() override { return static_cast<int32_t>(GetWorldTimestampInMilliSec() / 1000); }
    int32_t GetTomorrowTimeInSec() override { return 0; }

private:
    int64_t worldTimestamp = 0;
    double setAt = 0;
};

struct LoginSession {
    KELLoginError LoginError;
    bool IsBeKickedByPushUserOff = false;
    bool CheckCommandStringValue = false;  // texts count in a command's digest
};

class SessionSystem : public KelBaseSystem {
public:
    explicit SessionSystem(KelSystemManager& manager);

    UserSession& User() { return *user; }
    LoginSession& LoginSessioner() { return loginSession; }
    void ParseLoginData(const SFSObject& data);  // of the server's login reply

private:
    Ref<UserSession> user = Make<UserSession>();
    LoginSession loginSession;
};
