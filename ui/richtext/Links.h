#pragma once
// Links in rich texts. Each is numbered, and UIRichText::OnLinkClick tells its number.

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/RapidVector2Int.h"

std::string AsLink(std::string_view words);       // blue
std::string AsPlainLink(std::string_view words);  // in the colour of the text around it

// A text of the server, whose links became links of the game's markup. They lead to web pages, or one to a place on the map.
struct LinkedText {
    std::string Markup;
    std::vector<std::string> Urls;  // by the number of their link
    std::optional<RapidVector2Int> Place;

    // <a href="address">words</a>. False without any: Markup is still empty then.
    bool LinkPages(std::string_view text);

    // The first [512:640], or false. `write` turns the text around it into markup.
    bool LinkPlace(std::string_view text, std::string (*write)(std::string_view) = nullptr);

    void OpenPage(const std::string& link) const;
};
