// The three tabs of HeroPromotionView.

#include "activities/payments/christmas2020privilege/Christmas2020PrivilegeSpec.h"
#include "city/items/bag/BagItemMgr.h"
#include "config/combat/BattleTables.h"
#include "engine/anim/Tween.h"
#include "engine/math/Round.h"
#include "engine/time/Timer.h"
#include "engine/ui/PressMemory.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/growth/HeroAwakeSkillDataProvider.h"
#include "heroes/core/growth/HeroGrowthHandlers.h"
#include "heroes/core/rules/HeroIconSpec.h"
#include "heroes/core/rules/HeroPowerSpec.h"
#include "heroes/core/rules/HeroRankSpec.h"
#include "heroes/core/skills/HeroSkill.h"
#include "heroes/core/stock/HeroMaterialMgr.h"
#include "heroes/views/HeroCardHelper.h"
#include "heroes/views/promotion/HeroPromotionView.h"
#include "progression/tutorial/GuideProvider.h"
#include "scene/properties/looks/UIEffectProperty.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/controls/BarFill.h"

namespace {

using RowStyle = HeroPromotionInfoCellModel::EnumStyle;
using Offer = HeroPromotionMaterialModel;

// How many materials of this worth are needed. In floats, as one that is worth 129.9999952 must do for 130.
int32_t CountFor(int64_t need, double worth) {
    // The float of 129.9999952 is exactly 130, so a need of 130 gives 1, where doubles would round
    // the quotient up to 2. The result covers the need and may exceed it: 250 at a worth of 100
    // gives 3. A need already met, or a worth of 0, gives 0, which also keeps the division from a
    // zero divisor.
    return worth > 0 && need > 0 ? Truncate32(std::ceil(static_cast<float>(need) / static_cast<float>(worth))) : 0;
}

// The rank experience of one unit of the material. A type that matches none of the casts is worth
// 0, for which CountFor returns 0, so LimitRankMaterials deselects it.
double RankWorthOf(const Ref<ItemPresenterInfo>& material) {
    if (const auto card = Cast<HeroRankCardInfo>(material)) return card->GetRankExpValue();
    if (const auto piece = Cast<HeroPieceCardInfo>(material)) return piece->GetRankExpValue();
    const auto hero = Cast<HeroCardInfo>(material);
    return hero ? hero->GetRankExpValue() : 0;
}

// His stock of what a star costs; none for what this client doesn't know.
Ref<ItemPresenterInfo> OwnStockOf(ItemPresenterInfo& cost) {
    // Hero materials are looked up by IdKey in their own manager, everything else by Id in the
    // bag. The result carries the owned amount; the amount that the star costs stays in the Count
    // of the cost entry.
    if (const auto material = Cast<HeroMaterialCardInfo>(&cost))
        return HeroSources::Heroes().HeroMaterialManager.GetMaterialCard(material->IdKey);
    return Bag().EnsureGetItemById(cost.Id);
}

HeroCards HeroesAmong(const HeroPromotionMaterials& materials) {
    HeroCards heroes;
    for (const Ref<Offer>& material : materials)
        if (const auto hero = Cast<HeroCardInfo>(material->itemInfo)) heroes.push_back(hero);
    return heroes;
}

// One of the three above its starting value of 1 is enough for DoRankUp to ask before the hero is
// used up.
bool IsDeveloped(const Ref<HeroCardInfo>& hero) {
    return hero->Level() != 1 || hero->Star() != 1 || hero->RankLevel() != 1;
}

// An empty result means that none of the heroes has an awake skill, and DoRankUp chooses its
// question by that.
std::string UuidsOfAwakened(const HeroCards& heroes) {  // "a|b"
    std::string uuids;
    for (const Ref<HeroCardInfo>& hero : heroes)
        if (hero->HasAwakeSkill()) uuids += (uuids.empty() ? "" : "|") + hero->UUID;
    return uuids;
}

// ---- what a star brings ----

HeroPromotionInfoCellModel RowOfStarSkill(HeroCardInfo& hero, const Ref<AbsSkill>& skill, bool isNew) {
    // The skill comes from the preview, but HeroInfo is the present hero. Both value texts stay
    // empty, so the cell has to take its text from the skill.
    return {.Style = RowStyle::StarUp,
            .SkillInfo = skill,
            .IsRTSAttr = skill->SkillCategory == EnumSkillCategory::RTS,
            .IsNewFlag = isNew,
            .HeroInfo = &hero};
}

HeroPromotionRows::Rows RowsAtHighestStar(HeroCardInfo& hero, const HeroCardInfo& preview) {
    HeroPromotionRows::Rows rows;
    for (const Ref<BaseSkill>& skill : preview.Skill->GetBaseSkill())
        rows.push_back(RowOfStarSkill(hero, skill, /*isNew=*/false));
    return rows;
}

// A stronger version of a battle skill that the hero has isn't a new one.
bool HasBattleSkillLike(const HeroCardInfo& hero, int32_t skillId) {
    // Two skills count as alike if their rows share a Skill_Class, whatever their ids. An id
    // without a row matches nothing, so such a skill is still listed as a gain.
    const auto row = RtsskillstestConfig::GetDataById(skillId);
    return row && std::ranges::any_of(hero.Skill->Config->Rts_Skill_Id, [&](int32_t knownId) {
               const auto known = RtsskillstestConfig::GetDataById(knownId);
               return known && known->Skill_Class == row->Skill_Class;
           });
}

HeroPromotionRows::Rows RowsOfNextStar(HeroCardInfo& hero, const HeroCardInfo& preview) {
    HeroPromotionRows::Rows rows;
    const auto add = [&](const Ref<AbsSkill>& skill) {
        rows.push_back(RowOfStarSkill(hero, skill, skill->IsNewSkillWithStar()));
    };
    // Skills still locked at the next star are listed too, so the player sees what is yet to come.
    // A skill the hero already has in a weaker version is left out by its class.
    for (const Ref<BaseSkill>& skill : preview.Skill->GetBaseSkill())
        if ((skill->IsNewSkillWithStar() || skill->IsLocked()) && !HasBattleSkillLike(hero, skill->Id)) add(skill);
    // Equality, not "at least": the empty talent and awake skill rows appear only on the step that
    // unlocks them, not on later stars.
    if (preview.Star() == HeroConst::UnLockSpecSkillStar)
        add(SpecializedSkillDirection::CreateEmptySkillDirection(preview.Skill->GetHeroTalentId(), preview.Star()));
    if (preview.Star() == HeroConst::UnLockAwakeSkillStar) add(AwakeSkill::CreateEmptySkill());
    // Built without a preview, as this row shows one text with the difference instead of a value
    // before and after. With a power of 1200 now and 1500 in the preview, the text is filled with
    // 300.
    HeroPromotionInfoCellModel& power = rows.emplace_back(HeroPromotionRows::OfPower(hero, nullptr));
    // OfPower knows nothing of this tab, so the style is set here; StarUp makes the cell treat the
    // value as a text.
    power.Style = RowStyle::StarUp;
    // "{0} more"
    power.CurrentValue = Lang::GetString("king_bleass_buff_desc1", preview.Power - hero.Power);
    return rows;
}

}  // namespace

