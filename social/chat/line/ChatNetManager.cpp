/*
 * Builds the chat's requests to the game server and decides what their replies change in the
 * channels. A message to be sent enters through NetRequestSendMsg, which picks the command by the
 * channel's type, or through NetRequestSendNotice; both paths end in SendThenWatch, where the
 * reply or the end of the request settles the message's SendState. Requests for messages pass what
 * the reply contains to HandleMessages or SynchronizeRooms, and profiles go to OnUserProfiles.
 * Replies come long after the method has returned, so the lambdas keep their own copies of ids and
 * hold channels and messages by Ref.
 */
#include "social/chat/line/ChatNetManager.h"

#include "alliance/core/AllianceMemberCtrl.h"
#include "app/localization/Lang.h"
#include "app/localization/LocalizationService.h"
#include "config/types/ItemIds.h"
#include "foundation/utils/time/TimeHelper.h"
#include "net/Command.h"
#include "player/PlayerSystem.h"
#include "player/models/PlayerModel.h"
#include "settings/SettingSystem.h"
#include "settings/blocklist/ChatShieldDataController.h"
#include "social/chat/ChatSystem.h"
#include "social/chat/messages/ChatDbProxy.h"
#include "social/chat/messages/ChatParsers.h"
#include "social/chat/messages/ChatText.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"
#include "worldmap/core/WorldMapDataController.h"
#include "worldmap/core/WorldMapSystem.h"

// The server reads some numbers as texts; which ones differs between its commands.

