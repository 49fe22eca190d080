#pragma once
// The mails of one channel. More are fetched as the player scrolls; while he edits, he collects or deletes several.

#include <map>

#include "social/mail/MailInfoModel.h"
#include "ui/bars/UIActionBarBaseView.h"

namespace Mail {

class MailListCell;

class MailListView : public UIActionBarBaseView {
public:
    static void Open(EnumMailChannelID channelId);

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnShow() override;
    void OnClickedMore() override;

    void ShowView(EnumMailChannelID channelId);
    void LoadThenRefresh();  // loads the mails' full contents first
    void RefreshView();
    void ShowMails();
    void BindRow(MailListCell& row, const Ref<MailInfoModel>& mail);

    // ---- more of them ----
    bool HasMoreOnServer() const;
    void RequestMoreMails();
    void RequestMails(int32_t begin, int32_t count);
    void OnMoreMails();
    void OnEndDrag();

    // ---- several at once ----
    void SetEditMode(bool isOn);
    void OnClickSelectAll();
    // forgetsDeselected: mails whose box he has cleared are selected again, if all are.
    void RefreshSelection(bool forgetsDeselected);
    std::vector<std::string> SelectedMails() const;  // their uids. If there are none, the player is told
    void OnClickCollect();
    void OnClickDelete();
    void OnRewardsCollected();
    void OnMailsDeleted();

    EnumMailChannelID mChannel{};
    RefList<MailInfoModel> mMails;
    std::map<std::string, bool> mSelection;  // by uid; false if he has deselected it again
    bool mIsRequesting = false, mIsEditMode = false, mAreAllSelected = false;
    bool mIsLastPageEmpty = false;  // then the next one is requested only when he scrolls to the end

    Ref<TableView> mRows;
    Ref<Node> mEditBar, mEmptyHint;
    Ref<AdvancedImage> mSelectAllTick;
};

}  // namespace Mail
