/*
 * Runs the screen of a single office, which has to be entered through Open because drawing and
 * presses both depend on the office it sets.
 */
#pragma once
// One office: who sits there, and what they bring.

#include "heroes/core/behaviour/HeroBehaviorDataProviders.h"
#include "heroes/core/posts/HeroOfficer.h"
#include "ui/bars/UIActionBarBaseView.h"

class OfficeDetailView : public UIActionBarBaseView {
public:
    static void Open(HeroOfficer& officer);
    void OnResume() override;
    void OnCLickedHelpItem() override;

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void RefreshView();
    void ShowUpgradeButton();
    bool CheckOpen() const;
    void OnUpgrade();
    void OnSeat(const Ref<HeroCardInfo>& seated);
    void Replace(Ref<HeroCardInfo> old, Ref<HeroCardInfo> chosen);  // either may be none

    // Null until Open sets it; RefreshView draws nothing before then.
    Ref<HeroOfficer> mOffice;
    // Decides whom the hero change view can offer; Open gives it the office's type and a way to
    // read the current seats.
    Ref<HeroBehaviorOfficerDataProvider> mCandidates = Make<HeroBehaviorOfficerDataProvider>();
    Ref<UIHotImage> mOfficeIcon;
    Ref<StyledText> mName;
    Ref<Node> mHeroes, mBaseEffects, mCombinationEffects;
    Ref<IconNumberButton> mUpgradeButton;
};
