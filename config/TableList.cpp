// All tables that come from files. The place in the list is the table's number.

#include "config/PresentationTables.h"

#define TABLES(...) FOR_EACH(TABLES_ONE, , __VA_ARGS__)
#define TABLES_ONE(_, Table) Table::Info(),

static constexpr TableInfo tables[] = {
    TABLES(Help_LinkConfig)   //
    TABLES(Cloud_TipsConfig)  //
};

std::span<const TableInfo> ConfigDb::Tables() { return tables; }
