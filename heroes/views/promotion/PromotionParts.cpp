#include "heroes/views/promotion/PromotionParts.h"

#include "app/specs/ResourceSpec.h"
#include "config/combat/BattleTables.h"
#include "engine/anim/Tween.h"
#include "engine/core/Sort.h"
#include "engine/math/Round.h"
#include "engine/text/Parse.h"
#include "heroes/core/HeroSystem.h"
#include "heroes/core/growth/HeroGrowthHandlers.h"
#include "heroes/core/rules/HeroIconSpec.h"
#include "heroes/core/rules/HeroPowerSpec.h"
#include "heroes/core/rules/HeroRankSpec.h"
#include "heroes/core/skills/HeroSkill.h"
#include "heroes/core/stock/HeroStockCards.h"
#include "heroes/views/HeroCardHelper.h"
#include "heroes/views/HeroCardSmall.h"
#include "heroes/views/HeroMaterialCards.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/controls/BarFill.h"
#include "ui/controls/input/InputBarWithButton.h"
#include "ui/effects/ImageExtension.h"

// ---- what the rows say ----

namespace HeroPromotionRows {

void SetPreview(HeroCardInfo& preview, const HeroCardInfo& hero, int32_t star, int32_t level, int32_t rankExp) {
    preview.SetRankLevel(hero.RankLevel());
    preview.SetRankExp(rankExp);
    preview.SetStar(star);
    preview.SetLevel(level);
    if (preview.Skill) preview.Skill->OnDataChanaged();
    preview.SynCalculatePower();
}

HeroPromotionInfoCellModel OfPower(const HeroCardInfo& hero, Ptr<const HeroCardInfo> preview) {
    return {.DisplayName = Lang::GetString(Lang::Power),
            .IconSprite = HeroIconSpec::GetHeroPowerIcon(),
            .CurrentValue = std::to_string(hero.Power),
            .NextValue = preview ? std::to_string(preview->Power) : ""};
}

Rows OfLevel(HeroCardInfo& hero, Ptr<HeroCardInfo> preview) {
    Rows rows{OfPower(hero, preview)};
    const auto add = [&](const char* name, const char* icon, bool isOfBattles, auto valueOf) {
        rows.push_back({.DisplayName = Lang::GetString(name),
                        .IconSprite = icon,
                        .CurrentValue = Format("{0}", valueOf(hero)),
                        .NextValue = preview ? Format("{0}", valueOf(*preview)) : "",
                        .IsRTSAttr = isOfBattles});
    };
    // A diploma leads beyond the level that the stars allow: "60/45".
    add("heroLevel_name", HeroIconSpec::GetHeroLevelIcon(), /*isOfBattles=*/false,
        [&](HeroCardInfo& card) { return Format("{0}/{1}", card.Level(), hero.Config.GetMaxLevelWithCurStar()); });
    add("heroStar_troopNums", HeroIconSpec::GetHeroLeaderShipIcon(), /*isOfBattles=*/false,
        [](HeroCardInfo& card) { return card.LeaderShip; });
    add("heroStar_attack", HeroIconSpec::GetHeroDamagePerSecondIcon(), /*isOfBattles=*/true,
        [](HeroCardInfo& card) { return Truncate32(card.RtsAttr().DamagePerSecond.Value()); });
    add("heroStar_blood", HeroIconSpec::GetHeroBloodIcon(), /*isOfBattles=*/true,
        [](HeroCardInfo& card) { return Truncate32(card.RtsAttr().Blood.Value()); });
    return rows;
}

Rows OfRank(HeroCardInfo& hero, HeroCardInfo& preview) {
    if (!preview.Skill || !hero.Skill) return {};
    Rows rows{OfPower(hero, hero.IsMaxRankLevel() ? nullptr : &preview)};
    for (const Ref<BaseSkill>& next : preview.Skill->GetBaseSkill()) {
        const Ptr<RTSSkill> ofBattles = Cast<RTSSkill>(next);
        const Ptr<BaseSkill> ownSkill = hero.Skill->GetBaseSkillById(next->Id);
        // A stronger version of a battle skill has another id, but the same class.
        const Ptr<BaseSkill> currentSkill =
            ofBattles ? Ptr<BaseSkill>(hero.Skill->GetRTSSkill(ofBattles->Config->Skill_Class)) : ownSkill;
        rows.push_back({.Style = HeroPromotionInfoCellModel::EnumStyle::RankUp,
                        .DisplayName = next->Name(),
                        .CurrentValue = currentSkill ? currentSkill->SkillValue().FormatValue : "",
                        .NextValue = next->SkillValue().FormatValue,
                        .SkillInfo = ownSkill ? Ref(ownSkill) : next,
                        .IsRTSAttr = bool(ofBattles)});
    }
    return rows;
}

void Show(UIContainer& view, Ptr<TableView> table, Rows rows, float height) {
    const auto placeOf = [](const HeroPromotionInfoCellModel& row) {
        if (!row.SkillInfo) return 0;
        return row.SkillInfo->IsLocked() ? 2 : 1;
    };
    SortBy(rows, [&](const auto& a, const auto& b) { return placeOf(a) < placeOf(b); });
    RowList list;
    for (const HeroPromotionInfoCellModel& row : rows) list.Add<HeroPromotionInfoCell>(row).Height(height);
    view.ShowRows(table, list);
}

}  // namespace HeroPromotionRows

