/*
 * Shows a hero's armband stage by stage and feeds it with materials. mShownArmband is the one on
 * screen, and mNextArmband lies one level above the hero's own, or is null when nothing follows.
 * ShowAll sets everything from the hero's data, and a change of the picks runs ShowGain, which
 * previews progress and values. OnUpgrade sets mIsUpgrading, which holds off paging, selecting and
 * redraws after a purchase; after a success it lasts until the bar has run and ShowAll clears it.
 */
#include "heroes/skills/HeroArmBindView.h"

#include "app/specs/GameHelpSpec.h"
#include "effects/GameEffectSpec.h"
#include "engine/anim/Tween.h"
#include "engine/core/Sort.h"
#include "engine/math/Round.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/rules/HeroIconSpec.h"
#include "heroes/core/rules/HeroPowerSpec.h"
#include "heroes/core/rules/HeroSpec.h"
#include "heroes/core/skills/HeroSkill.h"
#include "heroes/core/stock/HeroStockCards.h"
#include "heroes/views/HeroCardHelper.h"
#include "heroes/views/promotion/PromotionMaterials.h"
#include "heroes/views/promotion/PromotionParts.h"
#include "progression/purchases/PackOffers.h"
#include "progression/purchases/payment/IPurchaseHandler.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"

namespace {

// The effect time is also the pause before the bar starts to run.
constexpr double secondsForABar = 2, levelUpEffectSeconds = 1;

class ArmbandPageMark : public UIItem {
public:
    void Binding(bool isOn) { HeroCardHelper::SetSpriteName(Root()->Get<Image>(), isOn ? "s_page_on" : "s_page_off"); }
};

// Tries the next level of the same stage, then level 1 of the next stage. If stages end at level
// 10, stage 3 level 10 leads to stage 4 level 1. After the last level of the last stage the result
// is null.
Ref<HeroArmband> ArmbandAfter(const HeroArmband& armband) {
    if (HeroArmband::GetConfigLine(armband.Stage(), armband.Level() + 1))
        return HeroArmbandSpec::GetArmbandInfo(armband.Stage(), armband.Level() + 1);
    return HeroArmband::GetConfigLine(armband.Stage() + 1, 1) ? HeroArmbandSpec::GetArmbandInfo(armband.Stage() + 1, 1)
                                                              : nullptr;
}

// The hero's power, damage, health and skills with the one armband and with the other.
std::vector<HeroPromotionInfoCellModel> ArmbandValue(HeroCardInfo& hero, Ptr<HeroArmband> from, Ptr<HeroArmband> to) {
    // Cuts the fraction off instead of rounding, so 1234.9 reads "1234" and no value looks higher
    // than it is.
    const auto wholeText = [](float value) { return std::to_string(Truncate64(std::floor(value))); };
    // One factor serves damage, health and skills, while power has its own. With factors of 1.25
    // and 1.5, a damage of 1000 gives the columns 1250 and 1500.
    const float currentFactor = HeroArmbandSpec::SkillFactor(from), nextFactor = HeroArmbandSpec::SkillFactor(to);
    const float power = static_cast<float>(hero.Power);
    const auto ofBattle = [&](const char* key, const char* icon, float value) {
        return HeroPromotionInfoCellModel{.DisplayName = Lang::GetString(key),
                                          .IconSprite = icon,
                                          .CurrentValue = wholeText(currentFactor * value),
                                          .NextValue = wholeText(nextFactor * value),
                                          .IsRTSAttr = true};
    };
    std::vector<HeroPromotionInfoCellModel> rows{
        {.DisplayName = Lang::GetString(Lang::Power),
         .IconSprite = HeroIconSpec::GetHeroPowerIcon(),
         .CurrentValue = wholeText(HeroArmbandSpec::PowerFactor(from) * power),
         .NextValue = wholeText(HeroArmbandSpec::PowerFactor(to) * power)},
        ofBattle("heroStar_attack", HeroIconSpec::GetHeroDamagePerSecondIcon(), hero.RtsAttr().DamagePerSecond.Value()),
        ofBattle("heroStar_blood", HeroIconSpec::GetHeroBloodIcon(), hero.RtsAttr().Blood.Value())};
    for (const Ref<NormalSkill>& skill : hero.Skill->GetNormalSkill()) {
        const HeroOneSkillValue baseValue = skill->SkillValue();
        const auto raised = [&](float factor) {
            // A skill that the filter matches isn't changed by armbands, so both columns show its
            // plain value.
            if (HeroArmbandSpec::IsArmbandFilter(*skill)) factor = 1;
            // Whole values stay whole; others get up to two decimals and a percent sign, so 12.5
            // with a factor of 1.5 reads "18.75%".
            return baseValue.IsInt ? wholeText(factor * static_cast<float>(baseValue.iValue))
                                   : NumberText(factor * baseValue.fValue, "0.##") + "%";
        };
        rows.push_back({.Style = HeroPromotionInfoCellModel::EnumStyle::ArmbandUp,
                        .DisplayName = skill->Name(),
                        .CurrentValue = raised(currentFactor),
                        .NextValue = raised(nextFactor),
                        .SkillInfo = skill});
    }
    return rows;
}

// A passed stage is shown at its last level, which is the same for all stages, and a coming one at its first.
int32_t LevelToShow(HeroArmband& armband, int32_t stage) {
    // If the hero is at stage 3, level 4, then stage 3 gives 4, stage 2 its last level and stage 4
    // gives 1.
    if (stage == armband.Stage()) return armband.Level();
    return stage < armband.Stage() ? HeroArmbandSpec::GetCurStageMaxLevel(&armband) : 1;
}

}  // namespace

