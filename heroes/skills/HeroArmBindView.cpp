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
#include "heroes/views/promotion/PromotionParts.h"
#include "progression/purchases/PackOffers.h"
#include "progression/purchases/payment/IPurchaseHandler.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"

namespace {

constexpr double secondsForABar = 2, levelUpEffectSeconds = 1;

class ArmbandPageMark : public UIItem {
public:
    void Binding(bool isOn) { HeroCardHelper::SetSpriteName(Root()->Get<Image>(), isOn ? "s_page_on" : "s_page_off"); }
};

Ref<HeroArmband> ArmbandAfter(const HeroArmband& armband) {
    if (HeroArmband::GetConfigLine(armband.Stage(), armband.Level() + 1))
        return HeroArmbandSpec::GetArmbandInfo(armband.Stage(), armband.Level() + 1);
    return HeroArmband::GetConfigLine(armband.Stage() + 1, 1) ? HeroArmbandSpec::GetArmbandInfo(armband.Stage() + 1, 1)
                                                              : nullptr;
}

// His power, damage, health and skills with the one armband and with the other.
std::vector<HeroPromotionInfoCellModel> ArmbandValue(HeroCardInfo& hero, Ptr<HeroArmband> from, Ptr<HeroArmband> to) {
    using HeroArmbandSpec::GetSkillAddValue;
    const auto whole = [](float value) { return std::to_string(Truncate64(std::floor(value))); };
    // Damage, health and skills rise by a percentage, the power by a fraction.
    const float now = GetSkillAddValue(from, /*power=*/0) / 100 + 1, next = GetSkillAddValue(to, /*power=*/0) / 100 + 1;
    const float power = static_cast<float>(hero.Power);
    const auto ofBattle = [&](const char* key, const char* icon, float value) {
        return HeroPromotionInfoCellModel{.DisplayName = Lang::GetString(key),
                                          .IconSprite = icon,
                                          .CurrentValue = whole(now * value),
                                          .NextValue = whole(next * value),
                                          .IsRTSAttr = true};
    };
    std::vector<HeroPromotionInfoCellModel> rows{
        {.DisplayName = Lang::GetString(Lang::Power),
         .IconSprite = HeroIconSpec::GetHeroPowerIcon(),
         .CurrentValue = whole((GetSkillAddValue(from, /*power=*/1) + 1) * power),
         .NextValue = whole((GetSkillAddValue(to, /*power=*/1) + 1) * power)},
        ofBattle("heroStar_attack", HeroIconSpec::GetHeroDamagePerSecondIcon(), hero.RtsAttr().DamagePerSecond.Value()),
        ofBattle("heroStar_blood", HeroIconSpec::GetHeroBloodIcon(), hero.RtsAttr().Blood.Value())};
    for (const Ref<NormalSkill>& skill : hero.Skill->GetNormalSkill()) {
        const HeroOneSkillValue own = skill->SkillValue();
        const auto raised = [&](float factor) {
            if (HeroArmbandSpec::IsArmbandFilter(*skill)) factor = 1;
            return own.IsInt ? whole(factor * static_cast<float>(own.iValue))
                             : NumberText(factor * own.fValue, "0.##") + "%";
        };
        rows.push_back({.Style = HeroPromotionInfoCellModel::EnumStyle::ArmbandUp,
                        .DisplayName = skill->Name(),
                        .CurrentValue = raised(now),
                        .NextValue = raised(next),
                        .SkillInfo = skill});
    }
    return rows;
}

void SortMaterial(ArmbandMaterials& materials) {
    SortByKey(materials, [](const ArmbandMaterial& each) { return -each.Card->Id; });
}

}  // namespace

