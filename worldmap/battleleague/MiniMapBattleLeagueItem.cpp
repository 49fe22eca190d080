/*
 * Draws one bunker on the small map: its coloured ground, a flag if it is held, and lines to the
 * bunkers joined to it. The item keeps just its location and looks up the rest in
 * BattleLeagueDataProvider at each refresh. OnBind must come before InitMiniMapItem, which draws
 * into the bound nodes at once and subscribes to later changes.
 */
#include "worldmap/battleleague/MiniMapBattleLeagueItem.h"

#include "activities/alliances/battleleague/BattleLeagueDataProvider.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "player/PlayerSystem.h"
#include "ui/ViewParts.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/core/tiles/TileModels.h"
#include "worldmap/tilemap/TileMapBridge.h"

namespace {
BattleLeagueDataProvider& LeagueOnMap() { return Systems().Player()->BattleLeagueDataProvider; }
}  // namespace

void MiniMapBattleLeagueItem::OnBind(Binder& node) {
    // Reads mOnTap at the tap, not at binding, because InitMiniMapItem sets it later.
    node("", [this] { mOnTap(); });
    node("Lines/LeftUp", mLeftUp)("Lines/LeftDown", mLeftDown)("Lines/RightUp", mRightUp);
    node("Lines/RightDown", mRightDown)("Bottom", mBottom)("Flag", mFlag);
}

void MiniMapBattleLeagueItem::InitMiniMapItem(int64_t locationId, Callback<> onTap) {
    // Must be set before ShowStatus runs, which finds the bunker by it.
    mLocation = locationId;
    mOnTap = std::move(onTap);
    LeagueOnMap().LocationStatusChanged.Subscribe({this, &MiniMapBattleLeagueItem::ShowStatus}).AddTo(Disposables());
    ShowStatus();
}

// Called for every bunker, not only its own: none has lines before all of them have come.
void MiniMapBattleLeagueItem::ShowStatus() {
    const std::optional<int32_t> index = LeagueOnMap().GetIndex(mLocation);
    // The provider may not know this bunker yet; the item then stays as it is until a later
    // change.
    if (!index) return;
    const BattleLeagueDataProvider::Area* area = LeagueOnMap().GetArea(*index);
    // Both conditions are needed: a bunker at war is shown as empty and without a flag, even if it
    // has an owner.
    const bool isHeld =
        area->Status == EnumBattleLeagueStatus::PeaceTime && area->Owner != EnumTileOwnerType::PlayerNone;
    const char* holder = area->IsOurs() ? "green" : "red";
    const char* colour = isHeld ? holder : "empty";
    mBottom->SetSprite(SpriteCollectionManager::GetSprite(Format("battle_league_bottom_{0}", colour)));
    mFlag->SetActive(isHeld);
    if (isHeld) mFlag->SetSprite(SpriteCollectionManager::GetSprite(Format("battle_league_flag_{0}", colour)));
    // DrawConnections switches lines on but never off, so those of the last refresh have to be
    // hidden first.
    for (const Ref<Node>& line : {mLeftUp, mLeftDown, mRightUp, mRightDown}) line->SetActive(false);
    DrawConnections(*index);
}

// The map is turned: its x runs to the lower right, its y to the lower left.
const Ref<Node>& MiniMapBattleLeagueItem::LineTowards(RapidVector2Int offset) const {
    // Joined bunkers are taken to lie along one axis, and x decides if it differs at all: (30, 0)
    // gives mRightDown, (0, -20) gives mRightUp. There is one line for each direction, so two
    // neighbours on the same side would share it.
    if (offset.x != 0) return offset.x > 0 ? mRightDown : mLeftUp;
    return offset.y > 0 ? mLeftDown : mRightUp;
}

// A line ends just before the other bunker.
void MiniMapBattleLeagueItem::DrawConnections(int32_t index) {
    constexpr float linesPerSide = 4;  // the template's line is a quarter of the map's side long
    constexpr float margin = 0.02f;    // of the side
    const RapidVector2Int ownPlace = WorldMapSpec::LocationIdToLogicPosition(mLocation),
                          world = TileMapBridge::sWorldMax();
    for (int32_t other : LeagueOnMap().GetCurConnection(index)) {
        const RapidVector2Int offset =
            WorldMapSpec::LocationIdToLogicPosition(LeagueOnMap().GetArea(other)->Location) - ownPlace;
        const bool isAlongX = offset.x != 0;
        const Ref<Node>& line = LineTowards(offset);
        // The share of the map's side that the offset covers. On a map 1000 tiles wide, an offset
        // of 200 gives 0.2; less the margin that is 0.18, and times 4 it makes a scale of 0.72.
        const float lengthInMap = isAlongX ? static_cast<float>(std::abs(offset.x)) / static_cast<float>(world.x)
                                           : static_cast<float>(std::abs(offset.y)) / static_cast<float>(world.y);
        line->SetActive(true);
        line->SetLocalScale({(lengthInMap - margin) * linesPerSide, 1, 1});
    }
}
