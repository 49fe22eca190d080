/*
 * Carries a hero's specialisation from the first look to the upgrades: a panel and an alert for
 * the talent, a view to choose a direction and a view to raise its skills. When a choice succeeds,
 * the choosing view closes itself and has HeroSources show the upgrade view for the same hero.
 * Both views turn away heroes without Skill in Open, send their requests through
 * HeroSpecSkillHandler and act only on a successful reply. For an upgrade the levels are noted
 * beforehand, and the rows and the closing alert find the risen skills by comparing with them.
 */
#include "heroes/skills/SpecialisationViews.h"

#include "app/specs/GameHelpSpec.h"
#include "engine/anim/Tween.h"
#include "engine/core/Sort.h"
#include "engine/reactive/CollectionViews.h"
#include "engine/time/Timer.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/growth/HeroAwakeSkillDataProvider.h"
#include "heroes/core/growth/HeroSpecializedSkillEffectProvider.h"
#include "heroes/core/rules/HeroIconSpec.h"
#include "heroes/core/rules/HeroSortHelper.h"
#include "heroes/core/rules/HeroSpec.h"
#include "heroes/core/skills/HeroSkill.h"
#include "heroes/skills/SkillCards.h"
#include "heroes/views/HeroCardSmall.h"
#include "progression/purchases/PackOffers.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/effects/ImageExtension.h"
#include "ui/items/ItemCards.h"

// The hero's talent; hidden when the hero has none.
class HeroTalentPanel : public UIItem {
public:
    // The caller names the config field to take the picture from, as a pointer to member: the
    // choosing view passes Icon and no lock, the upgrade view Skill_Icon and a lock that depends
    // on HeroTalentUnlock. The class stays outside the unnamed namespace because the headers of
    // both views declare it ahead; inside, it would be a different type.
    void ShowTalent(const HeroSkill& skills, std::string_view Hero_TalentConfigLine::* icon, bool isLocked) {
        const auto talent = skills.GetHeroTalentConfig();
        // Runs in both cases, so a panel hidden for one hero comes back for the next that has a
        // talent.
        SetActive(bool(talent));
        if (!talent) return;
        mTalentIcon->SetHotImageId(std::string((*talent).*icon));
        ImageExtension::SetGrayForUI(mTalentIcon->GetNode(), isLocked);
        mTalentLock->SetActive(isLocked);
        mName->SetText(Lang::GetString(talent->Name));
        mDescription->SetText(skills.GetHeroTalentDesc());
    }

private:
    void OnBind(Binder& node) override {
        node("mSprHeroTalent", mTalentIcon)("mSprHeroTalent/mSprHeroTalentLock", mTalentLock);
        node("Texts/mLblName", mName)("Texts/mLblDesc", mDescription);
    }

    Ref<UIHotImage> mTalentIcon;
    Ref<Node> mTalentLock;
    Ref<StyledText> mName, mDescription;
};

namespace {

// A row of the choosing view. Its content sits in an inner node, which can slide while the row
// itself keeps its place in the table.
class HeroSpecializedSkillsChooseCell : public UIItem {
public:
    void ShowSkill(const Ref<SpecializedSkill>& skill, int index, bool slidesIn) {
        mSkill = skill;
        mIcon->SetHotImageId(skill->Icon());
        mName->SetText(skill->Name());
        mDescription->SetText(skill->Desc());
        // Stops a slide that is still running from an earlier filling; otherwise it would go on
        // moving the node after the position is set below.
        Tween::KillAll(mSlidingPart);
        constexpr float screenWidth = 720;
        constexpr double slideSeconds = 0.2, secondsBetweenRows = 0.05;
        mSlidingPart->SetAnchoredPosition({slidesIn ? screenWidth : 0, 0});
        // Each row starts 0.05 seconds after the one above it: row 0 at once, row 3 after 0.15
        // seconds, arriving at 0.35.
        if (slidesIn) Tween::MoveAnchored(mSlidingPart, {}, slideSeconds)->SetDelay(index * secondsBetweenRows);
    }

private:
    void OnBind(Binder& node) override {
        node("mNodeSkillInfo", mSlidingPart);
        node("mNodeSkillInfo/mSprSpecializedSkill", mIcon, [this] { HeroSkillInfoAlert::Open(*mSkill); });
        node("mNodeSkillInfo/Texts/mLblSpecializedSkillName", mName);
        node("mNodeSkillInfo/Texts/mLblSpecializedSkillDesc", mDescription);
    }

