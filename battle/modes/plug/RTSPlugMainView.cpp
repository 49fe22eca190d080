/*
 * Draws the main screen of the short campaign and leads from it to the next battle, the map and
 * the rewards. RTSPlugMainView subscribes to the game and reward containers and then asks both for
 * data. New level data redraws the whole view through RefreshView, while a change in the rewards
 * redraws just their button. Each level is an RTSPlugGameNode that opens an RTSPlugAttackBubble
 * over itself, and a broadcast message closes the bubbles of the others. RTSPlugMainViewGuideView
 * is a separate, smaller view for newcomers.
 */
#include "battle/modes/plug/RTSPlugMainView.h"

#include "app/audio/AudioSystem.h"
#include "app/specs/GameHelpSpec.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "battle/BattleMessages.h"
#include "battle/ForTheTutorial.h"
#include "battle/campaign/views/ClimbTowerBubbles.h"
#include "battle/campaign/views/RTSEventEntries.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "battle/modes/plug/RTSPlugMapView.h"
#include "battle/modes/plug/RTSPlugSystem.h"
#include "config/types/GuideTarget.h"
#include "engine/reactive/MessageBroker.h"
#include "engine/time/Timer.h"
#include "heroes/core/HeroSystem.h"
#include "login/session/AwayRefusals.h"
#include "progression/tutorial/GuideProvider.h"
#include "progression/tutorial/QuestJumperController.h"
#include "scene/core/SceneSystem.h"
#include "ui/ViewParts.h"
#include "ui/cells/GuideHand.h"
#include "ui/controls/BarFill.h"
#include "ui/items/ItemCards.h"

namespace {

// Dereferenced unchecked, so these views may exist only while the plug system does.
RTSPlugSystem& PlugRoom() { return *Systems().RTSPlug(); }
void LeavePlugRoom() { Systems().Scene()->TrySwitchScene(SceneType::Home); }

// With CurPos 3, levels 1 and 2 are Pass, 3 is Ing, and 4 and 5 are New. PASS_INDEX has to be
// tested by itself: it is -1, so by comparison alone every level with a positive position would
// look closed.
RTSPlugMapStatus StatusOf(const RTSDynamicGameLevelData& level) {
    const int32_t current = PlugRoom().GameContainer.CurPos;
    if (current == RTSPlugGameContainer::PASS_INDEX || level.Pos < current) return RTSPlugMapStatus::Pass;
    return level.Pos == current ? RTSPlugMapStatus::Ing : RTSPlugMapStatus::New;
}

// ShowRewardStatus compares these values with the indices of mRewardPictures, so their order must
// match that of the pictures.
enum RewardStatus { Nothing, Something, Full };  // the pictures of the button for the collected rewards

RewardStatus StatusOf(const RTSPlugRewardModel& rewards) {
    // Asked before the time, so that a full clock with nothing to collect still counts as Nothing.
    if (!rewards.HasReward()) return Nothing;
    return rewards.IsMaxTime() ? Full : Something;
}

// Shows the rewards for a level's first win.
class RTSPlugAttackBubble : public ClimbTowerBubble {
public:
    // Over the level at that place; at the edges it moves inwards.
    void ShowRewardView(const ItemPresenterInfoList& rewards, int32_t index) {
        constexpr float cardSize = 80, gap = 6, frame = 40, screen = 640,
                        cell = screen / RTSPlugMainView::GAME_LEVEL_NUM;
        // Six cards make the bubble 40 + 6 * 86 = 556 wide. That is less than the screen's 640,
        // which keeps the lower bound of the clamp below the upper one.
        constexpr size_t maxCards = 6;  // as many as the screen has room for
        Systems().Audio()->PlayUIAudio("rts_popup_show");
        mRewards->SetRewards(rewards, cardSize, maxCards);
        FlashHeroes(*mRewards, rewards);
        const float width = frame + (cardSize + gap) * static_cast<float>(std::min(rewards.size(), maxCards));
        // The middle of the level's cell, which is 640 / 5 = 128 wide: 64 for index 0 and 576 for
        // index 4.
        const float place = cell * (static_cast<float>(index) + 0.5f);
        // Passes on the shift from that middle, not a place on the screen. Two cards give a width
        // of 212, so the bubble's centre must lie between 106 and 534: at index 0 it moves by 42
        // to the right, at index 4 by 42 to the left, and at index 2 not at all.
        Adjust(/*isAbove=*/true, std::clamp(place, width / 2, screen - width / 2) - place);
    }

private:
    void OnBind(Binder& node) override {
        BindBody(node, "Root/Body", "Root/Arrow");
        node("Root/Body/mAttackNode", mRewards);
    }
    Ref<RewardCardRow> mRewards;
};

class RTSPlugGameNode : public UIItem {
public:
    void Binding(const Ref<RTSDynamicGameLevelData>& level, int32_t index) {
        mIndex = index;
        const RTSPlugMapStatus status = StatusOf(*level);
        mLevel = level;
        mIcon->SetSprite(SpriteCollectionManager::GetSprite(RTSPlugIconOf(status)));
        mLock->SetActive(status == RTSPlugMapStatus::New);
        mName->SetText(Format("{0}-{1}", PlugRoom().GameContainer.CurChapter, level->Pos));
    }

private:
    void OnBind(Binder& node) override {
        node("GameIcon", mIcon, &RTSPlugGameNode::OnClick)("LockIcon", mLock)("Name", mName);
        node("BubbleNode", mBubblePlace);
    }
    void OnInitializeComponent() override {
        // Every node listens, the clicked one included, so a second click on a level replaces its
        // bubble instead of stacking another on top.
        const auto close = [this](const RTSPlugMessage_AttackBubbleOpen&) { RemoveSubitemsFromNode(mBubblePlace); };
        MessageBroker::Receive<RTSPlugMessage_AttackBubbleOpen>({this, close}).AddTo(Disposables());
    }
    void OnClick() {
        // Sent before the new bubble is added, as this node clears its own place on the message
        // too. A level without rewards just closes the bubble that was open.
        MessageBroker::Publish(RTSPlugMessage_AttackBubbleOpen());
        if (!mLevel->RewardsInfo.empty())
            AddSubitemToNode<RTSPlugAttackBubble>(mBubblePlace)->ShowRewardView(mLevel->RewardsInfo, mIndex);
    }

