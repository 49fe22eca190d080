/*
 * Serves the assistant's jobs that come back after a time. The shared handler keeps the time of
 * the next turn from the entry and again from the reply, sends its request only while IsReady()
 * holds, and hands the reply to TakeRewards(). The special kinds override that step to put rewards
 * into their own systems, or override Handle() to tell the player why nothing is sent. The table
 * at the end ties the types to the factories that build their handlers.
 */
#include "activities/framework/ActivityTypes.h"
#include "activities/tasks/timerwd/TimeRwds.h"
#include "airforce/core/AirforceSystem.h"
#include "airforce/views/AirforceScienceUpView.h"
#include "city/items/ItemSystem.h"
#include "city/rewards/RewardController.h"
#include "heroes/core/HeroListMgr.h"
#include "heroes/core/HeroSystem.h"
#include "heroes/core/stock/HeroPieceMgr.h"
#include "heroes/recruit/HeroLotteryHandler.h"
#include "heroes/recruit/HeroRecruitContext.h"
#include "player/assistant/AssistantKinds.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"

namespace {

using enum EnumAssistantType;

void ShowRewardList(const ItemPresenterInfoList& rewards) {
    if (!rewards.empty()) UIManager::CreateGetRewardListAlert(rewards);
}

// Does what comes back after a while.
class TimedAssistant : public BaseAssistantHandle {
public:
    using BaseAssistantHandle::BaseAssistantHandle;

    void OnInitialize(const SFSObject& entry) override {
        BaseAssistantHandle::OnInitialize(entry);
        entry.Read("time", NextTime);
    }
    void Handle() override {
        if (IsReady()) Send(Request());
    }
    // IsShowPaid() goes before the lock: while it holds, an assistant that isn't unlocked shows no
    // lock.
    bool ShowsLock() const override { return !IsUnLock() && !IsShowPaid(); }

protected:
    // Stores the next time before the rewards are taken, so an override of TakeRewards() has no
    // need to deal with the time.
    void OnReply(const SFSObject& reply) override {
        reply.Read("time", NextTime);
        TakeRewards(reply);
    }
    virtual void TakeRewards(const SFSObject& reply) { TakeAssistantRewards(reply); }
};

class CargoAssistant : public TimedAssistant {
    using TimedAssistant::TimedAssistant;
    void TakeRewards(const SFSObject& reply) override {
        // Each cargo in "rwd" is handled on its own, but the items are gathered first so that the
        // player gets one window, and none if there is nothing.
        ItemPresenterInfoList all;
        for (const SFSObject& cargo : reply.GetSFSArray("rwd").Objects()) {
            const ItemPresenterInfoList rewards =
                Systems().Item()->GetRewardController().HandleMyRewardsWithSFSObj(cargo, /*isSum=*/true);
            all.insert(all.end(), rewards.begin(), rewards.end());
        }
        ShowRewardList(all);
        TimeRwd::ParseData(reply);
    }
};

class DailyLuckyAssistant : public TimedAssistant {
    using TimedAssistant::TimedAssistant;
    // The shared Handle() does nothing while not ready, so this one speaks up before passing on.
    void Handle() override {
        if (!IsReady()) return SayInAlert("164771");  // "You have no draws left today. Come back tomorrow."
        TimedAssistant::Handle();
    }
};

class HeroLotteryAssistant : public TimedAssistant {
    using TimedAssistant::TimedAssistant;

    void Handle() override {
        // The room is checked only for a draw that would really be sent; when not ready, the
        // shared Handle() drops the tap silently.
        if (IsReady() && !HeroRecruitContext::CheckPack())
            return ToastOf(137567);  // "There is no more room for heroes."
        TimedAssistant::Handle();
    }
    void TakeRewards(const SFSObject& reply) override {
        HeroSystem& heroes = *Systems().Hero();
        HeroLotteryModel& lottery = heroes.LotteryHandler.LotteryModel;
        lottery.UpdateLotteryInfo(reply);
        // Written after UpdateLotteryInfo(), so this count is the one that stays.
        reply.Take("lottery_count", lottery.NormalLotteryTimes);
        ItemPresenterInfoList won;
        for (const auto& pieces : heroes.HeroPieceManager.AddHeroPieceAry_Return(reply.GetSFSArray("part")))
            won.push_back(pieces);
        for (const auto& hero : heroes.HeroListManager.AddHeroArray(reply.GetSFSArray("hero"))) won.push_back(hero);
        ShowRewardList(won);
    }
};

class TacticsAssistant : public TimedAssistant {
    using TimedAssistant::TimedAssistant;
    void TakeRewards(const SFSObject& reply) override {
        Systems().Airforce()->CommandControl.BookTraining(reply);
        if (reply.ContainsKey("points"))
            AirforceTechTrainAni::Open(reply.EnsureGetInt("critical"), reply.EnsureGetLong("points"));
    }
};

}  // namespace

std::span<const AssistantSpec> TimedAssistants() {
    // Static, because the returned span only points at the table, which must outlive the call.
    static constexpr AssistantSpec specs[] = {
        {CARGO_REWARD, &NewAssistant<CargoAssistant>, "assistant_2", "105036"},  // "Claim the cargo", "Claim"
        // "Recruit a hero...", "Recruit"
        {SINGLE_HERO_LOTTERY, &NewAssistant<HeroLotteryAssistant>, "assistant_3", "137558"},
        // "Train air-force...", "Claim"
        {AIR_FORCE_TACTICS, &NewAssistant<TacticsAssistant>, "assistant_4", "105036"},
        // "Claim air-force...", "Claim"
        {AIR_FORCE_SUPPLY, &NewAssistant<TimedAssistant>, "assistant_5", "105036"},
        // "Draw the day's lucky prize", "Claim"
        {DAILY_LUCKY, &NewAssistant<DailyLuckyAssistant>, "assistant_6", "105036"},
    };
    return specs;
}
