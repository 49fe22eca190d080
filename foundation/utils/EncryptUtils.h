#pragma once
// Scrambles texts: each UTF-16 unit is combined with the key's, and the result is written as Base64. This isn't
// encryption: don't protect secrets with it.

#include <string>
#include <string_view>

namespace EncryptUtils {

// For what is stored on this device: 16 hexadecimal digits, drawn when the program first runs here. They are kept in
// store.key: without that file nothing of it can be read any more.
const std::string& ENCRYPT_KEY();

std::string EncodeStr(std::string_view info, std::string_view sigkey);  // a blank text gives an empty one
// Throws std::invalid_argument for a text that is no Base64.
std::string DecodeStr(std::string_view encodestr, std::string_view sigkey);

std::string EncodeBase64(std::string_view source);
std::string DecodeBase64(std::string_view result);  // throws likewise

// Resolves \u00e9, \xe9, octal and letter escapes. Throws std::invalid_argument for an unknown one.
std::string DeUnicode(std::string_view str);

}  // namespace EncryptUtils
