#include "login/channels/QH360SDKHelper.h"

#include "engine/core/Log.h"
#include "engine/device/Device.h"
#include "engine/text/Parse.h"

QHCommandModel QH360SDKHelper::GetQHCommandModel() {
    QHCommandModel model;
    for (const std::string& argument : Device::Facts().arguments) {
        const auto parts = Split(argument, ':');
        if (parts.size() < 2) continue;
        std::string& value = parts[0] == "auth_key"    ? model.AuthKey
                             : parts[0] == "uid"       ? model.Uid
                             : parts[0] == "extraInfo" ? model.ExtraInfo
                                                       : model.OtherInfo;
        value = parts[1];
    }
    Log::Info("QHCommandModel Uid:{0} ExtraInfo:{1} OtherInfo:{2}", model.Uid, model.ExtraInfo, model.OtherInfo);
    return model;
}
