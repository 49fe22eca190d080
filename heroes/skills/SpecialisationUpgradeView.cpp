/*
 * Shows a hero's specialised skills grouped by the rank that unlocks them, together with the
 * materials that can pay for an upgrade, and sends upgrade and reset requests. Open sets the hero,
 * draws everything through RefreshView and subscribes that method to the hero's refreshes. An
 * upgrade runs from OnUpgrade, through a confirmation unless it is free, to Upgrade, which notes
 * the current levels before the request goes out. OnUpgraded compares the noted levels with the
 * new ones, both to play an effect on risen skills and to list them in an alert.
 */
#include "heroes/skills/SpecialisationUpgradeView.h"

#include "app/specs/GameHelpSpec.h"
#include "engine/core/Sort.h"
#include "engine/reactive/CollectionViews.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/growth/HeroAwakeSkillDataProvider.h"
#include "heroes/core/growth/HeroSpecializedSkillEffectProvider.h"
#include "heroes/core/rules/HeroIconSpec.h"
#include "heroes/core/rules/HeroSortHelper.h"
#include "heroes/core/rules/HeroSpec.h"
#include "heroes/core/skills/HeroSkill.h"
#include "heroes/skills/SkillCards.h"
#include "heroes/skills/TalentViews.h"
#include "heroes/views/HeroCardSmall.h"
#include "progression/purchases/PackOffers.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/alerts/UIAlertBody.h"
#include "ui/effects/ImageExtension.h"
#include "ui/items/ItemCards.h"

