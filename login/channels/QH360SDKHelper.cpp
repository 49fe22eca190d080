/*
 * Fills a QHCommandModel from the launch arguments, each split at its colon into key and value.
 */
#include "login/channels/QH360SDKHelper.h"

#include "engine/core/Log.h"
#include "engine/device/Device.h"
#include "engine/text/Parse.h"

namespace {

std::string QHCommandModel::* FieldOf(std::string_view key) {
    if (key == "auth_key") return &QHCommandModel::AuthKey;
    if (key == "uid") return &QHCommandModel::Uid;
    if (key == "extraInfo") return &QHCommandModel::ExtraInfo;
    return &QHCommandModel::OtherInfo;
}

}  // namespace

QHCommandModel QH360SDKHelper::GetQHCommandModel() {
    QHCommandModel model;
    for (const std::string& argument : Device::Facts().arguments) {
        const auto parts = Split(argument, ':');
        // An argument without a colon is skipped. Unknown keys share OtherInfo, where the last one
        // stays; uid:123 sets Uid to 123.
        if (parts.size() >= 2) model.*FieldOf(parts[0]) = parts[1];
    }
    Log::Info("QHCommandModel Uid:{0} ExtraInfo:{1} OtherInfo:{2}", model.Uid, model.ExtraInfo, model.OtherInfo);
    return model;
}
