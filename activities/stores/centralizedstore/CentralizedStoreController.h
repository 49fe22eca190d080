#pragma once
// The stores of ten features behind one window.

#include <vector>

#include "app/KelBaseSystem.h"

class ActivitySystem;
class Node;
class UIContainer;
class UIItem;

struct CentralizedStoreInfo {
    const char *NameKey, *Icon;
    bool (*CanShow)();
    Ref<UIItem> (*ShowView)(UIContainer& container, Ptr<Node> parent);
};

class CentralizedStoreController : public KelSystemController<ActivitySystem> {
public:
    using KelSystemController::KelSystemController;

    bool CanShow() const;                                   // whether the window can be opened
    std::vector<CentralizedStoreInfo> GetShowList() const;  // those that are open now, in the order of their tabs
    void ShowView();
};

// For other features. Without an event system, they return false or do nothing.
bool CanShowCentralizedStore();
void ShowCentralizedStoreView();
