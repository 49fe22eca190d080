/*
 * Shows a hero's awake skill slots and lets the player learn, raise or forget the skill in the
 * marked one. mSelectedSlot is the choice; ShowSkills derives mSelectedSkill from it and switches
 * between the preview of learnt skills and the raising part. A change of the picked materials goes
 * through OnMaterialChanged, which caps it, to ShowProgress, which previews the result, and
 * OnUpgrade sends the picks off. Learning, raising and forgetting end in ShowSkills, so that the
 * view is drawn anew from the hero's data.
 */
#include "heroes/skills/AwakeViews.h"

#include "app/specs/GameHelpSpec.h"
#include "config/types/GuideTarget.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/growth/HeroAwakeSkillDataProvider.h"
#include "heroes/skills/AwakeBookViews.h"
#include "heroes/views/Hero3DView.h"
#include "heroes/views/HeroCardHelper.h"
#include "heroes/views/promotion/PromotionMaterials.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/PackOffers.h"
#include "progression/purchases/payment/IPurchaseHandler.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/controls/input/UIEventPointer.h"
#include "ui/effects/ImageExtension.h"

// The hero: the portrait, and around it the name, level, rank, stars, power and armband.
class HeroAwakeHeader : public UIItem {
public:
    // Leaves out the power, which ShowSkills sets through ShowPower at each redraw, as it may
    // change with the skills.
    void ShowHero(HeroCardInfo& hero, bool isShowHeroEffect) {
        HeroCardHelper::ShowHeroName(mName, &hero);
        HeroCardHelper::ShowHeroQuality(mQuality, hero);
        HeroCardHelper::ShowHeroType(mType, hero);
        HeroCardHelper::ShowHeroLevel(mLevel, mLevelBackground, hero, Disposables());
        HeroCardHelper::ShowHeroRank(mRank, mRankStage, mRankBackground, hero);
        HeroCardHelper::ShowHeroStar(mStars, hero);
        mNoRankCardsButton->SetActive(hero.IsKelCustom());
        // Each call makes a new portrait, while OnDestroy destroys just the one held last, so this
        // is meant to run once per header, as it does from HeroAwakeView::Open.
        mPortrait = Make<Hero3DView>(mModelPicture, mPhoto);
        mPortrait->Show(hero, EnumHeroLargeCardLayout::CustomizeBG, "0black", isShowHeroEffect);
        HeroCardHelper::ShowArmband(*this, hero, mArmbandIcon, mEffectBehind, mEffectInFront, mArmbandEffects);
    }
    void ShowPower(const HeroCardInfo& hero) { HeroCardHelper::ShowHeroPower(mPower, hero); }

private:
    void OnBind(Binder& node) override {
        node("HeroBox/m_layerHero3D", mModelPicture)("HeroBox/m_nodeHero/m_sprHero", mPhoto);
        node("Info/Name/m_sprHeroQuality", mQuality)("Info/Name/m_sprHeroType", mType)("Info/m_lblHeroName", mName);
        node("Info/Name/m_btnCantUseRankCard", mNoRankCardsButton)("Info/Power/mlblPower", mPower);
        node("Info/Grades/m_sprLevelBG", mLevelBackground)("Info/Grades/m_sprLevelBG/mLvLbl", mLevel);
        node("Info/Grades/m_sprRankBG", mRankBackground)("Info/Grades/m_sprRankBG/m_sprRank", mRank);
        node("Info/Grades/m_sprRankBG/mSprRankStage", mRankStage)("Info/m_nodeStar/Star{0}", mStars, 5);
        node("Info/Grades/mArmband/mSprArmBandIcon", mArmbandIcon);
        node("Info/Grades/mArmband/mArmBandEffectBGHang", mEffectBehind)("Info/Grades/mArmband/mArmBandEffectHang",
                                                                         mEffectInFront);
    }

