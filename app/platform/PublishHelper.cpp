#include "app/platform/PublishHelper.h"

#include "app/platform/PlatformHelper.h"
#include "engine/core/Slot.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"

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
bool PublishHelper::IsKEL_IOS_CN() { return IsOneOf({"kel_appstore_cn"}); }
bool PublishHelper::IsKEL_Android_CN() { return IsOneOf({"kel_android_cn"}); }
bool PublishHelper::IsKEL_CN_Channel() {
    return IsKEL_Android_CN() || IsKEL_ThirdChannel_Android_CN() || (IsKEL_IOS_CN() && !IsCovertKEL_IOS_CN2Global());
}
bool PublishHelper::IsCovertKEL_IOS_CN2Global() { return UserDefaultSecured::GetBoolForKey("KEL_IOS_CN_2_Global"); }
bool PublishHelper::IsGooglePlayBeta() { return IsOneOf({"qv_kel_beta"}); }
bool PublishHelper::IsPreviousJapanChannel() { return IsOneOf({"kel_appstore_jp", "qv_kel_jp"}); }
