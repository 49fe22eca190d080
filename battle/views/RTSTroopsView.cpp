/*
 * Lets the player fill the places of a line-up with heroes and a robot, then leads into the fight.
 * The choice itself lives in mLineup: the dialogs' answers change its uuids, and RefreshHeroView
 * then redraws and stores the heroes, while SetRobot does so for the robot. On attack, the line-up
 * goes to the battle layer, and the game mode decides whether a question, a command to the boss or
 * the preparation of the map comes next.
 */
#include "battle/views/RTSTroopsView.h"

#include "activities/heroes/crazyrobot/CrazyRobotChangeView.h"
#include "activities/heroes/crazyrobot/CrazyRobots.h"
#include "app/specs/GameHelpSpec.h"
#include "battle/combat/BattleContainers.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "battle/modes/RTSActivityBoss.h"
#include "battle/modes/RTSStrikeBack.h"
#include "battle/views/CrazyRobot3DView.h"
#include "battle/views/RTSTroopsCell.h"
#include "battle/views/RTSTroopsLineup.h"
#include "config/types/GuideTarget.h"
#include "engine/reactive/MessageBroker.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "heroes/core/behaviour/HeroBehaviorProviderFactory.h"
#include "heroes/core/behaviour/HeroBehaviorRtsDataProvider.h"
#include "heroes/posts/CommonHeroChangeView.h"
#include "heroes/skills/SkillCards.h"
#include "heroes/views/HeroCardSmall.h"
#include "ui/ViewParts.h"
#include "ui/alerts/CurrencyConfirmAlert.h"
#include "ui/alerts/UIYesNoAlert.h"

using Game = EnumRTSGameType;

namespace {

BattleMapPreparationData& NextBattle() { return RTSBattleLayer::Find()->PreparationData(); }

const char* TitleOf(Game mode) {
    switch (mode) {
        case Game::RTS_HARD_STRIKE_BACK: return "maze_6";           // "Choose your expedition"
        case Game::RTS_Maze_Battle: return "secret_exploration_1";  // "Secret Exploration"
        default: return "170228";                                   // "Choose your heroes"
    }
}

}  // namespace

// The line-up keeps this mode for good, and with it the keys under which it is stored. So the
// battle layer must exist and know its GameType before the view is made.
RTSTroopsView::RTSTroopsView() : mLineup(std::make_unique<RTSTroopsLineup>(NextBattle().GameType)) {}
RTSTroopsView::~RTSTroopsView() = default;

Ref<RTSTroopsView> RTSTroopsView::Open(Callback<> onClickTroop) {
    const Ref<RTSTroopsView> view =
        UIManager::CreateActionBarView<RTSTroopsView>(ViewLayer::ActionBarView, /*isFullScreen=*/true);
    // Called only after a strike-back has been confirmed, so openers for other modes can leave it
    // null.
    view->mSendTroops = std::move(onClickTroop);
    return view;
}

void RTSTroopsView::OpenForWorldBoss() {
    const Ref<RTSActivityBossContainer> boss = RTSActivityBoss::Container();
    // With an AttackTime of 1000 and a world time of 940, 60 seconds are left and the alert
    // appears; from 1000 on, the result is below 1 and the view opens at once.
    const int64_t secondsLeft = boss->AttackTime - TimeHelper::GetWorldTimestampInSec();
    if (secondsLeft < 1) {
        Open();
        return;
    }
    // "You have to wait before you can attack the boss again. Skip the wait?"
    UIManager::CreateCurrencyConfirmAlert(Lang::GetString(163159), Lang::GetString(Lang::Attack), boss->CostGoldCg,
                                          {boss, [boss = boss.Raw()] { boss->SendBossClearAttackCd(); }})
        ->ShowLeftTime(secondsLeft);
}

void RTSTroopsView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString(TitleOf(NextBattle().GameType)));
}

