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
#include "worldmap/territory/influence/WorldMapAllianceWeaponInfluenceController.h"

namespace {

constexpr int32_t monsterSide = 2;
// Goblins, with the pictures of the items that call them. No item calls another monster: its button would show a
// tick.
constexpr std::pair<int32_t, const char*> monsterIcons[] = {{901509, "halloween_defense_plan_goblin_item1"},
                                                            {901510, "halloween_defense_plan_goblin_item2"},
                                                            {901511, "halloween_defense_plan_goblin_item3"}};

}  // namespace

bool PlaceSummonMonsterRender::IsLogicPositionFitMoveRequirement(RapidVector2Int cell) const {
    return MoveTileRenderProperty::IsLogicPositionFitMoveRequirement(cell) &&
           !System.AllianceWeaponInfluence().IsTileInSpaceDisturbance(WorldMapSpec::LogicPositionToLocationId(cell));
}

WorldMapSummonsMonsterController::WorldMapSummonsMonsterController(WorldMapSystem& system)
    : WorldMapPlacingController(system) {}

void WorldMapSummonsMonsterController::ShowPlaceHolder(int32_t monsterId, Ref<ItemInfo> item) {
    mMonsterId = monsterId;
    mItem = std::move(item);
    StartPlacing();
}

void WorldMapSummonsMonsterController::ForgetRequest() { mMonsterId = 0; }

Ref<MoveTileRenderProperty> WorldMapSummonsMonsterController::CreatePreview() {
    if (!Largemoster_MapmailConfig::GetDataById(mMonsterId)) return nullptr;
    const auto preview = Make<PlaceSummonMonsterRender>(mParentSystem);
    preview->Initialize(WorldMapRenderCacheManager::GetSummonMonsterAssetInfo(mMonsterId), monsterSide);
    if (!preview->Hud()) return preview;
    for (const auto& [id, icon] : monsterIcons)
        if (id == mMonsterId) preview->Hud()->Move()->SetSpriteName(icon);
    preview->Hud()->Move()->SetNumberText("1");
    return preview;
}

void WorldMapSummonsMonsterController::ConfirmToMoveCity(RapidVector2Int place) {
    // "You can call it only on the map of your own kingdom."
    if (!mParentSystem.NavigateController().IsLookAtCurrentBattleField()) return ToastOf(165520);
    Command("summon.large.monster")
        .PutUtfString("uuid", mItem->UUID)
        .PutLong("point", WorldMapSpec::LogicPositionToLocationId(place))
        .Waiting()
        .Send({this, [id = mItem->Config->Id](const SFSObject&) { Bag().ConsumeOneItem(id); }});
}
