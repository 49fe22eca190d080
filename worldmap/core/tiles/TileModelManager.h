#pragma once
// The client's copy of the world: a model for each tile that the server has sent, until the map is left.
//
// The many tiles of a reply wait on a shelf, and become models over several frames, beginning in the middle of the
// view. Newer data for a tile take precedence over those on the shelf.

#include <unordered_map>

#include "engine/core/Callback.h"
#include "worldmap/core/tiles/TileModels.h"

class TileModelManager : public Counted {
public:
    explicit TileModelManager(WorldMapSystem& system) : mSystem(system) {}

    // The bool says whether to wait for the end of a fight there. A model that got new data is reported as added again.
    Callback<Ref<BaseTileModel>, bool> OnModelAdded, OnModelRemoved;

    // ---- what stands where ----
    int32_t Count() const { return static_cast<int32_t>(mAllTiles.size()); }
    int32_t ShelvedCount() const { return static_cast<int32_t>(mShelf.size()); }
    Ptr<BaseTileModel> GetModelByLocationId(int64_t locationId) const;
    Ptr<BaseTileModel> GetModelByLogicPosition(RapidVector2Int position) const;
    RefList<BaseTileModel> GetModelsByType(EnumTileType type) const;  // walks all
    // The tile that covers a position with any of its cells. The second and third look only for tiles of
    // that length, or of the type's length.
    Ptr<BaseTileModel> GetModelByLogicPositionWithRangeCheck(RapidVector2Int position) const;
    Ptr<BaseTileModel> GetModelByLogicPositionWithRangeCheck(RapidVector2Int position, int32_t tileLength) const;
    Ptr<BaseTileModel> GetModelByLogicPositionWithRangeCheck(RapidVector2Int position, EnumTileType type) const;
    Ptr<BaseTileModel> GetModelToChange(int64_t locationId);  // for a push; includes all data that were waiting for it

    // ---- replies, in their two forms; false without tiles ----
    bool ParseSfsObjectData(const SFSObject& worldData);
    bool ParseJsonData(const SFSObject& worldData);    // the older form: its tiles don't wait on the shelf
    void Update(RapidVector2Int centerLogicPosition);  // each frame

    // ---- pushes ----
    void ParsePointRefresh(const IDataReader& tile, bool isDelay);
    void ParseSummonLargeMonster(const SFSObject& tile);
    void ParseCityTileInfo(const SFSObject& push);
    void ParseAllianceWeapon(const SFSObject& push);
    void ParseAllianceAreaCreate(const SFSObject& push);
    void ParseAllianceAreaUpdate(const SFSObject& push);
    void ParseAllianceAreaRes(const SFSObject& push);
    void ParseAllianceBoss(const SFSObject& push);
    void ParseAllianceBossFromMarch(const SFSObject& march);
    // From the data of a march to one of his alliance's buildings, which the map may not know yet.
    void CreateAllianceAreaTileFromInit(int64_t pointId, EnumTileType type, const SFSObject& data);
    void RemoveTile(int64_t pointId, bool isDelay = false);
    void ResetOwners();  // after he has joined or left an alliance
    void Clear();        // without callbacks

private:
    struct Shelved {
        int32_t serverId;
        SFSObject tile;
    };

    void Shelve(int32_t serverId, const SFSArray& tiles);
    void Unshelve(int64_t locationId);
    int32_t ServerOfPushes() const;
    void ProcessTile(int32_t serverId, const IDataReader& tile, bool isDelay);
    template <class Model, class Fill>
    Ref<Model> Refresh(int64_t locationId, const Fill& fill);
    void Store(const Ref<BaseTileModel>& model, bool isDelay);
    void Erase(int64_t locationId, bool isDelay);

    WorldMapSystem& mSystem;
    std::unordered_map<int64_t, Ref<BaseTileModel>> mAllTiles;
    std::unordered_map<int64_t, std::vector<Shelved>> mShelf;  // the oldest first
};
