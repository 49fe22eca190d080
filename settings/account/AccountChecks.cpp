/*
 * Checks typed phone numbers, mail addresses and passwords, and masks account names for display.
 * Words are scanned byte by byte, but lengths are counted in UTF-16 units, so that "é" counts
 * once. Nothing is kept between calls.
 */
#include "settings/account/AccountChecks.h"

#include <algorithm>
#include <string_view>

#include "app/localization/Lang.h"
#include "engine/text/Utf.h"

namespace {

// Letters of all languages count: each of their bytes does.
bool IsInWord(std::string_view text, size_t at) {
    // A position past the end is simply outside a word, so callers may pass end + 1 unchecked.
    if (at >= text.size()) return false;
    const auto byte = static_cast<unsigned char>(text[at]);
    return byte >= 0x80 || IsDigit(byte) || IsLetter(byte) || byte == '_';
}

size_t EndOfWord(std::string_view text, size_t at) {
    while (IsInWord(text, at)) ++at;
    return at;
}

// Words with single dots or hyphens between them, and at least one dot: "mail.some-host.org".
bool IsHostAt(std::string_view text, size_t at) {
    while (IsInWord(text, at)) {
        const size_t end = EndOfWord(text, at);
        // Must come before text[end] is read. In "some-host.org" the loop steps over the hyphen
        // and succeeds at the dot before "org"; "host..com" fails, as a dot follows the dot.
        if (end == text.size()) return false;
        if (text[end] == '.') return IsInWord(text, end + 1);
        if (text[end] != '-') return false;
        at = end + 1;
    }
    return false;
}

}  // namespace

bool AccountChecks::CheckIsPhoneNumberFormat(const std::string& text) {
    constexpr size_t length = 11;
    constexpr std::string_view networks = "3456789";
    // The length is tested first, which makes text[0] and text[1] valid.
    return text.size() == length && std::ranges::all_of(text, IsDigit) && text[0] == '1' &&
           networks.find(text[1]) != networks.npos;
}

bool AccountChecks::CheckIsMailFormat(const std::string& text) {
    // Starting at 1 leaves a byte before the '@' to look at.
    for (size_t at = text.find('@', 1); at != text.npos; at = text.find('@', at + 1))
        if (IsInWord(text, at - 1) && IsHostAt(text, at + 1)) return true;
    return false;
}

const char* AccountChecks::WrongWithPassWord(const std::string& passWord) {
    constexpr size_t minLength = 6, maxLength = 14;
    if (passWord.empty()) return "";
    const size_t length = Utf16Length(passWord);
    if (length < minLength || length > maxLength) return "glacier_account_tip2";  // "A password has 6 to 14..."
    const bool isMixed = std::ranges::any_of(passWord, IsDigit) && std::ranges::any_of(passWord, IsLetter);
    return isMixed ? nullptr : "glacier_account_3";  // "A password needs letters and digits."
}

std::string AccountChecks::ChangeAccountName(const std::string& account) {
    constexpr size_t minLength = 6, shownLength = 7;
    if (Utf16Length(account) < minLength) return Lang::GetString(105295);  // "Bound"
    const size_t at = account.find('@');
    if (at == account.npos) return Utf16Sub(account, 0, shownLength) + "****";
    // Halves round down: "zoé" has length 3, so 1 is kept and 2 become stars.
    const size_t length = Utf16Length(account.substr(0, at)), kept = length / 2;
    return Utf16Sub(account, 0, kept) + std::string(length - kept, '*') + account.substr(at);
}
