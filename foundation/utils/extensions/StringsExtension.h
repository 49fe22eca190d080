#pragma once
// Lists out of texts like "1|2|3". An empty text gives an empty list. Only tests use them.

#include <stdexcept>
#include <string>
#include <vector>

#include "engine/text/Parse.h"
#include "foundation/utils/extensions/ColorExtension.h"

namespace StringsExtension {

std::vector<std::string> SplitToStringList(std::string_view str, char separator = '|');

// Strict: one piece that is no number makes the whole call throw std::invalid_argument.
std::vector<int32_t> SplitToIntList(std::string_view str, char separator = '|');
std::vector<float> SplitToFloatList(std::string_view str, char separator = '|');
inline std::vector<float> SplitToFloatAry(std::string_view str, char separator = '|') {
    return SplitToFloatList(str, separator);
}
// Rows, and the numbers in each. With the same separator for both, each number is a row of its own.
std::vector<std::vector<float>> SplitToFloatAry2(std::string_view str, char split1 = '|', char split2 = '|');

std::string setUGUIColor(const std::string& str, GameStandardColor color);  // the text in a colour tag

}  // namespace StringsExtension
