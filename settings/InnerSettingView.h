#pragma once
// The preferences of the group Normal, or those about notifications: then the list begins with the group.

#include "settings/preferences/UserPreference.h"
#include "ui/bars/UIActionBarBaseView.h"

class InnerSettingView : public UIActionBarBaseView {
public:
    static Ref<InnerSettingView> Open(EnumUserPreferGroup group);
    void ShowPreferences(const RefList<UserPreference>& preferences);

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnCLickedHelpItem() override;
    void ShowGroup(EnumUserPreferGroup group);

    Ref<TableView> mPreferences;
};
