/*
 * Sends the commands about masters and apprentices and brings the replies into the model. The
 * replies to the lists and tasks also recompute the red dot, and after an answered request or a
 * parting the open relations' view is told to redraw. Callers pass a callback for their own part
 * of the screen, which runs after the model has changed. The role in a command tells which side of
 * the relation is meant.
 */
#include "player/friends/mentors/MasterApprenticeCtrl.h"

#include "city/items/ItemSystem.h"
#include "city/rewards/RewardController.h"
#include "foundation/utils/time/TimeHelper.h"
#include "net/Command.h"
#include "net/NetSystem.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/models/PlayerModel.h"
#include "ui/alerts/ToastOf.h"

bool MasterApprenticeCtrl::IsOn() const { return mParentSystem.DataConfig.Switch.ItemSwitch.MasterApprenticeSwitch; }

void MasterApprenticeCtrl::AddPushCommandHandler() {
    // The push only says that something is new, so the dot is simply lit. The next RefreshRedPoint
    // replaces this with what the model really holds.
    const auto onBulb = [this] { RedPoint.SetValue(true); };
    mParentSystem.Manager()
        .Net()
        ->SFS()
        .AddPushCommandHandler("master.apprentice.push.bulb", {this, onBulb})
        .AddTo(Disposables());
}

void MasterApprenticeCtrl::GetRelationShipData(Callback<> callback) {
    // While switched off, the callback isn't called either, so a caller must not wait for it.
    if (!IsOn()) return;
    const auto onReply = [this, callback](const SFSObject& reply) {
        MasterApprenticeModel.RefreshRelationShip(reply);
        callback();
    };
    Command("master.apprentice.panel").Loading().Send({this, onReply});
}

void MasterApprenticeCtrl::GetRequestList(Callback<> callback) {
    if (!IsOn()) return;
    // The order matters: the dot is computed from the new requests, and the callback may rely on
    // both.
    const auto onReply = [this, callback](const SFSObject& reply) {
        MasterApprenticeModel.RefreshRequests(reply);
        RefreshRedPoint();
        callback();
    };
    Command("master.apprentice.apply.list.get").Loading().Send({this, onReply});
}

void MasterApprenticeCtrl::GetTaskList(Callback<> callback) {
    if (!IsOn()) return;
    const auto onReply = [this, callback](const SFSObject& reply) {
        MasterApprenticeModel.RefreshTaskList(reply);
        RefreshRedPoint();
        callback();
    };
    Command("master.apprentice.task.info").Loading().Send({this, onReply});
}

void MasterApprenticeCtrl::SearchPlayer(Role role, const std::string& name,
                                        Callback<::MasterApprenticeModel::Players> callback) {
    // What is found goes only to the caller and isn't kept in the model. The leading :: names the
    // type, which the member of the same name would hide here.
    const auto onReply = [callback](const SFSObject& reply) {
        ::MasterApprenticeModel::Players found;
        ::MasterApprenticeModel::ReadPlayers(reply, "info", found);
        callback(found);
    };
    Command("master.apprentice.search")
        .PutInt("type", static_cast<int32_t>(role))
        .PutUtfString("name", name)
        .Loading()
        .Send(onReply);
}

void MasterApprenticeCtrl::SendRequest(Role role, const std::string& uid, Callback<> callback) {
    // Runs when the server has accepted the request, so someone for whom it was refused isn't
    // remembered and can be asked again.
    const auto onReply = [this, uid, callback] {
        ToastOf(115513);  // "Your message was sent."
        RequestedPlayers.insert(uid);
        callback();
    };
    Command("master.apprentice.apply.send")
        .PutInt("type", static_cast<int32_t>(role))
        .PutUtfString("uid", uid)
        .Waiting()
        .Send({this, onReply});
}

// Here "type" is the answer.
void MasterApprenticeCtrl::ResponseRequest(Role role, bool accepts, const std::string& uid, Callback<> callback) {
    // Accepted or refused, the request is done with and leaves the list. That must come before
    // RefreshRedPoint, which asks whether requests remain: after the last one the dot may go out.
    const auto onReply = [this, role, uid, callback] {
        std::erase_if(MasterApprenticeModel.RequestsOf(role), [&](const auto& player) { return player->Uid == uid; });
        RefreshRelationShipViewSubject.OnNext();
        RefreshRedPoint();
        callback();
    };
    Command("master.apprentice.apply.opt")
        .PutInt("type", accepts ? 1 : 2)
        .PutInt("page_type", static_cast<int32_t>(role))
        .PutUtfString("uid", uid)
        .Waiting()
        .Send({this, onReply});
}

void MasterApprenticeCtrl::RemoveRelationship(Role role, const std::string& uid) {
    // Parting may cost gold, so the reply brings the new total in "r_g". The player is removed
    // first, so that both the dot and the view are worked out without him.
    const auto onReply = [this, role, uid](const SFSObject& reply) {
        MasterApprenticeModel.RemoveRelationship(role, uid);
        reply.Take("r_g", mParentSystem.PlayerInfo.Gold);
        RefreshRedPoint();
        RefreshRelationShipViewSubject.OnNext();
    };
    Command("master.apprentice.relation.remove")
        .PutInt("type", static_cast<int32_t>(role))
        .PutUtfString("uid", uid)
        .Waiting()
        .Send({this, onReply});
}

void MasterApprenticeCtrl::GetTaskRwd(Reward reward, int32_t taskId, Callback<> onEnd) {
    const auto onReply = [](const SFSObject& reply) {
        Systems().Item()->GetRewardController().HandleMyRewardSFSAry(reply.GetSFSArray("ra"),
                                                                     EnumRewardAlertType::FlyAnimation);
    };
    // onEnd is tied to the end of the command and not to its success: after a refusal the row must
    // become free again, though no reward arrives.
    Command("master.apprentice.task.reward")
        .PutInt("type", static_cast<int32_t>(reward))
        .PutInt("id", taskId)
        .Waiting()
        .Finally(onEnd)
        .Send({this, onReply});
}

// Notifies in any case: each tab inside has a dot of its own, which may change while this one stays.
void MasterApprenticeCtrl::RefreshRedPoint() {
    // One reason of the three is enough. A claimed task therefore doesn't put the dot out while a
    // request is waiting.
    RedPoint.SetValueAndForceNotify(MasterApprenticeModel.GetApprenticeTaskRedPoint() ||
                                    MasterApprenticeModel.GetMasterTaskRedPoint() ||
                                    MasterApprenticeModel.HasRequests());
}

// Parting is free once the other has stayed away longer than the limit for his role. With a limit
// of 7 days, exactly 7 days aren't enough, but a second more is. Anyone online is never free to
// leave, whatever his last visit says.
bool MasterApprenticeCtrl::CanFreeRemoveRelationship(const MasterApprenticePlayerModel& player, Role role) const {
    const int32_t days =
        role == Role::Master ? MasterApprenticeModel.MasterLeaveDays : MasterApprenticeModel.ApprenticeLeaveDays;
    // Widened to 64 bits before the calculation, as is the product of days and seconds below. An
    // unknown visit is 0 and counts as a very long absence.
    const int64_t absence = int64_t{TimeHelper::GetWorldTimestampInSec()} - player.LastOnlineTime;
    return !player.IsOnline && absence > int64_t{days} * TimeHelper::ONE_DAY;
}

MasterApprenticeCtrl& Mentors() { return Systems().Player()->MasterApprenticeCtrl; }
