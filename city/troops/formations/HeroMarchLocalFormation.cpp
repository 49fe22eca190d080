// The heroes whom the player sent last to each kind of target, as the device remembers them.

#include "city/troops/formations/FormationSources.h"
#include "city/troops/formations/SavedMarchFormationInfo.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "heroes/core/HeroListMgr.h"
#include "player/models/PlayerModel.h"

namespace HeroMarchLocalFormation {

namespace {

// Gives the last part of the key under which the heroes are stored. If one of these texts changes,
// records already on the device are no longer found.
const char* KindOfTarget(BaseTileModel& target) {
    using enum EnumTileType;
    constexpr EnumTileType foughtOver[] = {City,
                                           Camp,
                                           AllianceArea,
                                           MilitaryDefendResource,
                                           Throne,
                                           Trebuchet,
                                           SmallThrone,
                                           MilitaryBase,
                                           FOUR_KINGDOMS_STRONGHOLD_NEW,
                                           FOUR_KINGDOMS_MINE_NEW,
                                           FOUR_KINGDOMS_MATERIAL,
                                           ALLIANCE_ARENA_CENTER,
                                           ALLIANCE_ARENA_BASE};
    // Monsters and bosses are told by their type alone, before the cast that asks for a tile with
    // an owner.
    if (target.TileType == FieldMonster) return "fieldmonster";
    if (target.TileType == HeroComeMidBoss) return "comingboss";
    const HaveOwnerTileModel* owned = target.As<HaveOwnerTileModel>();
    if (!owned) return "";
    // Resource fields are settled here, so they don't reach the test for enemies, even if another
    // player holds them.
    if (target.TileType == Resource) return owned->HasOwner() ? "" : "emptyresource";
    const bool isEnemy = owned->TileOwnerType == EnumTileOwnerType::PlayerOther;
    // Needs both: the tile belongs to another player, and its type is in the list above.
    return isEnemy && std::ranges::count(foughtOver, target.TileType) > 0 ? "playerpvp" : "";
}

}  // namespace

// The Uid comes first, so that several accounts on one device keep separate records. Uid 123 and a
// monster give 123heroformationfieldmonster.
std::string FormationRecordKey(BaseTileModel& target) { return Me().Uid + "heroformation" + KindOfTarget(target); }

HeroCards GetHeroFormationList(BaseTileModel& target) {
    // Splits at the same sign that SaveFormationRecord writes, and leaves out heroes who are busy
    // now.
    return OwnHeroes().GetHeroListByUUIDs(UserDefaultSecured::GetStringForKey(FormationRecordKey(target)), ':',
                                          [](const Ref<HeroCardInfo>& hero) { return hero->IsIdle(); });
}

void SaveFormationRecord(BaseTileModel& target, const HeroCards& heroes) {
    // Each UUID is followed by a colon, the last one too: heroes a and b give "a:b:". The new
    // record replaces the old one for this kind of target.
    std::string record;
    for (const Ref<HeroCardInfo>& hero : heroes) record += hero->UUID + ":";
    UserDefaultSecured::SetStringForKey(FormationRecordKey(target), record);
    UserDefaultSecured::Flush();
}

}  // namespace HeroMarchLocalFormation