void HeroArmBindView::Open(HeroCardInfo& hero) {
    // The view uses both without further tests, so it doesn't open if either is missing.
    if (!hero.ArmbandData || !hero.Skill) return;
    const Ref<HeroArmBindView> view = UIManager::CreateActionBarView<HeroArmBindView>();
    view->mHero = &hero;
    view->mStoreButton->SetActive(PackOffers::AreOffered());
    view->mMaterials->OnChanged = {view, &HeroArmBindView::ShowGain};
    view->ShowAll();
    Systems().IAP()->PurchaseHandler.OnPurchaseListener.AddListener({view, &HeroArmBindView::OnPurchase});
}

// He may have bought materials that he had none of.
void HeroArmBindView::OnPurchase(bool isDelivered) {
    // ShowAll would clear mIsUpgrading and cut into the animation. That animation ends in ShowAll
    // anyway, which then takes in what was bought.
    if (isDelivered && !mIsUpgrading) ShowAll();
}

void HeroArmBindView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_HELP_NORMALBG_MUTEX, Lang::GetString("yingxiongbizhang_2"));  // "Armband"
}

void HeroArmBindView::OnCLickedHelpItem() {
    // "Materials give the armband...{0}", whose end stays empty
    GameHelpSpec::ShowHelpTips(Lang::GetString("yingxiongbizhang_1", ""));
}

void HeroArmBindView::OnBind(Binder& node) {
    node("m_ArmBindBG/mArmBindIcon", mIcon)("m_ArmBindBG/mStep", mPageMarks);
    node("m_ArmBindBG/mArmbandEffectBGHang", mEffectBehind)("m_ArmBindBG/mArmbandEffectHang", mEffectInFront);
    node("m_ArmBindBG/mStage", mStage)("m_ArmBindBG/mLevel", mLevel);
    // ShowTop hides this button at stage 1 and the right one at the last stage, so the number
    // stays in range.
    node("m_ArmBindBG/mBtnLeft", mLeftButton, [this] { ShowStage(mShownArmband->Stage() - 1); });
    node("m_ArmBindBG/mBtnRight", mRightButton, [this] { ShowStage(mShownArmband->Stage() + 1); });
    node("m_ArmBindBG/mJumpStore", mStoreButton, [this] {
        if (!mIsUpgrading) PackOffers::Show(EnumIapGroup::HeroCultivation);
    });
    node("Exp", mExpPart)("Exp/m_sprLevelExpProgress", mBar);
    node("Exp/m_sprLevelExpProgress/Text", mProgress);
    node("Exp/m_lblUpgradeDesc", mLevelGain)("Exp/m_lblGainExp", mExpGain);
    node("m_AttributeTableView", mAttributes)("mLblBuffEffect", mBonus);
    node("LayerMaterial", mMaterials)("CCBottom", mBottom);
    node("CCBottom/m_btnQuickSelect", &HeroArmBindView::OnQuickSelect);
    node("CCBottom/m_btnUpgrade", &HeroArmBindView::OnUpgrade);
}

