#pragma once
// The requests and pushes of the mailbox. The subjects tell views that mails have changed.

#include <set>

#include "app/KelBaseSystem.h"
#include "engine/reactive/Subject.h"
#include "social/mail/MailInfoModel.h"

class Command;
class MailSystem;

namespace Mail {

class MailAllianceReportInfoModel;

class MailDataController : public KelSystemController<MailSystem> {
public:
    using KelSystemController::KelSystemController;

    Subject<> MailRefreshObserver;    // some have come, or changed in place
    Subject<> MailDeleteObserver;     // some were deleted
    Subject<> MailRewardAllObserver;  // the rewards of several were collected
    // The uid of the player whom a battle report shows, for each side.
    Subject<std::string> MailBattleReportPlayerChooseAtkObserver, MailBattleReportPlayerChooseDefObserver;

    // ---- fetching ----
    // Asks for the full contents of a channel's mails. The callback comes after a refusal, too; false when nothing was
    // sent, and it won't come.
    bool CheckSendReadCommand(EnumMailChannelID channelId, Callback<> onDone);
    // "mail.read". For several mails, each uid and each type is followed by "|".
    void SendMailReadCommand(const std::string& uid, const std::string& type, Callback<> onDone = nullptr);
    void SendMailReadCommand(const std::string& uid, EnumMailType type, Callback<> onDone = nullptr);
    // onEnd is called after onMails, and also if no page comes.
    void SendGetMoreMails(EnumMailChannelID channelId, int32_t begin, int32_t num, Callback<> onMails,
                          Callback<> onEnd = nullptr);
    void SendMailTranslateCommand(const Ref<MailInfoModel>& mail);
    // Reports that aren't in the mailbox: they open when they have come.
    void ViewOtherPlayerMailReport(const std::string& playerUid, const std::string& reportUid, EnumMailType mailType);
    void SendAllianceFightBulletinDetailCommand(const std::string& uuid);

    // ---- marking as read ----
    void MarkAsRead(const Ref<MailInfoModel>& mail);                 // whoever opens one of his mails calls it
    void SendMailReadStatusCommand(const Ref<MailInfoModel>& mail);  // "mail.read.status"
    // "chatMail.read", for a channel whose only mail collects reports.
    void SendMailDialogReadCommand(const Ref<MailInfoModel>& mail);

    // ---- rewards (from here on: MailActions.cpp) ----
    void SendMailRewardCommand(const Ref<MailInfoModel>& mail);
    void SendMailBatchRewardCommand(const std::vector<std::string>& listMailUids);

    // ---- keeping and deleting ----
    void SendMailSaveCommand(const Ref<MailInfoModel>& mail);
    void SendMailCancelSaveCommand(const Ref<MailInfoModel>& mail);
    void SendMailDeleteCommand(const std::string& uids);  // joined with ","
    void SendMailBatchDeleteCommand(const std::vector<std::string>& listMailUids);
    void SendMailDialogDeleteCommand(const Ref<MailInfoModel>& mail);
    // Forgets those whose deletion was never answered: the data of the login that follows name them if they still
    // exist. Only an old mail, which these data don't reach, stays away until the next full login.
    void ForgetInDeletion();

    void AcceptInvitation(const Ref<MailAllianceReportInfoModel>& notice);  // joins the alliance, and shows it

    void SendMailGiftSendCommand(const std::string& toName, int32_t consumeItem, int32_t giftItem,
                                 const std::string& contents, const std::string& uids, int32_t giftCount,
                                 Callback<> onDone);

private:
    static int32_t TypeNumber(const Ref<MailInfoModel>& mail) { return static_cast<int32_t>(mail->Type); }

    void OnLoaded() override;
    void OnReceieveMail(const SFSObject& pushed);
    void AddMail(const SFSObject& mail, EnumMailChannelID channel, const std::vector<SFSObject>& entries);
    void AddEntries(const Ref<MailInfoModel>& collecting, std::vector<SFSObject> entries);
    void CountNews(EnumMailChannelID channel, const std::vector<SFSObject>& entries);
    void OnRecieveMailDeleteUuids(const SFSObject& pushed);
    void HandleMyRewardsWithSFSObj(const SFSObject& reward);  // books them, and shows them
    void SendSave(const Ref<MailInfoModel>& mail, bool save);
    void ShowReport(const SFSObject& reply, const std::string& playerUid, const std::string& reportUid,
                    EnumMailType mailType);
    Command Deletion(const char* request, const std::string& uids);
    void Forget(const Ref<MailInfoModel>& mail);
    void ForgetDeleted(const std::vector<std::string>& uids);
    void MarkCollected(const RefList<MailInfoModel>& mails);

    std::set<std::string> mInDeletion;  // each request's uids, joined with ",", until the server has answered
};

}  // namespace Mail