// ---- level ----

void HeroPromotionView::ShowLevelPanel() {
    ShowLevelGain(0);
    ShowBuffEffects({GameEffect::HERO_EXP_ADD});
    // This is the final cap of the hero, not the one of the present star. A hero stopped only by
    // the star still gets the cards, because a diploma may lift him past that cap.
    if (mHero->Level() >= mHero->Config.GetMaxLevel()) return ShowMaterials({}, Lang::GetString("herolevel_max"));
    HeroPromotionMaterials cards;
    // Entries have to be HeroExpCardInfo, as the cast is used without a check. Super cards get no
    // input bar for an amount.
    for (const Ref<ItemPresenterInfo>& card : HeroUpgradeHandler::GetExpCardList_UpLv(*mHero))
        if (card->Count.Value() > 0)
            cards.push_back(Make<Offer>(card, Offer::Style::LevelUp, !Cast<HeroExpCardInfo>(card)->IsSuperCard()));
    // The lesson points at the first card, which should be the largest.
    if (HeroCardHelper::IsInGuide(Section_Index_Enum::Section_Hero_Upgrade_Level)) std::ranges::reverse(cards);
    ShowMaterials(cards, Lang::GetString(164089));  // "You have no experience cards."
}

// With nothing chosen the bar still needs the size of the present level, so NextLvExp is passed
// and the gain in levels keeps its default.
void HeroPromotionView::ShowLevelGain(int32_t appendExp) {
    if (mHero->Level() >= mHero->Config.GetMaxLevelWithCurStar()) return ShowNoGain();
    if (appendExp > 0)
        ShowGain(appendExp, mHero->GetMaxUpgradeLevelWithAddExp(appendExp, /*limitCurStar=*/true));
    else
        ShowGain(appendExp, {.TotalNeedExp = mHero->NextLvExp});
}

