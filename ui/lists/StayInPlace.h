#pragma once
// For lists where a pressed row unfolds while another one above it folds up: the pressed row stays under his finger.
//
//     StayInPlace(*mList, row, {this, &AllianceWeaponAreaDetailView::ShowGarrison});

#include "engine/core/Callback.h"

class TableView;

void StayInPlace(TableView& list, int row, const Callback<>& change);  // of a vertical list
