#pragma once
// Stored fields. A component, settings asset or record lists them once:
//
//   void ListFields(Fields& f) override {
//       Graphic::ListFields(f);
//       f("text", Text)("fontSize", FontSize)("spans", Spans);
//   }
//
// Templates, cloning, animations, access by name and tests all read that list. A field is a number, bool, text,
// enumeration (with ENUM_NAMES), vector, colour or rectangle; a std::vector of those; a record with a ListFields of its
// own; a Ref to a node, component or asset; or a listener list, which is neither stored nor cloned.

#include <string>
#include <vector>

#include "engine/core/Enum.h"
#include "engine/core/SafeAction.h"
#include "engine/math/Rotation.h"

class Fields;

struct FieldType {
    enum class Kind { Bool, Integer, Number, Text, Enum, Floats, List, Record, Reference, Listeners };

    Kind kind;
    void (*copy)(void* to, const void* from);
    int floats = 0;                                            // Floats: how many stand in a row
    int64_t (*getInteger)(const void* field) = nullptr;        // Bool, Integer, Enum
    void (*setInteger)(void* field, int64_t value) = nullptr;  // wraps to the field's width
    double (*getNumber)(const void* field) = nullptr;          // Number
    void (*setNumber)(void* field, double value) = nullptr;
    std::span<const EnumName> (*names)() = nullptr;  // Enum
    const FieldType* element = nullptr;              // List
    size_t (*count)(const void* list) = nullptr;
    void (*resize)(void* list, size_t count) = nullptr;
    void* (*at)(void* list, size_t index) = nullptr;
    void (*list)(void* record, Fields& fields) = nullptr;          // Record
    Counted* (*getReference)(const void* field) = nullptr;         // Reference
    bool (*setReference)(void* field, Counted* object) = nullptr;  // false when the object is of another class
    const std::type_info* (*target)() = nullptr;
    void (*clear)(void* listeners) = nullptr;  // Listeners
};

template <class T>
const FieldType& FieldTypeOf();

class Fields {
public:
    template <class T>
    Fields& operator()(const char* name, T& member) {
        Visit(name, FieldTypeOf<T>(), &member);
        return *this;
    }

protected:
    ~Fields() = default;
    virtual void Visit(const char* name, const FieldType& type, void* member) = 0;
};

// The fields of one object as a flat list, for code that looks one up or walks two objects side by side.
struct Field {
    const char* name;
    const FieldType* type;
    void* member;
};
class FieldList final : public Fields {
public:
    FieldList() = default;
    template <class T>
    explicit FieldList(T& object) {
        object.ListFields(*this);
    }
    const Field* Find(std::string_view name) const;
    std::vector<Field> fields;

private:
    void Visit(const char* name, const FieldType& type, void* member) override {
        fields.push_back({name, &type, member});
    }
};

// ---- how each C++ type is stored ----

template <class T>
constexpr int FloatsIn = 0;
template <>
inline constexpr int FloatsIn<Vector2> = 2;
template <>
inline constexpr int FloatsIn<Vector3> = 3;
template <>
inline constexpr int FloatsIn<Vector4> = 4;
template <>
inline constexpr int FloatsIn<Quaternion> = 4;
template <>
inline constexpr int FloatsIn<Color> = 4;
template <>
inline constexpr int FloatsIn<Rect> = 4;

template <class T>
constexpr bool IsList = false;
template <class T>
inline constexpr bool IsList<std::vector<T>> = true;
template <class T>
constexpr bool IsReference = false;
template <class T>
inline constexpr bool IsReference<Ref<T>> = true;
template <class T>
concept IsListenerList = requires(T t) {
    t.Clear();
    t.HasListeners();
};

template <class T>
FieldType DescribeFieldType() {
    FieldType t{};
    t.copy = [](void* to, const void* from) { *static_cast<T*>(to) = *static_cast<const T*>(from); };
    if constexpr (std::is_integral_v<T> || std::is_enum_v<T>) {
        t.kind = std::is_same_v<T, bool> ? FieldType::Kind::Bool
                 : std::is_enum_v<T>     ? FieldType::Kind::Enum
                                         : FieldType::Kind::Integer;
        t.getInteger = [](const void* field) { return static_cast<int64_t>(*static_cast<const T*>(field)); };
        t.setInteger = [](void* field, int64_t value) { *static_cast<T*>(field) = static_cast<T>(value); };
        if constexpr (std::is_enum_v<T>) t.names = [] { return NamesOf(T()); };
    } else if constexpr (std::is_floating_point_v<T>) {
        t.kind = FieldType::Kind::Number;
        t.getNumber = [](const void* field) { return static_cast<double>(*static_cast<const T*>(field)); };
        t.setNumber = [](void* field, double value) { *static_cast<T*>(field) = static_cast<T>(value); };
    } else if constexpr (std::is_same_v<T, std::string>) {
        t.kind = FieldType::Kind::Text;
    } else if constexpr (FloatsIn<T> != 0) {
        t.kind = FieldType::Kind::Floats;
        t.floats = FloatsIn<T>;
    } else if constexpr (IsList<T>) {
        t.kind = FieldType::Kind::List;
        t.element = &FieldTypeOf<typename T::value_type>();
        t.count = [](const void* list) { return static_cast<const T*>(list)->size(); };
        t.resize = [](void* list, size_t count) { static_cast<T*>(list)->resize(count); };
        t.at = [](void* list, size_t index) -> void* { return &(*static_cast<T*>(list))[index]; };
    } else if constexpr (IsReference<T>) {
        using Target = typename T::Type;
        t.kind = FieldType::Kind::Reference;
        t.getReference = [](const void* field) -> Counted* {
            return const_cast<std::remove_const_t<Target>*>(static_cast<const T*>(field)->Raw());
        };
        t.setReference = [](void* field, Counted* object) {
            Ptr<Target> cast = object ? dynamic_cast<Target*>(object) : nullptr;
            *static_cast<T*>(field) = cast;
            return !object || cast != nullptr;
        };
        t.target = [] { return &typeid(Target); };
    } else if constexpr (IsListenerList<T>) {
        t.kind = FieldType::Kind::Listeners;
        t.clear = [](void* listeners) { static_cast<T*>(listeners)->Clear(); };
    } else {
        t.kind = FieldType::Kind::Record;
        t.list = [](void* record, Fields& fields) { static_cast<T*>(record)->ListFields(fields); };
    }
    return t;
}

template <class T>
const FieldType& FieldTypeOf() {
    static const FieldType type = DescribeFieldType<T>();
    return type;
}
