#pragma once
// One mail that has no window of its own: who sends it, what it says, what it brings and what can be done with it.

#include "social/mail/views/MailContentItems.h"
#include "social/mail/views/MailLinks.h"
#include "ui/bars/UIActionBarBaseView.h"

namespace Mail {

class MailReadView : public UIActionBarBaseView {
public:
    static void Open(const Ref<MailInfoModel>& mail);

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    void ShowView(const Ref<MailInfoModel>& mail);
    void RefreshView();     // when its full contents have come
    void RefreshHeading();  // the parts that need only the brief of a list
    void OnMailRefresh();

    void RefreshTitle();
    void RefreshSender();
    void RefreshHead();
    void RefreshPicture();
    void RefreshMenu();
    void RefreshSaveButton();
    void RefreshRewards();
    void RefreshContent();
    void RefreshReport();
    void RefreshButtons();
    void ShowPoster(const std::string& name);
    template <class ITEM, class MAIL>
    void AddReport();  // replaces sender and text
    void OnLinkClicked(const std::string& name);

    Ref<MailInfoModel> mMail;
    LinkedText mLinks;
    Ref<MailMenuItem> mSaveItem;

    Ref<StyledText> mTitle, mTime, mSender, mSubject;
    Ref<UIHotImage> mPoster, mPicture;
    Ref<Node> mSenderPart, mReport, mRewards, mButtons, mBottomMenu;
    Ref<AdvancedImage> mDefaultHead;
    Ref<UIPlayerHead> mPlayerHead;
    Ref<UIRichText> mText;
};

}  // namespace Mail
