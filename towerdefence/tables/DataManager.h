#pragma once
// Reads the tables of the tower defence: content/scene/internal/config/. A file has four lines of heading, then a row a
// line up to the first empty one; the first cell is the row's id.

#include <string>
#include <vector>

#include "engine/core/OrderedMap.h"

namespace TD::DataManager {

using Row = std::vector<std::string>;
using Table = OrderedMap<int32_t, Row>;

void Init();  // only shows at the start whether tables can be read: each is loaded at its first use
void Destroy();

// Both throw when the file is missing or has an id twice.
const Row* BeginRead(const std::string& csv, int32_t key);           // "t_mapBean.csv"; none without such a row
void GetKeys(const std::string& table, std::vector<int32_t>& keys);  // "t_mapBean"; appends them in the file's order

Table ParseCSV(const std::string& csv, std::string_view text);
// A cell with a comma stands in quotes. Inside a cell they are written twice, and a single one joins it to the next
// cell.
Row GetStrings(std::string_view line);

}  // namespace TD::DataManager
