/*
 * Pins down how the value classes behave at their edges: bounds and refusals, numbers that wrap,
 * lookups by key and type, combined and timed states, shared objects, and the two readers. Where
 * callbacks matter by their order or their absence, tests let them write into a record of the
 * fixture and compare it. Only the test of timed states lets the engine run.
 */
#include <gmock/gmock.h>

#include "engine/math/Rotation.h"
#include "engine/object/Node.h"
#include "engine/test/EngineTest.h"
#include "scene/properties/values/DataProperty.h"
#include "scene/properties/values/DataReaderProperty.h"
#include "scene/properties/values/DynamicValueProperty.h"
#include "scene/properties/values/EnumCallProperty.h"
#include "scene/properties/values/SoftRefProperty.h"
#include "scene/properties/values/StateProperty.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class ValuePropertiesTest : public EngineTest {
protected:
    // Empties the record as it is read, so each check sees just what was called since the one
    // before.
    std::vector<std::string> Calls() { return std::exchange(calls, {}); }
    // The callback holds a bare pointer to the test and must not be called after it is gone.
    Callback<> Says(const std::string& text) {
        return Callback<>([this, text] { calls.push_back(text); });
    }
    std::vector<std::string> calls;
};

// ---- values with bounds ----

TEST_F(ValuePropertiesTest, HitPointsStopAtZeroAndTellTheWholeBlow) {
    ValueProperty<float> hp(100);
    std::string told;
    hp.PostSetValue.AddListener(Callback<bool, float>([&](bool changed, float now) {
        told = std::to_string(changed) + " " + std::to_string(static_cast<int>(now));
    }));
    hp.SetValue(150);
    EXPECT_EQ(told, "1 150") << "nobody set an upper bound yet";
    hp.Clean();
    hp.SetRange(100);
    EXPECT_EQ(hp.Value(), 150) << "bounds hold from the next set on";
    // The 120 is cut to 100, and the listener gets what was kept, not what was asked for.
    hp.SetValue(120);
    EXPECT_EQ(told, "1 100");
    hp.Clean();
    // The value is 100 already: the listener is called all the same, with a 0 for the change.
    hp.SetValue(100);
    EXPECT_EQ(told, "0 100");
    hp.SetValue(-30);
    EXPECT_EQ(told, "1 0");
    // LastValue is the 100 from before the blow and the other the unbounded -30, which makes 130
    // although only 100 points were lost.
    EXPECT_EQ(hp.LastValue - hp.ChangeValueWithoutRangeCheck(), 130);
    // The upper bound comes first, so these two cross: 7 is above the one and below the other.
    hp.SetRange(5, 8);
    hp.SetValue(7);
    EXPECT_EQ(hp.Value(), 5) << "the upper bound goes before the lower one";
    hp.SetRangeAndOriginalValue(30, 40, 1);
    EXPECT_EQ(hp.Value(), 5);
    hp.SetOriginalValue(70);
    EXPECT_EQ(hp.Value(), 70) << "it isn't held to the bounds";
    hp.SetValue(20);
    // LastValue is the 70 from before the 20, and setting it again is cut to the new upper bound
    // of 40.
    hp.SetValue(hp.LastValue);
    EXPECT_EQ(hp.Value(), 40);
}

