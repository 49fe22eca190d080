/*
 * Builds the league's main page and the views that fill its tabs once sign-up is over. The main
 * view asks for the stage, and the reply sets the countdown and the tab names and decides which
 * view each tab gets: sign-up views during sign-up, the battle and past battles afterwards. When a
 * stage's time runs out, the same request is made again, so the page moves from stage to stage by
 * itself. The views share the activity object, ask it for their data when they are created and
 * fill themselves in its callbacks.
 */
#include "activities/alliances/battleleague/BattleLeagueViews.h"

#include "activities/alliances/battleleague/ActivityBattleLeague.h"
#include "activities/alliances/battleleague/BattleLeagueRewardView.h"
#include "activities/alliances/battleleague/BattleLeagueSignUpViews.h"
#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/AskForNext.h"
#include "activities/framework/ActivitySystem.h"
#include "alliance/core/AllianceModel.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/text/Parse.h"
#include "login/session/SessionSystem.h"
#include "player/models/PlayerModel.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "ui/ViewParts.h"
#include "ui/effects/ImageExtension.h"
#include "ui/richtext/AsTyped.h"

namespace BattleLeagues {

using Stage = EnumActivityBattleLeagueStage;

namespace {

// "K12-Oak Wardens"; server 0: not known.
std::string AllianceLabel(int32_t server, const std::string& name) {
    return server == 0 ? AsTyped(name) : Format("K{0}-{1}", server, AsTyped(name));
}

// Without an icon, as when the player has no alliance, the grey flag stands in.
Ref<Sprite> FlagOf(const std::string& icon) {
    return SpriteCollectionManager::GetSprite(icon.empty() ? AllianceModel::GreyFlag
                                                           : AllianceModel::GetAllianceIcon(icon));
}

// ---- the battle ----

constexpr int32_t championsRound = 1;  // only the winner is left

// The league's rounds are named by how many alliances they begin with. With the rounds "1;2;4;8", three that are left
// fight in the round of four, and the last one has won. -1: no round is that large.
int32_t RoundOf(const std::string& rounds, int32_t alliancesLeft) {
    // With "1;2;4;8", five alliances give 8, two give 2, and nine give -1.
    std::vector<int32_t> sizes = ParseNumbers(rounds, ';');
    // The search takes the first size that is large enough, which is the smallest such size only
    // in ascending order. Unsorted, "8;4;2;1" would give 8 for two alliances.
    std::ranges::sort(sizes);
    const auto found = std::ranges::find_if(sizes, [=](int32_t size) { return size >= alliancesLeft; });
    return found == sizes.end() ? -1 : *found;
}

// Shows the draw and the battle: how far his alliance has come, the two opponents and one button.
// What the button says and does depends on the stage and on whether he is among those who fight.
class ActivityBattleLeagueBattleView : public UIItem {
public:
    ActivityBattleLeagueBattleView() : mActivity(GetActivity<ActivityBattleLeague>()) {}

private:
    struct Side {
        Ref<Node> Root;
        Ref<AdvancedImage> Icon;
        Ref<StyledText> Name, Desc;
    };

    void OnBind(Binder& node) override {
        node("Banner/mBg", mBackground)("Banner/mLblStage", mStage)("AllianceNode", mAlliances);
        // The nodes are numbered from 1, the array from 0: mSides[0] is bound to Alliance_1.
        for (size_t i = 0; i < std::size(mSides); ++i) {
            const std::string path = Format("AllianceNode/Alliance_{0}", i + 1);
            Side& side = mSides[i];
            node(path, side.Root)(path + "/AllianceIcon", side.Icon);
            node(path + "/AllianceName", side.Name)(path + "/AllianceDesc", side.Desc);
        }
        node("NodeBottom", mBottom)("NodeBottom/mLblTip", mTip);
        node("NodeBottom/mBtnBattle", mBattleButton, &ActivityBattleLeagueBattleView::OnClickBattle);
    }

