#pragma once
// Draws a contested building: its body, which may have to be downloaded, a shield while nobody can take it, a plate at
// its foot and one over it. Use `void` for a plate that it lacks.

#include "foundation/utils/time/TimeHelper.h"
#include "worldmap/contested/ContestedTile.h"
#include "worldmap/core/WorldMapDataController.h"
#include "worldmap/tiles/BaseTileRender.h"

template <class TileModel, class FootHud, class HeadHud = BigMapCountDownHud>
class ContestedTileRender : public BaseTileRender {
public:
    explicit ContestedTileRender(WorldMapSystem& system, float shieldScale = 1) : BaseTileRender(system) {
        mEffectApplier.AddBoolParticleApplier(EnumWorldMapTileEffectType::Shield,
                                              [this] { return mBuilding && mBuilding->IsShielded(); },
                                              {.Scale = shieldScale});
    }

protected:
    virtual TileAsset AssetOf(const TileModel& model) const = 0;
    // Asks the game server for the tile, as only the server knows which state follows.
    virtual void OnStateEnded() { System.DataController().SendGetSingleTileDataCommand(mBuilding->Location()); }

    void OnCreateNameHud(Ref<ITileHud>& hud) override {
        if constexpr (!std::is_void_v<FootHud>) ShowHud<FootHud>(hud, Attachment::Foot);
    }
    void OnCreateStatusHud(Ref<ITileHud>& hud) override {
        if constexpr (!std::is_void_v<HeadHud>) ShowHud<HeadHud>(hud, Attachment::Head);
    }

private:
    void OnModelChanged() override {
        mBuilding = Cast<TileModel>(Model());
        if (!mBuilding) return;
        mState = mBuilding->State();
        mUpdatedAt = 0;  // its time may have ended while it was out of sight
        StartAloneDownLoad(AssetOf(*mBuilding));
        Tick([this] { OnUpdate(); });
    }
    void OnModelPropertyChanged() override { OnRefreshHudAfterLoad(); }
    void OnModelCleared() override { mBuilding = nullptr; }

    // The state also changes with the time, without a push.
    void OnUpdate() {
        UpdateEffects();
        const ContestState last = std::exchange(mState, mBuilding->State());
        if (last != mState) OnRefreshHudAfterLoad();
        const int64_t now = TimeHelper::GetWorldTimestampInMilliSec();
        const int64_t lastUpdate = std::exchange(mUpdatedAt, now);
        if (lastUpdate < last.EndTime && last.EndTime <= now) OnStateEnded();
    }

    Ref<TileModel> mBuilding;
    ContestState mState;     // the state that is shown
    int64_t mUpdatedAt = 0;  // world milliseconds
};