TEST_F(ValuePropertiesTest, ARefusedPlaceStaysAndIsToldAllTheSame) {
    ValueProperty<Vector3> place(Vector3(1, 2, 3));
    int told = 0;
    place.PostSetValue.AddListener(Callback<bool, Vector3>([&](bool, Vector3) { ++told; }));
    // Nothing counts as changed here, but the listener is called; with the refused set below that
    // makes 2.
    place.SetValue({1, 2, 3.000001f});
    EXPECT_FALSE(place.Dirty()) << "the same place, but for noise";
    place.PreSetValue.AddListener(Function<bool, Vector3>([](Vector3 wanted) { return wanted.x < 5; }));
    // Refused as a whole because x is 9, so y is still the 2 from the start.
    place.SetValue({9, 0, 0});
    EXPECT_EQ(place.Value().y, 2);
    EXPECT_EQ(told, 2);
    place.SetValue({-4, 0, 0});
    EXPECT_EQ(place.Value(), Vector3(-4, 0, 0)) << "a place has no lower bound";
    // Drops the check and the listener together: the 9 gets in now, and the count stays at 3.
    place.Clear();
    place.SetValue({9, 0, 0});
    EXPECT_EQ(place.Value().x, 9);
    EXPECT_EQ(told, 3);

    ValueProperty<Quaternion> turn;
    turn.SetValue(turn.Value());
    EXPECT_TRUE(turn.Dirty()) << "each set of a turn counts";
}

TEST_F(ValuePropertiesTest, NumbersWrapAndNoNumberIsKept) {
    // The sum is narrowed to the type again: 300 - 256 is 44, and below, -5 + 256 is 251.
    EXPECT_EQ(ValueOperationProperty<uint8_t>::GetAddValue(200, 100), 44);
    EXPECT_EQ(ValueOperationProperty<uint8_t>::GetSubValue(5, 10), 251);
    EXPECT_EQ(ValueOperationProperty<int16_t>::GetAddValue(32767, 1), -32768);
    // No comparison with NaN is true, so the first argument stays in both cases, whichever of the
    // two it is.
    EXPECT_TRUE(std::isnan(ValueOperationProperty<float>::GetMinValue(NAN, 1)));
    EXPECT_EQ(ValueOperationProperty<float>::GetMinValue(1, NAN), 1);
}

TEST_F(ValuePropertiesTest, UpgradesAddToAValueAtTheirLevel) {
    ValueProperty<float> attack(10);
    EXPECT_EQ(attack[3], 10);
    ValueUpgradeProperty<float>& upgrade = attack.Upgrade();
    upgrade.SetValue(0, 1);
    EXPECT_EQ(attack[0], 10) << "there is room for none yet";
    upgrade.ResetCapacity(3);
    // Three values fit and the 4 and 5 are dropped. Level 2 gives 10 + 3, while level 3 has no
    // upgrade and gives the plain 10.
    upgrade.SetValues({1, 2, 3, 4, 5});
    EXPECT_EQ(attack[2], 13);
    EXPECT_EQ(attack[3], 10);
    // Growing this way keeps the 1, 2 and 3 and fills the new levels with zeros.
    upgrade.ResetCapacityRemainValues(5);
    EXPECT_THAT(upgrade.Values(), ElementsAre(1, 2, 3, 0, 0));
    upgrade.ResetCapacity(0);
    EXPECT_EQ(attack[2], 10);
}

// Length is the size of the table, so the keys 0 to 2 have a slot and Beyond has none.
enum class UnitDataType { Hp = 0, Position = 1, Sight = 2, Length = 3, Beyond = 7 };

// Registers one key twice and one outside the table, and leaves Sight without a value. The base
// keeps bare pointers to these members, so they have to live as long as lookups are made.
struct Unit : DataProperty {
    ValueProperty<float> Hp{100}, Second{1}, Beyond;
    ValueProperty<Vector3> Position;
    Unit() : DataProperty(UnitDataType::Length) {
        InitializeValue(UnitDataType::Hp, Hp);
        InitializeValue(UnitDataType::Hp, Second);
        InitializeValue(UnitDataType::Position, Position);
        // 7 is not below 3, so nothing is stored. The member itself can still be used directly.
        InitializeValue(UnitDataType::Beyond, Beyond);
    }
};

