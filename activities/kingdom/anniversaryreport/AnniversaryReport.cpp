/*
 * Fetches the report of a player's year, turns it into pages of text and claims the present at its
 * end. His own report is requested when all systems are ready and then kept in mOwnPages, from
 * which later openings are served; reports of others are requested anew each time. RwdReceived and
 * the bulb describe his own present alone. Small facts, such as whether the envelope was opened,
 * are kept on the device under keys that contain the year, so the event's data has to be parsed
 * before they are read.
 */
#include "activities/kingdom/anniversaryreport/AnniversaryReport.h"

#include "activities/kingdom/anniversaryreport/AnniversaryReportViews.h"
#include "app/localization/Lang.h"
#include "city/buildings/BuildingUtils.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/text/Parse.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "player/friends/SocialPlayerModel.h"
#include "player/models/PlayerModel.h"
#include "ui/core/UIObject.h"
#include "ui/richtext/AsTyped.h"

namespace AnniversaryReports {

ACTIVITY_MAKER(AnniversaryReport)

namespace {

std::string Highlighted(const std::string& text) { return "<color=#FFF364FF>" + text + "</color>"; }

std::string LevelText(int32_t level) {
    const std::string height = BuildingUtils::GetEntireBuildLevelDisplayText(level);
    return BuildingUtils::IsBuildingHasExpand(level) ? height  // "Rebuilt 1 +4" needs no "Lv." in front
                                                     : Lang::GetString("activity_build_class", height);
}

}  // namespace

// ---- its pages ----

void AnniversaryReportItem::ParseFrom(const SFSObject& data) {
    data.Read("k", LangKey);
    const std::string parameters = data.EnsureGetUtfString("v");
    // Cleared before the early return, so that parsing again can't leave old parameters behind.
    Param.clear();
    if (parameters.empty()) return;
    for (const std::string_view each : Split(parameters, '|')) Param.emplace_back(each);
}

// Inserts the highlighted parameters into the translated text. AsTyped comes first, so that a name
// such as "Ada<i>" is shown literally, while the colour tags added around it still work. In the
// one text about the building, the second parameter is a bare level: 16 becomes "Lv.16".
std::string AnniversaryReportItem::GetContent() const {
    std::vector<std::string> marked;
    for (const std::string& each : Param) marked.push_back(Highlighted(AsTyped(each)));  // some are names
    if (LangKey == "anniversary_report_10" && Param.size() == 2)  // "{0}, your Command Centre came as far as {1}."
        marked[1] = Highlighted(LevelText(NumberOrZero(Param[1])));
    return FormatTexts(Lang::GetString(LangKey), marked);
}

std::string AnniversaryReportModel::GetContent() const {
    std::string text;
    for (const Ref<AnniversaryReportItem>& line : AnniversaryReportItems) text += line->GetContent() + "\n";
    return text;
}

namespace {

// Makes one page of each list of lines. A present adds a last page without lines, by which
// IsReport tells it apart: three lists and a present give four pages, with the present at index 3.
AnniversaryReport::Pages PagesIn(const SFSObject& reply) {
    AnniversaryReport::Pages pages;
    for (const SFSValue& lines : reply.GetSFSArray("page_info")) {
        const Ref<AnniversaryReportModel>& page = pages.emplace_back(Make<AnniversaryReportModel>());
        for (const SFSObject& line : lines.Elements().Objects())
            page->AnniversaryReportItems.emplace_back(Make<AnniversaryReportItem>())->ParseFrom(line);
    }
    if (reply.ContainsKey("rwd"))
        pages.emplace_back(Make<AnniversaryReportModel>())->Rwd =
            RewardItemFactory::Parse2RewardList(reply.GetSFSArray("rwd"));
    return pages;
}

}  // namespace

// ---- the event ----

void AnniversaryReport::OnParseActivityInfoData(const SFSObject& data) {
    GameActivity::OnParseActivityInfoData(data);
    // Needed before KeyOfReads below, which contains the year.
    data.Take("year", mYear);
    mReadReports.clear();
    const std::string read = UserDefaultSecured::GetStringForKey(KeyOfReads());
    for (const std::string_view key : Split(read, '|')) mReadReports.emplace(key);
}

void AnniversaryReport::OnAllSystemInitEnd() {
    GameActivity::OnAllSystemInitEnd();
    // Otherwise GetViewData would answer from the pages of the previous login.
    mOwnPages.clear();
    // Nobody waits for these pages; the request fills mOwnPages and sets the bulb before he opens
    // the event.
    if (CanShow()) GetViewData(Me().Uid, nullptr);
}

// His own report is requested once per login. In another player's report, the state of the present is that player's.
void AnniversaryReport::GetViewData(const std::string& uid, Callback<Pages> callback) {
    const bool isOwn = uid == Me().Uid;
    // Here the callback runs before GetViewData returns, so a caller must have set up all that its
    // callback uses.
    if (isOwn && !mOwnPages.empty()) return callback(mOwnPages);
    const auto onPages = [this, isOwn, callback](const SFSObject& reply) {
        const Pages pages = PagesIn(reply);
        if (isOwn) {
            mOwnPages = pages;
            // A reply without a present counts as received, so the bulb stays dark. With a present
            // that isn't taken yet, this is false and the bulb lights up.
            RwdReceived = !reply.ContainsKey("rwd") || reply.EnsureGetBool("taked");  // not each has a present
            Info.Bulb.SetValue(!RwdReceived);
        }
        callback(pages);
    };
    Request("anniversary.report.detail").PutUtfString("uid", uid).Loading().Send({this, onPages});
}

void AnniversaryReport::GetReportRwd(Callback<> callback) {
    const auto onReward = [this, callback](const SFSObject&) {
        // Set before the callback, because the view draws its button and red dot from this value.
        RwdReceived = true;
        Info.Bulb.SetValue(false);
        callback();
    };
    Request("anniversary.report.reward")
        .Waiting()
        .Send(Rewarding("rwd", {this, onReward}, EnumRewardAlertType::ShowRewardList));
}

void AnniversaryReport::SendCloseRecord(int32_t furthestPage, int32_t page) {
    Command("user.scribe.log")
        .PutUtfString("t", "close.anniversary.report")
        .PutInt("m", furthestPage)
        .PutInt("r", page)
        .Send();
}

Ref<UIItem> AnniversaryReport::ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) {
    Command("user.scribe.log").PutUtfString("t", "open.anniversary.report").Send();
    const Ref<AnniversaryReportView> view = container.AddSubitemToNode<AnniversaryReportView>(parent);
    view->SetUid(Me().Uid, "");
    if (CheckEnvelope()) {
        // Stored before the envelope opens, so it appears once per player and year on this device.
        SetEnvelope(false);
        AnniversaryReportDlg::Open();
    }
    return view;
}

