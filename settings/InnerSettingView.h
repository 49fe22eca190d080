#pragma once
// The preferences of the group Normal, or those about notifications: then the list begins with the group.

#include "settings/UserPreferences.h"
#include "ui/bars/UIActionBarBaseView.h"

class InnerSettingView : public UIActionBarBaseView {
public:
    InnerSettingView() { SetAsset("settingsystem"); }
    static void Open(EnumUserPreferGroup group);

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnCLickedHelpItem() override;
    void SetData(EnumUserPreferGroup group);

    Ref<TableView> mTable;
};
