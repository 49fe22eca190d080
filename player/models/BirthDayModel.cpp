/*
 * Keeps the dates and the present of a birthday event and talks to the server about them.
 * ParseFrom stores what the server tells and, inside the event's days, queues the pop-up and
 * decorates the city. Whether the queued pop-up may open is decided by IsAutoPopup, from mGreeted
 * and IsGetReward. SetBirthday leads back into ParseFrom if its reply carries an event.
 */
#include "player/models/BirthDayModel.h"

#include "city/items/ItemSystem.h"
#include "city/rewards/RewardController.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/text/Format.h"
#include "login/session/SessionSystem.h"
#include "net/Command.h"
#include "player/PlayerSystem.h"
#include "player/views/BirthdayDecoration.h"
#include "scene/core/SceneSystem.h"
#include "scene/home/HomeLayer.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UILoginAutoPopManager.h"
#include "ui/core/UIManager.h"

void BirthDayModel::ParseFrom(const SFSObject& info) {
    // The server counts in milliseconds, and the division drops the rest: 1999 becomes 1.
    StartTime = info.EnsureGetLong("st") / 1000;
    EndTime = info.EnsureGetLong("et") / 1000;
    info.Take("get", IsGetReward);
    Rewards = RewardItemFactory::CreateRewardItems(info.GetSFSArray("ra"));
    if (!IsInBirthDay()) return;
    if (!IsGetReward)
        UIManager::AutoPopManager().AddPop({EnumPopType::BirthdayView,
                                            AfterPerLogin,
                                            {this, &BirthDayModel::ShowPopupView},
                                            {this, &BirthDayModel::IsAutoPopup}});
    const Ptr<HomeLayer> home = LayerFinderProperty<HomeLayer>::TryFindLayer();
    if (home && Scenes().CurrentSceneType() == SceneType::Home) home->ShowBirthDayDecoration();
}

bool BirthDayModel::IsInBirthDay() const {
    const int64_t now = TimeHelper::GetWorldTimestampInSec();
    // Both ends are excluded: from 100 to 200, the seconds 101 to 199 count. With both at 0, as
    // before the first parse, this is false.
    return StartTime < now && now < EndTime;
}

bool BirthDayModel::IsAutoPopup() const {
    return !mGreeted && !IsGetReward && IsInBirthDay() && !User().IsCrossingArena();
}

void BirthDayModel::ShowPopupView() {
    // Each parse may queue the pop-up again; once this is set, IsAutoPopup turns the later ones
    // down.
    mGreeted = true;
    BirthdayDecoration::Open();
}

void BirthDayModel::SendGetReward(Callback<> viewAction) {
    if (IsGetReward) return;
    const auto onReply = [this, viewAction](const SFSObject& reply) {
        IsGetReward = true;  // before the view closes, which claims what is still open
        Systems().Item()->GetRewardController().HandleMyRewardSFSAry(reply.GetSFSArray("ra"),
                                                                     EnumRewardAlertType::FlyAnimation);
        viewAction();
    };
    Command claim("birthday.reward.get");
    if (viewAction) claim.Waiting();  // without one the view has closed, and nobody can press again
    claim.Send({this, onReply});
}

void BirthDayModel::SetBirthday(int32_t month, int32_t day, Callback<> onEnd) {
    const auto onReply = [this, month, day](const SFSObject& reply) {
        // The date kept is the one that was sent, and only a result of 1 stores it.
        if (reply.EnsureGetInt("result") == 1) {
            PlayerSystem& player = *Systems().Player();
            player.Birthday_Month = month;
            player.Birthday_Day = day;
            ToastOf("birthday_4");  // "Your birthday is noted."
        }
        // This doesn't depend on the result above, so a date within the event starts it at once.
        if (const SFSObject event = reply.GetSFSObject("birthday_info")) ParseFrom(event);
    };
    Command("bind.birthday.date")
        .PutUtfString("date", Format("{0:00}|{1:00}", month, day))
        .Waiting()
        .Finally(std::move(onEnd))
        .Send({this, onReply});
}
