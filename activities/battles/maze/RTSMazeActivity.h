#pragma once
// "Secret Exploration", the maze: he walks through it, wins battles and breaks its statues. His heroes take their
// wounds along, and what he finds in chests makes them stronger.

#include "activities/common/tasks/ActivityTask.h"
#include "activities/framework/GameActivity.h"

namespace Maze {

class MazeMapController;

struct RTSMazeActivityInfoModel : ISFSModel {
    struct Progress {
        int32_t Cur = 0, Total = 0;
    };
    int32_t CurMapId = 0;
    Progress Map, NormalBox, SuperBox;  // battles and all statues; stone statues; golden ones
    bool IsStartMap = false;            // he can go on

    void ParseFrom(const SFSObject& data) override;
};

class RTSMazeActivity : public GameActivity<DefaultActivityInfo> {
public:
    explicit RTSMazeActivity(const ActivityContext& context);

    const Ref<MazeMapController> MapController;
    // The page's model, despite the name: it refreshes nothing. None until it was asked for.
    ReactiveProperty<Ref<RTSMazeActivityInfoModel>> RefreshModel;
    RefList<GoalTaskModel> RTSMazeTasks;
    Subject<> TasksChanged;

    void GetRTSMazeActivityPanelDataCmd();                            // requests RefreshModel
    void GetRTSMazeActivityTaskPanelDataCmd();                        // requests RTSMazeTasks
    void GetRTSMazeActivityTaskRewardCmd(const GoalTaskModel& task);  // claims it
    bool HasReward() const;
    void SendRTSMazeStartAdventureCmd(Callback<> onStarted);
    void StartOrGoOn();  // then enters the maze
    void EnterMazeMap();
    void SendRTSMazeResetMapCommand(Callback<> onReset, bool asksFirst = true);

    Ref<UIItem> ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) override;
    void RefreshPage() override { GetRTSMazeActivityTaskPanelDataCmd(); }
    std::string GetTipStr() override;
    void OnAddPushCommandHandler() override;

private:
    void OnData(const SFSObject& reply);
    void ShowMap();
    void ResetMap(const Callback<>& onReset);
};

}  // namespace Maze
