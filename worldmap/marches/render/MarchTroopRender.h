#pragma once
// The troop of a march on its way. While it is selected its panel is open, and the view follows it.

#include "worldmap/marches/render/MarchRoute.h"
#include "worldmap/marches/render/MarchTroopBodies.h"
#include "worldmap/tiles/WorldmapTouchable.h"

class HudView;
class UIItem;

class MarchTroopRender : public WorldmapTouchable {
public:
    MarchTroopRender(MarchStage stage, Ref<MarchQueueEntry> march);

    void Refresh();  // after each change of its march; doesn't restart what is already running
    void TickMove(int64_t now);
    Ptr<Node> transform() const { return mRoot; }
    bool IsFighting() const { return mLook.isFighting; }

    void OnMade() override;
    void OnTouchDown() override { SetSelected(false); }
    void Dispose() override;

private:
    struct Look {
        EnumMarchTroopCategory category{};
        bool hasPlane = false;
        EnumMarchState state{-1};
        bool isFighting = false;
        bool operator==(const Look&) const = default;
    };

    void LayRoute();
    float ShareOfWay(int64_t now) const;  // 0 to 1
    bool HasToFight(int64_t now) const;
    void ShowBody(bool show);
    void ShowState();
    void ClearFog();
    void OnSelectChanged() override;
    void CreateMarchHud();
    void DestroyMarchHud();

    const MarchStage mStage;
    const Ref<MarchQueueEntry> mMarch;
    Ref<Node> mRoot, mBodyRoot;
    Ref<MarchTroopBaseRender> mBody;
    Look mLook;
    bool mIsDrawn = true;  // false for a target whose marches aren't drawn (TileSpecs.h)
    MarchRoute mRoute;
    Vector3 mForward, mEnemy;
    Ref<HudView> mHudView;
    Ref<UIItem> mHud;
};
