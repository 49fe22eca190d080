#include "app/localization/LocalizationService.h"

#include "engine/core/Log.h"
#include "engine/core/Slot.h"

namespace {
Slot<LocalizationService> instance;
}

LocalizationService& LocalizationService::Instance() { return *instance; }

std::string LocalizationService::GetStringByKey(std::string_view key) const {
    if (key.empty()) Log::Error("Localization key is NULL or empty!");
    return texts.Get(key);
}
