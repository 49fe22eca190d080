// The air transfer and the equipment exchange: two planes, or two pieces of their equipment, take over
// each other's growth.

#include "activities/heroes/airtransfer/PlaneGrowth.h"
#include "activities/heroes/equipswitch/StrengthenLevel.h"
#include "airforce/core/AirforceSpec.h"
#include "airforce/core/fittings/TetrisController.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/heroes/SwitchPrices.h"
#include "devserver/features/heroes/AirforceHandlers.h"

namespace {

constexpr int32_t airTransferId = 57145, equipSwitchId = 57226;

// ---- planes ----

// A component's place on the board: "x" is its row and "y" its column, both counted from 1.
bool LiesOnBoard(const TetrisShape& board, const DevValue& component) {
    const auto shape =
        TetrisController::createTetrisComponet(*Tetris_MaterialConfig::GetDataById(component["id"].Int()));
    return shape && std::ranges::all_of(shape->Grids, [&](const TetrisShape::Cell& cell) {
               return board.Has(component["x"].Int() + cell.first - 1, component["y"].Int() + cell.second - 1);
           });
}

// With fewer stars a plane has fewer seats and a smaller board: whatever no longer fits is taken out.
void LeaveLockedPlaces(DevPlayer& player, const DevValue& plane) {
    const int32_t id = plane["id"].Int(), star = plane["star"].Int();
    const int32_t seats = AirforceSpec::GetStarEffectValue(id, star, GameEffect::PLANE_UNLOCK_DRIVER_VACANCY);
    for (DevValue& pilot : player["pilots"])
        if (pilot["plane_id"].Int() == id && pilot["idx"].Int() >= seats) pilot.Merge({{"plane_id", -1}, {"idx", -1}});
    const auto board = TetrisController::GetTetrisBoardData(
        Tetris_BoardConfig::GetDataByPlane(Air_Force_PlaneConfig::GetDataById(id)->Tetris_Board, star));
    for (DevValue& component : player["air_force_tetris"])
        if (component["plane"].Int() == id && !(board && LiesOnBoard(*board, component)))
            component.Merge({{"plane", -1}, {"x", 0}, {"y", 0}});
}

bool IsAtWork(const DevValue& plane) { return plane["s"].Int() != 0 || plane["es"].Bool(); }  // it guards or marches

bool IsFullyGrown(const DevValue& plane) {
    const auto highest = Plane_UpstarConfig::GetLineDataByIDAndStar(plane["id"].Int(), AIR_PLANE_STAR_MAX);
    return plane["star"].Int() >= AIR_PLANE_STAR_MAX && plane["level"].Int() >= highest->Max_Lv;
}

// Planes in "ori_air_ids" can pass their growth on, to those in "air_ids". One in both lists only receives.
bool CanTransfer(const DevValue& terms, const DevValue& grown, const DevValue& other) {
    return terms["ori_air_ids"].Contains(grown["id"]) && !terms["air_ids"].Contains(grown["id"]) &&
           terms["air_ids"].Contains(other["id"]) && !IsAtWork(grown) && !IsAtWork(other) && IsFullyGrown(grown);
}

DevValue TransferPlanes(DevPlayer& player, const SFSObject& body) {
    DevValue& terms = ActivityState(player, airTransferId);
    DevValue &grown = PlaneOf(player, body, "o_air_id"), &other = PlaneOf(player, body, "n_air_id");
    RefuseUnless(CanTransfer(terms, grown, other));
    RefuseUnless(terms["r_num"].Int() > 0, "rts_personal_boss_nocount");

    const bool isPerfect = body.EnsureGetInt("type") == 2;  // the equipment's request says 1
    const int32_t item = terms[isPerfect ? "s_item" : "n_item"].Int();
    player.Take({DevReward::ById(item, terms[isPerfect ? "s_count" : "n_count"].Int())});
    terms["r_num"] -= 1;
    // Only levels and stars change places: what a plane had gained towards its next level is lost.
    const auto growthOf = [rate = isPerfect ? 100 : terms["n_percent"].Double()](const DevValue& plane) {
        const auto growth = AirTransfer::PlaneGrowth{plane["level"].Int(), plane["star"].Int()}.TakenOver(rate);
        return DevValue{{"level", growth.Level}, {"star", growth.Star}, {"exp", 0}};
    };
    const DevValue ofGrown = growthOf(grown);
    grown.Merge(growthOf(other));
    other.Merge(ofGrown);
    LeaveLockedPlaces(player, grown);
    LeaveLockedPlaces(player, other);
    return terms.Only({"r_num", "a_num"})
        .With(RecountPlanes(player))
        .With({{"air_force_tetris", player["air_force_tetris"]},
               {"pilots", player["pilots"]},
               {"gold", player.Gold()},
               {"item", DevReward::ById(item, 1).Type == EnumRewardType::R_GOODS ? player.Item(item) : DevValue()}});
}

// ---- their equipment ----

DevValue SwitchPieces(DevPlayer& player, const SFSObject& body) {
    DevValue &terms = ActivityState(player, equipSwitchId), &pieces = player["airForceEquips"];
    DevValue &first = pieces.Get("uuid", body.EnsureGetUtfString("m_id")),
             &second = pieces.Get("uuid", body.EnsureGetUtfString("h_id"));
    RefuseUnless(&first != &second && first["color"] == second["color"]);
    for (const DevValue* piece : {&first, &second})
        RefuseUnless((*piece)["plane"].Int() == -1 && terms["equips"].Contains((*piece)["id"].Text()));

    const bool isPerfect = body.EnsureGetInt("type") == 1;
    const DevValue itemsLeft = PaySwitch(player, terms, isPerfect);
    const double rate = isPerfect ? 100 : terms["p"].Double();
    // How far they are refined changes, too: above its cap, a piece could neither be strengthened nor refined any more.
    const auto strengtheningOf = [rate](const DevValue& piece) {
        return DevValue{{"s_level", EquipSwitch::LevelTakenOver(piece["s_level"].Int(), rate)},
                        {"s_b_l", piece["s_b_l"].Int()}};
    };
    const DevValue ofFirst = strengtheningOf(first);
    first.Merge(strengtheningOf(second));
    second.Merge(ofFirst);
    return {{"es", DevValue::List({first, second})}, {"ra", itemsLeft}, {"n", terms["t"]}};
}

}  // namespace

void AddPlaneSwitchHandlers(DevServer& server) {
    server.Handle("get.air.transfer.info",
                  [](DevPlayer& player, const SFSObject&) { return ActivityState(player, airTransferId); });
    server.Handle("user.air.transfer", TransferPlanes);
    server.Handle("air.force.equip.exchange.panel",
                  [](DevPlayer& player, const SFSObject&) { return ActivityState(player, equipSwitchId); });
    server.Handle("air.force.equip.exchange.handle", SwitchPieces);
}
