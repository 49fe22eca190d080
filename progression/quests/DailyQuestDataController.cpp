/*
 * Keeps the day's quests, points and boxes in step with the server and tells what can be claimed.
 * A full reply, or a push with points, runs through InitDailyQuestData; a push about one quest
 * changes that model and may show a toast. Box states are derived from ActivePoints and
 * AlreadyGetReward, so code that changes either must call UpdateBoxStates and then notify
 * DataChangeObservable. Once DayEnd has passed, the data counts as yesterday's: no boxes are
 * counted as claimable, and a push without a quest list leads to a request for everything.
 */
#include "progression/quests/DailyQuestDataController.h"

#include "activities/common/AskForNext.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "engine/core/Sort.h"
#include "foundation/utils/time/TimeHelper.h"
#include "net/Command.h"
#include "net/NetSystem.h"
#include "player/config/UnlockDataProvider.h"
#include "progression/quests/QuestSystem.h"
#include "scene/core/SceneContext.h"
#include "ui/core/UIManager.h"

namespace {

bool HasDailyQuests() { return Unlocks().IsNewUnlockLevelUnlocked(EnumUnlockType::MRRW); }

// The tower defence goes on behind such a page.
bool IsPageOverTowers() {
    return Scenes().CurrentSceneType() == SceneType::TDBattle && UIManager::IsShowingPopupView();
}

// Two quests, which only live tables have, count too fast to tell of every step.
int32_t StepsBetweenToasts(const DailyQuestModel& quest) {
    constexpr int32_t fastest = 6000013, fast = 6000056;
    if (quest.Id == fastest) return 10;
    return quest.Id == fast ? 5 : 1;
}

void TellDailyProgress(const DailyQuestModel& quest) {
    // Only multiples of the step are told: with a step of 10, a count of 20 gives a toast and 23
    // gives none. A push that takes the count from 19 to 21 passes over the toast, too.
    if (quest.CurrentNum % StepsBetweenToasts(quest) != 0 || !HasDailyQuests() || IsPageOverTowers()) return;
    UIManager::CreateToast(
        Format("{0} ({1}/{2})", Lang::GetString(quest.Config->Name), quest.CurrentNum, quest.TargetNum),
        "dailyActive_icon");
}

// Open quests are listed first, finished ones last.
int32_t GroupInList(const DailyQuestModel& quest) {
    // Completion is tested first, so a finished quest goes last even if IsLocked still holds for
    // it.
    if (quest.HasComplete) return 2;
    return quest.IsLocked() ? 1 : 0;
}

}  // namespace

void DailyQuestDataController::OnLoaded() {
    const Callback<SFSObject> onPush(this, &DailyQuestDataController::OnProgressPush);
    Systems().Net()->SFS().AddPushCommandHandler("daily.task.process", onPush).AddTo(Disposables());
}

// ---- data from the server ----

bool DailyQuestDataController::IsDayOver() const { return DayEnd <= TimeHelper::GetWorldTimestampInSec(); }

void DailyQuestDataController::InitDailyQuestData(const SFSObject& data) {
    // Must run before DayEnd is set below, since IsDayOver judges by the old end of the day. At
    // the first call DayEnd is 0, which counts as over as well.
    if (IsDayOver()) AlreadyGetReward = 0;  // he has opened none today, unless it is told
    data.Read("u_point", ActivePoints).Take("need_gold", RefreshGold);
    if (data.ContainsKey("task_info")) ParseQuests(data);
    if (data.ContainsKey("reward_array")) ParseBoxes(data);
    // Read after the boxes, because the id of the opened box is looked up among them to get its
    // points.
    if (data.ContainsKey("u_recieve_id")) ParseLastOpenedBox(data);
    DayEnd = static_cast<int32_t>(EndOfToldDay());
    UpdateBoxStates();
    // Forced, as the value is 0 each time and wouldn't count as a change.
    DataChangeObservable.SetValueAndForceNotify(0);
}

void DailyQuestDataController::ParseLastOpenedBox(const SFSObject& data) {
    if (data.EnsureGetUtfString("u_recieve_id").empty()) {  // a new day
        AlreadyGetReward = 0;
        return;
    }
    // An id that matches no box leaves AlreadyGetReward as it was.
    for (const Ref<DailyQuestBoxModel>& box : AllDailyQuestBoxModels)
        if (box->RewardId == QuestIdIn(data, "u_recieve_id")) AlreadyGetReward = box->RewardPoint;
}