// ---- rows ----

void HeroPromotionInfoCell::OnBind(Binder& node) {
    node("Icon/mPresenter", mSkillIcon)("Icon/m_sprIcon", mIcon)("m_sprNew", mNewMark);
    node("Texts/m_lblName", mName)("Texts/m_lblStarDesc", mStarText);
    node("m_layerProperty", mValuePart)("m_layerProperty/m_sprArrow", mArrow);
    node("m_layerProperty/m_lblPropertyValue1", mValue);
    node("m_layerProperty/m_lblPropertyValue2", mNextValue);
}

void HeroPromotionInfoCell::OnDestroy() {
    if (mNumberAnimation) mNumberAnimation->Kill();
    UIItem::OnDestroy();
}

void HeroPromotionInfoCell::Binding(const HeroPromotionInfoCellModel& data) {
    const bool isLocked = data.SkillInfo && data.SkillInfo->IsLocked();
    ShowIcon(data);
    ShowTexts(data);
    ShowColours(data.IsRTSAttr, isLocked);
    mNewMark->SetActive(data.SkillInfo && !isLocked && data.IsNewFlag);

    const bool rises = !data.NextValue.empty() && data.NextValue != data.CurrentValue;
    mArrow->SetActive(rises);
    mNextValue->SetActive(rises);
    ImageExtension::SetGrayForUI(mArrow, isLocked);
    ShowPropertyValue(data.CurrentValue, data.NextValue);
}

void HeroPromotionInfoCell::ShowIcon(const HeroPromotionInfoCellModel& data) {
    const Ptr<AbsSkill> skill = data.SkillInfo;
    mSkillIcon->SetActive(bool(skill));
    mIcon->SetActive(!skill);
    mSkillIcon->SetClickListener(nullptr);
    if (skill) {
        mSkillIcon->SetContext(skill, EnumPresenterStyle::BorderIconOnlyStyle);
        mSkillIcon->SetSize(mIcon->GetNode()->Size());
    } else {
        HeroCardHelper::SetSpriteName(mIcon, data.IconSprite);
    }
    if (skill && skill->SkillCategory == EnumSkillCategory::SpecialDirection && data.HeroInfo)
        mSkillIcon->SetClickListener([hero = data.HeroInfo](Ptr<ItemPresenter>) {
            Systems().Hero()->ShowHeroSpecializedSkillChooseView(*hero);
        });
}

