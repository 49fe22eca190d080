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

    Ref<TableView> mNodeList;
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

    Ref<HeroOfficer> mOfficer;
    Ref<HeroBehaviorOfficerDataProvider> mCandidates = Make<HeroBehaviorOfficerDataProvider>();
    Ref<UIHotImage> mSprOffice;
    Ref<StyledText> mLblName;
    Ref<Node> mNodeHeros, mNodeBaseEffect, mNodeCombinationEffect;
    Ref<IconNumberButton> mBtnUpgrade;
};

class OfficeUpgradeView : public UIActionBarBaseView {
public:
    static void Open(HeroOfficer& officer);

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void RefreshView();
    void OnUpgrade();

    Ref<HeroOfficer> mOfficer;
    Ref<UIHotImage> mSprOffice;
    Ref<StyledText> mLblName;
    Ref<TableView> mNodeScroll;
    Ref<IconNumberButton> mBtnUpgrade;
};

class OfficeGainEffectView : public UIAlertBody {
public:
    static void Open() { OpenAlert<OfficeGainEffectView>(); }

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    Ref<TableView> mLayerInfoList;
    Ref<Node> mLblTip2;
};

// The button in the top bar of the list.
class OfficeGainEffectActionBarButton : public UIItem {
    void OnBind(Binder& node) override {
        node("btnIconButton", [] { OfficeGainEffectView::Open(); });
    }
};