void HeroArmBindView::OnUnloaded() {
    // The steps of the bar call back into this view, so a run still going has to stop before the
    // view is unloaded.
    if (mBarRun) mBarRun->Kill();
    mEffects.Clear();
    UIActionBarBaseView::OnUnloaded();
}

// ---- what is shown ----

void HeroArmBindView::ShowAll() {
    // Has to be cleared first, as ShowStage returns at once while it is set.
    mIsUpgrading = false;
    // Must be known before the calls below: the materials and the gain take null to mean that the
    // armband is at its highest.
    mNextArmband = ArmbandAfter(Own());
    ShowBuffEffect();
    ShowMaterials(HeroArmbandSpec::GetMaterials_UpLv(*mHero));
    ShowStage(Own().Stage());
}

void HeroArmBindView::ShowStage(int32_t stage) {
    if (mIsUpgrading) return;
    const bool isOwn = stage == Own().Stage();
    const int32_t level = LevelToShow(Own(), stage);
    mShownArmband = HeroArmbandSpec::GetArmbandInfo(stage, level);
    ShowTop();
    // Only the hero's own armband can be fed, so bar, materials and buttons go with its stage.
    // Other stages just compare values.
    mExpPart->SetActive(isOwn);
    mMaterials->SetActive(isOwn);
    mBottom->SetActive(isOwn);
    if (isOwn)
        ShowGain();
    else
        ShowSkills(level + 1);
}

void HeroArmBindView::ShowBuffEffect() {
    constexpr GameEffect effect = GameEffect::OFFICER_GLORY_MATERIAL_EXP_IMPROVE;
    const float value = Systems().BuffComputation()->SumAllGameEffect(effect).FloatValue();
    mBonus->SetActive(value > 0);
    if (value > 0) mBonus->SetText(Lang::GetString(GameEffectSpec::GetDescLangKeyByEffect(effect), value));
}

void HeroArmBindView::ShowTop() {
    const int32_t stage = mShownArmband->Stage(), stages = HeroArmbandSpec::GetMaxStage();
    if (mShownArmband->Config) mIcon->SetHotImageId(std::string(mShownArmband->Config->Icon));
    std::vector<int> marks;
    // One mark for each stage, on for the one shown: stage 2 of 4 gives 0, 1, 0, 0.
    for (int32_t each = 1; each <= stages; ++each) marks.push_back(each == stage);
    ShowItems<ArmbandPageMark>(mPageMarks, marks);
    mLeftButton->SetActive(stage > 1);
    mRightButton->SetActive(stage < stages);
    mStage->SetText(HeroArmbandSpec::StageName(*mShownArmband));
    mLevel->SetText(Lang::GetString(Lang::Level, mShownArmband->Level()));
    // The effects of the armband shown before have to go, or they would pile up with each page
    // turned.
    mEffects.Clear();
    HeroCardHelper::PlayArmbandEffects(*this, *mShownArmband, mEffectBehind, mEffectInFront, mEffects);
}

// The amounts in the list become the first selection, which is how OnQuickSelect puts its choice
// in. Without a next armband no material is listed, and the text says that the highest level is
// reached.
void HeroArmBindView::ShowMaterials(ArmbandMaterials materials) {
    // The negated id puts the highest id first.
    SortByKey(materials, [](const ArmbandMaterial& each) { return -each.Card->Id; });
    HeroPromotionMaterials models;
    if (mNextArmband)
        for (const auto& [card, amount] : materials)
            models.push_back(Make<HeroPromotionMaterialModel>(card, HeroPromotionMaterialModel::Style::Armband,
                                                              /*enableInputBar=*/true, amount));
    mMaterials->Show(models, Lang::GetString(mNextArmband ? "airplane_equippart_notenough" : "herolevel_max"));
}

