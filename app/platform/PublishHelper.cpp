#include "app/platform/PublishHelper.h"

#include "app/platform/PlatformHelper.h"
#include "engine/core/Slot.h"

namespace {

Slot<std::string> channelId;

bool IsOneOf(std::initializer_list<const char*> channels) {
    const std::string current = PublishHelper::ChannelId();
    for (const char* each : channels)
        if (current == each) return true;
    return false;
}

}  // namespace

std::string PublishHelper::ChannelId() {
    if (channelId->empty()) *channelId = PlatformHelper::GetPublishChannel();
    return *channelId;
}
void PublishHelper::SetChannelId(std::string channel) { *channelId = std::move(channel); }

bool PublishHelper::IsKEL_ThirdChannel_Android_CN() {
    return IsOneOf({"kel_cn_oppo", "kel_cn_vivo", "kel_cn_huawei", "kel_cn_uc", "kel_cn_tencent", "kel_cn_baidu",
                    "kel_cn_mi", "kel_cn_tt", "kel_cn_bili", "kel_win_qh360"});
}
bool PublishHelper::IsPreviousJapanChannel() { return IsOneOf({"kel_appstore_jp", "qv_kel_jp"}); }
