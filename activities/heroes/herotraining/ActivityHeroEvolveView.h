#pragma once
// The page of "Rising Stars": a hero gets all his stars. It can also be a tab of "Hero Training".

#include "activities/heroes/herotraining/HeroSpecialTrain.h"
#include "activities/heroes/herotraining/RaiseHeroPage.h"

namespace HeroTraining {

class ActivityHeroEvolveView : public RaiseHeroPageOf<ActivityHeroEvolveActivity> {
public:
    ActivityHeroEvolveView();

private:
    bool IsTab() const override { return HeroSpecialTrainActivity::HasTab(&ActivityHeroSpecialTrainCom::StarUpOpen); }
    void AskTerms() override { mEvent->SendEvolveInfoCmd(); }
    bool IsUsedUp() const override { return mEvent->Provider.IsUsedUp(); }
    // Heroes who can have all stars and don't yet.
    bool Suits(const HeroCardInfo& hero) const override {
        return hero.GetMaxStar() >= AllStars && hero.Star() < AllStars;
    }
    std::string WhyNoFurther(const HeroCardInfo& hero) const override;
    ItemPrice PriceFor(Ptr<const HeroCardInfo> hero) const override;
    std::string Tip(Ptr<const HeroCardInfo> hero) const override;
    void ShowValues(HeroCardInfo& hero) override;
    HeroPromotionRows::Rows SkillsWithAllStars(HeroCardInfo& hero) const;
    void Raise(const HeroCardInfo& hero) override;
};

}  // namespace HeroTraining
