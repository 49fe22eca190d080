#pragma once
// The tutorial. Its executive makes one section current, the section chains its steps, and each step runs the process
// of its kind (processes/). The rest of the game asks GuideProvider.

#include "progression/tutorial/QuestJumperController.h"
#include "progression/tutorial/core/ChapterSection.h"
#include "progression/tutorial/core/GuideController.h"
#include "progression/tutorial/core/GuideExecutiveProperty.h"

class GuideView;
class SFSCommand;
class UIView;
class VideoPlayerController;

class GuideSystem : public KelBaseSystem {
    // Stands first, as `Own` fills it while the references below are initialised. The controllers can be asked after
    // the unloading, too.
    RefList<Counted> mControllers;

public:
    // Seconds that a march takes during the lessons about marches. Formations have a constant of their own for that.
    static constexpr int32_t MarchTimeInGuide = 3;

    explicit GuideSystem(KelSystemManager& manager);

    GuideController& Controller;
    GuideExecutiveProperty& GuideExecutive;
    ::ChapterSectionController& ChapterSectionController;
    ::QuestJumperController QuestJumperController;
    Ref<::GuideView> GuideView;     // the one shown last
    Ref<UIView> CustomEvtStepView;  // what a step has laid over a view to explain it
    Ref<VideoPlayerController> VideoController;

    void SartGuideExecutive() { GuideExecutive.StartGuide(); }
    void InitVideoController(const std::string& videoName);  // nothing calls it

    bool IsInGuideProcess() const { return GuideExecutive.CurrentSection != nullptr; }
    bool IsInGuideProcess(Section_Index_Enum index) const {
        return IsInGuideProcess() && GetCurrentGuideType() == index;
    }
    bool IsMarchingInGuide() const;
    Section_Index_Enum GetCurrentGuideType() const;
    int32_t GetCurrentStepId() const;  // 0 also while a section waits to begin
    void ForceGoNextStep();

    // ---- In the short campaign, his requests wait here until his first minutes are over ----
    bool HookCommand(const Ref<SFSCommand>& command);  // true: the command waits here
    void HandleAllHookCommands();

    void OnLoaded() override;
    void OnPreReLogin() override { GuideExecutive.Abandon(); }
    void OnAboutToDismissNonPermanentSystems() override { GuideExecutive.Abandon(); }
    void OnUnloaded() override;

private:
    template <class T>
    T& Own();

    RefList<SFSCommand> mHeldCommands;
};