// A diploma is held to the highest level of the hero, not to the cap of his star. At level 40 with
// a highest level of 50, a diploma for 60 gives a preview of 50 and 10 levels.
void HeroPromotionView::ShowDiplomaGain(int32_t levelOfDiploma) {
    const int32_t level = std::min(mHero->Config.GetMaxLevel(), levelOfDiploma);
    if (mHero->Level() >= level) return ShowNoGain();
    const int32_t exp = mHero->GetNeedExpToLevel(level);
    // The total is counted from the start of the present level, so what the hero already has is
    // added. With 300 in hand and 1700 to go, it is 2000.
    ShowGain(exp, {.Levels = level - mHero->Level(), .TotalNeedExp = mHero->CurExp() + exp});
}

void HeroPromotionView::ShowNoGain() {
    ShowFullBar();
    ShowLevelRows(0);
}

void HeroPromotionView::ShowGain(int32_t appendExp, const HeroCardInfo::Upgrade& gain) {
    mExpBar->ShowLevel(*mHero, appendExp, gain);
    // At least the next level is previewed, even if the chosen cards don't reach it: at level 12 a
    // gain of 0 shows 13, a gain of 3 shows 15.
    ShowLevelRows(mHero->Level() + std::max(gain.Levels, 1));
}

void HeroPromotionView::ShowLevelRows(int32_t previewLevel) {
    // A level of 0 stands for "no preview" and leads to rows with present values only. Otherwise
    // Preview has to run before the next line, which reads mPreviewHero.
    if (previewLevel > 0) Preview(mHero->Star(), previewLevel, mHero->RankExp());
    ShowInfoRows(HeroPromotionRows::OfLevel(*mHero, previewLevel > 0 ? mPreviewHero.Raw() : nullptr));
}

int32_t HeroPromotionView::LevelOfChosenDiploma() const {
    // The first chosen card with a positive target level decides; later ones aren't looked at. 0
    // means that no diploma is chosen.
    for (const Ref<Offer>& card : mMaterials->GetSelectedMaterials()) {
        const int32_t level = HeroExpCardInfo::GetUpgrade2LvBySuperExpCard(card->itemInfo->Id);
        if (level > 0) return level;
    }
    return 0;
}

// Returns true, after a toast, if the hero can't gain levels now, and callers then stop or count
// no experience. A diploma gets past the cap of the star, but not past the highest level.
bool HeroPromotionView::TellsOfLevelCap(bool hasDiploma) const {
    const bool isFull = mHero->Level() >= mHero->Config.GetMaxLevel();
    if (!isFull && (hasDiploma || mHero->Level() < mHero->Config.GetMaxLevelWithCurStar())) return false;
    ToastOf(isFull ? "herolevel_max" : "160029");  // "Raise this hero's stars to go beyond this level."
    return true;
}

void HeroPromotionView::LimitLevelMaterials() {
    const int32_t levelOfDiploma = LevelOfChosenDiploma();
    const bool isCapped = TellsOfLevelCap(levelOfDiploma > 0);
    const int32_t need = mHero->GetNeedExpToMaxLevel();
    // Cards are trimmed only when plain experience counts. With a diploma or at a cap the amounts
    // stay as they are and the gain is 0, so the panel falls back to the diploma's level or to the
    // state without a choice.
    const int32_t append = isCapped || levelOfDiploma > 0 ? 0 : LimitExpCards(need);
    // The test for more than 0 matters when nothing is needed: 0 >= 0 would otherwise announce a
    // full choice with no card chosen.
    const bool isEnough = append > 0 && append >= need;
    // The flag is set on all offers, chosen or not, and is taken back by the same loop as soon as
    // the choice no longer suffices.
    for (const Ref<Offer>& material : mMaterials->Materials()) material->IsExpOverflow = isEnough;
    if (isEnough)  // the chosen ones would take the hero to that level
        UIManager::CreateToast(Format("{0}: {1}",
                                      Lang::GetString("activity_hero_class", mHero->Config.GetMaxLevelWithCurStar()),
                                      Lang::GetString("herolevel_max")));
    if (levelOfDiploma > 0)
        ShowDiplomaGain(levelOfDiploma);
    else
        ShowLevelGain(append);
}

