/*
 * Darkens renderers by laying one more material over their own, which multiplies what is there by
 * a part of a light map. Loading first takes off what the current controller added, then makes
 * this one current, so one shared slot tells whose lights have to go. A controller remembers the
 * materials it made, and taking off removes exactly these from the renderers below it.
 */
#include "foundation/toolkit/LightmapDataController.h"

#include "engine/core/Log.h"
#include "engine/core/Slot.h"

namespace {
Slot<Ref<LightmapDataController>> current;
}

void LightmapDataController::Load() {
    if (mIsLoaded) return;
    // Tested before the clearing, so a controller without textures leaves the lights of the
    // current one in place.
    if (m_LightmapTextureList.empty()) return Log::Error("{0} has lost its light maps", Name());
    LightmapManager::Clear();
    *current = this;
    // From here on a failure leaves this controller current but not loaded, so a later call tries
    // again.
    if (m_LightmapSettingDataList.empty()) return Log::Error("{0} has no light map settings", Name());
    const std::vector<Ref<WorldRenderer>> renderers = GetNode()->GetAllBelow<WorldRenderer>(/*inactiveToo=*/true);
    if (renderers.size() != m_LightmapSettingDataList.size())
        return Log::Error("{0} renderers can't use {1} light map settings", renderers.size(),
                          m_LightmapSettingDataList.size());

    // Settings belong to renderers by position alone. Inactive renderers are counted too, so
    // switching one off doesn't shift the others.
    for (size_t i = 0; i < renderers.size(); ++i) AddLight(*renderers[i], m_LightmapSettingDataList[i]);
    mIsLoaded = true;
    Log::Info("Load Lightmap Finish");
}

void LightmapDataController::AddLight(WorldRenderer& renderer, const LightmapSettingData& setting) {
    // With one texture only index 0 passes; -1 or 7 leaves the renderer as it was.
    if (setting.LightmapIndex < 0 || setting.LightmapIndex >= std::ssize(m_LightmapTextureList)) return;
    Ref<Material> light = Make<Material>();
    light->SetBlend(BlendMode::Multiply);
    light->SetMainTexture(m_LightmapTextureList[setting.LightmapIndex]);
    light->SetVector("_MainTex_ST", setting.LightmapOffsetScale);
    std::vector<Ref<Material>> materials = renderer.SharedMaterials();
    // An empty entry keeps the first place, or the multiplying material would become the
    // renderer's only one.
    if (materials.empty()) materials.emplace_back();  // its plain look
    materials.push_back(light);
    renderer.SetSharedMaterials(std::move(materials));
    mLights.push_back(light);
}

void LightmapDataController::TakeOff() {
    const RefList<Material> lights = std::exchange(mLights, {});
    for (const Ref<WorldRenderer>& renderer : GetNode()->GetAllBelow<WorldRenderer>(/*inactiveToo=*/true)) {
        std::vector<Ref<Material>> materials = renderer->SharedMaterials();
        const auto isLight = [&](const Ref<Material>& each) {
            return each && std::find(lights.begin(), lights.end(), each) != lights.end();
        };
        if (std::erase_if(materials, isLight)) renderer->SetSharedMaterials(std::move(materials));
    }
}

Ptr<LightmapDataController> LightmapManager::CurrentController() { return *current; }

void LightmapManager::Clear() {
    // The slot is emptied first, and the local reference holds the controller until its lights are
    // off.
    if (Ref<LightmapDataController> previous = std::exchange(*current, nullptr)) previous->TakeOff();
}

void LightmapDataController::ListFields(Fields& f) {
    f("lightmapTextures", m_LightmapTextureList)("lightmapSettings", m_LightmapSettingDataList);
}
