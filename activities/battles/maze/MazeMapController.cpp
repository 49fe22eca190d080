/*
 * Runs his visit to a maze: it builds the map from the server's reply, walks the marker from road
 * to road and acts on the building that it meets. MoveToRoad starts the Walk routine, which stops
 * before a standing building; OnWalked then reports the place and hands the building to
 * TouchBuild, which chooses by its kind. The state of a building lives in its road's BuildMode,
 * which both walking and touching read. CurrentRoadModel is null while he isn't in the maze:
 * moving then does nothing, and several late replies give up on seeing it.
 */
#include "activities/battles/maze/MazeMapController.h"

#include "activities/battles/maze/RTSMazeActivity.h"
#include "activities/battles/maze/RTSMazeAlerts.h"
#include "app/localization/Lang.h"
#include "battle/modes/RTSEnemyBattleContainer.h"
#include "engine/math/Round.h"
#include "engine/text/Parse.h"
#include "engine/time/Clock.h"
#include "ui/alerts/ToastOf.h"
#include "ui/alerts/UIYesNoAlert.h"
#include "ui/core/UIManager.h"

namespace Maze {

using Status = MazeMapBuildData::BuildStatus;
using Trigger = MazeMapBuildData::BuildTrigger;

void MazeMapGameLevelModel::ParseFrom(const SFSObject& data, float heroLevelModulus) {
    RTSId = data.EnsureGetUtfStringAsInt("rts_id", 0);
    data.Read("a", Attack).Read("h", Hp);
    // Heroes are appended, so this expects a fresh model; a second call on the same one would
    // double the enemies.
    for (const SFSObject& each : data.GetSFSArray("heros").Objects()) {
        const auto hero = Make<HeroCardInfo>(each.EnsureGetUtfStringAsInt("specId", 0), EnumHeroDataSource::Others);
        hero->UUID = each.EnsureGetUtfString("uuid");
        // With a modulus of 0.25, a level of 90 gives 22.5, which is cut to 22; a level of 2 gives
        // 0.5, which is raised to 1.
        const float level = heroLevelModulus * static_cast<float>(each.EnsureGetInt("level"));
        hero->SetLevel(Truncate32(std::max(level, 1.0f)));
        NPCs.push_back(hero);
    }
}

// ---- into the maze, and out of it ----

void MazeMapController::SendEnterMapCommand(Callback<> onEntered) {
    const auto onMap = [this, onEntered](const SFSObject& reply) {
        // The map must be filled before the caller hears of it, since it may show the map at once.
        OnEntered(reply);
        onEntered();
    };
    mEvent.Request("maze.map.enter").LeadsOn().Send({this, onMap});
}

void MazeMapController::OnEntered(const SFSObject& reply) {
    constexpr float percent = 100;
    // A value of 25 becomes 0.25. It is kept because the enemies' levels are only read later, at
    // each battle.
    mHeroLevelModulus = reply.EnsureGetFloat("h_l") / percent;
    Rts->ParseFrom(reply);
    std::vector<MazeMapBuildData> builds;
    reply.Read("build_info", builds);
    // Init makes the roads and their buildings from the tables; only then can InitBuilds lay the
    // server's states over them.
    MapModel.Init(reply.EnsureGetInt("map_id"));
    MapModel.InitBuilds(builds);

    Road start = MapModel.TryGetRoadModel(reply.EnsureGetInt("index"));
    // An index without a road puts him at the map's starting place. If there is no road there
    // either, he counts as not in the maze.
    if (!start) start = MapModel.TryGetRoadModel(MapModel.ConfigBirthX, MapModel.ConfigBirthY);
    SetCurrentRoadModel(start);
    // Comes after InitBuilds, because ApplySwitch reads from the road's building whether the
    // switch has been used.
    for (const MazeMapBuildData& build : builds)  // in the order in which he used them: the last switch counts
        if (const Road road = MapModel.TryGetRoadModel(build.Index)) ApplySwitch(*road->BuildMode);
}

void MazeMapController::Clear() {
    // The walk must end before the map is emptied, as it looks up its next road there at each
    // step.
    mWalk.Stop();
    CurrentRoadModel = mAhead = nullptr;
    MapModel.Clear();
}

// ---- the marker ----

void MazeMapController::SetCurrentRoadModel(const Road& road) {
    mWalk.Stop();
    CurrentRoadModel = road;
    // Without a road there is no place to draw or to report; the marker's last position stays.
    if (!road) return;
    Position = road->Position;
    DrawnAbove = road->Order;
    mEvent.Request("maze.map.current.position").PutInt("index", road->Index).Send();
}

void MazeMapController::MoveToRoad(const MazeMapRoadModel& road) {
    // A tap during a walk is ignored, so there is one walk at a time and its goal doesn't change
    // under way.
    if (!CurrentRoadModel || IsMoving()) return;
    const std::vector<int32_t> path = MapModel.FindPath(*CurrentRoadModel, road);
    if (path.empty()) return;  // only a teleporter leads there
    mWalk = Walk(path);
    // OnWalked is set before the start because a walk can end without waiting for a frame: when
    // the very next road has a building, or when he taps the road on which he stands.
    mWalk.OnEnd({this, &MazeMapController::OnWalked}).Start(Ptr(this));
}

// Takes the path by value: the routine goes on over many frames, long after the caller's own list
// is gone.
Routine MazeMapController::Walk(std::vector<int32_t> path) {
    constexpr double secondsPerRoad = 0.5;
    mAhead = nullptr;
    // The first entry is the road on which the marker already stands.
    for (size_t i = 1; i < path.size(); ++i) {
        const Road from = CurrentRoadModel, to = MapModel.TryGetRoadModel(path[i]);
        // Looks ahead before it moves. On a path over roads 5, 9 and 14 with a building on 14, the
        // marker stays on 9 and mAhead becomes 14.
        if (to->BuildMode->HasBuild()) {
            mAhead = to;
            break;
        }
        // Between two roads the marker must lie above both, so the higher order counts: going from
        // order 7 to order 3 it stays at 7 until it arrives.
        DrawnAbove = std::max(from->Order, to->Order);
        // A frame of 0.1 seconds covers 0.2 of the way. The loop ends before 1 is drawn, so a slow
        // frame can't carry the marker past the road; the next step or OnWalked puts it exactly
        // there.
        for (double covered = 0; covered < 1; covered += Clock::FrameTime() / secondsPerRoad) {
            Position = Lerp(from->Position, to->Position, static_cast<float>(covered));
            co_await Wait::Frame();
        }
        CurrentRoadModel = to;
    }
}

void MazeMapController::OnWalked() {
    const Road ahead = std::exchange(mAhead, nullptr);
    SetCurrentRoadModel(CurrentRoadModel);  // puts the marker exactly there, and tells the server
    // Comes after the report of his place, so that the server is told where he stands before it is
    // asked about the building.
    if (ahead) TouchBuild(ahead);
}

// ---- what the server hears of buildings ----

// Not for battles, chests and springs, which have requests of their own.
void MazeMapController::SendBuildLog(const MazeMapRoadModel& road) {
    mEvent.Request("maze.map.build.log")
        .Put("type", static_cast<int32_t>(road.BuildMode->BuildType()))
        .PutInt("index", road.Index)
        .Send();
}

// Only builds the request; the caller sends it and decides whether to wait. It describes the state
// passed in, which may be one that the road doesn't have yet.
Command MazeMapController::ReportOf(const MazeMapBuildData& build) {
    Command command = mEvent.Request("maze.map.build.status");
    command.PutInt("type", static_cast<int32_t>(build.BuildType)).PutInt("index", build.Index);
    command.PutInt("s", static_cast<int32_t>(build.Status)).PutInt("t", static_cast<int32_t>(build.Trigger));
    return command;
}

// It goes at once, and stays gone after an error, too: he has already used it.
void MazeMapController::RemoveBuild(const Road& road) {
    MazeMapBuildData& build = road->BuildMode->Data;
    build.Trigger = Trigger::Trigger;
    build.Status = Status::Disappear;
    road->BuildMode->BuildChangeObserver.OnNext();
    ReportOf(build).Waiting().Send();
}

void MazeMapController::SendBattleOverInfo(int32_t index) {
    using enum EnumMazeMapBuildType;
    // The chest is reported only after the server has answered that the enemy is gone, as both
    // have the same index.
    const auto onBeaten = [this, index](const SFSObject&) {
        ReportOf({BaoXiang, index, Status::Appear, Trigger::None}).Send();  // a chest takes the enemy's place
    };
    ReportOf({RTSBuild, index, Status::Disappear, Trigger::Trigger}).Send({this, onBeaten});
}

// A used switch changes its teleporter's destination.
void MazeMapController::ApplySwitch(const MazeMapBuildModel& build) {
    // OnEntered passes every building that the server names, so anything but a used switch with a
    // table row is turned away here.
    if (build.BuildType() != EnumMazeMapBuildType::Event || build.Data.Trigger == Trigger::None || !build.ConfigLine)
        return;
    // In a switch's row, Fix is the teleporter's place and To its new destination: Fix 4, 2 and To
    // 10, 6 make the teleporter at 4, 2 lead to 10, 6.
    const Rts_Maze_BuildConfigLine& config = *build.ConfigLine;
    if (Ptr<MazeMapRoadModel> teleporter = MapModel.TryGetRoadModel(config.Fix_X, config.Fix_Y)) {
        teleporter->BuildMode->ToX = config.To_X;
        teleporter->BuildMode->ToY = config.To_Y;
    }
}

// ---- at a building ----

void MazeMapController::TouchBuild(const Road& road) {
    using enum EnumMazeMapBuildType;
    // A kind without a case does nothing when touched, yet the marker still stops before it,
    // because Walk only asks whether something stands there.
    switch (road->BuildMode->BuildType()) {
        case RTSBuild: return TouchBattle(road);
        case BaoXiang: return TouchChest(road);
        case Blood: return TouchSpring(road);
        case ChuanSong: return TouchTeleporter(road);
        case DiaoXiang_1:
        case DiaoXiang_2: return TouchStatue(road);
        case Event: return TouchSwitch(road);
        default: break;
    }
}

void MazeMapController::TouchBattle(const Road& road) {
    const auto onLevel = [this, road](const SFSObject& reply) {
        if (!CurrentRoadModel) return;  // he has left
        MazeMapGameLevelModel level;
        level.ParseFrom(reply, mHeroLevelModulus);
        // The level is copied into the callback, since this one is gone by the time he presses
        // start.
        RTSMazeStartAdventureView::Open(level.NPCs,
                                        {this, [this, level, index = road->Index] { StartBattle(level, index); }});
    };
    mEvent.Request("rts.maze.gamelevel.info").PutInt("x", road->X).PutInt("y", road->Y).LeadsOn().Send({this, onLevel});
}

void MazeMapController::StartBattle(const MazeMapGameLevelModel& level, int32_t index) {
    const Ptr<RTSEnemyBattleContainer> battle = RTSEnemyBattleContainer::OfZone();
    if (!battle) return;
    battle->SetAttackAndHpBuff(level.Attack, level.Hp);
    battle->GenerateBattleEnemyes(level.NPCs);
    battle->StartEnemyBattle(level.RTSId, index, EnumRTSGameType::RTS_Maze_Battle);
}

void MazeMapController::TouchChest(const Road& road) {
    const auto onBuffs = [this, road](const SFSObject& reply) {
        if (!CurrentRoadModel) return;
        std::vector<RTSMazeBuffItemModel> buffs;
        reply.Read("buffs", buffs);
        RTSMazeBuffSelectView::Open(buffs, road);
    };
    mEvent.Request("rts.maze.baoxiang.info").PutInt("x", road->X).PutInt("y", road->Y).LeadsOn().Send({this, onBuffs});
}

void MazeMapController::SendSelectBoxXiangCmd(const Road& chest, int32_t buffId, Callback<> onChosen) {
    const auto onBuff = [this, chest, onChosen](const SFSObject& reply) {
        // The bonus is taken from the reply and not from the offer that he saw. The caller is told
        // last, when the bonus counts and the chest is gone.
        Rts->AddBuffData(EnumMazeBuffType{reply.EnsureGetInt("type")}, reply.EnsureGetFloat("value"));
        ToastOf("secret_exploration_50");  // "Your troops are stronger now."
        RemoveBuild(chest);
        onChosen();
    };
    mEvent.Request("rts.maze.baoxiang.choose")
        .PutInt("id", buffId)
        .PutInt("x", chest->X)
        .PutInt("y", chest->Y)
        .Waiting()
        .Send({this, onBuff});
}

void MazeMapController::TouchSpring(const Road& road) {
    // Healing and removing the spring wait for the server's answer; if he declines the question,
    // the spring stays for later.
    const auto onHealed = [this, road](const SFSObject&) {
        RemoveBuild(road);
        Rts->RecoverAllTroops();
        ToastOf("secret_exploration_18");  // "All your heroes are healed."
    };
    const auto drink = [this, onHealed] { mEvent.Request("maze.map.build.blood").Waiting().Send({this, onHealed}); };
    // "Drink from the spring? It heals all your heroes, once."
    UIManager::CreateConfirmAndCancelAlert(Lang::GetString("secret_exploration_17"), {this, drink}, nullptr,
                                           Lang::GetString("rts_name_99364"));  // "Use"
}

void MazeMapController::TouchTeleporter(const Road& road) {
    SendBuildLog(*road);
    // The destination comes from the table, or from the last switch applied to this teleporter. If
    // no road is there, the touch is logged but he stays where he is.
    const Road target = MapModel.TryGetRoadModel(road->BuildMode->ToX, road->BuildMode->ToY);
    if (!target) return;
    SetCurrentRoadModel(target);
    // Fires after the marker has its new place, so that listeners read the new one. The teleporter
    // itself stays and can be used again.
    Teleported.OnNext();
    ToastOf("secret_exploration_24");  // "You are somewhere else now."
}

void MazeMapController::TouchStatue(const Road& road) {
    SendBuildLog(*road);
    // The new state is made on a copy and stored only when the server has answered, so after a
    // failed request the statue still stands. RemoveBuild does it the other way round.
    MazeMapBuildData brokenStatue = road->BuildMode->Data;
    brokenStatue.Trigger = Trigger::Trigger;
    brokenStatue.Status = Status::Disappear;
    const auto onGone = [=, this](const SFSObject&) {
        // Must be stored before OnStatueGone, which counts the statues that still stand.
        road->BuildMode->Data = brokenStatue;
        OnStatueGone(road);
    };
    ReportOf(brokenStatue).Waiting().Send({this, onGone});
}

// The maze is done when the last statue is gone.
void MazeMapController::OnStatueGone(const Road& road) {
    using enum EnumMazeMapBuildType;
    // Leaving empties the map, and an empty map counts no statues: without this check a late
    // answer would look like the end of the maze.
    if (!CurrentRoadModel) return;
    road->BuildMode->BuildChangeObserver.OnNext();
    // Both kinds count together: with none of the first and one of the second left, the maze goes
    // on.
    if (MapModel.GetExitBuildCount(DiaoXiang_1) + MapModel.GetExitBuildCount(DiaoXiang_2) > 0) {
        const std::string_view name = road->BuildMode->ConfigLine ? road->BuildMode->ConfigLine->Name : "";
        return ToastOf("secret_exploration_16", Lang::GetString(name));  // "You have broken the {0}."
    }
    const auto finish = [this] {
        // Finished fires only when the reset calls back, and the reset starts only when he closes
        // the message.
        mEvent.SendRTSMazeResetMapCommand({this, [this] { Finished.OnNext(); }}, /*asksFirst=*/false);
    };
    UIManager::CreateCustomConfirmAlert(Lang::GetString("secret_exploration_23"))  // "You have broken the last..."
        ->OnViewClosed.AddListener({this, finish});
}

void MazeMapController::TouchSwitch(const Road& road) {
    const Callback<> tell{this, [] { ToastOf("secret_exploration_26"); }};  // "Something has moved: a teleporter..."
    SendBuildLog(*road);
    MazeMapBuildData used = road->BuildMode->Data;
    // A switch works once. Touching it again repeats the message but sends no second report.
    if (used.Trigger == Trigger::Trigger) return tell();
    used.Trigger = Trigger::Trigger;
    const auto onUsed = [=, this](const SFSObject&) {
        // Stored first, because ApplySwitch ignores a switch whose trigger isn't set.
        road->BuildMode->Data = used;
        ApplySwitch(*road->BuildMode);
        tell();
    };
    ReportOf(used).Waiting().Send({this, onUsed});
}

}  // namespace Maze
