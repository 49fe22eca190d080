#pragma once
// The lists of collecting mails: fights with monsters, and gatherings. More are fetched as the player scrolls.

#include "social/reports/CollectingReports.h"
#include "ui/bars/UIActionBarBaseView.h"

class RowList;

namespace Mail {

class MailMenuItem;

class CollectingMailView : public UIActionBarBaseView {
protected:
    void ShowMail(const Ref<MailInfoModel>& mail);
    void RefreshRows();

    virtual size_t EntryCount() const = 0;
    virtual void AddEntries(RowList& rows) = 0;

    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    Ref<UIHotImage> mPoster;
    Ref<Node> mBottomMenu;

private:
    void RefreshSaveButton();
    bool HasMoreOnServer() const;
    void RequestMoreMails();
    void OnEndDrag();

    Ref<MailInfoModel> mMail;  // none for an event's reports: nothing to keep, and no more to fetch
    Ref<MailMenuItem> mSaveItem;
    bool mIsRequesting = false;
    Ref<TableView> mEntries;
};

class MailMonsterReportView : public CollectingMailView {
public:
    static void Open(const Ref<MailMonsterReportInfoModel>& report);
    static void OpenSmileTreasure(const Ref<MailMonsterReportInfoModel>& report);  // of an event, not of the mailbox

private:
    size_t EntryCount() const override { return mReport->MonsterReports.size(); }
    void AddEntries(RowList& rows) override;

    Ref<MailMonsterReportInfoModel> mReport;
};

class MailResourceCollectionView : public CollectingMailView {
public:
    static void Open(const Ref<MailResourceCollectionInfoModel>& report);

private:
    size_t EntryCount() const override { return mReport->Collects.size(); }
    void AddEntries(RowList& rows) override;

    Ref<MailResourceCollectionInfoModel> mReport;
};

}  // namespace Mail