    Ref<SpecializedSkill> mSkill;
    Ref<Node> mSlidingPart;
    Ref<UIHotImage> mIcon;
    Ref<StyledText> mName, mDescription;
};

// A skill tile of the upgrade view. The click looks up mSkill at that moment, so ShowSkill must
// have run before a click can open anything.
class HeroSpecializedSkillUpgradeItem : public UIItem {
public:
    void ShowSkill(const Ref<SpecializedSkill>& skill, bool hasRisen) {
        mSkill = skill;
        // Equality unlocks: a hero of rank 2 sees a skill with Lock_Rank 3 in grey, and at rank 3
        // in colour.
        const bool isLocked = skill->HeroRank < skill->Config->Lock_Rank;
        mSkillButton->SetHotImageId(skill->Icon());
        ImageExtension::SetGrayForUI(mSkillButton->GetNode(), isLocked);
        mName->SetText(skill->Name());
        mLevel->SetText(std::to_string(skill->SkillLv()));
        for (const Ref<StyledText>& label : {mName, mLevel})
            label->SetColorOverride(isLocked ? EnumTextStyleColorOverride::Gray : EnumTextStyleColorOverride::None);
        if (hasRisen)
            CreateStandaloneEffect(AssetBundleLocator::CreateWithFix("uieffecttemp/prefab/e_ui_useprops.assetbundle"),
                                   "", mSkillButton->GetNode(), 1);
    }

private:
    void OnBind(Binder& node) override {
        node("mSprSkill", mSkillButton, [this] { HeroSkillInfoAlert::Open(*mSkill); });
        node("mLblName", mName)("mSprSkill/mLblLevel", mLevel);
    }

    Ref<SpecializedSkill> mSkill;
    Ref<UIHotImage> mSkillButton;
    Ref<StyledText> mName, mLevel;
};

// Compares with the levels noted before an upgrade. If 4 was noted, 5 has risen and 4 has not; a
// skill without a noted level has not risen either. That is why a plain refresh can pass an empty
// map.
bool HasRisen(const SpecializedSkill& skill, const std::map<int32_t, int32_t>& before) {
    return before.contains(skill.Id) && before.at(skill.Id) < skill.SkillLv();
}

// The skills that one rank unlocks.
class HeroSpecializedRankRow : public UIItem {
public:
    // Expects a list that isn't empty and whose skills share one Lock_Rank, since it takes the
    // rank, the pictures and the grey state from the first skill alone.
    void ShowSkills(const RefList<SpecializedSkill>& skills, const std::map<int32_t, int32_t>& before) {
        const int32_t rank = skills.front()->Config->Lock_Rank;
        mRankBackground->SetHotImageId(HeroIconSpec::GetRankBG(rank));
        mRank->SetHotImageId(HeroIconSpec::GetRankIcon(rank));
        ImageExtension::SetGrayForChildren(mRankBackground->GetNode(), skills.front()->HeroRank < rank);
        ShowItems<HeroSpecializedSkillUpgradeItem>(
            mSkills, skills,
            [&](auto& tile, const Ref<SpecializedSkill>& skill) { tile.ShowSkill(skill, HasRisen(*skill, before)); });
    }

private:
    void OnBind(Binder& node) override {
        node("mSprRankBG", mRankBackground)("mSprRankBG/mSprRank", mRank)("mSkills", mSkills);
    }

