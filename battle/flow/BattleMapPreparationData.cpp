/*
 * Defines the preparation data's constructor and destructor where ItemPresenterInfo's header is
 * included.
 */
#include "battle/flow/BattleMapPreparationData.h"

#include "ui/items/ItemPresenterInfo.h"

BattleMapPreparationData::BattleMapPreparationData() = default;
BattleMapPreparationData::~BattleMapPreparationData() = default;
