/*
 * Fills a full-size hero card from one HeroCardInfo and keeps its numbers current. SetData stores
 * the hero in mHero, then ShowHeroData draws the portrait and, in the Normal layout, the level,
 * rank, stars, power and skills; captivity, armband, awakening, sharing and trial time follow.
 * Layout and ShowEnemyBuff are read on the way, so both must be set before SetData. Press handlers
 * and bonus sums read mHero when they run. Subscriptions are gathered in mFollowing and
 * mStageValues, which are cleared before each refill so that a card reused for another hero stops
 * following the last one.
 */
#include "heroes/views/HeroCardLarge.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/heroes/crazyrobot/CrazyRobots.h"
#include "activities/heroes/herovote/ActivityHeroVote.h"
#include "app/platform/PublishHelper.h"
#include "app/specs/GameHelpSpec.h"
#include "battle/campaign/RTSZone.h"
#include "city/troops/ArmyModel.h"
#include "config/types/AttributeType.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/growth/HeroArmband.h"
#include "heroes/core/rules/HeroPowerSpec.h"
#include "heroes/core/skills/HeroSkill.h"
#include "heroes/skills/AwakeViews.h"
#include "heroes/skills/SkillCards.h"
#include "heroes/skills/TalentViews.h"
#include "heroes/views/HeroCaptivityPanel.h"
#include "heroes/views/HeroCardHelper.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/effects/ImageExtension.h"
#include "ui/items/ItemPresenter.h"

namespace {

// What buildings add to the battle values of some kinds of troops: damage to helicopters (ARM_ARCHER), health to the
// others. In battles RTSBattleLayer::GetBuffByArmyType adds the same.
constexpr struct {
    // Matched in OwnBonus against the value on display, so a row for health never touches damage.
    SkillAddType type;
    ArmyType army;
    // Handed to HeroSources::Effected, which returns the value with the buildings' effect
    // included.
    AttributeType attribute;
} builtBonuses[] = {
    {SkillAddType::Type_RTS_Hp_Add, ArmyType::ARM_CAVALRY, AttributeType::RTS_CAVALRY_HP_UP},
    {SkillAddType::Type_RTS_Attack_Add, ArmyType::ARM_ARCHER, AttributeType::RTS_ARCHER_DAMAGE_UP},
    {SkillAddType::Type_RTS_Hp_Add, ArmyType::ARM_INFANTRY, AttributeType::RTS_INFANTRY_HP_UP},
    {SkillAddType::Type_RTS_Hp_Add, ArmyType::ARM_BATTERING, AttributeType::RTS_CAT_HP_UP},
};

// The card for the specialisation among the hero's skills; may be none.
Ref<AbsSkill> DirectionCardOf(const HeroCardInfo& hero) {
    // The caller must have checked that the hero has a Skill. SetHeroSkills does so before it asks
    // for this card.
    const HeroSkill& skill = *hero.Skill;
    const int32_t talent = skill.GetHeroTalentId();
    // A flag for the aptitude isn't enough: a talent id of 0 or less counts as no aptitude.
    const bool isActive = skill.IsActiviedSpecSkillDirection(), isApt = skill.HasAptitude_SpecialSkill && talent > 0;
    const auto chosen = [&] {
        return SpecializedSkillDirection::CreateActiviedSkillDirection(talent, skill.CurrentSpecSkillDirection);
    };
    // Another player's hero shows a chosen direction or nothing. The locked and empty cards below
    // are for the remaining sources.
    if (hero.HeroDataSource == EnumHeroDataSource::Others) return isActive || isApt ? chosen() : nullptr;
    if (!isApt) return nullptr;
    if (!skill.IsUnlockedSpecSkill()) return SpecializedSkillDirection::CreateLockedSkillDirection(talent);
    if (isActive) return chosen();
    // Apt and unlocked, but nothing chosen yet: an empty card, which OnDirection answers with the
    // choice of a direction.
    return SpecializedSkillDirection::CreateEmptySkillDirection(talent, HeroConst::UnLockSpecSkillStar);
}

float BonusOfOpponent(float value, SkillAddType type) {
    // A percentage, unlike the robot buff in OwnBonus, which is a plain factor. With 15 percent
    // and a value of 200 the bonus is 15 * 200 / 100 = 30.
    const auto percent =
        type == SkillAddType::Type_RTS_Attack_Add ? RTSZone::EnemyAttackBuff() : RTSZone::EnemyHpBuff();
    return percent * value / 100;
}

float OwnBonus(HeroCardInfo& hero, float value, SkillAddType type) {
    float bonus = 0;
    // Each kind of troops has one row in the table, so at most one row matches and a plain
    // assignment is enough. A second row for the same type and army would replace the first one's
    // bonus, not add to it.
    for (const auto& built : builtBonuses)
        if (built.type == type && built.army == hero.RtsAttr().ArmType)
            bonus = HeroSources::Effected(built.attribute, value) - value;
    // Added to the buildings' part, and reckoned from the bare value. If Effected turns 1000 into
    // 1100 and the robot buff is 0.05, the bonus is 100 + 50 = 150.
    if (CrazyRobot::IsChosenHero(hero.UUID)) bonus += RTSZone::GetCrazyRobotBuffValue(hero, type) * value;
    return bonus;
}

}  // namespace

