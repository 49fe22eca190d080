/*
 * Shows the controls over a battlefield: the time, troop and skill cards, rewards, a boss's life,
 * stars and the way out. OnBind ties the template's nodes to fields; OnInitializeComponent then
 * makes the cards and shows what the battle's mode and kind call for. Both are read from the
 * shared preparation data, which the buttons consult again when they are clicked. During a fight
 * the view follows the referee's clock, and when the battle is over it takes the cards away.
 * Leaving either switches the scene, asks first, or hands the result to BattleOver.
 */
#include "battle/views/RTSBattleUI.h"

#include "activities/alliances/newyearboss/NewYearRTSActivity.h"
#include "app/platform/PlatformHelper.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "battle/BattleMessages.h"
#include "battle/campaign/RTSZone.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/RTSReferee.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "battle/flow/result/BattleStars.h"
#include "battle/flow/result/RTSBattleOver.h"
#include "battle/modes/BattleModes.h"
#include "battle/modes/RTSActivityBoss.h"
#include "battle/views/BattleUIParts.h"
#include "battle/views/RTSTroopsView.h"
#include "battle/views/UnitViews.h"
#include "engine/reactive/MessageBroker.h"
#include "engine/time/Timer.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "player/models/PlayerModel.h"
#include "progression/tutorial/GuideProvider.h"
#include "progression/tutorial/core/GuideController.h"
#include "scene/core/SceneSystem.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/effects/AdvancedImage.h"

using Game = EnumRTSGameType;
using Mode = EnumRTSClimbAttack_Type;

namespace {

// ShowRewards steps down by this for each line, and ShowPreview lifts the whole list by it, so
// both must use the same height.
constexpr float rewardRowHeight = 60;

void GoTo(SceneType scene) { Systems().Scene()->TrySwitchScene(scene); }

}  // namespace

// The controller is tied to the battle layer found now, so this view can be made only while such a
// layer exists.
RTSBattleUI::RTSBattleUI() : BattleUIController(Make<RTSBattleUIController>(*RTSBattleLayer::Find())) {}

BattleMapArrangement& RTSBattleUI::Battle() const { return *RTSBattleLayer::Find()->BattleMapArrangement; }
BattleMapPreparationData& RTSBattleUI::Preparation() const { return *Battle().PreparationData; }

void RTSBattleUI::OnBind(Binder& node) {
    node("m_nodeUp", mTop)("m_nodeUp/m_lblTitle", mTitle)("m_nodeUp/m_lblTimeLeft", mTimeLeft);
    node("m_btnBack", mBackButton, &RTSBattleUI::OnClickBack);
    node("m_nodeRewards", mRewards)("m_nodeRewards/mRewardName", mRewardsTitle);
    node("m_layerCards", mCards)("m_layerCards/LayerTroop", mTroopsPart)("m_layerCards/mLayerSkill", mSkillsPart);
    node("m_layerCards/LayerTroop/mNodeRobot", mRobotPart)("m_layerCards/LayerTroop/mNodeRobot/mSprRobot", mRobot);
    node("m_layerCards/LayerTroop/m_layerTroop{0}", mTroopPlaces, RTSBattleUIController::MAX_TROOPNUM);
    node("m_layerCards/mLayerSkill/m_layerHero{0}", mSkillPlaces, RTSBattleUIController::MAX_SLOTNUM);
    // These names go up in threes, so the pattern for running numbers doesn't fit them. Their
    // order here is their order in mMoralePlaces.
    for (const char* place : {"num0", "num3", "num6", "num9"})
        node(Format("m_layerCards/mLayerSkill/m_nodeMorale/{0}", place), mMoralePlaces.emplace_back());
    node("m_layerCards/mLayerSkill/m_nodeMorale/Morale", mMorale);
    node("m_layerCards/mLayerSkill/m_nodeMorale/Morale/m_sprPowerIcon2", mMoraleIcon);
    node("m_layerCards/mLayerSkill/m_nodeMorale/Morale/m_lblPowerLeft", mMoraleText);
    node("m_nodeDown/m_btnAttack", mAttackButton, &RTSBattleUI::OnClickAttack);
    node("m_nodeDown/m_lblGuideDesc", mHint);
    node("mActivityBossRecord", mBossRecordButton,
         [this] { RTSActivityBoss::ShowBattleRecord(Preparation().GameType); });
    node("m_nodeStar", mStarsPart)("m_nodeStar/mlblStarRules", mStarsTitle);
    node("m_nodeStar/mSprStar{0}", mStars, 3)("m_nodeStar/mlblStar{0}", mStarTexts, 3);
}

