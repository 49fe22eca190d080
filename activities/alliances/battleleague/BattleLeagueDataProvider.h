#pragma once
// The battlefield of the battle league: a map of areas, each a square of ground round a bunker. Roads lead from an area
// that the player's side holds to its neighbours, which his alliance may attack. The server numbers the areas.

#include <set>
#include <unordered_set>

#include "engine/core/OrderedMap.h"
#include "engine/math/RapidVector2Int.h"
#include "engine/reactive/Subject.h"
#include "net/data/SFSObject.h"
#include "player/controllers/IWorldMapSizeOverride.h"

class BattleLeagueTileModel;
enum class EnumTileOwnerType;

// The state of the league, or of an area; PeaceTime: the area is held.
enum class EnumBattleLeagueStatus { NotOpen = 0, IdleTime, WarTime, PeaceTime, ReadyTime };

class BattleLeagueDataProvider : public IWorldMapSizeOverride {
public:
    using IWorldMapSizeOverride::IWorldMapSizeOverride;

    struct Area {
        int64_t Location = 0;
        int32_t Range = 0;  // the side of its ground
        EnumBattleLeagueStatus Status{};
        EnumTileOwnerType Owner{};
        std::vector<int32_t> Neighbours;

        bool IsOurs() const;  // held by him or his alliance
    };

    int32_t TileCount = 0;                   // areas in the last reply
    Subject<int32_t> LocationStatusChanged;  // of an area, also when it is new

    void ParseFrom(const SFSObject& data);
    int32_t GetType() const override;
    int32_t MaxQueue() const { return mMaxMarches; }  // marches of a player
    EnumBattleLeagueStatus GetBattleLeagueState() const;
    bool IsBattleLeagueReadyTime() const { return GetBattleLeagueState() == EnumBattleLeagueStatus::ReadyTime; }

    // ---- his side's ground ----
    bool IsOnLeftSide() const;                              // his city lies on the map's left half
    bool IsSelfAllianceRange(RapidVector2Int place) const;  // the base of his alliance
    bool IsSelfAllianceOccupiedRange(RapidVector2Int place) const;

    // ---- the areas ----
    void Clear();                                                             // before the server sends them again
    void SetBattleLeagueConnectionData(const BattleLeagueTileModel& bunker);  // adds or updates the area round it
    const Area* GetArea(int32_t index) const { return mAreas.Find(index); }
    std::optional<int32_t> GetIndex(int64_t location) const;
    bool IsNearbyTile(int32_t index) const;                      // his side may strike there
    std::vector<int32_t> GetCurConnection(int32_t index) const;  // the areas its roads lead to; none if it isn't ours
    std::pair<int32_t, int32_t> GetItemCount() const;            // areas held by his side, and by the other

private:
    using Road = std::pair<int64_t, int64_t>;  // locations, the smaller one first

    bool AreAllAreasKnown() const { return std::cmp_equal(mAreas.Count(), TileCount); }
    void RedrawGround(bool isNew);
    std::set<Road> OwnRoads() const;
    void AddOwnGround(const Area& area);
    void DrawRoad(const Road& road, bool isThere) const;
    uint32_t GroundWithoutRoad(RapidVector2Int place) const;

    int32_t mMaxMarches = 0;
    int32_t mMinX = 0, mMaxX = 0, mMinY = 0, mMaxY = 0;  // the border of his alliance's base
    std::vector<int32_t> mStartAttackAreas;              // areas beside his side's base, where it may always strike
    OrderedMap<int32_t, Area> mAreas;
    std::unordered_set<RapidVector2Int> mOwnGround;
    std::set<Road> mRoads;  // the painted ones
};
