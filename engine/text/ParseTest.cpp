/*
 * Checks that number parsing takes the whole text or nothing, that Split and Join undo each other,
 * that lists skip bad pieces, and that lines may end in LF, CR or both.
 */
#include "engine/text/Parse.h"

#include <gtest/gtest.h>

#include "engine/text/Join.h"

namespace {

TEST(Parse, NumbersAreStrict) {
    EXPECT_EQ(ParseNumber<int32_t>(" -7\n"), -7);
    EXPECT_EQ(ParseNumber<int32_t>("+7"), 7);
    EXPECT_EQ(ParseNumber<float>("1.5e2"), 150);
    for (const char* text : {"", " ", "+", "+-7", "7x", "1,000", "0x10", "7.0", "2147483648"})
        EXPECT_FALSE(ParseNumber<int32_t>(text)) << text;
    EXPECT_EQ(ParseNumber<float>("-1,234,567.5"), -1234567.5f);
    for (const char* text : {"", "1,5", ",100", "1.5,000", "nan", "inf", "1e99"})
        EXPECT_FALSE(ParseNumber<float>(text)) << text;
}

TEST(Parse, ListsKeepEmptyPiecesAndSkipBadOnes) {
    using Pieces = std::vector<std::string_view>;
    EXPECT_EQ(Split("a||b|", '|'), (Pieces{"a", "", "b", ""}));
    EXPECT_EQ(Split("", '|'), Pieces());
    EXPECT_EQ(Join(Pieces{"a", "", "b", ""}, "|"), "a||b|");
    EXPECT_EQ(Join(std::vector<int32_t>{1, -2}, ", "), "1, -2");
    EXPECT_EQ(ParseNumbers("1,,x,3", ','), (std::vector<int32_t>{1, 3}));
    using Pairs = std::vector<std::pair<int32_t, float>>;
    // "2" has no second number, "1;4" behind the first ";" is none, and "x" is none either, so
    // three pieces are skipped.
    EXPECT_EQ(ParsePairs<float>("1;0.5|2|3;1;4|x;5|6;7"), (Pairs{{1, 0.5f}, {6, 7}}));
}

TEST(Parse, LinesEndInAnyWay) {
    using Pieces = std::vector<std::string_view>;
    // Two literals, because "\xBFa" would read the a as a further hexadecimal digit.
    EXPECT_EQ(Lines("\xEF\xBB\xBF"
                    "a\r\n\rb\n"),
              (Pieces{"a", "", "b"}));
    EXPECT_EQ(Lines(""), Pieces());
}

}  // namespace
