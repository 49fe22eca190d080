/*
 * Keeps the battle reports of an arena and fetches them in two steps: first the list, then the
 * details of those not yet displayed. mMails holds one model for each uid, mReportUids the order
 * of the server's last list, and ListCompetitionReports what is on display. GetUnReadMails
 * compares the last two to name what SendMailReadCommand should ask for.
 */
#include "activities/common/ArenaReports.h"

#include "engine/core/Sort.h"
#include "net/Command.h"
#include "social/mail/MailDataProvider.h"
#include "social/mail/MailInfoModel.h"

using Mail::MailInfoModel;

void ArenaReports::SendMailListCommand(Callback<> onDone, Callback<> ended) {
    const auto onList = [this](const SFSObject& reply) {
        mHasList = true;
        OnList(reply);
    };
    Command command(mWire.List);
    if (onDone || ended)
        command.Waiting();  // he is on the way to the mailbox, and can press nothing else meanwhile
    else
        command.Loading();
    command.AtFirstEnd(std::move(ended)).LeadsTo([onDone] { onDone(); }).Send({this, onList});
}

void ArenaReports::SendMailReadCommand(const std::string& uids, Callback<> onDone, Callback<> ended) {
    // With nothing to read no command is sent, and the caller goes on at once.
    if (uids.empty()) return onDone();
    const auto onRead = [this, onDone](const SFSObject& reply) {
        OnRead(reply);
        onDone();
    };
    Command(mWire.Read).PutUtfString(mWire.UidsKey, uids).Loading().Finally(ended).Send({this, onRead});
}

// Unread here means not on display yet. With a, b and c listed and b displayed, a count of 2 gives
// "a|c|" and a count of 1 gives "a|".
std::string ArenaReports::GetUnReadMails(int32_t count) const {
    std::string uids;
    for (const std::string& uid : mReportUids) {
        if (count <= 0) break;
        if (std::ranges::count(ListCompetitionReports, uid, &MailInfoModel::Uid) > 0) continue;
        uids += uid + "|";  // the server expects one after the last, too
        --count;
    }
    return uids;
}

void ArenaReports::AddReport(SFSObject report) {
    const size_t countBefore = mMails.size();
    Display(Keep(std::move(report)));
    // Grows by 1 for a new uid and by 0 for a known report or one without a uid.
    MailCount += static_cast<int32_t>(mMails.size() - countBefore);
}

// Known reports keep the details that were read. A list without pages replaces the last one, even if the reply has
// none.
void ArenaReports::OnList(const SFSObject& reply) {
    // The largest size_t stands for a list without pages.
    const bool isWhole = mWire.FirstPage == SIZE_MAX;
    if (!isWhole && !reply.ContainsKey("reports")) return;
    if (isWhole) ListCompetitionReports.clear();
    mReportUids.clear();
    size_t displayed = 0;
    for (const SFSObject& each : reply.GetSFSArray("reports").Objects()) {
        // Must be asked before Keep, which enters the uid into mMails.
        const bool isNew = !mMails.contains(each.EnsureGetUtfString("uid"));
        const Ref<MailInfoModel> report = Keep(each);
        if (!report) continue;
        mReportUids.push_back(report->Uid);
        // With a first page of 2 and five new reports, all five uids are kept and counted but two
        // are displayed. The rest wait for GetUnReadMails.
        if (displayed >= mWire.FirstPage || !(isNew || isWhole)) continue;
        Display(report);
        ++displayed;
    }
    MailCount = static_cast<int32_t>(mReportUids.size());
}

void ArenaReports::OnRead(const SFSObject& reply) {
    for (const SFSObject& each : reply.GetSFSArray("result").Objects()) {
        const auto known = mMails.find(each.EnsureGetUtfString("u"));
        if (known == mMails.end()) continue;
        // The details go in before Display, which adds the report if it isn't in the list yet.
        known->second->RefreshMail(each);
        known->second->SetMaildRead();
        Display(known->second);
    }
}

Ref<MailInfoModel> ArenaReports::Keep(SFSObject report) {
    const std::string uid = report.EnsureGetUtfString("uid");
    if (uid.empty()) return nullptr;
    // A new uid gets an empty slot here, filled below. A known one returns its model untouched, so
    // details already read survive.
    Ref<MailInfoModel>& knownReport = mMails[uid];
    if (knownReport) return knownReport;
    report.PutInt("type", static_cast<int32_t>(mWire.Type));
    knownReport = Mail::MailDataProvider::GenMailInfoModel(report, /*isReadContent=*/false, "");
    return knownReport;
}

void ArenaReports::Display(const Ref<MailInfoModel>& report) {
    if (!report) return;
    // Compares the references, not the contents. That suffices because Keep gives out the same
    // model for the same uid.
    if (std::ranges::count(ListCompetitionReports, report) == 0) ListCompetitionReports.push_back(report);
    // The minus sign puts the newest first: times 300 and 100 sort as -300 and -100.
    SortByKey(ListCompetitionReports, [](const Ref<MailInfoModel>& each) { return -each->CreateTime; });
}
