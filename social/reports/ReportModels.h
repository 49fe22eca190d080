#pragma once
// The reports among the mails.

#include "engine/core/Unbuilt.h"
#include "social/mail/MailReportBlocks.h"

namespace Mail {

class MailBattleReportInfoModel : public MailInfoModel {
public:
    EnumMailBattleResult ReportState{};
    bool IsAtk = false;      // the reader's side, or the sharer's, attacked
    bool CheckMail = false;  // it isn't in the player's mailbox
    Ref<MailUserModel> AtkUser, DefUser;
};

class MailDetectReportInfoModel : public MailInfoModel {};    // what a scout saw
class MailDetectedReportInfoModel : public MailInfoModel {};  // who scouted the player
class MailOccupyReportInfoModel : public MailInfoModel {};
class MailResourceCollectionInfoModel : public MailInfoModel {};

struct MailMonsterReportModel : Counted {
    EnumMailMonsterResult MonsterResult{};
    std::string GetMonsterName() const { return Unbuilt(); }
};
class MailMonsterReportInfoModel : public MailInfoModel {
public:
    RefList<MailMonsterReportModel> MonsterReports;
};

struct MailHeroModel : ISFSModel {
    std::string Sid;  // the hero's long id
    int32_t Rank = 0, RankExp = 0, SType = 0;
    std::vector<int32_t> AwakeSkillList;

    void ParseFrom(const SFSObject& data) override { Unbuilt(); }
};
struct MailDetectHeroModel : ISFSModel {
    int32_t ShowSpecid = 0, SpecId = 0, Star = 0, Level = 0, Rank = 0, SType = 0;

    void ParseFrom(const SFSObject& data) override { Unbuilt(); }
};

}  // namespace Mail
