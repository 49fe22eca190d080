/*
 * Reads the tiles of the national war from the server's data and decides how they look on the map.
 * Parse does more than fill fields: a flag reports itself to the NationWarDataProvider, and a main
 * flag also repaints the ground around it. Owner name, server and server flag are reactive values,
 * so a later Parse reaches a NationWarNameHud that is already bound. The pop-ups share the asset
 * functions and the test for the player's own server.
 */
#include "worldmap/nationalwar/NationalWarTiles.h"

#include "activities/battles/nationalwar/NationWarDataProvider.h"
#include "alliance/core/AllianceModel.h"
#include "city/buildings/BuildingUtils.h"
#include "city/rewards/RewardItemFactory.h"
#include "config/types/BuildingType.h"
#include "engine/text/Parse.h"
#include "player/PlayerSystem.h"
#include "ui/ViewParts.h"
#include "worldmap/tiles/WorldMapTileOverrideController.h"
#include "worldmap/tiles/huds/TileHuds.h"

namespace {
NationWarDataProvider& NationWarField() { return Systems().Player()->NationWarDataProvider; }
}  // namespace

// ---- flags and outposts ----

std::string NationalWarBaseTileModel::Name() const {
    switch (TileType) {
        case EnumTileType::NATIONAL_WAR_FLAG: return Lang::GetString("strongest_country_58");       // "Flag"
        case EnumTileType::NATIONAL_WAR_MAIN_FLAG: return Lang::GetString("strongest_country_59");  // "Main Flag"
        default: return Lang::GetString("strongest_country_60");                                    // "Outpost"
    }
}

bool NationalWarBaseTileModel::IsHeldByOwnServer() const {
    // The server id is kept as text. If it isn't a number it is compared as 0.
    return NationWarDataProvider::IsSelfServer(NumberOrZero(ReactiveServerId.Value()));
}

void NationalWarBaseTileModel::Parse(const IDataReader& reader) {
    HaveOwnerTileModel::Parse(reader);
    const Ref<IDataReader> war = reader.GetObject("n_w_b");
    // Without this object the war's fields keep the values they had.
    if (!war) return;
    war->Take("area", Side).Take("sid", ReactiveServerId).Take("icon", ReactiveServerFlag);
    // Kept in whole seconds, and State multiplies by 1000 again: 90,500 becomes 90 and then
    // 90,000. If the key is missing, the last time stays.
    if (war->Contains("end_time")) WarTime = war->EnsureGetLong("end_time") / 1000;
    war->Take("status", Status);
}

ContestState NationalWarBaseTileModel::State() const {
    using enum EnumSmallThroneInfoStatus;
    // Only a running battle has an end to count down to; the other two states pass 0. A status
    // outside these three falls through to an empty state.
    switch (Status.Value()) {
        case EnumNationWarStatus::Idel: return ContestState::Of(Idle, 0);
        case EnumNationWarStatus::WarTime: return ContestState::Of(Battle, WarTime * 1000);
        case EnumNationWarStatus::OccupiedTime: return ContestState::Of(Occupied, 0);
    }
    return {};
}

void NationalWarFlagTileModel::Parse(const IDataReader& reader) {
    // Comes first, so that the provider is handed a tile whose side and status are already read.
    // Parse can run again for the same tile, hence add or update.
    NationalWarBaseTileModel::Parse(reader);
    NationWarField().AddOrUpdateFlagModel(this);
}

void NationalWarMainFlagTileModel::Parse(const IDataReader& reader) {
    NationalWarBaseTileModel::Parse(reader);
    NationWarDataProvider& field = NationWarField();
    // Needs Side from the Parse above. Only the enemy's main flag gives the provider its black
    // area.
    if (!field.IsSelfSide(Side)) field.SetEnemyBlackAreaList(Location());
    WorldMapTileOverrideController& ground = ParentSystem.TileOverrideController();
    // A black square, and then a green one on it: `force`, as the place has been overridden by then.
    ground.OverrideTile({.LocationID = LocationId, .Range = field.BlackAreaWidth});
    // Four corners, four edges and a middle are enough to draw the square at any width.
    ground.OverrideTile({.LocationID = LocationId,
                         .Range = field.GreenAreaWidth,
                         .TopLeftCornerGid = 72,
                         .TopRightCornerGid = 75,
                         .BottomLeftCornerGid = 67,
                         .BottomRightCornerGid = 68,
                         .TopGid = 82,
                         .BottomGid = 70,
                         .LeftGid = 74,
                         .RightGid = 83,
                         .MiddleGid = 2},
                        /*force=*/true);
}

// The same test that the pop-up uses to withhold its attack button, so shield and button agree.
bool NationalWarMainFlagTileModel::IsShielded() const { return NationWarField().HasFlagProtect(*this); }