    Ref<UIHotImage> mRankBackground, mRank;
    Ref<Node> mSkills;
};

class HeroSpecializedRiseRow : public UIItem {
public:
    // The old level comes from the caller, because the skill itself already holds the new one.
    void ShowRise(const SpecializedSkill& skill, int32_t from) {
        mSkillButton->SetHotImageId(skill.Icon());
        mSkillName->SetText(skill.Name());
        mOldLevel->SetText(std::to_string(from));
        mNewLevel->SetText(std::to_string(skill.SkillLv()));
    }

private:
    void OnBind(Binder& node) override {
        node("mSprSkill", mSkillButton)("mLblSkill", mSkillName)("mLblLevelPre", mOldLevel);
        node("mLblLevelNext", mNewLevel);
    }

    Ref<UIHotImage> mSkillButton;
    Ref<StyledText> mSkillName, mOldLevel, mNewLevel;
};

class HeroSpecializedSkillsUpgradeDetailView : public UIAlertBody {
public:
    // Works on its own list, so the erasing doesn't touch the caller's. Filtering first also
    // matters for at(), which throws on a missing key: HasRisen lets through only skills that have
    // a noted level.
    void SetData(RefList<SpecializedSkill> skills, const std::map<int32_t, int32_t>& before) {
        std::erase_if(skills, [&](const Ref<SpecializedSkill>& skill) { return !HasRisen(*skill, before); });
        ShowItems<HeroSpecializedRiseRow>(mRows, skills, [&](auto& row, const Ref<SpecializedSkill>& skill) {
            row.ShowRise(*skill, before.at(skill->Id));
        });
    }

private:
    void OnBind(Binder& node) override { node("mRows", mRows); }

    Ref<Node> mRows;
};

}  // namespace

// ---- the talent ----

void HeroTalentSkillInfoAlert::OnBind(Binder& node) {
    node("Title/txt_Title", mTitle)("Content/m_lblDesc", mDescription);
    node("Content/mSkillIcon", mSkillIcon, [this] { CloseAlert(); });
}

// For a hero without a specialisation it tells what that is.
void HeroTalentSkillInfoAlert::Open(HeroSkill& skills) {
    // This one lookup decides the picture, the title and the text, so the three agree; without a
    // talent each has its own default.
    const auto talent = skills.GetHeroTalentConfig();
    const Ref<HeroTalentSkillInfoAlert> alert = OpenAlert<HeroTalentSkillInfoAlert>();
    alert->mSkillIcon->SetHotImageId(
        std::string(talent ? talent->Skill_Icon : "specialized_skill_direction_icon_default"));
    alert->mTitle->SetText(Lang::GetString(talent ? talent->Name : "specialskill_no_desc"));
    // "A five-star hero can specialise in one direction."
    alert->mDescription->SetText(talent ? skills.GetHeroTalentDesc() : Lang::GetString("specialskill_no_desc1"));
}

// ---- choosing ----

void HeroSpecializedSkillsChooseView::Open(HeroCardInfo& hero) {
    // SetHero and the methods after it dereference Skill without a test, so this check has to
    // stand before the view is made.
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
    // One pattern binds the four direction icons, and a click passes the icon's index to
    // ShowDirection.
    node("Directions/mSprDirectionIcon{0}", mDirectionIcons, 4, &HeroSpecializedSkillsChooseView::ShowDirection);
    // This path holds only while binding: ShowDirection later moves the mark under whichever icon
    // is selected.
    node("Directions/mSprDirectionIcon1/mNodeDirectionSelect", mSelectedMark);
    node("mLblDirectionName", mDirectionName)("mTableView", mSkillRows);
    node("Bottom/mBtnConfirm", mConfirmButton, &HeroSpecializedSkillsChooseView::OnConfirm);
}

