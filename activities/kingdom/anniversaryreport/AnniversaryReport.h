#pragma once
// "Your Year": a report of the player's year in the game, with a present at its end. He may share it in the chat, where
// others can open it.

#include <set>

#include "activities/framework/GameActivity.h"

namespace AnniversaryReports {

// A line: a text with its numbers.
struct AnniversaryReportItem : ISFSModel {
    std::string LangKey;
    std::vector<std::string> Param;

    void ParseFrom(const SFSObject& data) override;
    std::string GetContent() const;
};

// A page: lines of text, or on the last page the present.
struct AnniversaryReportModel : Counted {
    RefList<AnniversaryReportItem> AnniversaryReportItems;
    ItemPresenterInfoList Rwd;

    bool IsReport() const { return !AnniversaryReportItems.empty(); }
    std::string GetContent() const;
};

class AnniversaryReport : public GameActivity<SkinActivityInfoV2> {
public:
    using GameActivity::GameActivity;
    using Pages = RefList<AnniversaryReportModel>;

    bool RwdReceived = true;  // his own present was claimed

    // Requests that player's report; his own only once.
    void GetViewData(const std::string& uid, Callback<Pages> callback);
    void GetReportRwd(Callback<> callback);                    // claims the present
    void SendCloseRecord(int32_t furthestPage, int32_t page);  // only for statistics

    // ---- kept on this device, for this year ----
    bool CheckEnvelope() const;  // he hasn't opened the envelope yet
    void SetEnvelope(bool show);
    bool CheckDirectShowRwd() const;  // he has seen the present's page
    void SetDirectShowRwd(bool show);

    // ---- what others have shared, by a key of their messages ----
    void ShowShareAnniversaryReportView(const std::string& uid, const std::string& fullName);
    void ReadSharedReport(const std::string& key);
    bool ReadedSharedReport(const std::string& key) const { return mReadReports.contains(key); }

    Ref<UIItem> ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) override;

private:
    void OnAllSystemInitEnd() override;
    void OnParseActivityInfoData(const SFSObject& data) override;
    std::string KeyOfPlayer(const char* prefix) const;
    std::string KeyOfReads() const;

    Pages mOwnPages;
    int32_t mYear = 0;
    std::set<std::string> mReadReports;
};

}  // namespace AnniversaryReports
