#pragma once
// The errors with which a login fails or ends: from the connection, the game server, and the services used before it.

#include <cstdint>
#include <string>
#include <string_view>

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

struct KELLoginError {
    KELLoginError() = default;
    KELLoginError(EnumSFSErrorCode code, std::string_view message)  // "code|milliseconds", or a text
        : SFSErrorCode(code), KELErrorCode(message.substr(0, message.find('|'))) {}

    EnumSFSErrorCode SFSErrorCode{};
    std::string KELErrorCode;
};

// Results of the services that look up on which server an account plays, and that server's status.
enum class EnumServerStatusCode : int32_t {
    NORMAL = 0,
    Server_Is_Maintenance = 1,
    ZONE_IS_BAD_OR_MERGED = 10,
    OnlineTestFinished = 11,
    OnlineTestFinished_NeedUpgrade = 12,
    OnlineTestNotStartYet = 13,
    OnlineFirstTestNotStartYet = 14,
    NetError = 404,
    GslRecvError = 405,  // the list of servers came, but is unreadable
    GssRecvError = 406   // the same for the status of his server
};

struct ServerStatusError {
    EnumServerStatusCode ServerStatusCode{};
    std::string ErrorMessage;
};
