// The planes' equipment and components, and where they come from. For tickets of the permanent lottery, stones, gold
// for room and the items of identifying, the reply has no new totals: the client subtracts them itself.

#include <set>

#include "airforce/core/AirforceSpec.h"
#include "airforce/core/fittings/TetrisController.h"
#include "config/types/BuildingType.h"
#include "devserver/features/activities/payments/PrivilegeHandlers.h"
#include "devserver/features/city/BuildingHandlers.h"
#include "devserver/features/heroes/AirforceHandlers.h"
#include "engine/core/Random.h"
#include "engine/text/Parse.h"
#include "engine/time/DateTime.h"

namespace {

// The last number is how many draws of the permanent lottery bring one pilot.
constexpr int32_t identifyResetItem = 210741, specialTicket = 210742, componentTicket = 210743, drawsForAPilot = 10;
// The second number limits the room that can be bought, not the pieces themselves.
constexpr int32_t componentsToFuse = 4, maxPieces = 1000;

// The id must have a row in the table, as this is not checked here.
const Air_Force_Equip_2ConfigLine& PieceRow(const DevValue& piece) {
    return *Air_Force_Equip_2Config::GetDataById(piece["id"].Int());
}

// Refers into the player's list, so changes to the result are stored. The key differs because
// strengthening sends the uuid under another name.
DevValue& PieceOf(DevPlayer& player, const SFSObject& body, std::string_view key = "uuid") {
    return player["airForceEquips"].Get("uuid", body.EnsureGetUtfString(key));
}

// "s_level" and "s_b_l": how often it was strengthened and refined. "t": how often it can be identified; "i" and "ri":
// the price of that, and of allowing it once more.
DevValue WholePiece(const DevValue& piece) {
    const auto& row = PieceRow(piece);
    // A missing plane counts as not worn, just like -1.
    const bool isWorn = piece.Has("plane") && piece["plane"].Int() != -1;
    // These are defaults only: what the piece already has is laid over them at the end. So the
    // same function completes a new piece with three fields and a stored one that lacks some.
    return DevValue{{"plane", -1},           {"pos", isWorn ? row.Pos : 0},
                    {"s_level", 0},          {"s_b_l", 0},
                    {"color", row.Color},    {"idt_pool", row.Identification_Pool},
                    {"idt_times", 0},        {"t", row.Identify_Num > 0 ? 1 : 0},
                    {"i", row.Identify_Num}, {"ri", std::to_string(identifyResetItem) + ";1"}}
        .With(piece);
}

// A record describes one thing, so several must be given one by one.
DevValue GivePiece(DevPlayer& player, const DevReward& reward) {
    // The reward's id holds both the kind and the level of strengthening. The count is not looked
    // at, so a reward brings one piece.
    const DevValue piece = {{"uuid", player.NewUuid()},
                            {"id", std::to_string(AirforceSpec::GetAirplaneEquipId(reward.Id))},
                            {"s_level", AirforceSpec::GetAirplaneEquipLevel(reward.Id)}};
    return {{"value", player["airForceEquips"].Add(WholePiece(piece))}};
}

DevValue GiveComponent(DevPlayer& player, const DevReward& reward) {
    // A new component lies in the bag: on no plane and at no place.
    return {{"value",
             player["air_force_tetris"].Add(
                 {{"uuid", player.NewUuid()}, {"id", std::to_string(reward.Id)}, {"plane", -1}, {"x", 0}, {"y", 0}})}};
}

// The pieces that the request lists under this key: each once, and none that a plane wears.
std::vector<DevValue> SparesIn(DevValue& all, const SFSObject& body, std::string_view key) {
    // These are copies, because callers remove the originals from the player's list and go on
    // reading the spares.
    std::vector<DevValue> spares;
    for (const std::string& uuid : body.EnsureGetUtfStringArray(key)) {
        const DevValue& spare = all.Get("uuid", uuid);
        // Without the second check, one uuid listed twice would count as two pieces when fusing,
        // refining or recycling.
        RefuseUnless(spare["plane"].Int() == -1 && !std::ranges::count(spares, spare));
        spares.push_back(spare);
    }
    return spares;
}

// ---- a piece ----

DevValue PutOnPiece(DevPlayer& player, const SFSObject& body) {
    DevValue& piece = PieceOf(player, body);
    const DevValue inBag = {{"plane", -1}, {"pos", 0}};
    // Plane -1 means taking the piece off.
    if (body.EnsureGetInt("plane_id") == -1) {
        piece.Merge(inBag);
    } else {
        // The place on the plane comes from the piece's row and not from the request, so a piece
        // cannot be put where it does not belong.
        const DevValue place = {{"plane", PlaneOf(player, body)["id"]}, {"pos", PieceRow(piece).Pos}};
        // Whatever holds that place goes back to the bag. If the piece is already there, it is
        // taken off here as well, so the merge with its new place must come after this loop.
        for (DevValue& other : player["airForceEquips"])
            if (other["plane"] == place["plane"] && other["pos"] == place["pos"]) other.Merge(inBag);
        piece.Merge(place);
    }
    // The whole list is sent, as the piece that had the place may have changed too.
    return RecountPlanes(player).With({{"airForceEquip", player["airForceEquips"]}});
}

// Rows are counted from 1, so a piece refined twice looks for row 3. The result is empty once it
// is fully refined.
auto NextRefining(const DevValue& piece) {
    return Air_Force_Equip_Strengthen_BreakthroughConfig::GetDataById(piece["s_b_l"].Int() + 1);
}

// The price of a step is that of the level it starts from: from 3 to 5 it adds the costs at levels
// 3 and 4. Equal levels cost nothing.
int64_t SteelFor(const DevValue& piece, int32_t from, int32_t to) {
    int64_t steel = 0;
    for (int32_t level = from; level < to; ++level) steel += AirforceSpec::GetStrengthenCost(PieceRow(piece), level);
    return steel;
}

DevValue StrengthenPiece(DevPlayer& player, const SFSObject& body) {
    DevValue& piece = PieceOf(player, body, "equip_uuid");
    // A piece can be strengthened up to the level at which its next refining is due, and must be
    // refined to go on. After the last refining the table's own maximum holds.
    const int32_t cap = NextRefining(piece)
                            ? NextRefining(piece)->Level
                            : Air_Force_Equip_Strengthen_BreakthroughConfig::GetRefineStrengthenMaxLevel();
    // A request for too many levels is cut down: with a cap of 20, at level 17, a request for 10
    // gives 3. Anything below 1 counts as 1.
    const int32_t level = piece["s_level"].Int(), levels = std::min(std::max(body.EnsureGetInt("t"), 1), cap - level);
    // At the cap no levels are left. Refused before any steel is taken.
    RefuseUnless(levels > 0, "airforce_at_limit");
    player.Take({DevReward::Goods(ITEM_AIRFORCE_EQUIP_STRENGTHEN_ITEM, SteelFor(piece, level, level + levels))});
    piece["s_level"] += levels;
    return RecountPlanes(player).With({{"equip", piece}, {"item", player.Item(ITEM_AIRFORCE_EQUIP_STRENGTHEN_ITEM)}});
}

DevValue& PieceToRefine(DevPlayer& player, const SFSObject& body) {
    DevValue& piece = PieceOf(player, body);
    // There must be another refining, and the piece must have reached its level. Both ways of
    // refining start with this check.
    RefuseUnless(NextRefining(piece) && piece["s_level"].Int() >= NextRefining(piece)->Level);
    return piece;
}

DevValue RefineWithCopies(DevPlayer& player, const SFSObject& body) {
    DevValue& piece = PieceToRefine(player, body);
    const std::vector<DevValue> copies = SparesIn(player["airForceEquips"], body, "materials");
    // The number must fit exactly, so surplus copies are refused and not swallowed.
    RefuseUnless(std::ssize(copies) == NextRefining(piece)->Neednum);
    // A piece in the bag could be listed as its own material, so its uuid is compared as well as
    // its kind. All copies are checked before the first is removed.
    for (const DevValue& copy : copies) RefuseUnless(copy["id"] == piece["id"] && copy["uuid"] != piece["uuid"]);
    for (const DevValue& copy : copies) player["airForceEquips"].RemoveWhere("uuid", copy["uuid"]);
    piece["s_b_l"] += 1;
    return {{"equip", piece}};
}

DevValue RefineWithTool(DevPlayer& player, const SFSObject& body) {
    DevValue& piece = PieceToRefine(player, body);
    // The price is listed under the number of the refining to come. Only the first pair is used,
    // and its count is multiplied for the piece: 2 with a coefficient of 3 costs 6.
    const auto [tool, count] = ParsePairs(player["a_f_s_b"].Get("id", piece["s_b_l"].Int() + 1)["c_i"].Text()).at(0);
    player.Take({DevReward::Goods(tool, count * PieceRow(piece).Cost_Item_Coefficient)});
    piece["s_b_l"] += 1;
    return {{"equip", piece}, {"item_info", player.Item(tool)}};
}

DevValue IdentifyPiece(DevPlayer& player, const SFSObject& body) {
    DevValue& piece = PieceOf(player, body);
    const auto pool = Airforce_Equip_Identification_PoolConfig::GetDataById(piece["idt_pool"].Int());
    // Pieces without a pool cannot be identified. The others can until "idt_times" reaches "t".
    RefuseUnless(pool && piece["idt_times"].Int() < piece["t"].Int());
    player.Take({DevReward::Goods(ITEM_AIRFORCE_EQUIP_IDENTIFY_ITEM, piece["i"].Int())});
    // A copy, since the table itself must not be shuffled.
    std::vector<int32_t> lines = pool->Effect_Pool;
    Random::Shuffle(lines);
    // Lines with the same effect count once, and the first in the shuffled order wins. So the
    // piece gets different effects, and fewer than its number if the pool has not enough of them.
    std::set<int32_t> effects;
    // A new identification replaces the earlier lines and does not add to them.
    piece["idts"] = DevValue::List();
    for (int32_t id : lines) {
        if (std::ssize(effects) >= PieceRow(piece).Identify_Num) break;
        const bool isNew = effects.insert(Airforce_Equip_Identification_BaseConfig::GetDataById(id)->Effect_Id).second;
        if (isNew) piece["idts"].Add(std::to_string(id));
    }
    piece["idt_times"] += 1;
    // The planes are counted anew because each identified line adds to the power in
    // PowerOfFittings.
    return RecountPlanes(player).With({{"equip", piece}});
}

DevValue AllowIdentifyingAgain(DevPlayer& player, const SFSObject& body) {
    DevValue& piece = PieceOf(player, body);
    // Refused while there is nothing to reset, so the item is not wasted. The lines found before
    // stay until the next identification.
    RefuseUnless(piece["idt_times"].Int() > 0);
    player.Take({DevReward::Goods(identifyResetItem, 1)});
    piece["idt_times"] = 0;
    return {{"equip", piece}};
}

DevValue RecyclePieces(DevPlayer& player, const SFSObject& body) {
    const std::vector<DevValue> pieces = SparesIn(player["airForceEquips"], body, "uuids");
    int64_t tokens = 0, steel = 0;
    for (const DevValue& piece : pieces) {
        const int32_t quality = PieceRow(piece).Color;
        // A piece of quality 3 gives 18 tokens and one of quality 5 gives 50.
        tokens += 2 * quality * quality;
        // Half the steel spent on strengthening comes back, rounded down for each piece: quality 4
        // with 101 steel spent gives 20 + 50 = 70.
        steel += 5 * quality + SteelFor(piece, 0, piece["s_level"].Int()) / 2;
    }
    const DevRewards yield{DevReward::Goods(ITEM_AIRFORCE_EQUIP_EXCHANGE_ITEM, tokens),
                           DevReward::Goods(ITEM_AIRFORCE_EQUIP_STRENGTHEN_ITEM, steel)};
    DevValue goods = DevValue::List();
    for (const DevReward& each : yield)
        goods.Add({{"item_id", std::to_string(each.Id)}, {"num", static_cast<int32_t>(each.Count)}});
    // The preview ends here, before anything changes, and so shows the very sums that recycling
    // gives.
    if (body.EnsureGetBool("preview")) return {{"goods", goods}};
    for (const DevValue& piece : pieces) player["airForceEquips"].RemoveWhere("uuid", piece["uuid"]);
    player.Give(yield);
    return {{"goods", goods}, {"airForceEquip", player["airForceEquips"]}};
}

// ---- components ----

template <class Table>
DevRewards PrizesOfQuality(EnumRewardType type, int32_t minQuality, int32_t maxQuality) {
    // Both ends of the range count. The table's rows need a "Color" and an "Id".
    DevRewards prizes;
    for (const auto& row : Table::DataList())
        if (row.Color >= minQuality && row.Color <= maxQuality) prizes.emplace_back(type, 1, row.Id);
    return prizes;
}

// Without a second number the range goes up to quality 5, so PiecePrizes(4) means qualities 4 and
// 5.
DevRewards PiecePrizes(int32_t minQuality, int32_t maxQuality = 5) {
    return PrizesOfQuality<Air_Force_Equip_2Config>(EnumRewardType::R_AirforceEquip, minQuality, maxQuality);
}
DevRewards ComponentPrizes(int32_t minQuality, int32_t maxQuality = 5) {
    return PrizesOfQuality<Tetris_MaterialConfig>(EnumRewardType::R_AirTetrisComponet, minQuality, maxQuality);
}
DevReward DrawPrize(const DevRewards& prizes) {
    // Each prize in the list is equally likely, whatever its quality. For an empty list, at()
    // throws.
    return prizes.at(Random::Range(0, static_cast<int32_t>(prizes.size())));
}

DevValue BuildBoard(DevPlayer& player, const SFSObject& body) {
    const DevValue& plane = PlaneOf(player, body, "plane");
    const auto board = TetrisController::GetTetrisBoardData(Tetris_BoardConfig::GetDataByPlane(
        Air_Force_PlaneConfig::GetDataById(plane["id"].Int())->Tetris_Board, plane["star"].Int()));
    // The layout is tried on a copy, which is stored at the end, so a refused one leaves the old
    // board as it was.
    DevValue components = player["air_force_tetris"];
    // The request holds the whole board, so it is cleared first. Components that the request does
    // not list stay in the bag.
    for (DevValue& component : components)
        if (component["plane"] == plane["id"]) component.Merge({{"plane", -1}, {"x", 0}, {"y", 0}});
    std::set<TetrisShape::Cell> taken;
    for (const SFSObject& place : body.GetSFSArray("tetris").Objects()) {
        DevValue& component = components.Get("uuid", place.EnsureGetUtfString("uuid"));
        const auto shape =
            TetrisController::createTetrisComponet(*Tetris_MaterialConfig::GetDataById(component["id"].Int()));
        // The plane was cleared above, so a component that is on it now has already been placed by
        // this same request. One from another plane is allowed and moves over.
        RefuseUnless(board && shape && component["plane"] != plane["id"], "airforce_bad_layout");
        // A shape's cell is counted from the component's place: at x = 2, its row 3 lies on row 4
        // of the board. In "taken" the sums are one higher, which does no harm because they are
        // compared only with each other.
        const int32_t x = place.EnsureGetInt("x"), y = place.EnsureGetInt("y");
        for (const auto& [row, column] : shape->Grids)  // cells and places count from 1
            RefuseUnless(board->Has(x + row - 1, y + column - 1) && taken.emplace(x + row, y + column).second,
                         "airforce_bad_layout");
        component.Merge({{"plane", plane["id"]}, {"x", x}, {"y", y}});
    }
    player["air_force_tetris"] = components;
    return RecountPlanes(player);
}

DevValue FuseComponents(DevPlayer& player, const SFSObject& body) {
    const std::vector<DevValue> spares = SparesIn(player["air_force_tetris"], body, "uuids");
    // The number must be a multiple of four, and an empty list is refused although it is one, too.
    // Eight components become two.
    RefuseUnless(!spares.empty() && spares.size() % componentsToFuse == 0);
    for (const DevValue& spare : spares) player["air_force_tetris"].RemoveWhere("uuid", spare["uuid"]);
    // The new components are drawn from quality 3 up, whatever the quality of those fused.
    DevRewards fused;
    while (fused.size() < spares.size() / componentsToFuse) fused.push_back(DrawPrize(ComponentPrizes(3)));
    return {{"reward", player.Give(fused)}};
}

// ---- lotteries, the store and the bag ----

// As on the client, one free place is enough, even for ten draws.
void CheckRoomForPieces(DevPlayer& player) {
    // GivePiece does not look at the room, so callers must check it before they take a payment.
    RefuseUnless(player["airForceEquips"].Size() < player["air_equip_sapce"].Int(), "airforce_bag_full");
}

DevValue PermanentLottery(DevPlayer& player) {
    // The first number is how many draws have been made since the last pilot, from 0 to 9.
    return {{"lottery_times", player.Kept["airforce"]["draws"].Int()},
            {"lottery_cfg_times", drawsForAPilot},
            {"next_free", player["next_free"]}};
}

// The special lotteries begin anew every third day.
DevValue TellLotteries(DevPlayer& player, const SFSObject&) {
    constexpr int64_t round = 3 * DateTime::Day;
    const auto schedule = [&](int32_t ticket, const DevRewards& prizes) -> DevValue {
        // The end comes from the clock alone, so nothing is stored for it: on day 7, 7 / 3 is 2,
        // and the round ends on day 9.
        return {{"item_id", std::to_string(ticket)},
                {"et", (player.Now() / round + 1) * round},
                {"reward", AsShortRecords(prizes)}};
    };
    // These lists match what is drawn: DrawPieces takes qualities 2 to 5 in two groups, and
    // DrawScheduled uses the same calls as here.
    return PermanentLottery(player).With({{"lottery_reward", AsShortRecords(PiecePrizes(2))},
                                          {"equip_schedule", schedule(specialTicket, PiecePrizes(4))},
                                          {"tetris_schedule", schedule(componentTicket, ComponentPrizes(2))}});
}

// Every tenth draw brings a pilot, too.
DevValue DrawPieces(DevPlayer& player, const SFSObject& body) {
    const int32_t times = body.EnsureGetInt("times");
    RefuseUnless(times >= 1 && times <= 10);
    CheckRoomForPieces(player);
    // Only a single draw can be free. For more, "free" is not even read, and tickets are taken.
    if (times == 1 && body.EnsureGetBool("free")) {
        RefuseUnless(player["next_free"].Long() / 1000 <= player.Now() / 1000);  // the client counts whole seconds
        // The next free draw is a day from now, not from when this one became due.
        player["next_free"] = player.Now() + DateTime::Day;
    } else {
        player.Take({DevReward::Goods(ITEM_AIRFORCE_EQUIP_LOTTERY_CARD, times)});
    }
    DevRewards prizes, extra;
    DevValue& draws = player.Kept["airforce"]["draws"];
    for (int32_t i = 0; i < times; ++i) {
        // About one draw in eight brings quality 4 or 5, the others 2 or 3.
        prizes.push_back(DrawPrize(Random::Range(0, 8) == 0 ? PiecePrizes(4) : PiecePrizes(2, 3)));
        // The count goes on from one request to the next. If it stands at 7, five draws make it 8,
        // 9, 0, 1 and 2, and the third brings the pilot.
        draws = (draws.Int() + 1) % drawsForAPilot;
        if (draws.Int() == 0)
            extra.emplace_back(EnumRewardType::R_AirplanePilot, 1,
                               PilotConfig::LineAt(Random::Range(0, PilotConfig::DataCount()))->Id);
    }
    // Read after the draws, so the reply has the new count and the new free time.
    return PermanentLottery(player).With(
        {{"lottery_reward", player.Give(prizes)}, {"extra_reward", player.Give(extra)}});
}

DevValue DrawScheduled(DevPlayer& player, const SFSObject& body) {
    const bool isForPieces = body.EnsureGetInt("type") == 1;
    const int32_t ticket = isForPieces ? specialTicket : componentTicket;
    // Components have no limit of room here. For pieces, the room is checked before the ticket is
    // taken.
    if (isForPieces) CheckRoomForPieces(player);
    player.Take({DevReward::Goods(ticket, 1)});
    return {{"reward", player.Give({DrawPrize(isForPieces ? PiecePrizes(4) : ComponentPrizes(2))})},
            {"item", player.Item(ticket)}};
}

DevValue BuyAtBlackMarket(DevPlayer& player, const SFSObject& body) {
    const int32_t id = body.EnsureGetInt("item_id"), count = body.EnsureGetInt("item_count");
    // The price and the level needed come from the stored offer and not from the request.
    const DevValue offer = player.Stored("air.force.equip.shop.open")["goods"].Get("item_id", id);
    const bool isPiece = AirforceSpec::IsAirplaneEquip(id);
    const DevValue* table = StandingBuilding(player, EnumBuildingType::MODEL_TABLE);
    // Without the building his level counts as 0, which is enough only for offers that need none.
    // A count below 1 would make the price zero or negative.
    RefuseUnless(count > 0 && (table ? (*table)["level"].Int() : 0) >= offer["b_lv"].Int());
    if (isPiece) CheckRoomForPieces(player);
    player.Take({DevReward::Goods(ITEM_AIRFORCE_EQUIP_EXCHANGE_ITEM, offer["cost"].Long() * count)});
    // Pieces are given as separate rewards, since GivePiece makes one for each; plain goods come
    // as one reward with a count. The round brackets matter: they make a list of "count" equal
    // rewards.
    return {{"goods", player.Give(isPiece ? DevRewards(count, DevReward::ById(id, 1))
                                          : DevRewards{DevReward::Goods(id, count)})}};
}

DevValue BuyRoomForPieces(DevPlayer& player, const SFSObject&) {
    // The room after the purchase must fit the limit: from 990 places, 10 more are allowed, but 11
    // are not.
    const int32_t places = player["air_equip_sapce"].Int() + player["air_equip_buy_space_num"].Int();
    RefuseUnless(places <= maxPieces, "airforce_at_limit");
    player.Take({{EnumRewardType::R_GOLD, player["air_equip_space_gold"].Long()}});
    player["air_equip_sapce"] = places;
    return DevValue::Object();
}

}  // namespace

