#pragma once
// "Balloon Range", a game of timing: a marker sweeps along a bar, and each shot while it is in the window pops a
// balloon. The server grades the score. Games beyond the free ones cost gold.

#include "activities/framework/GameActivity.h"

namespace ShootBallon {

// How fast the marker is, and how wide the window.
struct ActivityShootBallonDifficultyModel : ISFSModel {
    int32_t Index = 0;
    double Time = 0;   // seconds from end to end
    double Range = 0;  // the window's share of the bar

    void ParseFrom(const SFSObject& data) override;
};

struct ActivityShootBallonScoreModel : ISFSModel {
    int32_t Index = 0;            // the grade, 1 to 5
    int32_t Least = 0, Most = 0;  // -1: no upper bound
    ItemPresenterInfoList RwdList;

    void ParseFrom(const SFSObject& data) override;
    std::string ScoreRange() const;
};

class ActivityShootBallon : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;

    static std::string GetScoreString(int32_t grade);
    static std::string GetScoreIcon(int32_t grade);  // none for the lowest

    int32_t AttackedCount = 0;  // games that he has begun
    // Free games in all, seconds of a game, and gold for a further one.
    int32_t FreeCount = 0, TimeOnceRound = 0, Price = 0;
    int64_t NextFreeRefreshTime = 0;                               // world milliseconds; 0: never
    RefList<ActivityShootBallonScoreModel> ScoreModels;            // the best first
    RefList<ActivityShootBallonDifficultyModel> DifficultyModels;  // the easiest first
    Subject<> PanelChanged;

    // Free games that are left.
    int32_t HasFreeCount() const { return std::max(FreeCount - AttackedCount, 0); }

    void CmdGetPanel();
    void CmdAttack(Callback<> whenBegun);  // begins a game
    // Sends the score of a game that has ended, or that he left: then `handleRwd` is false, and he is paid when he
    // comes back to the page. `whenOver` is called however the request ends.
    void CmdGameOver(int32_t score, bool handleRwd, Callback<> whenOver = nullptr);

    std::string GetTipStr() override;

private:
    void OnData(const SFSObject& reply);
    void ShowResult(const SFSObject& result);
    void RefreshRedPoint() { Info.Bulb.SetValue(HasFreeCount() > 0); }
};

}  // namespace ShootBallon
