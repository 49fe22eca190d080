/*
 * Turns values into text and fills the places of composite formats. FormatList has a Filler read
 * the format from front to back, and NumberText writes the value for a place, choosing among
 * dates, words, plain text, a letter with a count, and a pattern of digits. Letters and patterns
 * first change the value into a Decimal, so that rounding works on decimal digits and not on
 * binary fractions. A bad format throws FormatError from wherever it is noticed: FormatList
 * catches it and gives the format back, while a direct caller of NumberText has to catch it.
 */
#include "engine/text/Format.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "engine/core/Log.h"
#include "engine/text/Parse.h"
#include "engine/text/Utf.h"

namespace {

void (*badFormatListener)(std::string_view, const std::exception&) = nullptr;

// ---- numbers ----

// 0.digits times ten to the power of `point`.
struct Decimal {
    // 12.5 is "125" with point 2, and 0.05 is "5" with point -1. Zeros at the end may be there or
    // not, as At() reads missing digits as 0.
    std::string digits;
    int point = 0;
    bool negative = false;

    // Halves away from zero.
    void RoundTo(int decimals) {
        // 1.005 to two decimals: "1005" with point 1 keeps 1 + 2 = 3 digits, the next one is 5,
        // and "100" becomes "101".
        const int keptDigits = point + decimals;
        if (keptDigits >= static_cast<int>(digits.size())) return;
        // With keptDigits below 0 the first digit stands at least one place behind the one that
        // decides, so the number is less than half and becomes zero.
        const bool roundsUp = keptDigits >= 0 && digits[keptDigits] >= '5';
        digits.resize(std::max(keptDigits, 0));
        if (!roundsUp) return;
        while (!digits.empty() && digits.back() == '9') digits.pop_back();
        // Nines that carry were cut off, since missing digits read as 0. If none is left, the
        // carry makes a new first digit: 999.95 to one decimal goes from "9999" to "1" with point
        // 4, so 1000.0.
        if (!digits.empty()) {
            ++digits.back();
        } else {
            digits = "1";
            ++point;
        }
    }
    bool IsZero() const { return digits.find_first_not_of('0') == digits.npos; }
    // The digit that stands for ten to the power of `exponent`.
    char At(int exponent) const {
        const int index = point - 1 - exponent;
        return index < 0 || index >= static_cast<int>(digits.size()) ? '0' : digits[index];
    }
};

bool IsReal(const FormatArgument& value) {
    return value.kind == FormatArgument::Kind::Float || value.kind == FormatArgument::Kind::Double;
}

bool IsNumber(const FormatArgument& value) {
    return IsReal(value) || value.kind == FormatArgument::Kind::Int || value.kind == FormatArgument::Kind::UInt;
}

// Those behind them are rounding noise.
int SignificantDigits(const FormatArgument& value) { return value.kind == FormatArgument::Kind::Float ? 7 : 15; }

std::string Scientific(const FormatArgument& value) {
    const double number = std::fabs(value.number);
    int digits = SignificantDigits(value);
    if (number >= std::pow(10, digits)) digits = digits == 7 ? 15 : 17;  // so large that it is whole, without noise
    char buffer[40];
    return {buffer, std::to_chars(buffer, std::end(buffer), number, std::chars_format::scientific, digits - 1).ptr};
}

Decimal ToDecimal(const FormatArgument& value) {
    Decimal decimal;
    if (!IsReal(value)) {
        decimal.negative = value.kind == FormatArgument::Kind::Int && value.integer < 0;
        const uint64_t bits = static_cast<uint64_t>(value.integer);
        // Negated as unsigned, because the smallest int64_t has no positive counterpart: its bits
        // give 9223372036854775808 without overflow.
        decimal.digits = std::to_string(decimal.negative ? -bits : bits);
        decimal.point = static_cast<int>(decimal.digits.size());
        return decimal;
    }
    decimal.negative = value.number < 0;
    const std::string text = Scientific(value);
    const size_t exponent = text.find('e');
    for (char c : text.substr(0, exponent))
        if (IsDigit(c)) decimal.digits += c;
    // Scientific form has one digit before the point, Decimal has none, hence the 1 added:
    // "1.25e+01" becomes "125" with point 2.
    decimal.point = std::atoi(text.c_str() + exponent + 1) + 1;
    return decimal;
}

std::string Plain(const FormatArgument& value) {
    switch (value.kind) {
        case FormatArgument::Kind::None: return "";
        case FormatArgument::Kind::Bool: return value.integer ? "True" : "False";
        case FormatArgument::Kind::Text: return std::string(value.text);
        case FormatArgument::Kind::Int: return std::to_string(value.integer);
        case FormatArgument::Kind::UInt: return std::to_string(static_cast<uint64_t>(value.integer));
        default: break;
    }
    // Also catches -0.0, which would otherwise be "-0".
    if (value.number == 0) return "0";
    char buffer[40];
    // General form drops zeros at the end and takes an exponent when that is below -4 or not below
    // the precision: 0.0001 stays, 0.00001 is 1E-05, and 16777216.0f with its 7 digits is
    // 1.677722E+07.
    char* end =
        std::to_chars(buffer, std::end(buffer), value.number, std::chars_format::general, SignificantDigits(value)).ptr;
    std::replace(buffer, end, 'e', 'E');
    return {buffer, end};
}

// At least `minWholeDigits` digits before the point and exactly `decimals` behind it, of a number that is rounded
// already.
std::string Digits(const Decimal& number, int minWholeDigits, int decimals, bool grouped) {
    std::string text;
    // Zero counts as having no whole digits, though its point may be 1, so that "###" leaves it
    // empty; the letters ask for at least one.
    for (int exponent = std::max(minWholeDigits, number.IsZero() ? 0 : number.point) - 1; exponent >= 0; --exponent) {
        text += number.At(exponent);
        if (grouped && exponent > 0 && exponent % 3 == 0) text += ',';
    }
    if (decimals > 0) text += '.';
    for (int exponent = -1; exponent >= -decimals; --exponent) text += number.At(exponent);
    return text;
}

std::string Hexadecimal(const FormatArgument& value, bool upper, size_t digits) {
    uint64_t bits = static_cast<uint64_t>(value.integer);
    // Sign extension to 64 bits is cut back to the value's own width: an int of -1 gives 8 digits,
    // not 16. A shift by 64 would be undefined, hence the test.
    if (value.bytes < 8) bits &= (uint64_t{1} << value.bytes * 8) - 1;
    char buffer[20];
    std::string text(buffer, std::to_chars(buffer, std::end(buffer), bits, 16).ptr);
    for (char& c : text)
        if (upper && c >= 'a') c -= 'a' - 'A';
    return text.size() < digits ? std::string(digits - text.size(), '0') + text : text;
}

// A letter and a count: "N0".
std::string Standard(const FormatArgument& value, char letter, std::optional<int> count) {
    const bool upper = letter < 'a';
    Decimal number = ToDecimal(value);
    // Rounds `number` itself, not a copy: per cent moves the point before it, and the sign below
    // looks at the rounded value.
    const auto withDecimals = [&](bool grouped) {
        number.RoundTo(count.value_or(2));
        return Digits(number, 1, count.value_or(2), grouped);
    };
    std::string text;
    switch (upper ? letter + 'a' - 'A' : letter) {
        case 'd':
        case 'x':
            if (IsReal(value)) throw FormatError("a number with decimals stands where an integer should");
            if (letter == 'x' || letter == 'X') return Hexadecimal(value, upper, count.value_or(1));
            text = Digits(number, std::max(count.value_or(1), 1), 0, /*grouped=*/false);
            break;
        case 'g': return Plain(value);
        case 'f': text = withDecimals(/*grouped=*/false); break;
        case 'n': text = withDecimals(/*grouped=*/true); break;
        case 'p':
            // Moved before rounding: 0.125 as "P1" is 12.5, where rounding first would give 10.0.
            number.point += 2;
            text = withDecimals(/*grouped=*/true) + '%';
            break;
        default: throw FormatError("there is no such number format");
    }
    // -0.04 as "F1" has been rounded to zero and loses its minus.
    return number.negative && !number.IsZero() ? "-" + text : text;
}

// Places for digits: "#,##0.0#", with a text before and after them. A "%" in it makes per cent.
std::string Pattern(const FormatArgument& value, std::string_view pattern) {
    const size_t first = pattern.find_first_of("0#.");
    if (first == pattern.npos) return std::string(pattern);
    const size_t last = pattern.find_last_of("0#.");
    const std::string_view places = pattern.substr(first, last + 1 - first);
    const std::string_view wholePart = places.substr(0, places.find('.'));
    const std::string_view decimals = places.substr(std::min(wholePart.size() + 1, places.size()));
    const auto count = [](std::string_view in) {
        return static_cast<int>(std::count_if(in.begin(), in.end(), [](char c) { return c == '0' || c == '#'; }));
    };

    Decimal number = ToDecimal(value);
    if (pattern.find('%') != pattern.npos) number.point += 2;
    number.RoundTo(count(decimals));
    // From the first 0 on, "#" counts as a 0 too: "#,##0" needs one whole digit, "0##" three.
    const int minWholeDigits = wholePart.find('0') == wholePart.npos ? 0 : count(wholePart.substr(wholePart.find('0')));
    const int minDecimals = count(decimals.substr(0, decimals.rfind('0') + 1));
    // Decimals behind the last 0 go while they are zero: 12.0 as "0.##" loses both and, in Digits,
    // the point too.
    int shownDecimals = count(decimals);
    while (shownDecimals > minDecimals && number.At(-shownDecimals) == '0') --shownDecimals;

    const bool negative = number.negative && !number.IsZero();
    return (negative ? "-" : "") + std::string(pattern.substr(0, first)) +
           Digits(number, minWholeDigits, shownDecimals, wholePart.find(',') != wholePart.npos) +
           std::string(pattern.substr(last + 1));
}

// ---- words ----

// "1" of "<color=#ff0000>1</color>".
std::string WithoutTags(std::string_view text) {
    std::string plain;
    while (!text.empty()) {
        const size_t tag = std::min(text.find('<'), text.size());
        plain += text.substr(0, tag);
        text.remove_prefix(tag);
        const size_t tagEnd = text.find('>');
        if (tagEnd == text.npos) break;
        text.remove_prefix(tagEnd + 1);
    }
    return plain;
}

// "day|days": a word for one, and one for more. If the number is a placeholder that is filled later, so is the word.
std::string WordFor(const std::string& number, std::string_view words) {
    // The text "{0}" with "day|days" gives "{0:day|days}", which a second Format call can fill.
    if (number.starts_with('{') && number.ends_with('}'))
        return number.substr(0, number.size() - 1) + ":" + std::string(words) + "}";
    const size_t bar = words.find('|');
    return std::string(WithoutTags(number) == "1" ? words.substr(0, bar) : words.substr(bar + 1));
}

// ---- placeholders ----

// Reads a composite format from its start to its end.
class Filler {
public:
    Filler(std::string_view format, std::span<const FormatArgument> arguments) : rest(format), arguments(arguments) {}

