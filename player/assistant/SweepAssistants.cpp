#include "activities/framework/ActivityTypes.h"
#include "app/specs/ResourceSpec.h"
#include "city/items/bag/BagItemMgr.h"
#include "engine/text/Parse.h"
#include "foundation/utils/time/TimeHelper.h"
#include "player/PlayerSystem.h"
#include "player/assistant/AssistantKinds.h"
#include "player/config/UnlockDataProvider.h"
#include "player/models/PlayerModel.h"
#include "ui/ViewParts.h"
#include "ui/alerts/CurrencyConfirmAlert.h"
#include "ui/alerts/ToastOf.h"

namespace {

using enum EnumAssistantType;
using enum EnumActivityEventType;

// Repeats a fight that he has won before.
class SweepAssistant : public BaseAssistantHandle {
public:
    using BaseAssistantHandle::BaseAssistantHandle;

protected:
    void OnReply(const SFSObject& reply) override {
        ToastOf("assistant_20");  // "The sweep is done."
        TakeAssistantRewards(reply);
    }
};

// Once a day. The panel may stay open over midnight.
class DailySweepAssistant : public SweepAssistant {
    using SweepAssistant::SweepAssistant;

    void OnInitialize(const SFSObject& entry) override {
        SweepAssistant::OnInitialize(entry);
        entry.Read("time", mSweptUntil);
    }
    void Handle() override {
        if (!mHasWipeStage) return SayInAlert("assistant_42");  // "There is no battle yet that the assistant..."
        if (!CanSweepToday()) return ToastOf("assistant_14");   // "That was swept already today."
        Send(Request());
    }
    void OnReply(const SFSObject& reply) override {
        mSweptUntil = TimeHelper::GetTomorrowTimeInSec();
        SweepAssistant::OnReply(reply);
    }
    bool CanUsed() const override { return IsUnLock() && CanSweepToday() && mHasWipeStage; }
    bool IsGray() const override { return IsShowPaid(); }
    bool CanSweepToday() const { return mSweptUntil < TimeHelper::GetWorldTimestampInSec(); }

    int32_t mSweptUntil = 0;  // not NextTime: the row shows no countdown
};

class CampaignSweepAssistant : public DailySweepAssistant {
    using DailySweepAssistant::DailySweepAssistant;
    bool IsShow() const override { return Unlocks().IsNewUnlockLevelUnlocked(EnumUnlockType::RTSSD); }
};

class PersonalBossAssistant : public SweepAssistant {
    using SweepAssistant::SweepAssistant;

    void OnInitialize(const SFSObject& entry) override {
        SweepAssistant::OnInitialize(entry);
        entry.Take("h_p", mLastLevel).Take("time", NextTime).TakeFlag("open", mIsOpen);
    }
    void Handle() override {
        if (!IsReady()) return;
        if (mLastLevel == 0) return SayInAlert("assistant_43");  // "Beat the personal boss yourself first. Then..."
        if (!mHasWipeStage) return SayInAlert("165708");         // "There is no level yet that the assistant could..."
        Send(Request());
    }
    void OnReply(const SFSObject& reply) override {
        SweepAssistant::OnReply(reply);
        reply.Read("time", NextTime);
    }
    bool IsShow() const override { return mIsOpen; }
    // "Best level: {0}"
    std::vector<AssistantDropDownModel> GenerateData() const override {
        return {{Lang::GetString("assistant_23", mLastLevel)}};
    }

    int32_t mLastLevel = 0;
    bool mIsOpen = false;
};

class TowerAssistant : public SweepAssistant {
    using SweepAssistant::SweepAssistant;

    void OnInitialize(const SFSObject& entry) override {
        SweepAssistant::OnInitialize(entry);
        entry.Take("h_p", mLastHighLevel).Take("u_t", mLastPassTime).Take("time", NextTime);
    }
    void Handle() override {
        if (!IsReady()) return;
        if (mLastHighLevel == 0) SayInAlert("assistant_28");  // "Fight there yourself..."
        Send(Request());                                      // in any case: the server decides
    }
    void OnReply(const SFSObject& reply) override {
        SweepAssistant::OnReply(reply);
        reply.Read("time", NextTime);
    }
    std::vector<AssistantDropDownModel> GenerateData() const override {
        const std::string time = mLastPassTime == 0 ? Lang::GetString("brick_tower_10")                // "Not done yet"
                                                    : Lang::GetString("assistant_27", mLastPassTime);  // "Time for..."
        return {{Lang::GetString("assistant_26", mLastHighLevel)}, {time}};  // "Highest floor: {0}"
    }

    int32_t mLastHighLevel = 0, mLastPassTime = 0;
};

class AllianceBossAssistant : public SweepAssistant {
    using SweepAssistant::SweepAssistant;

