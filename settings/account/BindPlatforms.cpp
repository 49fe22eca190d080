/*
 * Maps each platform to its row in one constant table and builds the texts and storage keys of an
 * account from that row. SpecOf is the way from an enum value to its row, and the functions for
 * names, buttons and stored keys go through it. GetBindPlatform goes the other way, from the
 * server's word to the enum value. An account counts as bound while its user id isn't empty, and
 * this decides both its button's text and whether its name is stored.
 */
#include "settings/account/BindPlatforms.h"

#include <algorithm>
#include <iterator>

#include "app/localization/Lang.h"
#include "app/localization/LocalizationService.h"
#include "engine/text/Parse.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"

namespace {

using Platform = EnumBindPlatform;

// The buttons' texts: 105231 is "sign-in", 105232 "sign-out".
// clang-format off
constexpr BindPlatformSpec specs[] = {
    {Platform::NonePlatform, "NonePlatform", "", "", "", "", ""},
    {Platform::FaceBook, "FaceBook", "", "105269", "new_facebook", "105287", "facebook_unbind", "facebook_account",
     "Facebook", "login", "logout", "isInitialized", "165389"},  // "{0} can't be reached from this device."
    {Platform::GooglePlay, "GooglePlay", "", "105270", "google_icon", "105270 105231", "105270 105232", nullptr,
     "GooglePlay", "login", "logout", "isSupported"},
    {Platform::AppStore, "AppStore", "", "113900", "icon_game-center2", "113900 105231", "113900 105232"},
    {Platform::WeiXin, "WeiXin", "weixin", "wechat_uid_lbl", "icon_wechat", "wechat_bind", "wechat_unbind", nullptr,
     "com.petrel.sdk.WechatSdkLoader", "WXLogin", nullptr, "IsWXAppInstalled", "wechat_not_installed"},
    {Platform::WeiBo, "WeiBo", "weibo", "113969", "weibo", "113971", "113972", nullptr,
     "com.petrel.sdk.SinaSdkLoader", "SinaLogin", "SinaLogout"},
    {Platform::VK_RU, "VK_RU", "vk", "vk_name", "icon_vk_general", "114029", "114030", nullptr,
     "com.petrel.notifylib.VKLoginHelper", "VKLogin", "VKLogout"},
    {Platform::Twitter, "Twitter", "twitter", "twitter_text2", "icon_Twitter", "twitter_account1", "twitter_account2",
     nullptr, "com.petrel.sdk.TwitterSdkLoader", "TwitterLogin"},
    {Platform::Line, "Line", "line", "line_text", "icon_Line", "line_account1", "line_account2", nullptr,
     "com.petrel.sdk.LineSdkLoader", "LineLogin"},
    {Platform::Glacier, "Glacier", "glacier", "glacier_account_name", "new_glacier", "glacier_account_name 105231",
     "glacier_account_name 105232", "glacier_account_title"},
    {Platform::AppleAccount, "AppleAccount", "appleaccount", "apple_store_name", "new_appleaccount", "AppleAccount_1",
     "AppleAccount_2", "AppleAccount_3"},  // "Unbind Apple", "Go to an Apple account"
};
// clang-format on

}  // namespace

// The first row doubles as the answer for values without a row, so NonePlatform must stay first.
// The reference points into the constant table and stays valid.
const BindPlatformSpec& BindAccountSpec::SpecOf(EnumBindPlatform platform) {
    const auto found = std::ranges::find(specs, platform, &BindPlatformSpec::Platform);
    return found == std::end(specs) ? specs[0] : *found;
}

// The match is exact and uses ServerKey, not Key: "weixin" gives WeiXin, but "WeiXin" gives
// NonePlatform. Rows with an empty ServerKey can't be found this way.
EnumBindPlatform BindAccountSpec::GetBindPlatform(const std::string& serverKey) {
    for (const BindPlatformSpec& spec : specs)
        if (!serverKey.empty() && serverKey == spec.ServerKey) return spec.Platform;
    return Platform::NonePlatform;
}

std::string BindAccountSpec::TextOf(const char* keys) {
    std::string text;
    // "105270 105231" gives the text of 105270, a blank and the text of 105231. The blank depends
    // on the text so far, so none stands in front, and an empty list gives an empty text.
    for (const std::string_view key : Split(keys, ' '))
        if (!key.empty()) text += (text.empty() ? "" : " ") + Lang::GetString(std::string(key));
    return text;
}

std::string BindAccountSpec::GetBindPlatformName(EnumBindPlatform platform) { return TextOf(SpecOf(platform).Name); }

std::string BindAccountSpec::GetBindPlatformFailedMsg(EnumBindPlatform platform) {
    // Two platforms have whole messages of their own; the others put their name into a shared one.
    if (platform == Platform::WeiXin)  // this account belongs to another game: he is to take another one
        return "您的微信帐号已经绑定了本游戏的其他游戏进度，无法与当前进度关联，请使用其他微信帐号。";
    if (platform == Platform::WeiBo) return Lang::GetString(4100020);  // "This Weibo account belongs to another..."
    const std::string name = GetBindPlatformName(platform);
    return Lang::GetString("twitter_error2", name);  // "{0}: this account belongs to another game..."
}

// ---- an account ----

AccountBindData::AccountBindData(EnumBindPlatform platform, std::string userId, std::string userName, std::string token)
    : Platform(platform),
      PlatformUserId(std::move(userId)),
      PlatformUserName(std::move(userName)),
      PlatformToken(std::move(token)) {}

std::string AccountBindData::GetBindBtnText() const {
    const BindPlatformSpec& spec = BindAccountSpec::SpecOf(Platform);
    return BindAccountSpec::TextOf(IsBound() ? spec.UnbindText : spec.BindText);
}

std::string AccountBindData::StoreKey() const {
    // User "42" on Line gives "Line_42". Changing a Key in the table would lose the names already
    // stored under it.
    return BindAccountSpec::SpecOf(Platform).Key + ("_" + PlatformUserId.Value());
}

void AccountBindData::SavePlatformUserName2Local() const {
    // Without an id the key would end at the "_" and belong to no account.
    if (!IsBound()) return;
    UserDefaultSecured::SetStringForKey(StoreKey(), PlatformUserName);
    UserDefaultSecured::Flush();
}

std::string AccountBindData::GetPlatformUserNameInLocal() const {
    return UserDefaultSecured::GetStringForKey(StoreKey());
}