// Brings the refinings of a piece into line with its level. If they are due at levels 10 and 20, a
// piece of level 15 gets one. At exactly level 10 it gets none, since StrengthenPiece lets an
// unrefined piece reach that level.
void RefineForItsLevel(DevValue& piece) {
    while (NextRefining(piece) && piece["s_level"].Int() > NextRefining(piece)->Level) piece["s_b_l"] += 1;
}

int64_t PowerOfFittings(DevPlayer& player, int32_t planeId) {
    int64_t power = 0;
    for (DevValue& piece : player["airForceEquips"]) {
        // A missing colour marks a piece that has not been completed yet. The completed piece is
        // stored, so this happens once, and the sum below can rely on its fields.
        if (!piece.Has("color")) piece = WholePiece(piece);  // the files have only the minimum
        if (piece["plane"].Int() == planeId)
            power += PieceRow(piece).Color * (100 + 10 * piece["s_level"].Int()) + 100 * piece["idts"].Size();
    }
    // A piece of quality 4 at level 10 with 3 identified lines counts 4 * 200 + 300 = 1100; a
    // component of quality 3 counts 240.
    for (const DevValue& component : player["air_force_tetris"])
        if (component["plane"].Int() == planeId)
            power += 80 * Tetris_MaterialConfig::GetDataById(component["id"].Int())->Color;
    return power;
}

