/*
 * Declares an alert whose list, details and button all follow one optional selection, redrawn
 * together by Refresh.
 */
#pragma once
// The skills that the player activates: those of planes, and the talents of heroes.

#include "ui/alerts/UIAlertBody.h"

struct AirplaneScienceSkillListDataModel {
    int32_t ItemId;
    bool IsAirplaneSkill;
};

class AirplaneScienceSkillListView : public UIAlertBody {
public:
    static void Open() { OpenAlert<AirplaneScienceSkillListView>(); }

private:
    // Must match the order of the labels given to InitTabs; another index shows the talents.
    static constexpr int32_t INDEX_TOPTAB_AIRPLANE_SKILL = 0;

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowTab(int32_t tab);
    void Refresh();
    void ShowSelected();
    void UseSelected();

    // Empty until a row is tapped, and again after each change of tab.
    std::optional<AirplaneScienceSkillListDataModel> mSelected;
    Ref<StyledTabView> mTabs;
    Ref<TableView> mSkills;
    Ref<StyledText> mDescription, mValue, mCooldown, mEffect;
    Ref<StyledButton> mConfirmButton;
};
