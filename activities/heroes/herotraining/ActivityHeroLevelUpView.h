/*
 * Raises a hero's level for an item: the page asks for its terms, reads price, tip and previewed
 * gain from LevelUpInfo, and sends the chosen hero's UUID. Once he is raised, a timer brings the
 * page back to its empty state.
 */
#pragma once
// The tab of "Hero Training" that raises a hero's level.

#include "activities/heroes/herotraining/HeroSpecialTrain.h"
#include "activities/heroes/herotraining/RaiseHeroPage.h"

namespace HeroTraining {

class ActivityHeroLevelUpView : public RaiseHeroPageOf<HeroSpecialTrainActivity> {
public:
    ActivityHeroLevelUpView();

private:
    bool IsTab() const override { return true; }
    void AskTerms() override { mEvent->SendGetHeroSpecialTrainLevelInfoCommand(); }
    bool IsUsedUp() const override { return mEvent->LevelUpInfo.IsUsedUp(); }
    bool Suits(const HeroCardInfo& hero) const override;
    std::string WhyNoFurther(const HeroCardInfo& hero) const override;
    ItemPrice PriceFor(Ptr<const HeroCardInfo> hero) const override;
    std::string Tip(Ptr<const HeroCardInfo> hero) const override;
    void ShowValues(HeroCardInfo& hero) override;
    void Raise(const HeroCardInfo& hero) override { mEvent->SendHeroSpecialTrainLevelUpCommand(hero.UUID); }
    void OnRaised(const Ref<HeroCardInfo>& hero) override;

    // A new timer put here disposes of the one before, so two trainings in a row lead to one
    // reset.
    SerialDisposable mReset;
};

}  // namespace HeroTraining
