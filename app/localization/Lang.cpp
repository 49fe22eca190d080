#include "app/localization/Lang.h"

#include "app/localization/LocalizationService.h"

std::string Lang::GetString(std::string_view key) { return LocalizationService::Instance().GetStringByKey(key); }
std::string Lang::GetString(int32_t id) { return GetString(std::to_string(id)); }
