#pragma once
// The window of one plane: the player's own, another player's or one on trial.

#include "airforce/views/PlaneItems.h"
#include "ui/bars/UIActionBarBaseView.h"

class AirplaneDetailsPanel;

// The common frame with title and model. All else is hidden until a derived view shows it.
class AirplaneInfoViewV2 : public UIActionBarBaseView {
public:
    AirplaneInfoViewV2() { SetAsset("airplanesystem/prefab/airplaneinfoviewv2.assetbundle"); }
    static bool IsOnTop();  // as any of the derived views

protected:
    void OnBind(Binder& node) override;
    void OnCreateProvider() override;
    void OnCLickedHelpItem() override;
    void ShowPlane(const Ref<AirplaneInfo>& plane);

    Ref<AirplaneInfo> mPlane;
    Ref<Node> mContent;

private:
    Ref<AirplaneStage> mStage;
};

// Adds details and tabs. Derived views decide what taps do.
class AirplaneInfoBaseView : public AirplaneInfoViewV2 {
public:
    enum E_TabType { enHeXin, enZhiNeng };  // "Crew and gear", "Skills"

    AirplaneInfoBaseView();
    void SetData(const Ref<AirplaneInfo>& plane);

protected:
    void OnBind(Binder& node) override;

    virtual void ShowButtons() {}
    virtual void OnClickBtnTech() {}
    virtual void OnClickBtnTetris() {}
    virtual void OnClickBtnUpgrade() {}
    virtual void OnClickPilotSlot(const Ref<AirplanePilotSlotInfo>& slot) = 0;
    virtual void OnClickEquipSlot(const AirplaneEquipSlotInfo& slot) = 0;
    virtual void OnClickSkill(const Ref<AfScienceModel>& science) = 0;
    virtual void OnClickPluginsPanel() {}

    Ref<Node> mBottom, mReformButton;

private:
    void ShowTab(int32_t tab);
    RefList<UIItem> MakePanels(E_TabType tab);

    Ref<AirplaneDetailsPanel> mDetails;
    Ref<StyledTabView> mTabs;
    std::array<RefList<UIItem>, 2> mPanels;  // by tab; created at the first visit
};

class MyAirplaneInfoView : public AirplaneInfoBaseView {
public:
    static void Open(const Ref<AirplaneInfo>& plane);

private:
    void OnBind(Binder& node) override;
    void ShowButtons() override;
    void OnClickBtnTech() override;
    void OnClickBtnTetris() override;
    void OnClickBtnUpgrade() override;
    void OnClickPilotSlot(const Ref<AirplanePilotSlotInfo>& slot) override;
    void OnClickEquipSlot(const AirplaneEquipSlotInfo& slot) override;
    void OnClickSkill(const Ref<AfScienceModel>& science) override;
    void OnClickPluginsPanel() override { OnClickBtnTetris(); }
    void ShowAirplaneCore();
    void OnClickAirplaneCore();
    void ShowTechPoint();

    Ref<Node> mCorePart, mCoreIcon, mCoreGlow, mCoreLock, mTechRedDot;
};

class OtherAirplaneInfoView : public AirplaneInfoBaseView {
public:
    static void Open(const Ref<AirplaneInfo>& plane);

private:
    void OnClickPilotSlot(const Ref<AirplanePilotSlotInfo>& slot) override;
    void OnClickEquipSlot(const AirplaneEquipSlotInfo& slot) override;
    void OnClickSkill(const Ref<AfScienceModel>& science) override;
};

class LimitTimeExperienceAirplaneInfoView : public OtherAirplaneInfoView {
public:
    static void Open(const Ref<AirplaneInfo>& plane);

private:
    void ShowButtons() override { mBottom->SetActive(true); }
    void OnClickBtnTech() override;
    void OnClickBtnTetris() override;
    void OnClickBtnUpgrade() override { OnClickBtnTetris(); }
};