namespace Chat {
namespace {

// The commands of the channels whose texts are sent in the same way. GetAll exists only for cross channels.
struct ChannelCommands {
    EnumChannelType Type;
    // GetAll stays null for channels without such a request; GetCrossChatMsg tests it before it
    // sends.
    const char *Send, *GetAll = nullptr;
};
// Rooms and alliance comments have no row, as NetRequestSendMsg gives them to methods of their own
// before it looks here. A new type of channel needs a row, or nothing is sent for it.
constexpr ChannelCommands channelCommands[] = {
    {EnumChannelType::Country, "chat.country"},
    {EnumChannelType::Alliance, "al.msg"},
    {EnumChannelType::AllianceNotify, "alliance.leave.msg"},
    {EnumChannelType::Cross_Servers, "chat.global.send", "chat.global.panel.get"},
    {EnumChannelType::Cross_Language, "chat.language.send", "chat.language.panel.get"},
};

// The result points into the constant table, so it stays valid and nobody has to free it. It is
// null for a type without a row, such as ChatRoom or User.
const ChannelCommands* CommandsOf(EnumChannelType type) {
    const auto* found = std::ranges::find(channelCommands, type, &ChannelCommands::Type);
    return found == std::end(channelCommands) ? nullptr : found;
}

std::string Language() { return LocalizationService::Instance().CurrentLanguageAbbr(); }

// How the server says that he is banned: the error's code, and the key of the ban's end.
struct Ban {
    const char *Code, *EndKey;
};
// Writing and announcing are banned separately. Channels and rooms compare the refusal with the
// first ban, NetRequestSendNotice with the second.
constexpr Ban chatBan{"105201", "banTime"}, announcementBan{"105334", "noticeBanTime"};

// Tells a banned player how long the ban lasts. Other errors show their own text.
void TellRefusal(const SFSObject& reply, const Ban& ban) {
    const std::string code = reply.EnsureGetUtfString("errorCode");
    if (code != ban.Code) return ToastError(code);
    // The end of the ban comes in milliseconds, the world's time is in seconds. An end of
    // 1,700,003,600,000 at the time 1,700,000,000 leaves 3,600 seconds. If the ban has run out in
    // the meantime, nothing is shown.
    const int64_t secondsLeft = reply.EnsureGetLong(ban.EndKey) / 1000 - TimeHelper::GetWorldTimestampInSec();
    // "You can't write for another {0}."
    if (secondsLeft > 0) ToastOf(105201, TimeHelper::GetFullTimeStringBySeconds(static_cast<int32_t>(secondsLeft)));
}

// The place to which the player calls his alliance goes with the next message, and again if that is sent again.
void PutRallyPoint(Command& command, IMMsgItem& msg) {
    const Ptr<WorldMapSystem> map = Systems().WorldMap();
    // Taking the target sets it to -1, so that the message after this one doesn't carry it too. A
    // message that is sent again usually finds no target here and uses the RallyPoint it kept the
    // first time; a newly chosen target would replace that.
    if (map->DataController().RallyTargetLocationId > 0)
        msg.RallyPoint = std::exchange(map->DataController().RallyTargetLocationId, -1);
    if (msg.RallyPoint > 0) command.PutLong("point_id", msg.RallyPoint);
}

// Adds the optional data that a feature has hung on the message; for a plain text nothing is
// added. Channels and rooms use this, while comments and notices go without these fields.
void PutWhatFeaturesAdd(Command& command, const IMMsgItem& msg) {
    if (!msg.Dialog.empty()) command.PutUtfString("dialog", msg.Dialog);
    if (msg.Extras.PutMore) msg.Extras.PutMore(command);
    if (msg.Extras.MsgArr) command.PutSFSArray("msgarr", *msg.Extras.MsgArr);
}

// Rooms know no other kinds of posts.
bool IsShare(EnumPostType post) {
    return post == POST_TYPE_BATTLE_SHARE || post == POST_TYPE_DETECT_SHARE || post == POST_TYPE_VOTE ||
           post == POST_TYPE_ANNIVERSARY_REPORT;
}

void ThankForReport() { ToastOf("BLOG_I40007"); }  // "Thank you. We will look into it."

}  // namespace

// ---- sending ----

// A message counts as sent once the reply has come or, mostly earlier, the server's own copy (SyncSendingWithReceive).
// If the request ends without either, sending has failed.
void ChatNetManager::SendThenWatch(Command& command, const Ref<ChannelModel>& channel, const Ref<IMMsgItem>& msg) {
    const auto onReply = [this, channel, msg] {
        // Success is set whatever the state was, so a reply after a failure still turns the
        // message into a sent one.
        msg->SendState = IM_SEND_SUCCESS;
        if (msg->SendType == SendType::SignIn)  // a time-out may have taken it back
            mParentSystem.UserManager.CurrentUser->AllianceSignInToday.SetValue(true);
        channel->NotifyOthersWhenDataChanged();
    };
    const auto onEnd = [this, channel, msg] {
        // The end also comes for a request that went well. Without this test, a message already
        // marked as sent would become a failed one, and its sign-in would be undone.
        if (msg->SendState != IM_SENDING) return;
        msg->SendState = IM_SEND_FAILED;
        // NetRequestSendMsg marked the sign-in as done before the server had answered; a failure
        // undoes that.
        if (msg->SendType == SendType::SignIn)
            mParentSystem.UserManager.CurrentUser->AllianceSignInToday.SetValue(false);
        channel->NotifyOthersWhenDataChanged();
    };
    // This sends the command, so callers must have put their parameters and error handlers on it
    // before they call SendThenWatch.
    command.Finally({this, onEnd}).Send({this, onReply});
}

// Comments and rooms leave first, since their commands take other parameters. A type without a row
// in channelCommands returns without a request, and the message keeps the state its caller gave
// it.
void ChatNetManager::NetRequestSendMsg(const Ref<ChannelModel>& channel, const Ref<IMMsgItem>& msg) {
    if (channel->ChannelType == EnumChannelType::AllianceComments) return SendComment(channel, msg);
    if (channel->ChannelType == EnumChannelType::ChatRoom) return SendToRoom(channel, msg);
    const ChannelCommands* commands = CommandsOf(channel->ChannelType);
    if (!commands) return;
    constexpr float maxSeconds = 60;
    Command command(commands->Send);
    if (msg->SendType == SendType::SignIn) {
        // The sign-in counts at once, before the reply. SendThenWatch takes it back if sending
        // fails, and sets it again if a reply comes after all.
        mParentSystem.UserManager.CurrentUser->AllianceSignInToday.SetValue(true);
        command.PutBool("isCheckIn", true);
    }
    command.PutUtfString("msg", msg->Msg).PutUtfString("lang", Language()).PutInt("post", msg->Post);
    command.PutUtfString("sendLocalTime", std::to_string(msg->SendLocalTime));
    PutWhatFeaturesAdd(command, *msg);
    PutRallyPoint(command, *msg);
    command.TimeoutIn(maxSeconds).OnErrorDetail({this, [](const SFSObject& reply) { TellRefusal(reply, chatBan); }});
    SendThenWatch(command, channel, msg);
}

void ChatNetManager::SendToRoom(const Ref<ChannelModel>& room, const Ref<IMMsgItem>& msg) {
    const std::string& id = room->ChannelID;
    Command command("chat.room.send");
    command.PutUtfString("id", id).PutUtfString("msg", msg->Msg);
    command.PutUtfString("sendLocalTime", std::to_string(msg->SendLocalTime));
    // For other kinds, "post" is left out rather than sent as 0.
    if (IsShare(msg->Post)) command.PutInt("post", msg->Post);
    PutWhatFeaturesAdd(command, *msg);
    // The handler copies the id, which is only a reference into the channel here. The two codes
    // about the room itself go to DropRoomAfterAlert; the rest, a ban among them, only lead to a
    // toast.
    const auto onError = [this, id](const SFSObject& reply) {
        const std::string code = reply.EnsureGetUtfString("errorCode");
        if (code == RemovedFromRoom || code == NoSuchRoom) return DropRoomAfterAlert(code, id);
        TellRefusal(reply, chatBan);
    };
    command.OnErrorDetail({this, onError});
    SendThenWatch(command, room, msg);
}

void ChatNetManager::SendComment(const Ref<ChannelModel>& channel, const Ref<IMMsgItem>& msg) {
    // The channel's id is made from the alliance's id by GetAllianceCommentChannelId. The server
    // wants the alliance's own, so it is turned back here.
    const std::string allianceId = IMUtils::GetOriginalAllianceIdByCommentChannelId(channel->ChannelID);
    const auto onError = [channel, msg](const std::string& code) {
        // "This alliance doesn't take your comments."
        if (code != "E100080") return ToastError(code);
        // Only this refusal takes the comment out of the channel. After other errors it stays
        // there, and SendThenWatch marks it as failed.
        channel->RemoveMessage(msg);
        UIManager::CreateConfirmAlert(Lang::TextOrKey(code));
    };
    Command command("al.comment");
    command.PutUtfString("comment", msg->Msg).PutUtfString("allianceId", allianceId).PutUtfString("lang", Language());
    command.OnError({this, onError});
    SendThenWatch(command, channel, msg);
}

// Paying with the item gives a usePoint of 0, paying with gold gives 1. The item's id is sent in
// both cases, so usePoint alone tells them apart.
void ChatNetManager::NetRequestSendNotice(const Ref<ChannelModel>& channel, const Ref<IMMsgItem>& msg, bool useItem) {
    Command command("chat.notice");
    command.PutUtfString("msg", msg->Msg)
        .PutInt("usePoint", !useItem)  // 1: for gold
        .PutUtfString("itemId", std::to_string(ItemIds::Horn));
    command.PutUtfString("sendLocalTime", std::to_string(msg->SendLocalTime));
    command.OnErrorDetail({this, [](const SFSObject& reply) { TellRefusal(reply, announcementBan); }});
    SendThenWatch(command, channel, msg);
}

// ---- new and older messages ----

void ChatNetManager::NetRequestLatestChannelMessages() {
    const ChannelManager& channels = mParentSystem.Channel;
    // One entry is "id|newest number|type". With a newest message of 512 in the world, 40 in the
    // alliance "ab12" and 7 among its notices, the whole text is
    // "0|512|0,ab12|40|1,ab12|7|7,0|0|2". The number is read from the database, not from the
    // loaded messages, and is 0 without a channel or a stored message.
    const auto entry = [](const Ref<ChannelModel>& channel, const std::string& id, EnumChannelType type) {
        const Ref<IMMsgItem> newest = channel ? channel->GetLatestOneMsgFromDb() : nullptr;
        return Format("{0}|{1}|{2}", id, newest ? newest->SequenceId : 0, static_cast<int32_t>(type));
    };
    // The server knows which world is his.
    std::string params = entry(channels.WorldChannel, "0", EnumChannelType::Country);
    // A copy, as the reply's handler compares it with the alliance that the player has by then.
    const std::string alliance = Me().AllianceId.Value();
    // In this request, the notices have the alliance's id, not that of their channel.
    if (!alliance.empty())
        params += "," + entry(channels.AllianceChannel, alliance, EnumChannelType::Alliance) + "," +
                  entry(channels.AllianceNotifyChannel, alliance, EnumChannelType::AllianceNotify);
    const auto onReply = [this, alliance](const SFSObject& reply) { OnLatestMessages(reply, alliance); };
    Command("chat.get.new.mails", EnumTimeoutBehavior::ReSend)
        .PutUtfString("params", params + ",0|0|2")  // the server wants an entry for EnumChannelType::User, too
        .Send({this, onReply});
}

void ChatNetManager::NetRequestGetNewChatRoomMsg() {
    // The next request asks for everything since this one was sent, not since its reply: messages that are written in
    // between may get lost with the line. Those that come twice are shown once.
    const auto onReply = [this, sentAt = TimeHelper::GetWorldTimestampInSec()](const SFSObject& reply) {
        const ChatDbProxy::Batch writing(mParentSystem.DbProxy);
        SynchronizeRooms(reply);
        // The time moves on only once a reply has been handled. If the request fails, the next one
        // asks from the old time again.
        mParentSystem.DbProxy.UpdateLastRoomUpdateTime(sentAt);
    };
    Command("get.chat.news").PutInt("t", mParentSystem.DbProxy.QueryLastRoomUpdateTime()).Send({this, onReply});
}

void ChatNetManager::NetRequestGetHistoryChatMsg(const Ref<ChannelModel>& channel, int32_t sequenceIdFrom,
                                                 int32_t sequenceIdTo) {
    // The lower end isn't part of the range: from 100 to 120, the numbers 101 to 120 are noted as
    // arrived.
    const auto onReply = [=, this](const SFSObject& reply) {
        const std::vector<SFSObject> messages = ObjectsIn(reply, "msg");
        if (messages.empty())
            channel->OnNoHistory();
        else  // the whole range counts as loaded, although the server may have skipped some of its numbers
            channel->NoteArrivedNumbers(sequenceIdFrom + 1, sequenceIdTo);
        // An empty list is allowed here, as HandleMessages returns at once for it.
        HandleMessages(channel, messages);
        // While fewer messages are loaded than one pull from the database holds, a page of stored
        // ones is merged in. This also happens after an empty reply.
        if (channel->MsgList.size() < ChatDbProxy::DB_MAX_PULL_SIZE) channel->MergePageFromDb();
    };
    // The channel's observers are told at the end of the request and not in onReply, so that they
    // also hear of one that failed.
    Command("chat.get.by.seq")
        .PutUtfString("start", std::to_string(sequenceIdFrom))
        .PutUtfString("end", std::to_string(sequenceIdTo))
        .PutInt("type", static_cast<int32_t>(channel->ChannelType))
        .PutUtfString("id", channel->ChannelID)
        .Finally({this, [channel] { channel->NotifyOthersWhenDataChanged(); }})
        .Send({this, onReply});
}

void ChatNetManager::NetRequestGetAllianceComments(const std::string& allianceId, int32_t page, Callback<bool> onPage) {
    const auto onReply = [this, allianceId, onPage](const SFSObject& reply) {
        // Without a list, onPage isn't called at all; that differs from an empty list, which
        // reports false as the end of the comments.
        if (!reply.ContainsKey("list")) return;
        const std::vector<SFSObject> comments = ObjectsIn(reply, "list");
        const std::string id = IMUtils::GetAllianceCommentChannelId(allianceId);
        // The channel is fetched when the reply comes, not when the request is sent, because
        // HandleMessages ignores a channel that is no longer the registered one.
        HandleMessages(mParentSystem.Channel.EnsureGetChannel(EnumChannelType::AllianceComments, id), comments);
        onPage(!comments.empty());
    };
    Command("al.commentview")
        .PutUtfString("allianceId", allianceId)
        .PutInt("page", page)
        .PutUtfString("lang", Language())
        .Loading()
        .Send({this, onReply});
}

void ChatNetManager::GetCrossChatMsg(const Ref<ChannelModel>& channel) {
    const auto onReply = [this, channel](const SFSObject& reply) {
        if (!reply.ContainsKey("msg_array")) return;
        // The old messages go only after the reply has proved to contain an array, so a reply
        // without one leaves the channel as it was. An empty array does empty it.
        channel->ClearMessages();
        HandleMessages(channel, ObjectsIn(reply, "msg_array"));
        channel->NotifyOthersWhenDataChanged();
    };
    // A null channel is allowed and sends nothing, and neither does a type without a GetAll
    // command.
    const ChannelCommands* commands = channel ? CommandsOf(channel->ChannelType) : nullptr;
    if (commands && commands->GetAll) Command(commands->GetAll).Send({this, onReply});
}

// ---- players ----

void ChatNetManager::NetRequestGetMultiUserInfo(const Uids& uids) {
    if (uids.empty()) return;
    Command("get.user.info.multi").PutSFSArray("uids", uids).Send({this, &ChatNetManager::OnUserProfiles});
}

bool ChatNetManager::NetRequestGetAllianceMemberList(Callback<Ref<AllianceMemberListData>> onResponse, bool skipMe) {
    const std::string& allianceId = Me().AllianceId.Value();
    // In this case onResponse is never called, so the caller must go by the returned value. True
    // only means that the request was sent.
    if (allianceId.empty()) return false;
    const auto onReply = [allianceId, skipMe, onResponse](const SFSObject& reply) {
        const Ref<AllianceMemberListData> members = Make<AllianceMemberListData>(allianceId);
        // Set before the reply is read, so that ParseFrom can already heed it.
        members->SkipMe = skipMe;
        members->ParseFrom(reply);
        onResponse(members);
    };
    Command("al.rank").PutUtfString("allianceId", allianceId).Loading().Send({this, onReply});
    return true;
}

void ChatNetManager::NetRequestBlockUser(const std::string& uid) {
    if (!uid.empty()) BlockList().SendChatShieldLock(uid);
}

void ChatNetManager::NetRequestUnBlockUser(const std::string& uid) {
    ChatShieldDataController& blocked = BlockList();
    // The server lifts a block by the uuid of its entry in the block list, not by the player's
    // uid, so only somebody who is on the list can be unblocked.
    if (blocked.IsShield(uid)) blocked.SendChatShieldUnlock(blocked.GetUuid(uid));
}

void ChatNetManager::NetRequestBlockUserAllianceComment(const std::string& playerUid, const std::string& allianceId) {
    Command command("al.comment.shield.add");
    if (!allianceId.empty()) command.PutUtfString("allianceId", allianceId);
    // An empty uid is left out and not sent as an empty text, since its absence is what extends
    // the block to the whole alliance.
    if (!playerUid.empty()) command.PutUtfString("playerUid", playerUid);
    command.Send();
}

void ChatNetManager::NetRequestBanUser(const std::string& uid) {
    // This changes the field itself and not just this request: after a negative value, later bans
    // last an hour too, until BanTime is set again.
    if (BanTime < 0) BanTime = TimeHelper::ONE_HOUR;
    if (!uid.empty()) Command("chat.ban").PutUtfString("uid", uid).PutInt("time", BanTime).Send();
}

void ChatNetManager::NetRequestUnBanUser(const std::string& uid) {
    if (!uid.empty()) Command("chat.unban").PutUtfString("uid", uid).Send();
}

void ChatNetManager::NetRequestPlayerHead(const std::string& uid) {
    // "Thank you. We will look at this picture."
    Command("report.picVer").PutUtfString("uid", uid).Send({this, [] { ToastOf(105781); }});
}

void ChatNetManager::NetReportChatMsg(const std::string& channelId, int32_t sequenceId, const std::string& msg,
                                      EnumChannelType type, const std::string& uid) {
    Command command("report.chat.news");
    // Messages are numbered within their channel, so the number goes together with the channel's
    // type and id.
    command.PutInt("seq", sequenceId).PutInt("t", static_cast<int32_t>(type)).PutUtfString("r_id", channelId);
    command.PutUtfString("be_uid", uid).PutUtfString("msg", msg).Send({this, &ThankForReport});
}

void ChatNetManager::NetReportNickName(const std::string& uid, const std::string& nickname) {
    Command("report.user.nickname")
        .PutUtfString("uid", uid)
        .PutUtfString("name", nickname)
        .Send({this, &ThankForReport});
}

void ChatNetManager::NetRequestMODLanguageList(Callback<std::vector<std::string>> callback) {
    const auto onReply = [callback](const SFSObject& reply) {
        std::vector<std::string> languages;
        for (const SFSObject& each : ObjectsIn(reply, "langlist")) languages.push_back(each.EnsureGetUtfString("lang"));
        callback(languages);
    };
    Command("modlang.list.get").Send({this, onReply});
}

void ChatNetManager::NetRequestGmInfo(const std::string& language, Callback<std::string> gmUidCallback) {
    const auto onReply = [gmUidCallback](const SFSObject& reply) { gmUidCallback(reply.EnsureGetUtfString("uid")); };
    Command("mod.choose").PutUtfString("lang", language).Send({this, onReply});
}

// ---- translations ----

void ChatNetManager::NetRequestTranslateMsg(const std::string& channelId, int32_t sequenceId, const std::string& msg) {
    const auto onReply = [this](const SFSObject& reply) {
        // The channel is looked up by the id in the reply, as the player may have left it since he
        // asked; then the translation is dropped.
        if (const auto channel = mParentSystem.Channel.GetChannelInfo(reply.EnsureGetUtfString("id")))
            channel->HandleTranslateMsg(reply.EnsureGetUtfStringAsInt("seq", 0), reply.EnsureGetUtfString("msg"));
    };
    Command command("chat.translate");
    command.PutUtfString("id", channelId).PutUtfString("seq", std::to_string(sequenceId)).PutUtfString("msg", msg);
    // Runs with or without a translation, so that the channel learns in both cases that the
    // request is over. It uses the number that was asked for, since a failed request has no reply
    // to read it from.
    const auto onEnd = [this, channelId, sequenceId] {
        if (const auto channel = mParentSystem.Channel.GetChannelInfo(channelId)) channel->OnTranslationEnd(sequenceId);
    };
    command.Finally({this, onEnd}).Send({this, onReply});
}

void ChatNetManager::NetRequestTranslateVoteMsg(int32_t sequenceId, const std::string& msg,
                                                Callback<SFSObject> callback, Callback<> atTheEnd) {
    // Unlike in NetRequestTranslateMsg, no channel is looked up or updated: the caller gets the
    // whole reply and has to find the comment by its number.
    Command command("chat.translate");
    // A comment on a vote belongs to no channel.
    command.PutUtfString("id", "-1").PutUtfString("seq", std::to_string(sequenceId)).PutUtfString("msg", msg);
    command.Finally(std::move(atTheEnd)).Send({this, callback});
}

}  // namespace Chat
