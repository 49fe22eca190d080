/*
 * Looks up texts in LocalizationService; the functions differ in how they treat a missing one.
 * Find returns it empty, TextOrKey returns the key, and GetString also reports it.
 */
#include "app/localization/Lang.h"

#include "app/localization/LocalizationService.h"
#include "engine/core/Missing.h"

std::string Lang::Find(std::string_view key) {
    return key.empty() ? "" : LocalizationService::Instance().GetStringByKey(key);
}

std::string Lang::TextOrKey(std::string_view key) {
    const std::string text = Find(key);
    return text.empty() ? std::string(key) : text;
}

std::string Lang::GetString(std::string_view key) {
    const LocalizationService& texts = LocalizationService::Instance();
    std::string text = texts.GetStringByKey(key);
    // Before the texts are loaded every key would look missing, so nothing is reported then. An
    // empty key is already logged by the service.
    if (text.empty() && !key.empty() && texts.IsLoaded()) TellMissing("text", key);
    return text;
}

std::string Lang::GetString(int32_t id) { return GetString(std::to_string(id)); }

std::string Lang::Labelled(std::string_view label, const FormatArgument& value) {
    return Format("{0}{1}{2}", label, GetString("single_colon"), value);
}

std::string_view Lang::Comma() { return LocalizationService::Instance().IsChinese() ? "、" : ", "; }
