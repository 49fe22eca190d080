/*
 * Draws life bars, rising numbers, a lasting effect and the flash of a hit. Bars are created when
 * first needed and hang on a node of the unit's model, so nothing can appear before the model is
 * there. A change of life enters through SetLife, which checks whether it may be shown, picks a
 * bar by side and battle type, and then lets the number rise. The effect and the flash keep the
 * pieces found when they were loaded and replay them later.
 */
#include "battle/units/UnitPictures.h"

#include "battle/combat/RTSConfigEnums.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "battle/modes/BattleModes.h"
#include "battle/units/RTSActiveEntity.h"
#include "battle/units/config/RTSUnitClusterConfig.h"
#include "battle/views/RTSBattleView.h"
#include "battle/views/UnitViews.h"
#include "engine/anim/ParticleSystem.h"
#include "engine/world/MeshRenderer.h"
#include "foundation/utils/behaviours/ChangeColor.h"
#include "heroes/core/HeroCardInfo.h"
#include "scene/core/SceneContext.h"
#include "scene/layers/UIViewLayer.h"

// ---- life ----

UnitHudProperty::UnitHudProperty(RTSActiveEntity& entity) : mEntity(entity) {}

// Not where battles play by themselves, even if he has prepared one of his own there.
bool UnitHudProperty::IsShown() const {
    const Ptr<RTSBattleLayer> layer = mEntity.BattleLayer();
    return mIsActive && layer && !layer->PlaysByItself();
}

bool UnitHudProperty::FindHpPoint() {
    const Ptr<RenderNodesProperty> render = mEntity.Render();
    // Looked up until it is found, then kept until Clear. A unit that gets another model needs
    // Clear first, or its bar stays tied to the old node.
    if (!mHpPoint && render) mHpPoint = render->GetAttachmentNode(EnumRTSRenderNodeAttachment::Hp);
    return bool(mHpPoint);
}

void UnitHudProperty::PreLoadDefenderLifeBar() {
    if (!IsShown() || !mEntity.GetUnitData().IsOnSide(EnumUnitForce::Defender) || !FindHpPoint()) return;
    if (!mDefenderLifeBar) {
        mDefenderLifeBar = RTSUnitLifeBar::Follow(mHpPoint);
        RTSBattleView::PreLoadJumpHp(mHpPoint);
    }
    if (!mDefenderLifeBar) return;
    const bool isHero =
        mEntity.BattleEntityType == BattleEntityType::BattleEnemy && mEntity.InteractionData.IsHeroEntity();
    // A common soldier's bar is made now but stays hidden until the first SetLife, where
    // ShowDefenderBar shows it.
    if (!isHero) return mDefenderLifeBar->Hide();
    const Ref<RTSUnitClusterConfig> cluster = mEntity.InteractionData.GetUnitClusterConfig();
    mDefenderLifeBar->Show();  // it was hidden until the unit was known as the hero
    mDefenderLifeBar->ShowHeroCard(cluster ? RTSEnemyBattleContainer::GetHeroCardInfo(cluster->CfgHeroUid) : nullptr);
}

void UnitHudProperty::SetLife(float curValue, float maxValue, int32_t changeValue) {
    // A change that arrives while layers are switching is not stored; the bar catches up at the
    // next call.
    if (!IsShown() || !mEntity.Render() || mEntity.SceneContext().LayerManager.InSwitching()) return;
    if (!FindHpPoint())
        return Log::Error("The unit {0} ({1}) has no place for its health", mEntity.EntityID(), mEntity.Name());
    ShowBar(curValue, maxValue);
    // The cast to 64 bits comes before abs, because the lowest 32-bit number has no positive
    // counterpart. The sign goes separately: 30 shows "30" with true for a loss, -30 shows "30"
    // with false for a gain.
    if (changeValue != 0 && mEntity.BattleLayer()->PreparationData().IsJumpHpItem)
        RTSBattleView::ShowJumpHp(mHpPoint, std::to_string(std::abs(static_cast<int64_t>(changeValue))),
                                  changeValue > 0, mEffectType);
}

