/*
 * The type asked for picks the conversion at compile time. DecodeValue hands vectors and colours
 * to GetValueList, which splits the text and calls DecodeValue again for each piece, so a piece
 * follows the same rules as a number standing alone. EncodeValue goes the other way. In both, a
 * type without a branch of its own is treated as a number.
 */
#pragma once
// Values as the text of a table's cell, and back: bools, numbers, texts, vectors "1.5,2", colours "255,0,128". A piece
// that can't be read throws std::invalid_argument; a vector or colour with more or fewer pieces is the default one.
// Only tests use them.

#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/Round.h"
#include "engine/math/Vector.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"
#include "engine/text/Utf.h"

// Declared ahead because GetValueList and DecodeValue call each other.
template <class T>
T DecodeValue(std::string_view text);

template <class T>
std::vector<T> GetValueList(std::string_view text, char separator) {
    std::vector<T> values;
    for (std::string_view piece : Split(text, separator)) values.push_back(DecodeValue<T>(piece));
    return values;
}

template <class T>
T DecodeValue(std::string_view text) {
    if constexpr (std::is_same_v<T, std::string>) {
        return std::string(text);
    } else if constexpr (std::is_same_v<T, Vector2> || std::is_same_v<T, Vector3>) {
        const std::vector<float> n = GetValueList<float>(text, ',');
        // Compares bytes to count pieces: "1,2,3" gives 12 bytes, which fits a Vector3 but not a
        // Vector2 of 8. This holds only while the vectors consist of nothing but their floats, and
        // it must come before the indexing below.
        if (n.size() * sizeof(float) != sizeof(T)) return T();
        if constexpr (std::is_same_v<T, Vector2>)
            return {n[0], n[1]};
        else
            return {n[0], n[1], n[2]};
    } else if constexpr (std::is_same_v<T, Color>) {
        const std::vector<int32_t> n = GetValueList<int32_t>(text, ',');
        if (n.size() != 3) return Color();
        auto part = [](int32_t value) { return static_cast<float>(value) * 0.003921569f; };  // 1 / 255
        return {part(n[0]), part(n[1]), part(n[2]), 1};
    } else if constexpr (std::is_same_v<T, bool>) {
        // Case and outer spaces don't matter, so " TRUE " is true, but "1" throws.
        const std::string word = LowerAscii(std::string(Trim(text)));
        if (word != "true" && word != "false") throw std::invalid_argument("neither True nor False: " + word);
        return word == "true";
    } else {
        const auto number = ParseNumber<T>(text);
        if (!number) throw std::invalid_argument("no number of its type: " + std::string(text));
        return *number;
    }
}

template <class T>
std::string EncodeValue(const T& value) {
    if constexpr (std::is_same_v<T, std::string>) {
        return value;
    } else if constexpr (std::is_same_v<T, Vector2>) {
        return Format("{0},{1}", value.x, value.y);
    } else if constexpr (std::is_same_v<T, Vector3>) {
        return Format("{0},{1},{2}", value.x, value.y, value.z);
    } else if constexpr (std::is_same_v<T, Color>) {  // without alpha
        // The fraction is cut off and not rounded: 0.5 * 255 = 127.5 is written as 127.
        return Format("{0},{1},{2}", Truncate32(value.r * 255), Truncate32(value.g * 255), Truncate32(value.b * 255));
    } else {
        return NumberText(value);
    }
}
