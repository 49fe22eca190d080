#pragma once
// Numbers and lists of them in texts of tables and servers. A number may have blanks around and a sign before it; the
// decimal point is always ".". Only numbers with decimals may have "," between their thousands. Anything else gives
// none, and so does a number outside the type's range.

#include <charconv>
#include <cmath>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

std::string_view Trim(std::string_view text);
// "1,234.5" without its commas; unchanged when they don't stand between thousands.
std::string WithoutGroups(std::string_view text);

// ParseNumber<int32_t>("7"), ParseNumber<float>("0.5").
template <class T>
std::optional<T> ParseNumber(std::string_view text) {
    text = Trim(text);
    std::string plain;
    if (std::is_floating_point_v<T> && text.find(',') != text.npos) text = plain = WithoutGroups(text);
    if (text.size() > 1 && text[0] == '+' && text[1] != '-') text.remove_prefix(1);
    T value;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (error != std::errc() || end != text.data() + text.size()) return {};
    if constexpr (std::is_floating_point_v<T>)
        if (!std::isfinite(value)) return {};
    return value;
}

// The same, but 0 for what is no number. Most are whole: NumberOrZero("7"), NumberOrZero<float>("0.5").
template <class T = int32_t>
T NumberOrZero(std::string_view text) {
    return ParseNumber<T>(text).value_or(0);
}

// The text with each `what`, which isn't empty, replaced by `by`.
std::string Replaced(std::string text, std::string_view what, std::string_view by);

// The lines of a file: they end in LF, CR or CR LF, and a byte-order mark is no part of them.
std::vector<std::string_view> Lines(std::string_view text);

// The pieces between separators, empty ones too. An empty text has none.
std::vector<std::string_view> Split(std::string_view text, char separator);

// The numbers of "1|2|3"; a piece that is no number is skipped.
template <class T = int32_t>
std::vector<T> ParseNumbers(std::string_view text, char separator = '|') {
    std::vector<T> numbers;
    for (std::string_view piece : Split(text, separator))
        if (auto number = ParseNumber<T>(piece)) numbers.push_back(*number);
    return numbers;
}

// The pairs of "1;2|3;4"; a piece that isn't two numbers is skipped.
template <class T = int32_t>
std::vector<std::pair<int32_t, T>> ParsePairs(std::string_view text, char between = '|', char inside = ';') {
    std::vector<std::pair<int32_t, T>> pairs;
    for (std::string_view piece : Split(text, between)) {
        const size_t middle = piece.find(inside);
        if (middle == piece.npos) continue;
        const auto first = ParseNumber<int32_t>(piece.substr(0, middle));
        const auto second = ParseNumber<T>(piece.substr(middle + 1));
        if (first && second) pairs.emplace_back(*first, *second);
    }
    return pairs;
}
