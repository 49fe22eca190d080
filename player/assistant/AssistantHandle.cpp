/*
 * What the assistant's chores have in common. A chore is made from the spec of its type, takes its
 * state from the panel's entry and decides from both whether it is listed and unlocked. To act, it
 * builds a command with Request() and passes it to Send(), which hands the reply to the chore's
 * OnReply() and signals Changed.
 */
#include "player/assistant/AssistantHandle.h"

#include "activities/framework/ActivityDataProvider.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "city/buildings/BuildingSystem.h"
#include "city/items/ItemSystem.h"
#include "city/rewards/RewardController.h"
#include "foundation/utils/time/TimeHelper.h"
#include "player/PlayerSystem.h"
#include "player/assistant/AssistantCtrl.h"
#include "player/assistant/AssistantKinds.h"
#include "ui/ViewParts.h"

void SayInAlert(const char* text) { UIManager::CreateConfirmAlert(Lang::GetString(text)); }

// Without rewards nothing is opened, so the player doesn't get an empty list.
void TakeAssistantRewards(const SFSObject& reply) {
    if (const SFSArray rewards = reply.GetSFSArray("rwd"); rewards.Size() > 0)
        Systems().Item()->GetRewardController().HandleMyRewardSFSAry(rewards, EnumRewardAlertType::ShowRewardList);
}

// Searches the four tables in turn; the first spec of that type creates its own handle. The result
// is null for a type in none of them, so a new chore needs an entry in one.
Ref<BaseAssistantHandle> BaseAssistantHandle::GetAssistantHandleByType(EnumAssistantType type) {
    for (const auto specs : {TimedAssistants(), SweepAssistants(), ChoiceAssistants(), ShieldAssistants()})
        for (const AssistantSpec& spec : specs)
            if (spec.Type == type) return spec.Create(spec);
    return nullptr;
}

// Runs again for the same object whenever a new panel arrives, not just after its creation.
void BaseAssistantHandle::OnInitialize(const SFSObject& entry) {
    AssistantTabType = EnumAssistantTabType{entry.EnsureGetInt("p_t")};
    mHasWipeStage = entry.EnsureGetInt("valid") == 1;
    entry.Read("u_lv", UnlockLv);
}

// A chore tied to an event is listed only while that event is open; one without an event is always
// listed.
bool BaseAssistantHandle::IsShow() const {
    return Spec.Event == EnumActivityEventType::kEventTypeNone ||
           Systems().Activity()->DataProvider().IsActivityStateOpen(Spec.Event);
}

bool BaseAssistantHandle::IsUnLock() const { return BaseLevel() >= UnlockLv; }

bool BaseAssistantHandle::IsShowPaid() const {
    const AssistantCtrl& assistant = Systems().Player()->AssistantCtrl;
    return assistant.PaidSwitch && AssistantTabType == EnumAssistantTabType::Paid &&
           (!assistant.PaidItem() || !assistant.Model.IsPaid());
}

// The second NextTime itself already counts as ready.
bool BaseAssistantHandle::IsReady() const { return TimeHelper::GetWorldTimestampInSec() >= NextTime; }

std::string BaseAssistantHandle::Content() const { return Lang::GetString(Spec.Content); }

// All chores share one command and send the full set of fields; the type tells the server which
// chore is meant.
Command BaseAssistantHandle::Request(const AssistantRequest& how) const {
    return Command("solider.assistant.action")
        .PutInt("type", static_cast<int32_t>(Spec.Type))
        .PutInt("m_t", how.MonsterType)
        .PutInt("m_lv", how.MonsterLv)
        .PutInt("idx", 0)  // no action uses this and the next, but the server expects them
        .PutInt("use_bullet", 0)
        .PutInt("rts_a_b_t", how.UseKeyCount)
        .PutInt("times", how.Times);
}

// The waiting screen prevents a second request. After a refusal the row shows the old state again.
void BaseAssistantHandle::Send(Command command) {
    const auto tell = [this] { Changed.OnNext(); };
    command.Waiting().Finally({this, tell}).Send({this, &BaseAssistantHandle::OnReply});
}
