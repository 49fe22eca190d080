#pragma once
#include <string>
#include <string_view>

// Text that a player typed (a name, an alliance, a note) may contain tags, which must not be obeyed. Pass it through
// AsTyped where it is put into a label's text, and only there: models, requests and comparisons need the original.
//
//   label->SetText(Lang::GetString(Lang::Leader, AsTyped(alliance.LearderName)));
std::string AsTyped(std::string_view text);

constexpr std::string_view TagBreaker = "\u2060";  // an invisible character, added after each one that could open a tag
