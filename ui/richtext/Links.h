#pragma once
// Links in rich texts. They are numbered, and UIRichText::OnLinkClick passes the number.

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/RapidVector2Int.h"

std::string AsLink(std::string_view words);       // blue
std::string AsPlainLink(std::string_view words);  // in the colour of the text around it

// A text from the server, with its links converted to the game's markup: links to web pages, or one to a place on the
// map.
struct LinkedText {
    std::string Markup;
    std::vector<std::string> Urls;  // by the number of their link
    std::optional<RapidVector2Int> Place;

    // Converts <a href="address">words</a>. Returns false if there is none; Markup stays empty then.
    bool LinkPages(std::string_view text);

    // Converts the first place such as [512:640]; false if there is none. `write` converts the text around it to
    // markup.
    bool LinkPlace(std::string_view text, std::string (*write)(std::string_view) = nullptr);

    void OpenPage(const std::string& link) const;
};
