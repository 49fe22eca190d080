/*
 * Checks the order that maps and sorting keep, the limits of random draws, and the way between
 * enum values and their names.
 */
#include <gtest/gtest.h>

#include "engine/core/Enum.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Random.h"
#include "engine/core/Sort.h"

namespace {

// The values run against the order of the names, so a list of values sorted by number would begin
// with Pear and fail below.
enum class Fruit { Apple = 3, Pear = 1 };
ENUM_NAMES(Fruit, Apple, Pear)
NAMED_ENUM(Root, Carrot, Beet = -4, Radish, Turnip = 0x10)

TEST(OrderedMap, KeepsTheOrderOfComingAlsoAfterRemovals) {
    OrderedMap<std::string, int> map{{"c", 1}, {"a", 2}, {"b", 3}};
    // A key that comes back after its removal goes to the end, while writing to c, which never
    // left, keeps its place.
    map.Remove("a");
    map["d"] = 4;
    map["a"] = 5;
    map["c"] = 6;
    EXPECT_EQ(map.Keys(), (std::vector<std::string>{"c", "b", "d", "a"}));
    EXPECT_EQ(map.Get("c"), 6);
    EXPECT_FALSE(map.Has(std::string_view("x")));
    OrderedMap<std::string, int> copy = map;
    map.Clear();
    EXPECT_EQ(copy.Get("a"), 5);
}

TEST(SortBy, IsStableAndTakesContradictionsAsTies) {
    std::vector<int> list{13, 21, 11, 22, 12};
    // Compares last digits only: 21 and 11 tie, as do 22 and 12, and each pair keeps its order.
    SortBy(list, [](int a, int b) { return a % 10 < b % 10; });
    EXPECT_EQ(list, (std::vector<int>{21, 11, 22, 12, 13}));
    SortBy(list, [](int, int) { return true; });
    EXPECT_EQ(list, (std::vector<int>{21, 11, 22, 12, 13}));
    // An int answer counts by its sign, as a difference: for 21 and 11 it is -10, which puts 21
    // first.
    SortBy(list, [](int a, int b) { return b - a; });
    EXPECT_EQ(list, (std::vector<int>{22, 21, 13, 12, 11}));
}

TEST(Random, StaysInItsRangesAndWeights) {
    Random::Seed(1);
    for (int i = 0; i < 1000; ++i) {
        int drawn = Random::Range(2, 5);
        EXPECT_TRUE(drawn >= 2 && drawn < 5);
        // Weights of zero or less are never drawn, which leaves index 1.
        EXPECT_EQ(Random::Weighted(std::vector<int64_t>{0, 5, -1}), 1);
    }
    EXPECT_EQ(Random::Range(7, 7), 7);
    EXPECT_EQ(Random::Weighted(std::vector<int64_t>{}), -1);
}

TEST(Enum, ReadsAndWritesNames) {
    Fruit fruit;
    EXPECT_EQ(EnumText(Fruit::Pear), "Pear");
    EXPECT_EQ(EnumText(static_cast<Fruit>(9)), "9");
    EXPECT_TRUE(ParseEnum("aPPle", fruit) && fruit == Fruit::Apple);
    EXPECT_FALSE(ParseEnum("Plum", fruit));
    EXPECT_EQ(EnumValues<Fruit>().front(), Fruit::Apple);
    // Values follow their declaration, not their size: 0, -4, -3, 16.
    EXPECT_EQ(EnumValues<Root>(), (std::vector<Root>{Root::Carrot, Root::Beet, Root::Radish, Root::Turnip}));
    EXPECT_EQ(EnumText(Root::Radish) + EnumText(Root::Turnip), "RadishTurnip");
}

}  // namespace
