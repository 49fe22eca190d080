#pragma once
// The store or region that this package was made for.

#include <string>

namespace PublishHelper {

std::string ChannelId();
void SetChannelId(std::string channel);

bool IsKEL_IOS_CN();
bool IsKEL_Android_CN();
bool IsKEL_ThirdChannel_Android_CN();  // one of the Chinese app stores
bool IsKEL_CN_Channel();               // any of them, unless it plays on the global servers
bool IsCovertKEL_IOS_CN2Global();      // the player moved the Chinese iOS build to the global servers
bool IsGooglePlayBeta();
bool IsPreviousJapanChannel();

}  // namespace PublishHelper
