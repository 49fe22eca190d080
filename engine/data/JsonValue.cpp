/*
 * Converts between JSON text and JsonValue trees with the help of nlohmann's library. Parse sends
 * the text's events to a JsonReader, which keeps the containers that are still open on a stack and
 * moves each finished one into its parent. Text goes the other way and copies the tree into an
 * ordered_json, which prints it. In an object, keys and items run in parallel: a key's index is
 * also its value's.
 */
#include "engine/data/JsonValue.h"

#include <nlohmann/json.hpp>

#include "engine/math/Round.h"

using Json = nlohmann::ordered_json;

// Puts a value together while its text is read.
class JsonReader final : public Json::json_sax_t {
public:
    JsonValue root;

    bool null() override { return Put(JsonValue()); }
    bool boolean(bool value) override { return Put(value); }
    bool number_integer(int64_t value) override { return Put(value); }
    // The library reports integers without a minus sign here. One above INT64_MAX, such as
    // 9223372036854775808, becomes a double and may lose digits.
    bool number_unsigned(uint64_t value) override {
        if (value <= INT64_MAX) return Put(static_cast<int64_t>(value));
        return Put(static_cast<double>(value));
    }
    bool number_float(double value, const std::string&) override { return Put(value); }
    bool string(std::string& value) override { return Put(std::move(value)); }
    bool binary(Json::binary_t&) override { return false; }
    bool start_object(size_t) override { return Begin(JsonValue::Kind::Object); }
    bool start_array(size_t) override { return Begin(JsonValue::Kind::List); }
    bool end_object() override { return End(); }
    bool end_array() override { return End(); }
    // The value's own events follow, and its Put appends to the same container, so both get the
    // same index. A repeated key is kept twice.
    bool key(std::string& value) override {
        open.back().keys.push_back(std::move(value));
        return true;
    }
    bool parse_error(size_t, const std::string&, const Json::exception&) override { return false; }

private:
    static constexpr size_t maxDepth = 200;

    bool Put(JsonValue value) {
        if (open.empty())
            root = std::move(value);
        else
            open.back().items.push_back(std::move(value));
        return true;
    }
    bool Begin(JsonValue::Kind kind) {
        open.emplace_back(kind);
        // False makes the library stop, so a 201st level turns the whole result into Null. The
        // limit also bounds how deep ToJson recurses for a parsed value.
        return open.size() <= maxDepth;
    }
    bool End() {
        // Taken off the stack before Put, which then reaches the parent, or root if this was the
        // outermost container.
        JsonValue finished = std::move(open.back());
        open.pop_back();
        return Put(std::move(finished));
    }

    std::vector<JsonValue> open;
};

namespace {

// Lookups return a reference to this for a missing key, so they can be chained without checks in
// between.
const JsonValue nothing;

Json ToJson(const JsonValue& value) {
    switch (value.GetKind()) {
        case JsonValue::Kind::Null: return nullptr;
        case JsonValue::Kind::Bool: return value.ToBool();
        case JsonValue::Kind::Integer: return value.ToLong();
        case JsonValue::Kind::Number: return value.ToDouble();
        case JsonValue::Kind::Text: return value.ToText();
        default: break;
    }
    const bool isObject = value.GetKind() == JsonValue::Kind::Object;
    Json json = isObject ? Json::object() : Json::array();
    // A key that stands twice is assigned twice and keeps its first place with its last value:
    // {"a":1,"b":2,"a":3} is printed as {"a":3,"b":2}.
    for (size_t i = 0; i < value.Items().size(); ++i)
        if (isObject)
            json[value.Keys()[i]] = ToJson(value.Items()[i]);
        else
            json.push_back(ToJson(value.Items()[i]));
    return json;
}

}  // namespace

JsonValue JsonValue::Parse(std::string_view text) {
    JsonReader reader;
    return Json::sax_parse(text, &reader) ? std::move(reader.root) : JsonValue();
}

// With replace, bytes that aren't valid UTF-8 become the replacement character; the default would
// throw.
std::string JsonValue::Text() const { return ToJson(*this).dump(-1, ' ', false, Json::error_handler_t::replace); }

// Through a double, which Truncate32 holds to the range: a cast would turn a large number into any other.
int32_t JsonValue::ToInt(int32_t otherwise) const { return IsNumber() ? Truncate32(ToDouble()) : otherwise; }
int64_t JsonValue::ToLong(int64_t otherwise) const {
    if (kind == Kind::Integer) return integer;
    return kind == Kind::Number ? Truncate64(number) : otherwise;
}
double JsonValue::ToDouble(double otherwise) const {
    if (kind == Kind::Integer) return static_cast<double>(integer);
    return kind == Kind::Number ? number : otherwise;
}

int JsonValue::Find(std::string_view key) const {
    for (int i = static_cast<int>(keys.size()) - 1; i >= 0; --i)
        if (keys[i] == key) return i;
    return -1;
}

const JsonValue& JsonValue::operator[](std::string_view key) const {
    const int i = Find(key);
    return i < 0 ? nothing : items[i];
}

JsonValue& JsonValue::Set(std::string key, JsonValue value) {
    if (IsNull()) kind = Kind::Object;
    const int i = Find(key);
    if (i >= 0) {
        items[i] = std::move(value);
    } else {
        keys.push_back(std::move(key));
        items.push_back(std::move(value));
    }
    return *this;
}

JsonValue& JsonValue::Add(JsonValue item) {
    if (IsNull()) kind = Kind::List;
    items.push_back(std::move(item));
    return *this;
}
