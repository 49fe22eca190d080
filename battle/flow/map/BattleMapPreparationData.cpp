/*
 * Defines the constructor where ItemPresenterInfo, which RewardList refers to, is complete.
 */
#include "battle/flow/map/BattleMapPreparationData.h"

#include "ui/items/ItemPresenterInfo.h"

BattleMapPreparationData::BattleMapPreparationData() = default;
