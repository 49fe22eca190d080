/*
 * Lays the skills out rank by rank and spends a free upgrade or one picked material on them. Open
 * supplies the hero before anything is drawn. A successful upgrade redraws the view, while a
 * successful reset closes it.
 */
#pragma once
// Raises the skills of the direction that a hero has chosen, with items or with others of the same kind.

#include <map>

#include "heroes/core/HeroCardInfo.h"
#include "heroes/core/skills/Skills.h"
#include "ui/bars/UIActionBarBaseView.h"

class HeroTalentPanel;
class UIRedPointDigital;

class HeroSpecializedSkillsUpgradeView : public UIActionBarBaseView {
public:
    static void Open(HeroCardInfo& hero);
    void OnCLickedHelpItem() override;

private:
    using SkillLevels = std::map<int32_t, int32_t>;

    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    RefList<SpecializedSkill> SortedSkills() const;
    ItemPresenterInfoList Materials() const;
    void RefreshView();
    void ShowSkills(const SkillLevels& before);
    void ShowMaterials();
    void Pick(const Ref<ItemPresenterInfo>& material);
    void OnUpgrade();
    void Upgrade();
    void OnUpgraded(const SkillLevels& before);
    void OnReset();
    void OnResetDone(bool isDone);

    Ref<HeroCardInfo> mHero;
    // At most one material, and null while nothing is picked. ShowMaterials clears it once the
    // material is no longer offered.
    Ref<ItemPresenterInfo> mPicked;
    Ref<HeroTalentPanel> mTalent;
    Ref<UIHotImage> mDirectionIcon;
    Ref<StyledText> mDirectionName, mTip;
    Ref<Node> mRanks;
    Ref<TableView> mMaterialCards;
    Ref<StyledButton> mUpgradeButton;
    Ref<UIRedPointDigital> mFreeCount;
};
