/*
 * Shows how a battle ended and then sends the player on to the next scene. Each Open puts up the
 * alert, ties the back key to an answer and calls Launch, which fills in what depends on the
 * result. After a win the rewards are sorted, given slots and, after a delay, flown to them; a
 * click then closes the alert, and Leave picks the destination by guide state and game type. Both
 * views read the battle through LastBattle, so its preparation data must still be there when they
 * do.
 */
#include "battle/views/BattleResultViews.h"

#include "activities/battles/maze/MazeMapController.h"
#include "activities/battles/maze/RTSMazeActivity.h"
#include "activities/framework/ActivitySystem.h"
#include "app/audio/AudioSystem.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "battle/BattleMessages.h"
#include "battle/campaign/RTSZone.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/RTSReferee.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "battle/modes/RTSActivityBoss.h"
#include "battle/modes/RTSStrikeBack.h"
#include "config/types/GuideTarget.h"
#include "engine/anim/ClipPlayer.h"
#include "engine/anim/Tween.h"
#include "engine/reactive/MessageBroker.h"
#include "engine/time/Timer.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "progression/tutorial/GuideProvider.h"
#include "progression/tutorial/core/GuideExecutiveProperty.h"
#include "scene/core/SceneSystem.h"
#include "ui/ViewParts.h"
#include "ui/controls/ResultPicture.h"
#include "ui/effects/AdvancedImage.h"
#include "ui/items/ItemCards.h"

using Game = EnumRTSGameType;

namespace {

// The battle layer must exist, even for a sweep: the victory view reads the preparation data
// before it looks at mIsSweep.
BattleMapArrangement& LastBattle() { return *RTSBattleLayer::Find()->BattleMapArrangement; }

bool IsInBattle() { return Scenes().CurrentSceneType() == SceneType::RTSBattle; }

void LeaveTo(SceneType scene) { Systems().Scene()->TrySwitchScene(scene); }

// The alert closes only by its own answer. The answer is posted, as the scene handles the back key after this message
// and must still find the alert then.
void AnswerBackKey(UIAlertBody& body, const Callback<>& answer) {
    body.Alert()->SetClickBGClose(false);
    body.Alert()->SetKeyBackEnable(false);
    // The subscription belongs to the body's Disposables, so it ends with them.
    MessageBroker::Receive<RTSBattleKeyBackMessage>({&body, [answer](RTSBattleKeyBackMessage) { Timer::Post(answer); }})
        .AddTo(body.Disposables());
}

// The most valuable reward comes first.
int32_t PriorityOf(const BattleResultRewardModel& reward) {
    // A lower number comes first. Rewards without Info and categories not named below share the
    // last place.
    constexpr int32_t last = 10;
    if (!reward.Info) return last;
    switch (reward.Info->Category) {
        case EnumItemPresenterCategory::Hero: return -1;
        case EnumItemPresenterCategory::HeroPiece: return 0;
        case EnumItemPresenterCategory::HeroExpCard:
        case EnumItemPresenterCategory::HeroRankCard: return 1;
        case EnumItemPresenterCategory::Item: return 2;
        case EnumItemPresenterCategory::HeroMaterialCard: return 3;
        default: return last;
    }
}

class RTSBattleResultRewardCell : public UIItem {
public:
    void Launch(const BattleResultRewardModel& model, const Vector3& from, const Vector3& to, double duration) {
        // Nothing flies for a reward without Info, but its slot stays, so the other rewards keep
        // their places.
        if (!model.Info) return;
        mCard->SetContext(model.Info, EnumPresenterStyle::RewardIconOnlyStyle);
        if (model.Info->Category == EnumItemPresenterCategory::Hero ||
            model.Info->Category == EnumItemPresenterCategory::HeroPiece)
            mCard->Presenter()->PlayFlashEffect();
        // The card grows from nothing while it flies. Both tweens take the same time, so it has
        // its full size on arrival.
        Root()->SetPosition(from);
        Root()->SetLocalScale(Vector3::Zero);
        Tween::Move(Root(), to, duration)->SetEase(Ease::OutExpo);
        Tween::Scale(Root(), Vector3::One, duration);
    }

private:
    void OnBind(Binder& node) override { node("RewardNode", mCardPlace); }
    void OnInitializeComponent() override {
        mCard = AddSubitemToNode<ItemCardWithNumber>(mCardPlace);
        mCard->SetContextScaleSize(mCardPlace->Size());
    }

    Ref<Node> mCardPlace;
    Ref<ItemCardWithNumber> mCard;
};

}  // namespace

// ---- won ----

