/*
 * Helps the controllers of events to book rewards from a reply, and to send the player away when
 * an event ends. Neither helper keeps any state: the timer of LeaveAt is in the caller's hands
 * through the Disposable.
 */
#include "activities/framework/AbstractActivityController.h"

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/items/ItemSystem.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/time/Timer.h"
#include "foundation/utils/time/TimeHelper.h"
#include "ui/alerts/UIYesNoAlert.h"
#include "ui/core/UIManager.h"

ItemPresenterInfoList ActivityControllerCore::ToolHandleRewards(const SFSObject& data, const std::string& key,
                                                                bool isPop) {
    // A reply without the key is no error; nothing is booked and the list is empty.
    if (!data || key.empty() || !data.ContainsKey(key)) return {};
    const SFSArray records = data.GetSFSArray(key);
    const ItemPresenterInfoList rewards = RewardItemFactory::Parse2RewardList(records);
    // Booked without an alert of its own, so that isPop alone decides whether one comes.
    Systems().Item()->GetRewardController().HandleMyRewardSFSAry(records, EnumRewardAlertType::None);
    if (isPop && records.Size() > 0) UIManager::CreateGetRewardListAlert(rewards);
    return rewards;
}

Disposable ActivityControllerCore::LeaveAt(int64_t endTime) {
    // An end that has passed gives no negative wait: an end at 100 with the clock at 130 fires
    // after 0 seconds.
    return Timer::After(std::max<int64_t>(endTime - TimeHelper::GetWorldTimestampInSec(), 0), [] {
        UIManager::CreateConfirmAlert(Lang::GetString("E40047"), [] { UIManager::Instance().BackToUIMain(); })
            ->GetView()
            ->SetClickBGClose(false);
    });
}
