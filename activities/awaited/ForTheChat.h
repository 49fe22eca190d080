#pragma once
// What clicks on messages ask of the events that post them, until those have folders of their own.

#include "activities/framework/GameActivity.h"
#include "engine/core/Unbuilt.h"

class AnniversaryReport : public GameActivity<DefaultActivityInfo> {
public:
    void ShowShareAnniversaryReportView(const std::string& uid, const std::string& name) { Unbuilt(); }
    void ReadSharedReport(const std::string& key) { Unbuilt(); }
    bool ReadedSharedReport(const std::string& key) const { return Unbuilt(); }
};
