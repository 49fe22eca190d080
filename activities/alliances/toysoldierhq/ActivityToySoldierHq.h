#pragma once
// "Toy Soldiers' Headquarters": each alliance declares war on one of ten buildings, and later its members fight for it
// on a battlefield of their own (see ToySoldierDataProvider).

#include "activities/framework/GameActivity.h"

namespace ToySoldierHq {

enum class Phase { SignIn, Waiting, Fight, Ended };

struct BuildingModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    ItemPresenterInfoList GeneralRwd, MemberRwd;  // of the leader whose alliance takes it, and of each member
    std::string Winner;                           // as it was typed; empty: nobody yet
};

struct ScoreGoalModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    int32_t Score = 0;
    ItemPresenterInfoList Rwds;
};

class ActivityToySoldierHq : public GameActivity<SkinActivityInfoV2> {
public:
    using GameActivity::GameActivity;
    static constexpr int32_t BuildingCount = 10;

    int32_t FightBuildingId = -1;  // the one his alliance has declared war on, from 1; -1: none yet, 0: not known
    int64_t SignInTime = 0, FightStartTime = 0, FightEndTime = 0;  // world seconds; the first ends the declarations
    int32_t MinMemberCount = 0;                                    // of an alliance that declares war
    int64_t MinAlliancePower = 0;
    RefList<BuildingModel> Buildings;
    int64_t PlayerScore = 0;
    RefList<ScoreGoalModel> PlayerGoals;
    Subject<> ViewDataChanged;

    Phase GetPhase() const;
    void GetViewData();  // requests all of the above
    void DeclareWar(int32_t buildingId);
    void RequestAlliances(int32_t buildingId, Callback<SFSObject> onAlliances);  // those that have declared war on it
    void GotoFight();

    // A building's name and its level, "III" to "I", by its place in `Buildings`.
    static std::string GetNames(int32_t index);
    static std::string GetLevels(int32_t index);

    std::string GetTipStr() override;

private:
    void ParseViewData(const SFSObject& data);

    // Numbers for the event's rules.
    int32_t mPowerForPoint = 0;   // that he has to beat for one point
    int32_t mPointsForShare = 0;  // that he needs for the rewards of the building
    int32_t mRestSeconds = 0;     // of his troops, before they leave a point of the battlefield
};

}  // namespace ToySoldierHq
