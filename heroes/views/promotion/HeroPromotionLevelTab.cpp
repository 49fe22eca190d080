// HeroPromotionView's tab that raises a hero's level.

#include "config/guide/GuideTables.h"
#include "config/types/GameEffect.h"
#include "engine/time/Timer.h"
#include "heroes/core/growth/HeroGrowthHandlers.h"
#include "heroes/core/stock/HeroStockCards.h"
#include "heroes/views/HeroCardHelper.h"
#include "heroes/views/promotion/HeroPromotionView.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/controls/BarFill.h"

// Shows the gain with nothing chosen, then the cards on offer. At the highest level the list is
// empty and its text says why.
void HeroPromotionView::ShowLevelPanel() {
    ShowLevelGain(0);
    ShowBuffEffects({GameEffect::HERO_EXP_ADD});
    if (mHero->Level() >= mHero->Config.GetMaxLevel()) return ShowMaterials({}, Lang::GetString("herolevel_max"));
    // Cards out of stock are left out. A super card gets no input bar for its amount.
    HeroPromotionMaterials cards;
    for (const Ref<ItemPresenterInfo>& card : HeroUpgradeHandler::GetExpCardList_UpLv(*mHero))
        if (card->Count.Value() > 0)
            cards.push_back(Make<Offer>(card, Offer::Style::LevelUp, !Cast<HeroExpCardInfo>(card)->IsSuperCard()));
    // The lesson points at the first card, which should be the largest.
    if (HeroCardHelper::IsInGuide(Section_Index_Enum::Section_Hero_Upgrade_Level)) std::ranges::reverse(cards);
    ShowMaterials(cards, Lang::GetString(164089));  // "You have no experience cards."
}

// The limit here is the one of the current star, not the hero's final one. With nothing chosen,
// the bar gets just the need of the next level.
void HeroPromotionView::ShowLevelGain(int32_t appendExp) {
    if (mHero->Level() >= mHero->Config.GetMaxLevelWithCurStar()) return ShowNoGain();
    if (appendExp > 0)
        ShowGain(appendExp, mHero->GetMaxUpgradeLevelWithAddExp(appendExp, /*limitCurStar=*/true));
    else
        ShowGain(appendExp, {.TotalNeedExp = mHero->NextLvExp});
}

// A diploma takes the hero to a given level, past the limit of his stars but not past his highest
// level. For a hero at 20 with a highest level of 45, a diploma for 50 gives level 45 and a gain
// of 25 levels.
void HeroPromotionView::ShowDiplomaGain(int32_t levelOfDiploma) {
    const int32_t level = std::min(mHero->Config.GetMaxLevel(), levelOfDiploma);
    if (mHero->Level() >= level) return ShowNoGain();
    const int32_t exp = mHero->GetNeedExpToLevel(level);
    ShowGain(exp, {.Levels = level - mHero->Level(), .TotalNeedExp = mHero->CurExp() + exp});
}

// The 0 asks for rows without a preview.
void HeroPromotionView::ShowNoGain() {
    ShowFullBar();
    ShowLevelRows(0);
}

// Previews one level more even if the chosen cards don't reach it: at level 12 with a gain of 0
// levels, the rows compare 12 with 13. Callers have already turned away a hero at his limit, so
// the extra level stays within it.
void HeroPromotionView::ShowGain(int32_t appendExp, const HeroCardInfo::Upgrade& gain) {
    mExpBar->ShowLevel(*mHero, appendExp, gain);
    ShowLevelRows(mHero->Level() + std::max(gain.Levels, 1));
}

// Preview has to run before mPreviewHero is read for the rows.
void HeroPromotionView::ShowLevelRows(int32_t previewLevel) {
    if (previewLevel > 0) Preview(mHero->Star(), previewLevel, mHero->RankExp());
    ShowInfoRows(HeroPromotionRows::OfLevel(*mHero, previewLevel > 0 ? mPreviewHero.Raw() : nullptr));
}

// The first chosen card with a target level decides. 0 means that no diploma is chosen.
int32_t HeroPromotionView::LevelOfChosenDiploma() const {
    for (const Ref<Offer>& card : mMaterials->GetSelectedMaterials()) {
        const int32_t level = HeroExpCardInfo::GetUpgrade2LvBySuperExpCard(card->itemInfo->Id);
        if (level > 0) return level;
    }
    return 0;
}

// Besides answering, it shows a toast, so ask once per action. With a highest level of 50 and a
// star limit of 30, a hero at 30 is stopped without a diploma and let through with one. At 50 he
// is stopped either way.
bool HeroPromotionView::TellsOfLevelCap(bool hasDiploma) const {
    const bool isFull = mHero->Level() >= mHero->Config.GetMaxLevel();
    if (!isFull && (hasDiploma || mHero->Level() < mHero->Config.GetMaxLevelWithCurStar())) return false;
    ToastOf(isFull ? "herolevel_max" : "160029");  // "Raise this hero's stars to go beyond this level."
    return true;
}

