#pragma once
// Numbers as text, and texts with numbered places: Format("{0} of {1:0000}", name, 7). The format is read at run time,
// as it may come from a language file; a bad one comes back unchanged after one line in the log.
//
//   {0}  {0,8} {0,-8}   as it is; to the right or left in so many characters
//   D3 X2 x8            integers: least digits, hexadecimal
//   N0 F2 P1            grouped, fixed, per cent; halves are rounded away from zero
//   0000 #.## ###,###   digits that are always written (0), or only if they count (#): 0 as "#.##" is empty
//   yyyy-MM-dd HH:mm    dates
//   {0:day|days}        the word that fits the number
//
// The decimal point is always ".", the group separator ",".

#include <cstdint>
#include <initializer_list>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/time/DateTime.h"

class FormatArgument {
public:
    enum class Kind { None, Int, UInt, Float, Double, Bool, Text, Date };

    FormatArgument() = default;
    template <class T, class = std::enable_if_t<std::is_arithmetic_v<T> || std::is_enum_v<T>>>
    FormatArgument(T value) {
        if constexpr (std::is_floating_point_v<T>) {
            kind = std::is_same_v<T, float> ? Kind::Float : Kind::Double;
            number = value;
        } else {
            kind = std::is_same_v<T, bool> ? Kind::Bool : std::is_unsigned_v<T> ? Kind::UInt : Kind::Int;
            integer = static_cast<int64_t>(value);
            bytes = sizeof value;
        }
    }
    FormatArgument(DateTime value) : kind(Kind::Date), integer(value.ms) {}
    FormatArgument(std::string_view value) : kind(Kind::Text), text(value) {}
    FormatArgument(const std::string& value) : kind(Kind::Text), text(value) {}
    FormatArgument(const char* value) : kind(Kind::Text), text(value ? value : "") {}

    Kind kind = Kind::None;
    uint8_t bytes = 8;  // the integer's width: a negative one has so many in hexadecimal
    int64_t integer = 0;
    double number = 0;
    std::string_view text;
};

struct FormatError : std::invalid_argument {
    using std::invalid_argument::invalid_argument;
};

// One value: NumberText(1234567, "N0") is "1,234,567". Plain numbers have at most 7 (float) or 15 (double) digits.
// Throws FormatError for a bad format.
std::string NumberText(const FormatArgument& value, std::string_view format = {});

// Called with each format that came back unchanged, instead of the log.
void SetBadFormatListener(void (*listener)(std::string_view format, const std::exception& error));

std::string FormatList(std::string_view format, std::span<const FormatArgument> arguments);

template <class... Args>
std::string Format(std::string_view format, const Args&... args) {
    return FormatList(format, std::initializer_list<FormatArgument>{FormatArgument(args)...});
}
// With a list whose length is known only at run time. A text without values comes back unchanged.
template <class T>
std::string FormatWith(std::string_view format, const std::vector<T>& values) {
    const std::vector<FormatArgument> arguments(values.begin(), values.end());
    return arguments.empty() ? std::string(format) : FormatList(format, arguments);
}
