#include "social/mail/MailSystem.h"

#include "engine/core/Log.h"
#include "social/mail/MailDataController.h"
#include "social/mail/MailKinds.h"
#include "social/mail/views/MailListView.h"
#include "social/mail/views/MailMainView.h"
#include "social/mail/views/MailReadView.h"
#include "social/mail/views/MailWriteView.h"
#include "social/reports/ReportModels.h"
#include "social/reports/ReportViews.h"

using namespace Mail;

MailSystem::MailSystem(KelSystemManager& manager)
    : KelBaseSystem(manager), DataController(*AddController<MailDataController>(this)) {}

// If the data contain no mails, the system stays uninitialized and takes the next data.
bool MailSystem::OnInitialize(const SFSObject* data) {
    return IsInitialized() || (data && DataProvider.ParseFrom(*data, /*isReadContent=*/false));
}

// Those that he has stay, with what was read of them: a list or report may be open.
void MailSystem::RenewMails(const SFSObject& data) {
    if (!IsInitialized() || !data.ContainsKey("mails")) return;
    DataController.ForgetInDeletion();
    DataProvider.ParseFrom(data, /*isReadContent=*/false);
}

void MailSystem::UpadteCriticalData(const SFSObject* data) {
    if (data) DataProvider.ParseFrom(*data, /*isReadContent=*/false);
}

void MailSystem::ShowMailView() { MailMainView::Open(); }

void MailSystem::ShowMailListView(EnumMailChannelID channelId) { MailListView::Open(channelId); }

void MailSystem::ShowMailWriteView(int32_t itemId, const std::string& toName, const std::string& uid) {
    MailWriteView::Open(itemId, toName, uid);
}

void MailSystem::ShowMailResourceCollectionView(const Ref<MailResourceCollectionInfoModel>& report) {
    MailResourceCollectionView::Open(report);
}

void MailSystem::ShowMailMonsterReportView(const Ref<MailMonsterReportInfoModel>& report) {
    MailMonsterReportView::Open(report);
}

void MailSystem::ShowWorldArenaMailReadView(const std::map<int32_t, Ref<MailBattleReportInfoModel>>& reports,
                                            int32_t curScore, int32_t addScore, int32_t isAtk, int32_t win) {
    // A fight has a report for each of the three teams.
    if (reports.size() == 3) MailBattleReportView::OpenWorldArena(reports, curScore, addScore, isAtk, win);
}

void MailSystem::ShowMailReadView(const Ref<MailInfoModel>& mail) {
    if (!mail) return;
    Log::Write(LogKind::Log, Format("ShowMailReadView Type: {0}, Uid: {1}", EnumText(mail->Type), mail->Uid));
    const MailWindow window = KindOf(mail->Type).Window;
    const bool isBattle = mail->Type == EnumMailType::MAIL_BATTLE_REPORT || mail->Type == EnumMailType::MAIL_BIG_SMASH;
    const bool isPlainText = isBattle && SuperWeaponNewsOf(mail->TitleId);
    if (window == MailWindow::ReadView || isPlainText) return MailReadView::Open(mail);
    const auto report = Cast<MailBattleReportInfoModel>(mail);
    if (!report || window != MailWindow::BattleReport) return;
    // Lists load the whole report before they show it. From elsewhere only its brief may be known, which would look
    // like a big loss.
    if (!report->IsReadContent && report->Atk.User.Uid.empty())
        return DataController.ViewOtherPlayerMailReport(report->ShareUid, report->Uid, report->Type);
    MailBattleReportView::Open(report);
}
