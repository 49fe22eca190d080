/*
 * Lets the player place a monster called by an item, on top of the shared placing flow.
 * ShowPlaceHolder stores the monster and its item, the base class opens the map and asks
 * CreatePreview for the render, and the confirmed place goes to the server. The item is used up
 * when the reply arrives.
 */
#include "worldmap/tools/WorldMapSummonsMonsterController.h"

#include "city/items/ItemModel.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "config/combat/MonsterTables.h"
#include "net/Command.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "worldmap/core/WorldMapNavigateController.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/core/tiles/Goblins.h"
#include "worldmap/territory/influence/WorldMapAllianceWeaponInfluenceController.h"

namespace {

constexpr int32_t monsterTileLength = 2;

}  // namespace

bool PlaceSummonMonsterRender::IsLogicPositionFitMoveRequirement(RapidVector2Int cell) const {
    // The usual rules must hold as well; the disturbed area is an extra bar for each cell.
    return MoveTileRenderProperty::IsLogicPositionFitMoveRequirement(cell) &&
           !System.AllianceWeaponInfluence().IsTileInSpaceDisturbance(WorldMapSpec::LogicPositionToLocationId(cell));
}

WorldMapSummonsMonsterController::WorldMapSummonsMonsterController(WorldMapSystem& system)
    : WorldMapPlacingController(system) {}

void WorldMapSummonsMonsterController::ShowPlaceHolder(int32_t monsterId, Ref<ItemInfo> item) {
    // Both are stored before StartPlacing, which may call CreatePreview straight away.
    mMonsterId = monsterId;
    mItem = std::move(item);
    StartPlacing();
}

// Only the id is reset; mItem stays until the next ShowPlaceHolder replaces it.
void WorldMapSummonsMonsterController::ForgetObject() { mMonsterId = 0; }

Ref<MoveTileRenderProperty> WorldMapSummonsMonsterController::CreatePreview() {
    if (!Largemoster_MapmailConfig::GetDataById(mMonsterId)) return nullptr;
    const auto preview = Make<PlaceSummonMonsterRender>(mParentSystem);
    preview->Initialize(WorldMapRenderCacheManager::GetSummonMonsterAssetInfo(mMonsterId), monsterTileLength);
    // Without a HUD the preview is still usable, just with no button to dress up.
    if (!preview->Hud()) return preview;
    // Items call only goblins; others would keep the usual tick.
    if (const Goblin* goblin = GoblinOf(mMonsterId)) preview->Hud()->MoveButton()->SetSpriteName(goblin->ItemIcon);
    preview->Hud()->MoveButton()->SetNumberText("1");
    return preview;
}

void WorldMapSummonsMonsterController::ConfirmToMoveCity(RapidVector2Int place) {
    // "You can call it only on the map of your own kingdom."
    if (!mParentSystem.NavigateController().IsLookAtCurrentBattleField()) return ToastOf(165520);
    // The item's id is copied into the callback, so a new ShowPlaceHolder before the reply can't
    // change which item is used up.
    Command("summon.large.monster")
        .PutUtfString("uuid", mItem->UUID)
        .PutLong("point", WorldMapSpec::LogicPositionToLocationId(place))
        .Waiting()
        .Send({this, [id = mItem->Config->Id](const SFSObject&) { Bag().ConsumeOneItem(id); }});
}
