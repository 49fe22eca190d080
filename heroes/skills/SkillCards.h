#pragma once
// A skill on a card.

#include "engine/core/Unbuilt.h"
#include "heroes/core/skills/Skills.h"
#include "ui/items/ItemPresenter.h"
#include "ui/style/StyledText.h"

class HeroSkillCardWithName : public UIItem {
public:
    HeroSkillCardWithName() { SetAsset("herosystem"); }

    Ref<ItemPresenter> Presenter;

    void SetContext(const Ref<AbsSkill>& skill) {
        Presenter->SetContext(skill);
        Presenter->SetSize({88, 88});
        m_lblSkillName->SetText(skill->Name());
    }
    void SetSkillForceLock(bool isLocked) { Unbuilt(); }

private:
    void OnBind(Binder& node) override { node("mItemPresenter", Presenter)("m_lblSkillName", m_lblSkillName); }

    Ref<StyledText> m_lblSkillName;
};
