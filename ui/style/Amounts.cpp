/*
 * Formats amounts for display: puts commas into the numbers of a text and wraps an amount in red
 * markup when it isn't enough.
 */
#include "ui/style/Amounts.h"

#include <algorithm>

#include "engine/text/Parse.h"
#include "engine/text/Utf.h"

namespace {

// Decimals are left as they are. So are digits right after a '#' or a letter, as they may be a colour's.
bool CanBeSeparatedAfter(char before) { return before != '#' && before != '.' && !IsLetter(before); }

std::string WithCommas(std::string number) {
    // Works from the right, so that earlier commas don't move later places: "1234567" gets one at
    // 4, then at 1, and becomes "1,234,567". The signed size lets short numbers skip the loop.
    for (auto place = std::ssize(number) - 3; place > 0; place -= 3) number.insert(place, 1, ',');
    return number;
}

}  // namespace

std::string Separated(std::string text) {
    constexpr std::string_view digits = "0123456789";
    for (size_t start = text.find_first_of(digits); start != text.npos; start = text.find_first_of(digits, start)) {
        const size_t end = std::min(text.find_first_not_of(digits, start), text.size());
        std::string number = text.substr(start, end - start);
        if (start == 0 || CanBeSeparatedAfter(text[start - 1])) number = WithCommas(std::move(number));
        text.replace(start, end - start, number);
        // Jumps behind the commas just added; otherwise the digits after them would be found again
        // as numbers.
        start += number.size();
    }
    return text;
}

FormatArgument AsNumber(std::string_view text) {
    const auto number = ParseNumber<int64_t>(text);
    return number ? FormatArgument(*number) : FormatArgument(text);
}

std::string RedUnless(bool isEnough, std::string_view amount) {
    return Format(isEnough ? "{0}" : "<color=#FF0000>{0}</color>", amount);
}

// Having exactly enough isn't red. For 3 of 5 the result is "<color=#FF0000>3</color>/5".
std::string HeldOfNeeded(int64_t held, int64_t needed) {
    return Format("{0}/{1:N0}", RedUnless(held >= needed, Format("{0:N0}", held)), needed);
}