// The order matters: MakeCards comes before ShowForMode, because a fight fills the cards with
// troops and skills.
void RTSBattleUI::OnInitializeComponent() {
    constexpr float tabletScale = 0.78f;
    Battle().BattleOver->OnBattleOver.AddListener({this, &RTSBattleUI::EndControls});
    mBackButton->SetButtonText(Lang::GetString(108725));  // "Return"
    mAttackButton->SetButtonText(Lang::GetString(Lang::Attack));
    // In the newcomers' part of the guide there is no way out of the battle.
    mBackButton->SetActive(!GuideProvider::IsInNewer());
    MakeCards();
    ShowForMode();
    ShowRobot();
    // Runs in the tutorial alone: ShowGuideDesc empties the hint at steps without a text, and so
    // would wipe out the hint that ShowManagedLevel sets.
    if (GuideProvider::IsInTutorial()) Timer::EveryFrame({this, &RTSBattleUI::ShowGuideDesc}).AddTo(Disposables());
    // A back message from elsewhere takes the same way as a click on the button, with the same
    // questions.
    MessageBroker::Receive<RTSBattleUiBackMessage>({this, [this](RTSBattleUiBackMessage) { OnClickBack(); }})
        .AddTo(Disposables());
    mBossRecordButton->SetActive(Preparation().GameType == Game::RTS_WORLD_BOSS_ATTACK);
    ShowBossLifeBar();
    // On tablets just the two card parts shrink, to 78 percent in width and height; the rest of
    // the view keeps its size.
    if (PlatformHelper::IsTablet())
        for (const Ref<Node>& layer : {mTroopsPart, mSkillsPart}) layer->SetLocalScale({tabletScale, tabletScale, 1});
    if (Preparation().GameType == Game::RTS_Enemy_Battle) ShowStars();
}

// The cards start hidden, so a place that gets no troop or skill shows nothing.
void RTSBattleUI::MakeCards() {
    for (const Ref<Node>& place : mTroopPlaces) {
        mTroops.push_back(AddSubitemToNode<RTSBattleUI_NodeTroop>(place));
        mTroops.back()->SetOwner(this);
        mTroops.back()->Hide();
    }
    for (size_t i = 0; i < mSkillPlaces.size(); ++i) {
        mSkills.push_back(AddSubitemToNode<RTSBattleUI_NodeSkill>(mSkillPlaces[i]));
        // The cards count from 0 but the template's nodes from 1: card 0 shows its description
        // above \"top1\".
        mSkills[i]->SetOwner(this, mSkillPlaces[i]->Find(Format("top{0}", i + 1)), static_cast<int32_t>(i));
        mSkills[i]->Hide();
    }
}

void RTSBattleUI::OnDestroy() {
    // Stopped before the rest is torn down, for a tween that ran on would still work on this view.
    // It is null if no change of morale has been animated.
    if (mMoraleChangeTween) mMoraleChangeTween->Kill();
    BattleUIController->Clear();
    UIItem::OnDestroy();
}

// ---- what there is in which battle ----

void RTSBattleUI::ShowForMode() {
    // When managing, ShowManagedLevel has to follow ShowPreview, whose \"scouting\" text it
    // replaces with the level's name. GuideToMove is a fight without announcements, and other
    // modes add nothing here.
    switch (Preparation().ClimbAttackType) {
        case Mode::Scout: ShowPreview(/*canAttack=*/true); break;
        case Mode::Manage:
            ShowPreview(/*canAttack=*/false);
            ShowManagedLevel();
            break;
        case Mode::Attack:
            ShowAnnouncement();
            ShowFight();
            break;
        case Mode::GuideToMove: ShowFight(); break;
        default: break;
    }
}

// What a personal boss brings, or what has just happened in the secret war.
void RTSBattleUI::ShowAnnouncement() {
    if (Preparation().GameType == Game::RTS_ACTIVITY_PERSONAL_BOSS) ShowRewards();
    // There may be no such container, even in this kind of battle; then nothing is announced.
    Ptr<RTSHardStrikeBackContainer> strikeBack = RTSHardStrikeBackContainer::OfZone();
    if (Preparation().GameType != Game::RTS_HARD_STRIKE_BACK || !strikeBack) return;
    // Live servers may send texts that our content lacks.
    if (const std::string text = Lang::Find(strikeBack->EventDescKey); !text.empty())
        UIManager::CreateConfirmAlert(text);
}

