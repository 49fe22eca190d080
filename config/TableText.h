#pragma once
// The text form of a config table, as people edit it: an array with one row a line, // comments, and in each row only
// the columns that differ from 0 or empty. Enumerations stand by name or number, inner lists as lists:
//
//   [
//   {"Id": 425000, "Name": "b_425000", "Open_Arms": [[1, 107200], [4, 107201]]},
//   ]

#include <string>
#include <vector>

#include "config/ConfigDb.h"

// The binary form of the table. Whatever is wrong joins `errors` as "file:line: column: reason".
std::string PackTable(const TableInfo& table, const std::string& file, std::string_view text,
                      std::vector<std::string>& errors);
