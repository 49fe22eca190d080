#pragma once
// The page of "Hero Rebirth". It can also be a tab of "Hero Training".

#include "activities/heroes/heroexchange/HeroExchange.h"
#include "activities/heroes/heroexchange/HeroExchangePage.h"
#include "ui/core/UIObject.h"

namespace HeroExchange {

class ActivityHeroUpgradeQualityView : public HeroExchangePage {
public:
    ActivityHeroUpgradeQualityView();

private:
    bool IsTab() const override;
    Ref<HeroCardInfo> ReplacementFor(const HeroCardInfo& hero, int32_t specId) override;
    void ShowPool() override;
    std::string Tip(Ptr<const ActivityHeroDirectReplaceModel> chosen) override;
    std::string Question(const HeroCardInfo& old, const HeroCardInfo& newHero) override;
    void OnExchanged(const Ref<HeroCardInfo>& newHero) override;

    const Ref<ActivityHeroUpgradeQualityActivity> mActivity;
};

}  // namespace HeroExchange
