/*
 * Sends the moderators' requests to the game server and keeps what it told about their gold.
 * SendGetRewardInfo fills in the amount and the time, CanClaim judges by that time, and a
 * successful SendGetReward resets it, so the info has to be requested again before another claim.
 * The requests about players store nothing here and pass on or announce the reply.
 */
#include "settings/moderators/ModController.h"

#include "app/KelSystemManager.h"
#include "city/resources/ResourceModel.h"
#include "engine/core/Slot.h"
#include "engine/text/Format.h"
#include "foundation/utils/time/TimeHelper.h"
#include "net/Command.h"
#include "ui/alerts/ToastOf.h"

ModController& ModController::Instance() {
    static Slot<Ref<ModController>> instance;
    if (!*instance) *instance = Make<ModController>();
    return **instance;
}

bool ModController::CanClaim() const {
    // Milliseconds against seconds: 5000 can be claimed from second 5 on. Without the first test,
    // the 0 of an unknown time would count as long past.
    return nextRewardTime > 0 && nextRewardTime / 1000 <= TimeHelper::GetWorldTimestampInSec();
}

void ModController::SendGetRewardInfo(const Callback<>& onTold) {
    const auto onReply = [this, onTold](const SFSObject& reply) {
        rewardGold = reply.EnsureGetInt("modGoldAmount");
        nextRewardTime = reply.EnsureGetDouble("lastModGoldGetTime") + reply.EnsureGetDouble("modGoldGetTimeInterval");
        onTold();
    };
    Command("mod.get.gold.info").Send({this, onReply});
}

void ModController::SendGetReward(const Callback<>& onGot) {
    // Too early a call sends nothing, and onGot isn't called either.
    if (!CanClaim()) return;
    const auto onReply = [this, onGot](const SFSObject& reply) {
        ToastOf(132007, rewardGold);  // "You got {0:N0} gold."
        // The reply holds the new total, so it is set and not added.
        Resources().SetResPropertyByType(EnumWorldResourceType::Gold, reply.EnsureGetLong("gold"));
        // Blocks a second claim until SendGetRewardInfo has brought the next time.
        nextRewardTime = 0;
        onGot();
    };
    Command("mod.get.gold").Waiting().Send({this, onReply});
}

void ModController::SendSet(int32_t serverid, const std::string& uid) {
    // "Done. You can name {0} more."
    const auto onReply = [](const SFSObject& reply) { ToastOf(132018, reply.EnsureGetInt("remain")); };
    Command("mod.set").PutInt("serverId", serverid).PutUtfString("uid", uid).Waiting().Send({this, onReply});
}

void ModController::SendSearchPlayer(int32_t serverid, const std::string& name, const Callback<SFSObject>& onFound) {
    const auto onReply = [onFound](const SFSObject& reply) {
        ToastOf(132016);  // "Player found."
        onFound(reply);
    };
    Command("mod.search.user").PutInt("serverId", serverid).PutUtfString("name", name).Waiting().Send({this, onReply});
}

void ModController::SendGetServerModInfo(int32_t serverid, const Callback<SFSObject>& onTold) {
    Command("mod.search.mod").PutInt("serverId", serverid).Waiting().Send(onTold);
}