void HeroSpecializedSkillsChooseView::SetHero(HeroCardInfo& hero) {
    mHero = &hero;
    mDirections = hero.Skill->GetSpecialSkillDirection();
    // A hero who can't specialise yet, or the one with IAP_HERO_UUID, can still have the
    // directions previewed; only confirming is switched off.
    mConfirmButton->SetInteractable(hero.Skill->IsUnlockedSpecSkill() && hero.UUID != HeroConst::IAP_HERO_UUID);
    mTalent->ShowTalent(*hero.Skill, &Hero_TalentConfigLine::Icon, /*isLocked=*/false);
    // Icons without a direction are hidden: with three directions the fourth icon disappears. The
    // second test is needed because mDirections may be shorter than the row of icons.
    for (size_t i = 0; i < mDirectionIcons.size(); ++i) {
        mDirectionIcons[i]->SetActive(i < mDirections.size());
        if (i < mDirections.size()) mDirectionIcons[i]->SetHotImageId(mDirections[i]->Icon());
    }
    // Has to come last, since it reads mHero and mDirections.
    ShowDirection(0);
}

void HeroSpecializedSkillsChooseView::ShowDirection(int index) {
    // With no directions even index 0 stops here, and mDirection stays null, which OnConfirm tests
    // for. std::ssize gives a signed size, so the comparison with the int index mixes no signs.
    if (index >= std::ssize(mDirections)) return;
    mDirection = mDirections[index];
    mSelectedMark->SetParent(mDirectionIcons[index]->GetNode());
    // Puts the mark at the origin of its new parent.
    mSelectedMark->SetAnchoredPosition({});
    mDirectionName->SetText(mDirection->Name());
    // Builds separate skill objects for the preview, at level 1 and with the hero's present rank
    // and quality config, since the hero's own skills don't belong to a direction that he has yet
    // to choose.
    RefList<SpecializedSkill> skills;
    for (int32_t id : mDirection->GetSkillIds())
        skills.emplace_back(Make<SpecializedSkill>(id, mHero->RankLevel(), mHero->Skill->SpecSkillQualityConfig))
            ->SetSkillLv(1);
    // Must be set before the rows are shown: the callback captures this, not the value, and reads
    // the flag whenever a row is filled.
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
    // Runs only after the confirmation and reads mDirection and mHero from the view at that time.
    const auto choose = [this] {
        HeroSpecSkillHandler::DoChooseSpecSkillDirection(mDirection->Id, mHero->UUID,
                                                         {this, &HeroSpecializedSkillsChooseView::OnDirectionChosen});
    };
    UIManager::CreateConfirmAlert(Lang::GetString("SpecializedSkills_upgradeview_choosedesc", mDirection->Name()),
                                  {this, choose});
}

void HeroSpecializedSkillsChooseView::OnDirectionChosen(bool isDone) {
    // After a failure the view stays open with the same direction selected.
    if (!isDone) return;
    // Holds the hero in a local reference, so the call after Close doesn't depend on a member of
    // the closed view.
    const Ref<HeroCardInfo> hero = mHero;
    Close();
    ToastOf("SpecializedSkills_upgradeview_choose_success");
    HeroSources::Heroes().ShowHeroSpecializedSkillUpgradeView(*hero);
}

// ---- raising ----

void HeroSpecializedSkillsUpgradeView::Open(HeroCardInfo& hero) {
    if (!hero.Skill) return;
    const auto view = UIManager::CreateActionBarView<HeroSpecializedSkillsUpgradeView>(ViewLayer::ActionBarView,
                                                                                       /*isFullScreen=*/true);
    // Order matters: RefreshView dereferences mHero, so the hero is stored first, and later
    // refreshes of the hero then redraw the same view. The subscription goes into the view's
    // disposables, not the hero's.
    view->mHero = &hero;
    view->RefreshView();
    hero.SubjectRefresh.Subscribe({view, &HeroSpecializedSkillsUpgradeView::RefreshView}).AddTo(view->Disposables());
}

void HeroSpecializedSkillsUpgradeView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_HELP_NORMALBG_MUTEX, Lang::GetString("specialskill_no_desc"));
}

