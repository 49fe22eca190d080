/*
 * Builds the controllers for heroes, feeds them the login data and opens the views about heroes.
 * OnInitialize hands one data object to the controllers in turn: fully at the first login, and in
 * a shorter round when the system is already initialized. Because the heroes arrive over several
 * frames, the check of the bubbles and the report to analytics wait for a timer, which ends with
 * the system. The methods that show views hold the conditions for opening them, so callers needn't
 * repeat these.
 */
#include "heroes/core/HeroSystem.h"

#include "city/operations/prison/PrisonViews.h"
#include "engine/time/Timer.h"
#include "foundation/utils/analytics/AnalyticsHelper.h"
#include "heroes/core/HeroDataHandler.h"
#include "heroes/core/HeroEvaluateMgr.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/HeroUpdatePushHandler.h"
#include "heroes/core/behaviour/HeroMarchEffectProvider.h"
#include "heroes/core/growth/HeroAwakeSkillDataProvider.h"
#include "heroes/core/growth/HeroSpecializedSkillEffectProvider.h"
#include "heroes/core/posts/HeroGuardEffectProvider.h"
#include "heroes/core/posts/HeroOfficerEffectProvider.h"
#include "heroes/core/rules/HeroDynamicConfig.h"
#include "heroes/core/stock/HeroMaterialMgr.h"
#include "heroes/core/stock/HeroPieceMgr.h"
#include "heroes/posts/HeroGuardView.h"
#include "heroes/posts/OfficeDetailView.h"
#include "heroes/posts/OfficeGainEffectView.h"
#include "heroes/posts/OfficeUpgradeView.h"
#include "heroes/posts/OfficeView.h"
#include "heroes/recruit/GetHeroView.h"
#include "heroes/recruit/HeroLotteryHandler.h"
#include "heroes/recruit/HeroRecruitView.h"
#include "heroes/recruit/exchange/HeroRecycleView.h"
#include "heroes/recruit/exchange/HeroReplaceView.h"
#include "heroes/skills/AwakeBookViews.h"
#include "heroes/skills/SpecialisationChooseView.h"
#include "heroes/skills/SpecialisationUpgradeView.h"
#include "heroes/views/promotion/HeroPromotionView.h"
#include "heroes/views/screens/HeroInfoView.h"
#include "heroes/views/screens/HeroViewContainerView.h"
#include "login/session/AwayRefusals.h"
#include "net/NetSystem.h"
#include "player/config/UnlockDataProvider.h"

namespace {

void AskForTalents(KelSystemManager& manager, HeroDataHandler& data) {
    // The request goes through the queue of pending actions instead of being sent at once. Both
    // OnLoaded and a repeated OnInitialize come here, so the talents are asked for again after a
    // reconnection.
    manager.Net()->GetPendingActionMgr().PendingActionInQueue({&data, &HeroDataHandler::SendHeroTalentInfoCommand},
                                                              /*delayTimeAfterLogin=*/1);
}

}  // namespace

// Members are initialized in the order of their declaration in the class, whatever the order here,
// so keep the two alike. The leading :: is needed where a member bears the name of its type:
// inside the class the plain name finds the member. CaptrueHeroManager is missing from the list
// because it is held by value and default-constructed.
HeroSystem::HeroSystem(KelSystemManager& manager)
    : KelBaseSystem(manager),
      SpecSkillEffectProvider(*AddController<HeroSpecializedSkillEffectProvider>(this)),
      HeroDataHandler(*AddController<::HeroDataHandler>(this)),
      HeroPieceManager(*AddController<HeroPieceMgr>(this)),
      HeroMaterialManager(*AddController<HeroMaterialMgr>(this)),
      HeroListManager(*AddController<HeroListMgr>(this)),
      LotteryHandler(*AddController<HeroLotteryHandler>(this)),
      GuardEffectProvider(*AddController<HeroGuardEffectProvider>(this)),
      OfficerEffectProvider(*AddController<HeroOfficerEffectProvider>(this)),
      MarchEffectProvider(*AddController<HeroMarchEffectProvider>(this)),
      HeroEvaluateMgr(*AddController<::HeroEvaluateMgr>(this)),
      HeroAwakeSkillDataProvider(*AddController<::HeroAwakeSkillDataProvider>(this)),
      mPushHandler(*AddController<HeroUpdatePushHandler>(this)) {}

void HeroSystem::OnLoaded() { AskForTalents(Manager(), HeroDataHandler); }

