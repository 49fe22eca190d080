/*
 * Pins down how the extension helpers treat ordinary and odd input: which texts count as numbers,
 * lists or colours, and what comes back for those that don't. The tests share only the small types
 * declared at the top and can run in any order.
 */
#include <gtest/gtest.h>

#include "foundation/utils/extensions/EnumExtension.h"
#include "foundation/utils/extensions/ListExtension.h"
#include "foundation/utils/extensions/StringsExtension.h"
#include "foundation/utils/extensions/TypeExtension.h"
#include "foundation/utils/extensions/VectorExtension.h"

namespace {

// The values are chosen for edge cases: none is 0, so Size() is no member, 4 is a gap, and two
// names share 5.
enum class Size { Small = 3, Large = 5, Huge = 5 };
ENUM_NAMES(Size, Small, Large, Huge)

template <class K, class V>
struct Pair {
    int32_t first = 0;
    std::string name;
    void ListFields(Fields& f) { f("first", first)("name", name); }
};

TEST(Extensions, NumbersOutOfTexts) {
    EXPECT_EQ(TypeExtension::ToInt(" +42 "), 42);
    EXPECT_EQ(TypeExtension::ToLong("9000000000"), 9000000000);
    EXPECT_EQ(TypeExtension::ToFloat("0.5"), 0.5f);
    // The last one is a single step above the largest int32_t; like the malformed ones it gives 0
    // and not a clamped value.
    for (const char* bad : {"", "4.0", "1,000", "2147483648"}) EXPECT_EQ(TypeExtension::ToInt(bad), 0) << bad;
}

TEST(Extensions, ListsOutOfTexts) {
    EXPECT_EQ(StringsExtension::SplitToStringList("a||b|"), (std::vector<std::string>{"a", "", "b", ""}));
    EXPECT_EQ(StringsExtension::SplitToIntList("1,2", ','), (std::vector<int32_t>{1, 2}));
    // An empty piece is kept in a list of texts but is an error in a list of integers.
    EXPECT_THROW(StringsExtension::SplitToIntList("1||2"), std::invalid_argument);
    EXPECT_EQ(StringsExtension::SplitToFloatAry2("1,2;;3", ';', ','),
              (std::vector<std::vector<float>>{{1, 2}, {}, {3}}));
    // The 2 is the length of a row, and the last row is filled up with 0.
    EXPECT_EQ(ListExtension::ListSplitByColumn<int>({1, 2, 3}, 2), (std::vector<std::vector<int>>{{1, 2}, {3, 0}}));
    EXPECT_EQ(ListExtension::ListToStringWithSplit<int>({1, 2, 3}, ','), "1,2,3");
}

TEST(Extensions, ColoursAndTheirCodes) {
    EXPECT_EQ(ColorExtension::getColor(GameStandardColor::SIL_Red_pure), (Color{1, 0, 0, 1}));
    // 12 is the first value after the last colour.
    EXPECT_EQ(ColorExtension::getHexColorCode(GameStandardColor{12}), "");
    EXPECT_EQ(ColorExtension::hexToColor("12ff0000"), (Color{1, 0, 0, 1}));
    for (const char* bad : {"", "#ff0000", "123456789", " ff"})
        EXPECT_EQ(ColorExtension::hexToColor(bad), (Color{0, 0, 0, 1}));
    // 0.5 * 255 is 127.5, which rounds to 128, hex 80. The alpha of 0.3 leaves no trace.
    EXPECT_EQ(ColorExtension::colorToHex({1, 0.5f, 0, 0.3f}), "FF8000");
    EXPECT_EQ(StringsExtension::setUGUIColor("Hi", GameStandardColor::SIL_Gray), "<color='#b8b8b8'>Hi</color>");
}

TEST(Extensions, NamesOfMembersFieldsAndClasses) {
    EXPECT_EQ(EnumExtension::GetEnumNames<Size>()[2], "Huge");
    EXPECT_EQ(EnumExtension::GetEnumValue<Size>("Large"), Size::Large);
    EXPECT_EQ(EnumExtension::GetEnumValue<Size>("large"), Size());
    EXPECT_EQ(EnumExtension::GetEnumValue<Size>(4), Size());
    Pair<int, Color> pair;
    TypeExtension::SetFiledValue(pair, "first", int32_t{7});
    // The field holds a text, so this mismatched write has to pass without an exception, and
    // reading it as a number below finds nothing.
    TypeExtension::SetFiledValue(pair, "name", int32_t{7});
    EXPECT_EQ((TypeExtension::GetFieldValue<int32_t>(pair, "first")), 7);
    EXPECT_FALSE((TypeExtension::GetFieldValue<int32_t>(pair, "name")));
    EXPECT_EQ(TypeExtension::GetGenericName(typeid(Pair<int, Pair<Color, Vector2>>)), "Pair<int,Pair<Color,Vector2>>");
}

TEST(Extensions, Vectors) {
    // Only the sign of z shows in the result: dividing by -0.5 would give -2 and -4.
    EXPECT_EQ(VectorExtension::StripZ({1, 2, -0.5f}), Vector2(-1, -2));
    EXPECT_TRUE(Near(VectorExtension::V3RotateAround({0, 0, 1}, Vector3::Up, 90), {1, 0, 0}));
    // The tolerance grows with the numbers: 0.5 is nothing beside a million, while a millionth
    // already counts beside 0.
    EXPECT_TRUE(Approximately(1000000, 1000000.5f));
    EXPECT_FALSE(Approximately(0, 1e-6f));
}

}  // namespace
