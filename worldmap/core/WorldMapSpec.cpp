/*
 * Holds the map's rules that need no state of their own: how many tiles a thing covers, how
 * positions and location ids convert, how ranges are measured, and how places, names and heads are
 * written. Footprints start from a tile type: its length selects the list of offsets from its
 * location, and the choice of march positions compares such lists. Some functions look beyond
 * their arguments, to the session for the room, to the player for his server, or to the loaded
 * tiles. Their results can therefore change with that state.
 */
#include "worldmap/core/WorldMapSpec.h"

#include <algorithm>

#include "app/localization/Lang.h"
#include "app/specs/SmallSpecs.h"
#include "config/combat/MonsterTables.h"
#include "engine/text/Format.h"
#include "engine/text/Utf.h"
#include "login/session/SessionSystem.h"
#include "player/models/PlayerModel.h"
#include "ui/richtext/CutText.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/core/tiles/Goblins.h"
#include "worldmap/core/tiles/TileModelManager.h"
#include "worldmap/core/tiles/TileModels.h"
#include "worldmap/seasonal/AlienDefendTiles.h"
#include "worldmap/tilemap/TileMapBridge.h"

namespace {
// Taken off the allowed length before a cut, so that the name and its dots fit together.
constexpr int32_t dotsLength = 3;  // of the "..." at the end of a cut name
}

// ---- footprints and positions ----

int32_t WorldMapSpec::GetTileLength(EnumTileType tileType) {
    using enum EnumTileType;
    static constexpr EnumTileType three[] = {Throne, ALLIANCE_ARENA_CENTER, TOY_SOLDIER_HQ_DEF};
    // clang-format off
    static constexpr EnumTileType two[] = {
        City, Monster, Trebuchet, AllianceArea, ActBoss, SuperMine, WareHouse, HeroComeMidBoss, WorldBoss,
        HeroComeNoArmyBoss, Stronghold, RtsWorldBoss, LargeMonster, Highland, NpcComing, SmallThrone, TimeSpaceDoor,
        Thief, EasterBoss, TurkeyHenhouse, ChristmasBoss, MilitaryBase, AllianceCrossDefend, CrossDefend,
        FOUR_KINGDOMS_STRONGHOLD_NEW, FOUR_KINGDOMS_MINE_NEW, ALLIANCE_ARENA_BASE, BIG_SMASH_CENTER,
        BATTLE_LEAGUE_BUILD, WEATHER_RAINDROP, NEWYEAR_WISH_MONSTER, NEWYEAR_WISH_FINAL_RESOURCE,
        SPRING_FESTIVAL_ACTIVE_TENT, TOY_SOLDIER_HQ_TRANSFER, NATIONAL_WAR_MAIN_FLAG};
    // clang-format on
    if (std::ranges::count(three, tileType)) return 3;
    // A type in neither list covers one tile, so a new larger type has to be entered above, or its
    // other tiles won't count as its own.
    return std::ranges::count(two, tileType) ? 2 : 1;
}

// Like all types without a row in TileKinds.cpp, they would otherwise be shown as unsupported. Firecrackers are no
// range: they appear only in reports, never on the map.
bool WorldMapSpec::NeedIgnoreTileType(EnumTileType tileType) {
    using enum EnumTileType;
    static constexpr EnumTileType ignored[] = {AllianceRange,
                                               FirecrackerResource,
                                               AllianceCrossDefendRange,
                                               CrossDefendRange,
                                               FOUR_KINGDOMS_STRONGHOLD_NEW_RANGE,
                                               FOUR_KINGDOMS_MINE_NEW_RANGE};
    return std::ranges::count(ignored, tileType);
}

// Both positions are read and then overwritten with the pair of covered tiles that lie closest
// together. With size 2 on both sides, {10, 10} and {20, 10} become {10, 10} and {19, 10}, at a
// squared distance of 81 instead of 100.
void WorldMapSpec::CalcClosestMarchPosition(RapidVector2Int& src, RapidVector2Int& dst, int32_t srcTileSize,
                                            int32_t dstTileSize) {
    // The originals are copied because src and dst change within the loops, while the offsets must
    // be added to the locations first given.
    const RapidVector2Int srcLocation = src, dstLocation = dst;
    int32_t shortest = std::numeric_limits<int32_t>::max();
    for (RapidVector2Int srcOffset : GetTileOffsetBySize(srcTileSize))
        for (RapidVector2Int dstOffset : GetTileOffsetBySize(dstTileSize)) {
            const RapidVector2Int srcCell = srcLocation + srcOffset, dstCell = dstLocation + dstOffset;
            const int32_t squaredDistance = (dstCell - srcCell).sqrMagnitude();
            // Among equal distances the first pair found stays. So the order of the offsets in
            // GetTileOffsetBySize decides ties, and reordering them can change where marches start
            // and end.
            if (squaredDistance >= shortest) continue;
            shortest = squaredDistance;
            src = srcCell;
            dst = dstCell;
        }
}

