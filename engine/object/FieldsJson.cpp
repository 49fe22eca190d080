/*
 * Reads a JSON text into the memory that a list of fields describes. The text is parsed as a
 * whole, then each name in it is looked up in the list and its value written through the functions
 * of the field's type, with records and lists read by recursion. A value that doesn't fit throws a
 * WrongValue, which is caught at its field and becomes a problem, so that the fields after it are
 * still read. The problems gather in the reader and are handed out at the end.
 */
#include "engine/object/FieldsJson.h"

#include <algorithm>
#include <cstdio>
#include <nlohmann/json.hpp>

#include "engine/core/LiveObjects.h"
#include "engine/text/Format.h"

using Json = nlohmann::ordered_json;

namespace {

// Its text is the end of a sentence that ReadFields begins with the field's name: "is a number"
// becomes "speed" is a number.
struct WrongValue : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Counts the line breaks before the position, so the first line is 0. The position is cut to the
// text's length, since an error may lie at its end.
int LineAt(std::string_view text, size_t position) {
    return static_cast<int>(std::count(text.begin(), text.begin() + std::min(position, text.size()), '\n'));
}

class Reader {
public:
    Reader(std::string_view text, const FieldsJson::SetReference& set) : text(text), set(set) {}

    void ReadAll(const FieldList& fields) {
        Json json;
        try {
            json = Json::parse(text, nullptr, /*allow_exceptions=*/true, /*ignore_comments=*/true);
        } catch (const Json::parse_error& error) {
            // The parser counts bytes from 1, so 1 is taken off for an offset into the text; 0
            // stays 0 instead of wrapping round to a huge size_t.
            problems.push_back({LineAt(text, error.byte ? error.byte - 1 : 0), "this is no JSON"});
            return;
        }
        if (!json.is_object())
            problems.push_back({0, "fields stand between { and }"});
        else
            ReadFields(fields, json);
    }
    std::vector<FieldsJson::Problem> problems;

private:
    void ReadFields(const FieldList& fields, const Json& json) {
        for (const auto& [name, value] : json.items()) {
            const Field* field = fields.Find(name);
            if (!field) {
                Complain(name, Format("there is no field \"{0}\"", name));
                continue;
            }
            // Caught inside the loop, so a wrong value doesn't end the reading. A record reads its
            // own fields through here again: a bad name in it is reported there, and the record's
            // other fields are set.
            try {
                ReadValue(*field->type, field->member, value);
            } catch (const WrongValue& wrong) {
                Complain(name, Format("\"{0}\" {1}", name, wrong.what()));
            }
        }
    }

    void ReadValue(const FieldType& type, void* member, const Json& json) {
        auto expect = [](bool good, const char* what) {
            if (!good) throw WrongValue(what);
        };
        switch (type.kind) {
            case FieldType::Kind::Bool:
                expect(json.is_boolean(), "is true or false");
                return type.setInteger(member, json.get<bool>());
            case FieldType::Kind::Integer:
                expect(json.is_number_integer(), "is a whole number");
                return SetInteger(type, member, json.get<int64_t>());
            case FieldType::Kind::Number:
                expect(json.is_number(), "is a number");
                return type.setNumber(member, json.get<double>());
            case FieldType::Kind::Text:
                expect(json.is_string(), "is a text");
                *static_cast<std::string*>(member) = json.get<std::string>();
                return;
            case FieldType::Kind::Enum: return ReadEnum(type, member, json);
            case FieldType::Kind::Floats: return ReadFloats(type, static_cast<float*>(member), json);
            case FieldType::Kind::List:
                expect(json.is_array(), "is a list");
                // The length is set first, so that at() has an element to give for each index.
                type.resize(member, json.size());
                for (size_t i = 0; i < json.size(); ++i) ReadValue(*type.element, type.at(member, i), json[i]);
                return;
            case FieldType::Kind::Record: {
                expect(json.is_object(), "holds fields between { and }");
                FieldList inner;
                type.list(member, inner);
                return ReadFields(inner, json);
            }
            case FieldType::Kind::Reference: return ReadReference(type, member, json);
            case FieldType::Kind::Listeners: throw WrongValue("is set by code only");
        }
    }

