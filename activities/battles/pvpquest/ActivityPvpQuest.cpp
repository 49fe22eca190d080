#include "activities/battles/pvpquest/ActivityPvpQuest.h"

#include "activities/battles/pvpquest/ActivityPvpQuestView.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "city/rewards/RewardItemFactory.h"
#include "ui/ViewParts.h"

namespace PvpQuests {

ACTIVITY_MAKER(ActivityPvpQuest, ActivityPvpQuestView)

// ---- a task ----

void ActivityPvpQuestModel::ParseFrom(const SFSObject& data) {
    StatusTaskModel::ParseFrom(data);
    // Nothing has failed: "failed_id" is just the server's key for the group, as "failed_info" is for the tasks.
    data.Take("failed_id", Group).Take("desc", DescKey);
    Rewards = RewardItemFactory::Parse2RewardList(data.GetSFSArray("rwd"));
}

// Leads to the war itself while it runs.
void ActivityPvpQuestModel::Go() const {
    using enum EnumActivityEventType;
    // "No match is open now."
    if (!IsActivityOpen(kEventTypeSinglePVP)) return void(UIManager::CreateConfirmAlert(Lang::GetString("T00002")));
    UIManager::BackToUIMain();
    Systems().Activity()->ShowActivityView(kEventTypeSinglePVP);
}

// ---- the event ----

std::string ActivityPvpQuest::GetTipStr() { return Lang::GetString("pvp_quest_02"); }  // "Tasks for the matches of..."

RefList<ActivityPvpQuestModel> ActivityPvpQuest::GetByGroup(DisplayGroup group) const {
    RefList<ActivityPvpQuestModel> quests = Models;
    std::erase_if(quests, [group](const Ref<ActivityPvpQuestModel>& quest) { return quest->Group != group; });
    return ClaimableFirst(quests);
}

void ActivityPvpQuest::CmdGetPanel() { Request("theme.info").Loading().Send({this, &ActivityPvpQuest::ParsePanel}); }

void ActivityPvpQuest::CmdGetReward(const ActivityPvpQuestModel& quest) {
    // The reply needn't list the tasks.
    const auto onClaimed = [this, id = quest.Id](const SFSObject& reply) {
        const auto claimed = std::ranges::find(Models, id, &ActivityPvpQuestModel::Id);
        if (claimed != Models.end()) (*claimed)->Status = ActivityPvpQuestModel::Claimed;
        ParsePanel(reply);
    };
    Request("theme.draw")
        .PutUtfString("id", quest.Id)
        .PutUtfString("type", std::to_string(static_cast<int32_t>(quest.Group)))  // the server wants a text
        .Waiting()
        .Send(Rewarding("reward", {this, onClaimed}, EnumRewardAlertType::ShowRewardList));
}

void ActivityPvpQuest::ParsePanel(const SFSObject& reply) {
    reply.Take("failed_info", Models);
    Info.Bulb.SetValue(std::ranges::any_of(Models, &ActivityPvpQuestModel::CanReceive));
    ModelsChanged.OnNext();
}

}  // namespace PvpQuests
