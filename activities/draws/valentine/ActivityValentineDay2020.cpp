/*
 * Keeps the state of a prize wheel and carries its requests to the server. The info and task
 * replies both end in OnData, which parses the model anew, sets the red dot and raises
 * DataChanged, so that the page redraws. A draw takes another path: only the rewards and the
 * prize's id are read from its reply, BookDraw changes the model by hand, and the callback gets
 * the prize's place on the wheel.
 */
#include "activities/draws/valentine/ActivityValentineDay2020.h"

#include "activities/draws/valentine/ValentineDayView.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "app/specs/ResourceSpec.h"
#include "city/items/ItemSystem.h"
#include "city/rewards/RewardItemFactory.h"
#include "progression/quests/jumps/ActivityTaskTypes.h"
#include "ui/alerts/ToastOf.h"

namespace Valentine {

ACTIVITY_MAKER(ActivityValentineDay2020, ValentineDayView)

// ---- models ----

void ValentineDayRwdModel::ParseFrom(const SFSObject& data) {
    // The "type" key fills Got, so here it tells whether the prize was won, not what kind it is.
    data.Take("id", Id).Take("type", Got);
    const ItemPresenterInfoList rewards = RewardItemFactory::CreateRewardItems(data.GetSFSArray("rwd"));
    // A slot shows one item, so only the first reward is kept. Without one Rwd is null, which the
    // page shows as a card with no rewards.
    Rwd = rewards.empty() ? nullptr : rewards.front();
}

void ValentineDayTaskModel::ParseFrom(const SFSObject& data) {
    data.Take("id", Id).Take("type", Type).Take("r_num", CurProcess).Take("a_num", TargetProcess);
    data.Take("status", Received);
}

void ValentineDayTaskModel::Go() const { GoToTaskOfType(ActivitySevendayTrainGotoType{Type}); }

std::string ValentineDayTaskModel::AdapterTips() const {
    using enum ActivitySevendayTrainGotoType;
    const std::string target = ResourcePresentSpec::GetFormattedResourceString(TargetProcess);
    switch (ActivitySevendayTrainGotoType{Type}) {
        case COLLECT_RES: return Lang::GetString("Jierizhuanpan_9", target);  // "Gather {0:N0} resources"
        case LOGIN_TIMES: return Lang::GetString("Jierizhuanpan_5");          // "Log in"
        case RECHARGE_ANY_PRICE: return Lang::GetString("Jierizhuanpan_6");   // "Buy any pack"
        case DAILY_ACTIVE_SCORE:
            return Lang::GetString("Jierizhuanpan_7", target);  // "Reach {0} daily {0:point|points}"
        case TRANSPORT_ALLIANCE_TREASURE_BOX:
            return Lang::GetString("Jierizhuanpan_8", TargetProcess);  // "Bring {0} alliance treasures home"
        // A task of another type has an empty description, but can still be handed in, since its
        // status doesn't depend on the text.
        default: return "";
    }
}

std::string ValentineDayTaskModel::AdapterProgressValue() const {
    return Format("{0}/{1}", ResourcePresentSpec::GetFormattedResourceString(CurProcess),
                  ResourcePresentSpec::GetFormattedResourceString(TargetProcess));
}

// A task that counts his logins has no "Go" button: there is nowhere to go.
EnumActivityRewardItemStatusType ValentineDayTaskModel::AdapterStatusType() const {
    using enum EnumActivityRewardItemStatusType;
    // Received is asked first, because a task that was handed in can still have its full progress
    // and would offer its draws again. At 5 of 5 it can be claimed; at 4 of 5 it is still to be
    // done.
    if (Received) return HasGetType;
    if (CurProcess >= TargetProcess) return GetType;
    return ActivitySevendayTrainGotoType{Type} == ActivitySevendayTrainGotoType::LOGIN_TIMES ? DisableType : EnableType;
}

void ValentineDayModel::ParseFrom(const SFSObject& data) {
    data.Read("r_num", LeftTime).Read("rwd", RwdList).Read("task", TaskList);
    TaskList = ClaimableFirst(TaskList, &ValentineDayTaskModel::Id);
}

int32_t ValentineDayModel::RedPointTask() const {
    return std::ranges::count_if(TaskList, &ValentineDayTaskModel::CanReceive);
}

// With no tasks this is true, as all_of holds for an empty list.
bool ValentineDayModel::AllTaskComplete() const {
    return std::ranges::all_of(TaskList, &ValentineDayTaskModel::Received);
}

// ---- the event ----

// "Each draw wins one of the eight presents. Finish tasks to get..."
std::string ActivityValentineDay2020::GetTipStr() { return Lang::GetString("Jierizhuanpan_2"); }

void ActivityValentineDay2020::OnAddPushCommandHandler() { AddNewsHandler("valentine.day2020.bulb.push"); }

void ActivityValentineDay2020::GetViewData() {
    Request("valentine.day.2020.info").Loading().Send({this, &ActivityValentineDay2020::OnData});
}

// The server expects this id as text.
void ActivityValentineDay2020::ReceiveLotteryTimes(const ValentineDayTaskModel& task) {
    Request("valentine.day.2020.task.receive")
        .PutUtfString("id", std::to_string(task.Id))
        .Waiting()
        .Send({this, &ActivityValentineDay2020::OnData});
}

void ActivityValentineDay2020::OnData(const SFSObject& reply) {
    Model.ParseFrom(reply);
    RefreshRedPoint();
    // Raised last, so that listeners find the new model and the dot already set.
    DataChanged.OnNext();
}

// Lit while a draw is left or a task can be handed in. The dot doesn't follow the model by itself,
// so each change of either has to call this.
void ActivityValentineDay2020::RefreshRedPoint() { Info.Bulb.SetValue(Model.LeftTime > 0 || Model.RedPointTask() > 0); }

// ---- a draw ----

void ActivityValentineDay2020::Lottery(Callback<int32_t, ItemPresenterInfoList> callback) {
    const auto onDrawn = [this, callback](const SFSObject& reply) {
        const ItemPresenterInfoList rewards = Systems().Item()->GetRewardController().HandleMyRewardSFSAry(
            reply.GetSFSArray("rwd"), EnumRewardAlertType::None);
        // BookDraw runs before the callback, so the page already finds one draw less and the prize
        // marked as won.
        callback(BookDraw(reply.EnsureGetInt("id")), rewards);
    };
    const auto onError = [callback](const std::string& code) {
        const bool hasNone = code == "valentine_day2020_not_enough";  // this code has no text
        ToastError(hasNone ? "rts_personal_boss_nocount" : code);     // "You have no tries left."
        // The callback is called after an error too, so that the page can go on as after a draw
        // without a prize.
        callback(-1, {});
    };
    Request("valentine.day.2020.lottery").Waiting().OnError({this, onError}).Send({this, onDrawn});
}

int32_t ActivityValentineDay2020::BookDraw(int32_t prizeId) {
    // The draw is used up even if the wheel doesn't have the prize: an unknown id lowers LeftTime
    // and then returns -1.
    --Model.LeftTime;
    RefreshRedPoint();
    const auto prize = std::ranges::find(Model.RwdList, prizeId, &ValentineDayRwdModel::Id);
    if (prize == Model.RwdList.end()) return -1;
    (*prize)->Got = true;
    // The distance from the start is the place, counted from 0: the third prize of the list gives
    // 2.
    return static_cast<int32_t>(prize - Model.RwdList.begin());
}

}  // namespace Valentine