    // What a place yields goes to `out` and isn't read again, so braces in arguments stay as they
    // are. `rest` is used up: a Filler fills once.
    std::string Fill() {
        std::string out;
        while (!rest.empty()) {
            const char c = TakeCharacter();
            // The doubled brace is tried first: "{{" is a plain "{" and starts no place.
            if (c != '{' && c != '}')
                out += c;
            else if (TakeIf(c))
                out += c;
            else if (c == '{')
                out += FillPlaceholder();
            else
                throw FormatError("a } stands alone");
        }
        return out;
    }

private:
    char TakeCharacter() {
        if (rest.empty()) throw FormatError("a place has no end");
        const char c = rest.front();
        rest.remove_prefix(1);
        return c;
    }
    bool TakeIf(char c) {
        if (!rest.starts_with(c)) return false;
        rest.remove_prefix(1);
        return true;
    }
    int ReadNumber() {
        while (TakeIf(' ')) {
        }
        int number = 0;
        const auto [end, error] = std::from_chars(rest.data(), rest.data() + rest.size(), number);
        if (error != std::errc()) throw FormatError("a place has no number");
        rest.remove_prefix(end - rest.data());
        while (TakeIf(' ')) {
        }
        return number;
    }

    std::string FillPlaceholder() {
        const int index = ReadNumber();
        if (index < 0 || static_cast<size_t>(index) >= arguments.size()) throw FormatError("an argument is missing");
        const int width = TakeIf(',') ? ReadNumber() : 0;
        if (std::abs(width) > maxWidth) throw FormatError("a place is too wide");
        std::string_view numberFormat;
        if (TakeIf(':')) {
            // Ends at the first }, so a format can't hold one. If there is none, all the rest is
            // taken and TakeCharacter below throws.
            numberFormat = rest.substr(0, rest.find('}'));
            rest.remove_prefix(numberFormat.size());
        }
        if (TakeCharacter() != '}') throw FormatError("a place has no end");

        std::string text = NumberText(arguments[index], numberFormat);
        // UTF-16 units, not bytes: "中" takes three bytes but fills one place of the width.
        const size_t length = Utf16Length(text), minLength = std::abs(width);
        if (length < minLength) text.insert(width > 0 ? 0 : text.size(), minLength - length, ' ');
        return text;
    }

