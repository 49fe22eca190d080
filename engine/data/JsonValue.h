#pragma once
// A JSON value, for reading replies and writing small texts. Keys keep their order, and integers stay integers.
//
//   JsonValue reply = JsonValue::Parse(text);
//   int port = reply["port"].ToInt(80);            a missing key or a value of another kind gives the fallback
//   for (const JsonValue& server : reply["servers"].Items()) ...
//
//   JsonValue().Set("id", 7).Set("tags", JsonValue().Add("a").Add("b")).Text()        {"id":7,"tags":["a","b"]}

#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

class JsonValue {
public:
    enum class Kind { Null, Bool, Integer, Number, Text, List, Object };

    JsonValue() = default;
    explicit JsonValue(Kind kind) : kind(kind) {}  // an empty one of that kind
    template <class T, class = std::enable_if_t<std::is_arithmetic_v<T>>>
    JsonValue(T value) {
        if constexpr (std::is_floating_point_v<T>) {
            kind = Kind::Number;
            number = value;
        } else {
            kind = std::is_same_v<T, bool> ? Kind::Bool : Kind::Integer;
            integer = static_cast<int64_t>(value);
        }
    }
    JsonValue(std::string value) : kind(Kind::Text), text(std::move(value)) {}
    JsonValue(std::string_view value) : kind(Kind::Text), text(value) {}
    JsonValue(const char* value) : kind(Kind::Text), text(value) {}

    // Null for a text that is no JSON, or one that is nested absurdly deep.
    static JsonValue Parse(std::string_view text);
    std::string Text() const;  // without white space

    Kind GetKind() const { return kind; }
    bool IsNull() const { return kind == Kind::Null; }
    bool IsNumber() const { return kind == Kind::Integer || kind == Kind::Number; }
    bool ToBool(bool otherwise = false) const { return kind == Kind::Bool ? integer != 0 : otherwise; }
    int32_t ToInt(int32_t otherwise = 0) const;  // toward zero, held to the type's range
    int64_t ToLong(int64_t otherwise = 0) const;
    double ToDouble(double otherwise = 0) const;
    std::string ToText(std::string otherwise = {}) const { return kind == Kind::Text ? text : std::move(otherwise); }

    const std::vector<JsonValue>& Items() const { return items; }  // of a list; an object's values
    const std::vector<std::string>& Keys() const { return keys; }  // of an object, beside its values
    bool Has(std::string_view key) const { return Find(key) >= 0; }
    const JsonValue& operator[](std::string_view key) const;  // Null when it is missing

    JsonValue& Set(std::string key, JsonValue value);  // on an object; Null becomes one
    JsonValue& Add(JsonValue item);                    // to a list; Null becomes one

private:
    friend class JsonReader;
    int Find(std::string_view key) const;  // its index, the last one if a text names it twice; -1 if it is missing

    Kind kind = Kind::Null;
    int64_t integer = 0;
    double number = 0;
    std::string text;
    std::vector<std::string> keys;
    std::vector<JsonValue> items;
};