    // Effects and portrait are released before the base class has its turn. The portrait is null
    // if ShowHero never ran.
    void OnDestroy() override {
        mArmbandEffects.Clear();
        if (mPortrait) mPortrait->Destroy();
        UIItem::OnDestroy();
    }

    DisposableGroup mArmbandEffects;
    Ref<Hero3DView> mPortrait;
    Ref<RawImage> mModelPicture;
    Ref<Image> mPhoto, mQuality, mType, mLevelBackground, mRankBackground, mRank, mRankStage;
    RefList<Image> mStars;
    Ref<UIHotImage> mArmbandIcon;
    Ref<StyledText> mName, mLevel, mPower;
    Ref<Node> mNoRankCardsButton, mEffectBehind, mEffectInFront;
};

namespace {

HeroAwakeSkillDataProvider& AwakeSkills() { return HeroSources::Heroes().HeroAwakeSkillDataProvider; }
// With >= a level beyond the configured maximum counts as the highest, too.
bool IsAtItsHighest(const AwakeSkill& skill) { return skill.Level >= AwakeSkills().GetMaxLevelBySkillId(skill.Id); }

class HeroAwakeSkillShowCell : public UIItem {
public:
    // A null skill is an empty slot, where the add button takes the place of the icon. Both lead
    // to onClick, the button directly and the icon through its press events.
    void SetData(const Ref<AwakeSkill>& skill, bool isSelected, Callback<> onClick) {
        mSkill = skill;
        mOnClick = std::move(onClick);
        mSelectedMark->SetActive(isSelected);
        mAddButton->SetActive(!skill);
        mIcon->SetActive(bool(skill));
        // Icon and level may keep their old content here: the level lies under the icon's node,
        // which is hidden.
        if (!skill) return;
        mIcon->SetHotImageId(skill->Icon());
        mSkillLevel->SetText(std::to_string(skill->Level));
    }

private:
    void OnBind(Binder& node) override {
        node("mAddBtn", mAddButton, [this] { mOnClick(); });
        node("mSkill", mIcon)("mSkill/mSkillLevel", mSkillLevel)("mSelect", mSelectedMark);
    }

    void OnInitGuideObjIdentify() override {
        mGuide.AddIdentify(mAddButton, {Idientify_Index_Enum::Heroawakeskillshowcell_27000600});
    }

    void OnInitializeComponent() override {
        const Ptr<UGUIEventLongPress> press = UGUIEvents::GetLongPress(mIcon->GetNode(), /*pressThreshold=*/1.5f);
        const auto onPress = [this](PointerEvent*, bool isHeld) {
            // The details open at level 1, whatever level the skill in the slot has.
            if (isHeld && mSkill) AwakeSkills().ShowAwakeSkillDetail(mSkill->Id, /*level=*/1);
        };
        press->onPress = {this, onPress};
        press->onPressCancel = {this, [this] { mOnClick(); }};  // let go early: a tap
    }

    Ref<AwakeSkill> mSkill;
    Callback<> mOnClick;
    Ref<Node> mAddButton, mSelectedMark;
    Ref<UIHotImage> mIcon;
    Ref<StyledText> mSkillLevel;
};

}  // namespace

void HeroAwakeView::Open(HeroCardInfo& hero, bool isShowHeroEffect) {
    const Ref<HeroAwakeView> view = UIManager::CreateActionBarView<HeroAwakeView>();
    // The hero is set only after the view has been created, which is why OnShow tests mHero before
    // it draws.
    view->mHero = &hero;
    view->mHeader->ShowHero(hero, isShowHeroEffect);
    view->ShowSkills();
}

void HeroAwakeView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_HELP_NORMALBG_MUTEX, Lang::GetString("awake_1"));  // "Awakened skill"
}

void HeroAwakeView::OnCLickedHelpItem() { GameHelpSpec::ShowSingleFAQByPublicId("820"); }

