/*
 * Tells which store or region the package belongs to, and derives from it which rules apply.
 * Nearly all questions compare ChannelId, which is taken from the phone on first use and can be
 * replaced by SetChannelId. Some groups also depend on the language, the player's data or a saved
 * flag, so their answers can change during a run and shouldn't be kept. The rest moves Chinese
 * builds between the Chinese and the global servers, and holds the link that opened the program.
 */
#include "app/platform/PublishHelper.h"

#include <algorithm>

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "app/localization/LocalizationService.h"
#include "app/platform/PlatformHelper.h"
#include "engine/core/Slot.h"
#include "engine/device/Device.h"
#include "engine/device/PhoneBridge.h"
#include "engine/text/Parse.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "login/channels/ThirdChannelLogin.h"
#include "login/session/DeviceInfoSystem.h"
#include "net/NetConfig.h"
#include "player/PlayerSystem.h"
#include "player/models/PlayerModel.h"

using namespace PublishChannelConstant;

namespace {

constexpr const char *iosToGlobal = "KEL_IOS_CN_2_Global", *storeToGlobal = "KEL_ThirdChannel_CN_2_Global",
                     *androidActivity = "com.petrel.notifylib.GameActivity";

struct Channel {
    std::string id, deepLink;
};
// Both texts start empty, which means "not asked yet": ChannelId and DeepLinkUrlStr fetch them
// when needed.
Slot<Channel> channel;

bool IsOneOf(std::initializer_list<const char*> channels) {
    const std::string current = PublishHelper::ChannelId();
    return std::any_of(channels.begin(), channels.end(), [&](const char* each) { return current == each; });
}

// Flushed at once, so that the player's move between servers isn't lost if the program ends soon
// after.
void SaveFlag(const char* key, bool value) {
    UserDefaultSecured::SetBoolForKey(key, value);
    UserDefaultSecured::Flush();
}

// The Google beta and the former Japanese packages don't count here, even when shown in Japanese.
bool IsGlobalInJapanese() {
    return IsOneOf({PUBLISH_KEL_GP, PUBLISH_KEL_IOS}) && LocalizationService::Instance().IsJapanese();
}

}  // namespace

