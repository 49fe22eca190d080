/*
 * Fits the common page for raising heroes to the raising of stars. It supplies the texts, the
 * price, the tip, the reason why a hero can't go further and the values on show, while the base
 * class keeps the chosen hero. Cost and limit are read from the event's Provider at each call, so
 * they follow its current data. Raise() asks the player first and lets the event send the command.
 */
#include "activities/heroes/herotraining/ActivityHeroEvolveView.h"

#include "heroes/core/skills/HeroSkill.h"
#include "heroes/views/HeroCardHelper.h"
#include "ui/ViewParts.h"

namespace HeroTraining {

ActivityHeroEvolveView::ActivityHeroEvolveView()
    : RaiseHeroPageOf({.Title = "hero_star_up_name",
                       .NobodySuits = "hero_star_up_none",
                       .UsedUp = "hero_star_up_tip3",  // "You have used up all stars that you can give."
                       .Button = "hero_star_up_name",
                       .Effect = "E_HeroPromotionView_starupgrade"}) {}

std::string ActivityHeroEvolveView::WhyNoFurther(const HeroCardInfo& hero) const {
    return hero.IsMaxStar() ? Lang::GetString("evolution_full") : "";
}

// The price is the same for all heroes, so the parameter goes unused and may be null.
ItemPrice ActivityHeroEvolveView::PriceFor(Ptr<const HeroCardInfo>) const {
    const HeroLevelUpInfoModel& info = mEvent->Provider;
    return {.ItemId = info.ItemId, .Count = info.Cost, .Packs = PackOffers::Those(EnumIAPResType::StarConsume)};
}

std::string ActivityHeroEvolveView::Tip(Ptr<const HeroCardInfo> hero) const {
    // A chosen hero takes precedence, so the limit is told just while nobody is chosen. A MaxNum
    // of 3 then speaks of three stars, and 0 leaves the tip empty.
    if (hero) return Lang::GetString("hero_star_up_skills");  // "These are the skills with five stars."
    if (mEvent->Provider.MaxNum < 1) return "";               // no limit
    const bool isForGood = HeroSpecialTrainActivity::HasTabForGood(&ActivityHeroSpecialTrainCom::StarUpOpen);
    // "Up to {0} {0:star|stars} here, for heroes...", "Up to {0} {0:star|stars} in this event..."
    const char* key = isForGood ? "hero_special_training_8" : "hero_star_up_tip1";
    return Lang::GetString(key, mEvent->Provider.MaxNum);
}

void ActivityHeroEvolveView::ShowValues(HeroCardInfo& hero) {
    constexpr float skillRowHeight = 100;
    mStarPart->SetActive(true);
    HeroCardHelper::ShowHeroLevel(mLevel, hero);
    HeroCardHelper::ShowHeroRank(mRank, mRankLevel, nullptr, hero);
    HeroCardHelper::ShowHeroStar(mStars, hero);
    // Index i belongs to star i + 1: a hero with three stars gets a glow from index 3 on, which is
    // his fourth star.
    for (int32_t i = 0; i < std::ssize(mStarGlows); ++i)
        mStarGlows[i]->SetActive(i >= hero.Star());  // marks those to gain
    ShowValueRows(SkillsWithAllStars(hero), skillRowHeight);
}

// What five stars bring: the skills that are still locked, or all skills if the hero was just raised.
HeroPromotionRows::Rows ActivityHeroEvolveView::SkillsWithAllStars(HeroCardInfo& hero) const {
    HeroPromotionRows::Rows rows;
    const auto add = [&](const Ref<AbsSkill>& skill) {
        // Changes the very object it is given, which is why the loop below passes copies.
        // Otherwise the hero's own skills would count as having all stars.
        skill->HeroStar = AllStars;
        rows.push_back({.Style = HeroPromotionInfoCellModel::EnumStyle::StarUp,
                        .SkillInfo = skill,
                        .IsRTSAttr = skill->SkillCategory == EnumSkillCategory::RTS,
                        .IsNewFlag = true,
                        .HeroInfo = &hero});
    };
    if (!hero.Skill) return rows;
    // An empty choice is the sign that the hero was just raised, so nothing is filtered then.
    for (const Ref<BaseSkill>& skill : hero.Skill->GetBaseSkill())
        if (!mChosenHero || skill->IsLocked()) add(skill->Copy());
    // Made anew for five stars and added last, whether or not a skill is locked, so a hero with
    // skills gets at least this row.
    add(SpecializedSkillDirection::CreateEmptySkillDirection(hero.Skill->GetHeroTalentId(), AllStars));
    return rows;
}

void ActivityHeroEvolveView::Raise(const HeroCardInfo& hero) {
    // The answer comes later, so the UUID is copied and no reference to the hero is kept. The
    // callback is bound to the event and not to this page.
    UIManager::CreateConfirmAlert(
        Lang::GetString("hero_star_up_confirm", hero.Name()),
        {mEvent, [event = mEvent.Raw(), uuid = hero.UUID] { event->SendEvolveUpstarCmd(uuid); }},
        Lang::GetString("confirm"));
}

}  // namespace HeroTraining
