#pragma once
// What lies between the cities: fields, monsters, camps, and what this client doesn't know.

#include "worldmap/tiles/BaseTileRender.h"

class AllianceWeaponEffectCheckHolder;

using EmptyTileRender = BaseTileRender;

class ResourceTileRender : public BaseTileRender {
public:
    explicit ResourceTileRender(WorldMapSystem& system);
    ~ResourceTileRender() override;

private:
    void OnModelChanged() override;
    void OnModelCleared() override;
    void OnCreateNameHud(Ref<ITileHud>& hud) override;
    void OnUpdate();

    Ref<ResourceTileModel> mField;
    std::unique_ptr<AllianceWeaponEffectCheckHolder> mWeapons;
};

class FieldMonsterTileRender : public DownloadedTileRender<FieldMonsterTileModel, BigMapMonsterHud> {
public:
    using DownloadedTileRender::DownloadedTileRender;

    void PlayAttack() override;
    void DelayDestroy(Callback<> done) override;

private:
    TileAsset AssetOf(const FieldMonsterTileModel& monster) const override;
    void OnModelChanged() override;
    void OnModelCleared() override { mNextAnim.Dispose(); }
    void Play(const char* anim);
    void PlayAfter(double seconds, const char* anim);

    SerialDisposable mNextAnim;
};

class LargeMonsterTileRender : public DownloadedTileRender<LargeMonsterTileModel, LargeMonsterHud> {
public:
    using DownloadedTileRender::DownloadedTileRender;

private:
    TileAsset AssetOf(const LargeMonsterTileModel& monster) const override {
        return WorldMapRenderCacheManager::GetLargeMonsterBodyRenderAssetInfo(monster.MonsterId);
    }
};

class WorldBossTileRender : public DownloadedTileRender<WorldBossTileModel, BigMapWorldBossHud> {
public:
    using DownloadedTileRender::DownloadedTileRender;

private:
    TileAsset AssetOf(const WorldBossTileModel&) const override {
        return WorldMapRenderCacheManager::GetWorldBossBodyRenderAssetInfo();
    }
};

class CampTileRender : public BaseTileRender {
public:
    using BaseTileRender::BaseTileRender;

private:
    void OnModelChanged() override { SetBody(System.RenderCacheManager().CreateCampBodyRender()); }
};

class UnsupportedTileRender : public BaseTileRender {
public:
    using BaseTileRender::BaseTileRender;

private:
    void OnModelChanged() override { SetBody(System.RenderCacheManager().CreateUnknownTileRender()); }
    void OnCreateNameHud(Ref<ITileHud>& hud) override { ShowHud<BigMapMonsterHud>(hud, Attachment::Foot); }
};
