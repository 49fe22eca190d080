#pragma once
// The types of cells in config tables, and the list of columns that follows each row's struct:
//
//   struct Help_LinkConfigLine {
//       int32_t Id = 0;
//       int32_t Help_Id = 0;
//   };
//   COLUMNS(Help_LinkConfig, Help_LinkConfigLine, Id, Help_Id)
//
// The names are those of the columns, in the order of the file. The member's type decides how a cell is stored.

#include <cstddef>
#include <cstdint>
#include <span>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/core/Enum.h"
#include "engine/core/ForEach.h"

struct IntVec2 {
    int32_t v1 = 0;
    int32_t v2 = 0;
    bool operator==(const IntVec2&) const = default;
};

// A list inside a list. An index out of range gives 0.
template <class T>
struct ValueArray {
    std::vector<T> mValueList;

    int32_t Count() const { return static_cast<int32_t>(mValueList.size()); }
    T GetValue(int32_t index) const { return index >= 0 && index < Count() ? mValueList[index] : T(); }
};
using IntArray = ValueArray<int32_t>;
using FloatArray = ValueArray<float>;

// A small table for information views: headings, and lines of pairs (text id, value; -1 means the text alone).
struct Information {
    std::vector<std::string_view> Title;
    std::vector<std::vector<IntVec2>> Lines;

    int32_t CountLine() const { return static_cast<int32_t>(Lines.size()); }
    std::vector<IntVec2> GetLineAt(int32_t index) const {
        return index >= 0 && index < CountLine() ? Lines[index] : std::vector<IntVec2>();
    }
};

enum class Cell : uint8_t {
    Int32,
    Int16,
    Boolean,
    Single,
    String,
    Ints,
    Strings,
    IntArrays,
    FloatArrays,
    IntVec2,
    Information
};

template <class T>
constexpr Cell CellOf() {
    if constexpr (std::is_enum_v<T>)
        return CellOf<std::underlying_type_t<T>>();
    else if constexpr (std::is_same_v<T, int32_t>)
        return Cell::Int32;
    else if constexpr (std::is_same_v<T, int16_t>)
        return Cell::Int16;
    else if constexpr (std::is_same_v<T, bool>)
        return Cell::Boolean;
    else if constexpr (std::is_same_v<T, float>)
        return Cell::Single;
    else if constexpr (std::is_same_v<T, std::string_view>)
        return Cell::String;
    else if constexpr (std::is_same_v<T, std::vector<std::string_view>>)
        return Cell::Strings;
    else if constexpr (std::is_same_v<T, std::vector<IntArray>>)
        return Cell::IntArrays;
    else if constexpr (std::is_same_v<T, std::vector<FloatArray>>)
        return Cell::FloatArrays;
    else if constexpr (std::is_same_v<T, IntVec2>)
        return Cell::IntVec2;
    else if constexpr (std::is_same_v<T, Information>)
        return Cell::Information;
    else {
        static_assert(CellOf<typename T::value_type>() == Cell::Int32, "no column holds this type");
        return Cell::Ints;
    }
}

using EnumNamesOf = std::span<const EnumName> (*)();

// The names of an enumeration column, or of the values in its list.
template <class T>
constexpr EnumNamesOf CellNames() {
    if constexpr (std::is_enum_v<T>)
        return [] { return NamesOf(T()); };
    else if constexpr (requires { requires std::is_enum_v<typename T::value_type>; })
        return CellNames<typename T::value_type>();
    else
        return nullptr;
}

struct Column {
    const char* name;
    Cell cell;
    uint32_t offset;
    EnumNamesOf names;
};

const Column* FindColumn(std::span<const Column> columns, std::string_view name);

// Rows may also have members computed from their cells, of any type. Clang knows the offsets in those rows too.
#pragma clang diagnostic ignored "-Winvalid-offsetof"

#define COLUMNS(Table, Row, ...)                                                                     \
    struct Table##Columns {                                                                          \
        using Line = Row;                                                                            \
        [[maybe_unused]] static constexpr const char* Name = #Table;                                 \
        [[maybe_unused]] static constexpr Column List[] = {FOR_EACH(COLUMNS_ONE, Row, __VA_ARGS__)}; \
        [[maybe_unused]] static constexpr auto Key = &Row::COLUMNS_FIRST(__VA_ARGS__, );             \
        static std::span<const Row> Rows(); /* of a compiled-in table */                             \
    };
#define COLUMNS_ONE(Row, Name) \
    {#Name, CellOf<decltype(Row::Name)>(), offsetof(Row, Name), CellNames<decltype(Row::Name)>()},
#define COLUMNS_FIRST(First, ...) First

// Another table with the rows and columns of `Model`.
#define SAME_COLUMNS(Table, Model)                                   \
    struct Table##Columns : Model##Columns {                         \
        [[maybe_unused]] static constexpr const char* Name = #Table; \
        static std::span<const Line> Rows();                         \
    };
