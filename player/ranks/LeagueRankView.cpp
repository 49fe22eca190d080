/*
 * Shows the league on two pages, the group's places and the rules, and counts down to the next
 * change. SetData() stores the league, sets the clock and redraws the selected page; changing tabs
 * redraws from the same stored league. A cell keeps the place it was last bound to, and its tap
 * handlers read that place when they run. Until the first SetData() the pages have no data, and
 * the player's own row stays hidden.
 */
#include "player/ranks/LeagueRankView.h"

#include <cmath>

#include "app/specs/SmallSpecs.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "config/general/EventTables.h"
#include "config/types/GuideTarget.h"
#include "engine/math/Round.h"
#include "engine/text/Parse.h"
#include "player/profile/PlayerInfoBtnView.h"
#include "player/ranks/RankSystem.h"
#include "ui/ViewParts.h"
#include "ui/effects/AdvancedImage.h"
#include "ui/richtext/AsTyped.h"
#include "ui/windows/RewardLists.h"
#include "worldmap/core/WorldMapSpec.h"

namespace {

std::string StageName(int32_t stage) { return Lang::GetString(Format("newrank_rankName{0}", stage)); }
Ptr<Sprite> StageIcon(int32_t stage) { return SpriteCollectionManager::GetSprite(Format("LeagueRankIcon{0}", stage)); }

}  // namespace

class LeagueRankCell : public UIItem {
public:
    // Serves the rows of the list as well as the player's own row. Only a held place gets
    // ShowPlayer(), since UserInfoModel may be null on the others.
    void Binding(const Ref<LeagueRankCellModel>& place) {
        mPlace = place;
        const int32_t rank = place->Rank;
        const bool isHeld = place->IsHeld();
        // Place 1 takes Alliance_Ranking2, place 3 takes Alliance_Ranking4, and places from 4 on,
        // or none, take Alliance_Ranking5.
        ShowSprite(mRankIcon, Format("Alliance_Ranking{0}", HasMedal(rank) ? rank + 1 : 5));  // 2 to 4 are the medals
        mRankText->SetText(PlaceText(rank));
        mBox->SetActive(!place->RewardList.empty());
        // From place 4 on the sprite is the same. A player without a place would get the first
        // box, but his own row then has no rewards, so the box is hidden.
        ShowSprite(mBox, Format("LeagueBox_{0}", std::clamp(rank, 1, 4)));
        mNoRank->SetActive(!isHeld);
        mPlayer->SetActive(isHeld);
        mScore->SetActive(isHeld);
        if (isHeld) ShowPlayer(*place->UserInfoModel);
    }

private:
    void OnBind(Binder& node) override {
        node("Rank/m_rankSpr", mRankIcon)("Rank/m_rankLbl", mRankText)("m_noRank", mNoRank);
        // Binding() shows this node only for a held place, so UserInfoModel is set when it is
        // tapped.
        node("Player", mPlayer, [this] {
            const LeagueRankPlayerModel& player = *mPlace->UserInfoModel;
            PlayerInfoBtnView::Open(player.Name, player.Uid);
        });
        node("Player/PlayerHead", mPlayerHead)("Player/m_userName", mUserName);
        node("Score", mScore)("Score/m_sprIcon", mStageIcon)("Score/m_sprChange", mStageChange);
        node("Score/m_scoreLbl", mScoreText);
        node("m_sprBox", mBox,
             [this] { RewardListCommon::Open(Lang::GetString(Lang::RewardsInside), mPlace->RewardList); });
    }

    static bool HasMedal(int32_t rank) { return rank >= 1 && rank <= 3; }
    static std::string PlaceText(int32_t rank) {
        if (HasMedal(rank)) return "";
        return rank == 0 ? "-" : std::to_string(rank);
    }

    static void ShowSprite(Ptr<AdvancedImage> image, const std::string& name) {
        image->SetSprite(SpriteCollectionManager::GetSprite(name));
    }

