#pragma once
// What a desktop game launcher tells about the player on the command line: uid:123 auth_key:k extraInfo:a
// Only the uid is used, to log him in.

#include <string>

struct QHCommandModel {
    std::string Uid, AuthKey, ExtraInfo, OtherInfo;
};

namespace QH360SDKHelper {
QHCommandModel GetQHCommandModel();
}