// The location of a thing of size 2 is its corner with the highest coordinates: at {10, 10} it
// covers 9 to 10 on both axes. With size 3 it is the centre, and 9 to 11 are covered. Every other
// size gives the single tile. The lists are static, so the returned span stays valid.
std::span<const RapidVector2Int> WorldMapSpec::GetTileOffsetBySize(int32_t size) {
    static constexpr RapidVector2Int oneTile[] = {{0, 0}};
    static constexpr RapidVector2Int fourTiles[] = {{0, 0}, {-1, 0}, {0, -1}, {-1, -1}};
    static constexpr RapidVector2Int nineTiles[] = {{-1, -1}, {-1, 0}, {-1, 1}, {0, -1}, {0, 0},
                                                    {0, 1},   {1, -1}, {1, 0},  {1, 1}};
    if (size == 2) return fourTiles;
    if (size == 3) return nineTiles;
    return oneTile;
}

int64_t WorldMapSpec::LogicPositionToLocationId(RapidVector2Int logicPosition) {
    Ptr<SessionSystem> session = Systems().Session();
    // A kingdom's own map is 1.
    const int64_t room = session != nullptr && session->User().IsInRoom() ? session->User().RoomId : 1;
    // x takes bits 0 to 11, y bits 12 to 23, and the room the bits from 24 up. So {5, 7} on a
    // kingdom's own map gives 5 + 7 * 4096 + 16777216 = 16805893. Each coordinate must be from 0
    // to 4095, else it spills into its neighbour's bits. The operands are widened to 64 bits
    // before the shift, which leaves space for large room numbers.
    return int64_t{logicPosition.x} | int64_t{logicPosition.y} << 12 | room << 24;
}

// sWorldMax is the last valid tile, not the count of tiles, hence the <= on both axes.
bool WorldMapSpec::IsTileInMap(RapidVector2Int logicPosition) {
    const RapidVector2Int last = TileMapBridge::sWorldMax();
    return logicPosition.x >= 0 && logicPosition.y >= 0 && logicPosition.x <= last.x && logicPosition.y <= last.y;
}

// `range` is the full width of a square that includes its lower edge but not its upper one. With
// 10, offsets from -5 to 4 are inside, which makes ten tiles. An odd range counts like the even
// one below it.
bool WorldMapSpec::IsTileInRange(RapidVector2Int logicPosition, RapidVector2Int center, int32_t range) {
    const RapidVector2Int offset = logicPosition - center;
    const int32_t half = range / 2;
    return offset.x >= -half && offset.x < half && offset.y >= -half && offset.y < half;
}

// Here `range` is the reach to each side, with both ends included: 5 spans eleven tiles on each
// axis, unlike in IsTileInRange. Only the coordinates are compared, not the rooms within the ids.
bool WorldMapSpec::HasInfluenceByRange(int64_t locationId1, int64_t locationId2, int32_t range) {
    const RapidVector2Int offset = LocationIdToLogicPosition(locationId1) - LocationIdToLogicPosition(locationId2);
    return std::abs(offset.x) <= range && std::abs(offset.y) <= range;
}

int64_t WorldMapSpec::GetAlienDefendRealWallLocationId(int64_t locationId) {
    // One tile represents all nine parts of the wall: the offset to it from each part.
    static constexpr RapidVector2Int offsets[] = {{0, -1}, {1, -1}, {1, 0}, {2, 0}, {1, 1},
                                                  {0, 0},  {2, -1}, {0, 1}, {2, 1}};
    const auto part = Cast<AlienDefendTileModel>(Systems().WorldMap()->Tiles().GetModelByLocationId(locationId));
    // An id whose tile isn't loaded, or is no part of such a wall, comes back unchanged.
    if (!part) return locationId;
    // SubType counts from 1 and the list from 0. Part 4 at {20, 30} has the offset {2, 0} and
    // leads to {22, 30}. Part 6 is the representing tile itself. A part with an unknown number
    // keeps its own location.
    const bool isKnown = part->SubType >= 1 && part->SubType <= std::ssize(offsets);
    return LogicPositionToLocationId(part->Location() + (isKnown ? offsets[part->SubType - 1] : RapidVector2Int()));
}

// ---- texts ----

std::string WorldMapSpec::GetFormattedLocation(RapidVector2Int logicPosition, int32_t serverId,
                                               EnumLocationFormat format) {
    const auto [x, y] = logicPosition;
    // This format and the next one leave out the server, and write {0, 0} like any other place.
    if (format == EnumLocationFormat::Flat) return Format("{0},{1}", x, y);
    if (format == EnumLocationFormat::XY) return Format("X:{0},Y:{1}", x, y);
    const std::string server = serverId > 0 ? Format("G{0}", serverId) : "";
    const bool isNowhere = x == 0 && y == 0;  // as in a report that names no place
    // Server 12 with {3, 4} gives "G12[3:4]", and without a server "[3:4]". At {0, 0} just "G12"
    // is left, or an empty text if there is no server either.
    return isNowhere ? server : server + Format("[{0}:{1}]", x, y);
}

