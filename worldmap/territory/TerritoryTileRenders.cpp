/*
 * Chooses bodies, effects and HUDs for fortresses, mines, super weapons and bosses from the state
 * of their models. Some constructors register conditions with mEffectApplier; these read mTile
 * anew when they are asked, so they need a bound model. AssetOf picks the body, and the
 * OnCreateRender overrides add what depends on a finished one, such as a weapon's sparks. What a
 * render has started itself is returned or stopped in OnModelCleared before the base drops the
 * model.
 */
#include "worldmap/territory/TerritoryTileRenders.h"

#include "worldmap/core/tiles/TileModelManager.h"
#include "worldmap/core/tiles/WorldMapTileOperationController.h"
#include "worldmap/scene/BigMapLayer.h"

using Effect = EnumWorldMapTileEffectType;

namespace {

const TileEffectApplierMgr::Place aroundIt{EnumWorldMapRenderNodeAttachment::Center, {0, -0.3f, 0}, 1.4f};
const TileEffectApplierMgr::Place atItsFoot{EnumWorldMapRenderNodeAttachment::None, {0.157f, 0, -0.126f}, 0.08f};

}  // namespace

// ---- a fortress ----

AllianceAreaTileRender::AllianceAreaTileRender(WorldMapSystem& system) : AllianceTileRender(system) {
    const auto isWorkedOn = [this] {
        return mTile->Area().IsUnderWay() || mTile->AreaState() == EnumAreaState::Astate_BeforeBuild;
    };
    mEffectApplier.AddBoolParticleApplier(Effect::Shield, [this] { return mTile->IsInProtect(); }, aroundIt);
    mEffectApplier.AddBoolParticleApplier(Effect::BuildOrUpgradeConstructors_M, isWorkedOn, atItsFoot);
}

TileAsset AllianceAreaTileRender::AssetOf(const AllianceAreaTileModel& area) const {
    return area.Level > 0 ? WorldMapRenderCacheManager::GetAllianceAreaBodyRenderAssetInfo(area.Level) : TileAsset();
}

// ---- a mine ----

AllianceAreaMineTileRender::AllianceAreaMineTileRender(WorldMapSystem& system) : AllianceTileRender(system) {
    const auto isBeingBuilt = [this] { return mTile->Level > 0 && mTile->Area().IsBeingBuilt(); };
    mEffectApplier.AddBoolParticleApplier(Effect::BuildOrUpgradeConstructors_M, isBeingBuilt, atItsFoot);
}

TileAsset AllianceAreaMineTileRender::AssetOf(const AllianceAreaMineTileModel& mine) const {
    return mine.Level > 0 ? WorldMapRenderCacheManager::GetAllianceAreaMineBodyRenderAssetInfo(mine.ResourceType)
                          : TileAsset();
}

void AllianceAreaMineTileRender::OnCreateStatusHud(Ref<ITileHud>& hud) {
    // Astate_Destroy on a mine means that it is being gathered: the state table in
    // TerritoryTileSpecs.cpp pairs it with "Gathering". In another state, or without an owner, the
    // HUD is destroyed, so leaving the state removes it.
    if (mTile && mTile->HasOwner() && mTile->AreaState() == EnumAreaState::Astate_Destroy)
        ShowHud<BigMapResourceTopHud>(hud, Attachment::Head, EnumHudLayerOrder::Top);
    else
        DestroyHud(hud);
}

// ---- a super weapon ----

void AllianceWeaponTileRender::OnCreateRender(const TileAsset& asset, bool isCreateDefault) {
    // The sparks hang on the parent of the old body, so they go back before that body is replaced.
    ReturnRiderEffect();
    AllianceTileRender::OnCreateRender(asset, isCreateDefault);
    if (isCreateDefault || !BodyRender) return;
    const bool isOther = mTile->TileOwnerType == EnumTileOwnerType::PlayerOther;
    mRiderEffect = System.RenderCacheManager().CreateEffectOn(
        BodyRender->BodyParent(), isOther ? Effect::RiderOtherAlliance : Effect::RiderSelfAlliance);
}

void AllianceWeaponTileRender::OnModelCleared() {
    mOutline.ClearEffect();
    ReturnRiderEffect();
    AllianceTileRender::OnModelCleared();
}

void AllianceWeaponTileRender::ReturnRiderEffect() {
    // The member is emptied before Return runs, so a second call finds null and does nothing; a
    // new body and a cleared model both come here.
    if (const TileEffect effect = std::exchange(mRiderEffect, nullptr)) effect->Return();
}

