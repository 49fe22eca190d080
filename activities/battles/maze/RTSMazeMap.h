#pragma once
// The maze as he sees it: its roads with what stands on them, and his marker.

#include "ui/bars/UIActionBarBaseView.h"

class ScrollArea;

namespace Maze {

class RTSMazeActivity;
struct MazeMapRoadModel;

class RTSMazeMap : public UIActionBarBaseView {
public:
    RTSMazeMap();
    static void Open();

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnCLickedHelpItem() override;
    void ShowRoads();
    void FocusMarker();
    void MoveMarker();
    void OnHeroes();
    void OnBuffs();
    void OnRestart();
    bool OnKeyBack() override;

    const Ref<RTSMazeActivity> mActivity;
    Ref<ScrollArea> mMapScroll;
    Ref<Node> mMapContent;
    Ref<UIItem> mMarker;
};

}  // namespace Maze
