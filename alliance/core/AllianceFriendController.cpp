/*
 * Keeps an alliance's friendship with one other alliance and the applications for it, and sends
 * the player's requests about both. The friend's ids come with the configuration, in map replies
 * and in answers to commands, mostly by way of UpdateFriendData, while the list of applications
 * goes through HandleRecordData. ParseConfig has to come first, as syncing, updating and listing
 * do nothing until it has turned Switch on. A command that changes the friendship brings this
 * state up to date before it runs the caller's callback.
 */
#include "alliance/core/AllianceFriendController.h"

#include "alliance/core/AllianceCommon.h"
#include "foundation/utils/extensions/TypeExtension.h"
#include "net/Command.h"
#include "net/CommandPrompts.h"
#include "player/PlayerSystem.h"
#include "ui/alerts/ToastOf.h"

namespace {

// Both sides lie flat in one object and differ by the digit at the end of the key: "1" reads "s1",
// "n1", "u1", "j1" and "icon1". The raw icon has to be taken first, as GetAllianceIcon replaces it
// in place.
void TakeFriendSide(const SFSObject& data, const std::string& number, AllianceFriendApplyRecordModel::Side& side) {
    data.Take("s" + number, side.ServerId).Take("n" + number, side.Name).Take("u" + number, side.Uuid);
    data.Take("j" + number, side.Abbr).Take("icon" + number, side.Icon);
    side.Icon = AllianceModel::GetAllianceIcon(side.Icon);
}

// Calls back with none when there is no such alliance.
void FindFriendAlliance(const std::string& serverId, const char* key, const std::string& value,
                        Callback<Ref<AllianceModel>> onFound) {
    Command command("alliance.friend.search");
    if (!serverId.empty()) command.PutUtfString("s", serverId);
    if (!value.empty()) command.PutUtfString(key, value);
    command.LeadsOn().Send([serverId, onFound](const SFSObject& reply) {
        Ref<AllianceModel> found;
        reply.Take("alliance", found);
        // The server is the one that was searched, not one named by the reply.
        if (found) found->ServerId = TypeExtension::ToInt(serverId);
        onFound(found);
    });
}

}  // namespace

// Both sides must be read before the comparison, as the type depends on which of them is his own
// alliance. If neither is, Type and RichText stay as they were, which for a new record means None
// and an empty text.
void AllianceFriendApplyRecordModel::ParseFrom(const SFSObject& data) {
    data.Take("time", Time).Take("handle", Handle);
    TakeFriendSide(data, "1", Asking);
    TakeFriendSide(data, "2", Asked);
    const std::string ownAllianceId = AllianceMemberCtrl::GetOwnAllianceID();
    if (ownAllianceId == Asking.Uuid) {
        Type = ShowType::Apply;
        RichText = Lang::GetString("friend_alliance_apply_desc_1");  // "Your alliance has asked them to be friends."
    } else if (ownAllianceId == Asked.Uuid) {
        Type = ShowType::Applied;
        RichText = Lang::GetString("friend_alliance_apply_desc_2");  // "They ask your alliance to be friends."
    }
}

void AllianceFriendController::OnLoaded() {
    // The limits are put in when the error comes, not here, because ParseConfig may set them
    // later.
    CommandPrompts::Instance().ErrorTexts["target_alliance_not_condition"] = {
        this, [this](const std::string& text) { return Format(text, NeedMember, NeedPower); }};
}

// Only asked before he may end a friendship. Whether he may apply for one, the server decides.
bool AllianceFriendController::CanOperationFriend() const {
    const AllianceModel& alliance = *mParentSystem.AllianceMgr.MyAlliance;
    return Me().IsInAlliance() && static_cast<int32_t>(Me().AllianceRank) >= NeedRankType &&
           alliance.Fightpower >= NeedPower && alliance.CurMember >= NeedMember;
}

bool AllianceFriendController::HasRedPoint() const {
    // With FriendAuthorityLevel at 4, a player at level 3 sees no dot, however many applications
    // wait. Applications his own alliance has sent don't count.
    return static_cast<int32_t>(mParentSystem.Authority.MyAuthorityLevel()) >= FriendAuthorityLevel &&
           std::ranges::any_of(ApplyRecords, [](const auto& record) {
               return !record->Handle && record->Type == AllianceFriendApplyRecordModel::ShowType::Applied;
           });
}

void AllianceFriendController::ParseConfig(const SFSObject& dict) {
    // The presence of the object is the switch. Without it the old limits and the old friend stay
    // in place, but IsFriend answers false.
    Switch = bool(dict);
    if (!dict) return;
    dict.Read("r", NeedRankType).Read("p", NeedPower).Read("mn", NeedMember);
    UpdateFriendData(dict);
}

