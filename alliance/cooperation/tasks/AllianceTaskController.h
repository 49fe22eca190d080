#pragma once
// The tasks that earn honour and supplies, and the bar that all members fill with their points.

#include "alliance/cooperation/tasks/AllianceTaskModel.h"
#include "app/KelBaseSystem.h"
#include "engine/core/OrderedMap.h"

class AllianceSystem;

class AllianceTaskController : public KelSystemController<AllianceSystem> {
public:
    using KelSystemController::KelSystemController;

    OrderedMap<int32_t, Ref<AllianceTaskModel>> AllTasks;
    std::vector<std::pair<std::string, RefList<AllianceTaskModel>>> AllTasksForAll;  // in groups; "0" is the boss's
    RefList<AllianceTaskStageModel> StageModels;
    ReactiveProperty<int32_t> TaskDataChangeObservable;  // notifies after each change of the above; always 0
    int32_t AllianceTaskRefreshTime = 0;                 // world seconds
    int32_t AlliancePointTotal = 0, AllianceLv = 0;
    ReactiveProperty<int32_t> AlliancePointCurrent;
    bool HasData = false;

    void SendGetAllianceTaskDataCommand();
    void SendAllianceTaskGetItemRewardCommand(const Ref<AllianceTaskModel>& task, Callback<> onRewarded,
                                              Callback<> onFailed);
    Ref<AllianceTaskModel> GetAllianceTaskModelById(int32_t id) const { return AllTasks.Get(id); }
    int32_t GetCanGetRewardTimes() const;  // tasks whose rewards wait
    RefList<AllianceTaskModel> GetAllianceTaskTableData() const;
    // Each list that arrives brings new models: the one that stands for this task now.
    Ref<AllianceTaskModel> Newest(const Ref<AllianceTaskModel>& task) const;
    Ref<AllianceTaskModel> TryGetAllianceBossTask() const;

private:
    void OnLoaded() override;
    void OnGetAllianceTaskData(const SFSObject& reply);
    void ReadStages(const SFSObject& bar);
    void ReadTasksForAll(const SFSObject& groups, const std::vector<SFSObject>& progress);
    Ref<AllianceTaskModel> ReadTaskForAll(const SFSObject& data, const std::vector<SFSObject>& progress) const;
    void OnTaskProgress(const SFSObject& push);
    void Clear();
    void NotifyChange() { TaskDataChangeObservable.SetValueAndForceNotify(0); }
};
