// HeroPromotionView's tab that raises a hero's rank.

#include "activities/payments/christmas2020privilege/Christmas2020PrivilegeSpec.h"
#include "config/guide/GuideTables.h"
#include "config/types/GameEffect.h"
#include "engine/anim/Tween.h"
#include "engine/math/Round.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/growth/HeroAwakeSkillDataProvider.h"
#include "heroes/core/growth/HeroGrowthHandlers.h"
#include "heroes/core/rules/HeroRankSpec.h"
#include "heroes/core/stock/HeroStockCards.h"
#include "heroes/views/HeroCardHelper.h"
#include "heroes/views/promotion/HeroPromotionView.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"

namespace {

// The worth of one unit as rank experience. It can be a fraction, and material of an unknown kind
// is worth 0.
double RankWorthOf(const Ref<ItemPresenterInfo>& material) {
    if (const auto card = Cast<HeroRankCardInfo>(material)) return card->GetRankExpValue();
    if (const auto piece = Cast<HeroPieceCardInfo>(material)) return piece->GetRankExpValue();
    const auto hero = Cast<HeroCardInfo>(material);
    return hero ? hero->GetRankExpValue() : 0;
}

HeroCards HeroesAmong(const HeroPromotionMaterials& materials) {
    HeroCards heroes;
    for (const Ref<HeroPromotionMaterialModel>& material : materials)
        if (const auto hero = Cast<HeroCardInfo>(material->itemInfo)) heroes.push_back(hero);
    return heroes;
}

// A hero fresh from recruiting is at level 1, star 1 and rank 1. Anything above that would be
// given up with him, which is why DoRankUp asks first.
bool IsDeveloped(const Ref<HeroCardInfo>& hero) {
    return hero->Level() != 1 || hero->Star() != 1 || hero->RankLevel() != 1;
}

// An empty result means that none has an awakened skill, and DoRankUp chooses its path by that.
std::string UuidsOfAwakened(const HeroCards& heroes) {  // "a|b"
    std::string uuids;
    for (const Ref<HeroCardInfo>& hero : heroes)
        if (hero->HasAwakeSkill()) uuids += (uuids.empty() ? "" : "|") + hero->UUID;
    return uuids;
}

}  // namespace

void HeroPromotionView::ShowRankPanel() {
    ShowRankGain(0);
    std::vector effects{GameEffect::HERO_RANK_CHIP_REDUCE};
    // The effect goes in front, so it is the first one shown.
    if (!mHero->IsKelCustom()) effects.insert(effects.begin(), GameEffect::RANK_EXP_ADD);
    if (Christmas2020PrivilegeSpec::IsInHeroList(mHero->Id))
        effects.push_back(GameEffect::HERO_RANK_USE_RATIO_INCREASED);
    ShowBuffEffects(effects);

    if (mHero->IsMaxRankLevel()) return ShowMaterials({}, Lang::GetString("rankview_quickselect_desc"));
    // Heroes get no input bar, since each is a single card and not a stack.
    HeroPromotionMaterials materials;
    for (const Ref<ItemPresenterInfo>& material : HeroUpgradeRankHandler::GetUpgradeRankMaterialList(*mHero))
        materials.push_back(Make<Offer>(material, Offer::Style::RankUp, !Cast<HeroCardInfo>(material)));
    ShowMaterials(materials, Lang::GetString("heroRankUpdate_noMateries"));
    // Reached just below the highest rank, as the return above takes the other case. With nothing
    // to give, the player is offered recruiting in place of the upgrade.
    if (materials.empty()) {
        mRecruitButton->SetActive(true);
        mUpgradeButton->SetActive(false);
    }
}

void HeroPromotionView::ShowRankGain(int32_t appendExp) {
    ShowRankRows(appendExp);
    if (mHero->IsMaxRankLevel())
        ShowFullBar();
    else
        mExpBar->ShowRank(*mHero, appendExp);
}

// Shows what the chosen materials bring, or at least what the next stage brings.
void HeroPromotionView::ShowRankRows(int32_t appendExp) {
    // If the next stage needs 100, choosing nothing previews 100 more, choosing 40 still previews
    // 100, and choosing 250 previews 250.
    const int32_t ahead = std::max(appendExp, HeroRankSpec::GetUpgradeRankStageNeedExp(mHero->RankStage()));
    ShowInfoRows(HeroPromotionRows::OfRank(*mHero, Preview(mHero->Star(), mHero->Level(), mHero->RankExp() + ahead)));
}

