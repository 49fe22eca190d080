#pragma once
// The player's mail, and the windows that show it:
//
//   if (Ptr<MailSystem> mail = Systems().Mail()) mail->ShowMailListView(Mail::EnumMailChannelID::CHANNELID_FIGHT);
//
// The mailbox is its DataProvider; to send requests, include MailDataController.h.

#include "app/KelBaseSystem.h"
#include "social/mail/MailDataProvider.h"

namespace Mail {
class MailBattleReportInfoModel;
class MailDataController;
class MailMonsterReportInfoModel;
class MailResourceCollectionInfoModel;
}  // namespace Mail

class MailSystem : public KelBaseSystem {
public:
    explicit MailSystem(KelSystemManager& manager);
    bool OnInitialize(const SFSObject* data) override;
    void UpadteCriticalData(const SFSObject* data) override;
    void RenewMails(const SFSObject& data);  // after a short loss of the line: no push has told of those that came then
    void OnPreReLogin() override { DataProvider.Clear(); }

    Mail::MailDataController& DataController;
    Mail::MailDataProvider DataProvider;

    void ShowMailView();
    void ShowMailListView(Mail::EnumMailChannelID channelId);
    void ShowMailReadView(const Ref<Mail::MailInfoModel>& mail);  // in the window for its type
    void ShowWorldArenaMailReadView(const std::map<int32_t, Ref<Mail::MailBattleReportInfoModel>>& reports,
                                    int32_t curScore, int32_t addScore, int32_t isAtk, int32_t win);
    void ShowMailResourceCollectionView(const Ref<Mail::MailResourceCollectionInfoModel>& report);
    void ShowMailMonsterReportView(const Ref<Mail::MailMonsterReportInfoModel>& report);
    // Sends a gift, for one of the item that pays for it. Name and uid of a recipient may be empty.
    void ShowMailWriteView(int32_t itemId, const std::string& toName, const std::string& uid);
};
