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
    Ref<StyledText> mLblTitle, mLblTitle1, mLblTitle2;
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
    Ref<MailInfoModel> mMailInfoModel;
    Ref<AdvancedImage> mSprMenuIcon;
    Ref<StyledText> mLblMenuText;
};

class MailContentBtn : public UIItem {
public:
    void Binding(const Ref<MailInfoModel>& mail, EnumMailContentBtnType type);

private:
    void OnBind(Binder& node) override;
    void OnClick();

    EnumMailContentBtnType mType{};
    Ref<MailInfoModel> mMailInfoModel;
    Ref<StyledButton> mBtnOperate;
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
    Ref<AdvancedImage> mSprAllianceIcon, mSprLang;
    Ref<Node> mNodeLang;
    Ref<StyledText> mLblAllianceName, mLblAllianceLeader, mLblAllianceMemberNum, mLblLangTitle, mLblLangText,
        mLblAlliancePower, mLblAllianceDesc;
    Ref<StyledButton> mBtnJoin, mBtnJoinCorps;
};

// His own alliance asks him to come nearer.
class MailAllianceInviteTeleportItem : public UIItem {
public:
    void SetData(const Ref<MailAllianceReportInfoModel>& notice);

private:
    void OnBind(Binder& node) override;

    Ref<AdvancedImage> mSprAllianceIcon;
    Ref<StyledText> mLblAllianceName, mLblMailContent;
};

}  // namespace Mail
