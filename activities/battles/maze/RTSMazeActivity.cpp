/*
 * Links the event's page, its tasks and the way into the maze with the server. Replies become
 * RefreshModel and RTSMazeTasks, which are announced to whoever watches them. StartOrGoOn decides
 * by the model whether a start must be requested first; either way EnterMazeMap has the controller
 * fetch the map, and ShowMap opens it after that. A restart answers with the page's data, so it
 * runs through OnData as well.
 */
#include "activities/battles/maze/RTSMazeActivity.h"

#include "activities/battles/maze/MazeMapController.h"
#include "activities/battles/maze/RTSMazeActivityView.h"
#include "activities/battles/maze/RTSMazeMap.h"
#include "activities/framework/views/FragmentActivityViewBase.h"
#include "app/localization/Lang.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"

namespace Maze {

ACTIVITY_MAKER(RTSMazeActivity)

void RTSMazeActivityInfoModel::ParseFrom(const SFSObject& data) {
    data.Read("c_m_id", CurMapId).Read("start_map", IsStartMap);
    data.Read("m_c_p", Map.Cur).Read("m_t_p", Map.Total);
    data.Read("dx1_c_p", NormalBox.Cur).Read("dx1_t_p", NormalBox.Total);
    data.Read("dx2_c_p", SuperBox.Cur).Read("dx2_t_p", SuperBox.Total);
}

RTSMazeActivity::RTSMazeActivity(const ActivityContext& context)
    : GameActivity(context), MapController(Make<MazeMapController>(*this)) {}

Ref<UIItem> RTSMazeActivity::ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) {
    SetActivityTitle(container, Lang::GetString("secret_exploration_1"));  // "Secret Exploration"
    return container.AddSubitemToNode<RTSMazeActivityView>(parent);
}

// "Walk through the maze and break its statues. Battles stand in your..."
std::string RTSMazeActivity::GetTipStr() { return Lang::GetString("secret_exploration_2"); }

void RTSMazeActivity::OnAddPushCommandHandler() {
    const auto onReward = [this](const SFSObject& data) {
        // A push without data is ignored.
        if (data) TellNews();
    };
    AddPushHandler("push.secret.exploration.reward", {this, onReward});
}

// ---- the page ----

void RTSMazeActivity::GetRTSMazeActivityPanelDataCmd() {
    Request("maze.activity.info").Loading().Send({this, &RTSMazeActivity::OnData});
}

void RTSMazeActivity::OnData(const SFSObject& reply) {
    // Each reply gets a model of its own, so one that somebody still holds does not change under
    // him.
    const auto model = Make<RTSMazeActivityInfoModel>();
    model->ParseFrom(reply);
    RefreshModel.SetValue(model);
}

void RTSMazeActivity::GetRTSMazeActivityTaskPanelDataCmd() {
    const auto onTasks = [this](const SFSObject& reply) {
        reply.Take("task", RTSMazeTasks);
        // Sorted before the bulb is set, as HasReward reads this list, and announced last, so that
        // views find both the list and the bulb up to date.
        RTSMazeTasks = ClaimableFirst(RTSMazeTasks);
        Info.Bulb.SetValue(HasReward());
        TasksChanged.OnNext();
    };
    Request("maze.activity.task.info").Loading().Send({this, onTasks});
}

// False while the list is empty, so the bulb stays off until tasks have come.
bool RTSMazeActivity::HasReward() const { return std::ranges::any_of(RTSMazeTasks, &GoalTaskModel::CanReceive); }

void RTSMazeActivity::GetRTSMazeActivityTaskRewardCmd(const GoalTaskModel& task) {
    // The list is requested again after a claim; its reply also sets the bulb, which would
    // otherwise still count the claimed task.
    const auto askAnew = [this](const SFSObject&) { GetRTSMazeActivityTaskPanelDataCmd(); };
    Request("maze.activity.task.reward").PutInt("id", task.Id).Waiting().Send(Rewarding("ra", {this, askAnew}));
}

// When he cancels, neither the request is sent nor onReset called.
void RTSMazeActivity::SendRTSMazeResetMapCommand(Callback<> onReset, bool asksFirst) {
    if (!asksFirst) return ResetMap(onReset);
    // "Start this maze over? Your heroes are healed, but all that you..."
    UIManager::CreateConfirmAndCancelAlert(Lang::GetString("secret_exploration_11"),
                                           {this, [this, onReset] { ResetMap(onReset); }});
}

void RTSMazeActivity::ResetMap(const Callback<>& onReset) {
    // The model is replaced before onReset runs, so the callback already finds the new map in
    // RefreshModel.
    const auto onNewMap = [this, onReset](const SFSObject& reply) {
        OnData(reply);
        onReset();
    };
    Request("maze.map.reset").Waiting().Send({this, onNewMap});
}

// ---- into the maze ----

void RTSMazeActivity::SendRTSMazeStartAdventureCmd(Callback<> onStarted) {
    // The average is taken at the moment of the start. The reply itself is not passed on, since
    // the map's data is fetched by EnterMazeMap.
    Request("maze.map.start")
        .PutInt("h_l", MazeMapRTSController::GetHeroMaxPowerAVGLevel())
        .LeadsOn()
        .Send({this, [onStarted] { onStarted(); }});
}

void RTSMazeActivity::StartOrGoOn() {
    const Ref<RTSMazeActivityInfoModel> model = RefreshModel.Value();
    // Without a model, before the first reply, he is treated like one who has not started.
    if (model && model->IsStartMap) return EnterMazeMap();
    const auto onStarted = [this] {
        ToastOf("secret_exploration_8");  // "The exploration begins."
        EnterMazeMap();
    };
    SendRTSMazeStartAdventureCmd({this, onStarted});
}

// ShowMap reads MapModel.MapId, so it may run only as the callback, once the controller has its
// answer.
void RTSMazeActivity::EnterMazeMap() { MapController->SendEnterMapCommand({this, &RTSMazeActivity::ShowMap}); }

void RTSMazeActivity::ShowMap() {
    // The server may name a map that the local tables lack. This is checked before the frame
    // closes, so that he stays on the page and reads why.
    if (!Rts_Maze_MapConfig::GetDataById(MapController->MapModel.MapId))
        return ToastOf("secret_version");  // "This maze needs a newer version..."
    // The map opens this page anew when he leaves it: after a battle there is none below it.
    if (const Ptr<FragmentActivityViewBase> frame = Cast<FragmentActivityViewBase>(Container())) frame->Close();
    RTSMazeMap::Open();
}

}  // namespace Maze
