#pragma once
// How reports are opened, and the parts of the read view that show some of them.

#include <map>

#include "engine/core/Unbuilt.h"
#include "social/reports/ReportModels.h"
#include "ui/core/UIObject.h"

namespace Mail {

struct MailBattleReportView {
    static void Open(const Ref<MailBattleReportInfoModel>& report) { Unbuilt(); }
    static void OpenWorldArena(const std::map<int32_t, Ref<MailBattleReportInfoModel>>& reports, int32_t curScore,
                               int32_t addScore, int32_t isAtk, int32_t win) {
        Unbuilt();
    }
};
struct MailBattleReportDetailView {
    static void Open(const Ref<MailBattleReportInfoModel>& report) { Unbuilt(); }  // an alert over the report
};
struct MailMonsterReportView {
    static void Open(const Ref<MailMonsterReportInfoModel>& report) { Unbuilt(); }
};
struct MailResourceCollectionView {
    static void Open(const Ref<MailResourceCollectionInfoModel>& report) { Unbuilt(); }
};

// ---- items of the read view ----
class MailResourceHelpItem : public UIItem {
public:
    void SetData(const Ref<MailInfoModel>& mail) { Unbuilt(); }
};
class MailOccupationReportItem : public UIItem {
public:
    void SetData(const Ref<MailOccupyReportInfoModel>& report) { Unbuilt(); }
};
class MailDetectPlayerItem : public UIItem {
public:
    void SetData(const Ref<MailDetectReportInfoModel>& report) { Unbuilt(); }
};
class MailDetectedByPlayerItem : public UIItem {
public:
    void SetData(const Ref<MailDetectedReportInfoModel>& report) { Unbuilt(); }
};

}  // namespace Mail
