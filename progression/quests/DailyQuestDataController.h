#pragma once
// The day's quests, the points that they give, and the boxes that the points open.

#include "app/KelBaseSystem.h"
#include "engine/core/OrderedMap.h"
#include "progression/quests/QuestModel.h"

class DailyQuestDataController : public KelSystemController<QuestSystem> {
public:
    using KelSystemController::KelSystemController;

    OrderedMap<int32_t, Ref<DailyQuestModel>> AllDailyQuestModels;
    RefList<DailyQuestBoxModel> AllDailyQuestBoxModels;
    ReactiveProperty<int32_t> DataChangeObservable;  // its value means nothing
    int32_t ActivePoints = 0;
    int32_t RefreshGold = 0;       // the price of other quests
    int32_t AlreadyGetReward = 0;  // boxes that need no more points than this count as opened
    int32_t DayEnd = 0;            // world seconds: after that all this is of yesterday

    bool IsOldVersion() const { return AllDailyQuestBoxModels.size() == 5; }  // now there are six; nothing calls it
    bool GetPrivilegeWork() const { return false; }                           // no privilege adds to the boxes
    RefList<DailyQuestModel> GetSortedDailyQeusts() const;                    // open, locked, done
    int32_t GetCanRewardTaskCount() const;

    void InitDailyQuestData(const SFSObject& data);
    void OnProgressPush(const SFSObject& data);
    void SendDailyQuestGetCommand();                   // asks for all
    void GetBoxReward(const DailyQuestBoxModel& box);  // claims it

private:
    void OnLoaded() override;
    bool IsDayOver() const;  // what is known is yesterday's
    void ParseLastOpenedBox(const SFSObject& data);
    void ParseQuests(const SFSObject& data);
    void ParseBoxes(const SFSObject& data);
    void UpdateBoxStates();
};
