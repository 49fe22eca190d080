/*
 * Previews the directions one at a time and sends the confirmed choice. SetHero fills the view,
 * ShowDirection switches the preview, and OnConfirm asks before the request whose reply reaches
 * OnDirectionChosen.
 */
#pragma once
// A hero of five stars chooses one of the directions in which it can specialise.

#include "heroes/core/HeroCardInfo.h"
#include "heroes/core/skills/Skills.h"
#include "ui/bars/UIActionBarBaseView.h"

class HeroTalentPanel;

class HeroSpecializedSkillsChooseView : public UIActionBarBaseView {
public:
    static void Open(HeroCardInfo& hero);
    void OnCLickedHelpItem() override;

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void SetHero(HeroCardInfo& hero);
    void ShowDirection(int index);
    void OnConfirm();
    void OnDirectionChosen(bool isDone);

    Ref<HeroCardInfo> mHero;
    RefList<SpecializedSkillDirection> mDirections;
    Ref<SpecializedSkillDirection> mDirection;
    // Read while a row is being filled, so it must be set before the rows are shown.
    bool mSlidesIn = false;
    Ref<HeroTalentPanel> mTalent;
    RefList<UIHotImage> mDirectionIcons;
    Ref<Node> mSelectedMark;
    Ref<StyledText> mDirectionName;
    Ref<TableView> mSkillRows;
    Ref<StyledButton> mConfirmButton;
};
