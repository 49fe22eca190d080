/*
 * Shows the war under three main tabs, of which the players' and the kingdoms' have two tabs
 * below. Choosing a tab empties the page and sends one request; the reply fills the activity's
 * model, ModelChanged fires, and Rebuild draws the chosen tab from that model. The items are made
 * anew at every rebuild. Rebuild also runs after pushes, so it goes by the tabs as they stand and
 * not by what was asked.
 */
#include "activities/battles/nationalwar/ActivityNationalWarView.h"

#include "activities/battles/nationalwar/ActivityNationalWarThrone.h"
#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/ActivityEventView.h"
#include "activities/common/AskForNext.h"
#include "activities/common/ranks/ActivityRankRewardPlayerView.h"
#include "activities/common/ranks/ActivityScoreRewardView.h"
#include "activities/framework/ActivitySystem.h"
#include "app/specs/GameHelpSpec.h"
#include "player/models/PlayerModel.h"
#include "player/ranks/RankListView.h"
#include "player/ranks/RankSystem.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/core/WorldMapSystem.h"

namespace NationalWar {

namespace {

// The state of the war, and the button for what he can do now.
class NationalWarStateView : public UIItem {
public:
    // Expects a fresh item: it adds lines after those already shown and never hides one, so a
    // second call on the same item could run out of room.
    void Binding(const Ref<ActivityNationalWarThrone>& event) {
        using enum NationalWarModel::ActivityStatus;
        const NationalWarModel& war = event->Model;
        // An end without a server name is a draw: then there is no throne to visit, and the text
        // below takes the other key.
        const bool hasWinner = war.Status == End && !war.ServerName.empty();
        mShowPlayersButton->SetActive(war.Status == Ready || war.Status == Start);
        mStartButton->SetActive(war.Status == Start);
        mVisitKingButton->SetActive(hasWinner);
        switch (war.Status) {
            case Ready: return ShowNextBattle(event);
            case Start:
                AddLine("strongest_country_16", AsTyped(war.ServerName));  // "Your kingdom fights {0}!"
                // "{0} of {1} players are..."
                return AddLine("strongest_country_17", war.HasPlayerNum, war.MaxPlayerNum);
            case Battle:
                // "{0} holds {1} {1:flag|flags} and fights {2}% harder."
                for (const Ref<BattleBuff>& buff : war.BattleBuffs)
                    AddLine("strongest_country_20", AsTyped(buff->ServerName), buff->Num,
                            Format("{0:N0}", buff->Value));
                return;
            // "{0} has won the war.", "The war has ended in a draw."
            case End: return AddLine(hasWinner ? "strongest_country_40" : "national_war_draw", AsTyped(war.ServerName));
        }
    }

private:
    void OnBind(Binder& node) override {
        node("mStackLayer/mLblLine{0}", mLines, 2);
        node("mStackLayer/mLblTime", mTime);
        node("Buttons/BtnStart", mStartButton, &NationalWarStateView::OnStart);
        node("Buttons/BtnShowPlayer", mShowPlayersButton, [] {
            constexpr int32_t maxShown = 100;  // of those who take part in the war
            Systems().Rank()->ShowRankListView(EnumRankType::ActivePlayerRank)->ShowLimited = maxShown;
        });
        node("Buttons/BtnVisitKing", mVisitKingButton, &NationalWarStateView::OnVisitKing);
    }

    void ShowNextBattle(const Ref<ActivityNationalWarThrone>& event) {
        const NationalWarModel& war = event->Model;
        AddLine("strongest_country_13", AsTyped(war.ServerName));  // "Your next opponent is {0}."
        // "The battle begins on {0}."
        AddLine("strongest_country_14", TimeHelper::GetLocalTimeHHMMSSString(war.NextStartTime));
        mTime->SetActive(true);
        // The request's reply fires ModelChanged, and the page then replaces this item, so nothing
        // here has to switch from Ready to the next state itself.
        AskForNext(*mTime, war.NextStartTime, *event, {event, &ActivityNationalWarThrone::SendMainViewCommand});
    }

    // What there is no room for is left out.
    void AddLine(const char* key, auto... arguments) {
        // With two labels bound, a third battle buff is dropped here rather than written past the
        // end of mLines.
        if (mLineCount >= mLines.size()) return;
        mLines[mLineCount]->SetText(Lang::GetString(key, arguments...));
        mLines[mLineCount]->SetActive(true);
        ++mLineCount;
    }

    void OnStart() {
        // "Those who will leave their kingdom can't fight for it."
        if (Me().IsInForeverMigrationAlliance()) return ToastOf("strongest_country_70");
        ActivityNationalWarThrone::CrossBattlefield();
    }

