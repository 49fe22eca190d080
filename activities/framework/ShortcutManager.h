#pragma once
// Keeps the main screen's icons by group, and counts their times down.

#include "activities/framework/Shortcuts.h"
#include "app/KelBaseSystem.h"
#include "engine/reactive/ReactiveCollection.h"

class ActivitySystem;

class ShortcutManager : public KelSystemController<ActivitySystem> {
public:
    using KelSystemController::KelSystemController;
    using Shortcuts = ReactiveCollection<Ref<CommonShortcut>>;

    // By rising sort value; the panels turn that round. Only this manager changes it.
    const Shortcuts& EnsureGetShortcutsByGroup(EnumShortcutGroup group) { return mShortcuts[group]; }
    void RegisterShortcut(const Ref<CommonShortcut>& shortcut);
    void RemoveShortcut(const Ref<CommonShortcut>& shortcut);
    template <class T>  // exactly this class
    void RemoveShortcutForType() {
        RemoveIf([](const CommonShortcut& each) { return typeid(each) == typeid(T); });
    }
    void ClearShortcuts(int32_t belongToSystems);  // and those of events, which then put up theirs again

    void InitSelfSystemShortcut();     // the ways into the frame of events
    void InitOtherSystemsShortCuts();  // offers, whenever the shop's catalogue changes
    // An event's red dot has changed, and with it that of its group's icon.
    void OnActivityListTabEntryBoolNotifyChanged(EnumActivityDisplayGroup group, EnumActivityEventType type,
                                                 bool value);

private:
    void OnLoaded() override;
    void OnUnloaded() override { ClearShortcuts(ShortcutOfSelf | ShortcutOfOther); }
    void Tick();
    RefList<CommonShortcut> All() const;
    void RemoveIf(const std::function<bool(const CommonShortcut&)>& isToGo);
    void AddGroupEntry(EnumActivityDisplayGroup group, EnumShortcutGroup place);
    void ShowOffers();
    void ShowRecommendedPack();
    void ShowBlackBox();

    std::map<EnumShortcutGroup, Shortcuts> mShortcuts;
    SerialDisposable mCatalogueListener;
};