void HeroCardLarge::OnBind(Binder& node) {
    Ref<RawImage> model;
    Ref<Image> photo;
    node("CardBGs/Small", mSmallBackground)("CardBGs/Big", mBigBackground)("HeroBox", mPortrait);
    node("HeroBox/m_layerHero3D", model)("HeroBox/m_nodeHero/m_sprHero", photo);
    node("HeroBox/m_nodeHeroStatus", mStatus)("HeroBox/m_nodeHeroStatus/mSprStatus", mStatusIcon);
    node("HeroBox/m_nodeHeroStatus/m_lblHeroStatus", mStatusText);
    node("TopPart/Name/m_sprHeroQuality", mQuality)("TopPart/Name/m_sprHeroType", mType);
    node("TopPart/Name/m_lblHeroName", mName);
    node("TopPart/Name/m_btnCantUseRankCard", mNoRankCardsButton, [] {
        // "No rank cards", "Only his own kind and his own pieces raise..."
        UIManager::CreateSimpleCardAlert(Lang::GetString(164494), Lang::GetString(164495), "icon_canUseRankItem");
    });
    node("TopPart/mNodePower", mPowerPart)("TopPart/mNodePower/mlblPower", mPower);
    node("BottomPart", mBottomPart);
    node("BottomPart/mLimitTimeNode", mTrialTime)("BottomPart/mLimitTimeNode/mLimitTime", mTrialTimeLeft);
    node("BottomPart/Info/m_sprLevelBG", mLevelBackground)("BottomPart/Info/m_sprLevelBG/mLvLbl", mLevel);
    node("BottomPart/Info/m_sprRankBG", mRankBackground)("BottomPart/Info/m_sprRankBG/m_sprRank", mRank);
    node("BottomPart/Info/m_sprRankBG/mSprRankStage", mRankStage)("BottomPart/Info/m_nodeStar/Star{0}", mStars, 5);
    // The hero is looked up at the press, so a reused card shares the one it shows now. While
    // there is no vote activity the press does nothing.
    node("BottomPart/Info/mBtnShare", mShareButton, [this] {
        if (const auto vote = GetActivity<HeroVote::ActivityHeroVote>()) vote->ShareHero(mHero->Id);
    });
    node("BottomPart/Info/mArmband/mArmBandEffectHang", mEffectInFront);
    node("BottomPart/Info/mArmband/mArmBandEffectBGHang", mEffectBehind);
    node("BottomPart/Info/mArmband/mSprArmBandIcon", mArmbandIcon, &HeroCardLarge::OnArmband);
    node("BottomPart/Info/mAwakeNode", mAwakeButton, &HeroCardLarge::OnAwake);
    node("BottomPart/Info/mAwakeNode/mAwakeLock", mAwakeLock);
    node("BottomPart/Tabs", mTabs)("BottomPart/Tabs/mBtnHeroTab3/mSprHeroStatusCaptrued", mCaptivityIcon);
    node("BottomPart/Pages/m_nodeSkill", mSkillPage);
    node("BottomPart/Pages/m_nodeSkill/mStackPanelSkill", mSkills);
    node("BottomPart/Pages/m_nodeSkill/Troops/m_lblTroopNum", mTroopCount);
    node("BottomPart/Pages/m_nodeRTSAttr", mStagePage);
    node("BottomPart/Pages/m_nodeRTSAttr/mStackPanelRTSSkill", mStageSkills);
    node("BottomPart/Pages/m_nodeRTSAttr/Values/Troop/Icon", mTroopIcon);
    node("BottomPart/Pages/m_nodeRTSAttr/Values/Troop/Value", mTroopName);
    // The order of these names fixes the indexes in mAttributes: 0 damage, 1 health, 2 speed, 3
    // range. ShowStageData addresses the lines by these numbers, so change both together.
    for (const char* attribute : {"Dps", "Health", "MoveSpeed", "Range"})
        node(Format("BottomPart/Pages/m_nodeRTSAttr/Values/{0}/Value", attribute), mAttributes.emplace_back());
    node("BottomPart/Pages/mNodeHeroStatusInfo", mCaptivity);
    // The view needs both the surface for the model and the flat photo, so it is made only when
    // both were bound.
    if (model && photo) mModel = Make<Hero3DView>(model, photo);
}

