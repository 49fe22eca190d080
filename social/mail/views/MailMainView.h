#pragma once
// The mailbox: its channels, with what is unread in each.

#include "ui/bars/UIActionBarBaseView.h"

namespace Mail {

class MailMainView : public UIActionBarBaseView {
public:
    static void Open();

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnShow() override;
    void RefreshView();

    Ref<Node> mGeneralChannels, mReportChannels;
};

}  // namespace Mail
