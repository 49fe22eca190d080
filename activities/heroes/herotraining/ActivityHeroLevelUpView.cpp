#include "activities/heroes/herotraining/ActivityHeroLevelUpView.h"

#include "engine/time/Timer.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"

namespace HeroTraining {

ActivityHeroLevelUpView::ActivityHeroLevelUpView()
    : RaiseHeroPageOf({.Title = "165271",                         // "Train"
                       .NobodySuits = "hero_special_training_3",  // "All of your heroes have reached..."
                       .UsedUp = "hero_special_training_11",      // "You have used up all trainings."
                       .Button = "165271",
                       .Effect = "E_HeroPromotionView_upgrade"}) {}

// The other pages list captured heroes, too, whom the picker then refuses.
bool ActivityHeroLevelUpView::Suits(const HeroCardInfo& hero) const {
    return WhyNoFurther(hero).empty() && !hero.IsCaptured();
}

std::string ActivityHeroLevelUpView::WhyNoFurther(const HeroCardInfo& hero) const {
    return hero.Level() < hero.Config.GetMaxLevel() ? "" : Lang::GetString("herolevel_max");
}

ItemPrice ActivityHeroLevelUpView::PriceFor(Ptr<const HeroCardInfo>) const {
    const HeroLevelUpInfoModel& info = mEvent->LevelUpInfo;
    return {.ItemId = info.ItemId, .Count = info.Cost, .Packs = PackOffers::Those(EnumIAPResType::LevelConsume)};
}

std::string ActivityHeroLevelUpView::Tip(Ptr<const HeroCardInfo> hero) const {
    const HeroLevelUpInfoModel& info = mEvent->LevelUpInfo;
    // "Up to {0} {0:training|trainings} in this...", "Up to {0} {0:training|trainings}. Each brings..."
    const char* key = mEvent->IsOnSchedule() ? "hero_special_training_7" : "hero_special_training_10";
    return hero || info.MaxNum < 1 ? "" : Lang::GetString(key, info.MaxNum, info.TotalExp);
}

// A training can raise a hero beyond the cap of his stars.
void ActivityHeroLevelUpView::ShowValues(HeroCardInfo& hero) {
    ShowBadge(mLevelBadge);
    mBadgeLevel->SetText(std::to_string(hero.Level()));
    if (const std::string why = WhyNoFurther(hero); !why.empty()) {
        mExp->ShowFull(why);
        return ShowValueRows(HeroPromotionRows::OfLevel(hero, nullptr));
    }
    const int32_t append = mEvent->LevelUpInfo.TotalExp;
    const HeroCardInfo::Upgrade gain = append > 0 ? hero.GetMaxUpgradeLevelWithAddExp(append, /*limitCurStar=*/false)
                                                  : HeroCardInfo::Upgrade{.TotalNeedExp = hero.NextLvExp};
    mExp->ShowLevel(hero, append, gain);
    const Ref<HeroCardInfo> preview = HeroCardInfo::CreatePreviewHero(hero);
    HeroPromotionRows::SetPreview(*preview, hero, hero.Star(), hero.Level() + std::max(gain.Levels, 1), hero.RankExp());
    ShowValueRows(HeroPromotionRows::OfLevel(hero, preview));
}

// The page is reset after a while, unless the player has chosen another hero.
void ActivityHeroLevelUpView::OnRaised(const Ref<HeroCardInfo>& hero) {
    constexpr double secondsUntilReset = 2;
    RaiseHeroPage::OnRaised(hero);
    ToastOf("upgrade_success");
    const auto reset = [this] {
        if (!mChosenHero) ResetInitView();
    };
    mReset = Timer::After(secondsUntilReset, {this, reset});
}

}  // namespace HeroTraining
