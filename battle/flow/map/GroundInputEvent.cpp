/*
 * Turns taps and drags on a battle's ground into troop landings or skill casts. A tapped place
 * releases the selected skill or, failing that, queues a landing for the selected hero, and a
 * coroutine begun in EnterBattleMap works that queue off. The second class passes taps within the
 * map to the selected skill and moves an indicator while a skill is dragged. Both classes share
 * nothing but the battle's layer, which has to be set before a tap or drag has any effect.
 */
#include "battle/flow/map/GroundInputEvent.h"

#include <algorithm>

#include "battle/combat/SkillContainer.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "battle/units/GroundInputEntity.h"
#include "battle/units/RTSVirtualHeroEntity.h"
#include "battle/units/config/RTSUnitClusterConfig.h"
#include "battle/units/properties/BattleMapProperty.h"
#include "foundation/basic/Agent.h"
#include "scene/camera/CameraLayer.h"
#include "scene/core/SceneSystem.h"
#include "ui/alerts/ToastOf.h"

namespace {

bool IsSkillSelected(const RTSBattleLayer& layer) { return layer.Skills->SelectedSkillId() != -1; }

}  // namespace

// ---- sending troops ----

void GroundInputEvent::SetSelectedTroopUuid(std::string uuid) {
    mSelectedHeroUuid = std::move(uuid);
    OnSelectTroopId.Invoke();
}

void GroundInputEvent::EnterBattleMap(RTSBattleLayer* layer) {
    constexpr const char* DEPLOY_PROCESS = "deployhero";
    mBattleLayer = layer;
    // A null layer has been stored by now as well, so that InvokeGroundInputEvent ignores taps
    // until a real one comes.
    if (!layer) return;
    mProcess->RegisterProcess(Make<FunctionProperty>(DEPLOY_PROCESS));
    mProcess->SetProcess(DEPLOY_PROCESS, Deploy());
    mProcess->OnProcessCall(layer->GetRoutine());
}

void GroundInputEvent::InvokeGroundInputEvent(Ptr<IEventTriggerInterface> trigger) {
    Ptr<GroundInputProperty> place = Cast<GroundInputProperty>(trigger);
    if (!place || !mBattleLayer) return;
    // The exact point of the click wins; the middle of the tapped place's collider serves only
    // when no click was recorded.
    const Vector3 position = mBattleLayer->ClickPostion.value_or(place->GetColliderPosition());
    // A uuid in this list isn't sent again until ClearContainer empties it.
    const bool isSent = std::ranges::find(AlreadySentTroopIds, mSelectedHeroUuid) != AlreadySentTroopIds.end();
    // A selected skill comes before a selected hero, so with both chosen the tap casts and the
    // hero stays unsent.
    if (IsSkillSelected(*mBattleLayer))
        mBattleLayer->Skills->ReleaseSkill(nullptr, position);
    else if (!mSelectedHeroUuid.empty() && !isSent)
        SendTroop(place, position);
}

void GroundInputEvent::SendTroop(Ptr<GroundInputProperty> place, Vector3 position) {
    Ptr<RTSVirtualHeroEntity> hero = mBattleLayer->VirtualHeroSubsets->TryGetEntity([this](RTSVirtualHeroEntity& each) {
        return each.ClusterConfig && each.ClusterConfig->CfgHeroUid == mSelectedHeroUuid;
    });
    // The tap delivers the rendered object, while a landing needs the entity behind it for its
    // arrow, hence the search for the entity that renders this very object.
    Ptr<GroundInputEntity> marker = mBattleLayer->GroundInputSubsets->TryGetEntity(
        [place](GroundInputEntity& each) { return each.Render() == place; });
    // Place and hero are held weakly, as either may be gone before the landing's turn comes.
    mLandings.push_back({marker.Raw(), hero.Raw(), position});
    // Marked when queued, not when deployed, so that a second tap during the wait can't queue the
    // same hero again.
    AlreadySentTroopIds.push_back(mSelectedHeroUuid);
    AfterSendTroop.Invoke(std::string(mSelectedHeroUuid));  // a copy, as the view then selects the next one
}

// Deploys one group per frame, and in a battle at most as many as there are cards for them (MAX_TROOPNUM).
Routine GroundInputEvent::Deploy() {
    constexpr int32_t maxDeployments = 8;
    // The wait is the loop's step, so `continue` also passes through it: an empty queue is looked
    // at once per frame and costs no count. Three landings queued together deploy in three
    // successive frames.
    for (int32_t count = 0; count < maxDeployments; co_await Wait::Frame()) {
        if (mLandings.empty()) continue;
        // A copy, since the erase below would leave a reference dangling.
        const Landing next = mLandings.front();
        mLandings.erase(mLandings.begin());
        // A landing counts even if its hero or place has gone; after the eighth the coroutine
        // ends.
        ++count;
        const Ref<RTSVirtualHeroEntity> hero = next.hero.Lock();
        const Ref<GroundInputEntity> place = next.place.Lock();
        if (hero && place) hero->OnDeployForce(next.position, place->Render()->Altitude, place->ArrowForward());
    }
}

