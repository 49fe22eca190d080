#pragma once
// "Jigsaw", a game against the clock: three pictures of 36 pieces each. Missions count the games, and the ranking goes
// by time.

#include <map>

#include "activities/common/tasks/ActivityTask.h"
#include "activities/framework/GameActivity.h"

namespace Jigsaw {

struct ActivityQixiRewardModel : GameMissionModel {
    void Go() const override;  // to the game
};

class ActivityQixiPuzzle : public GameActivity<SkinActivityInfoV2> {
public:
    using GameActivity::GameActivity;
    static constexpr int32_t Pictures = 3;

    int32_t UsedCount = 0, TotalCount = 0;  // plays
    RefList<ActivityQixiRewardModel> Missions;
    Subject<> PanelChanged, MissionsChanged, GameAsked;

    bool HasRedPoint_Game() const { return UsedCount < TotalCount; }
    bool HasRedPoint_Reward() const;
    int32_t GetRecordTime(int32_t picture) const;  // seconds; 0: not solved yet
    int32_t FirstWithoutRecord() const;            // or the first picture

    void CmdGetPanel();
    void CmdStartPuzzle(int32_t picture, Callback<> whenStarted);
    void CmdEndPuzzle(int32_t picture, int32_t seconds, Callback<> whenOver);  // however the request ends
    void CmdGetRewardPanel();                                                  // requests Missions
    void CmdGetReward(const ActivityQixiRewardModel& mission);                 // claims it

    void OnAllSystemInitEnd() override;
    void RefreshPage() override { CmdGetRewardPanel(); }  // a finished game may complete a mission
    std::string GetTipStr() override;
    EnumPageAtEnd PageAtEnd() const override { return EnumPageAtEnd::TellsAndClosesAll; }

private:
    void ParsePanel(const SFSObject& reply);
    void OnMissions(const SFSObject& reply);
    void OnEnd(const SFSObject& reply);
    void RefreshRedPoint() { Info.Bulb.SetValue(HasRedPoint_Game() || HasRedPoint_Reward()); }

    std::map<int32_t, int32_t> mRecords;
};

}  // namespace Jigsaw
