#pragma once
// Guides the player through the views where a chapter's task is done. Each view asks whether it is the next step,
// points at what the step names, and reports that: see ChapterStep.h.

#include "app/KelBaseSystem.h"
#include "config/general/QuestTables.h"

class GuideSystem;

struct ChapterSectionMessage {
    std::string Target;  // its name
    int32_t Data = 0;    // the Id of the group
};

class ChapterSectionProperty {
public:
    Ptr<const Chapter_Section_GroupConfigLine> Group;  // none while none runs
    Ptr<const Chapter_Section_StepConfigLine> StepData;
    int32_t Selectid = 0;  // the hero, plane or robot that it is about

    void StartStep(int32_t groupId, int32_t selectId);
    bool CheckSection(std::string_view curSection) const;
    void Publish(std::string message) const;
    void NextStep();
    void ClearStep() { Group = nullptr; }

private:
    std::vector<const Chapter_Section_StepConfigLine*> mSteps;  // by id
};

class ChapterSectionController : public KelSystemController<GuideSystem> {
public:
    using KelSystemController::KelSystemController;
    ChapterSectionProperty SectionProperty;

private:
    void OnLoaded() override;
    void OnMessage(const ChapterSectionMessage& message);
};
