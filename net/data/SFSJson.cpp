// SFSObject's part for JSON: server objects as text, for dumps and for the data that people write.

#include "engine/data/JsonValue.h"
#include "net/data/SFSObject.h"

namespace {

// Declared early, as objects and lists hold values that may be objects or lists again.
JsonValue JsonOf(const SFSValue& value);

JsonValue JsonOf(const SFSObject& object) {
    // The kind is set at once, so that an object without entries stays an object and doesn't turn
    // into a null.
    JsonValue map(JsonValue::Kind::Object);
    for (const SFSValue& each : object) map.Set(std::string(each.Key()), JsonOf(each));
    return map;
}

// Types are merged on the way: the four whole-number types all become integers. Reading the text
// back therefore gives a Byte 5 as an Int, and a Text as a UtfString.
JsonValue JsonOf(const SFSValue& value) {
    switch (value.Type()) {
        case SFSType::Null:
        case SFSType::Class: return JsonValue();
        case SFSType::Bool: return value.ToBool();
        case SFSType::Byte:
        case SFSType::Short:
        case SFSType::Int:
        case SFSType::Long: return value.ToLong();
        case SFSType::Float:
        case SFSType::Double: return value.ToDouble();
        case SFSType::UtfString: return value.ToUtfString();
        case SFSType::Text: return value.AsText();
        case SFSType::Object: return JsonOf(value.As<SFSObject>());
        default: {
            JsonValue list(JsonValue::Kind::List);
            for (const SFSValue& each : value.Elements()) list.Add(JsonOf(each));
            return list;
        }
    }
}

// Store and ObjectOf need each other for nested data.
SFSObject ObjectOf(const JsonValue& map);

// Lets Store fill a list without knowing it; IntoObject does the same for a key. Both hold
// references and live no longer than the call.
struct IntoArray {
    SFSArray& array;
    void operator()(const auto& value) const { array.Add(value); }
};
struct IntoObject {
    SFSObject& object;
    const std::string& key;
    void operator()(const auto& value) const { object.Put(key, value); }
};

// Stores the value in the type that its notation suggests.
template <class Put>
void Store(const JsonValue& value, const Put& put) {
    switch (value.GetKind()) {
        // An object that is none is encoded as the bare type Null, so one call serves both lists
        // and keys.
        case JsonValue::Kind::Null: return put(SFSObject(nullptr));  // stored as a null
        case JsonValue::Kind::Bool: return put(value.ToBool());
        case JsonValue::Kind::Integer:
            // 2147483647 stays the same through the cast and is stored as an Int; 3000000000 would
            // become -1294967296 and is stored as a Long.
            if (value.ToLong() == static_cast<int32_t>(value.ToLong())) return put(value.ToInt());
            return put(value.ToLong());
        case JsonValue::Kind::Number: return put(value.ToDouble());
        case JsonValue::Kind::Text: return put(value.ToText());
        case JsonValue::Kind::Object: return put(ObjectOf(value));
        case JsonValue::Kind::List: {
            // The result is a mixed Array even if the elements are alike: [1, 2] becomes an
            // IntArray only under a key that ends in ":int[]".
            SFSArray array;
            for (const JsonValue& each : value.Items()) Store(each, IntoArray{array});
            return put(array);
        }
    }
}

template <class T>
T ValueOf(const JsonValue& value) {
    // bool comes first because C++ counts it among the integral types, and the next branch would
    // read it as a number.
    if constexpr (std::is_same_v<T, bool>)
        return value.ToBool();
    else if constexpr (std::is_integral_v<T>)
        return static_cast<T>(value.ToLong());
    else if constexpr (std::is_arithmetic_v<T>)
        return static_cast<T>(value.ToDouble());
    else
        return value.ToText();
}

// The table needs one signature for all types, so the type is fixed in the function that put
// points to.
struct NamedType {
    const char* name;
    void (*put)(SFSObject& object, const std::string& key, const JsonValue& value);
};
template <class T>
void PutAs(SFSObject& object, const std::string& key, const JsonValue& value) {
    object.Put(key, ValueOf<T>(value));
}
// Converts the elements one by one to the named type, so the list is stored without a type for
// each of them.
template <class T>
void PutList(SFSObject& object, const std::string& key, const JsonValue& value) {
    std::vector<T> list;
    for (const JsonValue& each : value.Items()) list.push_back(ValueOf<T>(each));
    object.Put(key, list);
}
// The suffixes that a key may carry. "text" has its own function because a std::string would be
// stored as a UtfString.
const NamedType namedTypes[] = {
    {"byte", PutAs<uint8_t>},
    {"short", PutAs<int16_t>},
    {"int", PutAs<int32_t>},
    {"long", PutAs<int64_t>},
    {"float", PutAs<float>},
    {"double", PutAs<double>},
    {"text", [](SFSObject& object, const std::string& key, const JsonValue& v) { object.PutText(key, v.ToText()); }},
    {"bool[]", PutList<bool>},
    {"byte[]", PutList<uint8_t>},
    {"short[]", PutList<int16_t>},
    {"int[]", PutList<int32_t>},
    {"long[]", PutList<int64_t>},
    {"float[]", PutList<float>},
    {"double[]", PutList<double>},
    {"string[]", PutList<std::string>},
};

// "hp:short" stores a Short under "hp", and "a:b:int" an Int under "a:b", since the last colon
// decides. In "note:x" the rest names no type, so the key is kept whole and the value's notation
// chooses.
void PutEntry(SFSObject& object, const std::string& key, const JsonValue& value) {
    const size_t colon = key.rfind(':');
    if (colon != key.npos)
        for (const NamedType& each : namedTypes)
            if (key.compare(colon + 1, key.npos, each.name) == 0) return each.put(object, key.substr(0, colon), value);
    Store(value, IntoObject{object, key});
}

SFSObject ObjectOf(const JsonValue& map) {
    SFSObject object;
    // Keys and items run in parallel. "hp" and "hp:short" both end up under "hp", and the later
    // one replaces the earlier.
    for (size_t i = 0; i < map.Keys().size(); ++i) PutEntry(object, map.Keys()[i], map.Items()[i]);
    return object;
}

}  // namespace

std::string SFSObject::ToJson() const { return JsonOf(*this).Text(); }

SFSObject SFSObject::FromJson(std::string_view json) { return FromJsonValue(JsonValue::Parse(json)); }

SFSObject SFSObject::FromJsonValue(const JsonValue& json) {
    // ObjectOf pairs keys with items, so a list or a bare number can't be the root.
    if (json.GetKind() != JsonValue::Kind::Object) throw std::invalid_argument("that is no JSON object");
    return ObjectOf(json);
}
