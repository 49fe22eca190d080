/*
 * Shows two heroes side by side, each as a card above a column of stars, values and skills.
 * SetHeroes hands each hero to both his card and his column, and null gives an empty place in
 * both. Taps are passed on through OnChoose and OnPool, so the owner decides what they do.
 * PreviewReplacement makes the second hero without touching the first.
 */
#include "heroes/recruit/exchange/HeroReplacePair.h"

#include "heroes/core/rules/HeroPowerSpec.h"
#include "heroes/core/skills/HeroSkill.h"
#include "heroes/recruit/RecruitParts.h"
#include "heroes/views/HeroCardMiddle.h"

void HeroReplaceInfoItem::OnBind(Binder& node) {
    node("Info/m_nodeType", mGrades);
    node("Info/m_nodeType/m_sprHeroType", mType);
    node("Info/m_nodeType/mLvLbl", mLevel);
    node("Info/m_nodeType/m_sprRank", mRank);
    node("mStackStar/Star{0}", mStars, 5);
    // The count must match the values listed in SetData, which are assigned by index.
    node("Attr{0}/Value", mValues, 5);
    node("Skills/nodeSkills", mSkills);
    node("Skills/nodeNotSkills", mUnknownSkills);
    node("Stage/nodeSkills", mBattleSkills);
    node("Stage/nodeNotSkills", mNoBattleSkills);
}

void HeroReplaceInfoItem::SetData(Ptr<HeroCardInfo> hero) {
    for (int32_t i = 0; i < std::ssize(mStars); ++i) {
        // A hero with two of at most four stars shows four places, two of them lit, and hides the
        // fifth. Without a hero all places show, unlit.
        mStars[i]->SetActive(!hero || i < hero->GetMaxStar());
        mStars[i]->Child(0)->SetActive(hero && i < hero->Star());
    }
    // A hero without skill data keeps his stars but otherwise gets the empty column.
    const bool isKnown = hero && hero->Skill;
    for (const Ref<Node>& part : {mGrades, mSkills, mBattleSkills}) part->SetActive(isKnown);
    for (const Ref<Node>& part : {mUnknownSkills, mNoBattleSkills}) part->SetActive(!isKnown);
    // Resets what an earlier hero left behind; for an unknown one the zeros stay.
    for (const Ref<StyledText>& value : mValues) value->SetText("0");
    if (!isKnown) return;

    HeroCardHelper::ShowHeroLevel(mLevel, *hero);
    HeroCardHelper::ShowHeroType(mType, *hero);
    HeroCardHelper::ShowHeroRank(mRank, /*stage=*/nullptr, /*bg=*/nullptr, *hero);
    const HeroRTSAttr& battle = hero->RtsAttr();
    const FormatArgument values[] = {hero->LeaderShip, battle.DamagePerSecond.Value(), battle.Blood.Value(),
                                     battle.Speed.Value(), battle.AttackRange.Value()};
    for (size_t i = 0; i < std::size(values); ++i) mValues[i]->SetText(Format("{0}", values[i]));
    constexpr float skillSize = 64;
    Recruiting::ShowCards(*this, mSkills, hero->Skill->GetNormalSkill(), skillSize);
    Recruiting::ShowCards(*this, mBattleSkills, hero->Skill->GetRTSSkill(), skillSize);
}

// ---- the two ----

Ref<HeroCardInfo> HeroReplacePair::PreviewReplacement(const HeroCardInfo& hero, int32_t specId) {
    const auto replacement = Make<HeroCardInfo>(specId, EnumHeroDataSource::Others);
    replacement->SetStar(hero.Star());
    // A level of 60 becomes 50 if the new kind ends at 50. HeroReplaceView warns of this loss
    // before the exchange.
    replacement->SetLevel(std::min(hero.Level(), replacement->Config.GetMaxLevel()));
    replacement->SetRankLevel(hero.RankLevel());
    return replacement;
}

void HeroReplacePair::OnBind(Binder& node) {
    node("TopLayer/mNodeHero1/Card", mLeftCard)("TopLayer/mNodeHero1/mHint", mHint);
    // The lambda looks up OnChoose at the tap, so the owner can assign it after binding; the same
    // goes for OnPool.
    node("TopLayer/mNodeHero1/mBtnHeroSelect", [this] { OnChoose(); });
    node("TopLayer/Middle/mBtnHeroPool", [this] { OnPool(); });
    node("TopLayer/mNodeHero2", mNewHeroPlace)("TopLayer/mNodeHero2/Card", mRightCard);
    node("Scroll/Viewport/Content/InfoLayer/nodeInfoLeft", mLeftInfo);
    node("Scroll/Viewport/Content/InfoLayer/nodeInfoRight", mRightInfo);
}

void HeroReplacePair::SetHeroes(Ptr<HeroCardInfo> old, Ptr<HeroCardInfo> newHero) {
    using enum EnumHeroCardMiddleStyle;
    // The empty left card invites a choice, along with the hint; the empty right one stands for a
    // proposal that is not known.
    mLeftCard->CardStyle = old ? Replace : ReplaceAdd;
    mLeftCard->SetData(old);
    mHint->SetActive(!old);
    mRightCard->CardStyle = newHero ? Replace : ReplaceUnknow;
    mRightCard->SetData(newHero);
    mLeftInfo->SetData(old);
    mRightInfo->SetData(newHero);
}

// Hides only the card. Its place stays active, as HeroReplaceView plays an effect there meanwhile.
void HeroReplacePair::ShowNewHero(bool isShown) { mRightCard->SetActive(isShown); }
