/*
 * Holds the functions that open the alliance's screens and the trade page, so that their callers
 * link; each body is a single call of Unbuilt() and uses none of its arguments.
 */
#include "alliance/cooperation/AllianceResourceTrade.h"
#include "alliance/core/AllianceSystem.h"

void AllianceSystem::ShowAllianceTaskView() { Unbuilt(); }
void AllianceSystem::ShowAllianceScienceView() { Unbuilt(); }
void AllianceSystem::ShowAllianceHelpView() { Unbuilt(); }
void AllianceSystem::ShowAllianceGiftView() { Unbuilt(); }
void AllianceSystem::ShowAllianceShopView() { Unbuilt(); }
void AllianceSystem::ShowAllianceTreasureList(E_TreasureBoxType) { Unbuilt(); }
void AllianceShopCtrl::ShowInfiniteAllianceHonorView() { Unbuilt(); }
void AllianceResourceTrade::Open(const std::string&, int32_t, int64_t) { Unbuilt(); }
