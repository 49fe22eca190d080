#include "heroes/skills/SkillCards.h"

#include "heroes/core/rules/HeroIconSpec.h"
#include "heroes/core/skills/HeroSkillSpec.h"
#include "ui/ViewParts.h"
#include "ui/effects/ImageExtension.h"
#include "ui/items/ItemPresenterAdorner.h"

namespace {

struct SkillEffectStep {
    int32_t Level;
    bool IsRank;
    std::string Value;
};

class SkillEffectItem : public UIItem {
public:
    void Binding(const SkillEffectStep& step) {
        mRankBG->SetHotImageId(step.IsRank ? HeroIconSpec::GetRankBG(step.Level) : "specialized_skill_level_bg");
        mRank->SetActive(step.IsRank);
        if (step.IsRank) mRank->SetHotImageId(HeroIconSpec::GetRankIcon(step.Level));
        mNum->SetText(step.IsRank ? "" : std::to_string(step.Level));
        mValue->SetText(step.Value);
    }

private:
    void OnBind(Binder& node) override {
        node("icons/img_RankBG", mRankBG)("icons/img_Rank", mRank)("icons/lblNum", mNum)("txt_Value", mValue);
    }

    Ref<UIHotImage> mRankBG, mRank;
    Ref<StyledText> mNum, mValue;
};

std::string UnlockTipOf(const AbsSkill& skill) {
    // "Unlocks with the robot", "Unlocks with its refit"
    if (skill.SkillCategory == EnumSkillCategory::CrazyRobotRTS && skill.UnLockStarLevel <= 1)
        return Lang::GetString(skill.UnLockStarLevel == 0 ? "robot_reform4" : "robot_reform5");
    return Lang::GetString("skill_unlock_tip", skill.UnLockStarLevel);
}

}  // namespace

// ---- the card ----

void HeroSkillLargeCard::OnBind(Binder& node) {
    node("m_nodeSkill/m_sprSkill", mCardIcon)("m_nodeSkill/m_sprSkillRarity", mSprSkillRarity);
    node("m_nodeSkill/m_sprLock", mSprLock);
    node("m_nodeSkill/mSprSkillValueBG", mSprSkillValueBG);
    node("m_nodeSkill/mSprSkillValueBG/mLblSkillValue", mLblSkillValue);
    node("m_nodeSkill/mSkillNumBg", mSkillNumBg)("m_nodeSkill/mSkillNumBg/mSkillNumber", mCardNumber);
}

void HeroSkillLargeCard::SetContext(const Ref<ItemPresenterInfo>& ctx) {
    mSkillData = Cast<AbsSkill>(ctx);
    ShowData();
}

void HeroSkillLargeCard::SetCardStyle(EnumHeroSkillCardStyle style) {
    mStyle = style;
    ShowData();
}

void HeroSkillLargeCard::TakePresenterStyle(EnumPresenterStyle style) {
    if (style == EnumPresenterStyle::BorderIconWithBgStyle) return;  // only items have it
    SetCardStyle(style == EnumPresenterStyle::NormalStyle ? EnumHeroSkillCardStyle::NormalStyle
                                                          : EnumHeroSkillCardStyle::BorderIconOnlyStyle);
}

void HeroSkillLargeCard::SetSkillForceLock(bool isLocked) {
    mForceLock = isLocked;
    ShowData();
}

void HeroSkillLargeCard::SetGray(bool gray) { ImageExtension::SetGrayForChildren(Root(), gray); }

