#include "ui/richtext/EmojiDataChecker.h"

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
    std::unordered_map<char32_t, Sequences> byFirst;  // each list in the table's order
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

struct Scan {
    const Function<std::string, std::string>& onReplace;
    PlaceMap* places;
    std::string output;

    std::u32string candidate;  // what may still become an emoji
    size_t begin = 0;          // of the candidate in the output
    const Sequences* sequences = nullptr;
    bool isComplete = false;

    // The first sequence that begins like the candidate tells whether it is complete.
    bool Grow(char32_t next) {
        candidate += next;
        for (const std::u32string& sequence : *sequences)
            if (sequence.starts_with(candidate)) {
                isComplete = sequence.size() == candidate.size();
                return true;
            }
        candidate.pop_back();
        return false;
    }

    void Close() {
        if (candidate.empty()) return;
        const std::string emoji = output.substr(begin);
        if (isComplete) {
            std::string answer = onReplace ? onReplace(emoji) : "";
            if (places) places->Replace(Utf16Length(emoji), Utf16Length(answer));
            output.replace(begin, emoji.size(), answer);
        } else if (places) {
            places->Keep(Utf16Length(emoji));
        }
        candidate.clear();
        isComplete = false;
    }

    void Take(char32_t next) {
        if (candidate.empty() || !Grow(next)) {
            Close();
            auto found = emojiData->byFirst.find(next);
            begin = output.size();
            if (found != emojiData->byFirst.end()) {
                sequences = &found->second;
                Grow(next);
            } else if (places) {
                places->Keep(next > 0xFFFF ? 2 : 1);
            }
        }
        AppendCodePoint(output, next);
    }
};

}  // namespace

std::string EmojiDataChecker::FindAndReplaceEmojiString(const std::string& inputString,
                                                        const Function<std::string, std::string>& onReplaceEmoji,
                                                        PlaceMap* places) {
    Scan scan{onReplaceEmoji, places};
    scan.output.reserve(inputString.size());
    for (std::string_view left = inputString; !left.empty();) scan.Take(TakeCodePoint(left));
    scan.Close();
    return std::move(scan.output);
}
