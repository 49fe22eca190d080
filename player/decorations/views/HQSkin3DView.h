#pragma once
// The main building in one of its skins, as it stands on the map.

#include "ui/display/ModelImage.h"

class HQSkin3DView : public ModelImage {
public:
    // Some skins are too large for their picture, and each place fits them in its own way.
    enum class Place { Card, Cell, Preview };
    static Pose PoseOf(Place place, int32_t skinId, std::string_view asset);

    void ShowSkin(int32_t skinId, int32_t level = 1, Place place = Place::Card);
};

// The same with a template of its own, for reports.
class HQSkinCommonItem : public UIItem {
public:
    void SetData(int32_t skinId) { m3DView->ShowSkin(skinId); }

private:
    void OnBind(Binder& node) override { node("Layer3D", m3DView); }

    Ref<HQSkin3DView> m3DView;
};
