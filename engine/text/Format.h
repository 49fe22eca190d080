#pragma once
// Texts with numbered places: Format("{0} of {1:0000}", name, 7). The format is read at run time, as it may come from a
// language file; a bad one comes back unchanged after one line in the log.

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <type_traits>

class FormatArgument {
public:
    enum class Kind { None, Int, UInt, Float, Double, Bool, Text };

    FormatArgument() = default;
    template <class T, class = std::enable_if_t<std::is_arithmetic_v<T> || std::is_enum_v<T>>>
    FormatArgument(T value) {
        if constexpr (std::is_same_v<T, bool>)
            kind = Kind::Bool, integer = value;
        else if constexpr (std::is_floating_point_v<T>)
            kind = std::is_same_v<T, float> ? Kind::Float : Kind::Double, number = value;
        else if constexpr (std::is_unsigned_v<T>)
            kind = Kind::UInt, integer = static_cast<int64_t>(value);
        else
            kind = Kind::Int, integer = static_cast<int64_t>(value);
    }
    FormatArgument(std::string_view value) : kind(Kind::Text), text(value) {}
    FormatArgument(const std::string& value) : kind(Kind::Text), text(value) {}
    FormatArgument(const char* value) : kind(Kind::Text), text(value ? value : "") {}

    Kind kind = Kind::None;
    int64_t integer = 0;
    double number = 0;
    std::string_view text;
};

std::string FormatList(std::string_view format, std::initializer_list<FormatArgument> arguments);

template <class... Args>
std::string Format(std::string_view format, const Args&... args) {
    return FormatList(format, {FormatArgument(args)...});
}
