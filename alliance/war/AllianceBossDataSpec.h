#pragma once
// An alliance's boss has three kinds of ids: of a part on a tile, of the formation of its parts, and of the formation's
// type. These functions return 0 for unknown ids. Nobody calls the last two.

#include "alliance/war/AllianceBossCtrl.h"

namespace AllianceBossDataSpec {

int32_t partId_to_formationId(int32_t partId);
int32_t formationId_to_formationType(int32_t formationId);
int32_t formationId_to_partId(int32_t formationId);  // the first
int32_t formationType_to_formationId(int32_t formationType);

}  // namespace AllianceBossDataSpec
