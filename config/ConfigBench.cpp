// Loading of all tables; loading and look-ups of a generated one with 100,000 rows of 12 columns, beside their peers.

#include <benchmark/benchmark.h>

#include <unordered_map>

#include "config/QuestTables.h"
#include "engine/io/Bytes.h"
#include "engine/io/Files.h"
#include "tools/PackSteps.h"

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

void ReadTheBytes(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(Files::Read(GeneratedFile())->data());
}

void LoadTheRows(benchmark::State& state) {
    for (auto _ : state) {
        state.PauseTiming();
        Open();
        state.ResumeTiming();
        benchmark::DoNotOptimize(AchievementConfig::DataCount());
    }
}

// Ids in an order that no cache foresees.
template <class Find>
void LookUp(benchmark::State& state, Find find) {
    uint32_t row = 1;
    int64_t sum = 0;
    for (auto _ : state) {
        row = row * 1664525 + 1013904223;
        sum += find(static_cast<int32_t>(row % rowCount) * 10)->Level;
    }
    benchmark::DoNotOptimize(sum);
}

void LookUpById(benchmark::State& state) {
    Open();
    LookUp(state, [](int32_t id) { return AchievementConfig::GetDataById(id).Raw(); });
}

void LookUpInUnorderedMap(benchmark::State& state) {
    Open();
    std::unordered_map<int32_t, const Line*> map(rowCount);
    for (const Line& line : AchievementConfig::DataList()) map[line.Id] = &line;
    LookUp(state, [&map](int32_t id) { return map.find(id)->second; });
}

// Everything that ships, from plain files.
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
BENCHMARK(ReadTheBytes)->Unit(benchmark::kMillisecond);
BENCHMARK(LoadTheRows)->Unit(benchmark::kMillisecond);
BENCHMARK(LookUpById);
BENCHMARK(LookUpInUnorderedMap);

}  // namespace
