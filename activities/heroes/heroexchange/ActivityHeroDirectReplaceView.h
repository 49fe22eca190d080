#pragma once
// The page on which a hero is replaced by the one beside him.

#include "activities/heroes/heroexchange/HeroExchange.h"
#include "activities/heroes/heroexchange/HeroExchangePage.h"
#include "ui/core/UIObject.h"

namespace HeroExchange {

class ActivityHeroDirectReplaceView : public HeroExchangePage {
public:
    ActivityHeroDirectReplaceView();

private:
    void ShowPool() override;
    std::string Tip(Ptr<const ActivityHeroDirectReplaceModel> chosen) override;
    std::string Question(const HeroCardInfo& old, const HeroCardInfo& newHero) override;
};

}  // namespace HeroExchange
