#pragma once
#include <string>
#include <string_view>

// What a player typed is no markup: an unseen sign follows whatever could open a tag.
std::string AsTyped(std::string_view text);
