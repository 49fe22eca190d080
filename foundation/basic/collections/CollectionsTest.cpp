/*
 * Exercises the small helpers of the foundation: heaps, keyed collections, frame caches and
 * timers, counters, enumeration schemas, and config records with their text values. Several checks
 * fold a few results into one decimal number, so that each digit stands for one of them. The types
 * at the top and before the config test are samples for the schemas and for the record storage.
 * Time moves only where a test calls Frame or Spend.
 */
#include "engine/test/EngineTest.h"
#include "foundation/basic/collections/Heap.h"
#include "foundation/basic/collections/KeyedCollections.h"
#include "foundation/basic/config/Data.h"
#include "foundation/basic/config/Properties.h"
#include "foundation/basic/config/TypedIDGenerator.h"
#include "foundation/basic/config/ValueCodec.h"
#include "foundation/basic/misc/ElementIndicatorContainer.h"
#include "foundation/basic/misc/FrameTimer.h"
#include "foundation/basic/misc/RenderFrameValueCache.h"
#include "foundation/basic/misc/StringGenerator.h"
#include "foundation/basic/schemas/EnumSchema.h"
#include "foundation/basic/schemas/TypeIndex.h"
#include "foundation/basic/statistics/FloatCounter.h"

// The values are neither in order nor all positive, so the schema can't pass by treating them as
// positions.
enum class SkillKind : int32_t { Type_Aid = 2, Type_Attack = 1, Type_Last = -1 };
ENUM_NAMES(SkillKind, Type_Aid, Type_Attack, Type_Last)
struct SkillFact {
    int group;
};
// Type_Attack gets no fact, which lets the test look up a member without one.
MEMBER_FACTS(SkillKind, SkillFact, {SkillKind::Type_Aid, {7}})