void AllianceFriendController::UpdateFriendData(const SFSObject& data) {
    // A reply without the object is no news and keeps the known friend.
    if (data) data.Read("s", FriendServerId).Read("uuid", FriendUuid).Read("aa", FriendApplyingUuid);
}

void AllianceFriendController::SyncFriendData(const SFSObject& data) {
    if (Switch) UpdateFriendData(data.GetSFSObject("friend"));
}

// Empty objects, unlike missing ones, reset what is read from them.
void AllianceFriendController::Clear() {
    UpdateFriendData(SFSObject());
    HandleRecordData(SFSObject());
}

void AllianceFriendController::UpdateAllianceFriendInfo() {
    if (Switch) Command("alliance.friend.update").Send({this, &AllianceFriendController::UpdateFriendData});
}

void AllianceFriendController::SendFriendApplyList() {
    if (Switch) Command("alliance.friend.apply.list").Send({this, &AllianceFriendController::HandleRecordData});
}

void AllianceFriendController::HandleRecordData(const SFSObject& reply) {
    reply.Read("list", ApplyRecords).Take("rank", FriendAuthorityLevel);
    // Comes last, so that subscribers find the new list and rank. After Clear it tells them 0.
    RecordsObservable.OnNext(static_cast<int32_t>(ApplyRecords.size()));
}

// ---- searching ----

void AllianceFriendController::SendSearchFriendByName(const std::string& serverId, const std::string& name,
                                                      Callback<> callback) {
    Search(serverId, "n", name, callback);
}

void AllianceFriendController::SendSearchFriendByUuid(const std::string& serverId, const std::string& uuid,
                                                      Callback<> callback) {
    Search(serverId, "uuid", uuid, callback);
}

void AllianceFriendController::Search(const std::string& serverId, const char* key, const std::string& value,
                                      Callback<> callback) {
    // The caller's callback runs only if an alliance was found; otherwise the toast is all that
    // happens.
    auto onFound = [this, callback](const Ref<AllianceModel>& found) {
        if (!found) return ToastOf(113998);  // "Nothing was found."
        mParentSystem.ShowAllianceDetailsViewByFriend(found);
        callback();
    };
    FindFriendAlliance(serverId, key, value, {this, onFound});
}

void AllianceFriendController::OpenFriendAllianceView(bool canEndFriendship) {
    // Both parts are needed, as the uuid is looked up on the friend's own server. Without a friend
    // nothing opens.
    if (FriendServerId.empty() || FriendUuid.Value().empty()) return;
    auto onFound = [this, canEndFriendship](const Ref<AllianceModel>& found) {
        if (canEndFriendship)
            mParentSystem.ShowAllianceDetailsViewByFriend(found);
        else
            mParentSystem.ShowAllianceDetailsView(found);
    };
    FindFriendAlliance(FriendServerId, "uuid", FriendUuid.Value(), {this, onFound});
}

// ---- asking and answering ----

void AllianceFriendController::SendApplyFriendAlliance(const std::string& uuid, Callback<> callback) {
    auto onReply = [this, callback](const SFSObject& reply) {
        reply.Take("aa", FriendApplyingUuid);
        // Only a reply with "aa" confirms the application. The callback runs either way, so it is
        // no sign of success.
        if (reply.ContainsKey("aa")) ToastOf(115022);  // "Your application was sent."
        callback();
    };
    Command("alliance.friend.apply").PutUtfString("uuid", uuid).Waiting().Send({this, onReply});
}

void AllianceFriendController::ChangeFriendship(const char* command, const std::string& uuid, Callback<SFSObject> apply,
                                                Callback<> callback) {
    Command(command).PutUtfString("uuid", uuid).Waiting().Send([apply, callback](const SFSObject& reply) {
        ToastOf(Lang::Done);
        apply(reply);
        callback();
    });
}

void AllianceFriendController::SendFriendCancel(const std::string& uuid, Callback<> callback) {
    // No reply data are needed here: once the application is withdrawn there is none, so the uuid
    // is emptied.
    ChangeFriendship("alliance.friend.cancel", uuid, {this, [this] { FriendApplyingUuid.SetValue(""); }}, callback);
}

void AllianceFriendController::SendFriendAgree(const std::string& uuid, Callback<> callback) {
    ChangeFriendship("alliance.friend.add", uuid, {this, &AllianceFriendController::UpdateFriendData}, callback);
}

void AllianceFriendController::SendFriendRefuse(const std::string& uuid, Callback<> callback) {
    // A refusal changes neither the friend nor his own application, so there is nothing to apply.
    // ApplyRecords isn't touched either; it changes with the next list.
    ChangeFriendship("alliance.friend.refuse", uuid, nullptr, callback);
}

void AllianceFriendController::SendRemoveFriend(const std::string& uuid, Callback<> callback) {
    ChangeFriendship("alliance.friend.remove", uuid, {this, &AllianceFriendController::UpdateFriendData}, callback);
}
