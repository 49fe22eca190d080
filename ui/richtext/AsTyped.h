#pragma once
#include <string>
#include <string_view>

// What a player typed (a name, an alliance, a note) is no markup: whatever puts it into a label's text passes it through
// here. Models, requests and comparisons keep it as it is.
//
//   label->SetText(Format(Lang::GetString(Lang::Leader), AsTyped(alliance.LearderName)));
std::string AsTyped(std::string_view text);

constexpr std::string_view afterTyped = "\u2060";  // the unseen sign that follows whatever could open a tag
