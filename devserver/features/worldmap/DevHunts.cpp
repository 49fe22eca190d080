/*
 * Leads marches and viewers from an event's tile to the functions of that event, and gives those
 * functions common tools. Of finds the row for a tile's "t"; without a row, the tile is an
 * ordinary one. To place something, Scatter and FreePlaceNear choose a world and a middle,
 * FreePlaceAround defines what counts as free, and NearestPlace walks outwards until a place
 * suits. Monster only builds a tile's keys, whereas Scatter also stores tiles in the world.
 */
#include "devserver/features/worldmap/DevHunts.h"

#include "config/combat/MonsterTables.h"
#include "devserver/features/activities/FestivalHandlers.h"
#include "devserver/features/activities/alliances/BigSmashHandlers.h"
#include "devserver/features/activities/alliances/ToySoldierHandlers.h"
#include "devserver/features/activities/battles/AlienDefendHandlers.h"
#include "devserver/features/activities/battles/FourKingHandlers.h"
#include "devserver/features/activities/battles/NationalWarHandlers.h"
#include "devserver/features/activities/hunts/VisitorHandlers.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "devserver/features/worldmap/WeatherHandlers.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"
#include "worldmap/core/WorldMapSpec.h"

namespace {

// A row without a fourth entry has a null Check, and the Christmas boss has a null Arrive, so both
// must be tested before they are called.
constexpr DevHunt hunts[] = {
    {EnumTileType::NEWYEAR_WISH, DevFestivals::TellWishBox, DevFestivals::OpenWishBox},
    {EnumTileType::NEWYEAR_WISH_MONSTER, DevFestivals::TellWishBeast, DevFestivals::StrikeWishBeast,
     DevFestivals::CheckWishBeast},
    {EnumTileType::SPRING_FESTIVAL_ACTIVE_TENT, DevFestivals::TellTent, DevFestivals::GuardTent,
     DevFestivals::CheckTent},
    {EnumTileType::ElfGiftWorldType, DevFestivals::TellElfGift, DevFestivals::StrikeElfGift},
    {EnumTileType::ChristmasBoss, DevFestivals::TellChristmasBoss, nullptr, DevFestivals::CheckChristmasBoss},
    {EnumTileType::AlienDefendWall, DevAliens::Tell, DevAliens::StrikeWall, DevAliens::CheckAttacks},
    {EnumTileType::AlienDefendCenter, DevAliens::Tell, DevAliens::StrikeCenter},
    {EnumTileType::BIG_SMASH_CENTER, DevBigSmash::TellCentre, DevBigSmash::StrikeCentre},
    {EnumTileType::NATIONAL_WAR_BOX, DevNationalWar::TellBox, DevNationalWar::OpenBox},
    {EnumTileType::TOY_SOLDIER_HQ_TRANSFER, DevToyWar::TellPoint, DevToyWar::TakePoint, DevToyWar::CheckReady},
    {EnumTileType::TOY_SOLDIER_HQ_DEF, DevToyWar::TellPoint, DevToyWar::TakePoint, DevToyWar::CheckReady},
    {EnumTileType::NpcComing, DevVisitors::Tell, DevVisitors::Strike, DevVisitors::Check},
    {EnumTileType::WEATHER_RAINDROP, DevWeather::Tell, DevWeather::StrikeRaindrop},
    {EnumTileType::WEATHER_STONE, DevWeather::Tell, DevWeather::StrikeStone},
    {EnumTileType::FOUR_KINGDOMS_MATERIAL, DevFourKings::TellMaterials, DevFourKings::Explore},
};

// With free ground around it.
int64_t FreePlaceAround(const DevWorld& world, int64_t city, int32_t side, int32_t distance) {
    // Beyond this distance the search gives up, which also limits Scatter. It starts its last tile
    // at 4 + 3 * (count - 1), so a count of 13 begins at just 40, and with more the search would
    // have no square left to try.
    constexpr int32_t farthest = 40;
    const auto isFree = [&](RapidVector2Int place) {
        // Tests each cell that the tile covers, not just the place by which it is named.
        return std::ranges::all_of(WorldMapSpec::GetTileOffsetBySize(side), [&](RapidVector2Int cell) {
            return world.IsFree(DevWorld::PointOf(place + cell), /*side=*/3);
        });
    };
    const auto place = DevHunt::NearestPlace(DevWorld::PlaceOf(city), distance, farthest, isFree);
    if (!place) throw DevError("108733");  // "Nobody can camp on this ground."
    return DevWorld::PointOf(*place);
}

// The places on the sides of the square whose middle is that far from each side.
std::vector<RapidVector2Int> SquareAround(RapidVector2Int middle, int32_t distance) {
    std::vector<RapidVector2Int> places;
    // Each step adds one place on each of the four sides. For distance 1, step -1 gives the
    // corners (-1,1), (1,1), (1,-1) and (-1,-1), and step 0 the four middles. The last step gives
    // the corners again, which does no harm to a search for the first match.
    for (int32_t step = -distance; step <= distance; ++step)
        for (const RapidVector2Int offset :
             {RapidVector2Int{step, distance}, {distance, -step}, {-step, -distance}, {-distance, step}})
            places.push_back(middle + offset);
    return places;
}

}  // namespace