void HeroAwakeView::OnBind(Binder& node) {
    node("Header", mHeader)("Skills/CCSkillNode", mSlots);
    node("Skills/mAllBook", [this] { HeroSources::Heroes().ShowHeroAwakeSkillListView(*mHero); });
    node("mPreViewNode", mPreview)("mPreViewNode/mPreviewDescNode", mLearntSkills);
    node("mPreViewNode/mNotNode", mNothingLearnt);
    node("mUpgradeNode", mUpgradePart)("mUpgradeNode/Top/mUpgradeSkillNode", mUpgradeSkill);
    // The item and count that forgetting costs come back through OnForget, and the request itself
    // is sent only there.
    node("mUpgradeNode/Top/mForgetBtn",
         [this] { AwakeSkills().PreviewForget(mHero->UUID, mSelectedSlot, {this, &HeroAwakeView::OnForget}); });
    node("mUpgradeNode/Exp/mBar", mBar)("mUpgradeNode/Exp/mBar/Text", mProgress);
    node("mUpgradeNode/Exp/mLblLevelGain", mLevelGain)("mUpgradeNode/Exp/mLblExpGain", mExpGain);
    node("mUpgradeNode/mUpgradeMaterialNode", mMaterials)("mBottomNode", mBottom);
    // Both buttons of the bottom part use mSelectedSkill without a test; ShowSkills shows that
    // part only while there is one.
    node("mBottomNode/mBtn1", [this] {
        ShowAwakePackages({mSelectedSkill->AwakeskillCfg->Skill_Book, mSelectedSkill->AwakeskillCfg->Skill_Book_Piece});
    });
    node("mBottomNode/mBtn2", mUpgradeButton, &HeroAwakeView::OnUpgrade);
}

void HeroAwakeView::OnInitializeComponent() {
    mMaterials->OnChanged = {this, &HeroAwakeView::OnMaterialChanged};
    const auto onPurchase = [this](bool isDelivered) {
        // The material list is built anew, so that bought books and pages turn up in it without
        // reopening the view.
        if (isDelivered) ShowSkills();
    };
    Systems().IAP()->PurchaseHandler.OnPurchaseListener.AddListener({this, onPurchase});
}

void HeroAwakeView::OnShow() {
    UIActionBarBaseView::OnShow();
    // A redraw makes new material models and would lose what is picked, so it is left out while
    // there is a selection.
    if (mHero && mMaterials->GetSelectedMaterials().empty()) ShowSkills();  // he may have made books from pages
    // Reads and clears the flag in one step, so one trip to the shop brings the dialog back once
    // at most. The slot must still be marked and empty, or there is nothing to learn in it.
    const bool needsDialog = std::exchange(mReturnsToLearning, false);
    if (needsDialog && mSelectedSlot >= 0 && !mSelectedSkill) ShowLearn();
}

// ---- the slots ----

Ref<AwakeSkill> HeroAwakeView::SkillAt(int32_t slot) const {
    const auto found = mHero->AwakeSkills.find(slot);
    if (found == mHero->AwakeSkills.end() || !found->second || !found->second->AwakeskillCfg) return nullptr;
    return found->second;
}

void HeroAwakeView::ShowSkills() {
    mHeader->ShowPower(*mHero);
    RefList<AwakeSkill> skills;
    // Empty slots go in as nulls, which keeps the index in the list equal to the slot number that
    // OnSlot receives.
    for (int32_t slot = 0; slot < HeroAwakeSkillDataProvider::SlotCount; ++slot) skills.push_back(SkillAt(slot));
    ShowItems<HeroAwakeSkillShowCell>(mSlots, skills, [this](auto& cell, const Ref<AwakeSkill>& skill, int slot) {
        cell.SetData(skill, slot == mSelectedSlot, {this, [this, slot] { OnSlot(slot); }});
    });
    // Only now may the nulls go. With skills in slots 0 and 2, the list of learnt skills gets two
    // entries.
    std::erase_if(skills, [](const Ref<AwakeSkill>& skill) { return !skill; });
    ShowItems<HeroAwakeSkillDescItem>(mLearntSkills, skills);
    mNothingLearnt->SetActive(skills.empty());

    // Looked up again at each redraw, because learning, raising or forgetting may have changed
    // what the slot holds.
    mSelectedSkill = SkillAt(mSelectedSlot);
    mPreview->SetActive(!mSelectedSkill);
    mUpgradePart->SetActive(bool(mSelectedSkill));
    mBottom->SetActive(bool(mSelectedSkill));
    if (mSelectedSkill) ShowUpgrade(mSelectedSkill);
}

