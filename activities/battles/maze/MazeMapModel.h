#pragma once
// The maze's ground: roads that touch at their corners, and what stands on them.

#include <array>
#include <unordered_map>
#include <vector>

#include "config/combat/BattleTables.h"
#include "engine/math/Vector.h"
#include "engine/reactive/Subject.h"
#include "net/data/SFSObject.h"

namespace Maze {

enum class EnumMazeMapRoadType {
    None = 0,
    Base = 1,              // a crossing
    LeftDown_RightUp = 2,  // leads only in these two directions
    LeftUp_RightDown = 3,
};

enum class EnumMazeMapBuildType {
    None = 0,
    RTSBuild = 1,   // a battle
    BaoXiang = 2,   // a chest
    Blood = 3,      // heals
    ChuanSong = 4,  // takes him elsewhere
    DiaoXiang_1 = 5,
    DiaoXiang_2 = 6,  // statues: once none is left, the map is done
    Event = 7,        // changes where a teleporter leads
};

// The state of a building, as it is exchanged with the server.
struct MazeMapBuildData {
    enum class BuildStatus { None = 0, Disappear = 1, Appear = 2 };
    enum class BuildTrigger { None = 0, Trigger = 1 };

    EnumMazeMapBuildType BuildType = EnumMazeMapBuildType::None;
    int32_t Index = 0;  // of its road
    BuildStatus Status = BuildStatus::None;
    BuildTrigger Trigger = BuildTrigger::None;  // Trigger: it was used

    void ParseFrom(const SFSObject& data);
};

// A road's place for a building.
class MazeMapBuildModel : public Counted {
public:
    MazeMapBuildModel(int32_t mapId, int32_t index);

    const Rts_Maze_BuildConfigLine* ConfigLine = nullptr;  // none: nothing was built here
    MazeMapBuildData Data;
    int32_t ToX = 0, ToY = 0;       // where a teleporter leads
    Subject<> BuildChangeObserver;  // it looks different now

    EnumMazeMapBuildType BuildType() const { return Data.BuildType; }
    bool HasBuild() const;  // one that still stands
    void SetBuildData(const MazeMapBuildData& data);
};

struct MazeMapRoadModel : Counted {
    int32_t Index = 0, X = 0, Y = 0;
    int32_t Order = 0;  // among the map's roads, row by row
    EnumMazeMapRoadType RoadType = EnumMazeMapRoadType::None;
    Vector2 Position;                  // of its picture's upper left corner
    Ref<MazeMapBuildModel> BuildMode;  // what stands there
};

class MazeMapModel {
public:
    static constexpr Vector2 CellSize{147, 165}, TopSzie{147, 74};  // a picture, and the ground on it

    int32_t MapId = 0, MaxX = -1, MaxY = -1;
    int32_t ConfigBirthX = 0, ConfigBirthY = 0;  // where he starts
    Vector2 MapSize;
    RefList<MazeMapRoadModel> RoadModels;

    void Init(int32_t mapId);
    void InitBuilds(const std::vector<MazeMapBuildData>& builds);
    void Clear();

    static int32_t CoodToIndex(int32_t x, int32_t y) { return x + y * IndexesPerRow; }
    Ptr<MazeMapRoadModel> TryGetRoadModel(int32_t index) const;
    Ptr<MazeMapRoadModel> TryGetRoadModel(int32_t x, int32_t y) const { return TryGetRoadModel(CoodToIndex(x, y)); }
    int32_t GetExitBuildCount(EnumMazeMapBuildType type) const;  // of those that still stand

    // A shortest way, with both ends; of several the first by the order of directions. Empty when there is none.
    // Buildings are ignored: he stops at the first one in his way.
    std::vector<int32_t> FindPath(const MazeMapRoadModel& from, const MazeMapRoadModel& to) const;

private:
    static constexpr int32_t IndexesPerRow = 1000, Nowhere = -1;
    using Neighbours = std::array<int32_t, 4>;  // orders: left down, right down, right up, left up

    void AddRow(int32_t y, std::string_view cells);
    void LinkRoads();
    // From each road to the target, both by their orders. It counts only as far as `from`: the others are Nowhere.
    std::vector<int32_t> StepsTo(int32_t target, int32_t from) const;

    std::unordered_map<int32_t, int32_t> mOrders;  // by index
    std::vector<Neighbours> mNeighbours;
};

}  // namespace Maze