void HeroCardLarge::OnInitializeComponent() {
    // The titles stand in the order of the Tab enum, because ShowTab compares the index it gets
    // with those values. The third tab has no text; it carries mCaptivityIcon.
    mTabs->InitTabs({Lang::GetString("hero_tab_skills"), Lang::GetString("hero_tab_stage"), ""});
    mTabs->onTabChanged.AddListener({this, &HeroCardLarge::ShowTab});
    // Puts the pages in step with the first tab without waiting for a change of tabs.
    ShowTab(SkillsTab);
}

void HeroCardLarge::OnDestroy() {
    // The subscriptions call back into this card, so they go before anything that they write to is
    // torn down.
    for (DisposableGroup* group : {&mFollowing, &mStageValues, &mArmbandEffect}) group->Clear();
    if (mModel) mModel->Destroy();
    UIItem::OnDestroy();
}

void HeroCardLarge::InitTabs() { mTabs->Select(SkillsTab); }
// ShowEnemyBuff decides, so an opponent's card returns to the battle values and any other card to
// the skills.
void HeroCardLarge::ResetTab() { mTabs->Select(ShowEnemyBuff ? StageTab : SkillsTab); }

void HeroCardLarge::ShowTab(int32_t tab) {
    mSkillPage->SetActive(tab == SkillsTab);
    mStagePage->SetActive(tab == StageTab);
    mCaptivity->Root()->SetActive(tab == CaptivityTab);
}

void HeroCardLarge::SetData(Ptr<HeroCardInfo> hero, bool isShowHeroEffect) {
    // Without a hero the card keeps what it showed before.
    if (!hero) return;
    // Must be set before ShowHeroData: the skill cards, WithBonus, SetArmBand and ShowAwakeButton
    // take the hero from here and not from a parameter.
    mHero = hero;
    if (hero->Skill) hero->Skill->OnDataChanaged();  // new skills know the hero's rank only after this
    ShowHeroData(*hero, isShowHeroEffect);

    // One name, of the captor or of the captive, is enough to fill the panel. With both empty the
    // hero is treated here like one without captivity data, and a captivity page left open by the
    // previous hero is closed through ResetTab.
    const Ptr<HeroCapture> capture = hero->IsCaptured() ? hero->CaptureData : nullptr;
    if (capture && !(capture->CaptureName.empty() && capture->CapturedName.empty()))  // ours always names one
        mCaptivity->ShowHero(*hero);
    else if (mTabs->SelectedIndex() == CaptivityTab)
        ResetTab();

    SetArmBand();
    ShowAwakeButton();
    // Sharing is offered for the player's own heroes of quality A or S, and only while the switch
    // is on and the channel allows it.
    mShareButton->SetActive(HeroSources::Switches().HeroShareSwitch && !PublishHelper::IsKEL_CN_Channel() &&
                            hero->IsMyHero() && (hero->Config.IsHeroA() || hero->Config.IsHeroS()));
    // The helper gets a hero only if it is the player's own, so no trial time is handed over for
    // anyone else's.
    HeroCardHelper::ShowTrialTime(mTrialTime, mTrialTimeLeft, hero->IsMyHero() ? hero : nullptr);
}

