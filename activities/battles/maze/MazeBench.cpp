// Finds the way through a maze of 2,000 roads, from one corner to the other. The peer is a bare breadth-first search
// over an array of the same ground, which only counts the steps.

#include <benchmark/benchmark.h>

#include "activities/battles/maze/MazeMapModel.h"
#include "config/test/TestTables.h"
#include "engine/test/Beside.h"

namespace {

// 4,000 cells, of which every second one is a road, which makes the 2,000.
constexpr int32_t columns = 80, rows = 50;

void WayThroughAMaze(benchmark::State& state) {
    std::string ground;
    std::vector<int32_t> cells;
    for (int32_t y = 0; y < rows; ++y)
        for (int32_t x = 0; x < columns; ++x) {
            // Roads touch only at their corners, as on a chessboard, because the map links roads
            // diagonally.
            cells.push_back((x + y) % 2 == 0);
            // Two columns and two rows would give "1,0|0,1": commas between cells, a bar between
            // rows.
            ground += (x > 0 ? "," : y > 0 ? "|" : "") + std::to_string(cells.back());
        }
    UseTables({{"Rts_Maze_MapConfig", R"([{"Id": 1, "Map_Info": ")" + ground + "\"}]"}});
    Maze::MazeMapModel maze;
    maze.Init(1);
    // Roads are listed row by row, so these are the corners (0, 0) and (79, 49); both sums are
    // even, so both are roads.
    const auto &from = *maze.RoadModels.front(), &to = *maze.RoadModels.back();
    state.counters["roads"] = static_cast<double>(maze.RoadModels.size());

    std::vector<int32_t> steps(cells.size()), reached(cells.size());
    const auto search = [&] {
        std::ranges::fill(steps, -1);
        size_t end = 0;
        // Starts at the target, as FindPath does. The array isn't cleared between runs, since only
        // entries below end are read.
        reached[end++] = to.X + to.Y * columns;
        steps[reached[0]] = 0;
        for (size_t next = 0; next < end; ++next) {
            const int32_t at = reached[next], x = at % columns, y = at / columns;
            for (const auto& [dx, dy] : {std::pair(-1, 1), {1, 1}, {1, -1}, {-1, -1}}) {
                if (x + dx < 0 || x + dx >= columns || y + dy < 0 || y + dy >= rows) continue;
                const int32_t neighbour = at + dx + dy * columns;
                if (cells[neighbour] == 0 || steps[neighbour] >= 0) continue;
                steps[neighbour] = steps[at] + 1;
                reached[end++] = neighbour;
            }
        }
        // Uses the result, so that the compiler can't drop the search.
        benchmark::DoNotOptimize(steps[from.X + from.Y * columns]);
    };
    Beside(state, [&] { benchmark::DoNotOptimize(maze.FindPath(from, to)); }, search);
}
BENCHMARK(WayThroughAMaze);

}  // namespace