void RTSTroopsView::OnBind(Binder& node) {
    node("mTatalPowerNoed", mPowerPart)("mTatalPowerNoed/mPowerNumber", mPower);
    node("mTatalPowerNoed/mPowerHelp", mPowerHelpButton);
    const auto robot = [&node](const char* part, auto& field) {
        node(Format("m_layerHeroList/m_layerSort/mNodeRobot/{0}", part), field);
    };
    node("m_layerHeroList/m_layerSort/mNodeRobot", mRobotButton, &RTSTroopsView::OnClickRobot);
    robot("mSprRobotAdd", mAddRobotMark);
    robot("mNodeRobotIcon", mRobotView);
    robot("mSprChange", mChangeRobotMark);
    robot("mLblRobotName", mRobotName);
    node("m_layerHeroList/m_layerList", mPlaces);
    node("m_layerHeroList/m_btnTroops", mAttackButton, &RTSTroopsView::OnClickTroops);
}

void RTSTroopsView::OnInitGuideObjIdentify() {
    mGuide.AddIdentify(mAttackButton->GetNode(), {Idientify_Index_Enum::Rtstroopsview_25010600});
}

void RTSTroopsView::OnInitializeComponent() {
    using namespace HeroBehaviorProviderFactory;
    const Game mode = NextBattle().GameType;
    mOwnProvider = CreateRtsDataProvider(EnumBehaviorType::BehaviorType_Rebellion_Crusade);  // for all these battles
    // The lambdas read the line-up when they are called, so the providers get the heroes chosen by
    // then, not those of this moment.
    mOwnProvider->SelectedHeroList = {this, [this] { return mLineup->ChosenHeroes(); }};
    mHelpProvider = CreateRtsHelpDataProvider();
    mHelpProvider->SelectedHeroList = {this, [this] { return mLineup->HelpHeroes(); }};
    // Decided before the first RefreshHeroView, which writes the power only while this part is
    // active.
    mPowerPart->SetActive(false);
    if (mode == Game::RTS_ACTIVITY_PERSONAL_BOSS) ShowPower(Lang::GetString("rts_personal_boss_tips"));
    // "Set out", "Attack"
    mAttackButton->SetButtonText(Lang::GetString(mode == Game::RTS_HARD_STRIKE_BACK ? "maze_5" : "108607"));

    // The stored line-up has to come first, because the two proposals below step in only where it
    // left nothing. RefreshHeroView then draws and stores the proposed heroes like chosen ones.
    mLineup->Load();
    mLineup->AutoSelectHero();
    mLineup->GenerateCrazyRobotData();
    RefreshHeroView();
    // Decided once, at opening. If he takes the robot out later, the button stays, so that he can
    // pick another.
    mRobotButton->SetActive(!mLineup->CrazyRobotID.empty());
    RefreshCrazyRobotView();
}

void RTSTroopsView::ShowPower(const std::string& helpTips) {
    mPowerPart->SetActive(true);
    mPowerHelpButton->SetActive(!helpTips.empty());
    // The text is captured by value: a click comes long after the caller's string has gone.
    AddButton(mPowerHelpButton, [helpTips] { GameHelpSpec::ShowHelpTips(helpTips); });
}

void RTSTroopsView::OnUnloaded() {
    UIActionBarBaseView::OnUnloaded();
    // Takes back the list that RefreshHeroView set, so that it doesn't outlast the view.
    CrazyRobot::SetChooseHeroList({});
}

// ---- heroes ----

namespace {

// Empty places add nothing: powers of 300, none and 200 make 500.
int64_t PowerOf(const std::vector<RTSTroopsCellModel>& cells) {
    int64_t power = 0;
    for (const RTSTroopsCellModel& cell : cells)
        if (cell.HeroInfo) power += cell.HeroInfo->Power;
    return power;
}

}  // namespace

