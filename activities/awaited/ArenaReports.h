#pragma once
// What the mailbox shows of the arenas: their reports stand in its lists, but the events keep and count them.

#include <optional>

#include "activities/framework/GameActivity.h"
#include "engine/core/Unbuilt.h"
#include "social/mail/MailInfoModel.h"

class LadderCompetitionActivity : public GameActivity<DefaultActivityInfo> {
public:
    std::optional<int32_t> LadderRank() const { return Unbuilt(); }  // of its info model; none until that is here
    RefList<Mail::MailInfoModel> ListLadderCompetitionReports;
    void SendLadderCompetitionMailReadCommand(const std::string& uids, Callback<> callBack) { Unbuilt(); }
};
