/*
 * Declares screens that lead from one to the next: a row of the list asks for the detail screen,
 * and its upgrade button for the screen of the next level. Static Open methods create them. Those
 * for a single office also hand it over, so such a view isn't ready until Open has set its office.
 */
#pragma once
// The offices: their list, one with its seats, its next level, and what all of them give.

#include "heroes/core/behaviour/HeroBehaviorDataProviders.h"
#include "heroes/core/posts/HeroOfficer.h"
#include "ui/alerts/UIAlertBody.h"
#include "ui/bars/UIActionBarBaseView.h"

class OfficeView : public UIActionBarBaseView {
public:
    static void Open();
    void OnResume() override;

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;

    Ref<TableView> mOffices;
};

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

    // Null until Open sets it; RefreshView returns early in that case.
    Ref<HeroOfficer> mOffice;
    // Made with the view, so Open can set its officer and its function for the seated heroes at
    // once.
    Ref<HeroBehaviorOfficerDataProvider> mCandidates = Make<HeroBehaviorOfficerDataProvider>();
    Ref<UIHotImage> mOfficeIcon;
    Ref<StyledText> mName;
    Ref<Node> mHeroes, mBaseEffects, mCombinationEffects;
    Ref<IconNumberButton> mUpgradeButton;
};

// Has no OnResume of its own: it redraws when glory changes and after a rise.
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

class OfficeGainEffectView : public UIAlertBody {
public:
    static void Open() { OpenAlert<OfficeGainEffectView>(); }

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    Ref<TableView> mEffects;
    Ref<Node> mEmptyHint;
};

// The button in the top bar of the list.
class OfficeGainEffectActionBarButton : public UIItem {
    void OnBind(Binder& node) override {
        node("btnIconButton", [] { OfficeGainEffectView::Open(); });
    }
};
