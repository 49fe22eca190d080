// The windows that lead from one stage to the next: the banner starts it, and the result settles it.
#include "app/audio/AudioSystem.h"
#include "city/items/ItemSystem.h"
#include "city/rewards/RewardController.h"
#include "city/rewards/RewardItemFactory.h"
#include "scene/core/SceneContext.h"
#include "towerdefence/game/monsters/DamageCal.h"
#include "towerdefence/system/TDCommandController.h"
#include "towerdefence/windows/WindowParts.h"
#include "ui/core/UILoginAutoPopManager.h"

namespace TD {
namespace {

constexpr int32_t bossMusic = 30, victoryMusic = 31, defeatMusic = 32;

void StopMusic(Ref<AudioManager::AudioObject>& music) {
    if (music) AudioManager::GetInstance().StopAudio(std::exchange(music, nullptr));
}

class battle_start_wnd : public UIAbstract {
public:
    battle_start_wnd() : UIAbstract(WindowLayer::TDLayer1) {}

private:
    TD_VIEW(v_battle_start_wnd, (Text, m_stage), (Node, m_boss), (Node, m_normal))

    bool TakesTouches() const override { return false; }
    void OnInitComponent() override {
        mView.InitComponent(GetWindowObj());
        SetWindowCacheTime(0);  // a kept one would open with its last banner
        HideAtHome();
    }

    void OnOpen() override {
        constexpr int32_t beforeBannerMs = 1000;
        After(beforeBannerMs, &battle_start_wnd::Show);
    }

    void Show() {
        Ptr<IBattle> battle = BattleManager::GetBattle();
        if (!battle) return;
        // Waits until he has closed other windows, such as a new tower or his gains. No monsters come meanwhile.
        if (BattleManager::GetPlayState() == PlayState::Pause) return After(LookAgainMs, &battle_start_wnd::Show);
        const int32_t stage = battle->GetCurStage();
        const bool isBoss = BattleManager::IsNormal() ? HasBoss(*t_mapBeanHF::GetConfig(stage))
                                                      : HasBoss(*t_elitelevelBeanHF::GetConfig(stage));
        if (isBoss) mBossMusic = AudioManager::GetInstance().Play2D(bossMusic);
        mView.m_stage->SetText(isBoss ? "" : RenderAPI::GetTextByLanId(1900052, stage));  // "Stage {0}"
        mView.m_normal->SetActive(!isBoss && BattleManager::IsNormal());
        mView.m_boss->SetActive(isBoss);
        PopIn(mView.m_boss->Parent());
        const int32_t bannerMs = isBoss ? 2000 : 1000;
        After(bannerMs, &battle_start_wnd::End);
    }

    // A new function is announced when he is back from the pages and menus of the main game.
    void End() {
        if (IsAwayFromField() && BattleManager::IsNormal() && func_open_wnd::IsNews(FunctionOfStage()))
            return After(LookAgainMs, &battle_start_wnd::End);
        Close();
    }

    static int32_t FunctionOfStage() {
        return t_mapBeanHF::GetConfig(BattleManager::GetBattle()->GetCurStage())->t_active_func;
    }

    void OnClose() override {
        StopMusic(mBossMusic);
        Ptr<IBattle> battle = BattleManager::GetBattle();
        if (!battle) return;
        const Callback<> start(battle.Raw(), [battle] {
            battle->BattleStart();
            GameLogic::s_Dispatcher().OnBattleStart.Invoke();
        });
        if (!BattleManager::IsNormal() || !func_open_wnd::TestOpenFunc(FunctionOfStage(), start)) start();
    }

    v_battle_start_wnd mView;
    Ref<AudioManager::AudioObject> mBossMusic;
};

// What a victory has brought. He sees it when the server has answered, and its chest is open or he leaves.
class Gains : public Counted {
public:
    Gains(int32_t stage, EnumRewardAlertType shown) : mStage(stage), mShown(shown) {}

    void Take(const SFSObject& reply) {
        mRewards = RewardItemFactory::Parse2RewardList(reply.GetSFSArray("ra"), /*isMyGotReward=*/true);
        mIsTaken = true;
        if (mIsDue) Show();
    }
    void Show() {
        mIsDue = true;
        if (!mIsTaken) return;
        // Already here, as he may choose the next map before the battle begins again.
        int32_t& highest = SaveManager::GetBattleData().m_MaxStage;
        highest = std::max(highest, mStage);
        if (mShown != EnumRewardAlertType::None) ShowRewards();
    }

private:
    // In the city they come before what else opens there by itself. A new login forgets them.
    void ShowRewards() {
        if (Scenes().CurrentSceneType() == SceneType::TDBattle) return ShowRewardsNow();
        ::UIManager::AutoPopManager().AddPop({EnumPopType::TowerRewards, OnEnterHome | OnEnterRTS | OnEnterBigMap,
                                              [self = Ref<Gains>(this)] { self->ShowRewardsNow(); }});
    }