    // Also shows the stage to which that player will move.
    void ShowPlayer(const LeagueRankPlayerModel& player) {
        // From stage 3, a player with StageChange 1 gets the icon of stage 4. The clamp keeps the
        // name within the seven icons even if the provider gives 0.
        const int32_t stage = Systems().Rank()->DataProvider->GetCurLeagueStage() + player.StageChange;
        mScoreText->SetText(Format("{0:N0}", player.Score));
        mStageIcon->SetSprite(StageIcon(std::clamp(stage, 1, LeagueRankViewModel::Stages)));
        mStageChange->SetActive(player.StageChange != 0);
        if (player.StageChange != 0)
            ShowSprite(mStageChange, player.StageChange > 0 ? "LeagueRankUP" : "LeagueRankDOWN");
        mPlayerHead->SetPlayerInfo(player.Uid, player.PicVer);
        mUserName->SetText(AsTyped(WorldMapSpec::GetFormattedPlayerNameFlat(player.Abbr, player.Name, player.Sid)));
    }

    Ref<LeagueRankCellModel> mPlace;
    Ref<AdvancedImage> mRankIcon, mBox, mStageIcon, mStageChange;
    Ref<StyledText> mRankText, mUserName, mScoreText;
    Ref<Node> mNoRank, mPlayer, mScore;
    Ref<UIPlayerHead> mPlayerHead;
};

namespace {

// A way to earn points, and how many it gives.
class ActivityScoreRuleCell : public UIItem {
public:
    struct Rule {
        Ptr<const ScoreConfigLine> Row;
        int32_t Amount;
    };

    // "id:value:divisor", with the quotient rounded. Skips malformed entries.
    static std::vector<Rule> Parse(const std::string& text) {
        std::vector<Rule> rules;
        for (const std::string_view entry : Split(text, '|')) {
            const auto fields = Split(entry, ':');
            if (fields.size() < 3) continue;
            const auto row = ScoreConfig::GetDataById(NumberOrZero(fields[0]));
            const float value = NumberOrZero<float>(fields[1]), by = NumberOrZero<float>(fields[2]);
            // Value 25 with divisor 2 gives 12.5, and floor(13.0) is 13, so halves go up. A
            // divisor of 0, or one that isn't a number, drops the entry, as does an id without a
            // config row.
            if (row && by != 0) rules.push_back({row, Truncate32(std::floor(value / by + 0.5f))});
        }
        return rules;
    }

    void Binding(const Rule& rule, int32_t index) {
        mPoints->SetText(std::to_string(rule.Row->Points));
        mName->SetText(Lang::GetString(rule.Row->Name, rule.Amount));
        mStripe->SetActive(index % 2 == 0);
    }

private:
    void OnBind(Binder& node) override { node("mSpr9Bg", mStripe)("m_pointTxt", mPoints)("m_nameTxt", mName); }

    Ref<Node> mStripe;
    Ref<StyledText> mPoints, mName;
};

}  // namespace

void LeagueRankView::OnBind(Binder& node) {
    node("TabBar", mTabBar)("m_node1", mRanksPage)("m_node2", mRulesPage);
    node("m_node1/CurrentRankNode/m_icon", mIcon)("m_node1/CurrentRankNode/Texts/m_lblTip1", mStage);
    node("m_node1/CurrentRankNode/Texts/m_lblTip3", mSection);
    node("m_node1/CurrentRankNode/Texts/m_lblTip2", mTimeLeft);
    node("m_node1/m_nodeRank", mPlaces)("m_node1/m_noPlayer", mNoPlayer)("m_node1/m_playerInfo", mOwnPlace);
    node("m_node2/m_lblRule", mRuleText)("m_node2/mNodeList", mRuleRows);
    // ShowStageRewards() gets the button's index from 0, so index 0 is stage 1.
    node("m_node2/Stages/Stage{0}/m_btn", mStages, LeagueRankViewModel::Stages, &LeagueRankView::ShowStageRewards);
    node("m_node2/Stages/Stage{0}/m_lbl", mStageNames, LeagueRankViewModel::Stages);
    node("m_node2/Stages/Stage{0}/m_lblCurRank", mOwnMarks, LeagueRankViewModel::Stages);
}

// Runs before OnInitializeComponent(), and needs the tabs.
void LeagueRankView::OnInitGuideObjIdentify() {
    // The tabs are made here because the next statement looks up a tab's text node. Their order
    // must match Page: Ranks first, then Rules.
    mTabBar->InitTabs({Lang::GetString("rank_league_group"), Lang::GetString("rank_league_rules")});
    mGuide.AddIdentify(mTabBar->GetTabTextComponent(Rules)->GetNode()->Parent(),
                       {Idientify_Index_Enum::Subtab_51006000});
}

