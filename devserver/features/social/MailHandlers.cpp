// The mailbox: deliveries, pages, reading, rewards, keeping and deleting, and gifts.

#include "devserver/features/social/MailHandlers.h"

#include <ranges>
#include <set>

#include "config/types/ItemIds.h"
#include "devserver/DevHandlers.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "engine/core/Sort.h"
#include "engine/text/Parse.h"
#include "social/mail/MailDataProvider.h"

namespace DevMails {

namespace {

using Mail::EnumMailServerType;
using Mail::EnumMailType;
using Mail::MailDataProvider;

// Stores each player's mails in one list in lord.Kept and serves them to the client box by box. A
// mail's type leads to a channel and the channel to a box; some channels travel as one mail with
// many entries, the others as separate briefs without their long part, "full". Deliver is the way
// in: it completes a mail, stores it, pushes it and then trims its box. At login the newest page
// of each box and the counters are sent, and the commands afterwards find mails by uid or type and
// change them in place.
constexpr int32_t pageSize = 20, isRead = 1, claimed = 1;

// Holds mails of all types together, and returns a reference so that changes are kept.
DevValue& AllMails(DevPlayer& lord) { return lord.Kept["mails"]; }
EnumMailType TypeOf(const DevValue& mail) { return EnumMailType{mail["type"].Int()}; }

EnumMailServerType BoxOf(EnumMailType type) {
    return Mail::MailTypeDefines::ConvertChannelIdToServerType(Mail::MailTypeDefines::GetChannelIdByMailType(type));
}
// The channel decides the form: where this is true, pages hold the output of EntryOf instead of
// BriefOf.
bool IsSentAsOne(EnumMailType type) {
    return MailDataProvider::IsSpecMailChannel(Mail::MailTypeDefines::GetChannelIdByMailType(type));
}
// The list of entries has a different key for resource mails than for all others sent as one.
// Login and Deliver both ask here, so that their keys agree.
const char* EntriesKey(EnumMailType type) { return type == EnumMailType::MAIL_RESOURCE ? "collect" : "monster"; }

// Means a reward that is still to be claimed; an empty "ra" counts as none.
bool HasReward(const DevValue& mail) { return mail["ra"].Size() > 0 && mail["rewardStatus"].Int() != claimed; }
bool IsKept(const DevValue& mail) { return mail["save"].Int() != 0; }
bool CanBeDeleted(const DevValue& mail) { return !HasReward(mail) && !IsKept(mail); }

// ---- data for the client ----

DevValue BriefOf(const DevValue& mail) {
    // Works on a copy, because the stored mail must keep its long part and its true reward status.
    DevValue brief = mail;
    // The long part follows when the mail is read, the translation when it is asked for.
    for (const char* key : {"full", "translation"}) brief.Remove(key);
    // The client claims several at once only if those without a reward count as claimed.
    if (!HasReward(mail)) brief["rewardStatus"] = claimed;
    return brief;
}

DevValue EntryOf(const DevValue& mail) {
    // An entry is the long part itself, which lacks the mail's uid, type and time, so they are
    // added here.
    return mail["full"].With({{"uid", mail["uid"]}, {"type", mail["type"]}, {"createTime", mail["createTime"]}});
}

std::vector<const DevValue*> MailsOf(DevPlayer& lord, EnumMailServerType box) {
    // Collects pointers to the stored mails, not copies. They are meant for use before the list
    // changes.
    std::vector<const DevValue*> mails;
    for (const DevValue& mail : AllMails(lord))
        if (BoxOf(TypeOf(mail)) == box) mails.push_back(&mail);
    // Newest first: paging, the choice of the newest entry and the deletion of the oldest all
    // depend on this order.
    SortBy(mails,
           [](const DevValue* a, const DevValue* b) { return (*a)["createTime"].Long() > (*b)["createTime"].Long(); });
    return mails;
}

std::vector<DevValue> PageOf(DevPlayer& lord, EnumMailServerType box, int32_t begin, int32_t count) {
    std::vector<DevValue> page;
    const std::vector<const DevValue*> mails = MailsOf(lord, box);
    // A negative begin counts as 0, and one past the end gives an empty page. With 45 mails, begin
    // 40 and count 20 the page has 5.
    for (int32_t i = std::max(begin, 0); i < std::ssize(mails) && std::ssize(page) < count; ++i)
        page.push_back(IsSentAsOne(TypeOf(*mails[i])) ? EntryOf(*mails[i]) : BriefOf(*mails[i]));
    return page;
}

// The key is the stem of two counter names: "sys" becomes "sysT" for all mails and "sysR" for the
// unread ones.
struct BoxKey {
    EnumMailServerType box;
    const char* key;
};
// A box that isn't listed here is neither counted nor sent at login. The order is also the order
// in which the login data lists the boxes.
constexpr BoxKey boxKeys[] = {
    {EnumMailServerType::PerSys, "sys"},
    {EnumMailServerType::Studio, "studio"},
    {EnumMailServerType::Fight, "fight"},
    {EnumMailServerType::Alliance, "alliance"},
    {EnumMailServerType::FieldMonster, "fieldMonster"},
    {EnumMailServerType::Res, "res"},
    {EnumMailServerType::HeroComing, "heroComing"},
    {EnumMailServerType::Worldboss, "worldboss"},
    {EnumMailServerType::LargeMonster, "largeMonster"},
    {EnumMailServerType::Allianceboss, "allianceBoss"},
    {EnumMailServerType::ThiefBoss, "thiefBoss"},
    {EnumMailServerType::PayHistory, "payHistory"},
    {EnumMailServerType::BigSmash, "bigSmash"},
    {EnumMailServerType::Weather, "weather"},
    {EnumMailServerType::NewYearWish, "NYWBox"},
    {EnumMailServerType::NewYearWisMonster, "NYWMonster"},
    {EnumMailServerType::NewYearActive, "SFATent"},
    {EnumMailServerType::NationWar, "nationWar"},
    {EnumMailServerType::NationWarBox, "nationWarBox"},
};

int32_t UnreadOf(const std::vector<const DevValue*>& mails) {
    // Any status other than isRead counts as unread.
    return static_cast<int32_t>(
        std::ranges::count_if(mails, [](const DevValue* mail) { return (*mail)["status"].Int() != isRead; }));
}

DevValue CountMails(DevPlayer& lord) {
    DevValue counts;
    for (const BoxKey& each : boxKeys) {
        const std::vector<const DevValue*> mails = MailsOf(lord, each.box);
        counts[each.key + std::string("T")] = static_cast<int32_t>(mails.size());  // all
        counts[each.key + std::string("R")] = UnreadOf(mails);                     // unread
    }
    return counts;
}

// Fills in what Deliver would have set, for mails that came into the list without it.
void CompleteMailsOfFiles(DevPlayer& lord) {
    for (DevValue& mail : AllMails(lord)) {
        // The checks leave existing values alone, so a mail keeps the same uid and time at later
        // logins.
        if (!mail.Has("uid")) mail["uid"] = lord.NewUuid();
        if (!mail.Has("createTime")) mail["createTime"] = lord["user"]["registerTime"];  // the welcome
        // Takes the alliance's size and power once; a mail that has "fightpower" isn't updated
        // again.
        if (mail.Has("allianceId") && !mail.Has("fightpower"))
            mail.Merge(
                DevAlliances::PublicRecordOf(lord.Server, mail["allianceId"].Text()).Only({"curMember", "fightpower"}));
    }
}

// The one mail that a channel with these entries is sent as. If one entry is kept, the whole mail is, with those that
// come later.
DevValue MailOfChannel(const std::vector<DevValue>& entries, const std::vector<const DevValue*>& mails) {
    // The entries are just one page and must not be empty, while the mails are the whole box. With
    // 30 mails, 25 of them unread, it carries 20 entries but says 25 unread.
    const DevValue& newest = entries.front();
    const int32_t unread = UnreadOf(mails);
    const bool isKept = std::ranges::any_of(mails, [](const DevValue* mail) { return IsKept(*mail); });
    return {{"uid", newest["uid"]},
            {"type", TypeOf(newest)},
            {"createTime", newest["createTime"]},
            {"unread", unread},
            {"status", unread > 0 ? 0 : isRead},
            {"save", isKept ? 1 : 0},
            {EntriesKey(TypeOf(newest)), DevValue::List(entries)}};
}

// The newest mails of each channel.
void TellAtLogin(DevPlayer& lord, const DevValue&) {
    // Must come first, since the pages are sorted by createTime and the client names mails by uid.
    CompleteMailsOfFiles(lord);
    std::vector<DevValue> told;
    for (const BoxKey& each : boxKeys) {
        const std::vector<DevValue> page = PageOf(lord, each.box, 0, pageSize);
        if (page.empty()) continue;
        // The first mail decides the form for its whole box.
        if (IsSentAsOne(TypeOf(page.front())))
            told.push_back(MailOfChannel(page, MailsOf(lord, each.box)));
        else
            told.insert(told.end(), page.begin(), page.end());
    }
    // This selection is only the client's view; the full list stays in lord.Kept.
    lord["mails"] = DevValue::List(told);
    lord["mailCount"] = CountMails(lord);
}

// ---- commands ----

DevValue& MailIn(DevPlayer& lord, const SFSObject& body) {
    return AllMails(lord).Get("uid", body.EnsureGetUtfString("uid"));
}

// Each once, however often the request names it.
std::vector<DevValue*> MailsIn(DevPlayer& lord, const SFSObject& body) {
    std::vector<DevValue*> mails;
    // Uids that he has no mail for are passed over. The pointers lead into his stored list, so
    // Claim changes the mails themselves.
    const std::string uids = body.EnsureGetUtfString("uids");
    for (const std::string_view uid : Split(uids, ','))
        if (DevValue* mail = Find(lord, std::string(uid)); mail && !std::ranges::count(mails, mail))
            mails.push_back(mail);
    return mails;
}

void SetAllOfType(DevPlayer& lord, const SFSObject& body, std::string_view key, const DevValue& value) {
    // Goes by the exact mail type, not by the box.
    for (DevValue& mail : AllMails(lord))
        if (mail["type"] == DevValue(body.EnsureGetInt("type"))) mail[key] = value;
}

DevValue TellMore(DevPlayer& lord, const SFSObject& body) {
    // Here "type" is the number of a box, whereas in the chatMail commands it is the type of a
    // mail.
    const auto box = EnumMailServerType{body.EnsureGetInt("type")};
    return {{"mails", DevValue::List(PageOf(lord, box, body.EnsureGetInt("begin"), body.EnsureGetInt("num")))},
            {"mailCount", CountMails(lord)}};
}

// One of his own, or else of anybody: reports are shared.
DevValue* FindAnyMail(DevPlayer& reader, const std::string& uid) {
    if (DevValue* mail = Find(reader, uid)) return mail;
    // Searches the players one after another. If nobody has the mail the result is null, which
    // ReadMails leaves out of its answer.
    for (DevPlayer* other : reader.Server.Players())
        if (DevValue* mail = Find(*other, uid)) return mail;
    return nullptr;
}

DevValue ReadMails(DevPlayer& lord, const SFSObject& body) {
    std::vector<DevValue> result;
    // One field holds several uids, separated by '|', where the commands with "uids" use commas.
    const std::string uids = body.EnsureGetUtfString("uid");
    for (const std::string_view uid : Split(uids, '|')) {
        const DevValue* mail = uid.empty() ? nullptr : FindAnyMail(lord, std::string(uid));
        // Joins the brief and the long part into one record and adds the requested uid as "u". The
        // mail isn't marked as read here; that is left to mail.read.status.
        if (mail) result.push_back(BriefOf(*mail).With((*mail)["full"]).With({{"u", uid}}));
    }
    return {{"result", DevValue::List(result)}};
}

DevValue Claim(DevPlayer& lord, const std::vector<DevValue*>& mails) {
    // Collects the rewards of all the mails and gives them in one go. A mail with nothing to claim
    // adds none, but is marked as claimed and read like the rest.
    DevRewards rewards;
    for (DevValue* mail : mails) {
        // The reward must be looked at before the mail is marked, since HasReward is false
        // afterwards.
        if (HasReward(*mail)) Append(rewards, FromRecords((*mail)["ra"]));
        (*mail)["rewardStatus"] = claimed;
        (*mail)["status"] = isRead;
    }
    return {{"ra", lord.Give(rewards)}};
}

DevValue ClaimOne(DevPlayer& lord, const SFSObject& body) {
    DevValue& mail = MailIn(lord, body);
    // A single claim with nothing left to collect is refused, while the batch command simply skips
    // such mails.
    if (!HasReward(mail)) throw DevError("mail_error_collected");
    return Claim(lord, {&mail});
}

DevValue Keep(DevPlayer& lord, const SFSObject& body, int32_t save) {
    // The mark protects the mail from CanBeDeleted, and so from the trimming of its box too.
    MailIn(lord, body)["save"] = save;
    return {};
}

DevValue DeleteMails(DevPlayer& lord, const SFSObject& body) {
    for (const DevValue* mail : MailsIn(lord, body))
        if (CanBeDeleted(*mail)) AllMails(lord).RemoveWhere("uid", (*mail)["uid"]);
    return {};
}

// Returns the players whose uids he has chosen, or the one whose name he has typed.
std::set<std::string> RecipientsIn(DevPlayer& sender, const SFSObject& body) {
    const std::string uids = body.EnsureGetUtfString("uids"), name = body.EnsureGetUtfString("name");
    // A set, because an alliance member who is also a player here is met twice but must be paid
    // for once.
    std::set<std::string> recipients;
    const auto addIfMeant = [&](const std::string& uid, const DevValue& itsName) {
        // The typed name matters only if no uids were chosen. The sender never counts, so a gift
        // addressed to himself alone ends in the error below.
        const bool isMeant = uids.empty() ? itsName == DevValue(name) : std::ranges::count(Split(uids, ','), uid) > 0;
        if (isMeant && uid != sender.GameUid) recipients.insert(uid);
    };
    for (DevPlayer* other : sender.Server.Players()) addIfMeant(other->GameUid, (*other)["user"]["name"]);
    if (const DevValue* alliance = DevAlliances::Of(sender))  // some of its members are no players of this server
        for (const DevValue& member : (*alliance)["members"]) addIfMeant(member["uid"].Text(), member["name"]);
    if (recipients.empty()) throw DevError("block_list_no_such_player");
    return recipients;
}

DevValue SendGift(DevPlayer& lord, const SFSObject& body) {
    const auto idOf = [&](const char* key) { return body.EnsureGetUtfStringAsInt(key, 0); };
    // Comes before anything is taken, so a name that nobody has costs him nothing.
    const std::set<std::string> recipients = RecipientsIn(lord, body);
    constexpr int32_t letters[] = {ItemIds::GiftLetter, ItemIds::GiftWrapping, ItemIds::AllianceGiftLetter};
    // A count of 0 or less is raised to 1.
    const int32_t letter = idOf("consum_item"), gift = idOf("gift_item"),
                  perRecipient = std::max(body.EnsureGetInt("gift_count"), 1);
    if (!std::ranges::count(letters, letter)) throw DevError("102198");  // "You don't have enough of this item."
    // One letter serves for all, but the gift is paid per recipient: 3 recipients with 2 each cost
    // 1 letter and 6 gifts.
    lord.Take({DevReward::Goods(letter, 1), DevReward::Goods(gift, perRecipient * std::ssize(recipients))});
    // Delivery goes through the players of this server, who are the ones with a mailbox here.
    for (DevPlayer* other : lord.Server.Players())
        if (recipients.contains(other->GameUid))
            Deliver(*other, EnumMailType::MAIL_GIFT,
                    {{"title", "mail_gift_title"},
                     {"fromName", lord["user"]["name"]},
                     {"alliance", lord["user"]["abbr"]},
                     {"abbr", lord["user"]["abbr"]},
                     {"fromUid", lord.GameUid},
                     {"contents", body.EnsureGetUtfString("contents")},
                     {"ra", AsRecords({DevReward::Goods(gift, perRecipient)})}});
    // Counted after the gifts were taken, so it is what he has left.
    return {{"remainCount", static_cast<int32_t>(lord.Count(EnumRewardType::R_GOODS, gift))}};
}

// A box has a limit. The oldest mails are deleted, except those that are kept or have unclaimed rewards. A channel that
// is sent as one mail has none: the client can't be told to forget a single entry.
void ForgetOldest(DevPlayer& lord, EnumMailType type) {
    constexpr size_t maxMails = 200;
    const std::vector<const DevValue*> mails = MailsOf(lord, BoxOf(type));
    // Counts the whole box, not just the type of the new mail.
    if (mails.size() <= maxMails || IsSentAsOne(type)) return;
    std::vector<DevValue> uids;
    // Skips the 200 newest and looks at the rest. Of 203 mails the 3 oldest are checked; if one of
    // them is kept, 2 go and the box stays at 201.
    for (const DevValue* mail : mails | std::views::drop(maxMails))
        if (CanBeDeleted(*mail)) uids.push_back((*mail)["uid"]);
    if (uids.empty()) return;
    // Works from the copied uids, as the pointers in mails should not be used once the list is
    // changing.
    for (const DevValue& uid : uids) AllMails(lord).RemoveWhere("uid", uid);
    lord.Push("push.mail.delete.uuids", {{"uuids", DevValue::List(uids)}});
}

// The game's own texts are sent as keys with their arguments: "four_kings_won|3". Whole sentences are sent as they are.
bool IsTextKey(const std::string& contents) {
    // Only the part before the first '|' is checked, so arguments may contain spaces.
    // "four_kings_won|3" is a key, "Well done" is not, and a single word without a space counts as
    // a key.
    return !contents.empty() && contents.substr(0, contents.find('|')).find(' ') == std::string::npos;
}

}  // namespace

DevValue& Deliver(DevPlayer& lord, EnumMailType type, const DevValue& mail, const DevValue& full) {
    DevValue& kept = AllMails(lord).Add(mail);
    // Merged after the caller's fields, so the uid, type and time set here win over any that he
    // passed.
    kept.Merge({{"uid", lord.NewUuid()}, {"type", type}, {"createTime", lord.Now()}});
    if (!full.IsNone()) kept["full"] = full;
    const bool hasKey = type == EnumMailType::MAIL_SYSTEM && IsTextKey(kept["contents"].Text());
    // Has to be set before the brief is made, so that both the push and later pages carry it.
    if (hasKey) kept["itemIdFlag"] = 1;  // the client looks up its text
    DevValue message = BriefOf(kept);
    // Wraps the single new entry in a list under the same key as at login. For other mails the
    // long part goes along in the push only if it has content.
    if (IsSentAsOne(type))
        message[EntriesKey(type)] = DevValue::List({EntryOf(kept)});
    else if (full.Size() > 0)
        message["fightContents"] = full;
    lord.Push("push.mail", message);
    // Comes after the push, so the client hears of the new mail before it is told to drop old
    // ones.
    ForgetOldest(lord, type);
    return kept;
}

// Gives null if he has no mail with this uid, so callers must check.
DevValue* Find(DevPlayer& lord, const std::string& uid) { return AllMails(lord).Find("uid", uid); }

}  // namespace DevMails

