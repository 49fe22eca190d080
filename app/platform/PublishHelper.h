#pragma once
// The store or region that this package was made for.

#include <string>

namespace PublishHelper {

std::string ChannelId();
void SetChannelId(std::string channel);

bool IsKEL_ThirdChannel_Android_CN();  // one of the Chinese app stores
bool IsPreviousJapanChannel();

}  // namespace PublishHelper