// Turns the selected models back into cards with amounts, the form that HeroArmbandSpec works
// with.
ArmbandMaterials HeroArmBindView::Picked() const {
    ArmbandMaterials materials;
    for (const Ref<HeroPromotionMaterialModel>& each : mMaterials->GetSelectedMaterials())
        materials.push_back({Cast<HeroMaterialCardInfo>(each->itemInfo), each->selectedAmount});
    return materials;
}

void HeroArmBindView::ShowGain() {
    const ArmbandMaterials picked = Picked();
    // With nothing picked the result is the present armband itself, so levels and gain come out as
    // 0.
    const Ref<HeroArmband> result =
        picked.empty() ? mHero->ArmbandData : HeroArmbandSpec::CalculateUpgrade(*mHero, picked);
    const float now = Own().GetCurExpProcess(), end = result->GetCurExpProcess();
    const int32_t levels = result->OverallLevel() - Own().OverallLevel();
    // The gain in whole bars: from overall level 12 at 0.75 to level 14 at 0.25 it is 0.25 + 2 -
    // 0.75 = 1.5, shown as 150 percent.
    const float gain = end + static_cast<float>(levels) - now;
    // The bar takes the progress after feeding, while the text below keeps the present one. Both
    // are capped at a full bar.
    mBar->SetValue(mNextArmband ? std::min(end, 1.f) : 0);
    mProgress->SetText(mNextArmband ? NumberText(std::min(now, 1.f), "P2") : Lang::GetString("herolevel_max"));
    mExpGain->SetText(gain > 0 ? "+" + NumberText(gain, "P2") : "");
    mLevelGain->SetText(levels > 0 ? Format("+{0}", levels) : "");
    // Materials that don't suffice for a level show what it would bring, too.
    ShowSkills(Own().Level() + std::max(levels, picked.empty() ? 0 : 1));
}

void HeroArmBindView::ShowSkills(int32_t toLevel) {
    // A rise beyond the stage is cut to its last level: at level 8 of 10, a toLevel of 11 compares
    // 8 with 10. At the last level both columns are equal.
    const Ref<HeroArmband> next = HeroArmbandSpec::GetArmbandInfo(
        mShownArmband->Stage(), std::min(toLevel, HeroArmbandSpec::GetCurStageMaxLevel(mShownArmband)));
    ShowRows<HeroPromotionInfoCell>(mAttributes, ArmbandValue(*mHero, mShownArmband, next));
}

// ---- feeding ----

bool HeroArmBindView::CheckGrowth() const {
    // The level asked for is that of the coming armband, not of the present one, and reaching it
    // exactly is enough: an Unlock_Level of 30 lets a hero of level 30 pass.
    if (mNextArmband && mHero->Level() >= mNextArmband->Config->Unlock_Level) return true;
    UIManager::CreateToast(mNextArmband ? Lang::GetString("hero_level_need", mNextArmband->Config->Unlock_Level)
                                        : Lang::GetString("herolevel_max"));
    return false;
}

// A second press clears the selection.
void HeroArmBindView::OnQuickSelect() {
    if (mIsUpgrading || !mNextArmband || !CheckGrowth()) return;
    // Taken before ShowMaterials replaces the models. The quick choice is worked out from the hero
    // and not from the picks, so a second press gives the same list and the comparison below finds
    // it equal.
    const ArmbandMaterials before = Picked();
    ShowMaterials(HeroArmbandSpec::QuickSelectedMaterialList_UpLv(*mHero));
    if (Picked() == before) mMaterials->CleanSelectedMaterials();
    mMaterials->ShowChosen();
    ShowGain();
}

