/*
 * Shows the entry button while the Reflux group has activities, and copies a red dot onto it. It
 * doesn't listen for changes: a timer repeats RefreshEntry, which checks both again.
 */
#include "activities/returning/flowback/FlowbackEnter.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityUIControl.h"
#include "activities/framework/ShortcutManager.h"
#include "engine/time/Timer.h"
#include "ui/ViewParts.h"

bool FlowbackEnter::VisibleCondition() const {
    return !Systems().Activity()->DataProvider().GetActivityEntryList(EnumActivityDisplayGroup::Reflux).empty();
}

void FlowbackEnter::OnInitializeComponent() {
    Timer::Every(1, {this, &FlowbackEnter::RefreshEntry}).AddTo(Disposables());
    // The first state doesn't wait for the timer.
    RefreshEntry();
}

void FlowbackEnter::RefreshEntry() {
    const Ptr<ActivitySystem> events = Systems().Activity();
    // VisibleCondition uses the activity system without asking whether it is there, so this return
    // has to come first.
    if (!events) return;  // during a new login
    UpdateVisibility();
    // Only one entry of this group is of that class: the one for returning players.
    for (const auto& each : events->GetShortcutManager().EnsureGetShortcutsByGroup(EnumShortcutGroup::Other))
        if (const auto entry = Cast<ActivityMainEntryShortcut>(each))
            Badge("RedPointDigital")->SetHasDigital(entry->BoolNotify().Value());
}

void FlowbackEnter::OnPress() { Systems().Activity()->UIControl().ShowDefaultView(EnumActivityDisplayGroup::Reflux); }
