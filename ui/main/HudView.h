#pragma once
// Items that follow the objects of a scene on the screen: names, bars, bubbles, menus. Features create them:
//
//   Ref<TilePlate> plate = hud->CreateHud<TilePlate>(tile->Head, {0, 2, 0});
//   hud->DestroyHud(plate, true);     kept for reuse by the next one of its class, with its contents
//
// HudSpec defines their size for each distance of the camera.

#include <array>
#include <map>
#include <typeindex>
#include <unordered_map>

#include "ui/core/UIView.h"

class CameraEntity;

// Which of them lie in front.
enum class EnumHudLayerOrder { TopMost = 0, Top = 1, Normal = 2, Bottom = 3, BottomMost = 4, Count = 5 };

struct EnumHudHolderBehavior {
    enum : int32_t {
        None = 0,
        CameraDistance = 1,             // smaller far away
        Fov = 2,                        // and in a wide view
        ScaleWithGameCameraScale = 4,   // scales the item with the zoom of the scene's camera
        StandaloneCanvas = 8,           // a canvas of its own; no item asks for one yet
        Default = CameraDistance | Fov  // applies to all
    };
};

// The place of one item on the screen.
class HudHolder : public Counted {
public:
    Ref<UIItem> ContentItem;
    Ref<Node> FollowTarget;
    Vector3 Offset;  // in the world
    float CurrentDistanceToGameCamera = 0;

    bool Visible() const { return mVisible; }
    void SetVisible(bool show);
    void UpdateHud(CameraEntity& gameCamera, Node& screen);
    void Dispose();

private:
    friend class HudView;
    void Scale(CameraEntity& gameCamera);
    float ScaleFor(CameraEntity& gameCamera) const;
    void ScaleContentWithZoom();

    Ref<Node> mRoot;
    EnumHudLayerOrder mOrder{};
    int32_t mBehavior = 0;
    bool mVisible = false;
};

class HudView : public UIView {
public:
    Ref<CameraEntity> GameCamera;  // nothing moves without one

    // A reused item keeps the order and the behaviour that it was first created with. Returns none without a target.
    template <class T>
    Ref<T> CreateHud(Ptr<Node> followTarget, const Vector3& offset = {},
                     EnumHudLayerOrder order = EnumHudLayerOrder::Normal,
                     int32_t additionalBehavior = EnumHudHolderBehavior::None) {
        return Cast<T>(Create(followTarget, offset, order, additionalBehavior, typeid(T),
                              []() -> Ref<UIItem> { return Make<T>(); }));
    }
    void DestroyHud(Ptr<UIItem> item, bool needCache);
    void SetHudTarget(Ptr<UIItem> item, Ptr<Node> followTarget);
    Ptr<HudHolder> TryGetHud(Ptr<UIItem> item) const;
    void UpdateHudView();  // each frame

    void OnUnloaded() override;

protected:
    void OnBind(Binder& node) override;

private:
    using MakeItem = Ref<UIItem> (*)();
    Ref<UIItem> Create(Ptr<Node> followTarget, const Vector3& offset, EnumHudLayerOrder order, int32_t behavior,
                       const std::type_info& type, MakeItem make);
    Ref<HudHolder> TakeUnused(std::type_index type);
    Ref<HudHolder> MakeHolder(EnumHudLayerOrder order, int32_t behavior, MakeItem make);
    void UpdateLayer(RefList<HudHolder>& holders);

    static constexpr size_t orders = static_cast<size_t>(EnumHudLayerOrder::Count);
    std::array<Ref<Node>, orders> mContainers;
    std::array<RefList<HudHolder>, orders> mLayers;
    std::unordered_map<Ptr<UIItem>, Ref<HudHolder>> mHolderByItem;
    std::map<std::type_index, RefList<HudHolder>> mUnusedHolders;  // by the item's class
};