    Ref<RTSDynamicGameLevelData> mLevel;
    int32_t mIndex = 0;
    Ref<AdvancedImage> mIcon;
    Ref<Node> mLock, mBubblePlace;
    Ref<StyledText> mName;
};

}  // namespace

void RTSPlugMainView::OnBind(Binder& node) {
    node("Top/GO_BACK", &LeavePlugRoom);
    node("Top/HELP", [] { GameHelpSpec::ShowHelpTips(Lang::GetString("rtsplug_help")); });
    node("mStackPanelUI", mSideEntries)("mStackPanelUI/mMapEnter", &RTSPlugMapView::Open);
    node("mStackPanelUI/Entries", mEvents);
    node("Content/ProgressNode/progress1", mPath)("Content/ProgressNode/progress1/progress2", mPathWon);
    node("Content/GameNode", mLevels)("Content/PassedDesc", mPassedHint);
    node("Content/BottomNode/mRewardBtn", mRewardButton, [] { OpenAlert<RTSPlugRewardView>(); });
    // One picture for each value of RewardStatus.
    node("Content/BottomNode/mRewardBtn/mRewardStatus{0}", mRewardPictures, 3);
    node("Content/BottomNode/mChallegenBtn", mChallengeButton, &RTSPlugMainView::OnChallenge);
    node("Content/BottomNode/mHeroNode", mHeroesButton, [] {
        if (!IsRefusedInSinglePVP()) Systems().Hero()->ShowHeroView();
    });
}

void RTSPlugMainView::OnInitGuideObjIdentify() {
    mGuide.AddIdentify(mHeroesButton, {Idientify_Index_Enum::Rtsplugmainview_25100300});
    mGuide.AddIdentify(mRewardButton, {Idientify_Index_Enum::Rtsplugmainview_10038400});
}

void RTSPlugMainView::OnInitializeComponent() {
    RTSPlugSystem& plug = PlugRoom();
    // Hidden until the replies tell which of these apply, so that nothing shows up and vanishes
    // again.
    mRewardButton->SetActive(false);
    mHeroesButton->SetActive(false);
    mPassedHint->SetActive(false);
    // Subscribed before the requests below, so that no reply can be missed.
    plug.GameContainer.GetInfoSuccess.Subscribe({this, &RTSPlugMainView::RefreshView}).AddTo(Disposables());
    plug.RewardContainer.Changed.Subscribe({this, &RTSPlugMainView::ShowRewardStatus}).AddTo(Disposables());
    MessageBroker::Receive<RTSBattleUiBackMessage>({this, [](const RTSBattleUiBackMessage&) { LeavePlugRoom(); }})
        .AddTo(Disposables());
    plug.GameContainer.SendGetInfoCmd();
    plug.RewardContainer.CmdGetData();
    // Waits until he has arrived, as the change of scene closes windows.
    constexpr double secondsUntilArrival = 2;
    Timer::After(secondsUntilArrival, {this, [] { PlugRoom().MapContainer.CheckJumpMap(); }}).AddTo(Disposables());
}

