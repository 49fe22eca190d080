// What players write to each other. All channels are kept by the first kingdom, under "chats": the kingdoms' and
// alliances', those beyond a kingdom, rooms and boards. Each counts its messages, and keeps them as they are sent.
// Neighbours answer.

#include "alliance/core/AllianceDataHandler.h"
#include "alliance/core/AllianceSettingManager.h"
#include "config/ConfigEnums.h"
#include "config/types/ItemIds.h"
#include "devserver/DevHandlers.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "devserver/features/city/DecorationHandlers.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"
#include "engine/time/DateTime.h"
#include "social/chat/ChatTypes.h"

namespace {

using enum Chat::EnumChannelType;
using Chat::EnumChannelType;
using Chat::RoomChatType;
using Body = const SFSObject&;

// `maxKept` bounds a chat filled by AddMessage, `maxTold` one reply of MessagesBetween, and
// `pageSize` a page of a board. So of 500 kept messages a player gets the 50 newest at once.
constexpr int32_t maxKept = 500, maxTold = 50, pageSize = 10;
constexpr double secondsToAnswer = 4;

// Scripted lines are pairs: {"200002", "Good morning!"}
std::string SpeakerOf(const DevValue& line) { return line.At(0).Text(); }
std::string TextOf(const DevValue& line) { return line.At(1).Text(); }

// The channels with ordinary messages. Pushes use other numbers for them.
struct TalkChannel {
    EnumChannelType Type;
    const char *Command, *Push, *History;
    int32_t PushType;
    // The command for all that it keeps. Without one, "chat.get.new.mails" tells its news.
    const char* GetAll = nullptr;
};
// Handlers keep references to these entries long after AddChatHandlers has returned, so the table
// must live as long as the program.
constexpr TalkChannel talkChannels[] = {
    {Country, "chat.country", "push.chat", "world", 0},
    {Alliance, "al.msg", "push.chat", "alliance", 2},
    {AllianceNotify, "alliance.leave.msg", "push.chat", "notices", 3},
    {Cross_Servers, "chat.global.send", "push.chat.global", "beyond", 5, "chat.global.panel.get"},
    {Cross_Language, "chat.language.send", "push.chat.language", "language", 6, "chat.language.panel.get"},
};
// Throws for a type that isn't in the table, rooms among them, so a type sent by the client needs
// no check before this call.
const TalkChannel& TalkChannelOf(EnumChannelType type) {
    for (const TalkChannel& each : talkChannels)
        if (each.Type == type) return each;
    throw DevError("chat_error_closed");
}

DevValue Script(DevServer& server) { return server.Read({"chat"}); }
DevValue& Chats(DevServer& server) { return server.Kingdom(1)["chats"]; }

// An alliance's chat is kept under its uid, its notices under "uid!", and its board under "uid?".
std::string ChatId(DevPlayer& player, EnumChannelType type) {
    // Somebody in kingdom 3 gets "k3". The two channels beyond a kingdom take the type's own text,
    // so all players share one chat there.
    if (type == Country) return Format("k{0}", DevCrossings::KingdomOf(player));
    if (type == Cross_Servers || type == Cross_Language) return EnumText(type);
    // Needs an alliance. Hears makes sure of one before it calls this for another player.
    return DevAlliances::Own(player)["uid"].Text() + (type == AllianceNotify ? "!" : "");
}

// ---- messages ----

// Numbers it and keeps it; the oldest goes when there are too many.
void AddMessage(DevValue& chat, DevValue message) {
    // "last" keeps growing when old messages go, so a number isn't used twice in a chat and the
    // list stays in ascending order. MessagesBetween and the client's "newest" number rest on
    // that.
    chat["last"] = chat["last"].Int() + 1;
    message["seqId"] = chat["last"];
    // One removal is enough, because each call adds one message. With 500 kept and "last" at 500,
    // the next message becomes 501 and number 1 goes.
    if (chat["msg"].Size() >= maxKept) chat["msg"].RemoveWhere("seqId", (*chat["msg"].begin())["seqId"]);
    chat["msg"].Add(message);
}

int32_t Worn(DevPlayer& player, EnumPersonalCategory category) {
    return WornDecoration(player, static_cast<int32_t>(category));
}

// Used by channels and rooms alike. A worn bubble 7 is sent as the text "700", which the client
// turns back into 7.
DevValue SenderKeys(DevPlayer& sender) {
    const DevValue user = PublicInfo(sender);
    // The client divides "titleId" by 100 to get the bubble.
    return {{"senderUid", sender.GameUid},
            {"senderName", user["name"]},
            {"senderPic", user["pic"]},
            {"senderPicVer", user["picVer"]},
            {"asn", user["abbr"]},
            {"vip", user["vip"]},
            {"officer", user["officer"]},
            {"headBorderId", Worn(sender, EnumPersonalCategory::ChatHead)},
            {"titleId", std::to_string(Worn(sender, EnumPersonalCategory::ChatBubble) * 100)},
            {"sendServerId", DevCrossings::KingdomOf(sender)}};
}

// "time" stays in milliseconds while "sendLocalTime" is a text in seconds: 1700000000000 gives
// "1700000000". "post", "lang" and "sendLocalTime" are defaults, which MessageIn replaces where
// the client has sent its own.
DevValue MessageFrom(DevPlayer& sender, const TalkChannel& channel, const std::string& text, int64_t time) {
    return SenderKeys(sender).With({{"type", channel.PushType},
                                    {"msg", text},
                                    {"post", 0},
                                    {"time", time},
                                    {"lang", "en"},
                                    {"sendLocalTime", std::to_string(time / 1000)}});
}

bool Hears(DevPlayer& player, EnumChannelType type, const std::string& chatId) {
    // The alliance must be looked for first, as ChatId would ask for one that the player may not
    // have. For the other channels comparing the ids is enough: a player of another kingdom has
    // another id.
    const bool isOfAlliance = type == Alliance || type == AllianceNotify;
    return (!isOfAlliance || DevAlliances::Of(player)) && ChatId(player, type) == chatId;
}

// A chat begins with the scripted messages of the neighbours who are in it. So the chat of an alliance that he has
// founded is empty at first.
DevValue& ChatOf(DevPlayer& player, const TalkChannel& channel) {
    const std::string id = ChatId(player, channel.Type);
    DevValue& chat = Chats(player.Server)[id];
    // "last" marks a chat that has begun. Without this return the scripted lines would be added
    // again on every call.
    if (chat.Has("last")) return chat;
    chat["last"] = 0;
    const DevValue script = Script(player.Server), lines = script["history"][channel.History];
    constexpr int64_t lineIntervalMs = 590'000;  // about ten minutes: so the last line is in the past
    // Six lines start 60 minutes ago and advance by 590 seconds each, which makes 59 minutes, so
    // the last is one minute old. Every line leaves ten seconds of distance to the present.
    int64_t time = player.Now() - lines.Size() * 10 * DateTime::Minute;
    for (const DevValue& line : lines) {
        DevPlayer* speaker = player.Server.FindPlayer(SpeakerOf(line));
        // Skipped before `time` advances, so a line of somebody who isn't in this chat leaves no
        // gap between the others.
        if (!speaker || !Hears(*speaker, channel.Type, id)) continue;
        const std::string text = TextOf(line);
        time += lineIntervalMs;
        // The script's translations are looked up by the text itself, so a line and its key there
        // must be spelled the same.
        AddMessage(chat, MessageFrom(*speaker, channel, text, time).With(script["translations"][text]));
        NoteVisit(*speaker, time);
    }
    return chat;
}

void SayInChannel(DevPlayer& sender, const TalkChannel& channel, const DevValue& message) {
    // ChatOf comes first so that a new chat gets its scripted lines, with the lower numbers,
    // before this message.
    DevValue& chat = ChatOf(sender, channel);
    AddMessage(chat, message);
    NoteVisit(sender, sender.Now());
    const std::string id = ChatId(sender, channel.Type);
    // Pushes the stored message rather than `message`, because AddMessage numbers its own copy and
    // the client needs "seqId". The sender hears his own channel, so he gets the push as well.
    sender.Server.Push(channel.Push, *std::prev(chat["msg"].end()),
                       [&](DevPlayer& each) { return Hears(each, channel.Type, id); });
}

// An answer comes after a while, from one of the others. `channel` has the channel's "type", or the "room".
void AnswerLater(DevPlayer& player, const std::vector<std::string>& neighbours, const DevValue& channel) {
    const DevValue script = Script(player.Server)["answers"];
    DevValue& answers = player.Kept["chatAnswers"];
    const int32_t turn = answers.Int();
    answers += 1;
    // Must stay before the division by the number of neighbours. The script's "lines" need at
    // least one entry for the same reason.
    if (neighbours.empty()) return;
    DevValue answer = channel;
    answer["uid"] = neighbours[turn % neighbours.size()];
    answer["msg"] = script["lines"].At(turn % script["lines"].Size());
    // AnswerPlayer gets this event. It must expect that the neighbour has left the room or
    // alliance in the meantime.
    player.Later(secondsToAnswer, "chat.answer", answer);
}

std::vector<std::string> WhoAnswers(DevPlayer& player, EnumChannelType type) {
    std::vector<std::string> uids;
    // In an alliance any neighbour may answer. In the other channels it is those whom the script
    // names under "world", as far as they hear this chat.
    if (type == Alliance) {
        for (DevPlayer* member : DevAlliances::Players(player.Server, DevAlliances::Own(player)))
            if (member->IsNeighbour()) uids.push_back(member->GameUid);
        return uids;
    }
    const DevValue talkative = Script(player.Server)["answers"]["world"];
    const std::string id = ChatId(player, type);
    for (const DevValue& uid : talkative)
        if (DevPlayer* other = player.Server.FindPlayer(uid.Text()); other && Hears(*other, type, id))
            uids.push_back(uid.Text());
    return uids;
}

// The sentence of a shared report names only the other side: `msgarr` begins with that name.
DevValue ReportKeys(const DevValue& message) {
    if (!message.Has("reportLang")) return {};
    const std::string key = message["reportLang"].Text();
    const DevValue name =
        message["msgarr"].IsList() && message["msgarr"].Size() ? *message["msgarr"].begin() : DevValue();
    // "I attacked {0} and won!", "I attacked {0} and lost.", "My attack on {0} ended in a draw."
    const bool ofAttacker = key == "115277" || key == "115278" || key == "115283";
    // With "115277" and a `msgarr` that begins with "Wolf" this gives "reportDef": "Wolf". Any
    // other key is taken as the defender's sentence and gives "reportAtt". An empty or absent
    // `msgarr` leaves the name none.
    return {{ofAttacker ? "reportDef" : "reportAtt", name}};
}

// Returns none if he isn't banned.
DevValue RefusalOfBanned(DevPlayer& player, const char* code, const char* key) {
    const int64_t end = player.Kept[key].Long();
    // The refusal is an ordinary reply with an "errorCode", not an exception, so that it can also
    // carry the end of the ban. An end equal to the present is no ban any more, which is how
    // "chat.unban" works.
    return end > player.Now() ? DevValue{{"errorCode", code}, {key, end}} : DevValue();
}

// His alliance looks for members, and a neighbour without an alliance reads it.
void CallForMembers(DevPlayer& player, DevValue& message) {
    // The right comes before the price, so somebody without it pays nothing. The alliance's uid
    // goes into the message itself, so this has to run before the message is stored.
    message["allianceId"] = DevAlliances::OwnWithRight(player, EnumAllianceAuthority::SendRecruitmentMsg)["uid"];
    player.Take({{EnumRewardType::R_GOLD, player["dataConfig"]["invite_cost"]["k1"].Int()}});
    player.PushPurse();
    player.Later(20, "alliance.attracts");
}

// Once a day he can greet his alliance.
void CheckIn(DevPlayer& player) {
    // The mark is the midnight at which it expires. From that moment on he can greet again, and
    // nothing has to be reset. The login handler sends the same comparison as "al_check_in".
    if (player.Kept["checkedInUntil"].Long() > player.Now()) throw DevError("chat_error_closed");
    player.Kept["checkedInUntil"] = player.NextMidnight();
}

DevValue MessageIn(DevPlayer& player, const TalkChannel& channel, Body body) {
    DevValue message = MessageFrom(player, channel, body.EnsureGetUtfString("msg"), player.Now());
    // Keys that the client leaves out keep the defaults of MessageFrom. "time" isn't among them,
    // so the order of messages follows the server's clock, whatever the client sends.
    for (const char* key :
         {"post", "sendLocalTime", "lang", "dialog", "msgarr", "reportUid", "reportLang", "sw_item", "point_id"})
        if (const SFSValue value = body.GetData(key)) message[key] = value;
    // Comes after the copying, since it reads "reportLang" and "msgarr" from the message.
    return message.Merge(ReportKeys(message));
}

DevServer::Handler TalkingIn(const TalkChannel& channel) {
    // Everything that can refuse a message stands before SayInChannel: the ban, the right to write
    // notices, the second greeting of a day, and the price of an invitation. So a refused message
    // is neither kept nor pushed.
    return [&channel](DevPlayer& player, Body body) -> DevValue {
        // "You can't write for another {0}."
        if (const DevValue refusal = RefusalOfBanned(player, "105201", "banTime"); !refusal.IsNone()) return refusal;
        if (channel.Type == AllianceNotify) DevAlliances::OwnWithRight(player, EnumAllianceAuthority::SendImportantMsg);
        if (body.EnsureGetBool("isCheckIn")) CheckIn(player);
        DevValue message = MessageIn(player, channel, body);
        if (message["post"].Int() == Chat::POST_TYPE_INVITE) CallForMembers(player, message);
        SayInChannel(player, channel, message);
        // Raised after the message was kept and pushed, so listeners can count on finding it in
        // the chat.
        player.Raise("chat.said", message);
        // Notices are for those who have the right, not for talk.
        if (message["post"].Int() == Chat::POST_TYPE_COUNTRY && channel.Type != AllianceNotify)
            AnswerLater(player, WhoAnswers(player, channel.Type), {{"type", channel.Type}});
        return {};
    };
}

// Nobody is banned from announcing here, but live servers may do that.
DevValue Announce(DevPlayer& player, Body body) {
    if (const DevValue refusal = RefusalOfBanned(player, "105334", "noticeBanTime"); !refusal.IsNone()) return refusal;
    const bool withGold = body.EnsureGetBool("usePoint");
    // Costs gold with "usePoint", otherwise one horn. Below, the matching push tells the client
    // what is left of the one that was used.
    player.Take({withGold ? DevReward(EnumRewardType::R_GOLD, player["dataConfig"]["notice"]["k3"].Int())
                          : DevReward::Goods(ItemIds::Horn, 1)});
    if (withGold)
        player.PushPurse();
    else
        player.PushItem(ItemIds::Horn);
    const TalkChannel& world = TalkChannelOf(Country);
    // The message goes through the country channel and differs from talk by its "post". No answer
    // is arranged for it.
    SayInChannel(player, world,
                 MessageFrom(player, world, body.EnsureGetUtfString("msg"), player.Now())
                     .With({{"post", Chat::POST_TYPE_NOTICE}, {"sendLocalTime", body.GetData("sendLocalTime")}}));
    return {};
}

// ---- earlier messages ----

// The newest ones, or those of a span.
DevValue MessagesBetween(const DevValue& chat, int32_t from, int32_t to) {
    // Both ends belong to the span. If it holds more than 50 messages, the oldest are dropped: 1
    // to 200 gives 151 to 200.
    DevValue messages = DevValue::List();
    for (const DevValue& message : chat["msg"])
        if (const int32_t messageId = message["seqId"].Int(); messageId >= from && messageId <= to)
            messages.Add(message);
    while (messages.Size() > maxTold) messages.RemoveWhere("seqId", (*messages.begin())["seqId"]);
    return messages;
}

// "params" has an entry for each channel: its id, the newest message that the player has, and its type.
DevValue TellNews(DevPlayer& player, Body body) {
    DevValue rooms = DevValue::List();
    const std::string params = body.EnsureGetUtfString("params");
    for (std::string_view entry : Split(params, ',')) {
        const std::vector<std::string_view> parts = Split(entry, '|');
        // An entry without exactly three parts, or with a type that isn't a number, gets -1, for
        // which the table has no channel. So one bad entry is passed over and the rest are still
        // told.
        const int32_t type = parts.size() == 3 ? ParseNumber<int32_t>(parts[2]).value_or(-1) : -1;
        const auto channel = std::ranges::find(talkChannels, static_cast<EnumChannelType>(type), &TalkChannel::Type);
        if (channel == std::end(talkChannels) || channel->GetAll) continue;
        // Read after the check above, which leaves entries of three parts. Unreadable text counts
        // as 0 and so brings the newest messages that are kept.
        const int32_t newest = NumberOrZero(parts[1]);
        // The chat is found by the type and the player himself. The id from the client is sent
        // back unchanged and chooses nothing.
        const DevValue& chat = ChatOf(player, *channel);
        rooms.Add({{"type", type}, {"id", parts[0]}, {"msg", MessagesBetween(chat, newest + 1, INT32_MAX)}});
    }
    return {{"rooms", rooms}};
}

// ---- rooms: a chat with its "id", "name", "founder", "createtime" and "members" ----

DevValue& RoomById(DevPlayer& player, const std::string& id) {
    DevValue& chats = Chats(player.Server);
    // Channels, boards and rooms lie side by side in "chats", and "founder" tells a room from the
    // others: "k3" is refused here. `Has` comes first because indexing would make an entry for an
    // unknown id.
    if (!chats.Has(id) || !chats[id].Has("founder")) throw DevError("RNE0001");    // "This group no longer exists."
    if (!chats[id]["members"].Contains(player.GameUid)) throw DevError("CE0001");  // "You are no longer a member of..."
    return chats[id];
}

// Some members are known only to their alliances: he can write to them, but they never answer. Of those who have left
// these since, the room's own lines tell the name.
DevValue MemberOf(DevServer& server, const DevValue& room, const std::string& uid) {
    if (const DevValue user = PublicInfo(server, uid); !user.IsNone())
        return {{"uid", uid}, {"name", user["name"]}, {"picVer", user["picVer"].Int()}};
    // Somebody without public data is accepted if the room already has him. MakeRoom passes an
    // empty room, so there this throws for every unknown uid.
    if (!room["members"].Contains(uid)) throw DevError("chat_error_player");
    // Messages about making, inviting, kicking and quitting carry lists of member records, which
    // are searched for him. Once the oldest messages are gone he may not be found, and then his
    // uid serves as his name.
    for (const DevValue& message : room["msg"])
        if (const DevValue* member = message["body"]["msg"].Find("uid", uid)) return *member;
    return {{"uid", uid}, {"name", uid}};
}

DevValue MemberRecords(DevServer& server, const DevValue& room, const std::vector<std::string>& uids) {
    DevValue members = DevValue::List();
    // One unknown uid throws for the whole list. Callers therefore gather the records before they
    // change a room, and a failed request leaves it as it was.
    for (const std::string& uid : uids) members.Add(MemberOf(server, room, uid));
    return members;
}

// Rooms write times in seconds, and numbers as texts.
void SayInRoom(DevPlayer& sender, DevValue& room, const DevValue& content, Body body = {}) {
    const std::string now = std::to_string(sender.Now() / 1000);
    DevValue message = SenderKeys(sender).With({{"roomId", room["id"]},
                                                {"founder", room["founder"]},
                                                {"name", room["name"]},
                                                {"time", now},
                                                {"sendLocalTime", now},
                                                {"body", content}});
    // Other callers than WriteInRoom pass no body, and then the values from above remain.
    for (const char* key : {"sendLocalTime", "msgarr"})
        if (const SFSValue value = body.GetData(key)) message[key] = value;
    AddMessage(room, message);
    DevValue& stored = *std::prev(room["msg"].end());
    // Only now can the number become a text, since AddMessage has just given it: 12 becomes "12".
    // "last" stays a number for counting on, and MessagesBetween reads the text back as a number.
    stored["seqId"] = stored["seqId"].Text();
    const DevValue members = room["members"];
    sender.Server.Push("push.chat.room.msg", stored, [&](DevPlayer& each) {
        // RemoveFromRoom takes people off the list before it speaks, so the list alone would miss
        // them. Their records in the message tell who they are.
        const bool wasJustRemoved = content["msg"].Find("uid", each.GameUid);  // he is told of that, too
        return members.Contains(each.GameUid) || wasJustRemoved;
    });
}

DevValue MakeRoom(DevPlayer& player, Body body) {
    const std::vector<std::string> uids = body.EnsureGetUtfStringArray("members");
    // Looked up before the room is made, so an unknown uid leaves no half-made room behind.
    const DevValue members = MemberRecords(player.Server, /*room=*/{}, uids);
    const std::string id = "room" + player.NewUuid();
    DevValue& room = Chats(player.Server)[id];
    // "founder" is what makes this entry a room for RoomById and TellRoomNews. "last" begins at 0,
    // so the first message gets number 1.
    room.Merge({{"id", id},
                {"name", body.EnsureGetUtfString("name")},
                {"founder", player.GameUid},
                {"createtime", static_cast<int32_t>(player.Now() / 1000)},
                {"last", 0}});
    // The members are those of the request and nobody else. The founder has to be among them,
    // because RoomById lets in members only.
    for (const std::string& uid : uids) room["members"].Add(uid);
    SayInRoom(player, room, {{"type", RoomChatType::MK}, {"msg", members}});
    return {{"id", id}, {"name", room["name"]}};
}

DevValue InviteToRoom(DevPlayer& player, Body body) {
    DevValue& room = RoomById(player, body.EnsureGetUtfString("id"));
    const std::vector<std::string> uids = body.EnsureGetUtfStringArray("members");
    const DevValue members = MemberRecords(player.Server, room, uids);
    // Somebody who is in the room already isn't added twice, though the message names everyone in
    // the request. Adding comes before speaking, so that the new members get the push too.
    for (const std::string& uid : uids)
        if (!room["members"].Contains(uid)) room["members"].Add(uid);
    SayInRoom(player, room, {{"type", RoomChatType::INVITE}, {"msg", members}});
    return {};
}

void RemoveFromRoom(DevPlayer& player, DevValue& room, RoomChatType how, const std::vector<std::string>& uids) {
    // Must come before the removal: for somebody known only to his alliance MemberOf relies on his
    // still being a member, and would throw afterwards.
    const DevValue members = MemberRecords(player.Server, room, uids);
    room["members"].RemoveIf([&](const DevValue& each) { return std::ranges::count(uids, each.Text()) > 0; });
    SayInRoom(player, room, {{"type", how}, {"msg", members}});
}

DevValue KickFromRoom(DevPlayer& player, Body body) {
    DevValue& room = RoomById(player, body.EnsureGetUtfString("id"));
    // RoomById has already refused those who aren't members, so a founder who has left can't kick
    // anybody either.
    if (room["founder"].Text() != player.GameUid) throw DevError("115272");  // "Your rank doesn't allow that."
    RemoveFromRoom(player, room, RoomChatType::KICK, body.EnsureGetUtfStringArray("members"));
    return {};
}

DevValue RenameRoom(DevPlayer& player, Body body) {
    DevValue& room = RoomById(player, body.EnsureGetUtfString("id"));
    // Set before speaking, because SayInRoom copies the room's name into the message. Any member
    // may do this, unlike kicking.
    room["name"] = body.EnsureGetUtfString("name");
    SayInRoom(player, room, {{"type", RoomChatType::NAME}, {"msg", room["name"]}});
    return {};
}

DevValue WriteInRoom(DevPlayer& player, Body body) {
    // "You can't write for another {0}."
    if (const DevValue refusal = RefusalOfBanned(player, "105201", "banTime"); !refusal.IsNone()) return refusal;
    DevValue& room = RoomById(player, body.EnsureGetUtfString("id"));
    DevValue content{{"type", RoomChatType::CHAT}};
    // These keys belong into the message's "body". "msgarr" and "sendLocalTime" belong beside it,
    // so SayInRoom takes them from the request.
    for (const char* key : {"msg", "post", "reportUid", "reportLang", "sw_item"})
        if (const SFSValue value = body.GetData(key)) content[key] = value;
    // ReportKeys gets the whole request rather than `content`, because it needs "msgarr", which
    // isn't copied there.
    SayInRoom(player, room, content.Merge(ReportKeys(DevValue(body))), body);
    std::vector<std::string> neighbours;
    for (const DevValue& uid : room["members"])
        if (const DevPlayer* member = player.Server.FindPlayer(uid.Text()); member && member->IsNeighbour())
            neighbours.push_back(uid.Text());
    // "room" instead of "type" tells AnswerPlayer where to write.
    AnswerLater(player, neighbours, {{"room", room["id"]}});
    return {};
}

DevValue TellRoomNews(DevPlayer& player, Body body) {
    DevValue rooms = DevValue::List();
    const DevValue& chats = Chats(player.Server);
    for (const std::string& id : chats.Keys()) {
        const DevValue& room = chats[id];
        // Goes through all chats and passes over channels and boards, which have no "founder".
        if (!room.Has("founder") || !room["members"].Contains(player.GameUid)) continue;
        std::vector<std::string> uids;
        for (const DevValue& uid : room["members"]) uids.push_back(uid.Text());
        DevValue newMessages = DevValue::List();
        // Both times are in seconds. Messages of the very second "t" are included, so those that
        // came later within it aren't lost. The result isn't cut to `maxTold`.
        for (const DevValue& message : room["msg"])
            if (message["time"].Long() >= body.EnsureGetInt("t")) newMessages.Add(message);
        rooms.Add(room.Only({"id", "createtime"})
                      .With({{"type", ChatRoom},
                             {"roomName", room["name"]},
                             {"members", MemberRecords(player.Server, room, uids)},
                             {"msg", newMessages}}));
    }
    return {{"rooms", rooms}};
}

void AnswerPlayer(DevPlayer& player, const DevValue& answer) {
    DevPlayer& speaker = player.Server.Player(answer["uid"].Text());
    const std::string text = answer["msg"].Text();
    if (answer.Has("room")) {
        DevValue& room = Chats(player.Server)[answer["room"].Text()];
        // He may have been kicked while he was thinking. Then he says nothing, and the turn is
        // simply lost.
        if (room["members"].Contains(speaker.GameUid))
            SayInRoom(speaker, room, {{"type", RoomChatType::CHAT}, {"msg", text}});
        return;
    }
    const TalkChannel& channel = TalkChannelOf(static_cast<EnumChannelType>(answer["type"].Int()));
    // A neighbour who has left his alliance meanwhile stays silent, too. The message goes to the
    // speaker's own chat of this type, and an event may bring "post" and "msgarr" to replace the
    // defaults. AnswerLater sets neither.
    if (channel.Type != Alliance || DevAlliances::Of(speaker))
        SayInChannel(speaker, channel,
                     MessageFrom(speaker, channel, text, player.Now()).With(answer.Only({"post", "msgarr"})));
}

// ---- boards ----

DevValue& BoardOf(DevPlayer& player, Body body) {
    DevValue* alliance = DevAlliances::Find(player.Server, body.EnsureGetUtfString("allianceId"));
    if (!alliance) throw DevError("alliance_error_gone");
    DevValue& board = Chats(player.Server)[(*alliance)["uid"].Text() + "?"];
    // Comments have no numbers, so here "msg" is the mark of a begun board, not "last" as with
    // channels. It is set even when nothing follows, so the script is tried once.
    if (board.Has("msg")) return board;
    board["msg"] = DevValue::List();
    if (alliance->Has("createtime")) return board;  // a player has founded it, and nobody has written yet
    // Each comment comes 20 minutes after the one before: the first is 40 minutes old, the second
    // 20, and the third is of this moment. A fourth would lie in the future.
    int64_t time = player.Now() - DateTime::Hour;
    const DevValue lines = Script(player.Server)["history"]["comments"];
    for (const DevValue& line : lines) {
        // The alliance's own members don't comment on their board. They are skipped before the
        // time advances.
        if ((*alliance)["members"].Find("uid", SpeakerOf(line))) continue;
        time += 20 * DateTime::Minute;
        board["msg"].Add({{"senderUid", SpeakerOf(line)}, {"message", TextOf(line)}, {"time", time}});
    }
    return board;
}

DevValue WriteComment(DevPlayer& player, Body body) {
    const DevValue* alliance = DevAlliances::Find(player.Server, body.EnsureGetUtfString("allianceId"));
    const DevValue* ownAlliance = DevAlliances::Of(player);
    // An unknown alliance hides nobody, so the request passes this check and BoardOf then throws
    // "alliance_error_gone".
    const DevValue hidden = alliance ? (*alliance)["shields"] : DevValue();
    // HideCommentsOf keeps players under "uid" and alliances under "allianceid" in one list, so
    // both are looked for. Somebody without an alliance can be hidden by his uid alone.
    if (hidden.Find("uid", player.GameUid) || (ownAlliance && hidden.Find("allianceid", (*ownAlliance)["uid"])))
        throw DevError("E100080");  // "This alliance doesn't take your comments."
    BoardOf(player, body)["msg"].Add(
        {{"senderUid", player.GameUid}, {"message", body.EnsureGetUtfString("comment")}, {"time", player.Now()}});
    return {};
}

// The first page has the newest ones.
DevValue ReadBoard(DevPlayer& player, Body body) {
    const DevValue& all = BoardOf(player, body)["msg"];
    // With 23 comments page 1 ends at 23 and has places 13 to 22, page 2 has 3 to 12, and page 3
    // has 0 to 2. Page 4 ends at -7 and is empty. Pages below 1 count as 1, and 64 bits keep a
    // huge page number from overflowing.
    const int64_t end = all.Size() - (std::max(body.EnsureGetInt("page"), 1) - int64_t{1}) * pageSize;
    DevValue page = DevValue::List();
    int32_t place = 0;
    for (const DevValue& comment : all) {
        if (place >= end - pageSize && place < end) page.Add(comment);
        ++place;
    }
    return {{"list", page}};
}

DevValue HideCommentsOf(DevPlayer& player, Body body) {
    DevValue& alliance = DevAlliances::OwnWithRight(player, EnumAllianceAuthority::HideComment);
    // The request names an alliance or a player. The player is looked for if no alliance is found,
    // and whoever is hidden already isn't added twice.
    if (const DevValue* hidden = DevAlliances::Find(player.Server, body.EnsureGetUtfString("allianceId"))) {
        if (!alliance["shields"].Find("allianceid", (*hidden)["uid"]))
            alliance["shields"].Add(hidden->Only({"abbr", "icon"})
                                        .With({{"uuid", player.NewUuid()},
                                               {"type", AllianceShieldInfo::OfAlliance},
                                               {"allianceid", (*hidden)["uid"]},
                                               {"name", (*hidden)["alliancename"]}}));
        return {};
    }
    DevPlayer* other = player.Server.FindPlayer(body.EnsureGetUtfString("playerUid"));
    if (!other) throw DevError("chat_error_player");
    if (!alliance["shields"].Find("uid", other->GameUid))
        alliance["shields"].Add({{"uuid", player.NewUuid()},
                                 {"type", AllianceShieldInfo::OfPlayer},
                                 {"uid", other->GameUid},
                                 {"abbr", (*other)["user"]["abbr"]},
                                 {"picVer", (*other)["user"]["picVer"]},
                                 {"name", (*other)["user"]["name"]}});
    return {};
}

// ---- players ----

// None: nobody has this uid.
DevValue ProfileOf(DevServer& server, const std::string& uid) {
    DevPlayer* player = server.FindPlayer(uid);
    if (!player) {  // perhaps a member whom only his alliance knows
        // This shorter record lacks "pic", "gmFlag", "officer", "headFrame" and "vipLevel". What
        // he wears and his VIP level are read from a DevPlayer, which he doesn't have.
        const DevValue member = PublicInfo(server, uid);
        if (member.IsNone()) return {};
        return member.Only({"uid", "name", "picVer", "abbr", "allianceId", "serverId", "power", "rank"});
    }
    return PublicInfo(*player)
        .Only({"name", "pic", "picVer", "gmFlag", "abbr", "allianceId", "serverId", "officer", "power"})
        .With({{"uid", uid},
               {"rank", DevAlliances::Of(*player) ? DevAlliances::Membership(*player)["rank"].Int() : 0},
               {"headFrame", Worn(*player, EnumPersonalCategory::ChatHead)},
               {"vipLevel", (*player)["user"]["vip"].Long()}});
}

DevValue TellProfiles(DevPlayer& player, Body body) {
    DevValue profiles = DevValue::List();
    constexpr int64_t aMinute = 60;  // what they write doesn't change their profiles, which are older
    // At second 1000 this gives "940". Uids that nobody has are left out below, so the reply may
    // be shorter than the request.
    const std::string changed = std::to_string(player.Now() / 1000 - aMinute);
    for (const std::string& uid : body.EnsureGetUtfStringArray("uids"))
        if (const DevValue profile = ProfileOf(player.Server, uid); !profile.IsNone())
            profiles.Add(profile.With({{"lastUpdateTime", changed}}));
    return {{"uids", profiles}};
}

DevServer::Handler Banning(int32_t seconds) {
    // Captures by value, because `seconds` is gone by the time a command arrives.
    return [=](DevPlayer& player, Body body) -> DevValue {
        constexpr int32_t moderators[] = {2, 4, 5};  // as PlayerModel::IsMod
        if (!std::ranges::count(moderators, player["user"]["gmFlag"].Int())) throw DevError("chat_error_closed");
        DevPlayer* other = player.Server.FindPlayer(body.EnsureGetUtfString("uid"));
        if (!other) throw DevError("chat_error_player");
        // "time" counts units of `seconds`: 3600 with "chat.ban" adds 3600000 milliseconds. With 0
        // the ban ends now, which RefusalOfBanned no longer counts. The 64-bit factor comes first,
        // so that long bans don't overflow.
        other->Kept["banTime"] = player.Now() + int64_t{1000} * seconds * body.EnsureGetInt("time");
        return {};
    };
}

DevValue Translate(DevPlayer& player, Body body) {
    const std::string text = body.EnsureGetUtfString("msg");
    // A text that the script doesn't know comes back unchanged, with its "id" and "seq".
    const DevValue script = Script(player.Server), known = script["translations"][text]["translationMsg"];
    return {{"id", body.GetData("id")}, {"seq", body.GetData("seq")}, {"msg", known.IsNone() ? text : known}};
}

DevValue TellSpan(DevPlayer& player, Body body) {
    const auto type = static_cast<EnumChannelType>(body.EnsureGetInt("type"));
    const DevValue& chat =
        type == ChatRoom ? RoomById(player, body.EnsureGetUtfString("id")) : ChatOf(player, TalkChannelOf(type));
    // Numbers begin at 1, so a request without "end" gets an empty list.
    return {{"msg",
             MessagesBetween(chat, body.EnsureGetUtfStringAsInt("start", 0), body.EnsureGetUtfStringAsInt("end", 0))}};
}

DevValue QuitRooms(DevPlayer& player, Body body) {
    // Read through a const reference, so that asking about an unknown room doesn't make one.
    // RoomById would throw for a room that he has left, and the remaining ones wouldn't be quit.
    const DevValue& chats = Chats(player.Server);
    // He may have left some already, when the reply was lost with the line.
    for (const std::string& id : body.EnsureGetUtfStringArray("roomids"))
        if (chats[id]["members"].Contains(player.GameUid))
            RemoveFromRoom(player, RoomById(player, id), RoomChatType::QUIT, {player.GameUid});
    return {};
}

}  // namespace

