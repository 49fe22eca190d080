#pragma once
// Bytes as text, for addresses, requests and stored settings.

#include <optional>
#include <string>
#include <string_view>

std::string Base64(std::string_view bytes);
// Blanks and line breaks inside don't matter; none for anything else that isn't Base64.
std::optional<std::string> FromBase64(std::string_view text);

std::string HexText(std::string_view bytes);  // lower case

// For a query or a form: a blank becomes "+", and all but letters, digits and -_.!*() its bytes, "%E4".
std::string FormEncode(std::string_view text);
std::string FormDecode(std::string_view text);
