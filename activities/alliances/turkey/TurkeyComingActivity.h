#pragma once
// "Turkeys": an alliance starts this event at a difficulty of its choice. Turkeys then come in waves, which its
// members' watchtowers show, and fighting them earns points.

#include "activities/common/ranks/RankModels.h"
#include "activities/framework/GameActivity.h"
#include "engine/core/OrderedMap.h"

namespace TurkeyComing {

class TurkeyComingDataCom : public ActivityInfo {
public:
    OrderedMap<int32_t, int32_t> TypeList;  // difficulties, with the level that each needs

    void ParseFrom(const SFSObject& data) override;
};

// The event as the alliance has started it.
struct ChooseModel {
    bool IsOpen = false;
    int32_t DifficultyLevel = 0;
    int32_t AttackTimes = 0, MaxWave = 0;  // waves so far, and in total
    int32_t NextAttackTime = 0;            // world seconds; after the last wave: when it is over
    int64_t LocationId = 0;                // of their hen house

    bool IsOver() const;
    void ParseData(const SFSObject& data);  // missing fields keep their values
};

struct SelfPointWaveRewardModel {
    int32_t NeedSelfScore = 0, NeedAllianceScore = 0;
    ItemPresenterInfoList TotalRankRewardModels;  // of this stage
};
struct SelfPointModel {
    int64_t SelfScore = 0, AllianceScore = 0;
    std::vector<SelfPointWaveRewardModel> SelfPointWaveRewardModels;

    void ParseData(const SFSObject& data);
};

class TurkeyComingActivity : public GameActivity<TurkeyComingDataCom> {
public:
    using GameActivity::GameActivity;

    ::TurkeyComing::ChooseModel ChooseModel;
    ::TurkeyComing::SelfPointModel SelfPointModel;
    // Despite their names, both rank the whole event.
    PlayerRankModels PlayerDayModels{"rankReward"};
    AllianceRankModels AllianceWeekModels{"alRankReward"};
    Subject<> Changed;  // any of these

    void SendOpenCommand(int32_t difficulty, Callback<> callback);  // starts the event for his alliance
    void SendInfoCommand(Callback<> callback = nullptr);
    void SendSelfPointCommand();
    void SendSelfRankCommand();
    void SendAlRankCommand();

    bool CanShow() override { return State() == EnumActivityState::PendingStart || State() == EnumActivityState::Open; }
    std::string GetTipStr() override;
    EnumPageAtEnd PageAtEnd() const override { return EnumPageAtEnd::Closes; }
    void OnParseActivityInfoData(const SFSObject& data) override;
    void OnRenewInfoData(const SFSObject& element, const SFSObject&) override { TakeChoice(element); }
    bool HearsBulbPush() const override { return false; }  // only the login's data light its dot
    void OnAddPushCommandHandler() override;

private:
    void TakeChoice(const SFSObject& data);
    Callback<SFSObject> TakeChoiceThen(Callback<> callback);
    template <class Ranks>
    void RequestRanks(const char* command, Ranks& ranks);
};

struct TurkeyComingSpec {
    static std::string GetModeNameByType(int32_t type);  // empty for one that this client doesn't know
};

// ---- for the watchtower ----
ChooseModel CurrentChoice();  // not open without the event, or after its end
void SendInfoCommand();       // unless a request is under way: the page's countdown asks at the same moment

}  // namespace TurkeyComing
