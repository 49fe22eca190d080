/*
 * Turns the server's replies and pushes into tile models and reports each change through
 * OnModelAdded and OnModelRemoved. Tiles of SFS replies go through Shelve, Update and Unshelve to
 * ProcessTile; those of JSON replies and of point refreshes go there at once. Pushes that don't
 * tell their tile's type go through Refresh instead. Both ways end in Store, and removals go
 * through Erase. Whoever applies new data has to call Unshelve for that place first, or the older
 * data on the shelf would later overwrite them.
 */
#include "worldmap/core/tiles/TileModelManager.h"

#include <algorithm>

#include "activities/alliances/battleleague/BattleLeagueDataProvider.h"
#include "activities/alliances/toysoldierhq/ToySoldierDataProvider.h"
#include "engine/core/Log.h"
#include "login/session/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "worldmap/core/WorldMapNavigateController.h"
#include "worldmap/core/tiles/TileKinds.h"
#include "worldmap/core/tiles/WorldMapTileOperationController.h"
#include "worldmap/scene/BigMapLayer.h"
#include "worldmap/territory/AllianceBossTile.h"
#include "worldmap/territory/TerritoryTiles.h"

// ---- what stands where ----

Ptr<BaseTileModel> TileModelManager::GetModelByLocationId(int64_t locationId) const {
    // Finds finished models only. A tile that still waits on the shelf gives null here, so code
    // that is about to change a tile goes through GetModelToChange.
    const auto found = mAllTiles.find(locationId);
    if (found == mAllTiles.end()) return nullptr;
    return found->second;
}

Ptr<BaseTileModel> TileModelManager::GetModelByLogicPosition(RapidVector2Int position) const {
    return GetModelByLocationId(WorldMapSpec::LogicPositionToLocationId(position));
}

Ptr<BaseTileModel> TileModelManager::GetModelToChange(int64_t locationId) {
    // Creating the model from the shelf calls OnModelAdded before this returns. The result is
    // still null if nothing was known about the place.
    Unshelve(locationId);
    return GetModelByLocationId(locationId);
}

RefList<BaseTileModel> TileModelManager::GetModelsByType(EnumTileType type) const {
    RefList<BaseTileModel> models;
    for (const auto& [locationId, model] : mAllTiles)
        if (model->TileType == type) models.push_back(model);
    // The map is unordered, so without the sort the same tiles could come in another order at each
    // call.
    std::ranges::sort(models, {}, [](const Ref<BaseTileModel>& model) { return model->LocationId; });
    return models;
}

Ptr<BaseTileModel> TileModelManager::GetModelByLogicPositionWithRangeCheck(RapidVector2Int position,
                                                                           int32_t tileLength) const {
    // Each offset leads back from the given cell to a place where a tile of this length might be
    // stored. With an offset of {1, 1} and the position (10, 10), the model at (9, 9) is tried.
    // Its own length must match, since a tile of length 1 at (9, 9) doesn't reach (10, 10). Tiles
    // outside their time of presence are passed over.
    for (RapidVector2Int offset : WorldMapSpec::GetTileOffsetBySize(tileLength)) {
        Ptr<BaseTileModel> model = GetModelByLogicPosition(position - offset);
        if (model && WorldMapSpec::GetTileLength(model->TileType) == tileLength && model->IsValideToPresent())
            return model;
    }
    return nullptr;
}

Ptr<BaseTileModel> TileModelManager::GetModelByLogicPositionWithRangeCheck(RapidVector2Int position,
                                                                           EnumTileType type) const {
    return GetModelByLogicPositionWithRangeCheck(position, WorldMapSpec::GetTileLength(type));
}

Ptr<BaseTileModel> TileModelManager::GetModelByLogicPositionWithRangeCheck(RapidVector2Int position) const {
    // The leader of a pack also covers the tile before its own, in the middle of the pack.
    const auto boss = Cast<AllianceBossTileModel>(GetModelByLogicPosition(position + RapidVector2Int{1, 1}));
    // The pack leader wins over whatever else covers the cell: with a leader at (10, 10), a query
    // for (9, 9) ends here.
    if (boss && boss->IsPackMain()) return boss;
    // Shorter tiles win over longer ones that cover the same cell. An Empty model doesn't end the
    // search, as a longer tile may still cover the position. Tiles longer than 3 aren't found this
    // way.
    for (int32_t tileLength : {1, 2, 3}) {
        Ptr<BaseTileModel> model = GetModelByLogicPositionWithRangeCheck(position, tileLength);
        if (model && model->TileType != EnumTileType::Empty) return model;
    }
    return nullptr;
}