std::vector<const DevValue*> PiecesOn(DevPlayer& player, const DevValue& plane) {
    std::vector<const DevValue*> pieces;
    // A plane whose type differs from its id is lent. Its pieces come from a list of their own and
    // all count, while for his own planes only the pieces they wear do.
    const bool isLent = TypeOfPlane(plane) != plane["id"].Int();
    // The pointers returned lead into the player's data, so they hold only until that list
    // changes.
    const DevValue& lord = std::as_const(player.Data);
    for (const DevValue& piece : (isLent ? lord["experience_plane"] : lord)["airForceEquips"])
        if (isLent || piece["plane"] == plane["id"]) pieces.push_back(&piece);
    return pieces;
}

namespace {

double EffectOfPiece(DevPlayer& player, const DevValue& piece, GameEffect effect) {
    const auto& row = PieceRow(piece);
    // The order matters. The privilege raises only the piece's own effect; then the identified
    // lines are added, and strengthening raises the sum of both. Without a privilege, 10 from the
    // piece and 3 from its lines make 19.5 when strengthening adds a half.
    double plain = row.EffectDict.Get(effect);
    if (plain > 0 && Air_Force_Equip_SerieConfig::GetDataBySerie(row.Serie))  // others gain nothing
        plain *= 1 + PrivilegeOfEquipment(player, row.Id) / 100;
    for (const DevValue& id : piece["idts"])
        if (const auto line = Airforce_Equip_Identification_BaseConfig::GetDataById(id.Int());
            line && GameEffect{line->Effect_Id} == effect)
            plain += line->Effect_Num;
    return plain * (1 + AirforceSpec::GetAfEquipStrengthenEffectAdd(row, piece["s_level"].Int()));
}

// What several pieces of one series add, raised by the plane's stars.
double EffectOfSeries(const std::vector<const DevValue*>& pieces, GameEffect effect, float starGain) {
    // Tiers add up and do not replace each other: with four pieces and tiers of 5 for two and 10
    // for four, the series gives 15, and with a star gain of 0.2 it gives 18.
    std::map<std::string_view, int32_t> piecesOfSeries;
    for (const DevValue* piece : pieces) ++piecesOfSeries[PieceRow(*piece).Serie];
    double sum = 0;
    for (const auto& [name, count] : piecesOfSeries)
        if (const auto series = Air_Force_Equip_SerieConfig::GetDataBySerie(name))
            for (const auto& [needed, tier] : series->NumToEffectDict)
                if (count >= needed) sum += tier.Get(effect) * (1 + starGain);
    return sum;
}

}  // namespace

