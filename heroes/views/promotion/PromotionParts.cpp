/*
 * Builds the rows that compare a hero's values now and after a promotion, and draws them and the
 * experience bar. The functions in HeroPromotionRows read the hero and a preview filled by
 * SetPreview; Show sorts the row models into a table of HeroPromotionInfoCell. A cell turns its
 * old number into the new one if it was told so before being bound again. HeroPromotionExpItem
 * works out shares of a level or rank and gives them to a HeroPromotionProgressBar, which lays two
 * sliders over each other and uses a third for the gain.
 */
#include "heroes/views/promotion/PromotionParts.h"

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
#include "heroes/views/HeroCardHelper.h"
#include "ui/ViewParts.h"
#include "ui/controls/BarFill.h"
#include "ui/effects/ImageExtension.h"
#include "ui/items/ItemPresenter.h"

// ---- what the rows say ----

namespace HeroPromotionRows {

void SetPreview(HeroCardInfo& preview, const HeroCardInfo& hero, int32_t star, int32_t level, int32_t rankExp) {
    // The preview is used again and again, so each of these values is set anew. Skills and power
    // are brought up to date after them, the skills first so that the power can count the renewed
    // ones.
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
    // Fractions are cut off, so 120.2 and 120.9 both read 120, and as the texts are equal the cell
    // shows no rise.
    add("heroStar_attack", HeroIconSpec::GetHeroDamagePerSecondIcon(), /*isOfBattles=*/true,
        [](HeroCardInfo& card) { return Truncate32(card.RtsAttr().DamagePerSecond.Value()); });
    add("heroStar_blood", HeroIconSpec::GetHeroBloodIcon(), /*isOfBattles=*/true,
        [](HeroCardInfo& card) { return Truncate32(card.RtsAttr().Blood.Value()); });
    return rows;
}

Rows OfRank(HeroCardInfo& hero, HeroCardInfo& preview) {
    if (!preview.Skill || !hero.Skill) return {};
    Rows rows{OfPower(hero, hero.IsMaxRankLevel() ? nullptr : &preview)};
    // Goes through the preview's skills, not the hero's, so that one which the hero doesn't have
    // yet gets a row too, with an empty present value.
    for (const Ref<BaseSkill>& next : preview.Skill->GetBaseSkill()) {
        const Ptr<RTSSkill> ofBattles = Cast<RTSSkill>(next);
        const Ptr<BaseSkill> ownSkill = hero.Skill->GetBaseSkillById(next->Id);
        // A stronger version of a battle skill has another id, but the same class.
        const Ptr<BaseSkill> currentSkill =
            ofBattles ? Ptr<BaseSkill>(hero.Skill->GetRTSSkill(ofBattles->Config->Skill_Class)) : ownSkill;
        // SkillInfo prefers the hero's own skill, so that its IsLocked tells how things stand now;
        // that decides the row's place and its grey colour.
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
    // Values come first, then unlocked skills, then locked ones: power, a locked and an unlocked
    // skill end up as power, unlocked, locked.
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

// ShowTexts must run before ShowPropertyValue: it compares the old name with the new one and may
// forbid the turning of numbers, which the latter then obeys.
void HeroPromotionInfoCell::Binding(const HeroPromotionInfoCellModel& data) {
    const bool isLocked = data.SkillInfo && data.SkillInfo->IsLocked();
    ShowIcon(data);
    ShowTexts(data);
    ShowColours(data.IsRTSAttr, isLocked);
    mNewMark->SetActive(data.SkillInfo && !isLocked && data.IsNewFlag);

    // The texts are compared, not numbers; an empty or equal next value hides the arrow and the
    // second label.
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
    // The list uses cells again, so a click left from an earlier skill is removed before the one
    // case below sets its own.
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
    // A run from the last binding would go on writing its own numbers into the labels, so it is
    // stopped before the old text is read.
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
    // The label narrows to nothing in half a second, changes its text unseen, and widens again;
    // the second number moves after that. Going from 120 to 135 takes one second, and counting the
    // next value from 135 to 150 takes another.
    mNumberAnimation->Append(Tween::Scale(turning, {1, 0, 1}, halfTurnSeconds))->AppendCallback(showCurrent);
    mNumberAnimation->Append(Tween::Scale(turning, Vector3::One, halfTurnSeconds));
    mNumberAnimation->AppendCallback({this, [this] { mTurnsNumbers = false; }});
    // A next value that can't be read as a number isn't counted up but set in one step after the
    // turn.
    const std::optional<int32_t> target = ParseNumber<int32_t>(next);
    if (!target) return void(mNumberAnimation->AppendCallback(showNext));
    // Taken now, while the label still shows the value of the last binding; 0 if that isn't a
    // number.
    const int32_t from = NumberOrZero(mNextValue->GetText());
    const auto count = [this](int32_t now) { mNextValue->SetText(std::to_string(now)); };
    mNumberAnimation->Append(Tween::Value<int32_t>(this, from, *target, countSeconds, {this, count}));
}

void HeroPromotionInfoCell::StopNumbers() {
    if (const Ref<TweenSequence> running = std::exchange(mNumberAnimation, nullptr)) running->Kill();
    // A killed run may leave the label half turned, with a width between 0 and 1.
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
    // Read before ShowBars first swaps them; later the sliders' colours no longer tell which is
    // the new one.
    mNewColor = mTopSlider->Fill()->Get<Graphic>()->GetColor();
    mOldColor = mBottomSlider->Fill()->Get<Graphic>()->GetColor();
}

void HeroPromotionProgressBar::OnDestroy() {
    if (mGainRun) mGainRun->Kill();
    UIItem::OnDestroy();
}

void HeroPromotionProgressBar::SetValue(float oldProgress, float newProgress) {
    // The top bar hides what lies beneath it. From 0.4 to 0.7 the old colour covers 0.4 and the
    // new one shows behind it up to 0.7. From 0 the new part itself goes on top, with nothing
    // behind it.
    if (oldProgress > 0)
        ShowBars(oldProgress, newProgress, /*isTopNew=*/false);
    else
        ShowBars(newProgress, oldProgress, /*isTopNew=*/true);
}
// For a gain that passes into the next level: the old colour lies behind at full length, and the
// new one shows how far the gain reaches there.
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
    // Otherwise the earlier run would still move the slider and hide it in the middle of this one.
    if (mGainRun) mGainRun->Kill();
    mGainSlider->SetActive(true);
    show(0);
    // With a new level and a remainValue of 0.5 the slider fills from 0.5 to 1 in 0.62 s, then
    // from 0 to 0.5 in 0.31 s, stays for 0.35 s and vanishes.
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
    // From MinNeedExp on, the bar covers just the stretch up to TotalNeedExp: with 100 and 300, a
    // total of 150 gives (150 - 100) / (300 - 100) = 0.25. Below it both shares are of
    // TotalNeedExp: 20 owned and 30 more of 100 give 0.2 and 0.5.
    if (gain.MinNeedExp > 0 && total >= gain.MinNeedExp)
        Bar->SetFillProgress(shareOf(total - gain.MinNeedExp, gain.TotalNeedExp - gain.MinNeedExp));
    else
        Bar->SetValue(shareOf(exp, gain.TotalNeedExp), shareOf(total, gain.TotalNeedExp));
    SetExpInfos(Lang::GetString("gain_exp_text"), exp, gain.TotalNeedExp, appendExp, gain.Levels);
}

void HeroPromotionExpItem::ShowRank(const HeroCardInfo& hero, int32_t appendExp) {
    const int32_t exp = hero.RankExp();
    const float reached = HeroRankSpec::RankExpToProgress(hero.RankLevel(), exp + appendExp);
    // Each whole in reached is one full bar. 2.25 leaves 0.25 to show; 2 leaves no rest, and a
    // full bar is drawn instead of an empty one. A reached of 1 goes the other way and shows the
    // present progress as well.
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
