// fuzz: ui/richtext/UIRichTextParser.cpp ui/richtext/EmojiDataChecker.cpp ui/richtext/EmojiTable.cpp ui/richtext/PlaceMap.cpp engine/text/Format.cpp engine/text/Parse.cpp engine/text/Utf.cpp engine/time/DateTime.cpp engine/time/Clock.cpp engine/time/Zone.cpp engine/core/Log.cpp engine/core/TypeName.cpp engine/core/Slot.cpp engine/core/Ref.cpp engine/math/Vector.cpp

// Texts by other players: whatever they contain, links and pictures must lie inside the text, and all positions must be
// convertible.

#include "engine/core/Log.h"
#include "engine/text/Utf.h"
#include "ui/richtext/EmojiDataChecker.h"
#include "ui/richtext/UIRichTextParser.h"

namespace {

void Need(bool holds) {
    if (!holds) __builtin_trap();
}

int Length(const std::string& text) { return static_cast<int>(Utf16Length(text)); }

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    Log::SetFilter(LogKind::Assert);
    const std::string text = CleanUtf8({reinterpret_cast<const char*>(data), size});
    auto picture = [](const std::string&) -> std::string { return "[image=1 w=20 h=20][/image]"; };
    PlaceMap emojiPlaces;
    const std::string pictured = EmojiDataChecker::FindAndReplaceEmojiString(text, picture, &emojiPlaces);
    Need(emojiPlaces.After(Length(text)) == Length(pictured) && emojiPlaces.Before(Length(pictured)) <= Length(text));

    const UIRichTextParsed parsed = UIRichTextParser::Parse(pictured, {200, 100});
    const int length = Length(parsed.Text);
    for (const UIRichTextEmojiInfo& each : parsed.EmojiInfos)
        Need(each.Index >= 0 && each.Index < length * 4 && each.Size > 0 && each.Size <= 100 &&
             each.Size * each.Width < 201);
    for (const UIRichTextLinkInfo& each : parsed.LinkInfos)
        Need(each.IndexBegin >= 0 && each.IndexBegin <= each.IndexEnd + 1 && each.IndexEnd < length * 4);
    for (int place = 0; place <= Length(pictured); ++place) {
        int shown = place;
        for (const PlaceMap& step : parsed.Places) shown = step.After(shown);
        Need(shown >= 0 && shown <= length);
    }
    return 0;
}