// ---- replies ----

bool TileModelManager::ParseSfsObjectData(const SFSObject& worldData) {
    // The result speaks of new_points alone: a reply with only bunkers or buildings still puts
    // them on the shelf but returns false.
    const int32_t serverId = worldData.EnsureGetInt("serverId");
    const UserSession& session = User();
    if (session.IsBattleLeague() && worldData.ContainsKey("b_l_bunker")) {
        BattleLeagueDataProvider& league = Systems().Player()->BattleLeagueDataProvider;
        league.Clear();
        // Counts the entries as sent, including those that Shelve leaves out for want of a type or
        // place.
        league.TileCount = worldData.GetSFSArray("b_l_bunker").Size();
        Shelve(serverId, worldData.GetSFSArray("b_l_bunker"));
    }
    if (session.IsToySoldierHq() && worldData.ContainsKey("t_s_h_building")) {
        Shelve(serverId, worldData.GetSFSArray("t_s_h_building"));
        ToySoldiers().ParseSelfOccupidInfo(worldData);
        ToySoldiers().RegisterObserveAdd();
    }
    if (!worldData.ContainsKey("new_points")) return false;
    Shelve(serverId, worldData.GetSFSArray("new_points"));
    // Comes after Shelve, so a point that is in both lists ends up empty: RemoveTile also takes
    // its new data off the shelf.
    for (const SFSValue& pointId : worldData.GetData("empty_points").Elements()) RemoveTile(pointId.ToLong());
    return true;
}

bool TileModelManager::ParseJsonData(const SFSObject& worldData) {
    const int32_t serverId = worldData.EnsureGetInt("serverId");
    for (const SFSValue& chunk : worldData.GetData("points").Elements()) {
        // Each chunk is itself a JSON text with a list of tiles, sent either as text or as bytes
        // to be read as UTF.
        const JsonValue tiles = JsonValue::Parse(chunk.Type() == SFSType::Text ? chunk.AsText() : chunk.ToUtfString());
        for (const JsonValue& tile : tiles.Items()) {
            // Earlier data from the shelf are applied first, so that this tile's data have the
            // last word.
            Unshelve(tile["i"].ToLong());
            Guard("a tile", [&] { ProcessTile(serverId, *Make<JsonDataReaderProperty>(tile), /*isDelay=*/false); });
        }
    }
    return worldData.ContainsKey("points");
}

void TileModelManager::Shelve(int32_t serverId, const SFSArray& tiles) {
    for (const SFSObject& tile : tiles.Objects()) {
        // Update and Unshelve read both keys without checking again, so nothing may get onto the
        // shelf without them.
        if (!tile.ContainsKey("t") || !tile.ContainsKey("i")) continue;
        // Data for the same place are added, not replaced, and later applied in turn. As entries
        // are made only here, together with their first data, no list on the shelf is empty.
        mShelf[tile.EnsureGetLong("i")].push_back({serverId, tile});
    }
}

void TileModelManager::Unshelve(int64_t locationId) {
    // The data leave the shelf before they are processed. A callback that asks for the same place
    // meanwhile finds nothing waiting and can't apply them twice.
    const auto waiting = mShelf.extract(locationId);
    if (!waiting) return;
    for (const Shelved& each : waiting.mapped()) {
        const auto reader = Make<SFSDataReaderProperty>(each.tile);
        Guard("a tile", [&] { ProcessTile(each.serverId, *reader, /*isDelay=*/false); });
    }
}

