#pragma once
// All reports among the mails. Who needs one kind includes only its header.

#include "social/reports/BattleReport.h"
#include "social/reports/CollectingReports.h"
#include "social/reports/ScoutReport.h"
