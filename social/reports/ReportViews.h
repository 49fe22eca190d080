#pragma once
// How reports are opened, and the parts of the read view that show some of them.

#include "social/reports/views/BattleAlerts.h"
#include "social/reports/views/CollectingViews.h"
#include "social/reports/views/MailBattleReportView.h"
#include "social/reports/views/ReportItems.h"
