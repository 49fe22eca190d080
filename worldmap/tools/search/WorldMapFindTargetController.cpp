/*
 * Turns a quest's target into a search request and leads the player to the tile that comes back.
 * FindTarget checks the main building's level, fills in the request and sends it; the reply's
 * location id goes to GoTo, which moves the map. A level that is too low ends in a toast, and a
 * tile type outside the switch ends silently, both before anything is sent.
 */
#include "worldmap/tools/search/WorldMapFindTargetController.h"

#include "app/localization/Lang.h"
#include "city/buildings/BuildingDataProvider.h"
#include "city/buildings/BuildingSystem.h"
#include "login/session/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "player/config/UnlockDataProvider.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "ui/alerts/ToastOf.h"
#include "worldmap/core/SmallControllers.h"
#include "worldmap/core/WorldMapNavigateController.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/tools/search/WorldFindMonsterCommand.h"

void WorldMapFindTargetController::FindTarget(const WorldMapFindTargetJumperData& target) {
    const int32_t mainLevel = City().GetMaxLvOfBuildByType(EnumBuildingType::MAIN);
    // DDT: searching the map.
    if (mainLevel < Unlocks().GetNewUnlockLevel(EnumUnlockType::DDT))
        return ToastOf(3260100);  // "Upgrade your Command Centre before you..."

    const auto find = Make<WorldFindMonsterCommand>(target.TileType, target.Level());
    // Only the field that belongs to the tile type is filled; the other stays 0. A MonsterType of
    // 0 is left out of the request, while ResType is sent even as 0.
    switch (target.TileType) {
        case EnumTileType::Resource: find->ResType = static_cast<int32_t>(target.ResType); break;
        case EnumTileType::FieldMonster: find->MonsterType = target.MonsterType; break;
        case EnumTileType::LargeMonster:
        case EnumTileType::AlienDefendWall: break;
        default: return;
    }
    // Kept as a plain bool because the reply arrives later, when the target reference may no
    // longer be valid.
    const bool isWall = target.TileType == EnumTileType::AlienDefendWall;
    find->OnErrorResponse = &ToastError;
    find->Send({this, [this, isWall](const SFSObject& reply) {
                    if (const int64_t place = FindResultModel::FoundOrTold(reply)) GoTo(place, isWall);
                }});
}

// A wall's pop-up opens by itself. Other targets he taps: a hand points at them.
void WorldMapFindTargetController::GoTo(int64_t locationId, bool autoClick) {
    const RapidVector2Int place = WorldMapSpec::LocationIdToLogicPosition(locationId);
    // He may be looking at another kingdom.
    if (autoClick) return mParentSystem.NavigateController().EnterAndTap(User().CurrentServerId, place);
    mParentSystem.EnterWorldWithCheck(place.x, place.y);
    mParentSystem.GuideController().ShowGuidHand(locationId);
}
