#pragma once
// Localized texts for the game's code: Lang::GetString("reslevel_battle_time"), Lang::GetString(101002). Values that
// follow fill in the text's places: Lang::GetString("105459", time). Common texts also have names:
// Lang::GetString(Lang::Rewards).
// To see the text of a number: git grep '^161567 ' content/texts/en

#include <string>
#include <string_view>

#include "app/localization/CommonTexts.h"
#include "engine/text/Format.h"

namespace Lang {

std::string GetString(std::string_view key);
std::string GetString(int32_t id);
template <class Key, class... Values>
    requires(sizeof...(Values) > 0)
std::string GetString(const Key& key, const Values&... values) {
    return Format(GetString(key), values...);
}
// For strings that may be a key, such as a server's error code. Empty if there is no text; GetString would log an
// error.
std::string Find(std::string_view key);
std::string TextOrKey(std::string_view key);  // the string itself if there is no text
// "Votes: 12"; without a value it ends after the colon.
std::string Labelled(std::string_view label, const FormatArgument& value = "");
// The separator between the names in a list.
std::string_view Comma();

}  // namespace Lang
