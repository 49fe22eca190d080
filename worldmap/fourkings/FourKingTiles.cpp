/*
 * Reads the war's tiles, derives their contest state and gives them their look on the map. Parse
 * stores the times and the camp, and State works out from them and the owner whether a tile is
 * fought for, free or held. The bottom HUD subscribes to the reactive values of its tile, so a new
 * camp from a later Parse reaches it without another SetModel.
 */
#include "worldmap/fourkings/FourKingTiles.h"

#include "activities/battles/fourking/FourKingModels.h"
#include "ui/ViewParts.h"

// ---- what is known of them ----

std::string FourKingBaseTileModel::Name() const {
    return Lang::GetString(IsMine() ? "Qunxiongzhengba_12" : "highland_name");  // "Mine"
}

void FourKingBaseTileModel::Parse(const IDataReader& reader) {
    HaveOwnerTileModel::Parse(reader);
    // The end comes in seconds and is widened before the multiplication: 1700000000 becomes
    // 1700000000000, which 32 bits can't hold. A mine keeps 0, so State never reports a battle for
    // it. The arrival time below is stored as it comes.
    if (!IsMine()) StatusEndTime = int64_t{reader.EnsureGetInt("end_time")} * 1000;
    ArrivalTime = reader.EnsureGetLong("arrival_time");
    CampId.SetValue(reader.EnsureGetInt("4k_camp"));
}

// A running battle wins over any owner. With StatusEndTime 5000, world time 4999 is still Battle,
// and 5000 is Idle or Occupied. An occupied tile has no end, so it passes 0 and carries the
// arrival as its start.
ContestState FourKingBaseTileModel::State() const {
    if (StatusEndTime > TimeHelper::GetWorldTimestampInMilliSec())
        return ContestState::Of(EnumSmallThroneInfoStatus::Battle, StatusEndTime);
    if (!HasOwner()) return ContestState::Of(EnumSmallThroneInfoStatus::Idle, 0);
    ContestState state = ContestState::Of(EnumSmallThroneInfoStatus::Occupied, 0);
    state.StartTime = ArrivalTime;
    return state;
}

// ---- how they look ----

void BigMapFourKingBaseBottomeHud::SetModel(const Ref<BaseTileModel>& model) {
    const auto tile = Cast<FourKingBaseTileModel>(model);
    // Ends the former tile's subscriptions before the test, so a HUD given a tile of another type
    // no longer follows the old one.
    EndBinding();
    if (!tile) return;
    const auto showCamp = [this](int32_t camp) {
        mCampIcon->SetActive(camp > 0);
        if (camp > 0) mCampIcon->SetHotImageId(FourKings::FourKingCampModel::GetCampIconSprName(camp));
        mCampText->SetText(camp > 0 ? FourKings::FourKingCampModel::GetName(FourKings::EnumFourKingCamp{camp}) : "");
    };
    // Owner and alliance are drawn together, so a change of either redraws both from the tile and
    // ignores the string passed in.
    tile->ReactiveOwnerName.Subscribe({this, [this, tile](const std::string&) { ShowOwner(*tile); }})
        .AddTo(WhileBound());
    tile->ReactiveAllianceName.Subscribe({this, [this, tile](const std::string&) { ShowOwner(*tile); }})
        .AddTo(WhileBound());
    tile->CampId.Subscribe({this, showCamp}).AddTo(WhileBound());
}

void BigMapFourKingMaterialHud::SetModel(const Ref<BaseTileModel>&) {
    mNameText->SetText(Lang::GetString("Qunxiongzhengba_13"));  // "Materials"
}

// None of the three AssetOf methods here reads its tile, so camp and owner don't change the body.
TileAsset FourKingBaseTileRender::AssetOf(const FourKingBaseTileModel&) const {
    return WorldMapRenderCacheManager::Asset("entity_wm_city_custom_2/res", "citytile_entity_wm_city_custom_2");
}

TileAsset FourKingMineTileRender::AssetOf(const FourKingMineTileModel&) const {
    return WorldMapRenderCacheManager::GetSmallThroneBodyRenderAssetInfo(EnumSmallThroneInfoType::CrossDefend);
}

TileAsset FourKingMaterialTileRender::AssetOf(const FourKingMaterialTileModel&) const {
    return WorldMapRenderCacheManager::Asset("worldmapaliendefend/res", "entity_alien_defend_3");
}