void HeroCardLarge::ShowHeroData(HeroCardInfo& hero, bool isShowHeroEffect) {
    const bool isWhole = Layout == EnumHeroLargeCardLayout::Normal;
    for (const Ptr<Node> part : {mPowerPart, mBottomPart, mBigBackground}) part->SetActive(isWhole);
    mSmallBackground->SetActive(!isWhole);
    if (!isWhole) mPortrait->SetOffsets({0, 4}, {0, -60});  // all but the name
    // Must precede ShowHeroLevel, which is given this group again. Otherwise the level of the
    // previous hero could still write into the label. It stands before the early return, so a card
    // with the photo alone drops its old subscriptions too.
    mFollowing.Clear();
    HeroCardHelper::ShowHeroName(mName, &hero);
    HeroCardHelper::ShowHeroQuality(mQuality, hero);
    HeroCardHelper::ShowHeroType(mType, hero);
    mNoRankCardsButton->SetActive(hero.IsKelCustom());
    SetHeroStatus(hero);
    mModel->Show(hero, Layout, "", isShowHeroEffect);
    // The parts filled below lie in mPowerPart and mBottomPart, which the photo layout has just
    // hidden.
    if (!isWhole) return;
    HeroCardHelper::ShowHeroLevel(mLevel, mLevelBackground, hero, mFollowing);
    HeroCardHelper::ShowHeroRank(mRank, mRankStage, mRankBackground, hero);
    HeroCardHelper::ShowHeroStar(mStars, hero);
    HeroCardHelper::ShowHeroPower(mPower, hero);
    HeroCardHelper::ShowHeroTroopNumber(mTroopCount, hero);
    SetHeroSkills(hero);
}

void HeroCardLarge::SetHeroStatus(const HeroCardInfo& hero) {
    // The tab is switched with each hero, as the card may have shown a captive before. Every
    // status but Captured_Not_Death selects the second icon, also that of a free hero, whose tab
    // is off anyway.
    mTabs->SetTabActive(CaptivityTab, hero.IsCaptured());
    HeroCardHelper::SetSpriteName(mCaptivityIcon, hero.Status == EnumHeroStatus::Captured_Not_Death
                                                      ? "icon_hero_status_captrued"
                                                      : "icon_hero_status_destroyed");
    HeroCardHelper::ShowHeroStatus(mStatus, mStatusIcon, mStatusText, hero);
}

// ---- skills and battle values ----

void HeroCardLarge::SetHeroSkills(HeroCardInfo& hero) {
    // This check has to stay first, since DirectionCardOf and ShowStageData use Skill without
    // asking. ShowStageData also reads the bonuses from mHero, so callers from outside must pass
    // the hero that SetData was given last.
    if (!hero.Skill) return;
    // A list of its own, so that the direction card appended next doesn't end up among the hero's
    // normal skills. Three normal skills and a direction give four cards.
    RefList<AbsSkill> skills(hero.Skill->GetNormalSkill().begin(), hero.Skill->GetNormalSkill().end());
    if (Ref<AbsSkill> direction = DirectionCardOf(hero)) skills.push_back(direction);
    ShowSkills(mSkills, skills);
    ShowSkills(mStageSkills, {hero.Skill->GetRTSSkill().begin(), hero.Skill->GetRTSSkill().end()});
    ShowStageData(hero);
}

void HeroCardLarge::ShowSkills(Ptr<Node> panel, const RefList<AbsSkill>& skills) {
    ShowItems<HeroSkillCardWithName>(panel, skills, [this](HeroSkillCardWithName& card, const Ref<AbsSkill>& skill) {
        // Both the lock and the listener are set for every skill, also to false and to null. A
        // card that showed a direction earlier would otherwise keep its lock or its press when it
        // gets a normal skill.
        const bool isDirection = skill->SkillCategory == EnumSkillCategory::SpecialDirection;
        card.SetContext(skill);
        card.SetSkillForceLock(isDirection && mHero->HeroDataSource == EnumHeroDataSource::HandBook);
        card.Presenter->SetClickListener(nullptr);
        if (isDirection)
            card.Presenter->SetClickListener({this, [this, skill](Ptr<ItemPresenter>) { OnDirection(*skill); }});
    });
}