// An awake skill has neither a rarity nor a value.
void HeroSkillLargeCard::ShowData() {
    if (!mSkillData) return;
    const Ptr<BaseSkill> valued =
        mSkillData->SkillCategory == EnumSkillCategory::AwakeSkill ? nullptr : Cast<BaseSkill>(mSkillData);
    const bool isLocked = mForceLock || mSkillData->IsLocked();
    const bool hasNumbers = valued && !isLocked && mStyle != EnumHeroSkillCardStyle::BorderIconOnlyStyle;
    mCardIcon->SetHotImageId(mSkillData->Icon().empty() ? "awake_icon_empty" : mSkillData->Icon());
    ImageExtension::SetGrayForUI(mCardIcon->GetNode(), isLocked);
    mSprLock->SetActive(isLocked);
    mSprSkillRarity->SetActive(bool(valued));
    if (valued) mSprSkillRarity->SetHotImageId(valued->SkillRarityImg());
    mSprSkillValueBG->SetActive(hasNumbers);
    mLblSkillValue->SetText(hasNumbers ? valued->SkillValue().FormatValue : "");
    mSkillNumBg->SetActive(hasNumbers && valued->GetFreeSpeed() >= 0);
    mCardNumber->SetText(std::to_string(mSkillData->GetFreeSpeed()));
}

void HeroSkillLargeCard::OnDefaultClickedHandler() {
    if (!mSkillData) return;
    const EnumSkillCategory category = mSkillData->SkillCategory;
    if (category == EnumSkillCategory::Normal || category == EnumSkillCategory::RTS)
        HeroSkillInfoAlert::Open(*mSkillData);
    if (category == EnumSkillCategory::CrazyRobotRTS)
        UIManager::CreateSimpleAdorner(mSkillData, EnumItemPresenterAdornerCategory::SimpleItemPresenterInfo);
}

// ---- with its name ----

void HeroSkillCardWithName::OnBind(Binder& node) {
    node("mItemPresenter", Presenter)("m_lblSkillName", mLblSkillName)("E_HeroSpecializedSkills_wuqi", mTalentMark);
}

void HeroSkillCardWithName::SetContext(const Ref<AbsSkill>& skill) {
    mSkillInfo = skill;
    if (!skill) return;
    Presenter->SetContext(skill);
    Presenter->SetSize({88, 88});
    Presenter->GetItemView<HeroSkillLargeCard>()->SetSkillForceLock(mForceLock);
    const bool isLocked = mForceLock || skill->IsLocked();
    const Ptr<SpecializedSkillDirection> direction = Cast<SpecializedSkillDirection>(skill);
    mLblSkillName->SetText(isLocked ? UnlockTipOf(*skill) : skill->Name());
    mTalentMark->SetActive(!isLocked && direction && direction->TalentId > 0);
}

void HeroSkillCardWithName::SetSkillForceLock(bool isLocked) {
    mForceLock = isLocked;
    SetContext(mSkillInfo);
}

// ---- the alert ----

void HeroSkillInfoAlert::OnBind(Binder& node) {
    node("Title/txt_Title", mTitle)("Content/m_SkillIconNode", mSkillIconPresenter);
    node("Content/Texts/m_lblDesc", mLblDesc)("Content/Texts/m_lblUnlockTip", mLblUnlockTip);
    node("m_nodeRankEffect/mSkillEffects", mSkillEffects);
}

void HeroSkillInfoAlert::ShowSkill(AbsSkill& skill) {
    mSkillIconPresenter->SetContext(&skill, EnumPresenterStyle::BorderIconOnlyStyle);
    mSkillIconPresenter->SetClickListener({this, [this](Ptr<ItemPresenter>) { CloseAlert(); }});
    mTitle->SetText(skill.Name());
    mLblDesc->SetText(skill.Desc());

    const auto* special = dynamic_cast<const SpecializedSkill*>(&skill);
    mLblUnlockTip->SetActive(!special && skill.IsLocked());
    mLblUnlockTip->SetText(UnlockTipOf(skill));
    const auto valueAt = [&](int32_t level) {
        if (special) return special->GetEffectStrByLevel(level);
        return HeroSkillSpec::GetSkillValue(skill.Id, HeroSkillSpec::GetSkillRankEffect(skill.Id, level, /*rankExp=*/0))
            .FormatValue;
    };
    std::vector<SkillEffectStep> steps;
    for (int32_t level = 1; level <= (special ? special->MaxLevel() : HeroConst::MaxRankLevel); ++level)
        steps.push_back({level, !special, valueAt(level)});
    ShowItems<SkillEffectItem>(mSkillEffects, steps);
}