namespace PublishHelper {

std::string ChannelId() {
    if (channel->id.empty()) Revert2PlatformChannel();
    return channel->id;
}
// Holds until Revert2PlatformChannel. An empty id has the same effect as reverting, since
// ChannelId then fetches the phone's again.
void SetChannelId(std::string id) { channel->id = std::move(id); }
void Revert2PlatformChannel() { channel->id = PlatformHelper::GetPublishChannel(); }
std::string ChannelName() {
    if (IsGooglePlay()) return Lang::GetString("105270");  // "Google Play"
    return IsAmazon() ? "Amazon" : "";
}

bool IsKEL_IOS() { return ChannelId() == PUBLISH_KEL_IOS; }
bool IsKEL_IOS_CN() { return ChannelId() == PUBLISH_KEL_IOS_CN; }
bool IsKEL_Android_CN() { return ChannelId() == PUBLISH_KEL_Android_CN; }
bool IsKEL_CN() { return ChannelId() == PUBLISH_KEL_CN; }
bool IsKEL_Android_HUAWEI_CN() { return ChannelId() == PUBLISH_KEL_HUAWEI; }
bool IsKEL_Android_OPPO_CN() { return ChannelId() == PUBLISH_KEL_OPPO; }
bool IsKEL_Android_VIVO_CN() { return ChannelId() == PUBLISH_KEL_VIVO; }
bool IsKEL_Android_UC_CN() { return ChannelId() == PUBLISH_KEL_UC; }
bool IsKEL_Android_YYB_CN() { return ChannelId() == PUBLISH_KEL_TENCENT; }
bool IsKEL_Android_BaiDu_CN() { return ChannelId() == PUBLISH_KEL_BAIDU; }
bool IsKEL_Android_XiaoMi_CN() { return ChannelId() == PUBLISH_KEL_XiaoMi; }
bool IsKEL_Android_TT_CN() { return ChannelId() == PUBLISH_KEL_TT; }
bool IsKEL_Android_BiLiBiLi_CN() { return ChannelId() == PUBLISH_KEL_BiLiBiLi; }
bool IsKEL_Android_HUAWEI_GLOBAEL() { return ChannelId() == PUBLISH_KEL_GLOBAL_HUAWEI; }
bool IsAmazon() { return ChannelId() == PUBLISH_KEL_AMAZON; }
bool IsGooglePlayBeta() { return ChannelId() == PUBLISH_KEL_GP_BETA; }

bool IsGooglePlay() { return IsOneOf({PUBLISH_KEL_GP, PUBLISH_KEL_GP_JP, PUBLISH_KEL_GP_BETA}); }
bool CanBindGooglePlay() { return IsGooglePlay() || IsOneOf({PUBLISH_KEL_SAMSUNG, PUBLISH_KEL_GLOBAL_HUAWEI}); }
bool IsKEL_ThirdChannel_Android_CN() {
    return IsOneOf({PUBLISH_KEL_OPPO, PUBLISH_KEL_VIVO, PUBLISH_KEL_HUAWEI, PUBLISH_KEL_UC, PUBLISH_KEL_TENCENT,
                    PUBLISH_KEL_BAIDU, PUBLISH_KEL_XiaoMi, PUBLISH_KEL_TT, PUBLISH_KEL_BiLiBiLi,
                    PUBLISH_KEL_WINDOWS_QH360});
}
// For "kel_appstore_cn" this is true until the iOS flag is saved and false afterwards, whereas a
// store build such as "kel_cn_oppo" stays in the group even after its own move.
bool IsKEL_CN_Channel() {
    return IsKEL_Android_CN() || IsKEL_ThirdChannel_Android_CN() || IsIOSCN_AndUnConnect_IOSGlobal();
}
bool IsPreviousJapanChannel() { return IsOneOf({PUBLISH_KEL_IOS_JP, PUBLISH_KEL_GP_JP}); }
bool IsJapanChannelAndGloablJPLang() { return IsPreviousJapanChannel() || IsGlobalInJapanese(); }
// False until the systems and the player exist, so the same device can get another answer after
// the login than before it.
bool IsGlobalForJapanChannel() {
    Ptr<PlayerSystem> player = HasSystems() ? Systems().Player() : nullptr;
    return IsGlobalInJapanese() && player != nullptr && player->PlayerInfo.RegisterCountry == "JP";
}
bool IsJapanChannel() { return IsPreviousJapanChannel() || IsGlobalForJapanChannel(); }
bool IsKEL_CN_LEGAL() {
    Ptr<PlayerSystem> player = HasSystems() ? Systems().Player() : nullptr;
    return IsKEL_IOS_CN() && player != nullptr && player->Bind_Weixin.Value();
}
// The language alone can decide this: a "kel_appstore" build in simplified Chinese counts too.
bool IsChinaChannel() {
    return IsOneOf({PUBLISH_KEL_37GAME, PUBLISH_KEL_37GAME_PLATFORM, PUBLISH_KEL_IOS_37GAME}) ||
           LocalizationService::Instance().IsSimpleChinese();
}

void CovertKEL_IOS_CN2Global() {
    NetConfig::Instance().SetTargetServer(EnumTargetServer::Product);
    SaveFlag(iosToGlobal, true);
}
bool IsCovertKEL_IOS_CN2Global() { return UserDefaultSecured::GetBoolForKey(iosToGlobal); }
void RevertKEL_IOS_CN_2Global() { SaveFlag(iosToGlobal, false); }
// Clears the flag, sets up the network configuration again, and then restores the device's id.
// Unlike the questions about the player above, it uses the systems without testing for them, so it
// may be called only once they exist.
void Revert2KEL_IOS_CN_FixedAccount() {
    RevertKEL_IOS_CN_2Global();
    NetConfig::Instance().InitializeOnLoad();
    Systems().DeviceInfo()->RevertDeviceId();
}
bool IsIOSCN_AndUnConnect_IOSGlobal() { return IsKEL_IOS_CN() && !IsCovertKEL_IOS_CN2Global(); }
void CovertKEL_ThirdChannel_CN_CN2Global() {
    NetConfig::Instance().SetTargetServer(EnumTargetServer::Product);
    SaveFlag(storeToGlobal, true);
}
bool IsCovertKEL_ThirdChannel_CN_CN2Global() { return UserDefaultSecured::GetBoolForKey(storeToGlobal); }
// In a release build with DonotCheckAuth and the flag both true, the server stays Product and the
// flag is kept, so another relogin gets the same result. If either is false, the server becomes
// Android_CN and the flag is cleared. A debug build only clears the flag.
void RevertKEL_ThirdChannel_CN_2Global() {
    if (!Device::IsDebugBuild()) {  // developers keep the server that they have chosen
        // A relogin stays on the global servers, a new start begins on the Chinese ones.
        const bool stays = ThirdChannelLoginHelper::DonotCheckAuth() && IsCovertKEL_ThirdChannel_CN_CN2Global();
        NetConfig::Instance().SetTargetServer(stays ? EnumTargetServer::Product : EnumTargetServer::Android_CN);
        if (stays) return;
    }
    SaveFlag(storeToGlobal, false);
}

std::string DeepLinkUrlStr() {
    // A reference, not a copy: SetDeepLinkUrlStr writes to the same text, so the return below
    // gives the fresh link.
    std::string& link = channel->deepLink;
    if (link.empty()) SetDeepLinkUrlStr(PhoneBridge::Call(androidActivity, "GetDeepLinkURL").ToText());
    return link;
}
void SetDeepLinkUrlStr(std::string link) {
    // The phone gives it as JSON, in which "/" may be written "\/".
    link = Replaced(std::move(link), "\\/", "/");
    // Has to be worked out before the move overwrites the old link. The phone is told only when a
    // link that was there goes away; otherwise DeepLinkUrlStr, which asks again while the text is
    // empty, would get the used link back. An empty answer on an already empty link sends nothing.
    bool isCleared = link.empty() && !channel->deepLink.empty();
    channel->deepLink = std::move(link);
    if (isCleared) PhoneBridge::Call(androidActivity, "SetDeepLinkURLEmpty");
}

}  // namespace PublishHelper
