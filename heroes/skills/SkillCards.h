#pragma once
// A skill on a card, and the alert that describes it.

#include "heroes/core/skills/Skills.h"
#include "ui/alerts/UIAlertBody.h"
#include "ui/items/ItemPresenter.h"

// The card with which an item presenter shows a skill.
class HeroSkillLargeCard : public UIItem, public IPresenterContextView {
public:
    // CardWithValue looks like NormalStyle.
    enum class EnumHeroSkillCardStyle { NormalStyle, BorderIconOnlyStyle, CardWithValue };

    void SetContext(const Ref<ItemPresenterInfo>& context) override;
    void SetCardStyle(EnumHeroSkillCardStyle style);
    void TakePresenterStyle(EnumPresenterStyle style) override;
    void SetSkillForceLock(bool isLocked);
    void SetGray(bool gray) override;
    void OnDefaultClickedHandler() override;
    void OnDefaultLongPressedHandler() override { OnDefaultClickedHandler(); }

private:
    void OnBind(Binder& node) override;
    void ShowData();

    Ref<AbsSkill> mShownSkill;
    EnumHeroSkillCardStyle mStyle = EnumHeroSkillCardStyle::NormalStyle;
    bool mIsLockForced = false;
    Ref<UIHotImage> mCardIcon, mRarity;
    Ref<StyledText> mUses, mSkillValue;
    Ref<Node> mLock, mUsesPart, mSkillValuePart;
};

// With its name, or what unlocks it. Only robots' skills are shown so now, and these have no talent to mark.
class HeroSkillCardWithName : public UIItem {
public:
    Ref<ItemPresenter> Presenter;

    void SetContext(const Ref<AbsSkill>& skill);
    void SetSkillForceLock(bool isLocked);

private:
    void OnBind(Binder& node) override;

    Ref<AbsSkill> mSkill;
    bool mIsLockForced = false;
    Ref<StyledText> mName;
    Ref<Node> mTalentMark;
};

// With its effect at each rank; of a specialised skill, at each level.
class HeroSkillInfoAlert : public UIAlertBody {
public:
    static void Open(AbsSkill& skill) { OpenAlert<HeroSkillInfoAlert>()->ShowSkill(skill); }

private:
    void OnBind(Binder& node) override;
    void ShowSkill(AbsSkill& skill);

    Ref<ItemPresenter> mSkillIcon;
    Ref<StyledText> mTitle, mDescription, mUnlockTip;
    Ref<Node> mSteps;
};