    void OnInitializeComponent() override {
        // Both parts stay hidden until the reply tells whether there is anything to show in them.
        mAlliances->SetActive(false);
        mBottom->SetActive(false);
        mActivity->GetBattleInfo({this, &ActivityBattleLeagueBattleView::RefreshView});
    }

    // ButtonText and OnClickBattle both ask this, so that the button does what it says. During the
    // draw there is no battlefield to enter yet, and who wasn't picked can't enter it later.
    bool OnlyShowsMembers() const { return mActivity->CurStage == Stage::Match || !mActivity->IsInBattleList; }

    const char* ButtonText() const {
        if (OnlyShowsMembers()) return "season_pvp_10";                      // "Who takes part"
        return User().IsBattleLeague() ? "season_pvp_39" : "season_pvp_38";  // "Go home", "To the battlefield"
    }

    // "b_t" and "l_u" are his alliance's standing, and "d" the two alliances of its next fight. Alliances that don't
    // take part have none of these.
    void RefreshView(const SFSObject& reply) {
        const bool isMatching = mActivity->CurStage == Stage::Match;
        // Either key is enough to show that the alliance takes part.
        const bool hasStanding = reply.ContainsKey("b_t") || reply.ContainsKey("l_u");
        mBottom->SetActive(hasStanding);
        // The opponents need no hiding here, as they have been hidden since the view was set up.
        if (!hasStanding) return mStage->SetText(Lang::GetString("season_pvp_19"));  // "Your alliance does not..."

        mTip->Pattern = Lang::GetString(isMatching ? "challenge_ready_time" : "challenge_attack_time");
        mTip->Until(mActivity->StageEndTime);
        mBattleButton->SetButtonText(Lang::GetString(ButtonText()));
        // Outside the draw and the battle, such as in the idle stage, the button can't be pressed
        // at all.
        mBattleButton->SetInteractable(isMatching || mActivity->CurStage == Stage::Battle);
        // The button is gray if he doesn't fight, but can be pressed: it shows who does.
        ImageExtension::SetGrayForUI(mBattleButton->GetNode(), !isMatching && !mActivity->IsInBattleList);
        if (isMatching)  // "Your next opponent", "Opponents are being drawn"
            mStage->SetText(Lang::GetString(reply.ContainsKey("d") ? "battle_league_drawn" : "season_pvp_33"));
        else
            ShowStanding(reply);
        // Runs in both stages, so a pair that is already drawn is shown before its battle begins.
        RefreshAlliances(reply.GetSFSArray("d"));
    }

    // How far his alliance has come. "b_t" is its half, "f" the sizes of the rounds, and "l_u" its place: while it
    // still fights, that is how many alliances are left.
    void ShowStanding(const SFSObject& reply) {
        // The order gives the values 0, 1 and 2 that "b_t" is compared with, so it must not
        // change.
        enum Half { Qualifying, Winners, Losers };
        const int32_t half = reply.EnsureGetInt("b_t"), place = reply.EnsureGetInt("l_u");
        if (half == Qualifying) return mStage->SetText(Lang::GetString("season_pvp_32"));  // "Qualifying round"
        // A half that isn't known here leaves the picture and the text as they are.
        if (half != Winners && half != Losers) return;
        // With "1;2;4;8" and place 3, the round is 4: the page says that 4 alliances are left and
        // takes the common picture. Place 2 gives round 2 and the picture of the second place, and
        // place 1 gives the champion's.
        const int32_t round = RoundOf(reply.EnsureGetUtfString("f"), place);
        mBackground->SetHotImageId(PictureOf(round, place));
        mStage->SetText(StandingIn(round, half == Winners));
    }

    // The first and the second place have pictures of their own.
    static const char* PictureOf(int32_t round, int32_t place) {
        if (round == championsRound) return "ActivityBattleLeagueBG_1";
        // Asks for the place and not the round: if the sizes were "1;4;8", two alliances would be
        // in the round of four, yet the picture would still be that of the second place.
        return place == 2 ? "ActivityBattleLeagueBG_3" : "ActivityBattleLeagueBG_2";
    }

