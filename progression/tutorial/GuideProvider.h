#pragma once
// Whether the player is being taught. Much of the game keeps still meanwhile.

#include "app/KelBaseSystem.h"
#include "config/GuideTables.h"
#include "config/QuestTables.h"
#include "engine/core/Unbuilt.h"
#include "engine/reactive/ReactiveProperty.h"
#include "progression/tutorial/GuideExecutiveProperty.h"
#include "progression/tutorial/QuestJumperController.h"

class GuideSystem : public KelBaseSystem {
public:
    explicit GuideSystem(KelSystemManager& manager) : KelBaseSystem(manager) {}

    GuideExecutiveProperty GuideExecutive;
    void SartGuideExecutive() { Unbuilt(); }

    int32_t CurrentGuideType = 0, CurrentStepId = 0;  // 0: no section runs
    void ForceGoNextStep() { Unbuilt(); }
    struct {
        void OnPushInit(const SFSObject& user) { Unbuilt(); }
        void SaveIdToLocal(int32_t stepId) { Unbuilt(); }
    } Controller;
    struct {
        struct {
            Ptr<const Chapter_Section_StepConfigLine> StepData;
            int32_t Selectid = 0;
            bool CheckSection(std::string_view section) const { return Unbuilt(); }
            void Publish(std::string message) const { Unbuilt(); }
            void StartStep(int32_t groupId, int32_t selectId) { Unbuilt(); }
        } SectionProperty;
    } ChapterSectionController;
    ::QuestJumperController QuestJumperController;
    ReactiveProperty<Section_Index_Enum> CurrentSectionObservable;
};

namespace GuideProvider {

constexpr int32_t FIRST_STEP_ID = 3070700;

bool IsInTutorial();            // a section runs
bool IsNewerBegin();            // the account's first login
bool IsInNewer();               // the beginner's first minutes, which the client plays by itself
bool IsRTSUnlockInPQ4Switch();  // the campaign is open
void BeginGuideInNewer();
void EndGuideInNewer();  // with the first login
inline void HandleNewerEnd() { Unbuilt(); }
void StopTutorial();  // if it runs: the player logs in again

}  // namespace GuideProvider