// ---- kept on this device ----

std::string AnniversaryReport::KeyOfPlayer(const char* prefix) const {
    // For the year 2020 and the player 200002, the prefix "AnniversaryReport_" gives
    // "AnniversaryReport_2020_200002".
    return std::string(prefix) + std::to_string(mYear) + "_" + Me().Uid;
}
// Has no player in it: the list of opened reports is common to the players who use this device.
std::string AnniversaryReport::KeyOfReads() const { return "AnniversaryReadedReport_" + std::to_string(mYear); }

bool AnniversaryReport::CheckEnvelope() const {
    // The default is true, so an envelope of which nothing is stored counts as unopened.
    return UserDefaultSecured::GetBoolForKey(KeyOfPlayer("AnniversaryReport_"), true);
}
void AnniversaryReport::SetEnvelope(bool show) {
    UserDefaultSecured::SetBoolForKey(KeyOfPlayer("AnniversaryReport_"), show);
    UserDefaultSecured::Flush();
}
bool AnniversaryReport::CheckDirectShowRwd() const {
    return UserDefaultSecured::GetBoolForKey(KeyOfPlayer("AnniversaryShowRwd_"));
}
void AnniversaryReport::SetDirectShowRwd(bool show) {
    UserDefaultSecured::SetBoolForKey(KeyOfPlayer("AnniversaryShowRwd_"), show);
    UserDefaultSecured::Flush();
}

// ---- other players' reports ----

void AnniversaryReport::ShowShareAnniversaryReportView(const std::string& uid, const std::string& fullName) {
    OtherAnniversaryReportView::Open(uid, fullName);
}

void AnniversaryReport::ReadSharedReport(const std::string& key) {
    // A key that is known already isn't written again. New ones are appended, "a" and "b" giving
    // "a|b", which is split at the next parsing; a key must therefore not contain the separator.
    if (!mReadReports.insert(key).second) return;
    const std::string read = UserDefaultSecured::GetStringForKey(KeyOfReads());
    UserDefaultSecured::SetStringForKey(KeyOfReads(), read.empty() ? key : read + "|" + key);
    UserDefaultSecured::Flush();
}

}  // namespace AnniversaryReports
