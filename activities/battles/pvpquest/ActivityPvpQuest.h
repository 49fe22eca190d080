#pragma once
// "Lone Wolves' Tasks": daily and elite tasks for the war of single players.

#include "activities/common/tasks/ActivityTask.h"
#include "activities/framework/GameActivity.h"

namespace PvpQuests {

enum class DisplayGroup : int32_t { Daily = 1, Elite = 2 };

struct ActivityPvpQuestModel : StatusTaskModel {
    void ParseFrom(const SFSObject& data) override;
    void Go() const override;

    DisplayGroup Group{};
};

class ActivityPvpQuest : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;

    RefList<ActivityPvpQuestModel> Models;
    Subject<> ModelsChanged;

    void CmdGetPanel();
    void CmdGetReward(const ActivityPvpQuestModel& quest);                // claims it
    RefList<ActivityPvpQuestModel> GetByGroup(DisplayGroup group) const;  // what can be claimed first

    std::string GetTipStr() override;
    void RefreshPage() override { CmdGetPanel(); }

private:
    void ParsePanel(const SFSObject& reply);
};

}  // namespace PvpQuests
