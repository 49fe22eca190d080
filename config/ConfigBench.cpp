// Measures loading all tables, and loading and look-ups in a generated one with 100,000 rows of 12 columns.

#include <unordered_map>

#include "config/general/QuestTables.h"
#include "engine/io/Bytes.h"
#include "engine/io/Files.h"
#include "engine/test/Beside.h"
#include "tools/pack/PackSteps.h"

namespace {

using Line = AchievementConfig::Line;
constexpr int32_t rowCount = 100000;

const std::string& GeneratedFile() {
    static const std::string path = [] {
        ByteWriter out;
        out.Write(rowCount);
        for (int32_t row = 0; row < rowCount; ++row)
            for (const Column& column : AchievementConfigColumns::List) {
                if (column.cell == Cell::String)
                    out.Text("icon_" + std::to_string(row));
                else
                    out.Write(row * 10);
            }
        std::string path = Files::DataFolder() + "/bench.cfg";
        Files::Write(path, out.bytes);
        return path;
    }();
    return path;
}

void Open() {
    ConfigDb::Reset([](const std::string&) { return Make<FileStream>(GeneratedFile()); });
}

// May take at most 8 times as long as reading the bytes.
void LoadRows(benchmark::State& state) {
    Beside(
        state,
        [] {
            Open();
            benchmark::DoNotOptimize(AchievementConfig::DataCount());
        },
        [] { benchmark::DoNotOptimize(Files::Read(GeneratedFile())->data()); });
}
BENCHMARK(LoadRows)->Unit(benchmark::kMillisecond);

// May not be slower than std::unordered_map.
void FindRowsById(benchmark::State& state) {
    Open();
    std::unordered_map<int32_t, const Line*> map(rowCount);
    for (const Line& line : AchievementConfig::DataList()) map[line.Id] = &line;
    uint32_t seed = 1;
    const auto nextId = [&seed] {  // in an order that caches can't predict
        seed = seed * 1664525 + 1013904223;
        return static_cast<int32_t>(seed % rowCount) * 10;
    };
    Beside(
        state, [&] { benchmark::DoNotOptimize(AchievementConfig::GetDataById(nextId())->Level); },
        [&] { benchmark::DoNotOptimize(map.find(nextId())->second->Level); });
}
BENCHMARK(FindRowsById);

// All tables of the game, from plain files: under 50 ms.
void LoadAllPackedTables(benchmark::State& state) {
    PackRun run(SOURCE_ROOT "/content");
    PackTables(run);
    const std::string folder = Files::DataFolder() + "/";
    for (const auto& [path, bytes] : run.package) Files::Write(folder + path, bytes);
    for (auto _ : state) {
        state.PauseTiming();
        ConfigDb::Reset([&folder](const std::string& table) {
            return Make<FileStream>(folder + "data/Config/ConfigDb/" + table + ".cfg");
        });
        state.ResumeTiming();
        for (int32_t i = 0; i < ConfigLoader::ConfigCount(); ++i) ConfigLoader::LoadConfigByIndex(i);
    }
}

BENCHMARK(LoadAllPackedTables)->Unit(benchmark::kMillisecond);

}  // namespace
