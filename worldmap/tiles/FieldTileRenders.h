/*
 * Picks the body, and for some the hud, of each kind of tile that isn't a city. The downloaded
 * kinds only name their asset through AssetOf and leave the rest to DownloadedTileRender, while
 * camps and unsupported tiles set a ready body directly. LivingTileRender adds animations: it
 * plays one at once and plans the next with a timer, of which it holds one at a time.
 */
#pragma once
// What lies between the cities: fields, monsters, camps, and what this client doesn't know.

#include "engine/time/Timer.h"
#include "worldmap/tiles/BaseTileRender.h"

class AllianceWeaponEffectCheckHolder;

using EmptyTileRender = BaseTileRender;

class ResourceTileRender : public BaseTileRender {
public:
    explicit ResourceTileRender(WorldMapSystem& system);
    ~ResourceTileRender() override;

private:
    void OnModelChanged() override;
    void OnModelPropertyChanged() override;
    void OnModelCleared() override;
    void OnCreateNameHud(Ref<ITileHud>& hud) override;
    void ShowField();
    void UpdateWeaponsAndEffects();

    Ref<ResourceTileModel> mField;
    // The kind and level that ShowField drew last, kept to notice that the model has moved on.
    std::string mShownKind;
    int32_t mShownLevel = 0;
    std::unique_ptr<AllianceWeaponEffectCheckHolder> mWeapons;
};

// The base for objects that stand, attack and die.
template <class TileModel, class Hud>
class LivingTileRender : public DownloadedTileRender<TileModel, Hud> {
public:
    using Base = DownloadedTileRender<TileModel, Hud>;
    using Base::Base;

    void PlayAttack() override {
        Play("attack");
        PlayAfter(Base::AttackedTimer, "stand");
    }
    // The attack turns into dying one second before AttackedTimer runs out: with a timer of 5
    // seconds "dead" would begin after 4. PlayAfter drops a "stand" that was still planned, so an
    // attack just before can't make the dying object stand up again.
    void DelayDestroy(Callback<> done) override {
        constexpr double dyingSeconds = 1;
        Play("attack");
        PlayAfter(Base::AttackedTimer - dyingSeconds, "dead");
        Base::DelayDestroy(std::move(done));
    }

private:
    void OnModelChanged() override {
        Base::OnModelChanged();
        Play("stand");  // its body may have died on another tile
    }
    // Without this, a "stand" or "dead" planned for the last model could play on the body of the
    // next.
    void OnModelCleared() override { mNextAnimation.Dispose(); }
    void Play(const char* anim) {
        // Needs this-> because the base class depends on the template's parameters.
        if (this->BodyRender) this->BodyRender->PlayAnim(anim);
    }
    void PlayAfter(double seconds, const char* anim) {
        // Assigning to the SerialDisposable disposes the timer it held, so the latest plan wins.
        mNextAnimation = Timer::After(seconds, {this, [this, anim] { Play(anim); }});
    }

    SerialDisposable mNextAnimation;
};

class FieldMonsterTileRender : public LivingTileRender<FieldMonsterTileModel, BigMapMonsterHud> {
public:
    using LivingTileRender::LivingTileRender;

private:
    TileAsset AssetOf(const FieldMonsterTileModel& monster) const override {
        return WorldMapRenderCacheManager::GetFieldMonsterBodyRenderAssetInfo(monster.MonsterId);
    }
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
        // The model is ignored, since the world bosses share one asset.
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
