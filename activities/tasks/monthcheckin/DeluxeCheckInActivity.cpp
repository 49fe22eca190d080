/*
 * Keeps the days of the paid sign-in with their product and amounts, and claims the reward of a
 * day. Replies to the info request, and the boards that claims bring back, go through the same
 * ParseFrom, which stores the fields and then tells the page. A push can switch the red tip at any
 * time, and fetches the board again when it turns the tip on.
 */
#include "activities/tasks/monthcheckin/DeluxeCheckInActivity.h"

#include "activities/framework/ActivitySystem.h"
#include "app/localization/Lang.h"
#include "city/rewards/RewardItemFactory.h"
#include "foundation/utils/extensions/TypeExtension.h"

namespace MonthCheckIn {

// Names no view: ActivityMonthCheckInMainView adds DeluxeCheckInView to its own page.
ACTIVITY_MAKER(DeluxeCheckInActivity)

void SignInBoardModel::ParseFrom(const SFSObject& data) {
    data.Take("id", Id).Take("rid", Rid).Take("tid", Tid).Take("status", Status);
    Rewards = RewardItemFactory::CreateRewardItems(data.GetSFSArray("rewards"));
}

void DeluxeCheckInActivityInfo::ParseFrom(const SFSObject& data) {
    ActivityInfo::ParseFrom(data);
    // Goes straight into the observable value, so that the tab's dot can follow it.
    data.Take("bulb", ShowRedTip);
}

std::string DeluxeCheckInActivity::GetTipStr() { return Lang::GetString(1524041); }  // "Any pack that you pay for..."

// Static, so that it can be asked while the event doesn't exist. The activity is then null, which
// has to be checked before its tip is read.
bool DeluxeCheckInActivity::ShowsRedTip() {
    const Ref<DeluxeCheckInActivity> event = GetActivity<DeluxeCheckInActivity>();
    return event && event->Info.ShowRedTip.Value() && event->CanShow();
}

void DeluxeCheckInActivity::OnAddPushCommandHandler() {
    const auto onPush = [this](const SFSObject& push) {
        push.Take("bulb", Info.ShowRedTip);
        // A push that turns the tip off needs no new board.
        if (Info.ShowRedTip.Value()) SendDeluxeSignInInfoCommand();
    };
    AddPushHandler("push.pay.sign.in", {this, onPush});
}

void DeluxeCheckInActivity::ParseFrom(const SFSObject& data) {
    data.Take("sign_in_board", SignInBoards).Take("product_id", ProductId);
    data.Take("n_dollar", CurDollar).Take("t_dollar", TotalDollar).TakeSeconds("pt", TodayEndTime);
    // Comes last, so that subscribers find all the fields of the new board and not a mix of old
    // and new ones.
    BoardChanged.OnNext();
}

void DeluxeCheckInActivity::SendDeluxeSignInInfoCommand() {
    Request("pay.sign.in.info").Loading().Send({this, &DeluxeCheckInActivity::ParseFrom});
}

void DeluxeCheckInActivity::SendDeluxeSignInRewardCommand(const SignInBoardModel& day) {
    const auto onClaimed = [this](const SFSObject& reply) {
        const SFSObject board = reply.GetSFSObject("refresh");
        ParseFrom(board ? board : SFSObject());  // without a new board, it only tells the page
        // The claim has changed the day's status on the server, so a reply without a board has to
        // be followed by a request for one.
        if (!board) SendDeluxeSignInInfoCommand();
    };
    // The "id" that is sent is the day's Rid, converted to a number, and not its Id.
    Request("pay.sign.in.reward")
        .PutInt("id", TypeExtension::ToInt(day.Rid))
        .Waiting()
        .Send(Rewarding("rewards", {this, onClaimed}));
}

}  // namespace MonthCheckIn
