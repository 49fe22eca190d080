#pragma once
// Localized texts for the game's code: Lang::GetString("reslevel_battle_time"), Lang::GetString(101002). Those that
// many places show have names, too: Lang::GetString(Lang::Rewards). Texts with places are filled by Format. What a
// number says: git grep '^161567 ' content/texts/en

#include <string>
#include <string_view>

#include "app/localization/CommonTexts.h"
#include "engine/text/Format.h"

namespace Lang {

std::string GetString(std::string_view key);
std::string GetString(int32_t id);
// For what may be a key, as a server's error code: empty without a text, which for GetString is an error.
std::string Find(std::string_view key);
// Stands between the names of a list.
std::string_view Comma();

}  // namespace Lang