void HeroSpecializedSkillsUpgradeView::OnCLickedHelpItem() {
    GameHelpSpec::ShowHelpTips(Lang::GetString("SpecializedSkills_upgradeview_helpdesc"));
}

void HeroSpecializedSkillsUpgradeView::OnBind(Binder& node) {
    node("Direction/mSprDirectionIcon", mDirectionIcon)("Direction/mLblDirectionName", mDirectionName);
    node("Direction/mBtnChange", &HeroSpecializedSkillsUpgradeView::OnReset);
    node("mScrollView/Viewport/Content/mNodeHeroTalent", mTalent);
    node("mScrollView/Viewport/Content/mRanks", mRanks);
    node("Materials/mTableView", mMaterialCards)("Materials/mLblTips", mTip);
    node("Bottom/mBtnOk", mUpgradeButton, &HeroSpecializedSkillsUpgradeView::OnUpgrade);
    node("Bottom/mBtnOk/mFreeCount", mFreeCount);
}

// The pair compares rank before id, so skills of one rank stand side by side, which the grouping
// in ShowSkills needs, and their order within a row is the same after each redraw.
RefList<SpecializedSkill> HeroSpecializedSkillsUpgradeView::SortedSkills() const {
    RefList<SpecializedSkill> skills = mHero->Skill->GetSpecialSkill();
    SortByKey(skills,
              [](const Ref<SpecializedSkill>& skill) { return std::pair(skill->Config->Lock_Rank, skill->Id); });
    return skills;
}

// What can be spent on an upgrade: the upgrade item, if the bag has any, ahead of the hero's
// related heroes. Officers are taken out, so they can't be offered as material.
ItemPresenterInfoList HeroSpecializedSkillsUpgradeView::Materials() const {
    ItemPresenterInfoList materials;
    if (Bag().GetItemCount(HeroSpecSkillHandler::UpgradeItemId) > 0)
        materials.push_back(Bag().EnsureGetItemById(HeroSpecSkillHandler::UpgradeItemId));
    HeroCards relatedHeroes = OwnHeroes().GetRelatedHeroList(*mHero);
    std::erase_if(relatedHeroes, [](const Ref<HeroCardInfo>& hero) { return hero->IsOfficer(); });
    SortBy(relatedHeroes, HeroSortHelper::SortHeroForSpecializedSkills);
    materials.insert(materials.end(), relatedHeroes.begin(), relatedHeroes.end());
    return materials;
}

void HeroSpecializedSkillsUpgradeView::RefreshView() {
    const HeroCardInfo& hero = *mHero;
    // An unknown direction id leaves the icon and the name untouched, while the rest of the view
    // is still drawn.
    if (const auto direction = Specialized_Skills_DirectionConfig::GetDataById(hero.Skill->CurrentSpecSkillDirection)) {
        mDirectionIcon->SetHotImageId(std::string(direction->Icon));
        mDirectionName->SetText(Lang::GetString(direction->Name));
    }
    mTalent->ShowTalent(*hero.Skill, &Hero_TalentConfigLine::Skill_Icon, !hero.HeroTalentUnlock);
    // The empty map means that there is nothing to compare with, so no tile plays the effect.
    ShowSkills({});
    ShowMaterials();

    const RefList<SpecializedSkill>& skills = hero.Skill->GetSpecialSkill();
    bool canUpgrade = false, isMaxLevel = !skills.empty();  // a direction that only live servers know has none here
    // The two flags aren't opposites. With all skills at their maximum, only isMaxLevel is true;
    // with the unlocked ones at their maximum and a locked one below, both are false. The tip's
    // text tells these two cases apart.
    for (const Ref<SpecializedSkill>& skill : skills) {
        canUpgrade |= skill->IsUnlock() && skill->SkillLv() < skill->MaxLevel();
        isMaxLevel &= skill->SkillLv() >= skill->MaxLevel();
    }
    // The materials and the tip take turns: exactly one of them is active, depending on
    // canUpgrade.
    mMaterialCards->SetActive(canUpgrade);
    mTip->SetActive(!canUpgrade);
    // "A higher rank unlocks further skills."
    mTip->SetText(Lang::GetString(isMaxLevel ? "SpecializedSkills_upgradeview_upgrade_max" : "164898"));
    mUpgradeButton->SetInteractable(canUpgrade);
    // "Free upgrade"
    mUpgradeButton->SetButtonText(
        Lang::GetString(hero.FreeSkillTime > 0 ? "163597" : "SpecializedSkills_upgradeview_upgradebtn"));
    mFreeCount->SetDigital(hero.FreeSkillTime);
}

