#include "towerdefence/tables/DataManager.h"

#include <algorithm>
#include <map>
#include <utility>

#include "assets/bundles/InternalAssets.h"
#include "engine/core/Log.h"
#include "engine/core/Slot.h"
#include "engine/text/Parse.h"

namespace TD::DataManager {
namespace {

constexpr size_t headingLines = 4;
Slot<std::map<std::string, Table>> loadedTables;

const Table& LoadCSV(const std::string& csv) {
    if (auto entry = loadedTables->find(csv); entry != loadedTables->end()) return entry->second;
    const Ref<BytesAsset> file = InternalAssets::Load<BytesAsset>("config/" + csv.substr(0, csv.rfind('.')));
    if (!file) throw std::runtime_error("there is no table " + csv);
    return loadedTables->emplace(csv, ParseCSV(csv, file->Bytes)).first->second;
}

std::string Unquoted(std::string_view cell) {
    if (cell.size() > 1 && cell.starts_with('"') && cell.ends_with('"')) cell = cell.substr(1, cell.size() - 2);
    return Replaced(std::string(cell), "\"\"", "\"");
}

}  // namespace

// The list of tables isn't used. It is only tried: if the tables are missing, the log tells it at the start.
void Init() {
    Guard("the list of tables", [] { LoadCSV("t_tableBean.csv"); });
}

void Destroy() { loadedTables->clear(); }

const Row* BeginRead(const std::string& csv, int32_t key) { return LoadCSV(csv).Find(key); }

void GetKeys(const std::string& table, std::vector<int32_t>& keys) {
    for (const auto& [key, row] : LoadCSV(table + ".csv")) keys.push_back(key);
}

Table ParseCSV(const std::string& csv, std::string_view text) {
    Table table;
    const std::vector<std::string_view> lines = Lines(text);
    for (size_t i = headingLines; i < lines.size() && !lines[i].empty(); ++i) {
        Row row = GetStrings(lines[i]);
        const std::optional<int32_t> id = row.empty() ? std::nullopt : ParseNumber<int32_t>(row[0]);
        // One such row is kept as row 0, so that the others can be read.
        if (!id) Log::Error("A row of {0} has no number as its id", csv);
        if (table.Has(id.value_or(0))) throw std::runtime_error(Format("{0} has row {1} twice", csv, id.value_or(0)));
        table.Set(id.value_or(0), std::move(row));
    }
    return table;
}

Row GetStrings(std::string_view line) {
    Row cells;
    bool isQuoted = false;
    for (size_t start = 0, i = 0; i <= line.size(); ++i) {
        if (i < line.size() && line[i] == '"') isQuoted = !isQuoted;
        if (isQuoted || (i < line.size() && line[i] != ',')) continue;
        cells.push_back(Unquoted(line.substr(start, i - start)));
        start = i + 1;
    }
    return cells;  // without the last one, if its quotes have no end
}

}  // namespace TD::DataManager