void HeroArmBindView::Open(HeroCardInfo& hero) {
    if (!hero.ArmbandData || !hero.Skill) return;
    const Ref<HeroArmBindView> view = UIManager::CreateActionBarView<HeroArmBindView>();
    view->mHeroInfo = &hero;
    view->mJumpStore->SetActive(!Tuning().IAPIntergrationModel.Switch);
    view->mMaterials->OnChanged = {view, &HeroArmBindView::DisplayGain};
    view->Init();
    Systems().IAP()->PurchaseHandler.OnPurchaseListener.AddListener({view, &HeroArmBindView::OnPurchase});
}

// He may have bought materials that he had none of.
void HeroArmBindView::OnPurchase(bool isDelivered) {
    if (isDelivered && !mIsUprading) Init();
}

void HeroArmBindView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_HELP_NORMALBG_MUTEX, Lang::GetString("yingxiongbizhang_2"));  // "Armband"
}

void HeroArmBindView::OnCLickedHelpItem() {
    // "Materials give the armband...{0}", whose end stays empty
    GameHelpSpec::ShowHelpTips(Lang::GetString("yingxiongbizhang_1", ""));
}

void HeroArmBindView::OnBind(Binder& node) {
    node("m_ArmBindBG/mArmBindIcon", mArmBindIcon)("m_ArmBindBG/mStep", mStep);
    node("m_ArmBindBG/mArmbandEffectBGHang", mEffectBGHang)("m_ArmBindBG/mArmbandEffectHang", mEffectHang);
    node("m_ArmBindBG/mStage", mStage)("m_ArmBindBG/mLevel", mLevel);
    node("m_ArmBindBG/mBtnLeft", mBtnLeft, [this] { ShowStage(mCurArmband->Stage() - 1); });
    node("m_ArmBindBG/mBtnRight", mBtnRight, [this] { ShowStage(mCurArmband->Stage() + 1); });
    node("m_ArmBindBG/mJumpStore", mJumpStore, [this] {
        if (!mIsUprading) PackOffers::Show(EnumIapGroup::HeroCultivation);
    });
    node("Exp", mExp)("Exp/m_sprLevelExpProgress", mSprLevelExpProgress);
    node("Exp/m_sprLevelExpProgress/Text", mLblCurExp);
    node("Exp/m_lblUpgradeDesc", mLblUpgradeDesc)("Exp/m_lblGainExp", mLblGainExp);
    node("m_AttributeTableView", mAttributeTableView)("mLblBuffEffect", mLblBuffEffect);
    node("LayerMaterial", mMaterials)("CCBottom", mBottom);
    node("CCBottom/m_btnQuickSelect", &HeroArmBindView::OnClickQuickSelectCallback);
    node("CCBottom/m_btnUpgrade", &HeroArmBindView::OnClickUpgradeCallback);
}

void HeroArmBindView::OnUnloaded() {
    if (mLevelUpAniSequence) mLevelUpAniSequence->Kill();
    mArmBandEffect.Clear();
    UIActionBarBaseView::OnUnloaded();
}

// ---- what is shown ----

void HeroArmBindView::Init() {
    mIsUprading = false;
    mNextArband = ArmbandAfter(Own());
    ShowBuffEffect();
    DisplayMaterial(HeroArmbandSpec::GetMaterials_UpLv(*mHeroInfo));
    ShowStage(Own().Stage());
}

// Shows a stage of the armband: a passed one at its last level, a coming one at its first.
void HeroArmBindView::ShowStage(int32_t stage) {
    if (mIsUprading) return;
    const bool isOwn = stage == Own().Stage();
    // All stages have as many levels as his own.
    const int32_t level = isOwn                   ? Own().Level()
                          : stage < Own().Stage() ? HeroArmbandSpec::GetCurStageMaxLevel(&Own())
                                                  : 1;
    mCurArmband = HeroArmbandSpec::GetArmbandInfo(stage, level);
    DisplayTop();
    mExp->SetActive(isOwn);
    mMaterials->SetActive(isOwn);
    mBottom->SetActive(isOwn);
    isOwn ? DisplayGain() : DisplaySkills(level + 1);
}

