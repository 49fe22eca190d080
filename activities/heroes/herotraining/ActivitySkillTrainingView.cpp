/*
 * Lets a hero who takes part in the event try for the next rank at the price set for him.
 * PanelModel supplies who takes part, the cost and the drills left; the base page calls the
 * methods here to choose, price and show a hero. A drill ends in one of two ways: OnRaised keeps
 * the hero chosen and plays the gain, OnFailed tells of the miss and then presents the recruit, if
 * there is one.
 */
#include "activities/heroes/herotraining/ActivitySkillTrainingView.h"

#include "heroes/core/HeroSources.h"
#include "heroes/core/rules/HeroRankSpec.h"
#include "heroes/recruit/exchange/HeroPickers.h"
#include "heroes/views/HeroCardHelper.h"
#include "ui/ViewParts.h"

namespace HeroTraining {

ActivitySkillTrainingView::ActivitySkillTrainingView()
    : RaiseHeroPageOf({.Title = "jinengtexun_1",         // "Skill Drill"
                       .NobodySuits = "jinengtexun_15",  // "You have none of the heroes who take part."
                       .UsedUp = "jinengtexun_13",       // "You have used up all drills."
                       .Button = "jinengtexun_1",
                       .Effect = "E_HeroPromotionView_MilitaryRank_upgrade"}) {}

void ActivitySkillTrainingView::OnInitializeComponent() {
    RaiseHeroPage::OnInitializeComponent();
    mHeroPool->SetActive(true);
    AddButton(mHeroPool, {this, &ActivitySkillTrainingView::OnClickHeroPool});
    mEvent->Failed.Subscribe({this, &ActivitySkillTrainingView::OnFailed}).AddTo(Disposables());
}

// Goes by the hero's Id and not by his UUID, so several heroes of one kind suit alike. The rank
// isn't checked: one who can't rise can be picked, and Tip then says why.
bool ActivitySkillTrainingView::Suits(const HeroCardInfo& hero) const {
    return std::ranges::count(mEvent->PanelModel.SpecHeroList, hero.Id,
                              &ActivitySkillTrainingPanelModel::SpecHeroData::SpecHeroId) > 0;
}

std::string ActivitySkillTrainingView::WhyNoFurther(const HeroCardInfo& hero) const {
    // "This hero can't rise any further."
    return !hero.IsMaxRankLevel() && mEvent->PanelModel.GetCountUpgrade(hero) ? "" : Lang::GetString("jinengtexun_11");
}

ItemPrice ActivitySkillTrainingView::PriceFor(Ptr<const HeroCardInfo> hero) const {
    const auto row = hero ? mEvent->PanelModel.GetCountUpgrade(*hero) : nullptr;
    // The cost depends on the hero, so without one, or without a row for him, the count is 0 while
    // the item is still named.
    return {.ItemId = mEvent->PanelModel.ConsumeItem, .Count = row ? row->ConsumeCount : 0, .IsNeverWithheld = true};
}

std::string ActivitySkillTrainingView::Tip(Ptr<const HeroCardInfo> hero) const {
    const ActivitySkillTrainingPanelModel& panel = mEvent->PanelModel;
    if (const std::string why = hero ? WhyNoFurther(*hero) : ""; !why.empty()) return why;
    // "{0} will rise by a rank if the drill succeeds."
    if (hero) return Lang::GetString("jinengtexun_7", Format("<color=#ff8d78ff>{0}</color>", hero->Name()));
    // "You can drill as often as you like.", "Drills left: {0}"
    return panel.MaxTimes == -1 ? Lang::GetString("jinengtexun_14")
                                : Lang::GetString("jinengtexun_6", std::max(panel.MaxTimes - panel.Times, 0));
}

void ActivitySkillTrainingView::ShowValues(HeroCardInfo& hero) {
    ShowBadge(mRankBadge);
    HeroCardHelper::ShowHeroRank(mBadgeRank, nullptr, mRankBadge, hero);
    if (hero.IsMaxRankLevel())
        mExp->ShowFull(Lang::GetString("rankview_quickselect_desc"));
    else
        mExp->ShowRank(hero, 0);
    const auto next = Hero_Rank_LevelConfig::GetDataById(hero.RankLevel() + 1);
    const Ref<HeroCardInfo> preview = HeroCardInfo::CreatePreviewHero(hero);
    // With 30 rank exp and 100 in the next rank's row, the preview has 130; without such a row it
    // keeps 30.
    HeroPromotionRows::SetPreview(*preview, hero, hero.Star(), hero.Level(), hero.RankExp() + (next ? next->Exp : 0));
    ShowValueRows(HeroPromotionRows::OfRank(hero, *preview));
}

void ActivitySkillTrainingView::Raise(const HeroCardInfo& hero) {
    // Holds the hero by a reference of its own, so that the drill goes to the one named in the
    // question even if the choice changes meanwhile.
    const auto train = [event = mEvent.Raw(), chosen = Ref(mChosenHero)] { event->CmdUpgrade(*chosen); };
    // "Start the drill with {0}? If it succeeds, {1} rises by a rank."
    UIManager::CreateConfirmAndCancelAlert(Lang::GetString("jinengtexun_5", hero.Name(), hero.Name()), {mEvent, train});
}

// The hero stays chosen for the next rank.
void ActivitySkillTrainingView::OnRaised(const Ref<HeroCardInfo>& hero) {
    RaiseHeroPage::OnRaised(hero);
    // The base method has just cleared the choice, so it is set after that call, and ShowHero runs
    // again to bring his own price and tip.
    mChosenHero = hero;
    ShowHero(hero);
    // Drops the whole ranks and keeps the part within the current one: a progress of 3.25 fills
    // the bar to 0.25.
    mExp->Bar->PlayGain(/*isNewLevel=*/true,
                        std::fmod(HeroRankSpec::RankExpToProgress(hero->RankLevel(), hero->RankExp()), 1.0f));
}

void ActivitySkillTrainingView::OnFailed(const Ref<HeroCardInfo>& hero, const Ref<HeroCardInfo>& newHero) {
    const auto present = [newHero] {
        if (newHero) HeroSources::Heroes().ShowGetHeroView({newHero});
    };
    // "{0} hasn't reached the next rank."
    UIManager::CreateConfirmAlert(Lang::GetString("jinengtexun_10", hero ? hero->Name() : ""),
                                  {&HeroSources::Heroes(), present});
}

void ActivitySkillTrainingView::OnClickHeroPool() {
    HeroCards pool;
    for (const auto& kind : mEvent->PanelModel.SpecHeroList)
        pool.push_back(Make<HeroCardInfo>(kind.SpecHeroId, EnumHeroDataSource::Others));
    // The drill's list looks like that of the rebirths. "Who takes part"
    HeroPoolView::Open(HeroPoolView::EnumHeroPoolViewType::HeroUpgradeQuality, Lang::GetString("jinengtexun_16"), pool);
}

}  // namespace HeroTraining
