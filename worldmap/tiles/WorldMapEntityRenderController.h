#pragma once
// What moves freely over the map, and is drawn only in view: soldiers, planes, spies.

#include "worldmap/core/WorldMapSystem.h"

class Camera;
class Node;

enum class EnumWorldMapEntityType { Airplane = 0, Spy, Turkey, GroundSoldier };

class IWorldMapEntityRender : public Counted {
public:
    virtual EnumWorldMapEntityType EntityType() const = 0;  // nothing asks: all kinds are treated alike
    virtual Ptr<Node> RootTransform() const = 0;
    virtual void SetVisible(bool visible) = 0;  // each frame
};

class WorldMapEntityRenderController : public KelSystemController<WorldMapSystem> {
public:
    using KelSystemController::KelSystemController;
    static constexpr int32_t MAX_ENTITY_RENDER_COUNT = 100;  // the first ones in view

    void RegisterEntityRender(const Ref<IWorldMapEntityRender>& render);
    void UnregisterEntityRender(const Ref<IWorldMapEntityRender>& render) { std::erase(mRenders, render); }
    void Clear() { mRenders.clear(); }

private:
    void OnBringToFront() override;
    void OnSendToBack() override;
    void Update();

    RefList<IWorldMapEntityRender> mRenders;
};
