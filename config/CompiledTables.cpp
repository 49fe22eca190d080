#include "config/CompiledTables.h"

#include <list>

#include "config/ArmsViewTables.h"
#include "config/BattleMapTables.h"
#include "config/BuildingViewTables.h"
#include "config/GuideSteps.h"
#include "engine/core/Slot.h"

// A table that isn't declared yet has its place, and no rows.
template <class Table>
static constexpr TableInfo InfoOf(const char* name) {
    if constexpr (requires { sizeof(Table); })
        return Table::Info();
    else
        return {name, {}, []() -> int32_t { return 0; }, [](int32_t) -> const void* { return nullptr; }};
}

#define TABLES_ONE(_, Table) InfoOf<struct Table>(#Table),
static constexpr TableInfo tables[] = {FOR_EACH(TABLES_ONE, , ALL_COMPILED_TABLES)};

const TableInfo* CSVConfigFactory::GetConfigContainer(CSVConfigIndex classIndex) {
    const auto index = static_cast<size_t>(classIndex);
    return index < std::size(tables) ? &tables[index] : nullptr;
}

const TableInfo* CSVConfigFactory::GetConfigContainer(std::string_view name) {
    CSVConfigIndex index;
    return ParseEnum(name, index) ? GetConfigContainer(index) : nullptr;
}

template <class T>
static void Change(CSVConfigIndex classIndex, std::string_view name, int32_t line, const T& value) {
    const TableInfo* table = CSVConfigFactory::GetConfigContainer(classIndex);
    const Column* column = table ? FindColumn(table->columns, name) : nullptr;
    if (!column || column->cell != CellOf<T>()) return;
    // The rows are the table's own copy, and const only to keep readers from writing.
    if (void* row = const_cast<void*>(table->lineAt(line)))
        *reinterpret_cast<T*>(static_cast<char*>(row) + column->offset) = value;
}

void CSVConfigFactory::ChangeIntValue(CSVConfigIndex classIndex, std::string_view name, int32_t line, int32_t value) {
    Change(classIndex, name, line, value);
}

void CSVConfigFactory::ChangeFloatValue(CSVConfigIndex classIndex, std::string_view name, int32_t line, float value) {
    Change(classIndex, name, line, value);
}

void CSVConfigFactory::ChangeBoolValue(CSVConfigIndex classIndex, std::string_view name, int32_t line, bool value) {
    Change(classIndex, name, line, value);
}

void CSVConfigFactory::ChangeStringValue(CSVConfigIndex classIndex, std::string_view name, int32_t line,
                                         std::string value) {
    static Slot<std::list<std::string>> texts;  // rows only point to theirs
    Change(classIndex, name, line, std::string_view(texts->emplace_back(std::move(value))));
}