void GroundInputEvent::ClearContainer() {
    mProcess->Clear();
    mLandings.clear();
    AlreadySentTroopIds.clear();
    // Cleared directly, not through the setter, so listeners aren't told of an empty selection.
    // Their subscriptions go as well, so views have to subscribe again for the next battle.
    mSelectedHeroUuid.clear();
    AfterSendTroop.Clear();
    OnSelectTroopId.Clear();
    mBattleLayer = nullptr;
}

// ---- casting skills ----

bool RTSSkillAction::IsOutsideMap(Vector3 position) const {
    // The map is a square with one corner at the origin, and its edges belong to it: with a size
    // of 40, x = 40 is inside and x = 40.1 is outside. Height doesn't matter.
    const auto size = static_cast<float>(mBattleLayer->BattleMapArrangement->BattleMap->BattleMapSize);
    return position.x < 0 || position.x > size || position.z < 0 || position.z > size;
}

bool RTSSkillAction::EmptyClick(Vector3 position) {
    if (!mBattleLayer) return true;
    SkillContainer& skills = *mBattleLayer->Skills;
    if (!IsSkillSelected(*mBattleLayer)) {
        // Without a selected hero the tap had no purpose, so no message is shown.
        if (!mBattleLayer->BattleMapArrangement->GroundInputEvent->SelectedTroopUuid().empty())
            ToastOf("rts_deploy_troop_error_area");
        return true;
    }
    if (IsOutsideMap(position)) {
        ToastOf("rts_skill_area_error");
        return true;
    }
    skills.OnGroundClick(position);
    return false;
}

bool RTSSkillAction::AnyClick(Vector3 position) {
    // The null test must stay first, as both other tests read the layer. Unlike EmptyClick, this
    // one refuses without a message.
    if (!mBattleLayer || !IsSkillSelected(*mBattleLayer) || IsOutsideMap(position)) return true;
    mBattleLayer->Skills->OnAnyClick(position);
    return false;
}

// Loads a skill's indicator on its first drag and then returns it from the map. A failed load
// isn't remembered, so the next drag step tries again.
Ptr<AssetBundleRenderProperty> RTSSkillAction::DragIndicator(int32_t skillId) {
    if (const auto found = mSkillDragIndicator.find(skillId); found != mSkillDragIndicator.end()) return found->second;
    const AssetPathUtils::AssetName asset = mBattleLayer->Skills->GetDragIndicatorResourceNames(skillId);
    if (asset.Name.empty()) return nullptr;
    Ref<AssetBundleRenderProperty> indicator = Make<AssetBundleRenderProperty>("skillindicatorondrag");
    if (!indicator->ReloadSelfManagedAsset(EnumLoaderType::Scene, asset.Bundle, asset.Name)) return nullptr;
    indicator->SetParent(Agent::sceneEntities(), /*keepWorldPlace=*/false);
    mSkillDragIndicator[skillId] = indicator;
    return indicator;
}

// Follows the pointer, not the icon.
void RTSSkillAction::OnDragSkill(int32_t skillId, Vector2) {
    const Vector3 aboveGround{0, 0.15f, 0};
    if (!mBattleLayer) return;
    Ptr<AssetBundleRenderProperty> indicator = DragIndicator(skillId);
    Ptr<CameraLayer> cameras = mBattleLayer->SceneContext.Layer<CameraLayer>();
    if (!indicator || cameras == nullptr || !cameras->CurrentCamera()) return;
    Ptr<CameraProperty> camera = cameras->CurrentCamera()->GetCamera();
    const std::optional<Vector3> ground = camera->RaycastOnGround(camera->GetScreenPos(0));
    // While the pointer misses the ground, the indicator stays where it was.
    if (!ground) return;
    indicator->SetActive(true);
    indicator->SetPosition(*ground + aboveGround);
    // The damage check gets the same raised point at which the indicator stands.
    mBattleLayer->Skills->CheckDamageSkill(*ground + aboveGround);
}

void RTSSkillAction::OnDragSkillEnd(int32_t skillId) {
    // Hidden, not destroyed, so that the next drag needs no loading. There is no entry if the drag
    // never got an indicator.
    if (const auto found = mSkillDragIndicator.find(skillId); found != mSkillDragIndicator.end())
        found->second->SetActive(false);
}

void RTSSkillAction::ClearOnExiting() {
    // The exchange empties the member before the first indicator is destroyed, so the map never
    // holds a destroyed one.
    for (const auto& [skillId, indicator] : std::exchange(mSkillDragIndicator, {})) indicator->DestroyTarget();
}
