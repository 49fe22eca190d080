/*
 * Checks that scrambled texts come back, that escapes resolve, and that malformed input throws.
 */
#include "foundation/utils/EncryptUtils.h"

#include <gtest/gtest.h>

namespace {

TEST(EncryptUtilsTest, TextsComeBack) {
    const std::string key = "0123456789abcdef";
    // The second text is longer than the 16 characters of the key, so the key has to start again.
    for (const std::string& text : {std::string("account"), std::string("32 characters that pass the key's end"),
                                    std::string("中文 ä 😀"), std::string("0")})
        EXPECT_EQ(EncryptUtils::DecodeStr(EncryptUtils::EncodeStr(text, key), key), text);
    EXPECT_EQ(EncryptUtils::EncodeStr("AB", "1"), "cHM=");
    EXPECT_EQ(EncryptUtils::EncodeStr(" \n", ""), "");
    EXPECT_THROW(EncryptUtils::DecodeStr("no Base64!", key), std::invalid_argument);
    EXPECT_EQ(EncryptUtils::DecodeBase64("/w=="), "\uFFFD");
}

TEST(EncryptUtilsTest, EscapesAreResolved) {
    EXPECT_EQ(EncryptUtils::DeUnicode(R"(a\u4E2D\uD83D\uDE00\x41\101\.\\\n\cA)"), "a中😀AA.\\\n\x01");
    for (const char* bad : {R"(\)", R"(\u12)", R"(\q)", R"(\x4)"})
        EXPECT_THROW(EncryptUtils::DeUnicode(bad), std::invalid_argument) << bad;
}

}  // namespace