// Drops those that aren't needed, and returns the experience of the others.
int32_t HeroPromotionView::LimitExpCards(int32_t need) {
    int32_t append = 0;
    // Earlier cards have priority. For a need of 1000 and five chosen cards worth 300, CountFor
    // allows 4, which makes 1200; every card after that is set to 0.
    for (const Ref<Offer>& material : mMaterials->GetSelectedMaterials()) {
        const HeroExpCardInfo& card = *Cast<HeroExpCardInfo>(material->itemInfo);
        const int32_t useful = card.IsNormal()
                                   ? CountFor(need - append, card.GetExpValue(*mHero, 1))
                                   : mHero->Config.GetMaxLevelWithCurStar() - mHero->Level();  // each is worth a level
        material->selectedAmount = append < need ? std::min(material->selectedAmount, useful) : 0;
        if (material->selectedAmount > 0) append += card.GetExpValue(*mHero, material->selectedAmount);
    }
    return append;
}

void HeroPromotionView::QuickSelectForLevel() {
    if (TellsOfLevelCap(/*hasDiploma=*/false)) return;
    if (mMaterials->Materials().empty()) return ToastOf(164089);  // "You have no experience cards."
    // With the switch off, empty counts take the place of the proposal. The loop below overwrites
    // all amounts either way, including those that the player has set by hand.
    const HeroCardCounts chosen =
        mIsAutoSelected ? HeroUpgradeHandler::QuickSelectedExpCardList_UpLv(*mHero) : HeroCardCounts();
    for (const Ref<Offer>& card : mMaterials->Materials()) card->selectedAmount = chosen.Get(card->itemInfo->Id);
    // Has to follow the new amounts: it trims them to the need and redraws bar and rows.
    LimitLevelMaterials();
}

void HeroPromotionView::DoLevelUp() {
    if (TellsOfLevelCap(LevelOfChosenDiploma() > 0)) return;
    HeroCardCounts cards;
    // Amounts are keyed by card id, so two offers with the same id would overwrite each other
    // instead of adding up.
    for (const Ref<Offer>& card : mMaterials->GetSelectedMaterials()) cards[card->itemInfo->Id] = card->selectedAmount;
    // The level is captured before the request goes out. The difference is right only if the hero
    // behind mHero has been updated by the time the answer arrives.
    const auto onUpgraded = [this, before = mHero->Level()](bool success) {
        if (success) DoUpgradeLevelAni(mHero->Level() - before);
    };
    HeroUpgradeHandler::DoUpgradeHeroLevel(mHero->UUID, cards, {this, onUpgraded});
}

void HeroPromotionView::DoUpgradeLevelAni(int32_t levelDiff) {
    // Shared by both paths: run at once if only experience was gained, or after a second if there
    // was a level. The bar's end value is read when it runs, not when it is queued.
    const Callback<> complete(this, [=, this] {
        OnEffectComplete();
        mExpBar->Bar->PlayGain(levelDiff > 0, static_cast<float>(BarFill::Share(mHero->CurExp(), mHero->NextLvExp)));
    });
    ToastOf(levelDiff > 0 ? "heroLevelUpdate_success" : "heroLevelUpdate_exp");
    if (levelDiff < 1) return complete();
    PlayEffect("E_HeroPromotionView_upgrade", 1);
    // Held in mAnimations, so that the pending step ends with the other animations when those are
    // dropped.
    Timer::After(1, complete).AddTo(mAnimations);
    mMaterials->CleanSelectedMaterials();
}

// ---- star ----

