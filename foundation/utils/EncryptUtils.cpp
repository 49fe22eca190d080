/*
 * Scrambles texts with a repeated key and resolves backslash escapes. Encoding goes from UTF-8 to
 * UTF-16 units, combines them with the key and writes the result as UTF-8 in Base64; decoding
 * takes the same steps backwards. The device's own key is read from its file, or drawn and written
 * there, when the StoreKey is made.
 */
#include "foundation/utils/EncryptUtils.h"

#include <random>
#include <stdexcept>

#include "engine/core/Slot.h"
#include "engine/io/Files.h"
#include "engine/text/Encode.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"
#include "engine/text/Utf.h"

namespace {

constexpr size_t keyLength = 16;

struct StoreKey {
    StoreKey() {
        const std::string path = Files::DataFolder() + "/store.key";
        text = Files::Read(path).value_or("");
        // A missing file or a text of another length leads to a new key, which overwrites the
        // file.
        if (text.size() == keyLength) return;
        std::random_device random;
        text = NumberText(random(), "x8") + NumberText(random(), "x8");
        Files::Write(path, text);
    }
    std::string text;
};
Slot<StoreKey> storeKey;

// XOR undoes itself, so the same call with the same key serves both ways. With the key "1", "AB"
// becomes "ps": 0x41 ^ 0x31 is 0x70 and 0x42 ^ 0x31 is 0x73.
std::u16string Combine(std::u16string text, std::string_view sigkey) {
    const std::u16string key = ToUtf16(sigkey);
    if (key.empty()) throw std::invalid_argument("there is no key");
    for (size_t i = 0; i < text.size(); ++i) text[i] ^= key[i % key.size()];
    return text;
}

// Takes the digits of one escaped number: at most so many, in that base.
uint32_t TakeNumber(std::string_view& text, size_t maxDigits, int base) {
    uint32_t number = 0;
    const std::string_view digits = text.substr(0, maxDigits);
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), number, base);
    const size_t digitCount = static_cast<size_t>(end - digits.data());
    // Hexadecimal escapes need their full count of digits, while octal ones may be shorter: "\x4"
    // throws, "\7" doesn't.
    if (error != std::errc() || (base == 16 && digitCount != maxDigits))
        throw std::invalid_argument("an escape has too few digits");
    text.remove_prefix(digitCount);
    return number;
}

char16_t TakeEscape(std::string_view& text) {
    if (text.empty()) throw std::invalid_argument("a text ends in the middle of an escape");
    const char letter = text[0];
    // The digit is still in the text here, since it is part of the number. Only the low eight bits
    // count: \101 gives 65, and \777 gives 255 rather than 511.
    if (letter >= '0' && letter <= '7') return static_cast<char16_t>(TakeNumber(text, 3, 8) & 0xFF);
    text.remove_prefix(1);
    switch (letter) {
        // One escape gives one UTF-16 unit, so a character beyond 0xFFFF takes two of them. They
        // join when DeUnicode() converts all units at the end.
        case 'u': return static_cast<char16_t>(TakeNumber(text, 4, 16));
        case 'x': return static_cast<char16_t>(TakeNumber(text, 2, 16));
        case 'a': return '\a';
        case 'e': return 0x1B;
        case 'f': return '\f';
        case 'n': return '\n';
        case 'r': return '\r';
        case 't': return '\t';
        case 'v': return '\v';
        default: break;
    }
    if (letter == 'c' && !text.empty() && std::isalpha(static_cast<unsigned char>(text[0]))) {
        // The low five bits are the same for both cases: A (0x41) and a (0x61) both give 1.
        const char control = text[0] & 0x1F;
        text.remove_prefix(1);
        return control;
    }
    // Punctuation stands for itself, such as "\." for a dot; letters, digits and the underscore
    // that got this far are refused.
    if (std::isalnum(static_cast<unsigned char>(letter)) || letter == '_')
        throw std::invalid_argument("a text holds an unknown escape");
    return static_cast<unsigned char>(letter);
}

}  // namespace

const std::string& EncryptUtils::ENCRYPT_KEY() { return storeKey->text; }

std::string EncryptUtils::EncodeStr(std::string_view info, std::string_view sigkey) {
    // Trim only decides whether the text is blank; otherwise its outer spaces are encoded too. A
    // blank text returns before the key is looked at, so even an empty key doesn't throw then.
    return Trim(info).empty() ? "" : EncodeBase64(ToUtf8(Combine(ToUtf16(info), sigkey)));
}

std::string EncryptUtils::DecodeStr(std::string_view encodestr, std::string_view sigkey) {
    return Trim(encodestr).empty() ? "" : ToUtf8(Combine(ToUtf16(DecodeBase64(encodestr)), sigkey));
}

std::string EncryptUtils::EncodeBase64(std::string_view source) { return Base64(source); }

std::string EncryptUtils::DecodeBase64(std::string_view result) {
    const auto bytes = FromBase64(result);
    if (!bytes) throw std::invalid_argument("this is no Base64");
    return CleanUtf8(*bytes);
}

std::string EncryptUtils::DeUnicode(std::string_view str) {
    std::u16string units;
    while (!str.empty()) {
        const size_t plain = std::min(str.find('\\'), str.size());
        units += ToUtf16(str.substr(0, plain));
        str.remove_prefix(plain);
        if (str.empty()) break;
        str.remove_prefix(1);
        units += TakeEscape(str);
    }
    return ToUtf8(units);
}