void AllianceWeaponTileRender::OnUpdate() {
    const bool isSelected =
        std::ranges::count(System.TileOperationController().SelectAllianceWeaponTileList, Ref<BaseTileModel>(mTile));
    WeaponRangeRenderProperty range;
    // Range counts the tiles to one side: 3 gives 2 * 3 + 1 = 7 across, with the weapon's own tile
    // in the middle. An unselected weapon passes the default range.
    if (isSelected) range = {2 * mTile->Range + 1, mTile->TileOwnerType == EnumTileOwnerType::PlayerAlliance};
    mOutline.Update(System, mTile->Location(), range);
}

// ---- a boss ----

AllianceBossRender::AllianceBossRender(WorldMapSystem& system) : AllianceTileRender(system) {
    // Both appliers ask GetProtectEffectName, but just the one that fits the boss's type can get
    // an effect, the other gets None. A Colossus thus has scale 0.8 and other bosses 1.4.
    for (const bool isColossus : {false, true})  // an applier for each size of the effect
        mEffectApplier.AddStateParticleApplier(
            [this, isColossus] {
                const bool isOfThatSize = (mTile->GetBossType() == EnumAllianceBossType::Colossus) == isColossus;
                return isOfThatSize ? GetProtectEffectName() : Effect::None;
            },
            {.Attachment = EnumWorldMapRenderNodeAttachment::None, .Scale = isColossus ? 0.8f : 1.4f});
}

TileAsset AllianceBossRender::AssetOf(const AllianceBossTileModel& boss) const {
    const auto monster = boss.Monster();
    if (!monster || monster->Maxhp == 0) return {};
    return WorldMapRenderCacheManager::GetAllianceBossBodyRenderAssetInfo(boss.MonsterId, boss.CurrentHp.Value());
}

// Parts without a body have died without remains, or can't be fought at all.
void AllianceBossRender::OnCreateRender(const TileAsset& asset, bool isCreateDefault) {
    // Calls BaseTileRender and not AllianceTileRender, whose fallback would put a default body
    // where a dead part leaves none.
    BaseTileRender::OnCreateRender(asset, isCreateDefault);
    mIsAlive = mTile && mTile->CurrentHp.Value() > 0;
}

void AllianceBossRender::OnModelPropertyChanged() {
    if (!mTile) return;
    const bool isAlive = mTile->CurrentHp.Value() > 0;
    // A drop from 500 to 300 does nothing here; one from 300 to 0 no longer matches mIsAlive and
    // rebuilds body and HUDs. While there is no body, each change tries again.
    if (isAlive != mIsAlive || !BodyRender) AllianceTileRender::OnModelPropertyChanged();
}

void AllianceBossRender::OnModelCleared() {
    mPlacing.Stop();
    AllianceTileRender::OnModelCleared();
}

void AllianceBossRender::OnCreateNameHud(Ref<ITileHud>& hud) {
    if (mTile && mTile->IsMain()) AllianceTileRender::OnCreateNameHud(hud);
}

// The main part of a pack is the safer the more of the others live.
Effect AllianceBossRender::GetProtectEffectName() const {
    // Where the other parts stand, as seen from the main one (Alliance_Big_BossConfig).
    static constexpr RapidVector2Int otherParts[] = {{-1, 0}, {0, -1}, {-2, -1}, {-1, -2}};
    // Indexed by the number of living parts, 0 to 4, so it needs one entry more than otherParts.
    // Three living parts give AllianceBossProtect2.
    static constexpr Effect effectByCount[] = {Effect::None, Effect::AllianceBossProtect4, Effect::AllianceBossProtect3,
                                               Effect::AllianceBossProtect2, Effect::AllianceBossProtect1};
    if (mTile->GetBossType() == EnumAllianceBossType::Colossus)
        return mTile->IsInProtect() ? Effect::Shield : Effect::None;
    if (!mTile->IsMain()) return Effect::None;
    // With the main part at (10, 10) the tiles asked are (9, 10), (10, 9), (8, 9) and (9, 8). A
    // tile without a model, or with something other than a boss, casts to null and isn't counted.
    return effectByCount[std::ranges::count_if(otherParts, [&](RapidVector2Int toPart) {
        const auto part =
            Cast<AllianceBossTileModel>(System.Tiles().GetModelByLogicPosition(mTile->Location() + toPart));
        return part && part->CurrentHp.Value() > 0;
    })];
}

void AllianceBossRender::DoPlaceAni() {
    mPlacing.Stop();
    mPlacing = Arrive(/*effectSeconds=*/2, /*startOffset=*/{0, 1, 0}).Start(this);
}
