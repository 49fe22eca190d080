// HeroPromotionView's tab that gives a hero another star.

#include "city/items/bag/BagItemMgr.h"
#include "config/combat/BattleTables.h"
#include "config/types/GameEffect.h"
#include "engine/anim/Tween.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/growth/HeroGrowthHandlers.h"
#include "heroes/core/rules/HeroRankSpec.h"
#include "heroes/core/skills/HeroSkill.h"
#include "heroes/core/stock/HeroMaterialMgr.h"
#include "heroes/views/HeroCardHelper.h"
#include "heroes/views/promotion/HeroPromotionView.h"
#include "progression/tutorial/GuideProvider.h"
#include "scene/properties/looks/UIEffectProperty.h"
#include "ui/ViewParts.h"

namespace {

// His stock of what a star costs; none for what this client doesn't know.
Ref<ItemPresenterInfo> OwnStockOf(ItemPresenterInfo& cost) {
    // Materials are looked up by IdKey in their own manager, and other costs by Id in the bag.
    if (const auto material = Cast<HeroMaterialCardInfo>(&cost))
        return HeroSources::Heroes().HeroMaterialManager.GetMaterialCard(material->IdKey);
    return Bag().EnsureGetItemById(cost.Id);
}

// ---- what a star brings ----

HeroPromotionInfoCellModel RowOfStarSkill(HeroCardInfo& hero, const Ref<AbsSkill>& skill, bool isNew) {
    return {.Style = HeroPromotionInfoCellModel::EnumStyle::StarUp,
            .SkillInfo = skill,
            .IsRTSAttr = skill->SkillCategory == EnumSkillCategory::RTS,
            .IsNewFlag = isNew,
            .HeroInfo = &hero};
}

// There is no further star to preview here, so the skills are listed as they are and none is
// marked as new.
HeroPromotionRows::Rows RowsAtHighestStar(HeroCardInfo& hero, const HeroCardInfo& preview) {
    HeroPromotionRows::Rows rows;
    for (const Ref<BaseSkill>& skill : preview.Skill->GetBaseSkill())
        rows.push_back(RowOfStarSkill(hero, skill, /*isNew=*/false));
    return rows;
}

// A stronger version of a battle skill that the hero has isn't a new one.
bool HasBattleSkillLike(const HeroCardInfo& hero, int32_t skillId) {
    // Skills are compared by class and not by id, because each strength has its own row. An id
    // without a row counts as one that the hero doesn't have.
    const auto row = RtsskillstestConfig::GetDataById(skillId);
    return row && std::ranges::any_of(hero.Skill->Config->Rts_Skill_Id, [&](int32_t knownId) {
               const auto known = RtsskillstestConfig::GetDataById(knownId);
               return known && known->Skill_Class == row->Skill_Class;
           });
}

// Lists what changes with the next star: skills that come with it or are still locked, then the
// special unlocks, and the gain in power last.
HeroPromotionRows::Rows RowsOfNextStar(HeroCardInfo& hero, const HeroCardInfo& preview) {
    HeroPromotionRows::Rows rows;
    const auto add = [&](const Ref<AbsSkill>& skill) {
        rows.push_back(RowOfStarSkill(hero, skill, skill->IsNewSkillWithStar()));
    };
    for (const Ref<BaseSkill>& skill : preview.Skill->GetBaseSkill())
        if ((skill->IsNewSkillWithStar() || skill->IsLocked()) && !HasBattleSkillLike(hero, skill->Id)) add(skill);
    // These two tests ask for the exact star, so each unlock is announced at the step that brings
    // it and not again later. The skills are empty ones that stand for a choice still to be made.
    if (preview.Star() == HeroConst::UnLockSpecSkillStar)
        add(SpecializedSkillDirection::CreateEmptySkillDirection(preview.Skill->GetHeroTalentId(), preview.Star()));
    if (preview.Star() == HeroConst::UnLockAwakeSkillStar) add(AwakeSkill::CreateEmptySkill());
    // The reference points into the vector, so nothing may be added to the rows after this.
    HeroPromotionInfoCellModel& power = rows.emplace_back(HeroPromotionRows::OfPower(hero, nullptr));
    power.Style = HeroPromotionInfoCellModel::EnumStyle::StarUp;
    // "{0} more"
    power.CurrentValue = Lang::GetString("king_bleass_buff_desc1", preview.Power - hero.Power);
    // The power row shows the difference alone: a rise from 1200 to 1500 reads as 300 more.
    return rows;
}

}  // namespace