void HeroArmBindView::ShowBuffEffect() {
    constexpr GameEffect effect = GameEffect::OFFICER_GLORY_MATERIAL_EXP_IMPROVE;
    const float value = Systems().BuffComputation()->SumAllGameEffect(effect).FloatValue();
    mLblBuffEffect->SetActive(value > 0);
    if (value > 0) mLblBuffEffect->SetText(Lang::GetString(GameEffectSpec::GetDescLangKeyByEffect(effect), value));
}

void HeroArmBindView::DisplayTop() {
    const int32_t stage = mCurArmband->Stage(), stages = HeroArmbandSpec::GetMaxStage();
    if (mCurArmband->Config) mArmBindIcon->SetHotImageId(std::string(mCurArmband->Config->Icon));
    std::vector<int> marks;
    for (int32_t each = 1; each <= stages; ++each) marks.push_back(each == stage);
    ShowItems<ArmbandPageMark>(mStep, marks);
    mBtnLeft->SetActive(stage > 1);
    mBtnRight->SetActive(stage < stages);
    mStage->SetText(Lang::GetString(stage == 1 ? "yingxiongbizhang_3" : "yingxiongbizhang_4"));  // "Silver ", "Gold "
    mLevel->SetText(Lang::GetString(Lang::Level, mCurArmband->Level()));
    mArmBandEffect.Clear();
    HeroCardHelper::PlayArmbandEffects(*this, *mCurArmband, mEffectBGHang, mEffectHang, mArmBandEffect);
}

void HeroArmBindView::DisplayMaterial(ArmbandMaterials materials) {
    SortMaterial(materials);
    HeroPromotionMaterials models;
    if (mNextArband)
        for (const auto& [card, amount] : materials)
            models.push_back(Make<HeroPromotionMaterialModel>(card, HeroPromotionMaterialModel::Style::Armband,
                                                              /*enableInputBar=*/true, amount));
    mMaterials->Show(models, Lang::GetString(mNextArband ? "airplane_equippart_notenough" : "herolevel_max"));
}

ArmbandMaterials HeroArmBindView::Picked() const {
    ArmbandMaterials materials;
    for (const Ref<HeroPromotionMaterialModel>& each : mMaterials->GetSelectedMaterials())
        materials.push_back({Cast<HeroMaterialCardInfo>(each->itemInfo), each->selectedAmount});
    return materials;
}

void HeroArmBindView::DisplayGain() {
    const ArmbandMaterials picked = Picked();
    const Ref<HeroArmband> result =
        picked.empty() ? mHeroInfo->ArmbandData : HeroArmbandSpec::CalculateUpgrade(*mHeroInfo, picked);
    const float now = Own().GetCurExpProcess(), end = result->GetCurExpProcess();
    const int32_t levels = result->OverallLevel() - Own().OverallLevel();
    const float gain = end + static_cast<float>(levels) - now;
    mSprLevelExpProgress->SetValue(mNextArband ? std::min(end, 1.f) : 0);
    mLblCurExp->SetText(mNextArband ? NumberText(std::min(now, 1.f), "P2") : Lang::GetString("herolevel_max"));
    mLblGainExp->SetText(gain > 0 ? "+" + NumberText(gain, "P2") : "");
    mLblUpgradeDesc->SetText(levels > 0 ? Format("+{0}", levels) : "");
    // Materials that don't suffice for a level show what it would bring, too.
    DisplaySkills(Own().Level() + std::max(levels, picked.empty() ? 0 : 1));
}

void HeroArmBindView::DisplaySkills(int32_t toLevel) {
    const Ref<HeroArmband> next = HeroArmbandSpec::GetArmbandInfo(
        mCurArmband->Stage(), std::min(toLevel, HeroArmbandSpec::GetCurStageMaxLevel(mCurArmband)));
    ShowRows<HeroPromotionInfoCell>(mAttributeTableView, ArmbandValue(*mHeroInfo, mCurArmband, next));
}

