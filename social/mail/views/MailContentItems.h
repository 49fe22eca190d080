#pragma once
// Parts of mails and reports: headings, the menu under them, and what a mail asks its reader to do.

#include "social/mail/MailReportBlocks.h"
#include "ui/core/UIObject.h"

namespace Mail {

class MailContentTitleItem : public UIItem {
public:
    void SetTitle(const std::string& title, const std::string& title1 = "", const std::string& title2 = "");

private:
    void OnBind(Binder& node) override;
    Ref<StyledText> mTitle, mMiddleTitle, mRightTitle;
};

// A button of the menu under a mail.
class MailMenuItem : public UIItem {
public:
    void RefreshItem(EnumMailMenuItemType type, const Ref<MailInfoModel>& mail);
    void RefreshSaveState();  // makes it the button that keeps the mail, or no longer keeps it

private:
    void OnBind(Binder& node) override;
    void OnClick();
    void AskToDelete();

    EnumMailMenuItemType mMailMenuItemType{};
    Ref<MailInfoModel> mMail;
    Ref<AdvancedImage> mIcon;
    Ref<StyledText> mCaption;
};

class MailContentBtn : public UIItem {
public:
    void Binding(const Ref<MailInfoModel>& mail, EnumMailContentBtnType type);

private:
    void OnBind(Binder& node) override;
    void OnClick();

    EnumMailContentBtnType mType{};
    Ref<MailInfoModel> mMail;
    Ref<StyledButton> mButton;
};

// An alliance invites the player, or doesn't want him.
class MailAllianceInviteOrKickItem : public UIItem {
public:
    void SetData(const Ref<MailAllianceReportInfoModel>& notice);

private:
    void OnBind(Binder& node) override;
    void ShowAllianceLanguage();
    void ShowContentAndBtn();
    void OnClickJoin();

    Ref<MailAllianceReportInfoModel> mNotice;
    Ref<AdvancedImage> mFlag, mLanguageIcon;
    Ref<Node> mLanguagePart;
    Ref<StyledText> mAllianceName, mLeader, mMembers, mLanguageTitle, mLanguage, mPower, mDescription;
    Ref<StyledButton> mJoinButton, mRejoinButton;
};

// His own alliance asks him to come nearer.
class MailAllianceInviteTeleportItem : public UIItem {
public:
    void SetData(const Ref<MailAllianceReportInfoModel>& notice);

private:
    void OnBind(Binder& node) override;

    Ref<AdvancedImage> mFlag;
    Ref<StyledText> mAllianceName, mText;
};

}  // namespace Mail