void UnitHudProperty::ShowBar(float curValue, float maxValue) {
    BattleMapPreparationData& battle = mEntity.BattleLayer()->PreparationData();
    const UnitData& data = mEntity.SelfData();
    // 150 of 600 gives 0.25. A maximum of 0 counts as an empty bar instead of dividing by zero.
    const float share = maxValue > 0 ? curValue / maxValue : 0;
    if (data.IsOnSide(EnumUnitForce::Attacker)) return ShowAttackerBar(share);
    const bool hasBossBar = battle.GameType == EnumRTSGameType::RTS_WORLD_BOSS_ATTACK ||
                            battle.GameType == EnumRTSGameType::RTS_ACTIVITY_PERSONAL_BOSS;  // at the top of the screen
    // This bar takes the health itself, not the share that the bars above units get.
    if (hasBossBar && data.IsRTSBoss()) return battle.BossLifeCurValue.SetValue(curValue);
    ShowDefenderBar(share);
}

void UnitHudProperty::ShowAttackerBar(float share) {
    // If no bar could be made, the next change of life tries again.
    if (!mAttackerLifeBar) mAttackerLifeBar = RTSLifeBar::Follow(mHpPoint);
    if (mAttackerLifeBar) mAttackerLifeBar->SetLife(share);
}

void UnitHudProperty::ShowDefenderBar(float share) {
    if (!mDefenderLifeBar) mDefenderLifeBar = RTSUnitLifeBar::Follow(mHpPoint);
    if (!mDefenderLifeBar) return;
    mDefenderLifeBar->Show();
    mDefenderLifeBar->SetLife(share);
}

namespace {
void DestroyBar(const RTSActiveEntity& unit, const Ref<UIItem>& bar) {
    if (!bar) return;
    Ptr<UIViewLayer> views = unit.SceneContext().Layer<UIViewLayer>();
    // The layer or its view may already be gone when a battle is torn down, so both are checked.
    if (views && views->HudView()) views->HudView()->DestroyHud(bar, /*needCache=*/false);
}
}  // namespace

void UnitHudProperty::Clear() {
    DestroyBar(mEntity, mAttackerLifeBar);
    DestroyBar(mEntity, mDefenderLifeBar);
    mAttackerLifeBar = nullptr;
    mDefenderLifeBar = nullptr;
    mHpPoint = nullptr;
    // Back to the defaults too, so a unit that was switched off by SetActive is shown again after
    // Clear.
    mIsActive = true;
    mEffectType = EnumEffectType::Normal;
}

// ---- an effect that lasts ----

void UnitBuffEffectProperty::Play(Ptr<Node> at, const AssetBundleLocator& bundle, const std::string& asset,
                                  float scale) {
    if (!at) return;
    // Place, asset and scale count only while nothing is loaded. Later calls just replay the
    // loaded effect, until Clear makes room for another.
    if (!mEffect->Target()) {
        if (!mEffect->ReloadSelfManagedAsset(EnumLoaderType::Scene, bundle, asset)) return;
        mEffect->SetParent(at, /*keepWorldPlace=*/false);
        mEffect->SetLocationPosition(Vector3::Zero);
        mEffect->SetLocalRotate(Vector3::Zero);
        mEffect->SetLocalScale(1);
        mParticles = mEffect->Target()->GetBelow<ParticleSystem>();
        // The scale goes to the particles' own node; the root of the effect keeps scale 1.
        if (mParticles && scale != 1) mParticles->GetNode()->SetLocalScale({scale, scale, scale});
    }
    if (mParticles) mParticles->Play();
}

void UnitBuffEffectProperty::Stop() {
    // The asset stays loaded, so Play can start it again without loading. Only Clear destroys it.
    if (mParticles) mParticles->Stop();
}

void UnitBuffEffectProperty::Clear() {
    mParticles = nullptr;
    mEffect->DestroyTarget();
}

// ---- flashing ----

void ChangeColorProperty::LoadChangeColor(Ptr<Node> root, Ref<IOutsideMaterialInterface> outsideMaterial) {
    if (!root || !outsideMaterial) return;
    // A model consists of many pieces, and each flashes by itself.
    for (const Ref<MeshRenderer>& piece : root->GetAllBelow<MeshRenderer>(/*inactiveToo=*/true))
        piece->GetNode()->GetOrAdd<ChangeColor>();
    // Searches again to collect both the components just added and those that the model already
    // had.
    mPieces = root->GetAllBelow<ChangeColor>(/*inactiveToo=*/true);
    for (const Ref<ChangeColor>& piece : mPieces) piece->SetOutsideMaterial(outsideMaterial);
    StartChangeColor();
}

void ChangeColorProperty::StartChangeColor() {
    for (const Ref<ChangeColor>& piece : mPieces)
        if (piece) piece->StartChangeColor();
}