const DevHunt* DevHunt::Of(const DevValue& tile) {
    const auto found = std::ranges::find(hunts, EnumTileType{tile["t"].Int()}, &DevHunt::Type);
    return found == std::end(hunts) ? nullptr : found;
}

void DevHunt::GoHome(DevPlayer& lordOfKingdom, const Team& team, const DevValue& details) {
    // A team may hold several lords' marches, so each is sent back in the name of its own lord.
    for (DevValue* march : team)
        DevMarches::TurnBack(DevMarches::LordOf(lordOfKingdom.Server, *march), *march, "push.world.march.win", details);
}

void DevHunt::Stay(DevPlayer& lordOfKingdom, const Team& team) {
    const int64_t now = lordOfKingdom.Now();
    for (DevValue* march : team) {
        // Start and end are the same moment and no due time is set here, so this state doesn't run
        // out by itself. It is merged before the pushes, which are to show it.
        march->Merge({{"sType", EnumMarchState::StateOccupy}, {"st", now}, {"et", now}});
        DevWorld(lordOfKingdom).PushMarch("push.world.march.win", *march);
        DevMarches::TellOfWar(lordOfKingdom, *march);
    }
}

DevValue DevHunt::Monster(EnumTileType type, int32_t id) {
    constexpr int32_t staminaForBandits = 5;
    // These values remain for an id that is in neither table. If it is in both, the level of the
    // second one counts.
    int32_t level = 1, share = 1;
    if (const auto row = Field_Monster_FancyConfig::GetDataById(id)) level = row->Level;
    std::string_view goods = "200300;200330;200201;210739";  // wood, food, a speed-up and an exchange stone
    if (const auto row = Largemoster_MapmailConfig::GetDataById(id)) {
        level = row->Level;
        goods = row->Reward;  // which its window promises
        // Dearer hunts give more: at 12 stamina the share is 12 / 5 = 2, rounded down. Below 5 the
        // division gives 0, which is raised to 1 so that there are still rewards.
        share = std::max(row->Usepower / staminaForBandits, 1);
    }
    const int32_t health = level * (type == EnumTileType::FieldMonster ? 600 : 8'000);
    std::string drops = Format("exp:{0}", level * share * 100);
    const std::vector<int32_t> items = ParseNumbers(goods, ';');
    for (size_t i = 0; i < items.size(); ++i) {
        const bool isResource = i < 2;  // wood and food come first: of these he gets more at higher levels
        // With the goods named above, level 3 and share 1, the whole text becomes
        // "exp:300;200300:3;200330:3;200201:1;210739:1".
        drops += Format(";{0}:{1}", items[i], share * (isResource ? level : 1));
    }
    return {{"t", type},
            {"t1", std::to_string(id)},
            {"mchp", health},
            {"mmhp", health},
            {"detail", {{"rewardInfo", drops}}}};
}

std::optional<RapidVector2Int> DevHunt::NearestPlace(RapidVector2Int middle, int32_t nearest, int32_t farthest,
                                                     const std::function<bool(RapidVector2Int)>& suits) {
    // The first match is on the smallest square. Distance is counted in squares, so a corner is no
    // farther than the middle of a side. If `nearest` exceeds `farthest`, nothing is tested and
    // the result is none.
    for (int32_t distance = nearest; distance <= farthest; ++distance) {
        const std::vector<RapidVector2Int> places = SquareAround(middle, distance);
        if (const auto place = std::ranges::find_if(places, suits); place != places.end()) return *place;
    }
    return std::nullopt;
}

int64_t DevHunt::FreePlaceNear(DevPlayer& player, int32_t side, int32_t distance) {
    return FreePlaceAround(DevCrossings::HomeWorld(player), DevCrossings::HomePointOf(player), side, distance);
}

void DevHunt::Scatter(DevPlayer& player, const DevValue& tile, int32_t count, int64_t until, bool isForRaids) {
    constexpr int32_t nearest = 4, apart = 3;
    // Only battlefields have a status. While his city is on one, the tiles stand at his home.
    const bool isRaid = isForRaids && !std::as_const(GroundOf(player)).Has("status");
    // World and middle must be chosen by the same condition, since a point means a place only
    // within its own kingdom.
    DevWorld world = isRaid ? DevWorld(player) : DevCrossings::HomeWorld(player);
    const int64_t city = isRaid ? PointOfCity(player) : DevCrossings::HomePointOf(player);
    int32_t stand = 0;
    // Counts the tiles of this type in the whole kingdom, whoever they were placed for. Those
    // whose time is over no longer count, so `until` must lie in the future: otherwise each call
    // would add the full number again.
    for (const DevValue& each : std::as_const(world.Kingdom())["tiles"])
        stand += each["t"] == tile["t"] && each["until"].Long() > player.Now();
    for (; stand < count; ++stand) {
        // Each further tile starts its search farther out. If 2 of 5 stand, the new ones begin at
        // distances 10, 13 and 16.
        const int64_t point = FreePlaceAround(world, city, WorldMapSpec::GetTileLength(EnumTileType{tile["t"].Int()}),
                                              nearest + apart * stand);
        // Stored before the next round, so that the next search finds this place taken.
        world.Put(tile.With({{"i", point}}).Merge(LastingUntil(until)));
    }
}
