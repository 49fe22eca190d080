#pragma once
// The maze that he walks through: where his marker is, and what happens at the buildings that it meets.

#include "activities/battles/maze/MazeMapModel.h"
#include "activities/battles/maze/MazeMapRTSController.h"
#include "engine/time/Routine.h"
#include "net/Command.h"

namespace Maze {

class RTSMazeActivity;

// The enemies in a battle.
struct MazeMapGameLevelModel {
    int32_t RTSId = 0;
    HeroCards NPCs;
    float Attack = 0, Hp = 0;  // their bonuses in percent

    void ParseFrom(const SFSObject& data, float heroLevelModulus);
};

class MazeMapController : public Counted {
public:
    explicit MazeMapController(RTSMazeActivity& event) : mEvent(event) {}  // the event owns this controller

    const Ref<MazeMapRTSController> Rts = Make<MazeMapRTSController>();
    MazeMapModel MapModel;
    Ref<MazeMapRoadModel> CurrentRoadModel;  // where the marker is; none while he isn't in the maze
    Vector2 Position;                        // of the marker
    int32_t DrawnAbove = 0;                  // the order of the last road that lies below the marker
    Subject<> Teleported, Finished;          // the map shows his new place; the map closes

    void SendEnterMapCommand(Callback<> onEntered);
    void Clear();  // he leaves it

    // Walks along the roads up to the first building that still stands, and touches it.
    void MoveToRoad(const MazeMapRoadModel& road);
    bool IsMoving() const { return mWalk.IsRunning(); }

    // Takes one of the bonuses that a chest offers.
    void SendSelectBoxXiangCmd(const Ref<MazeMapRoadModel>& chest, int32_t buffId, Callback<> onChosen);
    void SendBattleOverInfo(int32_t index);  // the battle there is won, and a chest takes its place

private:
    using Road = Ref<MazeMapRoadModel>;

    void OnEntered(const SFSObject& reply);
    Routine Walk(std::vector<int32_t> path);
    void OnWalked();
    void SetCurrentRoadModel(const Road& road);
    void ApplySwitch(const MazeMapBuildModel& build);

    void TouchBuild(const Road& road);
    void TouchBattle(const Road& road);
    void TouchChest(const Road& road);
    void TouchSpring(const Road& road);
    void TouchTeleporter(const Road& road);
    void TouchStatue(const Road& road);
    void TouchSwitch(const Road& road);
    void StartBattle(const MazeMapGameLevelModel& level, int32_t index);
    void OnStatueGone(const Road& road);

    void SendBuildLog(const MazeMapRoadModel& road);  // a touch; battles, chests and springs send a question instead
    Command ReportOf(const MazeMapBuildData& build);
    void RemoveBuild(const Road& road);  // a chest or spring that he has used

    RTSMazeActivity& mEvent;
    float mHeroLevelModulus = 1;  // enemies' levels come in percent of his heroes', as they were when he began
    Routine mWalk;
    Road mAhead;  // the building before which the marker has stopped
};

}  // namespace Maze
