/*
 * Turns separated texts into lists of strings or numbers, and wraps texts in colour tags. The
 * number lists share StrictNumbers, which gives either the whole list or an exception.
 */
#include "foundation/utils/extensions/StringsExtension.h"

#include "engine/text/Format.h"

namespace {

template <class T>
std::vector<T> StrictNumbers(std::string_view str, char separator) {
    std::vector<T> numbers;
    for (std::string_view piece : Split(str, separator)) {
        const auto number = ParseNumber<T>(piece);
        // Quotes the whole text it was given, not the bad piece; from SplitToFloatAry2 that is one
        // row.
        if (!number) throw std::invalid_argument("\"" + std::string(str) + "\" holds more than numbers");
        numbers.push_back(*number);
    }
    return numbers;
}

}  // namespace

std::vector<std::string> StringsExtension::SplitToStringList(std::string_view str, char separator) {
    const std::vector<std::string_view> pieces = Split(str, separator);
    return {pieces.begin(), pieces.end()};
}
std::vector<int32_t> StringsExtension::SplitToIntList(std::string_view str, char separator) {
    return StrictNumbers<int32_t>(str, separator);
}
std::vector<float> StringsExtension::SplitToFloatList(std::string_view str, char separator) {
    return StrictNumbers<float>(str, separator);
}

std::vector<std::vector<float>> StringsExtension::SplitToFloatAry2(std::string_view str, char split1, char split2) {
    std::vector<std::vector<float>> rows;
    // With '|' and ';', "1;2|3" gives the rows {1, 2} and {3}.
    for (std::string_view piece : Split(str, split1)) rows.push_back(SplitToFloatList(piece, split2));
    return rows;
}

std::string StringsExtension::setUGUIColor(const std::string& str, GameStandardColor color) {
    const std::string code = ColorExtension::getHexColorCode(color);
    // A colour without a code leaves the text untouched, with no tag around it.
    return code.empty() ? str : Format("<color='#{0}'>{1}</color>", code, str);
}
