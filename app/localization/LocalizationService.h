#pragma once
// The localized texts by key, in the language that the player reads.

#include <string>

#include "engine/core/OrderedMap.h"

class LocalizationService {
public:
    static LocalizationService& Instance();

    std::string GetStringByKey(std::string_view key) const;  // empty when there is none
    void SetText(const std::string& key, std::string text) { texts.Set(key, std::move(text)); }

    const std::string& CurrentLanguageAbbr() const { return mCurrentLanguageAbbr; }
    void SetCurrentLanguageAbbr(std::string abbr) { mCurrentLanguageAbbr = std::move(abbr); }
    bool IsChinese() const { return mCurrentLanguageAbbr == "zh_TW" || mCurrentLanguageAbbr == "zh_CN"; }

private:
    OrderedMap<std::string, std::string> texts;
    std::string mCurrentLanguageAbbr = "en";
};