// Only the direction of the player's own hero can be changed.
void HeroCardLarge::OnDirection(const AbsSkill& skill) {
    HeroCardInfo& hero = *mHero;
    // A locked direction, or one of somebody else's hero, opens only the description. After that
    // an active direction leads to the upgrade and an empty one to the choice.
    if (skill.IsLocked() || !hero.IsMyHero())
        HeroTalentSkillInfoAlert::Open(*hero.Skill);
    else if (hero.Skill->IsActiviedSpecSkillDirection())
        HeroSources::Heroes().ShowHeroSpecializedSkillUpgradeView(hero);
    else
        HeroSources::Heroes().ShowHeroSpecializedSkillChooseView(hero);
}

void HeroCardLarge::ShowStageData(HeroCardInfo& hero) {
    const ArmyType troops = hero.Skill->GetHeroRTSTroopType();
    HeroCardHelper::SetSpriteName(mTroopIcon, ArmySpec::GetTroopIcon(troops, /*isOff=*/true));
    mTroopName->SetText(ArmySpec::GetTroopName(troops));

    // Kept apart from mFollowing because SetHeroSkills can be called without SetData; then only
    // these four subscriptions are replaced.
    mStageValues.Clear();
    const auto follow = [this](ReactiveProperty<float>& value, size_t line, std::optional<SkillAddType> bonus) {
        // Captures line and bonus by value: the subscription calls this long after follow has
        // returned, when references to its parameters would dangle.
        const auto show = [=, this](float now) {
            mAttributes[line]->SetText(bonus ? WithBonus(now, *bonus) : Format("{0}", now));
        };
        value.Subscribe({this, show}).AddTo(mStageValues);
    };
    HeroRTSAttr& values = hero.RtsAttr();
    follow(values.DamagePerSecond, 0, SkillAddType::Type_RTS_Attack_Add);
    follow(values.Blood, 1, SkillAddType::Type_RTS_Hp_Add);
    // Speed and range have no bonus type, so they are written as they are, without the rounding
    // that WithBonus applies.
    follow(values.Speed, 2, {});
    follow(values.AttackRange, 3, {});
}

std::string HeroCardLarge::WithBonus(float value, SkillAddType type) const {
    // The bonus is written beside the value and not added into it: 200 with a bonus of 30 gives
    // "200" followed by a green "+30". A bonus of zero or less leaves the bare value.
    const float bonus = ShowEnemyBuff ? BonusOfOpponent(value, type) : OwnBonus(*mHero, value, type);
    return bonus > 0 ? Format("{0:F0}<color=#4AFF52FF>+{1:F0}</color>", value, bonus) : Format("{0:F0}", value);
}

// ---- armband and awakening ----

void HeroCardLarge::SetArmBand() {
    // Reads mHero, so it may be called from outside to refresh the armband alone, but only after
    // SetData.
    HeroCardHelper::ShowArmband(*this, *mHero, mArmbandIcon, mEffectBehind, mEffectInFront, mArmbandEffect);
}

void HeroCardLarge::OnArmband() {
    const Ptr<HeroArmband> armband = mHero->ArmbandData;
    // "An S hero of five stars and level 80 can wear an armband, which..."
    if (!armband) return GameHelpSpec::ShowHelpTips(Lang::GetString("yingxiongbizhang_5"));
    GameHelpSpec::ShowHelpTips(Lang::GetString("yingxiongbizhang_13") +  // "Armband: "
                               HeroArmbandSpec::StageName(*armband) + Lang::GetString(Lang::Level, armband->Level()));
}

void HeroCardLarge::ShowAwakeButton() {
    const bool isLocked = mHero->Star() < HeroConst::UnLockAwakeSkillStar;
    // Whether the button is there and whether it is locked are separate questions. A hero who
    // qualifies but lacks the stars gets a gray button with a lock, which still takes the press so
    // that OnAwake can explain.
    mAwakeButton->SetActive(HeroSources::Switches().HeroAwakeSkill && mHero->Include5Star());
    mAwakeLock->SetActive(isLocked);
    ImageExtension::SetGrayForUI(mAwakeButton, isLocked);
}

void HeroCardLarge::OnAwake() {
    // Checked again at the press, because the hero may have gained a star since the button was
    // drawn.
    if (mHero->Star() < HeroConst::UnLockAwakeSkillStar)
        ToastOf("awake_4");  // "A hero awakens at six stars."
    else
        HeroAwakeView::Open(*mHero, /*isShowHeroEffect=*/false);
}
