#pragma once
// The windows over the maze: a battle's enemies, a chest's offers, the bonuses found, and the state of his heroes.

#include "activities/battles/maze/MazeMapModel.h"
#include "activities/battles/maze/MazeMapRTSController.h"
#include "ui/alerts/UIAlertBody.h"

namespace Maze {

class RTSMazeStartAdventureView : public UIAlertBody {
public:
    static void Open(const HeroCards& enemies, Callback<> onStart);

private:
    void OnBind(Binder& node) override;

    Ref<Node> mEnemies;
    Callback<> mOnStart;
};

class RTSMazeBuffItem;

class RTSMazeBuffSelectView : public UIAlertBody {
public:
    static void Open(const std::vector<RTSMazeBuffItemModel>& buffs, const Ref<MazeMapRoadModel>& chest);

private:
    void OnBind(Binder& node) override;
    void ChooseBuff(RTSMazeBuffItem& item, int32_t buffId);

    Ref<Node> mBuffs;
    Ref<MazeMapRoadModel> mChest;
};

class RTSMazeBuffView : public UIAlertBody {
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    Ref<TableView> mRows;
};

class RTSMazeHeroPoolView : public UIAlertBody {
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    Ref<TableView> mRows;
};

}  // namespace Maze
