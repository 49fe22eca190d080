/*
 * Keeps the place of a chapter's guide within its group of steps and moves it on by messages.
 * StartStep chooses the group and its first step; a view that finds itself meant by CheckSection
 * reports through Publish, and the broker brings that to OnMessage, which calls NextStep if the Id
 * is that of the running group. A null Group means that no guide runs.
 */
#include "progression/tutorial/core/ChapterSection.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/reactive/MessageBroker.h"

void ChapterSectionProperty::StartStep(int32_t groupId, int32_t selectId) {
    // Jumps and steps name a group by its Type, the go type of its quests; only messages use its Id.
    const auto& groups = Chapter_Section_GroupConfig::DataList();
    const auto group = std::ranges::find(groups, groupId, &Chapter_Section_GroupConfigLine::Type);
    mSteps.clear();
    for (const auto& step : Chapter_Section_StepConfig::DataList())
        if (step.Groupid == groupId) mSteps.push_back(&step);
    // With an unknown group or one without steps, a guide that ran before ends too. Past this line
    // mSteps isn't empty, which front() here and back() in NextStep need.
    if (group == groups.end() || mSteps.empty()) return ClearStep();
    std::ranges::sort(mSteps, {}, &Chapter_Section_StepConfigLine::Id);
    Group = &*group;
    Selectid = selectId;
    StepData = mSteps.front();
}

bool ChapterSectionProperty::CheckSection(std::string_view curSection) const {
    return Group && StepData && !curSection.empty() && StepData->Section == curSection;
}

void ChapterSectionProperty::Publish(std::string message) const {
    if (Group) MessageBroker::Publish(ChapterSectionMessage{std::move(message), Group->Id});
}

// The next step then waits until the player opens its view, or until another group starts.
void ChapterSectionProperty::NextStep() {
    // The step with the highest Id ends the guide, whatever its Next says.
    if (!Group || !StepData || StepData.Raw() == mSteps.back()) return ClearStep();
    const auto next = std::ranges::find(mSteps, StepData->Next, &Chapter_Section_StepConfigLine::Id);
    // If Next names no step of this group, StepData is null while Group stays set: no view is
    // meant any more, and the next message for the group clears it.
    StepData = next == mSteps.end() ? nullptr : *next;
}

void ChapterSectionController::OnLoaded() {
    MessageBroker::Receive<ChapterSectionMessage>({this, &ChapterSectionController::OnMessage}).AddTo(Disposables());
}

void ChapterSectionController::OnMessage(const ChapterSectionMessage& message) {
    constexpr std::string_view names[] = {"HeroListViewOpen",       "HeroInfoViewOpen",       "AirplaneShopViewOpen",
                                          "AirplaneInfoViewV2Open", "CrazyRobotListViewOpen", "CrazyRobotViewOpen"};
    if (!std::ranges::count(names, message.Target))
        return Log::Error("The chapters' guide doesn't know the message {0}", message.Target);
    Log::Info("The section {0} has its message", message.Target);
    if (SectionProperty.Group && SectionProperty.Group->Id == message.Data) SectionProperty.NextStep();
}
