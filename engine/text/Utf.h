#pragma once
// Texts are UTF-8. Where a rule counts characters it means UTF-16 units: an emoji counts two.

#include <string>
#include <string_view>

// The next character, taken off the text, which isn't empty; U+FFFD for bytes that are none.
char32_t TakeCodePoint(std::string_view& text);
void AppendCodePoint(std::string& text, char32_t character);

size_t Utf16Length(std::string_view text);
// `count` units, beginning with `from`. Half an emoji is left out.
std::string Utf16Sub(std::string_view text, size_t from, size_t count = std::string_view::npos);
std::u16string ToUtf16(std::string_view text);
std::string ToUtf8(std::u16string_view text);  // U+FFFD for half an emoji
// Bad bytes replaced by U+FFFD: for texts from outside.
std::string CleanUtf8(std::string_view text);
// For input fields that refuse some characters: what he has typed, or 0 if it is refused. The second refuses line
// breaks and tabs, too.
inline char32_t RefuseEmoji(char32_t typed) { return typed > 0xFFFF ? 0 : typed; }
inline char32_t RefuseEmojiAndBreaks(char32_t typed) {
    return typed == '\n' || typed == '\r' || typed == '\t' ? 0 : RefuseEmoji(typed);
}
inline bool IsDigit(char32_t c) { return c >= '0' && c <= '9'; }
inline bool IsLetter(char32_t c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); }  // of ASCII
std::string LowerAscii(std::string text);  // A to Z alone: for names, whatever his language
std::string UpperAscii(std::string text);
bool SameIgnoringCase(std::string_view a, std::string_view b);  // likewise
