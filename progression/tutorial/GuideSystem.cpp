/*
 * Creates the tutorial's controllers, derives the current section and step from the executive's
 * CurrentSection, and keeps commands back during the beginner's phase. Once loaded, the system has
 * its HookCommand set as the client agent's hook; what that accepts collects in mHeldCommands
 * until HandleAllHookCommands sends it in the order of arrival.
 */
#include "progression/tutorial/GuideSystem.h"

#include "battle/ForTheTutorial.h"
#include "battle/modes/plug/VideoPlayerController.h"
#include "net/SFSCommand.h"
#include "net/line/SFSClientAgent.h"
#include "progression/tutorial/GuideProvider.h"
#include "progression/tutorial/core/GuideStepProperty.h"
#include "progression/tutorial/views/GuideView.h"

template <class T>
T& GuideSystem::Own() {
    const Ref<T> controller = AddController<T>(this);
    // This reference keeps the controller alive, so the plain references that the constructor
    // binds stay valid as long as the system.
    mControllers.push_back(controller);
    return *controller;
}

GuideSystem::GuideSystem(KelSystemManager& manager)
    : KelBaseSystem(manager),
      Controller(Own<GuideController>()),
      GuideExecutive(Own<GuideExecutiveProperty>()),
      ChapterSectionController(Own<::ChapterSectionController>()) {}

void GuideSystem::OnLoaded() { SFSClientAgent::HookCommand() = {this, &GuideSystem::HookCommand}; }

void GuideSystem::OnUnloaded() {
    GuideExecutive.Abandon();
    if (const Ref<VideoPlayerController> video = std::exchange(VideoController, nullptr)) video->StopVideo();
}

void GuideSystem::InitVideoController(const std::string& videoName) {
    VideoController = Make<VideoPlayerController>(videoName);
}

bool GuideSystem::IsMarchingInGuide() const {
    return IsInGuideProcess(Section_Index_Enum::Section_Worldmap_Monster_1) ||
           IsInGuideProcess(Section_Index_Enum::Section_Worldmap_Resource_Gather);
}

Section_Index_Enum GuideSystem::GetCurrentGuideType() const {
    return IsInGuideProcess() ? GuideExecutive.CurrentSection->SectionType : Section_Index_Enum::None;
}

int32_t GuideSystem::GetCurrentStepId() const {
    Ptr<const Guide_Step_Line> step = IsInGuideProcess() ? GuideExecutive.CurrentSection->GuideStep->StepData : nullptr;
    return step ? step->Step_Id : 0;
}

void GuideSystem::ForceGoNextStep() {
    if (IsInGuideProcess()) GuideExecutive.CurrentSection->GuideStep->ForceGoNext();
}

bool GuideSystem::HookCommand(const Ref<SFSCommand>& command) {
    // Both conditions must hold for a command to wait; otherwise it goes out normally.
    if (!GuideProvider::IsInNewer() || !RTSPlug::Switch()) return false;
    // The records of his steps, and the results of the campaign's fights, go at once.
    if (command->CommandName == "stat.tt" || command->CommandName == "rts.send.fight.result.pata") return false;
    mHeldCommands.push_back(command);
    return true;
}

void GuideSystem::HandleAllHookCommands() {
    // Sending during the phase could bring the commands back to HookCommand and into the list
    // again.
    if (GuideProvider::IsInNewer()) return;
    // The list is emptied first, so a command that is added meanwhile can't disturb the loop.
    for (const Ref<SFSCommand>& command : std::exchange(mHeldCommands, {})) command->Send();
}
