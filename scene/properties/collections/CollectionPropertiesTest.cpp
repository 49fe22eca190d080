/*
 * Pins down how the containers treat order, duplicates, missing entries and changes during a walk.
 * Keys, numbers and letters are chosen so that the resulting order shows which place an element
 * took. Lookups that find nothing are expected to give 0, which is why some checks just add two of
 * them up.
 */
#include <gmock/gmock.h>

#include "scene/properties/collections/EnumArrayProperty.h"
#include "scene/properties/collections/KeyValueProperty.h"
#include "scene/properties/collections/LinkedListProperty.h"
#include "scene/properties/collections/ListProperty.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

std::string Walked(const KeyValueProperty<std::string, int>& map) {
    std::string keys;
    for (const auto& [key, value] : map) keys += key;
    return keys;
}

TEST(CollectionPropertiesTest, ANewKeyTakesThePlaceFreedLast) {
    KeyValueProperty<std::string, int> map;
    for (const char* key : {"a", "b", "c", "d"}) map.Add(key, 1);
    map.Add("b", 2);
    EXPECT_EQ(map.TryGetValue("b"), 1) << "a key that is there keeps its value";
    map.Set("b", 3);
    int& kept = map.EnsureGetValue("d");
    map.Remove("b");
    map.Remove("c");
    map.Remove("c");
    EXPECT_EQ(Walked(map), "ad");
    // b and c left the second and third place. e takes the third, freed last, f the second, and g
    // goes to the end.
    for (const char* key : {"e", "f", "g"}) map.EnsureGetValue(key);
    EXPECT_EQ(Walked(map), "afedg");
    EXPECT_EQ(map.TryGetValue("b"), 0);
    EXPECT_EQ(map.Count(), 5u);
    // A reference to a value outlasts the removal and adding of other keys.
    EXPECT_EQ(&kept, map.Find("d"));

    std::string seen;
    for (const auto& [key, value] : map) {
        seen += key;
        // h takes the place of e, just ahead of the walk, and i goes to the end, so both are still
        // visited.
        if (key == "f") map.Remove("e"), map.Add("h", 1), map.Add("i", 1);
    }
    EXPECT_EQ(seen, "afhdgi");
    map.Clear();
    // Clear forgets the freed places too, so new keys line up from the start.
    map.Add("z", 1);
    map.Add("y", 1);
    EXPECT_EQ(Walked(map), "zy");
}

TEST(CollectionPropertiesTest, AListHoldsNothingTwiceAndCanBeWalkedWhileItChanges) {
    ListProperty<int> list;
    list.AddArray({1, 1, 2});
    EXPECT_THAT(list.Container(), ElementsAre(1, 2));
    auto before = list.Array();
    EXPECT_EQ(before, list.Array());
    // Unlike AddArray, AddRange accepts what is there already: 1 2 2 3. Then the first becomes 9,
    // index 7 is ignored, and Remove takes away one 2, which leaves 9 2 3.
    list.AddRange({2, 3});
    list.Set(0, 9);
    list.Set(7, 9);
    list.Remove(2);
    // An array handed out earlier keeps its contents when the list changes.
    EXPECT_THAT(*before, ElementsAre(1, 2));
    EXPECT_THAT(*list.Array(), ElementsAre(9, 2, 3));
    EXPECT_EQ(list[-1] + list[3], 0);
}

TEST(CollectionPropertiesTest, AQueueIsFilledFromBothEndsOrInAnOrder) {
    LinkedListProperty<int> queue;
    EXPECT_EQ(queue.PopupFirst() + queue.PopupLast(), 0);
    // Each goes to the front in turn, giving 3 2 1. The 2 added next is there already and is left
    // out.
    queue.AddFirstRange({1, 2, 3});
    queue.AddLast(2);
    queue.AddLast(4);
    EXPECT_THAT(queue.Container(), ElementsAre(3, 2, 1, 4));
    EXPECT_EQ(queue.PopupFirst(), 3);
    EXPECT_EQ(queue.PopupLast(), 4);
    EXPECT_TRUE(queue.Remove(2));
    EXPECT_FALSE(queue.Remove(2));
    queue.ForeachAndDelete([](int) { return true; });
    EXPECT_THAT(queue.Container(), IsEmpty());

    struct Target {
        char name;
        float distance;
        bool operator==(const Target&) const = default;
    };
    LinkedListProperty<Target> targets;
    // The second function writes the distance and refuses c at 99. The first puts a newcomer
    // before the first one that is farther, so e, level with b at 3, comes after it: b e d a.
    targets.AddRangeWithComparison<float>(
        {{'a', 5}, {'b', 3}, {'c', 99}, {'d', 4}, {'e', 3}},
        [](const Target&, const Target& other, float distance) { return distance < other.distance; },
        [](const Target& target, float& distance) { return (distance = target.distance) < 50; });
    std::string order;
    while (targets.Count() > 0) order += targets.PopupFirst().name;
    EXPECT_EQ(order, "beda");
}

TEST(CollectionPropertiesTest, SlotsOutsideAnEnumerationHoldNothing) {
    enum class Slot { None = -1, Head = 0, Foot = 1, Max = 2, Far = 9 };
    EnumArrayProperty<int> slots(Slot::Max), none(0);
    // Only Foot lies within the 2 slots; the other three sets must write nothing.
    for (Slot slot : {Slot::None, Slot::Foot, Slot::Max, Slot::Far}) slots.SetValue(slot, 5);
    EXPECT_EQ(slots.GetElement(Slot::Foot), 5);
    EXPECT_EQ(slots.GetElement(Slot::Max) + slots.GetElement(Slot::None), 0);
    // Clear empties the slots but keeps their number, so Head can be set again.
    slots.Clear();
    EXPECT_EQ(slots.GetElement(Slot::Foot), 0);
    slots.SetValue(Slot::Head, 3);
    EXPECT_EQ(slots.GetElement(Slot::Head), 3);
    EXPECT_FALSE(none.IsValidPos(Slot::Head));
}

}  // namespace
