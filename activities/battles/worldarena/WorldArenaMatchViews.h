#pragma once
// The result of a world arena match, and the reports of all matches.

#include "activities/battles/worldarena/WorldArenaModels.h"
#include "ui/bars/UIActionBarBaseView.h"

namespace WorldArena {

// Closing it requests his standing, which announces a new rank.
class WorldArenaResultView : public UIAlertBody {
public:
    static void Open(const WorldArenaBattleModel& battleModel);
    static std::string GetResultIcon(bool win);

private:
    void OnBind(Binder& node) override;
    void OnDestroy() override;
    void SetData(const WorldArenaBattleModel& battle);
    enum Place { Left, Right };  // of the attacker, and of the defender
    void ShowSide(Place place, const PersionModel& player, const std::string& score);

    Ref<UIHotImage> mResult;
    Ref<StyledText> mTotalScore;
    std::vector<Ref<StyledText>> mServers, mNames, mScores;
    std::vector<Ref<UIPlayerHead>> mHeads;
    Ref<Node> mRounds;
};

class WorldArenaRankUpgradeView : public UIAlertBody {
public:
    static void Open(int32_t preRank, int32_t curRank);

private:
    void OnBind(Binder& node) override;

    Ref<StyledText> mDescription;
    std::vector<Ref<UIHotImage>> mIcons;
    Ref<Node> mGlow;
};

class WorldArenaPkMailListView : public UIActionBarBaseView {
public:
    static void Open();

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();

    Ref<TableView> mReports;
    Ref<Node> mNoReports;
};

}  // namespace WorldArena