void HeroAwakeView::OnSlot(int32_t slot) {
    const bool isPreview = mHero->HeroDataSource == EnumHeroDataSource::PreviewHero;
    if (isPreview || mHero->IsCaptured()) {
        // "A preview can't learn skills.", "A captured hero can't learn skills."
        UIManager::CreateConfirmAlert(Lang::GetString(isPreview ? "awake_45" : "awake_46"));
        return;
    }
    if (!mHero->IsMyHero()) return;
    // Only a filled slot can be unmarked by a second press, which leads back to the preview. An
    // empty one stays marked and opens the learn dialog again.
    const bool isSecondPress = slot == mSelectedSlot && mSelectedSkill;
    mSelectedSlot = isSecondPress ? -1 : slot;
    ShowSkills();
    // Must follow ShowSkills: until then mSelectedSkill still belongs to the slot marked before.
    if (mSelectedSlot >= 0 && !mSelectedSkill) ShowLearn();
}

void HeroAwakeView::ShowLearn() {
    // Clears what an earlier dialog may have left, so that only shopping from this one brings it
    // back.
    mReturnsToLearning = false;
    HeroAwakeSkillLearnDialog::Open(*mHero, mSelectedSlot, {this, &HeroAwakeView::ShowSkills},
                                    {this, [this] { mReturnsToLearning = true; }});
}

// ---- raising ----

void HeroAwakeView::ShowUpgrade(const Ref<AwakeSkill>& skill) {
    mUpgradeSkill->Binding(skill);
    HeroPromotionMaterials materials;
    std::vector<std::string> names;
    for (int32_t id : {skill->AwakeskillCfg->Skill_Book, skill->AwakeskillCfg->Skill_Book_Piece}) {
        const Ref<ItemInfo> item = Bag().EnsureGetItemById(id);
        // Both names are needed, even of an item that the bag lacks, for the text passed to Show
        // below.
        names.push_back(item ? item->Name() : "");
        // Items that give this skill no experience are left out. OnMaterialChanged divides by that
        // value, so it must not be 0 for anything listed.
        if (item && item->Count.Value() > 0 && AwakeSkills().GetExpByUpgradeConsumeItemId(skill->Id, id) > 0)
            materials.push_back(Make<HeroPromotionMaterialModel>(item, HeroPromotionMaterialModel::Style::AwakeSkill,
                                                                 /*enableInputBar=*/true));
    }
    if (IsAtItsHighest(*skill))
        mMaterials->Show({}, "");
    else
        mMaterials->Show(materials, Lang::GetString("awake_39", names[0], names[1]));
    // Comes after Show, since PickedExp adds up the materials that are listed now.
    ShowProgress();
}

// Three books of 100 and five pages of 10 make 350. Each amount is widened to 64 bits before it is
// multiplied, so large counts don't overflow.
int64_t HeroAwakeView::PickedExp() const {
    int64_t exp = 0;
    for (const Ref<HeroPromotionMaterialModel>& each : mMaterials->Materials())
        exp += int64_t{each->selectedAmount} *
               AwakeSkills().GetExpByUpgradeConsumeItemId(mSelectedSkill->Id, each->itemInfo->Id);
    return exp;
}