    static std::string StandingIn(int32_t round, bool isWinnersHalf) {
        if (round == championsRound) return Lang::GetString("battle_league_champion");
        // A round of -1, when more alliances are left than the largest round holds, passes both
        // checks, and the text names only the half.
        if (round > championsRound) return Lang::GetString("season_pvp_29", round);  // "{0} alliances are left"
        // "In the winners' half", "In the losers' half"
        return Lang::GetString(isWinnersHalf ? "season_pvp_27" : "season_pvp_28");
    }

    void RefreshAlliances(const SFSArray& pairing) {
        const std::vector<SFSObject> drawn = pairing.Objects();
        mAlliances->SetActive(!drawn.empty());
        // Goes through the sides and not the reply: with one alliance the second side is hidden,
        // and entries after the second are ignored.
        for (size_t i = 0; i < std::size(mSides); ++i) {
            mSides[i].Root->SetActive(i < drawn.size());
            if (i < drawn.size()) ShowSide(mSides[i], drawn[i]);
        }
    }

    static void ShowSide(const Side& side, const SFSObject& drawn) {
        const SFSObject alliance = drawn.GetSFSObject("ainfo");
        if (!alliance) return;
        side.Icon->SetSprite(FlagOf(alliance.EnsureGetUtfString("icon")));
        side.Name->SetText(AllianceLabel(alliance.EnsureGetInt("sid"), alliance.EnsureGetUtfString("name")));
        const int32_t victories = drawn.EnsureGetInt("c");
        const int64_t power = drawn.EnsureGetLong("p");
        // "Victories"
        side.Desc->SetText(Lang::Labelled(Lang::GetString("season_pvp_35"), victories) + "\n\n" +
                           Lang::Labelled(Lang::GetString(Lang::Power), NumberText(power, "N0")));
    }

    // The member list is fetched first and the popup opened from the callback, so that it shows
    // the list just received.
    void OnClickBattle() {
        if (OnlyShowsMembers())
            return mActivity->GetSignInMemberList({this, [this] { mActivity->ShowSignInPopup(/*toSignUp=*/false); }});
        // The stage may run out while the page is open and still be stored as Battle until the
        // next reply, so its end is compared with the clock as well.
        if (mActivity->CurStage == Stage::Battle && mActivity->StageEndTime > TimeHelper::GetWorldTimestampInSec())
            mActivity->GotoBattle();
    }

    // The stage, its end and the member check are read from here at each use, not copied, so a
    // click goes by the current values.
    const Ref<ActivityBattleLeague> mActivity;
    Ref<UIHotImage> mBackground;
    Ref<StyledText> mStage;
    Ref<Node> mAlliances, mBottom;
    Side mSides[2];
    Ref<CountdownLabel> mTip;
    Ref<StyledButton> mBattleButton;
};

// ---- past battles ----

class ActivityBattleLeagueBattleHistoryItem : public UIItem {
public:
    // Fills one row with his own alliance on one side and the opponent on the other. His side is
    // drawn from the alliance he is in now, not from the fight.
    void Binding(const ActivityBattleLeagueAllianceRankModel& fight) {
        // He may have no alliance by now. His side then gets the grey flag and an empty name.
        const Ptr<AllianceModel> ownAlliance = Me().Alliance;
        mVictory->SetActive(fight.Win);
        mDefeat->SetActive(!fight.Win);
        mTimeText->SetText(TimeHelper::GetGameSampleTimeString(fight.BattleTime));
        mOwnIcon->SetSprite(FlagOf(ownAlliance ? ownAlliance->Icon : ""));
        // The player's ServerId won't do here: on a battlefield, that is the battlefield's.
        mOwnName->SetText(AllianceLabel(User().SelfServerId, ownAlliance ? ownAlliance->Name : ""));
        mOtherIcon->SetSprite(FlagOf(fight.AllianceIcon));
        mOtherName->SetText(AllianceLabel(fight.AllianceServer, fight.AllianceName));
    }

private:
    void OnBind(Binder& node) override {
        node("Result/mWin", mVictory)("Result/mFail", mDefeat)("mLblTime", mTimeText);
        node("Sides/Own/mIcon", mOwnIcon)("Sides/Own/mName", mOwnName);
        node("Sides/Other/mIcon", mOtherIcon)("Sides/Other/mName", mOtherName);
    }