void DailyQuestDataController::ParseQuests(const SFSObject& data) {
    // Each list makes new models, so a reference kept from the former list gets no more progress.
    AllDailyQuestModels.Clear();
    for (const SFSObject& task : data.GetSFSArray("task_info").Objects()) {
        const Ref<DailyQuestModel> quest = Make<DailyQuestModel>();
        quest->InitFromServer(task);
        // Quests without a row stay out of the map, which lets the sorting and the toasts use
        // Config unchecked.
        if (quest->Config)
            AllDailyQuestModels.Set(quest->Id, quest);
        else
            Log::Error("ERROR: Quest {0} not found", quest->Id);
    }
}

void DailyQuestDataController::ParseBoxes(const SFSObject& data) {
    AllDailyQuestBoxModels.clear();
    for (int32_t index = 0; const SFSObject& box : data.GetSFSArray("reward_array").Objects()) {
        // A box that needs 0 points would count as opened from the start, since AlreadyGetReward
        // begins at 0.
        if (box.EnsureGetInt("need_point") != 0)
            AllDailyQuestBoxModels.emplace_back(Make<DailyQuestBoxModel>())->ParseFromServer(box, index);
        ++index;  // also past one without points, which only live servers may send: boxes are called by their numbers
    }
}

void DailyQuestDataController::UpdateBoxStates() {
    using enum BoxQuestState;
    for (const Ref<DailyQuestBoxModel>& box : AllDailyQuestBoxModels) {
        // With 60 points and AlreadyGetReward at 40, the boxes for 20 and 40 are opened, the one
        // for 60 can be claimed and the one for 80 can't yet. Opened is tested first, as an opened
        // box usually has enough points too.
        if (AlreadyGetReward >= box->RewardPoint)
            box->State = BOX_QUEST_GET_REWARD;
        else
            box->State = ActivePoints >= box->RewardPoint ? BOX_QUEST_COMPLETE : BOX_QUEST_UN_COMPLETE;
    }
}

void DailyQuestDataController::OnProgressPush(const SFSObject& data) {
    // Yesterday's quests haven't moved.
    if (IsDayOver() && !data.ContainsKey("task_info")) return SendDailyQuestGetCommand();
    // Comes before "t" is looked up: this may replace the models, and the progress must land in
    // the new ones.
    if (data.ContainsKey("u_point")) InitDailyQuestData(data);
    if (data.ContainsKey("t")) {
        if (const Ref<DailyQuestModel> quest = AllDailyQuestModels.Get(QuestIdIn(data, "t"))) {
            quest->ParseFromPush(data);
            TellDailyProgress(*quest);
        }
    }
    // A push with points notifies twice, as the first notice goes out before the single quest's
    // progress is read.
    DataChangeObservable.SetValueAndForceNotify(0);
}

// ---- questions ----

RefList<DailyQuestModel> DailyQuestDataController::GetSortedDailyQeusts() const {
    RefList<DailyQuestModel> quests = AllDailyQuestModels.Values();
    // The group decides before Perm_Num: an open quest with 9 stands above a locked one with 1.
    SortByKey(quests, [](const Ref<DailyQuestModel>& quest) {
        return std::pair(GroupInList(*quest), quest->Config->Perm_Num);
    });
    return quests;
}

int32_t DailyQuestDataController::GetCanRewardTaskCount() const {
    if (!HasDailyQuests() || IsDayOver()) return 0;  // yesterday's boxes are gone
    return static_cast<int32_t>(std::ranges::count(AllDailyQuestBoxModels, BoxQuestState::BOX_QUEST_COMPLETE,
                                                   [](auto& box) { return box->State; }));
}

// ---- requests ----

void DailyQuestDataController::SendDailyQuestGetCommand() {
    Command("get.daily.task").Send({this, &DailyQuestDataController::InitDailyQuestData});
}

void DailyQuestDataController::GetBoxReward(const DailyQuestBoxModel& box) {
    // The points are copied, because a new list may replace the box's model before the reply
    // arrives.
    const auto onReply = [this, points = box.RewardPoint](const SFSObject& reply) {
        AlreadyGetReward = points;  // the server opens all boxes up to this one
        UpdateBoxStates();
        QuestSystem::FlyRewards(reply.GetSFSArray("award"));
        DataChangeObservable.SetValueAndForceNotify(0);
    };
    Command("get.daily.task.batch.reward")
        .PutUtfString("id", std::to_string(box.RewardId))
        .Waiting()
        .Send({this, onReply});
}
