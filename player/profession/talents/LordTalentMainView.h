#pragma once
// The lord's talents, a tree at a time.

#include "player/profession/talents/LordTalentTree.h"
#include "ui/bars/UIActionBarBaseView.h"

class LordTalentMainView : public UIActionBarBaseView {
public:
    static void Open();

    void OnCLickedResetItem() override;
    void OnUnloaded() override;

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnTabChanged(int32_t index);
    void ShowTree();
    Ref<SmallTalent> TakeRaisedTalent(const LordTalentMedal& medal);
    void OnClickBigTalent(const Ref<LordTalentMedal>& medal);
    void OnClickSmallTalent(const Ref<SmallTalent>& talent);
    void OnConfirmResetTalent();

    Ref<StyledTabView> mTabs;
    RefList<AdvancedImage> mTabIcons;  // of the tabs' points, in their order
    RefList<StyledText> mTabPoints;
    Ref<TableView> mMedals;
    EnumLordTalentType mShownTree{};
    Ref<SmallTalent> mUpgradedTalent;  // since the tree was shown last
    bool mGoesOnWithTutorial = false;  // when it closes
};
