/*
 * Shows a hero's talent in two places, both filled from the config line that HeroSkill returns: a
 * panel that is part of another view, and an alert. Without a config line the panel hides itself,
 * whereas the alert still opens and explains specialisation with a default icon and texts.
 */
#include "heroes/skills/TalentViews.h"

#include "config/combat/HeroTables.h"
#include "heroes/core/HeroCardInfo.h"
#include "heroes/core/skills/HeroSkill.h"
#include "ui/ViewParts.h"
#include "ui/effects/ImageExtension.h"

void HeroTalentPanel::OnBind(Binder& node) {
    node("mSprHeroTalent", mTalentIcon)("mSprHeroTalent/mSprHeroTalentLock", mTalentLock);
    node("Texts/mLblName", mName)("Texts/mLblDesc", mDescription);
}

// `icon` is a pointer to a member of the config line, so each caller picks the icon column that
// suits its view.
void HeroTalentPanel::ShowTalent(const HeroSkill& skills, std::string_view Hero_TalentConfigLine::* icon,
                                 bool isLocked) {
    const auto talent = skills.GetHeroTalentConfig();
    SetActive(bool(talent));
    // Everything below reads `talent`, so it has to stop here; the hidden widgets keep their
    // former content.
    if (!talent) return;
    mTalentIcon->SetHotImageId(std::string((*talent).*icon));
    ImageExtension::SetGrayForUI(mTalentIcon->GetNode(), isLocked);
    mTalentLock->SetActive(isLocked);
    mName->SetText(Lang::GetString(talent->Name));
    mDescription->SetText(skills.GetHeroTalentDesc());
}

void HeroTalentSkillInfoAlert::OnBind(Binder& node) {
    node("Title/txt_Title", mTitle)("Content/m_lblDesc", mDescription);
    node("Content/mSkillIcon", mSkillIcon, [this] { CloseAlert(); });
}

void HeroTalentSkillInfoAlert::Open(HeroSkill& skills) {
    const auto talent = skills.GetHeroTalentConfig();
    const Ref<HeroTalentSkillInfoAlert> alert = OpenAlert<HeroTalentSkillInfoAlert>();
    alert->mSkillIcon->SetHotImageId(
        std::string(talent ? talent->Skill_Icon : "specialized_skill_direction_icon_default"));
    alert->mTitle->SetText(Lang::GetString(talent ? talent->Name : "specialskill_no_desc"));
    // "A five-star hero can specialise in one direction."
    alert->mDescription->SetText(talent ? skills.GetHeroTalentDesc() : Lang::GetString("specialskill_no_desc1"));
}