    void OnInitialize(const SFSObject& entry) override {
        SweepAssistant::OnInitialize(entry);
        if (entry.ContainsKey("m_t")) mOfferedCounts = ParseNumbers(entry.EnsureGetUtfString("m_t"), ';');
        entry.Take("o_d", mFirstGiantDamage).Take("n_d", mSecondGiantDamage);
    }
    void Handle() override {
        if (mFirstGiantDamage == 0 && mSecondGiantDamage == 0)
            return SayInAlert("assistant_28");  // "Fight there yourself..."
        Send(Request({.UseKeyCount = 1}));
    }
    void OnReply(const SFSObject& reply) override {
        SweepAssistant::OnReply(reply);
        for (const SFSObject& item : reply.GetSFSArray("item_infos").Objects()) Bag().UpdateItemInfo(item);
    }
    std::vector<AssistantDropDownModel> GenerateData() const override {
        const std::string first = Format("{0}%", mFirstGiantDamage), second = Format("{0}%", mSecondGiantDamage);
        return {{Lang::GetString("assistant_30", first)},    // "Your damage to the first giant: {0}"
                {Lang::GetString("assistant_31", second)}};  // "Your damage to the second giant: {0}"
    }

    float mFirstGiantDamage = 0, mSecondGiantDamage = 0;
    std::vector<int32_t> mOfferedCounts;  // that the server offers; the assistant always fights once
};

class RobotAssistant : public SweepAssistant {
    using SweepAssistant::SweepAssistant;

    void OnInitialize(const SFSObject& entry) override {
        SweepAssistant::OnInitialize(entry);
        entry.Take("damage", mLastDamage).TakeFlag("open", mIsOpen);
        TakeNextSweepTime(entry);
    }
    void TakeNextSweepTime(const SFSObject& data) {
        if (data.ContainsKey("refresh_time")) NextTime = data.EnsureGetInt("refresh_time") + 1;  // that second counts
    }
    void Handle() override {
        if (mLastDamage == 0) return SayInAlert("assistant_21");  // "Attack the robot boss yourself first..."
        if (!IsReady()) return SayInAlert("RB00001");             // "The robot boss is being repaired. Wait until..."
        Send(Request());
    }
    void OnReply(const SFSObject& reply) override {
        const bool isRefused = reply.ContainsKey("s") && reply.EnsureGetInt("s") == 0;
        if (isRefused) return OfferToClearCD(reply);
        SweepAssistant::OnReply(reply);
        TakeNextSweepTime(reply);
    }
    // He has attacked the boss himself, and must wait until "cd", or pay "cg" gold.
    void OfferToClearCD(const SFSObject& reply) {
        const int32_t left = reply.EnsureGetInt("cd") - TimeHelper::GetWorldTimestampInSec();
        if (left < 1) return;
        // "You have to wait before you can attack the boss again. Skip the wait?"
        UIManager::CreateCurrencyConfirmAlert(Lang::GetString(163159), Lang::GetString(Lang::Attack),
                                              reply.EnsureGetInt("cg"), {this, &RobotAssistant::ClearCD})
            ->ShowLeftTime(left);
    }
    void ClearCD() {
        Command("rts.robot.boss.clear.cd")
            .Waiting()
            .LeadsTo({this, &RobotAssistant::Handle})
            .Send([](const SFSObject& reply) { Me().UpdateGold(reply); });
    }
    bool IsShow() const override { return mIsOpen; }
    bool CanUsed() const override { return IsUnLock(); }  // it keeps its place in the list while the boss is repaired
    std::vector<AssistantDropDownModel> GenerateData() const override {
        // "Damage last time: {0}"
        return {
            {Lang::GetString("assistant_19", ResourcePresentSpec::GetFormattedResourceString(double{mLastDamage}))}};
    }

    float mLastDamage = 0;
    bool mIsOpen = false;
};

}  // namespace

std::span<const AssistantSpec> SweepAssistants() {
    static constexpr AssistantSpec specs[] = {
        {.Type = RTS_WAR_GAME,
         .Create = &NewAssistant<DailySweepAssistant>,
         .Content = "assistant_13",  // "Sweep the..."
         .Button = "rts_sweep_desc",
         .Locked = lockOfFights,
         .Event = kEventTypeRTS_StrikeBack},
        // "Sweep today's..."
        {RTS_ATK, &NewAssistant<CampaignSweepAssistant>, "assistant_40", "rts_sweep_desc", lockOfFights},
        {RTS_ROBOT, &NewAssistant<RobotAssistant>, "assistant_18", "rts_sweep_desc"},  // "Sweep the robot boss"
        // "Sweep the..."
        {RTS_PERSONAL_BOSS, &NewAssistant<PersonalBossAssistant>, "assistant_22", "rts_sweep_desc"},
        // Despite their names, these belong to the brick tower and to New Year's giants.
        {.Type = RTS_NEW_YEAR_GO_GO,
         .Create = &NewAssistant<TowerAssistant>,
         .Content = "assistant_24",
         .Button = "rts_sweep_desc",
         .Event = KEventTypeRTS_Brick_Tower},
        {.Type = RTS_ALLIANCE_BOSS,
         .Create = &NewAssistant<AllianceBossAssistant>,
         .Content = "assistant_29",
         .Button = "rts_sweep_desc",
         .Event = kEventTypeNewYearRts},
    };
    return specs;
}