    // Writes the value, reads it back and restores the old one if they differ, so the width of the
    // member needn't be known here. For an unsigned 8-bit member, 300 would read back as 44 and be
    // refused.
    static void SetInteger(const FieldType& type, void* member, int64_t value) {
        const int64_t before = type.getInteger(member);
        type.setInteger(member, value);
        if (type.getInteger(member) == value) return;
        type.setInteger(member, before);
        throw WrongValue("doesn't hold a number of this size");
    }

    static void ReadEnum(const FieldType& type, void* member, const Json& json) {
        int64_t value = 0;
        if (json.is_number_integer())
            value = json.get<int64_t>();
        else if (!json.is_string() || !ParseEnumOf(type.names(), json.get<std::string>(), value)) {
            std::string names;
            for (const EnumName& each : type.names()) names += (names.empty() ? "" : ", ") + std::string(each.name);
            throw WrongValue("is one of " + names);
        }
        type.setInteger(member, value);
    }

    static Color ColorOf(std::string text) {
        constexpr size_t opaqueSize = std::string_view("#rrggbb").size(), size = std::string_view("#rrggbbaa").size();
        if (text.size() == opaqueSize) text += "ff";
        unsigned hex = 0;
        int end = 0;
        // "#ff80zz00" has the right length, but reading stops at the first z with end at 5, not 9,
        // and it is refused.
        if (text.size() != size || std::sscanf(text.c_str(), "#%8x%n", &hex, &end) != 1 || end != int{size})
            throw WrongValue("is a colour like #ff8000 or #ff8000ff");
        return Color::FromHex(hex);
    }

    static void ReadFloats(const FieldType& type, float* floats, const Json& json) {
        // Types are told apart by address here, because a colour and a rotation share the kind
        // Floats.
        if (&type == &FieldTypeOf<Color>() && json.is_string()) {
            *reinterpret_cast<Color*>(floats) = ColorOf(json.get<std::string>());
            return;
        }
        bool numbers = json.is_array() && std::all_of(json.begin(), json.end(), [](auto& n) { return n.is_number(); });
        if (numbers && &type == &FieldTypeOf<Quaternion>() && json.size() == 3) {
            *reinterpret_cast<Quaternion*>(floats) =
                Quaternion::Euler(json[0].get<float>(), json[1].get<float>(), json[2].get<float>());
            return;
        }
        if (!numbers || json.size() != static_cast<size_t>(type.floats))
            throw WrongValue(Format("is a list of {0} numbers", type.floats));
        for (int i = 0; i < type.floats; ++i) floats[i] = json[i].get<float>();
    }

    void ReadReference(const FieldType& type, void* member, const Json& json) {
        if (json.is_null()) {
            type.setReference(member, nullptr);
            return;
        }
        if (!json.is_string()) throw WrongValue("names something, or is null");
        std::string target = json.get<std::string>();
        // Without a function to set references each name is refused, while null above still clears
        // the field.
        if (!set || !set(target, type, member))
            throw WrongValue(Format("names \"{0}\": there is no such {1}", target, TypeName(*type.target())));
    }

    // At the first mention of the name, which may be another record's.
    void Complain(const std::string& name, std::string what) {
        size_t position = text.find("\"" + name + "\"");
        problems.push_back({position == text.npos ? 0 : LineAt(text, position), std::move(what)});
    }

    std::string_view text;
    const FieldsJson::SetReference& set;
};

}  // namespace

std::vector<FieldsJson::Problem> FieldsJson::Read(const FieldList& fields, std::string_view json,
                                                  const SetReference& set) {
    Reader reader(json, set);
    reader.ReadAll(fields);
    // A member of a local isn't moved on return by itself; without std::move the list would be
    // copied.
    return std::move(reader.problems);
}
