#pragma once
// What the mailbox shows of the arenas: their reports stand in its lists, but the events keep and count them.

#include <optional>

#include "activities/framework/GameActivity.h"
#include "engine/core/Unbuilt.h"
#include "social/mail/MailInfoModel.h"

class PeakBattleActivity : public GameActivity<DefaultActivityInfo> {
public:
    struct {
        int32_t MailCount = 0;
        RefList<Mail::MailInfoModel> ListCompetitionReports;
        // Of the next so many that are listed but not loaded, each with a "|" behind it.
        std::string GetUnReadMails(int32_t count) const { return Unbuilt(); }
        void SendMailReadCommand(const std::string& uids, Callback<> callBack) { Unbuilt(); }
    } Reports;
};

class LadderCompetitionActivity : public GameActivity<DefaultActivityInfo> {
public:
    std::optional<int32_t> LadderRank() const { return Unbuilt(); }  // of its info model; none until that is here
    RefList<Mail::MailInfoModel> ListLadderCompetitionReports;
    void SendLadderCompetitionMailReadCommand(const std::string& uids, Callback<> callBack) { Unbuilt(); }
};
