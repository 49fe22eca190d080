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

// Ids that rise in even steps, as in half of the game's tables, and ids in groups, as in most others.
int32_t EvenId(int32_t row) { return row * 10; }
int32_t GroupedId(int32_t row) { return row / 30 * 100 + row % 30; }

template <auto IdOf>
const std::string& GeneratedFile() {
    static const std::string path = [] {
        ByteWriter out;
        out.Write(rowCount);
        for (int32_t row = 0; row < rowCount; ++row)
            for (const Column& column : AchievementConfigColumns::List) {
                if (column.cell == Cell::String)
                    out.Text("icon_" + std::to_string(row));
                else
                    out.Write(IdOf(row));
            }
        std::string path = Files::DataFolder() + "/bench" + std::to_string(IdOf(rowCount)) + ".cfg";
        Files::Write(path, out.bytes);
        return path;
    }();
    return path;
}

template <auto IdOf>
void Open() {
    ConfigDb::Reset([](const std::string&) { return Make<FileStream>(GeneratedFile<IdOf>()); });
}

// May take at most 8 times as long as reading the bytes.
void LoadRows(benchmark::State& state) {
    Beside(
        state,
        [] {
            Open<EvenId>();
            benchmark::DoNotOptimize(AchievementConfig::DataCount());
        },
        [] { benchmark::DoNotOptimize(Files::Read(GeneratedFile<EvenId>())->data()); });
}
BENCHMARK(LoadRows)->Unit(benchmark::kMillisecond);

// Takes half the time of std::unordered_map.
template <auto IdOf>
void FindRowsById(benchmark::State& state) {
    Open<IdOf>();
    std::unordered_map<int32_t, const Line*> map(rowCount);
    for (const Line& line : AchievementConfig::DataList()) map[line.Id] = &line;
    uint32_t seed = 1;
    const auto nextId = [&seed] {  // in an order that caches can't predict
        seed = seed * 1664525 + 1013904223;
        return IdOf(static_cast<int32_t>(seed % rowCount));
    };
    Beside(
        state, [&] { benchmark::DoNotOptimize(AchievementConfig::GetDataById(nextId())->Level); },
        [&] { benchmark::DoNotOptimize(map.find(nextId())->second->Level); });
}
BENCHMARK(FindRowsById<EvenId>);
BENCHMARK(FindRowsById<GroupedId>);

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
