/*
 * Copies an event's type and red dot into its icon, and sums up the red dots of a group's events
 * in one. A sub-event's property is subscribed when it is first asked for, and a change in it
 * recomputes the total over the whole map.
 */
#include "activities/framework/Shortcuts.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/framework/GameActivity.h"

CommonShortcut::CommonShortcut(Ptr<IGameActivity> activity)
    : Activity(Ref<IGameActivity>(activity)),
      ActivityType(activity ? activity->ActivityType() : EnumActivityEventType::kEventTypeNone),
      mBoolNotify(activity ? activity->BoolNotify() : ReactiveProperty<bool>()) {}

ReactiveProperty<bool>& ActivityMainEntryShortcut::SubBoolNotify(EnumActivityEventType type) {
    // try_emplace makes a type's entry only once, so asking again adds no second subscription. A
    // std::map keeps references to its entries valid while others are added.
    auto [place, isNew] = mSubActivityBoolNotify.try_emplace(type);
    if (isNew) place->second.Subscribe({this, &ActivityMainEntryShortcut::RefreshTotalBoolNotify}).AddTo(Disposables);
    return place->second;
}

void ActivityMainEntryShortcut::RefreshTotalBoolNotify() {
    BoolNotify().SetValue(std::ranges::any_of(
        mSubActivityBoolNotify, [](const auto& each) { return each.second.Value() && IsActivityOpen(each.first); }));
}
