#pragma once
// The page of "Skill Drill": a hero may rise by a rank.

#include "activities/heroes/herotraining/RaiseHeroPage.h"
#include "heroes/core/rules/HeroSpec.h"

namespace HeroTraining {

class ActivitySkillTrainingView : public RaiseHeroPageOf<ActivitySkillTraining> {
public:
    ActivitySkillTrainingView();

private:
    void OnInitializeComponent() override;
    void AskTerms() override { mEvent->CmdGetPanelData(); }
    bool IsUsedUp() const override { return mEvent->PanelModel.IsUsedUp(); }
    bool CheckRoom() const override { return HeroSpec::CheckPack(); }  // if the training fails, he gets another hero
    bool Suits(const HeroCardInfo& hero) const override;
    std::string WhyNoFurther(const HeroCardInfo& hero) const override;
    ItemPrice PriceFor(Ptr<const HeroCardInfo> hero) const override;
    std::string Tip(Ptr<const HeroCardInfo> hero) const override;
    void ShowValues(HeroCardInfo& hero) override;
    void Raise(const HeroCardInfo& hero) override;
    void OnRaised(const Ref<HeroCardInfo>& hero) override;
    void OnFailed(const Ref<HeroCardInfo>& hero, const Ref<HeroCardInfo>& newHero);
    void OnClickHeroPool();
};

}  // namespace HeroTraining
