#include "config/LanguageTables.h"

Ptr<const Language_InfoConfigLine> Language_InfoConfig::GetLanguageByCode(std::string_view code) {
    // The two codes of one language.
    return FirstBy<&Line::Code>(code == "115608" ? std::string_view("105240") : code);
}