void HeroSystem::OnAddPushCommandHandler() { mPushHandler.AddPushCommandHandler(); }

// Offices are created before the heroes, who take their seats when their data are read.
bool HeroSystem::OnInitialize(const SFSObject* data) {
    // Without data nothing is read; the answer merely tells whether an earlier call has done the
    // work.
    if (!data) return IsInitialized();
    if (IsInitialized()) {  // after a short loss of the line, with which the reply to a recruitment may have been lost
        // Who has left the prison meanwhile isn't mentioned.
        if (data->ContainsKey("herolist_capture")) CaptrueHeroManager.CaptureList.clear();
        // Reads the prison and the lottery again. It must follow the clearing above, which would
        // otherwise wipe out the captives just read. Without the key herolist_capture the old list
        // isn't cleared first.
        UpadteCriticalData(data);
        HeroDataHandler.ParsePushInit(*data);
        AskForTalents(Manager(), HeroDataHandler);
        OfficerEffectProvider.ParsePushInit(*data);
        // Heroes already known by uuid are skipped, so this adds just those that came while the
        // line was down.
        HeroListManager.ParsePushInit(*data);
        HeroMaterialManager.ParsePushInit(*data);
        HeroPieceManager.ParsePushInit(*data);
        return true;
    }
    // Loaded ahead of the parsers, and on the first pass alone: the branch above returns before
    // it.
    HeroDynamicConfig::StaticLoad();
    HeroDataHandler.ParsePushInit(*data);
    OfficerEffectProvider.ParsePushInit(*data);
    // Both results are stored before they are combined. Written as one && expression, a failure of
    // the heroes would skip the reading of the prison.
    const bool hasHeroes = HeroListManager.ParsePushInit(*data);
    const bool hasPrison = CaptrueHeroManager.ParsePushInit(*data);
    LotteryHandler.ParsePushInit(*data);
    HeroMaterialManager.ParsePushInit(*data);
    HeroPieceManager.ParsePushInit(*data);
    const auto checkAndReport = [this] {
        HeroListManager.TriggerCheckFlagJob();
        ReportHeroes();
    };
    // The list manager spreads the heroes over ten frames, so a report made right here would count
    // too few. The handle is kept so that OnUnloaded can stop the timer.
    mAfterLogin = Timer::After(8, {this, checkAndReport});  // all heroes are there by then
    // Heroes and prison decide the result; what the other parsers return isn't looked at.
    return hasHeroes && hasPrison;
}

// A quick relogin, to another kingdom, renews nothing else: the heroes stay as they are known.
void HeroSystem::UpadteCriticalData(const SFSObject* data) {
    if (!data) return;
    CaptrueHeroManager.ParsePushInit(*data);
    LotteryHandler.ParsePushInit(*data);
}

// Unloading before the 8 have passed cancels the check and the report, which would otherwise use
// the list of a system being taken down.
void HeroSystem::OnUnloaded() { mAfterLogin.Dispose(); }

void HeroSystem::ReportHeroes() {
    HeroTrackInfo info;
    for (const Ref<HeroCardInfo>& hero : HeroListManager.GetAllHero()) {
        // The counts overlap, as each threshold includes the higher ones. A hero with 5 stars at
        // level 42 adds one to Num_star5, Num_star5_lv40, Num_star4, Num_star3 and Num_lv30; one
        // with 4 stars at level 30 adds to Num_star4, Num_star3 and Num_lv30.
        info.Num_star5 += hero->Star() >= 5;
        info.Num_star5_lv40 += hero->Star() >= 5 && hero->Level() >= 40;
        info.Num_star4 += hero->Star() >= 4;
        info.Num_star3 += hero->Star() >= 3;
        info.Num_lv30 += hero->Level() >= 30;
        info.Num_qA += hero->Config.IsHeroA();
        info.Num_qS += hero->Config.IsHeroS();
        if (hero->Id != HeroIds::CaptainRay) continue;
        // At level 2 the first flag is true and the second false; from level 3 both are true.
        // These are assigned, not summed, so with several heroes of this Id the last in the list
        // decides.
        info.Ox_star_2 = hero->Level() > 1;  // the level, whatever the name says
        info.Ox_star_3 = hero->Level() > 2;
    }
    AnalyticsHelper::Instance().TriggerEventHero(info);
}

// ---- views ----

void HeroSystem::ShowHeroView() { HeroViewContainerView::Open(); }

