#pragma once
// "Path of Growth": groups of tasks that make him stronger. Each task has a reward, and finishing several in a group
// opens its boxes.

#include "activities/common/tasks/ActivityTask.h"
#include "activities/framework/GameActivity.h"

enum class ActivitySevendayTrainGotoType : int32_t;  // ActivityTaskTypes.h

namespace CultivateDrag {

struct CultivateDragTaskModel : ActivityTask {
    void ParseFrom(const SFSObject& data) override;
    void Go() const override;

    std::string AdapterTips() const override;
    std::string AdapterProgressValue() const override;
    EnumActivityRewardItemStatusType AdapterStatusType() const override;
    ItemPresenterInfoList AdapterItemList() const override { return Rwd; }

    int32_t TaskId = 0;
    ActivitySevendayTrainGotoType TaskType{};
    std::string LangId;    // {0} is the goal; if there is a ParamStr, {0} is its name and {1} the goal
    std::string ParamStr;  // id of the robot, hero, decoration, plane or pilot to raise
    int32_t Target = 0, Progress = 0;
    bool Received = false;
    ItemPresenterInfoList Rwd;
};

struct CultivateDragBigRwdModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    int32_t Id = 0;      // nothing reads it: a claim names the group and the goal
    int32_t Target = 0;  // finished tasks needed to open it
    bool Received = false;
    ItemPresenterInfoList Rwd;
};

struct CultivateDragModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    bool HasRedPoint() const;
    Ref<CultivateDragBigRwdModel> FinalRwd() const;  // the last box
    double PlaceOfBox(size_t index) const;           // on the bar, from 0 to 1
    double Fill() const;                             // of the bar

    int32_t Type = 0;  // its number, also in claims and in the name of its boxes' picture
    std::string Name;  // text key
    int32_t FinishedTaskCount = 0;
    RefList<CultivateDragBigRwdModel> BigRwds;
    RefList<CultivateDragTaskModel> Tasks;
};

class ActivityCultivateDrag : public GameActivity<SkinActivityInfoV2> {
public:
    using GameActivity::GameActivity;

    RefList<CultivateDragModel> Groups;
    Subject<> GroupsChanged;

    void GetViewData();  // requests Groups
    // `type` is that of the group, `num` the goal of the box.
    void GetTaskRwd(int32_t type, int32_t id);      // claims a task
    void GetTaskBigRwd(int32_t type, int32_t num);  // claims a box

    std::string GetTipStr() override;
    void RefreshPage() override { GetViewData(); }

private:
    void OnAddPushCommandHandler() override;
    void TellChanged();
};

}  // namespace CultivateDrag
