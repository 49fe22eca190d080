#pragma once
// The chapters that lead a new player on: each is a few main quests, and a reward for them all.

#include "app/KelBaseSystem.h"
#include "engine/core/OrderedMap.h"
#include "progression/quests/QuestModel.h"

// A copy of the table's row, as the server may change the level that unlocks the chapter.
struct ChapterQuestBaseConfigLine : Counted, Quest_Chapter_NewmonsterConfigLine {
    explicit ChapterQuestBaseConfigLine(const Quest_Chapter_NewmonsterConfigLine& row)
        : Quest_Chapter_NewmonsterConfigLine(row) {}
};

class ChapterQuestController : public KelSystemController<QuestSystem> {
public:
    using KelSystemController::KelSystemController;

    Ref<ChapterQuestBaseConfigLine> CurrentChapterConfig;  // none before the first chapter and after the last
    bool IsChapterRewrdGot = false;
    int32_t MaxStage = 0;                            // the last chapter
    ItemPresenterInfoList QcRewards;                 // for the whole chapter
    bool ChapterTaskLockEnterHideFlag = false;       // he has been told which level the chapter waits for
    ReactiveProperty<int32_t> DataChangeObservable;  // its value means nothing

    int32_t CurrentChapterId() const { return mChapterId; }  // 0: none has begun; -1: all are done
    bool IsChapterTaskActive() const { return isChapterTaskDoing() || isChapterTaskDone(); }
    bool isChapterTaskDoing() const { return mChapterId > 0; }
    bool isChapterTaskDone() const { return mChapterId == -1; }
    bool IsChapterTaskLocked() const;
    bool IsChapterOpen() const { return CurrentChapterConfig && !IsChapterTaskLocked(); }
    bool IsChapterAllComplete() const;
    int32_t GetCurrentDisplayID() const { return CurrentChapterConfig ? CurrentChapterConfig->Id : -1; }
    std::string Title() const;     // "Chapter 3"
    std::string IntroKey() const;  // key of the setting that remembers that he has seen the intro
    const std::vector<int32_t>& QuestDatas() const { return mQuestIds; }
    RefList<QuestModel> QuestModels() const;
    // The server would let him choose among several, but the table has no branches.
    std::vector<int32_t> GetNextChapterTaskIds() const { return {mChapterId + 1}; }
    bool MustChooseNextChapter() const { return IsChapterRewrdGot && GetNextChapterTaskIds().size() > 1; }

    void InitChapterQuest(const SFSObject& data);
    // `onClaimed` is called while the finished chapter is still the current one.
    void SendChapterTaskGetRewardCommand(const std::vector<int32_t>& nextIds, Callback<> onClaimed);
    void SendChapterTaskChooseCommand(int32_t nextId);
    void SendChapterTaskChooseCommandInGuide(int32_t index);

private:
    void ReadChapter(const SFSObject& data);
    void OnChapterRewarded(const SFSObject& reply);

    int32_t mChapterId = 0;
    std::vector<int32_t> mQuestIds;
    OrderedMap<int32_t, Ref<QuestModel>> mClaimedQuests;  // the claimed ones, which the current quests may lack
};
