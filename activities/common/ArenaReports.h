#pragma once
// The reports of an arena's fights. Its event keeps them, and the mailbox lists them as a channel of their own:
//
//   Ref<ArenaReports> Reports = Make<ArenaReports>(ArenaReports::Wire{
//       Mail::EnumMailType::MAIL_LADDER, "ladder.check.report.list", "ladder.read.report", "uid"});

#include <map>

#include "engine/core/Callback.h"
#include "social/mail/MailTypes.h"

class SFSObject;

namespace Mail {
class MailInfoModel;
}

class ArenaReports : public Counted {
public:
    struct Wire {
        Mail::EnumMailType Type;
        const char *List, *Read, *UidsKey;  // two commands, and where the second one has the reports' uids
        size_t FirstPage = SIZE_MAX;        // how many of a new list are shown; the mailbox asks for the others
    };

    explicit ArenaReports(const Wire& wire) : mWire(wire) {}

    RefList<Mail::MailInfoModel> ListCompetitionReports;  // that are shown, the newest first
    int32_t MailCount = 0;                                // that the server has

    bool HasList() const { return mHasList; }  // later reports are pushed
    void SendMailListCommand(Callback<> onDone, Callback<> ended = nullptr);
    // Each uid is followed by a "|". `ended` is called however the request ends; without uids there is no request.
    void SendMailReadCommand(const std::string& uids, Callback<> onDone, Callback<> ended = nullptr);
    std::string GetUnReadMails(int32_t count) const;  // uids of the next `count` that aren't shown yet
    void AddReport(SFSObject report);                 // one that was pushed

private:
    void OnList(const SFSObject& reply);
    void OnRead(const SFSObject& reply);
    Ref<Mail::MailInfoModel> Keep(SFSObject report);  // returns the known report with this uid, else this one
    void Display(const Ref<Mail::MailInfoModel>& report);

    const Wire mWire;
    bool mHasList = false;
    std::map<std::string, Ref<Mail::MailInfoModel>> mMails;
    std::vector<std::string> mReportUids;
};
