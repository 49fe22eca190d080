#pragma once
// Lists rewards under a title, a row for each.

#include "engine/core/Unbuilt.h"
#include "ui/items/ItemPresenterInfo.h"

struct AllianceTaskBoxInfoView {
    static void Open(const std::string& title, const ItemPresenterInfoList& rewards) { Unbuilt(); }
};