void HeroPromotionView::ShowStarPanel() {
    // The lower bound of 0 keeps a negative star from turning into a huge index in the cast.
    const auto star = static_cast<size_t>(std::max(mHero->Star(), 0));
    const bool canRise = mHero->Star() < mHero->GetMaxStar();
    HeroCardHelper::ShowHeroStar(mStars, *mHero);
    // The sixth star lies over the first one, in red.
    HeroCardHelper::SetSpriteName(mNextStar, star < mStars.size() ? "hv_star_new_light" : "hv_star_new_light_red");
    // The marker moves onto the star to be won. With five entries in mStars, a hero of 3 stars
    // uses index 3, the fourth star, and one of 5 stars wraps to index 0.
    mNextStar->GetNode()->SetParent(mStars[star % mStars.size()]->GetNode());
    mNextStar->SetActive(canRise);
    ShowIfStarCanRise();
    ShowBuffEffects({GameEffect::HERO_EVOLVE_RES_MINUS});
    ShowStarCosts();
    ShowStarRows();
}

void HeroPromotionView::ShowStarCosts() {
    // Drops the subscriptions of the last showing first; otherwise each refresh would add another
    // listener to the same stock. It stands before the return, so a hero at his highest star keeps
    // none.
    mStarCosts.Clear();
    if (mHero->Star() >= mHero->GetMaxStar()) return ShowMaterials({}, Lang::GetString("evolution_full"));
    HeroPromotionMaterials costs;
    for (const Ref<ItemPresenterInfo>& need : mHero->Config.GetNeedItemForUpgradeStar()) {
        const Ref<ItemPresenterInfo> owned = OwnStockOf(*need);
        if (!owned) continue;
        // The offer shows the owned stock, and the last argument is the amount that the star
        // costs. It can't be edited, as the cost is fixed.
        costs.push_back(Make<Offer>(owned, Offer::Style::StarUp, /*enableInputBar=*/false,
                                    static_cast<int32_t>(need->Count.Value())));
        // A press on a material lets him combine lower ones, while this page stays open.
        owned->Count.Subscribe({this, &HeroPromotionView::ShowIfStarCanRise}).AddTo(mStarCosts);
    }
    ShowMaterials(costs, "");
}

// Called when the panel opens and again whenever the stock of a listed material changes.
void HeroPromotionView::ShowIfStarCanRise() { mPromoteRedDot->SetActive(HeroStarSpec::CheckHeroCanUpgradeStar(mHero)); }

void HeroPromotionView::ShowStarRows() {
    const bool isMax = mHero->IsMaxStar();
    // At the highest star the preview keeps the present star, so no star beyond the maximum is
    // asked for.
    HeroCardInfo& preview = Preview(isMax ? mHero->Star() : mHero->Star() + 1, mHero->Level(), mHero->RankExp());
    // The row builders below use the skills and their config without checks, so a hero lacking
    // them gets an empty list.
    if (!preview.Skill || !mHero->Skill || !mHero->Skill->Config) return ShowInfoRows({});
    ShowInfoRows(isMax ? RowsAtHighestStar(*mHero, preview) : RowsOfNextStar(*mHero, preview));
}

void HeroPromotionView::OnStarUpgradeResponse(bool success) {
    if (!success) return;
    DoUpgradeStarAni();
    // Compares the star after the rise, so mHero must already hold it here. The lesson starts only
    // on the star that unlocks the awake skill.
    if (mHero->Star() == HeroConst::UnLockAwakeSkillStar)
        Systems().Guide()->GuideExecutive.StartSpecificSection(Section_Index_Enum::Section_Hero_First_6Star);
}

void HeroPromotionView::DoUpgradeStarAni() {
    constexpr double flareSeconds = 0.51, flightSeconds = 0.12;
    // The star of the effect flares for 0.51 seconds, then flies for 0.12, so the effect lasts
    // 0.63 seconds in all.
    const Ref<UIEffectProperty> effect = PlayEffect("E_HeroPromotionView_starupgrade", flareSeconds + flightSeconds);
    const Ptr<Node> shown = effect ? effect->Target() : nullptr;
    // If the effect or its inner node can't be found, only the flight is skipped.
    if (const Ptr<Node> star = shown ? shown->FindDeep("E_HeroPromotionView_starupgrade_Anm") : nullptr) {
        Keep(Tween::Move(star, mNextStar->GetNode()->Position(), flightSeconds)->SetDelay(flareSeconds));
        Keep(Tween::Scale(star, Vector3::One * 0.73f, flightSeconds)->SetDelay(flareSeconds));
    }
    // Set outside the condition, so the view is brought up to date after 0.63 seconds even without
    // a flight.
    After(flareSeconds + flightSeconds, &HeroPromotionView::OnEffectComplete);
}

