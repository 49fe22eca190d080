#pragma once
// Closes a curtain, makes a change behind it, and opens it again, even if the object that wanted the change is gone.

#include "engine/core/Callback.h"
#include "ui/core/UIManager.h"

inline void BehindCurtain(Callback<> change, Callback<> onOpen = nullptr) {
    UIManager::ShowEnterTransactionCloudAnim([change, onOpen] {
        change();
        UIManager::PlayExitTransactionAnimWithAutoClose(onOpen);
    });
}