namespace {

class CollectionsTest : public EngineTest {};

TEST_F(CollectionsTest, HeapsGiveTheTopFirst) {
    MaxHeap<int> greatest(std::vector<int>{3, 1, 2});
    greatest.Add(9);
    MinHeap<int> smallest;
    for (int n : {5, 1, 9, 3}) smallest.Add(n);
    EXPECT_EQ(greatest.PeekTop(), 9);
    for (int n : {9, 3, 2, 1}) EXPECT_EQ(greatest.PopTop(), n);
    for (int n : {1, 3, 5, 9}) EXPECT_EQ(smallest.PopTop(), n);
    // All four were popped above, so the heap is empty here.
    EXPECT_THROW(smallest.PopTop(), std::logic_error);

    // The sizes are unsigned: for "a" and "ccc", 1 - 3 wraps around and turns into -2 as an int,
    // which is below zero as the comparison needs.
    MaxHeap<std::string> longest([](const std::string& a, const std::string& b) -> int { return a.size() - b.size(); });
    for (const char* text : {"a", "ccc", "bb"}) longest.Add(text);
    EXPECT_EQ(longest.PeekTop(), "ccc");
}

TEST_F(CollectionsTest, KeyedCollections) {
    using namespace Collections;
    CategoriedSet<std::string, int> set;
    // Count goes 1, 1, 2, 1, 1: the repeated value and the removal of an absent one change
    // nothing.
    set.Add("k", 1), set.Add("k", 1), set.Add("k", 2), set.Remove("k", 2), set.Remove("k", 5);
    EXPECT_EQ(set.Count, 1);
    EXPECT_TRUE(set.Contains("k", 1) && !set.Contains("k", 2) && !set.Contains("x"));

    Binder<std::string, int> binder(BinderMode::TwoWay);
    // The second target for "a" is refused, so 1 stays. "b" may share target 1 and, being the
    // latest, becomes its source.
    binder.Bind("a", 1), binder.Bind("a", 2), binder.Bind("b", 1);
    EXPECT_EQ(binder.GetTargetBySource("a"), 1);
    EXPECT_EQ(binder.GetSourceByTarget(1), "b");
    MultiBinder<std::string, int> several(BinderMode::OneWay);
    // The third call finds "k1" taken and is refused. One source, target 1 and target 2 give 100 +
    // 10 + 2.
    several.Bind("s", 1, "k1"), several.Bind("s", 2, "k2"), several.Bind("s", 3, "k1");
    EXPECT_EQ(several.Count() * 100 + several.GetTargetBySource("s", "k1") * 10 + several.GetTargetBySource("s", "k2"),
              112);

    SortedDataMap<int, char> sorted;
    // Key 2 ends with 'z' in place of 'x', and key 1 comes before it though added later.
    sorted.AddData(2, 'x'), sorted.AddData(1, 'y'), sorted.AddData(2, 'z');
    std::string order;
    for (auto& [key, value] : sorted) order += value;
    EXPECT_EQ(order, "yz");
}

TEST_F(CollectionsTest, FrameCachesTimersAndSlotsByClass) {
    int asked = 0;
    RenderFrameValueCache<int> cache([&] { return ++asked; });
    // Both reads fall in one frame, so the function runs once and the sum is 1 + 1; the next frame
    // asks again and gets 2.
    EXPECT_EQ(cache.Value() + cache.Value(), 2);
    Frame();
    EXPECT_EQ(cache.Value(), 2);

    FrameTimer timer(0.5f);
    EXPECT_FALSE(timer.IsOutOfFrame(true));
    Spend(0.5);
    // Passing false only looks, while true also restarts the timer when it is due. The look has to
    // come first, or it would find the timer restarted.
    EXPECT_TRUE(timer.IsOutOfFrame(false) && timer.IsOutOfFrame(true));
    EXPECT_FALSE(timer.IsOutOfFrame(true));
    // The restart doesn't affect the time since creation.
    EXPECT_FLOAT_EQ(timer.TimeSinceCreate(), 0.5f);

    struct Base : Counted {};
    struct A : Base {};
    struct B : Base {};
    ElementIndicatorContainer<Base> slots, others;
    Ref<A> a = Make<A>();
    slots.AddInstance(a), slots.AddInstance(Make<B>()), others.AddInstance(Make<B>());
    EXPECT_EQ(slots.GetInstance<A>(), a);
    // others received a single B, yet it has two places: A had claimed the first in slots, and B's
    // comes after it.
    EXPECT_EQ(others.Container.size(), 2u);
    slots.ClearAll();
    EXPECT_EQ(slots.GetInstance<A>(), nullptr);

    StringGenerator text;
    text.AppendLine("a"), text.Append("b"), text.AppendLine();
    EXPECT_EQ(text.ToString(), "a\nb\n");
}

TEST_F(CollectionsTest, ACounterStartsFromItsFirstSample) {
    FloatCounter counter;
    counter.Input(2), counter.Input(4), counter.Update(0.5f);
    FloatCounter copy = counter.Snapshot();
    counter.Reset();
    // Smallest 2, largest 4, average 3 and two samples: 2000 + 400 + 30 + 2. The copy was taken
    // before Reset and keeps its figures.
    EXPECT_EQ(copy.Min() * 1000 + copy.Max() * 100 + copy.Avg() * 10 + copy.Count(), 2432);
    EXPECT_EQ(counter.Min(), 999999);
    // Reset clears the samples but not the time.
    EXPECT_EQ(counter.Time(), 0.5f);
}

TEST_F(CollectionsTest, EnumerationsByTheNamesOfServersAndWithTheirFacts) {
    // The function cuts the five characters of "Type_" from each name, so "Aid" is known and the
    // full name is not.
    EnumSchema<SkillKind> schema([](const std::string& name) { return name.substr(5); });
    SkillKind kind;
    EXPECT_TRUE(schema.TryParseEnum("Aid", kind) && kind == SkillKind::Type_Aid);
    EXPECT_FALSE(schema.TryParseEnum("Type_Aid", kind));
    EXPECT_TRUE(schema.IsValueDefined(-1) && !schema.IsValueDefined(0) && schema.Count() == 3);
    using Facts = EnumAttributeSchema<SkillKind, SkillFact>;
    EXPECT_EQ(Facts::GetAttributeByEnum(2)->group, 7);
    EXPECT_FALSE(Facts::GetAttributeByEnum(SkillKind::Type_Attack));
    EXPECT_NE(TypeIndex<int>::Type_Index(), TypeIndex<float>::Type_Index());
}

// A sample record with one field besides the id that it inherits.
struct Shop : BasicConfig::Data {
    std::string Name;
    void ListFields(Fields& f) override { f("Name", Name); }
};
struct TwoShops : BasicConfig::IConfig {
    void Load(BasicConfig::Data::Table& table) override {
        for (int id : {5, 6}) {
            // Records are made through the table, so this storage needn't know their class.
            table.records.push_back(table.make());
            table.records.back()->id = id;
        }
    }
    void Save(const std::string& cfgName, BasicConfig::Data& data) override {
        saved = cfgName + std::to_string(data.id);
    }
    // Static because Data creates a new TwoShops for each Load or Save, and a plain member would
    // vanish with it.
    static inline std::string saved;
};

TEST_F(CollectionsTest, ConfigRecordsAndTheirValues) {
    using BasicConfig::Data;
    // Before Register there is no table for Shop, and the search answers none.
    EXPECT_FALSE(Data::Find<Shop>(5));
    Data::Register<Shop>("shops");
    Data::Load<Shop, TwoShops>();
    Data::Find<Shop>(6)->Save<TwoShops>();
    EXPECT_EQ(TwoShops::saved, "shops6");
    EXPECT_EQ(Data::GetCount<Shop>(), 3);  // the saved one stands there twice

    EXPECT_EQ(DecodeValue<Vector2>("1.5,2"), Vector2(1.5f, 2));
    // Three numbers don't fit a Vector2, which gives the zero vector instead of an error.
    EXPECT_EQ(DecodeValue<Vector2>("1,2,3"), Vector2());
    EXPECT_FLOAT_EQ(DecodeValue<Color>("255,0,128").b, 128 * 0.003921569f);
    // Half of 255 is 127.5, which is cut to 127, not rounded; the text leaves out alpha.
    EXPECT_EQ(EncodeValue(Color{0.5f, 1, 0}), "127,255,0");
    EXPECT_EQ(EncodeValue(DecodeValue<bool>(" TRUE ")), "True");
    // The empty item between the commas isn't a number and throws, unlike the vector with too many
    // parts.
    EXPECT_THROW(GetValueList<int32_t>("1,2,,3", ','), std::invalid_argument);

    EXPECT_EQ(TypedIDGenerator<Shop>::NextID() * 10 + TypedIDGenerator<Shop>::NextID(), 23);

    const std::string path = Files::DataFolder() + "/test.properties";
    // The later "b" replaces the value 1 with 3 but keeps its place before "a"; the text after the
    // second '=' is dropped. The empty line and the one without '=' are skipped, and loading still
    // succeeds.
    Files::Write(path, "b=1\na=2\n\nb=3=4\nnonsense\n");
    BasicConfig::Properties<std::string, int32_t> properties;
    auto asText = [](std::string_view text) { return std::string(text); };
    EXPECT_TRUE(properties.Load(path, asText, DecodeValue<int32_t>));
    EXPECT_EQ(properties["b"], 3);
    EXPECT_EQ(properties.keys(), (std::vector<std::string>{"b", "a"}));
    EXPECT_FALSE(properties.Load(path + "x", asText, DecodeValue<int32_t>));
}

}  // namespace