void AddChatHandlers(DevServer& server) {
    server.On("login", [](DevPlayer& player, const DevValue&) {
        player.ExtData["al_check_in"] = player.Kept["checkedInUntil"].Long() > player.Now();
        player["noticeBanTime"] = player.Kept["noticeBanTime"].Long();
    });
    server.On("chat.answer", AnswerPlayer);
    // `channel` refers to an entry of the table, not to a copy in the loop, so the handlers below
    // may keep the reference.
    for (const TalkChannel& channel : talkChannels) {
        server.Handle(channel.Command, TalkingIn(channel));
        if (channel.GetAll)
            server.Handle(channel.GetAll, [&channel](DevPlayer& player, Body) -> DevValue {
                // Asks for all numbers, and so gets the 50 newest messages.
                return {{"msg_array", MessagesBetween(ChatOf(player, channel), 0, INT32_MAX)}};
            });
    }
    server.Handle("chat.notice", Announce);
    server.Handle("chat.get.new.mails", TellNews);
    server.Handle("chat.get.by.seq", TellSpan);
    server.Handle("get.chat.news", TellRoomNews);
    server.Handle("chat.room.mk", MakeRoom);
    server.Handle("chat.room.send", WriteInRoom);
    server.Handle("chat.room.name", RenameRoom);
    server.Handle("chat.room.member.invite", InviteToRoom);
    server.Handle("chat.room.member.kick", KickFromRoom);
    server.Handle("chat.room.member.quit", [](DevPlayer& player, Body body) -> DevValue {
        RemoveFromRoom(player, RoomById(player, body.EnsureGetUtfString("id")), RoomChatType::QUIT, {player.GameUid});
        return {};
    });
    server.Handle("chat.room.member.quitmult", QuitRooms);
    server.Handle("al.comment", WriteComment);
    server.Handle("al.commentview", ReadBoard);
    server.Handle("al.comment.shield.add", HideCommentsOf);
    server.Handle("get.user.info.multi", TellProfiles);
    server.Handle("chat.ban", Banning(1));
    server.Handle("chat.unban", Banning(0));  // replaces his ban by one that ends at once
    server.Handle("chat.translate", Translate);
    server.Handle("modlang.list.get",
                  [](DevPlayer&, Body) -> DevValue { return {{"langlist", DevValue::List({{{"lang", "en"}}})}}; });
    server.Handle("mod.choose",
                  [](DevPlayer& player, Body) -> DevValue { return {{"uid", Script(player.Server)["moderator"]}}; });
}
