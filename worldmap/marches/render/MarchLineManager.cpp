/*
 * Keeps what is drawn of the marches in step with their records, in two independent halves. The
 * first observes a reactive map: additions and changes run through AddOrUpdateTroop, where
 * HasTroop decides whether a render is kept or removed, and a frame timer moves the renders. The
 * second is told of marches by its callers and files them by road and speed, counting how many
 * share a path, so that a line goes with its last march. Neither draws without a target layer.
 */
#include "worldmap/marches/render/MarchLineManager.h"

#include "engine/math/Round.h"
#include "engine/time/Timer.h"
#include "login/session/SessionSystem.h"
#include "scene/properties/looks/MarchLineProperty.h"
#include "worldmap/core/WorldMapNavigateController.h"
#include "worldmap/marches/TileSpecs.h"
#include "worldmap/marches/render/MarchTroopRender.h"
#include "worldmap/scene/BigMapLayer.h"

// ---- troops ----

void MarchLineManager::BindingRunningQueue(const ReactiveMap<std::string, Ref<MarchQueueEntry>>& marches) {
    using March = const Ref<MarchQueueEntry>&;
    // Binding again starts afresh: otherwise the old subscriptions would go on beside the new
    // ones, and a change would be handled twice.
    UnbindRunningQueue();
    mPool = Make<GoPool>();
    const auto onAdded = [this](const std::string&, March march) { AddOrUpdateTroop(march); };
    const auto onChanged = [this](const std::string&, March, March march) { AddOrUpdateTroop(march); };
    const auto onRemoved = [this](const std::string& uuid, March) { RemoveTroop(uuid); };
    marches.ObserveAdd().Subscribe({&mSystem, onAdded}).AddTo(mBinding);
    marches.ObserveReplace().Subscribe({&mSystem, onChanged}).AddTo(mBinding);
    marches.ObserveRemove().Subscribe({&mSystem, onRemoved}).AddTo(mBinding);
    Timer::EveryFrame({&mSystem, [this] { TickMove(); }}).AddTo(mBinding);
    for (const auto& [uuid, march] : marches.Items()) AddOrUpdateTroop(march);
}

void MarchLineManager::UnbindRunningQueue() {
    mBinding.Clear();
    for (const std::string& uuid : mRunningRenders.Keys()) RemoveTroop(uuid);
    mPool = nullptr;
}

// A rally on its way is drawn by its leader's march alone, even if the server lets its members' marches move, too.
// Troops that stay somewhere aren't drawn, except for the explorer in the war of single players.
bool MarchLineManager::HasTroop(const MarchQueueEntry& march) const {
    if (!mSystem.TargetLayer || !TileSpecManager::GetSpecByTileType(march.DstTileType)) return false;
    if (march.IsMine() && !mSystem.NavigateController().IsLookAtCurrentBattleField()) return false;
    if (march.MarchMethod == EnumMarchMethodType::MethodRally &&
        march.GetMassMarchState() == EnumMassMarchStage::March && !march.IsRoot())
        return false;
    return march.IsMoving() || (march.MarchState == EnumMarchState::StateExplore && User().IsSinglePVP());
}

void MarchLineManager::AddOrUpdateTroop(const Ref<MarchQueueEntry>& march) {
    if (!HasTroop(*march)) return RemoveTroop(march->Uuid);
    if (!mRunningRenders.Has(march->Uuid)) {
        const MarchStage stage{mSystem, mPool, mSystem.TargetLayer->MarchTroopRoot->Target()};
        mRunningRenders.Set(march->Uuid, Make<MarchTroopRender>(stage, march));
    }
    mRunningRenders.Get(march->Uuid)->Refresh();
}

void MarchLineManager::RemoveTroop(const std::string& uuid) {
    // This reference keeps the troop alive after the map has let go of it, so that Dispose can
    // still run. For a uuid without a troop, Remove returns false and nothing happens.
    const Ref<MarchTroopRender> troop = mRunningRenders.Get(uuid);
    if (mRunningRenders.Remove(uuid)) troop->Dispose();
}

