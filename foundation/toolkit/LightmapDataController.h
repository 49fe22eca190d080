#pragma once
// Lightmaps: pictures that darken the renderers below, each with its own part of a picture. No scene
// has any yet.

#include "engine/world/WorldRenderer.h"

struct LightmapSettingData {
    int32_t LightmapIndex = -1;               // none
    Vector4 LightmapOffsetScale{1, 1, 0, 0};  // scale, then offset
    void ListFields(Fields& f) { f("lightmapIndex", LightmapIndex)("lightmapOffsetScale", LightmapOffsetScale); }
};

class LightmapDataController : public Component {
public:
    RefList<Texture> m_LightmapTextureList;
    std::vector<LightmapSettingData> m_LightmapSettingDataList;  // for each renderer below, in order

    void Load();  // once, in place of what another one has loaded
    void TakeOff();

    void OnStart() override { Load(); }
    void ListFields(Fields& f) override;

private:
    void AddLight(WorldRenderer& renderer, const LightmapSettingData& setting);

    RefList<Material> mLights;  // on the renderers
    bool mIsLoaded = false;
};

// Only one object's lightmaps are in use at a time.
namespace LightmapManager {
Ptr<LightmapDataController> CurrentController();
void Clear();
}  // namespace LightmapManager