void LeagueRankView::OnInitializeComponent() {
    mTabBar->onTabChanged.AddListener({this, &LeagueRankView::ShowPage});
    for (int32_t i = 0; i < LeagueRankViewModel::Stages; ++i) {
        mStageNames[i]->SetText(StageName(i + 1));
        mStages[i]->SetSprite(StageIcon(i + 1));
    }
    // The tabs were made before the listener was added, so the first page is set by hand. Without
    // data this only switches the pages and hides the own row.
    ShowPage(Ranks);
}

// The league must not be null, since ShowTime() reads it at once. Call this again after each new
// reply: the clock and the rows don't follow changes in the model by themselves.
void LeagueRankView::SetData(const Ref<LeagueRankViewModel>& league) {
    mLeague = league;
    ShowTime();
    ShowPage(mTabBar->SelectedIndex());  // he stays where he is
}

void LeagueRankView::BackToFirstTab() {
    if (mTabBar->SelectedIndex() != Ranks) mTabBar->Select(Ranks, /*force=*/true);
}

void LeagueRankView::ShowPage(int32_t page) {
    mRanksPage->SetActive(page == Ranks);
    mRulesPage->SetActive(page == Rules);
    // The own row isn't bound to a place yet, and its tap handlers would read a null mPlace.
    if (!mLeague) return mOwnPlace->SetActive(false);
    if (page == Ranks)
        ShowRanks();
    else
        ShowRules();
}

// Counts down to the section's closing phase, then to its end. The league changes at both.
void LeagueRankView::ShowTime() {
    // With CountDown 1000 and CountDownEnd 1600, the label counts to 1000 before that moment, and
    // from then on to 1600. After 1600 the end stays its target, with the first phase's text
    // again.
    const bool isClosing = TimeHelper::GetWorldTimestampInSec() >= mLeague->CountDown;
    // Once it is over, 0 seconds stand there until new data come.
    const bool isOver = TimeHelper::GetWorldTimestampInSec() >= mLeague->CountDownEnd;
    mTimeLeft->Pattern =
        isClosing && !isOver ? Lang::GetString(Lang::StartsIn) : Lang::GetString("newrank_time") + "{0}";
    mTimeLeft->Write = &TimeSpec::SecondsToTimeString;
    // OnTimeUp is handed over with each target, so the owner should set it before calling
    // SetData().
    mTimeLeft->AskAt(isClosing ? mLeague->CountDownEnd : mLeague->CountDown, OnTimeUp);
}

void LeagueRankView::ShowRanks() {
    mIcon->SetSprite(StageIcon(mLeague->CurStage));
    mStage->SetText(StageName(mLeague->CurStage));
    // "Section {0} of {1}"
    mSection->SetText(Lang::GetString(165039, mLeague->CurSection, mLeague->TotalSection));
    ShowRows<LeagueRankCell>(mPlaces, mLeague->CellModelList);
    mNoPlayer->SetActive(mLeague->CellModelList.empty());
    // The own row belongs to the running phase only. The time is checked when the page is drawn,
    // so the row goes at the next redraw after CountDown, not at that very second.
    const bool isRunning = TimeHelper::GetWorldTimestampInSec() < mLeague->CountDown;
    mOwnPlace->SetActive(isRunning);
    if (isRunning) mOwnPlace->Binding(mLeague->SelfLeagueRankInfo);
}

void LeagueRankView::ShowRules() {
    // KeepRank is kept as the server sends it, but here it names a text: without the clamp, 0
    // would ask for newrank_rankName0.
    mRuleText->SetText(Lang::GetString("newrank_rank", mLeague->TopRank, mLeague->BottomRank,
                                       StageName(std::clamp(mLeague->KeepRank, 1, LeagueRankViewModel::Stages))));
    // While CurStage is still 0, no stage is marked.
    for (int32_t i = 0; i < LeagueRankViewModel::Stages; ++i) mOwnMarks[i]->SetActive(mLeague->CurStage == i + 1);
    ShowRows<ActivityScoreRuleCell>(mRuleRows, ActivityScoreRuleCell::Parse(mLeague->Rule));
}

void LeagueRankView::ShowStageRewards(int32_t index) {
    if (!mLeague) return;
    RewardListCommon::Open(StageName(index + 1), mLeague->RewardMap.Get(index + 1));
}
