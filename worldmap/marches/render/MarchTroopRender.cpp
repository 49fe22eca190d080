/*
 * Moves the troop of one march along its route and shows its body only while it is in view.
 * Refresh takes in a changed march: it works out the category, the look and the route, restarts
 * only what differs from the last look, and ends in TickMove. TickMove sets the position for the
 * given time and makes or drops the body; once a fight is over it goes back through Refresh to
 * send the troop on. Selecting the troop opens its panel, makes the view follow it and captures
 * the next press.
 */
#include "worldmap/marches/render/MarchTroopRender.h"

#include "engine/world/Collider.h"
#include "foundation/utils/time/TimeHelper.h"
#include "player/config/DataConfigModel.h"
#include "scene/core/SceneSystem.h"
#include "scene/layers/UIViewLayer.h"
#include "ui/main/HudView.h"
#include "worldmap/march_views/MarchArmyHud.h"
#include "worldmap/marches/TileSpecs.h"
#include "worldmap/scene/BigMapLayer.h"
#include "worldmap/singlepvp/SinglePVPClouds.h"

namespace {

constexpr float attackDistance = 1.5f;  // fighters keep this far from their target
constexpr int64_t fightMs = 5000;       // after its StartTime, when it has left its target already

// Null while there is no UI layer.
Ptr<SingleTouchInputHandlerProperty> MapPresses() {
    const Ptr<UIViewLayer> views = LayerFinderProperty<UIViewLayer>::TryFindLayer();
    return views ? views->Inputfilter().PressInputProperty.Raw() : nullptr;
}

}  // namespace

MarchTroopRender::MarchTroopRender(MarchStage stage, Ref<MarchQueueEntry> march)
    : WorldmapTouchable(Scenes()), mStage(std::move(stage)), mMarch(std::move(march)) {}

void MarchTroopRender::OnMade() {
    mRoot = Node::Create("March:" + mMarch->Uuid, mStage.TroopRoot);
    // The collider sits on the root and not on the body, so it outlasts the bodies that come and
    // go with the view.
    AddAndCommitColliders({Ref<Collider>(mRoot->Add<SphereCollider>())});
}

// Deselecting comes first, as it closes the panel and gives back the captured press. The body goes
// before the root that it hangs under.
void MarchTroopRender::Dispose() {
    SetSelected(false);
    WorldmapTouchable::Dispose();
    ShowBody(false);
    Destroy(mRoot);
}

void MarchTroopRender::Refresh() {
    const DefaultTileSpec& spec = *TileSpecManager::GetSpecByTileType(mMarch->DstTileType);
    const int64_t now = TimeHelper::GetWorldTimestampInMilliSec();
    MarchTroopRenderFactory::CalcMarchTroopRenderCategory(*mMarch);
    // Needs the category from the line above. mLook has to be new before LayRoute, ShowBody and
    // ShowState run, since they read it.
    const Look lastLook =
        std::exchange(mLook, {mMarch->TroopCategory, mMarch->HasAirplane(), mMarch->MarchState, HasToFight(now)});
    mIsDrawn = mLook.isFighting || spec.GetMarchIndicatorFragments(*mMarch) & EnumMarchIndicatorFragment::MarchTroops;
    LayRoute();

    // These two pick the body's class, so the old body can't be kept. TickMove below makes the new
    // one if the troop is in view.
    if (lastLook.category != mLook.category || lastLook.hasPlane != mLook.hasPlane) ShowBody(false);
    // With an equal look, as when only the EndTime changed, the route is laid again but
    // animations, shots and sound are left alone.
    if (lastLook != mLook) {
        ShowState();
        if (!mLook.isFighting) MarchTroopRenderFactory::PlayMarchAudio(*mMarch);
    }
    TickMove(now);
}

void MarchTroopRender::LayRoute() {
    auto [from, to] = MarchRoute::EndsOf(*mStage.World.TargetLayer, *mMarch);  // shortened below
    // Troops that stay aren't drawn: who fights is on his way from there already, home or on to the next place.
    const bool leavesEnemy = mLook.isFighting || mMarch->MarchState == EnumMarchState::StateReturn;
    mForward = (to - from).Normalized();
    // The full end of the route, before it is shortened: shots go to the target and not to where
    // the fighters stop.
    mEnemy = leavesEnemy ? from : to;

    if (mMarch->MarchState == EnumMarchState::StateExplore) {
        from = to;
    } else if (mLook.category == EnumMarchTroopCategory::DefaultBattle) {
        // On a way of 10, attackers stop at 8.5, and those leaving start 1.5 from the enemy. On a
        // way of 2, which isn't more than 3, attackers go from 0 to 1.5, and those leaving start
        // at 0.5. At exactly 3 both rules give the same point.
        const Vector3 step = mForward * attackDistance;
        const bool isFar = Distance(from, to) > 2 * attackDistance;  // to a near target they go just one step
        if (leavesEnemy)
            from = isFar ? from + step : to - step;
        else
            to = isFar ? to - step : from + step;
    }
    mRoute = {from, to, Tuning().WorldMarchtime.K5};

    // The route of a fighting troop already leads away from the enemy, so it is turned round to
    // face it.
    const Vector3 facing = mLook.isFighting ? mForward * -1.0f : mForward;
    // If both ends are the same place there is no direction, and the troop keeps the one it had.
    if (facing != Vector3()) mRoot->SetForward(facing);
}