void HeroPromotionView::ShowStarPanel() {
    // The count of stars is also the index of the next one, hence no negative value may pass.
    const auto star = static_cast<size_t>(std::max(mHero->Star(), 0));
    const bool canRise = mHero->Star() < mHero->GetMaxStar();
    HeroCardHelper::ShowHeroStar(mStars, *mHero);
    // The sixth star lies over the first one, in red.
    HeroCardHelper::SetSpriteName(mNextStar, star < mStars.size() ? "hv_star_new_light" : "hv_star_new_light_red");
    // With five nodes, a hero of 2 stars gets the light on the third. At 5 stars the remainder is
    // 0, which is the first node again.
    mNextStar->GetNode()->SetParent(mStars[star % mStars.size()]->GetNode());
    mNextStar->SetActive(canRise);
    ShowIfStarCanRise();
    ShowBuffEffects({GameEffect::HERO_EVOLVE_RES_MINUS});
    ShowStarCosts();
    ShowStarRows();
}

// The highest star is tested first, since there is no next star whose level could be asked for.
bool HeroPromotionView::LacksLevelForStar() const {
    return mHero->Star() < mHero->GetMaxStar() && mHero->Level() < mHero->Config.GetNeedLevelWithNextStar();
}

void HeroPromotionView::ShowStarCosts() {
    // Ends the watches of the last drawing. Without this, each redraw would add another one on the
    // same stock.
    mStarCosts.Clear();
    if (mHero->Star() >= mHero->GetMaxStar()) return ShowMaterials({}, Lang::GetString("evolution_full"));
    HeroPromotionMaterials costs;
    // The offer holds the player's own stock, and the price is passed beside it. The watch is on
    // the stock, so the red dot follows when the player combines materials.
    for (const Ref<ItemPresenterInfo>& need : mHero->Config.GetNeedItemForUpgradeStar()) {
        const Ref<ItemPresenterInfo> owned = OwnStockOf(*need);
        if (!owned) continue;
        costs.push_back(Make<Offer>(owned, Offer::Style::StarUp, /*enableInputBar=*/false,
                                    static_cast<int32_t>(need->Count.Value())));
        // A press on a material lets him combine lower ones, while this page stays open.
        owned->Count.Subscribe({this, &HeroPromotionView::ShowIfStarCanRise}).AddTo(mStarCosts);
    }
    ShowMaterials(costs, "");
}

void HeroPromotionView::ShowIfStarCanRise() { mPromoteRedDot->SetActive(HeroStarSpec::CheckHeroCanUpgradeStar(mHero)); }

void HeroPromotionView::ShowStarRows() {
    const bool isMax = mHero->IsMaxStar();
    // Level and rank experience stay as they are, so the rows show what the star alone brings.
    HeroCardInfo& preview = Preview(isMax ? mHero->Star() : mHero->Star() + 1, mHero->Level(), mHero->RankExp());
    // The functions that build the rows read these without asking again.
    if (!preview.Skill || !mHero->Skill || !mHero->Skill->Config) return ShowInfoRows({});
    ShowInfoRows(isMax ? RowsAtHighestStar(*mHero, preview) : RowsOfNextStar(*mHero, preview));
}

// The star is compared after the upgrade, so the lesson starts when the hero has just reached that
// star. A failure changes nothing on the page.
void HeroPromotionView::OnStarUpgradeResponse(bool success) {
    if (!success) return;
    DoUpgradeStarAni();
    if (mHero->Star() == HeroConst::UnLockAwakeSkillStar)
        Systems().Guide()->GuideExecutive.StartSpecificSection(Section_Index_Enum::Section_Hero_First_6Star);
}

void HeroPromotionView::DoUpgradeStarAni() {
    constexpr double flareSeconds = 0.51, flightSeconds = 0.12;
    const Ref<UIEffectProperty> effect = PlayEffect("E_HeroPromotionView_starupgrade", flareSeconds + flightSeconds);
    const Ptr<Node> shown = effect ? effect->Target() : nullptr;
    // Effect, target or star node may be absent. The flight is then left out, but the page is
    // still finished on time below.
    if (const Ptr<Node> star = shown ? shown->FindDeep("E_HeroPromotionView_starupgrade_Anm") : nullptr) {
        Keep(Tween::Move(star, mNextStar->GetNode()->Position(), flightSeconds)->SetDelay(flareSeconds));
        Keep(Tween::Scale(star, Vector3::One * 0.73f, flightSeconds)->SetDelay(flareSeconds));
    }
    After(flareSeconds + flightSeconds, &HeroPromotionView::OnEffectComplete);
}
