/*
 * Exchanges the balloon game's data with the server and keeps them for the views. The panel's
 * reply fills the prices, grades and stages, and is announced through PanelChanged; a game is then
 * begun with CmdAttack and settled with CmdGameOver. The result of a game that he left can arrive
 * with a later panel reply, and takes the same way through ShowResult as that of a finished one.
 */
#include "activities/games/shootballon/ActivityShootBallon.h"

#include "activities/games/shootballon/ActivityShootBallonView.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/core/Sort.h"
#include "player/models/PlayerModel.h"

namespace ShootBallon {

ACTIVITY_MAKER(ActivityShootBallon, ActivityShootBallonView)

// ---- stages and grades ----

void ActivityShootBallonDifficultyModel::ParseFrom(const SFSObject& data) {
    data.Read("id", Index).Read("rate", Range);
    // The server sends milliseconds: 1500 becomes 1.5 seconds. The cast comes before the division,
    // which would otherwise drop the fraction.
    Time = static_cast<double>(data.EnsureGetLong("time")) / 1000;
}

void ActivityShootBallonScoreModel::ParseFrom(const SFSObject& data) {
    data.Read("id", Index).Read("min_score", Least).Read("max_score", Most);
    RwdList = RewardItemFactory::Parse2RewardList(data.GetSFSArray("ra"));
}

// A range from 0 names only its upper end and one without an upper bound only its lower end; any
// other, such as 5 to 9, names both.
std::string ActivityShootBallonScoreModel::ScoreRange() const {
    constexpr const char* red = "<color=#FF0000>{0}</color>";
    if (Least == 0) return Lang::GetString("ertongjie11", Format(red, Most));      // "Up to {0} balloons"
    if (Most == -1) return Lang::GetString("ertongjie06", Format(red, Least));     // "{0} balloons and more"
    return Lang::GetString("ertongjie05", Format(red, Least), Format(red, Most));  // "{0} to {1} balloons"
}

namespace {

struct GradeLook {
    const char *letter, *icon;
};

// Grades count from 1 and the table from 0, so grade 5 is looks[4], "S". A grade outside the table
// gets the look of the lowest, "D" without an icon.
GradeLook LookOf(int32_t grade) {
    constexpr GradeLook looks[] = {{"D", ""}, {"C", "score_c"}, {"B", "score_b"}, {"A", "score_a"}, {"S", "score_s"}};
    const bool isKnown = grade >= 1 && grade <= std::ssize(looks);
    return looks[isKnown ? grade - 1 : 0];
}

}  // namespace

std::string ActivityShootBallon::GetScoreString(int32_t grade) { return LookOf(grade).letter; }
std::string ActivityShootBallon::GetScoreIcon(int32_t grade) { return LookOf(grade).icon; }

// ---- the event ----

std::string ActivityShootBallon::GetTipStr() { return Lang::GetString("ertongjie02"); }  // "Shoot while the marker..."

void ActivityShootBallon::CmdGetPanel() {
    Request("shot.balloon.panel").Loading().Send({this, &ActivityShootBallon::OnData});
}

void ActivityShootBallon::OnData(const SFSObject& reply) {
    reply.Read("atc_times", AttackedCount).Read("free_times", FreeCount).Read("r_time", NextFreeRefreshTime);
    reply.Read("round_time", TimeOnceRound).Read("gold", Price);
    reply.Take("round_reward", ScoreModels).Take("speed_stage", DifficultyModels);
    // The negated key turns the order round, so grade 5 comes first. The stages below stay in
    // rising order, because the game steps through them by index.
    SortByKey(ScoreModels, [](const auto& grade) { return -grade->Index; });
    SortByKey(DifficultyModels, [](const auto& stage) { return stage->Index; });
    RefreshRedPoint();
    // Comes after reading and sorting, because the listeners take the new values straight from the
    // fields.
    PanelChanged.OnNext();
    if (const SFSObject left = reply.GetSFSObject("settle_ret")) ShowResult(left);
}

// To the server, "use_gold" says that the game is free.
void ActivityShootBallon::CmdAttack(Callback<> whenBegun) {
    // whenBegun is called last, so the panel that starts the game already sees the new count of
    // games and the new price.
    const auto onBegun = [this, whenBegun](const SFSObject& reply) {
        // Here "gold" is what he has left; in the panel's reply it is the price.
        if (const SFSValue gold = reply.GetData("gold")) Me().Gold.SetValue(gold.ToLong());
        reply.Take("atc_times", AttackedCount).Take("round_gold", Price);
        RefreshRedPoint();
        whenBegun();
    };
    // The free games are counted as the request is sent; its reply raises AttackedCount and so
    // uses one up.
    Request("shot.balloon.start").PutBool("use_gold", HasFreeCount() > 0).Waiting().Send({this, onBegun});
}

void ActivityShootBallon::CmdGameOver(int32_t score, bool handleRwd, Callback<> whenOver) {
    const auto onSettled = [this, handleRwd](const SFSObject& result) {
        if (handleRwd)
            ShowResult(result);
        else  // live servers may pay him at once; ours waits until he is back
            ToolHandleRewards(result, "ra");
    };
    Request("shot.balloon.settle")
        .PutInt("score", score)
        .PutBool("settle", handleRwd)
        .Waiting()
        .AtFirstEnd(std::move(whenOver))
        .Send({this, onSettled});
}

void ActivityShootBallon::ShowResult(const SFSObject& result) {
    // The rewards are handled whether or not the page is open; only the window with the result
    // depends on it.
    const ItemPresenterInfoList rewards = ToolHandleRewards(result, "ra");
    if (Page())
        ActivityShootBallonGameOverView::Open(result.EnsureGetInt("level"), result.EnsureGetInt("score"), rewards);
}

}  // namespace ShootBallon
