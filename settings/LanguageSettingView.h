#pragma once
// The languages that the client can be played in. Another one takes a new login.

#include "ui/bars/UIActionBarBaseView.h"

class LanguageSettingView : public UIActionBarBaseView {
public:
    static void Open();

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    Ref<TableView> mLanguages;
};
