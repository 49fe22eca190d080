/*
 * Cuts and changes text without knowing what it means. Trim, Lines and Split return views into the
 * caller's text, which has to outlive them, while WithoutGroups and Replaced build new strings.
 */
#include "engine/text/Parse.h"

#include <algorithm>

std::string_view Trim(std::string_view text) {
    constexpr std::string_view blanks = " \t\r\n\v\f";
    const size_t first = text.find_first_not_of(blanks);
    if (first == text.npos) return {};
    return text.substr(first, text.find_last_not_of(blanks) + 1 - first);
}

std::string WithoutGroups(std::string_view text) {
    const size_t integerEnd = text.find_first_of(".eE");
    std::string plain(text);
    size_t groupEnd = std::min(integerEnd, text.size());  // of the three digits behind a comma
    // From right to left, so that erasing a comma doesn't move the ones still to come, and `i`
    // fits both strings.
    for (size_t i = groupEnd; i-- > 0;) {
        if (text[i] != ',') continue;
        // Behind a comma there must be exactly three characters: in "1,5" the distance is 2, and
        // the text stays as it was.
        if (groupEnd - i != 4 || i == 0) return std::string(text);
        plain.erase(i, 1);
        groupEnd = i;
    }
    return plain;
}

std::vector<std::string_view> Lines(std::string_view text) {
    std::vector<std::string_view> lines;
    if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
    while (!text.empty()) {
        const size_t end = std::min(text.find_first_of("\r\n"), text.size());
        lines.push_back(text.substr(0, end));
        text.remove_prefix(std::min(text.size(), end + (text.substr(end).starts_with("\r\n") ? 2 : 1)));
    }
    return lines;
}

std::vector<std::string_view> Split(std::string_view text, char separator) {
    std::vector<std::string_view> pieces;
    if (text.empty()) return pieces;
    while (true) {
        const size_t end = text.find(separator);
        pieces.push_back(text.substr(0, end));
        if (end == text.npos) return pieces;
        text.remove_prefix(end + 1);
    }
}

std::string Replaced(std::string text, std::string_view what, std::string_view by) {
    size_t at = text.find(what);
    while (at != text.npos) {
        text.replace(at, what.size(), by);
        // Goes on behind the new text, so a `by` that holds `what` isn't replaced again.
        at = text.find(what, at + by.size());
    }
    return text;
}
