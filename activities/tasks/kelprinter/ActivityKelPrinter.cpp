/*
 * Holds the event's score, tasks and final reward as the server last sent them, and turns the
 * score into steps of a bar. A request for the panel ends in OnData, which stores the reply and
 * then tells the red dot and the page through TellChanged. Claiming a task fetches everything
 * again, while claiming the final reward only sets a flag here. mLastScore remembers the score
 * from which the bar should start to move, and stays apart from CurScore until UpdateLastScore is
 * called.
 */
#include "activities/tasks/kelprinter/ActivityKelPrinter.h"

#include "activities/tasks/kelprinter/ActivityKELPrinterView.h"
#include "app/localization/Lang.h"
#include "city/rewards/RewardItemFactory.h"
#include "ui/controls/BarFill.h"

namespace KelPrinter {

ACTIVITY_MAKER(ActivityKelPrinter, ActivityKELPrinterView)

ItemPresenterInfoList KelPrinterTaskRewardModel::RewardsIn(const SFSObject& data) const {
    ItemPresenterInfoList rewards = GoalTaskModel::RewardsIn(data);
    // The score comes as a plain number beside the rewards, so it is made into an item here. Tasks
    // without the key keep the base list.
    if (data.ContainsKey("score"))
        rewards.insert(rewards.begin(), RewardItemFactory::CreateRewardItem(EnumRewardType::R_KelPrinterScore,
                                                                            data.EnsureGetInt("score"), ""));
    return rewards;
}

bool ActivityKelPrinter::GetRewardRedPoint() const {
    return std::ranges::any_of(PrinterTaskRewardModels, [](const auto& task) { return task->CanReceive(); });
}

// ---- its bar ----

double ActivityKelPrinter::GetProgress(int32_t score) const {
    // Rounds down to a whole step: a share of 0.47 becomes 4.7, then 4, then 0.4. A step shows
    // only once it is fully reached.
    return std::floor(BarFill::Share(score, TotalScore) * printerScale) / printerScale;
}

bool ActivityKelPrinter::CanPlayPrinterAnimation() const {
    // With a total of 100, a gain of 10 is needed. A total below 10 would divide to 0 and let an
    // unchanged score pass, hence the minimum of 1. Before the first data the gain counts as 0, so
    // nothing plays.
    return CurScore - mLastScore.value_or(CurScore) >= std::max(TotalScore / printerScale, 1);
}

// ---- requests ----

void ActivityKelPrinter::GetKelPrinterPanelData() {
    Request("get.toy.printer.info").Loading().Send({this, &ActivityKelPrinter::OnData});
}

void ActivityKelPrinter::OnData(const SFSObject& reply) {
    reply.Take("task", PrinterTaskRewardModels);
    HadFinalReward = reply.EnsureGetBool("fr");
    if (reply.ContainsKey("fra")) FinalRewardInfoList = RewardItemFactory::CreateRewardItems(reply.GetSFSArray("fra"));
    TotalScore = reply.EnsureGetInt("ftp");
    CurScore = reply.EnsureGetInt("cp");
    // The first reply sets the last score to the current one, so a login plays no animation. Later
    // replies can only lower it: 80 with a new score of 0 becomes 0, while 40 with a new score of
    // 70 stays 40 and leaves a gain to show.
    mLastScore = std::min(mLastScore.value_or(CurScore), CurScore);  // the event's next round begins at 0
    TellChanged();
}

void ActivityKelPrinter::TellChanged() {
    BoolNotify().SetValue(CanClaimFinalReward() || GetRewardRedPoint());
    PanelChanged.OnNext();
}

void ActivityKelPrinter::GetKelPrinterRewardCmd(const KelPrinterTaskRewardModel& task) {
    Request("toy.printer.reward")
        .PutInt("id", task.Id)
        .Waiting()
        .Send(Rewarding("ra", {this, &ActivityKelPrinter::GetKelPrinterPanelData}));
}

void ActivityKelPrinter::GetKelPrinterFinalRewardCmd() {
    // No new request follows: the flag alone makes CanClaimFinalReward false, and TellChanged
    // passes that on to the dot and the page.
    const auto onClaimed = [this] {
        HadFinalReward = true;
        TellChanged();
    };
    Request("toy.printer.final.reward").Waiting().Send(Rewarding("ra", {this, onClaimed}));
}

// ---- the framework's hooks ----

std::string ActivityKelPrinter::GetTipStr() { return Lang::GetString("toy_printer_2"); }  // "Tasks bring items, and..."

void ActivityKelPrinter::OnAddPushCommandHandler() { AddNewsHandler("push.toy.printer.reward"); }

}  // namespace KelPrinter