// Serves scouting and managing alike: no cards, no clock, and a tap on a unit opens its panel. The
// time's label carries the state instead, and moves up because the title above it is hidden.
void RTSBattleUI::ShowPreview(bool canAttack) {
    const auto onClicked = [](Ptr<Node> follow, Ptr<Node> unit, Ptr<UnitData> data) {
        RTSUnitInfoPanel::Open(follow, unit, data);
    };
    Battle().OnEntityClickedWhenScout.AddListener({this, onClicked});
    mTitle->SetActive(false);
    mTimeLeft->GetNode()->SetAnchoredPosition({0, 2});
    mTimeLeft->SetText(Lang::GetString(Lang::Scouting));
    // Has to come before the rows are counted below, since it adds them as children of mRewards.
    ShowRewards();
    // At the lower right, where no tower stands that they could hide.
    const auto rows = static_cast<float>(mRewards->ChildCount() - 1);
    // One child is the title, so it is not counted as a row. The lines run downwards from y = 0,
    // so the list is lifted by its height: three rewards give 60 * 3 - 16 = 164.
    mRewards->SetAnchors({1, 0}, {1, 0});
    mRewards->SetAnchoredPosition({-98, rewardRowHeight * rows - 16});
    mAttackButton->SetActive(canAttack);
    mCards->SetActive(false);
}

void RTSBattleUI::ShowManagedLevel() {
    const RTSZone::ResLevel level = RTSZone::GetResLevelData(Preparation().Pos);
    // Without a known level at this position the \"scouting\" text stays, and no hint is given.
    if (level.Name.empty()) return;
    // The name is what he normally sees. Right after a victory the line about ownership replaces
    // it, and the exchange clears the flag, so the next visit shows the name again.
    mTimeLeft->SetText(level.Name);
    // "This great place is yours", "This place is yours"
    if (std::exchange(Preparation().ResWin, false))
        mTimeLeft->SetText(
            Lang::GetString(level.Room == EnumClimbRoom::ClimbRoom_3 ? "reslevel_owner_mine2" : "reslevel_owner_mine"));
    // The key holds the player's uid, so several accounts on one device each get the hint for
    // themselves.
    const std::string key = "first_building_place_" + Me().Uid;
    if (UserDefaultSecured::GetBoolForKey(key)) return;
    mHint->SetText(Lang::GetString("reslevel_try_place"));
    // Not before he sees it: while the scene is being entered, this view is replaced by a new one.
    Battle().PostEnterBattleMap.AddListener({this, [key] {
                                                 // The key is captured by value, because this runs
                                                 // long after the function has returned. Flush is
                                                 // called at once so that the mark doesn't wait for a
                                                 // later save.
                                                 UserDefaultSecured::SetBoolForKey(key, true);
                                                 UserDefaultSecured::Flush();
                                             }});
}

// Sets again what ShowPreview sets differently: the cards are back, the title is shown, and the
// time moves down beneath it.
void RTSBattleUI::ShowFight() {
    mAttackButton->SetActive(false);
    mCards->SetActive(true);
    mTitle->SetActive(true);
    mTitle->SetText(Lang::GetString("rts_battle_leftTime"));
    mTimeLeft->GetNode()->SetAnchoredPosition({0, -15});
    Battle()
        .Referee->BattleRemainingTime
        .Subscribe({this, [this](int32_t seconds) { mTimeLeft->SetText(GetTimeToFormatText(seconds)); }})
        .AddTo(Disposables());
    ShowTroops();
    ShowSkills();
    BattleUIController->HandleBuffs();
    ListenForDrops();
}

// Minutes are not carried into hours: 125 seconds give \"02:05\", and 3725 give \"62:05\".
std::string RTSBattleUI::GetTimeToFormatText(int32_t totalSeconds) {
    return Format("{0:D2}:{1:D2}", totalSeconds / 60, totalSeconds % 60);
}

// An empty id means that no robot takes part, and its place is hidden. Otherwise the id completes
// the sprite's name: \"101\" gives \"crazy_robot_icon_101\".
void RTSBattleUI::ShowRobot() {
    const std::string& robot = Preparation().CrazyrobotID;
    mRobotPart->SetActive(!robot.empty());
    if (!robot.empty()) mRobot->SetSprite(SpriteCollectionManager::GetSprite("crazy_robot_icon_" + robot));
}