    Ref<Node> mVictory, mDefeat;
    Ref<StyledText> mTimeText, mOwnName, mOtherName;
    Ref<AdvancedImage> mOwnIcon, mOtherIcon;
};

// Lists the past fights with the number won above them. Each visit to the tab creates it anew and
// so asks for the history again.
class ActivityBattleLeagueBattleHistoryView : public UIItem {
public:
    ActivityBattleLeagueBattleHistoryView() : mActivity(GetActivity<ActivityBattleLeague>()) {}

private:
    void OnBind(Binder& node) override { node("mLblCount", mWinCount)("mTableView", mFights)("mLblTip", mTip); }
    void OnInitializeComponent() override {
        // Hidden while the reply is awaited, or the page would say at once that there were no
        // fights.
        mTip->SetActive(false);
        mActivity->GetBattleHistoryData({this, &ActivityBattleLeagueBattleHistoryView::RefreshView});
    }
    void RefreshView() {
        const auto& fights = mActivity->BattleHistoryList;
        // The count goes before the total: one victory in two fights reads "1/2".
        const auto wins = std::ranges::count_if(fights, [](const auto& fight) { return fight->Win; });
        // "Won: {0}"
        mWinCount->SetText(Lang::GetString("season_pvp_23", Format("{0}/{1}", wins, fights.size())));
        mTip->SetActive(fights.empty());
        ShowRows<ActivityBattleLeagueBattleHistoryItem>(mFights, fights,
                                                        [](auto& row, const auto& fight) { row.Binding(*fight); });
    }

    const Ref<ActivityBattleLeague> mActivity;
    Ref<StyledText> mWinCount;
    Ref<TableView> mFights;
    Ref<Node> mTip;
};

// ---- the page ----

// What stands before the time that is left.
std::string StageTitle(Stage stage) {
    // Each title ends in a space, because the countdown's pattern is joined straight to it. The
    // idle and undefined stages have none.
    switch (stage) {
        case Stage::SignIn: return Lang::GetString("season_pvp_67") + " ";  // "Sign-up -"
        case Stage::Match: return Lang::GetString("season_pvp_68") + " ";   // "Draw -"
        case Stage::Battle: return Lang::GetString("season_pvp_69") + " ";  // "Battle -"
        default: return "";
    }
}

}  // namespace

ActivityBattleLeagueMainView::ActivityBattleLeagueMainView() : mActivity(GetActivity<ActivityBattleLeague>()) {}

void ActivityBattleLeagueMainView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("mNodeTime/mLblTime", mTimeText)("mNodeTime/Clock", mClock);
    node("mNodeTabBtn", mTabs)("mLblNoAlliance", mNoAlliance)("Content_{0}", mPages, TabCount);
}

void ActivityBattleLeagueMainView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity, " ");  // for its rules; the time shown is that of the stage
    // "Participants"
    mTabs->InitTabs({Lang::GetString("sign_up"), Lang::GetString("season_pvp_18"), Lang::GetString(Lang::Rewards)});
    mTabs->onTabChanged.AddListener({this, &ActivityBattleLeagueMainView::ShowTab});
    mActivity->BoolNotify().Subscribe({this, &ActivityBattleLeagueMainView::ShowRedDot}).AddTo(Disposables());
    // The tab names set above are only for the start: OnStage replaces them once the stage is
    // known. Without an alliance nothing is asked for, and the tabs and the time give way to a
    // notice.
    if (Me().IsInAlliance()) return AskForStage();
    mTime->SetActive(false);
    mTabs->SetActive(false);
    mNoAlliance->SetActive(true);
    // The callback captures nothing of this page, so it can still jump to the alliances after
    // going back to the main screen.
    UIManager::CreateConfirmAlert(Lang::GetString("guildbattle_38"), [] {  // "Join an alliance first."
        UIManager::BackToUIMain();
        JoinAllianceJumper().Goto();
    });
}

