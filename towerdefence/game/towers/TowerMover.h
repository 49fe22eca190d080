#pragma once
// One finger drags towers from seat to seat: to move, swap or merge them, or to sell them on the back seat.

#include "engine/world/Camera.h"
#include "towerdefence/game/towers/Placement.h"

namespace TD {

class Tower;

enum class MoveTowerResult { Ok = 0, Back = 1, NoTower = 2 };  // Back: refused, it returns to its seat

class TowerMover : public Counted {
public:
    TowerMover();

    static constexpr const char* BackAreaKey = "back_area";  // a setting: he knows that he can sell towers there

    int32_t m_GuideStartAreaId = NoId, m_GuideEndAreaId = NoId;  // the guide allows these seats only
    MoveTowerResult m_LastMoveTowerResult = MoveTowerResult::NoTower;

    static Ptr<Camera> GetCamera();                              // of the battle; none without a map
    static bool HoldsTower();                                    // he is dragging one
    static bool HasPlacedTower();                                // his last drag ended where it may
    static MoveTowerResult MoveTower(int32_t from, int32_t to);  // ids of seats

    void Init();
    void OnLoadMap(Ptr<Node> map);
    void Destroy();
    void Update();       // reads the finger
    void WatchFocus();   // lets go when a touch is canceled, or when no finger holds the tower any longer
    void WatchScreen();  // the window's shape may change

    // The steps of a drag, at points of the screen.
    void OnMouseLeftDownEx(Vector2 point);
    void OnMouseLeftHoldMoveEx(Vector2 point);
    void OnMouseLeftUpEx();
    void OnFocusChanged(bool focus);  // false: a window opens over the battle, which drops the dragged tower

    void BookSales();  // those whose coins are still in the air

private:
    struct Sale : Counted {
        int64_t refund = 0;  // 0 once it is booked
        bool isElite = false;
        void Book();
    };

    void ShowWholeRoad();  // zooms out until the road's width fits the screen
    void Zoom(float size);
    void PutBack();
    bool IsAllowedByGuide(const PlacementArea& end) const;
    std::optional<Vector3> GroundAt(Vector2 point, uint32_t layers) const;
    void Sell(Ptr<Tower> tower, Ptr<PlacementArea> back);
    void MarkChoices(const Tower& tower);
    void ClearMarks();

    Ref<Camera> mCamera;
    float mUsualSize = 0;          // the camera's, from the map
    float mShownAspect = 0;        // the screen's when the camera was zoomed last
    bool mArePlacesStale = false;  // the towers' numbers stand where they did before that
    Ref<Tower> mDragged;
    Ref<PlacementArea> mSeatBelow;
    RefList<Node> mMarks;
    RefList<Sale> mSales;
    bool mIsHome = false;
    bool mBeganOnWindow = false;  // the touch
};

}  // namespace TD
