/*
 * Declares a view with two pages that share one stored league, which its owner replaces through
 * SetData() and is told to request again through OnTimeUp.
 */
#pragma once
// The league: the player's group, and what its seven stages bring.

#include "player/ranks/LeagueRankModels.h"
#include "ui/core/UIObject.h"

class LeagueRankCell;

class LeagueRankView : public UIItem {
public:
    Callback<> OnTimeUp;  // the league has changed: it must be requested again
    void SetData(const Ref<LeagueRankViewModel>& league);
    void BackToFirstTab();

private:
    // The values are the tabs' indexes, which ShowPage() receives.
    enum Page : int32_t { Ranks, Rules };

    void OnBind(Binder& node) override;
    void OnInitGuideObjIdentify() override;
    void OnInitializeComponent() override;
    void ShowPage(int32_t page);
    void ShowTime();
    void ShowRanks();
    void ShowRules();
    void ShowStageRewards(int32_t index);

    // Null until the first SetData().
    Ref<LeagueRankViewModel> mLeague;
    Ref<StyledTabView> mTabBar;
    Ref<Node> mRanksPage, mRulesPage, mNoPlayer;
    Ref<AdvancedImage> mIcon;
    Ref<StyledText> mStage, mSection, mRuleText;
    Ref<CountdownLabel> mTimeLeft;
    Ref<TableView> mPlaces, mRuleRows;
    // Bound apart from the rows in mPlaces, to the league's SelfLeagueRankInfo.
    Ref<LeagueRankCell> mOwnPlace;
    std::vector<Ref<StyledText>> mStageNames;
    std::vector<Ref<AdvancedImage>> mStages;
    std::vector<Ref<Node>> mOwnMarks;
};
