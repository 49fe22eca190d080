#pragma once
// The languages of the client, and those that an alliance can choose.

#include "config/ConfigTable.h"

// A language of alliances. Lang_Id is its name's localization key, and what alliances store. Mark isn't used.
struct LanguageConfigLine {
    int32_t Id = 0;
    std::string_view Lang_Ma;  // "en"; both kinds of Chinese share "zh"
    int32_t Lang_Id = 0;
    int32_t Mark = 0;
};
COLUMNS(LanguageConfig, LanguageConfigLine, Id, Lang_Ma, Lang_Id, Mark)
struct LanguageConfig : ConfigTable<LanguageConfigColumns> {
    static Ptr<const Line> GetDataByLang_Id(int32_t id) { return LastBy<&Line::Lang_Id>(id); }
    // The alliance language that matches the client's current language, as text.
    static std::string GetLanguageIdByCurrentLanguage();
};

// A language of the client.
struct Language_InfoConfigLine {
    int32_t Id = 0;
    std::string_view Type;  // "en", "zh_CN"
    std::string_view Name;  // in the language itself
    std::string_view Icon;
    std::string_view Code;  // the matching alliance language
};
COLUMNS(Language_InfoConfig, Language_InfoConfigLine, Id, Type, Name, Icon, Code)
struct Language_InfoConfig : ConfigTable<Language_InfoConfigColumns> {
    static Ptr<const Line> GetLanguageByType(std::string_view abbr) { return FirstBy<&Line::Type>(abbr); }
    static Ptr<const Line> GetDataByCode(std::string_view code) { return LastBy<&Line::Code>(code); }
    static Ptr<const Line> GetLanguageByCode(std::string_view code);  // also knows the second code of Chinese
};

// Keys of texts, each with another to show in its place. Nothing uses them.
struct Language_Replace_Pq4switchConfigLine {
    int32_t Id = 0;
    std::string_view Key;
    std::string_view Replace;
};
COLUMNS(Language_Replace_Pq4switchConfig, Language_Replace_Pq4switchConfigLine, Id, Key, Replace)
struct Language_Replace_Pq4switchConfig : ConfigTable<Language_Replace_Pq4switchConfigColumns> {
    static Ptr<const Line> GetDataByKey(std::string_view key) { return LastBy<&Line::Key>(key); }
};
