#pragma once
// The lists of the assistant's chores, and what these share. Each list stands under the classes of its chores.

#include <span>

#include "player/assistant/AssistantHandle.h"

std::span<const AssistantSpec> TimedAssistants();   // come back after a while
std::span<const AssistantSpec> SweepAssistants();   // repeat a fight that he has won
std::span<const AssistantSpec> ChoiceAssistants();  // are done as often as he chooses
std::span<const AssistantSpec> ShieldAssistants();  // only one: it raises the shield

template <class T>
Ref<BaseAssistantHandle> NewAssistant(const AssistantSpec& spec) {
    return Make<T>(spec);
}

// "Opens at Command Centre level {0}". Our texts say the same for this and for the usual `Locked`; live texts may
// differ.
constexpr const char* lockOfFights = "artsmonster_levels_open_desc5";

void SayInAlert(const char* text);
void TakeAssistantRewards(const SFSObject& reply);  // "rwd": books them, and shows them in one alert
