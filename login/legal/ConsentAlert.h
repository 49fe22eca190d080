#pragma once
// A dialog that stays until one of its own buttons closes it: neither a tap beside it nor the back key does.

#include "ui/core/UIManager.h"

template <class Dialog>
Ref<Dialog> OpenConsentAlert(ViewLayer layer) {
    auto alert = UIManager::CreateCustomAlert<Dialog>(layer);
    alert->SetClickBGClose(false);
    alert->OffSpecialCloseType(CloseTypeEsc);
    return alert->Content;
}
