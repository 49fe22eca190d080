#include "battle/flow/RTSBattlePreLoad.h"

#include "app/KelSystemManager.h"
#include "app/audio/AudioSystem.h"
#include "assets/bundles/AssetBundleLoader.h"

namespace {

// Without this, the first shot and the first death would wait for their particles. A name that a battle doesn't need,
// or that our content lacks, does no harm.
constexpr struct {
    const char *folder, *name;
} preLoadEffectList[] = {
    {"effect_rts/prefab/skill/", "E_RTS_toudanfeiji"},
    {"effect_rts/prefab/skill/", "E_RTS_10004_DanFaDaoDan_Projectile"},
    {"effect_rts/prefab/skill/", "E_RTS_10004_DanFaDaoDan_Hit"},
    {"effect_rts/prefab/skill/", "E_RTS_10047_DanFaDaoDan_Projectile"},
    {"effect_rts/prefab/skill/", "E_RTS_10047_DanFaDaoDan_Hit"},
    {"effect_rts/prefab/dead/", "E_RTS_shibingsiwang"},
    {"effect_rts/prefab/dead/", "E_RTS_shibingsiwang_yellow"},
};
constexpr const char* prePlaySoundList[] = {"Vulcan_Missile"};

}  // namespace

Routine RTSBattlePreLoad::PreLoadOnPreEnterBattleMap() {
    for (const auto& effect : preLoadEffectList) {
        AssetBundleLoader::LoadPrefabAsDisposable(
            EnumLoaderType::Scene, AssetBundleLocator::CreateWithFix(std::string(effect.folder) + effect.name),
            effect.name)
            .AddTo(mAssetBundleDisposables);
        co_await Wait::Frame();
    }
    for (const char* sound : prePlaySoundList) {
        if (Ptr<AudioSystem> audio = Systems().Audio())
            audio->PlayEffect3D(sound, Vector3::Zero, AudioParam{.IsLoop = false, .Volume = 0});
        co_await Wait::Frame();
    }
    co_await Wait::Frame();
}
