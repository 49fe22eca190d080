/*
 * Adapts the shared hero exchange page to the rebirth: it supplies the texts, the preview of the
 * reborn hero, the pool of possible results and the effect that follows a rebirth. Rows and the
 * number of rebirths come from the activity in mActivity. When a rebirth is done, the effect plays
 * first, and the new hero and the base class's own handling follow after it.
 */
#include "activities/heroes/heroexchange/ActivityHeroUpgradeQualityView.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/heroes/herotraining/HeroSpecialTrain.h"
#include "city/items/views/ItemViewParts.h"
#include "engine/core/Sort.h"
#include "engine/time/Timer.h"
#include "heroes/core/HeroCardInfo.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/growth/HeroAwakeSkillDataProvider.h"
#include "heroes/core/rules/HeroSortHelper.h"
#include "heroes/recruit/exchange/HeroPickers.h"
#include "heroes/recruit/exchange/HeroReplacePair.h"
#include "ui/alerts/UIAlertBody.h"

namespace HeroExchange {

ActivityHeroUpgradeQualityView::ActivityHeroUpgradeQualityView()
    : HeroExchangePage(GetActivity<ActivityHeroUpgradeQualityActivity>(),
                       {.Title = "hero_rebirth_name",
                        .NobodySuits = "hero_rebirth_tip2",  // "None of your heroes can be reborn."
                        .UsedUp = "hero_rebirth_tip3",       // "You have used up all rebirths."
                        .Button = "hero_rebirth_icon_name"}),
      mActivity(GetActivity<ActivityHeroUpgradeQualityActivity>()) {}

// The same flag keeps the separate event hidden in ActivityHeroUpgradeQualityActivity::CanShow, so
// the two must change together.
bool ActivityHeroUpgradeQualityView::IsTab() const {
    return HeroTraining::HeroSpecialTrainActivity::HasTab(&HeroTraining::ActivityHeroSpecialTrainCom::QualityUpOpen);
}

// A reborn hero also keeps his progress to the next rank.
Ref<HeroCardInfo> ActivityHeroUpgradeQualityView::ReplacementFor(const HeroCardInfo& hero, int32_t specId) {
    const Ref<HeroCardInfo> reborn = HeroExchangePage::ReplacementFor(hero, specId);
    reborn->SetRankExp(hero.RankExp());
    return reborn;
}

void ActivityHeroUpgradeQualityView::ShowPool() {
    HeroCards pool;
    // Rows that only an earlier reply has named are left out: their heroes can still be reborn,
    // but the current pool doesn't offer them.
    for (const ActivityHeroDirectReplaceModel& model : mActivity->DataList)
        if (model.IsInPool) pool.push_back(Make<HeroCardInfo>(model.NewHeroId, EnumHeroDataSource::Others));
    SortBy(pool, HeroSortHelper::SortByUseOderHero0);
    // "Who they can become"
    HeroPoolView::Open(HeroPoolView::EnumHeroPoolViewType::HeroUpgradeQuality, Lang::GetString(164402), pool);
}

// The limit is shared by all heroes, so the chosen row isn't needed.
std::string ActivityHeroUpgradeQualityView::Tip(Ptr<const ActivityHeroDirectReplaceModel>) {
    // The wording depends on whether the tab is there for good or only for a time. Times is the
    // number allowed in all, not what is left.
    const bool isForGood = HeroTraining::HeroSpecialTrainActivity::HasTabForGood(
        &HeroTraining::ActivityHeroSpecialTrainCom::QualityUpOpen);
    // "Up to {0} {0:rebirth|rebirths} here. Heroes...", "Up to {0} {0:rebirth|rebirths} in this event..."
    return Lang::GetString(isForGood ? "hero_special_training_9" : "hero_rebirth_tip1", mActivity->Times);
}

std::string ActivityHeroUpgradeQualityView::Question(const HeroCardInfo& old, const HeroCardInfo&) {
    return Lang::GetString("hero_rebirth_confirm", old.Name());
}

// The player may choose the next hero during the effect.
void ActivityHeroUpgradeQualityView::OnExchanged(const Ref<HeroCardInfo>& newHero) {
    // One value serves the effect and the timer, so that the hero is presented just when the
    // effect ends.
    constexpr float seconds = 1.2f;
    CreateStandaloneEffect(AssetBundleLocator::CreateWithFix("UIEffects/Prefab/E_UI_HeroCardMiddle_change"), "",
                           mPair->NewHeroPlace(), seconds);
    // The hero is captured by value, since the reference may no longer be valid when the timer
    // fires.
    const auto present = [this, newHero] {
        HeroSources::Heroes().ShowGetHeroView({newHero});
        HeroExchangePage::OnExchanged(newHero);
    };
    // The timer belongs to the page's Disposables, so that it can't call into a page that is gone.
    Timer::After(seconds, {this, present}).AddTo(Disposables());
}

}  // namespace HeroExchange