float MarchTroopRender::ShareOfWay(int64_t now) const {
    // Holds the troop at the start of its way out, beside the enemy. The clock runs on meanwhile:
    // after a fight of 5 seconds on a march of 50, the share goes on from 0.1.
    if (mLook.isFighting) return 0;
    const int64_t duration = mMarch->EndTime.Value() - mMarch->StartTime;
    // A march without duration counts as arrived. From 1,000 to 5,000 ms, the time 2,000 gives
    // 0.25.
    return duration > 0 ? static_cast<float>(now - mMarch->StartTime) / static_cast<float>(duration) : 1;
}

// A shield over the attacked city ends the fight early.
bool MarchTroopRender::HasToFight(int64_t now) const {
    return now < mMarch->StartTime + fightMs &&
           TileSpecManager::GetSpecByTileType(mMarch->DstTileType)->NeedToFight(*mMarch);
}

void MarchTroopRender::TickMove(int64_t now) {
    if (mLook.isFighting && !HasToFight(now)) {
        mMarch->BattlePlayState = EnumBattlePlayState::Played;
        // Refresh lays the route without the fight and calls TickMove itself, so nothing is left
        // to do here.
        return Refresh();
    }
    const Vector3 place = mRoute.LerpPosition(ShareOfWay(now));
    // Comes before ClearFog, which reads the root's position.
    mRoot->SetPosition(place);

    BigMapLayer& map = *mStage.World.TargetLayer;
    if (mHud && BigMapLayer::IsCovered()) SetSelected(false);  // its panel would lie over the window
    if (IsSelected()) map.MoveFocusToWorldPosition({place.x, place.z});
    ShowBody(mIsDrawn && map.IsLogicPositionInViewport(map.WorldToLogic({place.x, place.z})));
    if (mMarch->MarchMethod == EnumMarchMethodType::MethodSinglePVP && mMarch->IsMine() && mMarch->IsMoving())
        ClearFog();
}

void MarchTroopRender::ShowBody(bool show) {
    if (show == (mBody != nullptr)) return;
    if (show) {
        mBodyRoot = Node::Create("Body", mRoot);
        mBody = MarchTroopRenderFactory::CreateMarchTroopRender(mStage, mMarch, mBodyRoot);
        // Refresh calls ShowState only on a change, so a body that comes into view midway has to
        // be told here what to do.
        ShowState();
    } else {
        mBody = nullptr;  // its models go back to the pool first
        Destroy(mBodyRoot);
    }
}

void MarchTroopRender::ShowState() {
    if (!mBody) return;
    if (mLook.isFighting)
        mBody->Attack(mEnemy);
    else
        mBody->Move();
}

void MarchTroopRender::ClearFog() {
    const RapidVector2Int tile = mStage.World.TargetLayer->WorldToLogic({mRoot->Position().x, mRoot->Position().z});
    mStage.World.SinglePVPCloudController().ScoutAt(*mMarch, tile);
}

// ---- its panel ----

void MarchTroopRender::OnSelectChanged() {
    if (IsSelected())
        CreateMarchHud();
    else
        DestroyMarchHud();
}

void MarchTroopRender::CreateMarchHud() {
    // Without a panel the troop is still selected: the view follows it, and the press is captured
    // all the same.
    if (!BigMapLayer::IsCovered() && mMarch->MarchState != EnumMarchState::StateExplore) {
        mHudView = LayerFinderProperty<UIViewLayer>::TryFindLayer()->CoverLayerHudView();
        mHud = MarchArmyHud::Create(*mHudView, mMarch, this);
    }
    MapPresses()->Capture(Ref<MarchTroopRender>(this));  // the next press, wherever it is, stops following
}

void MarchTroopRender::DestroyMarchHud() {
    // mHud is emptied before the panel is destroyed, and is null anyway if none was opened. The
    // capture below is released in either case, as CreateMarchHud always takes it.
    if (const Ref<UIItem> hud = std::exchange(mHud, nullptr); hud && mHudView)
        mHudView->DestroyHud(hud, /*needCache=*/false);
    if (const auto presses = MapPresses()) presses->ReleaseCapture(Ref<MarchTroopRender>(this));
}
