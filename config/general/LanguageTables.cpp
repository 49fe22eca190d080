#include "config/general/LanguageTables.h"

#include "app/localization/LocalizationService.h"

std::string LanguageConfig::GetLanguageIdByCurrentLanguage() {
    const std::string& abbr = LocalizationService::Instance().CurrentLanguageAbbr();
    // The client calls traditional Chinese "zh_TW"; the names that devices have for it count, too.
    auto language = Language_InfoConfig::GetLanguageByType(abbr.find("zh-Hant") != abbr.npos ? "zh_TW" : abbr);
    const std::string_view type = language ? language->Type : std::string_view();
    auto row = FirstBy<&Line::Lang_Ma>(type.starts_with("zh_") ? std::string_view("zh") : type);
    return row ? std::to_string(row->Lang_Id) : "115601";  // "English"
}

Ptr<const Language_InfoConfigLine> Language_InfoConfig::GetLanguageByCode(std::string_view code) {
    // Chinese has two codes.
    return FirstBy<&Line::Code>(code == "115608" ? std::string_view("105240") : code);  // "Chinese"
}
