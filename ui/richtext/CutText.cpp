/*
 * Cuts by UTF-16 units; "abcde" at 3 becomes "abc...", longer than the limit.
 */
#include "ui/richtext/CutText.h"

#include "engine/text/Utf.h"

std::string CutAfter(const std::string& text, size_t units) {
    return Utf16Length(text) > units ? Utf16Sub(text, 0, units) + "..." : text;
}
