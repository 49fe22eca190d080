// Server objects as JSON, for dumps and for the data that people write.

#include <nlohmann/json.hpp>

#include "net/SFSObject.h"

using Json = nlohmann::ordered_json;

namespace {

// Declared early because lists and maps call it for what they hold, and it calls them in turn.
Json ToJson(const SFSValue& value);

template <class Container>
Json ListOf(const Container& container) {
    // Made an array from the start: a Json that nothing is pushed to would be written as null, not
    // as [].
    Json list = Json::array();
    for (const SFSValue& each : container) list.push_back(ToJson(each));
    return list;
}

Json MapOf(const SFSObject& object) {
    Json map = Json::object();
    for (const SFSValue& each : object) map[std::string(each.Key())] = ToJson(each);
    return map;
}

Json ToJson(const SFSValue& value) {
    switch (value.Type()) {
        case SFSType::Null:
        // Neither type has a JSON form here, but the key still appears, with null.
        case SFSType::Class: return nullptr;
        case SFSType::Bool: return value.ToBool();
        case SFSType::Byte:
        case SFSType::Short:
        case SFSType::Int:
        case SFSType::Long: return value.ToLong();
        case SFSType::Float:
        case SFSType::Double: return value.ToDouble();
        case SFSType::UtfString: return value.ToUtfString();
        case SFSType::Text: return value.AsText();
        case SFSType::Object: return MapOf(value.As<SFSObject>());
        // What is left are the lists. Elements gives typed and mixed ones in the same way, so one
        // loop serves them.
        default: return ListOf(value.Elements());
    }
}

// Store needs it for nested objects, and it needs Store through PutEntry.
SFSObject ObjectOf(const Json& map);

// Store's target when it fills a list. It holds a reference, so the array must outlive the call.
struct IntoArray {
    SFSArray& array;
    void operator()(const auto& value) const { array.Add(value); }
};
struct IntoObject {
    SFSObject& object;
    const std::string& key;
    void operator()(const auto& value) const { object.Put(key, value); }
};

// Puts the value in the type that its look suggests.
template <class Put>
void Store(const Json& value, const Put& put) {
    if (value.is_boolean()) {
        put(value.get<bool>());
    } else if (value.is_number_integer()) {
        const int64_t number = value.get<int64_t>();
        // 2147483647 survives the cast and is put as an int. 3000000000 would turn into
        // -1294967296, so it is put as a long.
        if (number == static_cast<int32_t>(number))
            put(static_cast<int32_t>(number));
        else
            put(number);
    } else if (value.is_number()) {
        put(value.get<double>());
    } else if (value.is_string()) {
        put(value.get<std::string>());
    } else if (value.is_array()) {
        SFSArray array;
        // Elements have no key and so no type suffix; their look alone decides.
        for (const Json& each : value) Store(each, IntoArray{array});
        put(array);
    } else if (value.is_object()) {
        put(ObjectOf(value));
    }
}

// Plain function pointers suffice, as PutAs and the lambda for "text" capture nothing.
struct NamedType {
    const char* name;
    void (*put)(SFSObject& object, const std::string& key, const Json& value);
};
// get throws if the JSON holds something that doesn't convert, such as a string where a number is
// named.
template <class T>
void PutAs(SFSObject& object, const std::string& key, const Json& value) {
    object.Put(key, value.get<T>());
}
const NamedType namedTypes[] = {
    {"byte", PutAs<uint8_t>},
    {"short", PutAs<int16_t>},
    {"int", PutAs<int32_t>},
    {"long", PutAs<int64_t>},
    {"float", PutAs<float>},
    {"double", PutAs<double>},
    {"text", [](SFSObject& object, const std::string& key, const Json& value) { object.PutText(key, value); }},
    {"bool[]", PutAs<std::vector<bool>>},
    {"byte[]", PutAs<std::vector<uint8_t>>},
    {"short[]", PutAs<std::vector<int16_t>>},
    {"int[]", PutAs<std::vector<int32_t>>},
    {"long[]", PutAs<std::vector<int64_t>>},
    {"float[]", PutAs<std::vector<float>>},
    {"double[]", PutAs<std::vector<double>>},
    {"string[]", PutAs<std::vector<std::string>>},
};

// "hp:short" puts a short under "hp". Only the last colon counts, so "a:b:int" gives the key
// "a:b". If no type has the name behind it, as in "note:x", the key stays whole, colon included.
void PutEntry(SFSObject& object, const std::string& key, const Json& value) {
    const size_t colon = key.rfind(':');
    if (colon != key.npos)
        for (const NamedType& each : namedTypes)
            if (key.compare(colon + 1, key.npos, each.name) == 0) return each.put(object, key.substr(0, colon), value);
    // Store has no branch for null and would put nothing, so the null is caught here.
    if (value.is_null())
        object.PutNull(key);
    else
        Store(value, IntoObject{object, key});
}

SFSObject ObjectOf(const Json& map) {
    SFSObject object;
    for (const auto& [key, value] : map.items()) PutEntry(object, key, value);
    return object;
}

}  // namespace

// On one line, with UTF-8 left as it is. Bytes that aren't valid UTF-8 become replacement
// characters; by default dump would throw on them.
std::string SFSObject::ToJson() const { return MapOf(*this).dump(-1, ' ', false, Json::error_handler_t::replace); }

SFSObject SFSObject::FromJson(std::string_view json) { return ObjectOf(Json::parse(json)); }