// Starts a new list whenever the rank differs from that of the last list: sorted ranks 1, 1, 2, 4,
// 4 give three rows of two, one and two skills. No list is left empty, as the row class requires.
void HeroSpecializedSkillsUpgradeView::ShowSkills(const SkillLevels& before) {
    std::vector<RefList<SpecializedSkill>> ranks;
    for (const Ref<SpecializedSkill>& skill : SortedSkills()) {
        if (ranks.empty() || ranks.back().front()->Config->Lock_Rank != skill->Config->Lock_Rank) ranks.emplace_back();
        ranks.back().push_back(skill);
    }
    ShowItems<HeroSpecializedRankRow>(
        mRanks, ranks, [&](auto& row, const RefList<SpecializedSkill>& skills) { row.ShowSkills(skills, before); });
}

void HeroSpecializedSkillsUpgradeView::ShowMaterials() {
    ItemPresenterInfoList materials = Materials();
    // Checks the pick against the fresh list, so a hero or item that was spent meanwhile can't
    // stay picked. It precedes the resize, which adds null entries.
    if (!std::ranges::count(materials, mPicked)) mPicked = nullptr;
    constexpr size_t leastPlaces = 5;
    // Only ever lengthens the list: one material is followed by four empty places, while six stay
    // six.
    materials.resize(std::max(materials.size(), leastPlaces));
    ShowRows<ItemCardWithNumber>(
        mMaterialCards, materials, [this](ItemCardWithNumber& card, const Ref<ItemPresenterInfo>& material) {
            card.SetContext(material);
            card.SetContextScaleSize({108, 108});
            // Tests for null first, because an empty place and a missing pick are both null and
            // would compare equal.
            card.Presenter()->SetSelectAble(material && material == mPicked);
            card.Presenter()->SetClickListener({this, [this, material](Ptr<ItemPresenter>) { Pick(material); }});
            // The cast is used without a test, so a card with this head view is taken to hold a
            // hero.
            if (const Ptr<HeroCardSmall> head = card.Presenter()->GetItemView<HeroCardSmall>())
                head->SetShowLockIcon(Cast<HeroCardInfo>(material)->IsLockedByUser);
        });
}

// Refuses a hero that the player has locked and keeps the earlier pick. Otherwise it toggles:
// clicking card A, then B, leaves B picked, and clicking B again leaves nothing.
void HeroSpecializedSkillsUpgradeView::Pick(const Ref<ItemPresenterInfo>& material) {
    if (const Ptr<HeroCardInfo> hero = Cast<HeroCardInfo>(material); hero && hero->IsLockedByUser)
        return ToastOf(164873);  // "This hero is locked. Unlock him on his own..."
    mPicked = material == mPicked ? nullptr : material;
    mMaterialCards->RefreshDisplay();
}

