#pragma once
// What clicks on messages ask of the events that post them, until those have folders of their own.

#include "activities/framework/GameActivity.h"
#include "engine/core/Unbuilt.h"

namespace Chat {
struct IMMsgItem;
}

class ActivityUniversalCelebration : public GameActivity<DefaultActivityInfo> {
public:
    bool IsRedPackageReceived(const std::string& packageId) const { return Unbuilt(); }
    void ShowRedPackage(const Ref<Chat::IMMsgItem>& message) { Unbuilt(); }  // to be opened, or who got what of it
};

class ActivityValentine2021 : public GameActivity<DefaultActivityInfo> {
public:
    void ShowTeamView() { Unbuilt(); }
};

class AnniversaryReport : public GameActivity<DefaultActivityInfo> {
public:
    void ShowShareAnniversaryReportView(const std::string& uid, const std::string& name) { Unbuilt(); }
    void ReadSharedReport(const std::string& key) { Unbuilt(); }
    bool ReadedSharedReport(const std::string& key) const { return Unbuilt(); }
};