// Only the last item may carry the skill past its highest level.
void HeroAwakeView::OnMaterialChanged(Ptr<HeroPromotionMaterialModel> changed) {
    const int64_t each = AwakeSkills().GetExpByUpgradeConsumeItemId(mSelectedSkill->Id, changed->itemInfo->Id);
    // Whole items too many, by integer division. If 250 are needed and three items of 100 are
    // picked, (300 - 250) / 100 is 0 and all stay; with five, (500 - 250) / 100 = 2 go back.
    const int64_t spare = (PickedExp() - AwakeSkills().GetMaxLevelNeedExp(*mSelectedSkill)) / each;
    if (spare > 0) {
        // The other material may already be more than enough: with a book of 100 for a need of 50,
        // one page of 10 gives (110 - 50) / 10 = 6, but only that one page can go. The minimum
        // keeps the amount from falling below 0.
        changed->selectedAmount -= static_cast<int32_t>(std::min<int64_t>(spare, changed->selectedAmount));
        ToastOf("herolevel_max");
    }
    ShowProgress();
}

// The bar shows the progress after raising, and is full if that is exactly a level. The text shows the present state.
void HeroAwakeView::ShowProgress() {
    const AwakeSkill& skill = *mSelectedSkill;
    const bool isMax = IsAtItsHighest(skill);
    const auto [level, exp] = AwakeSkills().CaclExp(skill.Id, {skill.Level, skill.Exp}, PickedExp());
    const int32_t need = AwakeSkills().GetNeedExp(skill.Id, level);
    // At level 2 with 30 of 100, picking 70 gives level 3 with 0, which would draw an empty bar
    // without the last test. A need of 0 or less counts as full and so never reaches the division.
    const bool isFull = isMax || need <= 0 || (exp == 0 && level > skill.Level);
    mBar->SetValue(isFull ? 1 : static_cast<double>(exp) / need);
    // "EXP {0:N0}/{1:N0}"
    mProgress->SetText(isMax ? Lang::GetString("herolevel_max")
                             : Lang::GetString(107006, skill.Exp, AwakeSkills().GetNeedExp(skill.Id, skill.Level)));
    mLevelGain->SetText(level > skill.Level ? Lang::GetString("hero_level_add", level - skill.Level) : "");
    mExpGain->SetText(isMax ? "" : Format("+{0}", PickedExp()));
    // The gray is only a hint: OnUpgrade tests for the highest level and for missing materials
    // itself.
    ImageExtension::SetGrayForUI(mUpgradeButton, isMax || PickedExp() < 1);
}

void HeroAwakeView::OnUpgrade() {
    if (IsAtItsHighest(*mSelectedSkill)) return ToastOf("herolevel_max");
    HeroCardCounts items;
    for (const Ref<HeroPromotionMaterialModel>& each : mMaterials->GetSelectedMaterials())
        items[each->itemInfo->Id] = each->selectedAmount;
    if (items.IsEmpty()) {
        UIManager::CreateConfirmAlert(Lang::GetString("heroRankUpdate_noMaterials"));
        return;
    }
    const auto onUpgraded = [this] {
        ShowSkills();
        ToastOf("heroLevelUpdate_exp");
    };
    AwakeSkills().Upgrade(mHero->UUID, mSelectedSlot, items, {this, onUpgraded});
}

void HeroAwakeView::OnForget(int32_t itemId, int32_t count) {
    const Ptr<ItemInfo> item = Bag().EnsureGetItemById(itemId);
    if (!mSelectedSkill || !item) return;
    // If the bag holds too few of the item, the player is pointed to packages with it and the
    // skill stays.
    if (item->Count.Value() < count)
        return PackOffers::TellLack(item->Name(),
                                    PackOffers::Those(std::vector{itemId}, Lang::GetString("TradingLine_Buy")),
                                    108525);  // "Go"
    const auto onForgotten = [this] {
        // The mark goes before the redraw, so that ShowSkills returns to the preview with no slot
        // marked.
        mSelectedSlot = -1;
        ShowSkills();
    };
    AwakeSkills().Forget(mHero->UUID, mSelectedSlot, {this, onForgotten});
}
