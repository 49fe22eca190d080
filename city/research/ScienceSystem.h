#pragma once
// The player's research: the common tree of stages and classes, and the precision groups.

#include "app/KelBaseSystem.h"
#include "city/research/ScienceModel.h"
#include "config/types/GameEffect.h"
#include "engine/reactive/Subject.h"

class CommonScienceDataProvider;
class PrecisionScienceDataProvider;
class ScienceController;
class ScienceSystem;

// Despite its name it also sends the requests whose replies it applies.
class ScienceDataParser : public KelSystemController<ScienceSystem> {
public:
    using KelSystemController::KelSystemController;

    void RequestScienceDataInitCmd();
    void RequestScienceResearchCmd(int32_t scienceID, int32_t gold);  // in a queue; `gold` pays for missing resources
    void RequestScienceDirectlyCmd(int32_t scienceID, int32_t gold);  // at once
    void RequestScienceDirectlyUsePoint(int32_t scienceID);
    // Asks for the new level once the research's time has passed.
    void RequestScienceUpgradeCmd(const std::string& scienceID, const std::string& queueUuid, bool asksAgain = true);

    void ParseScienceDataFromCmd(const SFSObject& reply);  // a research has ended

private:
    void OnAllResearch(const SFSObject& reply);
    void OnResearchBegun(const SFSObject& reply);
    void OnResearchBought(const SFSObject& reply);
    void TakePayment(const SFSObject& reply);
    void ReplaceModels(const SFSObject& reply, int32_t endedId);
};

// The sum of all researches' values for an effect, for views that list where a value comes from.
class ScienceBuffController : public KelSystemController<ScienceSystem> {
public:
    using KelSystemController::KelSystemController;

    float GetBuffValue(GameEffect effect) const;
};

class ScienceSystem : public KelBaseSystem {
public:
    explicit ScienceSystem(KelSystemManager& manager);

    ScienceDataParser& DataParser() { return *mDataParser; }
    CommonScienceDataProvider& CommonDataProvider() { return *mCommonDataProvider; }
    PrecisionScienceDataProvider& PrecisionDataProvider() { return *mPrecisionDataProvider; }
    ScienceController& Controller() { return *mController; }
    ScienceBuffController& BuffController() { return *mBuffController; }

    ScienceModelCollection ScienceCollectionData;  // empty until a second after the login

    // Despite their names, these are what the observers subscribe to.
    Subject<> ScienceCollectionDataObserver;                 // the models were replaced, or a queue has ended
    Subject<Ptr<ScienceModel>> ScienceModelChangedObserver;  // a research has begun or ended
    void NotifyDataChanged() { ScienceCollectionDataObserver.OnNext(); }
    void NotifyScienceModelChanged(Ptr<ScienceModel> model) { ScienceModelChangedObserver.OnNext(model); }

    // Whether it waits for the server to end it. Until then nobody may pay for it again.
    void MarkEnding(const std::string& scienceId, bool isEnding);

    bool NewScienceSwitch = false;               // nothing sets it; not the same as the server's NewScience_Switch
    bool IsRetiredClass(int32_t classId) const;  // only with that switch; our tables have none of them

    int32_t GetScienceLevel(int32_t scienceID) const;  // 0 if unknown
    std::string GetScienceName(int32_t scienceID) const;

    void ShowContainsTargetScienceListView(int32_t scienceID);
    void StartGuideScienceResearch();  // called when the institute has been built

    void OnAllSystemsLoaded() override;
    bool OnInitialize(const SFSObject* data) override;
    void OnAllSystemsInitialized() override;

private:
    Ref<ScienceDataParser> mDataParser;
    Ref<CommonScienceDataProvider> mCommonDataProvider;
    Ref<PrecisionScienceDataProvider> mPrecisionDataProvider;
    Ref<ScienceController> mController;
    Ref<ScienceBuffController> mBuffController;
};
