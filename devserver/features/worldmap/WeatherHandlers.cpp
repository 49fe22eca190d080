// Rain leaves raindrops around his city, and any weather loose stones. They dry up, or are cleared away, with the
// weather.

#include "devserver/features/worldmap/WeatherHandlers.h"

#include "devserver/features/social/ReportHandlers.h"
#include "player/weather/WeatherDataProvider.h"

namespace {
namespace Weathers {

// Scatters raindrops and stones around a player while a weather lasts, and settles the blows that
// marches deal them. FollowSky runs at login and when a weather begins: it has ShowTargets place
// the targets, then sets a timer for the next start. StrikeRaindrop and StrikeStone differ only in
// how they work out the damage; Strike does the rest for both.
constexpr int32_t raindrops = 2, blowsOfARaindrop = 8, stones = 3, healthOfAStone = 4'000, staminaThere = 5;

const DevValue& RulesOf(DevPlayer& player) { return std::as_const(player.Kingdom())["weatherTiles"]; }

// Everybody who struck has a share.
void Strike(DevPlayer& lord, const DevHunt::Team& team, const DevValue& target, int64_t hit) {
    DevWorld world(lord);
    const int64_t point = target["i"].Long();
    // Clamped in 64 bits before the cast, so that a huge hit ends at 0 and can't wrap around.
    const auto healthLeft = static_cast<int32_t>(std::max<int64_t>(target["mchp"].Long() - hit, 0));
    if (healthLeft > 0)
        world.Put(target.With({{"mchp", healthLeft}}));
    else
        world.Remove(point);
    // Each march brings its lord the full reward for every blow, not just for the last one.
    for (DevValue* march : team) {
        DevPlayer& hunter = DevMarches::LordOf(lord.Server, *march);
        DevReports::TellHunt(hunter, *march, target, hit, {{"goods", hunter.Give(FromRecords(RulesOf(lord)["rwd"]))}});
    }
    // The tile is read after it was changed or removed above, so the marches report what the blow
    // has left.
    DevHunt::GoHome(lord, team, {{"mchp", healthLeft}, {"pointInfo", DevWorld::AsSent(world.TileAt(point)).ToJson()}});
}

// Now, and again as soon as the next weather begins.
void FollowSky(DevPlayer& player, const DevValue&) {
    if (!player.Server.FollowsRota) return;
    DevWeather::ShowTargets(player);
    int64_t nextStart = INT64_MAX;
    for (const DevValue& weather : std::as_const(player.Data)["weather"]["e"])
        if (weather["st"].Long() > player.Now()) nextStart = std::min(nextStart, weather["st"].Long());
    DevValue& timer = player.Kept["nextWeather"];
    // A login also comes here while a timer is pending; without this, both would run for the same
    // start.
    player.CancelLater(timer.Text());
    if (nextStart < INT64_MAX) timer = player.LaterAt(nextStart, "weather.begins");
}

}  // namespace Weathers
}  // namespace

void DevWeather::ShowTargets(DevPlayer& player) {
    using namespace Weathers;
    const auto show = [&](EnumTileType type, int32_t health, int32_t count, int64_t until) {
        DevHunt::Scatter(player, {{"t", type}, {"mchp", health}, {"mmhp", health}, {"stamina", staminaThere}}, count,
                         until);
    };
    for (const DevValue& weather : std::as_const(player.Data)["weather"]["e"]) {
        const int64_t until = weather["et"].Long();
        // A weather counts from its first millisecond up to, but not including, its end.
        if (weather["st"].Long() > player.Now() || until <= player.Now()) continue;
        if (EnumWeatherType{weather["t"].Int()} == EnumWeatherType::Weather_Rain)
            show(EnumTileType::WEATHER_RAINDROP, blowsOfARaindrop, raindrops, until);
        // Rain gets here as well, so it brings two raindrops and three stones.
        show(EnumTileType::WEATHER_STONE, healthOfAStone, stones, until);
    }
}

DevValue DevWeather::Tell(DevPlayer& viewer, const DevValue&) {
    return {{"weather_monster", {{"rwd", Weathers::RulesOf(viewer)["rwd"]}}}};
}

void DevWeather::StrikeRaindrop(DevPlayer& lord, const DevHunt::Team& team, const DevValue& raindrop) {
    // Marches count, not soldiers: a team of three takes a new raindrop from 8 to 5.
    Weathers::Strike(lord, team, raindrop, std::ssize(team));
}

void DevWeather::StrikeStone(DevPlayer& lord, const DevHunt::Team& team, const DevValue& stone) {
    constexpr int64_t damageOfASoldier = 20;
    // 150 soldiers deal 3,000 and leave a new stone 1,000; 200 clear it in one blow.
    Weathers::Strike(lord, team, stone, DevMarches::SoldiersOfAll(team) * damageOfASoldier);
}

void AddWeatherHandlers(DevServer& server) {
    for (const char* event : {"login", "weather.begins"}) server.On(event, Weathers::FollowSky);
}