void HeroSpecializedSkillsUpgradeView::OnUpgrade() {
    // Stops before any question if CheckExperienceHero returns true or the hero isn't found among
    // the player's own by UUID.
    if (HeroSpec::CheckExperienceHero(mHero, /*popupTip=*/true) || !OwnHeroes().GetHeroByUUID(mHero->UUID)) return;
    // The order sets the priority: free upgrades are used before materials and need no
    // confirmation. If there is neither, the alert is opened without a callback, so no request can
    // follow from it.
    if (mHero->FreeSkillTime > 0)
        Upgrade();
    else if (!mPicked)
        UIManager::CreateConfirmAlert(Lang::GetString("SpecializedSkills_upgradeview_upgradedesc2"));
    else
        UIManager::CreateConfirmAlert(Lang::GetString("SpecializedSkills_upgradeview_upgradedesc", mPicked->Name()),
                                      {this, &HeroSpecializedSkillsUpgradeView::Upgrade});
}

void HeroSpecializedSkillsUpgradeView::Upgrade() {
    // Reads the free count again rather than relying on OnUpgrade, and passes null for a free
    // upgrade whatever is picked.
    const Ref<ItemPresenterInfo> material = mHero->FreeSkillTime > 0 ? nullptr : mPicked;
    SkillLevels before;
    // Notes each level under the skill's id, so that the comparison doesn't depend on the order of
    // the skills.
    for (const Ref<SpecializedSkill>& skill : mHero->Skill->GetSpecialSkill()) before[skill->Id] = skill->SkillLv();
    // Both lambdas hold copies of what they need: the locals of this method may be gone by the
    // time the request is sent or answered.
    const Callback<> send(this, [=, this] {
        const auto onUpgraded = [=, this](bool isDone) {
            if (isDone) OnUpgraded(before);
        };
        HeroSpecSkillHandler::DoUpgradeSpecSkill(mHero->UUID, material, {this, onUpgraded});
    });
    // A hero with an awake skill takes a detour: ForgetAwakeSkillPreview receives send as its
    // callback, so the request isn't sent from here. In the other cases, including a null material
    // or an item, send runs directly.
    if (const Ptr<HeroCardInfo> consumedHero = Cast<HeroCardInfo>(material);
        consumedHero && consumedHero->HasAwakeSkill())
        HeroSources::Heroes().HeroAwakeSkillDataProvider.ForgetAwakeSkillPreview(consumedHero->UUID, send);
    else
        send();
}

// Uses the noted levels twice: the tiles play their effect from them, and the alert shows each
// risen skill with its old and new level. A rise from 2 to 3 appears there as 2 and 3, and skills
// without a rise are left out.
void HeroSpecializedSkillsUpgradeView::OnUpgraded(const SkillLevels& before) {
    ShowSkills(before);
    ShowMaterials();
    ToastOf("SpecializedSkills_upgradeview_upgrade_success");
    OpenAlert<HeroSpecializedSkillsUpgradeDetailView>()->SetData(SortedSkills(), before);
}

void HeroSpecializedSkillsUpgradeView::OnReset() {
    const Ptr<ItemInfo> order = Bag().EnsureGetItemById(HeroSpecSkillHandler::ResetItemId);
    if (HeroSpec::CheckExperienceHero(mHero, /*popupTip=*/true) || !order) return;
    // With a count of 0 the player is offered packs with the item, and the reset isn't started.
    if (order->Count.Value() < 1)
        return PackOffers::Ask(order->Name(), PackOffers::ThoseWith(HeroSpecSkillHandler::ResetItemId));
    // Sent only once the question below is confirmed.
    const auto reset = [this] {
        HeroSpecSkillHandler::DoResetSpecSkill(mHero->UUID, {this, &HeroSpecializedSkillsUpgradeView::OnResetDone});
    };
    // "Give up this direction? The upgrades that he..."
    UIManager::CreateConfirmAlert(Lang::GetString(163593), {this, reset});
}

// Success ends this view, because the direction it shows has been given up. The free count is read
// when the reply arrives, not when the reset was confirmed.
void HeroSpecializedSkillsUpgradeView::OnResetDone(bool isDone) {
    if (!isDone) return;
    ToastOf(163594, mHero->FreeSkillTime);  // "The direction is given up. Free upgrades: {0}."
    Close();
}
