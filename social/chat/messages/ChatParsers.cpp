#include "social/chat/messages/ChatParsers.h"

#include <algorithm>

#include "app/localization/Lang.h"
#include "social/reports/BattleReport.h"
#include "worldmap/core/WorldMapSpec.h"

namespace Chat {
namespace {

constexpr const char* CHAT_NOTICE_SYS_DIALOG = "3000002";  // the uid under which the game itself writes

SFSArray ArrayIn(const SFSObject& data, std::string_view key) {
    const SFSValue value = data.GetData(key);
    return value.IsList() ? value.Elements() : SFSArray();
}

// What a message leads to: the value of the first parameter that has this key. A vote's id may also be a plain text.
std::string AttachmentIn(const SFSObject& data, std::string_view key) {
    for (const SFSValue& each : ArrayIn(data, "msgarr")) {
        if (key == "vote_id" && each.Is<std::string>()) return each.ToUtfString();
        if (each.Is<SFSObject>())
            if (const SFSValue found = each.As<SFSObject>().GetData(key)) return found.ToUtfString();
    }
    return "";
}

const char* AttachmentKeyOf(EnumPostType post) {
    switch (post) {
        case POST_TYPE_RED_PACKAGE: return "red_envelope_uuid";
        case POST_TYPE_VOTE: return "vote_id";
        case POST_TYPE_TOY_ADVENTURE: return "TeamUid";
        case POST_TYPE_NEW_YEAR_ACTIVE: return "help_posId";
        default: return nullptr;
    }
}

// A report's sentence in the reader's language. One that this client doesn't know stays as it was sent.
std::string ReportSentence(const SFSObject& data, const std::string& asSent) {
    const std::string key = data.EnsureGetUtfString("reportLang");
    const bool isByAttacker = attackerSentences.Has(key);
    if (!isByAttacker && !defenderSentences.Has(key)) return asSent;
    // The sentence names the other side.
    std::string name = data.EnsureGetUtfString(isByAttacker ? "reportDef" : "reportAtt");
    const std::string tag = data.EnsureGetUtfString(isByAttacker ? "reportDefAbbr" : "reportAttAbbr");
    if (!isByAttacker && tag.empty() && name == Mail::Raiders) name = Lang::GetString(Lang::UnknownAttacker);
    return Lang::GetString(key, WorldMapSpec::GetFormattedPlayerNameFlat(tag, name));
}

// What the game's visitors say: a text with up to five parameters.
std::string SpokenText(const SFSObject& data, const std::string& asSent) {
    const std::string text = Lang::Find(data.EnsureGetUtfString("dialog"));
    if (text.empty()) return asSent;
    std::vector<std::string> params;
    for (const SFSValue& each : ArrayIn(data, "msgarr")) params.push_back(each.ToUtfString());
    if (params.empty()) return text;
    params.resize(5);
    return Format(text, params[0], params[1], params[2], params[3], params[4]);
}

int64_t NumberIn(const SFSObject& data, std::string_view key) { return data.EnsureGetUtfStringAsLong(key, 0); }

// ---- rooms ----

constexpr size_t maxNames = 7;

// Up to seven of them, without the sender; the player himself is "you".
std::string NamesOf(const std::vector<RoomMember>& members, const std::string& sender, const std::string& ownUid) {
    std::string names;
    size_t count = 0;
    for (const RoomMember& member : members) {
        if (member.Name.empty() || member.Name == sender || count == maxNames) continue;
        if (count > 0) names += Lang::Comma();
        names += member.Uid == ownUid ? Lang::GetString(105347) : member.Name;  // "You"
        ++count;
    }
    return names;
}

std::string RoomEventText(const IMMsgItem& item, const SFSObject& data, const std::string& ownUid) {
    const std::vector<RoomMember> members = MembersOf(data);
    const std::string sender = item.Uid == ownUid ? Lang::GetString(105347) : item.Name;  // "You"
    const std::string names = NamesOf(members, item.Name, ownUid);
    switch (item.ChatType) {
        case RoomChatType::MK:
        case RoomChatType::INVITE:
            // "{0} invited {1} and others, {2} {2:player|players} in all."
            if (members.size() > maxNames) return Lang::GetString(164319, sender, names, members.size());
            // "{0} invited {1}."
            return Lang::GetString(105337, sender, names.empty() ? sender : names);
        case RoomChatType::KICK:
            if (item.Uid != ownUid && std::ranges::count(members, ownUid, &RoomMember::Uid))
                return Lang::GetString(105340, sender);                   // "{0} removed you."
            return Lang::GetString(105338, sender, names);                // "{0} removed {1}."
        case RoomChatType::QUIT: return Lang::GetString(105345, sender);  // "{0} left."
        case RoomChatType::NAME:
            // "{0} renamed the group to {1}."
            return Lang::GetString(105346, sender, BodyOf(data).EnsureGetUtfString("msg"));
        default: return "";
    }
}

// Reads a report or a vote that was shared into a room.
void ReadRoomPost(IMMsgItem& item, const SFSObject& data) {
    const SFSObject body = BodyOf(data);
    body.Read("post", item.Post).Read("sw_item", item.SuperWeaponItem);
    if (item.IsBattleReportMessage()) item.Msg = ReportSentence(body, item.Msg);
    if (item.IsBattleReportMessage() || item.IsDetectReportMessage()) body.Read("reportUid", item.AttachmentId);
    if (item.IsShareVoteMsg()) item.AttachmentId = AttachmentIn(data, "vote_id");
}

}  // namespace

EnumChannelType ChannelTypeOf(int32_t pushType) {
    switch (pushType) {
        case 2: return EnumChannelType::Alliance;
        case 3: return EnumChannelType::AllianceNotify;
        case 5: return EnumChannelType::Cross_Servers;
        case 6: return EnumChannelType::Cross_Language;
        default: return EnumChannelType::Country;
    }
}

std::vector<SFSObject> ObjectsIn(const SFSObject& data, std::string_view key) { return ArrayIn(data, key).Objects(); }

SFSObject BodyOf(const SFSObject& roomMessage) {
    const SFSValue body = roomMessage.GetData("body");
    return body.Is<SFSObject>() ? body.As<SFSObject>() : SFSObject();
}

std::vector<RoomMember> MembersOf(const SFSObject& roomMessage) {
    std::vector<RoomMember> members;
    for (const SFSObject& member : ObjectsIn(BodyOf(roomMessage), "msg"))
        members.push_back({member.EnsureGetUtfString("uid"), member.EnsureGetUtfString("name")});
    return members;
}

void ReadChannelMessage(IMMsgItem& item, const SFSObject& data) {
    data.Read("senderUid", item.Uid)
        .Read("senderName", item.Name)
        .Read("msg", item.Msg)
        .Read("senderPic", item.HeadPic);
    data.Read("asn", item.Asn).Read("vip", item.Vip).Read("translationMsg", item.TranslateMsg);
    data.Read("originalLang", item.OriginalLang).Read("post", item.Post).Read("gmFlag", item.Gmod);
    // Some values may also come under second keys, which have priority.
    data.Take("message", item.Msg).Take("abbr", item.Asn).Take("icon", item.HeadPic);
    data.Take("translate", item.TranslateMsg).Take("name", item.Name).Take("lang", item.OriginalLang);
    data.Read("senderPicVer", item.HeadPicVer)
        .Read("sendServerId", item.ServerId)
        .Read("sw_item", item.SuperWeaponItem);
    item.ChannelType = ChannelTypeOf(data.EnsureGetInt("type"));
    item.CreateTime = data.EnsureGetLong("time") / 1000;
    item.SendLocalTime = NumberIn(data, "sendLocalTime");
    item.LastUpdateTime = NumberIn(data, "lastUpdateTime");
    item.SequenceId = static_cast<int32_t>(data.EnsureGetLong("seqId"));
    item.TitleId = data.EnsureGetUtfStringAsInt("titleId", 0);
    item.ChatBubbleBg = item.BubbleOfTitle();
    // "headFrame" 1 means that the sender wears no frame. Then the id is one without a row: for 0, the frame of the
    // sender's record would be shown.
    constexpr int32_t noFrame = 9997, visitorsFrame = 2001;
    item.HeadFrame = data.EnsureGetInt("headFrame") == 1 ? noFrame : data.EnsureGetInt("headBorderId");
    item.OfficerType = data.EnsureGetUtfStringAsInt("officer", 0);
    item.SendState = IM_SEND_SUCCESS;
    item.IsNewMsg = true;
    if (item.HeadPic.empty()) item.HeadPic = "g015";  // only stored: views find heads by uid and version
    if (item.Uid == CHAT_NOTICE_SYS_DIALOG) item.Name = Lang::GetString(CHAT_NOTICE_SYS_DIALOG);

    if (const char* key = AttachmentKeyOf(item.Post)) item.AttachmentId = AttachmentIn(data, key);
    if (item.IsAnnounceInviteMessage()) data.Read("allianceId", item.AttachmentId);
    if (item.IsBattleReportMessage()) item.Msg = ReportSentence(data, item.Msg);
    if (item.IsBattleReportMessage() || item.IsDetectReportMessage()) data.Read("reportUid", item.AttachmentId);
    if (item.Post == POST_TYPE_NPC_COMING) {
        item.Msg = SpokenText(data, item.Msg);
        item.HeadFrame = visitorsFrame;
    }
}

// Messages of rooms have times in seconds instead of milliseconds, and numbers as texts. The frame, bubble and office
// are always those of the sender's record (MergeWithUserInfo).
void ReadRoomMessage(IMMsgItem& item, const SFSObject& data, const std::string& ownUid) {
    data.Read("senderUid", item.Uid).Read("senderName", item.Name).Read("senderPic", item.HeadPic);
    data.Read("senderPicVer", item.HeadPicVer).Read("vip", item.Vip).Read("asn", item.Asn);
    item.CreateTime = NumberIn(data, "time");
    item.SendLocalTime = NumberIn(data, "sendLocalTime");
    item.LastUpdateTime = NumberIn(data, "lastUpdateTime");
    item.SequenceId = data.EnsureGetUtfStringAsInt("seqId", 0);
    item.ChannelType = EnumChannelType::ChatRoom;
    item.SendState = IM_SEND_SUCCESS;
    item.IsNewMsg = true;
    const SFSObject body = BodyOf(data);
    body.Take("type", item.ChatType);
    if (item.IsUserSendMessage()) {
        body.Read("msg", item.Msg);
        ReadRoomPost(item, data);
    } else {
        item.Msg = Lang::GetString(Lang::System) + ": " + RoomEventText(item, data, ownUid);
    }
}

void ReadAllianceComment(IMMsgItem& item, const SFSObject& data) {
    data.Read("senderUid", item.Uid).Read("message", item.Msg);
    item.ChannelType = EnumChannelType::AllianceComments;
    item.CreateTime = item.SendLocalTime = data.EnsureGetLong("time") / 1000;
    item.SendState = IM_SEND_SUCCESS;
    // The board's messages have no numbers of their own: the time sorts them, and 0 puts pinned ones first. Live
    // servers may pin some, ours doesn't.
    item.SequenceId = data.ContainsKey("is_top") ? 0 : static_cast<int32_t>(item.CreateTime);
}

}  // namespace Chat
