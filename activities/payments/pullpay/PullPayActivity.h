#pragma once
// "Armoury Drive", "Road to VIP", "Gem Fever", "Career Days", "High Command" and "Battle School": six events with a
// list of tasks, sometimes in stages, each for one way to grow stronger.

#include "activities/common/tasks/ActivityTask.h"
#include "activities/framework/GameActivity.h"

namespace PullPay {

struct ActivityPullPayRewardItemData : GoalTaskModel {
protected:
    // The jump gets the parameters of the description, not the one that is sent for it.
    std::vector<std::string> JumpParams() const override { return Params; }
};

struct ActivityPullPayModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;
    bool HasReward() const;

    int32_t CurStage = 0;
    int32_t MaxStage = 0;  // below 1: no stages
    RefList<ActivityPullPayRewardItemData> PullPayRewardItem;
};

class PullPayActivity : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;

    Ref<ActivityPullPayModel> Model;  // null until the first reply
    Subject<> RefreshModel;           // it has changed

    void GetPullPayActPanelDataByActType();                               // requests Model
    void GetPullPayActReward(const ActivityPullPayRewardItemData& task);  // claims it

    Ref<UIItem> ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) override;
    void RefreshPage() override { GetPullPayActPanelDataByActType(); }
    EnumPageAtEnd PageAtEnd() const override { return EnumPageAtEnd::ClosesAll; }

private:
    void OnAddPushCommandHandler() override;
    void OnData(const SFSObject& reply);
};

}  // namespace PullPay