namespace {

// One skill tile. Its click handler reads mSkill only when clicked, so a tile that is filled again
// opens the skill it shows at that moment.
class HeroSpecializedSkillUpgradeItem : public UIItem {
public:
    void ShowSkill(const Ref<SpecializedSkill>& skill, bool hasRisen) {
        mSkill = skill;
        // Reaching the rank is enough: with Lock_Rank 4 the tile is grey for a hero of rank 3 and
        // coloured for one of rank 4.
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

// A skill that is missing from the noted levels counts as not risen, so an empty map marks none;
// the contains test also keeps at() from throwing. With level 2 noted for a skill, level 3 has
// risen and level 2 has not.
bool HasRisen(const SpecializedSkill& skill, const std::map<int32_t, int32_t>& before) {
    return before.contains(skill.Id) && before.at(skill.Id) < skill.SkillLv();
}

// The skills that one rank unlocks.
class HeroSpecializedRankRow : public UIItem {
public:
    // Needs at least one skill, and all of one Lock_Rank: the first stands for the whole row, and
    // front() on an empty list is undefined. The lists that the view's ShowSkills builds meet both
    // conditions.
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
    // Takes the list by value because it erases the skills that haven't risen. Those that remain
    // are present in the noted levels, so the at() below finds its key.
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

void HeroSpecializedSkillsUpgradeView::Open(HeroCardInfo& hero) {
    // The view's methods dereference Skill unchecked, so no view is made for a hero without it.
    if (!hero.Skill) return;
    const auto view = UIManager::CreateActionBarView<HeroSpecializedSkillsUpgradeView>(ViewLayer::ActionBarView,
                                                                                       /*isFullScreen=*/true);
    // Has to come before RefreshView, which reads the hero at once.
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

// Orders by unlocking rank and, within a rank, by id: (3, 12), (2, 15), (2, 11) become (2, 11),
// (2, 15), (3, 12). ShowSkills depends on equal ranks standing together.
RefList<SpecializedSkill> HeroSpecializedSkillsUpgradeView::SortedSkills() const {
    RefList<SpecializedSkill> skills = mHero->Skill->GetSpecialSkill();
    SortByKey(skills,
              [](const Ref<SpecializedSkill>& skill) { return std::pair(skill->Config->Lock_Rank, skill->Id); });
    return skills;
}

// Puts the upgrade item first, if the bag holds at least one, and then the related heroes, without
// officers, in the order that HeroSortHelper gives them.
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
    // If the id has no config line, the icon and the name stay as they were.
    if (const auto direction = Specialized_Skills_DirectionConfig::GetDataById(hero.Skill->CurrentSpecSkillDirection)) {
        mDirectionIcon->SetHotImageId(std::string(direction->Icon));
        mDirectionName->SetText(Lang::GetString(direction->Name));
    }
    mTalent->ShowTalent(*hero.Skill, &Hero_TalentConfigLine::Skill_Icon, !hero.HeroTalentUnlock);
    // Passes no earlier levels, so a plain refresh plays no effect on the tiles.
    ShowSkills({});
    ShowMaterials();

    const RefList<SpecializedSkill>& skills = hero.Skill->GetSpecialSkill();
    bool canUpgrade = false, isMaxLevel = !skills.empty();  // a direction that only live servers know has none here
    // One unlocked skill below its maximum allows an upgrade, while isMaxLevel needs all skills at
    // theirs. Take one skill at 5 of 5 and a locked one at 1 of 5: both flags end false, so the
    // button is off and the tip speaks of a higher rank.
    for (const Ref<SpecializedSkill>& skill : skills) {
        canUpgrade |= skill->IsUnlock() && skill->SkillLv() < skill->MaxLevel();
        isMaxLevel &= skill->SkillLv() >= skill->MaxLevel();
    }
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

// Cuts the sorted skills into one list per rank by comparing each skill with the last list only,
// so ranks 2, 2, 3 give two rows. The empty() test must come first because back() needs an
// element.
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
    // Drops a pick that is no longer on offer. This happens before the padding, while the list
    // holds just the real materials.
    if (!std::ranges::count(materials, mPicked)) mPicked = nullptr;
    constexpr size_t leastPlaces = 5;
    // Pads the list with null entries up to five places: two materials leave three empty cards,
    // seven leave none.
    materials.resize(std::max(materials.size(), leastPlaces));
    ShowRows<ItemCardWithNumber>(
        mMaterialCards, materials, [this](ItemCardWithNumber& card, const Ref<ItemPresenterInfo>& material) {
            card.SetContext(material);
            card.SetContextScaleSize({108, 108});
            // An empty card holds null, and so does mPicked when nothing is picked; without the
            // first test the empty cards would then count as picked.
            card.Presenter()->SetSelectAble(material && material == mPicked);
            card.Presenter()->SetClickListener({this, [this, material](Ptr<ItemPresenter>) { Pick(material); }});
            if (const Ptr<HeroCardSmall> head = card.Presenter()->GetItemView<HeroCardSmall>())
                head->SetShowLockIcon(Cast<HeroCardInfo>(material)->IsLockedByUser);
        });
}

void HeroSpecializedSkillsUpgradeView::Pick(const Ref<ItemPresenterInfo>& material) {
    if (const Ptr<HeroCardInfo> hero = Cast<HeroCardInfo>(material); hero && hero->IsLockedByUser)
        return ToastOf(164873);  // "This hero is locked. Unlock him on his own..."
    // A second click on the picked card takes the pick back, and a null material leaves nothing
    // picked either way.
    mPicked = material == mPicked ? nullptr : material;
    mMaterialCards->RefreshDisplay();
}

void HeroSpecializedSkillsUpgradeView::OnUpgrade() {
    if (HeroSpec::CheckExperienceHero(mHero, /*popupTip=*/true) || !OwnHeroes().GetHeroByUUID(mHero->UUID)) return;
    // A free upgrade goes out without a question, even if a material is picked. With neither, the
    // alert gets no callback, so it informs and sends nothing.
    if (mHero->FreeSkillTime > 0)
        Upgrade();
    else if (!mPicked)
        UIManager::CreateConfirmAlert(Lang::GetString("SpecializedSkills_upgradeview_upgradedesc2"));
    else
        UIManager::CreateConfirmAlert(Lang::GetString("SpecializedSkills_upgradeview_upgradedesc", mPicked->Name()),
                                      {this, &HeroSpecializedSkillsUpgradeView::Upgrade});
}

void HeroSpecializedSkillsUpgradeView::Upgrade() {
    // A free upgrade sends null and so leaves the picked material alone.
    const Ref<ItemPresenterInfo> material = mHero->FreeSkillTime > 0 ? nullptr : mPicked;
    SkillLevels before;
    // The old levels have to be noted before the request, since the skills hold the new ones when
    // OnUpgraded compares.
    for (const Ref<SpecializedSkill>& skill : mHero->Skill->GetSpecialSkill()) before[skill->Id] = skill->SkillLv();
    // Captures the material and the levels by copy, because the reply can arrive after this method
    // has returned.
    const Callback<> send(this, [=, this] {
        const auto onUpgraded = [=, this](bool isDone) {
            if (isDone) OnUpgraded(before);
        };
        HeroSpecSkillHandler::DoUpgradeSpecSkill(mHero->UUID, material, {this, onUpgraded});
    });
    // For a consumed hero with an awake skill the request is handed over as the callback of
    // ForgetAwakeSkillPreview; otherwise it goes out at once.
    if (const Ptr<HeroCardInfo> consumedHero = Cast<HeroCardInfo>(material);
        consumedHero && consumedHero->HasAwakeSkill())
        HeroSources::Heroes().HeroAwakeSkillDataProvider.ForgetAwakeSkillPreview(consumedHero->UUID, send);
    else
        send();
}

// Draws the skills with the noted levels, so that risen ones get their effect, and rebuilds the
// materials, which also drops a pick that was used up.
void HeroSpecializedSkillsUpgradeView::OnUpgraded(const SkillLevels& before) {
    ShowSkills(before);
    ShowMaterials();
    ToastOf("SpecializedSkills_upgradeview_upgrade_success");
    OpenAlert<HeroSpecializedSkillsUpgradeDetailView>()->SetData(SortedSkills(), before);
}

void HeroSpecializedSkillsUpgradeView::OnReset() {
    const Ptr<ItemInfo> order = Bag().EnsureGetItemById(HeroSpecSkillHandler::ResetItemId);
    if (HeroSpec::CheckExperienceHero(mHero, /*popupTip=*/true) || !order) return;
    // Without the item there is nothing to confirm, so packs that contain it are offered instead.
    if (order->Count.Value() < 1)
        return PackOffers::Ask(order->Name(), PackOffers::ThoseWith(HeroSpecSkillHandler::ResetItemId));
    const auto reset = [this] {
        HeroSpecSkillHandler::DoResetSpecSkill(mHero->UUID, {this, &HeroSpecializedSkillsUpgradeView::OnResetDone});
    };
    // "Give up this direction? The upgrades that he..."
    UIManager::CreateConfirmAlert(Lang::GetString(163593), {this, reset});
}

// A failed reset leaves the view open and unchanged. After a successful one the view closes,
// having first told how many free upgrades the hero now has.
void HeroSpecializedSkillsUpgradeView::OnResetDone(bool isDone) {
    if (!isDone) return;
    ToastOf(163594, mHero->FreeSkillTime);  // "The direction is given up. Free upgrades: {0}."
    Close();
}