    void ShowRewardsNow() {
        const ItemPresenterInfoList news = std::exchange(mRewards, {});
        // They don't fly over a page that he has opened meanwhile.
        const bool isUnseen = mShown == EnumRewardAlertType::FlyAnimation && IsAwayFromField();
        if (news.empty() || isUnseen) return;
        Systems().Audio()->PlayUIAudio("get_reward");
        Systems().Item()->GetRewardController().HandleMyRewardAlert(news, mShown);
    }

    const int32_t mStage;
    const EnumRewardAlertType mShown;
    ItemPresenterInfoList mRewards;
    bool mIsTaken = false, mIsDue = false;
};

class battle_result_wnd : public UIAbstract {
public:
    bool IsVictory() const { return mIsWon; }

    // Once: when its picture has gone and its chest is open, or as he leaves.
    void SettleVictory() {
        if (!mIsWon || !IsNormal() || mGains) return;
        mGains = Make<Gains>(SaveManager::GetBattleData().m_Stage, HowGainsShow());
        const Callback<> answered(this, [this, settled = mGains] {
            if (!IsLogicOpen() || mGains != settled) return;
            mIsAnswered = true;
            GoOnAfterVictory();
        });
        Settle([gains = mGains, answered](const SFSObject& reply) {
            gains->Take(reply);
            answered();
        });
    }
    void ShowGains() {
        if (mGains) mGains->Show();
    }

private:
    TD_VIEW(v_battle_result_wnd, (Node, m_battle_success), (Node, m_battle_failed))
    static constexpr int32_t beforePictureMs = 100, pictureMs = 1000, elitePictureMs = 2000, beforeRestartMs = 1000;

    bool TakesTouches() const override { return false; }
    void OnInitComponent() override {
        mView.InitComponent(GetWindowObj());
        HideAtHome();
    }

    void OnOpen() override {
        mIsWon = UserData<std::string>(0) == "true";  // the battle's messages carry only texts
        mGains = nullptr;
        mIsSeen = mIsAnswered = false;
        HidePictures();
        mBattleResultMusic = AudioManager::GetInstance().Play2D(mIsWon ? victoryMusic : defeatMusic);
        After(beforePictureMs, &battle_result_wnd::ShowResult);
        if (mIsWon && !IsNormal()) mEliteAward = WinEliteStage();
    }

    bool IsNormal() const { return UserData<BattleType>(1) == BattleType::Normal; }

    void HidePictures() {
        mView.m_battle_success->SetActive(false);
        mView.m_battle_failed->SetActive(false);
    }

    void ShowResult() {
        const Ref<Node> picture = mIsWon ? mView.m_battle_success : mView.m_battle_failed;
        picture->SetActive(true);
        PopIn(picture);
        if (!IsNormal()) return After(elitePictureMs, &battle_result_wnd::LeaveEliteBattle);
        if (!mIsWon) GameLogic::s_Dispatcher().OnTipsDoubleSpeed.Invoke(true);
        After(pictureMs, &battle_result_wnd::ContinueAfterPicture);
    }

    void ContinueAfterPicture() {
        HidePictures();
        const Save_BattleData& save = SaveManager::GetBattleData();
        mHasChest = mIsWon && IsBossDead() && save.m_Stage > save.m_MaxStage;  // a stage that is won again has none
        if (!mHasChest) return EndResult();
        BattleManager::GetBattle()->BattleAwardStart(DamageCal::Get().m_LastDeadPosition,
                                                     {this, &battle_result_wnd::EndResult});
    }

    void EndResult() {
        constexpr int32_t patienceMs = 15000;
        if (mIsWon) {
            SettleVictory();
            ShowGains();
            mIsSeen = true;
            GoOnAfterVictory();
        } else {
            Settle({this, &battle_result_wnd::RestartAsBeaten});
        }
        // Without an answer he goes on, too. A victory counts all the same once it is answered.
        After(patienceMs, [this] {
            if (!mIsWon || !mIsAnswered) RestartAsBeaten();
        });
    }