void HeroArmBindView::OnUpgrade() {
    // CheckGrowth comes last because it shows a toast when it fails, which would be out of place
    // during an upgrade.
    if (mIsUpgrading || HeroSpec::CheckExperienceHero(mHero, /*popupTip=*/true) || !CheckGrowth()) return;
    if (Picked().empty()) {
        UIManager::CreateConfirmAlert(Lang::GetString("heroRankUpdate_noMaterials"));
        return;
    }
    // Set before the request goes out, so that another press can't send the same materials again.
    mIsUpgrading = true;
    // Level and progress are captured now, since OnUpgraded needs the old values to measure the
    // gain against the new ones.
    const auto onReply = [this, level = Own().OverallLevel(), rate = Own().GetCurExpProcess()](bool isDone) {
        // A refusal frees the view at once. After a success the flag stays set until the animation
        // reaches ShowAll.
        mIsUpgrading = isDone;
        if (isDone) OnUpgraded(level, rate);
    };
    HeroArmbandSpec::UpLevel(mHero->UUID, Picked(), {this, onReply});
}

// The bar runs full once for each level.
void HeroArmBindView::OnUpgraded(int32_t fromLevel, float fromRate) {
    // Empties the list, so that used materials can't be picked while the bar runs.
    mMaterials->Show({}, "");
    const Ref<TweenSequence> steps = Tween::Sequence();
    constexpr int32_t maxShown = 100;  // more than there are: a reply may say anything
    const int32_t gained = std::min(Own().OverallLevel() - fromLevel, maxShown);
    // Without a new level the loop below adds nothing, and the bar just runs from 0 up to the
    // present progress.
    if (gained < 1) {
        ToastOf("heroLevelUpdate_exp");
        AppendFilling(*steps, 0, std::min(Own().GetCurExpProcess(), 1.f));
    } else {
        steps->AppendInterval(levelUpEffectSeconds);
        steps->AppendCallback({this, [this] { mLevelGain->SetText(""); }});  // the bar now runs through these levels
    }
    // With two levels gained from a progress of 0.4, the bar runs from 0.4 to 1 and then from 0 to
    // 1, with PlayLevelUp after each. The progress left over appears with ShowAll.
    for (int32_t level = 0; level < gained; ++level) {
        AppendFilling(*steps, level == 0 ? fromRate : 0, 1);
        steps->AppendCallback({this, &HeroArmBindView::PlayLevelUp});
    }
    steps->AppendCallback({this, &HeroArmBindView::ShowAll});
    // Kept so that OnUnloaded can stop the run.
    mBarRun = steps;
}

void HeroArmBindView::AppendFilling(TweenSequence& steps, float from, float to) {
    const auto showRate = [this](float rate) {
        mBar->SetValue(rate);
        mProgress->SetText(NumberText(rate, "P2"));
    };
    // The time follows the distance: from 0.4 to 1 takes 0.6 * 2 = 1.2 seconds. The maximum keeps
    // it from being negative if the start lies above the end.
    steps.Append(Tween::Value<float>(this, from, to, std::max(to - from, 0.f) * secondsForABar, {this, showRate}));
}

void HeroArmBindView::PlayLevelUp() {
    ToastOf("heroLevelUpdate_success");
    CreateStandaloneEffect(
        AssetBundleLocator::CreateWithFix("uieffecttemp/prefab/e_heropromotionview_upgrade.assetbundle"), "",
        mEffectInFront, levelUpEffectSeconds);
    // Moves the display on by one level for each full bar, into the next stage if need be. At the
    // very end there is no next one and the last stays.
    if (const Ref<HeroArmband> next = ArmbandAfter(*mShownArmband)) mShownArmband = next;
    ShowTop();
    // Has to match the rows that ArmbandValue builds, three fixed ones and one per skill; a
    // further row there needs a higher number here.
    const auto rowCount = 3 + std::ssize(mHero->Skill->GetNormalSkill());  // power, damage, health, and the skills
    for (int row = 0; row < rowCount; ++row)
        if (const auto cell = RowAt<HeroPromotionInfoCell>(mAttributes, row)) cell->OpenNumberAniamtion();
    ShowSkills(mShownArmband->Level() + 1);
}