Ptr<HeroInfoView> HeroSystem::ShowHeroInfoView(const HeroCards& cardList, int32_t enterCardIndex,
                                               EnumHeroCardMiddleStyle cardStyle) {
    return HeroInfoView::Open(cardList, enterCardIndex, cardStyle);
}

// No hero, no view: callers may pass the result of a failed search, but must then expect null
// back.
Ptr<HeroInfoView> HeroSystem::ShowHeroInfoView(Ptr<HeroCardInfo> cardInfo) {
    return cardInfo ? HeroInfoView::Open(*cardInfo) : nullptr;
}

Ptr<HeroInfoView> HeroSystem::ShowHeroInfoViewByEnemy(Ptr<HeroCardInfo> cardInfo) {
    return cardInfo ? HeroInfoView::OpenForEnemy(*cardInfo) : nullptr;
}

Ptr<HeroPromotionView> HeroSystem::ShowHeroPromotionLevelView(HeroCardInfo& hero) {
    return HeroPromotionView::Open(hero, HeroPromotionView::Tab::Level);
}

Ptr<HeroPromotionView> HeroSystem::ShowHeroPromotionStarView(HeroCardInfo& hero) {
    return HeroPromotionView::Open(hero, HeroPromotionView::Tab::Star);
}

// Ranks have no tab of their own here: the view opens on the Skill tab.
Ptr<HeroPromotionView> HeroSystem::ShowHeroPromotionRankView(HeroCardInfo& hero) {
    return HeroPromotionView::Open(hero, HeroPromotionView::Tab::Skill);
}

void HeroSystem::ShowHeroSpecializedSkillChooseView(HeroCardInfo& hero) {
    if (hero.HeroDataSource != EnumHeroDataSource::Others) HeroSpecializedSkillsChooseView::Open(hero);
}

// Stricter than the choice above: besides the heroes of others, previews and heroes without a uuid
// are turned away, silently.
void HeroSystem::ShowHeroSpecializedSkillUpgradeView(HeroCardInfo& hero) {
    const EnumHeroDataSource source = hero.HeroDataSource;
    if (source == EnumHeroDataSource::PreviewHero || source == EnumHeroDataSource::Others || hero.UUID.empty()) return;
    HeroSpecializedSkillsUpgradeView::Open(hero);
}

Ptr<HeroAwakeSkillBookListView> HeroSystem::ShowHeroAwakeSkillListView(HeroCardInfo& hero) {
    return HeroAwakeSkillBookListView::Open(hero);
}

// Opening the view counts as having followed the hint, so its flag goes off first and isn't set
// again here. ShowOfficeView does the same for its own bubble.
void HeroSystem::ShowHeroGuardView() {
    HeroListManager.FlagShowHeroGuardBubble = false;
    HeroGuardView::Open();
}

void HeroSystem::ShowOfficeView() {
    HeroListManager.FlagShowHeroOfficeBubble = false;
    OfficeView::Open();
}

void HeroSystem::ShowOfficeDetailView(HeroOfficer& officer) { OfficeDetailView::Open(officer); }
void HeroSystem::ShowOfficeUpgradeView(HeroOfficer& officer) { OfficeUpgradeView::Open(officer); }
void HeroSystem::ShowOfficerEffectView() { OfficeGainEffectView::Open(); }
void HeroSystem::ShowPrisonView() { PrisonView::Open(*this); }

void HeroSystem::ShowHeroRecruitView() {
    if (!IsRefusedInSinglePVP()) HeroRecruitView::Open();
}

void HeroSystem::ShowHeroRecycleView() {
    if (CheckUnlocked(EnumUnlockType::YXHS)) HeroRecycleView::Open();
}

void HeroSystem::ShowHeroReplaceView() {
    if (CheckUnlocked(EnumUnlockType::YXZH)) HeroReplaceView::Open();
}

// Heroes won while the view is still open join it instead of opening a second one. Lock gives a
// strong reference for the time of the call, or none once the view is gone, and then a new view is
// opened and remembered. An empty list opens nothing and returns null.
Ptr<GetHeroView> HeroSystem::ShowGetHeroView(const HeroCards& heroes) {
    if (heroes.empty()) return nullptr;
    if (const Ref<GetHeroView> open = mGetHeroView.Lock()) {
        open->AddShowHero(heroes);
        return open;
    }
    const Ptr<GetHeroView> view = GetHeroView::Open(heroes);
    mGetHeroView = view.Raw();
    return view;
}