void HeroPromotionInfoCell::ShowTexts(const HeroPromotionInfoCellModel& data) {
    const Ptr<AbsSkill> skill = data.SkillInfo;
    const bool isTold = data.Style == HeroPromotionInfoCellModel::EnumStyle::StarUp;  // in words, not by a value
    const std::string name = isTold && skill ? skill->Name() : data.DisplayName;
    if (mName->GetText() != name) mTurnsNumbers = false;  // the list has put another value here
    mName->SetText(name);
    std::string description;
    if (isTold) description = skill ? skill->Desc() : data.CurrentValue;
    mStarText->SetText(description);
    mStarText->SetActive(isTold);
    mValuePart->SetActive(!isTold);
}

void HeroPromotionInfoCell::ShowColours(bool isOfBattles, bool isLocked) {
    using Tone = EnumTextStyleColorOverride;
    for (const Ref<StyledText>& label : {mName, mValue})
        label->SetStyle(isOfBattles ? TextStyleEnum::KEL_White_Medium_ : TextStyleEnum::KEL_Green_W3_Medium_);
    mStarText->SetStyle(isOfBattles ? TextStyleEnum::KEL_White_Small_ : TextStyleEnum::KEL_Green_W3_Small_);
    for (const Ref<StyledText>& label : {mName, mStarText, mValue})
        label->SetColorOverride(isLocked ? Tone::Gray : Tone::None);
    mNextValue->SetColorOverride(isLocked ? Tone::Gray : Tone::Green);
}

void HeroPromotionInfoCell::ShowPropertyValue(const std::string& current, const std::string& next) {
    StopNumbers();
    const std::string old = mValue->GetText();
    const Callback<> showCurrent(this, [=, this] { mValue->SetText(current); });
    const Callback<> showNext(this, [=, this] { mNextValue->SetText(next); });
    if (!mTurnsNumbers || old.empty() || current.empty() || old == current) {
        showCurrent();
        showNext();
        return;
    }

    constexpr double halfTurnSeconds = 0.5, countSeconds = 1;
    const Ptr<Node> turning = mValue->GetNode();
    mNumberAnimation = Tween::Sequence();
    mNumberAnimation->Append(Tween::Scale(turning, {1, 0, 1}, halfTurnSeconds))->AppendCallback(showCurrent);
    mNumberAnimation->Append(Tween::Scale(turning, Vector3::One, halfTurnSeconds));
    mNumberAnimation->AppendCallback({this, [this] { mTurnsNumbers = false; }});
    const std::optional<int32_t> target = ParseNumber<int32_t>(next);
    if (!target) return void(mNumberAnimation->AppendCallback(showNext));
    const int32_t from = NumberOrZero(mNextValue->GetText());
    const auto count = [this](int32_t now) { mNextValue->SetText(std::to_string(now)); };
    mNumberAnimation->Append(Tween::Value<int32_t>(this, from, *target, countSeconds, {this, count}));
}

void HeroPromotionInfoCell::StopNumbers() {
    if (const Ref<TweenSequence> running = std::exchange(mNumberAnimation, nullptr)) running->Kill();
    mValue->GetNode()->SetLocalScale(Vector3::One);
}

void HeroPromotionInfoCell::OpenNumberAniamtion() { mTurnsNumbers = true; }

void HeroPromotionInfoCell::CloseNumberAniamtion() {
    mTurnsNumbers = false;
    StopNumbers();
}

// ---- the bar ----

void HeroPromotionProgressBar::OnBind(Binder& node) {
    node("Bottom", mBottomSlider)("Top", mTopSlider)("Animation", mGainSlider);
    mNewColor = mTopSlider->Fill()->Get<Graphic>()->GetColor();
    mOldColor = mBottomSlider->Fill()->Get<Graphic>()->GetColor();
}

void HeroPromotionProgressBar::OnDestroy() {
    if (mGainRun) mGainRun->Kill();
    UIItem::OnDestroy();
}

void HeroPromotionProgressBar::SetValue(float oldProgress, float newProgress) {
    if (oldProgress > 0)
        ShowBars(oldProgress, newProgress, /*isTopNew=*/false);
    else
        ShowBars(newProgress, oldProgress, /*isTopNew=*/true);
}
void HeroPromotionProgressBar::SetFillProgress(float progress) { ShowBars(progress, 1, /*isTopNew=*/true); }