    static constexpr int maxWidth = 1000;
    std::string_view rest;
    std::span<const FormatArgument> arguments;
};

}  // namespace

std::string NumberText(const FormatArgument& value, std::string_view format) {
    if (value.kind == FormatArgument::Kind::Date)
        return DateTime{value.integer}.Text(format.empty() ? "yyyy-MM-dd HH:mm:ss" : format);
    // Before the test for numbers, because a text such as "12" may choose a word as well.
    if (format.find('|') != format.npos) return WordFor(Plain(value), format);
    if (!IsNumber(value)) return Plain(value);
    if (IsReal(value) && std::isnan(value.number)) return "NaN";
    if (IsReal(value) && std::isinf(value.number)) return value.number > 0 ? "Infinity" : "-Infinity";
    if (format.empty()) return Plain(value);
    const std::string_view digits = format.substr(1);
    // A letter with at most two digits is a standard format, so "Q" is an error there; "Lv 0,
    // open" is a pattern.
    if (!IsLetter(format[0]) || digits.size() > 2 || !std::all_of(digits.begin(), digits.end(), IsDigit))
        return Pattern(value, format);
    return Standard(value, format[0], ParseNumber<int>(digits));
}

void SetBadFormatListener(void (*listener)(std::string_view, const std::exception&)) { badFormatListener = listener; }

std::string FormatList(std::string_view format, std::span<const FormatArgument> arguments) {
    try {
        // Only a complete result gets out; when a place fails, the text built before it is
        // dropped.
        return Filler(format, arguments).Fill();
    } catch (const FormatError& error) {
        if (badFormatListener)
            badFormatListener(format, error);
        else  // Log::Error would come back here
            Log::Write(LogKind::Error, std::string(error.what()) + " in the format " + std::string(format));
        return std::string(format);
    }
}
