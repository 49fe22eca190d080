#pragma once
// A row that he presses unfolds, and another one above it folds up. What he has pressed stays under his finger:
//
//     StayInPlace(*mList, row, {this, &AllianceWeaponAreaDetailView::ShowGarrison});

#include "engine/core/Callback.h"

class TableView;

void StayInPlace(TableView& list, int row, const Callback<>& change);  // of a vertical list
