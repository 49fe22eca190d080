/*
 * Keeps a battle layer's bonuses, skill descriptions, flash material and troop landing places.
 * Most of the logic is in the landing places: ApplyTroopGrid searches outwards with ContainPoint,
 * Reserve notes the chosen place with an end time, and Tick, started by StartUpdate, gives it back
 * later. ClearOnLeave sets BattleLayer to null before it calls ClearOnExiting, so the
 * ClearOnExiting methods must not use the layer.
 */
#include "battle/combat/BattleContainers.h"

#include "battle/flow/RTSBattleLayer.h"
#include "battle/units/config/BattleUnitConfig.h"
#include "battle/units/config/RTSUnitClusterConfig.h"
#include "battle/units/properties/SkillDescriptionProperty.h"
#include "engine/math/Round.h"
#include "engine/time/Timer.h"
#include "foundation/utils/time/TimeHelper.h"

void BattleContainer::SetSuperset(Ptr<ISupersetInterface> super) {
    // The result is null when the superset is not an RTSBattleLayer.
    BattleLayer = dynamic_cast<RTSBattleLayer*>(super.Raw());
}

void PassiveSkillAdditionContainer::ClearOnExiting() {
    MoraleGrowUp.Clear();
    AttackAdd.Clear();
    HpAdd.Clear();
}

// Nothing reads the ids.
SkillDescriptionContainer::SkillDescriptionContainer()
    : mPosition(Make<SkillDescriptionProperty>(1, EnumSkillAttackTarget::Position)),
      mEntity(Make<SkillDescriptionProperty>(2, EnumSkillAttackTarget::Entity)) {}

Ref<SkillDescriptionProperty> SkillDescriptionContainer::GetFromCacheOrCreate(EnumSkillAttackTarget attackType) const {
    return attackType == EnumSkillAttackTarget::Position ? mPosition : mEntity;
}

void MaterialContainer::LoadChangeColorMaterial() {
    auto loaded = AssetBundleLoader::LoadAssetAsDisposable<Material>(
        EnumLoaderType::Scene, AssetBundleLocator::Create("effect_rts/res.assetbundle"), "E_ChangeColor");
    // After a failed load mChangeColor stays as it was, so GetChangeColorMaterial can return null.
    if (!loaded.LoomEngineAsset()) return;
    mChangeColor = loaded.LoomEngineAsset();
    mAssets.Add(loaded);
}
void MaterialContainer::ClearOnExiting() {
    mChangeColor = nullptr;
    mAssets.Clear();
}

// ---- where troops are dropped ----

namespace {
constexpr float STEP = 2;
constexpr int64_t TAKEN_MILLISECONDS = 1500;

// Both coordinates lose their fraction: (12.5, 7.9) gives 12 * 1000 + 7 = 12007. Neighbours are
// STEP = 2 apart, so truncation cannot give them the same key, even around zero.
int64_t GridIndex(const Vector2& point) { return int64_t{Truncate32(point.y)} + int64_t{Truncate32(point.x)} * 1000; }
}  // namespace

void RTSTroopGridContainer::StartUpdate() { mUpdate = Timer::EveryFrame({this, &RTSTroopGridContainer::Tick}); }

void RTSTroopGridContainer::Tick() {  // at most one is free again in a frame
    const int64_t now = TimeHelper::GetWorldTimestampInMilliSec();
    for (const auto& [index, until] : mAppliedGrids)
        if (until < now) return mAppliedGrids.Remove(index);
}

// Only the position across the helicopter's flight direction counts, not how far it flies.
bool RTSTroopGridContainer::ContainPoint(const Vector2& point, Direction direction) const {
    return std::ranges::any_of(RangePoint, [&](const Rect& range) {
        return direction == Direction::Right ? point.x >= range.x && point.x <= range.x + range.width
                                             : point.y >= range.y && point.y <= range.y + range.height;
    });
}

// The nearest free one on either side. When there is none, all are free again, and this troop lands beside the area.
Vector2 RTSTroopGridContainer::ApplyTroopGrid(const Vector2& grid, Direction direction) {
    struct Side {
        Vector2 step;
        bool hasEnded = false;  // at the end of the area
    };
    const Vector2 step = direction == Direction::Right ? Vector2(STEP, 0) : Vector2(0, -STEP);
    Side sides[] = {{step}, {-step}};
    Vector2 candidate = grid;
    // With one area from x 0 to 10, Direction::Right and a wish for x = 4, the places tried are 4,
    // 6, 2, 8, 0 and 10. If these are taken, -2 and then 12 end the two sides, and the troop lands
    // at 12.
    for (float steps = 0; !sides[0].hasEnded || !sides[1].hasEnded; ++steps)
        for (Side& side : sides) {
            if (side.hasEnded) continue;
            candidate = grid + side.step * steps;
            side.hasEnded = !ContainPoint(candidate, direction);
            if (!side.hasEnded && !mAppliedGrids.ContainsKey(GridIndex(candidate))) return Reserve(candidate);
        }
    mAppliedGrids.Clear();
    return Reserve(candidate);
}

Vector2 RTSTroopGridContainer::Reserve(const Vector2& place) {
    // A place reserved at 10000 is held until 11500, and Tick may free it from 11501 on.
    mAppliedGrids.Set(GridIndex(place), TimeHelper::GetWorldTimestampInMilliSec() + TAKEN_MILLISECONDS);
    return place;
}

void RTSTroopGridContainer::ClearOnExiting() {
    mAppliedGrids.Clear();
    mUpdate.Dispose();
    RangePoint.clear();
}
