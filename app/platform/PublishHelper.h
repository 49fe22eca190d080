#pragma once
// The store or region that this package was made for.

#include <string>

namespace PublishHelper {

std::string ChannelId();
void SetChannelId(std::string channel);
void Revert2PlatformChannel();
std::string ChannelName();  // as the player knows the store; empty for most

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
bool CanBindGooglePlay();
bool IsKEL_ThirdChannel_Android_CN();  // one of the Chinese app stores
bool IsKEL_CN_Channel();               // any of them, unless it plays on the global servers
bool IsPreviousJapanChannel();
bool IsJapanChannel();  // also a Japanese who plays on the global servers
bool IsJapanChannelAndGloablJPLang();
bool IsChinaChannel();  // also whoever reads simplified Chinese

// ---- a Chinese build that the player moved to the global servers ----
void CovertKEL_IOS_CN2Global();
bool IsCovertKEL_IOS_CN2Global();
void RevertKEL_IOS_CN_2Global();
void Revert2KEL_IOS_CN_FixedAccount();  // the platform's own, on the Chinese servers
bool IsIOSCN_AndUnConnect_IOSGlobal();
void CovertKEL_ThirdChannel_CN_CN2Global();
bool IsCovertKEL_ThirdChannel_CN_CN2Global();
void RevertKEL_ThirdChannel_CN_2Global();

// The link that woke the program; it stays until it is set empty.
std::string DeepLinkUrlStr();
void SetDeepLinkUrlStr(std::string link);

}  // namespace PublishHelper