void HeroPromotionProgressBar::ShowBars(float top, float bottom, bool isTopNew) {
    mTopSlider->SetValue(top);
    mBottomSlider->SetValue(bottom);
    mTopSlider->Fill()->Get<Graphic>()->SetColor(isTopNew ? mNewColor : mOldColor);
    mBottomSlider->Fill()->Get<Graphic>()->SetColor(isTopNew ? mOldColor : mNewColor);
}

void HeroPromotionProgressBar::PlayGain(bool isNewLevel, float remainValue) {
    constexpr double secondsForTheBar = 0.62, secondsAtTheEnd = 0.35;
    const Callback<float> show(this, [this](float value) { mGainSlider->SetValue(value); });
    if (mGainRun) mGainRun->Kill();
    mGainSlider->SetActive(true);
    show(0);
    mGainRun = Tween::Sequence();
    // The old level fills up from remainValue, too: where it really stood isn't known here.
    if (isNewLevel) mGainRun->Append(Tween::Value<float>(this, remainValue, 1, secondsForTheBar, show));
    mGainRun->Append(Tween::Value<float>(this, 0, remainValue, remainValue * secondsForTheBar, show))
        ->AppendInterval(secondsAtTheEnd)
        ->AppendCallback({this, [this] { mGainSlider->SetActive(false); }});
}

// ---- experience ----

void HeroPromotionExpItem::OnBind(Binder& node) {
    node("Line/m_lblGainExpText", mTitle)("Line/m_lblCurExp", mExp)("Line/m_lblGainExp", mExpGain);
    node("Line/m_lblUpgradeDesc", mLevelGain)("mExpBar", Bar);
}

void HeroPromotionExpItem::ShowLevel(const HeroCardInfo& hero, int32_t appendExp, const HeroCardInfo::Upgrade& gain) {
    const auto shareOf = [](int32_t part, int32_t whole) { return static_cast<float>(BarFill::Share(part, whole)); };
    const int32_t exp = hero.CurExp(), total = exp + appendExp;
    if (gain.MinNeedExp > 0 && total >= gain.MinNeedExp)
        Bar->SetFillProgress(shareOf(total - gain.MinNeedExp, gain.TotalNeedExp - gain.MinNeedExp));
    else
        Bar->SetValue(shareOf(exp, gain.TotalNeedExp), shareOf(total, gain.TotalNeedExp));
    SetExpInfos(Lang::GetString("gain_exp_text"), exp, gain.TotalNeedExp, appendExp, gain.Levels);
}

void HeroPromotionExpItem::ShowRank(const HeroCardInfo& hero, int32_t appendExp) {
    const int32_t exp = hero.RankExp();
    const float reached = HeroRankSpec::RankExpToProgress(hero.RankLevel(), exp + appendExp);
    const float part = std::fmod(reached, 1.0f);
    if (reached > 1)
        Bar->SetFillProgress(part == 0 ? 1 : part);
    else
        Bar->SetValue(HeroRankSpec::RankExpToProgress(hero.RankLevel(), exp), reached);
    // "Rank experience"
    SetExpInfos(Lang::GetString(164045), exp, HeroUpgradeRankHandler::GetNeedExp_NextRank(hero, appendExp), appendExp,
                appendExp > 0 ? hero.GetMaxUpgradeRankLvWithAddExp(exp + appendExp) : 0);
}

void HeroPromotionExpItem::ShowFull(const std::string& title) {
    Bar->SetValue(1, 0);
    SetExpInfos(title, 0, 0, 0, 0);
}