void RTSPlugMainView::RefreshView() {
    const RTSPlugSystem& plug = PlugRoom();
    // A copy, so that cutting it to the levels on show leaves the container's own list whole;
    // GetGameLevelDataByCurPos still searches that one.
    RefList<RTSDynamicGameLevelData> levels = plug.GameContainer.GameLevelData;
    if (levels.size() > GAME_LEVEL_NUM) levels.resize(GAME_LEVEL_NUM);
    ShowItems<RTSPlugGameNode>(mLevels, levels);
    const bool isPassed = plug.GameContainer.CurPos == RTSPlugGameContainer::PASS_INDEX;
    ShowPath(levels, isPassed);
    mChallengeButton->SetActive(!isPassed);
    mPassedHint->SetActive(isPassed);
    mHeroesButton->SetActive(plug.IsShowHeroNode());
    mSideEntries->SetActive(plug.IsShowFirstRecharge());  // with the chapters and the events
    ShowRewardStatus();
    ShowGuideHand();
}

// The bar ends at the last level: a chapter may have fewer, which keep their places.
void RTSPlugMainView::ShowPath(const RefList<RTSDynamicGameLevelData>& levels, bool isPassed) {
    const auto current =
        std::ranges::find(levels, PlugRoom().GameContainer.CurPos, [](const auto& level) { return level->Pos; });
    // An empty list would give -1, hence the lower bound of 0.
    const int64_t lastIndex = std::max<int64_t>(std::ssize(levels) - 1, 0);
    // Counts the steps before the current level. With positions 1 to 4 and CurPos 3, lastIndex is
    // 3 and won is 2: the bar spans 3/4 of the full width and is filled for 2 of its 3 steps.
    int64_t won = current == levels.end() ? 0 : current - levels.begin();
    // After the last win no level matches CurPos and the search gives 0, so the full length is set
    // here.
    if (isPassed) won = lastIndex;
    // With a single level or none there is nothing to connect, and the share below would have a
    // total of 0.
    mPath->SetActive(lastIndex > 0);
    mPath->SetAnchors({0, 0}, {static_cast<float>(lastIndex) / (GAME_LEVEL_NUM - 1), 1});
    mPathWon->SetValue(BarFill::Share(static_cast<double>(won), static_cast<double>(lastIndex)));
}

void RTSPlugMainView::ShowRewardStatus() {
    const RTSPlugSystem& plug = PlugRoom();
    const size_t status = StatusOf(plug.RewardContainer.Model);
    mRewardButton->SetActive(plug.IsShowReward());
    for (size_t i = 0; i < mRewardPictures.size(); ++i) mRewardPictures[i]->SetActive(i == status);
}

// Shown if he was sent here to fight.
void RTSPlugMainView::ShowGuideHand() {
    Ptr<QuestJumperController> jumps = QuestJumperController::Current();
    // Takes the wish back while reading it, so that the next refresh doesn't bring the hand again.
    const bool wasSent = jumps && std::exchange(jumps->JumpRTSNormal, false);
    if (!wasSent) return;
    const auto pointAfterTutorial = [this] {
        // A running tutorial only puts the hand off: the timer asks again a second later.
        if (GuideProvider::IsInTutorial()) return;
        AddSubitemToNode<GuideHand>(mChallengeButton);
        // Ends the timer, so the hand is added once.
        mHand.Dispose();
    };
    // Kept in a serial disposable: a new timer put here ends the one before it.
    mHand = Timer::Every(1, {this, pointAfterTutorial});
}

void RTSPlugMainView::OnChallenge() {
    RTSPlugSystem& plug = PlugRoom();
    // The first-recharge level has a battle and a tutorial section of its own; other levels start
    // the normal attack at the current position.
    if (!plug.IsFirstRechargeGameLevel())
        return plug.StartRTSBattle(plug.GameContainer.GetGameLevelDataByCurPos(), EnumRTSClimbAttack_Type::Attack);
    RTSBattleLayer::Find()->BattleMapArrangement->StartFirstTryAttack_InPlug();
    Systems().Guide()->GuideExecutive.StartSpecificSection(Section_Index_Enum::Section_First_Recharge_2);
}

// ---- for a newcomer ----

void RTSPlugMainViewGuideView::OnBind(Binder& node) {
    node("BottomNode", mBottom);
    node("BottomNode/mChallegenBtn", mChallengeButton, [] { GuideProvider::GotoRTSBattleInNewer(); });
}

void RTSPlugMainViewGuideView::OnInitGuideObjIdentify() {
    mGuide.AddIdentify(mChallengeButton, {Idientify_Index_Enum::Rtsplugmainviewguideview_25010500});
}

void RTSPlugMainViewGuideView::OnInitializeComponent() {
    // Stays hidden until the introduction sends RTSGuideShowBottomAttack.
    mBottom->SetActive(false);
    MessageBroker::Receive<RTSGuideShowBottomAttack>(
        {this, [this](const RTSGuideShowBottomAttack&) { mBottom->SetActive(true); }})
        .AddTo(Disposables());
}
