/*
 * Answers the client's requests about a kingdom's map and carries out DevWorld, through which
 * other features read and change it. What grows isn't stored: Grown rolls it anew from the
 * kingdom's number and the plot at each look. TilesAround lays the kingdom's landmarks, changed
 * tiles and forts and the lords' cities over that, and the other lookups of tiles build on it. Put
 * and Remove write to the kingdom's "tiles", then push the tile to the players whose "watches"
 * names this kingdom; entering the map sets that mark, leaving it or a new login clears it.
 */
#include "devserver/features/worldmap/WorldHandlers.h"

#include <algorithm>
#include <map>

#include "config/ConfigEnums.h"
#include "config/types/BuildingType.h"
#include "devserver/DevHandlers.h"
#include "devserver/features/activities/battles/FourKingHandlers.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "devserver/features/city/DecorationHandlers.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "devserver/features/worldmap/DevForts.h"
#include "devserver/features/worldmap/DevHunts.h"
#include "devserver/features/worldmap/DevMarches.h"
#include "devserver/features/worldmap/KingdomHandlers.h"
#include "effects/GameEffectGeneralProvider.h"
#include "engine/draw/Texture.h"
#include "engine/io/Files.h"
#include "engine/text/Format.h"
#include "worldmap/core/tiles/TileModels.h"

namespace {

constexpr int32_t worldViewReach = 22;  // tiles: what is seen, and the way until the client asks again
constexpr int32_t worldPlotSide = 4;    // at most one thing grows on each plot
constexpr int64_t worldRegrowthMs = 600'000;
const std::string beginnersShield = std::to_string(GameEffectGeneralProvider::NEW_PLAYER_PROTECTED);

// Landmarks and the kinds under "growth" carry the same "t", so this reads those too.
EnumTileType TypeOfTile(const DevValue& tile) { return static_cast<EnumTileType>(tile["t"].Int()); }
// It has no "until", so Put would keep it for good; Remove adds one.
DevValue BareGround(int64_t point) { return {{"t", EnumTileType::Empty}, {"i", point}}; }
// A diagonal step counts as one: from (0, 0) to (3, 5) it is 5. Whatever lies within a range is
// therefore a square, 45 tiles wide for a reach of 22.
int32_t StepsBetween(RapidVector2Int a, RapidVector2Int b) {
    return std::max(std::abs(a.x - b.x), std::abs(a.y - b.y));
}

// What was put there for a while is gone.
bool HasRunOut(const DevValue& tile, int64_t now) { return tile.Has("until") && tile["until"].Long() <= now; }

// Gives numbers of plots, not places, and also those that the range only touches. Around x = 10
// with range 22 the plots run from 0 (the lower end is held at 0) to 32 / 4 = 8. The upper end
// isn't held to the map: Grown finds no open ground out there and gives nothing.
std::vector<RapidVector2Int> PlotsAround(RapidVector2Int center, int32_t range) {
    std::vector<RapidVector2Int> plots;
    for (int32_t x = std::max(center.x - range, 0) / worldPlotSide; x <= (center.x + range) / worldPlotSide; ++x)
        for (int32_t y = std::max(center.y - range, 0) / worldPlotSide; y <= (center.y + range) / worldPlotSide; ++y)
            plots.push_back({x, y});
    return plots;
}

// The distance to the nearest place of the rectangle that a march crosses.
int32_t StepsToWay(RapidVector2Int place, RapidVector2Int start, RapidVector2Int end) {
    // A march may run either way, while clamp needs the lower bound first. For a march from (10,
    // 10) to (30, 20), the place (35, 5) is clamped to (30, 10), 5 steps off; a place inside the
    // rectangle is 0 steps off, even if it is far from the straight line.
    const auto [left, right] = std::minmax(start.x, end.x);
    const auto [low, high] = std::minmax(start.y, end.y);
    return StepsBetween(place, {std::clamp(place.x, left, right), std::clamp(place.y, low, high)});
}

// The painted map that the client's ground is made of: a pixel for each corner of a tile.
struct PaintedMap {
    // The picture's width, used for its height as well, so the picture has to be square.
    int32_t side;
    // Four bytes for each pixel, of which IsOpenGround compares the first three.
    std::string pixels;