    void OnVisitKing() {
        constexpr RapidVector2Int throne{WorldMapSpec::RELIC_CENTER_X, WorldMapSpec::RELIC_CENTER_Y};
        // This is the winner's server, as the button shows only after a war that somebody won. It
        // is read before BackToUIMain, and the steps after that use nothing of this item.
        const int32_t server = GetActivity<ActivityNationalWarThrone>()->Model.ServerId;
        UIManager::BackToUIMain();
        Systems().WorldMap()->EnterWorldWithCheck(server, throne.x, throne.y);
    }

    size_t mLineCount = 0;  // that are shown
    std::vector<Ref<StyledText>> mLines;
    Ref<CountdownLabel> mTime;
    Ref<StyledButton> mStartButton, mVisitKingButton;
    Ref<Node> mShowPlayersButton;
};

class NationalWarScheduleCell : public UIItem {
public:
    void Binding(const Ref<NationalWarScheduleModel::CellModel>& round, bool isNext) {
        // By the result, from Lost on.
        static constexpr struct {
            const char* text;
            Color color;
        } results[] = {{"115237", {1, 0, 0, 1}},           // "Defeat"
                       {"115236", {0, 1, 0, 1}},           // "Victory"
                       {"guildbattle_77", {1, 1, 1, 1}}};  // "Draw"
        mBackground->SetActive(round->Round % 2 == 1);
        mRound->SetText(Lang::GetString(Lang::Stage, round->Round));
        mServer->SetText(AsTyped(round->ServerName));
        mTime->SetText(TimeHelper::GetLocalTimeHHMMSSString(round->StartTime));
        // A result is also an index into the table: 0, 1 and 2 give defeat, victory and draw. Any
        // other number clears the text, so a row that is bound again for another round doesn't
        // keep its old result.
        const bool isOver = round->Result >= 0 && round->Result < std::ssize(results);
        mResult->SetText(isOver ? Lang::GetString(results[round->Result].text) : "");
        if (isOver) mResult->SetColor(results[round->Result].color);
        mGlow->SetActive(isNext);
    }

private:
    void OnBind(Binder& node) override {
        node("Bg", mBackground)("Round", mRound)("ServerId", mServer)("Time", mTime)("Victory", mResult);
        node("Effect_BtnGlossyLight", mGlow);
    }

    Ref<Node> mBackground, mGlow;
    Ref<StyledText> mRound, mServer, mTime, mResult;
};

// Highlights the next round.
class NationalWarScheduleView : public UIItem {
public:
    void ShowRounds(const RefList<NationalWarScheduleModel::CellModel>& rounds) {
        using Round = NationalWarScheduleModel::CellModel;
        // Takes the first round without a result, in the order of the list. When all are fought,
        // next is null and no row glows.
        const auto found = std::ranges::find(rounds, Round::NotFought, &Round::Result);
        const auto next = found == rounds.end() ? nullptr : found->Raw();
        ShowRows<NationalWarScheduleCell>(mRounds, rounds, [next](NationalWarScheduleCell& row, const auto& round) {
            row.Binding(round, round.Raw() == next);
        });
    }

private:
    void OnBind(Binder& node) override { node("mInfoList", mRounds); }

