#pragma once
// What the player knows of the events that are fought on maps of their own.

#include "engine/core/Unbuilt.h"
#include "engine/math/RapidVector2Int.h"
#include "engine/reactive/ReactiveProperty.h"
#include "engine/reactive/Subject.h"
#include "player/controllers/IWorldMapSizeOverride.h"
#include "ui/core/UIObject.h"

class SinglePVPDataProvider : public IWorldMapSizeOverride {
public:
    using IWorldMapSizeOverride::IWorldMapSizeOverride;
    int32_t GetType() const override { return 5; }
    int32_t GetOverrideWorldMapSize() const override { return Unbuilt(); }
    void ParseFrom(const SFSObject& data) { Unbuilt(); }
    void AddPushCommandHandler() { Unbuilt(); }
};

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

class ToySoldierDataProvider : public IWorldMapSizeOverride {
public:
    using IWorldMapSizeOverride::IWorldMapSizeOverride;
    int32_t GetType() const override { return 7; }
    int32_t GetOverrideWorldMapSize() const override { return Unbuilt(); }
    ReactiveProperty<bool> ToySoldierHqNodeVisible{false};  // the list of those who hold his point
    int32_t MarchTime = 0;                                  // seconds, wherever to
    bool HasOccupidPoint() const { return Unbuilt(); }
    void ParseSelfOccupidInfo(const SFSObject& worldData) { Unbuilt(); }
    void RegisterObserveAdd() { Unbuilt(); }
    void DoConnection() { Unbuilt(); }  // draws the lines between the points
    void ParseFrom(const SFSObject& data) { Unbuilt(); }
};

class BigSmashDataProvider : public KelSystemController<PlayerSystem> {
public:
    using KelSystemController::KelSystemController;

    void ParseFrom(const SFSObject& data) { Unbuilt(); }
};

// Their marks on the mini-map.
struct MiniMapBattleLeagueItem {
    static Ref<UIItem> Create(int64_t locationId) { return Unbuilt(); }
};