TEST_F(ValuePropertiesTest, ARecordsValuesAreFoundByKeyAndType) {
    Unit unit;
    EXPECT_EQ(unit.GetValueProperty<float>(UnitDataType::Hp).Raw(), &unit.Hp) << "the first one under a key";
    EXPECT_EQ(unit.GetValueProperty<Vector3>(UnitDataType::Position).Raw(), &unit.Position);
    // The slot is filled, but with a Vector3; the type has to match before the pointer is cast.
    EXPECT_FALSE(unit.GetValueProperty<float>(UnitDataType::Position));
    EXPECT_FALSE(unit.GetValueProperty<float>(UnitDataType::Sight));
    EXPECT_FALSE(unit.GetValueProperty<float>(UnitDataType::Beyond));
    // As an unsigned index -1 becomes huge and fails the same check as 7 does.
    EXPECT_FALSE(unit.GetValueProperty<float>(-1));
    unit.Clear();
    EXPECT_FALSE(unit.GetValueProperty<float>(UnitDataType::Hp));
}

// ---- values of any type ----

TEST_F(ValuePropertiesTest, AValueKeepsItsTypeAndItsFirstClearing) {
    DynamicValueProperty values;
    float cleared = 0;
    values.SetValue<float>(UnitDataType::Sight, 1.5f, Callback<float>([&](float last) { cleared += last; }));
    // Replaces the 1.5 but not its callback; if this one were kept, the sum at the end would be
    // 1000.
    values.SetValue<float>(UnitDataType::Sight, 2.5f, Callback<float>([&](float) { cleared = 1000; }));
    // The key holds a float, so a whole number is ignored instead of taking its place.
    values.SetValue<int32_t>(UnitDataType::Sight, 3);
    int32_t number = 7;
    float sight = 0;
    // A failed read still writes: the 7 becomes 0.
    EXPECT_FALSE(values.GetValue(UnitDataType::Sight, number));
    EXPECT_EQ(number, 0);
    EXPECT_TRUE(values.GetValue(2, sight));
    EXPECT_EQ(sight, 2.5f);
    // The wrong type removes nothing, so the 2.5 is there for the clearing below.
    values.RemoveValue<int32_t>(UnitDataType::Sight);
    values.SetValue<Vector3>(UnitDataType::Hp, {1, 2, 3}, Callback<Vector3>([&](Vector3) { cleared = 1000; }));
    // A removed value is not passed to its callback; only Clear does that.
    values.RemoveValue<Vector3>(UnitDataType::Hp);
    values.Clear();
    EXPECT_EQ(cleared, 2.5f);
    EXPECT_FALSE(values.GetValue(UnitDataType::Sight, sight));
}

// Passes both calls on to callbacks, so a test can tell them apart.
struct OutsideCall : Counted, IEnumCallInterface {
    explicit OutsideCall(Callback<> action, Callback<> clear) : action(std::move(action)), clear(std::move(clear)) {}
    void Call() override { action(); }
    void Clear() override { clear(); }
    Callback<> action, clear;
};

TEST_F(ValuePropertiesTest, OthersCallIntoWhatRuns) {
    EnumCallProperty outside;
    outside.Call(UnitDataType::Hp);
    outside.RegisterCall(UnitDataType::Hp, Make<OutsideCall>(Says("a"), Says("a goes")));
    // Takes the place of the first call without clearing it, which is why "a goes" is never
    // recorded.
    outside.RegisterCall(UnitDataType::Hp, Make<OutsideCall>(Says("b"), Says("b goes")));
    outside.RegisterCall(UnitDataType::Sight, Make<OutsideCall>(Says("c"), Says("c goes")));
    outside.Call(UnitDataType::Hp);
    EXPECT_TRUE(outside.GetCall<OutsideCall>(UnitDataType::Sight));
    // Taken out without being cleared, so neither "c" nor "c goes" turns up.
    outside.UnRegisterCall(UnitDataType::Sight);
    outside.Call(UnitDataType::Sight);
    // The table is emptied before the calls are cleared, and the call after it finds nothing.
    outside.Clear();
    outside.Call(UnitDataType::Hp);
    EXPECT_THAT(Calls(), ElementsAre("b", "b goes"));
}

