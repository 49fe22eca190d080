#pragma once
// All reports among the mails. If you need only one kind, include its header.

#include "social/reports/BattleReport.h"
#include "social/reports/CollectingReports.h"
#include "social/reports/ScoutReport.h"
