#pragma once
// Each plane's research tree, paid with points from training. The skills of the book (player/bigbook/) are stored with
// it. Some researches are skills that the player activates.

#include "airforce/core/AirforceTypes.h"
#include "app/KelBaseSystem.h"
#include "config/combat/PlaneTables.h"
#include "engine/reactive/ReactiveProperty.h"

class AirforceSystem;
class IUpgradeCondition;
class SFSArray;

struct AfScienceModel : Counted {
    explicit AfScienceModel(const Air_Force_ScienceConfigLine& config) : Config(&config), ItemId(config.Id) {}

    const Ptr<const Air_Force_ScienceConfigLine> Config;
    const int32_t ItemId;
    int32_t Level = 0;
    std::string Para1, Para2, NextPara2, MaxLv;  // its effect, the value now and at the next level
    GameEffect Effect{};
    int32_t BaseEffectValue = 0;  // Para2 as a number
    // What a complete series of equipment adds (AirplaneInfo::SpecialValueOf); for two skills a percentage of the base
    // (PlaneEffects.cpp).
    int32_t SpecialEffectValue = 0;
    std::string ScienceCondition, BuildCondition;  // sums of an id and a level, separated by ";"
    int32_t BigBookNeedResCount = 0;
    ReactiveProperty<bool> RefreshModel;  // notifies after each parse

    // ---- of an active skill; times are seconds, and -1 is no limit ----
    int32_t Cd = 0, CdEndTime = 0;       // its cooldown
    int32_t EEndTime = 0, ELeftNum = 0;  // when its effect ends, and how often it still works
    int32_t Lv = 0;                      // Level again, in the data of active skills; only Unlock depends on it
    std::string Pid;                     // its plane's id
    bool Unlock = false;

    void ParseNormalFrom(const SFSObject& data);
    void ParseActiveScienceFrom(const SFSObject& data);
    void ParseFromMailData(const SFSObject& data);

    int32_t EffectValue() const { return BaseEffectValue + SpecialEffectValue; }
    bool IsTakingEffect() const;
    int32_t GetCondition() const;  // how many earlier researches are missing
    bool CanResearch() const;      // its first level; points aren't checked
};

// One line of a tree of research.
struct AfTechLineInfo {
    int32_t LineIndex = 0;
    std::vector<int32_t> ScienceIdList;
    void AddScienceId(int32_t id) { ScienceIdList.push_back(id); }
};

class AfScienceDataProvider : public KelSystemController<AirforceSystem> {
public:
    using KelSystemController::KelSystemController;

    OrderedMap<int32_t, Ref<AfScienceModel>> AllSciences;
    std::vector<int32_t> ListActiveSkills;  // his own skills first
    OrderedMap<GameEffect, int32_t> EffectToSkillMap;
    OrderedMap<int32_t, int32_t> AirScienceNeeds;       // points for the next research, by plane
    ReactiveProperty<int32_t> AirforceChance;           // trainings left
    ReactiveProperty<double> AirforceTrainTime;         // seconds until there are more
    int32_t CollectTimes = 0, AirForceScienceNeed = 0;  // nothing reads them

    void LoadDataFromConfig();
    void ParserAirforceTrainTime(const SFSObject& data);
    void TickAirforceTrainTime();

    void RequestAirForceScience();
    void RequestBigBookSkillData();
    void ParseFrom(const SFSObject& data);   // all data
    void UpdateData(const SFSObject& data);  // only changes
    void UpdateEffectSkill(const SFSObject& skill);

    Ptr<AfScienceModel> GetAfScienceModelById(int32_t id) const { return AllSciences.Get(id); }
    RefList<IUpgradeCondition> GetScienceUpConditionList(const AfScienceModel& science) const;  // those unmet first

private:
    void ReadActiveSkills(const SFSArray& skills);
    void AddLockedActiveSkills();
    Ref<IUpgradeCondition> PointsCondition(const AfScienceModel& science) const;

    double mAirforceTrainTimestamp = 0;  // when there are more trainings, in milliseconds
};