// ---- states ----

enum class Mood { Calm = 0, Slow = 1, Blind = 2, Both = 3, Stunned = 4 };

TEST_F(ValuePropertiesTest, StatesTellWhenJustTheyComeAndGo) {
    State32Property states;
    // Listeners stand under the number 3, so adding or removing 1 alone doesn't reach them.
    states.RegisterStateOnChange(Mood::Both, Says("in"), Says("out"));
    states.AddState(Mood::Slow);
    states.RemoveState(Mood::Both);
    EXPECT_EQ(states.State(), 1) << "a value is removed when all of it is there";
    // Only the bit of 2 is new, but 3 as a whole has now come, so "in" is recorded. Adding it
    // again tells nobody.
    states.AddState(Mood::Both);
    states.AddState(3);
    states.RemoveState(Mood::Both);
    EXPECT_THAT(Calls(), ElementsAre("in", "out"));
    // Calm is 0, and a value without bits is held by whatever set there is.
    EXPECT_TRUE(states.HasState(Mood::Calm));
    states.AddState(Mood::Both);
    // Throws away the "in" of the line above, so that the last check sees only what follows.
    Calls();
    // Records no "out", and drops the listeners as well: the state that is added next comes
    // silently.
    states.Clear();
    EXPECT_EQ(states.State(), 0);
    states.AddState(Mood::Both);
    EXPECT_THAT(Calls(), IsEmpty());
}

class Holder : public Component {
public:
    State32Property States;
    // May run several times at once. Each run wakes after its own wait, but only one that finds
    // the stored end time reached takes the state away.
    Routine Stun(double seconds) {
        States.AddStateWithEndTime(Mood::Stunned, Clock::RealTime() + seconds);
        co_await Wait::RealSeconds(seconds);
        States.RemoveStateCheckEndTime(Mood::Stunned);
    }
};

TEST_F(ValuePropertiesTest, ATimedStateEndsWithItsLastApplication) {
    Ref<Holder> unit = Node::Create("unit")->Add<Holder>();
    for (double seconds : {0.1, 0.7, 1.3}) {
        unit->StartRoutine(unit->Stun(seconds));
        Run(seconds / 2);
        // The first run isn't stopped. With 0.7 seconds it wakes at 0.7, finds the end moved to
        // 1.05 and leaves the state. The checks fall at about 1.0, when the state is still on, and
        // 1.1, when it is gone.
        unit->StartRoutine(unit->Stun(seconds));
        Run(seconds - 0.05);
        EXPECT_TRUE(unit->States.HasState(Mood::Stunned)) << seconds;
        Run(0.1);
        EXPECT_FALSE(unit->States.HasState(Mood::Stunned)) << seconds;
    }
}

// ---- shared objects ----

TEST_F(ValuePropertiesTest, TheLastWhoLetsGoTellsTheMaker) {
    auto photo = Make<SoftRefManagerProperty<Node>>(Node::Create("photo"));
    photo->OnAboutToDestroy = Says("gone");
    {
        SoftRefProperty<Node> first = photo->CreateSoftRef(), second = photo->CreateSoftRef();
        EXPECT_EQ(first.Target->Name(), "photo");
        first.Dispose();
        // A second release must not count again: the count goes from 2 to 1 and stays there.
        first.Dispose();
        EXPECT_EQ(photo->RefCount(), 1);
        EXPECT_THAT(Calls(), IsEmpty());
    }
    // Leaving the block releases the second reference only, as the first was let go before, so
    // there is one call.
    EXPECT_THAT(Calls(), ElementsAre("gone"));
    // The count is 0 already, and only a change to zero or below is told.
    photo->SetRefCount(0);
    EXPECT_THAT(Calls(), IsEmpty());
}

// ---- readers ----