    void Settle(Callback<SFSObject> onReply) {
        Systems().TDSys()->CommandCtrl->SendTdBattleSettlementCommand(mIsWon, onReply,
                                                                      {this, &battle_result_wnd::RestartAsBeaten});
    }
    void RestartAsBeaten() { RestartBattle(/*asWinner=*/false); }

    static EnumRewardAlertType HowGainsShow() {
        const Save_BattleData& save = SaveManager::GetBattleData();
        if (!IsBossDead()) return EnumRewardAlertType::FlyAnimation;
        return save.m_Stage < save.m_MaxStage ? EnumRewardAlertType::None : EnumRewardAlertType::ShowRewardList;
    }
    static bool IsBossDead() { return DamageCal::Get().m_LastDeadType == MonsterType::Boss; }

    void GoOnAfterVictory() {
        if (!mIsSeen || !mIsAnswered) return;
        const Callback<> restart(this, [this] { RestartBattle(/*asWinner=*/true); });
        constexpr int32_t readingMs = 3000;  // the list of what the chest held
        if (mHasChest) return After(readingMs, [restart] { restart(); });
        if (IsBossDead()) return restart();
        ShowNewArea(restart);
    }

    // The new seat waits until he is back from a page, and has put down the tower that he is dragging.
    void ShowNewArea(Callback<> then) {
        Ptr<IBattle> battle = BattleManager::GetBattle();
        const int32_t id = AreaUnlockDataManager::CheckNewActiveArea();
        Ptr<PlacementArea> area = battle ? battle->GetPlacementManager()->GetPlacementArea(id) : nullptr;
        if (!area || area->m_Active) return then();
        if (IsAwayFromField() || TowerMover::HoldsTower())
            return After(LookAgainMs, [this, then] { ShowNewArea(then); });
        UIManager::OpenWindow("new_area_unlock_wnd", nullptr, {then, id});
    }

    // Once he has closed a window that pauses the battle, such as the map.
    void RestartBattle(bool asWinner) {
        After(beforeRestartMs, [this, asWinner] {
            if (!asWinner && mIsWon && mIsAnswered) return;  // answered late: the victory leads on by itself
            if (BattleManager::GetPlayState() == PlayState::Pause) return RestartBattle(asWinner);
            const bool isGuided = asWinner && CheckGuide(BattleManager::GetBattle()->GetCurStage());
            StopMusic(mBattleResultMusic);
            BattleManager::GetBattle()->BattleRestart(asWinner);
            if (isGuided) BattleManager::Pause();
            Close();
        });
    }

    void LeaveEliteBattle() {
        const auto select = [news = mIsWon ? WindowData{mEliteAward} : WindowData()] {
            full_window_wnd::OpenWith("elite_stage_select_wnd", news);
        };
        Close();
        if (!mIsWon) return select();
        Ptr<IBattle> battle = BattleManager::GetBattle();
        battle->BattleAwardStart(DamageCal::Get().m_LastDeadPosition, [later = Callback<>(battle.Raw(), select)] {
            CounterManager::GetInstance()->AddCounter(/*intervalMs=*/1000, /*count=*/1, later);
        });
    }

    v_battle_result_wnd mView;
    Ref<AudioManager::AudioObject> mBattleResultMusic;
    bool mIsWon = false, mHasChest = false;
    Ref<Gains> mGains;                          // of a normal victory that is settled
    bool mIsSeen = false, mIsAnswered = false;  // the victory's end, by him, and its result, by the server
    ItemCounts mEliteAward;
};

RefList<battle_result_wnd> OpenResults() {
    RefList<battle_result_wnd> open;
    for (const Ref<UIAbstract>& result : UIManager::GetWindow("battle_result_wnd"))
        if (result->IsLogicOpen() && result->IsObjLoaded()) open.push_back(Cast<battle_result_wnd>(result));
    return open;
}

}  // namespace

std::vector<WindowClass> FlowWindows() {
    return {TD_WINDOW(battle_start_wnd), TD_WINDOW(battle_result_wnd), TD_WINDOW(func_open_wnd)};
}

bool IsVictoryOpen() { return std::ranges::any_of(OpenResults(), &battle_result_wnd::IsVictory); }

void SettleOpenVictory() {
    for (const Ref<battle_result_wnd>& result : OpenResults()) result->SettleVictory();
}

void ShowOpenGains() {
    for (const Ref<battle_result_wnd>& result : OpenResults()) result->ShowGains();
}

}  // namespace TD