// Creates up to half of the waiting models in a frame, but few that are in view, as those cost the most. Alliances'
// ground comes first: the tiles on it need it when they appear.
void TileModelManager::Update(RapidVector2Int centerLogicPosition) {
    constexpr size_t minCount = 8;
    constexpr int32_t maxInView = 5;
    // False sorts before true, so alliance ground leads whatever its distance. The location id
    // only settles ties, which keeps the order the same from run to run.
    struct Waiting {  // compared by these fields, in their order
        bool standsOnGround;
        int32_t squaredDistance;
        int64_t locationId;
        auto operator<=>(const Waiting&) const = default;
    };
    // The queue holds copies of the ids because Unshelve changes mShelf, which mustn't happen
    // while it is being walked.
    std::vector<Waiting> queue;
    queue.reserve(mShelf.size());
    for (const auto& [locationId, datas] : mShelf) {
        // The newest data decide the type, as the tile will have that type once all of its data
        // are applied.
        const auto type = static_cast<EnumTileType>(datas.back().tile.EnsureGetInt("t"));
        const RapidVector2Int offset = WorldMapSpec::LocationIdToLogicPosition(locationId) - centerLogicPosition;
        queue.push_back({type != EnumTileType::AllianceArea, offset.sqrMagnitude(), locationId});
    }
    // At least 8 if there are as many: 100 waiting tiles give 50, 10 give 8, 5 give 5, and an
    // empty shelf gives 0. Only these need sorting; the rest are queued anew in the next call.
    const size_t count = std::min(std::max(queue.size() / 2, minCount), queue.size());
    std::partial_sort(queue.begin(), queue.begin() + count, queue.end());
    int32_t createdInView = 0;
    for (size_t i = 0; i < count && createdInView < maxInView; ++i) {
        const RapidVector2Int place = WorldMapSpec::LocationIdToLogicPosition(queue[i].locationId);
        // The fifth model in view ends this frame's work, even if tiles out of view are still to
        // come. Without a layer nothing counts as in view, and only `count` limits the loop.
        if (mSystem.TargetLayer && mSystem.TargetLayer->IsLogicPositionInViewport(place)) ++createdInView;
        Unshelve(queue[i].locationId);
    }
}

// ---- one tile ----

void TileModelManager::ProcessTile(int32_t serverId, const IDataReader& tile, bool isDelay) {
    if (!tile.Contains("t") || !tile.Contains("i")) return;
    if (WorldMapSpec::DataLogEnabled) mSystem.Log("tile data:\n" + tile.ToString());
    auto type = static_cast<EnumTileType>(tile.EnsureGetInt("t"));
    const int64_t locationId = tile.EnsureGetLong("i");
    Ref<BaseTileModel> model = GetModelByLocationId(locationId);
    // Ignored types leave a standing model as it is. Empty data matter only where there is a model
    // to replace.
    if (WorldMapSpec::NeedIgnoreTileType(type) || (type == EnumTileType::Empty && !model)) return;

    // The type is changed before the comparison below, so that further data for an unsupported
    // tile keep its model instead of making a new one. The row of Unsupported must have a Model,
    // as it is called unchecked.
    if (!TileKind::Of(type).Model) type = EnumTileType::Unsupported;
    if (!model || model->TileType != type) {
        Erase(locationId, isDelay);
        model = TileKind::Of(type).Model(mSystem);
    }
    // Set before Parse, because a field tells its watchers of new data from within Parse.
    model->ServerId = serverId;
    model->Parse(tile);
    Store(model, isDelay);
}

void TileModelManager::Store(const Ref<BaseTileModel>& model, bool isDelay) {
    // `before` is another model only if the data have moved this one: some name their place under two keys.
    const Ref<BaseTileModel> before = std::exchange(mAllTiles[model->LocationId], model);
    // The map already holds the new model when the old one is reported as removed, so a lookup in
    // the callback finds the new one.
    if (before && before != model) OnModelRemoved(before, /*isDelay=*/false);
    // Only a model that is new at its place may wait for the end of a fight; an update of a known
    // one is reported at once.
    OnModelAdded(model, isDelay && !before);
}

void TileModelManager::Erase(int64_t locationId, bool isDelay) {
    // The model is out of the map before the callback runs, and the extracted node keeps it alive
    // until then. Where nothing stands, nothing is reported.
    if (const auto gone = mAllTiles.extract(locationId)) OnModelRemoved(gone.mapped(), isDelay);
}

void TileModelManager::RemoveTile(int64_t pointId, bool isDelay) {
    // Data left on the shelf would bring the tile back in a later Update.
    mShelf.erase(pointId);
    Erase(pointId, isDelay);
}

void TileModelManager::ResetOwners() {
    // Tiles on the shelf need nothing here: those with owners work out their owner type when they
    // are parsed.
    for (const auto& [locationId, model] : std::unordered_map(mAllTiles)) {  // a copy: the callbacks may remove some
        const Ptr<HaveOwnerTileModel> owned = Cast<HaveOwnerTileModel>(model);
        const EnumTileOwnerType before = owned ? owned->TileOwnerType : EnumTileOwnerType::PlayerNone;
        if (before == EnumTileOwnerType::PlayerNone) continue;
        owned->ResetOwnerType();
        if (owned->TileOwnerType != before) OnModelAdded(model, /*isDelay=*/false);
    }
}

