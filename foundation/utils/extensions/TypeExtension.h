#pragma once
// Numbers out of texts that may hold anything, and fields by name.

#include <optional>
#include <string>
#include <string_view>

#include "engine/object/Fields.h"

namespace TypeExtension {

// 0 and a line in the log for a text that is no such number.
int32_t ToInt(std::string_view value);
int64_t ToLong(std::string_view value);
float ToFloat(std::string_view value);

// None when the object has no stored field of that name and type.
template <class Value, class T>
std::optional<Value> GetFieldValue(T& object, std::string_view field) {
    const FieldList list(object);
    const Field* found = list.Find(field);
    if (!found || found->type != &FieldTypeOf<Value>()) return {};
    return *static_cast<const Value*>(found->member);
}
template <class Value, class T>
void SetFiledValue(T& object, std::string_view field, const Value& value) {
    const FieldList list(object);
    const Field* found = list.Find(field);
    if (found && found->type == &FieldTypeOf<Value>()) *static_cast<Value*>(found->member) = value;
}

// A class's name with its template arguments, all without namespaces: "Map<Key,Value>".
std::string GetGenericName(const std::type_info& type);

}  // namespace TypeExtension
