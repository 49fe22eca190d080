/*
 * Lets a player choose a place on the map and sends the choice to the server as a command.
 * ShowPlaceHolder starts the placing of a beast or a tent, CreatePreview supplies the body that is
 * moved about, and ConfirmToMoveCity turns the chosen position into a location id and sends it.
 * The mine takes its preview from its own base class and adds only the command.
 */
#include "worldmap/seasonal/PlaceNewYearControllers.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/hunts/newyearwish/NewYearWishActivity.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "net/Command.h"
#include "ui/ViewParts.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/seasonal/NewYearActivePosTile.h"
#include "worldmap/seasonal/NewYearWishTiles.h"
#include "worldmap/tools/WorldMapSummonsMonsterController.h"

using NewYearWish::NewYearWishActivity;

void PlaceNewYearController::ShowPlaceHolder() {
    // Set before StartPlacing, so that IsPlacing already answers true to whatever that call sets
    // off. ForgetObject resets it.
    mIsPlacing = true;
    StartPlacing();
}

// ---- a beast ----

Ref<MoveTileRenderProperty> WorldMapNewYearWishController::CreatePreview() {
    const auto preview = Make<PlaceSummonMonsterRender>(mParentSystem);
    preview->Initialize(NewYearWishMonsterTileRender::Body(),
                        WorldMapSpec::GetTileLength(EnumTileType::NEWYEAR_WISH_MONSTER));
    const Ptr<NewYearWishActivity> event = GetActivity<NewYearWishActivity>();
    const Ptr<ItemInfo> tool = event ? Bag().EnsureGetItemById(event->ViewModel.MonsterToolId) : nullptr;
    // Without the event, its tool or a HUD, the beast can still be previewed; only the tool's icon
    // and number are left off the button.
    if (!preview->Hud() || !tool) return preview;
    preview->Hud()->MoveButton()->SetSpriteName(tool->Icon());
    preview->Hud()->MoveButton()->SetNumberText("1");
    return preview;
}

void WorldMapNewYearWishController::ConfirmToMoveCity(RapidVector2Int place) {
    Command("new.year.wish.call")
        .PutLong("point_id", WorldMapSpec::LogicPositionToLocationId(place))
        .Waiting()
        .Send([](const SFSObject& reply) {
            // The reply carries the item's new count; without "item" the bag stays as it is.
            if (const SFSObject item = reply.GetSFSObject("item")) Bag().UpdateItemCount(item);
        });
}

// ---- a mine ----

void WorldMapNewYearWishResController::ConfirmToMoveCity(RapidVector2Int place) {
    // mResource is dereferenced here, so a kind of resource must be chosen before the place is
    // confirmed.
    Command("new.year.wish.al.resource.create")
        .PutLong("point", WorldMapSpec::LogicPositionToLocationId(place))
        .PutInt("res_type", static_cast<int32_t>(*mResource))
        .Waiting()
        .Send([](const SFSObject&) {
            // Looked up only when the reply arrives, as the event may be gone by then.
            if (const Ptr<NewYearWishActivity> event = GetActivity<NewYearWishActivity>()) event->OnPlaced();
        });
}

// ---- a tent ----

Ref<MoveTileRenderProperty> WorldMapNewYearActiveController::CreatePreview() {
    const auto preview = Make<PlaceSummonMonsterRender>(mParentSystem);
    preview->Initialize(NewYearActivePosTileRender::Body(),
                        WorldMapSpec::GetTileLength(EnumTileType::SPRING_FESTIVAL_ACTIVE_TENT));
    return preview;
}

void WorldMapNewYearActiveController::ConfirmToMoveCity(RapidVector2Int place) {
    Command("spring.festival.active.create")
        .PutLong("p", WorldMapSpec::LogicPositionToLocationId(place))
        .Waiting()
        .Send();
}
