/*
 * Builds a maze from its table row, keeps the building of each road and finds the shortest way
 * between two roads. Init makes the roads row by row and links them at the end; InitBuilds then
 * lays the server's states over the buildings, so it has to follow Init. A road has two numbers:
 * Index tells its place on the grid and is what callers and paths use, while Order is its position
 * in RoadModels and also the subscript into the neighbours and step counts. mOrders leads from the
 * first to the second.
 */
#include "activities/battles/maze/MazeMapModel.h"

#include <algorithm>

#include "engine/text/Parse.h"

namespace Maze {

// ---- buildings ----

void MazeMapBuildData::ParseFrom(const SFSObject& data) {
    data.Read("type", BuildType).Read("index", Index).Read("s", Status).Read("t", Trigger);
}

MazeMapBuildModel::MazeMapBuildModel(int32_t mapId, int32_t index) {
    Data.Index = index;
    for (const Rts_Maze_BuildConfigLine& row : Rts_Maze_BuildConfig::DataList()) {
        if (row.Map_Id != mapId || MazeMapModel::CoodToIndex(row.X, row.Y) != index) continue;
        // Points into the table itself, so the row must stay in place as long as the building
        // does.
        ConfigLine = &row;
        Data.BuildType = EnumMazeMapBuildType{row.Build_Type};
        ToX = row.To_X;
        ToY = row.To_Y;
        return;
    }
}

bool MazeMapBuildModel::HasBuild() const {
    return Data.BuildType != EnumMazeMapBuildType::None && Data.Status != MazeMapBuildData::BuildStatus::Disappear;
}

// The server also tells what stood here before: a beaten enemy's "Disappear" mustn't remove the chest in its place.
void MazeMapBuildModel::SetBuildData(const MazeMapBuildData& data) {
    if (data.Index != Data.Index) return;
    if (data.Status == MazeMapBuildData::BuildStatus::Disappear && data.BuildType != Data.BuildType) return;
    // The kind can change here, as from an enemy to a chest; ConfigLine and the destination stay
    // those of the table.
    Data = data;
    BuildChangeObserver.OnNext();
}

// ---- the map ----

void MazeMapModel::Init(int32_t mapId) {
    Clear();
    MapId = mapId;
    // Both hold the last index, not a count: 50 rows end with a MaxY of 49. An unknown map keeps
    // -1 and has no roads.
    MaxX = MaxY = -1;
    const auto config = Rts_Maze_MapConfig::GetDataById(mapId);
    if (!config) return;
    ConfigBirthX = config->Birth_X;
    ConfigBirthY = config->Birth_Y;
    for (const std::string_view row : Split(config->Map_Info, '|')) AddRow(++MaxY, row);
    MapSize = CellSize + TopSzie * 0.5f * Vector2(static_cast<float>(MaxX), static_cast<float>(MaxY));
    // Has to wait for all rows, since a road's neighbours also lie in the row after it.
    LinkRoads();
}

void MazeMapModel::AddRow(int32_t y, std::string_view cells) {
    int32_t x = -1;
    for (const std::string_view cell : Split(cells, ',')) {
        ++x;
        const int32_t type = NumberOrZero(cell);
        // Empty cells still count in x, so the roads behind them keep their true column. Cells
        // beyond IndexesPerRow are dropped, as a row has no more indexes.
        if (type == 0 || x >= IndexesPerRow) continue;
        const auto road = RoadModels.emplace_back(Make<MazeMapRoadModel>());
        road->Index = CoodToIndex(x, y);
        road->X = x;
        road->Y = y;
        // The third road made gets 2, its own position in the list. Nothing may reorder RoadModels
        // later, or the lookups and links would point to other roads.
        road->Order = static_cast<int32_t>(RoadModels.size()) - 1;
        road->RoadType = EnumMazeMapRoadType{type};
        road->Position = TopSzie * 0.5f * Vector2(static_cast<float>(x), -static_cast<float>(y));
        road->BuildMode = Make<MazeMapBuildModel>(MapId, road->Index);
        mOrders[road->Index] = road->Order;
    }
    if (y == 0) MaxX = x;
}

void MazeMapModel::LinkRoads() {
    using enum EnumMazeMapRoadType;
    static constexpr struct {
        int32_t x, y;
        // Rows count downwards, so the step -1, 1 goes to the lower left, where a LeftUp_RightDown
        // road doesn't lead.
        EnumMazeMapRoadType never;  // roads that don't lead there
    } directions[] = {
        {-1, 1, LeftUp_RightDown}, {1, 1, LeftDown_RightUp}, {1, -1, LeftUp_RightDown}, {-1, -1, LeftDown_RightUp}};
    for (const Ref<MazeMapRoadModel>& road : RoadModels) {
        Neighbours& neighbours = mNeighbours.emplace_back();
        for (size_t i = 0; i < neighbours.size(); ++i) {
            const auto& [x, y, never] = directions[i];
            // Left of the map, the index would be that of a road in the row before.
            const auto neighbour = road->X + x < 0 ? nullptr : TryGetRoadModel(road->X + x, road->Y + y);
            // Both roads must allow the step, and opposite steps exclude the same type, so each
            // link holds in both directions. FindPath relies on that.
            neighbours[i] =
                neighbour && road->RoadType != never && neighbour->RoadType != never ? neighbour->Order : Nowhere;
        }
    }
}

void MazeMapModel::InitBuilds(const std::vector<MazeMapBuildData>& builds) {
    for (const MazeMapBuildData& build : builds)
        if (Ptr<MazeMapRoadModel> road = TryGetRoadModel(build.Index)) road->BuildMode->SetBuildData(build);
}

void MazeMapModel::Clear() {
    RoadModels.clear();
    mOrders.clear();
    mNeighbours.clear();
}

Ptr<MazeMapRoadModel> MazeMapModel::TryGetRoadModel(int32_t index) const {
    const auto found = mOrders.find(index);
    return found == mOrders.end() ? nullptr : Ptr<MazeMapRoadModel>(RoadModels[found->second]);
}

int32_t MazeMapModel::GetExitBuildCount(EnumMazeMapBuildType type) const {
    return static_cast<int32_t>(std::ranges::count_if(RoadModels, [type](const Ref<MazeMapRoadModel>& road) {
        return road->BuildMode->BuildType() == type && road->BuildMode->HasBuild();
    }));
}

// Searches breadth-first from the target and stops once the start has its count, so roads farther
// away may remain Nowhere. Buildings don't block it; it is the walk that stops before them.
std::vector<int32_t> MazeMapModel::StepsTo(int32_t target, int32_t from) const {
    std::vector<int32_t> steps(RoadModels.size(), Nowhere), reached;
    reached.reserve(RoadModels.size());
    steps[target] = 0;
    reached.push_back(target);
    for (size_t next = 0; next < reached.size() && steps[from] == Nowhere; ++next)
        for (const int32_t neighbour : mNeighbours[reached[next]]) {
            if (neighbour == Nowhere || steps[neighbour] != Nowhere) continue;
            steps[neighbour] = steps[reached[next]] + 1;
            reached.push_back(neighbour);
        }
    return steps;
}

// Always takes the first direction that is one step nearer.
std::vector<int32_t> MazeMapModel::FindPath(const MazeMapRoadModel& from, const MazeMapRoadModel& to) const {
    const std::vector<int32_t> steps = StepsTo(to.Order, from.Order);
    if (steps[from.Order] == Nowhere) return {};

    std::vector<int32_t> path{from.Index};
    int32_t order = from.Order;
    while (order != to.Order) {
        // There is always such a neighbour: a road with 3 steps got its number from a linked road
        // with 2. From there the path goes on to 1 and 0, four entries with the start. Among
        // equals, the order of the directions in LinkRoads decides.
        order = *std::ranges::find_if(mNeighbours[order], [&](int32_t neighbour) {
            return neighbour != Nowhere && steps[neighbour] == steps[order] - 1;
        });
        path.push_back(RoadModels[order]->Index);
    }
    return path;
}

}  // namespace Maze
