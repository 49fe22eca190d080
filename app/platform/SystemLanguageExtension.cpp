/*
 * Chooses the game's language from the device's locale. The part before the first "_" or "-" is
 * looked up in a table, Chinese is first split by script or region, and what isn't found becomes
 * English.
 */
#include "app/platform/SystemLanguageExtension.h"

#include "app/platform/PlatformHelper.h"
#include "app/platform/PublishHelper.h"
#include "engine/core/Log.h"

namespace {

struct KelLanguage {
    const char* abbr;
    const char* codes[3];  // by which devices call it
};
// Unused places in codes are null. "zh_TW" has no code at all, because its devices also say "zh";
// only the test in AbbrOf can choose it.
constexpr KelLanguage languages[] = {
    {"af", {"af"}},        {"ar", {"ar"}},
    {"da", {"da"}},        {"de", {"de"}},
    {"en", {"en"}},        {"es", {"es"}},
    {"fi", {"fi"}},        {"fr", {"fr"}},
    {"id", {"id", "in"}},  {"it", {"it"}},
    {"ja", {"ja"}},        {"ko", {"ko"}},
    {"nl", {"nl"}},        {"no", {"no", "nb", "nn"}},
    {"pl", {"pl"}},        {"pt", {"pt"}},
    {"ru", {"ru"}},        {"sv", {"sv", "se"}},
    {"th", {"th"}},        {"tr", {"tr"}},
    {"uk", {"uk"}},        {"vi", {"vi"}},
    {"zh_CN", {"zh"}},     {"zh_TW", {}},
    {"hi", {"hi"}},        {"ms", {"ms"}},
    {"tl", {"tl", "fil"}},
};

// The device names a language as "de", "pt_BR" or "zh-Hant-TW".
std::string AbbrOf(std::string_view locale) {
    // "pt_BR" gives "pt"; a locale without a separator is taken whole.
    const std::string_view code = locale.substr(0, locale.find_first_of("_-"));
    // "zh-Hant-TW" and "zh_HK" become "zh_TW", while "zh_SG" matches no mark and falls through to
    // the table's "zh_CN".
    if (code == "zh" && locale.find("Hans") == locale.npos)  // "zh-Hans-HK" is simplified
        for (const char* traditional : {"Hant", "TW", "HK", "MO"})
            if (locale.find(traditional) != locale.npos) return "zh_TW";
    for (const KelLanguage& language : languages)
        for (const char* each : language.codes)
            if (each && code == each) return language.abbr;
    return "en";
}

}  // namespace

bool SystemLanguageExtension::IsSupported(std::string_view abbr) {
    for (const KelLanguage& language : languages)
        if (abbr == language.abbr) return true;
    return false;
}

std::string SystemLanguageExtension::GetAbbrForCurrentSystemLanguage() {
    const std::string locale = PlatformHelper::GetLanguage();
    Log::Info("===========================>>>GetLanguage {0}", locale);
    // Chinese store builds start in simplified Chinese whatever the device says.
    return PublishHelper::IsKEL_ThirdChannel_Android_CN() ? "zh_CN" : AbbrOf(locale);
}
