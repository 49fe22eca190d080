/*
 * Finds compiled-in tables by number or name, and single cells in them by column name and line.
 * FindCell turns those into the address of a cell; GetIntValue reads through it and the Change
 * functions write through it, straight into the rows that other readers of the table see. Whatever
 * can't be found gives null or an empty list, or leaves the tables as they were.
 */
#include "config/CompiledTables.h"

#include <list>

#include "config/combat/ArmsViewTables.h"
#include "config/combat/BattleMapTables.h"
#include "config/general/BuildingViewTables.h"
#include "config/guide/GuideSectionTables.h"
#include "engine/core/Slot.h"

#define TABLES_ONE(_, Table) Table::Info(),

namespace {

// Made from the same list as CSVConfigIndex, so a table's number is its index here.
constexpr TableInfo compiledTables[] = {FOR_EACH(TABLES_ONE, , ALL_COMPILED_TABLES)};

}  // namespace

const TableInfo* CSVConfigFactory::GetConfigContainer(CSVConfigIndex classIndex) {
    const auto index = static_cast<size_t>(classIndex);
    // A negative number becomes a huge size_t, so this one comparison rejects it too.
    return index < std::size(compiledTables) ? &compiledTables[index] : nullptr;
}

const TableInfo* CSVConfigFactory::GetConfigContainer(std::string_view name) {
    CSVConfigIndex index;
    return ParseEnum(name, index) ? GetConfigContainer(index) : nullptr;
}

namespace {

constexpr const char* enumSuffix = "_Mask";

// Null if there is no such cell, or if it has another type.
template <class T>
T* FindCell(CSVConfigIndex classIndex, std::string_view name, int32_t line) {
    const TableInfo* table = CSVConfigFactory::GetConfigContainer(classIndex);
    const Column* column = table ? FindColumn(table->columns, name) : nullptr;
    // The cast below relies on this check. Columns of enumerations count as Int32 and are reached
    // as int32_t.
    if (!column || column->cell != CellOf<T>()) return nullptr;
    // The rows belong to the table, and are const only for readers.
    void* row = const_cast<void*>(table->lineAt(line));
    return row ? reinterpret_cast<T*>(static_cast<char*>(row) + column->offset) : nullptr;
}

template <class T>
void Change(CSVConfigIndex classIndex, std::string_view name, int32_t line, const T& value) {
    if (T* cell = FindCell<T>(classIndex, name, line)) *cell = value;
}

}  // namespace

std::vector<int32_t> CSVConfigFactory::GetIntValue(CSVConfigIndex classIndex, std::string_view name) {
    std::vector<int32_t> column;
    // The size so far is the next line to read, and the first line without a cell ends the loop. A
    // wrong name or type ends it at once, with an empty list.
    while (const int32_t* cell = FindCell<int32_t>(classIndex, name, static_cast<int32_t>(column.size())))
        column.push_back(*cell);
    return column;
}

void CSVConfigFactory::ChangeIntArrayValue(CSVConfigIndex classIndex, std::string_view name, int32_t line, int32_t pos,
                                           int32_t value) {
    auto* list = FindCell<std::vector<int32_t>>(classIndex, name, line);
    if (list && pos >= 0 && pos < static_cast<int32_t>(list->size())) (*list)[pos] = value;
}

void CSVConfigFactory::ChangeIntValue(CSVConfigIndex classIndex, std::string_view name, int32_t line, int32_t value) {
    // An enumeration's cell would pass the type check as an Int32, so it is refused by its name
    // and left to ChangeShortValue.
    if (!name.ends_with(enumSuffix)) Change(classIndex, name, line, value);
}

void CSVConfigFactory::ChangeShortValue(CSVConfigIndex classIndex, std::string_view name, int32_t line, int16_t value) {
    // The value is widened because the cell has 32 bits; as an int16_t it would fail the type
    // check and change nothing.
    Change<int32_t>(classIndex, std::string(name) + enumSuffix, line, value);
}

void CSVConfigFactory::ChangeFloatValue(CSVConfigIndex classIndex, std::string_view name, int32_t line, float value) {
    Change(classIndex, name, line, value);
}

void CSVConfigFactory::ChangeBoolValue(CSVConfigIndex classIndex, std::string_view name, int32_t line, bool value) {
    Change(classIndex, name, line, value);
}

void CSVConfigFactory::ChangeStringValue(CSVConfigIndex classIndex, std::string_view name, int32_t line,
                                         std::string value) {
    static Slot<std::list<std::string>> texts;  // rows only have a view of their text
    // A list never moves its elements when it grows, so views of earlier texts stay valid. In a
    // vector, short strings would move along with their characters.
    Change(classIndex, name, line, std::string_view(texts->emplace_back(std::move(value))));
}
