#pragma once
// The mails of one channel. More are fetched as the player scrolls; while he edits, he collects or deletes several.

#include <map>

#include "social/mail/MailInfoModel.h"
#include "ui/bars/UIActionBarBaseView.h"

namespace Mail {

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
    void CheckRefreshView();  // once the mails' full contents are here
    void RefreshView();
    void ShowMails();

    // ---- more of them ----
    bool CheckCanRequest() const;
    void RequestMoreMails();
    void Request(int32_t begin, int32_t count);
    void OnRequestDataCallBack();
    void TableViewEndDrag();

    // ---- several at once ----
    void SetEditMode(bool isOn);
    void BtnSelectAllClicked();
    void RefreshBtnSelectAll(bool forceSetValue);
    std::vector<std::string> SelectedMails() const;  // says so when there are none
    void BtnRewardAllClicked();
    void BtnDeleteAllClicked();
    void OnMailRewardAllCallBack();
    void OnMailDeleteAllCallBack();

    EnumMailChannelID mChannelId{};
    RefList<MailInfoModel> mInfoModels;
    std::map<std::string, bool> mSelection;  // by uid; false: deselected again
    bool mIsRequesting = false, mIsEditMode = false, mIsSelectAll = false;
    bool mHasMore = true;  // false: an empty page came, and the next one waits for the player

    Ref<TableView> mInfoList;
    Ref<Node> mNodeEdit, mLblNoMail;
    Ref<AdvancedImage> mSprSelectAll;
};

}  // namespace Mail
