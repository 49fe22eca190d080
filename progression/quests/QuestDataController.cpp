/*
 * Keeps a model for each main quest of the table, and a second map of those that the server
 * reports as current. InitQuest reads the table once and rebuilds the current map from each full
 * list; pushes and replies to claims then add or update entries through ReadTask. The questions
 * about recommended, listed and claimable quests look only at the current map, and also depend on
 * the state of the chapter. Both claim commands go through Claim to OnClaimed, which marks the
 * quest, hands out the rewards, takes in the next task and tells the subscribers.
 */
#include "progression/quests/QuestDataController.h"

#include "app/KelSystemManager.h"
#include "city/buildings/BuildingSystem.h"
#include "city/items/ItemSystem.h"
#include "city/rewards/RewardController.h"
#include "city/rewards/RewardItemFactory.h"
#include "net/Command.h"
#include "net/NetSystem.h"
#include "progression/quests/QuestSystem.h"
#include "ui/core/UIManager.h"

namespace {

// Books them, too. Experience and power have animations of their own; all other rewards fly into the bag.
void FlyChapterTaskRewards(const SFSArray& records) {
    if (!records) return;
    ItemPresenterInfoList otherRewards;
    for (const Ref<ItemPresenterInfo>& reward : RewardItemFactory::Parse2RewardList(records, /*isMyGotReward=*/true)) {
        if (reward->RewardType == EnumRewardType::R_EXP)
            UIManager::CreateFlyExpAlert(reward->Count.Value());
        else if (reward->RewardType == EnumRewardType::R_POWER)
            UIManager::CreateFlyPowerAlert(reward->Count.Value(), /*moveToPowerNode=*/true);
        else
            otherRewards.push_back(reward);
    }
    // Experience and power are kept out of this list, so they aren't animated a second time.
    Systems().Item()->GetRewardController().HandleMyRewardAlert(otherRewards, EnumRewardAlertType::FlyAnimation);
}

}  // namespace

void QuestDataController::OnLoaded() {
    SFSClientAgent& sfs = Systems().Net()->SFS();
    // Either push may carry both lists, so they share a handler.
    for (const char* push : {"push.task.complete", "push.task.new"})
        sfs.AddPushCommandHandler(push, {this, &QuestDataController::UpdateTasksOf}).AddTo(Disposables());
    const auto onCkf = [this](const SFSObject& data) { UpdateTask(data.GetSFSArray("ckfTask")); };
    sfs.AddPushCommandHandler("push.ckf.task.complete", {this, onCkf}).AddTo(Disposables());
}

// ---- data from the server ----

void QuestDataController::InitQuest(const SFSObject* data) {
    if (data && data->ContainsKey("task")) {
        // std::exchange returns the old flag and sets it, so the table is read once, with the
        // first list. It has to come before the tasks, because ReadTask drops a quest that has no
        // model with a row.
        if (!std::exchange(mHasReadTable, true))
            for (const QuestConfigLine& row : QuestConfig::DataList())
                GetQuestModelFromClientXml(row.Id)->ParseFromClient(row);
        // The models live on in mAllQuests, and ReadTask finds the same ones again, so references
        // held elsewhere stay current.
        mCurrentQuests.Clear();
        for (const SFSObject& task : data->GetSFSArray("task").Objects()) ReadTask(task);
    }
    mcurrentQuestModelsObservable.SetValueAndForceNotify(0);
}

void QuestDataController::ReadTask(const SFSObject& task) {
    const int32_t id = QuestIdIn(task);
    const Ref<QuestModel>* quest = mAllQuests.Find(id);
    // Config is tested too, since GetQuestModelFromClientXml may have stored an empty model for an
    // unknown id. This is what lets the loops over mCurrentQuests use Config unchecked.
    if (!quest || !(*quest)->Config) return;
    (*quest)->ParseFromServer(task);
    mCurrentQuests[id] = *quest;
}

void QuestDataController::UpdateTask(const SFSArray& tasks) {
    // Merges into the current quests: one that the list doesn't name stays.
    for (const SFSObject& task : tasks.Objects()) ReadTask(task);
    mcurrentQuestModelsObservable.SetValueAndForceNotify(0);
}

void QuestDataController::UpdateTask(const SFSObject& task) {
    if (task) ReadTask(task);
    mcurrentQuestModelsObservable.SetValueAndForceNotify(0);
}

// "ckfTask" has the tasks of the arcade game's battlefield, in the same form.
void QuestDataController::UpdateTasksOf(const SFSObject& data) {
    // Each of the two calls notifies, so observers hear of the first list before the second has
    // been read.
    UpdateTask(data.GetSFSArray("task"));
    UpdateTask(data.GetSFSArray("ckfTask"));
}

// ---- questions ----

Ref<QuestModel> QuestDataController::GetQuestModelFromClientXml(int32_t questId) {
    // A reference into the map: filling it stores the model, and later calls with this id return
    // the same one.
    Ref<QuestModel>& quest = mAllQuests[questId];
    if (!quest) quest = Make<QuestModel>();
    return quest;
}

