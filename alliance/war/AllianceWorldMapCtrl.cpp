/*
 * Carries the leader's rally mark to the server and back, and takes a city move from the question
 * for a free place to the map itself. SendAlliancePointFindCommand asks the server, OnPointFound
 * settles how the move is paid, and the move starts once the map has been entered. GoToWorldType
 * holds that choice between reply and arrival. A mark takes a different way: it is sent as a
 * command, while the stored points change when HandleRallyPointPush gets the push.
 */
#include "alliance/war/AllianceWorldMapCtrl.h"

#include "alliance/core/AllianceCommon.h"
#include "city/items/bag/BagItemMgr.h"
#include "config/types/ItemIds.h"
#include "net/Command.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/tools/WorldMapMoveCityController.h"

namespace {

void ToastNoPlace(int32_t op, int64_t target) {
    using enum AllianceWorldMapCtrl::PointToFind;
    // "There is no free place near your alliance. Try..."
    if (op == NearAnybody && target == 0) ToastOf("115427");
    if (op == NearLeader && target == 0) ToastOf("115426");  // "Your leader's city isn't on the map."
    // Live servers may send -1; ours answers 0 whenever it finds no place.
    if (op == NearLeader && target == -1) ToastOf("115425");  // "There is no free place near your leader. Try..."
}

}  // namespace

// A location of 0 takes the mark away, which fits HandleRallyPointPush, where anything below 1
// counts as no mark.
void AllianceWorldMapCtrl::RequestMarkLineOnMap(int64_t locationId) {
    Command("leader.rally.point").PutInt("rallyPoint", static_cast<int32_t>(locationId)).Waiting().Send();
}

void AllianceWorldMapCtrl::HandleRallyPointPush(int64_t leaderPoint, int64_t rallyPoint) {
    Alliances::Mine().LeaderPoint.SetValue(leaderPoint);
    Alliances::Mine().RallyPoint.SetValue(rallyPoint);
    // Both points are stored before this return, so a removed mark still replaces the old one. It
    // just isn't announced.
    if (rallyPoint < 1) return;
    const RapidVector2Int place = WorldMapSpec::LocationIdToLogicPosition(rallyPoint);
    // "Your leader has marked a place for all: {0}:{1}"
    UIManager::CreateAnnounceToast(Lang::GetString("115514", place.x, place.y));
}

void AllianceWorldMapCtrl::SendAlliancePointFindCommand(int32_t op) {
    const auto onReply = [this, op](const SFSObject& reply) { OnPointFound(reply, op); };
    Command("al.point.find").PutInt("op", op).LeadsOn().Send({this, onReply});
}

void AllianceWorldMapCtrl::OnPointFound(const SFSObject& reply, int32_t op) {
    if (!reply.ContainsKey("targetPoint")) return;
    const int64_t target = reply.EnsureGetLong("targetPoint");
    if (target <= 0) return ToastNoPlace(op, target);
    // Without a relocator in the bag the move costs gold, whatever op is. With one, op decides
    // between the two kinds of alliance move.
    if (!Bag().IsEnoughItemCount(ItemIds::AllianceRelocator, 1))
        GoToWorldType = EnumGoToWorldType::MoveCityWithGold;
    else
        GoToWorldType = op == NearLeader ? EnumGoToWorldType::AllianceMoveCity2 : EnumGoToWorldType::AllianceMoveCity1;

    const RapidVector2Int place = WorldMapSpec::LocationIdToLogicPosition(target);
    UIManager::BackToUIMain();
    // The place is copied because this function has ended by the time the map is entered.
    // GoToWorldType is read on arrival.
    const auto onArrived = [this, place] {
        Systems().WorldMap()->MoveCityController().MoveCityInCurrentBattleField(place, GoToWorldType);
    };
    Systems().WorldMap()->EnterWorldWithCheck(place.x, place.y, /*autoClick=*/false, {this, onArrived});
}