void RTSBattleResultVictoryView::Open(const std::vector<BattleResultRewardModel>& rewards, const SFSObject& reply,
                                      bool isSweep) {
    const Ref<RTSBattleResultVictoryView> body = Make<RTSBattleResultVictoryView>(isSweep);
    OpenAlert(body);
    // The back key cuts the time to look short: if mMustLook were still set, OnClickContinue would
    // return without closing.
    AnswerBackKey(*body, {body, [view = body.Raw()] {
                              view->mMustLook = false;
                              view->OnClickContinue();
                          }});
    body->Launch(rewards, reply);
}

void RTSBattleResultVictoryView::OnBind(Binder& node) {
    // This node and the label at the bottom share one handler, so a click on either continues.
    node("Continue", &RTSBattleResultVictoryView::OnClickContinue);
    node("root", mAnimation)("root/middle/mScale9Bg", mBackground);
    node("root/middle/mScale9Bg/mSprFirstWinFlag", mFirstWinMark);
    const auto middle = [&node](const char* part, auto& field) {
        node(Format("root/middle/mScale9Bg/Content/{0}", part), field);
    };
    middle("mNodeStar", mStarsPart);
    node("root/middle/mScale9Bg/Content/mNodeStar/mSprStar{0}", mStars, 3);
    middle("mLabelTitle", mTitle);
    middle("mLabelNoRewarad", mNoRewardHint);
    middle("RewardNodes/CellLayoutItem", mSlotTemplate);
    middle("RewardNodes/CellCenter", mFlightStart);
    middle("RewardNodes/CellLayout", mSlotsPart);
    middle("RewardNodes/CellItem", mRewardLayer);
    node("root/bottom/mLabelContinue", mContinueButton, &RTSBattleResultVictoryView::OnClickContinue);
    node("root/bottom/mLabelContinue", mContinueHint)("root/bottom/mlblBossDeathDesc", mBossDeathNote);
    node("root/top/mSprVictory", mVictoryPicture);
}

void RTSBattleResultVictoryView::OnInitGuideObjIdentify() {
    mGuide.AddIdentify(mContinueButton, {Idientify_Index_Enum::Rtsbattleresultvictoryview_4121010});
}

void RTSBattleResultVictoryView::OnInitializeComponent() {
    constexpr double secondsToLook = 2;
    const BattleMapPreparationData& data = *LastBattle().PreparationData;
    mTitle->SetText(Lang::GetString(Lang::Rewards));
    mContinueHint->SetText(Lang::GetString("rts_battle_result_desc"));
    mVictoryPicture->SetHotImageId(ResultPicture(/*won=*/true));
    // While this is set, OnClickContinue ignores clicks. A sweep leaves it unset and so starts
    // neither the timer nor a guide section.
    mMustLook = !mIsSweep;
    // The level id is copied into the callback, which therefore doesn't need the preparation data
    // two seconds later.
    if (mMustLook)
        mLookTimer =
            Timer::After(secondsToLook, {this, [this, level = data.Id] {
                                             mMustLook = false;
                                             Systems().Guide()->GuideExecutive.StartSectionOnRTSBattleOver(level);
                                         }});
    Systems().Audio()->PlayUIAudio(data.GameType == Game::RTS_ACTIVITY_PERSONAL_BOSS ? "rts_win_personal_boss"
                                                                                     : "rts_win");
}

namespace {

bool IsFirstWinOfDay(const BattleMapPreparationData& data, bool isSweep) {
    Ptr<RTSZoneProvider> zone = RTSZone::Provider();
    // A sweep has to pass this test too; it skips only the one for lessons and places below.
    if (data.GameType != Game::RTS_CLIMBTOWER || !zone || !zone->FirstWinFlag.Value()) return false;
    // Lessons don't count, and neither does a level at place 0. Our game server has none there.
    return isSweep || (data.ClimbAttackType != EnumRTSClimbAttack_Type::GuideToMove && data.Pos != 0);
}

}  // namespace

void RTSBattleResultVictoryView::Launch(std::vector<BattleResultRewardModel> rewards, const SFSObject& reply) {
    const BattleMapPreparationData& data = *LastBattle().PreparationData;
    // ShowRewards and ShowStars read the member, so it has to be filled before they run.
    mRewards = std::move(rewards);
    mAnimation->Play();
    ShowRewards();

    mFirstWinMark->SetActive(IsFirstWinOfDay(data, mIsSweep));
    if (mIsSweep) return;  // if the answer was late, the data are those of another battle
    if (data.GameType == Game::RTS_ACTIVITY_NEWYEAR && reply.ContainsKey("same_boss"))
        mBossDeathNote->SetText(Lang::GetString("rab0001"));  // "This boss has fallen already."
    // Has to follow ShowRewards, whose text for an empty result it replaces.
    if (data.GameType == Game::RTS_Enemy_Battle) ShowStars();
    if (data.GameType == Game::RTS_Maze_Battle)
        if (const auto maze = GetActivity<Maze::RTSMazeActivity>()) maze->MapController->SendBattleOverInfo(data.Pos);
}

