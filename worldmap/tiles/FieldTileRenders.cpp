/*
 * Shows a resource field as a body chosen by its type and sub type, with its level written on it
 * and effects that follow its state. The constructor registers the effects' conditions once; they
 * read mField and mWeapons later, so OnModelChanged fills both before it starts the tick that asks
 * them. Afterwards OnModelPropertyChanged compares the model with the kind and level last shown,
 * and rebuilds the body only for a difference.
 */
#include "worldmap/tiles/FieldTileRenders.h"

#include "activities/framework/ActivitySystem.h"
#include "engine/world/TextMesh.h"
#include "worldmap/territory/influence/AllianceWeaponEffectCheckHolder.h"

ResourceTileRender::ResourceTileRender(WorldMapSystem& system) : BaseTileRender(system) {
    using enum EnumWorldMapTileEffectType;
    using Weapon = EnumAllianceWeaponEffectType;
    // Captures this and not the field, so the conditions answer for the present model when the
    // render is used for another tile.
    const auto isFlagged = [this] { return Systems().Activity()->IsResouceTileHaveActivity(mField->LocationId); };
    auto& effects = mEffectApplier;
    effects.AddBoolParticleApplier(Shield, [this] { return mField->IsInProtect(); }, {.Scale = 0.6f});
    effects.AddBoolParticleApplier(AllianceWeaponPositive, [this] { return mWeapons->Has(Weapon::Positive); }, {});
    effects.AddBoolParticleApplier(CrossSeverYellowShield, [this] { return mWeapons->Has(Weapon::Protected); },
                                   {.Scale = 0.6f});
    effects.AddBoolParticleApplier(ResourceTileActivityFlag, isFlagged, {.Position = {-0.2f, 0, -0.2f}});
}

ResourceTileRender::~ResourceTileRender() = default;

void ResourceTileRender::OnModelChanged() {
    mField = Cast<ResourceTileModel>(Model());
    if (!mField) return;
    mWeapons = std::make_unique<AllianceWeaponEffectCheckHolder>(mField);
    mWeapons->AddCheckEffect(GameEffect::SUPER_WEAPON_PEACE);
    ShowField();
    Tick({this, &ResourceTileRender::UpdateWeaponsAndEffects});
}

// Another field may have grown in the place of the last: a king's decree changes their kinds.
void ResourceTileRender::OnModelPropertyChanged() {
    // A change from level 2 to 4 goes on to ShowField; a change of other properties alone ends
    // here.
    if (!mField || (mField->CitySubType == mShownKind && mField->Level == mShownLevel)) return;
    ShowField();
    UpdateWeaponsAndEffects();
    OnRefreshHudAfterLoad();
}

void ResourceTileRender::ShowField() {
    mShownKind = mField->CitySubType;
    mShownLevel = mField->Level;
    SetBody(System.RenderCacheManager().CreateBodyRender(
        WorldMapRenderCacheManager::GetResourceBodyRenderAssetInfo(mField->ResourceType, mField->CitySubType)));
    // A resource type without an asset has no body, and a body need not have a text mesh.
    const Ptr<TextMesh> level = BodyRender ? BodyRender->Target()->GetBelow<TextMesh>() : nullptr;
    if (level) level->Words = std::to_string(mField->Level);
}

void ResourceTileRender::OnModelCleared() {
    mField = nullptr;
    mWeapons.reset();
}

void ResourceTileRender::OnCreateNameHud(Ref<ITileHud>& hud) {
    ShowHud<BigMapResourceTopHud>(hud, Attachment::Head, EnumHudLayerOrder::Top);
}

void ResourceTileRender::UpdateWeaponsAndEffects() {
    // Comes first, because the weapon effects ask mWeapons->Has right after it.
    mWeapons->DoCheck();
    UpdateEffects();
}