// ---- rank ----

void HeroPromotionView::ShowRankPanel() {
    ShowRankGain(0);
    std::vector effects{GameEffect::HERO_RANK_CHIP_REDUCE};
    // Put in front, so that the bonus on rank experience is listed before the other effects.
    if (!mHero->IsKelCustom()) effects.insert(effects.begin(), GameEffect::RANK_EXP_ADD);
    if (Christmas2020PrivilegeSpec::IsInHeroList(mHero->Id))
        effects.push_back(GameEffect::HERO_RANK_USE_RATIO_INCREASED);
    ShowBuffEffects(effects);

    if (mHero->IsMaxRankLevel()) return ShowMaterials({}, Lang::GetString("rankview_quickselect_desc"));
    HeroPromotionMaterials materials;
    // Whole heroes get no input bar: each is a single one, sent by its UUID, while cards and
    // pieces are sent as amounts.
    for (const Ref<ItemPresenterInfo>& material : HeroUpgradeRankHandler::GetUpgradeRankMaterialList(*mHero))
        materials.push_back(Make<Offer>(material, Offer::Style::RankUp, !Cast<HeroCardInfo>(material)));
    ShowMaterials(materials, Lang::GetString("heroRankUpdate_noMateries"));
    // With nothing to spend, the button for recruiting replaces the one for upgrading.
    if (materials.empty()) {
        mRecruitButton->SetActive(true);
        mUpgradeButton->SetActive(false);
    }
}

void HeroPromotionView::ShowRankGain(int32_t appendExp) {
    // The rows are drawn at the highest rank too; only the bar differs there.
    ShowRankRows(appendExp);
    if (mHero->IsMaxRankLevel())
        ShowFullBar();
    else
        mExpBar->ShowRank(*mHero, appendExp);
}

// Shows what the chosen materials bring, or at least what the next stage brings.
void HeroPromotionView::ShowRankRows(int32_t appendExp) {
    // If the next stage needs 500, a choice worth 200 still previews 500 more experience, and one
    // worth 800 previews 800.
    const int32_t ahead = std::max(appendExp, HeroRankSpec::GetUpgradeRankStageNeedExp(mHero->RankStage()));
    ShowInfoRows(HeroPromotionRows::OfRank(*mHero, Preview(mHero->Star(), mHero->Level(), mHero->RankExp() + ahead)));
}

void HeroPromotionView::LimitRankMaterials() {
    const int32_t need = HeroUpgradeRankHandler::GetNeedExp_MaxRank(*mHero);
    int32_t total = 0;
    for (const Ref<Offer>& material : mMaterials->GetSelectedMaterials()) {
        const double worth = RankWorthOf(material->itemInfo);
        // What earlier materials cover is taken off first. With 1000 needed and five pieces worth
        // 300 chosen, 4 stay and the total is 1200; the need is then negative, and CountFor gives
        // 0 for the rest.
        material->selectedAmount = std::min(material->selectedAmount, CountFor(need - total, worth));
        // Multiplied before it is cut to a whole number, so fractions add up: three at 2.5 count
        // as 7, not 6.
        total += Truncate32(worth * material->selectedAmount);
    }
    ShowRankGain(total);
}

// It chooses pieces only; the refresh drops those that are too many.
void HeroPromotionView::QuickSelectForRank() {
    if (mHero->IsMaxRankLevel()) return ToastOf("herolevel_max");
    if (mMaterials->Materials().empty()) return ToastOf("heroRankUpdate_noMateries");
    // Only if the server has left a hero below the highest rank with all its experience; ours doesn't.
    if (mHero->GetNeedRankExpToMaxRankLv() <= 0) return ToastOf("donot_have_expHero");
    bool hasPieces = false;
    for (const Ref<Offer>& material : mMaterials->Materials())
        if (Cast<HeroPieceCardInfo>(material->itemInfo)) {
            hasPieces = true;
            // Takes all that he owns, or none with the switch off, and leaves the excess to
            // LimitRankMaterials. Cards and heroes chosen by hand keep their amounts.
            material->selectedAmount = mIsAutoSelected ? material->Owned() : 0;
        }
    // "Only pieces are chosen for you. Tap the cards and heroes that you can spare."
    if (!hasPieces && mMaterials->GetSelectedMaterials().empty()) ToastOf("hero_quick_select_pieces");
    LimitRankMaterials();
}

