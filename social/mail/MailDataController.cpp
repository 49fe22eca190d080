/*
 * Carries mails between the server and the mail data provider, and keeps the provider's counts in
 * step with what arrives, is read or is deleted. A pushed mail either becomes a mail of its own or
 * hands its entries to its channel's collecting mail; both ways count it once, then the refresh
 * observers are told. Requests for contents write their replies into the provider's mails, while
 * reports of other players and alliance fights are built from the reply and shown. Marking as read
 * changes the local state at once, without waiting for the server.
 */
#include "social/mail/MailDataController.h"

#include <algorithm>

#include "activities/common/ArenaReports.h"
#include "city/items/ItemSystem.h"
#include "city/rewards/RewardController.h"
#include "net/Command.h"
#include "net/NetSystem.h"
#include "social/mail/MailSystem.h"
#include "social/reports/ReportModels.h"
#include "ui/alerts/ToastOf.h"

namespace Mail {

namespace {

using enum EnumMailType;
using enum EnumMailChannelID;

// The main screen's bubble announces these fights.
bool IsAnnounced(EnumMailType type) {
    static constexpr EnumMailType announced[] = {MAIL_ATTACK_MONSTER,       MAIL_HEROCOME_BOSS,
                                                 MAIL_NEW_WORLD_BOSS,       MAIL_LARGE_MONSTER_ATTACK,
                                                 MAIL_ALLIANCE_BOSS_ATTACK, MAIL_THIEF};
    return std::ranges::find(announced, type) != std::end(announced);
}

// Picks the toast for a report that the server no longer has; ShowReport uses it when the reply's
// result is empty.
const char* KeyOfMissing(EnumMailType type) {
    switch (type) {
        case MAIL_BATTLE_REPORT: return "115282";  // "This report no longer exists."
        case MAIL_DETECT_REPORT: return "115299";  // "This scout report no longer exists."
        default: return "AB00001";                 // "This mail no longer exists."
    }
}

}  // namespace

// ---- what the server pushes ----

void MailDataController::OnLoaded() {
    SFSClientAgent& agent = Systems().Net()->SFS();
    agent.AddPushCommandHandler("push.mail.delete.uuids", {this, &MailDataController::OnRecieveMailDeleteUuids})
        .AddTo(Disposables());
    agent.AddPushCommandHandler("push.mail", {this, &MailDataController::OnReceieveMail}).AddTo(Disposables());
}

void MailDataController::OnReceieveMail(const SFSObject& pushed) {
    if (!pushed) return;
    SFSObject mail = pushed;
    // Live servers may send the text under this name.
    if (mail.ContainsKey("contentsLocal") && !mail.ContainsKey("contents"))
        mail.PutUtfString("contents", mail.EnsureGetUtfString("contentsLocal"));

    // Some mails bring entries. If the channel has a mail that collects them, they are added to that one.
    MailDataProvider& mails = mParentSystem.DataProvider;
    // The channel is not in the push; it follows from the mail's type.
    const EnumMailChannelID channel =
        MailTypeDefines::GetChannelIdByMailType(static_cast<EnumMailType>(mail.EnsureGetInt("type")));
    const SFSArray entries = mail.GetSFSArray(mail.ContainsKey("collect") ? "collect" : "monster");
    // Null if the push has no entries, if the channel does not collect, or if it has no collecting
    // mail yet. In these cases the push is added as a mail of its own.
    const Ref<MailInfoModel> collecting =
        entries && MailDataProvider::IsSpecMailChannel(channel) ? mails.GetSpecMailByChannelID(channel) : nullptr;
    if (collecting)
        AddEntries(collecting, entries.Objects());
    else
        AddMail(mail, channel, entries.Objects());
    // Told once per push, even if all its entries were known already.
    MailRefreshObserver.OnNext();
}

void MailDataController::AddMail(const SFSObject& mail, EnumMailChannelID channel,
                                 const std::vector<SFSObject>& entries) {
    MailDataProvider& mails = mParentSystem.DataProvider;
    const std::string uid = mail.EnsureGetUtfString("uid");
    // Must come before AddMailToList, after which the uid would be found and a new mail would not
    // be counted. A mail pushed twice is thus counted, and its rewards booked, only the first
    // time.
    if (!mails.GetMailByUid(uid)) CountNews(channel, entries);
    mails.AddMailToList(mail, /*isReadContent=*/false);
    // Set after the mail is in the list, so that whoever reacts to the uid can look it up.
    if (mail.ContainsKey("fightContents")) mails.ReceiveMailUid.SetValue(uid);
}

void MailDataController::AddEntries(const Ref<MailInfoModel>& collecting, std::vector<SFSObject> entries) {
    // The predicate does the adding: AddSpecMailToList takes the entry in and returns false for
    // one that is already there. With three entries of which one is known, two stay in the vector.
    // Their rewards are booked, but the counts below rise by 1, for the push, not by 2.
    std::erase_if(entries, [&](const SFSObject& entry) { return !collecting->AddSpecMailToList(entry); });
    if (entries.empty()) return;  // all of them had come before
    CountNews(collecting->ChannelId, entries);
    collecting->SortSpecMail();
    collecting->SetMailUnRead(collecting->UnRead + 1);
    if (IsAnnounced(collecting->Type)) mParentSystem.DataProvider.ReceiveMailChannelID.SetValue(collecting->ChannelId);
}

// Counts one more mail, and books the rewards that its entries bring.
void MailDataController::CountNews(EnumMailChannelID channel, const std::vector<SFSObject>& entries) {
    // Expects only new entries, as it books their rewards without checking for repeats. AddMail
    // ensures this by the uid, AddEntries by erasing known entries first.
    MailCountModel& count = mParentSystem.DataProvider.MailCount;
    count.ChangeTotalCount(channel, +1);
    count.ChangeUnReadCount(channel, +1);
    RewardController& rewards = Systems().Item()->GetRewardController();
    for (const SFSObject& entry : entries)
        if (entry.ContainsKey("rateReward"))
            rewards.HandleMyRewardSFSAry(entry.GetSFSArray("rateReward"), EnumRewardAlertType::None);
}

// Mails whose full contents are loaded stay: he can still read them.
void MailDataController::OnRecieveMailDeleteUuids(const SFSObject& pushed) {
    bool wasHeld = false;
    for (const std::string& uid : pushed.EnsureGetUtfStringArray("uuids")) {
        const Ref<MailInfoModel> mail = mParentSystem.DataProvider.GetMailByUid(uid);
        // A uid that is not held here changes neither the list nor the counts.
        if (!mail || mail->IsReadContent) continue;
        Forget(mail);
        wasHeld = true;
    }
    if (wasHeld) MailRefreshObserver.OnNext();
}

// The unread count falls only if this mail was still unread; otherwise it was lowered when the
// mail was read.
void MailDataController::Forget(const Ref<MailInfoModel>& mail) {
    MailCountModel& count = mParentSystem.DataProvider.MailCount;
    count.ChangeTotalCount(mail->ChannelId, -1);
    if (mail->IsUnread()) count.ChangeUnReadCount(mail->ChannelId, -1);
    mParentSystem.DataProvider.RemoveMail(mail);
}

// ---- fetching ----

bool MailDataController::CheckSendReadCommand(EnumMailChannelID channelId, Callback<> onDone) {
    // Two parallel lists in which each item ends with a bar, the last one too: uids "a|b|" go with
    // types such as "3|5|". Mails whose contents are loaded are left out.
    std::string uids, types;
    for (const Ref<MailInfoModel>& mail : mParentSystem.DataProvider.GetMailsByChannelID(channelId)) {
        if (mail->IsReadContent) continue;
        uids += mail->Uid + "|";
        types += std::to_string(TypeNumber(mail)) + "|";
    }
    // False means that nothing was sent, and onDone is not called from here. A caller that waits
    // for it must check the result.
    if (uids.empty()) return false;
    if (!IsOfArena(channelId)) {
        SendMailReadCommand(uids, types, onDone);
        return true;
    }
    // Arena reports are requested by their own object, which gets the uids without the types. If
    // there is no such object, nothing is sent and the result is false.
    const Ptr<ArenaReports> reports = MailDataProvider::ReportsOfArena(channelId);
    if (reports) reports->SendMailReadCommand(uids, nullptr, onDone);
    return reports != nullptr;
}

void MailDataController::SendMailReadCommand(const std::string& uid, const std::string& type, Callback<> onDone) {
    // A reply without "result" leaves the mails as they are. onDone does not depend on that, as it
    // is handed to the command and not called here.
    const auto onReply = [this](const SFSObject& reply) {
        if (reply.ContainsKey("result")) mParentSystem.DataProvider.RefreshMails(reply.GetSFSArray("result"));
    };
    Command("mail.read")
        .PutUtfString("uid", uid)
        .PutUtfString("type", type)
        .Loading()
        .Finally(onDone)
        .Send({this, onReply});
}

void MailDataController::SendMailReadCommand(const std::string& uid, EnumMailType type, Callback<> onDone) {
    // The server wants the type's name here, and its number elsewhere.
    SendMailReadCommand(uid, EnumText(type), onDone);
}

void MailDataController::SendGetMoreMails(EnumMailChannelID channelId, int32_t begin, int32_t num, Callback<> onMails,
                                          Callback<> onEnd) {
    // onMails runs after the reply is parsed, so it finds the new mails in the provider.
    // Collecting channels have their own parser, since their replies go into the channel's
    // collecting mail.
    const auto onReply = [this, channelId, onMails](const SFSObject& reply) {
        MailDataProvider& mails = mParentSystem.DataProvider;
        if (MailDataProvider::IsSpecMailChannel(channelId))
            mails.ParseSpecMailFrom(reply);
        else
            mails.ParseFrom(reply, /*isReadContent=*/false);
        onMails();
    };
    Command command("mail.get.batch");
    // Here "type" stands for a whole channel in the server's numbering, not for the type of a mail
    // as in mail.read.
    command.Put("type", static_cast<int32_t>(MailTypeDefines::ConvertChannelIdToServerType(channelId)))
        .PutInt("begin", begin)
        .PutInt("num", num)
        .Finally(onEnd);
    if (begin == 0) command.Loading();  // further ones come while he scrolls
    command.Send({this, onReply});
}

void MailDataController::SendMailTranslateCommand(const Ref<MailInfoModel>& mail) {
    // The reply comes after this function has returned, so the lambda holds its own copy of the
    // Ref and not the caller's reference.
    const auto onReply = [this, mail](const SFSObject& reply) {
        const std::string contents = reply.EnsureGetUtfString("contents");
        // A reply for another uid, or one whose text equals the present contents, changes nothing
        // and causes no refresh.
        if (reply.EnsureGetUtfString("uid") != mail->Uid || contents == mail->Contents) return;
        mail->SetContents(contents);
        MailRefreshObserver.OnNext();
    };
    Command("mail.translate").PutUtfString("uid", mail->Uid).Waiting().Send({this, onReply});
}

void MailDataController::ViewOtherPlayerMailReport(const std::string& playerUid, const std::string& reportUid,
                                                   EnumMailType mailType) {
    const auto onReply = [=, this](const SFSObject& reply) { ShowReport(reply, playerUid, reportUid, mailType); };
    Command("mail.read")
        .PutUtfString("uid", reportUid)
        .PutUtfString("type", std::to_string(static_cast<int32_t>(mailType)))
        .LeadsOn()
        .Send({this, onReply});
}

void MailDataController::ShowReport(const SFSObject& reply, const std::string& playerUid, const std::string& reportUid,
                                    EnumMailType mailType) {
    const std::vector<SFSObject> found = reply.GetSFSArray("result").Objects();
    if (found.empty()) return ToastOf(KeyOfMissing(mailType));
    SFSObject data = found.front();
    // The type is the one that was asked for, and must be set before the data goes to RefreshMail
    // or GenMailInfoModel.
    data.PutInt("type", static_cast<int32_t>(mailType));
    // A report that is already held is refreshed and shown, so no second model with its uid
    // arises. Otherwise the model is built just for the view: nothing here adds it to a list or
    // counts it.
    if (const Ref<MailInfoModel> knownMail = mParentSystem.DataProvider.GetMailByUid(reportUid)) {
        knownMail->RefreshMail(data);
        return mParentSystem.ShowMailReadView(knownMail);
    }
    const Ref<MailInfoModel> mail = MailDataProvider::GenMailInfoModel(data, /*isReadContent=*/true, playerUid);
    if (const auto report = Cast<MailBattleReportInfoModel>(mail); report && mailType == MAIL_BATTLE_REPORT)
        report->CheckMail = true;
    mParentSystem.ShowMailReadView(mail);
}

void MailDataController::SendAllianceFightBulletinDetailCommand(const std::string& uuid) {
    const auto onReply = [this, uuid](const SFSObject& reply) {
        // The reply is made to look like a mail: type and uid are filled in from what the caller
        // knows before the model is built.
        SFSObject data = reply;
        data.PutInt("type", static_cast<int32_t>(MAIL_BATTLE_REPORT));
        data.PutUtfString("uid", uuid);
        const Ref<MailInfoModel> mail = MailDataProvider::GenMailInfoModel(data, /*isReadContent=*/true);
        if (const auto report = Cast<MailBattleReportInfoModel>(mail)) {
            report->CheckMail = true;
            report->ShareUid = report->Side(/*isReaders=*/true).User.Uid;
        }
        mParentSystem.ShowMailReadView(mail);
    };
    Command("al.fight.bulletin.detail").PutUtfString("uuid", uuid).LeadsOn().Send({this, onReply});
}

// ---- marking as read ----

void MailDataController::MarkAsRead(const Ref<MailInfoModel>& mail) {
    // Asked before SetMaildRead, which would hide that the mail was unread. Arena mails send
    // nothing to the server here.
    if (mail->IsUnread()) {
        if (!IsOfArena(mail->Type)) SendMailReadStatusCommand(mail);
        mParentSystem.DataProvider.MailCount.ChangeUnReadCount(mail->ChannelId, -1);
    }
    mail->SetMaildRead();
}

void MailDataController::SendMailReadStatusCommand(const Ref<MailInfoModel>& mail) {
    Command("mail.read.status").PutUtfString("uid", mail->Uid).PutInt("type", TypeNumber(mail)).Send();
}

// Checks both counts, as a channel's first mail has no count of its own.
void MailDataController::SendMailDialogReadCommand(const Ref<MailInfoModel>& mail) {
    MailCountModel& count = mParentSystem.DataProvider.MailCount;
    // With the mail's UnRead at 0 and the channel's count at 3, the command is still sent; only
    // when both are 0 is there nothing to do.
    if (mail->UnRead <= 0 && count.GetUnReadCount(mail->ChannelId) <= 0) return;
    Command("chatMail.read").PutInt("type", TypeNumber(mail)).Send();
    // The command names a type and no uid, so it covers the whole channel: its count goes to 0,
    // not down by 1.
    count.SetUnReadCount(mail->ChannelId, 0);
    mail->SetMaildRead();
}

}  // namespace Mail