    // Each picture is read once by name and then stays for the life of the process, so a changed
    // PNG shows only after a restart. The references stay valid when more maps are added, because
    // std::map doesn't move its entries.
    static const PaintedMap& Of(const DevValue& kingdom) {
        static std::map<std::string, PaintedMap> all;
        const std::string name = kingdom.Has("map") ? kingdom["map"].Text() : "WorldMap";
        if (const auto found = all.find(name); found != all.end()) return found->second;
        const std::string file = Format("{0}/../worldmaps/{1}.png", DevServer::DataFolder(), name);
        const Ref<Texture> picture = Texture::FromPicture(Files::Read(file).value());
        return all[name] = {static_cast<int32_t>(picture->Width()), picture->Pixels()};
    }
};

// Grass, meadow, desert or snow at all four corners: those at x and x + 1, y and y - 1. The picture's first row is the
// map's last.
bool IsOpenGround(const PaintedMap& map, RapidVector2Int place) {
    static constexpr std::string_view open[] = {"\x6a\xa0\x4a", "\xa8\xc8\x60", "\xdc\xc0\x80", "\xe8\xf0\xf8"};
    // Keeps the corners at x + 1 and y - 1 inside the picture: with a side of 1,000, x may be 0 to
    // 998 and y 1 to 999. The lookup below has no check of its own.
    if (place.x < 0 || place.y < 1 || place.x >= map.side - 1 || place.y >= map.side) return false;
    return std::ranges::all_of(WorldMapSpec::GetTileOffsetBySize(2), [&](RapidVector2Int corner) {
        // The offsets of size 2 are 0 and -1 on each axis, hence the minus signs. With a side of
        // 1,000, place (5, 3) and corner (0, 0) give row 996 and column 5, pixel 996,005; corner
        // (-1, -1) gives row 997 and column 6.
        const size_t pixel = static_cast<size_t>(map.side - 1 - place.y - corner.y) * map.side + place.x - corner.x;
        return std::ranges::count(open, std::string_view(map.pixels).substr(pixel * 4, 3)) > 0;
    });
}

// Rolls the same numbers for a plot in every run, by SplitMix64.
class PlotDice {
public:
    // Kingdom, x and y get bits of their own, so no two plots share a seed as long as the plot's
    // numbers are neither negative nor above 32,767. Kingdom 1 with plot (2, 3) starts from
    // 4,294,967,296 + 131,072 + 3.
    PlotDice(int32_t kingdom, RapidVector2Int plot)
        : mState(static_cast<uint64_t>(kingdom) << 32 | plot.x << 16 | plot.y) {}
    // Gives 0 to sides - 1; `sides` must be above 0, as it divides. Every call moves the state on,
    // so a result depends on how many rolls came before it: one more roll at the start of Grown
    // would change the whole map.
    int32_t Roll(int32_t sides) {
        uint64_t mix = mState += 0x9E3779B97F4A7C15;
        mix = (mix ^ mix >> 30) * 0xBF58476D1CE4E5B9;
        mix = (mix ^ mix >> 27) * 0x94D049BB133111EB;
        return static_cast<int32_t>((mix >> 33) % sides);
    }

private:
    uint64_t mState;
};

// The amount goes with the square of the level: at level 3 a gold field has 9 * 20 = 180, any
// other 9 * 10,000 = 90,000. It stands twice, as "v" for the map and as "tq" in the detail, from
// which TellTileDetail takes off what is gathered.
DevValue ResourceField(int32_t subType, int32_t level) {
    const int32_t amount = level * level * (subType == static_cast<int32_t>(EnumWorldResourceType::Gold) ? 20 : 10'000);
    return {{"t", EnumTileType::Resource},
            {"t1", std::to_string(subType)},
            {"l", level},
            {"v", amount},
            {"detail", {{"tq", amount}}}};
}

// While the king's "Year of Wood" or "Year of Food" lasts, every second other field of the common kinds is one of that.
int32_t DecreedField(const DevValue& kingdom, int64_t now, int32_t field, PlotDice& dice) {
    using enum EnumWorldResourceType;
    // The last roll for a plot, made after its place, kind and level, so a decree changes none of
    // those. When it ends, the fields are again what they were. Kinds numbered above Food are left
    // alone.
    if (kingdom["resourceEnd"].Long() <= now || field > static_cast<int32_t>(Food) || dice.Roll(2) == 0) return field;
    constexpr int32_t yearOfWood = 1;
    return static_cast<int32_t>(kingdom["resource"].Int() == yearOfWood ? Wood : Food);
}

// A number of 0 or less stands for the kingdom where the player is. Any other must be a known
// kingdom or a stored battlefield. Take a number from a request through here before a DevWorld is
// made with it.
int32_t AskedKingdom(DevPlayer& player, const SFSObject& body) {
    const int32_t kingdom = body.EnsureGetInt("serverId");
    if (kingdom <= 0) return player.KingdomId();
    if (!std::ranges::count(player.Server.KingdomIds(), kingdom) &&
        player.Server.Read({"battlefields", std::to_string(kingdom)}).IsNone())
        throw DevError("E000005");  // or each forged number would make a kingdom
    return kingdom;
}

// Tiles and marches around a place, in the form that the client asks for.
DevValue WorldView(DevPlayer& player, const SFSObject& body, RapidVector2Int center) {
    const DevWorld world(player.Server, AskedKingdom(player, body));
    const bool isSingle = body.EnsureGetInt("type") == 1, isNewFormat = body.EnsureGetBool("new_format");
    std::vector<DevValue> tiles =
        isSingle ? std::vector{world.TileAt(DevWorld::PointOf(center))} : world.TilesAround(center, worldViewReach);

    DevValue view = {{"serverId", AskedKingdom(player, body)}, {"x", center.x}, {"y", center.y}};
    if (!isSingle) view["m"] = world.MarchesFor(player, center);
    std::vector<DevValue> standing, gone;
    // An empty tile is here either because it was kept as bare, as Remove does, or because the
    // client asked for this single one. The new format sends just its point, in "empty_points";
    // the old one sends it among the others, and "empty_points" stays empty.
    for (DevValue& tile : tiles) {
        if (!isNewFormat)  // the old one: texts, each a list of one tile in JSON
            standing.push_back("[" + DevWorld::AsSent(std::move(tile)).ToJson() + "]");
        else if (TypeOfTile(tile) == EnumTileType::Empty)
            gone.push_back(tile["i"]);
        else
            standing.push_back(DevWorld::AsSent(std::move(tile)));
    }
    view[isNewFormat ? "new_points" : "points"] = DevValue::List(standing);
    view.Merge(world.WholeLists());
    view["empty_points"] = DevValue::List(gone);
    return view;
}

// A client that doesn't know the place of its city asks for the corner of the world, and is sent the place.
DevValue EnterWorld(DevPlayer& player, const SFSObject& body) {
    // From here on the pushes of that kingdom's map reach him. There is one mark for each player,
    // so entering another map ends the pushes of the last; "world.get" doesn't touch it.
    player.Kept["watches"] = AskedKingdom(player, body);
    const RapidVector2Int place{body.EnsureGetInt("x"), body.EnsureGetInt("y")};
    DevValue reply = player.Data.Only({"world"}).With({{"friend", DevAlliances::FriendshipOf(player)}});
    if (place == RapidVector2Int()) {
        reply["pointId"] = player["world"]["point"];
        // Without a centre, the reply has his own marches and no others.
        reply["world"]["m"] = DevWorld(player).MarchesFor(player, {});
    } else {
        reply["world"].Merge(WorldView(player, body, place));
    }
    reply["world"].Merge(DevForts::WholeLists(DevWorld(player)));
    return reply;
}

// Cities are looked up first, as their detail is made from the lord and not from a tile. The
// answer has one of three forms: a lord, bare ground with "tq" 0, or the tile's detail, which a
// hunt makes for its viewer.
DevValue TellTileDetail(DevPlayer& player, const SFSObject& body) {
    // With a power of 1,000 of his own, a lord of 10,000 isn't too strong yet, and one of 10,001
    // is.
    constexpr int64_t tooStrong = 10;  // times his own power
    const DevWorld world(player.Server, AskedKingdom(player, body));
    const int64_t point = body.EnsureGetLong("point");
    if (DevPlayer* lord = world.LordAt(point)) {
        const DevValue detail = DevWorld::LordDetail(*lord);
        return detail.With(
            {{"point", point}, {"targetTooStrong", detail["power"].Long() > tooStrong * TotalPower(player)}});
    }
    const DevValue tile = world.TileAt(point);
    if (TypeOfTile(tile) == EnumTileType::Empty) return {{"point", point}, {"tq", 0}};
    const DevHunt* hunt = DevHunt::Of(tile);
    DevValue detail = hunt ? hunt->Tell(player, tile) : tile["detail"];
    // The kept "tq" doesn't shrink while the march gathers, so what it has by now is taken off at
    // each question: 90,000 with 12,000 gathered is told as 78,000.
    if (detail.Has("sdt"))  // somebody gathers there
        detail["tq"] = static_cast<int32_t>(detail["tq"].Long() - DevMarches::Gathered(detail, player.Now()));
    return DevValue{{"point", point}}.Merge(detail);
}

DevValue ListKingdoms(DevPlayer& player, const SFSObject&) {
    DevValue list = DevValue::List();
    for (int32_t id : player.Server.KingdomIds()) {
        const DevValue& kingdom = std::as_const(player.Server.Kingdom(id));
        // Null while nobody rules there; the name is then sent as an empty text.
        DevPlayer* ruler = DevKingdom::KingOf(player.Server, id);
        list.Add({{"id", id},
                  {"name", kingdom["name"]},
                  {"kingdomName", DevKingdom::NameOf(kingdom)},
                  {"kingName", ruler ? (*ruler)["user"]["name"].Text() : ""},
                  {"banner", kingdom["banner"].Text()},
                  {"icon", Format("totem_king_{0}", kingdom["totem"].Text())},
                  {"type", 0}});  // a standard kingdom
    }
    return {{"list", list}};
}

// The one that covers this cell, if any does.
const DevValue* Covering(const std::vector<DevValue>& tiles, RapidVector2Int cell) {
    // Turns the question round: the cell less the tile's middle must be one of the offsets for the
    // tile's size. A tile of side 2 at (10, 10) thus covers (9, 10) by the offset (-1, 0). Empty
    // tiles cover nothing, or removed things would still block the ground. The pointer returned
    // leads into `tiles` and lasts no longer than that list.
    const auto covers = [cell](const DevValue& tile) {
        const EnumTileType type = TypeOfTile(tile);
        const std::span<const RapidVector2Int> cells =
            WorldMapSpec::GetTileOffsetBySize(WorldMapSpec::GetTileLength(type));
        return type != EnumTileType::Empty && std::ranges::count(cells, cell - DevWorld::PlaceOf(tile["i"].Long())) > 0;
    };
    const auto tile = std::ranges::find_if(tiles, covers);
    return tile == tiles.end() ? nullptr : &*tile;
}

}  // namespace

// Includes lords whose city was destroyed; the constructor below drops them for itself.
std::vector<DevPlayer*> LordsOn(DevServer& server, int32_t kingdom) {
    std::vector<DevPlayer*> lords = server.Players();
    std::erase_if(lords, [kingdom](const DevPlayer* lord) { return lord->KingdomId() != kingdom; });
    return lords;
}

// The lords and settled places are gathered once, here, while mKingdom refers to the live kingdom.
// A DevWorld therefore sees at once what is put, but not a city founded later, and it goes on
// keeping growth away from where a moved city stood. Make a new one after such a change.
DevWorld::DevWorld(DevServer& server, int32_t kingdomId)
    : mServer(server), mId(kingdomId), mKingdom(server.Kingdom(kingdomId)), mLords(LordsOn(server, kingdomId)) {
    // A destroyed city has point 0, which would otherwise count as a place on the map.
    std::erase_if(mLords, [](DevPlayer* lord) { return PointOfCity(*lord) <= 0; });
    for (DevPlayer* lord : mLords) mSettled.push_back(DevWorld::PlaceOf(PointOfCity(*lord)));
    for (const DevValue& stated : std::as_const(mKingdom)["landmarks"])
        mSettled.push_back({stated["x"].Int(), stated["y"].Int()});
    for (const DevValue& building : std::as_const(mKingdom)["buildings"])
        mSettled.push_back(DevWorld::PlaceOf(building["point"].Long()));
    for (const DevValue& fort : std::as_const(mKingdom)["forts"]) mSettled.push_back(DevForts::PlaceOf(fort));
}

int32_t DevWorld::LastTile() const { return PaintedMap::Of(mKingdom).side - 1; }

// As WorldMapSpec::LogicPositionToLocationId, but without rooms.
int64_t DevWorld::PointOf(RapidVector2Int place) { return int64_t{1} << 24 | place.y << 12 | place.x; }

// Undoes PointOf: place (5, 3) has the point 16,777,216 + 3 * 4,096 + 5 = 16,789,509. Each axis
// has 12 bits, so 4,095 is the highest number that fits.
RapidVector2Int DevWorld::PlaceOf(int64_t point) { return WorldMapSpec::LocationIdToLogicPosition(point); }

// WorldView, WholeLists and PushTile all send their tiles through here, so a detail doesn't leave
// with them.
DevValue DevWorld::AsSent(DevValue tile) {
    tile.Remove("detail");
    return tile;
}

// ---- what lords hold ----

DevValue DevWorld::OwnerKeys(DevPlayer& lord) {
    const DevValue& user = lord["user"];
    // Stands in for the alliance of a lord who has none, so that the same five keys are built
    // either way.
    static const DevValue none;
    const DevValue* ownAlliance = DevAlliances::Of(lord);
    const DevValue& alliance = ownAlliance ? *ownAlliance : none;
    return {{"o", user["name"]},
            {"ai", user["allianceId"]},
            {"asn", user["abbr"]},
            {"afn", alliance["alliancename"]},
            {"aic", alliance["icon"]}};
}

// Unlike a tile's, its "afn" is the alliance's short name.
DevValue DevWorld::LordDetail(DevPlayer& lord) {
    const DevValue info = PublicInfo(lord);
    return info.Only({"name", "pic", "picVer", "power", "profession", "registerTime"})
        .With({{"uid", lord.GameUid}, {"afn", info["abbr"]}, {"killArmy", info["armyKill"].Long()}});
}

DevValue DevWorld::CityOf(DevPlayer& lord) {
    const DevValue& data = lord.Data;
    const auto worn = [&](EnumPersonalCategory category) {
        return WornDecoration(lord, static_cast<int32_t>(category));
    };
    // Several shields may be kept at once, and the one that ends last counts. The loop takes every
    // number from the first timed shield to the sixth. Times are kept in milliseconds and sent in
    // whole seconds, rounded down: ends at 5,000 and 90,500 give a "pt" of 90.
    int64_t shieldEnd = data["effectState"][beginnersShield].Long();
    for (int32_t shield = GameEffectGeneralProvider::PLAYER_PROTECTED_TIME1;
         shield <= GameEffectGeneralProvider::PLAYER_PROTECTED_TIME6; ++shield)
        shieldEnd = std::max(shieldEnd, data["effectState"][std::to_string(shield)].Long());
    const bool isAway = data["user"]["src_server_id"].Int() > 0;
    return OwnerKeys(lord).With({{"t", EnumTileType::City},
                                 {"i", data["world"]["point"]},
                                 {"uid", lord.GameUid},
                                 {"l", lord.MainLevel()},
                                 {"pt", static_cast<int32_t>(shieldEnd / 1000)},
                                 {"ft", static_cast<int32_t>(data["world"]["ft"].Long() / 1000)},
                                 {"officer", data["user"]["officer"].Text()},
                                 {"b_skin", worn(EnumPersonalCategory::HQSkin)},
                                 {"b_name", worn(EnumPersonalCategory::Nameplate)},
                                 {"b_illustrated", worn(EnumPersonalCategory::HQBadge)},
                                 {"4k_camp", DevFourKings::CampOf(lord)},
                                 {"cksid", isAway ? data["user"]["src_server_id"] : DevValue()}});
}

// Matches only the point of the city's middle. For another of its cells, ask TileCovering first
// and take the "i" of what it gives, as IsClear does.
DevPlayer* DevWorld::LordAt(int64_t point) const {
    for (DevPlayer* lord : mLords)
        if (PointOfCity(*lord) == point) return lord;
    return nullptr;
}

// ---- landmarks, and what grows ----

DevValue DevWorld::Landmark(const DevValue& stated) const {
    // What the type gives comes first and what the kingdom states is merged over it, so a stated
    // value wins over a computed one. "x" and "y" become "i", and they leave the tile with
    // "heldBy".
    DevValue tile = DevValue::Object();
    if (TypeOfTile(stated) == EnumTileType::Resource)
        tile = ResourceField(stated["t1"].Int(), stated["l"].Int());
    else if (stated.Has("t1"))
        tile = DevHunt::Monster(TypeOfTile(stated), stated["t1"].Int());
    if (DevPlayer* lord = stated.Has("heldBy") ? mServer.FindPlayer(stated["heldBy"].Text()) : nullptr)
        tile.Merge(OwnerKeys(*lord)).Merge({{"detail", LordDetail(*lord)}});
    tile.Merge(stated)["i"] = PointOf({stated["x"].Int(), stated["y"].Int()});
    for (const char* key : {"x", "y", "heldBy"}) tile.Remove(key);
    return tile;
}

// The holder may have another name or alliance by now than when he took the tile.
DevValue DevWorld::WithHolder(DevValue tile) const {
    // A tile without "o" has no holder and stays as it is. So does one whose holder can't be found
    // any more: it keeps the names it was stored with.
    const std::string uid = std::as_const(tile)["detail"]["uid"].Text();
    if (DevPlayer* lord = tile.Has("o") ? mServer.FindPlayer(uid) : nullptr)
        tile.Merge(OwnerKeys(*lord))["detail"].Merge(LordDetail(*lord));
    return tile;
}

// Measured from middle to middle: with a city at (12, 11), the place (10, 10) is 2 steps off and
// stays empty, while (9, 11) is 3 off and may grow something.
bool DevWorld::IsSettled(RapidVector2Int place) const {
    return std::ranges::any_of(mSettled, [&](RapidVector2Int other) { return StepsBetween(place, other) <= 2; });
}

// Bandits there would stand behind its walls.
bool DevWorld::TouchesCity(RapidVector2Int place) const {
    // TilesAround asks this of field monsters from any source, not just grown ones. They are
    // hidden, not removed: once no city touches the place, they show again.
    const std::span<const RapidVector2Int> cells = WorldMapSpec::GetTileOffsetBySize(WorldMapSpec::MAIN_CITY_TILE_SIZE);
    return std::ranges::any_of(mLords, [&](DevPlayer* lord) {
        const RapidVector2Int city = DevWorld::PlaceOf(PointOfCity(*lord));
        return std::ranges::any_of(cells, [&](auto cell) { return StepsBetween(place, city + cell) <= 1; });
    });
}

// The kingdom's "growth" decides: each kind has a percentage of the plots, and is at one of its levels.
DevValue DevWorld::Grown(RapidVector2Int plot) const {
    const PaintedMap& map = PaintedMap::Of(mKingdom);
    PlotDice dice(mId, plot);
    // Braces fix the order, x before y; as arguments in round brackets the two rolls could come in
    // either order. Plot 5 gives 21 to 23, and as the four cells reach one back from the place,
    // they stay within the plot's own 20 to 23.
    const RapidVector2Int place{plot.x * worldPlotSide + 1 + dice.Roll(3), plot.y * worldPlotSide + 1 + dice.Roll(3)};
    if (IsSettled(place) || !std::ranges::all_of(WorldMapSpec::GetTileOffsetBySize(2),
                                                 [&](auto cell) { return IsOpenGround(map, place + cell); }))
        return {};
    // The percentages are taken off a roll of 0 to 99 until it falls below 0. With kinds of 30 and
    // 20, a 42 goes to 12 and then to -8, which picks the second; a 50 ends at 0, so nothing
    // grows. Changing the order or the shares of the kinds changes what stands on existing plots.
    int32_t roll = dice.Roll(100);
    for (const DevValue& kind : std::as_const(mKingdom)["growth"]) {
        roll -= kind["percent"].Int();
        if (roll >= 0) continue;
        // At least 1, as the dice can't roll among 0 levels. A field gets level 1 + step; a
        // monster gets the step added to its "t1", so its levels need numbers in a row: 100 with 5
        // levels gives 100 to 104.
        const int32_t step = dice.Roll(std::max(kind["levels"].Int(), 1));
        DevValue tile = TypeOfTile(kind) == EnumTileType::Resource
                            ? ResourceField(DecreedField(mKingdom, mServer.Now(), kind["t1"].Int(), dice), 1 + step)
                            : DevHunt::Monster(TypeOfTile(kind), kind["t1"].Int() + step);
        tile["i"] = PointOf(place);
        return tile;
    }
    return {};
}

// ---- tiles ----

std::vector<DevValue> DevWorld::TilesAround(RapidVector2Int center, int32_t range) const {
    std::map<int64_t, DevValue> tilesByPoint;  // each source replaces the one before
    // Only the middle counts. A tile that reaches into the range from outside isn't found, which
    // is why TileCovering looks 1 step around and IsFree 2.
    const auto isNear = [&](RapidVector2Int place) { return StepsBetween(place, center) <= range; };
    const auto add = [&](DevValue tile) {
        // Where nothing grows, Grown gives a value without an "i", which is dropped here as point
        // 0. The distance is tested here too, since plots reach beyond the range.
        const int64_t point = std::as_const(tile)["i"].Long();
        const bool isHidden = TypeOfTile(tile) == EnumTileType::FieldMonster && TouchesCity(DevWorld::PlaceOf(point));
        if (point && isNear(DevWorld::PlaceOf(point)) && !isHidden) tilesByPoint[point] = std::move(tile);
    };
    for (const RapidVector2Int plot : PlotsAround(center, range)) add(Grown(plot));
    for (const DevValue& stated : std::as_const(mKingdom)["landmarks"])
        if (isNear({stated["x"].Int(), stated["y"].Int()})) add(Landmark(stated));
    // Tiles that have run out stay in the list until the next Put, so they are passed over here.
    // One that was kept as bare ground replaces what would grow at its point, and is itself part
    // of the result.
    for (const DevValue& changed : std::as_const(mKingdom)["tiles"])
        if (!HasRunOut(changed, mServer.Now()) && isNear(DevWorld::PlaceOf(changed["i"].Long())))
            add(WithHolder(changed));
    for (const DevValue& fort : std::as_const(mKingdom)["forts"])
        if (isNear(DevForts::PlaceOf(fort))) add(DevForts::TileOf(*this, fort));
    for (DevPlayer* lord : mLords)
        if (isNear(DevWorld::PlaceOf(PointOfCity(*lord)))) add(CityOf(*lord));

    std::vector<DevValue> tiles;
    for (auto& [point, tile] : tilesByPoint) tiles.push_back(std::move(tile));
    return tiles;
}

DevValue DevWorld::TileAt(int64_t point) const {
    // Range 0 leaves one point, and each point has at most one tile. Ground that was kept as bare
    // is given out fresh, without its "until", so a caller who builds on it doesn't take over the
    // old end.
    const std::vector<DevValue> tiles = TilesAround(DevWorld::PlaceOf(point), 0);
    return tiles.empty() || TypeOfTile(tiles[0]) == EnumTileType::Empty ? BareGround(point) : tiles[0];
}

// "told" names each list together with the types of tiles that belong in it. Each landmark or fort
// of such a type is looked up with TileAt and not sent as stated, so that what was put over it
// shows.
DevValue DevWorld::WholeLists() const {
    DevValue lists = DevValue::Object();
    const DevValue& typesOfLists = std::as_const(mKingdom)["told"];
    for (const std::string& list : typesOfLists.Keys()) {
        lists[list] = DevValue::List();
        for (const char* source : {"landmarks", "forts"})
            for (const DevValue& stated : std::as_const(mKingdom)[source])
                if (typesOfLists[list].Contains(stated["t"]))
                    lists[list].Add(AsSent(TileAt(PointOf({stated["x"].Int(), stated["y"].Int()}))));
    }
    return lists;
}

// The result has the "i" of the tile's middle, which may differ from `point`. One step is enough,
// as tiles reach one cell from their middles.
DevValue DevWorld::TileCovering(int64_t point) const {
    const std::vector<DevValue> tiles = TilesAround(DevWorld::PlaceOf(point), 1);
    const DevValue* tile = Covering(tiles, DevWorld::PlaceOf(point));
    return tile ? *tile : BareGround(point);
}

// The ground is tested first, which spares the gathering of tiles for most unfit places. A cell
// may lie 1 from the middle and a tile's middle 1 from that cell, hence the range of 2; a side
// that reaches farther would need more.
bool DevWorld::IsFree(int64_t point, int32_t side) const {
    const RapidVector2Int middle = DevWorld::PlaceOf(point);
    const std::span<const RapidVector2Int> cells = WorldMapSpec::GetTileOffsetBySize(side);
    const PaintedMap& map = PaintedMap::Of(mKingdom);
    if (!std::ranges::all_of(cells, [&](auto cell) { return IsOpenGround(map, middle + cell); })) return false;
    // All at once: whoever looks for a place asks for hundreds. Tiles and places reach one cell from their middles.
    const std::vector<DevValue> tiles = TilesAround(middle, 2);
    return std::ranges::all_of(cells, [&](auto cell) { return !Covering(tiles, middle + cell); });
}

// Tries 25 rows of 20 places, set `side` apart, and takes the first free one, which needn't be the
// nearest: with side 3, step 19 is 57 tiles along the first row, and step 20 is back at the start,
// 3 tiles up. It searches only towards higher x and y.
int64_t DevWorld::FreeNear(RapidVector2Int place, int32_t side) const {
    constexpr int32_t steps = 500, inARow = 20;
    for (int32_t step = 0; step < steps; ++step)
        if (const int64_t point = PointOf(place + RapidVector2Int{step % inARow * side, step / inARow * side});
            IsFree(point, side))
            return point;
    throw DevError("server_no_place");
}

// Looks at each cell by itself and finds the tile that covers it, perhaps from a middle outside
// the place. A cell of the moving lord's own city passes, because that tile's "i" leads LordAt
// back to him.
bool DevWorld::IsClear(int64_t point, int32_t side, const DevPlayer* moving) const {
    return std::ranges::all_of(WorldMapSpec::GetTileOffsetBySize(side), [&](RapidVector2Int offset) {
        const RapidVector2Int cell = DevWorld::PlaceOf(point) + offset;
        const DevValue tile = TileCovering(PointOf(cell));
        return std::min(cell.x, cell.y) >= 0 && std::max(cell.x, cell.y) <= LastTile() &&
               (TypeOfTile(tile) == EnumTileType::Empty || (moving && LordAt(tile["i"].Long()) == moving));
    });
}

void DevWorld::Put(const DevValue& tile, bool push) {
    const DevValue kept = tile;  // it may be one of the list
    mKingdom["tiles"].RemoveIf([&](const DevValue& each) { return HasRunOut(each, mServer.Now()); });
    // Keeps one entry for each point: the new tile replaces the old one whole, so keys that it
    // lacks are gone.
    mKingdom["tiles"].Ensure("i", kept["i"]) = kept;
    // Pushes what TileAt now finds there, not the tile given: under a city, the watchers are sent
    // the city.
    if (push) PushTile(kept["i"].Long());
}

// For that time the bare entry hides what is below it. After a removal at 1,000,000 the entry
// counts no more from 1,600,000 on, and the same dice give the same field or monster again; a
// landmark comes back likewise.
void DevWorld::Remove(int64_t point, bool push) {
    Put(BareGround(point).With({{"until", mServer.Now() + worldRegrowthMs}}), push);
}

void DevWorld::PushTile(int64_t point) { Push("push.world.get", AsSent(TileAt(point))); }
void DevWorld::ShowCity(DevPlayer& lord) {
    if (const int64_t point = PointOfCity(lord); point > 0) DevWorld(lord).PushTile(point);
}
// The kept tiles needn't be rewritten, since WithHolder fills in the present names when they are
// pushed. PushTile only reads; a Put inside the loop over "tiles" would change the list under it.
void DevWorld::ShowAlliance(DevPlayer& lord) {
    ShowCity(lord);
    DevWorld world(lord);
    for (const DevValue& fort : std::as_const(world.mKingdom)["forts"])
        if (DevForts::HolderOf(world, fort) == &lord) world.PushTile(DevForts::PointOf(fort));
    for (const DevValue& tile : std::as_const(world.mKingdom)["tiles"])
        if (tile.Has("o") && tile["detail"]["uid"].Text() == lord.GameUid) world.PushTile(tile["i"].Long());
}
bool DevWorld::IsWatchedBy(DevPlayer& player) const { return std::as_const(player.Kept)["watches"].Int() == mId; }

void DevWorld::Push(const std::string& name, const DevValue& data) {
    mServer.Push(name, data, [this](DevPlayer& player) { return IsWatchedBy(player); });
}

// ---- marches ----

DevValue DevWorld::MarchFor(DevPlayer& viewer, const DevValue& march) const {
    DevPlayer* lord = mServer.FindPlayer(march["ouid"].Text());
    EnumTileOwnerType owner = EnumTileOwnerType::PlayerOther;
    if (lord && DevMarches::AreAllies(viewer, *lord)) owner = EnumTileOwnerType::PlayerAlliance;
    // Comes last, so that his own march is marked as his whatever AreAllies says of a lord and
    // himself. If the march's lord isn't found, it stays another player's.
    if (lord == &viewer) owner = EnumTileOwnerType::PlayerSelf;
    DevValue record = march.With({{"oType", owner}});
    record.Remove("kept");
    return record;
}

// His own marches are told wherever they are. An empty `center` leaves only those; a default
// RapidVector2Int would instead be the corner (0, 0), with all that passes near it.
DevValue DevWorld::MarchesFor(DevPlayer& viewer, std::optional<RapidVector2Int> center) const {
    DevValue marches = DevValue::List();
    for (const DevValue& march : std::as_const(mKingdom)["marches"]) {
        const bool isInView =
            center && StepsToWay(*center, PlaceOf(march["sp"].Long()), PlaceOf(march["dp"].Long())) <= worldViewReach;
        if (isInView || march["ouid"].Text() == viewer.GameUid) marches.Add(MarchFor(viewer, march));
    }
    return marches;
}

// The lord is told even if he looks at another map or at none. As he is tested first, he gets one
// push with the details and not a second as a watcher.
void DevWorld::PushMarch(const std::string& name, const DevValue& march, const DevValue& details) {
    for (DevPlayer* player : mServer.Players()) {
        if (player->GameUid == march["ouid"].Text())
            player->Push(name, MarchFor(*player, march).With(details));
        else if (IsWatchedBy(*player))
            player->Push(name, MarchFor(*player, march));
    }
}

namespace {

// His city shows its level on the map. With the one of which his client has warned him, the beginner's shield ends.
void ShowNewLevel(DevPlayer& player, const DevValue& building) {
    if (building["itemId"] != EnumBuildingType::MAIN) return;
    // Only this exact level ends the shield, and only if he still has it.
    if (building["level"].Int() == player["dataConfig"]["shield_base_2"].Int() &&
        player["effectState"].Has(beginnersShield)) {
        player["effectState"].Remove(beginnersShield);
        player.Push("status.push", {{"effectState", {{beginnersShield, int64_t{0}}}}});
    }
    // Has to follow the removal: CityOf reads "pt" from "effectState", and sent earlier, the city
    // would still show the shield.
    DevWorld::ShowCity(player);
}

}  // namespace

void AddWorldHandlers(DevServer& server) {
    server.On("building.done", ShowNewLevel);
    server.Handle("world.enter", EnterWorld);
    server.Handle("world.assign", EnterWorld);
    server.Handle("world.get.detail", TellTileDetail);
    server.Handle("world.get", [](DevPlayer& player, const SFSObject& body) {
        return WorldView(player, body, {body.EnsureGetInt("x"), body.EnsureGetInt("y")})
            .With({{"friend", DevAlliances::FriendshipOf(player)}});
    });
    server.Handle("cross.server.ls", ListKingdoms);
    server.Handle("world.leave.new", [](DevPlayer& player, const SFSObject&) {
        player.Kept.Remove("watches");
        return DevValue::Object();
    });
    server.On("made", [](DevPlayer& player, const DevValue&) {  // so that there is somebody to attack
        if (player.IsNeighbour() && player.Kind != "new") player["effectState"].Remove(beginnersShield);
    });
    // A mark left from his last session would bring him pushes before he opens the map. The old
    // "m" is removed before the early return, or a player without marches would be sent a list of
    // finished ones.
    server.On("login", [](DevPlayer& player, const DevValue&) {
        player.Kept.Remove("watches");
        player["world"].Remove("m");  // the client takes a missing list for an empty one
        // A DevWorld makes all neighbours, for which a login without any march needn't wait.
        if (std::as_const(GroundOf(player))["marches"].Size() == 0) return;
        const DevValue marches = DevWorld(player).MarchesFor(player, {});
        if (marches.Size() > 0) player["world"]["m"] = marches;
    });
}