void RTSTroopsView::FindFinger(const std::vector<RTSTroopsCellModel>& cells) {
    const auto pointed = std::ranges::find_if(cells, &RTSTroopsCellModel::ShowFinger);
    // The row counts from 0, and -1 means that no place is pointed at. The key then keeps its old
    // value, which isn't used: OnConfirmHero can't match a row of -1.
    mFingerRow = pointed == cells.end() ? -1 : static_cast<int32_t>(pointed - cells.begin());
    if (pointed != cells.end()) mFingerKey = pointed->SaveKey;
}

void RTSTroopsView::RefreshHeroView() {
    // Must precede GetCells and Save, or heroes whose time has ended would be drawn and stored
    // once more.
    mLineup->RemoveGone();
    const std::vector<RTSTroopsCellModel> cells = mLineup->GetCells();
    FindFinger(cells);
    ShowRows<RTSTroopsCell>(mPlaces, cells, [this](RTSTroopsCell& cell, const RTSTroopsCellModel& model, int row) {
        cell.OnPlace = {this, &RTSTroopsView::OnPlace};
        cell.Binding(model, row);
    });
    if (mPowerPart->IsActive()) mPower->SetText(Lang::GetString("troop_power_desc", PowerOf(cells)));
    mLineup->Save();
    std::vector<std::string> chosen = mLineup->Own;
    std::ranges::copy(mLineup->Help, std::back_inserter(chosen));
    CrazyRobot::SetChooseHeroList(chosen);
}

void RTSTroopsView::OnPlace(Ptr<HeroCardInfo> seated, bool isHelpCell) {
    AbsHeroBehaviorDataProvider& provider = isHelpCell ? *mHelpProvider : *mOwnProvider;
    if (!CommonHeroChangeView::CheckHeroes(provider, seated)) return;
    // The provider and this list must follow the same flag, since a hero picked from the one is
    // written into the other. The callbacks below outlive this call, but uuids refers to a vector
    // inside mLineup, which stays the same object as long as the view lives.
    std::vector<std::string>& uuids = isHelpCell ? mLineup->Help : mLineup->Own;
    const Callback<Ref<HeroCardInfo>, Ref<HeroCardInfo>> confirm{
        this, [this, &uuids](const Ref<HeroCardInfo>& old, const Ref<HeroCardInfo>& chosen) {
            OnConfirmHero(uuids, old, chosen);
        }};
    const Callback<Ref<HeroCardInfo>> demount{
        this, [this, &uuids](const Ref<HeroCardInfo>& hero) { OnDemountHero(uuids, hero); }};
    if (isHelpCell) return RTSJointHelpHeroChange::Open(*this, provider, seated, confirm, demount);
    const Ref<CommonHeroChangeView> change = CommonHeroChangeView::Open(*this, provider, seated);
    change->OnConfirmEvent = confirm;
    change->OnDemountEvent = demount;
}

void RTSTroopsView::OnConfirmHero(std::vector<std::string>& uuids, Ptr<HeroCardInfo> old, Ptr<HeroCardInfo> chosen) {
    if (!chosen) return;
    // An empty card counts as no hero, just like null. A real one hands his place over and the
    // order stays: b replaced by d turns a, b, c into a, d, c.
    if (old && !old->IsEmpty()) {
        std::ranges::replace(uuids, std::string(old->UUID), chosen->UUID);
    } else {
        // A newcomer goes to the end of the list, whichever empty place was clicked, because the
        // list has no gaps. With two heroes and the finger at row 2, the size grows to 3, which is
        // 2 + 1, so the finger's place has been filled. This must be settled before
        // RefreshHeroView, which looks for the finger anew.
        uuids.push_back(chosen->UUID);
        const bool isAtFinger = &uuids == &mLineup->Own && static_cast<int32_t>(uuids.size()) == mFingerRow + 1;
        if (isAtFinger) RemoveFinger();
    }
    RefreshHeroView();
}

