#pragma once
// Draws the thrones of the map: each stands under a shield while it can't be fought for.

#include "worldmap/kingdom/throne/ThroneHuds.h"
#include "worldmap/kingdom/throne/ThroneTiles.h"
#include "worldmap/tiles/BaseTileRender.h"

template <class TileModel, class Hud>
class ThroneTileRender : public DownloadedTileRender<TileModel, Hud> {
protected:
    using Base = DownloadedTileRender<TileModel, Hud>;

    ThroneTileRender(WorldMapSystem& system, float shieldScale) : Base(system) {
        this->EffectApplier.AddBoolParticleApplier(EnumWorldMapTileEffectType::Shield,
                                                   [this] { return mTileModel && IsShielded(*mTileModel); },
                                                   {.Scale = shieldScale});
    }

    Ref<TileModel> mTileModel;

    void OnModelChanged() override {
        if (!(mTileModel = Cast<TileModel>(this->Model()))) return;
        Base::OnModelChanged();
        this->Tick([this] { OnUpdate(); });
    }
    void OnModelPropertyChanged() override { this->OnRefreshHudAfterLoad(); }
    void OnModelCleared() override { mTileModel = nullptr; }

private:
    static int32_t StateOf(const ThroneCalendar& throne) { return static_cast<int32_t>(throne.BigThroneState()); }
    static int32_t StateOf(const SmallThroneTileModel& throne) {
        return static_cast<int32_t>(throne.SmallThroneInfoStatus);
    }
    static bool IsShielded(const ThroneCalendar& throne) { return throne.IsShielded(); }
    static bool IsShielded(const SmallThroneTileModel& throne) {
        return throne.SmallThroneInfoStatus == EnumSmallThroneInfoStatus::Protect;
    }
    void OnUpdate() {
        const int32_t state = mTileModel ? StateOf(*mTileModel) : mState;
        if (std::exchange(mState, state) == state) return;
        this->UpdateEffects();
        this->OnRefreshHudAfterLoad();
    }

    int32_t mState = -1;  // that is shown
};

class BigThroneTileRender : public ThroneTileRender<BigThroneTileModel, BigMapBigThroneBottomHud> {
public:
    explicit BigThroneTileRender(WorldMapSystem& system) : ThroneTileRender(system, 2) {}

private:
    TileAsset AssetOf(const BigThroneTileModel&) const override {
        return WorldMapRenderCacheManager::GetBigThroneBodyRenderAssetInfo();
    }
    void OnCreateStatusHud(Ref<ITileHud>& hud) override { ShowHud<BigMapBigThroneTopHud>(hud, Attachment::Head); }
};

class TrebuchetTileRender : public ThroneTileRender<TrebuchetTileModel, BigMapTrebuchetHud> {
public:
    explicit TrebuchetTileRender(WorldMapSystem& system) : ThroneTileRender(system, 0.8f) {}

private:
    TileAsset AssetOf(const TrebuchetTileModel&) const override {
        return WorldMapRenderCacheManager::GetTrebuchetBodyRenderAssetInfo();
    }
};

class SmallThroneTileRender : public ThroneTileRender<SmallThroneTileModel, BigMapSmallThroneHud> {
public:
    explicit SmallThroneTileRender(WorldMapSystem& system) : ThroneTileRender(system, 1) {}

private:
    TileAsset AssetOf(const SmallThroneTileModel& throne) const override {
        return WorldMapRenderCacheManager::GetSmallThroneBodyRenderAssetInfo(throne.SmallThroneInfoType);
    }
    void OnCreateNameHud(Ref<ITileHud>& hud) override { ShowHud<BigMapSmallThroneHud>(hud, Attachment::Head); }
};