// Of the brick tower, whose results don't always bring rewards.
void RTSBattleResultVictoryView::ShowStars() {
    mTitle->SetActive(!mRewards.empty());
    // Only the text changes here. ShowRewards has already decided whether the hint is visible.
    mNoRewardHint->SetText(Lang::GetString("brick_tower_23"));  // "No reward for this result"
    mStarsPart->SetActive(true);
    // Kept from going below zero, as -1 turned into size_t would be huge and light every star. The
    // min in the loop bounds the other end: a result of 5 lights the 3 pictures there are.
    const auto stars = static_cast<size_t>(std::max(LastBattle().Referee->BattleStarNum(), 0));
    for (size_t i = 0; i < std::min(stars, mStars.size()); ++i)
        mStars[i]->SetSprite(SpriteCollectionManager::GetSprite("hv_star_new"));
}

void RTSBattleResultVictoryView::ShowRewards() {
    constexpr double SHOW_REWARD_DELAY = 0.5;
    constexpr float oneRowHeight = 220, twoRowsHeight = 320;
    constexpr size_t perRow = 4;
    // Four rewards give a height of 220 and five give 320. It grows no further: nine rewards also
    // get 320.
    mBackground->SetSize({mBackground->Size().x, mRewards.size() > perRow ? twoRowsHeight : oneRowHeight});
    mNoRewardHint->SetActive(mRewards.empty());
    if (mRewards.empty()) return mNoRewardHint->SetText(Lang::GetString("rts_no_rewawrd"));
    // Rewards of equal priority keep the order in which they came. Item, hero, item have the
    // priorities 2, -1, 2 and become hero, first item, second item.
    std::ranges::stable_sort(mRewards, {}, PriorityOf);
    for (size_t i = 0; i < mRewards.size(); ++i) {
        const Ref<Node> slot = mSlotTemplate->Clone(mSlotsPart);
        slot->SetName(Format("tempCell_{0}", i));
        // Set explicitly, so the slot shows even if the template is inactive.
        slot->SetActive(true);
        mSlots.push_back(slot);
    }
    // The slots' positions are read in LaunchRewards, after the delay, and not here. The timer is
    // among the Disposables, so it is cancelled with them.
    Timer::After(SHOW_REWARD_DELAY, {this, &RTSBattleResultVictoryView::LaunchRewards}).AddTo(Disposables());
}

void RTSBattleResultVictoryView::LaunchRewards() {
    constexpr double flightSeconds = 0.3;
    // mSlots[i] belongs to mRewards[i]: ShowRewards added one slot for each reward after sorting,
    // so neither list may change in between.
    for (size_t i = 0; i < mRewards.size(); ++i)
        AddSubitemToNode<RTSBattleResultRewardCell>(mRewardLayer)
            ->Launch(mRewards[i], mFlightStart->Position(), mSlots[i]->Position(), flightSeconds);
}

void RTSBattleResultVictoryView::OnClickContinue() {
    if (mMustLook) return;
    // CloseAlert may release the last other reference to the view, and Leave still reads mIsSweep
    // after it.
    const Ref<RTSBattleResultVictoryView> held = this;
    CloseAlert();
    Leave();
}

namespace {

// After a win in one of these lessons Leave goes to Home, whatever the game type. Other lessons
// follow the ordinary rules.
bool EndsAtHome(Section_Index_Enum lesson) {
    using enum Section_Index_Enum;
    constexpr Section_Index_Enum lessons[] = {Section_Hero_Upgrade_Level, Section_Hero_Upgrade_Star,
                                              Section_Hero_Compose,       Section_Hero_Upgrade_Rank,
                                              Section_Hero_Recruit,       Section_Hero_Guard};
    return std::ranges::find(lessons, lesson) != std::end(lessons);
}

}  // namespace

// The guide is asked first, so it can also move the player on after a sweep. Otherwise a sweep, or
// a win shown outside the battle scene, ends with the closed alert, as there is no battle to
// leave.
void RTSBattleResultVictoryView::Leave() {
    if (GuideProvider::IsInNewer()) return LeaveTo(SceneType::Home);
    if (GuideProvider::IsInTutorial()) {
        if (Ptr<RTSZoneProvider> zone = RTSZone::Provider()) zone->CameraLastPos = {};  // shows his next level instead
        if (EndsAtHome(Systems().Guide()->GetCurrentGuideType())) return LeaveTo(SceneType::Home);
    }
    if (mIsSweep || !IsInBattle()) return;
    const BattleMapPreparationData& data = *LastBattle().PreparationData;
    // Cases that return choose their own way on; those that break share the switch to the zone at
    // the end. A won joint attack, for example, is first marked by SetWon and then goes to the
    // zone.
    switch (data.GameType) {
        case Game::RTS_RES_LEVEL:  // the area belongs to him now
            return LastBattle().StartClimbAttack(EnumRTSClimbAttack_Type::Manage, data.Id, data.Pos, data.GameType);
        case Game::RTS_JOINT_ATTACK: RTSStrikeBack::SetWon(); break;
        case Game::RTS_ACTIVITY_NEWYEAR: return LeaveTo(SceneType::Home);  // which opens the giants' page again
        case Game::RTS_WORLD_BOSS_ATTACK:
            if (!data.LastWin)  // the boss still lives: back to it
                return RTSActivityBoss::Container()->SendBossAttackCmd(RTSActivityBoss::WorldBossId,
                                                                       EnumRTSClimbAttack_Type::Scout);
            break;
        default: break;
    }
    LeaveTo(SceneType::RTSZone);
}

