#pragma once
// A curtain that closes and opens again, with a change behind it. It opens also when who wants the change has gone.

#include "engine/core/Callback.h"
#include "ui/core/UIManager.h"

inline void BehindCurtain(Callback<> change, Callback<> onOpen = nullptr) {
    UIManager::ShowEnterTransactionCloudAnim([change, onOpen] {
        change();
        UIManager::PlayExitTransactionAnimWithAutoClose(onOpen);
    });
}
