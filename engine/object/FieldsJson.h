#pragma once
// Stored fields from JSON, as the texts in content/ have them.
//
//   {"text": "Hi", "anchor": "MiddleLeft", "color": "#ff0000ff", "offset": [0, 5], "turn": [0, 90, 0],
//    "label": "Top/Label"}
//
// An enumeration stands as its name or number, a colour also as #rrggbb or #rrggbbaa, a rotation also as three Euler
// degrees.

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/object/Fields.h"

namespace FieldsJson {

struct Problem {
    int line;  // of the text, from 0
    std::string what;
};

// Sets a reference field to what a text names; false when nothing of the field's class has that name.
using SetReference = std::function<bool(const std::string& text, const FieldType& type, void* field)>;

// Fields that the text doesn't name keep their values. What it can't set (a name that isn't in the list, a value of
// another type) is left out and comes back as a problem.
std::vector<Problem> Read(const FieldList& fields, std::string_view json, const SetReference& set = nullptr);

template <class T>
std::vector<Problem> Read(T& object, std::string_view json, const SetReference& set = nullptr) {
    return Read(FieldList(object), json, set);
}

}  // namespace FieldsJson
