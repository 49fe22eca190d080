#pragma once
// The alliance's research, the conditions for the next levels, and the effects on members.

#include "alliance/cooperation/AllianceScienceModel.h"
#include "app/KelBaseSystem.h"
#include "city/research/ScienceConditionData.h"
#include "effects/EffectProviders.h"
#include "engine/reactive/Subject.h"

class AllianceSystem;

// A row of a tab's tree.
struct AllianceScienceItemData {
    float PosY = 0;
    RefList<AllianceScienceModel> ScienceList;
};

// What the page of a science shows: now, and at the next level.
struct AllianceScienceUpViewData {
    struct Change {
        std::string Now, Next;
    };
    Ref<AllianceScienceModel> Model;
    std::string ScienceName, ScienceDesc, EffectName, DeployType;
    Change Effect, MaxNum, Range, Time;
};

class AllianceScienceDataProvider : public KelSystemController<AllianceSystem>, public ISystemEffectProviderInterface {
public:
    using KelSystemController::KelSystemController;

    int32_t AllSuperWeaponNowNum = 0, AllSuperWeaponMaxNum = 0;
    int32_t AllianceWeaponChargeLimit = 0;  // hours: a weapon with more left can't be charged
    RefList<AllianceScienceModel> AllianceSciences;
    std::vector<int32_t> AllianceScienceTypeList;  // the tabs
    static constexpr int32_t WeaponTab = 1;        // the index of the weapons' tab
    // Tells only of his own research. Pages follow MsgAllianceUpdate, which also comes when others have researched.
    Subject<Ref<AllianceScienceModel>> ScienceModelChangedObserver;

    void InitAllianceDataProvider();
    void ClearAllianceScience() { AllianceSciences.clear(); }
    void AddAllianceScienceModel(const Ref<AllianceScienceModel>& model) { AllianceSciences.push_back(model); }
    Ref<AllianceScienceModel> GetAllianceScienceModelByID(int32_t id) const;
    void NotifyScienceModelChanged(const Ref<AllianceScienceModel>& model) {
        ScienceModelChangedObserver.OnNext(model);
    }

    bool CheckScienceCondition(const AllianceScienceModel& model) const;
    bool CheckBuildingCondition(const AllianceScienceModel& model) const;
    bool CanResearch(const AllianceScienceModel& model) const;                               // stocks aren't checked
    std::vector<ScienceConditionData> GetScienceConditionDataList(int32_t scienceId) const;  // unmet ones first

    std::vector<AllianceScienceItemData> GetAllianceScienceItemDataList(int32_t tab) const;
    RefList<AllianceScienceModel> GetAllianceWeapons() const;
    std::optional<AllianceScienceUpViewData> GetAllianceScienceUpViewData(int32_t scienceId) const;
    static std::string GetScienceEffectName(int32_t effectId);

    std::string Name() const override { return "联盟科技"; }  // "Alliance research"
    EffectValue GetEffectValue(GameEffect effect, const AbsBuffParam* param) override;

private:
    void OnLoaded() override;
    RefList<AllianceScienceModel> SciencesOfTab(int32_t tab) const;
    double GetScienceEffectValue(GameEffect effect, bool withWeapons) const;
};
