/*
 * Checks how server objects are read, converted, copied and put on the wire, mostly by building
 * them from JSON and comparing what comes back. Typed JSON keys such as k:short choose the stored
 * type, so that one table can run the same readers over many types. The models pass their fields
 * to Take or Read, which differ in what a missing key does. The wire tests share one frame written
 * as bytes, which is fed to a Reader, encoded again and then damaged.
 */
#include "net/data/SFSObject.h"

#include <gtest/gtest.h>

#include <cmath>

#include "engine/core/OrderedMap.h"
#include "engine/reactive/ReactiveProperty.h"
#include "net/data/SFSDataHelper.h"
#include "net/data/SFSWire.h"

namespace {

struct ReaderCase {
    const char* json;  // of the value under "k"
    bool truth;
    int16_t shorter;
    int32_t integer;
    int64_t longer;
    double number;
    std::string text;
};

// What each reader makes of each stored type.
TEST(SFSObject, TolerantReadersConvert) {
    // Whole numbers that are too large keep their low bits: 70000 - 65536 is 4464 as a short, and
    // 3000000000 - 4294967296 is -1294967296 as an int. Fractions are cut towards zero. 1e20 stops
    // at the largest int or long, and its short is -1, the low 16 bits of INT32_MAX. A number is
    // true if it is above zero. A text must be a whole number that fits: "4294967297" is 0 as an
    // int, and "3.5" is 0 even as a double.
    const std::vector<ReaderCase> cases = {
        {R"({"k": true})", true, 1, 1, 1, 1, "True"},
        {R"({"k:byte": 200})", true, 200, 200, 200, 200, "200"},
        {R"({"k:short": -3})", false, -3, -3, -3, -3, "-3"},
        {R"({"k": 70000})", true, 4464, 70000, 70000, 70000, "70000"},
        {R"({"k": 4294967297})", true, 1, 1, 4294967297, 4294967297, "4294967297"},
        {R"({"k": 3000000000})", true, 24064, -1294967296, 3000000000, 3000000000, "3000000000"},
        {R"({"k:float": 0.1})", true, 0, 0, 0, 0.1f, "0.1"},
        {R"({"k": 2.9})", true, 2, 2, 2, 2.9, "2.9"},
        {R"({"k": -2.7})", false, -2, -2, -2, -2.7, "-2.7"},
        {R"({"k": 1e20})", true, -1, INT32_MAX, INT64_MAX, 1e20, "1E+20"},
        {R"({"k": 0.00001})", true, 0, 0, 0, 0.00001, "1E-05"},
        {R"({"k": " -7 "})", false, -7, -7, -7, -7, " -7 "},
        {R"({"k": "12"})", true, 12, 12, 12, 12, "12"},
        {R"({"k": "4294967297"})", false, 0, 0, 4294967297, 4294967297, "4294967297"},
        {R"({"k": "3.5"})", false, 0, 0, 0, 0, "3.5"},
        {R"({"k": "true"})", false, 0, 0, 0, 0, "true"},
        {R"({"k:text": "12"})", false, 0, 0, 0, 0, ""},
        {R"({"k": [1]})", false, 0, 0, 0, 0, ""},
        {R"({"k": {"k": 1}})", false, 0, 0, 0, 0, ""},
        {R"({"k": null})", false, 0, 0, 0, 0, ""},
        {R"({"other": 5})", false, 0, 0, 0, 0, ""},
    };
    for (const ReaderCase& each : cases) {
        SCOPED_TRACE(each.json);
        const SFSObject data = SFSObject::FromJson(each.json);
        EXPECT_EQ(data.EnsureGetBool("k"), each.truth);
        EXPECT_EQ(data.EnsureGetShort("k"), each.shorter);
        EXPECT_EQ(data.EnsureGetInt("k"), each.integer);
        EXPECT_EQ(data.EnsureGetLong("k"), each.longer);
        EXPECT_EQ(data.EnsureGetFloat("k"), static_cast<float>(each.number));
        EXPECT_EQ(data.EnsureGetDouble("k"), each.number);
        EXPECT_EQ(data.EnsureGetUtfString("k"), each.text);
    }
    SFSObject data;
    data.PutDouble("nan", NAN);
    EXPECT_FALSE(data.EnsureGetBool("nan"));
    EXPECT_EQ(data.EnsureGetInt("nan"), 0);
    data.PutUtfString("k", "3.5");
    // The float reader parses 3.5, whereas the int reader finds no whole number in the text and
    // falls back on the given default, as it does for a missing key.
    EXPECT_EQ(data.EnsureGetUtfStringAsFloat("k", 9), 3.5f);
    EXPECT_EQ(data.EnsureGetUtfStringAsInt("k", 5), 5);
    EXPECT_EQ(data.EnsureGetUtfStringAsInt("none", 5), 5);
    EXPECT_TRUE(data.EnsureGetUtfStringArray("none").empty());
    // Putting no value leaves the old entry in place instead of removing it.
    data.EnsurePutUtfString("k", std::nullopt);
    EXPECT_EQ(data.GetUtfString("k"), "3.5");
}

// Unlike the object's EnsureGet readers, the plain getters don't convert: a missing key gives 0 or
// something empty, but a value of another type throws. Even an int read as a long is refused,
// although it would fit.
TEST(SFSObject, PlainGettersWantTheStoredType) {
    const SFSObject data =
        SFSObject::FromJson(R"({"int": 5, "ids:long[]": [1, 2], "list": [3, "four"], "none": null})");
    EXPECT_EQ(data.GetInt("int"), 5);
    EXPECT_EQ(data.GetLong("missing"), 0);
    EXPECT_THROW(data.GetLong("int"), SFSTypeError);
    EXPECT_THROW(data.GetSFSArray("int"), SFSTypeError);
    EXPECT_EQ(data.GetData("ids").As<std::vector<int64_t>>(), (std::vector<int64_t>{1, 2}));
    EXPECT_EQ(data.GetSFSArray("list").EnsureGetInt(0), 3);
    EXPECT_THROW(data.GetSFSArray("list").EnsureGetInt(1), SFSTypeError);
    EXPECT_THROW(data.GetSFSArray("list").EnsureGetInt(2), std::out_of_range);
    EXPECT_FALSE(data.GetSFSObject("missing"));
    EXPECT_FALSE(data.GetSFSObject("none"));
    EXPECT_THROW(data.GetSFSObject("missing").EnsureGetInt("x"), NoneError);
    EXPECT_EQ(data.GetSFSArray("missing").Size(), 0);
    SFSObject more = data;
    more.PutInt("missing", 5);  // found, though the same key was looked for in vain
    EXPECT_EQ(more.GetInt("missing"), 5);
}

// Servers send either form. What is read from a plain list is a server array once it is put elsewhere.
TEST(SFSObject, ListsAreReadInBothForms) {
    for (const char* json :
         {R"({"ids:int[]": [1, 2], "names:string[]": ["a", "b"]})", R"({"ids": [1, 2], "names": ["a", "b"]})"}) {
        const SFSObject data = SFSObject::FromJson(json);
        EXPECT_EQ(data.GetSFSArray("ids").EnsureGetInt(1), 2);
        EXPECT_EQ(data.EnsureGetUtfStringArray("names"), (std::vector<std::string>{"a", "b"}));
        std::vector<int32_t> ids;
        data.Take("ids", ids);
        EXPECT_EQ(ids, (std::vector<int32_t>{1, 2}));

        // In the first form this is an array of texts only, so adding a number has to turn the
        // copy into a mixed array.
        SFSArray longer = data.GetSFSArray("names");
        longer.AddInt(3);
        SFSObject other;
        other.PutSFSArray("ids", data.GetSFSArray("ids"));
        other.PutSFSArray("names", longer);
        EXPECT_EQ(other.ToJson(), R"({"ids":[1,2],"names":["a","b",3]})");
        EXPECT_EQ(other.GetData("ids").Type(), SFSType::Array);
    }
    SFSObject made;
    made.PutSFSArray("ids", std::vector<int64_t>{1, 2});
    EXPECT_EQ(made.GetData("ids").Type(), SFSType::Array);
    EXPECT_EQ(made.GetSFSArray("ids").EnsureGetLong(1), 2);
}

// Tries lengths 0 to 19, and for each length the keys that differ from the stored one in a single
// byte. A lookup that compared only lengths, or skipped a byte at either end, would fail here.
TEST(SFSObject, FindsKeysOfAnyLength) {
    const auto holding = [](const std::string& key) {
        SFSObject data;
        data.PutInt(key, 7);
        return data;
    };
    for (size_t length = 0; length < 20; ++length) {
        const std::string key(length, 'k');
        EXPECT_EQ(holding(key).GetInt(key), 7);
        for (size_t place = 0; place < length; ++place) {
            std::string other = key;
            other[place] = 'x';
            EXPECT_FALSE(holding(key).ContainsKey(other)) << other;
        }
    }
}

TEST(SFSObject, NumbersCastToAnyKind) {
    const SFSObject data =
        SFSObject::FromJson(R"({"half": 2.5, "more": 3.5, "big": 3000000000, "text": "7", "no": "x", "truth": true})");
    EXPECT_EQ(data.EnsureGetNumericByCast<int32_t>("half", 9), 2);
    EXPECT_EQ(data.EnsureGetNumericByCast<int32_t>("more", 9), 4);
    EXPECT_EQ(data.EnsureGetNumericByCast<int64_t>("big", 9), 3000000000);
    EXPECT_EQ(data.EnsureGetNumericByCast<double>("text", 9), 7);
    EXPECT_EQ(data.EnsureGetNumericByCast<int32_t>("truth", 9), 9);
    EXPECT_EQ(data.EnsureGetNumericByCast<int32_t>("missing", 9), 9);
    EXPECT_THROW(data.EnsureGetNumericByCast<int32_t>("big", 9), SFSTypeError);
    EXPECT_THROW(data.EnsureGetNumericByCast<int32_t>("no", 9), SFSTypeError);

    // These helpers cut instead of rounding, so 3.5 gives 3 here and 4 above.
    EXPECT_EQ(SFSDataTypeHelper::GetLongAsSafe(data, "more"), 3);
    EXPECT_EQ(SFSDataTypeHelper::GetIntAsSafe(data, "text"), 7);
    EXPECT_EQ(SFSDataTypeHelper::GetIntAsSafe(data, "missing"), 0);
    EXPECT_THROW(SFSDataTypeHelper::GetIntAsSafe(data, "big"), SFSTypeError);
    EXPECT_EQ(SFSDataTypeHelper::GetDataByKey<int64_t>(data, "big"), 3000000000);
    EXPECT_EQ(SFSDataTypeHelper::GetDataByKey<int32_t>(data, "big"), 0);
    std::vector<int32_t> list = {1};
    // AssignArray appends to what the list already holds, whereas Take replaces it, as with Seats
    // below.
    SFSDataHelper::AssignArray(SFSObject::FromJson(R"({"l": [2, 3]})"), "l", list);
    EXPECT_EQ(list, (std::vector<int32_t>{1, 2, 3}));
}

struct RewardModel : ISFSModel {
    int32_t Id = 0;
    void ParseFrom(const SFSObject& data) override { data.Take("id", Id); }
};

enum class Colour { Red, Green };

// Uid, CreateTime and Seats start with values that no test sends, so a field left alone can be
// told from one that was reset. When its key is missing, Take leaves a field as it is and Read
// resets it.
struct MailModel : ISFSModel {
    std::string Uid = "unset";
    int64_t CreateTime = 3;
    Colour Border = Colour::Red;
    std::vector<int32_t> Seats = {9};
    RefList<RewardModel> Rewards;
    Ref<RewardModel> Best;
    void ParseFrom(const SFSObject& data) override {
        data.Take("uid", Uid).Read("time", CreateTime).Take("border", Border).Take("seats", Seats);
        data.Take("reward", Rewards).Read("best", Best);
    }
};

TEST(SFSObject, ModelsFillThemselves) {
    auto mail = Make<MailModel>();
    // The number 12 becomes a text, 1 becomes the second Colour, and the shorts widen to ints that
    // replace the 9. The 6 among the rewards is no object and is passed over, so two rewards
    // remain. The time is missing, so Read turns its 3 into 0.
    mail->ParseFrom(SFSObject::FromJson(R"({"uid": 12, "border": 1, "seats:short[]": [1, 2], "best": {"id": 8},
                                            "reward": [{"id": 5}, 6, {"id": 7}]})"));
    EXPECT_EQ(mail->Uid, "12");
    EXPECT_EQ(mail->CreateTime, 0);
    EXPECT_EQ(mail->Border, Colour::Green);
    EXPECT_EQ(mail->Seats, (std::vector<int32_t>{1, 2}));
    ASSERT_EQ(mail->Rewards.size(), 2u);
    EXPECT_EQ(mail->Rewards[1]->Id, 7);
    EXPECT_EQ(mail->Best->Id, 8);

    mail->ParseFrom(SFSObject());
    EXPECT_EQ(mail->Uid, "12");
    EXPECT_EQ(mail->Rewards.size(), 2u);
    EXPECT_FALSE(mail->Best);

    // A list that is present but empty clears the rewards, unlike a missing one, and a number in
    // its place throws.
    mail->ParseFrom(SFSObject::FromJson(R"({"reward": []})"));
    EXPECT_TRUE(mail->Rewards.empty());
    EXPECT_THROW(mail->ParseFrom(SFSObject::FromJson(R"({"reward": 5})")), SFSTypeError);

    // Take accepts a type that merely has a fitting ParseFrom, without ISFSModel as its base.
    struct {
        int32_t Id = 3;
        void ParseFrom(const SFSObject& data) { data.Take("id", Id); }
    } block;
    SFSObject::FromJson(R"({"block": null})").Take("block", block);
    EXPECT_EQ(block.Id, 3) << "a block that is none changes nothing";
}

// A flag is stricter than EnsureGetBool, which makes true of 200: here 2 gives false. A missing
// key leaves the target alone.
TEST(SFSObject, OfANumberOnlyOneIsTrue) {
    const SFSObject data = SFSObject::FromJson(R"({"one": 1, "two": 2})");
    bool one = false, two = true, missing = true;
    ReactiveProperty<bool> told;
    data.TakeFlag("one", one).TakeFlag("two", two).TakeFlag("missing", missing).TakeFlag("one", told);
    EXPECT_TRUE(one && !two && missing && told.Value());
}

// The division has to come before the narrowing to int32: 1700000000999 wouldn't fit, but
// 1700000000 does. The 999 milliseconds are dropped, not rounded up.
TEST(SFSObject, TimesInMillisecondsAreTakenAsSeconds) {
    const SFSObject data = SFSObject::FromJson(R"({"end": 1700000000999})");
    int32_t end = 0, missing = 5;
    data.TakeSeconds("end", end).TakeSeconds("missing", missing);
    EXPECT_EQ(end, 1'700'000'000);
    EXPECT_EQ(missing, 5);
}

// The entry with id 7 replaces the one with id 5 under key 1 but keeps its place in front of key
// 2. A missing list empties the map.
TEST(SFSObject, MapsKeepTheLaterOfTwoWithOneKey) {
    OrderedMap<int32_t, Ref<RewardModel>> map;
    auto seat = [](const SFSObject& data) { return data.EnsureGetInt("seat"); };
    SFSObject::FromJson(R"({"all": [{"seat": 1, "id": 5}, {"seat": 2, "id": 6}, {"seat": 1, "id": 7}]})")
        .ReadMap("all", map, seat);
    EXPECT_EQ(map.Keys(), (std::vector<int32_t>{1, 2}));
    EXPECT_EQ(map[1]->Id, 7);
    SFSObject().ReadMap("all", map, seat);
    EXPECT_TRUE(map.IsEmpty());
}

TEST(SFSObject, CopiesAreValues) {
    SFSObject inner;
    inner.PutInt("a", 1);
    SFSObject outer;
    outer.PutSFSObject("inner", inner);
    outer.PutUtfString("b", "two");
    inner.PutInt("a", 5);
    SFSObject copy = outer;
    copy.PutUtfString("inner", "replaced");
    copy.RemoveElement("b");
    // The copy is put into itself as it was before this call, so self holds just the replaced
    // inner and no cycle arises.
    copy.PutSFSObject("self", copy);

    EXPECT_EQ(outer.ToJson(), R"({"inner":{"a":1},"b":"two"})");
    EXPECT_EQ(copy.ToJson(), R"({"inner":"replaced","self":{"inner":"replaced"}})");
    SFSObject taken = outer.GetSFSObject("inner");
    taken.PutInt("c", 3);
    EXPECT_EQ(taken.GetKeys(), (std::vector<std::string>{"a", "c"}));
    EXPECT_EQ(outer.GetSFSObject("inner").Size(), 1);
    // The wire states the length of a key in one byte, so 255 is the longest possible.
    EXPECT_THROW(outer.PutInt(std::string(256, 'k'), 1), std::length_error);
}

// A frame written by hand, from the description.
constexpr char frameBytes[] =
    "KL\1\4\x32\0\0\0"
    "\4mail"
    "\x29\0\0\0\3\0\0\0"
    "\1\4i\7\0\0\0"
    "\2\x0cid\4\0\0\0\x09\0\0\0"
    "\1\x11l\x0b\0\0\0\2\0\0\0\1\1\x08\0\0\0\0";
// The length is passed because the frame contains zero bytes: taken as a C string it would end
// after five. The one subtracted is the zero that closes the literal.
const std::string frame(frameBytes, sizeof frameBytes - 1);

TEST(SFSWire, ReadsAndWritesFrames) {
    SFSWire::Reader reader;
    for (char byte : frame) {
        EXPECT_FALSE(reader.Next());
        reader.Feed({byte});
    }
    // The reader now holds a whole frame not yet taken, a second one and the first 20 bytes of a
    // third. That rest has to wait: its head asks for 50 more bytes, and only 12 are there.
    reader.Feed(frame + frame.substr(0, 20));
    for (int i = 0; i < 2; ++i) {
        std::optional<SFSFrame> read = reader.Next();
        ASSERT_TRUE(read);
        EXPECT_EQ(read->Kind, SFSKind::Message);
        EXPECT_EQ(read->Name, "mail");
        EXPECT_EQ(read->Data.ToJson(), R"({"i":7,"id":[9],"l":[true,""]})");
        EXPECT_EQ(SFSWire::Encode(read->Kind, read->Name, read->Data), frame);
    }
    EXPECT_FALSE(reader.Next());
}

// The changed cases alter one byte of a good frame and keep its length, so Next has to throw
// rather than wait for more bytes.
TEST(SFSWire, RefusesRubbish) {
    auto refuses = [](std::string bytes) {
        SFSWire::Reader reader;
        reader.Feed(bytes);
        EXPECT_THROW(reader.Next(), BytesError) << testing::PrintToString(bytes);
    };
    auto changed = [](size_t at, char byte) {
        std::string bytes = frame;
        bytes[at] = byte;
        return bytes;
    };
    refuses("HTTP/1.1 400");
    refuses(changed(2, 2));       // another version
    refuses(changed(3, 99));      // another kind
    refuses(changed(7, '\x7f'));  // two gigabytes
    refuses(changed(13, 0x28));   // the object ends early
    refuses(changed(17, 4));      // a fourth entry
    refuses(changed(21, 40));     // a key beyond the end
    refuses(changed(22, 21));     // another type
    refuses(changed(32, 3));      // three bytes of an int
    // Wrapping an empty object 64 times makes 65 levels, one more than MaxDepth allows. Encode
    // doesn't check the nesting, so the refusal comes at reading.
    SFSObject deep;
    for (int i = 0; i < SFSWire::MaxDepth; ++i) {
        SFSObject outer;
        outer.PutSFSObject("o", deep);
        deep = outer;
    }
    refuses(SFSWire::Encode(SFSKind::Message, "deep", deep));
}

}  // namespace
