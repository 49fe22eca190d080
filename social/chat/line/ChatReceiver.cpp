// The receiving half of ChatNetManager: sorts messages into their channels, and updates the members of rooms.

#include "app/localization/Lang.h"
#include "config/combat/HeroSkillTables.h"
#include "config/combat/MonsterTables.h"
#include "engine/core/Log.h"
#include "engine/text/Parse.h"
#include "player/PlayerSystem.h"
#include "player/models/PlayerModel.h"
#include "settings/PreferenceTypes.h"
#include "social/chat/ChatSystem.h"
#include "social/chat/line/ChatNetManager.h"
#include "social/chat/messages/ChatDbProxy.h"
#include "social/chat/messages/ChatParsers.h"
#include "ui/core/UIManager.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapSpec.h"

namespace Chat {
namespace {

// Takes the names of visitors and officers from the tables.
void NameSender(IMMsgItem& item) {
    // A visitor's Uid is the number of a row in the table, not a player's. If it isn't a number,
    // or the table has no such row, the name and picture from the message stay.
    const auto visitorId = ParseNumber<int32_t>(item.Uid);
    if (item.Post == POST_TYPE_NPC_COMING && visitorId)
        if (const auto visitor = Npc_ComingConfig::EnsureGetMonsterConfigById(*visitorId)) {
            item.Name = Lang::GetString(visitor->Name);
            item.HeadPic = visitor->Head;
        }
    // An office that the table doesn't know is reset to 0, so that the type and the empty name
    // agree.
    const auto office = OfficeConfig::GetDataById(item.OfficerType);
    item.OfficerName = office ? Lang::GetString(office->Name) : "";
    if (!office) item.OfficerType = 0;
}

void Announce(const IMMsgItem& item) {
    UIManager::CreateAnnounceToast(
        AsTyped(WorldMapSpec::GetFormattedPlayerNameFlat(item.Asn, item.Name) + ":" + item.Msg));
}

void ShowInvitation(const SFSObject& push) {
    // With an alliance's name, the text is made in the player's own language; without one, the
    // server's text is shown as it came.
    const std::string alliance = push.EnsureGetUtfString("inviteAlliance");
    // "{0} is looking for new members. Join us!"
    UIManager::CreateToast(alliance.empty() ? AsTyped(push.EnsureGetUtfString("msg"))
                                            : Lang::GetString(115261, AsTyped(alliance)));
}

// Only a message that has just been written surely has the member's present name.
void TakeMemberName(IMUserInfo& user, const std::string& name, bool isNews) {
    // A name from older messages only fills a gap, as the known one may be newer. The player's own
    // name is never taken from here.
    if (!name.empty() && !user.IsSelf() && (isNews || user.UserName.empty())) user.UserName = name;
}

}  // namespace

// ---- messages ----

// None if the player has no such channel, as without an alliance. Only rooms need the id.
Ref<ChannelModel> ChatNetManager::ChannelFor(EnumChannelType type, const std::string& id) {
    // For other types the id is ignored. An empty room id gives null too, so callers have to test
    // the result.
    if (type != EnumChannelType::ChatRoom) return mParentSystem.Channel.EnsureStandardChannel(type);
    return id.empty() ? nullptr : mParentSystem.Channel.EnsureGetChannel(type, id);
}

// Makes an item from the server's data without adding it to the channel, so it can be called just
// to look at a message, as ReceiveChatPush does. Rooms, comments and the other channels each have
// their own format.
Ref<IMMsgItem> ChatNetManager::ReadMessage(const ChannelModel& channel, const SFSObject& data) {
    const Ref<IMMsgItem> item = Make<IMMsgItem>(channel.ChannelID);
    if (channel.ChannelType == EnumChannelType::ChatRoom) {
        ReadRoomMessage(*item, data, Me().Uid);
    } else if (channel.ChannelType == EnumChannelType::AllianceComments) {
        ReadAllianceComment(*item, data);
    } else {
        ReadChannelMessage(*item, data);
        NameSender(*item);
    }
    item->ShowTransLate = GetPreferValue(EnumUserPreference::AutoTranslate);
    return item;
}

// Compares the sender's stored record with the message. If the record dates from 1000 and the
// message knows of a change at 1500, the profile is requested again. The comparison comes first,
// as the steps after it may change the record.
void ChatNetManager::UpdateSenderRecord(IMMsgItem& item) {
    const Ref<IMUserInfo> sender = item.UserInfo();
    // 0: nothing is known of the sender, so UserInfo() has requested it already.
    if (sender->LastUpdateTime != 0 && sender->LastUpdateTime < item.LastUpdateTime)
        mParentSystem.UserManager.PendingUserInfoRequest(*sender);
    // Data flows both ways, in this order: the record first takes what the message knows, then the
    // message is completed from the record.
    sender->TrySyncPropertyWithMsg(item);
    item.MergeWithUserInfo(/*force=*/false);
}

void ChatNetManager::HandleMessages(const Ref<ChannelModel>& channel, const Objects& messages) {
    if (!channel || messages.empty()) return;
    // Compares the objects, not just the ids: if a channel was deleted and made anew under the
    // same id, a late reply for the old one is dropped as well.
    if (mParentSystem.Channel.GetChannelInfo(channel->ChannelID) != channel) return;  // he has left it since
    const ChatDbProxy::Batch writing(mParentSystem.DbProxy);
    RefList<IMMsgItem> visibleMessages;
    int32_t lowest = INT32_MAX, highest = 0;
    for (const SFSObject& data : messages) {
        const Ref<IMMsgItem> item = ReadMessage(*channel, data);
        // The numbers are counted before blocked senders are skipped, so that a hidden message
        // doesn't look like a gap in the history. If 41, 42 and 43 come and 42 is from a blocked
        // player, 41 to 43 are noted as arrived, but only two messages are passed on.
        lowest = std::min(lowest, item->SequenceId);
        highest = std::max(highest, item->SequenceId);
        // The player doesn't see what blocked players write, only that they came or left.
        if (item->IsUserSendMessage() && mParentSystem.UserManager.IsInRestrictList(item->Uid)) continue;
        UpdateSenderRecord(*item);
        visibleMessages.push_back(item);
    }
    channel->NoteArrivedNumbers(lowest, highest);
    channel->HandleMessage(std::move(visibleMessages));
}

void ChatNetManager::ReceiveChatPush(const SFSObject& data) {
    const int32_t post = data.EnsureGetInt("post");
    const std::string sender = data.EnsureGetUtfString("senderUid");
    if (post == POST_TYPE_INVITE) ShowInvitation(data);
    if (!data.ContainsKey("type")) return;  // an invitation that is only shown
    const int32_t type = data.EnsureGetInt("type");
    constexpr int32_t invalidType = 1;  // other unknown types stand for the kingdom's channel (ChannelTypeOf)
    if (type == invalidType) return Log::Error("a chat message of type 1 came");
    // Pushes number the channels differently from EnumChannelType, where 1 is Alliance. So this
    // number has to go through ChannelTypeOf, while OnLatestMessages can cast the one in its
    // entries.
    const EnumChannelType channelType = ChannelTypeOf(type);
    const Ref<ChannelModel> channel = ChannelFor(channelType, "");
    mParentSystem.DbProxy.BatchThisFrame();
    HandleMessages(channel, {data});
    if (post != POST_TYPE_NOTICE || channelType != EnumChannelType::Country) return;
    // HandleMessages doesn't give back the item it made, so the message is read a second time,
    // just for the announcement. Notices from blocked players aren't announced.
    if (channel && !mParentSystem.UserManager.IsInRestrictList(sender)) Announce(*ReadMessage(*channel, data));
}

void ChatNetManager::OnLatestMessages(const SFSObject& reply, const std::string& askedAlliance) {
    using enum EnumChannelType;
    const ChatDbProxy::Batch writing(mParentSystem.DbProxy);
    std::set<EnumChannelType> listedTypes;
    // If his alliance has changed since the request, a later reply tells of the new one.
    const bool isSameAlliance = askedAlliance == Me().AllianceId.Value();
    // Reads the same "rooms" list as the loop below, but takes only the entries of type ChatRoom;
    // the loop leaves those out by giving them no channel.
    SynchronizeRooms(reply);
    for (const SFSObject& entry : ObjectsIn(reply, "rooms")) {
        const auto type = static_cast<EnumChannelType>(entry.EnsureGetInt("type"));
        if (!isSameAlliance && (type == Alliance || type == AllianceNotify)) continue;
        listedTypes.insert(type);
        const Ref<ChannelModel> channel = type == ChatRoom ? nullptr : ChannelFor(type, "");
        if (!channel) continue;
        channel->CheckChannelCreateTime(entry.EnsureGetInt("createtime"));
        HandleMessages(channel, ObjectsIn(entry, "msg"));
    }
    // Without the "rooms" key, nothing was said about the channels, and an empty set would wrongly
    // delete both of the alliance's. The same would happen after a change of alliance, because the
    // loop then skips their entries.
    if (reply.ContainsKey("rooms") && isSameAlliance) RenewAllianceChannels(listedTypes);
}

// The alliance's channels that the server no longer lists are deleted, and begin again empty.
void ChatNetManager::RenewAllianceChannels(const std::set<EnumChannelType>& listedTypes) {
    for (EnumChannelType type : {EnumChannelType::Alliance, EnumChannelType::AllianceNotify}) {
        const Ref<ChannelModel> channel = ChannelFor(type, "");
        if (!channel || listedTypes.contains(type)) continue;
        // The local Ref keeps the old channel, and with it the id, alive during the deletion. The
        // new channel can only be made afterwards, as it is looked up by its type.
        mParentSystem.Channel.DeleteChatChannelWithCleanup(channel->ChannelID);
        mParentSystem.Channel.EnsureStandardChannel(type);
    }
}

// ---- rooms ----

void ChatNetManager::HandleRoomMessages(const std::string& roomId, const Objects& messages, bool areNews) {
    const Ref<ChannelModel> room = ChannelFor(EnumChannelType::ChatRoom, roomId);
    if (!room || messages.empty()) return;
    const ChatDbProxy::Batch writing(mParentSystem.DbProxy);
    // The events come first, so that members and names are up to date when the messages enter the
    // channel.
    for (const SFSObject& message : messages) HandleRoomEvent(*room, message, areNews);
    HandleMessages(room, messages);
    // Deleted only after the whole list, since a later message can undo an earlier one: if the
    // player is removed and then invited again, the flag goes from true back to false and the room
    // stays.
    if (room->IsShouldBeClean) mParentSystem.Channel.DeleteChatChannelWithCleanup(roomId);
}

void ChatNetManager::HandleRoomEvent(ChannelModel& room, const SFSObject& message, bool isNews) {
    const SFSObject body = BodyOf(message);
    // Stands before the early returns, so that ordinary texts are also asked for the founder.
    message.Take("founder", room.RoomOwner);
    if (!body.ContainsKey("type")) return;
    const auto event = static_cast<RoomChatType>(body.EnsureGetInt("type"));
    if (event == RoomChatType::NAME) room.SetChannelNameByMemberCount(body.EnsureGetUtfString("msg"));
    // CHAT is 4 and NAME is 5, so only MK, INVITE, KICK and QUIT, 0 to 3, go on to the members. A
    // renaming is finished at this point.
    if (event >= RoomChatType::CHAT) return;  // the others say who came or went

    const bool theyCame = event == RoomChatType::MK || event == RoomChatType::INVITE;
    for (const RoomMember& member : MembersOf(message)) {
        TakeMemberName(*mParentSystem.UserManager.EnsureGetUser(member.Uid), member.Name, isNews);
        if (theyCame)
            room.AddMemberUid(member.Uid);
        else
            room.RemoveMemberUid(member.Uid);
        // Only the player's own entry decides whether the room is to be deleted; others may come
        // and go without touching the flag.
        if (member.Uid == Me().Uid) room.IsShouldBeClean = !theyCame;
    }
    // The list of those who came need not contain the founder, so he is added separately.
    if (theyCame && !room.RoomOwner.empty()) room.AddMemberUid(room.RoomOwner);
    // Comes after the members have changed, so that the name is set with the new count.
    room.SetChannelNameByMemberCount(message.EnsureGetUtfString("name"));
}

void ChatNetManager::ReceiveChatRoomMessage(const SFSObject& data) {
    mParentSystem.DbProxy.BatchThisFrame();
    HandleRoomMessages(data.EnsureGetUtfString("roomId"), {data}, /*areNews=*/true);
}

void ChatNetManager::SynchronizeRooms(const SFSObject& data) {
    // OnLatestMessages and NetRequestGetNewChatRoomMsg already hold a Batch when they call this,
    // and HandleRoomMessages opens another one inside, so batches have to work when nested.
    const ChatDbProxy::Batch writing(mParentSystem.DbProxy);
    for (const SFSObject& entry : ObjectsIn(data, "rooms")) {
        if (entry.EnsureGetInt("type") != static_cast<int32_t>(EnumChannelType::ChatRoom)) continue;
        const Objects messages = ObjectsIn(entry, "msg");
        // An entry without "msg" goes on, so that its members and name are still taken over; only
        // an empty list of messages skips the room.
        if (entry.ContainsKey("msg") && messages.empty()) continue;  // nothing is new there
        // This step only adds members. Those who were removed or left are taken out by the
        // messages, which therefore have to be handled after it.
        SynchronizeRoomChannel(entry);
        HandleRoomMessages(entry.EnsureGetUtfString("id"), messages, /*areNews=*/false);
    }
}

void ChatNetManager::SynchronizeRoomChannel(const SFSObject& entry) {
    const Ref<ChannelModel> room = ChannelFor(EnumChannelType::ChatRoom, entry.EnsureGetUtfString("id"));
    if (!room) return;
    room->CheckChannelCreateTime(entry.EnsureGetInt("createtime"));
    for (const SFSObject& member : ObjectsIn(entry, "members")) {
        const std::string uid = member.EnsureGetUtfString("uid"), name = member.EnsureGetUtfString("name");
        room->AddMemberUid(uid);
        if (uid == Me().Uid) continue;
        const Ref<IMUserInfo> user = mParentSystem.UserManager.EnsureGetUser(uid);
        const int32_t picVer = member.EnsureGetInt("picVer");
        // Nothing is written if the name is the same and the picture isn't newer. If the record
        // has picture 5 and the entry says 3 with another name, the name is taken and the picture
        // stays 5.
        if (user->UserName == name && user->HeadPicVer >= picVer) continue;
        user->UserName = name;
        user->HeadPicVer = std::max(user->HeadPicVer, picVer);
        user->SaveToDb();
    }
    room->SetChannelNameByMemberCount(entry.EnsureGetUtfString("roomName"));
    room->SaveToDb();
}

// ---- players ----

void ChatNetManager::OnUserProfiles(const SFSObject& reply) {
    const ChatDbProxy::Batch writing(mParentSystem.DbProxy);
    std::set<std::string> changed;
    for (const SFSObject& profile : ObjectsIn(reply, "uids")) {
        const std::string uid = profile.EnsureGetUtfString("uid");
        const Ref<IMUserInfo> user = mParentSystem.UserManager.EnsureGetUser(uid);
        // Done before the tests below, so that the request also counts as answered when the
        // profile brings nothing new.
        mParentSystem.UserManager.RemoveAfterResponse(uid);
        // The answer that he waits for also counts if it seems older: earlier versions stored when he had written last.
        const bool isAwaited = std::exchange(user->IsPendingNewDataInThisSession, false);
        const int64_t known = user->LastUpdateTime, told = profile.EnsureGetUtfStringAsLong("lastUpdateTime", 0);
        // With a known time of 900, a profile of 700 is skipped unless it was awaited, and one of
        // 900 is skipped in both cases. The player's own record isn't changed from here.
        if (user->IsSelf() || known == told || (known > told && !isAwaited)) continue;
        user->UpdatePropertyWithNetDic(profile);
        profile.Take("rank", user->AllianceRank);
        user->SaveToDb();
        changed.insert(uid);
    }
    // The channels are told once, with the whole set, after the loop, and not at all if no record
    // has changed.
    if (!changed.empty()) mParentSystem.Channel.OnUserInfoUpdate(changed);
}

}  // namespace Chat
