/*
 * Holds the state of the chocolate event and keeps it in step with the server. Panel replies and
 * the push for a started game both run through OnData, which parses into ModelInfo and raises
 * MainViewChanged; the pushes for the team and for a filled order change just their part and raise
 * their own subjects. State is always written before the subject is raised, because the listeners
 * read it back from here. The requests to join, leave or start do not change ModelInfo themselves:
 * they tell their caller of the reply, and the new state comes by the other ways.
 */
#include "activities/games/valentine2021/ActivityValentine2021.h"

#include "activities/common/HeadSeats.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/games/valentine2021/ActivityValentine2021View.h"
#include "app/localization/Lang.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/text/Parse.h"
#include "foundation/utils/time/TimeHelper.h"
#include "player/models/PlayerModel.h"

namespace Valentine2021 {

ACTIVITY_MAKER(ActivityValentine2021, ActivityValentine2021View)

// ---- materials ----

Valentie2021Model::Materials Valentie2021Model::ParseMaterials(const std::string& materials) {
    Materials parsed;
    // A kind that occurs twice keeps its last count, and a count of 0 still gets an entry, so that
    // a label can show the zero.
    for (const auto& [kind, count] : ParsePairs(materials)) parsed[EnumValentineMaterialType{kind}] = count;
    return parsed;
}

// The map is sorted by kind, and so is the text: one gift and two coffee give "1;2|3;1". A bar
// goes before each pair except the first, when the text is still empty. No materials give an empty
// text.
std::string Valentie2021Model::EditorMaterials(const Materials& materials) {
    std::string text;
    for (const auto& [kind, count] : materials)
        text += Format("{0}{1};{2}", text.empty() ? "" : "|", static_cast<int32_t>(kind), count);
    return text;
}

// ---- the factory ----

void Valentie2021Model::PlayerModel::ParseFrom(const SFSObject& data) {
    data.Take("is_c", Leader).Take("uid", Uuid).Take("picVer", PicVer).Take("name", Name);
}

void Valentie2021Model::Valetine2021TeamModel::ParseFrom(const SFSArray& players) {
    if (!players) return;
    // Both seats are cleared before they are filled, so that a partner who has left does not stay
    // when the list names one player. Without a list the known team is kept.
    Left = Right = {};
    for (const SFSValue& each : players) {
        PlayerModel player;
        each.Fill(player);
        (player.Leader ? Left : Right) = player;
    }
}

std::vector<SeatedPlayer> Valentie2021Model::Valetine2021TeamModel::Seats() const {
    return {{Left.Uuid, Left.Name, Left.PicVer}, {Right.Uuid, Right.Name, Right.PicVer}};
}

void Valentie2021Model::Valentine2021TaskModel::ParseFrom(const SFSObject& data) {
    // Complete is not among the fields read here; OnOrderFilled sets it.
    data.Take("id", Id).Take("score", Score).Take("c_t", StartTimeStamp).Take("v_t", EndTimeStamp);
    Cost = ParseMaterials(data.EnsureGetUtfString("c"));
    const auto products = ParsePairs(data.EnsureGetUtfString("p"));  // usually one; the last counts
    if (!products.empty()) std::tie(ProductType, ProductNum) = products.back();
}

bool Valentie2021Model::Valentine2021TaskModel::IsOver() const {
    // The end itself no longer counts: an order from 100 to 160 can be filled at second 159 and is
    // over at 160. IsValid adds the other bound, which does include the start at 100.
    return Complete || TimeHelper::GetWorldTimestampInSec() >= EndTimeStamp;
}

bool Valentie2021Model::Valentine2021TaskModel::IsValid() const {
    return !IsOver() && StartTimeStamp <= TimeHelper::GetWorldTimestampInSec();
}

void Valentie2021Model::Valentine2021TitleModel::ParseFrom(const SFSObject& data) {
    // The data of a game and the push for a filled order both nest the results under this key. If
    // it is absent, the earlier results stay.
    const SFSObject title = data.GetSFSObject("t_i");
    if (!title) return;
    title.Read("e_t", EndTime).Read("score", Score);
    Used = ParseMaterials(title.EnsureGetUtfString("d"));
}

void Valentie2021Model::ParseFrom(const SFSObject& data) {
    // Which object is present decides the state: "b_i" means no game and brings the totals, "g_i"
    // means a running game with its orders. If both came, the game would win, as it is read
    // second. With neither, nothing changes, and a game's data leaves the totals as they were.
    if (const SFSObject base = data.GetSFSObject("b_i")) {
        IsStarting = false;
        TeamModel.ParseFrom(base.GetSFSArray("m_t"));
        base.Read("r", CurTimes).Read("max", MaxTimes).Read("score", TotalScore);
        TotalMaterials = ParseMaterials(base.EnsureGetUtfString("d"));
    }
    if (const SFSObject game = data.GetSFSObject("g_i")) {
        IsStarting = true;
        TeamModel.ParseFrom(game.GetSFSArray("m_t"));
        game.Take("o", TaskModels);
        TitleModel.ParseFrom(game);
    }
}

// ---- quests ----

void Valentine2021QuestModel::ParseFrom(const SFSObject& data) {
    StatusTaskModel::ParseFrom(data);
    data.Take("des", DescKey);
    Rewards = RewardItemFactory::CreateRewardItems(data.GetSFSArray("rwd"));
}

// The quest knows nothing of the page; it raises TabAsked, and an open page selects the tab.
void Valentine2021QuestModel::Go() const { GetActivity<ActivityValentine2021>()->TabAsked.OnNext(FactoryTab); }

// ---- the event ----

std::string ActivityValentine2021::GetTipStr() { return Lang::GetString("valentine2021_desc"); }

bool ActivityValentine2021::IsTeamLeader() const {
    const std::string& leader = ModelInfo.TeamModel.Left.Uuid;
    // Left is the seat for the player whom the server flags as leader, whatever his place in the
    // list.
    return leader.empty() || leader == Me().Uid;
}

void ActivityValentine2021::OnAddPushCommandHandler() {
    AddPushHandler("push.c_f.team.change", {this, &ActivityValentine2021::OnTeamChange});
    AddPushHandler("push.c_f.finish.start", {this, &ActivityValentine2021::OnData});
    AddPushHandler("push.c_f.finish.order", {this, &ActivityValentine2021::OnOrderFilled});
}

void ActivityValentine2021::OnData(const SFSObject& data) {
    ModelInfo.ParseFrom(data);
    MainViewChanged.OnNext();
}

void ActivityValentine2021::OnTeamChange(const SFSObject& push) {
    ModelInfo.TeamModel.ParseFrom(push.GetSFSArray("m_t"));
    TeamChanged.OnNext();
}

void ActivityValentine2021::OnOrderFilled(const SFSObject& push) {
    const SFSObject info = push.GetSFSObject("info");
    if (!info) return;
    const int32_t id = info.EnsureGetInt("id");
    const auto order = std::ranges::find(ModelInfo.TaskModels, id, &Valentie2021Model::Valentine2021TaskModel::Id);
    // The order is marked and stays in the list. An id that is not found marks nothing, yet the
    // results below are still taken over and the notice still goes out.
    if (order != ModelInfo.TaskModels.end()) order->Complete = true;
    ModelInfo.TitleModel.ParseFrom(info);
    TaskCompleted.OnNext(id);
}

void ActivityValentine2021::SendValentineCommand() {
    Request("chocolate.factory.panel").Loading().Send({this, &ActivityValentine2021::OnData});
}

// ---- teams and games ----

void ActivityValentine2021::SendTeamInfoCommand(const Callback<std::vector<Team>>& callback) {
    const auto onTeams = [callback](const SFSObject& reply) {
        std::vector<Team> teams;
        // Each element is itself an array of players, the same form as "m_t", so the team's own
        // parser reads it. The result goes to the callback and leaves his own team in ModelInfo
        // alone.
        for (const SFSValue& players : reply.GetSFSArray("m_t_l"))
            teams.emplace_back().ParseFrom(players.As<SFSArray>());
        callback(teams);
    };
    Request("chocolate.factory.team.list").Loading().Send({this, onTeams});
}

void ActivityValentine2021::SendJoinTeamCommand(const std::string& leader, const Callback<>& callback) {
    Command request = Request("chocolate.factory.join");
    // To found a team the uid is left out altogether, not sent as an empty text.
    if (!leader.empty()) request.PutUtfString("uid", leader);
    request.Waiting().Send({this, [callback] { callback(); }});
}

void ActivityValentine2021::SendDropOutTeamCommand(const Callback<>& callback) {
    Request("chocolate.factory.out").Waiting().Send({this, [callback] { callback(); }});
}

void ActivityValentine2021::SendStartGameCommand(const Callback<>& callback) {
    Request("chocolate.factory.start").Waiting().Send({this, [callback] { callback(); }});
}

void ActivityValentine2021::SendSubmitMaterials(const Valentie2021Model::Materials& materials,
                                                const Callback<bool>& callback) {
    // The reply tells only whether the materials fitted. Which order they filled, and the new
    // score, come through OnOrderFilled.
    Request("chocolate.factory.submit")
        .PutUtfString("c", Valentie2021Model::EditorMaterials(materials))
        .LeadsOn()
        .Send({this, [callback](const SFSObject& reply) { callback(reply.EnsureGetBool("is_r")); }});
}

// ---- the quests' requests ----

void ActivityValentine2021::SendGetTaskInfo() {
    Request("chocolate.factory.task").Loading().Send({this, &ActivityValentine2021::OnQuests});
}

void ActivityValentine2021::SendTaskGetReward(const Valentine2021QuestModel& quest) {
    // The reply goes to OnQuests, so it must bring the list of quests again under "task_info", as
    // the plain request does.
    Request("chocolate.factory.task.reward")
        .PutUtfString("id", quest.Id)
        .Waiting()
        .Send(Rewarding("ra", {this, &ActivityValentine2021::OnQuests}, EnumRewardAlertType::ShowRewardList));
}

void ActivityValentine2021::OnQuests(const SFSObject& reply) {
    reply.Read("task_info", ModelQuests);
    ModelQuests = ClaimableFirst(ModelQuests);
    // The dot is set before the notice, because the page reads both the quests and the dot when it
    // refreshes.
    Info.Bulb.SetValue(std::ranges::any_of(ModelQuests, &Valentine2021QuestModel::CanReceive));
    MainViewChanged.OnNext();
}

}  // namespace Valentine2021
