#pragma once
// Over a battle's report: each player's troops and what became of them, and the choice of a player to compare.

#include "social/reports/BattleReport.h"
#include "ui/alerts/UIAlertBody.h"

namespace Mail {

class MailBattleReportDetailView : public UIAlertBody {
public:
    static void Open(const Ref<MailBattleReportInfoModel>& report);
    static void Open(const Ref<MailBattleReportInfoModel>& report, const MailPlayerInfo& player);
    static std::vector<MailHelpReportModel> EntriesOf(MailBattleReportInfoModel& report);

private:
    void OnBind(Binder& node) override;
    void ShowView(const std::vector<MailHelpReportModel>& entries);

    Ref<TableView> mRows;
};

class MailBattleReportPlayerChooseView : public UIAlertBody {
public:
    // The side is MailDetailModel::Attackers or Defenders.
    static void Open(const RefList<MailPlayerInfo>& players, const std::string& currentUid, int32_t side);

private:
    void OnBind(Binder& node) override;
    void ShowPlayers();
    void OnClickConfirm();

    RefList<MailPlayerInfo> mPlayers;
    std::string mChosenUid;
    int32_t mSide = 0;
    Ref<TableView> mRows;
};

}  // namespace Mail
