/*
 * Rewrites links in texts from the server as markup that UIRichText can show and click. LinkPages
 * handles anchors and collects their addresses, while LinkPlace handles one position in brackets.
 * The links get no names here and are numbered in the order they occur, so Urls must be filled in
 * the order in which Markup gets its links for OpenPage to find the right address.
 */
#include "ui/richtext/Links.h"

#include "app/platform/PlatformHelper.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapSpec.h"

namespace {

// Players can write positions, too. Those outside a kingdom's map don't become links, also while he sees a smaller map.
// Tile_COUNT_X and Tile_COUNT_Y are the last tiles.
bool IsOnMap(int32_t x, int32_t y) {
    return x >= 0 && x <= WorldMapSpec::Tile_COUNT_X && y >= 0 && y <= WorldMapSpec::Tile_COUNT_Y;
}

// Reads "512:640".
std::optional<RapidVector2Int> PlaceIn(std::string_view words) {
    const std::vector<std::string_view> numbers = Split(words, ':');
    if (numbers.size() != 2) return {};
    const auto x = ParseNumber<int32_t>(numbers[0]), y = ParseNumber<int32_t>(numbers[1]);
    if (!x || !y || !IsOnMap(*x, *y)) return {};
    return RapidVector2Int{*x, *y};
}

}  // namespace

// What follows "link" in its tag has no effect.
std::string AsLink(std::string_view words) {
    return Format("[u][color=ff73FFF3][link bg=ff73FFF3 bg_click=00000000]{0}[/link][/color][/u]", words);
}

std::string AsPlainLink(std::string_view words) {
    return Format("[u][link bg=ffffff00 bg_click=00000000]{0}[/link][/u]", words);
}

bool LinkedText::LinkPages(std::string_view text) {
    constexpr std::string_view opening = "<a href=\"", middle = "\">", closing = "</a>";
    // The text is cut from the front after each link, so the search starts anew at its beginning.
    for (size_t start = text.find(opening); start != text.npos; start = text.find(opening)) {
        const size_t url = start + opening.size(), urlEnd = text.find(middle, url);
        const size_t end = urlEnd == text.npos ? text.npos : text.find(closing, urlEnd);
        // An unfinished anchor ends the search and stays in the text as it is.
        if (end == text.npos) break;
        const size_t words = urlEnd + middle.size();
        Urls.emplace_back(text.substr(url, urlEnd - url));
        Markup.append(text.substr(0, start)).append(AsLink(text.substr(words, end - words)));
        text.remove_prefix(end + closing.size());
    }
    if (!Urls.empty()) Markup += text;
    return !Urls.empty();
}

bool LinkedText::LinkPlace(std::string_view text, std::string (*write)(std::string_view)) {
    const auto rewritten = [write](std::string_view piece) { return write ? write(piece) : std::string(piece); };
    for (size_t start = text.find('['); start != text.npos; start = text.find('[', start + 1)) {
        const size_t end = text.find(']', start);
        // Without a closing bracket from here on, no later opening one can have any either.
        if (end == text.npos) return false;
        std::string_view inside = text.substr(start + 1, end - start - 1);
        // A TagBreaker behind the bracket would keep the first number from being read.
        if (inside.starts_with(TagBreaker)) inside.remove_prefix(TagBreaker.size());
        const std::optional<RapidVector2Int> place = PlaceIn(inside);
        if (!place) continue;
        Place = place;
        // The brackets go, and `write` gets the pieces before and after them separately: for "at
        // [12:34]!", these are "at " and "!". The link itself isn't passed to it, so its markup
        // stays intact.
        Markup = rewritten(text.substr(0, start)) + AsLink(inside) + rewritten(text.substr(end + 1));
        return true;
    }
    return false;
}

void LinkedText::OpenPage(const std::string& link) const {
    const auto index = ParseNumber<size_t>(link);
    // A name that is no number, or a number past the last address, does nothing.
    if (index && *index < Urls.size()) PlatformHelper::OpenURL(Urls[*index]);
}