void RTSBattleUI::ShowBossLifeBar() {
    const bool isWorldBoss = Preparation().GameType == Game::RTS_WORLD_BOSS_ATTACK;
    if (!isWorldBoss && Preparation().GameType != Game::RTS_ACTIVITY_PERSONAL_BOSS) return;
    const Ref<RTSUnitBossLifeBar> bar = AddSubitemToNode<RTSUnitBossLifeBar>(mTop);
    // The container is asked for the world boss alone. A personal boss gets 0 here, and so a bar
    // without a tip.
    const int32_t reward = isWorldBoss ? RTSActivityBoss::Container()->CurStageReward : 0;
    if (reward > 0)
        bar->SetTips(Lang::GetString(163205, reward));  // "Attacks until the next stage's reward: {0}"
    else
        bar->HideTips();
}

void RTSBattleUI::ShowStars() {
    using enum BattleStarEventType;
    mStarsPart->SetActive(true);
    mStarsTitle->SetText(Lang::GetString("rts_name_99524"));  // "Stars"
    // The texts are placed by this order, but OnStar places the pictures by the number of the
    // event type. The two must agree, or a star would light up beside another star's condition.
    const BattleStarEventType types[] = {ConsumeTime, SelfTroopsAlive, BattleResult};
    for (size_t i = 0; i < std::size(types); ++i) {
        // A battle may lack one of these conditions; then the text beside that star is empty.
        const IBattleStarEvent* star = Battle().BattleStar->GetBattleStarEvent(types[i]);
        mStarTexts[i]->SetText(star ? star->GetDesc() : "");
    }
    MessageBroker::Receive<BattleStarNotify>({this, &RTSBattleUI::OnStar}).AddTo(Disposables());
}

void RTSBattleUI::OnStar(const BattleStarNotify& message) {
    // The types count from 1 and the pictures from 0: type 1 changes picture 0. Type 0 would wrap
    // round to a huge index, which the check below turns away, as it does one past the last star.
    const size_t index = static_cast<size_t>(message.EventType) - 1;
    if (index < mStars.size())
        mStars[index]->SetSprite(
            SpriteCollectionManager::GetSprite(message.StarCondition ? "hv_star_new" : "hv_star_gray_new"));
}

// Called every frame in the tutorial, so the hint follows the guide without being told of a step.
// A step that isn't in the table clears the text.
void RTSBattleUI::ShowGuideDesc() {
    static constexpr struct {
        int32_t step;
        const char* text;
    } hints[] = {
        // "Tap a skill, then tap the ground."
        {4130000, "4120601"},
        {8020200, "4120601"},
        // "Choose a hero, then tap a marked field to land his troop."
        {4130010, "4120602"},
        {8020300, "4120602"},
        {25020000, "4120602"},
        {25170600, "4120602"},
        // "Land the next troop on another field."
        {4130050, "4120603"},
        {25020500, "4120603"},
        {25171000, "4120603"},
        // "Bring down the main base to win."
        {4130060, "4120604"},
        {25020600, "4120604"},
        {25171100, "4120604"},
        // "Drag a skill to where it should strike."
        {4130030, "4120605"},
    };
    const int32_t step = Systems().Guide()->GetCurrentStepId();
    const auto hint = std::ranges::find_if(hints, [step](const auto& each) { return each.step == step; });
    mHint->SetText(hint == std::end(hints) ? "" : Lang::GetString(hint->text));
}

void RTSBattleUI::EndControls() {
    SelectedNode("", NoSkill);  // else taps would still send troops and cast skills
    mCards->SetActive(false);
    mTitle->SetText(Lang::GetString(140095));  // "Battle over"
    // Read while OnBattleOver is being raised, so the result has to be set before that event. The
    // closing story is told after a victory only.
    if (Battle().BattleOver->IsWin) Systems().Guide()->Controller.StartRTSStoryGuideEnd(Preparation().Id);
}

void RTSBattleUI::ShowRewards() {
    // The lines go to 0, -60, -120 and so on. Hence y is below 0 exactly when there was at least
    // one reward, and the title is hidden for an empty list.
    float y = 0;
    for (const Ref<ItemPresenterInfo>& reward : BattleUIController->GetPreviewRewards()) {
        const Ref<ToastReward> toast = AddSubitemToNode<ToastReward>(mRewards);
        toast->Root()->SetAnchoredPosition({0, y});
        toast->Launch(reward);
        y -= rewardRowHeight;
    }
    mRewardsTitle->SetActive(y < 0);
    if (Preparation().GameType == Game::RTS_ACTIVITY_PERSONAL_BOSS)
        mRewardsTitle->SetText(Lang::GetString("rtspersonalboss_rewards_desc"));
    // "Lucky rewards"
    if (Preparation().GameType == Game::RTS_WORLD_BOSS_ATTACK) mRewardsTitle->SetText(Lang::GetString(163209));
    // A resource level has this title only while he manages it. When he scouts it, the title keeps
    // the template's text.
    if (Preparation().GameType == Game::RTS_RES_LEVEL && Preparation().ClimbAttackType == Mode::Manage)
        mRewardsTitle->SetText(Lang::GetString(102122));  // "Output per hour"
}