TEST_F(ValuePropertiesTest, OneParserReadsBothKindsOfData) {
    // The same text feeds both readers. Its nine keys include a null, which counts as a key that
    // is there.
    const char* text = R"({"t": 14, "text": "14", "yes": true, "two": 2, "half": 0.5, "down": -3.9, "nothing": null,
                           "list": [{"i": 1}, {"i": 2}], "inner": {"name": "x"}})";
    const auto json = Make<JsonDataReaderProperty>(JsonValue::Parse(text));
    const auto server = Make<SFSDataReaderPropertyWithServerId>(7, SFSObject::FromJson(text));
    for (const Ref<IDataReader>& data : {Ref<IDataReader>(json), Ref<IDataReader>(server)}) {
        EXPECT_EQ(data->EnsureGetInt("t"), 14);
        // The fraction is cut towards zero: -3.9 gives -3, not -4.
        EXPECT_EQ(data->EnsureGetLong("down"), -3);
        EXPECT_EQ(data->EnsureGetFloat("half"), 0.5f);
        EXPECT_TRUE(data->EnsureGetBoolean("two"));
        EXPECT_TRUE(data->Contains("nothing"));
        EXPECT_FALSE(data->Contains("none"));
        EXPECT_EQ(data->GetString("none"), "");
        // No list at all, which differs from a list without elements.
        EXPECT_FALSE(data->GetArray("none"));
        EXPECT_FALSE(data->GetObject("none"));
        EXPECT_EQ(data->GetObject("inner")->GetString("name"), "x");
        const IDataReader::List list = data->GetArray("list");
        ASSERT_EQ(list.value().size(), 2u);
        EXPECT_EQ((*list)[1]->EnsureGetInt("i"), 2);
        EXPECT_EQ(data->GetKeys().size(), 9u);
    }
    EXPECT_EQ(server->ServerId, 7);
    EXPECT_EQ(server->EnsureGetInt("text"), 14) << "the server's values are converted";
    EXPECT_EQ(server->EnsureGetInt("yes"), 1);
    // JSON is not converted between kinds: a text gives 0 as a number, and the number 14 an empty
    // text.
    EXPECT_EQ(json->EnsureGetInt("text"), 0);
    EXPECT_EQ(json->GetString("t"), "");
    EXPECT_FALSE(json->EnsureGetBoolean("yes")) << "a truth is no number";
    // The JSON reader asks for a whole number first, and 0.5 is cut to 0.
    EXPECT_FALSE(json->EnsureGetBoolean("half"));
}

TEST_F(ValuePropertiesTest, WhatIsNoObjectReadsAsAnEmptyOne) {
    const auto json = Make<JsonDataReaderProperty>(JsonValue::Parse(R"({"list": [{"i": 1}, 5]})"));
    // The first stands for the 5 in the list, the second for a server object that is null. The
    // part of the list stays valid although the list itself is dropped at once.
    const Ref<IDataReader> number = (*json->GetArray("list"))[1], none = Make<SFSDataReaderProperty>(nullptr);
    for (const Ref<IDataReader>& data : {number, none}) {
        EXPECT_FALSE(data->Contains("i"));
        EXPECT_EQ(data->EnsureGetDouble("i"), 0);
        EXPECT_FALSE(data->GetArray("i"));
        EXPECT_FALSE(data->GetObject("i"));
        EXPECT_THAT(data->GetKeys(), IsEmpty());
        // An absent server object is read through an empty one, so the reader remembers the
        // difference and gives no text for it.
        EXPECT_EQ(data->ToString(), "");
    }
    const auto server = Make<SFSDataReaderProperty>(SFSObject::FromJson(R"({"list": [{"i": 1}, 5]})"));
    // One element of the wrong kind fails the whole list, including the good one before it, while
    // JSON reads the same 5 as empty.
    EXPECT_THROW(server->GetArray("list"), SFSTypeError);
}

}  // namespace
