/*
 * Answers what the alert before a move asks about its kind: name, description, item and time left.
 * The texts and most items come from one table, searched by KindOf. A type without a row gets
 * empty texts, item 0 and no countdown, so callers needn't check the type first.
 */
#include "worldmap/kingdom/CrossServerSpec.h"

#include "app/localization/Lang.h"
#include "config/types/ItemIds.h"
#include "engine/text/Parse.h"
#include "foundation/utils/time/TimeHelper.h"
#include "player/config/DataConfigModel.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/kingdom/WorldMapCrossServerController.h"

namespace {

struct CrossServerKind {
    EnumCrossServerType Type;
    const char *Name, *Desc;
    int32_t Item;
};
// A row here also gives its type a countdown, except for the arena. The arena's item of 0 is never
// read, as GetRequiredToolId takes it from the tuning.
constexpr CrossServerKind crossServerKinds[] = {
    {EnumCrossServerType::CrossKingdom, "cross_kingdom_kill_tele_3h", "cross_kingdom_kill_tele_3h_desc",
     ItemIds::RaidersRelocator},
    {EnumCrossServerType::ArcadeGame, "crossArena_title1", "crossArena_desc1", 0},  // "To the arena", "Your city..."
    {EnumCrossServerType::NewPlayer, "105261", "cross_server_random_warning_tip",   // "Careful!"
     CrossServerSpec::ITEM_NEW_PLAYER_FREE_MOVE_CITY},
    {EnumCrossServerType::FourKing, "Qunxiongzhengba_23", "Qunxiongzhengba_24", ItemIds::WarRelocator}};

// Returns null for a type without a row, which the callers test. The pointer stays valid, since
// the table is static.
const CrossServerKind* KindOf(EnumCrossServerType type) {
    const auto found = std::ranges::find(crossServerKinds, type, &CrossServerKind::Type);
    return found == std::end(crossServerKinds) ? nullptr : found;
}

const WbConditionModel& ArenaCondition() { return Tuning().WbCondition; }

}  // namespace

std::string CrossServerSpec::GetName(EnumCrossServerType type) {
    const CrossServerKind* kind = KindOf(type);
    return kind ? Lang::GetString(kind->Name) : "";
}

std::string CrossServerSpec::GetDesc(EnumCrossServerType type) {
    const CrossServerKind* kind = KindOf(type);
    return kind ? Lang::GetString(kind->Desc, ArenaCondition().K1) : "";  // only the arena's has a level
}

int32_t CrossServerSpec::GetRequiredToolId(EnumCrossServerType type) {
    // Must come before the table, whose 0 would make the arena free of charge.
    if (type == EnumCrossServerType::ArcadeGame) return NumberOrZero(ArenaCondition().K2);
    const CrossServerKind* kind = KindOf(type);
    return kind ? kind->Item : 0;
}

bool CrossServerSpec::ShouldShowCountingDown(EnumCrossServerType type) {
    return KindOf(type) && type != EnumCrossServerType::ArcadeGame;
}

// With the end at 1000 and the world's time at 940 this gives 60, and at 1010 it gives -10. The 0
// for a kind without a countdown looks like the last second, so ask ShouldShowCountingDown first.
int32_t CrossServerSpec::GetEndDurationInSec(EnumCrossServerType type) {
    if (!ShouldShowCountingDown(type)) return 0;
    // This end holds for the other kinds, too: the server tells no other time.
    return static_cast<int32_t>(Systems().WorldMap()->CrossServerController().CrossServerVanishTime -
                                TimeHelper::GetWorldTimestampInSec());
}