void HeroPromotionView::DoRankUp() {
    if (mHero->IsMaxRankLevel()) return ToastOf("herolevel_max");
    // These heroes are spent as material, hence the questions below. At most one is asked: the one
    // about awake skills goes before the one about developed heroes, which is left out during the
    // lesson.
    const HeroCards heroes = HeroesAmong(mMaterials->GetSelectedMaterials());
    const std::string awakened = UuidsOfAwakened(heroes);
    const Callback<> send(this, &HeroPromotionView::DoUpgradeHeroRank);
    if (!awakened.empty())  // shows what they give back, and asks with that
        HeroSources::Heroes().HeroAwakeSkillDataProvider.ForgetAwakeSkillPreview(awakened, send);
    else if (std::ranges::any_of(heroes, &IsDeveloped) &&
             !HeroCardHelper::IsInGuide(Section_Index_Enum::Section_Hero_Upgrade_Rank))
        UIManager::CreateConfirmAlert(Lang::GetString("heroUpgrade_tips"), send);
    else
        send();
}

void HeroPromotionView::DoUpgradeHeroRank() {
    HeroCardCounts cards, pieces;
    std::vector<std::string> uuids;
    // Read anew here, as a question may have come in between. Heroes go by UUID, since two of the
    // same kind can differ; pieces and other cards go as amounts by id, in separate maps.
    for (const Ref<Offer>& material : mMaterials->GetSelectedMaterials())
        if (const auto hero = Cast<HeroCardInfo>(material->itemInfo))
            uuids.push_back(hero->UUID);
        else if (Cast<HeroPieceCardInfo>(material->itemInfo))
            pieces[material->itemInfo->Id] = material->selectedAmount;
        else
            cards[material->itemInfo->Id] = material->selectedAmount;
    // Level and stage are kept from before the request, so the animation gets the differences once
    // the answer has changed mHero.
    const auto celebrate = [this, level = mHero->RankLevel(), stage = mHero->RankStage()](bool isSuccess) {
        if (isSuccess)
            DoUpgradeRankAni(mHero->RankLevel() - level, mHero->RankStage() - stage,
                             HeroRankSpec::RankExpToProgress(mHero->RankLevel(), mHero->RankExp()));
    };
    HeroUpgradeRankHandler::DoUpgradeHeroRank(*mHero, cards, uuids, pieces, {this, celebrate});
}

void HeroPromotionView::DoUpgradeRankAni(int32_t rankLevelDiff, int32_t rankStageDiff, float progress) {
    ToastOf(rankLevelDiff > 0 ? "heroRankUpdate_success" : "heroLevelUpdate_exp");
    // The bar shows one stage, so only the fraction counts: a progress of 3.4 ends at 0.4. It runs
    // over when a stage is gained, which can happen without a new rank level.
    mExpBar->Bar->PlayGain(rankStageDiff > 0, std::fmod(progress, 1.0f));
    if (rankLevelDiff < 1) return OnEffectComplete();
    PlayEffect("E_HeroPromotionView_MilitaryRank_upgrade", 1);
    After(0.5, &HeroPromotionView::FlyNewRank);
    // Runs before the number has landed: FlyNewRank starts at 0.5 seconds, waits for 1 and flies
    // for 0.5, so it ends at 2. OnEffectComplete must therefore leave the kept tweens running.
    After(1, &HeroPromotionView::OnEffectComplete);
    mMaterials->CleanSelectedMaterials();
}

void HeroPromotionView::FlyNewRank() {
    const Ref<Node> number = mRankNumber->GetNode();
    HeroCardHelper::ShowHeroRank(mRankNumber, nullptr, nullptr, *mHero);
    number->SetActive(true);
    // Place and scale are set anew each time, because the last flight left the number shrunk at
    // its target.
    number->SetPosition(mEffectPlace->Position());
    number->SetLocalScale(Vector3::One);
    Keep(Tween::Move(number, mRankBackground->GetNode()->Position(), 0.5)->SetDelay(1));
    // Shrinks during the same half second as the move, and hides the number at the end until the
    // next rise in rank.
    Keep(Tween::Scale(number, {}, 0.5)->SetDelay(1)->OnComplete({this, [number] { number->SetActive(false); }}));
}