void AddMailHandlers(DevServer& server) {
    using namespace DevMails;
    using Body = const SFSObject&;
    server.On("login", TellAtLogin);
    server.Handle("mail.get.batch", TellMore);
    server.Handle("mail.read", ReadMails);
    server.Handle("mail.read.status", [](DevPlayer& lord, Body body) -> DevValue {
        // An unknown uid is ignored here, and the answer is empty either way.
        if (DevValue* mail = Find(lord, body.EnsureGetUtfString("uid"))) (*mail)["status"] = isRead;
        return {};
    });
    server.Handle("mail.reward", ClaimOne);
    server.Handle("mail.reward.batch", [](DevPlayer& lord, Body body) { return Claim(lord, MailsIn(lord, body)); });
    server.Handle("mail.save", [](DevPlayer& lord, Body body) { return Keep(lord, body, 1); });
    server.Handle("mail.cancel.save", [](DevPlayer& lord, Body body) { return Keep(lord, body, 0); });
    // Both commands share one handler, which reads a list of uids even for a single mail.
    for (const char* command : {"mail.delete", "mail.delete.batch"}) server.Handle(command, DeleteMails);
    server.Handle("mail.translate", [](DevPlayer& lord, Body body) -> DevValue {
        const DevValue& mail = MailIn(lord, body);
        // Falls back to the original contents if the mail has no translation, under the same key
        // in the answer.
        return {{"uid", mail["uid"]}, {"contents", mail[mail.Has("translation") ? "translation" : "contents"]}};
    });
    server.Handle("mail.gift.send", SendGift);
    server.Handle("chatMail.read", [](DevPlayer& lord, Body body) -> DevValue {
        SetAllOfType(lord, body, "status", isRead);
        return {};
    });
    server.Handle("chatMail.save", [](DevPlayer& lord, Body body) -> DevValue {
        // The flag is stored as it comes; IsKept takes any value but 0 as kept.
        SetAllOfType(lord, body, "save", body.EnsureGetInt("flag"));
        return {};
    });
    server.Handle("chatMail.delete", [](DevPlayer& lord, Body body) -> DevValue {
        AllMails(lord).RemoveWhere("type", DevValue(body.EnsureGetInt("type")));
        return {};
    });
}