// Trims the chosen cards to what the hero can use, then redraws the gain. A diploma skips the
// trimming, as its gain comes from its level and not from a sum of experience.
void HeroPromotionView::LimitLevelMaterials() {
    const int32_t levelOfDiploma = LevelOfChosenDiploma();
    const bool isCapped = TellsOfLevelCap(levelOfDiploma > 0);
    const int32_t need = mHero->GetNeedExpToMaxLevel();
    const int32_t append = isCapped || levelOfDiploma > 0 ? 0 : LimitExpCards(need);
    // The first test keeps a need of 0 from counting as reached when nothing is chosen.
    const bool isEnough = append > 0 && append >= need;
    for (const Ref<Offer>& material : mMaterials->Materials()) material->IsExpOverflow = isEnough;
    if (isEnough)  // the chosen ones would take the hero to that level
        UIManager::CreateToast(
            Lang::Labelled(Lang::GetString("activity_hero_class", mHero->Config.GetMaxLevelWithCurStar()),
                           Lang::GetString("herolevel_max")));
    if (levelOfDiploma > 0)
        ShowDiplomaGain(levelOfDiploma);
    else
        ShowLevelGain(append);
}

// Drops those that aren't needed, and returns the experience of the others.
int32_t HeroPromotionView::LimitExpCards(int32_t need) {
    // Goes through the cards in the order of the selection, so earlier ones keep their amounts and
    // later ones are cut.
    int32_t append = 0;
    for (const Ref<Offer>& material : mMaterials->GetSelectedMaterials()) {
        const HeroExpCardInfo& card = *Cast<HeroExpCardInfo>(material->itemInfo);
        // A normal card is limited by the experience still missing. For the other kind, a hero at
        // level 27 with a star limit of 30 can use 3.
        const int32_t useful = card.IsNormal()
                                   ? Offer::CountFor(need - append, card.GetExpValue(*mHero, 1))
                                   : mHero->Config.GetMaxLevelWithCurStar() - mHero->Level();  // each is worth a level
        // Once the need is met, the remaining cards drop to 0.
        material->selectedAmount = append < need ? std::min(material->selectedAmount, useful) : 0;
        if (material->selectedAmount > 0) append += card.GetExpValue(*mHero, material->selectedAmount);
    }
    return append;
}

// Works both ways: with mIsAutoSelected off, the empty counts clear the selection. In both cases
// amounts set by hand are overwritten, and LimitLevelMaterials then redraws the gain.
void HeroPromotionView::QuickSelectForLevel() {
    if (TellsOfLevelCap(/*hasDiploma=*/false)) return;
    if (mMaterials->Materials().empty()) return ToastOf(164089);  // "You have no experience cards."
    const HeroCardCounts chosen =
        mIsAutoSelected ? HeroUpgradeHandler::QuickSelectedExpCardList_UpLv(*mHero) : HeroCardCounts();
    for (const Ref<Offer>& card : mMaterials->Materials()) card->selectedAmount = chosen.Get(card->itemInfo->Id);
    LimitLevelMaterials();
}

void HeroPromotionView::DoLevelUp() {
    if (TellsOfLevelCap(LevelOfChosenDiploma() > 0)) return;
    HeroCardCounts cards;
    for (const Ref<Offer>& card : mMaterials->GetSelectedMaterials()) cards[card->itemInfo->Id] = card->selectedAmount;
    // The level is copied before the request, as the reply needs the old one to tell how many
    // levels were won.
    const auto onUpgraded = [this, before = mHero->Level()](bool success) {
        if (success) DoUpgradeLevelAni(mHero->Level() - before);
    };
    HeroUpgradeHandler::DoUpgradeHeroLevel(mHero->UUID, cards, {this, onUpgraded});
}

// Without a new level there is no effect to wait for, so the bar moves at once. Otherwise it waits
// for the effect's one second. The timer is kept in mAnimations along with the page's other
// animations.
void HeroPromotionView::DoUpgradeLevelAni(int32_t levelDiff) {
    const Callback<> complete(this, [=, this] {
        OnEffectComplete();
        mExpBar->Bar->PlayGain(levelDiff > 0, static_cast<float>(BarFill::Share(mHero->CurExp(), mHero->NextLvExp)));
    });
    ToastOf(levelDiff > 0 ? "heroLevelUpdate_success" : "heroLevelUpdate_exp");
    if (levelDiff < 1) return complete();
    PlayEffect("E_HeroPromotionView_upgrade", 1);
    Timer::After(1, complete).AddTo(mAnimations);
    mMaterials->CleanSelectedMaterials();
}
