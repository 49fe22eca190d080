/*
 * Lets the player leaf through a hero's directions of specialisation, see the skills of each and
 * settle on one. SetHero fills the page and selects the first direction, and ShowDirection
 * rebuilds the rows whenever another is tapped. Confirming asks first, then sends the choice; only
 * a successful answer closes the page and leads on to the upgrade page. mDirection is what links
 * these steps: it is set by the selection and read when the choice is sent.
 */
#include "heroes/skills/SpecialisationChooseView.h"

#include "app/specs/GameHelpSpec.h"
#include "engine/anim/Tween.h"
#include "engine/time/Timer.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/growth/HeroSpecializedSkillEffectProvider.h"
#include "heroes/core/skills/HeroSkill.h"
#include "heroes/skills/SkillCards.h"
#include "heroes/skills/TalentViews.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"

namespace {

class HeroSpecializedSkillsChooseCell : public UIItem {
public:
    // May be called again on the same row for another skill, so it first ends a slide still under
    // way; that would otherwise go on moving the row from its new place.
    void ShowSkill(const Ref<SpecializedSkill>& skill, int index, bool slidesIn) {
        mSkill = skill;
        mIcon->SetHotImageId(skill->Icon());
        mName->SetText(skill->Name());
        mDescription->SetText(skill->Desc());
        Tween::KillAll(mSlidingPart);
        constexpr float screenWidth = 720;
        constexpr double slideSeconds = 0.2, secondsBetweenRows = 0.05;
        // A sliding row starts one screen's width to the right, the others at their final place.
        mSlidingPart->SetAnchoredPosition({slidesIn ? screenWidth : 0, 0});
        // Each row starts a little after the one above it: row 3 waits 0.15 seconds and arrives
        // after 0.35.
        if (slidesIn) Tween::MoveAnchored(mSlidingPart, {}, slideSeconds)->SetDelay(index * secondsBetweenRows);
    }

private:
    void OnBind(Binder& node) override {
        node("mNodeSkillInfo", mSlidingPart);
        // Reads mSkill at the tap, so a row that was given another skill opens the alert for that
        // one.
        node("mNodeSkillInfo/mSprSpecializedSkill", mIcon, [this] { HeroSkillInfoAlert::Open(*mSkill); });
        node("mNodeSkillInfo/Texts/mLblSpecializedSkillName", mName);
        node("mNodeSkillInfo/Texts/mLblSpecializedSkillDesc", mDescription);
    }

    Ref<SpecializedSkill> mSkill;
    Ref<Node> mSlidingPart;
    Ref<UIHotImage> mIcon;
    Ref<StyledText> mName, mDescription;
};

}  // namespace

// A hero without skill data opens no page, as SetHero reads his skills unchecked.
void HeroSpecializedSkillsChooseView::Open(HeroCardInfo& hero) {
    if (hero.Skill)
        UIManager::CreateActionBarView<HeroSpecializedSkillsChooseView>(ViewLayer::ActionBarView, /*isFullScreen=*/true)
            ->SetHero(hero);
}

void HeroSpecializedSkillsChooseView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_HELP_NORMALBG_MUTEX, Lang::GetString("specialskill_no_desc"));
}

void HeroSpecializedSkillsChooseView::OnCLickedHelpItem() {
    GameHelpSpec::ShowHelpTips(Lang::GetString("SpecializedSkills_chooseview_helpdesc"));
}

void HeroSpecializedSkillsChooseView::OnBind(Binder& node) {
    node("mNodeHeroTalent", mTalent);
    // One handler serves all four icons and gets the index of the one tapped, which is also the
    // index into mDirections.
    node("Directions/mSprDirectionIcon{0}", mDirectionIcons, 4, &HeroSpecializedSkillsChooseView::ShowDirection);
    node("Directions/mSprDirectionIcon1/mNodeDirectionSelect", mSelectedMark);
    node("mLblDirectionName", mDirectionName)("mTableView", mSkillRows);
    node("Bottom/mBtnConfirm", mConfirmButton, &HeroSpecializedSkillsChooseView::OnConfirm);
}

void HeroSpecializedSkillsChooseView::SetHero(HeroCardInfo& hero) {
    mHero = &hero;
    mDirections = hero.Skill->GetSpecialSkillDirection();
    // The page can be looked at in any case, but choosing needs the unlocked skill and a hero who
    // isn't the one of the shop's preview uuid.
    mConfirmButton->SetInteractable(hero.Skill->IsUnlockedSpecSkill() && hero.UUID != HeroConst::IAP_HERO_UUID);
    mTalent->ShowTalent(*hero.Skill, &Hero_TalentConfigLine::Icon, /*isLocked=*/false);
    // Icons without a direction are hidden: with three directions, the fourth icon goes.
    for (size_t i = 0; i < mDirectionIcons.size(); ++i) {
        mDirectionIcons[i]->SetActive(i < mDirections.size());
        if (i < mDirections.size()) mDirectionIcons[i]->SetHotImageId(mDirections[i]->Icon());
    }
    // Without directions this returns at once and mDirection stays empty, which OnConfirm tests
    // for.
    ShowDirection(0);
}

void HeroSpecializedSkillsChooseView::ShowDirection(int index) {
    if (index >= std::ssize(mDirections)) return;
    mDirection = mDirections[index];
    // There is a single mark, which moves under the chosen icon. Its position is set to zero
    // afterwards because it counts from the new parent.
    mSelectedMark->SetParent(mDirectionIcons[index]->GetNode());
    mSelectedMark->SetAnchoredPosition({});
    mDirectionName->SetText(mDirection->Name());
    RefList<SpecializedSkill> skills;
    // These skills are made for the preview only, with the hero's rank and quality but at level 1,
    // since he has none of them yet.
    for (int32_t id : mDirection->GetSkillIds())
        skills.emplace_back(Make<SpecializedSkill>(id, mHero->RankLevel(), mHero->Skill->SpecSkillQualityConfig))
            ->SetSkillLv(1);
    // Has to be set before the rows are shown, as each row reads it at the moment it is filled.
    mSlidesIn = true;
    ShowRows<HeroSpecializedSkillsChooseCell>(
        mSkillRows, skills,
        [this](auto& row, const Ref<SpecializedSkill>& skill, int at) { row.ShowSkill(skill, at, mSlidesIn); });
    mSkillRows->ScrollToCellIndex(0);
    // Rows that he scrolls to later stand still.
    Timer::After(0.1, {this, [this] { mSlidesIn = false; }}).AddTo(Disposables());
}

void HeroSpecializedSkillsChooseView::OnConfirm() {
    if (!mDirection || mHero->UUID.empty()) return;  // the handbook's have none; they don't get here yet
    // Nothing is sent until the alert is confirmed; the direction is read then, through this page.
    const auto choose = [this] {
        HeroSpecSkillHandler::DoChooseSpecSkillDirection(mDirection->Id, mHero->UUID,
                                                         {this, &HeroSpecializedSkillsChooseView::OnDirectionChosen});
    };
    UIManager::CreateConfirmAlert(Lang::GetString("SpecializedSkills_upgradeview_choosedesc", mDirection->Name()),
                                  {this, choose});
}

void HeroSpecializedSkillsChooseView::OnDirectionChosen(bool isDone) {
    // After a refusal the page stays open with its selection, ready for another try.
    if (!isDone) return;
    // Holds the hero past Close, so that the next page doesn't depend on this one's members.
    const Ref<HeroCardInfo> hero = mHero;
    Close();
    ToastOf("SpecializedSkills_upgradeview_choose_success");
    HeroSources::Heroes().ShowHeroSpecializedSkillUpgradeView(*hero);
}
