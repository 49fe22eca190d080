/*
 * Reads the server's replies into the levels and tasks of the pass, and works out from them what
 * he can collect. A reply may hold just a part of the data: single values stay as they are if it
 * lacks them, and lists are replaced as a whole when their keys are present. The red dot of the
 * tasks is worked out anew with each new list of groups.
 */
#include "activities/tasks/battlefieldpass/BattlefieldPassModels.h"

#include "city/rewards/RewardItemFactory.h"

namespace BattlefieldPass {

// ---- levels ----

void BattlefieldPassInfoModel::ParseFrom(const SFSObject& data) {
    data.Take("level", Progress.Level).Take("lv_s", Progress.LvUpNeedScore).Take("score", Progress.Score);
    data.Take("s_p", LvUpNeedToyPoint).Take("c_rwd_lv", CurOrdinaryRewardLv).Take("h_rwd_lv", CurAdvancedRewardLv);
    data.Take("l_e", OrdinaryExchangeId).Take("h_e", AdcancedExchangeId).Take("p_f", PaymentStatus);
    if (data.ContainsKey("c_lv_r")) ParseLevels(data);
    if (data.ContainsKey("ra1")) Ra1 = RewardItemFactory::CreateRewardItems(data.GetSFSArray("ra1"));
    if (data.ContainsKey("ra2")) Ra2 = RewardItemFactory::CreateRewardItems(data.GetSFSArray("ra2"));
}

void BattlefieldPassInfoModel::ParseLevels(const SFSObject& data) {
    RefList<BattlefieldPassLevelRewardModel> levels;
    // Adds a level only when the index is just past the end, which is enough because readTrack
    // counts up from 0 without gaps. With 3 entries in the first list and 5 in the second, the
    // first creates levels 1 to 3, and the second fills those and adds 4 and 5 with no ordinary
    // rewards.
    const auto levelAt = [&](size_t index) -> BattlefieldPassLevelRewardModel& {
        if (index == levels.size()) {
            levels.push_back(Make<BattlefieldPassLevelRewardModel>());
            levels.back()->Level = static_cast<int32_t>(levels.size());
        }
        return *levels[index];
    };
    // The two lists may differ in length.
    const auto readTrack = [&](const char* key, ItemPresenterInfoList BattlefieldPassLevelRewardModel::* track) {
        size_t index = 0;
        for (const SFSValue& rewards : data.GetSFSArray(key)) {
            levelAt(index).*track = RewardItemFactory::Parse2RewardList(rewards.As<SFSArray>());
            ++index;
        }
    };
    readTrack("c_lv_r", &BattlefieldPassLevelRewardModel::ListOrdinaryRewards);
    readTrack("h_lv_r", &BattlefieldPassLevelRewardModel::ListAdvancedRewards);
    ListLevelRewards = std::move(levels);
}

bool BattlefieldPassInfoModel::CanGetReward() const {
    if (AdcancedRewardEnable() && CurAdvancedRewardLv < Progress.Level) return true;
    // At level 7 with rewards claimed up to 5, levels 6 and 7 are looked at. One without ordinary
    // rewards doesn't count, as there would be nothing to claim.
    return std::ranges::any_of(ListLevelRewards, [this](const auto& level) {
        return level->Level > CurOrdinaryRewardLv && level->Level <= Progress.Level &&
               !level->ListOrdinaryRewards.empty();
    });
}

// ---- tasks ----

void BattlefieldPassTaskDetailModel::ParseFrom(const SFSObject& data) {
    data.Take("id", TaskId).Take("na", NameId).Take("type", TaskType).Take("s", TaskScore).Take("sa", IsHad);
    data.Take("cur_n", CurProgress).Take("n", TotalProgress).Take("gn", NeedItemCount);
}

void BattlefieldPassTaskModel::ParseFrom(const SFSObject& data) {
    data.Take("g_id", G_id).Take("name", NameId).Take("s", Score).Take("r", IsHad).Take("lo", IsLock);
    data.Take("ts", TaskDetailList);
    if (IsLock) return;
    // Brings the first task with an uncollected score to the front and moves those before it to
    // the end: with A and B collected, A B C D becomes C D A B. If all are collected, the order
    // stays.
    std::ranges::rotate(TaskDetailList,
                        std::ranges::find(TaskDetailList, false, &BattlefieldPassTaskDetailModel::IsHad));
}

int32_t BattlefieldPassTaskModel::HadFinishCount() const {
    return static_cast<int32_t>(std::ranges::count(TaskDetailList, true, &BattlefieldPassTaskDetailModel::IsHad));
}

bool BattlefieldPassTaskModel::CanCollect() const {
    // The score of each task has to be collected first; reaching the goals isn't enough. Without
    // the check for an empty list, a group with no tasks would pass, as 0 equals 0.
    return !IsLock && !IsHad && !TaskDetailList.empty() && HadFinishCount() == std::ssize(TaskDetailList);
}

bool BattlefieldPassTaskModel::IsHaveRedPoint() const {
    const auto canCollect = [](const auto& task) { return !task->IsHad && task->IsReached(); };
    return CanCollect() || (!IsLock && std::ranges::any_of(TaskDetailList, canCollect));
}

void BattlefieldPassTaskProvider::InitTaskDatas(const SFSObject& data) {
    data.Take("item", mItemId);
    // The item's id is taken even from a reply without tasks. One of the two keys is enough to
    // replace the whole list, with the current groups before the weekly ones.
    if (!data.ContainsKey("c_t") && !data.ContainsKey("w_t")) return;
    RefList<BattlefieldPassTaskModel> current, weekly;
    data.Read("c_t", current).Read("w_t", weekly);
    mTaskDatas = std::move(current);
    mTaskDatas.insert(mTaskDatas.end(), weekly.begin(), weekly.end());
    mShowTaskRedPoint = std::ranges::any_of(mTaskDatas, &BattlefieldPassTaskModel::IsHaveRedPoint);
}

Ptr<BattlefieldPassTaskModel> BattlefieldPassTaskProvider::GetTaskModelByGroupId(const std::string& g_id) const {
    const auto group = std::ranges::find(mTaskDatas, g_id, &BattlefieldPassTaskModel::G_id);
    return group == mTaskDatas.end() ? nullptr : group->Raw();
}

void BattlefieldPassTaskProvider::ResetSomeTaskData(const std::string& taskId) {
    for (const auto& group : mTaskDatas)
        for (const auto& task : group->TaskDetailList) {
            if (task->TaskId != taskId) continue;
            // The score is still to be collected, so IsHad stays as it is and the red dot goes on.
            // An unknown id changes nothing.
            task->CurProgress = task->TotalProgress;
            mShowTaskRedPoint = true;
            return;
        }
}

}  // namespace BattlefieldPass