void RTSTroopsView::RemoveFinger() {
    // PointFinger reads this flag. The key contains the place and the player's Uid, so other
    // places and other players keep their fingers.
    UserDefaultSecured::SetBoolForKey(mFingerKey, true);
    UserDefaultSecured::Flush();
}

void RTSTroopsView::OnDemountHero(std::vector<std::string>& uuids, Ptr<HeroCardInfo> hero) {
    // Those behind him move up: a, b, c without b becomes a, c.
    if (hero) std::erase(uuids, hero->UUID);
    RefreshHeroView();
}

// ---- the robot ----

void RTSTroopsView::OnClickRobot() {
    CrazyRobot::CrazyRobotChangeView::Open(
        CrazyRobot::GetRobot(mLineup->CrazyRobotID),
        {this, [this](const Ref<CrazyRobot::CrazyRobotModel>& robot) { SetRobot(robot->I); }},
        {this, [this] { SetRobot(""); }});
}

// Both answers of the robot dialog end here; an empty id means that no robot comes along. It saves
// by itself, since RefreshHeroView doesn't run for robots.
void RTSTroopsView::SetRobot(const std::string& id) {
    mLineup->CrazyRobotID = id;
    mLineup->Save();
    RefreshCrazyRobotView();
}

void RTSTroopsView::RefreshCrazyRobotView() {
    const std::string& id = mLineup->CrazyRobotID;
    NextBattle().CrazyrobotID = id;
    const Ref<CrazyRobot::CrazyRobotModel> robot = CrazyRobot::GetRobot(id);
    if (!robot && !id.empty()) return;  // stored earlier, but not among his robots now: the place stays as it is
    mAddRobotMark->SetActive(!robot);
    mChangeRobotMark->SetActive(robot != nullptr);
    mRobotName->SetText(robot ? robot->Name() : "");
    if (robot)
        mRobotView->ShowRobot(id);
    else
        mRobotView->Clear();
}

// ---- into the fight ----

void RTSTroopsView::OnClickTroops() {
    const Ref<RTSBattleLayer> battle = RTSBattleLayer::Find();
    // Time may have run out since the last refresh. ChosenHeroes doesn't ask CanFight, so a trial
    // hero who can't be used any more has to leave the list before SetAttackers.
    mLineup->RemoveGone();
    mLineup->Save();
    mLineup->SetAttackers();
    // Looks at the battle's groups, not at the uuids, so it must follow SetAttackers, which cuts
    // the heroes down to the unlocked places.
    if (battle->UnitConfigs->AttackerConfigs.empty()) {
        UIManager::CreateConfirmAlert(Lang::GetString("battle_choose_hero_text"));
        // RemoveGone may just have emptied places that still show their heroes.
        return RefreshHeroView();
    }
    if (NextBattle().GameType == Game::RTS_HARD_STRIKE_BACK) return AskForStrikeBack();
    // Strike-backs have left by now, so listeners hear only of the boss and of battles whose map
    // is prepared here.
    MessageBroker::Publish(RTSTroopsViewMessage_ClickTroop());
    if (NextBattle().GameType == Game::RTS_WORLD_BOSS_ATTACK)
        return RTSActivityBoss::Container()->SendBossAttackCmd(RTSActivityBoss::WorldBossId,
                                                               EnumRTSClimbAttack_Type::Attack);
    NextBattle().ClimbAttackType = EnumRTSClimbAttack_Type::Attack;  // until now he could only look at the enemy
    battle->BattleMapArrangement->PrepareMap();
}

void RTSTroopsView::AskForStrikeBack() {
    const auto setOut = [this] {
        // Runs before Close because the callback belongs to this view. If he cancels, neither
        // happens, and the line-up is already stored.
        mSendTroops();
        Close();
    };
    // "These heroes stay together until the...", "Set out", "Cancel"
    UIManager::CreateConfirmAndCancelAlert(Lang::GetString("maze_7"), {this, setOut}, nullptr,
                                           Lang::GetString("maze_5"), Lang::GetString("113993"));
}
