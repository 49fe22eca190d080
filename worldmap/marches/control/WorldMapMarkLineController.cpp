/*
 * Draws a line on the big map from the city of the alliance's leader to the rally point, with a
 * mark at its far end. When the map comes to front on a battlefield that passes the checks, it
 * subscribes to both points, and each change rebuilds line and mark from the current values.
 * Sending the map to back ends the subscriptions and drops both objects.
 */
#include "worldmap/marches/control/WorldMapMarkLineController.h"

#include "alliance/core/AllianceSystem.h"
#include "login/session/SessionSystem.h"
#include "scene/properties/looks/MarchLineProperty.h"
#include "worldmap/core/WorldMapNavigateController.h"
#include "worldmap/marches/render/MarchRoute.h"
#include "worldmap/scene/BigMapLayer.h"

void WorldMapMarkLineController::OnBringToFront() {
    // Clears first, so that coming to front twice in a row doesn't leave two sets of
    // subscriptions, and the early returns below leave no old line behind.
    OnSendToBack();
    const Ptr<AllianceSystem> alliance = Systems().Alliance();
    const WorldMapNavigateController& view = mParentSystem.NavigateController();
    if (!alliance || !view.IsLookAtCurrentBattleField()) return;
    const UserSession& session = User();
    if (!session.IsInSelfServer() && !session.IsAllianceArena() && !session.IsToySoldierHq() && !session.IsNationWar())
        return;
    const AllianceModel& ownAlliance = *alliance->AllianceMgr.MyAlliance;
    for (const auto* end : {&ownAlliance.LeaderPoint, &ownAlliance.RallyPoint})
        end->Subscribe({this, &WorldMapMarkLineController::DrawLine}).AddTo(Disposables());
}

void WorldMapMarkLineController::OnSendToBack() {
    Disposables().Clear();
    mLine = nullptr;
    mMark = nullptr;
}

void WorldMapMarkLineController::DrawLine() {
    // Dropped before the checks, so that a rally point that goes back to 0 also removes what was
    // drawn for the old one.
    mLine = nullptr;
    mMark = nullptr;
    const AllianceModel& ownAlliance = *Systems().Alliance()->AllianceMgr.MyAlliance;
    const int64_t markedPlace = ownAlliance.RallyPoint.Value();  // 0: none
    const Ptr<BigMapLayer> map = mParentSystem.TargetLayer;
    if (markedPlace == 0 || !map || !map->MarchLineRoot->Target()) return;

    constexpr Color yellow{1, 235 / 255.0f, 4 / 255.0f, 1};
    const Vector3 start = MarchRoute::EndAt(*map, ownAlliance.LeaderPoint.Value(), EnumTileType::City),
                  end = MarchRoute::EndAt(*map, markedPlace, EnumTileType::Empty);
    mLine = Make<MarchLineProperty>(/*cull=*/true);
    mLine->LoadAndAttach(map->MarchLineRoot->Target());
    mLine->InitMarchLine(start, end, yellow, /*speed=*/1);
    mMark = Make<LineMarkProperty>();
    mMark->LoadAndAttach(map->MarchLineRoot->Target());
    if (const Ptr<Node> mark = mMark->Target()) mark->SetPosition(end);
}