void MarchLineManager::TickMove() {
    if (!mSystem.TargetLayer) return;
    const int64_t now = TimeHelper::GetWorldTimestampInMilliSec();
    for (const Ref<MarchTroopRender>& troop : mRunningRenders.Values())
        if (troop->transform()) troop->TickMove(now);  // following one may take the view to another map
}

Ptr<MarchTroopRender> MarchLineManager::TroopOf(const std::string& uuid) const { return mRunningRenders.Get(uuid); }

void MarchLineManager::FocusMarch(Ptr<MarchQueueEntry> march) {
    CancelFocusMarch();
    if (const Ptr<MarchTroopRender> troop = march ? TroopOf(march->Uuid) : nullptr) troop->SetSelected(true);
}

bool MarchLineManager::CancelFocusMarch() {
    bool wasFollowed = false;
    for (const auto& [uuid, troop] : mRunningRenders) {
        wasFollowed |= troop->IsSelected();
        troop->SetSelected(false);
    }
    return wasFollowed;
}

// ---- lines ----

void MarchLineArrowPathManager::AddMarchEntry(const MarchQueueEntry& march) {
    if (!march.IsMoving()) return RemoveMarchEntry(march);
    // Speeds are cut to tenths, so 1.23 and 1.27 both give 12 and share a line, while 1.31 gives
    // 13 and gets its own. A march that turns back has its places exchanged and so a new key.
    const Key key{march.SrcLocationId, march.DstLocationId, Truncate64(march.GetEntrySpeed() * 10)};
    // A march whose key has changed leaves its old path before it joins the new one. With the same
    // key it mustn't be counted again, or the count would never get back to 0.
    if (const auto filed = mFiledUnder.find(march.Uuid); filed == mFiledUnder.end() || filed->second != key) {
        RemoveMarchEntry(march);
        mFiledUnder[march.Uuid] = key;
        ++mPaths[key].marches;
    }
    Path& path = mPaths[key];
    // While a march is alone, its line shows its changes. Others that join it leave it as it is.
    if (!path.line || path.marches == 1) Draw(path, march);
}

void MarchLineArrowPathManager::RemoveMarchEntry(const MarchQueueEntry& march) {
    // The handle is empty for a march that isn't filed, so removing one twice doesn't lower the
    // count twice.
    const auto filed = mFiledUnder.extract(march.Uuid);
    if (filed && --mPaths[filed.mapped()].marches == 0) mPaths.erase(filed.mapped());
}

void MarchLineArrowPathManager::Clear() {
    mPaths.clear();
    mFiledUnder.clear();
}

void MarchLineArrowPathManager::Draw(Path& path, const MarchQueueEntry& march) {
    const Ptr<BigMapLayer> map = mSystem.TargetLayer;
    // Without a map the march stays counted, but its path has no line yet; the next AddMarchEntry
    // on that road tries again.
    if (!map || !map->MarchLineRoot->Target()) return;
    if (!path.line) path.line = Make<MarchLineProperty>(/*cull=*/true);
    path.line->LoadAndAttach(map->MarchLineRoot->Target());
    const auto [from, to] = MarchRoute::EndsOf(*map, march);
    path.line->InitMarchLine(from, to, march.GetMarchLineColor(), march.GetEntrySpeed());

    // With the end of stealth 2500 ms ahead, a stranger's line is hidden, and a timer shows it
    // after 2.5 seconds. Own and friendly marches are shown at once.
    const int64_t hiddenMs = march.StealthEndTime - TimeHelper::GetWorldTimestampInMilliSec();
    const bool isHidden = hiddenMs > 0 && march.OwnerType != EnumTileOwnerType::PlayerSelf && !march.IsFriend();
    MarchLineProperty* line = path.line.Raw();
    line->SetActive(!isHidden);
    path.stealth = isHidden
                       ? Timer::After(static_cast<double>(hiddenMs) / 1000, {line, [line] { line->SetActive(true); }})
                       : Disposable();
}
