#pragma once
// A hero's three awake skills. An empty slot offers books; a filled one is raised with them, or forgotten.

#include "heroes/core/HeroCardInfo.h"
#include "ui/bars/UIActionBarBaseView.h"

class HeroAwakeHeader;
class HeroAwakeSkillDescItem;
class HeroPromotionMaterialsAdapter;
struct HeroPromotionMaterialModel;

class HeroAwakeView : public UIActionBarBaseView {
public:
    static void Open(HeroCardInfo& hero, bool isShowHeroEffect);
    void OnCLickedHelpItem() override;

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnShow() override;

    Ref<AwakeSkill> SkillAt(int32_t slot) const;
    void ShowSkills();
    void OnSlot(int32_t slot);
    void ShowLearn();
    void ShowUpgrade(const Ref<AwakeSkill>& skill);
    int64_t PickedExp() const;
    void OnMaterialChanged(Ptr<HeroPromotionMaterialModel> changed);
    void ShowProgress();
    void OnUpgrade();
    void OnForget(int32_t itemId, int32_t count);

    Ref<HeroCardInfo> mHero;
    int32_t mSelectedSlot = -1;       // the marked slot; -1: none
    Ref<AwakeSkill> mSelectedSkill;   // its skill, while that is being raised
    bool mReturnsToLearning = false;  // he left the dialog for the shop
    Ref<HeroAwakeHeader> mHeader;
    Ref<HeroAwakeSkillDescItem> mUpgradeSkill;
    Ref<HeroPromotionMaterialsAdapter> mMaterials;
    Ref<Node> mSlots, mPreview, mLearntSkills, mNothingLearnt, mUpgradePart, mBottom, mUpgradeButton;
    Ref<Slider> mBar;
    Ref<StyledText> mProgress, mLevelGain, mExpGain;
};