double EffectOfFittings(DevPlayer& player, const DevValue& plane, GameEffect effect) {
    const std::vector<const DevValue*> pieces = PiecesOn(player, plane);
    // The stars raise only what the series add, not the pieces or the components.
    const float starGain = AirforceSpec::GetPlaneStarAddValue(TypeOfPlane(plane), plane["star"].Int(),
                                                              AirforceSpec::EnumPlaneStarEffectType::PlaneSuit);
    double sum = 0;
    for (const DevValue* piece : pieces) sum += EffectOfPiece(player, *piece, effect);
    // The series need all the pieces at once, as their tiers depend on how many are worn, so they
    // cannot be added inside the loop above.
    sum += EffectOfSeries(pieces, effect, starGain);
    for (const DevValue& component : player["air_force_tetris"])
        if (component["plane"] == plane["id"])
            sum += Tetris_MaterialConfig::GetDataById(component["id"].Int())->EffectDict.Get(effect);
    return sum;
}

void AddPlaneEquipmentHandlers(DevServer& server) {
    server.Handle("puton.air.force.equips", PutOnPiece);
    server.Handle("air.equips.strengthen", StrengthenPiece);
    server.Handle("air.equips.strengthen.breakthrough", RefineWithCopies);
    server.Handle("air.equips.item.strengthen.breakthrough", RefineWithTool);
    server.Handle("air.force.equip.identify", IdentifyPiece);
    server.Handle("air.force.equip.reset.identify", AllowIdentifyingAgain);
    server.Handle("resolve.air.force.equip.batch", RecyclePieces);

    server.Handle("airforce.build.tetris", BuildBoard);
    server.Handle("resolve.air.force.tetris.batch", FuseComponents);
    // Shows the same qualities that FuseComponents draws from; the two must be changed together.
    server.Handle("resolve.air.force.tetris.reward.pool", [](DevPlayer&, const SFSObject&) -> DevValue {
        return {{"reward", AsShortRecords(ComponentPrizes(3))}};
    });

    server.Handle("get.equips.sell.info", TellLotteries);
    server.Handle("air.equips.lottery", DrawPieces);
    server.Handle("air.equips.schedule.lottery", DrawScheduled);
    server.Handle("air.force.equip.shop.buy", BuyAtBlackMarket);
    server.Handle("buy.air.force.equip.space", BuyRoomForPieces);

    // Prizes of these two types become pieces and components only through these calls, so the
    // lotteries, the fusing and the store above depend on them.
    server.OnGive(EnumRewardType::R_AirforceEquip, GivePiece);
    server.OnGive(EnumRewardType::R_AirTetrisComponet, GiveComponent);
}
