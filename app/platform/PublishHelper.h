#pragma once
// The store or region that this package was made for.

#include <string>

// The channels, as packages name them.
namespace PublishChannelConstant {

// ---- Chinese app stores ----
constexpr const char* PUBLISH_KEL_VIVO = "kel_cn_vivo";
constexpr const char* PUBLISH_KEL_HUAWEI = "kel_cn_huawei";
constexpr const char* PUBLISH_KEL_OPPO = "kel_cn_oppo";
constexpr const char* PUBLISH_KEL_LENOVO = "kel_cn_lenovo";
constexpr const char* PUBLISH_KEL_COOLPAD = "kel_cn_coolpad";
constexpr const char* PUBLISH_KEL_BAIDU = "kel_cn_baidu";
constexpr const char* PUBLISH_KEL_TENCENT = "kel_cn_tencent";
constexpr const char* PUBLISH_KEL_360 = "kel_cn_360";  // only some decorations ask for it
constexpr const char* PUBLISH_KEL_GIONEE = "kel_cn_gionee";
constexpr const char* PUBLISH_KEL_UC = "kel_cn_uc";
constexpr const char* PUBLISH_KEL_4399 = "kel_cn_4399";
constexpr const char* PUBLISH_KEL_XiaoMi = "kel_cn_mi";
constexpr const char* PUBLISH_KEL_TT = "kel_cn_tt";
constexpr const char* PUBLISH_KEL_BiLiBiLi = "kel_cn_bili";
constexpr const char* PUBLISH_KEL_WINDOWS_QH360 = "kel_win_qh360";

// ---- the game's own Chinese builds ----
constexpr const char* PUBLISH_KEL_CN = "kel_cn";
constexpr const char* PUBLISH_KEL_IOS_CN = "kel_appstore_cn";
constexpr const char* PUBLISH_KEL_Android_CN = "kel_android_cn";

// ---- the world ----
constexpr const char* PUBLISH_KEL_IOS_37GAME = "kel_appstore_37game";
constexpr const char* PUBLISH_KEL_37GAME = "qv_kel_37game";
constexpr const char* PUBLISH_KEL_37GAME_PLATFORM = "kel_37game_platform";
constexpr const char* PUBLISH_KEL_DeveloperTest = "qv_ivo_gp";
constexpr const char* PUBLISH_KEL_IOS = "kel_appstore";
constexpr const char* PUBLISH_KEL_IOS_JP = "kel_appstore_jp";
constexpr const char* PUBLISH_KEL_GP = "de_rered_or";
constexpr const char* PUBLISH_KEL_GP_JP = "qv_kel_jp";
constexpr const char* PUBLISH_KEL_GP_BETA = "qv_kel_beta";
constexpr const char* PUBLISH_KEL_AMAZON = "amazon";
constexpr const char* PUBLISH_KEL_SAMSUNG = "qv_kel_samsung";
constexpr const char* PUBLISH_KEL_GLOBAL_HUAWEI = "qv_kel_huawei";

}  // namespace PublishChannelConstant

namespace PublishHelper {

std::string ChannelId();
void SetChannelId(std::string channel);
void Revert2PlatformChannel();
std::string ChannelName();  // the store's name for the player; empty for most

// ---- one channel ----
bool IsKEL_IOS();
bool IsKEL_IOS_CN();
bool IsKEL_Android_CN();
bool IsKEL_CN();
bool IsKEL_Android_HUAWEI_CN();
bool IsKEL_Android_OPPO_CN();
bool IsKEL_Android_VIVO_CN();
bool IsKEL_Android_UC_CN();
bool IsKEL_Android_YYB_CN();
bool IsKEL_Android_BaiDu_CN();
bool IsKEL_Android_XiaoMi_CN();
bool IsKEL_Android_TT_CN();
bool IsKEL_Android_BiLiBiLi_CN();
bool IsKEL_Android_HUAWEI_GLOBAEL();
bool IsAmazon();
bool IsGooglePlayBeta();

// ---- groups ----
bool IsGooglePlay();
bool CanBindGooglePlay();              // Google's own builds, Samsung's, and Huawei's outside China
bool IsKEL_ThirdChannel_Android_CN();  // one of the Chinese app stores, except "kel_cn_360"
bool IsKEL_CN_Channel();  // those, "kel_android_cn", and the iOS build until it moves to the global servers
bool IsPreviousJapanChannel();
bool IsGlobalForJapanChannel();        // a Japanese player's global iOS or Google build
bool IsJapanChannel();                 // both
bool IsJapanChannelAndGloablJPLang();  // also for all who read Japanese in the global iOS and Google builds
bool IsKEL_CN_LEGAL();                 // the Chinese iOS build, once the server lets him bind his WeChat account
bool IsChinaChannel();  // "37game", and all who read simplified Chinese: so a Chinese store needs no entry here

// ---- a Chinese build that the player moved to the global servers ----
void CovertKEL_IOS_CN2Global();
bool IsCovertKEL_IOS_CN2Global();
void RevertKEL_IOS_CN_2Global();
void Revert2KEL_IOS_CN_FixedAccount();  // the account of the platform itself, on the Chinese servers
bool IsIOSCN_AndUnConnect_IOSGlobal();
void CovertKEL_ThirdChannel_CN_CN2Global();
bool IsCovertKEL_ThirdChannel_CN_CN2Global();
void RevertKEL_ThirdChannel_CN_2Global();

// The link that opened the program; it stays until it is set to empty.
std::string DeepLinkUrlStr();
void SetDeepLinkUrlStr(std::string link);

}  // namespace PublishHelper
