#pragma once
// Config tables of a few rows, for tests:
//
//   UseTables({{"Help_LinkConfig", R"([{"Id": 1, "Help_Id": 7}])"}});
//
// Tables that aren't named are empty.

#include <map>

#include "config/TableText.h"

inline void UseTables(const std::map<std::string, std::string>& texts) {
    std::map<std::string, std::string> files;
    std::vector<ContentProblem> problems;
    for (const auto& [name, text] : texts) {
        const TableInfo* table = ConfigDb::FindTable(name);
        if (!table) throw std::logic_error("there is no table " + name);
        files[name] = PackTable(ParseTable(*table, name, text, problems), problems);
    }
    if (!problems.empty()) throw std::logic_error(problems.front().Text());
    ConfigDb::Reset([files](const std::string& name) -> Ref<Stream> {
        const auto file = files.find(name);
        return file == files.end() ? nullptr : Make<MemoryStream>(file->second);
    });
}