// ---- back ----

void RTSBattleUI::OnClickBack() {
    BattleMapPreparationData& data = Preparation();
    const Mode mode = data.ClimbAttackType;
    // Puts the mode and the kind back to the editor's and enters the battle scene again, so that
    // it comes up as the editor. This has to be settled first, as the checks below would take the
    // test for a real fight.
    if (data.GameType == Game::RTS_PreBattle) {  // a test of the defence that he is editing
        data.ClimbAttackType = Mode::Editor;
        data.GameType = Game::RTS_Editor;
        return GoTo(SceneType::RTSBattle);
    }
    // Right after his victory he is still in the fight, where the buildings don't stand as he wants them.
    if (mode == Mode::Manage && !Battle().BattleOver->IsSettled()) return LeaveManagedLevel();
    // Here he has no fight to lose, so he leaves without a question. The New Year event goes back
    // to the home scene, the others to the zone.
    if (mode != Mode::Attack && mode != Mode::GuideToMove)
        return GoTo(data.GameType == Game::RTS_ACTIVITY_NEWYEAR ? SceneType::Home : SceneType::RTSZone);
    // Once the result is settled there is nothing left to give up, and the same button simply
    // leads out.
    if (Battle().BattleOver->IsSettled()) return GoTo(SceneType::RTSZone);
    LeaveFight();
}

void RTSBattleUI::LeaveManagedLevel() {
    // The buildings are sent before the scene changes, while the battle they stand in is still
    // there.
    Battle().SendResBuildings();
    GoTo(SceneType::RTSZone);
}

void RTSBattleUI::LeaveFight() {
    const Game game = Preparation().GameType;
    switch (game) {
        case Game::RTS_ALLIANCEGVE:
        case Game::RTS_ACTIVITY_NEWYEAR:  // the result so far counts
            // The result is set first, because HandleBattleOver is what closes the battle with it.
            // OnConfirmBack keeps the same order.
            Battle().Referee->SetAttackResult(true);
            return Battle().BattleOver->HandleBattleOver(/*gaveUp=*/false);
        // Counts, too, but not as a victory: it leads back to the boss.
        case Game::RTS_WORLD_BOSS_ATTACK: return Battle().BattleOver->HandleBattleOver(/*gaveUp=*/false);
        // Asking changes nothing yet: the fight goes on behind the question, and is lost only when
        // OnConfirmBack runs.
        default:
            // "Leave the battle? All troops in it will be lost.", "Leave the battle? It will count as lost."
            UIManager::CreateConfirmAndCancelAlert(
                Lang::GetString(game == Game::RTS_HARD_STRIKE_BACK ? "rts_strikeback2_toast1" : "rts_battleout_toast"),
                {this, &RTSBattleUI::OnConfirmBack});
    }
}

void RTSBattleUI::OnConfirmBack() {
    Battle().Referee->SetAttackResult(false);
    Battle().BattleOver->HandleBattleOver(/*gaveUp=*/true);
}

// ---- attack ----

void RTSBattleUI::OnClickAttack() {
    // The New Year check comes before the window opens, so he doesn't choose heroes for an attack
    // that would be refused.
    if (Preparation().GameType == Game::RTS_ACTIVITY_NEWYEAR && IsRefusedAtNewYear()) return;
    if (Preparation().GameType == Game::RTS_WORLD_BOSS_ATTACK)
        RTSTroopsView::OpenForWorldBoss();
    else
        RTSTroopsView::Open();
}

// True means that he may not attack. Without an attacked cell it refuses silently; the other two
// refusals show a toast.
bool RTSBattleUI::IsRefusedAtNewYear() const {
    const auto cell = NewYearRts::NewYearRTSActivityInfo::FindAttackedCell();
    if (!cell) return true;
    // Tested before Open, so a cell that fails both checks gives one toast and not two.
    if (cell->At < 1) {
        ToastOf("new_year_rts_attack_num");
        return true;
    }
    if (!cell->Open) ToastOf("new_year_not_open");
    return !cell->Open;
}