// ---- lost ----

void RTSBattleResultLoseView::Open(int32_t levelId) {
    const Ref<RTSBattleResultLoseView> body = OpenAlert<RTSBattleResultLoseView>();
    // The back key does the same as the return button. Unlike after a win, there is no time to
    // look that it has to cut short.
    AnswerBackKey(*body, {body, &RTSBattleResultLoseView::OnClickReturn});
    body->Launch(levelId);
}

void RTSBattleResultLoseView::OnBind(Binder& node) {
    node("root/top/mSprLose", mDefeatPicture)("root/middle/mLabelDes", mDescription);
    // The labels are numbered from 1 and mHints from 0, so m_lblLose1 is mHints[0] and gets the
    // first text in Launch.
    for (int32_t i = 1; i <= 4; ++i)
        node(Format("root/middle/CCStackPanel/m_layerLose{0}/m_lblLose{0}", i), mHints.emplace_back());
    // The fourth hint gets no button here. These three make the same jump and don't close the
    // alert themselves.
    for (int32_t i = 1; i <= 3; ++i)
        node(Format("root/middle/CCStackPanel/m_layerLose{0}/mBtnLose{0}", i),
             [] { HeroViewJumper(SceneType::Home).Goto(); });
    node("root/bottom/mBtnReturn", mReturnButton, &RTSBattleResultLoseView::OnClickReturn);
    node("root/bottom/mBtnAgain", mAgainButton, &RTSBattleResultLoseView::OnClickAgain);
}

void RTSBattleResultLoseView::OnInitializeComponent() {
    mDescription->SetText(Lang::GetString("rtsbattle_failed_title"));
    mDefeatPicture->SetHotImageId(ResultPicture(/*won=*/false));
    Systems().Audio()->PlayUIAudio("rts_lose");
}

void RTSBattleResultLoseView::Launch(int32_t levelId) {
    // Level 9999 shows the again button and labels the other one "Leave". With a different level
    // the again button is hidden and the other reads "Return".
    const bool isLesson = levelId == RTS_GUIDE_MOVE_ID;
    // "Recruit heroes", "Upgrade heroes", "Promote heroes", "Ask allies"
    const char* hints[] = {"161400", "161402", "fightinginfonew_tip_hero3", "rts_war_game_tab_2"};
    // The array needs a text for each label that OnBind added, which is four.
    for (size_t i = 0; i < mHints.size(); ++i) mHints[i]->SetText(Lang::GetString(hints[i]));
    mAgainButton->SetActive(isLesson);
    if (isLesson) mAgainButton->Get<StyledButton>()->SetButtonText(Lang::GetString("rts_guidemove_playagain"));
    // "Leave", "Return"
    mReturnButton->Get<StyledButton>()->SetButtonText(Lang::GetString(isLesson ? "w10152" : "108725"));
}

void RTSBattleResultLoseView::OnClickReturn() {
    const Ref<RTSBattleResultLoseView> held = this;
    CloseAlert();
    // Asked before LastBattle is used. Outside the battle scene, closing the alert is all that
    // happens.
    if (IsInBattle())
        LeaveTo(LastBattle().PreparationData->GameType == Game::RTS_ACTIVITY_NEWYEAR ? SceneType::Home
                                                                                     : SceneType::RTSZone);
}

void RTSBattleResultLoseView::OnClickAgain() {
    const Ref<RTSBattleResultLoseView> held = this;
    BattleMapArrangement& battle = LastBattle();
    // The callback is bound to the battle and not to this view, so the answer doesn't depend on
    // the alert that is closed below.
    battle.StartClimbAttack(EnumRTSClimbAttack_Type::GuideToMove, RTS_GUIDE_MOVE_ID, RTS_GUIDE_MOVE_POS,
                            Game::RTS_CLIMBTOWER, nullptr, {{&battle, &BattleMapArrangement::OnResponseClimbAttack}});
    CloseAlert();
}