// Called at the start and again at the end of each stage. The achievements are asked for here too,
// without waiting for the rewards tab to be opened.
void ActivityBattleLeagueMainView::AskForStage() {
    mActivity->GetStageInfo({this, &ActivityBattleLeagueMainView::OnStage});
    mActivity->GetTaskList(/*ofAchivements=*/true);
}

// When a stage ends, the page asks for the next one and shows its first tab.
void ActivityBattleLeagueMainView::OnStage() {
    const bool isSignUp = mActivity->CurStage == Stage::SignIn;
    // Without an end of the stage, the time shown below is that of the whole activity, so no stage
    // is named before it.
    const std::string title = mActivity->StageEndTime > 0 ? StageTitle(mActivity->CurStage) : "";
    // For the battle this gives "Battle - Time left: {0}", and the countdown fills in the time.
    mTimeText->Pattern = title + Lang::GetString("challenge_attack_time");  // "Time left: {0}"
    mClock->SetActive(true);
    // When there is no further stage to wait for, the countdown runs to the end of the activity
    // instead.
    const bool hasNextStage =
        AskForNext(*mTimeText, mActivity->StageEndTime, *mActivity, {this, &ActivityBattleLeagueMainView::AskForStage});
    if (!hasNextStage) mTimeText->Until(mActivity->Info.EndTime);
    // "Battle", "Participants", "Past battles"
    mTabs->InitTabs({Lang::GetString(isSignUp ? "sign_up" : "season_pvp_34"),
                     Lang::GetString(isSignUp ? "season_pvp_18" : "season_pvp_40"), Lang::GetString(Lang::Rewards)});
    // The first tab is filled anew even if he was on another one, because after a change of stage
    // the old views no longer fit.
    ShowTab(BattleTab);
}

void ActivityBattleLeagueMainView::ShowTab(int32_t tab) {
    // Filled before it is made visible, so that the page doesn't appear with its previous content.
    FillTab(tab);
    for (int32_t i = 0; i < std::ssize(mPages); ++i) mPages[i]->SetActive(i == tab);
    ShowRedDot();
}

// The rewards' page is created once, the others at each visit.
void ActivityBattleLeagueMainView::FillTab(int32_t tab) {
    const Ref<Node>& content = mPages[tab];
    if (tab == RewardTab) {
        // Kept for as long as the page lives: its setup clears the ranking and both task lists, so
        // creating it at each visit would load all three again.
        if (!mRewardView) mRewardView = AddSubitemToNode<ActivityBattleLeagueRwdView>(content);
        return;
    }
    const bool isSignUp = mActivity->CurStage == Stage::SignIn;
    // The old view has to go first, or each visit would add another on top of it. This also
    // removes the sign-up view once that stage is over.
    RemoveSubitemsFromNode(content);
    if (tab == BattleTab && isSignUp) AddSubitemToNode<ActivityBattleLeagueSignInView>(content);
    if (tab == BattleTab && !isSignUp) AddSubitemToNode<ActivityBattleLeagueBattleView>(content);
    if (tab == ListTab && isSignUp) AddSubitemToNode<ActivityBattleLeagueAllianceRankListView>(content);
    if (tab == ListTab && !isSignUp) AddSubitemToNode<ActivityBattleLeagueBattleHistoryView>(content);
}

// Runs on a change of tab and on a change of BoolNotify, since the dot depends on both: it is left
// out while the rewards are open.
void ActivityBattleLeagueMainView::ShowRedDot() {
    mTabs->SetRedPoint(RewardTab, mTabs->SelectedIndex() != RewardTab && mActivity->BoolNotify().Value());
}

}  // namespace BattleLeagues
