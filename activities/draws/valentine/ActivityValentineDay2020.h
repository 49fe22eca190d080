#pragma once
// "Wheel of Presents". Tasks bring draws, and each draw wins a prize that he hasn't won yet. Once he has won
// all of them, the wheel is filled again.

#include "activities/common/tasks/ActivityTask.h"
#include "activities/framework/GameActivity.h"
#include "engine/reactive/Subject.h"

namespace Valentine {

struct ValentineDayRwdModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    int32_t Id = 0;
    bool Got = false;
    Ref<ItemPresenterInfo> Rwd;
};

struct ValentineDayTaskModel : ActivityTask {
    void ParseFrom(const SFSObject& data) override;
    void Go() const override;

    std::string AdapterTips() const override;
    std::string AdapterProgressValue() const override;
    EnumActivityRewardItemStatusType AdapterStatusType() const override;
    ItemPresenterInfoList AdapterItemList() const override { return {}; }

    int32_t Id = 0;
    int32_t Type = 0;  // an ActivitySevendayTrainGotoType
    int32_t CurProcess = 0, TargetProcess = 0;
    bool Received = false;
};

struct ValentineDayModel {
    void ParseFrom(const SFSObject& data);
    int32_t RedPointTask() const;  // how many can be handed in
    bool AllTaskComplete() const;

    int32_t LeftTime = 0;  // draws
    RefList<ValentineDayRwdModel> RwdList;
    RefList<ValentineDayTaskModel> TaskList;
};

class ActivityValentineDay2020 : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;

    ValentineDayModel Model;
    Subject<> DataChanged;

    void GetViewData();                                               // requests Model
    void Lottery(Callback<int32_t, ItemPresenterInfoList> callback);  // the prize's place; -1: none was drawn
    void ReceiveLotteryTimes(const ValentineDayTaskModel& task);      // hands it in for draws

    std::string GetTipStr() override;
    void RefreshPage() override { GetViewData(); }

private:
    void OnAddPushCommandHandler() override;
    void OnData(const SFSObject& reply);
    int32_t BookDraw(int32_t prizeId);  // returns the place of the prize on the wheel; -1: it has none
    void RefreshRedPoint();
};

}  // namespace Valentine