std::string WorldMapSpec::FormattedStringByLength(const std::string& name, int32_t maxCharCount) {
    // A limit of 10 leaves 7 characters before the dots. With a limit of 3 or less there is no
    // room beside the dots, and the name is returned whole.
    const int32_t room = maxCharCount - dotsLength;
    return room > 0 ? CutAfter(name, static_cast<size_t>(room)) : name;
}

// Only the player's name is shortened, never the alliance's part. With a limit of 16 and an
// alliance part of 5 characters, 16 - 5 - 3 = 8 are left for the name.
std::string WorldMapSpec::GetFormattedPlayerName(const std::string& allianceAbbr, const std::string& playerName,
                                                 int32_t maxCharCount) {
    const std::string alliance = GetFormattedPlayerNameFlat(allianceAbbr, "");
    // Lengths are counted in UTF-16 units. The bound at 0 matters, as a negative number would turn
    // into a huge size_t and the name wouldn't be cut at all.
    const size_t room = std::max(maxCharCount - static_cast<int32_t>(Utf16Length(alliance)) - dotsLength, 0);
    return alliance + CutAfter(playerName, room);
}

std::string WorldMapSpec::GetFormattedPlayerNameFlat(const std::string& allianceAbbr, const std::string& playerName,
                                                     int32_t serverId) {
    // Compared with the player's own server, not the one where his city stands now. If his own is
    // 3, a player of server 7 gets the prefix "#7", while one of server 3, or with a server id of
    // 0, gets none.
    const bool isForeign = serverId > 0 && serverId != User().SelfServerId;
    return (isForeign ? "#" + std::to_string(serverId) : "") + GetFormattedPlayerNameFlat(allianceAbbr, playerName);
}

std::string WorldMapSpec::GetResourceProductByType(EnumWorldResourceType resourceType) {
    switch (resourceType) {
        case EnumWorldResourceType::Wood: return Lang::GetString("108576");    // "Wood"
        case EnumWorldResourceType::Stone: return Lang::GetString("108640");   // "Stone"
        case EnumWorldResourceType::Iron: return Lang::GetString("108578");    // "Iron"
        case EnumWorldResourceType::Food: return Lang::GetString("108642");    // "Food"
        case EnumWorldResourceType::Silver: return Lang::GetString("108580");  // "Silver"
        case EnumWorldResourceType::Gold: return Lang::GetString("108644");    // "Gold"
        default: return "";
    }
}

// Covers four resources only: silver and gold, which have names above, give an empty text here.
std::string AreaMineSpec::GetSuperMineNameByType(EnumWorldResourceType resourceType) {
    switch (resourceType) {
        case EnumWorldResourceType::Wood: return Lang::GetString("115377");   // "Alliance Sawmill"
        case EnumWorldResourceType::Stone: return Lang::GetString("115379");  // "Alliance Quarry"
        case EnumWorldResourceType::Iron: return Lang::GetString("115378");   // "Alliance Iron Mine"
        case EnumWorldResourceType::Food: return Lang::GetString("115376");   // "Alliance Farm"
        default: return "";
    }
}

// ---- heads ----

std::string WorldMapSpec::GetPlayerOwnUid() { return Me().Uid; }

std::string WorldMapSpec::GetTargetHeadIcon(EnumTileType type, int64_t locationId, int32_t bossId) {
    // A monster that is loaded at that place overrides the id that was passed in. The caller's
    // bossId counts if no such monster is found there.
    if (const auto monster =
            Cast<FieldMonsterTileModel>(Systems().WorldMap()->Tiles().GetModelByLocationId(locationId)))
        bossId = monster->MonsterId;
    switch (type) {
        case EnumTileType::HeroComeMidBoss: {
            // An id without a row in the table gives an empty name, so callers must be ready for
            // that, as they must for types not listed here.
            const auto row = BossConfig::GetDataById(bossId);
            return row ? "bossImg_" + std::string(row->Monster) : "";
        }
        case EnumTileType::LargeMonster: {
            const auto row = Largemoster_MapmailConfig::GetDataById(bossId);
            if (!row) return "";
            // Goblins take their picture from another column, with the ending "_icon". Other large
            // monsters follow the pattern of the bosses above.
            return GoblinOf(bossId) ? std::string(row->Monster_Icon) + "_icon" : "bossImg_" + std::string(row->Monster);
        }
        case EnumTileType::AllianceArea: return "territory_building_lv0";
        case EnumTileType::AllianceWeapon: return "alliance_super_weapon";
        case EnumTileType::SmallThrone:
        case EnumTileType::MilitaryBase: return PlayerHeadSpec::CommonHead;
        case EnumTileType::WEATHER_RAINDROP: return "weather_raindrop";
        case EnumTileType::NEWYEAR_WISH_MONSTER: return "newyearwishmonster_icon";
        default: return "";
    }
}