// Trims the selection to what the highest rank still needs, then redraws the gain.
void HeroPromotionView::LimitRankMaterials() {
    const int32_t need = HeroUpgradeRankHandler::GetNeedExp_MaxRank(*mHero);
    int32_t total = 0;
    for (const Ref<Offer>& material : mMaterials->GetSelectedMaterials()) {
        const double worth = RankWorthOf(material->itemInfo);
        // What earlier materials bring is taken off the need first. With a need of 100 and 60
        // already covered, the next one is measured against 40.
        material->selectedAmount = std::min(material->selectedAmount, Offer::CountFor(need - total, worth));
        // The fraction is dropped after multiplying, not per unit: 3 units worth 1.5 each add 4,
        // not 3.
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
    // Tells whether there are pieces on offer at all, even when this call sets their amounts back
    // to 0.
    bool hasPieces = false;
    for (const Ref<Offer>& material : mMaterials->Materials())
        if (Cast<HeroPieceCardInfo>(material->itemInfo)) {
            hasPieces = true;
            // Takes the whole stock for now, and LimitRankMaterials below cuts it to the need.
            // Cards and heroes chosen by hand keep their amounts until then.
            material->selectedAmount = mIsAutoSelected ? material->Owned() : 0;
        }
    // "Only pieces are chosen for you. Tap the cards and heroes that you can spare."
    if (!hasPieces && mMaterials->GetSelectedMaterials().empty()) ToastOf("hero_quick_select_pieces");
    LimitRankMaterials();
}

// Heroes with awakened skills come first, because their preview already asks the player and a
// second question would be too much. The guide skips just the plain question about developed
// heroes, not that preview.
void HeroPromotionView::DoRankUp() {
    if (mHero->IsMaxRankLevel()) return ToastOf("herolevel_max");
    const HeroCards heroes = HeroesAmong(mMaterials->GetSelectedMaterials());
    const std::string awakened = UuidsOfAwakened(heroes);
    // DoUpgradeHeroRank reads the selection when it is called, so what is sent is what is chosen
    // at the moment of consent.
    const Callback<> send(this, &HeroPromotionView::DoUpgradeHeroRank);
    if (!awakened.empty())  // shows what they give back, and asks with that
        HeroSources::Heroes().HeroAwakeSkillDataProvider.ForgetAwakeSkillPreview(awakened, send);
    else if (std::ranges::any_of(heroes, &IsDeveloped) &&
             !HeroCardHelper::IsInGuide(Section_Index_Enum::Section_Hero_Upgrade_Rank))
        UIManager::CreateConfirmAlert(Lang::GetString("heroUpgrade_tips"), send);
    else
        send();
}

// Heroes are sent by their own UUIDs, since two of the same kind can differ in growth. Pieces and
// cards are interchangeable and go as amounts by Id.
void HeroPromotionView::DoUpgradeHeroRank() {
    HeroCardCounts cards, pieces;
    std::vector<std::string> uuids;
    for (const Ref<Offer>& material : mMaterials->GetSelectedMaterials())
        if (const auto hero = Cast<HeroCardInfo>(material->itemInfo))
            uuids.push_back(hero->UUID);
        else if (Cast<HeroPieceCardInfo>(material->itemInfo))
            pieces[material->itemInfo->Id] = material->selectedAmount;
        else
            cards[material->itemInfo->Id] = material->selectedAmount;
    // Rank and stage are copied before the request, so that the reply can be compared with them.
    const auto celebrate = [this, level = mHero->RankLevel(), stage = mHero->RankStage()](bool isSuccess) {
        if (isSuccess)
            DoUpgradeRankAni(mHero->RankLevel() - level, mHero->RankStage() - stage,
                             HeroRankSpec::RankExpToProgress(mHero->RankLevel(), mHero->RankExp()));
    };
    HeroUpgradeRankHandler::DoUpgradeHeroRank(*mHero, cards, uuids, pieces, {this, celebrate});
}

// A stage can be won without a new rank. The bar then plays its gain, but the toast speaks of
// experience and the page is finished at once.
void HeroPromotionView::DoUpgradeRankAni(int32_t rankLevelDiff, int32_t rankStageDiff, float progress) {
    ToastOf(rankLevelDiff > 0 ? "heroRankUpdate_success" : "heroLevelUpdate_exp");
    // Keeps just the part within the current stage: 2.25 fills a quarter of the bar.
    mExpBar->Bar->PlayGain(rankStageDiff > 0, std::fmod(progress, 1.0f));
    if (rankLevelDiff < 1) return OnEffectComplete();
    PlayEffect("E_HeroPromotionView_MilitaryRank_upgrade", 1);
    // The number appears halfway through the one-second effect. It then waits 1 second and flies
    // for 0.5, so it lands about 2 seconds after the start, later than OnEffectComplete.
    After(0.5, &HeroPromotionView::FlyNewRank);
    After(1, &HeroPromotionView::OnEffectComplete);
    mMaterials->CleanSelectedMaterials();
}

// The last flight left the number hidden, shrunk to nothing and over the rank's background, so its
// state, place and scale are all set anew.
void HeroPromotionView::FlyNewRank() {
    const Ref<Node> number = mRankNumber->GetNode();
    HeroCardHelper::ShowHeroRank(mRankNumber, nullptr, nullptr, *mHero);
    number->SetActive(true);
    number->SetPosition(mEffectPlace->Position());
    number->SetLocalScale(Vector3::One);
    // Both tweens share delay and duration, so the number shrinks while it moves and is gone on
    // arrival.
    Keep(Tween::Move(number, mRankBackground->GetNode()->Position(), 0.5)->SetDelay(1));
    Keep(Tween::Scale(number, {}, 0.5)->SetDelay(1)->OnComplete({this, [number] { number->SetActive(false); }}));
}
