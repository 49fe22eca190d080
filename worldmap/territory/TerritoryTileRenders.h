/*
 * Gives each kind of alliance tile a render that knows its model's type. The shared template casts
 * the model to mTile, starts a tick for the effects, and refreshes body and HUDs when a property
 * changes; the classes built on it choose a body through AssetOf and override the hooks where they
 * differ. Overrides of OnModelCleared put away their own things first and then call the
 * template's, which drops mTile.
 */
#pragma once
// Draws what alliances have on the map.

#include "worldmap/territory/AllianceBossTile.h"
#include "worldmap/territory/TerritoryHuds.h"
#include "worldmap/territory/TerritoryTiles.h"
#include "worldmap/territory/influence/WeaponRangeEffectApplier.h"
#include "worldmap/tiles/BaseTileRender.h"

// Any of them: each change of its model may need another body, and its effects follow its state.
template <class TileModel, class Hud>
class AllianceTileRender : public DownloadedTileRender<TileModel, Hud> {
protected:
    using Base = DownloadedTileRender<TileModel, Hud>;
    using Base::Base;

    // Null before a model is bound and after OnModelCleared, and also when the new model is of
    // another type.
    Ref<TileModel> mTile;

    virtual void OnUpdate() { this->UpdateEffects(); }
    void OnModelChanged() override {
        // Set before the base runs, so that overrides reached from there can already read it.
        mTile = Cast<TileModel>(this->Model());
        if (!mTile) return;
        Base::OnModelChanged();
        this->Tick([this] { OnUpdate(); });
    }
    void OnModelPropertyChanged() override {
        if (!mTile) return;
        // Goes past the override above to the base's own, so a property change doesn't start a
        // second tick.
        Base::OnModelChanged();
        this->OnRefreshHudAfterLoad();
    }
    void OnModelCleared() override { mTile = nullptr; }
    void OnCreateRender(const TileAsset& asset, bool isCreateDefault) override {
        Base::OnCreateRender(asset, isCreateDefault);
        // A load that left no body gets the default one instead. A request for the default itself
        // isn't repeated when it fails.
        if (!this->BodyRender && !isCreateDefault) Base::OnCreateRender(asset, /*isCreateDefault=*/true);
    }
};

class AllianceAreaTileRender : public AllianceTileRender<AllianceAreaTileModel, BigMapAllianceAreaHud> {
public:
    explicit AllianceAreaTileRender(WorldMapSystem& system);

private:
    TileAsset AssetOf(const AllianceAreaTileModel& area) const override;
};

class AllianceAreaMineTileRender : public AllianceTileRender<AllianceAreaMineTileModel, BigMapAllianceAreaHud> {
public:
    explicit AllianceAreaMineTileRender(WorldMapSystem& system);

private:
    TileAsset AssetOf(const AllianceAreaMineTileModel& mine) const override;
    void OnCreateStatusHud(Ref<ITileHud>& hud) override;
};

// Shows how far it reaches while it is selected.
class AllianceWeaponTileRender : public AllianceTileRender<AllianceWeaponTileModel, BigMapAllianceAreaHud> {
public:
    using AllianceTileRender::AllianceTileRender;

private:
    TileAsset AssetOf(const AllianceWeaponTileModel&) const override {
        return WorldMapRenderCacheManager::GetAllianceWeaponBodyRenderAssetInfo();
    }
    void OnCreateNameHud(Ref<ITileHud>&) override {}
    void OnCreateRender(const TileAsset& asset, bool isCreateDefault) override;
    void OnModelCleared() override;
    void OnUpdate() override;
    void ReturnRiderEffect();

    WeaponRangeEffectApplier mOutline;
    TileEffect mRiderEffect;  // sparks, whose colour tells friend from foe
};

class AllianceBossRender : public AllianceTileRender<AllianceBossTileModel, BigMapAllianceTargetHud> {
public:
    explicit AllianceBossRender(WorldMapSystem& system);

    void DoPlaceAni();  // it waits for the effect of its arrival, and drops into its place

private:
    TileAsset AssetOf(const AllianceBossTileModel& boss) const override;
    void OnModelPropertyChanged() override;
    void OnModelCleared() override;
    void OnCreateRender(const TileAsset& asset, bool isCreateDefault) override;
    void OnCreateNameHud(Ref<ITileHud>& hud) override;
    EnumWorldMapTileEffectType GetProtectEffectName() const;

    // Kept so that a cleared model or a new arrival can stop a drop that is still running.
    Routine mPlacing;
    bool mIsAlive = true;  // as its body shows
};
