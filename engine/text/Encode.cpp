/*
 * Writes bytes as Base64, hex or form text, and reads Base64 and form text back. The functions
 * keep no state and go through their input once. They differ on bad input: FromBase64 returns
 * nothing at all, while FormDecode keeps what it can't decode as it stands.
 */
#include "engine/text/Encode.h"

#include <cstdint>

#include "engine/text/Utf.h"

namespace {

constexpr std::string_view base64Digits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
constexpr std::string_view lowerHex = "0123456789abcdef", upperHex = "0123456789ABCDEF";

void AppendHex(std::string& text, char byte, std::string_view digits) {
    // A char may be negative, and shifting it as it is would give a negative index.
    text += digits[static_cast<unsigned char>(byte) >> 4];
    text += digits[byte & 15];
}

int FromHex(char c) {
    if (IsDigit(c)) return c - '0';
    if (c >= 'a' && c <= 'f') return c - 'a' + 10;
    if (c >= 'A' && c <= 'F') return c - 'A' + 10;
    return -1;
}

// The byte of the two digits with which a text begins.
std::optional<char> ByteFromHex(std::string_view text) {
    if (text.size() < 2) return {};
    const int high = FromHex(text[0]), low = FromHex(text[1]);
    if (high < 0 || low < 0) return {};
    // "4a" gives 4 * 16 + 10 = 74.
    return static_cast<char>(high << 4 | low);
}

bool StaysAsItIs(char c) {
    return IsLetter(c) || IsDigit(c) || std::string_view("-_.!*()").find(c) != std::string_view::npos;
}

}  // namespace

std::string Base64(std::string_view bytes) {
    std::string text;
    // Each begun group of three bytes takes four characters: 4 bytes need 8.
    text.reserve((bytes.size() + 2) / 3 * 4);
    for (size_t i = 0; i < bytes.size(); i += 3) {
        const std::string_view part = bytes.substr(i, 3);
        uint32_t bits = 0;
        for (size_t k = 0; k < 3; ++k) bits = bits << 8 | (k < part.size() ? static_cast<unsigned char>(part[k]) : 0);
        // A part of n bytes fills n + 1 digits, and the rest is padding. The single byte 77 gives
        // the digits 19 and 16, so "TQ==".
        for (size_t k = 0; k < 4; ++k) text += k <= part.size() ? base64Digits[bits >> (18 - 6 * k) & 63] : '=';
    }
    return text;
}

std::optional<std::string> FromBase64(std::string_view text) {
    std::string bytes;
    bytes.reserve(text.size() / 4 * 3);
    uint32_t bits = 0;
    int spareBits = 0;  // how many of them belong to the next byte
    size_t digits = 0, padding = 0;
    for (char c : text) {
        // Line breaks and spaces may stand anywhere and don't count towards the groups of four.
        if (c == ' ' || c == '\t' || c == '\r' || c == '\n') continue;
        if (c == '=') {
            ++padding;
            continue;
        }
        const size_t digit = base64Digits.find(c);
        // Padding can only end the text: a digit after it is refused.
        if (digit == base64Digits.npos || padding) return {};
        ++digits;
        bits = bits << 6 | static_cast<uint32_t>(digit);
        spareBits += 6;
        if (spareBits < 8) continue;
        spareBits -= 8;
        // Older bits above these eight are cut off by the cast. For "TQ==" there are 12 bits after
        // two digits: the upper 8 give 77, and the 4 left over are dropped.
        bytes += static_cast<char>(bits >> spareBits);
    }
    // Padding is required: "TQ" is refused. An empty text passes and gives no bytes.
    if ((digits + padding) % 4 != 0 || padding > 2) return {};
    return bytes;
}

std::string HexText(std::string_view bytes) {
    std::string text;
    text.reserve(bytes.size() * 2);
    for (char byte : bytes) AppendHex(text, byte, lowerHex);
    return text;
}

std::string FormEncode(std::string_view text) {
    std::string encoded;
    for (char c : text) {
        if (StaysAsItIs(c)) {
            encoded += c;
        } else if (c == ' ') {
            // A plus sign in the text itself becomes %2B below, so the two stay apart: "a b+c"
            // gives "a+b%2Bc".
            encoded += '+';
        } else {
            encoded += '%';
            AppendHex(encoded, c, upperHex);
        }
    }
    return encoded;
}

std::string FormDecode(std::string_view text) {
    std::string plain;
    for (size_t i = 0; i < text.size(); ++i) {
        // A percent sign without two hex digits after it stays, so "100%" comes back unchanged. At
        // the end of the text substr gets its size, which is allowed and gives an empty view.
        const std::optional<char> byte = text[i] == '%' ? ByteFromHex(text.substr(i + 1)) : std::nullopt;
        if (byte) {
            plain += *byte;
            // Skips the two digits; the loop itself steps over the percent sign.
            i += 2;
        } else {
            plain += text[i] == '+' ? ' ' : text[i];
        }
    }
    return plain;
}
