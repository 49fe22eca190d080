/*
 * Checks number formats, filled places, UTF-16 lengths and byte encodings against fixed results. A
 * table drives NumberText, and the other tests call Format and the text functions directly. The
 * listener for bad formats is shared by the program, so the test that sets it also puts it back.
 */
#include <gtest/gtest.h>

#include <climits>
#include <cmath>

#include "engine/core/Log.h"
#include "engine/text/Encode.h"
#include "engine/text/Utf.h"

namespace {

TEST(Text, NumbersAsText) {
    // Each value keeps the kind its literal has: 0.1f is a float with 7 digits, 0.1 + 0.2 a double
    // with 15, and -1 an int of four bytes, hence eight F.
    const struct {
        FormatArgument value;
        const char* format;
        const char* text;
    } cases[] = {
        {42, "", "42"},
        {LLONG_MIN, "", "-9223372036854775808"},
        {ULLONG_MAX, "N0", "18,446,744,073,709,551,615"},
        {true, "N0", "True"},
        {"text", "N0", "text"},
        // plain: 7 digits of a float, 15 of a double
        {0.1f, "", "0.1"},
        {12.345678f, "", "12.34568"},
        {16777216.0f, "", "1.677722E+07"},
        {0.1 + 0.2, "", "0.3"},
        {1e20, "", "1E+20"},
        {0.0001, "", "0.0001"},
        {0.00001, "", "1E-05"},
        {-0.0, "", "0"},
        {std::nan(""), "F1", "NaN"},
        // integers
        {7, "D2", "07"},
        {-7, "d3", "-007"},
        {255, "X2", "FF"},
        {10, "x4", "000a"},
        {0, "X", "0"},
        {0, "D0", "0"},
        {-1, "X2", "FFFFFFFF"},
        // fixed, grouped and per cent: halves away from zero, also those that binary numbers miss by a hair
        {12.5, "f0", "13"},
        {-12.5, "F0", "-13"},
        {1.005, "F2", "1.01"},
        {0.285 * 100, "F0", "29"},
        {999.95, "F1", "1000.0"},
        {0.04, "F1", "0.0"},
        {-0.04, "F1", "0.0"},
        {3, "F2", "3.00"},
        {1234567, "N0", "1,234,567"},
        {-123456.789, "N1", "-123,456.8"},
        {123456792.0f, "N0", "123,456,792"},
        {0.125f, "P1", "12.5%"},
        {0.5, "P", "50.00%"},
        // places for digits
        {7, "0000", "0007"},
        {12345, "00", "12345"},
        {0, "###,###", ""},
        {1234567, "###,###", "1,234,567"},
        {1234567, "###.###", "1234567"},
        {0.5, "#.##", ".5"},
        {12.345, "#.##", "12.35"},
        {12.0, "0.##", "12"},
        {0.0, "#0.0", "0.0"},
        {-1234.5, "+#,##0.00/h", "-+1,234.50/h"},
        {0.256, "0%", "26%"},
        {7, "Lv 0, open", "Lv 7, open"},
    };
    for (const auto& each : cases) EXPECT_EQ(NumberText(each.value, each.format), each.text) << each.format;
    EXPECT_THROW(NumberText(1.5, "D2"), FormatError);
    EXPECT_THROW(NumberText(1, "Q"), FormatError);
}

TEST(Text, PlacesAreFilled) {
    EXPECT_EQ(Format("{1}/{0:0000} {0}", 7, "a"), "a/0007 7");
    // "中" counts as one unit, so two blanks fill the width of 3.
    EXPECT_EQ(Format("{0,5}|{0,-5}|{1,3}", 42, "中"), "   42|42   |  中");
    EXPECT_EQ(Format("{{0}}"), "{0}");
    EXPECT_EQ(Format("{0:HH:mm} {0}", DateTime::Of(2024, 3, 5, 14, 7)), "14:07 2024-03-05 14:07:00");
    // The length is given because a C string would end at the zero.
    EXPECT_EQ(Format("{0}", std::string("\0x", 2)), std::string("\0x", 2));
    EXPECT_EQ(Format("{0} {0:day|days}, {1} {1:day|days}", 1, "12"), "1 day, 12 days");
    EXPECT_EQ(Format("{0} {0:day|days}", "<b>1</b>"), "<b>1</b> day");
    // The inner call puts "{0}" in for the number and keeps the word open as "{0:day|days}"; the
    // outer one fills both with 1.
    EXPECT_EQ(Format(Format("{0} {0:day|days} of {1}", "{0}", "May"), 1), "1 day of May");
}

TEST(Text, ABadFormatComesBackWithOneReport) {
    // Static, as the listener is a plain function pointer and its lambda can't capture.
    static int reports;
    // Set anew for when the test is repeated in one process.
    reports = 0;
    SetBadFormatListener([](std::string_view, const std::exception&) { ++reports; });
    const char* bad[] = {"{0} {1}", "{0", "a}", "{}", "{x}", "{0:D2}", "{-1}", "{0,99999999}", "{0:N0"};
    for (const char* format : bad) EXPECT_EQ(Format(format, 1.5), format);
    EXPECT_EQ(reports, static_cast<int>(std::size(bad)));
    SetBadFormatListener(nullptr);
}

TEST(Text, CharactersCountAsUtf16) {
    const std::string text = "a中😀b";
    // The emoji takes two units: 1 + 1 + 2 + 1.
    EXPECT_EQ(Utf16Length(text), 5u);
    EXPECT_EQ(Utf16Sub(text, 1, 2), "中");  // half an emoji is left out
    EXPECT_EQ(Utf16Sub(text, 2), "😀b");
    EXPECT_EQ(ToUtf8(ToUtf16(text)), text);
    // Three units end in the middle of the emoji; the half left alone becomes U+FFFD.
    EXPECT_EQ(ToUtf8(ToUtf16(text).substr(0, 3)), "a中\uFFFD");
    // In turn: a byte that starts nothing, a zero in two bytes, half a pair, a value above
    // 0x10FFFF, and a character cut short. Each becomes a single U+FFFD and leaves the x.
    for (const char* bad : {"\xFF", "\xC0\x80", "\xED\xA0\x80", "\xF4\x90\x80\x80", "\xE4\xB8"})
        EXPECT_EQ(CleanUtf8(std::string(bad) + "x"), "\uFFFDx");
}

TEST(Text, BytesAsText) {
    for (const char* plain : {"", "a", "ab", "abc", "\xFF\xFE?>"}) EXPECT_EQ(FromBase64(Base64(plain)), plain);
    EXPECT_EQ(Base64("\xFF\xFE?>"), "//4/Pg==");
    for (const char* bad : {"a", "abc", "ab=c", "a===", "ab-_"}) EXPECT_FALSE(FromBase64(bad)) << bad;
    EXPECT_EQ(FormEncode("a b&ä~"), "a+b%26%C3%A4%7E");
    // A "%" without two digits behind it stays.
    EXPECT_EQ(FormDecode("a+b%26%C3%A4%7"), "a b&ä%7");
}

}  // namespace