// ---- feeding ----

bool HeroArmBindView::CheckGrowth() const {
    if (mNextArband && mHeroInfo->Level() >= mNextArband->Config->Unlock_Level) return true;
    UIManager::CreateToast(mNextArband ? Lang::GetString("hero_level_need", mNextArband->Config->Unlock_Level)
                                       : Lang::GetString("herolevel_max"));
    return false;
}

// A second press clears the selection.
void HeroArmBindView::OnClickQuickSelectCallback() {
    if (mIsUprading || !mNextArband || !CheckGrowth()) return;
    const ArmbandMaterials before = Picked();
    DisplayMaterial(HeroArmbandSpec::QuickSelectedMaterialList_UpLv(*mHeroInfo));
    if (Picked() == before) mMaterials->CleanSelectedMaterials();
    mMaterials->ShowChosen();
    DisplayGain();
}

void HeroArmBindView::OnClickUpgradeCallback() {
    if (mIsUprading || HeroSpec::CheckExperienceHero(mHeroInfo, /*popupTip=*/true) || !CheckGrowth()) return;
    if (Picked().empty()) {
        UIManager::CreateConfirmAlert(Lang::GetString("heroRankUpdate_noMaterials"));
        return;
    }
    mIsUprading = true;
    HeroArmbandSpec::UpLevel(mHeroInfo->UUID, Picked(),
                             {this, [this, level = Own().OverallLevel(), rate = Own().GetCurExpProcess()](bool isDone) {
                                  mIsUprading = isDone;
                                  if (isDone) OnUpgraded(level, rate);
                              }});
}

// The bar runs full once for each level.
void HeroArmBindView::OnUpgraded(int32_t fromLevel, float fromRate) {
    mMaterials->Show({}, "");
    mLblUpgradeDesc->SetText("");
    mLblGainExp->SetText("");
    const Ref<TweenSequence> steps = Tween::Sequence();
    const auto fill = [&](float from, float to) {
        const auto showLevel = [this](float rate) {
            mSprLevelExpProgress->SetValue(rate);
            mLblCurExp->SetText(NumberText(rate, "P2"));
        };
        steps->Append(
            Tween::Value<float>(this, from, to, std::max(to - from, 0.f) * secondsForABar, {this, showLevel}));
    };
    constexpr int32_t mostShown = 100;  // more than there are: a reply may say anything
    const int32_t gained = std::min(Own().OverallLevel() - fromLevel, mostShown);
    if (gained < 1) {
        ToastOf("heroLevelUpdate_exp");
        fill(0, std::min(Own().GetCurExpProcess(), 1.f));
    } else {
        steps->AppendInterval(levelUpEffectSeconds);
    }
    for (int32_t level = 0; level < gained; ++level) {
        fill(level == 0 ? fromRate : 0, 1);
        steps->AppendCallback({this, &HeroArmBindView::UpgradedAni});
    }
    steps->AppendCallback({this, &HeroArmBindView::Init});
    mLevelUpAniSequence = steps;
}

void HeroArmBindView::UpgradedAni() {
    ToastOf("heroLevelUpdate_success");
    CreateStandaloneEffect(
        AssetBundleLocator::CreateWithFix("uieffecttemp/prefab/e_heropromotionview_upgrade.assetbundle"), "",
        mEffectHang, levelUpEffectSeconds);
    if (const Ref<HeroArmband> next = ArmbandAfter(*mCurArmband)) mCurArmband = next;
    DisplayTop();
    // Power, damage, health, and the skills.
    for (int row = 0; row < 3 + std::ssize(mHeroInfo->Skill->GetNormalSkill()); ++row)
        if (const auto cell = RowAt<HeroPromotionInfoCell>(mAttributeTableView, row)) cell->OpenNumberAniamtion();
    DisplaySkills(mCurArmband->Level() + 1);
}
