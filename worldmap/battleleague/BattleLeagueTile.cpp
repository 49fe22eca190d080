/*
 * Reads the league's bunkers from the server's data, describes their state for the map, and offers
 * the fitting actions in their pop-up. Parse fills the model and then hands it to the tile
 * overrides and to BattleLeagueDataProvider, which later tells the pop-up whether a bunker is in
 * reach. A change of owner is reported to the provider without another Parse.
 */
#include "worldmap/battleleague/BattleLeagueTile.h"

#include "engine/text/Parse.h"
#include "player/PlayerSystem.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "worldmap/core/tiles/WorldMapTileOperationController.h"
#include "worldmap/popups/TileDetailViewHelper.h"
#include "worldmap/tiles/WorldMapTileOverrideController.h"

using enum EnumBattleLeagueStatus;

namespace {

constexpr int32_t widestGround = 100;  // tiles; a wrong number mustn't cover the whole map

}  // namespace

bool IsOnOwnLeagueGround(RapidVector2Int place) {
    const BattleLeagueDataProvider& league = Systems().Player()->BattleLeagueDataProvider;
    return league.IsSelfAllianceRange(place) || league.IsSelfAllianceOccupiedRange(place);
}

void BattleLeagueTileModel::Parse(const IDataReader& reader) {
    HaveOwnerTileModel::Parse(reader);
    const Ref<IDataReader> bunker = reader.GetObject("b_l_b");
    // Without this object the earlier values stay, and neither the overrides nor the provider are
    // told anything.
    if (!bunker) return;
    bunker->Take("index", Index).Take("range", Range).Take("status", BattleLeagueStatus);
    // Has to come before Range is passed on below: a sent 5000 becomes 100, a sent 7 stays 7.
    Range = std::min(Range, widestGround);
    // Sent in milliseconds and kept in seconds; State multiplies by 1000 again. If a time is
    // missing, the previous one stays.
    if (bunker->Contains("ready_time")) ReadyTimeStamp = bunker->EnsureGetLong("ready_time") / 1000;
    if (bunker->Contains("end_time")) FightEndTimeStamp = bunker->EnsureGetLong("end_time") / 1000;
    ConnectedList = ParseNumbers(bunker->EnsureGetString("ad"), ';');
    // Needs ReadyTimeStamp, so it follows the times, and it precedes the provider's call so that
    // the provider is handed the settled status.
    SetStatus();
    ParentSystem.TileOverrideController().OverrideTile({.LocationID = LocationId, .Range = Range});
    Systems().Player()->BattleLeagueDataProvider.SetBattleLeagueConnectionData(*this);
}

// Once it is ready, ContestedTileRender asks the server for the tile again.
void BattleLeagueTileModel::SetStatus() {
    // With a ReadyTimeStamp of 1000, an idle bunker becomes ReadyTime at second 999 but stays
    // IdleTime at second 1000.
    if (BattleLeagueStatus.Value() == IdleTime && TimeHelper::GetWorldTimestampInSec() < ReadyTimeStamp)
        BattleLeagueStatus.SetValue(ReadyTime);
}

// A won fight changes the owner without new data for the tile.
void BattleLeagueTileModel::ResetOwnerType() {
    HaveOwnerTileModel::ResetOwnerType();
    if (Range > 0)  // 0 while its first data are being read
        Systems().Player()->BattleLeagueDataProvider.SetBattleLeagueConnectionData(*this);
}

bool BattleLeagueTileModel::IsShielded() const {
    // ShowBunker offers no buttons at all in these two states.
    return BattleLeagueStatus.Value() == NotOpen || BattleLeagueStatus.Value() == ReadyTime;
}

ContestState BattleLeagueTileModel::State() const {
    using enum TextStyleEnum;
    // Puts the bunker's number before the text, so that bunker 3 at war reads "3:War".
    const auto numbered = [this](const char* key) { return Format("{0}:{1}", Index, Lang::GetString(key)); };
    switch (BattleLeagueStatus.Value()) {
        case IdleTime: return {numbered("stronghold_state_not_occupied"), KEL_White_Normal_};
        // "War"
        case WarTime: return {numbered("110085"), New_Red_Normal_, FightEndTimeStamp * 1000};
        // "The battle starts in"
        case ReadyTime: return {numbered("guildbattle_2"), New_Green_Normal_, ReadyTimeStamp * 1000};
        // Peace means held just when there is an owner: green for the player or his alliance, red
        // for others. Without an owner the state is empty.
        case PeaceTime:
            if (HasOwner())
                return {numbered("season_pvp_84"), IsSelfOrAlliance() ? New_Green_Normal_ : New_Red_Normal_};  // "Held"
            return {};
        case NotOpen: return {};
    }
    return {};
}

TileAsset BattleLeagueTileRender::AssetOf(const BattleLeagueTileModel&) const {
    return WorldMapRenderCacheManager::Asset("worldmapthrone_crossthrone/res", "CrossThrone_Prefab");
}

// ---- its pop-up ----

void BattleLeagueTileView::Open(const Ref<BattleLeagueTileModel>& model) {
    ShowBigMapView<BattleLeagueTileView>()->ShowBunker(model);
}

void BattleLeagueTileView::ShowBunker(const Ref<BattleLeagueTileModel>& model) {
    ShowTile(model, Lang::GetString("season_pvp_52"));  // "Bunker"
    if (model->IsShielded()) return mButtons->Clear();
    // The lambda borrows the model by reference, so it must run before ShowBunker returns.
    ResetButtons(nullptr, [&] {
        const bool isInReach = Systems().Player()->BattleLeagueDataProvider.IsNearbyTile(model->Index);
        // His own side's bunkers needn't be near another. For one out of reach the three actions
        // still appear, but a tap merely shows the toast that explains why.
        if (model->IsSelfOrAlliance() || isInReach) return AddWarButtons(model->TileOwnerType, /*canScoutEmpty=*/true);
        // "Attack", "Rally", "Scout", "You can only attack a bunker next to one that..."
        for (const char* attack : {"108607", "108726", "108722"}) AddAction(attack, [] { ToastOf("season_pvp_70"); });
    });
}
