/*
 * Draws a skill as a card, alone or with its name, and explains it in an alert that lists its
 * effect step by step. The setters of the cards store what they get and redraw from it, so style,
 * lock and skill may come in any order, and nothing is drawn before there is a skill. A tap on a
 * card leads to the alert or to a small adorner, depending on the skill's category.
 */
#include "heroes/skills/SkillCards.h"

#include "heroes/core/rules/HeroIconSpec.h"
#include "heroes/core/skills/HeroSkillSpec.h"
#include "ui/ViewParts.h"
#include "ui/effects/ImageExtension.h"
#include "ui/items/ItemPresenterAdorner.h"

namespace {

// One entry of the alert's list. IsRank tells whether Level is drawn as a rank's badge or written
// as a plain number.
struct SkillEffectStep {
    int32_t Level;
    bool IsRank;
    std::string Value;
};

class SkillEffectItem : public UIItem {
public:
    // Sets or hides each part for both kinds of step, so an item that showed a rank before keeps
    // nothing of it when it gets a level.
    void Binding(const SkillEffectStep& step) {
        mStepBackground->SetHotImageId(step.IsRank ? HeroIconSpec::GetRankBG(step.Level)
                                                   : "specialized_skill_level_bg");
        mRank->SetActive(step.IsRank);
        if (step.IsRank) mRank->SetHotImageId(HeroIconSpec::GetRankIcon(step.Level));
        mLevel->SetText(step.IsRank ? "" : std::to_string(step.Level));
        mValue->SetText(step.Value);
    }

private:
    void OnBind(Binder& node) override {
        node("icons/img_RankBG", mStepBackground)("icons/img_Rank", mRank)("icons/lblNum", mLevel)("txt_Value", mValue);
    }

    Ref<UIHotImage> mStepBackground, mRank;
    Ref<StyledText> mLevel, mValue;
};

// The two special texts are for robots' skills at star level 0 and 1. From 2 on, and for skills of
// other categories, the general tip names the star level.
std::string UnlockTipOf(const AbsSkill& skill) {
    // "Unlocks with the robot", "Unlocks with its refit"
    if (skill.SkillCategory == EnumSkillCategory::CrazyRobotRTS && skill.UnLockStarLevel <= 1)
        return Lang::GetString(skill.UnLockStarLevel == 0 ? "robot_reform4" : "robot_reform5");
    return Lang::GetString("skill_unlock_tip", skill.UnLockStarLevel);
}

}  // namespace

// ---- the card ----

void HeroSkillLargeCard::OnBind(Binder& node) {
    node("m_nodeSkill/m_sprSkill", mCardIcon)("m_nodeSkill/m_sprSkillRarity", mRarity);
    node("m_nodeSkill/m_sprLock", mLock);
    node("m_nodeSkill/mSprSkillValueBG", mSkillValuePart);
    node("m_nodeSkill/mSprSkillValueBG/mLblSkillValue", mSkillValue);
    node("m_nodeSkill/mSkillNumBg", mUsesPart)("m_nodeSkill/mSkillNumBg/mSkillNumber", mUses);
}

// With a null skill the redraw stops at once: the card keeps its last picture, and a tap on it
// does nothing.
void HeroSkillLargeCard::SetContext(const Ref<ItemPresenterInfo>& context) {
    mShownSkill = Cast<AbsSkill>(context);
    ShowData();
}

void HeroSkillLargeCard::SetCardStyle(EnumHeroSkillCardStyle style) {
    mStyle = style;
    ShowData();
}

void HeroSkillLargeCard::TakePresenterStyle(EnumPresenterStyle style) {
    if (style == EnumPresenterStyle::BorderIconWithBgStyle) return;  // only items have it
    // Any style but the normal one ends as the bare icon here; CardWithValue can be had only
    // through SetCardStyle.
    SetCardStyle(style == EnumPresenterStyle::NormalStyle ? EnumHeroSkillCardStyle::NormalStyle
                                                          : EnumHeroSkillCardStyle::BorderIconOnlyStyle);
}

// Forcing can only add a lock. With false, a skill that is locked by itself still looks locked.
void HeroSkillLargeCard::SetSkillForceLock(bool isLocked) {
    mIsLockForced = isLocked;
    ShowData();
}

void HeroSkillLargeCard::SetGray(bool gray) { ImageExtension::SetGrayForChildren(Root(), gray); }

