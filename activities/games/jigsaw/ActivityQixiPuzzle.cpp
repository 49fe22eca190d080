/*
 * Keeps the event's plays, records and missions in step with the server. Replies about the game go
 * through ParsePanel and those about missions through OnMissions; both store the data, then
 * refresh the red point, then notify the views. The views send their commands here and read the
 * state back when notified.
 */
#include "activities/games/jigsaw/ActivityQixiPuzzle.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/games/jigsaw/ActivityQixiPuzzleView.h"
#include "assets/content/StaticBackgroundDownloadJobs.h"

namespace Jigsaw {

ACTIVITY_MAKER(ActivityQixiPuzzle, ActivityQixiPuzzleView)

void ActivityQixiRewardModel::Go() const { GetActivity<ActivityQixiPuzzle>()->GameAsked.OnNext(); }

// Downloads all pieces early, so that none is missing when he begins.
void ActivityQixiPuzzle::OnAllSystemInitEnd() {
    // The keys count pictures and pieces from 1, unlike the picture indexes used below, which
    // count from 0. Three pictures with one whole image and 36 pieces each make 111 downloads.
    constexpr int32_t pieces = 36;
    GameActivity::OnAllSystemInitEnd();
    std::vector<std::string> pictures;
    for (int32_t picture = 1; picture <= Pictures; ++picture) {
        pictures.push_back(Info.GetString(Format("qixi_post_{0}", picture)));
        for (int32_t piece = 1; piece <= pieces; ++piece)
            pictures.push_back(Info.GetString(Format("qixi_piece_{0}_{1}", picture, piece)));
    }
    StaticBackgroundDownloadJobs::Instance().DownloadHotImage(pictures, /*priority=*/0);
}

// "Three pictures lie in pieces. Tap a piece in the tray, and then..."
std::string ActivityQixiPuzzle::GetTipStr() { return Format(Info.GetLangString("7x_2"), Pictures); }

bool ActivityQixiPuzzle::HasRedPoint_Reward() const {
    return std::ranges::any_of(Missions, &ActivityQixiRewardModel::CanReceive);
}

// ---- the game ----

int32_t ActivityQixiPuzzle::GetRecordTime(int32_t picture) const {
    const auto record = mRecords.find(picture);
    return record == mRecords.end() ? 0 : record->second;
}

// With records for 0 and 1 this gives 2; with all three solved it gives 0 again.
int32_t ActivityQixiPuzzle::FirstWithoutRecord() const {
    for (int32_t picture = 0; picture < Pictures; ++picture)
        if (GetRecordTime(picture) == 0) return picture;
    return 0;
}

void ActivityQixiPuzzle::ParsePanel(const SFSObject& reply) {
    // The id is the same index from 0 that is sent when a game starts and ends. A new record
    // replaces the one stored for that picture.
    const auto read = [this](const SFSObject& record) {
        mRecords[record.EnsureGetInt("id")] = record.EnsureGetInt("use");
    };
    reply.Take("my_times", UsedCount).Take("limit_times", TotalCount);
    // A full list replaces all records, while a single "detail" changes one and keeps the others.
    // A reply with neither leaves them as they are.
    if (const SFSArray all = reply.GetSFSArray("details")) {
        mRecords.clear();
        for (const SFSObject& record : all.Objects()) read(record);
    }
    if (const SFSObject one = reply.GetSFSObject("detail")) read(one);
    // The red point is worked out from the new counts before the listeners hear of the change.
    RefreshRedPoint();
    PanelChanged.OnNext();
}

void ActivityQixiPuzzle::CmdGetPanel() {
    Request("jigsaw.puzzle.panel").Loading().Send({this, &ActivityQixiPuzzle::ParsePanel});
}

void ActivityQixiPuzzle::CmdStartPuzzle(int32_t picture, Callback<> whenStarted) {
    const auto onStarted = [this, whenStarted](const SFSObject& reply) {
        // Comes before the callback, so that the view already reads the reduced number of games
        // left.
        ParsePanel(reply);
        whenStarted();
    };
    Request("jigsaw.puzzle.start").PutInt("id", picture).Waiting().Send({this, onStarted});
}

// The callback is tied to the end of the request and not to OnEnd, so the view can leave the game
// without a result.
void ActivityQixiPuzzle::CmdEndPuzzle(int32_t picture, int32_t seconds, Callback<> whenOver) {
    Request("jigsaw.puzzle.end")
        .PutInt("id", picture)
        .PutInt("use", seconds)
        .Waiting()
        .AtFirstEnd(std::move(whenOver))
        .Send({this, &ActivityQixiPuzzle::OnEnd});
}

void ActivityQixiPuzzle::OnEnd(const SFSObject& reply) {
    ParsePanel(reply);
    // The rewards are handled even if the page has been closed meanwhile; only the alert needs the
    // page.
    const ItemPresenterInfoList rewards = ToolHandleRewards(reply, "ra");
    if (Page()) ActivityQixiGameOverAlert::Open(rewards, reply.EnsureGetInt("use"), reply.EnsureGetInt("broken") == 1);
}

// ---- missions ----

void ActivityQixiPuzzle::CmdGetRewardPanel() {
    Request("jigsaw.puzzle.mission.info").Loading().Send({this, &ActivityQixiPuzzle::OnMissions});
}

void ActivityQixiPuzzle::CmdGetReward(const ActivityQixiRewardModel& mission) {
    Request("jigsaw.puzzle.mission.reward")
        .PutUtfString("id", mission.Id)
        .Waiting()
        .Send(Rewarding("ra", {this, &ActivityQixiPuzzle::OnMissions}, EnumRewardAlertType::ShowRewardList));
}

// Takes the reply to a claim as well as the one to the plain request, so a claimed mission is
// updated without asking again.
void ActivityQixiPuzzle::OnMissions(const SFSObject& reply) {
    reply.Take("mission_infos", Missions);
    RefreshRedPoint();
    MissionsChanged.OnNext();
}

}  // namespace Jigsaw
