/*
 * Lets the player choose a hero, see what he would gain, pay and have him raised. RaiseHeroPage
 * runs that path: the picker sets mChosenHero, ShowHero draws the hero and the bottom of the page,
 * and OnClickUpgrade makes its checks before it calls Raise. The pages for level, star and rank
 * supply terms, texts and values through its virtual methods. Replies come back through mRaising:
 * Changed redraws, Raised plays the effect and clears the choice. mShownHero and mChosenHero are
 * separate, as a raised hero stays in view without being chosen. ActivityHeroSpecialTrainView
 * holds the tabs and creates their pages.
 */
#include "activities/heroes/herotraining/HeroTrainingViews.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/heroes/heroexchange/HeroExchangeViews.h"
#include "engine/core/Sort.h"
#include "engine/time/Timer.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/rules/HeroRankSpec.h"
#include "heroes/core/rules/HeroSortHelper.h"
#include "heroes/core/skills/HeroSkill.h"
#include "heroes/recruit/exchange/HeroPickers.h"
#include "heroes/views/HeroCardHelper.h"
#include "heroes/views/HeroCardLarge.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"

namespace HeroTraining {

// ---- what the pages share ----

RaiseHeroPage::RaiseHeroPage(Ref<IGameActivity> activity, HeroRaising& raising, const TextKeys& texts)
    : mActivity(std::move(activity)), mRaising(raising), mTexts(texts) {
    // The pages for level, star and rank share this prefab, so it has the parts for each of them,
    // and ShowHero hides those that a page doesn't turn on.
    SetAsset("activity/prefab/raiseheropage.assetbundle");
}

void RaiseHeroPage::OnBind(Binder& node) {
    node("mNodeTime", mTime)("Hero/m_nodeHero", mHeroCard)("Hero/mHeroPool", mHeroPool);
    node("Hero/m_sprAddHero", mAddHeroButton, &RaiseHeroPage::OnClickSelectHero)("Hero/EffectHang", mEffectPlace);
    node("m_nodeExp", mExpPart)("m_nodeExp/Bar", mExp);
    node("m_nodeExp/m_sprLevelUpBG", mLevelBadge)("m_nodeExp/m_sprLevelUpBG/m_lblLevelUp", mBadgeLevel);
    node("m_nodeExp/m_sprRankUpBG", mRankBadge)("m_nodeExp/m_sprRankUpBG/m_sprRankUp", mBadgeRank);
    node("m_layerStar", mStarPart)("m_layerStar/CurStar{0}", mStars, AllStars);
    node("m_layerStar/CurStar{0}/Star", mStarGlows, AllStars);
    node("m_layerStar/mLblTabLevel", mLevel)("m_layerStar/mSprTabRank", mRank);
    node("m_layerStar/mSprTabRank/mSprRankLv", mRankLevel);
    node("mTable", mValues)("mBusy", mBusy)("m_lblTips", mTip);
    node("Bottom/m_btnReselect", mReselectButton, &RaiseHeroPage::OnClickSelectHero);
    node("Bottom/m_btnEvolve", mRaiseButton, &RaiseHeroPage::OnClickUpgrade);
}

void RaiseHeroPage::OnInitializeComponent() {
    mTime->SetActive(!IsTab());
    if (!IsTab()) mTime->SetGameActivity(mActivity);
    mHeroCard->Layout = EnumHeroLargeCardLayout::PhotoPartOnly;
    mRaiseButton->Button()->SetButtonLabelString(Lang::GetString(mTexts.Button));
    // New terms redraw the hero in view, as his price, tip and preview can depend on them; the
    // choice isn't touched.
    mRaising.Changed.Subscribe({this, [this] { ShowHero(mShownHero); }}).AddTo(Disposables());
    mRaising.Raised.Subscribe({this, [this](const Ref<HeroCardInfo>& hero) { OnRaised(hero); }}).AddTo(Disposables());
    // The busy sign stands for the first terms: once they are known, later requests, such as that
    // of a training, don't show it.
    const auto showBusy = [this](int32_t requests) { mBusy->SetActive(requests > 0 && !KnowsTerms()); };
    mActivity->RequestsUnderWay.Subscribe({this, showBusy}).AddTo(Disposables());
    ShowHero(nullptr);
}

// Brings a page back to its start when its tab is opened again or, for the level, some time after
// a training. Terms that are known are kept and not asked for again.
void RaiseHeroPage::ResetInitView() {
    mChosenHero = nullptr;
    ShowHero(nullptr);
    if (!KnowsTerms()) AskTerms();  // the first request may have failed
}

// Draws the page for this hero, or empty for null. It doesn't set mChosenHero, so a caller that
// changes the choice does so first: RefreshBottom and the star page's rows read it.
void RaiseHeroPage::ShowHero(Ptr<HeroCardInfo> hero) {
    mShownHero = hero;
    mHeroCard->SetActive(hero != nullptr);
    mAddHeroButton->SetActive(!hero);
    // The optional parts are hidden first; ShowValues then turns on those of its page, through
    // ShowBadge or by mStarPart.
    for (const Ref<Node>& part : {mExpPart, mStarPart}) part->SetActive(false);
    for (const Ref<Image>& badge : {mLevelBadge, mRankBadge}) badge->SetActive(false);
    if (hero) {
        mHeroCard->SetData(hero);
        ShowValues(*hero);
    } else {
        // Passing no rows empties the table, which would otherwise keep those of the hero before.
        ShowValueRows({});
    }
    RefreshBottom();
}

void RaiseHeroPage::ShowValueRows(HeroPromotionRows::Rows rows, float height) {
    // Counted before the rows are moved away; OnRaised needs the number to animate them.
    mRowCount = static_cast<int32_t>(rows.size());
    HeroPromotionRows::Show(*this, mValues, std::move(rows), height);
}

void RaiseHeroPage::ShowBadge(Ptr<Image> badge) {
    mExpPart->SetActive(true);
    badge->SetActive(true);
}

void RaiseHeroPage::RefreshBottom() {
    // Asks for the chosen hero and not the shown one: after a training the choice is cleared, so
    // the price and the tip are those for no hero.
    const ItemPrice price = PriceFor(mChosenHero);
    const bool isKnown = price.ItemId > 0, isUsedUp = IsUsedUp();  // unknown until the server has sent the price
    std::string tip;
    if (isKnown) tip = isUsedUp ? Lang::GetString(mTexts.UsedUp) : Tip(mChosenHero);
    mTip->SetText(tip);
    mTip->SetActive(!tip.empty());
    // Goes by the hero in view, since his card has taken the place of the add button even when he
    // isn't chosen any more.
    mReselectButton->SetActive(mShownHero && !isUsedUp);
    // Without a choice the button stays, and OnClickUpgrade answers a tap by asking for a hero. It
    // goes when the price is unknown, the trainings are used up or the chosen hero can't rise.
    const bool canRise = isKnown && !isUsedUp && (!mChosenHero || WhyFull(*mChosenHero).empty());
    mRaiseButton->SetActive(canRise);
    if (canRise) mRaiseButton->SetPrice(price);
}

void RaiseHeroPage::OnClickSelectHero() {
    if (IsUsedUp()) return ToastOf(mTexts.UsedUp);
    const auto onSelectHero = [this](Ptr<HeroCardInfo> hero) {
        mChosenHero = hero;
        ShowHero(hero);
    };
    const auto picker =
        HeroReplaceSelectView::OpenForThose({this, [this](const HeroCardInfo& hero) { return Suits(hero); }},
                                            Lang::GetString(mTexts.NobodySuits), {this, onSelectHero});
    if (!picker) return;
    picker->SetTitle(Lang::GetString(mTexts.Title));
    picker->HeroLockEnable = false;
}

// Checks in order the room, the choice, the hero, the number of trainings and last the price, and
// stops at the first that fails. The choice has to be checked before WhyFull, which takes the hero
// by reference, and Raise relies on a hero being chosen.
void RaiseHeroPage::OnClickUpgrade() {
    if (!CheckRoom()) return;
    if (!mChosenHero) return ToastOf(137667);  // "Choose a hero first."
    if (const std::string why = WhyFull(*mChosenHero); !why.empty()) return UIManager::CreateToast(why);
    if (IsUsedUp()) return ToastOf(mTexts.UsedUp);
    if (mRaiseButton->CheckPrice()) Raise(*mChosenHero);
}

// The choice is reset, but the hero who was raised is still shown.
void RaiseHeroPage::OnRaised(const Ref<HeroCardInfo>& hero) {
    constexpr float seconds = 1;
    CreateStandaloneEffect(AssetBundleLocator::CreateWithFix(std::string("UIEffectTemp/Prefab/") + mTexts.Effect), "",
                           mEffectPlace, seconds);
    // Runs on the rows that showed the preview, so it comes before ShowHero, which fills in new
    // ones and changes mRowCount. A row without a cell is skipped.
    for (int32_t i = 0; i < mRowCount; ++i)
        if (const auto row = RowAt<HeroPromotionInfoCell>(mValues, i)) row->OpenNumberAniamtion();
    // Cleared before ShowHero, so that the bottom of the page and the star page's rows are those
    // for no choice.
    mChosenHero = nullptr;
    ShowHero(hero);
}

// ---- the level ----

ActivityHeroLevelUpView::ActivityHeroLevelUpView()
    : RaiseHeroPage(GetActivity<HeroSpecialTrainActivity>(), *GetActivity<HeroSpecialTrainActivity>(),
                    {.Title = "165271",                         // "Train"
                     .NobodySuits = "hero_special_training_3",  // "All of your heroes have reached..."
                     .UsedUp = "hero_special_training_11",      // "You have used up all trainings."
                     .Button = "165271",
                     .Effect = "E_HeroPromotionView_upgrade"}),
      mTraining(GetActivity<HeroSpecialTrainActivity>()) {}

// The other pages list captured heroes, too, whom the picker then refuses.
bool ActivityHeroLevelUpView::Suits(const HeroCardInfo& hero) const {
    // A hero at the highest level is left out of the picker, so on this page WhyFull also serves
    // the one who reaches it while he is in view.
    return WhyFull(hero).empty() && !hero.IsCaptured();
}

std::string ActivityHeroLevelUpView::WhyFull(const HeroCardInfo& hero) const {
    return hero.Level() < hero.Config.GetMaxLevel() ? "" : Lang::GetString("herolevel_max");
}

ItemPrice ActivityHeroLevelUpView::PriceFor(Ptr<const HeroCardInfo>) const {
    const HeroLevelUpInfoModel& info = mTraining->LevelUpInfo;
    return {.ItemId = info.ItemId, .Count = info.Cost, .Packs = PackOffers::Those(EnumIAPResType::LevelConsume)};
}

std::string ActivityHeroLevelUpView::Tip(Ptr<const HeroCardInfo> hero) const {
    const HeroLevelUpInfoModel& info = mTraining->LevelUpInfo;
    // "Up to {0} {0:training|trainings} in this...", "Up to {0} {0:training|trainings}. Each brings..."
    const char* key = mTraining->IsOnSchedule() ? "hero_special_training_7" : "hero_special_training_10";
    return hero ? "" : Lang::GetString(key, info.MaxNum, info.TotalExp);
}

// A training can raise a hero beyond the cap of his stars.
void ActivityHeroLevelUpView::ShowValues(HeroCardInfo& hero) {
    ShowBadge(mLevelBadge);
    mBadgeLevel->SetText(std::to_string(hero.Level()));
    if (!WhyFull(hero).empty()) {
        mExp->ShowFull(WhyFull(hero));
        return ShowValueRows(HeroPromotionRows::OfLevel(hero, nullptr));
    }
    const int32_t append = mTraining->LevelUpInfo.TotalExp;
    const HeroCardInfo::Upgrade gain = append > 0 ? hero.GetMaxUpgradeLevelWithAddExp(append, /*limitCurStar=*/false)
                                                  : HeroCardInfo::Upgrade{.TotalNeedExp = hero.NextLvExp};
    mExp->ShowLevel(hero, append, gain);
    const Ref<HeroCardInfo> preview = HeroCardInfo::CreatePreviewHero(hero);
    // Previews at least one level more: from level 24, a gain of 0 or 1 shows 25 and a gain of 3
    // shows 27.
    HeroPromotionRows::SetPreview(*preview, hero, hero.Star(), hero.Level() + std::max(gain.Levels, 1), hero.RankExp());
    ShowValueRows(HeroPromotionRows::OfLevel(hero, preview));
}

// The page is reset after a while, unless the player has chosen another hero.
void ActivityHeroLevelUpView::OnRaised(const Ref<HeroCardInfo>& hero) {
    constexpr double secondsUntilReset = 2;
    RaiseHeroPage::OnRaised(hero);
    ToastOf("upgrade_success");
    const auto reset = [this] {
        if (!mChosenHero) ResetInitView();
    };
    // Taking the timer into mReset replaces that of an earlier training, so the two seconds count
    // from the last one.
    mReset = Timer::After(secondsUntilReset, {this, reset});
}

// ---- the star ----

ActivityHeroEvolveView::ActivityHeroEvolveView()
    : RaiseHeroPage(GetActivity<ActivityHeroEvolveActivity>(), *GetActivity<ActivityHeroEvolveActivity>(),
                    {.Title = "hero_star_up_name",
                     .NobodySuits = "hero_star_up_none",
                     .UsedUp = "hero_star_up_tip3",  // "You have used up all stars that you can give."
                     .Button = "hero_star_up_name",
                     .Effect = "E_HeroPromotionView_starupgrade"}),
      mEvolving(GetActivity<ActivityHeroEvolveActivity>()) {}

std::string ActivityHeroEvolveView::WhyFull(const HeroCardInfo& hero) const {
    return hero.IsMaxStar() ? Lang::GetString("evolution_full") : "";
}

ItemPrice ActivityHeroEvolveView::PriceFor(Ptr<const HeroCardInfo>) const {
    const HeroLevelUpInfoModel& info = mEvolving->Provider;
    return {.ItemId = info.ItemId, .Count = info.Cost, .Packs = PackOffers::Those(EnumIAPResType::StarConsume)};
}

std::string ActivityHeroEvolveView::Tip(Ptr<const HeroCardInfo> hero) const {
    if (hero) return Lang::GetString("hero_star_up_skills");  // "These are the skills with five stars."
    const bool isForGood = HeroSpecialTrainActivity::HasTabForGood(&ActivityHeroSpecialTrainCom::StarUpOpen);
    // "Up to {0} {0:star|stars} here, for heroes...", "Up to {0} {0:star|stars} in this event..."
    const char* key = isForGood ? "hero_special_training_8" : "hero_star_up_tip1";
    return Lang::GetString(key, mEvolving->Provider.MaxNum);
}

void ActivityHeroEvolveView::ShowValues(HeroCardInfo& hero) {
    constexpr float skillRowHeight = 100;
    mStarPart->SetActive(true);
    HeroCardHelper::ShowHeroLevel(mLevel, hero);
    HeroCardHelper::ShowHeroRank(mRank, mRankLevel, nullptr, hero);
    HeroCardHelper::ShowHeroStar(mStars, hero);
    // With three stars, indexes 0 to 2 stay dark and those from 3 on glow.
    for (int32_t i = 0; i < std::ssize(mStarGlows); ++i)
        mStarGlows[i]->SetActive(i >= hero.Star());  // marks those to gain
    ShowValueRows(SkillsWithAllStars(hero), skillRowHeight);
}

// What five stars bring: the skills that are still locked, or all skills if the hero was just raised.
HeroPromotionRows::Rows ActivityHeroEvolveView::SkillsWithAllStars(HeroCardInfo& hero) const {
    HeroPromotionRows::Rows rows;
    // Changes HeroStar of what it is given, so the hero's own skills are passed as copies;
    // otherwise showing the page would alter the hero himself.
    const auto add = [&](const Ref<AbsSkill>& skill) {
        skill->HeroStar = AllStars;
        rows.push_back({.Style = HeroPromotionInfoCellModel::EnumStyle::StarUp,
                        .SkillInfo = skill,
                        .IsRTSAttr = skill->SkillCategory == EnumSkillCategory::RTS,
                        .IsNewFlag = true,
                        .HeroInfo = &hero});
    };
    if (!hero.Skill) return rows;
    for (const Ref<BaseSkill>& skill : hero.Skill->GetBaseSkill())
        if (!mChosenHero || skill->IsLocked()) add(skill->Copy());
    // The last row is the talent's skill direction, made anew for AllStars, and it is added
    // whether or not the hero was just raised.
    add(SpecializedSkillDirection::CreateEmptySkillDirection(hero.Skill->GetHeroTalentId(), AllStars));
    return rows;
}

void ActivityHeroEvolveView::Raise(const HeroCardInfo& hero) {
    // The question is answered later, so the callback carries a copy of the UUID and not the
    // reference to the hero.
    UIManager::CreateConfirmAlert(
        Lang::GetString("hero_star_up_confirm", hero.Name()),
        {mEvolving, [event = mEvolving.Raw(), uuid = hero.UUID] { event->SendEvolveUpstarCmd(uuid); }},
        Lang::GetString("confirm"));
}

// ---- the rank of his skills ----

ActivitySkillTrainingView::ActivitySkillTrainingView()
    : RaiseHeroPage(GetActivity<ActivitySkillTraining>(), *GetActivity<ActivitySkillTraining>(),
                    {.Title = "jinengtexun_1",         // "Skill Drill"
                     .NobodySuits = "jinengtexun_15",  // "You have none of the heroes who take part."
                     .UsedUp = "jinengtexun_13",       // "You have used up all drills."
                     .Button = "jinengtexun_1",
                     .Effect = "E_HeroPromotionView_MilitaryRank_upgrade"}),
      mSkills(GetActivity<ActivitySkillTraining>()) {}

void ActivitySkillTrainingView::OnInitializeComponent() {
    RaiseHeroPage::OnInitializeComponent();
    mHeroPool->SetActive(true);
    AddButton(mHeroPool, {this, &ActivitySkillTrainingView::OnClickHeroPool});
    mSkills->Failed.Subscribe({this, &ActivitySkillTrainingView::OnFailed}).AddTo(Disposables());
}

bool ActivitySkillTrainingView::Suits(const HeroCardInfo& hero) const {
    return std::ranges::count(mSkills->PanelModel.SpecHeroList, hero.Id,
                              &ActivitySkillTrainingPanelModel::SpecHeroData::SpecHeroId) > 0;
}

// Two things stop a hero: the highest rank, or no row for him in PanelModel. The row is needed for
// the cost as well, in PriceFor.
std::string ActivitySkillTrainingView::WhyFull(const HeroCardInfo& hero) const {
    // "This hero can't rise any further."
    return !hero.IsMaxRankLevel() && mSkills->PanelModel.GetCountUpgrade(hero) ? "" : Lang::GetString("jinengtexun_11");
}

ItemPrice ActivitySkillTrainingView::PriceFor(Ptr<const HeroCardInfo> hero) const {
    const auto row = hero ? mSkills->PanelModel.GetCountUpgrade(*hero) : nullptr;
    // Names the item even without a hero, as RefreshBottom takes an ItemId above 0 for known
    // terms; the count is 0 until there is a row.
    return {.ItemId = mSkills->PanelModel.ConsumeItem, .Count = row ? row->ConsumeCount : 0, .IsNeverWithheld = true};
}

// The reason why he can't rise comes before the promise of a rank. Without a hero the drills left
// are told: 10 allowed and 4 used gives 6, and more used than allowed gives 0. A MaxTimes of -1
// means no limit.
std::string ActivitySkillTrainingView::Tip(Ptr<const HeroCardInfo> hero) const {
    const ActivitySkillTrainingPanelModel& panel = mSkills->PanelModel;
    if (hero && !WhyFull(*hero).empty()) return WhyFull(*hero);
    // "{0} will rise by a rank if the drill succeeds."
    if (hero) return Lang::GetString("jinengtexun_7", Format("<color=#ff8d78ff>{0}</color>", hero->Name()));
    // "You can drill as often as you like.", "Drills left: {0}"
    return panel.MaxTimes == -1 ? Lang::GetString("jinengtexun_14")
                                : Lang::GetString("jinengtexun_6", std::max(panel.MaxTimes - panel.Times, 0));
}

void ActivitySkillTrainingView::ShowValues(HeroCardInfo& hero) {
    ShowBadge(mRankBadge);
    HeroCardHelper::ShowHeroRank(mBadgeRank, nullptr, mRankBadge, hero);
    if (hero.IsMaxRankLevel())
        mExp->ShowFull(Lang::GetString("rankview_quickselect_desc"));
    else
        mExp->ShowRank(hero, 0);
    // Null where the table has no such rank, and the preview then keeps the rank exp that the hero
    // has. Otherwise 30 exp and a next row of 100 give 130.
    const auto next = Hero_Rank_LevelConfig::GetDataById(hero.RankLevel() + 1);
    const Ref<HeroCardInfo> preview = HeroCardInfo::CreatePreviewHero(hero);
    HeroPromotionRows::SetPreview(*preview, hero, hero.Star(), hero.Level(), hero.RankExp() + (next ? next->Exp : 0));
    ShowValueRows(HeroPromotionRows::OfRank(hero, *preview));
}

void ActivitySkillTrainingView::Raise(const HeroCardInfo& hero) {
    // Takes a reference of its own to the hero, so a choice changed while the question is open
    // doesn't change who is drilled.
    const auto train = [this, chosen = Ref(mChosenHero)] { mSkills->CmdUpgrade(*chosen); };
    // "Start the drill with {0}? If it succeeds, {1} rises by a rank."
    UIManager::CreateConfirmAlert(Lang::GetString("jinengtexun_5", hero.Name(), hero.Name()), {this, train});
}

// The hero stays chosen for the next rank.
void ActivitySkillTrainingView::OnRaised(const Ref<HeroCardInfo>& hero) {
    RaiseHeroPage::OnRaised(hero);
    // Set after the base method, which clears it, and before the second ShowHero, which reads it
    // for price and tip.
    mChosenHero = hero;
    ShowHero(hero);
    // Comes last, as ShowHero sets the bar anew. The fraction is what is left above whole ranks:
    // 3.25 gives 0.25.
    mExp->Bar->PlayGain(/*isNewLevel=*/true,
                        std::fmod(HeroRankSpec::RankExpToProgress(hero->RankLevel(), hero->RankExp()), 1.0f));
}

void ActivitySkillTrainingView::OnFailed(const Ref<HeroCardInfo>& hero, const Ref<HeroCardInfo>& newHero) {
    // The recruit is presented from the message's callback; a null newHero means that there is
    // none to show.
    const auto present = [newHero] {
        if (newHero) HeroSources::Heroes().ShowGetHeroView({newHero});
    };
    // "{0} hasn't reached the next rank. But a recruit saw the drill, and..."
    UIManager::CreateConfirmAlert(Lang::GetString("jinengtexun_10", hero ? hero->Name() : ""),
                                  {&HeroSources::Heroes(), present});
}

void ActivitySkillTrainingView::OnClickHeroPool() {
    HeroCards pool;
    for (const auto& kind : mSkills->PanelModel.SpecHeroList)
        pool.push_back(Make<HeroCardInfo>(kind.SpecHeroId, EnumHeroDataSource::Others));
    // "Who takes part"
    HeroPoolView::Open(HeroPoolView::EnumHeroPoolViewType::HeroUpgradeQuality, Lang::GetString("jinengtexun_16"), pool);
}

// ---- the special training ----

ActivityHeroSpecialTrainView::ActivityHeroSpecialTrainView() : mActivity(GetActivity<HeroSpecialTrainActivity>()) {}

void ActivityHeroSpecialTrainView::OnBind(Binder& node) {
    node("Top/mNodeTime", mTime)("Top/mTopTab", mTopTab)("Center/mNodeStarUp", mTabNodes[StarUp]);
    node("Center/mNodeRebirth", mTabNodes[QualityUp])("Center/mNodeLevelUp", mTabNodes[LevelUp]);
}

void ActivityHeroSpecialTrainView::OnInitializeComponent() {
    // In the order of the enum Tab, so that an index found here can be passed to Select.
    const bool isOpen[TabCount]{mActivity->Info.StarUpOpen, mActivity->Info.QualityUpOpen, mActivity->Info.LevelUpOpen};
    mTime->SetGameActivity(mActivity, mActivity->IsOnSchedule() ? "" : Lang::GetString(165277));  // "Always open"
    // "Star Up", "Rebirth", "Train"
    mTopTab->InitTabs(
        {Lang::GetString("hero_star_up_name"), Lang::GetString("hero_rebirth_name"), Lang::GetString(165271)});
    for (int32_t tab = 0; tab < TabCount; ++tab) mTopTab->SetTabActive(tab, isOpen[tab]);
    mTopTab->onTabChanged.AddListener({this, &ActivityHeroSpecialTrainView::OnTabChanged});
    const auto first = std::ranges::find(isOpen, true);  // if none is open, the rebirth is shown
    // With the star tab closed and the other two open, first is at index 1, QualityUp.
    mTopTab->Select(first == std::end(isOpen) ? QualityUp : static_cast<int32_t>(first - isOpen), /*force=*/true);
    mTopTab->SetActive(std::ranges::count(isOpen, true) > 1);
}

// A tab is created when it is first opened, and reset each time it is opened again.
template <class VIEW>
void ActivityHeroSpecialTrainView::ShowTab(Ref<VIEW>& view, Ptr<Node> node) {
    if (view)
        view->ResetInitView();
    else
        view = AddSubitemToNode<VIEW>(node);
}

void ActivityHeroSpecialTrainView::OnTabChanged(int32_t tab) {
    // A negative index belongs to no tab; without this return the loop would hide the three pages
    // and open none.
    if (tab < 0) return;
    for (int32_t each = 0; each < TabCount; ++each) mTabNodes[each]->SetActive(each == tab);
    if (tab == StarUp) ShowTab(mHeroEvolveView, mTabNodes[tab]);
    if (tab == QualityUp) ShowTab(mHeroUpgradeQualityView, mTabNodes[tab]);
    if (tab == LevelUp) ShowTab(mHeroLevelUpView, mTabNodes[tab]);
}

}  // namespace HeroTraining
