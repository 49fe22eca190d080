/*
 * Raises one office by a level at a time; Open supplies the office that drawing and the upgrade
 * press rely on.
 */
#pragma once
// The next level of an office, which costs glory.

#include "heroes/core/posts/HeroOfficer.h"
#include "ui/bars/UIActionBarBaseView.h"

class OfficeUpgradeView : public UIActionBarBaseView {
public:
    static void Open(HeroOfficer& officer);

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void RefreshView();
    void OnUpgrade();

    Ref<HeroOfficer> mOffice;
    Ref<UIHotImage> mOfficeIcon;
    Ref<StyledText> mName;
    Ref<TableView> mGains;
    Ref<IconNumberButton> mUpgradeButton;
};