    Ref<TableView> mRounds;
};

}  // namespace

ActivityNationalWarView::ActivityNationalWarView() : mActivity(GetActivity<ActivityNationalWarThrone>()) {}

void ActivityNationalWarView::OnBind(Binder& node) {
    node("mNodeTime", mTimeLeft)("FirstTab", mFirstTab)("SecondTab", mSecondTab);
    node("ScrollView", mScrollView)("ScrollView/Viewport/Content", mContent)("RankContent", mRankPage);
}

// The order matters: the tab's names are set before its listener is attached, and the subscription
// stands before ShowFirstTab sends the first request, so that its reply finds the page listening.
void ActivityNationalWarView::OnInitializeComponent() {
    mTimeLeft->SetGameActivity(mActivity);
    mFirstTab->InitTabs({Lang::GetString("national_war_tab_war"), Lang::GetString("national_war_tab_players"),
                         Lang::GetString("national_war_tab_kingdoms")});
    mFirstTab->onTabChanged.AddListener({this, &ActivityNationalWarView::ShowFirstTab});
    mSecondTab->onTabChanged.AddListener({this, &ActivityNationalWarView::RequestTab});
    mActivity->ModelChanged.Subscribe({this, &ActivityNationalWarView::Rebuild}).AddTo(Disposables());
    ShowFirstTab();
}

// ---- each tab asks for what it shows ----

void ActivityNationalWarView::ShowFirstTab() {
    const int32_t tab = mFirstTab->SelectedIndex();
    // For War the second bar is hidden and keeps its last choice. That doesn't matter, as both
    // RequestTab and Rebuild settle War without it.
    mSecondTab->SetActive(tab != War);
    if (tab == Players)  // "My points", and the ranking
        mSecondTab->InitTabs({Lang::GetString(163156), Lang::GetString("ranking_reward_text")});
    if (tab == Countries)  // "Rounds", "Ranking"
        mSecondTab->InitTabs({Lang::GetString("strongest_country_10"), Lang::GetString("strongest_country_11")});
    // Without the false, the listener could call RequestTab here and the line below would call it
    // again, so two requests would go out. Going back to Details keeps a Ranking chosen under the
    // other tab from carrying over.
    if (tab != War) mSecondTab->SetSelectTab(Details, /*sendCallback=*/false);
    RequestTab();
}

// The five conditions exclude one another, so one request goes out per choice. The page is emptied
// first and stays so until ModelChanged fires, so the last tab's items don't linger under the new
// one.
void ActivityNationalWarView::RequestTab() {
    const int32_t tab = mFirstTab->SelectedIndex();
    const bool isRanking = mSecondTab->SelectedIndex() == Ranking;
    Clear();
    if (tab == War) mActivity->SendMainViewCommand();
    if (tab == Players && !isRanking) mActivity->SendScoreInfoCommand();
    if (tab == Players && isRanking) mActivity->SendPlayerRankCommand();
    if (tab == Countries && !isRanking) mActivity->SendScheduleInfoCommand();
    if (tab == Countries && isRanking) mActivity->SendCountryRankCommand();
}

void ActivityNationalWarView::Clear() {
    RemoveSubitemsFromNode(mContent);
    RemoveSubitemsFromNode(mRankPage);
}

void ActivityNationalWarView::Rebuild() {
    const NationalWarModel& model = mActivity->Model;
    const int32_t tab = mFirstTab->SelectedIndex();
    const bool isRanking = mSecondTab->SelectedIndex() == Ranking, showsPoints = tab == Players && !isRanking;
    // Needed here as well as in RequestTab: a push can rebuild the page without a new choice, and
    // the items would pile up.
    Clear();
    mScrollView->SetActive(showsPoints);
    mRankPage->SetActive(!showsPoints);
    if (tab == War) return AddSubitemToNode<NationalWarStateView>(mRankPage)->Binding(mActivity);
    if (showsPoints) return ShowPoints();
    if (!isRanking)
        return AddSubitemToNode<NationalWarScheduleView>(mRankPage)->ShowRounds(model.ScheduleModel.ScheduleCellModels);
    // Both rankings have the same form, so one view draws them; the kingdoms differ in the score's
    // picture, which is set before ShowView.
    const NationalWarRankModel& ranks = tab == Players ? model.PlayerRankModel : model.CountryRankModel;
    const auto view = AddSubitemToNode<ActivityRankRewardPlayerView>(mRankPage);
    if (tab == Countries) view->Look.ScorePicName = "worldarena_score_icon";
    view->ShowView(ranks.SelfModel, ranks.FinalPlayerRewards);
}

void ActivityNationalWarView::ShowPoints() {
    const NationalWarScoreModel& points = mActivity->Model.ScoreModel;
    // Returns a callback that looks up the text only when the button is pressed. The key is kept
    // as a bare pointer, which suits the string literals passed here but would dangle for a
    // temporary string.
    const auto help = [](const char* key) { return [key] { GameHelpSpec::ShowHelpTips(Lang::GetString(key)); }; };
    const auto stages = AddSubitemToNode<ActivityScoreRewardView>(mContent);
    stages->InitActivityScoreRewardView(points.Rewards, points.CurScore);
    stages->SetDetailButtonCallback(help("strongest_country_62"));  // "What you have earned is sent to you when the..."
    // Two lists in step: the description at an index belongs to the score at the same index, so
    // each way adds to both.
    std::vector<std::string> descs, scores;
    for (const auto& way : points.ScoreModels) {
        descs.push_back(way->Desc);
        scores.push_back(std::to_string(way->Score));
    }
    const auto ways = AddSubitemToNode<ActivityEventView>(mContent);
    ways->SetData(descs, scores);
    ways->SetDetailButtonCallback(help("strongest_country_63"));  // "These points count at once."
}

}  // namespace NationalWar