void HeroPromotionExpItem::SetExpInfos(const std::string& title, int32_t curExp, int32_t needExp, int32_t appendExp,
                                       int32_t levelsGained) {
    mTitle->SetText(title);
    mExp->SetText(needExp > 0 ? Format("{0}/{1}", curExp, needExp) : "");
    mExpGain->SetText(appendExp > 0 ? Format("+{0}", appendExp) : "");
    mLevelGain->SetText(levelsGained > 0 ? Lang::GetString("hero_level_add", levelsGained) : "");
}

// ---- materials ----

namespace {

using MaterialStyle = HeroPromotionMaterialModel::Style;

bool IsSuperCard(const HeroPromotionMaterialModel& material) {
    const auto card = Cast<HeroExpCardInfo>(material.itemInfo);
    return card && card->IsSuperCard();
}

class HeroPromotionMaterialCard : public UIItem {
public:
    void Binding(const Ref<HeroPromotionMaterialModel>& material, Callback<Ptr<ItemPresenter>> onTapped) {
        mModel = material;
        mCard->SetContext(material->itemInfo, EnumPresenterStyle::BorderIconOnlyStyle);
        mCard->SetSize(HeroMaterialCard::CardSize);
        mCard->SetClickListener(std::move(onTapped));
        if (const auto card = mCard->GetItemView<HeroMaterialCard>()) card->CanComposeMaterial = true;
        if (const auto card = mCard->GetItemView<HeroCardSmall>()) card->SetShowLockIcon(true);
        material->itemInfo->Count.Subscribe({this, &HeroPromotionMaterialCard::ShowAmount}).AddTo(WhileBound());
    }

private:
    void OnBind(Binder& node) override {
        node("imgSelection", mSelectedMark)("mContainer", mCard)("lblNumber", mNumber);
        Root()->SetName("HeroPromotionMaterialCard(Clone)");  // by which the tutorial finds it
    }

    void ShowAmount() {
        const int32_t owned = mModel->Owned();
        int32_t& amount = mModel->selectedAmount;
        const bool isCost = mModel->style == MaterialStyle::StarUp;
        const bool isMany = mModel->style == MaterialStyle::Armband || mModel->style == MaterialStyle::AwakeSkill;
        if (!isCost) amount = std::min(amount, owned);
        mSelectedMark->SetActive(!isCost && amount > 0);
        // Most things that he has only one of need no number.
        mNumber->SetActive(isCost || mModel->style == MaterialStyle::AwakeSkill || owned > 1 ||
                           Cast<HeroExpCardInfo>(mModel->itemInfo) || Cast<HeroRankCardInfo>(mModel->itemInfo));
        const auto textOf = [&](int32_t number) {
            return isMany ? ResourcePresentSpec::GetFormattedResourceString(number) : std::to_string(number);
        };
        mNumber->SetText(isCost ? textOf(owned) + "/" + textOf(amount) : textOf(amount) + "/" + textOf(owned));
        mNumber->SetColorOverride(WarnIf(owned < amount));
    }

    Ref<HeroPromotionMaterialModel> mModel;
    Ref<Node> mSelectedMark;
    Ref<ItemPresenter> mCard;
    Ref<StyledText> mNumber;
};

}  // namespace

void HeroPromotionMaterialsAdapter::OnBind(Binder& node) {
    node("m_nodeMaterial", mMaterialCards)("Count/mInputBar", mInputBar)("m_lblNoMaterial", mEmptyHint);
}

void HeroPromotionMaterialsAdapter::OnInitializeComponent() {
    mInputBar->SetValueChangedLisenter({this, &HeroPromotionMaterialsAdapter::Choose});
    mInputBar->Hide();
}

void HeroPromotionMaterialsAdapter::Show(const HeroPromotionMaterials& materials, const std::string& emptyText) {
    mMaterials = materials;
    mCurrent = nullptr;
    mInputBar->Hide();
    mEmptyHint->SetText(materials.empty() ? emptyText : "");
    ShowRows<HeroPromotionMaterialCard>(
        mMaterialCards, mMaterials,
        [this](HeroPromotionMaterialCard& card, const Ref<HeroPromotionMaterialModel>& material) {
            card.Binding(material, {this, [=, this](Ptr<ItemPresenter> presenter) { OnTapped(material, *presenter); }});
        });
}

