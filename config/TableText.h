#pragma once
// The text form of a config table, for editing: an array with one row per line and // comments. Rows have only the
// columns that aren't 0 or empty. Enumerations are names or numbers, inner lists are lists:
//
//   [
//   {"Id": 425000, "Name": "b_425000", "Open_Arms": [[1, 107200], [4, 107201]]},
//   ]

#include "config/ConfigDb.h"
#include "engine/assets/ContentText.h"
#include "engine/data/JsonValue.h"

struct TableText {
    struct Row {
        std::string file;
        int line;
        JsonValue cells;

        void Complain(std::string_view column, std::string_view reason, std::vector<ContentProblem>& problems) const;
    };

    const TableInfo* table;
    std::vector<Row> rows;

    void AddRows(const std::string& file, std::string_view text, std::vector<ContentProblem>& problems);
};

TableText ParseTable(const TableInfo& table, const std::string& file, std::string_view text,
                     std::vector<ContentProblem>& problems);
// The binary form that the client reads.
std::string PackTable(const TableText& text, std::vector<ContentProblem>& problems);
