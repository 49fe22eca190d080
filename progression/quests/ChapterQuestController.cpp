/*
 * Holds the current chapter with its quests and rewards. InitChapterQuest takes in whichever
 * fields a message has, and the replies to a claim and to a choice both end there. ReadChapter
 * joins the config row with the server's values and lists the quests. A claim names the next
 * chapter if there is just one; if there are several, the player's choice goes out afterwards in a
 * request of its own.
 */
#include "progression/quests/ChapterQuestController.h"

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/buildings/BuildingSystem.h"
#include "city/items/ItemSystem.h"
#include "city/rewards/RewardController.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/text/Parse.h"
#include "net/Command.h"
#include "progression/quests/QuestSystem.h"
#include "progression/quests/views/ChapterTaskAniView.h"

bool ChapterQuestController::IsChapterTaskLocked() const {
    // Without a chapter nothing is locked. With an Unlock_Lv of 8, level 7 is locked and level 8
    // is not.
    return CurrentChapterConfig && BaseLevel() < CurrentChapterConfig->Unlock_Lv;
}

bool ChapterQuestController::IsChapterAllComplete() const {
    // A quest in any state other than ACCEPT counts as complete, whether its reward is claimed or
    // not. A chapter without quests is complete as well.
    return std::ranges::none_of(QuestModels(), [](auto& quest) { return quest->State == QuestState::ACCEPT; });
}

std::string ChapterQuestController::Title() const {
    return Lang::GetString("chapter_task_title", GetCurrentDisplayID());
}

std::string ChapterQuestController::IntroKey() const {
    return Format("FirstClick_ChapterTask_{0}", GetCurrentDisplayID());
}

RefList<QuestModel> ChapterQuestController::QuestModels() const {
    RefList<QuestModel> quests;
    for (int32_t id : mQuestIds) quests.push_back(mParentSystem.QuestDataController.GetQuestModelFromClientXml(id));
    return quests;
}

// ---- data from the server ----

void ChapterQuestController::InitChapterQuest(const SFSObject& data) {
    // The claimed quests have to be read before the chapter, because ReadChapter drops a quest
    // that is neither in the quest data nor among them.
    if (data.ContainsKey("qcRewardTask")) {
        mClaimedQuests.Clear();
        for (const SFSObject& task : data.GetSFSArray("qcRewardTask").Objects()) {
            const int32_t id = QuestIdIn(task);
            mClaimedQuests[id] = mParentSystem.QuestDataController.GetQuestModelFromClientXml(id);
            mClaimedQuests[id]->ParseFromServer(task);
        }
    }
    if (data.ContainsKey("qcid")) {
        mChapterId = data.EnsureGetShort("qcid");
        ReadChapter(data);
    }
    data.Take("qcRewardGot", IsChapterRewrdGot).Take("qcMax", MaxStage);
    if (data.ContainsKey("qcReward")) QcRewards = RewardItemFactory::Parse2RewardList(data.GetSFSArray("qcReward"));
    DataChangeObservable.SetValueAndForceNotify(0);
}

void ChapterQuestController::ReadChapter(const SFSObject& data) {
    // Emptied first, so that an id without a config row leaves no trace of the former chapter: no
    // quests, no config and the id -1.
    mQuestIds.clear();
    CurrentChapterConfig = nullptr;
    const auto row = Quest_Chapter_NewmonsterConfig::GetDataById(mChapterId);
    if (!row) {
        mChapterId = -1;
        return;
    }
    // A copy of the row, since the server's level may be written into it below and the table must
    // stay as it is.
    CurrentChapterConfig = Make<ChapterQuestBaseConfigLine>(*row);
    std::string quests(row->Quest);
    data.Take("quest", quests).Read("ulv", CurrentChapterConfig->Unlock_Lv);
    // Keeps the order of the text. From "101;102;103", with 102 neither known nor claimed, 101 and
    // 103 remain.
    for (int32_t id : ParseNumbers(quests, ';'))
        if (mParentSystem.QuestDataController.GetQuestModelById(id) || mClaimedQuests.Has(id)) mQuestIds.push_back(id);
}

// ---- requests ----

void ChapterQuestController::SendChapterTaskGetRewardCommand(const std::vector<int32_t>& nextIds,
                                                             Callback<> onClaimed) {
    Command command("task.chapter.reward");
    command.PutInt("qcid", mChapterId);
    // With two or more next chapters the server is told that a choice will follow, with one its id
    // is sent at once, and with none neither field is sent.
    if (nextIds.size() > 1) command.PutInt("need_choose", 1);
    if (nextIds.size() == 1) command.PutInt("ncid", nextIds[0]);
    const auto onReply = [this, onClaimed](const SFSObject& reply) {
        // Runs before the reply is taken in, so the caller still finds the data of the finished
        // chapter here.
        onClaimed();
        OnChapterRewarded(reply);
    };
    command.Waiting().Send({this, onReply});
}

void ChapterQuestController::OnChapterRewarded(const SFSObject& reply) {
    // The quests of the new chapter must be in the quest data before InitChapterQuest, or
    // ReadChapter would leave them out.
    mParentSystem.QuestDataController.UpdateTasksOf(reply);
    InitChapterQuest(reply);
    // Joins the lists into one, in order: [[a, b], [c]] becomes [a, b, c].
    SFSArray records;  // of several lists: for each task that he hadn't claimed, and for the chapter
    for (const SFSValue& part : reply.GetSFSArray("rewards"))
        for (const SFSObject& record : part.Elements().Objects()) records.AddSFSObject(record);
    // Without an alert: the window of the finished chapter shows them.
    Systems().Item()->GetRewardController().HandleMyRewardSFSAry(records, EnumRewardAlertType::None);
}

void ChapterQuestController::SendChapterTaskChooseCommand(int32_t nextId) {
    const auto onReply = [this](const SFSObject& reply) {
        // The new chapter is stored before the window opens, so that the window finds it in place.
        InitChapterQuest(reply);
        ChapterTaskAniView::Open();
    };
    Command("task.chapter.choose").PutInt("id", nextId).Waiting().Send({this, onReply});
}

void ChapterQuestController::SendChapterTaskChooseCommandInGuide(int32_t index) {
    const std::vector<int32_t> nextIds = GetNextChapterTaskIds();
    // An index outside the list is ignored, as is a call when no choice is due. With two chapters,
    // 0 and 1 are accepted.
    if (MustChooseNextChapter() && index >= 0 && index < std::ssize(nextIds))
        SendChapterTaskChooseCommand(nextIds[index]);
}