void HeroPromotionMaterialsAdapter::Refresh() {
    mMaterialCards->RefreshDisplay();
    mInputBar->SetActive(mCurrent && mCurrent->enableInputBar && mCurrent->selectedAmount > 0);
    if (!mCurrent) return;
    mInputBar->SetValueRange(0, mCurrent->Owned());
    mInputBar->SetValueFrozenCallback(mCurrent->selectedAmount);
}

void HeroPromotionMaterialsAdapter::ShowChosen() {
    const auto chosen = std::ranges::find_if(mMaterials, [](const auto& each) { return each->selectedAmount > 0; });
    if (chosen == mMaterials.end()) return;
    const int index = static_cast<int>(chosen - mMaterials.begin());
    const float begin = mMaterialCards->GetOffsetFromIndex(index).x,
                end = mMaterialCards->GetOffsetFromIndex(index + 1).x;
    const float left = mMaterialCards->getContentOffset().x;
    if (begin < left || end > left + mMaterialCards->getViewportSize().x) mMaterialCards->ScrollToCellIndex(index);
}

HeroPromotionMaterials HeroPromotionMaterialsAdapter::GetSelectedMaterials() const {
    HeroPromotionMaterials selected = mMaterials;
    std::erase_if(selected, [](const auto& material) { return material->selectedAmount <= 0; });
    return selected;
}

void HeroPromotionMaterialsAdapter::CleanSelectedMaterials() {
    for (const Ref<HeroPromotionMaterialModel>& material : mMaterials) material->selectedAmount = 0;
    mCurrent = nullptr;
    Refresh();
}

void HeroPromotionMaterialsAdapter::OnTapped(const Ref<HeroPromotionMaterialModel>& material, ItemPresenter& card) {
    // "This hero is locked. Unlock him on his own page first."
    if (const auto hero = Cast<HeroCardInfo>(material->itemInfo); hero && hero->IsLockedByUser) return ToastOf(164873);
    if (material->style == MaterialStyle::StarUp) return card.TriggerDefaultClick();
    // The cards without a bar, those of DropWhatConflicts, lead beyond the level that the stars allow.
    if (material->enableInputBar && Cast<HeroExpCardInfo>(material->itemInfo) && CurrentHeroInfo &&
        CurrentHeroInfo->Level() >= CurrentHeroInfo->Config.GetMaxLevelWithCurStar())
        return ToastOf(160029);  // "Raise this hero's stars to go beyond this level."
    mCurrent = material;
    const int32_t oneOrNone = material->selectedAmount < 1 ? 1 : 0;
    Choose(material->enableInputBar ? material->selectedAmount + 1 : oneOrNone);
}

void HeroPromotionMaterialsAdapter::Choose(int32_t amount) {
    const Ref<HeroPromotionMaterialModel> material = mCurrent;
    if (!material) return;
    const bool isCapped = material->IsExpOverflow && !IsSuperCard(*material);
    amount = std::min(amount, isCapped ? material->selectedAmount : material->Owned());
    if (std::exchange(material->selectedAmount, amount) != amount) {
        if (amount > 0) DropWhatConflicts(*material);
        OnChanged(material);
    }
    Refresh();
}

// A card that raises a hero to its own level is used alone.
void HeroPromotionMaterialsAdapter::DropWhatConflicts(const HeroPromotionMaterialModel& chosen) {
    const char* tip = nullptr;
    for (const Ref<HeroPromotionMaterialModel>& other : GetSelectedMaterials()) {
        if (other.Raw() == &chosen || !(IsSuperCard(chosen) || IsSuperCard(*other))) continue;
        other->selectedAmount = 0;
        // "Only one diploma can be used at a time.", "A diploma can't be used together with other cards."
        tip = IsSuperCard(chosen) && IsSuperCard(*other) ? "material_immediateTip2" : "material_immediateTip1";
    }
    if (tip) ToastOf(tip);
}