// ---- boxes ----

void NationalWarBoxTileModel::Parse(const IDataReader& reader) {
    // Goes straight to BaseTileModel: a box has no owner and no war status to read.
    BaseTileModel::Parse(reader);
    reader.Take("stamina", Stamina);
}

void NationalWarBoxDetailModel::ParseFrom(const SFSObject& data) {
    const SFSObject box = data.GetSFSObject("n_y_w");  // the key of the new year's boxes
    // A reply without the box leaves the detail empty, with no rewards.
    if (!box) return;
    box.Take("item_id", RewardId).Take("st", Stamina);
    RewardInfo = RewardItemFactory::Parse2RewardList(box.GetSFSArray("rwd"));
}

// ---- how they look ----

TileAsset NationalWarFlagAsset(bool isMainFlag) {
    constexpr auto battleFlag = static_cast<int32_t>(EnumBuildingType::BATTLE_FLAG);
    constexpr int32_t smallLevel = 1, largeLevel = 30;
    // Flags borrow the city's battle flag. The level only selects the model here: 30 for the main
    // flag, 1 for the others.
    AssetBundleCacheContext asset =
        BuildingUtils::GetNormalBuildingRenderBundleAssetName(battleFlag, isMainFlag ? largeLevel : smallLevel);
    // The map's model is in the same bundle as the city's, under the same name with this prefix;
    // only the name changes.
    asset.AssetName = "BigMap_" + asset.AssetName;
    return asset;
}

TileAsset NationalWarBoxAsset() {
    return WorldMapRenderCacheManager::Asset("worldmapfieldmonsters/prefab/xinnianmanghe", "xinnianmanghe");
}

TileAsset NationalWarTileRender::AssetOf(const NationalWarBaseTileModel& tile) const {
    return tile.TileType == EnumTileType::NATIONAL_WAR_BUILD
               ? WorldMapRenderCacheManager::GetTrebuchetBodyRenderAssetInfo()
               : NationalWarFlagAsset(tile.TileType == EnumTileType::NATIONAL_WAR_MAIN_FLAG);
}

// An outpost stands on one tile, and its body is that of a trebuchet, which covers four.
void NationalWarTileRender::OnCreateRender(const TileAsset& asset, bool isCreateDefault) {
    // Four tiles are two by two, so half the size in each direction fits one.
    constexpr float outpostScale = 0.5f;
    Root->SetLocalScale(Model()->TileType == EnumTileType::NATIONAL_WAR_BUILD ? outpostScale : 1);
    ContestedTileRender::OnCreateRender(asset, isCreateDefault);
}

void NationWarNameHud::OnBind(Binder& node) {
    node("AllianceIcon", mAllianceIcon);
    node("KingInfoImage/KingNameText", mKingNameText);
    node("KingInfoImage/KingAllianceText", mKingAllianceText);
}

void NationWarNameHud::SetModel(const Ref<BaseTileModel>& model) {
    const Ref<NationalWarBaseTileModel> tile = Cast<NationalWarBaseTileModel>(model);
    // Runs before the test below, so that a HUD given another kind of tile, or none, still lets go
    // of the last one.
    EndBinding();
    if (!tile) return;
    // OccupiedServerId is told only of lords from other kingdoms, ReactiveServerId of all.
    const auto showOwner = [this, tile](const std::string&) { mKingNameText->SetText(NameOfHolder(*tile)); };
    // The lambdas hold the tile's Ref, so it lives at least as long as they do.
    const auto showServer = [this, tile](const std::string& server) {
        // Server 12 shows as "JWX-12". Without a server the text is empty, not a bare prefix.
        mKingAllianceText->SetText(server.empty() ? "" : "JWX-" + server);
        const TextStyleEnum holderStyle =
            tile->IsHeldByOwnServer() ? TextStyleEnum::New_Green_Normal_ : TextStyleEnum::New_Red_Normal_;
        // White without an owner, whatever the server says. Otherwise green for the player's own
        // server and red for another.
        mKingAllianceText->SetStyle(tile->HasOwner() ? holderStyle : TextStyleEnum::White_Normal_);
    };
    const auto showFlag = [this](const std::string& flag) {
        mAllianceIcon->SetHotImageId(AllianceModel::FlagOrGrey(flag));
    };
    // showOwner ignores the text it is sent and has NameOfHolder build the name from the tile. All
    // three subscriptions last until EndBinding, so binding a new tile doesn't leave the old one
    // writing into the labels.
    tile->ReactiveOwnerName.Subscribe({this, showOwner}).AddTo(WhileBound());
    tile->ReactiveServerId.Subscribe({this, showServer}).AddTo(WhileBound());
    tile->ReactiveServerFlag.Subscribe({this, showFlag}).AddTo(WhileBound());
}