bool QuestDataController::IsOffered(const QuestModel& quest) const {
    // IsChapterTaskActive also holds when all chapters are done, so these quests are offered only
    // while the chapter id is still 0.
    if (quest.Config->Hideafterchapter2 == 1 && mParentSystem.ChapterQuestController.IsChapterTaskActive())
        return false;
    return quest.State == QuestState::ACCEPT || quest.State == QuestState::COMPLETE;
}

bool QuestDataController::IsListed(const QuestModel& quest) const {
    return quest.Config->Order2 >= 1 && IsOffered(quest);
}

Ref<QuestModel> QuestDataController::GetRecommendQuestModel() const {
    constexpr int16_t recommendable = 1;
    QuestModel* best = nullptr;
    for (const auto& [id, quest] : mCurrentQuests) {
        const QuestConfigLine& row = *quest->Config;
        if (row.Order < 1 || row.Type != recommendable || !IsOffered(*quest)) continue;
        // Strictly less, so of two quests with the same Order the earlier one in the map stays.
        if (!best || row.Order < best->Config->Order) best = quest.Raw();
    }
    return best;
}

Ref<QuestModel> QuestDataController::GetNNormalQuestModel() const {
    const ChapterQuestController& chapter = mParentSystem.ChapterQuestController;
    // An open chapter comes first. While it is locked by level, the normal quests fill the gap.
    if (chapter.isChapterTaskDoing() && !chapter.IsChapterTaskLocked()) return nullptr;
    QuestModel* best = nullptr;
    for (const auto& [id, quest] : mCurrentQuests) {
        if (!IsListed(*quest)) continue;
        // A claimable quest replaces the best one whatever its Order, but a later quest with a
        // lower Order can still replace it in turn. An accepted 3 followed by a claimable 5 gives
        // 5; the other way round it gives 3.
        if (!best || quest->Config->Order < best->Config->Order || quest->State == QuestState::COMPLETE)
            best = quest.Raw();
    }
    return best;
}

int32_t QuestDataController::GetCanRewardTaskCount() const {
    const bool hasNoDotYet = BaseLevel() < LevelOfRedDot;
    if (mParentSystem.ChapterQuestController.IsChapterTaskActive() && hasNoDotYet) return 0;
    const Ref<QuestModel> recommended = GetRecommendQuestModel();
    int32_t inList = 0;
    for (const auto& [id, quest] : mCurrentQuests)
        if (quest->State == QuestState::COMPLETE && quest != recommended && IsListed(*quest)) ++inList;
    const bool isRecommendedClaimable = recommended && recommended->State == QuestState::COMPLETE;
    // The recommended quest was left out of the loop because it is added here, outside the cap:
    // four claimable quests in the list and a claimable recommended one make 2 + 1 = 3.
    return std::min(inList, MostListedOfAKind) + (isRecommendedClaimable ? 1 : 0);
}

// ---- claims ----

void QuestDataController::SendQuestRewardCommand(Ptr<QuestModel> quest, Callback<> beforeRewards) {
    Claim(quest, beforeRewards, /*isOfChapter=*/false);
}

void QuestDataController::ChapterTaskQuestRewardCommand(Ptr<QuestModel> quest, Callback<> beforeRewards) {
    Claim(quest, beforeRewards, /*isOfChapter=*/true);
}

void QuestDataController::Claim(Ptr<QuestModel> quest, const Callback<>& beforeRewards, bool isOfChapter) {
    if (!quest || !quest->Config) return beforeRewards();
    // A second claim during the first is dropped, and its `beforeRewards` isn't called.
    if (quest->IsClaiming.Value()) return;
    const int32_t id = quest->Config->Id;
    const auto onReply = [=, this](const SFSObject& reply) {
        // Runs while the quest still has its old State, which OnClaimed then changes.
        beforeRewards();
        OnClaimed(id, isOfChapter, reply);
    };
    quest->IsClaiming.SetValue(true);
    Command("task.reward.get")
        .PutUtfString("id", std::to_string(id))
        .Finally({this, [this, id] { GetQuestModelFromClientXml(id)->IsClaiming.SetValue(false); }})
        .Send({this, onReply});
}

void QuestDataController::OnClaimed(int32_t questId, bool isOfChapter, const SFSObject& reply) {
    constexpr int32_t anyTaskOfChapter = 1;
    // A full list may have removed the quest from the current ones during the request. If it is
    // still there, REWARD takes it out of the offered quests, though it stays in the map.
    if (const Ref<QuestModel> quest = GetQuestModelById(questId)) quest->State = QuestState::REWARD;
    const SFSArray records = reply.GetSFSArray("reward");
    if (isOfChapter)
        FlyChapterTaskRewards(records);
    else
        QuestSystem::FlyRewards(records);
    // Read before the subscribers are told, so that they already find the next quest among the
    // current ones.
    if (const SFSObject next = reply.GetSFSObject("task")) ReadTask(next);
    mQuestModelRewardObservable.OnNext(isOfChapter ? anyTaskOfChapter : questId);
}