void TileModelManager::Clear() {
    mAllTiles.clear();
    // Otherwise the next Update would fill the map again with tiles from before.
    mShelf.clear();
}

// ---- pushes ----

// Pushes name no server: they are about the one whose battle field the map shows.
int32_t TileModelManager::ServerOfPushes() const {
    const int32_t shownServer = mSystem.NavigateController().CurrentLookAtBattleFieldId;
    return shownServer > 0 ? shownServer : User().CurrentServerId;
}

void TileModelManager::ParsePointRefresh(const IDataReader& tile, bool isDelay) {
    Unshelve(tile.EnsureGetLong("i"));
    ProcessTile(ServerOfPushes(), tile, isDelay);
}

void TileModelManager::ParseSummonLargeMonster(const SFSObject& tile) {
    ParsePointRefresh(*Make<SFSDataReaderProperty>(tile), /*isDelay=*/false);
}

// For pushes that don't name the type of their tile.
template <class Model, class Fill>
Ref<Model> TileModelManager::Refresh(int64_t locationId, const Fill& fill) {
    // Null both for an unknown place and for a model of another type, which is then removed and
    // replaced.
    Ref<Model> model = Cast<Model>(GetModelToChange(locationId));
    if (!model) {
        Erase(locationId, /*isDelay=*/false);
        model = Make<Model>(mSystem);
        // Set before `fill`, since these pushes may name their place under a key that the model's
        // parser doesn't read. A model that already stands keeps its server.
        model->LocationId = locationId;
        model->ServerId = ServerOfPushes();
    }
    fill(*model);
    Store(model, /*isDelay=*/false);
    return model;
}

void TileModelManager::ParseCityTileInfo(const SFSObject& push) {
    Refresh<CityTileModel>(push.EnsureGetLong("i"),
                           [&](auto& city) { city.Parse(*Make<SFSDataReaderProperty>(push)); });
}

void TileModelManager::ParseAllianceWeapon(const SFSObject& push) {
    mSystem.TileOperationController().SetSingleSelectAllianceWeapon(
        Refresh<AllianceWeaponTileModel>(push.EnsureGetLong("tid"), [&](auto& weapon) { weapon.ParseFromPush(push); }));
}

void TileModelManager::ParseAllianceAreaCreate(const SFSObject& push) {
    Refresh<AllianceAreaTileModel>(push.EnsureGetLong("tid"), [&](auto& area) {
        const auto reader = Make<SFSDataReaderProperty>(push);
        area.Parse(*reader);
        area.ParseFromCreate(*reader);
    });
}

void TileModelManager::ParseAllianceAreaUpdate(const SFSObject& push) {
    Refresh<AllianceAreaTileModel>(push.EnsureGetLong("pointId"), [&](auto& area) { area.ParseFromPush(push); });
}

void TileModelManager::ParseAllianceAreaRes(const SFSObject& push) {
    Refresh<AllianceAreaMineTileModel>(push.EnsureGetLong("pointId"), [&](auto& mine) { mine.ParseFromPush(push); });
}

void TileModelManager::ParseAllianceBoss(const SFSObject& push) {
    Refresh<AllianceBossTileModel>(push.EnsureGetLong("id"),
                                   [&](auto& boss) { boss.Parse(*Make<SFSDataReaderProperty>(push)); });
}

void TileModelManager::ParseAllianceBossFromMarch(const SFSObject& march) {
    // Checked before Refresh, which would replace any other tile at that point with a boss.
    if (static_cast<EnumTileType>(march.EnsureGetInt("pt")) != EnumTileType::AllianceBigBoss) return;
    Refresh<AllianceBossTileModel>(march.EnsureGetLong("pid"),
                                   [&](auto& boss) { boss.ParseFromMarch(*Make<SFSDataReaderProperty>(march)); });
}

void TileModelManager::CreateAllianceAreaTileFromInit(int64_t pointId, EnumTileType type, const SFSObject& data) {
    // A generic lambda, as the three model types each have their own ParseFromMarch. Other types
    // of tile are left alone.
    const auto fill = [&](auto& model) { model.ParseFromMarch(data); };
    if (type == EnumTileType::AllianceArea) Refresh<AllianceAreaTileModel>(pointId, fill);
    if (type == EnumTileType::AllianceWeapon) Refresh<AllianceWeaponTileModel>(pointId, fill);
    if (type == EnumTileType::SuperMine) Refresh<AllianceAreaMineTileModel>(pointId, fill);
}
