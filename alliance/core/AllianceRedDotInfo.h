#pragma once
// The number on the main screen's alliance button.

#include "engine/reactive/ReactiveProperty.h"

class AllianceRedDotInfo : public Counted {
public:
    ReactiveProperty<int32_t> MainEntryTipNumber;

    void EnsureSubscribeProperties();
    void UpdateMainEntryTipNumber();
    void Purge() { mSubscriptions.Clear(); }

private:
    DisposableGroup mSubscriptions;
};
