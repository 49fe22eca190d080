#include "heroes/recruit/exchange/HeroReplacePair.h"

#include "heroes/core/rules/HeroPowerSpec.h"
#include "heroes/core/skills/HeroSkill.h"
#include "heroes/recruit/RecruitParts.h"
#include "heroes/views/HeroCardMiddle.h"

void HeroReplaceInfoItem::OnBind(Binder& node) {
    node("Info/m_nodeType", mNodeType);
    node("Info/m_nodeType/m_sprHeroType", mSprHeroType);
    node("Info/m_nodeType/mLvLbl", mLvLbl);
    node("Info/m_nodeType/m_sprRank", mSprRank);
    node("mStackStar/Star{0}", mStars, 5);
    node("Attr{0}/Value", mValues, 5);
    node("Skills/nodeSkills", mNodeSkills);
    node("Skills/nodeNotSkills", mNodeNotSkills);
    node("Stage/nodeSkills", mNodeSkillRTSs);
    node("Stage/nodeNotSkills", mNodeNotSkillRTSs);
}

void HeroReplaceInfoItem::SetData(Ptr<HeroCardInfo> hero) {
    for (int32_t i = 0; i < std::ssize(mStars); ++i) {
        mStars[i]->SetActive(!hero || i < hero->GetMaxStar());
        mStars[i]->Child(0)->SetActive(hero && i < hero->Star());
    }
    const bool isKnown = hero && hero->Skill;
    for (const Ref<Node>& part : {mNodeType, mNodeSkills, mNodeSkillRTSs}) part->SetActive(isKnown);
    for (const Ref<Node>& part : {mNodeNotSkills, mNodeNotSkillRTSs}) part->SetActive(!isKnown);
    for (const Ref<StyledText>& value : mValues) value->SetText("0");
    if (!isKnown) return;

    HeroCardHelper::ShowHeroLevel(mLvLbl, *hero);
    HeroCardHelper::ShowHeroType(mSprHeroType, *hero);
    HeroCardHelper::ShowHeroRank(mSprRank, /*stage=*/nullptr, /*bg=*/nullptr, *hero);
    const HeroRTSAttr& battle = hero->RtsAttr();
    const FormatArgument values[] = {hero->LeaderShip, battle.DamagePerSecond.Value(), battle.Blood.Value(),
                                     battle.Speed.Value(), battle.AttackRange.Value()};
    for (size_t i = 0; i < std::size(values); ++i) mValues[i]->SetText(Format("{0}", values[i]));
    constexpr float skillSize = 64;
    Recruiting::ShowCards(*this, mNodeSkills, hero->Skill->GetNormalSkill(), skillSize);
    Recruiting::ShowCards(*this, mNodeSkillRTSs, hero->Skill->GetRTSSkill(), skillSize);
}

// ---- the two ----

Ref<HeroCardInfo> HeroReplacePair::GrownLike(const HeroCardInfo& hero, int32_t specId) {
    const auto grown = Make<HeroCardInfo>(specId, EnumHeroDataSource::Others);
    grown->SetStar(hero.Star());
    grown->SetLevel(std::min(hero.Level(), grown->Config.GetMaxLevel()));
    grown->SetRankLevel(hero.RankLevel());
    return grown;
}

void HeroReplacePair::OnBind(Binder& node) {
    node("TopLayer/mNodeHero1/Card", mCardLeft)("TopLayer/mNodeHero1/mHint", mHint);
    node("TopLayer/mNodeHero1/mBtnHeroSelect", [this] { OnChoose(); });
    node("TopLayer/Middle/mBtnHeroPool", [this] { OnPool(); });
    node("TopLayer/mNodeHero2", mNodeHero2)("TopLayer/mNodeHero2/Card", mCardRight);
    node("Scroll/Viewport/Content/InfoLayer/nodeInfoLeft", mInfoItemLeft);
    node("Scroll/Viewport/Content/InfoLayer/nodeInfoRight", mInfoItemRight);
}

void HeroReplacePair::SetHeroes(Ptr<HeroCardInfo> old, Ptr<HeroCardInfo> newHero) {
    using enum EnumHeroCardMiddleStyle;
    mCardLeft->CardStyle = old ? Replace : ReplaceAdd;
    mCardLeft->SetData(old);
    mHint->SetActive(!old);
    mCardRight->CardStyle = newHero ? Replace : ReplaceUnknow;
    mCardRight->SetData(newHero);
    mInfoItemLeft->SetData(old);
    mInfoItemRight->SetData(newHero);
}

void HeroReplacePair::ShowNewHero(bool isShown) { mCardRight->SetActive(isShown); }
