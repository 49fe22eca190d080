/*
 * Sends an air raid item against a place on the map and shows the hits that the server pushes.
 * Stamina is booked ahead of the reply, while the item count changes only with it. A hit arrives
 * separately and leads from the effect on the map to the monster's health and a fresh request for
 * its tile.
 */
#include "worldmap/marches/control/WorldMapAirAttackController.h"

#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "net/Command.h"
#include "player/models/WorldInfoDataProvider.h"
#include "worldmap/core/WorldMapDataController.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/tiles/TileModelManager.h"
#include "worldmap/scene/BigMapLayer.h"
#include "worldmap/tiles/WorldMapRenderCacheManager.h"
#include "worldmap/tiles/WorldMapTileController.h"

void WorldMapAirAttackController::SendAirAttackCommand(int64_t posIndex, const std::string& airAttackItemUuid,
                                                       int32_t useStamina) {
    const auto addStamina = [this](int32_t amount) {
        auto& stamina = mParentSystem.DataRef().CurrentPlayerWorldInfo()->Stamina;
        stamina.SetValue(stamina.Value() + amount);
    };
    // Taken before the request: 50 less 10 shows 40 at once, and a refusal adds the same 10 again.
    addStamina(-useStamina);
    Command("item.sk.fm")
        .PutLong("point", posIndex)
        .PutUtfString("itemUUid", airAttackItemUuid)
        .Waiting()
        .OnRefused({this, [addStamina, useStamina] { addStamina(useStamina); }})
        .Send({this, [this](const SFSObject& reply) {
                   Bag().UpdateItemCount(reply);
                   // The server's values follow the local booking.
                   mParentSystem.DataRef().CurrentPlayerWorldInfo()->UpdateFrom(reply);
               }});
}

void WorldMapAirAttackController::OnAirAttackHit(const SFSObject& push) {
    // A push with "uuid" belongs to a march and isn't handled here.
    if (push.ContainsKey("uuid") || !push.ContainsKey("warPoint") || !mParentSystem.TargetLayer) return;
    const int64_t locationId = push.EnsureGetLong("warPoint");
    const RapidVector2Int place = WorldMapSpec::LocationIdToLogicPosition(locationId);
    mParentSystem.RenderCacheManager().CreateAirAttackEffect(
        mParentSystem.TargetLayer->GetTileCenterInWorld(place, /*tileLength=*/1, /*height=*/0.01f));
    if (!push.ContainsKey("mchp") ||
        !Cast<FieldMonsterTileModel>(mParentSystem.Tiles().GetModelByLocationId(locationId)))
        return;
    // Health from the push is cached first; the full tile is then requested.
    mParentSystem.TileController().CacheUpCurrentHp(locationId, push, /*isAirAttack=*/true);
    mParentSystem.DataController().SendGetSingleTileDataCommand(place);
}
