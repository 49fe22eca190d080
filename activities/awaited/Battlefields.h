#pragma once
// What the player knows of the events that are fought on maps of their own.

#include "engine/core/Unbuilt.h"
#include "engine/math/RapidVector2Int.h"
#include "engine/reactive/ReactiveProperty.h"
#include "engine/reactive/Subject.h"
#include "player/controllers/IWorldMapSizeOverride.h"
#include "ui/core/UIObject.h"

class BattleLeagueDataProvider : public IWorldMapSizeOverride {
public:
    using IWorldMapSizeOverride::IWorldMapSizeOverride;
    int32_t GetType() const override { return 6; }
    int32_t GetOverrideWorldMapSize() const override { return Unbuilt(); }
    int32_t MaxQueue() const { return Unbuilt(); }  // marches of a player
    int32_t TileCount = 0;                          // its buildings in the last reply
    void Clear() { Unbuilt(); }
    bool IsBattleLeagueReadyTime() const { return Unbuilt(); }
    bool IsSelfAllianceRange(RapidVector2Int logic) const { return Unbuilt(); }
    bool IsSelfAllianceOccupiedRange(RapidVector2Int logic) const { return Unbuilt(); }
    bool IsOnLeftSide() const { return Unbuilt(); }                           // of the map, his city
    std::pair<int32_t, int32_t> GetItemCount() const { return Unbuilt(); }  // places that his alliance holds, and the other
    Subject<> LocationStatusChanged;
    void ParseFrom(const SFSObject& data) { Unbuilt(); }
};

// Their marks on the mini-map.
struct MiniMapBattleLeagueItem {
    static Ref<UIItem> Create(int64_t locationId) { return Unbuilt(); }
};
