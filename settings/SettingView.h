#pragma once
// The list of all settings, with the server's clock and the legal pages.

#include "ui/bars/UIActionBarBaseView.h"

class SettingView : public UIActionBarBaseView {
public:
    static void Open();

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnShow() override;
    void ShowWorldTime();
    std::string LegalLinks() const;

    Ref<StyledText> mWorldTime;
    Ref<TableView> mSettings;
    Ref<UIRichText> mLegalLinks;
};
