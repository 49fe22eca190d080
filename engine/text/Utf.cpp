/*
 * Reads and writes UTF-8 one character at a time and counts in UTF-16 units where asked. The
 * functions for UTF-8 input share TakeCodePoint, which removes at least one byte per call, so
 * their loops end, and turns malformed bytes into U+FFFD. AppendCodePoint is its counterpart for
 * writing. The functions for upper and lower case touch ASCII letters alone and leave the bytes of
 * other characters as they are.
 */
#include "engine/text/Utf.h"

#include <algorithm>

namespace {

constexpr char32_t bad = 0xFFFD;

size_t Units(char32_t character) { return character > 0xFFFF ? 2 : 1; }

// The two units of a character such as an emoji.
bool IsFirstHalf(char32_t unit) { return unit >= 0xD800 && unit < 0xDC00; }
bool IsSecondHalf(char32_t unit) { return unit >= 0xDC00 && unit < 0xE000; }
bool IsHalf(char32_t unit) { return IsFirstHalf(unit) || IsSecondHalf(unit); }

}  // namespace

// `text` must not be empty, as its first byte is read unchecked.
char32_t TakeCodePoint(std::string_view& text) {
    const auto byte = [&](size_t at) { return static_cast<unsigned char>(text[at]); };
    const unsigned char first = byte(0);
    if (first < 0x80) {
        text.remove_prefix(1);
        return first;
    }
    const size_t length = first >= 0xF0 ? 4 : first >= 0xE0 ? 3 : 2;
    // Keeps the bits of the first byte that belong to the character: 5, 4 or 3 of them. "中" is E4
    // B8 AD: 4, then 0x38 and 0x2D, six bits each, make 0x4E2D.
    char32_t character = first & (0x7F >> length);
    size_t taken = 1;
    // Stops at a byte that continues nothing, so that the next character isn't swallowed by a
    // broken one.
    for (; taken < length && taken < text.size() && (byte(taken) & 0xC0) == 0x80; ++taken)
        character = character << 6 | (byte(taken) & 0x3F);
    text.remove_prefix(taken);
    // By length: a character written in more bytes than it needs is refused.
    constexpr char32_t minCharacter[] = {0, 0, 0x80, 0x800, 0x10000};
    const bool good = first >= 0xC2 && first <= 0xF4 && taken == length && character >= minCharacter[length] &&
                      character <= 0x10FFFF && !IsHalf(character);
    return good ? character : bad;
}

void AppendCodePoint(std::string& text, char32_t c) {
    if (c < 0x80) {
        text += static_cast<char>(c);
        return;
    }
    const int more = c < 0x800 ? 1 : c < 0x10000 ? 2 : 3;
    constexpr int marks[] = {0, 0xC0, 0xE0, 0xF0};
    text += static_cast<char>(marks[more] | c >> 6 * more);
    for (int i = more - 1; i >= 0; --i) text += static_cast<char>(0x80 | (c >> 6 * i & 0x3F));
}

size_t Utf16Length(std::string_view text) {
    size_t units = 0;
    while (!text.empty()) units += Units(TakeCodePoint(text));
    return units;
}

std::string Utf16Sub(std::string_view text, size_t from, size_t count) {
    std::string part;
    // from + count would wrap around for a count of npos.
    const size_t end = count > std::string_view::npos - from ? std::string_view::npos : from + count;
    for (size_t at = 0; !text.empty() && at < end;) {
        const char32_t character = TakeCodePoint(text);
        const size_t next = at + Units(character);
        // A pair that crosses either end is left out whole, but still counts in `at`.
        if (at >= from && next <= end) AppendCodePoint(part, character);
        at = next;
    }
    return part;
}

std::u16string ToUtf16(std::string_view text) {
    std::u16string units;
    units.reserve(text.size());
    while (!text.empty()) {
        const char32_t character = TakeCodePoint(text);
        if (Units(character) == 2) {
            // 0x1F600 less 0x10000 is 0xF600: its upper ten bits give 0xD83D, its lower ten
            // 0xDE00.
            units += static_cast<char16_t>(0xD800 + ((character - 0x10000) >> 10));
            units += static_cast<char16_t>(0xDC00 + (character & 0x3FF));
        } else {
            units += static_cast<char16_t>(character);
        }
    }
    return units;
}

std::string ToUtf8(std::u16string_view units) {
    std::string text;
    text.reserve(units.size());
    for (size_t i = 0; i < units.size(); ++i) {
        const char16_t unit = units[i];
        if (IsFirstHalf(unit) && i + 1 < units.size() && IsSecondHalf(units[i + 1])) {
            ++i;
            AppendCodePoint(text, 0x10000 + ((unit - 0xD800) << 10) + (units[i] - 0xDC00));
        } else {
            AppendCodePoint(text, IsHalf(unit) ? bad : unit);
        }
    }
    return text;
}

std::string CleanUtf8(std::string_view text) {
    std::string clean;
    clean.reserve(text.size());
    while (!text.empty()) AppendCodePoint(clean, TakeCodePoint(text));
    return clean;
}

namespace {
char Lower(char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 'a' - 'A') : c; }
}  // namespace

std::string LowerAscii(std::string text) {
    for (char& c : text) c = Lower(c);
    return text;
}

std::string UpperAscii(std::string text) {
    for (char& c : text)
        if (c >= 'a' && c <= 'z') c = static_cast<char>(c - 'a' + 'A');
    return text;
}

bool SameIgnoringCase(std::string_view a, std::string_view b) {
    // Given both ends, equal is false for different lengths.
    return std::equal(a.begin(), a.end(), b.begin(), b.end(), [](char x, char y) { return Lower(x) == Lower(y); });
}
