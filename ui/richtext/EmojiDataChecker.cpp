/*
 * Splits a text into emoji and single code points, hands each emoji to a callback and joins the
 * results. The table is indexed by first code point, so a lookup compares just the sequences that
 * can begin there. Matching works on UTF-32, while text goes in and out as UTF-8 and places are
 * counted in UTF-16 units.
 */
#include "ui/richtext/EmojiDataChecker.h"

#include <algorithm>
#include <unordered_map>

#include "engine/core/Slot.h"
#include "engine/text/Parse.h"
#include "engine/text/Utf.h"
#include "ui/richtext/EmojiTable.h"
#include "ui/richtext/PlaceMap.h"

namespace {

using Sequences = std::vector<std::u32string>;

struct EmojiData {
    EmojiData();
    // Several emoji can share their first code point, such as 👍 and 👍🏻, hence a list for each.
    std::unordered_map<char32_t, Sequences> byFirst;
};
Slot<EmojiData> emojiData;

std::u32string CodePoints(std::string_view text) {
    std::u32string points;
    while (!text.empty()) points += TakeCodePoint(text);
    return points;
}

EmojiData::EmojiData() {
    for (std::string_view emoji : Split(EmojiTable, ' '))
        if (std::u32string points = CodePoints(emoji); !points.empty()) byFirst[points[0]].push_back(points);
}

// The length of the longest emoji in the table with which the text begins.
size_t EmojiLength(std::u32string_view text) {
    // The text must not be empty, as its first code point is read unchecked.
    auto found = emojiData->byFirst.find(text[0]);
    if (found == emojiData->byFirst.end()) return 0;
    // The list follows the order of the table, so the search can't stop at the first match: for
    // 👍🏻, two code points must win over one.
    size_t longest = 0;
    for (const std::u32string& sequence : found->second)
        if (sequence.size() > longest && text.starts_with(sequence)) longest = sequence.size();
    return longest;
}

std::string ToText(std::u32string_view points) {
    std::string text;
    for (char32_t point : points) AppendCodePoint(text, point);
    return text;
}

}  // namespace

std::string EmojiDataChecker::FindAndReplaceEmojiString(const std::string& inputString,
                                                        const Function<std::string, std::string>& onReplaceEmoji,
                                                        PlaceMap* places) {
    const std::u32string points = CodePoints(inputString);
    std::string output;
    output.reserve(inputString.size());
    for (std::u32string_view left = points; !left.empty();) {
        // At least one code point is taken, or the loop would never end where no emoji begins.
        const size_t emojiLength = EmojiLength(left), length = std::max<size_t>(emojiLength, 1);
        const std::string sequence = ToText(left.substr(0, length));
        left.remove_prefix(length);
        if (emojiLength == 0) {
            output += sequence;
            if (places) places->Keep(Utf16Length(sequence));
        } else {
            const std::string replacement = onReplaceEmoji(sequence);  // without a callback: nothing
            output += replacement;
            if (places) places->Replace(Utf16Length(sequence), Utf16Length(replacement));
        }
    }
    return output;
}