// An awake skill has neither a rarity nor a value.
void HeroSkillLargeCard::ShowData() {
    if (!mShownSkill) return;
    // Null for awake skills. Rarity, value and uses all hang on this pointer, so it must be tested
    // before each use.
    const Ptr<BaseSkill> valued =
        mShownSkill->SkillCategory == EnumSkillCategory::AwakeSkill ? nullptr : Cast<BaseSkill>(mShownSkill);
    const bool isLocked = mIsLockForced || mShownSkill->IsLocked();
    // True only if valued is set, which is what lets the lines below read the value and the uses
    // without another test.
    const bool hasNumbers = valued && !isLocked && mStyle != EnumHeroSkillCardStyle::BorderIconOnlyStyle;
    // A skill without an icon gets the empty frame instead of a blank picture.
    mCardIcon->SetHotImageId(mShownSkill->Icon().empty() ? "awake_icon_empty" : mShownSkill->Icon());
    ImageExtension::SetGrayForUI(mCardIcon->GetNode(), isLocked);
    mLock->SetActive(isLocked);
    mRarity->SetActive(bool(valued));
    if (valued) mRarity->SetHotImageId(valued->SkillRarityImg());
    mSkillValuePart->SetActive(hasNumbers);
    mSkillValue->SetText(hasNumbers ? valued->SkillValue().FormatValue : "");
    // A negative count means that there is none to show, while 0 is still shown. The call is
    // reached only with hasNumbers, so never on null.
    mUsesPart->SetActive(hasNumbers && valued->GetFreeSpeed() >= 0);
    mUses->SetText(std::to_string(mShownSkill->GetFreeSpeed()));
}

// Normal and RTS skills open the alert, robots' skills the adorner. A skill of another category
// ignores the tap.
void HeroSkillLargeCard::OnDefaultClickedHandler() {
    if (!mShownSkill) return;
    const EnumSkillCategory category = mShownSkill->SkillCategory;
    if (category == EnumSkillCategory::Normal || category == EnumSkillCategory::RTS)
        HeroSkillInfoAlert::Open(*mShownSkill);
    if (category == EnumSkillCategory::CrazyRobotRTS)
        UIManager::CreateSimpleAdorner(mShownSkill, EnumItemPresenterAdornerCategory::SimpleItemPresenterInfo);
}

// ---- with its name ----

void HeroSkillCardWithName::OnBind(Binder& node) {
    node("mItemPresenter", Presenter)("m_lblSkillName", mName)("E_HeroSpecializedSkills_wuqi", mTalentMark);
}

void HeroSkillCardWithName::SetContext(const Ref<AbsSkill>& skill) {
    mSkill = skill;
    // The null is stored, but name and icon stay as they were.
    if (!skill) return;
    Presenter->SetContext(skill);
    Presenter->SetSize({88, 88});
    // Passes the forced lock on to the card inside, so that its icon and the name beside it agree
    // on being locked.
    Presenter->GetItemView<HeroSkillLargeCard>()->SetSkillForceLock(mIsLockForced);
    const bool isLocked = mIsLockForced || skill->IsLocked();
    const Ptr<SpecializedSkillDirection> direction = Cast<SpecializedSkillDirection>(skill);
    mName->SetText(isLocked ? UnlockTipOf(*skill) : skill->Name());
    // The mark needs an unlocked skill that is a direction and has a talent; a plain skill fails
    // at the cast.
    mTalentMark->SetActive(!isLocked && direction && direction->TalentId > 0);
}

// Before the first skill this only keeps the flag, which SetContext applies once a skill comes.
void HeroSkillCardWithName::SetSkillForceLock(bool isLocked) {
    mIsLockForced = isLocked;
    SetContext(mSkill);
}

// ---- the alert ----

void HeroSkillInfoAlert::OnBind(Binder& node) {
    node("Title/txt_Title", mTitle)("Content/m_SkillIconNode", mSkillIcon);
    node("Content/Texts/m_lblDesc", mDescription)("Content/Texts/m_lblUnlockTip", mUnlockTip);
    node("m_nodeRankEffect/mSkillEffects", mSteps);
}

void HeroSkillInfoAlert::ShowSkill(AbsSkill& skill) {
    mSkillIcon->SetContext(&skill, EnumPresenterStyle::BorderIconOnlyStyle);
    // A tap on the icon closes the alert. The card's own handler would open another one for a
    // normal or RTS skill.
    mSkillIcon->SetClickListener({this, [this](Ptr<ItemPresenter>) { CloseAlert(); }});
    mTitle->SetText(skill.Name());
    mDescription->SetText(skill.Desc());

    // Null for other skills. It decides the rest of the alert: specialised skills go by level and
    // show no unlock tip, the others go by rank.
    const auto* special = dynamic_cast<const SpecializedSkill*>(&skill);
    mUnlockTip->SetActive(!special && skill.IsLocked());
    mUnlockTip->SetText(UnlockTipOf(skill));
    // Ranks are valued at their very start, with no experience in them, so the list is the same
    // however far the hero has got.
    const auto valueAt = [&](int32_t level) {
        if (special) return special->GetEffectStrByLevel(level);
        return HeroSkillSpec::GetSkillValue(skill.Id, HeroSkillSpec::GetSkillRankEffect(skill.Id, level, /*rankExp=*/0))
            .FormatValue;
    };
    std::vector<SkillEffectStep> steps;
    // Both limits are inclusive: a last level of 5 gives five steps, 1 to 5.
    const int32_t lastLevel = special ? special->MaxLevel() : HeroConst::MaxRankLevel;
    for (int32_t level = 1; level <= lastLevel; ++level) steps.push_back({level, !special, valueAt(level)});
    ShowItems<SkillEffectItem>(mSteps, steps);
}
